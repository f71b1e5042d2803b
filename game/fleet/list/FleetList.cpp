// The player's aircraft, owned or leased, as cards or as a table. The server filters, sorts and cuts them into pages.
#include "engine/ui/InputField.h"
#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/company/ServerPicture.h"
#include "game/fleet/condition/AircraftUtils.h"
#include "game/fleet/condition/ConditionGauge.h"
#include "game/fleet/condition/ShownAircraft.h"
#include "game/foundation/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ListEntries.h"
#include "game/ui/filters/AircraftFilters.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterInput.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/DUVContainer.h"

namespace {

using APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;
using FleetAircraft = Ptr<SimpleAircraftProfile>;

// Leases count from midnight.
TimeSpan LeaseLeft(const SimpleAircraftProfile& aircraft, const DateTime& now) {
  // The hours of today aren't taken off. With an end on the 10th at 06:00 and now the 7th at
  // 15:00, 3 days and 6 hours are left.
  return aircraft.RentEndDate() - now.Date();
}

// What one tap makes the lease, in days from today. None when it renews itself, or would be longer than its model's.
std::optional<int> QuickExtensionOf(const SimpleAircraftProfile& aircraft, const DateTime& now) {
  constexpr int QuickExtensionDays = 14;
  const auto model = aircraft.Model();
  // With 5 days left this makes 19, which a model that allows 30 accepts. With 20 left it makes
  // 34, and there is no quick extension. The result is the whole new length, not the days added.
  const int days = LeaseLeft(aircraft, now).Days() + QuickExtensionDays;
  // Without its model the longest lease isn't known, so none is offered.
  return !aircraft.InfiniteRent() && model && days <= model->MaxDurationRental() ? std::optional(days) : std::nullopt;
}

std::string WriteLeaseLeft(const TimeSpan& left) {
  const std::string hours = WriteNumber(left.Hours()) + Translation("Duration/Hour/Short");
  // Only the two largest units are written: 1 day, 3 hours and 20 minutes loses its minutes, while
  // 3 hours and 20 minutes is written without days.
  if (left.Days() >= 1) return Format("{0}{1} {2}", left.Days(), Translation("Duration/Day/Short"), hours);
  return Format("{0} {1}{2}", hours, left.Minutes(), Translation("Duration/Minute/Short"));
}
std::string WriteCargo(int tonnes) { return WriteNumber(tonnes) + Translation("BaseTranslation/Seats/PayloadUnit"); }

// Tells which link is missing between an aircraft and its airport. The aircraft itself must be
// there, which is why the first line is fixed: ReportIfIncomplete deals with a null one before it
// comes here.
void ReportIncompleteAircraft(const SimpleAircraftProfile& aircraft) {
  const auto truth = [](bool value) { return value ? "True" : "False"; };
  const auto hub = aircraft.Hub();
  std::vector<std::string> lines{"Profile is null: False",
                                 Format("_profile.Model is null: {0}", truth(!aircraft.Model())),
                                 Format("_profile.Hub is null: {0}", truth(!hub))};
  // Without a hub, the wanted id and the number of known hubs help to tell one unknown hub from
  // world data that has none at all.
  if (hub) {
    lines.push_back(Format("_profile.Hub.Airport is null: {0}", truth(!hub->Airport())));
  } else {
    lines.push_back(Format("_profile.HubId {0}", aircraft.h_id));
    lines.push_back(Format("DUV contains {0} hubs", Single<DUVContainer>().Hubs().Value().size()));
    lines.push_back(Format("DUV contain hub with id {0} : False", aircraft.h_id));
    lines.push_back(Format("profile : (id : {0}), (mid : {1}), (n : {2})", aircraft.id, aircraft.al_id, aircraft.n));
  }
  Doors::ReportException(AircraftListEntryException(Join(lines, "\n")));
}

// ---------------------------------------------------------------- One aircraft

// What a row needs of its list.
class IFleetRows {
 public:
  virtual ~IFleetRows() = default;
  // Asked whenever a row is bound, to work out what is left of its lease.
  virtual DateTime EstimatedGameTime() const = 0;
  virtual void OpenDetail(int aircraftId) = 0;
  // Takes the shared record, not an id, because the reply's new end date is written into it.
  virtual void ExtendLease(const FleetAircraft& aircraft) = 0;
};

// The other side of a card: what the aircraft can do.
class AircraftCardBack : public Component {
  Ref<Engine::Label> _economy, _business, _first, _cargo, _reach, _speed;
  FIELDS(AircraftCardBack, Component, _economy, _business, _first, _cargo, _reach, _speed)

