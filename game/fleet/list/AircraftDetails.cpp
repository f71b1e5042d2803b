// One aircraft of the fleet: what it is, how it is doing, and all that can be done with it.
#include "game/api/AircraftCalls.h"
#include "game/api/AuctionCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/company/ServerPicture.h"
#include "game/company/staff/Retirement.h"
#include "game/fleet/auctions/AuctionPopupManager.h"
#include "game/fleet/cabin/CabinDisplays.h"
#include "game/fleet/condition/AircraftUtils.h"
#include "game/fleet/condition/Checks.h"
#include "game/fleet/condition/ConditionGauge.h"
#include "game/fleet/condition/SeatDistribution.h"
#include "game/fleet/condition/ShownAircraft.h"
#include "game/fleet/list/AircraftWays.h"
#include "game/foundation/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/services/TrackingTools.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"

namespace {

using APIJSON::AIRCRAFTS::AircraftProfile;

// ---------------------------------------------------------------- What is done with it

// The orders about one aircraft. Each is a copy that lives as long as its question or its request, whatever becomes of
// the screen.
class AircraftOrders {
 public:
  // The reply is copied into an object of its own, so the orders don't depend on how long the
  // caller keeps it. The popup is held for its lifetime, which bounds the requests.
  AircraftOrders(CVPopup& popup, const APIJSON::AIRCRAFTS::AircraftId& details)
      : _popup(&popup), _details(Make<APIJSON::AIRCRAFTS::AircraftId>(details)) {}

  // The reference points into _details, so it holds as long as these orders do. A lambda that runs
  // later has to capture *this and ask again, as the ones below do.
  const AircraftProfile& Profile() const { return _details->profile; }

  // The costs come as a pair, check A first and check D second. The flag picks title, text and
  // price together, and the lambda takes it along, so the check that is ordered is the one whose
  // price was shown.
  void AskForCheck(bool isCheckA) const {
    const auto [a, d] = Profile().maintenanceCost;
    Ask(Checks::TitleKey(isCheckA),
        Wording::Sentence(isCheckA ? "Popup/PopupDetailAvion/Maintenance/CheckA/Description"
                                   : "Popup/PopupDetailAvion/Maintenance/CheckD/Description",
                          {{"#CHECK_PRICE#", Wording::Dollars(isCheckA ? a : d)}}),
        [*this, isCheckA] { Check(isCheckA); });
  }

  // A leased aircraft can't be auctioned, so it goes straight to the question about giving it
  // back. An owned one first gets the choice between a direct sale and an auction.
  void SellButtonAction() const {
    if (Profile().isRental) return AskForSale();
    AuctionPopupManager::AuctionSellChoicePopup()->Open(
        Profile(), _details->airlineAuctions.countAuction, [*this] { AskForSale(); }, [*this] { AskForAuction(); });
  }

 private:
  // Refusals of the server that OnSaleFailed() answers with a text of their own.
  static constexpr int CannotSellAircraftInFlightError = 51201;
  static constexpr int CannotGiveBackAircraftInFlightError = 51204;
  static constexpr const char* BadLiveryTitleKey = "Popup/Auction/Error/BadLiveryTitle";
  static constexpr const char* CheckStartedSound = "event:/Feedbacks/maintenance_lancement";

  // There is one question popup for these orders, so its text and action are replaced before it
  // opens. Otherwise it would open with those of the question before.
  static void Ask(const char* titleKey, const std::string& content, Action yes) {
    ConfirmationPopup& question = *HomePopupManager::ConfirmationPopup();
    question.SetContent(content);
    question.SetAction1(std::move(yes));
    question.Open(titleKey);
  }

