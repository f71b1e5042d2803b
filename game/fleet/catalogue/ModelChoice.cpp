// The older catalogue: the models to buy or to lease. Its parameters are "type", and perhaps "hub" and "route".
#include "game/fleet/catalogue/ModelChoice.h"
#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/home/AndroidExit.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DataContainer.h"

ENUM_NAMES(AircraftOwnMode, Buy, Rental)

namespace {

// One list of the popup, for one pair of own mode and display; SelectAircraftModeData looks for
// the matching pair. The member has the same name as its enum and hides it in here, hence the
// leading colons.
struct AircraftListModeData : ListData {
  ::AircraftOwnMode AircraftOwnMode = ::AircraftOwnMode::Buy;
  FIELDS(AircraftListModeData, ListData, (AircraftOwnMode, "ownMode"))
};

// Opening loads the routes and then the catalogue, which goes into the filter handler. The handler
// answers with the models that pass, and OnFilterChanged draws their first page; scrolling adds
// further ones. A change of display or a reset also goes through the filter, so OnFilterChanged is
// the one place where a list is begun.
class AircraftPurchaseModelChoice : public CVPopupStandard, public IAircraftModelChoice {
  using Models = AircraftPurchaseModelFilterHandler::List;
  using Haul = FooterSwitchAircraftHaulButton::FilterId;

  static constexpr const char* RentalFunnelLabel = "aircraft_lease";
  static constexpr const char* DisplayPreference = "AircraftPurchaseModelChoice";
  static constexpr int MaxObjectList = NumberedLists::PageSize;
  static constexpr int None = -1;

  HeaderMenuInfo HeaderMenuInfoBuy;
  HeaderMenuInfo HeaderMenuInfoRental;
  std::vector<AircraftListModeData> AircraftsListModeDatases;
  Ref<Engine::Object> _verticalHeader;
  Ref<Engine::Object> _noPlaneEditFilterObject;
  Ref<Engine::Object> _noPlaneForHubObject;
  Ref<Engine::Object> _noCargoIndicatorObject;
  Ref<Engine::Label> _noPlaneForHubLabel;

  FIELDS(AircraftPurchaseModelChoice, CVPopupStandard, (HeaderMenuInfoBuy, "headerMenuInfoBuy"),
         (HeaderMenuInfoRental, "headerMenuInfoRental"), (AircraftsListModeDatases, "lists"), _verticalHeader,
         _noPlaneEditFilterObject, _noPlaneForHubObject, _noCargoIndicatorObject, _noPlaneForHubLabel)

  std::size_t _currentList = 0;
  Property<AircraftOwnMode> _ownMode{AircraftOwnMode::Buy};
  AircraftPurchaseModelFilterHandler _filterHandler;
  Models _filteredModels;
  APIJSON::AIRCRAFTS::Data _discountData;
  // Keeps the notices for an empty result away until the catalogue has arrived.
  bool _hasCatalogue = false;
  int _pageIndex = 0;
  int _originHubId = None;
  // The category entry that follows from the hub. ShowNoPlaneFeedback compares the filter with it
  // to tell whether the hub is the reason for an empty list.
  int _initFilterCategory = 0;
  // Runs while a further page is being added. It has to be stopped before the list or the models
  // change, because it adds cards by index.
  RoutineHandle _loadingNextAircraft;
  LifetimeSlot _scrollListener;
  LifetimeSlot _routesListener;

  const ReadOnlyProperty<AircraftOwnMode>& OwnMode() const override { return _ownMode; }
  ListData& CurrentList() { return AircraftsListModeDatases.at(_currentList); }

  // ---------------------------------------------------------------- Opening