 public:
  void Show(const SimpleAircraftProfile& aircraft) {
    _economy->SetText(WriteNumber(aircraft.se));
    _business->SetText(WriteNumber(aircraft.sb));
    _first->SetText(WriteNumber(aircraft.sf));
    _cargo->SetText(WriteCargo(aircraft.sp));
    const auto model = aircraft.Model();
    // An empty text, so that a reused row doesn't keep the figures of its last aircraft.
    _reach->SetText(model ? DomainFormatter::FormatDistance(model->Range()) : "");
    _speed->SetText(model ? DomainFormatter::FormatSpeed(model->Speed()) : "");
    // The new id is stored in either case. The card turns back to its front only if the aircraft
    // has changed while the back was showing. A row that is bound again for the same aircraft, as
    // after a lease extension, stays turned.
    if (std::exchange(_aircraftId, aircraft.id) != aircraft.id && Object()->Active()) {
      Object()->RequireUpward<DetailedListEntry>().DisplayMain();  // the row had another aircraft
    }
  }

 private:
  int _aircraftId = 0;
};
COMPONENT(AircraftCardBack)

// What the world data doesn't have of an aircraft is left out.
class AircraftsListEntry : public RidiridoRV::ViewHolder {
  static constexpr int MAX_NAME_LENGTH = 20;

  ListDisplayMode _displayMode = ListDisplayMode::Horizontal;
  Ref<Engine::Label> _name, _category, _hubCode, _seats, _cargo, _benefits, _range, _leaseLeft;
  Ref<Engine::RawImage> _hubFlag;
  Ref<Engine::RawImage> _livery;  // may be missing
  Ref<ConditionGauge> _wear;
  Ref<UIGauge> _utilization;
  Ref<Engine::Object> _owned, _leased;
  Ref<UIElementToggler> _quickExtend;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  Ref<AircraftCardBack> _back;  // may be missing
  FIELDS(AircraftsListEntry, ViewHolder, _displayMode, (_name, "nameLabel"), _category, _hubCode, _seats, _cargo,
         _benefits, _range, _leaseLeft, _hubFlag, _livery, _wear, _utilization, _owned, _leased, _quickExtend,
         _subsidiaryDisplays, _back)
  OPERATIONS(AircraftsListEntry, OpenAircraftDetail, QuickExtendRent)

  IFleetRows& List() const { return Object()->RequireUpward<IFleetRows>(); }
  // The row has no link to its list but finds it by going up the scene, so it works only below an
  // object with an IFleetRows. Both taps read _profile, which binding has set.
  void OpenAircraftDetail() { List().OpenDetail(_profile->id); }
  void QuickExtendRent() { List().ExtendLease(_profile); }

  // The time is taken at the moment of binding, so the lease shown stands still until the row is
  // bound again.
  void BindData(const AnyModel& data) override {
    SetAircraftProfileInfos(data.As<SimpleAircraftProfile>(), List().EstimatedGameTime());
  }