  // Orders the check once the player has agreed. The default popup deals with errors and retries;
  // the last handler then closes the question, which would otherwise stay open over a check that
  // was not started.
  void Check(bool isCheckA) const {
    Api::AircraftCalls::Repair(WriteNumber(Profile().id), Checks::Type(isCheckA)) |
        SubscribeWithDefaultErrorAndRetryPopup(
            _popup->Lifetime(),
            [isCheckA](const APIJSON::AIRCRAFTS::RepairedAircraft& reply) {
              AudioManager::Instance().PlayOneShot(CheckStartedSound);
              Checks::ShowStarted(isCheckA, reply.events, reply.GetIrlDateTime());
            },
            [](const std::exception_ptr&) { Checks::CloseQuestion(); });
  }

  void AskForSale() const {
    const AircraftProfile& aircraft = Profile();
    // Selling and giving back share this path and differ in texts and amount: the guarantee for a
    // leased aircraft, the sale price for an owned one.
    const bool isLeased = aircraft.isRental;
    HomePopupManager::AskGravely(
        isLeased ? "MicroPopup/AircraftDetail/GiveBack" : "MicroPopup/AircraftDetail/Sell",
        Wording::Sentence(
            isLeased ? "MicroPopup/AircraftDetail/GiveBack/Content" : "MicroPopup/AircraftDetail/Sell/Content",
            {{"#SELL_PRICE#", Wording::Dollars(isLeased ? aircraft.guarantee : aircraft.sellPrice)},
             {"#AIRCRAFT_FULL_NAME#", ModelUtils::ModelAndName(aircraft.model.name, AsTyped(aircraft.name), " / ")}}),
        [*this] { Sell(); });
  }

  // One call serves both an owned and a leased aircraft. It subscribes without the default error
  // and retry popup, so OnSaleFailed() has to answer for all failures, timeouts included.
  void Sell() const {
    Api::AircraftCalls::SellOrStopRent(Profile().id) |
        Subscribe(
            _popup->Lifetime(), [*this](const APIJSON::AIRCRAFTS::SoldAircraft& reply) { OnSold(reply); },
            &OnSaleFailed);
  }

  void OnSold(const APIJSON::AIRCRAFTS::SoldAircraft& reply) const {
    Single<ResourcesContainer>().ActualizeResources();
    // It closes all popups first.
    RewardPopupManager::ShowRewardPopupWithDelay(
        Profile().isRental ? RewardType::GiveAircraft : RewardType::SellAircraft, {.buttonArrowVisible = true});
    // Opened after the reward has been ordered, since that call closes all popups and would take
    // this one with them. Without idle workers there is nothing to ask.
    if (reply.iata.idleWorkers > 0) AutomaticRetirementPopupManager::IdleEmployees()->Open(reply.iata);
    Single<AirlineInfo>().RemoveAircraftFromFleet(Profile().model.name);
  }

  // Sorts the failure from the general to the particular. The order matters: the error codes are
  // read through refusal, which may be empty until the second branch has ruled that out.
  static void OnSaleFailed(const std::exception_ptr& error) {
    const auto refusal = Api::WebRequest::RefusalBehind(error);
    if (IsTimeout(error)) {  // no retry dialog has put it into the player's words
      // Put into a fresh TimeoutException, so that the default handling gets the type it has words
      // for, whatever form the timeout arrived in.
      Api::WebRequest::HandleDefaultError(std::make_exception_ptr(Api::WebRequest::TimeoutException()));
    } else if (!refusal) {
      Api::WebRequest::HandleDefaultError(error);
    } else if (refusal->BaseMessage.errorCode == CannotGiveBackAircraftInFlightError) {
      ErrorPopup::DisplayErrorWithContent("MicroPopup/AircraftDetail/GiveBack/Error");
    } else if (refusal->BaseMessage.errorCode == CannotSellAircraftInFlightError) {
      ErrorPopup::DisplayErrorWithContent("MicroPopup/AircraftDetail/Sell/Error");
    } else {
      // A refusal without a text of its own here is shown with the server's message.
      ErrorPopup::DisplayErrorFromServer(refusal->BaseMessage);
    }
  }

