/*
 * Reports a finished round, shows what it has repaired and offers another. The score goes out
 * first; its reply unlocks the way out and triggers a request for new rules, and only after that
 * second reply are the figures filled in and shown. Two sets of rules are in play: the computation
 * is explained with those of the finished round, the offer follows the new ones. A replay goes
 * back to PlayNewGame on the same game manager. The details popup lists the aircraft through an
 * adapter that feeds recycled rows.
 */
#include "game/fleet/viz/VizRecap.h"

#include "game/api/VizCalls.h"
#include "game/fleet/viz/GameOffer.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/ui/adverts/AdsDisplayer.h"
#include "game/ui/micro/MissingResources.h"
#include "game/world/VizScoreComputationHelper.h"

FIELDS_DEFINED(VizEndGameResumePopup, MicroPopup, _scoreData, _gameManager, _audioManager, _figures, _nBonusLabel,
               _nBounceLabel, _bonusRepareAmountLabel, _bounceRepareAmountLabel, _multiplierAmountLabel,
               _toolboxBonusObject, _toolboxBonusLabel, _labelActiveColor, _labelInactiveColor, _totalRepareAmountLabel,
               _repareAgeAmountLabel, _pistonSymbol, _playAgainTcLabel, _zuRedodLabel, _infoLabel, _playAgainAdButton,
               _playAgainTcButton)
COMPONENT(VizEndGameResumePopup)
COMPONENT(VizRepairDetailsPopup)

// ---------------------------------------------------------------- The report

void VizEndGameResumePopup::SendScoreToServer() {
  const VizScoreData& score = *_scoreData;
  // The labels may still hold the last round's numbers, so they stay hidden until both replies are
  // in.
  _figures->SetShown(false);
  Api::VizCalls::EndGame(score.BonusPoints().Value(), score.ObtsaclePoints().Value(), score.Multiplier().Value(),
                         score.ZURedod().Value(), score.RepareBonusTaken().Value()) |
      _gameManager->SubscribeOrExit(
          Disposable(), [this](const APIJSON::MAINTENANCE::VizEndGameResult& reply) { OnScoreTaken(reply.resume); });
}

void VizEndGameResumePopup::OnScoreTaken(const APIJSON::MAINTENANCE::VizEndGameResume& resume) {
  // Comes first, so the back key can close the game from here on, even while the rules are still
  // being fetched.
  _gameManager->OnResultSettled();
  Single<ResourcesContainer>().ActualizeResources();
  if (GameNotificationHandler* notifications = GameNotificationHandler::Instance()) {
    notifications->DisableFreeViz();
    notifications->RefreshBadgeNotification();
  }
  _audioManager->PlayEndGameSound();
  BadgeList::RefreshBadges();
  // Kept because ShowResult runs only after the next reply, and the details popup may ask for it
  // later still.
  _vizEndData = resume;
  _scoreData->AddToTotalRepairPercent(resume.repairRate);

  // Asked for after the result is in, so that the offer can take this round's repairs into
  // account.
  Api::VizCalls::Rules() |
      _gameManager->SubscribeOrExit(Disposable(), [this](const APIJSON::MAINTENANCE::VizRulesResult& reply) {
        _newGameRules = reply.rulesOfTheGame;
        ShowComputation();
        ShowResult();
        ShowOffer(reply.fullErrorMessage);
        _figures->SetShown(true);
      });
}

