// Yesterday, today and tomorrow side by side: as a popup, and as a page of the home page's left panel.
#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/finance/Amounts.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/home/SideOverlay.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/ResourcesContainer.h"

namespace Finance {
namespace {

using APIJSON::FINANCES::CashFlowDay;
using APIJSON::FINANCES::CashFlowResult;

// Draws one day's column. The figures come from the owner, but the captions and the shift of the
// date follow from _day, so the same class serves all three columns.
class CashFlowDayView : public Component {
 public:
  // The numbers matter: SetDateElements uses them as an index into its names and subtracts Today
  // from them to get the shift in days. Reordering the entries changes both.
  enum class Day { Yesterday = 0, Today = 1, Tomorrow = 2 };
  friend ENUM_NAMES(Day, Yesterday, Today, Tomorrow);

  // Replaces every date and amount with a dash, so that nothing left from an earlier showing
  // stands there while the request runs.
  void Init() {
    SetDateElements(std::nullopt);
    for (const auto& [label, amount] : Values())
      label->SetText(LocalizationHelper::IsEnglish() ? ":dollars: -" : "- :dollars:");
  }
  // inGameDate is today's date in the game for each column, not the column's own date;
  // SetDateElements does the shifting.
  void SetValues(const CashFlowDay& cashFlowDay, const DateTime& inGameDate) {
    SetDateElements(inGameDate);
    for (const auto& [label, amount] : Values()) FormatValueAndApplyToLabel(cashFlowDay.*amount, *label);
  }

  FIELDS(CashFlowDayView, Component, _day, _calendarNameLabel, _dateLabel, _turnOverLabel, _flightCostLabel,
         _marketingLabel, _loanLabel, _purchaseSellLabel, _otherLabel, _resultLabel)

 private:
  // Ties each label to the field of CashFlowDay that it shows. Init and SetValues both walk this
  // list, so a row added here gets its placeholder and its value together; the array's size must
  // grow with it.
  std::array<std::pair<Ref<Engine::Label>, std::int64_t CashFlowDay::*>, 7> Values() const {
    return {{{_turnOverLabel, &CashFlowDay::ca},
             {_flightCostLabel, &CashFlowDay::flightCost},
             {_marketingLabel, &CashFlowDay::marketing},
             {_loanLabel, &CashFlowDay::loan},
             {_purchaseSellLabel, &CashFlowDay::sellBuy},
             {_otherLabel, &CashFlowDay::other},
             {_resultLabel, &CashFlowDay::total}}};
  }

  void SetDateElements(const std::optional<DateTime>& today) {
    static constexpr std::array<std::pair<const char*, const char*>, 3> names{
        {{"WeekDays/Yesterday/Text", "WeekDays/Yesterday/Short"},
         {"WeekDays/Today/Text", "WeekDays/Today/Short"},
         {"WeekDays/Tomorrow/Text", "WeekDays/Tomorrow/Short"}}};
    // The table must keep the order of Day. at() throws if _day holds a value outside it.
    const auto [longName, shortName] = names.at(static_cast<std::size_t>(_day));
    // Yesterday gives 0 - 1 = -1, Today 0 and Tomorrow 2 - 1 = 1, which AddDays then applies to
    // today's date.
    const int offset = static_cast<int>(_day) - static_cast<int>(Day::Today);
    const std::string date = today ? CVTools::GetStringFormatedFromDateWithFormat("d", today->AddDays(offset)) : "-";
    _dateLabel->SetText(Translation(longName) + "\n" + date);
    _calendarNameLabel->SetText(Translation(shortName));
  }

  // Zero is written without colour markup; other amounts get the colour that ColorOfAmount picks
  // for them.
  static void FormatValueAndApplyToLabel(std::int64_t value, Engine::Label& label) {
    const std::string text = Wording::Dollars(value);
    const Color color = ColorOfAmount(static_cast<double>(value), CVColors::BaseColor);
    label.SetText(value == 0 ? text : Razezuruds::WithRazezurudColor(text, color));
  }

  // Today is only the default. The views for yesterday and tomorrow need their own value, or they
  // would show today's captions and date.
  Day _day = Day::Today;
  Ref<Engine::Label> _calendarNameLabel;
  Ref<Engine::Label> _dateLabel;
  Ref<Engine::Label> _turnOverLabel;
  Ref<Engine::Label> _flightCostLabel;
  Ref<Engine::Label> _marketingLabel;
  Ref<Engine::Label> _loanLabel;
  Ref<Engine::Label> _purchaseSellLabel;
  Ref<Engine::Label> _otherLabel;
  Ref<Engine::Label> _resultLabel;
};
COMPONENT(CashFlowDayView)

// What the popup and the page have in common.
class CashFlowViews {
 public:
  // Nothing is kept: placeholders first, then what the server says now.
  void Load(Engine::Lifetime& lifetime) const {
    for (const auto& view : {_yesterdayCashFlow, _todayCashFlow, _tomorrowCashFlow}) view->Init();
    // DoOnError comes before HandleTimeout, so CloseAfterError sees timeouts as well, and closes
    // the popup before the connection error is displayed. The lifetime is that of the component
    // holding these views, because the reply's handler uses this.
    Api::FinanceCalls::CashFlow() | Engine::DoOnError(&CloseAfterError) |
        HandleTimeout([] { ErrorPopup::DisplayConnectionError({}); }) |
        SubscribeWithDefaultError(lifetime, [this](const CashFlowResult& reply) { Show(reply); });
  }

  FIELDS(CashFlowViews, void, _yesterdayCashFlow, _todayCashFlow, _tomorrowCashFlow)

 private:
  // Shared by popup and page. A timeout leaves the left panel open, while another error closes it
  // if it is open; ClosePopup runs in both cases.
  static void CloseAfterError(const std::exception_ptr& error) {
    if (!IsTimeout(error)) LeftOverlayPanelManager::StaticCloseIfOpened();
    CVPopupManager::ClosePopup();
  }
  void Show(const CashFlowResult& reply) const {
    Single<ResourcesContainer>().ActualizeResources();  // what today's flights have brought so far
    // Read once and given to all three views, so that their dates cannot drift apart.
    const DateTime today = reply.GetInGameDateTime();
    _yesterdayCashFlow->SetValues(reply.cashFlow.yesterday, today);
    _todayCashFlow->SetValues(reply.cashFlow.today, today);
    _tomorrowCashFlow->SetValues(reply.cashFlow.tomorrow, today);
  }

  Ref<CashFlowDayView> _yesterdayCashFlow;
  Ref<CashFlowDayView> _todayCashFlow;
  Ref<CashFlowDayView> _tomorrowCashFlow;
};

class CashFlowPopup : public CVPopupStandard {
  CashFlowViews _days;
  FIELDS(CashFlowPopup, CVPopupStandard, _days)

  void Init() override {
    CVPopupStandard::Init();
    // Runs after the base has set the popup up. Lifetime() ends the subscription with this popup.
    _days.Load(Lifetime());
  }
};
COMPONENT(CashFlowPopup)

// The panel finds it by its page's name.
class CashFlow : public SideOverlay {
  CashFlowViews _days;
  FIELDS(CashFlow, SideOverlay, _days)

  void Display() override {
    // The request is sent from Display, so each call of it asks the server again rather than
    // showing the previous figures.
    SideOverlay::Display();
    _days.Load(Lifetime());
  }
};
COMPONENT(CashFlow)

class CashFlowPopupButtonView : public RazezurudButton {
  void ClickAction() override { PopupOpener::OpenCashFlow(); }
};
COMPONENT(CashFlowPopupButtonView)

}  // namespace
}  // namespace Finance
