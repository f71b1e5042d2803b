#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Rect.h"
#include "game/foundation/reactive/Collections.h"

// Grey shapes in the place of what is still on its way.
//
// Lists: the collection first gets placeholder items, which the real ones then replace one by one.
//   ReplaceWithSkeleton(_members, PageOfSkeletons, Api::AlliancesCalls::Members(page)) | Subscribe(...)
// Rows: those that show a placeholder draw a shape over each part that has a SkeletonElementView.
namespace Virazaz::SkeletonLoading {

namespace SkeletonExtensions {

// The placeholders, given how many items there are already.
template <class T>
using SkeletonBuilder = std::function<std::vector<T>(int existingItemCount)>;

// Puts the placeholders into a collection and says where they begin.
template <class T>
struct Alteration {
  using Function = std::size_t (*)(Collection<T>&, const std::vector<T>&);

  static std::size_t Prepend(Collection<T>& collection, const std::vector<T>& items) {
    for (std::size_t i = 0; i < items.size(); ++i) collection.Insert(i, items[i]);
    return 0;
  }
  static std::size_t Append(Collection<T>& collection, const std::vector<T>& items) {
    const std::size_t start = collection.Count();
    for (const T& item : items) collection.Add(item);
    return start;
  }
  static std::size_t Replace(Collection<T>& collection, const std::vector<T>& items) {
    ::Replace(collection, items);
    return 0;
  }
};

template <class T>
std::size_t FindSame(const Collection<T>& collection, const T& item) {
  const auto found =
      std::find_if(collection.begin(), collection.end(), [&](const T& other) { return Same(other, item); });
  return static_cast<std::size_t>(found - collection.begin());
}

// Items take the places of placeholders in order; what is left of the placeholders goes.
template <class T>
void FillIn(Collection<T>& collection, const std::vector<T>& items, const std::vector<T>& placeholders,
            std::size_t next) {
  auto placeholder = placeholders.begin();
  for (const T& item : items) {
    std::size_t slot = FindSame(collection, item);
    if (slot == collection.Count() && placeholder != placeholders.end()) slot = FindSame(collection, *placeholder++);
    if (slot < collection.Count()) {
      collection.Set(slot, item);
    } else {
      slot = std::min(next, collection.Count());
      collection.Insert(slot, item);
    }
    next = slot + 1;
  }
  for (; placeholder != placeholders.end(); ++placeholder) {
    const std::size_t slot = FindSame(collection, *placeholder);
    if (slot < collection.Count()) collection.RemoveAt(slot);
  }
}

// Nothing happens before somebody subscribes. The first list goes into the collection, later ones are passed on. The
// collection must live as long as the subscription.
template <class T>
Observable<std::vector<T>> AlterWithSkeleton(Collection<T>& collection, typename Alteration<T>::Function alteration,
                                             bool replaceExistingItems, SkeletonBuilder<T> skeletonBuilder,
                                             const Observable<std::vector<T>>& observable) {
  return Defer([=, &collection] {
    const std::vector<T> placeholders = skeletonBuilder(static_cast<int>(collection.Count()));
    const std::size_t start = alteration(collection, placeholders);
    const auto isFirst = std::make_shared<bool>(true);
    return observable | Where([=, &collection](const std::vector<T>& items) {
             if (!std::exchange(*isFirst, false)) return true;
             if (replaceExistingItems) {
               Replace(collection, items);
             } else {
               FillIn(collection, items, placeholders, start);
             }
             return false;
           });
  });
}

template <class T>
auto AppendWithSkeleton(Collection<T>& collection, bool replaceExistingItems,
                        std::type_identity_t<SkeletonBuilder<T>> skeletonBuilder,
                        const Observable<std::vector<T>>& observable) {
  return AlterWithSkeleton(collection, &Alteration<T>::Append, replaceExistingItems, std::move(skeletonBuilder),
                           observable);
}
template <class T>
auto PrependWithSkeleton(Collection<T>& collection, bool replaceExistingItems,
                         std::type_identity_t<SkeletonBuilder<T>> skeletonBuilder,
                         const Observable<std::vector<T>>& observable) {
  return AlterWithSkeleton(collection, &Alteration<T>::Prepend, replaceExistingItems, std::move(skeletonBuilder),
                           observable);
}
template <class T>
auto ReplaceWithSkeleton(Collection<T>& collection, std::type_identity_t<SkeletonBuilder<T>> skeletonBuilder,
                         const Observable<std::vector<T>>& observable) {
  return AlterWithSkeleton(collection, &Alteration<T>::Replace, true, std::move(skeletonBuilder), observable);
}

}  // namespace SkeletonExtensions

using SkeletonExtensions::AlterWithSkeleton;
using SkeletonExtensions::AppendWithSkeleton;
using SkeletonExtensions::PrependWithSkeleton;
using SkeletonExtensions::ReplaceWithSkeleton;

class SkeletonElementConfig : public Engine::Asset {
 public:
  const Engine::Color& Color() const { return _color; }
  FIELDS(SkeletonElementConfig, Engine::Asset, _color)

 private:
  Engine::Color _color;
};

class SkeletonSpriteConfig : public Engine::Asset {
 public:
  Engine::Sprite* Sprite() const { return _sprite.Get(); }
  bool PreserveAspect() const { return _preserveAspect; }
  FIELDS(SkeletonSpriteConfig, Engine::Asset, _sprite, _preserveAspect)

 private:
  Ref<Engine::Sprite> _sprite;
  bool _preserveAspect = false;
};

// Marks a part of a row over which a shape is drawn; higher orders lie above.
class SkeletonElementView : public Component {
 public:
  int SortingOrder() const { return _sortingOrder; }
  const Engine::Color& Color() const { return _config->Color(); }
  const Engine::Padding& Padding() const { return _padding; }
  const SkeletonSpriteConfig* SpriteConfig() const { return _spriteConfig.Get(); }

  FIELDS(SkeletonElementView, Component, _sortingOrder, _config, _padding, _spriteConfig)

 private:
  int _sortingOrder = 0;
  Ref<SkeletonElementConfig> _config;
  Engine::Padding _padding;
  Ref<SkeletonSpriteConfig> _spriteConfig;  // may be none
};

class SkeletonStatus {
 public:
  const ReadOnlyProperty<bool>& IsVisible() const { return _isVisible; }
  void SetVisible(bool visible) { _isVisible.SetValue(visible); }

 private:
  Property<bool> _isVisible;
};

class SkeletonInstantiator {
 public:
  void SetParent(Engine::Object* parent) { _parent = parent; }
  Engine::Object* CreateSkeleton() const;  // null when nothing is marked

 private:
  Ref<Engine::Object> _parent;
};

// On a row or a panel: shows its skeleton while the status says so.
class SkeletonRootView : public Component {
 public:
  SkeletonInstantiator& Instantiator() { return _instantiator; }
  SkeletonStatus& Status() { return _status; }

  FIELDS(SkeletonRootView, Component)

 protected:
  void OnCreated() override;

 private:
  SkeletonInstantiator _instantiator;
  SkeletonStatus _status;
  Ref<Engine::Object> _skeleton;
};

}  // namespace Virazaz::SkeletonLoading
