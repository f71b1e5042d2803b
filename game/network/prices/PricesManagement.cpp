/*
 * Runs the popup in which a player studies and changes the prices of one route. Opening it loads
 * the filling of each weekday, then the route's record, and from these the upper figures, the
 * editable prices, the costs and the lock are built. A button leads to a question, its
 * confirmation to a payment check where something is charged, then to a request whose reply
 * updates the record and the displays. The record in _line is shared by nearly all of these steps
 * and has to be there before the buttons work. The chosen weekday changes just the remaining
 * demand, real and simulated.
 */
#include <array>
#include <cmath>

#include "engine/ui/Arrange.h"
#include "engine/ui/Motion.h"
#include "game/api/AuditCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/LineCalls.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Wording.h"
#include "game/network/prices/PriceColumns.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/AirlineInfo.h"

namespace {

// The four ticket prices of one route, with the audit and the simulations that help to choose them.
class PricesManagement : public CVPopupStandard {
  using Classes = APIJSON::AUDIT::Classes;
  using LineProfile = APIJSON::LINE::LineProfile;
  using LineProfileResult = APIJSON::LINE::LineProfileResult;
  using HubStatus = APIJSON::DUV_HUBS::HubStatus;

  // The values index the price records, the percentages and both display vectors, so the order
  // matters. Cargo stays last so that a loop can leave it out by stopping one earlier.
  enum Seat : int { Eco, Bus, First, Cargo, SeatCount };
  using Percentages = std::array<float, SeatCount>;

  static constexpr const char* MakeAuditGuidedTourId = "audit_route_internal_makeOne";
  // DoAudit sends the tour from the confirmed step back to this one when the audit can't be paid.
  static constexpr int AuditAskedGTStep = 6;
  static constexpr int AuditConfirmedGTStep = 7;
  static constexpr const char* TodayKey = "WeekDays/Today/Text";
  static constexpr const char* AuditKey = "BaseTranslation/Audit";
  static constexpr const char* AuditIcon = "Picto_audit";
  // Charged on top of the dollar cost. It is fixed here, whereas the dollar costs come with the
  // route's record.
  static constexpr int SuperSimulationCvcPrice = 5;
  static constexpr double PauseAfterWarning = 0.5;  // seconds, as the next
  static constexpr double BottomFade = 0.2;

 public:
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _lineId = hash.Get<int>("lineId");
    _hubFlagPath = hash.GetOr<std::string>("hubFlagPath", "");
    _hubIata = hash.GetOr<std::string>("hubIata", "");
    // Emptied first because the same popup can be initialised for another route. Until the new
    // record arrives, OnDayChanged stops after the labels and a shop purchase triggers no request.
    _line.reset();
    _simulatedDemand.reset();
    _selectedDay = _today = Single<GameTime>().TodayDayId();
    if (auto* days = Footer::Find<FooterSelectDayButton>()) days->SetToday(_today);
    ShowDayLabels();
    // The button handlers read _line without a test, so the tools stay off until BuildRouteView
    // has filled it.
    EnableTools(false);
    LayOutTables();
    // Set before Load, whose reply looks here to decide whether a second request is needed.
    _givenProfile = hash.GetOr<Ptr<LineProfileResult>>("lineResult", nullptr);
    Load();
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    ListenToFooter();
  }

  // ---------------------------------------------------------------- What the buttons ask

  void OnAuditButtonClicked() {
    // An audit that is still recent brings a warning first, and the question with the cost follows
    // once the player insists. The free audit has its own button and skips this warning.
    if (!AuditIsRecent()) return OpenAuditConfirmationPopup();
    ConfirmationPopupWithTable& warning = *_tooRecentAuditConfirmationPopup;
    warning.SetIcon(AuditIcon);
    warning.UpdatePopupContentLabelWithKey("MicroPopup/AuditRecentWarning/Description");
    warning.UpdatePopupButtonLabelsWithKeys("BaseTranslation/Confirm", "BaseTranslation/Back");
    warning.Ask(AuditKey, [this] { Start(OpenAuditConfirmationPopupSoon()); });
  }

