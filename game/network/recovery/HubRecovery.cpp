// Taking a frozen hub back: the server's conditions, then what it changes, the warnings and the confirmation.
#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Wording.h"
#include "game/network/recovery/SubsidiaryViews.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/MaintenanceColors.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"

using Vudide::LocalizedString;

namespace {

namespace HUBS = APIJSON::HUBS;

// ---------------------------------------------------------------- The conditions

class SubsidiaryConditionDisplay : public Component {
 public:
  static constexpr Color OkColor = Color::FromBytes(130, 194, 35);
  static constexpr Color NOkColor = Color::FromBytes(255, 0, 0);

  // Details and title are optional, and leaving one out keeps the text that the label has. An
  // empty string is not the same as none: it clears the label.
  void Init(bool isOk, const std::optional<std::string>& details = {}, const std::optional<std::string>& title = {}) {
    _status->SetColor(isOk ? OkColor : NOkColor);
    _tick->SetActive(isOk);
    _cross->SetActive(!isOk);
    if (title) _title->SetText(*title);
    if (details && _detail) _detail->SetText(*details);
  }

  FIELDS(SubsidiaryConditionDisplay, Component, _title, _status, _tick, _cross, _detail)

 private:
  Ref<Engine::Label> _title;
  Ref<Engine::Graphic> _status;
  Ref<Engine::Object> _tick;
  Ref<Engine::Object> _cross;
  Ref<Engine::Label> _detail;  // may be missing
};
COMPONENT(SubsidiaryConditionDisplay)

class SubsidiaryDetailsRetrieveConditionsPopup : public CVPopupStandard {
 public:
  // Prepares the popup for one hub. What is left from an earlier opening is cleared before the
  // request goes out, so the button can't lead on with the conditions of another hub.
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _hubId = hash.Get<int>("hubId");
    _frozenHub = hash.Get<Ptr<HUBS::FrozenHub>>("frozenHub");
    // Together with the disabled button this blocks ContinueRecovery until Show has stored a
    // reply.
    _details.reset();
    _continueButton->Enable(false);
    _hubView->Show(_hubId);
    // Reads _hubId, so it has to come after that has been set.
    RequestConditions();
  }

  void ContinueRecovery() {
    if (!_details) return;
    // The details are passed by value and the hub as a shared pointer, under the keys and types
    // that the recap popup reads.
    PopupOpener::HashOpenSubsidiaryDetailsRetrieveRecapPopup({{"viewUnfreezeDetails", *_details}, {"hub", _frozenHub}});
  }
  void RepositionConditionTable() { Start(RepositionLater(_table)); }

  FIELDS(SubsidiaryDetailsRetrieveConditionsPopup, CVPopupStandard, _hubView, _price, _dailyIncome, _table,
         _companySituation, _noRecentRecovery, _noRecoveryEvent, _kilometres, _cost, _costDetail, _costMoreDetails,
         _continueButton)
  OPERATIONS(SubsidiaryDetailsRetrieveConditionsPopup, ContinueRecovery, RepositionConditionTable)

 private:
  void OnCreated() override {
    // A purchase in the shop can make the price affordable, so the conditions are asked for again.
    // Subscribed once at creation and not at each opening, as otherwise one purchase would send
    // several requests.
    Doors::ShopPurchases() | Subscribe(Lifetime(), [this] { RequestConditions(); });
  }

