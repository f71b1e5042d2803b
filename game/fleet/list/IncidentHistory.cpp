// What went wrong in flight: in the whole airline, in one aircraft, or on one route.
#include <set>

#include "game/api/MaintenanceCalls.h"
#include "game/api/ServerPages.h"
#include "game/company/ServerPicture.h"
#include "game/fleet/condition/ConditionGauge.h"
#include "game/fleet/list/IncidentLevel.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"

namespace {

using APIJSON::MAINTENANCE::Incident;

// ---------------------------------------------------------------- Cards

class IncidentHistoryItem : public Component {
 public:
  // Virtual because the list knows its cards only by this type. The template decides which kind of
  // card is made, and each kind fills its base's part first.
  virtual void Init(const Incident& incident) {
    ShowIncidentLevel(*_level, incident.incidentModel.lvl);
    _line->SetText(incident.flight.line.airportOne.iata + " / " + incident.flight.line.airportTwo.iata);
    const DateTime takeOff = incident.flight.takeOffTime.GetDateTime();
    // The hour and the minutes are written separately with the translated hour sign between them,
    // so 14:05 becomes 14, the sign, and 05.
    _takeOffTime->SetText(Wording::Sentence(
        "Popup/MaintenanceBookPopup/IncidentsHistory/TakeOffDate",
        {{"#DATE#", CVTools::GetStringFormatedFromDateWithFormat("d", takeOff)},
         {"#HOUR#", takeOff.ToString("HH") + Translation("Duration/Hour/Short") + takeOff.ToString("mm")}}));
    _description->SetText(incident.incidentModel.label);
    _wear->ShowWear(incident.flight.aircraft.wear, "0.00");
  }

  FIELDS(IncidentHistoryItem, Component, _level, _line, _takeOffTime, _description, _wear)

 private:
  Ref<Engine::Image> _level;
  Ref<Engine::Label> _line, _takeOffTime, _description;
  Ref<ConditionGauge> _wear;
};
COMPONENT(IncidentHistoryItem)

class MyPlaneIncidentHistoryItem : public IncidentHistoryItem {
 public:
  // Levels 0 and 1 give 0, level 2 gives 1, and any other level gives 2. The result is used as an
  // index into three keys, so it must stay between 0 and 2.
  static int GetIncidentType(const Incident& incident) {
    const int level = incident.incidentModel.lvl;
    return level == 0 || level == 1 ? 0 : level == 2 ? 1 : 2;
  }

  void Init(const Incident& incident) override {
    IncidentHistoryItem::Init(incident);
    constexpr const char* typeKeys[] = {"Prefab/MaintenanceBookPopup/IncidentsHistory/IncidentType0",
                                        "Prefab/MaintenanceBookPopup/IncidentsHistory/IncidentType1",
                                        "Prefab/MaintenanceBookPopup/IncidentsHistory/IncidentType2"};
    _type->SetText(Translation(typeKeys[GetIncidentType(incident)]));
    // A cost of 1200 is shown as -1200. It is widened to 64 bits before the sign changes, so the
    // minus can't overflow a smaller integer.
    _price->SetText(Wording::Dollars(-std::int64_t{incident.cost}));
    ShowServerPicture(incident.incidentModel.category.picture, *_incidentPicture);
    // For a sold aircraft the subsidiary display is left as the template has it, as it is for a
    // hub that the world data doesn't have.
    if (incident.flight.aircraft.isSold) return;
    if (const auto hub = Single<DUVContainer>().GetHubWithId(incident.flight.aircraft.hubId)) {
      _subsidiaryDisplay->Init(hub->Status());
    }
  }

  FIELDS(MyPlaneIncidentHistoryItem, IncidentHistoryItem, _incidentPicture, _type, _price, _subsidiaryDisplay)

