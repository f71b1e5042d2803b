// Before the repair game: whether the player may play, and at what price.
#include "game/api/ConsumeCalls.h"
#include "game/api/VizCalls.h"
#include "game/fleet/viz/GameOffer.h"
#include "game/fleet/viz/VizGameCreator.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/adverts/AdsDisplayer.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupWithCat.h"

namespace {

// Asks for the rules on each display and derives its texts and buttons from the reply, which it
// keeps in _vizRules. A free game, travel cards and an advert all end in PlayViz, and only the
// advert route passes true.
class VizIntroPopup : public CVPopupCat {
 public:
  static constexpr int ToolBoxBaseMultiplier = 3;

  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override {
    CVPopupCat::Display(parent, catParams, withLoading);
    // The sound waits for the reply. The repeat request after a purchase passes no action and
    // stays silent.
    RequestVizRules([] { AudioManager::Instance().PlayOneShot(SoundConstants::Menus::Viz); });
    return this;
  }

  void PlayVizWithoutAdd() { PlayViz(false); }
  void UseTcCoins() {
    GameOffer::AskToUseTravelCards(_vizRules, *this, [this] {
      // Read when the callback runs rather than when the question is asked, so the latest rules
      // set the price.
      const int cost = _vizRules.costToPlay;
      // If the overlay for missing cards opens, no game starts.
      if (!MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::TravelCards, cost))
        PlayViz(false);
    });
  }
  void DisplayAdd() {
    // WhereTrue lets only a true result through, so an advert that was broken off earns no game.
    Object()->Require<AdsDisplayer>().ShowForReward() | WhereTrue() |
        Subscribe(
            Disposable(), [this] { PlayViz(true); }, &AdsErrorHandler::DisplayErrorPopup);
  }
  void GoToWorkshop() {
    Doors::SetShopOrigin("viz");
    Doors::OpenShop("Workshop", -1, false);
  }

  Routine DebugAdEditor() {
    // Stands in for the advert: after a fixed delay it goes on as if one had been watched.
    co_await Seconds(GameOffer::DebugAdEditorDelay);
    PlayViz(true);
  }

  FIELDS(VizIntroPopup, CVPopupCat, _useTCLabel, _description, _playButtonSwitcher, _useTcCoinsObject,
         _workshopPanelSwitcher, _workshopPanel, _haveToolBoxLabel, _haveNotToolBoxLabel, _workshopClock)
  OPERATIONS(VizIntroPopup, PlayVizWithoutAdd, UseTcCoins, DisplayAdd, GoToWorkshop)

 private:
  using State = UIStateSwitcher::State;
  using Reply = APIJSON::MAINTENANCE::VizRulesResult;

  // A toolbox may be among them.
  void OnCreated() override {
    // Purchases made while the popup is not active are ignored, since Display asks for the rules
    // again anyway.
    Doors::ShopPurchases() | Where([this] { return IsActive(); }) |
        Subscribe(Lifetime(), [this] { RequestVizRules(); });
  }

  void RequestVizRules(const Action& onReply = {}) {
    Api::VizCalls::Rules() | SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [=, this](const Reply& reply) {
      if (onReply) onReply();
      // Stored before the calls below, because ShowButtons and most of ShowWorkshop read the
      // member and not the reply.
      _vizRules = reply.rulesOfTheGame;
      _description->SetText(Describe(reply));
      ShowButtons();
      ShowWorkshop(reply);
    });
  }

  // The first case that fits wins: a refusal, then no aircraft to repair, then the free game. What
  // remains is a player who has to wait for the next free game or pay.
  static std::string Describe(const Reply& reply) {
    const GameOffer::VizRules& rules = reply.rulesOfTheGame;
    if (!rules.isAuthorizeToPlay) return GameOffer::WhyRefused(reply.fullErrorMessage);
    if (rules.nbOfAircraftsConcerned == 0) return Translation("GameMaintenance/IntroPopup/NoAircraft");
    if (rules.isFreeGame) {
      return ReplaceAll(Translation("GameMaintenance/IntroPopup/Description"), "#NBPLANE#",
                        Wording::Count(rules.nbOfAircraftsConcerned));
    }
    // Measured from the reply's time: at 10:00 with the next free game at 13:30, the text says
    // three and a half hours. Without a next free game the wait is zero.
    const TimeSpan wait = rules.nextFreeGame ? rules.nextFreeGame.GetDateTime() - reply.GetIrlDateTime() : TimeSpan();
    return ReplaceAll(Translation("GameMaintenance/IntroPopup/AlreadyPlayedDescription"), "#TIME#",
                      Wording::TimeLeft(wait));
  }

  void ShowButtons() {
    const bool canPlay = GameOffer::CanPlay(_vizRules);
    _playButtonSwitcher->Object()->SetActive(canPlay);
    // The main button stays visible in a paid round but shows as locked, and the travel card
    // button appears beside it.
    _playButtonSwitcher->SetState(_vizRules.isFreeGame ? State::Normal : State::Locked);
    _useTcCoinsObject->SetActive(canPlay && !_vizRules.isFreeGame);
    _useTCLabel->SetText(GameOffer::WithCost("GameMaintenance/IntroPopup/UseTCButton", "#PRICE#", _vizRules));
  }

  void ShowWorkshop(const Reply& reply) {
    const bool hasToolBox = GameOffer::HasToolBox(_vizRules);
    // The panel shows for a player who has a toolbox and also when the rules report
    // hasSuperVizAvailable. Only the first case gets the clock; the other puts the base
    // multiplier, 3, in place of #VALUE.
    _workshopPanel->SetActive(hasToolBox || _vizRules.workshop.hasSuperVizAvailable);
    _workshopPanelSwitcher->SetState(hasToolBox ? State::Active : State::Normal);
    if (hasToolBox) {
      GameOffer::ShowToolBox(_vizRules, reply.GetIrlDateTime(), "GameMaintenance/IntroPopup/HaveToolBox/Description",
                             *_haveToolBoxLabel, *_workshopClock);
    } else {
      _haveNotToolBoxLabel->SetText(ReplaceAll(Translation("GameMaintenance/IntroPopup/BoxToolDescription"), "#VALUE",
                                               WriteNumber(ToolBoxBaseMultiplier)));
    }
  }

  void PlayViz(bool withAd) {
    if (VizGameCreator::IsPlaying()) return;  // the second half of a double tap
    // The rules are passed by reference out of this popup, so the popups are closed only after
    // StartGame has returned.
    VizGameCreator::StartGame(withAd, _vizRules);
    CVPopupManager::CloseAllPopup(true);
  }

  Ref<Engine::Label> _useTCLabel;
  Ref<Engine::Label> _description;
  Ref<UIStateSwitcher> _playButtonSwitcher;
  Ref<Engine::Object> _useTcCoinsObject;
  Ref<UIStateSwitcher> _workshopPanelSwitcher;
  Ref<Engine::Object> _workshopPanel;
  Ref<Engine::Label> _haveToolBoxLabel;
  Ref<Engine::Label> _haveNotToolBoxLabel;
  Ref<UIClock> _workshopClock;

  // From the latest reply. Until the first one arrives it holds only defaults.
  GameOffer::VizRules _vizRules;
};
COMPONENT(VizIntroPopup)

}  // namespace
