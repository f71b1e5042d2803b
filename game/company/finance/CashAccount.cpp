// The statement: every movement of the airline's dollars, newest first, and the flights behind its lines.
#include <algorithm>

#include "engine/ui/ScrollPaging.h"
#include "game/api/FinanceCalls.h"
#include "game/api/FlightCalls.h"
#include "game/api/ServerPages.h"
#include "game/company/finance/Amounts.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/ResourcesContainer.h"

namespace Finance::CashAccount {
namespace {

using APIJSON::FINANCES::Statement;
using APIJSON::FINANCES::StatementPeriode;
using APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail;
using APIJSON::FLIGHT::FlightDetail::FlightFromAccounting;

// The footer's switch for grouping flights. It passes its state on through one shared signal, so
// the menu can listen without knowing the button.
class FooterSwitchGroupFlightCashAccountButton : public FooterSwitchButton {
 public:
  static Signal<bool>& OnGroupFlightChanged() { return Single<Events>().groupFlightChanged; }

  FIELDS(FooterSwitchGroupFlightCashAccountButton, FooterSwitchButton)

 private:
  struct Events {
    Signal<bool> groupFlightChanged;
  };

  void ButtonPressed() override {
    FooterSwitchButton::ButtonPressed();
    // Sent after the base class has handled the press, with the state as it is then.
    OnGroupFlightChanged()(State());
  }
};
COMPONENT(FooterSwitchGroupFlightCashAccountButton)

// ---------------------------------------------------------------- Which of several flights

class FlightDetailsChoosePlaneItem : public Component {
 public:
  void Init(const ComplexFlightDetail& flight) {
    _label->SetText(ModelUtils::ModelAndName(flight.aircraft.model.name, flight.aircraft.name, " / "));
    _timeLabel->SetText(CVTools::GetStringFormatedFromDateWithFormat("g", flight.takeOffTime.GetDateTime()));
  }
  void Select(bool isSelected) { _selectedBackgroundSprite->SetActive(isSelected); }
  void AddAction(Action action) { _eventTrigger->Clicked().Add(std::move(action)); }
  void ClearActions() { _eventTrigger->Clicked().Clear(); }

  FIELDS(FlightDetailsChoosePlaneItem, Component, _label, _timeLabel, _selectedBackgroundSprite, _eventTrigger)

 private:
  Ref<Engine::Label> _label;
  Ref<Engine::Label> _timeLabel;  // one aircraft may fly a route several times a day
  Ref<Engine::Object> _selectedBackgroundSprite;
  Ref<Engine::Button> _eventTrigger;
};
COMPONENT(FlightDetailsChoosePlaneItem)

class FlightDetailsChoosePlaneConfirmationPopup : public ConfirmationPopup {
 public:
  static constexpr std::size_t SelectedItemDefaultIndex = 0;

  // Needs at least one flight, as the first is selected at once and at() throws on an empty list.
  // The menu opens this only for two or more.
  void Init(const std::vector<ComplexFlightDetail>& flightList) {
    _grid.Clear();
    _items.clear();
    for (const ComplexFlightDetail& flight : flightList) {
      FlightDetailsChoosePlaneItem& item = *_grid.AddSceneObject<FlightDetailsChoosePlaneItem>(*_itemPlane);
      item.Init(flight);
      // The index is taken before the item is added, so the first item gets 0, the second 1, in
      // step with flightList.
      item.AddAction([this, index = _items.size()] { SelectItem(index); });
      _items.emplace_back(&item);
    }
    // SelectItem first deselects the item at _flightIndex. Left at 4 from an earlier list of five,
    // it would make at() throw on a list of two.
    _flightIndex = SelectedItemDefaultIndex;
    SelectItem(SelectedItemDefaultIndex);
    _grid.ResetPosition();
  }
  std::size_t FlightIndex() const { return _flightIndex; }

  FIELDS(FlightDetailsChoosePlaneConfirmationPopup, ConfirmationPopup, _itemPlane, _grid)

 private:
  FlightDetailsChoosePlaneItem& SelectedItem() const { return *_items.at(_flightIndex); }
  void SelectItem(std::size_t index) {
    // The old one is deselected first, so choosing the selected item again leaves it selected.
    SelectedItem().Select(false);
    _flightIndex = index;
    SelectedItem().Select(true);
  }

