// A player without an alliance chooses to join one or to found one. Founding takes three steps and a confirmation.
#include "engine/ui/UICanvas.h"
#include "game/alliances/dashboard/Lifecycle.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/Payloads.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/inputs/DrivenLooks.h"
#include "game/world/ResourcesContainer.h"

namespace {

using AllianceDialogs::Words;

// ---------------------------------------------------------------- The choice

class AlliancesOnBoardingChoiceButton : public BaseButton {
  // Shared with AlliancesOnBoardingCreate: this button writes the choice, and the canvas there
  // follows it.
  Ref<BooleanReactiveVariable> _isCreateChosen;
  bool _creates = false;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesOnBoardingChoiceButton, BaseButton, _isCreateChosen, _creates, _screenElement)

  void OnClick() override {
    // Set before the screen opens, so the screen finds the new choice and not the one from last
    // time.
    _isCreateChosen->SetValue(_creates);
    _screenElement->OpenInNewFlow(ScreenLayer::Map);
  }
};
COMPONENT(AlliancesOnBoardingChoiceButton)

class AlliancesOnBoardingCreate : public Component {
  Ref<BooleanReactiveVariable> _isCreateChosen;
  Ref<Engine::UICanvas> _canvas;
  FIELDS(AlliancesOnBoardingCreate, Component, _isCreateChosen, _canvas)

  void OnCreated() override {
    // Only the canvas is switched, so the object stays active and keeps listening for the next
    // choice.
    _isCreateChosen->Property() | Subscribe(Lifetime(), [this](bool creates) { _canvas->SetEnabled(creates); });
  }
};
COMPONENT(AlliancesOnBoardingCreate)

class AlliancesOnBoardingScriptablesCleaner : public Component {
  // The store outlives this component. Clearing the country on destruction keeps the next visit
  // from starting with the old selection.
  Ref<AlliancesClusterCountryScriptable> _clusterCountry;
  FIELDS(AlliancesOnBoardingScriptablesCleaner, Component, _clusterCountry)

  void OnDestroyed() override { _clusterCountry->ClearCountry(); }
};
COMPONENT(AlliancesOnBoardingScriptablesCleaner)

// ---------------------------------------------------------------- From step to step

class AlliancesCreateStepsButton : public BaseButton {
  Ref<ScreenElement> _stepScreen;
  Ref<SelectableComponentStyles> _styles;
  CreateStep _step = CreateStep::One;
  FIELDS(AlliancesCreateStepsButton, BaseButton, _stepScreen, _styles, _step)

  // The later of the two decides.
  void OnCreated() override {
    BaseButton::OnCreated();
    const auto isReached = TheStore<AlliancesCreatePayloadScriptable>().IsPreviousStepCompletedProperty(_step);
    // Showing the step's screen gives false and hiding it gives true, so the open step can't be
    // tapped again. The one-frame delay puts isReached behind a visibility change of the same
    // frame: a hidden step first counts as open to taps, then isReached locks it if the step
    // before isn't done.
    Merge(_stepScreen->IsVisible() | Map([](bool isVisible) { return !isVisible; }), isReached | Debounce(Frames(1))) |
        Subscribe(Lifetime(), [this](bool isInteractable) { _isInteractable.SetValue(isInteractable); });
    CombineLatest(_isInteractable, _stepScreen->IsVisible()) |
        Subscribe(Lifetime(), [this](bool isInteractable, bool isVisible) { Show(isInteractable, isVisible); });
  }
  void OnClick() override { _stepScreen->Open(ScreenLayer::LeftPanel); }

  // Three looks come from two flags. A step that can be tapped has the normal colour with the
  // highlighted sprite; one that can't is drawn as selected if its screen is showing and as
  // disabled otherwise.
  void Show(bool isInteractable, bool isVisible) const {
    const SelectableComponentColors& colors = *_styles->Colors;
    const auto& sprites = _styles->Sprites;
    const Color color = isInteractable ? colors.normal : isVisible ? colors.selected : colors.disabled;
    const auto& sprite = isInteractable ? sprites.highlighted : isVisible ? sprites.selected : sprites.disabled;
    Button().SetInteractable(isInteractable);
    Object()->RequireDownward<Engine::Label>(true).SetColor(color);
    Object()->RequireDownward<Engine::Image>(true).SetSprite(sprite.Get());
  }

  // Kept as a property so that Show runs again when either this or the visibility changes.
  Property<bool> _isInteractable;
};
COMPONENT(AlliancesCreateStepsButton)

class AlliancesCreateNextStepContinueButton : public BaseButton {
  Ref<ScreenElement> _nextStepScreen;
  CreateStep _step = CreateStep::One;
  FIELDS(AlliancesCreateNextStepContinueButton, BaseButton, _nextStepScreen, _step)

