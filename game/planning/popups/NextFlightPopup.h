#pragma once

#include "game/foundation/text/Clocks.h"
#include "game/planning/week/Planning.h"
#include "game/ui/micro/HomePopupManager.h"

// Counts down to the next take-off of an aircraft: in the game's time, and on a faster server in real time too.
class NextFlightPopup : public MicroPopup {
 public:
  // The date in the game. From then on the popup's clock runs by itself, at the game's speed.
  void SetLastServerDateTime(const DateTime& date) { _clock.SetTime(date); }
  DateTime LastServerDateTime() const { return _clock.Time(); }

  using MicroPopup::Open;
  void Open(const Planning& planning);  // one without flights closes it
  void Close() override;

  Signal<> OnClose;

  FIELDS(NextFlightPopup, MicroPopup, _speedLabel, (OnClose, "onClose"))

 private:
  struct GameClock : ReceivedTime {
    static int Speed();
    DateTime Time() const { return TimeAt(Speed()); }
  };

  void OnFixedStep() override;
  void Refresh();

  Ref<Engine::Label> _speedLabel;  // may be missing

  GameClock _clock;
  bool _running = false;
  DateTime _takeOff;
};

using HomeNextFlightPopupFactory = HomePopupFactory<NextFlightPopup>;

// Among the small popups of the main scene.
class NextFlightPopupManager : public Component {
 public:
  static ::NextFlightPopup* NextFlightPopup();

  FIELDS(NextFlightPopupManager, Component, _nextFlightFactory)

 private:
  void OnCreated() override;

  HomeNextFlightPopupFactory _nextFlightFactory;
};