  // Each call makes a fresh copy of the template, so the copy has to be destroyed after use. The
  // close action does that once the popup has faded, and lets the guided tour go on.
  void OpenFreeAuditConfirmationPopup() {
    const int count = _line->audit.countFree;
    BonusConfirmationPopup& popup = *Engine::Copy(*_freeAuditPopupTemplate, _popupsParent.Get());
    popup.SetBonusIcons(AuditIcon, AuditIcon);
    popup.SetBonusQuantity(count);
    popup.UpdatePopupContentLabel(
        ReplaceAll(Translation("MicroPopup/FreeAuditConfirmation/Description"), "#COUNT#", WriteNumber(count)));
    popup.AddCloseAction([this, &popup] {
      popup.Start(DestroyOnceFaded(popup));
      Doors::ResumeGuidedTour(*Object());
    });
    popup.Ask(AuditKey, [this] { DoAudit(); });
  }

  void OpenSimulationConfirmationPopup() {
    Prepare("Picto_Simulation", "Popup/PricesManagementPopup/ConfirmationPopup/SimuConfirm", _line->simulation.cost);
    _confirmationPopup->Ask("Popup/PriceManagementPopup/Simulation", [this] { DoSimulation(); });
  }

  void OpenSuperSimulationConfirmationPopup() {
    Prepare("Picto_SuperSimulation", "Popup/PricesManagementPopup/ConfirmationPopup/SuperSimuConfirm",
            _line->simulation.cost);
    _confirmationPopup->Ask("Popup/PricesManagementPopup/ConfirmationPopup/SuperSimuTitle",
                            [this] { DoSuperSimulation(); });
  }

  void OpenValidationConfirmationPopup() {
    Prepare("Picto_Tarifs", "Popup/PricesManagementPopup/ConfirmationPopup/AdjustConfirm", 0);
    // What counts is whether a simulation was answered since the screen was opened or prices were
    // last accepted. Its prices aren't compared with those typed now.
    if (!HasDoneSimulation()) {
      _confirmationPopup->UpdateWarningWithKey("Popup/PricesManagementPopup/ConfirmationPopup/AdjustWarning");
    }
    _confirmationPopup->Ask("Popup/PricesManagementPopup/ConfirmationPopup/AdjustTitle", [this] { SubmitPrice(); });
  }

  FIELDS(PricesManagement, CVPopupStandard, _confirmationPopup, _tooRecentAuditConfirmationPopup,
         _freeAuditPopupTemplate, _popupsParent, _routeHeader, _paxDisplays, _editablePaxDisplays, _dayLabels,
         _simulationToggler, _superSimulationToggler, _auditToggler, _freeAuditToggler, _validateToggler,
         _auditCostLabel, _freeAuditCountLabel, _simulationCostLabel, _superSimulationCostLabel, _validateLabel,
         _lockHint, _bottomPart, _tables, _cargoHolders, _subsidiaryDisplay)
  OPERATIONS(PricesManagement, OnAuditButtonClicked, OpenFreeAuditConfirmationPopup, OpenSimulationConfirmationPopup,
             OpenSuperSimulationConfirmationPopup, OpenValidationConfirmationPopup)

 private:
  static bool HasCargo() { return Single<AirlineInfo>().HasCargo(); }
  // Without cargo this is Cargo's own value, 3, so a loop from Eco covers 0, 1 and 2.
  static int OfferedSeats() { return HasCargo() ? SeatCount : Cargo; }
  HubStatus Status() const { return static_cast<HubStatus>(_line->hubStatus); }
  // Default recommended prices stand for a route without an audit.
  bool AuditIsDone() const { return _line->audit.profile.price != Classes(); }
  // A reliability of 0 marks a fresh audit. AuditIsDone is asked first so that a route without an
  // audit isn't taken for a recently audited one.
  bool AuditIsRecent() const { return AuditIsDone() && _line->audit.profile.reliability == 0; }
  // Compares two times set by InitLock, not the running clock, so the answer stays the same
  // between two calls of InitLock.
  bool CanDoPriceManagement() const { return _dateLockedUntil <= _lastRequestTime; }
  bool HasDoneSimulation() const { return _simulatedDemand.has_value(); }

