// The second step to a week: which aircraft of the hub. With a route chosen in the footer, a tap leads straight there.
#include "game/planning/popups/AircraftPicker.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/fleet/condition/AircraftUtils.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/logging/Logs.h"
#include "game/planning/popups/NextFlightPopup.h"
#include "game/planning/popups/WeeklyFlightsPopup.h"
#include "game/ui/dialogs/FiniteLoader.h"
#include "game/ui/filters/CVPopupWithBigList.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/ApiExtensions.h"
#include "game/world/DataFlowManager.h"

using APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;

// Takes "hub", and may take "route".
class PlanningAircraftSelection
    : public CVPopupWithBigList<PlanningAircraftElement, Ptr<SimpleAircraftProfile>, SortableAircraftPlanning> {
 public:
  // Compared with the filter's LineId to tell whether a route has been chosen.
  static constexpr int NoLineAlreadySelected = -1;

  // Without a line in the filter the player has to choose one next, so only the aircraft is handed
  // on. With one, that step is skipped.
  void OpenLineSelectionOrWeeklyFlights(const Ptr<SimpleAircraftProfile>& aircraft) {
    if (_filter.LineId() != NoLineAlreadySelected) return DirectlyGoToPlanning(aircraft);
    PopupOpener::HashOpenPlanningLineSelection({{"aircraft", aircraft}});
  }

  void DirectlyGoToPlanning(const Ptr<SimpleAircraftProfile>& aircraft) {
    // The line is captured when the request is made, so a change of the filter during the call
    // doesn't alter which week opens.
    const auto open = [aircraft, lineId = _filter.LineId()](const APIJSON::PLANNING::AircraftPlanning& reply) {
      // Passes on the in-game time of this reply before the weekly view opens, so that the next
      // flight popup works from the same moment as the plannings.
      NextFlightPopupManager::NextFlightPopup()->SetLastServerDateTime(reply.GetInGameDateTime());
      const Planning::Lines lines = Planning::ReadLines(reply.lines);
      // The line is looked up in the list just read from the reply, the same list that the weekly
      // view receives.
      OpenWeeklyFlights(aircraft, lines, reply.aircraft.plannings, Planning::FindLine(lines, lineId));
    };
    Api::PlanningCalls::Lines(WriteNumber(aircraft->id)) | SubscribeWithDefaultErrorAndRetryPopup(Disposable(), open);
  }

  FIELDS(PlanningAircraftSelection, CVPopupWithBigList)

 private:
  void InitWithParams(const Parameters& hash) override {
    CVPopupWithBigList::InitWithParams(hash);
    StopWaiting();  // each of its calls has a loader
    _hub = hash.Get<Ptr<APIJSON::DUV_HUBS::Hub>>("hub");
    const auto route = hash.GetOr<Ptr<APIJSON::DUV_LINE::Route>>("route", nullptr);
    Single<DataFlowManager>().SelectedHubId = _hub->id;
    // -1 stands for no route. It is written even then, so that the id of an earlier visit doesn't
    // linger.
    Single<DataFlowManager>().SelectedRouteId = route ? route->id : -1;
    // Must come before RequestAircraft, which reads the line id from the filter to set up the
    // footer. A null route clears the earlier choice.
    _filter.SetReferalRoute(route ? Make<ALL_ROUTES::MinimalRoute>(*route) : nullptr);
    RequestAircraft();
  }

  // Their weeks may have changed.
  void StartAfterReset() override {
    // Started by hand here; the Finally in RequestAircraft ends it.
    FiniteLoader::StaticBeginLoading();
    CVPopupWithBigList::StartAfterReset();
    // The old rows go before the new request, so no outdated utilization shows while the reply is
    // awaited.
    ClearRows();
    RequestAircraft();
  }

  void RequestAircraft() {
    FooterSelectLineButton::SetReferenceLineID(_filter.LineId());
    FooterSelectLineButton::SetReferenceHubID(_hub->id);
    // Finally runs after a failure as well as a success, so the loader doesn't stay up when the
    // call fails.
    Api::DuvCalls::AllAircraftOptimized(_hub->id) | Finally([] { FiniteLoader::StaticEndLoading(0); }) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const APIJSON::DUV_AIRCRAFT::AircraftsListResult& reply) { ShowWithRoutes(reply); });
  }

  // The footer must know the routes before the list is filtered by one.
  void ShowWithRoutes(const APIJSON::DUV_AIRCRAFT::AircraftsListResult& reply) {
    FiniteLoader::SetProgressValue(1);
    // Subscribed before LoadRoutes is called below, or a load that finishes at once would go
    // unnoticed. Take(1) keeps later loads by the footer from filling the list again with this
    // reply's aircraft.
    FooterSelectLineButton::OnLoadLineFinished().Calls() | Take(1) |
        Subscribe(Disposable(), [this, aircraft = reply.aircraftList](const ALL_ROUTES::AllRoutesResult& routes) {
          // When the routes fail to load, the filter isn't initialized and the aircraft of this
          // reply are not listed.
          if (routes.status != FooterSelectLineButton::FailedStatus) InitializeFilterData(aircraft);
        });
    Ref(Footer::Find<FooterSelectLineButton>())->LoadRoutes();
  }

  FilterHandler<SortableAircraftPlanning>& GetFilter() override { return _filter; }
  void InitNewFilteredItem(PlanningAircraftElement& row, const Sortable& item) override {
    // Rows are detailed when the list isn't horizontal. Passing the selection is what makes a tap
    // on the row lead on.
    row.Init(*this, *item, !HorizontalListDisplayed(), _hub->Status());
  }

  AircraftPlanningFilterHandler _filter;
  Ptr<APIJSON::DUV_HUBS::Hub> _hub;
};
COMPONENT(PlanningAircraftSelection)