  // The auction popup gets the number of the airline's auctions and the aircraft's auction value,
  // and hands back the terms that the player sets: price, immediate purchase and hours.
  void AskForAuction() const {
    AuctionPopupManager::AuctionPutOnAircraftPopup()->Open(
        Profile(), _details->airlineAuctions.countAuction, _details->aircraftAuctionValue,
        [*this](std::int64_t price, std::int64_t buyItNow, int hours) { PutUp(price, buyItNow, hours); });
  }

  // Retries come before the subscription, so OnPutUpFailed() sees an error only once the retry
  // popup has let it through. The terms are captured by value, as they are needed again for
  // tracking when the answer comes.
  void PutUp(std::int64_t price, std::int64_t buyItNow, int hours) const {
    Logs::Auction.Write(Format("PutOnAircraft : {0}$ | {1}$ | {2}h | {3}", price, buyItNow, hours, Profile().id));
    Api::AuctionCalls::PutUpAircraft(price, buyItNow, hours, Profile().id) | RetryWithDefaultPopup() |
        Subscribe(
            _popup->Lifetime(), [=, *this] { OnPutUp(price, buyItNow, hours); }, &OnPutUpFailed);
  }

  void OnPutUp(std::int64_t price, std::int64_t buyItNow, int hours) const {
    using namespace AircraftUtils;
    const AircraftProfile& aircraft = Profile();
    Logs::Auction.Write(Format("PutUpAircraft success : {0}", aircraft.id));
    // Wear and age are sent as the names of their stages, not as figures, so the events fall into
    // a few groups.
    TrackingTools::TrackEvent("SellAuctionAircraft", {{"model", aircraft.model.name},
                                                      {"modelID", aircraft.model.id},
                                                      {"skinId", aircraft.skins.id},
                                                      {"price", price},
                                                      {"bin", buyItNow},
                                                      {"hours", hours},
                                                      {"wear", StageName(GetWearStage(aircraft.wear))},
                                                      {"age", StageName(GetAgeStage(aircraft.age))},
                                                      FirebaseConstants::Parameters::GetStarParameter()});
    // Marked before going back: the fleet list looks at the mark when it returns to the front, and
    // would otherwise keep the row of an aircraft that is now up for auction.
    Single<AircraftCurrentDetailsScriptable>().MarkIsDeleted();
    CVPopupManager::BackButtonPressed();
  }

  // A personal livery is the one refusal with its own text and title; everything else goes to the
  // default handling.
  static void OnPutUpFailed(const std::exception_ptr& error) {
    if (Api::WebRequest::CodeOfRefusal(error) ==
        ServerConstants::AircraftHasPersonalLiveryAndCannotBePutInAuctionError) {
      ErrorPopup::DisplayErrorWithContent("Popup/Auction/Error/BadLiveryCore", false, BadLiveryTitleKey);
    } else {
      Api::WebRequest::HandleDefaultError(error);
    }
  }

  // Its lifetime bounds the requests: their handlers are subscribed to it.
  Ref<CVPopup> _popup;
  Ptr<APIJSON::AIRCRAFTS::AircraftId> _details;
};

// ---------------------------------------------------------------- What is shown of it

class AircraftDetail : public Component {
 public:
  // Fills the whole screen from one reply. The object is activated and the orders are replaced
  // first, so that the buttons act on the aircraft now shown. _time has to be set before
  // ShowGeneralDetails(), which counts the rest of a lease from it.
  void SetAircraftDetails(const APIJSON::AIRCRAFTS::AircraftId& reply, const DateTime& time) {
    Object()->SetActive(true);
    _orders.emplace(Object()->RequireUpward<CVPopup>(), reply);
    _time = time;
    // A starting state for the displays. ShowStatusOfHub() replaces it at the end if the hub is
    // known; if not, they stay normal.
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, SubsidiaryDisplay::FrozenStatus::Normal);
    const AircraftProfile& aircraft = reply.profile;
    ShowGeneralDetails(aircraft);
    ShowReport(aircraft);
    _seatDistributionView->Init(aircraft.seats.eco, aircraft.seats.GetBusiness(), aircraft.seats.first,
                                static_cast<float>(aircraft.payload), static_cast<float>(aircraft.model.payload));
    ShowReturnOnInvestment(aircraft.rentability);
    // A reload also leads back to the first panel, whichever was open before.
    ShowPanel(0);
    ShowStatusOfHub(aircraft.hub.id);
  }

