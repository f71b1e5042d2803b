// Today's flights of the whole fleet, an aircraft a line, under the hours of the day.
#include <array>
#include <cmath>

#include "game/api/ConsumeCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/popups/CVPopupStandard.h"

namespace {

// The block of one flight. The popup copies it from a template, then colours, places and sizes it
// through these methods.
class DailyPlanningFlight : public Component {
 public:
  Engine::Rect& ItemWidget() const { return Engine::Rect::Of(*this); }
  void SetName(std::string_view flightName) { _lineLabel->SetText(flightName); }
  void SetBackgroundColor(std::string_view hexColor) {
    constexpr float Opacity = 0.7f;
    const Color color = CVTools::HexToColor(hexColor);
    // The colour's own alpha is scaled, not replaced: 0.5 becomes 0.35.
    _backgroundSprite->SetColor(color.WithAlpha(color.a * Opacity));
  }

  FIELDS(DailyPlanningFlight, Component, _lineLabel, _backgroundSprite)

 private:
  Ref<Engine::Label> _lineLabel;
  Ref<Engine::Image> _backgroundSprite;
};
COMPONENT(DailyPlanningFlight)

class DailyFlightAircraft : public Component {
 public:
  static constexpr int AircraftNameMaxChar = 12;

  // The limit applies to the aircraft's own name; the model's name stands unshortened on the
  // second line.
  void Init(const APIJSON::PLANNING::Aircrafts& aircraft) {
    _aircraftName->SetText(ModelUtils::ShortenAircraftNameIfNeeded(aircraft.name, AircraftNameMaxChar) + "\n" +
                           aircraft.model.name);
  }

  FIELDS(DailyFlightAircraft, Component, _aircraftName)

 private:
  Ref<Engine::Label> _aircraftName;
};
COMPONENT(DailyFlightAircraft)

// The row of hours, the marker's parent and each line have their pivots above each other, so an hour's place is the
// same in all of them, also in a line that isn't laid out yet.
class DailyFlightsPopup : public CVPopupStandard {
  using Flight = APIJSON::PLANNING::Planning;
  using Page = APIJSON::PLANNING::PlanningTypePage;

  // Has to agree with the real width of the hour cells: QuarterOffset reckons with it, while the
  // places of the cells are read from the layout.
  static constexpr float CellWidth = 62;
  static constexpr float SpaceBetweenHourCells = 3;
  static constexpr float FlightXOffset = -2;
  static constexpr float FlightYOffset = 5.5f;
  static constexpr int SecondsAnHour = 3600;
  static constexpr double MinimumFlightDuration = 2 * SecondsAnHour;  // for a name; the template is that long
  static constexpr float NearTheEnd = 0.9f;
  // The footer's filter number is the index into this, so the order matters; the entry itself goes
  // into the request.
  static constexpr std::array Types{"all", "cc", "mc", "lc", "cg"};

 public:
  void Init() override {
    CVPopupStandard::Init();
    _scrolling.Set(_listData.Grid.ScrollView().Changed().Add([this] { ScrollChanged(); }));
    // The cells need their places before InitHourIndicatorPanel reads one of them.
    _hoursGrid->RebuildLayout();
    InitHourIndicatorPanel();
    ListenToFooter();
    ChangeFlightsType(0);
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    ListenToFooter();
    // Still 0 when no page of the current type has come, so the first one is asked for again.
    // Otherwise the lines that are there stay.
    if (_currentPage == 0) RequestDailyFlights();
  }

  FIELDS(DailyFlightsPopup, CVPopupStandard, _listData, _flightTemplate, _hoursGrid, _currentHourLabel,
         _hourIndicatorPanel, _noAircraft)

 private:
  Engine::ScrollBar& Bar() const { return *_listData.Grid.ScrollView().Bar(Engine::Axis::Vertical); }
  Engine::Rect& HourCell(int hour) const { return Engine::Rect::Of(*_hoursGrid->Object()->Children().at(hour)); }

  void InitHourIndicatorPanel() {
    const DateTime now = Single<GameTime>().Time();
    _currentHourLabel->SetText(Culture::OfPlayer().Write(now, LocalizationHelper::IsEnglish() ? "hh:mm" : "HH:mm"));
    const Engine::Rect& cell = HourCell(now.Hour());
    Vector3 place = _hourIndicatorPanel->LocalPosition();
    // A cell's position is its middle, hence the 30. In a cell 62 wide, 14:45 lies 62 / 60 * 15 =
    // 15.5 to the right of the middle of cell 14, and 14:00 lies 31 to the left.
    place.x = cell.LocalPosition().x + cell.Width() / 60 * static_cast<float>(now.Minute() - 30);
    _hourIndicatorPanel->SetLocalPosition(place);
  }

  // ---------------------------------------------------------------- Pages

  void ListenToFooter() {
    _categories.Set(FooterSelectFilterTypeButton::OnFilterTypeChanged().Add(
        Disposable(), [this](int filterType) { ChangeFlightsType(filterType); }));
  }

  void ChangeFlightsType(int filterType) {
    if (filterType < 0 || filterType >= std::ssize(Types))
      return LogWarning(Format("{0} is no kind of aircraft", filterType));
    _flightsType = Types[filterType];
    // Page 0 makes the next request ask for page 1, whose reply clears the lines of the former
    // type. Until then those lines stay.
    _currentPage = _totalPagesCount = 0;
    RequestDailyFlights();
  }