  void InitWithParams(const Parameters& hash) override {
    // Comes first, so that what an earlier opening left in the filter handler and the routes
    // listener can't answer this one.
    Clean();
    CVPopupStandard::InitWithParams(hash);
    const auto route = hash.GetOr<Ptr<APIJSON::DUV_LINE::Route>>("route", nullptr);
    SetOriginHub(hash.GetOr<Ptr<APIJSON::DUV_HUBS::Hub>>("hub", nullptr));
    // These two are static and outlive an opening, so None is written as well when there is no hub
    // or route.
    FooterSelectLineButton::SetReferenceHubID(_originHubId);
    FooterSelectLineButton::SetReferenceLineID(route ? route->id : None);

    // Whatever isn't "buy" counts as a lease.
    _ownMode.SetValue(hash.Get<std::string>("type") == "buy" ? AircraftOwnMode::Buy : AircraftOwnMode::Rental);
    HeaderInfo() = _ownMode.Value() == AircraftOwnMode::Rental ? HeaderMenuInfoRental : HeaderMenuInfoBuy;
    SetHeader();

    const int haul = FirstHaulEntry();
    // Has to precede SelectAircraftModeData, which applies the filter at its end.
    InitializeFilterHandler(route, haul);
    const ListDisplayMode display = SettingsPlayerPrefs::GetPopupDisplayPreference(DisplayPreference);
    SelectAircraftModeData(display);
    if (auto* button = Footer::Find<FooterSwitchDisplayButton>())
      button->ForceState(display == ListDisplayMode::Vertical);
    if (auto* button = Footer::Find<FooterSwitchAircraftHaulButton>()) button->SelectElementById(haul, true);
    // Added only after the buttons have been set. Otherwise the haul that FirstHaulEntry chose
    // could be stored as if the player had picked it.
    InitFooterListeners();
    LoadRoute();
  }

  void SetOriginHub(const Ptr<APIJSON::DUV_HUBS::Hub>& hub) {
    // A hub with id 0 counts as none. Past this line, an id other than None also means that `hub`
    // isn't null.
    _originHubId = hub && hub->id != 0 ? hub->id : None;
    const auto airport = _originHubId != None ? hub->Airport() : nullptr;
    const int category = airport ? airport->Category() : 0;
    // Category 1 gives entry 1, category 4 gives 7 and category 9 gives 17. Without an airport, or
    // outside 1 to 9, it is 0.
    _initFilterCategory = category >= 1 && category <= 9 ? 2 * category - 1 : 0;  // that one or less
    if (auto* button = Footer::Find<FooterSelectCategoryButton>()) button->SelectCategory(_initFilterCategory, true);
  }

  // Who is being taught to lease isn't shown freighters.
  int FirstHaulEntry() const {
    const int stored = SettingsPlayerPrefs::AircraftPurchaseHaulFilterIndex.Value();
    // A stored entry outside the known range is replaced by AvailableOnly.
    const int entry = stored >= Haul::ShortHaul && stored <= Haul::AvailableOnly ? stored : Haul::AvailableOnly;
    // Only a lease that would open on freighters goes on to the funnels; other cases keep their
    // entry.
    if (_ownMode.Value() != AircraftOwnMode::Rental || Haul::GetWebCategory(entry) != "cargo") return entry;
    for (const auto& funnel : Single<DataContainer>().FunnelList()) {
      if (funnel.label == RentalFunnelLabel) return Haul::ShortHaul;
    }
    return entry;
  }

  void InitializeFilterHandler(const Ptr<APIJSON::DUV_LINE::Route>& initRoute, int haulFilterIndex) {
    // Goes back together with the saved content: an emptied handler isn't a catalogue without a
    // match.
    _hasCatalogue = false;
    _filterHandler.nameFilter.clear();
    _filterHandler.InitLineData(initRoute, _originHubId);
    _filterHandler.savedContent.clear();
    _filterHandler.ownMode = _ownMode.Value();
    _filterHandler.SetHaulType(haulFilterIndex);
    _filterHandler.categoryFilter = _initFilterCategory;
    _filterHandler.typeFilter = 0;
  }

  void InitFooterListeners() {
    _filterHandler.OnFilterChanged().Add(Disposable(), [this](const Models& content) { OnFilterChanged(content); });
    _filterHandler.Init();
    FooterSwitchDisplayButton::OnDisplayChanged().Add(Disposable(),
                                                      [this](bool state) { OnDisplayModeChanged(state); });
    // Only remembers the choice for the next opening; it doesn't filter by itself.
    FooterSwitchAircraftHaulButton::OnAircraftHaulTypeChanged().Add(
        Disposable(), [](int entry) { SettingsPlayerPrefs::AircraftPurchaseHaulFilterIndex.SetValue(entry); });
  }

  // The footer comes back with the choices that the list shows already.
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    // Set again because it is static, and may have been changed since this popup opened.
    FooterSelectLineButton::SetReferenceHubID(_originHubId);
    InitFooterListeners();
  }

