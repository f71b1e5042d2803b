// The airline's key figures at the left, and at the right what one of them is made of.
#include <algorithm>
#include <numeric>

#include "engine/ui/Motion.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/finance/Amounts.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/ui/graph/Graph.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"

namespace Finance {
namespace {

namespace FINANCES = APIJSON::FINANCES;
using SummaryDays = std::vector<FINANCES::SummaryData>;  // newest first

// For figures that stand alone. Rows of a list use InRow, which goes through Wording::Count
// instead.
std::string FormatWithDollars(double amount) { return Wording::Amount(amount, " :dollars:"); }
// Puts the sign in front only when the amount is zero or more. Costs arrive as positive numbers,
// so WithSign("-", 300) shows 300 as an expense, while a negative amount gets no second sign. Zero
// does get the sign, which is why callers pass an empty one when there is no data.
std::string WithSign(const char* sign, double amount) { return (amount >= 0 ? sign : "") + FormatWithDollars(amount); }
std::string InRow(double amount) { return Wording::Count(amount) + " :dollars:"; }
// Relies on the list being newest first. An empty list counts as 0.
double Newest(const SummaryDays& days) { return days.empty() ? 0 : days[0].amount; }

// A button of the left column. Its object's name is the panel's.
class FinancialSummaryPanel : public Component {
 public:
  // Swaps the two looks of the button and shows or hides the panel with it. rightPanel may be
  // unset; normal and selected must both be there.
  void Open(bool isSelected) {
    if (rightPanel) rightPanel->SetActive(isSelected);
    selected->SetActive(isSelected);
    normal->SetActive(!isSelected);
  }

  FIELDS(FinancialSummaryPanel, Component, normal, selected, rightPanel)

 private:
  Ref<Engine::Object> normal;
  Ref<Engine::Object> selected;
  Ref<Engine::Object> rightPanel;
};
COMPONENT(FinancialSummaryPanel)

class FinancialSummaryListElement : public Component {
 public:
  // The text goes into the label called date, whatever it says: a bank's name for loans, a day for
  // salaries, an airport's text for frozen hubs.
  void Init(double value, std::string_view text) {
    amount->SetText(InRow(value));
    date->SetText(text);
  }

  FIELDS(FinancialSummaryListElement, Component, date, amount)

 private:
  Ref<Engine::Label> date;
  Ref<Engine::Label> amount;
};
COMPONENT(FinancialSummaryListElement)

class FinancialSummaryTaxDetailElement : public Component {
 public:
  // One tax bracket: its bounds, its rate and the airline's tax within it. The percentage is
  // written as it comes, without scaling.
  void Init(const FINANCES::NextIncomeTaxDetails& bracket) {
    from->SetText(InRow(bracket.min));
    to->SetText(InRow(bracket.max));
    taxPercent->SetText(Format("{0} %", bracket.percentage));
    amount->SetText(InRow(bracket.airlineTax));
  }

  FIELDS(FinancialSummaryTaxDetailElement, Component, from, to, taxPercent, amount)

 private:
  Ref<Engine::Label> from;
  Ref<Engine::Label> to;
  Ref<Engine::Label> taxPercent;
  Ref<Engine::Label> amount;
};
COMPONENT(FinancialSummaryTaxDetailElement)

// Rows of one kind, or a line that says that there are none.
class FinancialSummaryList : public Component {
 public:
  // Rebuilds the list from nothing, so showing it again does not double the rows. fill gets the
  // new row and its item, in the order of items, and has run for every item before Show returns;
  // ShowSubsidiaries counts on that for its total.
  template <class Element, class Items, class Fill>
  void Show(const Items& items, Fill fill) {
    _grid.Clear();
    for (const auto& item : items) fill(*_grid.AddSceneObject<Element>(*_row), item);
    // Comes after the last row is added, so that the layout takes all of them in.
    _grid.ResetPosition();
    _empty->SetActive(items.empty());
  }

  FIELDS(FinancialSummaryList, Component, _grid, _row, _empty)

