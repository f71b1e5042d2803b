#pragma once

#include "game/foundation/reactive/ModelHolder.h"
#include "game/planning/masstools/MassToolsData.h"
#include "game/ui/filters/FilterData.h"

// Each view of the mass tools keeps its list in the model holder of its object: all rows, and those that the footer
// leaves.
template <class T>
using MassToolsList = FilterData<Ptr<T>>;

// The list above that component, each time its filters have run.
template <class T>
Observable<Ptr<MassToolsList<T>>> FilteredLists(const Component& component,
                                                OnlyOncePerFrame onlyOncePerFrame = OnlyOncePerFrame::No) {
  return GetModelObservableNotNull<MassToolsList<T>>(&component, onlyOncePerFrame);
}