 private:
  Ref<Engine::RawImage> _incidentPicture;
  Ref<Engine::Label> _type, _price;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
};
COMPONENT(MyPlaneIncidentHistoryItem)

// Its front shows the aircraft, its back what happened to it.
class MaintenanceIncidentHistoryItem : public MyPlaneIncidentHistoryItem {
  Ref<Engine::RawImage> _aircraftPicture;
  Ref<Engine::Label> _aircraftModelAndName;
  Ref<Engine::Object> _incidentMainObject, _incidentDetailsObject;
  Ref<UIElementToggler> _aircraftButton;
  FIELDS(MaintenanceIncidentHistoryItem, MyPlaneIncidentHistoryItem, _aircraftPicture, _aircraftModelAndName,
         _incidentMainObject, _incidentDetailsObject, _aircraftButton)
  OPERATIONS(MaintenanceIncidentHistoryItem, OpenIncidentDetails, CloseIncidentDetails, OpenAircraftDetails)

  void Init(const Incident& incident) override {
    MyPlaneIncidentHistoryItem::Init(incident);
    const auto& aircraft = incident.flight.aircraft;
    // Kept for OpenAircraftDetails, which runs on a later tap, when the incident is no longer at
    // hand.
    _aircraftId = aircraft.id;
    ShowServerPicture(aircraft.skins.image, *_aircraftPicture);
    // The way to the details is closed for a sold aircraft.
    _aircraftButton->Enable(!aircraft.isSold);
    _aircraftModelAndName->SetText(aircraft.model.name + "\n" + aircraft.name);
  }

  // Switches both sides together, so that one of them is showing and the other is not.
  void ShowDetails(bool show) const {
    _incidentDetailsObject->SetActive(show);
    _incidentMainObject->SetActive(!show);
  }
  void OpenIncidentDetails() { ShowDetails(true); }
  void CloseIncidentDetails() { ShowDetails(false); }
  void OpenAircraftDetails() { PopupOpener::HashOpenAircraftDetails({{"id", _aircraftId}}); }

  int _aircraftId = 0;
};
COMPONENT(MaintenanceIncidentHistoryItem)

// ---------------------------------------------------------------- The history

// May take "aircraftId" and "lineId".
class IncidentsHistoryPopup : public CVPopupStandard {
  Helper::GridWithScrollView _cards;
  Ref<Engine::Object> _cardTemplate, _noIncidents;
  FIELDS(IncidentsHistoryPopup, CVPopupStandard, _cards, _cardTemplate, _noIncidents)

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    _cards.GetSpring().EndReached().Add(Lifetime(), [this] { _pages.LoadNext(); });
  }

  // Without parameters neither an aircraft nor a route is chosen, and the history is that of the
  // whole airline.
  void Init() override { InitWithParams({}); }

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    // -1 is sent for whichever of the two wasn't given.
    const int aircraftId = hash.GetOr("aircraftId", -1), lineId = hash.GetOr("lineId", -1);
    // It may be open already, for another aircraft.
    _cards.Clear();
    // Must be emptied together with the cards. Otherwise Show would take the incidents for known
    // ones and leave the list blank.
    _shownIds.clear();
    // The ids are captured by value, because later pages are asked for long after this method has
    // returned.
    _pages.Begin(
        Disposable(),
        [=](int page) { return Api::MaintenanceCalls::Incidents(page, lineId, std::nullopt, aircraftId); },
        [this](const APIJSON::MAINTENANCE::IncidentHistoryResult& reply) { Show(reply); });
  }

  // The cards stay when the popup comes back. The pages are loaded again, and _shownIds keeps
  // incidents already there from getting a second card.
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    _cards.ResetPosition();
    _pages.Reload();
  }

  void Show(const APIJSON::MAINTENANCE::IncidentHistoryResult& reply) {
    for (const Incident& incident : reply.maintenanceIncidents) {
      // insert reports whether the id is new. If a page brings 7, 8 and 9 while 7 is already
      // shown, only 8 and 9 get a card.
      if (_shownIds.insert(incident.id).second)
        _cards.AddSceneObject<IncidentHistoryItem>(*_cardTemplate)->Init(incident);
    }
    // Judged by all that has been shown so far, and only once no page is left to come. An empty
    // page in between doesn't bring up the notice.
    _noIncidents->SetActive(_shownIds.empty() && !_pages.HasNext());
    // Later pages leave the player where he is.
    if (_pages.Page() == 1) _cards.ResetPosition();
  }

  ServerPages _pages;
  // The ids of the incidents that have a card, over all the pages.
  std::set<std::int64_t> _shownIds;
};
COMPONENT(IncidentsHistoryPopup)

}  // namespace