  void Clean() override {
    CVPopupStandard::Clean();
    _filterHandler.Clean();
    _routesListener.Clear();
  }

  // ---------------------------------------------------------------- The routes, then the catalogue

  void LoadRoute() {
    auto* lineButton = Footer::Find<FooterSelectLineButton>();
    // Without a line button there are no routes to wait for, and the catalogue is loaded at once.
    if (!lineButton) return LoadAicraftList();
    // Listens before the load is started, so that an answer which comes at once isn't missed.
    _routesListener.Set(FooterSelectLineButton::OnLoadLineFinished().Add(
        [this](const ALL_ROUTES::AllRoutesResult& result) { OnLoadRouteFinished(result.status); }));
    lineButton->LoadRoutes();
  }

  void OnLoadRouteFinished(int status) {
    // One answer is enough: a later load of routes must not fetch the catalogue again.
    _routesListener.Clear();
    // Stands before the branch, so that the back button works after a failure too.
    AndroidExit::SetBackButtonDisabled(false);
    if (status != FooterSelectLineButton::FailedStatus) return LoadAicraftList();
    // The lambda captures nothing on purpose of lifetime: captures live in the lambda object, not
    // in the coroutine, and could be gone once it has been suspended.
    Start([]() -> Routine {
      co_await Until(&CVPopupManager::PopupIsClosable);  // it may still be sliding in
      CVPopupManager::ClosePopup();
    });
  }