  Ref<Engine::Object> _itemPlane;
  Helper::GridWithScrollView _grid;
  std::size_t _flightIndex = SelectedItemDefaultIndex;
  std::vector<Ref<FlightDetailsChoosePlaneItem>> _items;
};
COMPONENT(FlightDetailsChoosePlaneConfirmationPopup)

// ---------------------------------------------------------------- A line

constexpr std::string_view IncidentCategoryTag = "incident";
// Compared with the statement's category type, whereas the incident tag above is compared with the
// name of the category that its id leads to.
constexpr std::string_view FlightStatementCategoryTag = "flight";

// A statement with its date parsed and its incident flag worked out once, since sorting and
// merging compare dates again and again. It holds a copy, so it can outlive the reply.
struct StatementLine {
  Statement statement;
  DateTime date;
  bool isIncident = false;

  StatementLine() = default;
  StatementLine(const Statement& told, const std::vector<APIJSON::FINANCES::Category>& categories)
      : statement(told), date(CVTools::GetDateTime(told.date)) {
    isIncident = std::any_of(categories.begin(), categories.end(), [&](const auto& category) {
      return category.id == told.categoryid && category.name == IncidentCategoryTag;
    });
  }
  // Incidents of the flight type are shown as plain text, and without an id there is nothing to
  // ask the server for.
  bool LeadsToFlights() const {
    return statement.categorytype == FlightStatementCategoryTag && !isIncident && statement.id != 0;
  }

  FIELDS(StatementLine, void, statement, isIncident)
};

std::string_view PictoOfCategory(std::string_view categoryType) {
  static constexpr std::pair<std::string_view, std::string_view> pictos[] = {{"alliance", "Picto_Alliance"},
                                                                             {"bank", "Picto_Banque"},
                                                                             {"network", "PictoMini_Reseau"},
                                                                             {"gazette", "Picto_gazette"},
                                                                             {"research", "Picto_Recherches"},
                                                                             {"staff", "Picto_Salaire"},
                                                                             {"gift", "Picto_Cadeau"},
                                                                             {"finance", "Picto_finance"},
                                                                             {"workshop", "Picto_DutyFreeWhite"},
                                                                             {"flight", "Picto_VolsSurLigne"},
                                                                             {"buy_aircraft", "Picto_AvionAfficher"},
                                                                             {"buy_line", "Picto_LigneAfficher"}};
  for (const auto& [type, picto] : pictos) {
    if (type == categoryType) return picto;
  }
  // Types that aren't in the table get this one, so a new category still has a picture.
  return "Picto_CA";
}

class CashAccountEntry : public RidiridoRV::ViewHolder {
 public:
  // Defined at the end of the file, because it needs the whole of CashAccountMenu.
  void OnGoToFlightDetailButtonClicked();

  FIELDS(CashAccountEntry, RidiridoRV::ViewHolder, (DateLabel, "date"), (EntryTypeIconSprite, "typeIcon"),
         (EntryTypeLabel, "type"), (EntryDescriptionLabel, "description"), (AmountLabel, "amount"),
         (FlightDetailButtonObject, "flightButton"), (FlightDetailButtonLabel, "flightLabel"))
  OPERATIONS(CashAccountEntry, OnGoToFlightDetailButtonClicked)

 private:
  void BindData(const AnyModel& data) override { Set(*data.As<StatementLine>()); }

  // A row is used for one line after another, so each field is written every time, even if only to
  // blank it or hide it.
  void Set(const StatementLine& line) {
    const Statement& statement = line.statement;
    _statementId = statement.id;
    DateLabel->SetText(CVTools::GetStringFormatedFromDateWithFormat("g", line.date));
    CVTools::ApplySprite(*EntryTypeIconSprite, PictoOfCategory(statement.categorytype));
    EntryTypeLabel->SetText(ReplaceAll(statement.categoryname, "R$", ":rdollars:"));
    // The name goes either on the button or into the description, and the other is emptied.
    const bool isFlight = line.LeadsToFlights();
    EntryDescriptionLabel->SetText(isFlight ? "" : statement.name);
    FlightDetailButtonObject->SetActive(isFlight);
    FlightDetailButtonLabel->SetText(isFlight ? statement.name : "");
    // Zero is red here, while the account book shows it in the base colour.
    ShowAmount(*AmountLabel, statement.amount, CVColors::NegativeRedColor);
  }