  void RequestDailyFlights() {
    _request.Clear();
    // _currentPage moves on only with the reply, so after a request that failed or was dropped the
    // same page is asked for again.
    const int page = _currentPage + 1;
    _request.Set(Api::PlanningCalls::Planning(_flightsType, page) |
                 SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this, page](const Page& reply) {
                   _currentPage = page;
                   FlightCreation(reply);
                 }));
  }

  void ScrollChanged() {
    const bool isLoading = Loader::Instance() && Loader::Instance()->IsLoading().Value();
    if (Bar().Value() >= NearTheEnd && !isLoading) RequestNextPage();
  }

  void RequestNextPage() {
    // Scrolling near the end calls this again and again. Without the test for an occupied slot,
    // each call would drop the request under way and begin it anew.
    if (_currentPage < _totalPagesCount && !_request.Occupied()) RequestDailyFlights();
  }

  // Started after each reply. As long as the lines are lower than the view it asks for another
  // page, whose reply starts it again, until the view is full or the last page is there.
  Routine UpdatePosition() {
    Engine::Rect& lines = Engine::Rect::Of(_listData.Grid.SceneObject());
    lines.RebuildLayout();
    if (_currentPage == 1) _listData.Grid.ResetPosition();
    co_await Frames(1);
    // What doesn't fill the view can't be scrolled to its end.
    if (lines.Height() < _listData.Grid.ScrollView().Viewport()->Height()) RequestNextPage();
  }

  // ---------------------------------------------------------------- Lines and blocks

  void FlightCreation(const Page& reply) {
    _totalPagesCount = reply.paging.pageCount;
    // The first page starts the list afresh and decides whether the note about no aircraft shows;
    // later pages are added below.
    if (reply.paging.current <= 1) {
      _listData.Grid.Clear();
      _noAircraft->SetActive(reply.planning.aircrafts.empty());
    }
    for (const auto& aircraft : reply.planning.aircrafts) {
      auto& line = _listData.Grid.AddSceneObject(*_listData.ItemPrefab)->Require<DailyFlightAircraft>();
      line.Init(aircraft);
      for (const Flight& flight : aircraft.plannings) {
        // A flight without a duration gets no block, but its aircraft keeps its line.
        if (flight.dailyDuration > 0) AddBlock(flight, line);
      }
    }
    Start(UpdatePosition());
  }

  void AddBlock(const Flight& flight, const DailyFlightAircraft& line) {
    // A negative take-off is drawn from hour 0. From 86400 seconds on, the hour would be 24, and
    // the cells end with 23.
    const double takeOff = std::max(flight.dailyTakeOffTime, 0.0);
    if (takeOff >= 24 * SecondsAnHour)
      return LogWarning(Format("{0} takes off after the end of the day", flight.line.name));
    DailyPlanningFlight& block = *Engine::Copy(*_flightTemplate, line.Object());
    block.SetBackgroundColor(flight.line.color);
    if (flight.dailyDuration >= MinimumFlightDuration) block.SetName(flight.line.name);
    SetFlightPosition(static_cast<int>(takeOff), block);
    SetFlightObjectSize(flight, block);
  }

  // The middle of the hour's cell, moved by the quarter and a fixed offset. Take-off at 22500
  // seconds is 06:15: cell 6 with 900 seconds left, so -15.5 - 2 = 17.5 to the left of its middle.
  void SetFlightPosition(int takeOff, const DailyPlanningFlight& block) const {
    const float middle = HourCell(takeOff / SecondsAnHour).LocalPosition().x;
    block.ItemWidget().SetLocalPosition(
        {middle + FlightXOffset + QuarterOffset(takeOff % SecondsAnHour), FlightYOffset, 0});
  }

  // From the middle of the hour's cell. What is no whole quarter stands there.
  static float QuarterOffset(int secondsIntoHour) {
    // Half past needs no case of its own: the middle is its true place.
    switch (secondsIntoHour) {
      case 0: return -CellWidth / 2;
      case SecondsAnHour / 4: return -CellWidth / 4;
      case SecondsAnHour * 3 / 4: return CellWidth / 4;
      default: return 0;
    }
  }

  static void SetFlightObjectSize(const Flight& flight, const DailyPlanningFlight& block) {
    // The block must still have the template's width, so this runs once for each copy. With a
    // template 124 wide, 4 hours give 124 * 14400 / 7200 = 248 and 3 gaps of 3, so 257. Below one
    // hour the gap count is -1, which takes 3 away; the lower limit of 0 keeps very short flights
    // from a negative width.
    const double gaps = std::floor(flight.dailyDuration / SecondsAnHour) - 1;
    const double width = block.ItemWidget().Width() * flight.dailyDuration / MinimumFlightDuration;
    block.ItemWidget().SetWidth(static_cast<float>(std::max(std::trunc(width + gaps * SpaceBetweenHourCells), 0.0)));
  }

  ListData _listData;
  Ref<DailyPlanningFlight> _flightTemplate;
  Ref<Engine::Rect> _hoursGrid;  // a child an hour
  Ref<Engine::Label> _currentHourLabel;
  Ref<Engine::Rect> _hourIndicatorPanel;
  Ref<Engine::Object> _noAircraft;

  std::string _flightsType;
  int _currentPage = 0;  // the last one that has come
  int _totalPagesCount = 0;
  LifetimeSlot _request;
  LifetimeSlot _categories;
  LifetimeSlot _scrolling;
};
COMPONENT(DailyFlightsPopup)

}  // namespace
