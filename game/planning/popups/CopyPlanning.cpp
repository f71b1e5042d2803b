// Gives the week of one aircraft to others of its hub that fly as fast, each some hours later if the player likes.
#include <algorithm>
#include <array>

#include "engine/reflect/Json.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/planning/popups/PlanningRows.h"
#include "game/planning/week/Planning.h"
#include "game/ui/filters/AircraftFilters.h"
#include "game/ui/filters/PagedRows.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/ApiExtensions.h"

namespace {

namespace SET_MANY = APIJSON::PLANNING::SET_MANY;
using APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;

// A shift's id is its index in this table, so id 3 means 16 hours and id 9 means 144. All values
// stay below the 168 hours of a week. Changing the order changes what an id stands for.
constexpr std::array AircraftShiftValues = {0, 1, 8, 16, 24, 48, 72, 96, 120, 144};  // hours, by a shift's id

// What was chosen for one aircraft that is to receive the week. A row holds one copy and the
// popup's selection another, so a change has to reach both.
struct SelectedAircraft {
  Ptr<SimpleAircraftProfile> Aircraft;
  int ShiftId = 0;

  // An id outside the table makes at() throw instead of reading past the end. Id 4 gives 24 *
  // OneHour.
  int ShiftSeconds() const { return AircraftShiftValues.at(static_cast<std::size_t>(ShiftId)) * OneHour; }
};
using CopySelection = OrderedMap<int, SelectedAircraft>;  // by the aircraft's id

// ---------------------------------------------------------------- The request

// Day after day, Monday first.
FlightList ByDay(FlightList flights) {
  // Stable, so flights of the same day keep the order they came in; their hour plays no part. The
  // list came by value, so the caller's order isn't touched.
  std::ranges::stable_sort(flights, {}, [](const Ptr<FlightInfo>& flight) { return flight->flightDay; });
  return flights;
}

// Each once, as they first appear.
std::vector<int> RoutesOf(const FlightList& flights) {
  std::vector<int> routes;
  for (const Ptr<FlightInfo>& flight : flights) {
    if (std::ranges::count(routes, flight->lineID) == 0) routes.push_back(flight->lineID);
  }
  return routes;
}

// Copies of them. What passes the end of the week comes in at its start.
FlightList Shifted(FlightList flights, int seconds) {
  for (Ptr<FlightInfo>& flight : flights) {
    // The list is a copy, but its pointers still lead to the source's flights. Without the clone,
    // the planning that is being copied would move as well.
    flight = flight->Clone();
    // The first remainder brings the time into one week, the second wraps the sum. Shifted by 24
    // hours, a take-off at hour 154 of the week comes to 178 and wraps to hour 10.
    flight->SetTakeOff((flight->takeOffTime % OneWeek + seconds) % OneWeek);
  }
  // Sorted after the shift, because a flight that wrapped now belongs near the front.
  return ByDay(std::move(flights));
}

SET_MANY::Planning PrecomputeSchedulesShifting(const Planning& source, const CopySelection& selection) {
  const FlightList flights = ByDay(source.WeekFlights.All());
  SET_MANY::Planning weeks;
  for (const auto& [id, selected] : selection) {
    const FlightList shifted = Shifted(flights, selected.ShiftSeconds());
    SET_MANY::Aircraft& week = weeks.aircrafts.emplace_back(SET_MANY::Aircraft{.id = id});
    // The routes are read from the unshifted flights, so they come in the same order for every
    // aircraft, whatever its shift.
    for (const int routeId : RoutesOf(flights)) {
      SET_MANY::Route& route = week.routes.emplace_back(SET_MANY::Route{.id = routeId});
      for (const Ptr<FlightInfo>& flight : shifted) {
        if (flight->lineID == routeId) route.tots.push_back(flight->takeOffTime);
      }
    }
  }
  return weeks;
}

// ---------------------------------------------------------------- A row

class PlanningCopyShiftPlanningSelector : public FooterDynamicList {
 public:
  // Carries the shift's id, not its hours.
  Signal<int> OnPlanningShiftChanged;

  void Show(int shiftId) {
    std::vector<Entry> entries;
    // The ids are counted along with the table, so an entry's id is its index there. ShiftSeconds
    // relies on that.
    for (int id = 0; const int hours : AircraftShiftValues) entries.push_back({TextOf(hours), id++});
    SetListValues(std::move(entries), false);
    SelectElementById(shiftId, false);
  }
  void ShiftChanged(int shiftId) const { OnPlanningShiftChanged(shiftId); }

  FIELDS(PlanningCopyShiftPlanningSelector, FooterDynamicList)