  void SetAircraftProfileInfos(const FleetAircraft& profile, const DateTime& serverDateTime) {
    _profile = profile;
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, SubsidiaryDisplay::FrozenStatus::Normal);  // of its last aircraft
    ShowModel();
    ShowCabin();
    _wear->ShowWear(_profile->Wear(), "0.00");
    AircraftUtils::UpdateUtilizationInformation(*_utilization, static_cast<float>(_profile->Utilization()));
    _benefits->SetText(CVTools::AddCurrencyAndFormat(static_cast<double>(_profile->Benefits()),
                                                     ":dollars:", {.minifyMds = true, .minifyMls = true}));
    _owned->SetActive(!_profile->IsRental());
    _leased->SetActive(_profile->IsRental());
    // The lease texts are filled only for a leased aircraft; for the others their parent object
    // has just been switched off.
    if (_profile->IsRental()) SetRental(serverDateTime);
    // Must come before ShowLivery, whose error message reads the hub code from its label.
    ShowHub();
    if (_livery) ShowLivery();
    if (_back) _back->Show(*_profile);
  }

  void ShowModel() const {
    const auto cut = [](const std::string& text) {
      return ModelUtils::ShortenAircraftNameIfNeeded(text, MAX_NAME_LENGTH);
    };
    const auto model = _profile->Model();
    // The table gives the model and the name a line each and shortens them separately, so each has
    // its own limit of 20. The cards join them first and shorten the result, so both share one
    // limit. Without a model only the aircraft's own name is left.
    _name->SetText(!model ? cut(_profile->n)
                   : _displayMode == ListDisplayMode::Vertical
                       ? ModelUtils::ModelAndName(cut(model->n), cut(_profile->n), "\n")
                       : cut(ModelUtils::ModelAndName(model->n, _profile->n)));
    _category->SetText(model ? WriteNumber(model->Category()) : "");
    _range->SetText(model ? DomainFormatter::FormatDistance(model->Range()) : "");
  }

  // Each stands beside its symbol.
  void ShowCabin() const {
    const SimpleAircraftProfile& cabin = *_profile;
    // 120 economy, 12 business and 0 first make 132 and are shown. An aircraft with no seats hides
    // the parent object, and the symbol goes with the number.
    const int seats = cabin.se + cabin.sb + cabin.sf;
    _seats->Object()->Parent()->SetActive(seats > 0);
    _seats->SetText(DomainFormatter::FormatSeats(cabin.se, cabin.sb, cabin.sf));
    _cargo->Object()->Parent()->SetActive(cabin.sp > 0);
    _cargo->SetText(WriteCargo(cabin.sp));
  }

  void SetRental(const DateTime& now) const {
    _leaseLeft->SetText(_profile->InfiniteRent()
                            ? Translation("Popup/PopupListeAvions/Entry/Rent/InfiniteRemainingTime")
                            : WriteLeaseLeft(LeaseLeft(*_profile, now)));
    // The same rule that ExtendLease applies again when the button is tapped.
    _quickExtend->Enable(QuickExtensionOf(*_profile, now).has_value());
  }

  void ShowHub() {
    // Either link may be missing. The code is then empty and the flag is taken away, rather than
    // left over from the last aircraft.
    const auto hub = _profile->Hub();
    const auto airport = hub ? hub->Airport() : nullptr;
    _hubCode->SetText(airport ? airport->i : "");
    ChangePicture(*_hubFlag, _flagPath, airport ? FlagPathOf(*airport) : "");
    // Without a hub, the Normal status given at the start of binding stays.
    if (hub) SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hub->Status());
  }

  // Called only where the layout has a livery. An aircraft without a skin loses the old picture
  // and is logged, again at each binding.
  void ShowLivery() {
    const auto skin = _profile->Skin();
    ChangePicture(*_livery, _liveryPath, skin ? skin->picturePath.GetDefaultResolution() : "");
    if (skin) return;
    Logs::Error.Error().Write(Format("AIRCRAFT SKIN NOT EXISTING !!! id: {0} | name: {1} | hub: {2}", _profile->id,
                                     _profile->n, _hubCode->Text()));
  }

  // The picture of the row's last aircraft doesn't stay until the new one has come.
  static void ChangePicture(Engine::RawImage& picture, std::string& shown, const std::string& path) {
    // The path is stored whether or not it has changed. The same path again leaves the picture
    // alone, which spares a flicker and a second load when a row is bound anew. An empty path goes
    // on each time, so that the picture is cleared.
    if (std::exchange(shown, path) == path && !path.empty()) return;
    picture.SetTexture(nullptr);
    ShowServerPicture(path, picture);
  }

  // Shared with the adapter's list. When ExtendLease changes the end date in it, binding the row
  // again is enough to show it.
  FleetAircraft _profile;
  // The path last asked for, which ChangePicture compares with the next one.
  std::string _flagPath;
  std::string _liveryPath;
};
COMPONENT(AircraftsListEntry)