void VizEndGameResumePopup::ShowComputation() const {
  using namespace VizScoreComputationHelper;
  // These are the rules the round was played under. With _newGameRules the conversion and the
  // toolbox multiplier might not match the score.
  const GameOffer::VizRules& rules = _gameManager->VizRules();
  const int tickets = _scoreData->BonusPoints().Value();
  const int obstacles = _scoreData->ObtsaclePoints().Value();
  _nBonusLabel->SetText(WriteTimes(tickets));
  _nBounceLabel->SetText(WriteTimes(obstacles));
  _multiplierAmountLabel->SetText(Format("x{0}", _scoreData->Multiplier().Value()));
  // Both partial amounts are worked out here from the conversion in the rules, whereas the total
  // in ShowResult is the server's own repairRate.
  _bonusRepareAmountLabel->SetText(WriteRepairPercent(GetTicketRepareAmount(rules.explainConversion, tickets)));
  _bounceRepareAmountLabel->SetText(WriteRepairPercent(GetBouncingRepareAmount(rules.explainConversion, obstacles)));
  _toolboxBonusObject->SetActive(GameOffer::HasToolBox(rules));
  _toolboxBonusLabel->SetText(Format(" x {0}", rules.travelCardBonus.multiplier));
}

void VizEndGameResumePopup::ShowResult() const {
  _totalRepareAmountLabel->SetText(WriteRepairPercent(_vizEndData.repairRate));
  _repareAgeAmountLabel->SetColor(_vizEndData.withPiston ? _labelActiveColor : _labelInactiveColor);
  _pistonSymbol->SetColor(_vizEndData.withPiston ? _labelActiveColor : _labelInactiveColor);
  _zuRedodLabel->SetText(Wording::Coins(_vizEndData.zuredod));
  // With 0 the amount is still written, but in the inactive colour; from 1 on it is active.
  _zuRedodLabel->SetColor(_vizEndData.zuredod >= 1 ? _labelActiveColor : _labelInactiveColor);
}

void VizEndGameResumePopup::ShowOffer(const std::string& serverMessage) const {
  // No aircraft left to repair takes precedence over a refusal, so the server's message is not
  // shown in that case.
  if (_newGameRules.nbOfAircraftsConcerned == 0) {
    _infoLabel->SetText(Translation("GameMaintenance/Game/PlaneRecap/AllPlanesFixed"));
  } else {
    // The popup serves round after round, so an allowed replay has to clear the text of the last
    // one.
    _infoLabel->SetText(_newGameRules.isAuthorizeToPlay ? "" : GameOffer::WhyRefused(serverMessage));
  }
  _playAgainTcLabel->SetText(GameOffer::WithCost("GameMaintenance/Game/Recap/PlayAgainTc", "#AMOUNT", _newGameRules));
  _playAgainAdButton->SetActive(GameOffer::CanPlay(_newGameRules));
  _playAgainTcButton->SetActive(GameOffer::CanPlay(_newGameRules));
}

// ---------------------------------------------------------------- Once more

void VizEndGameResumePopup::PlayAgainUsingTc() {
  GameOffer::AskToUseTravelCards(_newGameRules, *this, [this] { CheckTravelCards(); });
}

// With a cost of 5 and 3 cards in hand, 2 are missing and the overlay opens. With 5 or more
// nothing is missing, and the cost is deducted before the new round is requested.
void VizEndGameResumePopup::CheckTravelCards() {
  ResourcesContainer& resources = Single<ResourcesContainer>();
  const std::int64_t missing = resources.MissingAmount(CurrencyType::TravelCards, _newGameRules.costToPlay);
  if (missing > 0) {
    return MissingRessourcesPopupManager::MissingRessourcesOverlay()->OpenMissingResource(
        CurrencyType::TravelCards, missing, [game = _gameManager] {
          if (game) game->ExitGame();
        });
  }
  // Taken off the local count at once, without waiting for a reply. If the request then fails for
  // good, StopGame calls ActualizeResources.
  resources.TravelCards.SetValue(resources.TravelCards.Value() - _newGameRules.costToPlay);
  _gameManager->PlayNewGame(false);
}

void VizEndGameResumePopup::PlayAgainWatchingAdd() {
  // There is no WhereTrue as in the intro popup: a broken-off advert has to reach OnAdFinished
  // too, so that the music comes back.
  Object()->Require<AdsDisplayer>().ShowForReward() |
      Subscribe(
          Disposable(), [this](bool wasFullyWatched) { OnAdFinished(wasFullyWatched); },
          &AdsErrorHandler::DisplayErrorPopup);
}

