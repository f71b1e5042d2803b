/*
 * Binds the state of a row to its model. Most of it pairs a view name with an entry and a
 * ready-made applier, for visibility, looks or button actions; the classes in between cover what
 * no applier here does. Some follow the model and react to each change, others act only when their
 * object is disabled, and the buttons at the end look their entry up at the moment of the touch.
 */
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/recycler/ListItems.h"
#include "game/ui/views/Appliers.h"

// What a model says of its row beside texts and pictures: what is there, how it looks, what its buttons do.
namespace {

// ---------------------------------------------------------------- What is there

VIEW("DisplayCargoView", GameObjectActiveStateApplier, "DisplayCargo")
VIEW("DisplayChipNotificationView", GameObjectActiveStateApplier, "DisplayNotification")
VIEW("DisplayConfirmationView", GameObjectActiveStateApplier, "IsInConfirmationState")
VIEW("DisplayCountdownView", GameObjectActiveStateApplier, "DisplayCountdown")
VIEW("DisplayFlightOverviewGaugeView", GameObjectActiveStateApplier, "DisplayGauge")
VIEW("DisplayFunctionOfHasChildrenView", GameObjectActiveStateApplier, "HasChildren")
VIEW("DisplayHeaderView", GameObjectActiveStateApplier, "DisplayHeader")
VIEW("DisplayIconView", GameObjectActiveStateApplier, "HasIcon")
VIEW("DisplayRayLightFxView", GameObjectActiveStateApplier, "DisplayRayLightFx")
VIEW("DisplayRemainingView", GameObjectActiveStateApplier, "DisplayRemaining")
VIEW("DisplaySeatView", GameObjectActiveStateApplier, "DisplaySeat")
VIEW("DisplaySecondaryCountdownView", GameObjectActiveStateApplier, "DisplaySecondaryCountdown")
VIEW("DisplaySelectEffectView", GameObjectActiveStateApplier, "DisplaySelectEffect")
VIEW("DisplaySeparatorView", GameObjectActiveStateApplier, "DisplaySeparator")
VIEW("DisplayStrikethroughPriceView", GameObjectActiveStateApplier, "DisplayStrikethroughPrice")
VIEW("DisplaySubCategoryView", GameObjectActiveStateApplier, "DisplaySubCategory")

class SizeRelatedStickerDisplayer : public ViewOf<ViewModels::StickerSize> {
 public:
  // Followed from the start and not per enabling, because Show switches off the very object this
  // view sits on.
  SizeRelatedStickerDisplayer() : ViewOf("StickerSize", Bound::FromStart) {}
  FIELDS(SizeRelatedStickerDisplayer, View, _stickerSize)

 private:
  // Several objects with different _stickerSize values can share one model: only those whose size
  // matches are there, and without a size none is.
  void Show(const ViewModels::StickerSize& size) override { Object()->SetActive(size == _stickerSize); }
  void ShowNone() override { Object()->SetActive(false); }

  ViewModels::StickerSize _stickerSize = ViewModels::StickerSize::Circular;
};
COMPONENT(SizeRelatedStickerDisplayer)

class ModelPresenceView : public Component {
  void OnStart() override {
    // Bound to the whole lifetime of the component. DisplayObjectView switches its own object off
    // when the model goes, and a subscription that ended with the disabling could never switch it
    // on again. An empty model is passed on too, as false.
    GetModelHolder(this).ModelObservable() |
        Subscribe(Lifetime(), [this](const AnyModel& model) { Show(static_cast<bool>(model)); });
  }
  virtual void Show(bool hasModel) = 0;
};

class DisplayObjectView : public ModelPresenceView {
  void Show(bool hasModel) override { Object()->SetActive(hasModel); }
};
COMPONENT(DisplayObjectView)

class EmptyDataViewSwitcher : public ModelPresenceView {
  // Both containers have to be set in the layout, since Show uses the two of them each time.
  // Exactly one is active after it: the first without a model, the second with one.
  Ref<Engine::Object> _emptyContainer;
  Ref<Engine::Object> _notEmptyContainer;
  FIELDS(EmptyDataViewSwitcher, Component, _emptyContainer, _notEmptyContainer)