// ---------------------------------------------------------------- A row

COMPONENT(PlanningAircraftElement)

void PlanningAircraftElement::Init(PlanningAircraftSelection& selection, const SortableAircraftPlanning& item,
                                   bool detailedInfo, HubStatus hubStatus) {
  // Set only by this overload; the shared part below doesn't touch it. A row filled through the
  // other overload alone has no selection to call.
  _planningAircraftSelection = &selection;
  Init(item, detailedInfo, hubStatus);
}

void PlanningAircraftElement::Init(const SortableAircraftPlanning& item, bool detailedInfo, HubStatus hubStatus) {
  constexpr int MaxNameLengthForUndetailedEntry = 20;
  _aircraft = item.AircraftProfile;
  _aircraftName->SetText(
      ModelUtils::ShortenAircraftNameIfNeeded(*_aircraft, MaxNameLengthForUndetailedEntry, detailedInfo));
  _capacity->Show(*_aircraft);
  AircraftUtils::UpdateUtilizationInformation(*_utilizationGauge, static_cast<float>(item.GetUtilization()));
  // A detailed row writes its category and any other shows its livery, so each layout touches only
  // the field it has.
  detailedInfo ? _category->SetText(WriteNumber(item.GetCategory())) : ShowLivery();
  _subsidiaryDisplay->Init(hubStatus);
}

void PlanningAircraftElement::ShowLivery() const {
  const auto livery = _aircraft->Skin();
  // A missing skin is logged and the texture is left as it was; the rest of the row is still
  // filled.
  if (!livery) return Logs::Error.Error().Write(Format("No skin loaded for this aircraft of id: {0}", _aircraft->id));
  ImageStorageExtensions::DisplayImageFromUrl(livery->picturePath.GetDefaultResolution(), *_aircraftTexture);
}

void PlanningAircraftElement::OpenPlanningLineSelection() {
  // The row doesn't decide where a tap leads: the selection does, from its filter. Without a
  // selection the tap is only logged.
  if (_planningAircraftSelection) return _planningAircraftSelection->OpenLineSelectionOrWeeklyFlights(_aircraft);
  Logs::Error.Error().Write("PlanningAircraftSelection ref is null, cannot open lineSelection");
}