class FleetAdapter : public RidiridoRV::SingleViewTypeAdapter<FleetAircraft> {
 public:
  Engine::ScrollView& View() const { return Object()->Require<Engine::ScrollView>(); }
  // Read from the bar of whichever axis the view scrolls along, so ScrollChanged can use one
  // threshold for the cards and the table.
  float ScrolledShare() const {
    const bool lies = View().Scrolls(Engine::Axis::Horizontal);
    return View().Bar(lies ? Engine::Axis::Horizontal : Engine::Axis::Vertical)->Value();
  }
  void BackToStart() const { RecyclerView()->ScrollToBeginning(); }

  // Searches from the front, and relies on ShowPage never adding a null aircraft. A position holds
  // only until the rows change, so the replies look it up anew instead of keeping one.
  std::optional<int> PositionOf(int aircraftId) const {
    for (int position = 0; position < Count(); ++position) {
      if (ItemAt(position)->id == aircraftId) return position;
    }
    return std::nullopt;
  }

  FIELDS(FleetAdapter, SingleViewTypeAdapter<FleetAircraft>)
};
COMPONENT(FleetAdapter)

class NoPlanePopup : public Component {
 public:
  // One of the two buttons is on at a time, matching the tab the player is in.
  void SetValues(bool isBought) const {
    _desc->SetText(
        Translation(isBought ? "Popup/PopupListeAvions/NoPlanes/Desc" : "Popup/PopupListeAvions/NoPlanesRental/Desc"));
    _goToPurchaseButton->SetActive(isBought);
    _goToRentButton->SetActive(!isBought);
  }

 private:
  Ref<Engine::Label> _desc;
  Ref<Engine::Object> _goToPurchaseButton, _goToRentButton;
  FIELDS(NoPlanePopup, Component, _desc, _goToPurchaseButton, _goToRentButton)
  OPERATIONS(NoPlanePopup, OpenAircraftRentalPopup)

  void OpenAircraftRentalPopup() { PopupOpener::HashOpenAircraftPurchaseModelChoice({{"type", "rental"}}); }
};
COMPONENT(NoPlanePopup)

// ---------------------------------------------------------------- The list

class AircraftsListMenu : public CVPopupStandard, public IFleetRows {
  static constexpr int SearchFieldCharLimit = 30;
  // Both the size asked of the server and the divisor in CountWholePagesOnly. The two must stay
  // the same, or the next page would be worked out wrongly.
  static constexpr int AircraftPerPage = 50;
  // Goes to the server in place of a hub's id, and is what SelectHub makes of no hub.
  static constexpr int AllHubs = -1;
  static constexpr const char* PreferenceName = "AircraftsListMenu";

  Ref<FleetAdapter> _cards, _lines;
  Ref<Engine::Object> _verticalParent, _verticalLeaseRemainingTime, _verticalRange;
  Ref<NoPlanePopup> _noPlanePopup;
  Ref<Engine::Object> _wrongFiltersPopup;
  FIELDS(AircraftsListMenu, CVPopupStandard, _cards, _lines, _verticalParent, _verticalLeaseRemainingTime,
         _verticalRange, _noPlanePopup, _wrongFiltersPopup)
  OPERATIONS(AircraftsListMenu, ResetFilters, ResetGridAndRequestNew)

