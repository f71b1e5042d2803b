#pragma once

#include "game/ui/controls/Lists.h"

// The older lists name each element with its place, and get the next sixteen when the player nears their end.
namespace NumberedLists {

inline constexpr int PageSize = 16;
inline constexpr float NearTheEnd = 0.8f;

// An order for SortableList. What has no number comes first.
bool ComesBefore(const Object& a, const Object& b);

// From 0 at its start to 1 at its end, along the axis that it scrolls.
float ScrollValue(const Engine::ScrollView& view);

// Pages count from 0.
inline bool WantsPageAfter(int page, std::size_t count, const Engine::ScrollView& view) {
  return ScrollValue(view) > NearTheEnd && static_cast<std::size_t>(page + 1) * PageSize < count;
}

template <class T>
T& Add(const Helper::SortableList& list, const Object& prefab, int number) {
  Object& element = *list.AddSceneObject(prefab);
  element.SetName(WriteNumber(number));
  return element.Require<T>();
}

}  // namespace NumberedLists