void VizEndGameResumePopup::OnAdFinished(bool wasFullyWatched) {
  // Runs whether or not the advert was watched to the end, since without a new round the player
  // stays on this popup.
  StartVizTheme();
  if (wasFullyWatched) _gameManager->PlayNewGame(true);
}

Routine VizEndGameResumePopup::DebugAdEditor() {
  co_await Seconds(GameOffer::DebugAdEditorDelay);
  OnAdFinished(true);
}

// ---------------------------------------------------------------- Aircraft by aircraft

void VizEndGameResumePopup::GoToCheckAirplanesPopup() {
  // Reads the stored result, so it has something to show only after OnScoreTaken has run.
  _gameManager->UIManager().ShowRepairDetailsPopup(_vizEndData.aircraftsChecked, _vizEndData.repairRate);
}

namespace {

using APIJSON::MAINTENANCE::AircraftChecked;

// One row of the list. Rows are reused for other aircraft, so Init must write all the labels each
// time.
class VizAircraftRepairItem : public RidiridoRV::ViewHolder {
  Ref<Engine::Label> _aircraftNameModelLabel;
  Ref<Engine::Label> _oldWearLabel;
  Ref<Engine::Label> _newWearLabel;
  Ref<Engine::Label> _ageLabel;
  FIELDS(VizAircraftRepairItem, RidiridoRV::ViewHolder, _aircraftNameModelLabel, _oldWearLabel, _newWearLabel,
         _ageLabel)

  void BindData(const AnyModel& data) override { Init(*data.As<AircraftChecked>()); }
  void Init(const AircraftChecked& aircraft) const {
    _aircraftNameModelLabel->SetText(ModelUtils::ModelAndName(aircraft.model.name, aircraft.name));
    // initialDurability is the value before the repair and wear the one after it; both go through
    // the same percent format.
    _oldWearLabel->SetText(WriteRepairPercent(aircraft.initialDurability));
    _newWearLabel->SetText(WriteRepairPercent(aircraft.wear));
    _ageLabel->SetText(aircraft.mark);
  }
};
COMPONENT(VizAircraftRepairItem)

class VizRepairsAdapter : public RidiridoRV::Adapter {
 public:
  // The adapter keeps its own list, independent of the popup's stored result. The view is notified
  // only after the list has been replaced, so Count and GetItemAt already answer for the new one.
  void Show(std::vector<AircraftChecked> aircrafts) {
    _aircrafts = std::move(aircrafts);
    NotifyDataSetChanged();
  }

  int Count() const override { return static_cast<int>(_aircrafts.size()); }
  AnyModel GetItemAt(int position) const override {
    // Throws std::out_of_range for a position outside 0 to Count() - 1.
    return AnyModel::Of(_aircrafts.at(static_cast<std::size_t>(position)));
  }
  // There is only one kind of row, so the type is ignored.
  RidiridoRV::ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_itemListTemplate; }

  FIELDS(VizRepairsAdapter, RidiridoRV::Adapter, _itemListTemplate)

 private:
  Ref<RidiridoRV::ViewHolder> _itemListTemplate;
  std::vector<AircraftChecked> _aircrafts;
};
COMPONENT(VizRepairsAdapter)

}  // namespace

void VizRepairDetailsPopup::Init(const std::vector<AircraftChecked>& aircrafts, float repairRate) {
  _titleLabel->SetText(
      ReplaceAll(Translation("GameMaintenance/Game/PlaneRecap/Title"), "#VALUE", WriteRepairPercent(repairRate)));
  // The adapter must sit on the same object as the scroll view, where Require looks for it.
  _scrollView->Object()->Require<VizRepairsAdapter>().Show(aircrafts);
  // When the popup is opened again, the list would otherwise keep the position of the last look.
  _scrollView->ScrollToBeginning();
}