 private:
  static constexpr int MAX_NAME_LENGTH = 36;

  Ref<Engine::Label> _name, _hubCode, _purchaseDate, _purchasePrice, _benefits, _category, _range, _consumption;
  Ref<Engine::Label> _leaseTime;  // may be missing
  Ref<Engine::RawImage> _hubFlag, _livery;
  Ref<UIGauge> _utilization;
  Ref<ConditionGauge> _wear, _mark;
  Ref<Engine::Label> _wearRate, _age, _flightCount, _flightDuration, _cumulativeCosts, _roi;
  Ref<Engine::Object> _incidentsButton, _checkAButton, _checkDButton;
  Ref<AircraftSeatDistributionView> _seatDistributionView;
  std::vector<Ref<Engine::Object>> _detailPanels;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  FIELDS(AircraftDetail, Component, (_name, "nameLabel"), _hubCode, _purchaseDate, _purchasePrice, _benefits, _category,
         _range, _consumption, _leaseTime, _hubFlag, _livery, _utilization, _wear, _mark, _wearRate, _age, _flightCount,
         _flightDuration, _cumulativeCosts, _roi, _incidentsButton, _checkAButton, _checkDButton, _seatDistributionView,
         _detailPanels, _subsidiaryDisplays)
  OPERATIONS(AircraftDetail, OpenAircraftFlights, OpenAircraftConfigurationAndRentSettings, OpenAircraftPlanning,
             SellButtonAction, DisplayIncidents, DisplayACheckConfirmation, DisplayDCheckConfirmation, GoToPrevPanel,
             GoToNextPanel)

  void ShowGeneralDetails(const AircraftProfile& aircraft) const {
    const auto& model = aircraft.model;
    // An aircraft that still bears its model's name has no name of its own, so the model isn't
    // written twice.
    const std::string ownName = aircraft.name == model.name ? "" : aircraft.name;
    _name->SetText(ModelUtils::ShortenAircraftNameIfNeeded(
        ModelUtils::ModelAndName(NameWithMaker(model), ownName, " / "), MAX_NAME_LENGTH));
    // Takes what stands before the first hyphen: "CDG-Paris" gives "CDG". Without a hyphen find()
    // returns npos and the whole name is shown.
    _hubCode->SetText(aircraft.hub.name.substr(0, aircraft.hub.name.find('-')));
    ShowServerPicture(aircraft.hub.flagPath, *_hubFlag);
    ShowServerPicture(aircraft.skins.picturePath, *_livery);
    // An aircraft without a purchase date gets an empty label, which also clears the text of the
    // aircraft shown before.
    _purchaseDate->SetText(aircraft.purchasedAt
                               ? CVTools::GetStringFormatedFromDateWithFormat("d", aircraft.purchasedAt.GetDateTime())
                               : "");
    _purchasePrice->SetText(Wording::Dollars(aircraft.price));
    _benefits->SetText(Wording::Dollars(aircraft.benefits));
    AircraftUtils::UpdateUtilizationInformation(*_utilization, aircraft.utilization);
    _range->SetText(DomainFormatter::FormatKilometres(model.range));
    _consumption->SetText(
        DomainFormatter::WithUnit(WriteByPattern(model.consumption, ""), "BaseTranslation/LitersPerPaxPerKM"));
    _category->SetText(WriteNumber(model.category));
    // Needs both an end date and the label, which a layout may lack.
    if (aircraft.rentalEndDate && _leaseTime) _leaseTime->SetText(WriteLease(aircraft));
  }