  Ref<Engine::Label> DateLabel;
  Ref<Engine::Image> EntryTypeIconSprite;
  Ref<Engine::Label> EntryTypeLabel;
  Ref<Engine::Label> EntryDescriptionLabel;
  Ref<Engine::Label> AmountLabel;
  Ref<Engine::Object> FlightDetailButtonObject;
  Ref<Engine::Label> FlightDetailButtonLabel;
  std::int64_t _statementId = 0;
};
COMPONENT(CashAccountEntry)

class CashAccountAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<StatementLine>> {
 public:
  // A later page belongs at the end, unless the server has ordered it otherwise.
  void Merge(std::vector<Ptr<StatementLine>> page) {
    // Done before anything is inserted, so lines are compared only with those of earlier pages;
    // two equal lines within one page both stay.
    std::erase_if(page, [this](const Ptr<StatementLine>& line) { return Shows(*line); });
    // Stable, so that lines of the same moment keep the server's order.
    std::stable_sort(page.begin(), page.end(), SortStatements);
    for (Ptr<StatementLine>& line : page) {
      // Searches from the end, where a later page normally belongs. With 12:00, 10:00 and 9:00
      // shown, a line of 9:30 moves from place 3 to 2 and stops at 10:00. Equal dates stop it too,
      // so it goes below those already shown.
      int place = Count();
      while (place > 0 && SortStatements(line, ItemAt(place - 1))) --place;
      Insert(place, std::move(line));
    }
  }

  FIELDS(CashAccountAdapter, RidiridoRV::SingleViewTypeAdapter<Ptr<StatementLine>>)

 private:
  static bool SortStatements(const Ptr<StatementLine>& a, const Ptr<StatementLine>& b) { return a->date > b->date; }

  // What was booked since the last page came pushes that page's last lines into the next one.
  bool Shows(const StatementLine& line) const {
    // Lines without an id are never taken for repeats, however alike they are.
    if (line.statement.id == 0) return false;
    // The rows run from newest to oldest, so the search from the end can stop at the first one
    // newer than the line. Rows of the same date are all compared.
    for (int place = Count() - 1; place >= 0 && ItemAt(place)->date <= line.date; --place) {
      if (ItemAt(place)->statement == line.statement) return true;
    }
    return false;
  }
};
COMPONENT(CashAccountAdapter)

// ---------------------------------------------------------------- The popup

class CashAccountMenu : public CVPopupStandard {
 public:
  void Init() override {
    CVPopupStandard::Init();
    Reload();
  }
  void SetParameters() override {
    CVPopupStandard::SetParameters();
    ListenToFooter();
  }
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    ListenToFooter();
  }

  void Reload() {
    // Comes first, so that a reply for the former filters can't be merged into the emptied list. A
    // pending request for flights goes with it, since it shares this lifetime.
    _request.Clear();
    _entries->Clear();
    EntriesScrollView->ScrollToBeginning();
    // Both stay hidden until a reply or an error tells which of them applies.
    _noEntries->SetActive(false);
    _moreEntries->SetActive(false);
    // The filters are read anew for each page. Pages of different filters still don't mix, because
    // each change of a filter calls Reload.
    _pages.Begin(
        _request, [this](int page) { return Api::FinanceCalls::Statement(_periodFilter, _shouldGroupFlight, page); },
        [this](const StatementPeriode& reply) { CashAccountGot(reply); },
        [this](const std::exception_ptr&) { ExplainEmptyList("Finance/Statement/NotLoaded"); });
  }
  void LoadNextPage() { _pages.LoadNext(); }

  // Here and not in its row, which may show another line by the time that the reply comes.
  void RequestFlightFromAccounting(std::int64_t statementId) {
    // No flight gives a message, a single one opens its details directly, and several open the
    // chooser.
    Api::FlightCalls::FlightsFromAccounting(statementId) |
        SubscribeWithDefaultErrorAndRetryPopup(_request, [this](const FlightFromAccounting& reply) {
          if (reply.flightList.empty()) return HomePopupManager::Tell("", Translation("Finance/Statement/FlightGone"));
          if (reply.flightList.size() == 1) return GoToDetailFlightPopup(reply.flightList[0]);
          OpenAircraftSelectionPopup(reply.flightList);
        });
  }