 private:
  Helper::GridWithScrollView _grid;
  Ref<Engine::Object> _row;
  Ref<Engine::Object> _empty;
};
COMPONENT(FinancialSummaryList)

// ---------------------------------------------------------------- The last seven days

// Beside a graph. Only its highest point has a label, until it is tapped.
class FinancialSummaryGraph : public Component {
 public:
  // Turns a newest first list into a graph that runs from left to right in time. Days beyond the
  // seventh are dropped, and missing days leave their slots at 0 without a weekday.
  void InitGraph(const SummaryDays& days) {
    constexpr std::size_t slots = 7;
    RidiridoGraph::Graph& graph = Graph();
    graph.Init();
    _plot->SetActive(!days.empty());
    _empty->SetActive(days.empty());
    // No series is drawn in this case, which is why OnTapped checks for one before it touches the
    // points.
    if (days.empty()) return graph.Clear();

    std::vector<double> values(slots);
    std::vector<std::string> weekdays(slots);
    for (std::size_t i = 0; i < std::min(days.size(), slots); ++i) {
      // Fills from the right. With three days, days[0] goes to slot 6 and days[2] to slot 4, while
      // slots 0 to 3 stay 0. The weekday below uses the same index, so label and value stay
      // together.
      values[slots - 1 - i] = days[i].amount;
      weekdays[slots - 1 - i] =
          Translation(WeekDayHelper::GetDayTranslationKeyShort(days[i].date.GetDateTime().DayOfWeek()));
    }
    graph.SetHorizontalAxisTicksLabels(std::move(weekdays));
    // Has to come before the code below, which reads back the ticks and the points that the graph
    // made from these values.
    graph.Draw(values);

    std::vector<std::string> ticks;
    for (const double tick : graph.GetVerticalAxisTicksValue()) ticks.push_back(Shortened(tick));
    graph.SetVerticalAxisTicksLabels(std::move(ticks));
    // Expects the points in the order of values, one for each slot; the label's text is taken by
    // counting along.
    for (std::size_t slot = 0; const auto& point : graph.GetSeries(0)->ValueElements()) {
      point->SetLabelManually(Shortened(values[slot++]));
      // Sets the scale at once, without animation. It follows _valuesAreVisible, so a graph drawn
      // again keeps the state the player chose.
      Engine::Rect::Of(point->LabelObject()).SetScale(ScaleOfLabel(*point));
    }
  }

  // Switches between all labels and only the highest one. The flag changes before the check for a
  // series, so a tap on an empty graph still counts for the next drawing.
  void OnTapped() {
    _valuesAreVisible = !_valuesAreVisible;
    if (!Graph().GetSeries(0)) return;
    // Stops the animations of the previous tap and empties the list in one step. Otherwise two of
    // them could pull the same label towards different scales.
    for (Engine::Tween& animation : std::exchange(_animations, {})) animation.Kill();
    for (const auto& point : Graph().GetSeries(0)->ValueElements()) {
      Engine::Rect& label = Engine::Rect::Of(point->LabelObject());
      _animations.push_back(ScaleTo(label, ScaleOfLabel(*point), _labelShowDuration).With(_labelShowEase));
    }
  }

  FIELDS(FinancialSummaryGraph, Component, _plot, _empty, _labelShowEase, _labelShowDuration)
  OPERATIONS(FinancialSummaryGraph, OnTapped)

 private:
  RidiridoGraph::Graph& Graph() const { return Object()->Require<RidiridoGraph::Graph>(); }
  static std::string Shortened(double value) {
    return CVTools::FormatNumberWithSeparator(value, {.minifyMds = true, .minifyMls = true});
  }
  // Gives 1 for a visible label and 0 for a hidden one. The highest point is recognised by its
  // address, so the argument must be the series' own element and not a copy; of several equal
  // peaks only the one that GetMax returns counts. Needs a drawn series.
  float ScaleOfLabel(const RidiridoGraph::SeriesValueElement& point) const {
    return _valuesAreVisible || &point == Graph().GetSeries(0)->GetMax() ? 1 : 0;
  }

