/*
 * Carries a list row through its reuse: binding fills it with an item, the layout gives it a
 * place, and a reset takes its identity away until the next item comes. Bind leads to the virtual
 * BindData, which hands the item to the model holder of the row, after a skeleton check in rows
 * that have one.
 */
#include "game/ui/recycler/ViewHolder.h"

#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/views/View.h"

namespace RidiridoRV {

ASSET(ViewType)
COMPONENT(ReactiveViewHolder)
COMPONENT(SkeletonableViewHolder)
COMPONENT(NoDataViewHolder)

void ViewHolder::Bind(const AnyModel& data) {
  BindData(data);
  _isDataValid = true;
}

// The name is for whoever reads the log.
void ViewHolder::SetLayoutPosition(int index) {
  // The name is built from the adapter position and the id, so both must be up to date before this
  // call.
  _layoutPosition = index;
  Object()->SetName(Format("{0}: {1}", _adapterPosition, _stableId));
}

void ViewHolder::Reset() {
  _adapterPosition = _layoutPosition = NoPosition;
  _stableId.clear();
  _isDataValid = false;
}

void ViewHolder::OnSizeChanged() {
  // After a reset there is no adapter position, so a row out of use reports no change of size.
  if (!_hasFixedSize && _adapterPosition != NoPosition && _recyclerView) _recyclerView->NotifyItemSizeChanged(*this);
}

void ReactiveViewHolder::BindData(const AnyModel& data) { Object()->Require<ModelHolder>().ShowModel(data); }

bool SkeletonableViewHolder::IsDisplayingSkeleton(const AnyModel& data) const {
  const std::optional<bool> isLoading = EntryOf<bool>(data, "IsLoading");
  auto* skeleton = Object()->GetDownward<Virazaz::SkeletonLoading::SkeletonRootView>(true);
  // An item without an IsLoading entry counts as loaded, and leaves the skeleton as it was.
  if (isLoading && skeleton) skeleton->Status().SetVisible(*isLoading);
  return isLoading.value_or(false);
}

void SkeletonableViewHolder::BindData(const AnyModel& data) {
  if (!IsDisplayingSkeleton(data)) BindDataWhenNotDisplayingSkeleton(data);
}

}  // namespace RidiridoRV