 private:
  // Hours below one day, whole days from there on: 16 reads +16, 24 reads +1 and 144 reads +6. The
  // division drops a remainder, so values above a day should be multiples of 24.
  static std::string TextOf(int hours) {
    constexpr int HoursADay = OneDay / OneHour;
    if (hours == 0) return Translation("Planning/Copy/NoShift");
    if (hours < HoursADay) return Format("+{0} {1}", hours, Translation("Duration/Hour/Short"));
    return Format("+{0} {1}", hours / HoursADay, Translation("Duration/Day/Short"));
  }
  void ElementSelected() override { ShiftChanged(GetCurrentDataId()); }
};
COMPONENT(PlanningCopyShiftPlanningSelector)

class PlanningCopyPlanningPopup;

// One aircraft in the list. The row shows a choice and lets the player change it, but what gets
// sent is the popup's selection, so each tap and each new shift is reported to the popup at once.
class PlanningCopyAircraftElement : public Component {
 public:
  // As the selection holds it: `selected` is null for one that isn't in it.
  void Init(PlanningCopyPlanningPopup& popup, const SortableAircraftCopy& item, const SelectedAircraft* selected);
  void SetDisplayMode(UIPopupListCustom::Position position) { _shiftPlanningSelector->List().position = position; }

  FIELDS(PlanningCopyAircraftElement, Component, _aircraftModelLabel, _aircraftNameLabel, _aircraftCategoryLabel,
         _aircraftResultLabel, _capacity, _selectButton, _selectButtonCheckSprite, _shiftPlanningSelector,
         _shiftPlanningButtonDisabled)

 private:
  void InitAircraftInfo(const SortableAircraftCopy& item) {
    constexpr int MaxNameLengthForAircraft = 17;
    const SimpleAircraftProfile& aircraft = *item.AircraftProfile;
    _aircraftModelLabel->SetText(
        ReplaceAll(Translation("Popup/CopyPlanningPopup/ToAircraft"), "#AIRCRAFT_NAME#", item.Model->n));
    _aircraftNameLabel->SetText(ModelUtils::ShortenAircraftNameIfNeeded(aircraft.n, MaxNameLengthForAircraft));
    _aircraftCategoryLabel->SetText(Wording::Count(item.GetCategory()));
    _aircraftResultLabel->SetText(Wording::Dollars(aircraft.bs));
    _capacity->Show(aircraft);
  }
  // The shift list and its disabled look take turns, so a shift can be picked only while the
  // aircraft is selected.
  void EnableOrDisablePlanningShiftButton() {
    _selectButtonCheckSprite->SetActive(_selected);
    _shiftPlanningSelector->Object()->SetActive(_selected);
    _shiftPlanningButtonDisabled->SetActive(!_selected);
  }
  void SelectOrUnselectAircraft();
  void OnPlanningShiftChanged(int shiftId);

  Ref<Engine::Label> _aircraftModelLabel;
  Ref<Engine::Label> _aircraftNameLabel;
  Ref<Engine::Label> _aircraftCategoryLabel;
  Ref<Engine::Label> _aircraftResultLabel;
  Ref<AircraftCapacityView> _capacity;
  Ref<Engine::Button> _selectButton;
  Ref<Engine::Object> _selectButtonCheckSprite;
  Ref<PlanningCopyShiftPlanningSelector> _shiftPlanningSelector;
  Ref<Engine::Object> _shiftPlanningButtonDisabled;

  Ref<PlanningCopyPlanningPopup> _planningCopyPlanningPopup;
  // Kept when the row is unselected, so selecting it again brings back the shift picked before.
  // This lasts as long as the row: Init starts without a shift for an aircraft that isn't in the
  // selection.
  SelectedAircraft _choice;
  bool _selected = false;
};
COMPONENT(PlanningCopyAircraftElement)

// ---------------------------------------------------------------- The warning

// Names the aircraft whose weeks will be gone.
class CopyPlanningChangeWarningPopup : public MicroPopup {
 public:
  using MicroPopup::Open;
  void Open(const CopySelection& selection) {
    constexpr int MaxCharForAicraftName = 39;
    constexpr float LineHeight = 40;
    std::vector<std::string> names;
    for (const auto& [id, selected] : selection) {
      names.push_back(ModelUtils::ShortenAircraftNameIfNeeded(*selected.Aircraft, MaxCharForAicraftName, true));
    }
    _aircraftNames->SetText(Join(names, "\n"));
    // The label's height is set by hand to one line for each name: three aircraft make it 120.
    _aircraftNames->Rect().SetHeight(LineHeight * static_cast<float>(names.size()));
    MicroPopup::Open();
  }

