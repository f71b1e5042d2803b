/*
 * Declares the component that shows an airline's profile with its small route map. SetValues
 * replaces the whole content and starts the gradual loading, while SetFigures renews just the
 * labels, gauges and picture, for data whose lists are unchanged. The routes, the hub count and
 * the routine handles are the state that loading, clearing and the large map share.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/ui/ScrollView.h"
#include "game/map/routes/LinesHandler.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/portraits/ProfilePicture.h"
#include "game/world/records/Airline.h"

// Everything that a profile tells of an airline: "progression/profiles/content". Routes, aircraft and badges come in
// over several frames.
class ProfileView : public Component {
 public:
  using Profile = APIJSON::AIRLINE::Profile;
  using Route = std::pair<Ptr<AirportOnMap>, Ptr<AirportOnMap>>;

  void SetValues(const Profile& profile);  // in place of what is there
  // Fresh ones. The lists and the page stay where they are.
  void SetFigures(const Profile& profile);
  void SetProfilePicture(const Profile& profile) { _picture->Initialize(profile.stars, profile.picture); }
  // Doesn't stop running routines itself. A LoadFlights caught in a pause finds no routes left and
  // ends its loop.
  void DestroyLines();
  // Something lies over the small map.
  void ShowLines(bool show) { _linesHandler->Object()->SetActive(show); }
  void OpenBigMap();

  FIELDS_DECLARED(ProfileView)
  OPERATIONS(ProfileView, OpenBigMap)

 private:
  void StopFilling();
  void SetRatings(const Profile& profile);
  // Takes the aircraft by value, because the routine goes on over later frames, when the caller's
  // profile may no longer exist.
  Routine LoadFleet(std::vector<APIJSON::AIRLINE::AircraftProfile> fleet);
  Routine LoadFlights();
  void InitBadges(const Profile& profile);
  Routine LoadBadges(std::vector<APIJSON::AIRLINE::Badge> badges, int currentBadge);

  Ref<Engine::ScrollView> _scrollView;
  Ref<ProfilePicture> _picture;
  Ref<Engine::Label> _companyName;
  Ref<Engine::Label> _userName;
  Ref<Engine::Label> _creationDate;
  Ref<Engine::Label> _ranking;
  Ref<Engine::Group> _alliance;
  Ref<Engine::Label> _allianceName;
  Ref<Engine::Label> _allianceRanking;
  Ref<Engine::Label> _hubCount;
  Ref<Engine::Label> _lineCount;
  Ref<Engine::Label> _aircraftCount;
  Ref<Engine::Label> _balance;
  Ref<Engine::Label> _valorization;

  Ref<UIGauge> _distraction;
  Ref<UIGauge> _priceAttractiveness;
  Ref<UIGauge> _punctuality;
  Ref<UIGauge> _security;
  Ref<UIGauge> _comfort;
  Ref<UIGauge> _ancRevenue;
  Ref<UIGauge> _expenses;
  Ref<UIGauge> _cargoSpeed;
  Ref<UIGauge> _cargoOffer;
  Ref<UIDoubleGauge> _paxDemand;

  Ref<Engine::Rect> _earthMap;
  Ref<LinesHandler> _linesHandler;
  Ref<Engine::Object> _planePrefab;
  Ref<Engine::Object> _planesGrid;
  Ref<Engine::Object> _badgeItemPrefab;
  Ref<Engine::Object> _badgesGrid;
  Ref<Engine::Object> _badgePanel;
  Ref<Engine::RawImage> _badgeTexture;

  // Start and end of each drawable line, complete before LoadFlights begins.
  std::vector<Route> _routes;
  int _hubs = 0;
  // Handles of the routines for the current airline. Finished ones stay in here until StopFilling
  // empties the list.
  std::vector<RoutineHandle> _filling;
};
