#pragma once

#include "game/map/earth/FlatEarth.h"
#include "game/map/state/MapEvents.h"

// Moves the night over the flight radar's flat map, by a clock of its own that starts from the server's date.
class NightShiftHandler final : public Component {
 public:
  enum class Season { Spring, Summer, Autumn, Winter };

  static NightShiftHandler* Instance() { return SceneSingle<NightShiftHandler>::Registered(); }
  static Season GetSeason(const DateTime& date);
  static void ForceUpdate();

  float Division() const;  // the part of the day that has passed, from 0 to 1

  FIELDS(NightShiftHandler, Component, _flightRadarMapEvents, _nightTexture, _sunLatitudes)

 protected:
  void OnCreated() override;

 private:
  void OnLateUpdate() override;
  void SetUp();

  Ref<MapEvents> _flightRadarMapEvents;
  Ref<NightShade> _nightTexture;
  std::vector<float> _sunLatitudes;  // one for each season

  DateTime _date;
  Season _season = Season::Spring;
  double _startTime = 0;  // up to which the date has been advanced
  bool _hasBeenInitialized = false;
  bool _instantLateUpdate = false;
};