  // Serves the opening as well as the refresh after a purchase. On a refresh the old details and
  // the state of the button stay until the new reply replaces them.
  void RequestConditions() {
    Api::HubCalls::UnfreezeDetails(_hubId) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const HUBS::UnfreezeDetailResult& reply) { Show(reply.unfreezeDetails); });
  }

  // Fills the popup from one reply and can run several times in an opening, so each part has to
  // undo what an earlier reply showed.
  void Show(const HUBS::UnfreezeDetails& details) {
    _details = details;
    _price->SetText(Wording::Dollars(details.cost));
    // The income comes from the world and not from the reply. If the world doesn't know the hub,
    // the label keeps its text.
    if (const auto hub = Single<DUVContainer>().GetHubWithId(_hubId)) {
      _dailyIncome->SetText(Wording::PerDay(hub->Benefits()));
    }
    ShowSituation(details.eligibilityDetail);
    ShowCost(details);
    // The server's own verdict decides, not the rows: the company row leaves out the price, so it
    // can be green while the button stays disabled.
    _continueButton->Enable(details.eligible);
  }

  // Shows the three conditions on the company and sums them up in the row above them. The price is
  // not among them; ShowCost deals with it.
  void ShowSituation(const HUBS::ViewUnfreezeDetails& conditions) {
    bool areAllMet = true;
    const auto show = [&](SubsidiaryConditionDisplay& row, bool isMet, const std::string& whyNot) {
      // A met condition gets an empty text and not none, which wipes the reason that an earlier
      // reply may have left there.
      row.Init(isMet, isMet ? "" : whyNot);
      // One unmet condition is enough: true, false, true ends as false. Every row is still shown,
      // since nothing stops at the first failure.
      areAllMet &= isMet;
    };
    // The detail is a number of seconds, which the time span carries over into minutes and hours:
    // 5400 becomes one hour and a half. It is worked out even if the condition is met, and then
    // dropped by show.
    const std::string wait = Wording::TimeLeft(TimeSpan(0, 0, conditions.hasNoUnfrozenHubRecently.detail));
    show(*_noRecentRecovery, conditions.hasNoUnfrozenHubRecently.isValid,
         ReplaceAll(Translation("Popup/SubsidiaryDetailsRetrieveConditionsPopup/RemainingTime"), "#VALUE", wait));
    show(*_noRecoveryEvent, conditions.hasNoUnfreezeEvent.isValid,
         Translation("Popup/SubsidiaryDetailsRetrieveConditionsPopup/Delivery"));
    // The text is the present length of the company's own routes, taken from AirlineInfo; the
    // reply only says whether it is short enough.
    show(*_kilometres, conditions.KmLessThanLimit.isValid,
         DomainFormatter::FormatDistance(Single<AirlineInfo>().RouteKm()));
    // Only after the three calls above is the sum complete.
    _companySituation->Init(areAllMet);
  }

  // The cost has a row of its own, and a second one with the sums that appears only while money is
  // lacking.
  void ShowCost(const HUBS::UnfreezeDetails& details) {
    const bool canPay = details.eligibilityDetail.unfreezePrice.isValid;
    _cost->Init(canPay);
    _costMoreDetails->SetActive(!canPay);
    // The whole row is switched, not just its text. It is switched on again here if a later reply
    // finds the price out of reach.
    _costDetail->Object()->SetActive(!canPay);
    if (canPay) return;
    // What the player has, then what is asked: with 2 million in hand and a price of 5 million,
    // the 2 stands before the slash and the 5 after it.
    _costDetail->Init(
        false, Wording::Dollars(Single<ResourcesContainer>().Dollars.Value()) + " / " + Wording::Dollars(details.cost));
  }

  Ref<SubsidiaryHubView> _hubView;
  Ref<Engine::Label> _price;
  Ref<Engine::Label> _dailyIncome;
  Ref<Engine::Rect> _table;
  Ref<SubsidiaryConditionDisplay> _companySituation;
  Ref<SubsidiaryConditionDisplay> _noRecentRecovery;
  Ref<SubsidiaryConditionDisplay> _noRecoveryEvent;
  Ref<SubsidiaryConditionDisplay> _kilometres;
  Ref<SubsidiaryConditionDisplay> _cost;
  Ref<SubsidiaryConditionDisplay> _costDetail;
  Ref<Engine::Object> _costMoreDetails;
  Ref<UIElementToggler> _continueButton;
  int _hubId = 0;
  Ptr<HUBS::FrozenHub> _frozenHub;
  std::optional<HUBS::UnfreezeDetails> _details;  // none before the reply
};
COMPONENT(SubsidiaryDetailsRetrieveConditionsPopup)

// ---------------------------------------------------------------- What it changes