  Ref<Engine::Object> _plot;
  Ref<Engine::Object> _empty;
  Engine::Ease _labelShowEase = Engine::Ease::InOutBounce;
  float _labelShowDuration = 1;
  // State of the running popup, kept out of FIELDS like _animations.
  bool _valuesAreVisible = false;
  std::vector<Engine::Tween> _animations;
};
COMPONENT(FinancialSummaryGraph)

// ---------------------------------------------------------------- The popup

class FinancialSummary : public CVPopupStandard {
 public:
  // Picks the first panel before asking the server, so the popup opens in a definite state. The
  // figures follow in Show, once the reply is there.
  void Init() override {
    CVPopupStandard::Init();
    SelectPanel("AirlineValue");
    Api::FinanceCalls::Summary() |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(),
                                               [this](const FINANCES::SummaryRequest& reply) { Show(reply.summary); });
  }

  // Opens the panel whose object bears this name and closes the others. The name must match
  // exactly: an unknown one leaves every panel closed.
  void SelectPanel(std::string name) {
    for (const Ref<FinancialSummaryPanel>& panel : panels) panel->Open(panel->Object()->Name() == name);
  }
  void OpenStructuralProfit() { SelectPanel("StructuralProfit"); }

  // The tax brackets are not in the summary and have their own request. The panel changes only
  // when the reply has come, so after a failure the player stays where they were.
  void RequestTaxDetails() {
    Api::FinanceCalls::Taxes() |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const FINANCES::TaxesRequest& reply) {
          // calculateDetails gives way to selectDetails only after a reply, so a failed request
          // leaves it in place for another try.
          calculateDetails->SetActive(false);
          selectDetails->SetActive(true);
          // Fills the labels before the panel is opened, so that it never appears with old
          // contents.
          ShowTaxes(reply.summaryTaxes);
          SelectPanel("TaxDetails");
        });
  }

  // Both buttons are locked while the server decides. The check marks follow the reply and not the
  // argument, so a refused change leaves the old choice marked.
  void CheckTaxPayment(bool taxeWeekPayment) {
    EnableSchedules(false);
    // Unlocks the buttons after success and failure alike. This step may run when the popup is
    // already gone, so it holds a Ref and tests it instead of using this.
    Api::FinanceCalls::SetPaymentType(taxeWeekPayment) | Engine::Finally([self = Ref(this)] {
      if (self) self->EnableSchedules(true);
    }) | SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const FINANCES::PaymentType& reply) {
      ShowSchedule(reply.taxeWeekPayment);
    });
  }

  FIELDS_DECLARED(FinancialSummary)
  OPERATIONS(FinancialSummary, SelectPanel, OpenStructuralProfit, RequestTaxDetails, CheckTaxPayment)

 private:
  // Decides whether the block about frozen hubs is shown at all.
  static bool CanFreeze() { return Single<LoadingContainer>().IsHubFreezingUnlocked(); }

  // Spreads one reply over all panels except the tax details, which RequestTaxDetails fills, and
  // the frozen hubs, which come from the world's own data.
  void Show(const FINANCES::Summary& summary) {
    // The same value appears in several places of the popup, hence a list of labels.
    for (const Ref<Engine::Label>& label : valorization) label->SetText(FormatWithDollars(summary.valorization));
    structuralProfit->SetText(FormatWithDollars(Newest(summary.structuralProfit)));
    _structuralProfitGraph->InitGraph(summary.structuralProfit);
    _flightProfitGraph->InitGraph(summary.flights.daily);
    flightProfits->SetText(FormatWithDollars(summary.flights.total));
    taxPayment->SetActive(summary.taxeResearch.isUnlocked);
    // The schedule is set only when its block is visible; otherwise its check marks and status
    // text are left alone.
    if (summary.taxeResearch.isUnlocked) ShowSchedule(summary.taxeResearch.taxeWeekPayment);

    // The start value 0.0 makes the sum a double. A plain 0 would make it an int and cut the
    // fraction at each step.
    const double salarySum = std::accumulate(summary.salary.begin(), summary.salary.end(), 0.0,
                                             [](double sum, const auto& payment) { return sum + payment.amount; });
    ShowWeeklyFees(summary, salarySum);
    dailyFees->SetText(FormatWithDollars(Newest(summary.maintenanceCosts)));
    _maintenanceFeeGraph->InitGraph(summary.maintenanceCosts);

    weeklyFlights->SetText(WithSign("+", summary.flights.total));
    weeklyRentCosts->SetText(WithSign("-", summary.rental));
    // Without salaries the sum is 0, and the empty sign keeps a minus from standing before it.
    weeklySalaryCosts->SetText(WithSign(summary.salary.empty() ? "" : "-", salarySum));
    // The week is reckoned from the newest day alone: if that day cost 1,000, the label shows
    // 7,000 as a cost, whatever the six days before it were.
    weeklyMaintenanceCosts->SetText(
        WithSign(summary.maintenanceCosts.empty() ? "" : "-", 7 * Newest(summary.maintenanceCosts)));
    ShowSubsidiaries();
  }

  // Shows each weekly fee and their sum. Maintenance is not part of that sum; it has its own daily
  // figure. salarySum is passed in because Show needs it for another panel too.
  void ShowWeeklyFees(const FINANCES::Summary& summary, double salarySum) {
    allianceTax->SetText(FormatWithDollars(summary.allianceTax));
    bankLoans->SetText(FormatWithDollars(summary.loan.weeklyAmount));
    rentFees->SetText(FormatWithDollars(summary.rental));
    lastTax->SetText(FormatWithDollars(summary.incomeTax));
    salaries->SetText(FormatWithDollars(salarySum));
    weeklyFees->SetText(FormatWithDollars(summary.allianceTax + summary.loan.weeklyAmount + summary.rental +
                                          summary.incomeTax + salarySum));

    // Copied because the summary is const and the rows need an order of their own.
    std::vector<FINANCES::SummaryLoanList> loans = summary.loan.list;
    std::stable_sort(loans.begin(), loans.end(), [](const auto& a, const auto& b) {
      // Sorts by bank, and within a bank by amount with the largest first, which the minus
      // achieves. Loans of 100 and 300 at bank 1 and 500 at bank 2 come out as 300, 100, 500.
      // Equal pairs keep the server's order.
      return std::pair(a.bank.id, -a.weeklyAmount) < std::pair(b.bank.id, -b.weeklyAmount);
    });
    loansGrid->Show<FinancialSummaryListElement>(
        loans, [](auto& row, const auto& loan) { row.Init(loan.weeklyAmount, loan.bank.name); });
    salaryGrid->Show<FinancialSummaryListElement>(summary.salary, [](auto& row, const auto& payment) {
      row.Init(payment.amount, CVTools::GetStringFormatedFromDateWithFormat("d", payment.date.GetDateTime()));
    });
  }

  void ShowSubsidiaries() {
    _subsidiaryObject->SetActive(CanFreeze());
    if (!CanFreeze()) return;
    // auto takes a copy of the list, so the erasing below does not remove hubs from the container.
    auto hubs = Single<DUVContainer>().Hubs().Value();
    // Keeps only frozen hubs; the option makes those being unfrozen count as frozen too.
    std::erase_if(hubs, [](const auto& hub) { return !hub->IsFrozen({.beingUnfrozenIncluded = true}); });
    double total = 0;
    // Adds up the total while the rows are filled. This works because Show has called the function
    // for every hub before the total is written below.
    _subsidiaryGrid->Show<FinancialSummaryListElement>(hubs, [&total](auto& row, const auto& hub) {
      const auto airport = hub->Airport();
      // A hub without an airport still gets a row, with an empty caption, and its amount still
      // counts in the total.
      row.Init(static_cast<double>(hub->ben), airport ? airport->i : "");
      total += static_cast<double>(hub->ben);
    });
    _subsidaryTotal->SetText(FormatWithDollars(total));
  }

  // ---------------------------------------------------------------- Taxes

  void ShowTaxes(const FINANCES::SummaryTaxes& taxes) {
    // The tax expected next. The label below takes its colour from the same amount.
    taxDetails->SetText(FormatWithDollars(taxes.nextIncomeTax));
    taxDetails->SetColor(ColorOfAmount(taxes.nextIncomeTax, CVColors::BaseColor));
    for (const auto& [label, amount] : {std::pair(taxCredit, taxes.creditTax), {cargoPrime, taxes.cargoBonus}}) {
      label->SetText(FormatWithDollars(amount));
      // Only an amount above zero changes the colour. At zero the label keeps the one it has.
      if (amount > 0) label->SetColor(CVColors::PositiveNumberColor);
    }
    taxDetailsGrid->Show<FinancialSummaryTaxDetailElement>(taxes.nextIncomeTaxDetails,
                                                           [](auto& row, const auto& bracket) { row.Init(bracket); });
  }

  // true stands for payment on Monday, Wednesday and Friday, false for Monday alone. Exactly one
  // of the two check marks is on afterwards. Called for the first summary and again after each
  // accepted change.
  void ShowSchedule(bool taxeWeekPayment) {
    taxOnceChecker->SetActive(!taxeWeekPayment);
    taxThriceChecker->SetActive(taxeWeekPayment);
    _taxPaymentStatus->SetText(Translation(taxeWeekPayment ? "Popup/PopupFinancialSummary/Left/TaxPayment/MonWedFri"
                                                           : "Popup/PopupFinancialSummary/Left/TaxPayment/Mon"));
  }
  void EnableSchedules(bool enable) {
    // Either button may be unset, so each is tested before use.
    for (const Ref<Engine::Button>& button : {taxOnce, taxThrice}) {
      if (button) button->SetInteractable(enable);
    }
  }

  // Every entry must be set, since SelectPanel goes through them without a check.
  std::vector<Ref<FinancialSummaryPanel>> panels;
  std::vector<Ref<Engine::Label>> valorization;
  Ref<Engine::Label> structuralProfit, flightProfits, dailyFees;
  Ref<FinancialSummaryGraph> _structuralProfitGraph, _flightProfitGraph, _maintenanceFeeGraph;

  Ref<Engine::Label> weeklyFees, allianceTax, bankLoans, rentFees, lastTax, salaries;
  Ref<FinancialSummaryList> loansGrid, salaryGrid;

  Ref<Engine::Object> calculateDetails, selectDetails;
  Ref<Engine::Label> taxDetails, weeklyFlights, weeklyRentCosts, weeklySalaryCosts, weeklyMaintenanceCosts;
  Ref<Engine::Label> taxCredit, cargoPrime;
  Ref<FinancialSummaryList> taxDetailsGrid;

  Ref<Engine::Object> taxPayment, taxOnceChecker, taxThriceChecker;
  Ref<Engine::Button> taxOnce, taxThrice;
  Ref<Engine::Label> _taxPaymentStatus;

  Ref<Engine::Object> _subsidiaryObject;
  Ref<Engine::Label> _subsidaryTotal;
  Ref<FinancialSummaryList> _subsidiaryGrid;
};
// The list that FIELDS_DECLARED announces in the class. Each Ref and list of Refs above has its
// name here, so a new one needs an entry as well.
FIELDS_DEFINED(FinancialSummary, CVPopupStandard, panels, valorization, structuralProfit, _structuralProfitGraph,
               flightProfits, _flightProfitGraph, weeklyFees, allianceTax, bankLoans, rentFees, lastTax, salaries,
               loansGrid, salaryGrid, dailyFees, _maintenanceFeeGraph, calculateDetails, selectDetails, taxDetails,
               weeklyFlights, weeklyRentCosts, weeklySalaryCosts, weeklyMaintenanceCosts, taxCredit, cargoPrime,
               taxDetailsGrid, taxPayment, taxOnce, taxThrice, taxOnceChecker, taxThriceChecker, _taxPaymentStatus,
               _subsidiaryObject, _subsidaryTotal, _subsidiaryGrid)
COMPONENT(FinancialSummary)

}  // namespace
}  // namespace Finance