  FIELDS(CopyPlanningChangeWarningPopup, MicroPopup, _aircraftNames, _onValidate)
  OPERATIONS(CopyPlanningChangeWarningPopup, ValidateCopy)

 private:
  void ValidateCopy() {
    // Ignores a tap that arrives when the popup is no longer open, so one confirmation sends one
    // copy.
    if (!IsOpenProperty().Value()) return;
    _onValidate();
    Close();
  }

  Ref<Engine::Label> _aircraftNames;
  Signal<> _onValidate;
};
COMPONENT(CopyPlanningChangeWarningPopup)

// ---------------------------------------------------------------- The screen

// One of the routes that the header names.
class CopyPlanningLineElement : public Component {
 public:
  void Show(const LineInfoAgenda& line) {
    Object()->SetActive(true);
    // Keeps what follows the last slash or space, so "CDG / JFK" gives "JFK". With neither in the
    // name, find_last_of returns npos, npos + 1 wraps to 0 and the whole name stays.
    _iataLabel->SetText(Trim(line.name.substr(line.name.find_last_of("/ ") + 1)));
    ShowFlag(line.CountryFlagPath(), *_flagTexture);
    if (_separator) _separator->SetActive(true);
  }

  FIELDS(CopyPlanningLineElement, Component, _separator, _iataLabel, _flagTexture)

 private:
  Ref<Engine::Object> _separator;  // may be missing
  Ref<Engine::Label> _iataLabel;
  Ref<Engine::RawImage> _flagTexture;
};
COMPONENT(CopyPlanningLineElement)

// Takes "planning", "aircraft" and "lines"; may take "onCopy", which is called when a copy is sent.
class PlanningCopyPlanningPopup : public CVPopupStandard {
 public:
  // An aircraft that is already selected keeps its entry; a new shift goes through
  // UpdateAircraftInSelectedList. Adding and removing both keep the confirm button enabled just
  // while the selection holds something.
  void AddAircraftInSelectedList(int id, const SelectedAircraft& selected) {
    if (!_selectedAircrafts.Contains(id)) _selectedAircrafts.Set(id, selected);
    EnableConfirmButton(true);
  }
  void RemoveAircraftFromSelectedList(int id) {
    _selectedAircrafts.Remove(id);
    EnableConfirmButton(!_selectedAircrafts.Empty());
  }
  // Does nothing for an aircraft that isn't selected, so a change of shift can't bring it back in.
  void UpdateAircraftInSelectedList(int id, const SelectedAircraft& selected) {
    if (SelectedAircraft* entry = _selectedAircrafts.Find(id)) *entry = selected;
  }

  void ValidateCopy() {
    // Runs as the request goes out, before its result is known, so it's also called for a copy
    // that then fails.
    _onCopy();
    Api::PlanningCalls::SetManyAircraftPlanning(PrecomputeSchedulesShifting(*_planningToCopy, _selectedAircrafts)) |
        RetryWithDefaultPopup() |
        Subscribe(
            Disposable(), [this] { OnPlanningCopied(); }, &ShowFailureAndStay);
  }

  FIELDS(PlanningCopyPlanningPopup, CVPopupStandard, _originalPlaneNameAndModelLabel, _hubLabel, _hubFlag,
         _linesNamesAndFlags, _dotsLabel, _listData, _confirmButton, _confirmButtonDisabled, _noPlanePopup,
         _planningChangeWarningPopup, _copySuccessfulPopup)
  OPERATIONS(PlanningCopyPlanningPopup, ConfirmCopy, ValidateCopy, CloseAfterValidation)