  void OnCreated() override {
    BaseButton::OnCreated();
    // Locked until the store reports the step as completed.
    Button().SetInteractable(false);
    TheStore<AlliancesCreatePayloadScriptable>().IsStepCompletedProperty(_step) |
        Subscribe(Lifetime(), [this](bool isCompleted) { Button().SetInteractable(isCompleted); });
  }
  void OnClick() override { _nextStepScreen->Open(ScreenLayer::LeftPanel); }
};
COMPONENT(AlliancesCreateNextStepContinueButton)

class AlliancesCreateStepsTextView : public Component {
  // Counted from 1 and used for the text alone; it isn't tied to the CreateStep of the buttons.
  int _stepNumber = 1;
  FIELDS(AlliancesCreateStepsTextView, Component, _stepNumber)

  void OnCreated() override {
    Object()->Require<Engine::Label>().SetText(Words("Alliances/Create/Button/Step")
                                                   .Replace("#CURRENT", WriteNumber(_stepNumber))
                                                   .Replace("#MAX", WriteNumber(AlliancesConstants::CreateStepsCount))
                                                   .ToString());
  }
};
COMPONENT(AlliancesCreateStepsTextView)

class AlliancesCreateStepsBackgroundCanvasView : public Component {
  Ref<ScreenElement> _stepOneScreen;
  Ref<Engine::UICanvas> _canvas;
  FIELDS(AlliancesCreateStepsBackgroundCanvasView, Component, _stepOneScreen, _canvas)

  void OnCreated() override {
    // Follows whether step one is in the stack, not whether it is visible, so the background
    // doesn't depend on that step being the one in front.
    _stepOneScreen->IsInStack() | Subscribe(Lifetime(), [this](bool isOpen) { _canvas->SetEnabled(isOpen); });
  }
};
COMPONENT(AlliancesCreateStepsBackgroundCanvasView)

// ---------------------------------------------------------------- The last button

class AlliancesCreateCreationAllianceButton : public BaseButton {
  Ref<PopupModel> _confirmationPopupModel;
  FIELDS(AlliancesCreateCreationAllianceButton, BaseButton, _confirmationPopupModel)

  void OnEnabled() override {
    // Starts locked at each enabling, until the subscription below reports the state of step two.
    Button().SetInteractable(false);
    // Bound to the enabled lifetime because OnEnabled can run many times; with Lifetime() each run
    // would add one more subscription.
    TheStore<AlliancesCreatePayloadScriptable>().IsStepCompletedProperty(CreateStep::Two) |
        Subscribe(EnabledLifetime(), [this](bool isCompleted) { Button().SetInteractable(isCompleted); });
  }

  // The coins are checked before the player is asked to confirm. Creating is left to the
  // AlliancesCreate found above this button in the hierarchy, so the button has to sit beneath
  // one.
  void OnClick() override {
    const auto& payload = TheStore<AlliancesCreatePayloadScriptable>();
    const int cost = payload.CVCCostProperty().Value();
    // The slider never goes below the least cost, so a player can get here with too few coins. A
    // cost of 5000 with 3200 coins leaves 1800 missing, and the popup for those replaces the
    // confirmation. With exactly 5000 coins nothing is missing and the confirmation follows.
    if (const std::int64_t missing = cost - Single<ResourcesContainer>().ZuRedod.Value(); missing > 0) {
      Popup::CreateMissingResource(missing, CurrencyType::ZURedod)
          .SetTitle(Words("Alliances/AllianceCreation/Title"))
          .Show();
      return;
    }
    // The name comes last: what it holds is no placeholder.
    AllianceDialogs::Confirm(*this, *_confirmationPopupModel, Words("Alliances/Create/Popup/Confirmation/Title"),
                             Words("Alliances/Create/Popup/Confirmation/Body")
                                 .Replace("#COST", Wording::Amount(cost, EmojiConstants::ZURedod))
                                 .Replace("#ACRONYM", payload.Profile().Acronym())
                                 .Replace("#NAME", AsTyped(payload.Profile().Name())),
                             [this] { Object()->RequireUpward<AlliancesCreate>().CreateAlliance(); });
  }
};
COMPONENT(AlliancesCreateCreationAllianceButton)

class AlliancesCreateCreationButtonTextView : public Component {
  void OnCreated() override {
    // Reads the same property as the confirmation, so the price on the button and the one in the
    // popup agree, and it is rewritten whenever the cost changes.
    TheStore<AlliancesCreatePayloadScriptable>().CVCCostProperty() | Subscribe(Lifetime(), [this](int cost) {
      Object()->Require<Engine::Label>().SetText(Words("Alliances/Create/Button/Create")
                                                     .Replace("#COST", Wording::Amount(cost, EmojiConstants::ZURedod))
                                                     .ToString());
    });
  }
};
COMPONENT(AlliancesCreateCreationButtonTextView)

}  // namespace
