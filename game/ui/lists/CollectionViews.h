#pragma once

#include <algorithm>

#include "game/foundation/reactive/Collections.h"

namespace CreateCollectionViewHelper {

// Each function answers a change with a stream, which runs to its own end: one that fails stops no other.
template <class T>
void ObserveModifications(Lifetime& lifetime, const ReadOnlyCollection<T>& collection, auto observeAddItem,
                          auto observeRemoveItem, auto observeReplaceItem, auto observeMoveItem, auto observeReset) {
  const auto follow = [&lifetime]<class Change>(const Observable<Change>& changes, auto observe) {
    changes | Subscribe(lifetime, [&lifetime, observe](const Change& change) {
      Just(change) | FlatMap(observe) | Subscribe(lifetime, [] {});
    });
  };
  follow(collection.ObserveAdd(), observeAddItem);
  follow(collection.ObserveRemove(), observeRemoveItem);
  follow(collection.ObserveReplace(), observeReplaceItem);
  follow(collection.ObserveMove(), observeMoveItem);
  follow(collection.ObserveReset(), observeReset);
}

// A list of what `selector` makes of the source's items, sooner or later. It begins empty, whatever the source holds,
// so the source's places may lie outside it.
template <class View, class T, class Selector>
ReadOnlyCollection<View> CreateCollectionView(Lifetime& lifetime, const ReadOnlyCollection<T>& sourceCollection,
                                              Selector selector) {
  const auto view = Make<Collection<View>>();
  ObserveModifications(
      lifetime, sourceCollection,
      [=](const Engine::CollectionAdd<T>& added) -> Observable<View> {
        return selector(added.value) |
               Do([view, at = added.index](const View& item) { view->Insert(std::min(at, view->Count()), item); });
      },
      [=](const Engine::CollectionRemove<T>& removed) {
        if (removed.index < view->Count()) view->RemoveAt(removed.index);
        return Empty<Unit>();
      },
      [=](const Engine::CollectionReplace<T>& replaced) -> Observable<View> {
        return selector(replaced.newValue) | Do([view](const View& item) { ReplaceItem(*view, item); });
      },
      [=](const Engine::CollectionMove<T>& moved) {
        if (std::max(moved.oldIndex, moved.newIndex) < view->Count()) view->Move(moved.oldIndex, moved.newIndex);
        return Empty<Unit>();
      },
      [=] {
        view->Clear();
        return Empty<Unit>();
      });
  return *view;
}

}  // namespace CreateCollectionViewHelper