 private:
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _planningToCopy = hash.Get<Ptr<Planning>>("planning");
    _aircraft = hash.Get<Ptr<SimpleAircraftProfile>>("aircraft");
    _allLines = hash.Get<Planning::Lines>("lines");
    _onCopy = hash.GetOr<Action>("onCopy", {});
    // Entries left from an earlier opening would otherwise be sent with the new planning. The
    // button is disabled along with them, since it has to match the empty selection.
    _selectedAircrafts.Clear();
    EnableConfirmButton(false);
    // Fills the header at once from the aircraft passed in; OnCandidates does it again with the
    // profile from the reply.
    InitTopPlane();
    Api::DuvCalls::AllAircraftOptimized(_aircraft->HubId()) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const APIJSON::DUV_AIRCRAFT::AircraftsListResult& reply) { OnCandidates(reply); });
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    _filter.Init();
  }

  void Clean() override {
    CVPopupStandard::Clean();
    _filter.Clean();
  }

  void OnCandidates(const APIJSON::DUV_AIRCRAFT::AircraftsListResult& reply) {
    for (const Ptr<SimpleAircraftProfile>& aircraft : reply.aircraftList) {
      // The source is looked for before the candidates are narrowed down. If the reply doesn't
      // have it, the profile passed in stays.
      if (aircraft->id == _aircraft->id) _aircraft = aircraft;
    }
    InitTopPlane();
    auto candidates = reply.aircraftList;
    std::erase_if(candidates, [this](const auto& aircraft) { return !CanFlyTheWeek(*aircraft); });
    _filter.SetContent(candidates);
    _filter.Reset();
    // Set before ApplyFilter, so the first filtering already has the speed and id to compare with.
    // Without a model, the speed is 0.
    _filter.CurrentAircraft = {.speed = _aircraft->Model() ? _aircraft->Model()->sp : 0, .id = _aircraft->id};
    // Has to be in place before ApplyFilter, because the filtered list reaches the rows only
    // through this listener.
    _filterListener.Set(_filter.OnFilterChanged().Add(
        [this](const CopyAircraftFilterHandler::List& result) { OnAircraftsListChanged(result); }));
    _filter.Init();
    _filter.ApplyFilter();
  }

  // One that can't would cost the others their copy.
  bool CanFlyTheWeek(const SimpleAircraftProfile& aircraft) const {
    const auto model = aircraft.Model();
    // Without a model the answer is no. A week without flights has no routes to fail on, so it
    // rules out no aircraft that has a model.
    return model && std::ranges::all_of(RoutesOf(_planningToCopy->WeekFlights.All()), [&](int id) {
             const Ptr<LineInfoAgenda> line = Planning::FindLine(_allLines, id);
             // A route that isn't among the lines can't be checked and doesn't count against the
             // aircraft. Both limits include their end: a model of category 5 passes at an airport
             // of category 5 and fails at one of category 4.
             return !line || (line->distance <= model->r && model->Category() <= line->AirportCategory());
           });
  }

  void InitTopPlane() {
    constexpr int MaxNameLengthForAircraft = 28;  // with the words around it
    const std::string& from = Translation("Popup/CopyPlanningPopup/FromAircraft");
    // The translated words use up part of the 28: with 8 units around the placeholder, 20 are left
    // for the name. Counting in UTF-16 makes an accented letter one unit, though it takes two
    // bytes in UTF-8.
    const auto words = static_cast<int>(Engine::Utf16Length(ReplaceAll(from, "#AIRCRAFT_NAME#", "")));
    _originalPlaneNameAndModelLabel->SetText(
        ReplaceAll(from, "#AIRCRAFT_NAME#",
                   ModelUtils::ShortenAircraftNameIfNeeded(*_aircraft, MaxNameLengthForAircraft - words, true)));

    const auto airport = OrUnknown(_aircraft->Hub() ? _aircraft->Hub()->Airport() : nullptr);
    _hubLabel->SetText(airport->i);
    ShowFlagOf(*airport, *_hubFlag);

    std::size_t count = 0;
    for (const int id : RoutesOf(_planningToCopy->WeekFlights.All())) {
      const Ptr<LineInfoAgenda> line = Planning::FindLine(_allLines, id);
      // The count goes on after the last element is filled, which is what the dots need. With 3
      // elements and 5 routes, the first 3 are shown, the count ends at 5 and the dots appear;
      // with exactly 3 routes they stay hidden. Routes without a line aren't counted.
      if (line && count++ < _linesNamesAndFlags.size()) _linesNamesAndFlags[count - 1]->Show(*line);
    }
    _dotsLabel->SetActive(count > _linesNamesAndFlags.size());
  }

  void OnAircraftsListChanged(const CopyAircraftFilterHandler::List& result) {
    const auto count = static_cast<int>(result.size());
    _noPlanePopup->SetActive(result.empty());
    // The result is captured by copy, because rows may be filled page by page after this call has
    // returned.
    _rows.Show(_listData, count, PlanningPageSize, [this, result, count](Engine::Object& object, int index) {
      const SortableAircraftCopy& item = *result[static_cast<std::size_t>(index)];
      auto& row = object.Require<PlanningCopyAircraftElement>();
      // The selection is looked up for each row, so one rebuilt after a change of filter shows its
      // tick and shift again.
      row.Init(*this, item, _selectedAircrafts.Find(item.GetID()));
      // The last two rows of the first page open their shift list upwards, and further on the last
      // three. In a list of 10 that fits on one page, those are indexes 8 and 9; with three rows
      // or fewer, none does.
      const int lastOnes = index < PlanningPageSize ? 2 : 3;
      if (count > 3 && index >= count - lastOnes) row.SetDisplayMode(UIPopupListCustom::Position::Above);
    });
  }

  void EnableConfirmButton(bool enabled) {
    _confirmButton->SetActive(enabled);
    _confirmButtonDisabled->SetActive(!enabled);
  }

  // Sends nothing itself: it opens the warning with the names, and the request goes out only in
  // ValidateCopy.
  void ConfirmCopy() { _planningChangeWarningPopup->Open(_selectedAircrafts); }
  void OnPlanningCopied() { _copySuccessfulPopup->Open(); }

  void CloseAfterValidation() {
    // ClosePopup isn't told which popup to close, so a second tap must not get that far.
    if (!_copySuccessfulPopup->IsOpenProperty().Value()) return;
    _copySuccessfulPopup->Close();
    CVPopupManager::ClosePopup();
  }

  // The usual dialog would close the popup, and the selection with it.
  static void ShowFailureAndStay(const std::exception_ptr& error) {
    const auto show = [&error] { ErrorPopup::DisplayErrorWithContent(Api::WebRequest::GetErrorMessage(error)); };
    // The error is thrown again only to learn its type. API, HTTP and JSON errors show their
    // message and leave this popup open; the rest go to the default handling.
    try {
      std::rethrow_exception(error);
    } catch (const Api::WebRequest::ApiException&) {
      show();
    } catch (const Api::WebRequest::HttpException&) {
      show();
    } catch (const Engine::JsonError&) {
      show();
    } catch (...) {
      Api::WebRequest::HandleDefaultError(error);
    }
  }

  Ref<Engine::Label> _originalPlaneNameAndModelLabel;
  Ref<Engine::Label> _hubLabel;
  Ref<Engine::RawImage> _hubFlag;
  // Its size sets how many routes the header can name before the dots take over.
  std::vector<Ref<CopyPlanningLineElement>> _linesNamesAndFlags;
  Ref<Engine::Object> _dotsLabel;
  ListData _listData;
  Ref<Engine::Object> _confirmButton;
  Ref<Engine::Object> _confirmButtonDisabled;
  Ref<Engine::Object> _noPlanePopup;
  Ref<CopyPlanningChangeWarningPopup> _planningChangeWarningPopup;
  Ref<MicroPopup> _copySuccessfulPopup;

  Ptr<Planning> _planningToCopy;
  Ptr<SimpleAircraftProfile> _aircraft;
  Planning::Lines _allLines;
  Action _onCopy;
  CopyAircraftFilterHandler _filter;
  LifetimeSlot _filterListener;
  PagedRows _rows{*this};
  // Changing the filter doesn't touch it: an aircraft that the filter hides stays selected and
  // still gets the copy.
  CopySelection _selectedAircrafts;
};
COMPONENT(PlanningCopyPlanningPopup)