  void Show(bool hasModel) override {
    _emptyContainer->SetActive(!hasModel);
    _notEmptyContainer->SetActive(hasModel);
  }
};
COMPONENT(EmptyDataViewSwitcher)

// ---------------------------------------------------------------- How it looks

VIEW("TextColorView", TextColorApplier, "TextColor")
VIEW("TitleTextColorView", TextColorApplier, "TitleColor")
VIEW("PriceTextColorView", TextColorApplier, "PriceTextColor")
VIEW("LayoutColorView", ImageColorApplier, "LayoutColor")
VIEW("TimerBackgroundColorView", ImageColorApplier, "TimerBackgroundColor")
VIEW("SecondaryTimerBackgroundColorView", ImageColorApplier, "SecondaryTimerBackgroundColor")
VIEW("ImageColorView", ImageColorApplier, "ImageColor")
VIEW("LayoutSpriteImageView", ImageSpriteApplier, "LayoutSprite")
VIEW("HeaderImageSpriteView", ImageSpriteApplier, "HeaderSprite")
VIEW("TextSizeView", TextSizeApplier, "TextSize")
VIEW("AnimationTriggerView", AnimationsTriggerSetterView, "AnimationTrigger")
VIEW("PriceAnimationView", AnimationsTriggerSetterView, "PriceAnimationTrigger")

class RectTransformWidthResizerView : public ViewOf<float> {
 public:
  RectTransformWidthResizerView() : ViewOf("Size", Bound::FromStart) {}

 private:
  void Show(const float& size) override { Engine::Rect::Of(*this).SetWidth(size); }
};
COMPONENT(RectTransformWidthResizerView)

// These two put back what an animation has left half done.
class AlphaSetterOnDisable : public Component {
  // What the graphic is left with at each disabling, and so what it starts from when it is enabled
  // again. Unless the layout sets another value, that is 0, fully transparent.
  float _alpha = 0;
  FIELDS(AlphaSetterOnDisable, Component, _alpha)

  void OnDisabled() override { Object()->Require<Engine::Graphic>().SetAlpha(_alpha); }
};
COMPONENT(AlphaSetterOnDisable)

class HeightResizerOnDisable : public Component {
  // The length to go back to, measured along _axis: with the default axis it is a height, with the
  // other one a width.
  float _value = 0;
  Engine::Axis _axis = Engine::Axis::Vertical;
  FIELDS(HeightResizerOnDisable, Component, _value, _axis)

  void OnDisabled() override { Engine::Rect::Of(*this).SetLength(_axis, _value); }
};
COMPONENT(HeightResizerOnDisable)

// ---------------------------------------------------------------- What its buttons do

VIEW("ButtonEnablerAccordingToInteractableState", ButtonInteractableStateApplier, "Interactable")
VIEW("ClickActionButtonView", ButtonVezududActionApplier, "ClickAction")
VIEW("CancelActionButtonView", ButtonVezududActionApplier, "CancelAction")
VIEW("PurchaseActionButtonView", ButtonVezududActionApplier, "PurchaseAction")
VIEW("SelectButtonView", ButtonVezududActionApplier, "SelectAction")

// Nothing happens without a model, or without that action.
void RunAction(const Component& view, std::string_view entry) {
  // The entry is looked up at the time of the call, so the action is that of the model the row
  // holds right now.
  if (const auto action = EntryOf<Action>(GetModelHolder(&view).Model(), entry)) (*action)();
}

// Runs one action when the finger goes down and another when it is lifted. Each is looked up on
// its own, so a model that has only one of them works, and a model swapped during the hold gives
// its own release action.
class HoldButton : public Engine::TouchTrigger {
  bool OnPress(Engine::PointerEvent& event) override {
    // The base class sees both events first, so its own state is up to date before the action
    // runs.
    TouchTrigger::OnPress(event);
    RunAction(*this, "OnHoldInAction");
    return true;
  }
  void OnRelease(Engine::PointerEvent& event) override {
    TouchTrigger::OnRelease(event);
    RunAction(*this, "OnHoldUpAction");
  }
};
COMPONENT(HoldButton)

class SelectButton : public BaseButton {
  void OnClick() override { RunAction(*this, "SelectAction"); }
};
COMPONENT(SelectButton)

class GoToResearchCenterFromResearchCodeButton : public BaseButton {
  void OnClick() override {
    const std::optional<int> code = EntryOf<int>(GetModelHolder(this).Model(), "ResearchCode");
    // Without a code the click does nothing, and the screen switcher above is not even looked for.
    // A code of 0 counts as a code. The switcher takes it as text: 42 is passed as "42".
    if (code) Object()->RequireUpward<VezududUIToRazezurudScreenSwitcher>().SwitchToResearchCenter(WriteNumber(*code));
  }
};
COMPONENT(GoToResearchCenterFromResearchCodeButton)

}  // namespace