// Those that hold, in the order in which the player reads them.
std::vector<std::string> RecoveryWarnings(const HUBS::UnfreezeDetails& details) {
  // Holds at most three entries: the route length, the staff, and a single one for all the changed
  // strategies together. An empty result means that the player is asked for confirmation at once.
  std::vector<std::string> warnings;
  // Only beyond the limit: with a limit of 1000, a length of 1000 gives no warning and 1001 does.
  // The text names the limit and not the length.
  if (details.lineDistances.after > details.lineDistances.limit) {
    warnings.push_back(ReplaceAll(Translation("MicroPopup/SubsidiaryRetrieveConfirmation/KMWarning"), "#SIZE",
                                  Wording::Count(details.lineDistances.limit)));
  }
  // Only a growing staff is worth a warning: 120 before and 150 after gives one, an equal or
  // smaller number doesn't.
  if (details.workers.before < details.workers.after) {
    warnings.push_back(Translation("MicroPopup/SubsidiaryRetrieveConfirmation/StaffWarning"));
  }
  const HUBS::CaracHaveChanged& changed = details.caracHaveChanged;
  std::vector<std::string> strategies;
  // Pairs each flag with the key of its name. The order of the pairs is the order of the names in
  // the joined warning.
  for (const auto& [hasChanged, key] : {std::pair{changed.achievement, "MenuRoot/Agenda/Fulfillment"},
                                        {changed.iata, "Popup/StaffGeneralInformationsPopup/MainCatTitle"},
                                        {changed.research, "MenuRoot/HomePage/Transition/Administration/Recherche"},
                                        {changed.services, "MenuRoot/HomePage/Transition/Administration/Services"}}) {
    if (hasChanged) strategies.push_back(Translation(key));
  }
  // One name and several have sentences of their own with different placeholders. If achievement
  // and research changed, both names go into the second sentence, separated by a comma; with no
  // change there is no entry.
  if (strategies.size() == 1) {
    warnings.push_back(ReplaceAll(Translation("MicroPopup/SubsidiaryRetrieveConfirmation/ServicesWarning"), "#STRATEGY",
                                  strategies.front()));
  } else if (!strategies.empty()) {
    warnings.push_back(ReplaceAll(Translation("MicroPopup/SubsidiaryRetrieveConfirmation/ServicesWarningMultiple"),
                                  "#STRATEGIES", Join(strategies, ", ")));
  }
  return warnings;
}

Color ColorOfLengthAfter(const HUBS::LineDistances& distances) {
  using namespace Helper::MaintenanceColors;
  // Tested first, because a length at the limit would usually pass the alarm test too. With a
  // limit of 1000 and a threshold of 800, 1000 is red, 850 gets the medium colour and 500 stays
  // white.
  if (distances.after >= distances.limit) return CVColors::NegativeRedColor;
  const auto& loading = Single<LoadingContainer>().Loading1();
  // Without the loading data there is no threshold to compare with, and the length stays white.
  const bool isAlarming = loading && distances.after >= loading->lineDistance.alertThreshold;
  return isAlarming ? GetColorWithSeverity(Severity::Medium) : Color::White();
}

