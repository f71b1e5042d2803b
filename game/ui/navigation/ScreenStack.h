#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"

namespace Virazaz::Animation {

enum class AnimationType { Opening, Closing, Overriding, Idle };
ENUM_NAMES(AnimationType, Opening, Closing, Overriding, Idle)

}  // namespace Virazaz::Animation

// How the newer screens are opened and closed. Each screen is an element, a data asset that knows its stack; its
// displayer shows it as long as the element is visible.
//
// An element is hidden while a later one lies above it whose layer has all the flags of its own, and whose animation is
// over. A flow is a run of elements opened one after another; replacing works inside the topmost flow only.
namespace Virazaz::Navigation {

enum class ScreenLayer : std::int32_t {
  None = 0,
  Popup = 1,
  LeftPanel = 4,
  RightPanel = 8,
  RightOverlay = 16,
  Overlay = 32,
  Map = 64,
  FullScreen = -1,
};
ENUM_NAMES(ScreenLayer, None, Popup, LeftPanel, RightPanel, RightOverlay, Overlay, Map, FullScreen)
constexpr bool Covers(ScreenLayer above, ScreenLayer below) {
  return (static_cast<std::int32_t>(above) & static_cast<std::int32_t>(below)) == static_cast<std::int32_t>(below);
}

class ScreenElement;

struct ElementInformation {
  Ref<ScreenElement> Screen;
  ScreenLayer Layer = ScreenLayer::None;
  int FlowIndex = 0;
  bool Animated = false;  // its openings and closings count as running until somebody reports their end

  bool operator==(const ElementInformation&) const = default;
};

enum class PopLastResult { NotAllowed, Successful, Empty };

struct ScreenOpening {
  bool isNewFlow = false;
  bool animated = false;
};

class ScreenStack : public Engine::Asset {
 public:
  using PendingAnimation = std::pair<ElementInformation, Animation::AnimationType>;

  const ReadOnlyCollection<ElementInformation>& Elements() const { return _elements; }  // the lowest first
  const ReadOnlyCollection<PendingAnimation>& PendingAnimations() const { return _pendingAnimations; }

  int GetFlowIndex(bool isNewFlow) const;
  // One that is in the stack already stays as it is; those above it are closed.
  void Push(ScreenElement& element, ScreenLayer layer, ScreenOpening options = {});
  void Push(ScreenElement& element, ScreenLayer layer, int flowIndex, bool animated);
  void Open(const ElementInformation& information);
  void Close(int index, bool replacing);
  // In the place of the first element of that layer in the current flow, those above it are closed. On top when there
  // is none.
  void Override(ScreenElement& element, ScreenLayer layer, bool animated);
  void RemoveAt(int index);
  void Unstack(int index);
  void Unstack(const ScreenElement& element);  // with all above it; at least the topmost one
  bool Pop(const ScreenElement& element);      // likewise, if it is there
  // What the back key does: asks the topmost element first.
  PopLastResult PopLast();

  void AddToPendingAnimations(const ElementInformation& information, Animation::AnimationType type);
  void OnAnimationEnded(const ScreenElement& element);

  // Elements of one name count as one. -1: none.
  int FindIndexInStack(const ScreenElement& element) const;
  int GetFirstElementIndexInCurrentFlow() const;
  int FindFirstElementIndexInCurrentFlowAtLayer(ScreenLayer layer) const;

  FIELDS(ScreenStack, Engine::Asset)

 private:
  int Count() const { return static_cast<int>(_elements.Count()); }
  std::size_t FindPending(const ScreenElement* element) const;

  Collection<ElementInformation> _elements;
  Collection<PendingAnimation> _pendingAnimations;
};

// Asked before the back key closes an element; an empty one means yes.
using TryPopFunction = std::function<bool()>;

class ScreenElement : public Engine::Asset {
 public:
  ScreenStack* Stack() const { return _stack.Get(); }

  void Open(ScreenLayer layer, TryPopFunction onTryPop = {}, bool animated = false) {
    OpenInternal(layer, std::move(onTryPop), {.animated = animated});
  }
  void OpenInNewFlow(ScreenLayer layer, TryPopFunction onTryPop = {}, bool animated = false) {
    OpenInternal(layer, std::move(onTryPop), {.isNewFlow = true, .animated = animated});
  }
  void OpenInternal(ScreenLayer layer, TryPopFunction onTryPop, ScreenOpening options = {});
  void ReplaceInFlow(ScreenLayer layer, TryPopFunction onTryPop, bool animated);
  void Replace(ScreenLayer layer, TryPopFunction onTryPop = {}) { ReplaceInFlow(layer, std::move(onTryPop), false); }
  // With all above it.
  virtual void Close();

  // Without a stack none of the three ever has a value.
  virtual const ReadOnlyProperty<Animation::AnimationType>& Animation();
  virtual const ReadOnlyProperty<bool>& IsInStack();
  virtual const ReadOnlyProperty<bool>& IsVisible();  // told at the end of each frame in which it changed
  bool IsCurrentlyInAnimation() {
    return Animation().HasValue() && Animation().Value() != Animation::AnimationType::Idle;
  }
  // Whoever plays its animations reports their ends.
  virtual void OnAnimationEnd();

  void SetPopFunction(TryPopFunction onTryPop) { _onTryPop = std::move(onTryPop); }
  bool TryPop() const;
  void ClearPop() { _onTryPop = nullptr; }

  FIELDS(ScreenElement, Engine::Asset, _stack)
  OPERATIONS(ScreenElement, Close)

 protected:
  bool IsCovered() const;

  std::optional<ReadOnlyProperty<Animation::AnimationType>> _animation;  // made when they are first read
  std::optional<ReadOnlyProperty<bool>> _isInStack;
  std::optional<ReadOnlyProperty<bool>> _isVisible;

 private:
  Ref<ScreenStack> _stack;
  TryPopFunction _onTryPop;
};

// A screen made of several that are opened separately.
class CompositeScreenElement : public ScreenElement {
 public:
  void Close() override;
  const ReadOnlyProperty<Animation::AnimationType>& Animation() override;
  const ReadOnlyProperty<bool>& IsInStack() override;
  const ReadOnlyProperty<bool>& IsVisible() override;
  std::vector<Ref<ScreenElement>> GetOpenScreenElements();

  FIELDS(CompositeScreenElement, ScreenElement, _screenElements)

 private:
  std::vector<Ref<ScreenElement>> _screenElements;
  Lifetime _childAnimations;
};

}  // namespace Virazaz::Navigation

using Virazaz::Navigation::ScreenElement;
using Virazaz::Navigation::ScreenLayer;
using Virazaz::Navigation::ScreenStack;