  std::string WriteLease(const AircraftProfile& aircraft) const {
    // Has to come first: a permanent lease may have an end date too, but no countdown is shown for
    // it.
    if (aircraft.rentalIsPermanent) return Translation("Popup/PopupAchatAvionsSetting/AutoRenew");
    // Counted from the date without its hour, so the rest of the lease doesn't shrink in the
    // course of a day in the game.
    const TimeSpan left = aircraft.rentalEndDate.GetDateTime() - _time.Date();
    return Wording::Sentence("Popup/PopupListeAvions/Entry/Rent/RemainingTime",
                             {{"#DAY_COUNT#", Wording::TimeLeft(left)}});
  }

  void ShowReport(const AircraftProfile& aircraft) const {
    _wear->ShowWear(aircraft.wear);
    _mark->ShowMark(aircraft.mark);
    // Two decimals at all times: 0.5 is written as 0.50.
    _wearRate->SetText(Wording::Sentence("Popup/PopupDetailAvion/Report/WearSpeed",
                                         {{"#WEARSPEED#", WriteByPattern(aircraft.wearSpeed, "0.00")}}));
    SetTextOf(*_incidentsButton,
              Wording::Sentence("Popup/PopupDetailAvion/IncidentsButton",
                                {{"#COUNT", Wording::Count(std::ssize(aircraft.maintenanceIncidents))}}));
    _cumulativeCosts->SetText(Wording::Dollars(aircraft.repairAmount));
    // The same pair as in AircraftOrders::AskForCheck(), in the same order, so button and question
    // name the same price.
    const auto [a, d] = aircraft.maintenanceCost;
    SetTextOf(*_checkAButton, Wording::Labelled(Checks::TitleKey(true), Wording::Dollars(a)));
    SetTextOf(*_checkDButton, Wording::Labelled(Checks::TitleKey(false), Wording::Dollars(d)));
    _flightCount->SetText(Wording::Count(aircraft.flightStats.count));
    _flightDuration->SetText(
        Format("({0}{1})", Wording::Count(aircraft.flightStats.hours), Translation("Duration/Hour/Short")));
    _age->SetText(Format("({0})", Engine::Trim(CVTools::FormatMonthDate(aircraft.age))));
  }

  void ShowReturnOnInvestment(float rentability) const {
    constexpr float PaidOff = 100;
    // Rounded for the text, half to even: 100.5 is written as 100%.
    _roi->SetText(WriteNumber(Engine::ToInt64(Engine::RoundHalfToEven(rentability))) + "%");
    // The colour goes by the unrounded figure: 99.6 is written as 100% but is still red, as it is
    // below PaidOff.
    _roi->SetColor(rentability < PaidOff ? Color{1, 0, 0, 1} : Color{0, 1, 0, 1});
  }