  // ---------------------------------------------------------------- Opening

  void OnCreated() override {
    // A purchase may change the audits on offer. Purchases made before the record is there are
    // dropped, since RequestAuditOffer writes into _line.
    Doors::ShopPurchases() | Where([this] { return _line.has_value(); }) |
        Subscribe(Lifetime(), [this] { RequestAuditOffer(); });
  }

  void SetFooter() override {
    CVPopupStandard::SetFooter();
    ListenToFooter();
  }
  // Called from both SetFooter and StartAfterReset, and both store the subscription in the same
  // slot.
  void ListenToFooter() {
    _footerDays.Set(FooterSelectDayButton::OnDayChanged().Add(Disposable(), [this](int day) { OnDayChanged(day); }));
  }

  void LayOutTables() {
    const float margin = HasCargo() ? 0 : 30;
    for (const auto& holder : _cargoHolders) holder->SetActive(HasCargo());
    for (const auto& table : _tables) table->SetPadding({margin, 0, margin, 0});
  }

  // The filling comes first because BuildRouteView computes the remaining demand from it. A record
  // handed over by the opener spares the second request.
  void Load() {
    Api::LineCalls::LineEfficiency(_lineId) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::LINE::LineEfficiencyResult& week) {
          StoreFilling(week.fillingByDay);
          if (_givenProfile) return BuildRouteView(_givenProfile->line);
          Api::LineCalls::Line(_lineId) |
              SubscribeWithDefaultErrorAndRetryPopup(
                  Lifetime(), [this](const LineProfileResult& reply) { BuildRouteView(reply.line); });
        });
  }

  void StoreFilling(const std::vector<APIJSON::LINE::FillingByDay>& days) {
    // Cleared first, so a day that the reply leaves out counts as 0 percent filled and keeps its
    // whole demand. Days beyond the seventh are ignored.
    _efficiencyDemandPercentPerDay = {};
    for (std::size_t day = 0; day < std::min(days.size(), _efficiencyDemandPercentPerDay.size()); ++day) {
      const APIJSON::LINE::Pax& filled = days[day].percentages;
      _efficiencyDemandPercentPerDay[day] = {filled.eco, filled.bus, filled.first, filled.cargo};
    }
  }

  // The order matters: the record is stored before anything reads it, and InitLock runs before
  // InitBottomPanel, which needs CanDoPriceManagement and the time left.
  void BuildRouteView(const LineProfile& line) {
    _line = line;
    _routeHeader->Init(_hubFlagPath, _hubIata, line);
    InitLock(Single<ServerTime>().Time());
    InitTopPanel();
    if (auto* days = Footer::Find<FooterSelectDayButton>()) days->SelectDay(_today);
    OnDayChanged(_today);  // the footer is silent when it announced today last
    InitBottomPanel(CanDoPriceManagement());
    _subsidiaryDisplay->Init(Status());
    FadeTo(*_bottomPart, 1, BottomFade);
    // With an audit already there, the tour has no need to wait for one at this step.
    if (AuditIsDone()) Doors::SkipGuidedTourStep(MakeAuditGuidedTourId, AuditConfirmedGTStep, AuditConfirmedGTStep + 1);
  }

  // ---------------------------------------------------------------- The figures

  void InitTopPanel() {
    // Goes through all four seats even where cargo isn't offered, so the display vectors need four
    // entries in either case. InitBottomPanel does the same.
    for (int seat = Eco; seat < SeatCount; ++seat) {
      _paxDisplays[seat]->Init(_line->price[seat], _line->demand[seat], Status());
      _paxDisplays[seat]->SetRemainingDemand(GetRemainingDemandByDay(_selectedDay, seat));
    }
  }

  void InitBottomPanel(bool active) {
    for (int seat = Eco; seat < SeatCount; ++seat) {
      const auto recommended = AuditIsDone() ? std::optional(_line->audit.profile.price[seat]) : std::nullopt;
      _editablePaxDisplays[seat]->Init({_line->price[seat], recommended, active, Status()});
    }
    // The tools need both an open lock and a hub of normal status, while the editable displays
    // receive the two facts separately.
    EnableTools(active && Status() == HubStatus::Normal);
    ShowCosts();
    RefreshValidateLabel();
  }

  void EnableTools(bool enabled) {
    for (const auto& toggler :
         {_auditToggler, _freeAuditToggler, _simulationToggler, _superSimulationToggler, _validateToggler}) {
      toggler->Enable(enabled);
    }
  }

  void ShowCosts() {
    const int freeAudits = _line->audit.countFree;
    // Exactly one of the two audit buttons is active: the free one from a count of 1, the paid one
    // at 0.
    _freeAuditToggler->Object()->SetActive(freeAudits > 0);
    _auditToggler->Object()->SetActive(freeAudits <= 0);
    _freeAuditCountLabel->SetText(Format(":tickets: {0}", freeAudits));
    _auditCostLabel->SetText(Wording::Dollars(_line->audit.cost));
    const std::string simulation = Wording::Dollars(_line->simulation.cost);
    _simulationCostLabel->SetText(simulation);
    _superSimulationCostLabel->SetText(simulation + " + " + Wording::Coins(SuperSimulationCvcPrice));
  }

  // Halves go to the even neighbour.
  int GetRemainingDemandByDay(int day, int seat) const {
    // The filled percentage becomes the share still free: 75 gives -0.75 + 1 = 0.25, and a demand
    // of 200 leaves 50. A demand of 10 gives 2.5, which becomes 2. Above 100 percent the result is
    // negative: 120 with a demand of 200 gives -40.
    const float share = _efficiencyDemandPercentPerDay[day][seat] / -100 + 1;
    return static_cast<int>(std::lrint(share * static_cast<float>(_line->demand[seat])));
  }

  void OnDayChanged(int day) {
    // The day is kept even before the record has arrived, because the labels need it at once. The
    // figures follow only when there is a route to compute them from.
    _selectedDay = day;
    ShowDayLabels();
    if (!_line) return;
    for (int seat = Eco; seat < OfferedSeats(); ++seat) {
      _paxDisplays[seat]->SetRemainingDemand(GetRemainingDemandByDay(day, seat));
    }
    if (HasDoneSimulation()) ShowSimulatedRemainingDemand();
  }

  void ShowDayLabels() {
    const std::string key = _selectedDay == _today ? TodayKey : WeekDayHelper::GetDayTranslationKey(_selectedDay);
    for (const auto& label : _dayLabels) label->SetText("(" + Translation(key) + ")");
  }

  // ---------------------------------------------------------------- The lock

  void InitLock(const DateTime& requestTime) {
    // Without a lock both times are equal, so CanDoPriceManagement holds and the time left is
    // zero. A lock until 12:00 with a request at 11:30 leaves 30 minutes.
    _dateLockedUntil = _line->lockedUntil ? _line->lockedUntil.GetDateTime() : requestTime;
    _lastRequestTime = requestTime;
    _timeLeftUntilEndLock = _dateLockedUntil - requestTime;
    // The remaining time is measured once against the request time and then counted down by the
    // local clock, so the tick starts here.
    _lastTimerTick = Game::Current().Clock().RealTime();
  }

  void RefreshValidateLabel() {
    _lockHint->SetActive(!CanDoPriceManagement());
    _validateLabel->SetText(CanDoPriceManagement() ? Translation("BaseTranslation/Validate")
                                                   : Wording::TimeLeft(_timeLeftUntilEndLock));
  }

  // The screen stays read-only when the time is up: only the server's next word unlocks it.
  void OnUpdate() override {
    const double now = Game::Current().Clock().RealTime();
    // Leaves early when there is no lock, when the countdown has reached zero, or when no more
    // than a second has passed since the last step.
    if (CanDoPriceManagement() || _timeLeftUntilEndLock <= TimeSpan() || now - _lastTimerTick <= 1) return;
    // Subtracts the time that really passed rather than a fixed second, so a pause of 5 seconds
    // takes off 5. The lower bound of zero keeps the label from showing a negative time and ends
    // the countdown at the next call.
    _timeLeftUntilEndLock = std::max(_timeLeftUntilEndLock - TimeSpan::FromSeconds(now - _lastTimerTick), TimeSpan());
    _lastTimerTick = now;
    RefreshValidateLabel();
  }

  // What was typed stays.
  void RequestAuditOffer() {
    Api::LineCalls::Line(_lineId) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const LineProfileResult& reply) {
          // Just these two values are taken from the reply, so the prices, demand and lock in
          // _line still agree with what is on the screen.
          _line->audit.countFree = reply.line.audit.countFree;
          _line->audit.cost = reply.line.audit.cost;
          UpdateGivenProfile();
          ShowCosts();
        });
  }

  // ---------------------------------------------------------------- Questions

  void Prepare(std::string_view icon, std::string_view textKey, int price) {
    // Fills the shared confirmation popup, so it has to run right before Ask; otherwise the
    // question would carry the icon and text of an earlier one.
    _confirmationPopup->SetIcon(icon);
    _confirmationPopup->UpdatePopupContentLabel(ReplaceAll(Translation(textKey), "#PRICE#", Wording::Dollars(price)));
  }

  static Routine DestroyOnceFaded(MicroPopup& popup) {
    co_await Seconds(MicroPopup::FadeDuration);
    popup.Object()->Destroy();
  }

  void OpenAuditConfirmationPopup() {
    Prepare(AuditIcon, "MicroPopup/AuditConfirmation/Description", _line->audit.cost);
    _confirmationPopup->Ask(AuditKey, [this] { DoAudit(); });
  }

  Routine OpenAuditConfirmationPopupSoon() {
    co_await Seconds(PauseAfterWarning);
    // During the pause the screen may have begun to close or another small popup may have opened.
    // The question is then dropped, not postponed.
    if (!IsBeingDestroyed() && !MicroPopup::IsMicroPopupOpen()) OpenAuditConfirmationPopup();
  }

  // Says so when the player can't.
  static bool CanPay(CurrencyType currency, int price) {
    // A price of 0 or less passes without asking the manager, whose call has a side effect: when
    // money is short, it opens the overlay.
    return price <= 0 || !MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(currency, price);
  }

  // ---------------------------------------------------------------- Requests

  // Without cargo its price is 0.
  Classes TypedPrices() const {
    const auto typed = [this](int seat) { return seat < OfferedSeats() ? _editablePaxDisplays[seat]->Price() : 0; };
    // The order is that of Seat and of the fields in Classes: eco, bus, first, cargo.
    return {typed(Eco), typed(Bus), typed(First), typed(Cargo)};
  }

  // The simulation, the super simulation and the final prices take the same arguments, so the
  // caller picks the request and this turns the numbers into text.
  template <class Call>
  auto Send(const Call& call, const Classes& prices) const {
    return call(WriteNumber(_lineId), Api::LineCalls::Prices{WriteNumber(prices.eco), WriteNumber(prices.bus),
                                                             WriteNumber(prices.first), WriteNumber(prices.cargo)});
  }

  void DoAudit() {
    // A free audit skips the payment check. If a paid one can't be afforded, nothing is sent and
    // the tour goes back to the step where the audit is asked for.
    if (_line->audit.countFree <= 0 && !CanPay(CurrencyType::Dollars, _line->audit.cost)) {
      return Doors::SkipGuidedTourStep(MakeAuditGuidedTourId, AuditConfirmedGTStep, AuditAskedGTStep);
    }
    Api::AuditCalls::InternalAudit(_lineId) |
        DoOnErrorExceptTimeout([](const std::exception_ptr&) { ErrorPopup::Instance().ClearCloseActions(); }) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const APIJSON::AUDIT::InternalAuditResult& reply) { OnAudited(reply.audit); });
  }

  void OnAudited(const APIJSON::AUDIT::AuditWithInt& audit) {
    _line->audit.profile = audit;
    // The count is lowered here without asking the server again. A paid audit starts at 0 and
    // stays there; going from 1 to 0 makes ShowCosts swap the free button for the paid one.
    _line->audit.countFree = std::max(_line->audit.countFree - 1, 0);
    UpdateGivenProfile();
    Single<ResourcesContainer>().ActualizeResources();
    // The audit fills in the recommendations and leaves the typed prices to the player.
    for (int seat = Eco; seat < OfferedSeats(); ++seat)
      _editablePaxDisplays[seat]->SetRecommendedPrice(audit.price[seat]);
    ShowCosts();
  }

  void DoSimulation() {
    if (!CanPay(CurrencyType::Dollars, _line->simulation.cost)) return;
    // Kept with the request, because the player may go on typing before the reply comes. The
    // simulated demand must be shown with the prices it was computed for.
    const Classes sent = TypedPrices();
    Send(Api::LineCalls::SendLineSimulation, sent) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [=, this](const APIJSON::LINE::SimulationResult& reply) {
          OnSimulated(reply.simulation.pax, sent);
        });
  }

  void DoSuperSimulation() {
    if (!CanPay(CurrencyType::Dollars, _line->simulation.cost)) return;
    // Both currencies are checked before anything is sent. Returning at the first shortage keeps a
    // second overlay from opening over the first.
    if (!CanPay(CurrencyType::ZURedod, SuperSimulationCvcPrice)) return;
    Send(Api::LineCalls::SendLineSuperSimulation, TypedPrices()) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const APIJSON::LINE::SuperSimulationResult& reply) {
          // The reply brings its own prices beside the demand, so the typed ones aren't needed
          // here. The recommended prices accompany the simulated demand and then go into the
          // editable displays.
          const auto& [demand, recommended] = reply.simulation;
          OnSimulated(demand, recommended);
          for (int seat = Eco; seat < OfferedSeats(); ++seat) _editablePaxDisplays[seat]->SetPrice(recommended[seat]);
        });
  }

  void OnSimulated(const Classes& demand, const Classes& prices) {
    Single<ResourcesContainer>().ActualizeResources();
    // Stored before the last step, which dereferences it, and kept so that choosing another day
    // can recompute the remaining part without a new simulation.
    _simulatedDemand = demand;
    for (int seat = Eco; seat < OfferedSeats(); ++seat) {
      _editablePaxDisplays[seat]->SetSimulation(demand[seat], prices[seat]);
    }
    ShowSimulatedRemainingDemand();
  }

  void ShowSimulatedRemainingDemand() {
    for (int seat = Eco; seat < OfferedSeats(); ++seat) {
      // Passengers already carried are taken off the simulated demand. With 150 carried, a
      // simulated demand of 180 leaves 30, and one of 120 gives -30.
      _editablePaxDisplays[seat]->SetSimulatedRemainingDemand((*_simulatedDemand)[seat] - Carried(_selectedDay, seat));
    }
  }

  // Derived from the rounded remainder, so carried and remaining add up to the demand exactly: 200
  // with 50 remaining gives 150.
  int Carried(int day, int seat) const { return _line->demand[seat] - GetRemainingDemandByDay(day, seat); }

  void SubmitPrice() {
    Send(Api::LineCalls::SendLinePrice, TypedPrices()) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const LineProfileResult& reply) {
          // Has to come before _line is replaced, because Carried works with the old demand.
          // InitTopPanel then combines the new demand with the converted percentages.
          RefreshEfficiencyValues(reply.line.demand);
          _line = reply.line;
          UpdateGivenProfile();
          InitLock(reply.GetIrlDateTime());
          InitTopPanel();
          // The tools go off whatever the lock says. The label still follows InitLock, which
          // therefore runs first.
          InitBottomPanel(false);
          // The simulation belonged to the former prices. Forgetting it stops a change of day from
          // showing it again and brings back the warning before the next validation.
          _simulatedDemand.reset();
        });
  }

  // Whoever opened the screen may open it again with the same record.
  void UpdateGivenProfile() {
    // Has to follow a change of _line that should still be there when the screen is opened again.
    if (_givenProfile) _givenProfile->line = *_line;
  }

  // The flights carry as many as before.
  void RefreshEfficiencyValues(const Classes& newDemand) {
    for (int day = WeekDayHelper::Monday; day <= WeekDayHelper::Sunday; ++day) {
      for (int seat = Eco; seat < SeatCount; ++seat) {
        const auto demand = static_cast<float>(newDemand[seat]);
        // Keeps the number carried while the demand changes: 75 percent of 200 is 150, which is 50
        // percent of 300. A demand of 0 gives 0 instead of a division by zero. Each entry is read
        // through Carried before it is overwritten and depends on no other entry, so the table can
        // be converted in place.
        _efficiencyDemandPercentPerDay[day][seat] =
            demand == 0 ? 0 : static_cast<float>(Carried(day, seat)) * 100 / demand;
      }
    }
  }

  Ref<ConfirmationPopupWithTable> _confirmationPopup;
  Ref<ConfirmationPopupWithTable> _tooRecentAuditConfirmationPopup;
  // Serves as the source of copies; the question is put by a copy placed under _popupsParent.
  Ref<BonusConfirmationPopup> _freeAuditPopupTemplate;
  Ref<Engine::Object> _popupsParent;
  Ref<RouteHeaderView> _routeHeader;
  std::vector<Ref<PricesManagementPaxDisplay>> _paxDisplays;  // by seat, as the next
  std::vector<Ref<PricesManagementEditablePaxDisplay>> _editablePaxDisplays;
  std::vector<Ref<Engine::Label>> _dayLabels;
  Ref<UIElementToggler> _simulationToggler;
  Ref<UIElementToggler> _superSimulationToggler;
  Ref<UIElementToggler> _auditToggler;
  Ref<UIElementToggler> _freeAuditToggler;
  Ref<UIElementToggler> _validateToggler;
  Ref<Engine::Label> _auditCostLabel;
  Ref<Engine::Label> _freeAuditCountLabel;
  Ref<Engine::Label> _simulationCostLabel;
  Ref<Engine::Label> _superSimulationCostLabel;
  Ref<Engine::Label> _validateLabel;
  Ref<Engine::Object> _lockHint;
  Ref<Engine::Group> _bottomPart;
  std::vector<Ref<Engine::RowLayout>> _tables;
  std::vector<Ref<Engine::Object>> _cargoHolders;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;

  int _lineId = 0;
  std::string _hubFlagPath;
  std::string _hubIata;
  // Null when the opener passed no record. Otherwise changes are written back into it.
  Ptr<LineProfileResult> _givenProfile;
  std::optional<LineProfile> _line;                             // none until the view is built; the tools are off then
  std::array<Percentages, 7> _efficiencyDemandPercentPerDay{};  // of the demand, carried already; Monday first
  std::optional<Classes> _simulatedDemand;                      // by the latest simulation of either kind
  int _today = 0;
  int _selectedDay = 0;
  LifetimeSlot _footerDays;
  DateTime _dateLockedUntil;
  DateTime _lastRequestTime;
  TimeSpan _timeLeftUntilEndLock;
  // Local clock time, in seconds, of the latest countdown step.
  double _lastTimerTick = 0;
};
COMPONENT(PricesManagement)

}  // namespace
