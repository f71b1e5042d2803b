#pragma once

#include "engine/ui/Graphic.h"
#include "game/world/models/LineInfoAgenda.h"

// The small things that the week's grid is made of.

class LocalizedDay : public Component {
 public:
  static std::string GetLocalizedDayName(DayOfWeek dayOfWeek);  // throws std::out_of_range for what is no day

  FIELDS(LocalizedDay, Component, _dayLabel, _day, _abbreviatedDayName)

 private:
  void OnStart() override;

  Ref<Engine::Label> _dayLabel;
  int _day = 0;  // Sunday is 0
  bool _abbreviatedDayName = false;
};

// On a label.
class LocalizedHour : public Component {
 public:
  void SetHour(int hour) { _hour = hour; }  // before its start

  FIELDS(LocalizedHour, Component, _hour)

 private:
  void OnStart() override;

  int _hour = 0;
};

// Fills its object with a cell for each hour. They bear its name: "Tuesday 14h".
class HourCells : public Component {
 public:
  const std::vector<Engine::Object*>& Cells();  // made when they are first needed
  void SetColor(const Color& color);

  FIELDS(HourCells, Component, _cell, _firstX, _step)

 private:
  void OnStart() override { Cells(); }

  Ref<Engine::Object> _cell;
  float _firstX = 0;  // of the left edge of midnight's
  float _step = 0;
};

// The demand of one day in the four classes: green where some is left, red where seats stay empty.
class DayDemandView : public Component {
 public:
  void Show(const Demand& demand);

  // For an airline without cargo it only hides the container.
  static void UpdateCargoInfo(Engine::Label& label, int cargoValue, Engine::Object& cargoContainer, bool withColor);

  FIELDS(DayDemandView, Component, _ecoLabel, _businessLabel, _firstLabel, _cargoLabel, _cargoContainer)

 private:
  Ref<Engine::Label> _ecoLabel;
  Ref<Engine::Label> _businessLabel;
  Ref<Engine::Label> _firstLabel;
  Ref<Engine::Label> _cargoLabel;
  Ref<Engine::Object> _cargoContainer;
};

class DeleteFlightPanel : public Component {
 public:
  bool ObjectIsInDeletionArea(Vector2 screenPosition) const { return _deletionArea->Contains(screenPosition); }

  FIELDS(DeleteFlightPanel, Component, _deletionArea)

 private:
  Ref<Engine::Rect> _deletionArea;
};
