#include "game/ui/recycler/Adapter.h"

#include "game/ui/recycler/RecyclerView.h"

namespace RidiridoRV {

void Adapter::NotifyDataSetChanged() const {
  if (_dataObservable) _dataObservable->NotifyChanged();
}
void Adapter::NotifyItemChanged(int position) const {
  if (_dataObservable) _dataObservable->NotifyItemRangeChanged(position, 1);
}
void Adapter::NotifyItemInserted(int position) const {
  if (_dataObservable) _dataObservable->NotifyItemRangeInserted(position, 1);
}
void Adapter::NotifyItemRemoved(int position) const {
  if (_dataObservable) _dataObservable->NotifyItemRangeRemoved(position, 1);
}
void Adapter::NotifyItemMoved(int from, int to) const {
  if (_dataObservable) _dataObservable->NotifyItemMoved(from, to);
}

RecyclerView* Adapter::RecyclerView() const { return Object()->GetUpward<RidiridoRV::RecyclerView>(true); }

}  // namespace RidiridoRV