  // The hub is looked up in the world data, not in the reply, because its status is kept there.
  void ShowStatusOfHub(int hubId) const {
    if (const auto hub = Single<DUVContainer>().GetHubWithId(hubId)) {
      return SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hub->Status());
    }
    // The exception is reported and not thrown, so the aircraft stays on show. The text names the
    // hub and both ids of the airline, to tell whether the connection and the profile disagree.
    Doors::ReportException(AircraftDetailCustomException(Format(
        "No hub {0} in the world data ({1}, airline {2} of the connection, {3} of its profile)", hubId,
        API_CV_Info::IsSpeed() ? "Magnate" : "Pro", Single<API_CV_Info>()._id_player, Single<AirlineInfo>().Id())));
  }

  // Wraps around, so callers may pass an index past the end: with 3 panels, 3 leads back to 0.
  // There has to be at least one panel, as the index is divided by their number.
  void ShowPanel(std::size_t index) {
    _currentPanel = index % _detailPanels.size();
    for (std::size_t i = 0; i < _detailPanels.size(); ++i) _detailPanels[i]->SetActive(i == _currentPanel);
  }
  void GoToNextPanel() { ShowPanel(_currentPanel + 1); }
  // The size is added before the 1 is taken off, as the index is unsigned and 0 - 1 would become a
  // huge number. With 3 panels, 0 leads to 2.
  void GoToPrevPanel() { ShowPanel(_currentPanel + _detailPanels.size() - 1); }

  void OpenAircraftFlights() {
    // The time in the game from the reply goes along, so the flights are shown for the moment at
    // which the aircraft was fetched.
    PopupOpener::HashOpenVolsAircraft({{"aircraft", _orders->Profile()}, {"timestamp", CVTools::TimeStamp(_time)}});
  }
  void OpenAircraftConfigurationAndRentSettings() {
    // The two kinds of aircraft have different settings popups, but both take the profile under
    // the same key.
    const auto& open = _orders->Profile().isRental ? PopupOpener::HashOpenAircraftLeaseReconfiguration
                                                   : PopupOpener::HashOpenAircraftPurchaseReconfiguration;
    open({{"profile", _orders->Profile()}});
  }
  void OpenAircraftPlanning() {
    TrackingTools::TrackEvent("detailAircraftScheduleButton");
    AircraftWays::OpenPlanning(_orders->Profile(), "aircraftDetails");
  }
  void DisplayIncidents() { AircraftWays::OpenIncidents(_orders->Profile()); }
  void SellButtonAction() { _orders->SellButtonAction(); }
  void DisplayACheckConfirmation() { _orders->AskForCheck(true); }
  void DisplayDCheckConfirmation() { _orders->AskForCheck(false); }

  // Empty until SetAircraftDetails() has run, and replaced at every reload. The operations above
  // dereference it without a check, so they must not be called before that.
  std::optional<AircraftOrders> _orders;  // there whenever it is shown
  DateTime _time;                         // in the game
  std::size_t _currentPanel = 0;
};
COMPONENT(AircraftDetail)

// Takes "id". The aircraft is fetched again whenever it comes back to the front.
class AircraftDetailMenu : public CVPopupStandard {
  // One layout for an owned aircraft and one for a leased one. Show() has one of them active at a
  // time.
  Ref<AircraftDetail> _purchasedAircraftDetail, _rentAircraftDetail;
  FIELDS(AircraftDetailMenu, CVPopupStandard, _purchasedAircraftDetail, _rentAircraftDetail)

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    // The id has to be stored before Load(), and it is kept because StartAfterReset() loads the
    // same aircraft again without parameters.
    _id = hash.Get<int>("id");
    Load();
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    Load();
  }

  // Fetches the aircraft and shows it anew. If the request fails for good, there is nothing to
  // show, so the popups are closed. The subscription ends with this popup, which keeps the handler
  // from reaching a screen that is gone.
  void Load() {
    Api::AircraftCalls::AircraftDetail(_id) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const APIJSON::AIRCRAFTS::AircraftId& reply) { Show(reply); },
            [](const std::exception_ptr&) { CVPopupManager::CloseAllPopup(); });
  }

  // Chooses the layout by each reply anew. The other one is hidden first, so a layout left from an
  // earlier reply can't stay visible beside it.
  void Show(const APIJSON::AIRCRAFTS::AircraftId& reply) const {
    const bool isLeased = reply.profile.isRental;
    (isLeased ? _purchasedAircraftDetail : _rentAircraftDetail)->Object()->SetActive(false);
    (isLeased ? _rentAircraftDetail : _purchasedAircraftDetail)->SetAircraftDetails(reply, reply.GetInGameDateTime());
  }

  int _id = 0;
};
COMPONENT(AircraftDetailMenu)

}  // namespace
