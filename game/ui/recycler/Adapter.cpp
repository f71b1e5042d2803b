/*
 * Passes each change of the items on to the one observer attached to this adapter; while there is
 * none, the calls do nothing.
 */
#include "game/ui/recycler/Adapter.h"

#include "game/ui/recycler/RecyclerView.h"

namespace RidiridoRV {

void Adapter::NotifyDataSetChanged() const {
  if (_dataObservable) _dataObservable->NotifyChanged();
}
void Adapter::NotifyItemRangeChanged(int start, int count) const {
  if (_dataObservable) _dataObservable->NotifyItemRangeChanged(start, count);
}
void Adapter::NotifyItemRangeInserted(int start, int count) const {
  if (_dataObservable) _dataObservable->NotifyItemRangeInserted(start, count);
}
void Adapter::NotifyItemRangeRemoved(int start, int count) const {
  if (_dataObservable) _dataObservable->NotifyItemRangeRemoved(start, count);
}
void Adapter::NotifyItemMoved(int from, int to) const {
  if (_dataObservable) _dataObservable->NotifyItemMoved(from, to);
}

// Inside this class the bare name means this method, so the type has to be written with its
// namespace.
RecyclerView* Adapter::RecyclerView() const { return Object()->GetUpward<RidiridoRV::RecyclerView>(true); }

}  // namespace RidiridoRV
