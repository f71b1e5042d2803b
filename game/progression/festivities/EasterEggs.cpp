// Eggs that hide in the screens and on the flat map.
#include "engine/ui/Button.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/progression/festivities/GiftFlow.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/navigation/BaseControls.h"

namespace {

// The small sprites are for the egg as it lies in a screen or on the map, the big ones for the
// question that a tap opens.
class EasterHuntEggTypeSpritesScriptable : public Engine::Asset {
 public:
  static constexpr std::string_view KeyCVC = "cvc";  // any other is an egg with travel cards

  const Ref<Engine::Sprite>& GetEggByType(std::string_view type) const { return type == KeyCVC ? _eggCVC : _eggTC; }
  const Ref<Engine::Sprite>& GetBigEggByType(std::string_view type) const {
    return type == KeyCVC ? _bigEggCVC : _bigEggTC;
  }

  FIELDS(EasterHuntEggTypeSpritesScriptable, Engine::Asset, _eggTC, _eggCVC, _bigEggTC, _bigEggCVC)

 private:
  Ref<Engine::Sprite> _eggTC;
  Ref<Engine::Sprite> _eggCVC;
  Ref<Engine::Sprite> _bigEggTC;
  Ref<Engine::Sprite> _bigEggCVC;
};
ASSET(EasterHuntEggTypeSpritesScriptable)

// The same in all layers, and on the map.
class EasterHuntEggTypeImageView : public Component {
  Ref<EasterHuntEggTypeSpritesScriptable> _easterHuntEggTypeSprites;
  FIELDS(EasterHuntEggTypeImageView, Component, _easterHuntEggTypeSprites)

  void OnStart() override {
    // The view follows the model instead of reading it once, so when its place gets another gift
    // the picture changes with it. The handler uses the gift without a test and so relies on the
    // stream leaving out null.
    GetModelObservableNotNull<FestivitiesEventsGift>(this) |
        Subscribe(Lifetime(), [this](const Ptr<FestivitiesEventsGift>& gift) {
          const auto& egg = _easterHuntEggTypeSprites->GetEggByType(gift->Configuration.Type);
          Object()->Require<Engine::Image>().SetSprite(egg.Get());
        });
  }
};
COMPONENT(EasterHuntEggTypeImageView)

// What a tap on an egg does, wherever it lies.
class Egg {
 public:
  // To be called once, when the button starts. The handler keeps a pointer to this Egg, so the Egg
  // has to live as long as the button; each button here holds it as a member.
  void Follow(Component& button) {
    GetModelObservableNotNull<FestivitiesEventsGift>(&button) |
        Subscribe(button.Lifetime(), [this](const Ptr<FestivitiesEventsGift>& gift) { _gift = gift; });
  }
  void Take(Component& button, const EasterHuntEggTypeSpritesScriptable& sprites) {
    // A tap does nothing before a gift has arrived, after it was taken, or while an earlier tap is
    // still being handled. The last keeps a double tap from opening two questions.
    if (!_gift || (_flow && _flow->IsRunning())) return;
    Logs::Festivities.Write(Format("Egg {0} clicked", _gift->Configuration.GiftId));
    // The new flow replaces the finished one. Dialogs of the old one that are still open aren't
    // cut off, since their callbacks share its state.
    _flow.emplace(_gift, sprites.GetBigEggByType(_gift->Configuration.Type), button);
    _flow->ConsumeGiftObservable() | Subscribe(button.Lifetime(), [this](bool isTaken) {
      // A false leaves the gift in place, so the player can tap again once the flow has ended.
      // After a true the egg stays dead until Follow delivers another gift.
      if (isTaken) _gift = nullptr;
    });
  }

 private:
  Ptr<FestivitiesEventsGift> _gift;  // none once it is taken
  // Kept after its end too, because the next tap asks it whether it is still running.
  std::optional<FestivitiesEventConsumeGift> _flow;
};

// The three buttons below differ in the base class that reports the tap and in the test before
// Take; the rest is left to Egg.
class EasterHuntGiftButtonView : public BaseButton {
  Ref<EasterHuntEggTypeSpritesScriptable> _easterHuntEggTypeSprites;
  FIELDS(EasterHuntGiftButtonView, BaseButton, _easterHuntEggTypeSprites)

  Egg _egg;

  void OnStart() override { _egg.Follow(*this); }
  void OnClick() override {
    // Tested at the tap and not when the egg appears, as a tutorial or a guide can begin in
    // between.
    if (FestivitiesExtensions::CanTakeGift()) _egg.Take(*this, *_easterHuntEggTypeSprites);
  }
};
COMPONENT(EasterHuntGiftButtonView)

class EasterHuntGiftRazezurudButtonView : public BasicButton {
  Ref<EasterHuntEggTypeSpritesScriptable> _easterHuntEggTypeSprites;
  FIELDS(EasterHuntGiftRazezurudButtonView, BasicButton, _easterHuntEggTypeSprites)

  Egg _egg;

  void OnStart() override { _egg.Follow(*this); }
  void OnButtonClicked() override {
    if (FestivitiesExtensions::CanTakeGift()) _egg.Take(*this, *_easterHuntEggTypeSprites);
  }
};
COMPONENT(EasterHuntGiftRazezurudButtonView)

// On the map, where no screen may lie over it.
class EasterHuntGiftRaycastClickView : public BaseButton {
  Ref<EasterHuntEggTypeSpritesScriptable> _easterHuntEggTypeSprites;
  Ref<ScreenStack> _screenStack;
  FIELDS(EasterHuntGiftRaycastClickView, BaseButton, _easterHuntEggTypeSprites, _screenStack)

  Egg _egg;

  void OnStart() override { _egg.Follow(*this); }
  void OnClick() override {
    // This test includes the one that the other two buttons use, so it needs no second call.
    if (FestivitiesExtensions::CanTakeGiftOnMap(*_screenStack)) _egg.Take(*this, *_easterHuntEggTypeSprites);
  }
};
COMPONENT(EasterHuntGiftRaycastClickView)

}  // namespace
