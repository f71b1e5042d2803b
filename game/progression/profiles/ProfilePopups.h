#pragma once

#include <string>
#include <utility>
#include <vector>

#include "game/map/routes/LinesHandler.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/world/records/Airline.h"

// An airline's routes on a map as large as the screen.
class BigMapPopup : public MicroPopup {
 public:
  using Route = std::pair<Ptr<AirportOnMap>, Ptr<AirportOnMap>>;
  static constexpr float Precision = 20;

  void Open(std::vector<Route> routes, int hubCount);
  void Close() override;

  FIELDS(BigMapPopup, MicroPopup, _earthMap, _linesHandler)

 protected:
  void OnCreated() override;

 private:
  using MicroPopup::Open;
  Routine Draw(std::vector<Route> routes, int hubCount);

  Ref<Engine::Rect> _earthMap;
  Ref<LinesHandler> _linesHandler;
  RoutineHandle _drawing;
};

// What the moderators shall look at, of an airline.
class ReportPlayer : public ConfirmationPopup {
 public:
  class ReportReason;

  // `onReported` is called once the server has taken the report, with the airline's id.
  void Prepare(const APIJSON::AIRLINE::Profile& airline, std::function<void(int)> onReported);

  FIELDS_DECLARED(ReportPlayer)

 private:
  void ConfirmReport();
  void AllowSending();

  std::vector<Ref<ReportReason>> _reportReasonsList;  // name, liveries, communication
  Ref<Engine::Button> _send;
  int _companyId = 0;
  std::function<void(int)> _onReported;
};

// Their accessors, as HomePopupManager has those of everybody.
class ProfilePopupManager : public Component {
 public:
  static BigMapPopup* BigMap();
  static ReportPlayer* Report();  // a new one each time

  FIELDS(ProfilePopupManager, Component, _bigMapFactory, _reportFactory)

 protected:
  void OnCreated() override { SceneSingle<ProfilePopupManager>::Register(this, Wins::First); }

 private:
  static ProfilePopupManager& Instance() { return *Ref(SceneSingle<ProfilePopupManager>::Get()); }

  HomePopupFactory<BigMapPopup> _bigMapFactory;
  HomePopupFactory<ReportPlayer> _reportFactory;
};