class SubsidiaryDetailsRecap : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    const auto& details = hash.Get<HUBS::UnfreezeDetails>("viewUnfreezeDetails");
    // The hub is required: the pointer is dereferenced at once. What later steps need is copied
    // into members, since both references are local.
    const HUBS::FrozenHub& hub = *hash.Get<Ptr<HUBS::FrozenHub>>("hub");
    _hubId = hub.id;
    _price = details.cost;
    // Worked out once per opening; ContinueUnfreeze then walks through this list by index.
    _warnings = RecoveryWarnings(details);
    _hubView->Show(hub.id);
    _cost->SetText(Wording::Dollars(details.cost));
    _gain->SetText(Wording::PerDay(hub.income));
    _kilometresBefore->SetText(DomainFormatter::FormatDistance(details.lineDistances.before));
    _kilometresAfter->SetText(DomainFormatter::FormatDistance(details.lineDistances.after));
    _kilometresAfter->SetColor(ColorOfLengthAfter(details.lineDistances));
  }

  void OnContinueRecoveryButton() {
    // Starts the series anew, so a player who broke off halfway sees every warning again.
    _shownCount = 0;
    ContinueUnfreeze();
  }

  // The next warning, and after the last one the question.
  void ContinueUnfreeze() {
    // With two warnings the first call shows number 0, the second number 1, and the third finds 2
    // == 2 and goes on to the question. Without warnings the first call already does. The test
    // also keeps the index below inside the list.
    if (_shownCount == _warnings.size()) return void(Start(ConfirmLater()));
    // The count goes up before the title is made, which is why WarningTitle can use it as a number
    // that starts at 1.
    _informationPopup->SetContent(_warnings[_shownCount++]);
    _informationPopup->Open(WarningTitle());
  }

  FIELDS(SubsidiaryDetailsRecap, CVPopupStandard, _hubView, _cost, _gain, _kilometresBefore, _kilometresAfter,
         _informationPopup)
  OPERATIONS(SubsidiaryDetailsRecap, OnContinueRecoveryButton, ContinueUnfreeze)

 private:
  std::string WarningTitle() const {
    // A single warning needs no numbering. Of two, the first is titled with 1 and 2 for the
    // current number and the total.
    if (_warnings.size() == 1) return Translation("BaseTranslation/Warning");
    return LocalizedString::FromKey("MicroPopup/SubsidiaryRetrieveConfirmation/MultipleWarnings")
        .Replace({{"#CUR", Format("{0}", _shownCount)}, {"#MAX", Format("{0}", _warnings.size())}});
  }

  Routine ConfirmLater() {
    // The question waits for the next frame, so the call that led here has ended before one popup
    // closes and the other opens.
    co_await Frames(1);
    // Without warnings the information popup was never opened, hence the check.
    if (_informationPopup->IsOpenProperty().Value()) _informationPopup->Close();
    OpenConfirmation();
  }

  void OpenConfirmation() {
    HomePopupManager::Ask("Popup/SubsidiaryDetailsRetrieveRecapPopup/Title",
                          Wording::Sentence("MicroPopup/SubsidiaryRetrieveConfirmation/Desc",
                                            {{"#HUB", CityAndAirport()}, {"#PRICE", Wording::Dollars(_price)}}),
                          Action(this, &SubsidiaryDetailsRecap::AcceptUnfreeze));
  }

  std::string CityAndAirport() const {
    // An unknown airport leaves the name in the question empty. Otherwise it reads "Paris - Orly",
    // or just "Orly" if the airport has no city.
    const auto airport = SubsidiaryTexts::AirportOfHub(_hubId);
    if (!airport) return "";
    return airport->City().empty() ? airport->Name() : airport->City() + " - " + airport->Name();
  }

  void AcceptUnfreeze() {
    // The callback captures the hub id and not this, because OnUnfrozen closes the popup to which
    // the members belong.
    Api::HubCalls::UnFreeze(_hubId) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [hubId = _hubId](const HUBS::UnFreezeHubResult& reply) { OnUnfrozen(reply, hubId); });
  }

  // This popup is among those that are closed.
  static void OnUnfrozen(HUBS::UnFreezeHubResult reply, int hubId) {
    CVPopupManager::CloseAllPopup();
    // The recovery has been paid for, so the resources on display are out of date.
    Single<ResourcesContainer>().ActualizeResources();
    if (const auto hub = Single<DUVContainer>().GetHubWithId(hubId)) {
      // Changed locally, without waiting for the world to be loaded again. Lists that take only
      // normal hubs, such as the one for new routes, go on leaving this hub out.
      hub->SetStatus(APIJSON::DUV_HUBS::HubStatus::BeingUnfrozen);
    }
    // The delivery is entered in the list before the overlay for the same event opens.
    Single<DataContainer>().AddEventToDeliveryList(reply.incomingEvent);
    WaitingList::OpenDeliveryOverlayWithEvent(reply.incomingEvent, reply.GetIrlDateTime(),
                                              Translation("MicroPopup/RewardPopup/HubRecovery/Title"));
  }

  Ref<SubsidiaryHubView> _hubView;
  Ref<Engine::Label> _cost;
  Ref<Engine::Label> _gain;
  Ref<Engine::Label> _kilometresBefore;
  Ref<Engine::Label> _kilometresAfter;
  Ref<MicroPopup> _informationPopup;
  int _hubId = 0;
  std::int64_t _price = 0;
  std::vector<std::string> _warnings;
  std::size_t _shownCount = 0;
};
COMPONENT(SubsidiaryDetailsRecap)

}  // namespace