  void LoadAicraftList() {
    Api::AircraftCalls::BuyList(std::string(Haul::AllHauls)) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::AIRCRAFTS::AircraftBuyList& reply) {
          // The flag and the discounts are set before the filter is applied, because
          // OnFilterChanged reads the one and hands the other to each card.
          _hasCatalogue = true;
          _discountData = reply.data;
          _filterHandler.SetContent(reply.aircrafts);
          _filterHandler.ApplyFilter();
        });
  }

  // ---------------------------------------------------------------- Cards or lines

  void OnDisplayModeChanged(bool horizontal) {
    const auto display = horizontal ? ListDisplayMode::Horizontal : ListDisplayMode::Vertical;
    SelectAircraftModeData(display);
    SettingsPlayerPrefs::SavePopupDisplayPreference(DisplayPreference, display);
  }

  void SelectAircraftModeData(ListDisplayMode display) {
    // Stopped before _currentList changes, or the rest of a page would land in the other grid.
    _loadingNextAircraft.Stop();
    _scrollListener.Clear();
    _filteredModels.clear();
    _verticalHeader->SetActive(display == ListDisplayMode::Vertical);
    // Empties and hides each grid, so no cards of the former mode or display remain. Without a
    // matching pair, _currentList keeps its value.
    for (std::size_t i = 0; i < AircraftsListModeDatases.size(); ++i) {
      AircraftListModeData& list = AircraftsListModeDatases[i];
      if (list.AircraftOwnMode == _ownMode.Value() && list.ListDisplayMode == display) _currentList = i;
      list.Grid.Clear();
      list.Grid.SetActive(false);
    }
    CurrentList().Grid.SetActive(true);
    CurrentList().Grid.SetCustomSorting(&NumberedLists::ComesBefore);
    _scrollListener.Set(CurrentList().Grid.ScrollView().Changed().Add([this] { ScrollChanged(); }));
    // The models were emptied above; the filter's answer brings them back and draws them in the
    // new grid.
    _filterHandler.ApplyFilter();
  }

  // Also for the same models: another route gives them other times.
  void OnFilterChanged(const Models& content) {
    // A page still loading would go on with indices that were meant for the former models.
    _loadingNextAircraft.Stop();
    _pageIndex = 0;
    _filteredModels = content;
    CurrentList().Grid.Clear();
    // In a lease, the first model of this page that can be rented gets the marker and the others
    // lose theirs. Of three models where the second and third can be rented, only index 1 is
    // marked.
    bool needsFunnelMarker = _ownMode.Value() == AircraftOwnMode::Rental;
    for (int i = 0; i < EndOfPage(); ++i) {
      const bool isMarked = needsFunnelMarker && content[static_cast<std::size_t>(i)]->aircraft.isAlsoAvailableForRent;
      AddCard(i).SetFunnelActive(isMarked);
      needsFunnelMarker &= !isMarked;
    }
    ShowNoPlaneFeedback(_hasCatalogue && content.empty());
    // Halts a scroll that is still rolling before the list goes back to its start.
    CurrentList().Grid.ScrollView().Stop();
    CurrentList().Grid.ResetPosition();
    CurrentList().Grid.Sort();
    UpdateSavedFooters();
  }

  // The index after the last card of the current page, cut off at the end of the models. If a page
  // held 20 and there were 50 models, it would be 40 for page 1 and 50 for page 2.
  int EndOfPage() const { return std::min(static_cast<int>(_filteredModels.size()), (_pageIndex + 1) * MaxObjectList); }

  AircraftPurchaseEntry& AddCard(int index) {
    const int reference = FooterSelectLineButton::ReferenceHubID();
    auto& card = NumberedLists::Add<AircraftPurchaseEntry>(CurrentList().Grid, *CurrentList().ItemPrefab, index);
    // The footer's reference hub goes first; without one, the hub selected in the filter is used.
    card.SetAircraftInfos(_filteredModels[static_cast<std::size_t>(index)]->aircraft, _filterHandler.Distance,
                          reference != None ? reference : _filterHandler.SelectedHubId, _ownMode.Value(),
                          _discountData);
    card.EndLoading();
    return card;
  }

  void ScrollChanged() {
    // One page at a time: scroll events that come during a load don't raise the index again.
    if (_loadingNextAircraft.Running()) return;
    if (!NumberedLists::WantsPageAfter(_pageIndex, _filteredModels.size(), CurrentList().Grid.ScrollView())) return;
    // Raised before the routine starts, which takes both ends of its range from it.
    ++_pageIndex;
    _loadingNextAircraft = Start(LoadNextAircrafts());
  }

  Routine LoadNextAircrafts() {
    for (int i = _pageIndex * MaxObjectList; i < EndOfPage(); ++i) {
      // The marker belongs to the first page only, so here it is removed from each card.
      AddCard(i).SetFunnelActive(false);
      // Gives up a frame after each odd index, so a page is built at two cards a frame and doesn't
      // hold up the scroll.
      if (i % 2 == 1) co_await Frames(1);
    }
    CurrentList().Grid.Sort();
    // Still counts as running for two more frames, so that scroll events caused by the new cards
    // don't call for the next page at once.
    co_await Frames(2);
  }

  // ---------------------------------------------------------------- No result

  void ShowNoPlaneFeedback(bool show) {
    const std::string haul = _filterHandler.GetAircraftWebCategory();
    // Freighters are being asked for and the airline has no cargo. That notice replaces the advice
    // to change the filters, so the two never show together.
    const bool lacksCargo = haul == "cargo" && !Single<AirlineInfo>().HasCargo();
    // The hub is named as the reason only while the category is still the one it set. Once the
    // player has chosen another, just the general notice remains.
    const bool isDueToHub = _originHubId != None && _filterHandler.categoryFilter == _initFilterCategory;
    _noCargoIndicatorObject->SetActive(show && lacksCargo);
    _noPlaneEditFilterObject->SetActive(show && !lacksCargo);
    _noPlaneForHubObject->SetActive(show && !lacksCargo && isDueToHub);
    _noPlaneForHubLabel->SetText(ReplaceAll(Translation("Popup/PopupAircraftPurchaseModelChoice/NoPlaneForHub"),
                                            "#CATEGORY", GetAircraftCatTranslation(haul)));
  }

  static std::string GetAircraftCatTranslation(std::string_view cat) {
    if (cat == "cargo") return Translation("BaseTranslation/Cargo");
    if (cat == "long") return Translation("BaseTranslation/LongHaul");
    // Anything but the three names tested here reads as short haul.
    return Translation(cat == "middle" ? "BaseTranslation/MediumHaul" : "BaseTranslation/ShortHaul");
  }

  void ResetFilters() {
    _filterHandler.Reset();
    // Set again after the reset, since buying or leasing belongs to the popup and isn't one of the
    // filters to be cleared.
    _filterHandler.ownMode = _ownMode.Value();
    _filterHandler.ApplyFilter();
    Footer::ResetFooterButtons();
  }

  OPERATIONS(AircraftPurchaseModelChoice, ResetFilters)
};
COMPONENT(AircraftPurchaseModelChoice)

}  // namespace
