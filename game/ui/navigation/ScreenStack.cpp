/*
 * Keeps a bottom-to-top list of open screens beside a list of animations that were asked for and
 * not yet reported as ended. Elements have their stack push, override or pop them, which changes
 * both lists; they then observe these lists to tell whether they are animating, in the stack or
 * visible. A screen closed with animation leaves the stack at once but stays visible until
 * OnAnimationEnd is called for it. A composite derives its state from its children and mirrors
 * their animations into the same list as its own.
 */
#include "game/ui/navigation/ScreenStack.h"

#include <algorithm>

#include "game/foundation/reactive/Collections.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/ui/navigation/Canvases.h"

namespace Virazaz::Navigation {

using Animation::AnimationType;

ASSET(ScreenStack)
ASSET(ScreenElement)
ASSET(CompositeScreenElement)

// ---------------------------------------------------------------- The stack

namespace {

void LogChange(std::string_view what, const ElementInformation& entry) {
  Logging::Logs::ScreenStack.Write(Format("{0} {1} with layer {2}. (Animated: {3}, Flow: {4})", what,
                                          entry.Screen->Name(), CVTools::GetEnumDescription(entry.Layer),
                                          entry.Animated ? "True" : "False", entry.FlowIndex));
}

}  // namespace

// An empty stack gives 0 even for a new flow. With flow 2 on top, the result is 2, or 3 for a new
// flow.
int ScreenStack::GetFlowIndex(bool isNewFlow) const {
  return _elements.Empty() ? 0 : _elements.All().back().FlowIndex + (isNewFlow ? 1 : 0);
}

void ScreenStack::Push(ScreenElement& element, ScreenLayer layer, ScreenOpening options) {
  Push(element, layer, GetFlowIndex(options.isNewFlow), options.animated);
}

void ScreenStack::Push(ScreenElement& element, ScreenLayer layer, int flowIndex, bool animated) {
  const int index = FindIndexInStack(element);
  // index + 1 spares the element itself. The new layer, flow and animated flag are ignored in this
  // case.
  if (index >= 0) return Unstack(index + 1);
  Open({&element, layer, flowIndex, animated});
}

void ScreenStack::Open(const ElementInformation& information) {
  // Recorded first, so that whoever reacts to the new entry already finds its opening pending.
  AddToPendingAnimations(information, AnimationType::Opening);
  _elements.Add(information);
  LogChange("Added", information);
}

void ScreenStack::Close(int index, bool replacing) {
  const ElementInformation entry = _elements.At(static_cast<std::size_t>(index));
  if (!replacing) AddToPendingAnimations(entry, AnimationType::Closing);
  _elements.Remove(entry);
  LogChange("Removed", entry);
}

void ScreenStack::Override(ScreenElement& element, ScreenLayer layer, bool animated) {
  const ElementInformation entry{&element, layer, GetFlowIndex(false), animated};
  const int index = FindFirstElementIndexInCurrentFlowAtLayer(layer);
  if (index < 0) return Open(entry);
  // With layers FullScreen, Popup, Map, Popup in one flow, a new Popup goes into index 1, and the
  // entries at 3 and 2 are closed. The replaced screen gets no closing animation.
  AddToPendingAnimations(entry, AnimationType::Overriding);
  _elements.Set(static_cast<std::size_t>(index), entry);
  Unstack(index + 1);
}

// Takes out one entry and leaves those above it, unlike Unstack. An index outside the stack is
// ignored, which PopLast relies on when its entry has already gone.
void ScreenStack::RemoveAt(int index) {
  if (index < 0 || index >= Count()) return;
  _elements[static_cast<std::size_t>(index)].Screen->ClearPop();
  Close(index, false);
}

void ScreenStack::Unstack(int index) {
  if (index < Count()) Unstack(*_elements[static_cast<std::size_t>(index)].Screen);
}

// Closes from the top down until no entry of that name is left: with A, B, C and a call for B, C
// goes first, then B. The stack must not be empty, since the first pass closes the top without a
// check.
void ScreenStack::Unstack(const ScreenElement& element) {
  do {
    Close(Count() - 1, false);
  } while (FindIndexInStack(element) >= 0);
}

bool ScreenStack::Pop(const ScreenElement& element) {
  if (FindIndexInStack(element) < 0) return false;
  Unstack(element);
  return true;
}

PopLastResult ScreenStack::PopLast() {
  if (_elements.Empty()) return PopLastResult::Empty;
  // A copy of the entry, so that it can be found again by value if its pop function has put
  // another screen on top.
  const ElementInformation top = _elements.All().back();
  if (!top.Screen->TryPop()) return PopLastResult::NotAllowed;
  // Its pop function may have closed it already, or opened another one.
  RemoveAt(static_cast<int>(_elements.IndexOf(top)));
  return PopLastResult::Successful;
}

// Keeps at most one pending animation per screen. The same type again changes nothing; a different
// one is removed and added anew, so that Animation() passes through Idle to the new type. Entries
// that aren't animated are not recorded.
void ScreenStack::AddToPendingAnimations(const ElementInformation& information, AnimationType type) {
  if (!information.Animated) return;
  const std::size_t pending = FindPending(information.Screen.Get());
  if (pending < _pendingAnimations.Count()) {
    if (_pendingAnimations[pending].second == type) return;
    _pendingAnimations.RemoveAt(pending);
  }
  _pendingAnimations.Add({information, type});
}

void ScreenStack::OnAnimationEnded(const ScreenElement& element) {
  const std::size_t pending = FindPending(&element);
  if (pending < _pendingAnimations.Count()) _pendingAnimations.RemoveAt(pending);
}

std::size_t ScreenStack::FindPending(const ScreenElement* element) const {
  const auto found = std::find_if(_pendingAnimations.begin(), _pendingAnimations.end(),
                                  [&](const PendingAnimation& one) { return one.first.Screen.Get() == element; });
  return static_cast<std::size_t>(found - _pendingAnimations.begin());
}

int ScreenStack::FindIndexInStack(const ScreenElement& element) const {
  const auto found = std::find_if(_elements.begin(), _elements.end(), [&](const ElementInformation& entry) {
    return entry.Screen->Name() == element.Name();
  });
  return found == _elements.end() ? -1 : static_cast<int>(found - _elements.begin());
}

// Walks down while the entry below has the flow number of the topmost one: flows 0, 0, 1, 1 give
// 2. An empty stack gives -1.
int ScreenStack::GetFirstElementIndexInCurrentFlow() const {
  int index = Count() - 1;
  while (index > 0 && _elements[static_cast<std::size_t>(index) - 1].FlowIndex == _elements.All().back().FlowIndex) {
    --index;
  }
  return index;
}

int ScreenStack::FindFirstElementIndexInCurrentFlowAtLayer(ScreenLayer layer) const {
  for (int index = std::max(GetFirstElementIndexInCurrentFlow(), 0); index < Count(); ++index) {
    if (_elements[static_cast<std::size_t>(index)].Layer == layer) return index;
  }
  return -1;
}

// ---------------------------------------------------------------- An element

namespace {

using PendingAnimation = ScreenStack::PendingAnimation;

// What the stack has asked for and not yet seen end, now and from now on.
Observable<PendingAnimation> AllPending(const ScreenStack& stack) {
  return ObserveAddStartingWithCurrentItems(stack.PendingAnimations()) |
         Map([](const auto& added) { return added.value; });
}

// An entry replaced in place changes no count; the elements concerned learn of it through
// IsInStack.
Observable<Unit> CountChanges(const ScreenStack& stack) {
  const auto nothing = [] { return Unit(); };
  return Merge(stack.Elements().ObserveCountChanged() | Map(nothing),
               stack.PendingAnimations().ObserveCountChanged() | Map(nothing));
}

}  // namespace

void ScreenElement::OpenInternal(ScreenLayer layer, TryPopFunction onTryPop, ScreenOpening options) {
  SetPopFunction(std::move(onTryPop));
  _stack->Push(*this, layer, options);
}

void ScreenElement::ReplaceInFlow(ScreenLayer layer, TryPopFunction onTryPop, bool animated) {
  SetPopFunction(std::move(onTryPop));
  _stack->Override(*this, layer, animated);
}

void ScreenElement::Close() { _stack->Pop(*this); }

void ScreenElement::OnAnimationEnd() { _stack->OnAnimationEnded(*this); }

bool ScreenElement::TryPop() const {
  // A copy, since setting or clearing _onTryPop during the call would destroy the function that is
  // running.
  const TryPopFunction ask = _onTryPop;  // it may close this element
  return !ask || ask();
}

// An addition of this element gives its type, a removal or a reset gives Idle. Current entries
// follow the initial Idle, so that a first read during an opening still ends up at Opening.
const ReadOnlyProperty<AnimationType>& ScreenElement::Animation() {
  if (_animation) return *_animation;
  if (!_stack) return _animation.emplace();
  const auto isMine = [this](const PendingAnimation& pending) { return pending.first.Screen.Get() == this; };
  const auto idle = [] { return AnimationType::Idle; };
  return _animation.emplace(Merge(AllPending(*_stack) | Where(isMine) | Map(&PendingAnimation::second),
                                  _stack->PendingAnimations().ObserveRemove() | Where([isMine](const auto& removed) {
                                    return isMine(removed.value);
                                  }) | Map(idle),
                                  _stack->PendingAnimations().ObserveReset() | Map(idle)) |
                            StartWith(AnimationType::Idle) | ToProperty());
}

const ReadOnlyProperty<bool>& ScreenElement::IsInStack() {
  if (_isInStack) return *_isInStack;
  if (!_stack) return _isInStack.emplace();
  const auto isMine = [this](const ElementInformation& entry) { return entry.Screen.Get() == this; };
  const auto& elements = _stack->Elements();
  return _isInStack.emplace(Merge(ObserveAddStartingWithCurrentItems(elements) | Where([isMine](const auto& added) {
                                    return isMine(added.value);
                                  }) | Map([] { return true; }),
                                  elements.ObserveRemove() | Where([isMine](const auto& removed) {
                                    return isMine(removed.value);
                                  }) | Map([] { return false; }),
                                  elements.ObserveReplace() | Where([isMine](const auto& replaced) {
                                    // Override swaps entries without a removal or an addition: the
                                    // element that gave way gets false, the new one true.
                                    return isMine(replaced.oldValue) || isMine(replaced.newValue);
                                  }) | Map([isMine](const auto& replaced) { return isMine(replaced.newValue); }),
                                  elements.ObserveReset() | Map([] { return false; })) |
                            StartWith(false) | ToProperty());
}

// Recomputed when either count changes too, because what happens above an element can hide or
// reveal it. The animation counts by itself, which keeps a closing element visible after it has
// left the stack. LastOfFrame holds back the states in between when several changes fall into one
// frame.
const ReadOnlyProperty<bool>& ScreenElement::IsVisible() {
  if (_isVisible) return *_isVisible;
  if (!_stack) return _isVisible.emplace();
  return _isVisible.emplace(Merge(IsInStack() | Map([] { return Unit(); }), CountChanges(*_stack)) |
                            Map([this] { return IsCurrentlyInAnimation() || (IsInStack().Value() && !IsCovered()); }) |
                            Distinct() | LastOfFrame() | ToProperty());
}

bool ScreenElement::IsCovered() const {
  const auto& elements = _stack->Elements();
  const auto mine =
      std::find_if(elements.begin(), elements.end(), [this](const auto& entry) { return entry.Screen.Get() == this; });
  // FullScreen has all bits set and so covers LeftPanel (-1 & 4 is 4), while Map doesn't (64 & 4
  // is 0). A screen above that is still animating doesn't cover yet, so what lies behind it stays
  // visible. An element outside the stack isn't covered.
  return mine != elements.end() && std::any_of(mine + 1, elements.end(), [&](const ElementInformation& above) {
           return Covers(above.Layer, mine->Layer) && !above.Screen->IsCurrentlyInAnimation();
         });
}

// ---------------------------------------------------------------- One of several

void CompositeScreenElement::Close() {
  for (const Ref<ScreenElement>& element : _screenElements) element->Close();
}

const ReadOnlyProperty<AnimationType>& CompositeScreenElement::Animation() {
  if (_animation) return *_animation;
  // Made before the subscription, so that a call arriving while current entries are replayed finds
  // the property and doesn't subscribe again.
  const auto& animation = ScreenElement::Animation();
  const auto isOfChild = [this](const PendingAnimation& pending) {
    return std::find(_screenElements.begin(), _screenElements.end(), pending.first.Screen) != _screenElements.end();
  };
  AllPending(*Stack()) | Where(isOfChild) | Subscribe(_childAnimations, [this](const PendingAnimation& pending) {
    ElementInformation own = pending.first;
    // The child's entry under this object's identity. Two children opening together leave one
    // Opening entry for the composite, which stays until OnAnimationEnd is called on the composite
    // itself.
    own.Screen = this;
    Stack()->AddToPendingAnimations(own, pending.second);
  });
  return animation;
}

namespace {

// Whether any of them holds, whenever one changes.
template <class F>
Observable<bool> AnyOf(const std::vector<Ref<ScreenElement>>& elements, F propertyOf) {
  std::vector<Observable<bool>> properties;
  for (const Ref<ScreenElement>& element : elements) properties.push_back(propertyOf(*element));
  // Reads all elements again instead of the value that arrived: when one turns false while another
  // is still true, the result stays true.
  return Merge(properties) | Map([elements, propertyOf] {
           return std::any_of(elements.begin(), elements.end(),
                              [&](const Ref<ScreenElement>& element) { return propertyOf(*element).Value(); });
         });
}

}  // namespace

const ReadOnlyProperty<bool>& CompositeScreenElement::IsInStack() {
  if (_isInStack) return *_isInStack;
  return _isInStack.emplace(AnyOf(_screenElements, [](ScreenElement& element) { return element.IsInStack(); }) |
                            ToProperty());
}

const ReadOnlyProperty<bool>& CompositeScreenElement::IsVisible() {
  if (_isVisible) return *_isVisible;
  // CombineLatest waits for both sides; StartWith(false) lets the composite's own animation count
  // before a child has reported.
  const auto isChildVisible = AnyOf(_screenElements, [](ScreenElement& element) { return element.IsVisible(); });
  return _isVisible.emplace(
      CombineLatest(isChildVisible | StartWith(false), Animation()) |
      Map([](bool anyVisible, AnimationType own) { return anyVisible || own != AnimationType::Idle; }) | LastOfFrame() |
      ToProperty());
}

std::vector<Ref<ScreenElement>> CompositeScreenElement::GetOpenScreenElements() {
  std::vector<Ref<ScreenElement>> open = _screenElements;
  std::erase_if(open, [](const Ref<ScreenElement>& element) { return !element->IsInStack().Value(); });
  return open;
}

}  // namespace Virazaz::Navigation