  FIELDS(CashAccountMenu, CVPopupStandard, (EntriesScrollView, "list"), _entries, _noEntries, _moreEntries,
         _choosePlaneConfirmationPopup)
  OPERATIONS(CashAccountMenu, Reload, LoadNextPage)

 private:
  void Clean() override {
    CVPopupStandard::Clean();
    // The listeners and the pending requests hold `this`, so both end here. SetParameters or
    // StartAfterReset subscribes again.
    _footerListeners.Clear();
    _request.Clear();
  }

  void ListenToFooter() {
    // SetParameters and StartAfterReset both lead here; without this, one change in the footer
    // would reload the list twice.
    _footerListeners.Clear();
    FooterSelectCashAccountPeriodButton::OnCashAccountPeriodChanged().Add(
        _footerListeners, [this](int filterType) { OnPeriodChanged(filterType); });
    FooterSwitchGroupFlightCashAccountButton::OnGroupFlightChanged().Add(
        _footerListeners, [this](bool state) { GroupFlightChanged(state); });
  }
  void OnPeriodChanged(int filterType) {
    constexpr const char* periods[] = {"today", "yesterday", "all"};
    // 1 selects "yesterday"; a number outside the list keeps the period as it was, and the list is
    // still reloaded.
    if (filterType >= 0 && filterType < std::ssize(periods)) _periodFilter = periods[filterType];
    Reload();
  }
  void GroupFlightChanged(bool state) {
    _shouldGroupFlight = state ? "true" : "false";
    Reload();
  }

  void CashAccountGot(const StatementPeriode& reply) {
    Single<ResourcesContainer>().ActualizeResources();  // what the latest lines brought
    std::vector<Ptr<StatementLine>> lines;
    for (const Statement& statement : reply.statements)
      lines.push_back(Make<StatementLine>(statement, reply.categories));
    // Must precede ExplainEmptyList, which goes by the number of rows.
    _entries->Merge(std::move(lines));
    _moreEntries->SetActive(_pages.HasNext());
    ExplainEmptyList("Finance/Statement/Empty");
  }
  // The text shows only while the list is empty, so a later page that fails to load leaves the
  // rows in view without a message.
  void ExplainEmptyList(std::string_view key) {
    _noEntries->SetActive(_entries->Count() == 0);
    SetTextOf(*_noEntries, Translation(key));
  }

  static void GoToDetailFlightPopup(const ComplexFlightDetail& flight) {
    PopupOpener::HashOpenFlightDetails({{"flightDetails", flight}});
  }
  void OpenAircraftSelectionPopup(const std::vector<ComplexFlightDetail>& flightList) {
    FlightDetailsChoosePlaneConfirmationPopup& chooser = *_choosePlaneConfirmationPopup;
    chooser.Init(flightList);
    // The list is captured as a copy, because the reply may be gone by the time the player
    // confirms. The index is read only then, so it is that of the last item chosen.
    chooser.Ask("", [&chooser, flightList] { GoToDetailFlightPopup(flightList.at(chooser.FlightIndex())); });
    chooser.UpdatePopupButtonLabelsWithKeys("Finance/Statement/ShowFlight", "BaseTranslation/Back");
  }

  Ref<RecyclerView> EntriesScrollView;
  Ref<CashAccountAdapter> _entries;
  Ref<Engine::Object> _noEntries;
  Ref<Engine::Object> _moreEntries;
  Ref<FlightDetailsChoosePlaneConfirmationPopup> _choosePlaneConfirmationPopup;
  // This and the next go to the server as text, just as they stand.
  std::string _periodFilter = "today";
  std::string _shouldGroupFlight = "true";
  ServerPages _pages;
  Engine::Lifetime _request;
  // Kept apart from _request, which Reload clears while the footer must still be heard.
  Engine::Lifetime _footerListeners;
};
COMPONENT(CashAccountMenu)

void CashAccountEntry::OnGoToFlightDetailButtonClicked() {
  // Only the id is handed over, and the menu takes care of the reply.
  Object()->RequireUpward<CashAccountMenu>().RequestFlightFromAccounting(_statementId);
}

}  // namespace
}  // namespace Finance::CashAccount