void PlanningCopyAircraftElement::Init(PlanningCopyPlanningPopup& popup, const SortableAircraftCopy& item,
                                       const SelectedAircraft* selected) {
  _planningCopyPlanningPopup = &popup;
  _selected = selected != nullptr;
  _choice = selected ? *selected : SelectedAircraft{item.AircraftProfile};
  // Meant to run once for each row object. A second Init under the same lifetime would add another
  // listener, and one tap would then select and unselect.
  _selectButton->Clicked().Add(Lifetime(), [this] { SelectOrUnselectAircraft(); });
  // The current shift is marked before the listener is added, so filling the list can't be taken
  // for a choice by the player.
  _shiftPlanningSelector->Show(_choice.ShiftId);
  _shiftPlanningSelector->OnPlanningShiftChanged.Add(Lifetime(), [this](int id) { OnPlanningShiftChanged(id); });
  EnableOrDisablePlanningShiftButton();
  InitAircraftInfo(item);
}

void PlanningCopyAircraftElement::SelectOrUnselectAircraft() {
  _selected = !_selected;
  EnableOrDisablePlanningShiftButton();
  _selected ? _planningCopyPlanningPopup->AddAircraftInSelectedList(_choice.Aircraft->id, _choice)
            : _planningCopyPlanningPopup->RemoveAircraftFromSelectedList(_choice.Aircraft->id);
}

// The row's copy changes first and then replaces the popup's entry as a whole.
void PlanningCopyAircraftElement::OnPlanningShiftChanged(int shiftId) {
  _choice.ShiftId = shiftId;
  _planningCopyPlanningPopup->UpdateAircraftInSelectedList(_choice.Aircraft->id, _choice);
}

}  // namespace