  static AircraftCurrentDetailsScriptable& Shown() { return Single<AircraftCurrentDetailsScriptable>(); }
  // Follows _layout, so only the adapter on show is read or filled. Change _layout through
  // SelectLayout alone, which empties the old adapter first.
  FleetAdapter& Rows() const { return _layout == ListDisplayMode::Horizontal ? *_cards : *_lines; }

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    // Only marks the shared details. The list acts on the mark in
    // ManageModificationsDuringDetails, when it comes back.
    Doors::MarkAircraftReconfigured.Open(Lifetime(), [] { Shown().MarkIsReconfigured(); });
    _filter.OnFilterChanged().Add(Lifetime(), [this] { ResetGridAndRequestNew(); });
    // Both views report here, but ScrollChanged looks only at the adapter on show.
    for (const auto& list : {_cards, _lines}) list->View().Changed().Add(Lifetime(), [this] { ScrollChanged(); });
  }

  void Init() override {
    CVPopupStandard::Init();
    Shown().SetCurrentAircraftDetailId(std::nullopt);  // a sale closes the last list without coming back to it
    ListenToFooter();
    // The filters and the layout are settled before the request at the end, which reads the
    // filters and fills the adapter of that layout.
    ForgetFilters();
    SelectLayout(IsTourOfCards() ? ListDisplayMode::Horizontal
                                 : SettingsPlayerPrefs::GetPopupDisplayPreference(PreferenceName));
    // The layout came from the tour or from the stored preference, not from a tap, so the button
    // has to be told.
    if (auto* display = Footer::Find<FooterSwitchDisplayButton>()) {
      display->ForceState(_layout == ListDisplayMode::Vertical);
    }
    LimitSearch();
    ResetGridAndRequestNew();
  }

  void StartAfterReset() override {
    // Clean has dropped these listeners. The rows were kept, and only what happened in the details
    // is brought up to date, without a full reload.
    ListenToFooter();
    CVPopupStandard::StartAfterReset();
    LimitSearch();
    ManageModificationsDuringDetails();
  }

  void Clean() override {
    CVPopupStandard::Clean();
    // The page requests aren't touched here; they end with OnClose, with a reset or with a change
    // of layout.
    _footerListeners.Clear();
    _filter.Clean();
  }

  void OnClose() override {
    CVPopupStandard::OnClose();
    _requests.Clear();
  }

  // ---------------------------------------------------------------- The footer

  void ListenToFooter() {
    // The footer's signals are static and outlive this popup's visits. Without clearing first,
    // Init followed by StartAfterReset would leave two listeners, and each tap would count twice.
    _footerListeners.Clear();
    FooterSwitchDisplayButton::OnDisplayChanged().Add(_footerListeners,
                                                      [this](bool toCards) { SwitchLayout(toCards); });
    FooterSwitchCatButton::OnCategorySwitched().Add(_footerListeners, [this](int tab) { SwitchOwnership(tab); });
    FooterSelectHubButton::OnHubChanged().Add(_footerListeners,
                                              [this](const Ptr<DUVContainer::Hub>& hub) { SelectHub(hub); });
    _filter.Init();
  }

  static void LimitSearch() {
    if (auto* search = Footer::Find<FooterSearchButton>()) search->Input().SetCharacterLimit(SearchFieldCharLimit);
  }

  void SwitchOwnership(int category) {
    // The first tab is for bought aircraft, any other for leased ones.
    _filter.OwnMode = category == 0 ? AircraftOwnMode::Buy : AircraftOwnMode::Rental;
    ResetGridAndRequestNew();
  }

  // The button also tells its old choice whenever the list comes back.
  void SelectHub(const Ptr<DUVContainer::Hub>& hub) {
    const int id = hub ? hub->id : AllHubs;
    // Set before the comparison below, because the request that may follow sends it along.
    _isFrozenHub = hub && hub->IsFrozen({.beingUnfrozenIncluded = true});
    // The same hub again changes nothing and keeps the rows. Going from hub 12 to all hubs changes
    // the id to -1 and starts the list over.
    if (std::exchange(_hubId, id) != id) ResetGridAndRequestNew();
  }

  void ForgetFilters() {
    // The hub is set directly, not through SelectHub, so that this doesn't start a request. Both
    // callers send one themselves when they are done.
    _hubId = AllHubs;
    _isFrozenHub = false;
    _filter.Reset();
    _filter.OwnMode = AircraftOwnMode::Buy;
    FooterSwitchCatButton::SelectButton(0);
  }

  void ResetFilters() {
    ForgetFilters();
    Footer::ResetFooterButtons();
    ResetGridAndRequestNew();
  }

  // The guide has a card turned.
  static bool IsTourOfCards() { return Doors::GuidedTourObjective() == "tuto_3.0_followTheGuide1_aircraftDetail"; }

  void SelectLayout(ListDisplayMode layout) {
    // _layout is still the old one here, so this empties the adapter that is about to be hidden.
    // After the next line it would empty the new one instead.
    Rows().Clear();
    _layout = layout;
    _cards->Object()->SetActive(layout == ListDisplayMode::Horizontal);
    _lines->Object()->SetActive(layout == ListDisplayMode::Vertical);
  }

  // The first page goes along; the others are asked for again.
  void SwitchLayout(bool toCards) {
    // Copied before SelectLayout clears the old adapter. Of 120 rows the first 50 are kept.
    std::vector<FleetAircraft> firstPage;
    for (int position = 0; position < std::min(Rows().Count(), AircraftPerPage); ++position) {
      firstPage.push_back(Rows().Items().At(static_cast<std::size_t>(position)));
    }
    SelectLayout(toCards ? ListDisplayMode::Horizontal : ListDisplayMode::Vertical);
    SettingsPlayerPrefs::SavePopupDisplayPreference(PreferenceName, _layout);
    // No reply has come since the last reset, so there is no page to carry over.
    if (!_pagination) return ResetGridAndRequestNew();
    // A page still on its way belongs to the old scroll position. If it were added behind the
    // first page, the rows between them would be missing.
    _requests.Clear();
    // The next request then asks for page 2.
    _pagination->current = 1;
    ShowPage(firstPage);
    // If fewer than 50 rows were carried over, as after a sale, this sets the current page to 0
    // while more pages remain, and page 1 is asked for again.
    CountWholePagesOnly();
  }

  // ---------------------------------------------------------------- Pages

  void ResetGridAndRequestNew() {
    // Pending replies go first, so that none of them lands in the new list. Without _pagination
    // the request starts from the beginning, and with no rows ShowPage knows that its page is the
    // first.
    _requests.Clear();
    _pagination.reset();
    Rows().Clear();
    AircraftListRequest();
  }

  void ScrollChanged() {
    constexpr float NearTheEnd = 0.8f;
    // Nothing is asked for before the first reply, after the last page, or while a page is on its
    // way or has just been added.
    if (!_pagination || _pagination->current >= _pagination->last || _aircraftRequested) return;
    // At 0.85 of the way the next page is fetched, but only while this popup is in the middle.
    if (Rows().ScrolledShare() > NearTheEnd && PopupPosition() == Position::Middle) AircraftListRequest();
  }

  void AircraftListRequest() {
    // Blocks ScrollChanged until the page has been shown or has failed. Scrolling near the end
    // would otherwise ask for the same page repeatedly.
    _aircraftRequested = true;
    // The filter has one key for two server parameters: it goes into the one that fits its kind,
    // and the other is left empty.
    const std::string key = _filter.GetTypeFilterRequestKey();
    const bool isType = _filter.IsAnAircraftTypeFilter();
    Api::DuvCalls::GetPaginatedAircraft(_pagination ? _pagination->current + 1 : 0, AircraftPerPage, _hubId,
                                        _filter.GetOwnFilterRequestKey(), isType ? key : "", isType ? "" : key,
                                        _filter.nameFilter, _isFrozenHub) |
        WithLoading() |
        SubscribeWithDefaultErrorAndRetryPopup(
            _requests,
            [this](const APIJSON::DUV_AIRCRAFT::AircraftsListResult& reply) {
              // Before the rows are added, since binding them reads the game time.
              TakeTimeOf(reply);
              _pagination = reply.pagination;
              // An incomplete aircraft is reported and still shown, with gaps. Only a null one is
              // left out, by ShowPage.
              for (const FleetAircraft& aircraft : reply.aircraftList) ReportIfIncomplete(aircraft);
              ShowPage(reply.aircraftList);
            },
            [this](const std::exception_ptr&) { OnPageFailed(); });
  }

  // The list may still be gliding, and would ask again and again.
  void OnPageFailed() {
    Rows().View().Stop();
    // Lowered only after the view has stopped; from here on ScrollChanged may ask for the page
    // once more.
    _aircraftRequested = false;
  }

  static void ReportIfIncomplete(const FleetAircraft& aircraft) {
    if (!aircraft) return Doors::ReportException(AircraftListEntryException("Profile is null: True"));
    // A missing hub ends the test before its airport is read.
    if (!aircraft->Model() || !aircraft->Hub() || !aircraft->Hub()->Airport()) ReportIncompleteAircraft(*aircraft);
  }

  void ShowPage(const std::vector<FleetAircraft>& page) {
    // Already set after a request, but not when SwitchLayout brings its own page.
    _aircraftRequested = true;
    // Must be read before the loop adds anything.
    const bool isFirst = Rows().Count() == 0;
    for (const FleetAircraft& aircraft : page) {
      // Pages can overlap, since CountWholePagesOnly has some of them fetched twice. Aircraft
      // already in the list are skipped by their id.
      if (aircraft && !Rows().PositionOf(aircraft->id)) Rows().Add(aircraft);
    }
    if (isFirst) Rows().BackToStart();
    UpdateSavedFooters();
    CheckFilters();
    // By then the scroll bar knows the new length.
    Engine::Timer(Frames(2)) | Subscribe(_requests, [this] { _aircraftRequested = false; });
  }

  // When an aircraft leaves, the server's pages move up: the one that lost a row is asked for again.
  void CountWholePagesOnly() {
    // With 150 rows from 3 of 5 pages, a sale leaves 149, and 149 / 50 gives 2. Page 3 is then
    // asked for again: 49 of its aircraft are known, and the one that moved up is added. Once the
    // last page is in, nothing more can follow and the count stays.
    if (_pagination && _pagination->current < _pagination->last)
      _pagination->current = Rows().Count() / AircraftPerPage;
  }

  void CheckFilters() const {
    const bool isEmpty = Rows().Count() == 0;
    // The hub doesn't count as a filter. An empty hub therefore gets the notice about having no
    // aircraft, not the one about wrong filters.
    const bool isFiltered = !_filter.nameFilter.empty() || _filter.typeFilter != 0;
    const bool isBought = _filter.OwnMode == AircraftOwnMode::Buy;
    _noPlanePopup->SetValues(isBought);
    _noPlanePopup->Object()->SetActive(isEmpty && !isFiltered);
    _wrongFiltersPopup->SetActive(isEmpty && isFiltered);
    _verticalParent->SetActive(_layout == ListDisplayMode::Vertical && !isEmpty);
    // The range and the remaining lease take turns in the table: bought aircraft show the first,
    // leased ones the second.
    _verticalRange->SetActive(isBought);
    _verticalLeaseRemainingTime->SetActive(!isBought);
  }

  // ---------------------------------------------------------------- Its rows

  void TakeTimeOf(const APIJSON::GLOBAL::BaseMessage& reply) {
    _serverDateTime = reply.GetInGameDateTime();
    // Taken together with the server's time. EstimatedGameTime adds the real time passed since, so
    // the two must belong to the same moment.
    _requestIrlDateTime = Game::Current().Clock().UtcNow();
  }
  DateTime EstimatedGameTime() const override {
    // If the last reply said 08:00 and came 90 real seconds ago, this gives 08:01:30.
    return _serverDateTime + (Game::Current().Clock().UtcNow() - _requestIrlDateTime);
  }

  // Of two taps only the first opens anything, so only it may name the aircraft.
  void OpenDetail(int aircraftId) override {
    if (CVPopupManager::IsCreating() || PopupPosition() != Position::Middle) return;
    Shown().SetCurrentAircraftDetailId(aircraftId);
    PopupOpener::HashOpenAircraftDetails({{"id", aircraftId}});
  }

  void ExtendLease(const FleetAircraft& aircraft) override {
    // Worked out again because the button was set when the row was bound, and a day may have
    // passed since.
    const std::optional<int> days = QuickExtensionOf(*aircraft, EstimatedGameTime());
    if (!days) return;
    // Sends the whole new length in days from today. The subscription isn't in _requests, so a
    // reset of the list doesn't drop the reply.
    Api::AircraftCalls::ExtendRent(WriteNumber(aircraft->id), *days, aircraft->n, true) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(),
                                               [this, aircraft](const APIJSON::AIRCRAFTS::ExtendRental& reply) {
                                                 TakeTimeOf(reply);
                                                 aircraft->red = reply.rentalEndDate;
                                                 // The rows may have changed in the meantime, so the
                                                 // aircraft is looked up by its id. If it is gone,
                                                 // there is nothing to redraw.
                                                 if (const auto position = Rows().PositionOf(aircraft->id))
                                                   Rows().NotifyItemChanged(*position);
                                               });
  }

  void ManageModificationsDuringDetails() {
    // A copy, because the next line changes the shared details while the old id and marks are
    // still needed.
    const AircraftCurrentDetailsScriptable shown = Shown();
    Shown().SetCurrentAircraftDetailId(std::nullopt);
    // With a search by name, a reconfigured aircraft has the whole list asked for again, not just
    // its own row.
    if (shown.MarkedReconfigured && !_filter.nameFilter.empty()) return ResetGridAndRequestNew();
    // Without an id no details were opened from this list, and no row needs changing.
    if (shown.Id) shown.MarkedDeleted ? DeleteAircraftWithId(*shown.Id) : UpdateAircraftWithId(*shown.Id);
    // A sale may have emptied the list. Before the first reply an empty list means nothing yet, so
    // no notice is shown.
    if (_pagination) CheckFilters();
  }

  void DeleteAircraftWithId(int id) {
    _aircraftRequested = false;
    const std::optional<int> position = Rows().PositionOf(id);
    if (!position) return;
    // The row goes at once, without asking the server. CountWholePagesOnly must follow the
    // removal, as it counts the rows that are left.
    Rows().RemoveAt(*position);
    Rows().BackToStart();
    CountWholePagesOnly();
  }

  void UpdateAircraftWithId(int id) {
    // No further page is asked for while the aircraft's new data is on its way.
    _aircraftRequested = true;
    Api::AircraftCalls::AircraftDetail(id) | RetryWithDefaultPopup() |
        Subscribe(
            _requests,
            [this, id](const APIJSON::AIRCRAFTS::AircraftId& reply) {
              _aircraftRequested = false;
              // Looked up when the reply comes, not when it was asked for. An aircraft that has
              // left the list isn't put back.
              if (const auto position = Rows().PositionOf(id)) {
                Rows().Set(*position, Make<SimpleAircraftProfile>(reply.profile));
              }
            },
            [this](const std::exception_ptr& error) {
              // Lowered on failure too, or the list would load no more pages.
              _aircraftRequested = false;
              Api::WebRequest::HandleDefaultError(error);
              CVPopupManager::CloseAllPopup();
            });
  }

  AircraftsListFilterHandler _filter;
  int _hubId = AllHubs;
  bool _isFrozenHub = false;
  ListDisplayMode _layout = ListDisplayMode::Horizontal;
  std::optional<APIJSON::GLOBAL::Pagination> _pagination;  // of the last page; none after a reset
  // True from a request until two frames after its page was added, and while one aircraft is being
  // refreshed.
  bool _aircraftRequested = false;
  DateTime _serverDateTime;      // in the game, at the last reply
  DateTime _requestIrlDateTime;  // real, at the same moment
  Engine::Lifetime _requests;    // for the rows that are there now
  // Emptied by Clean and filled again by ListenToFooter.
  Engine::Lifetime _footerListeners;
};
COMPONENT(AircraftsListMenu)

}  // namespace
