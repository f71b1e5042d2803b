#pragma once

#include "localserver/world/sideviews/Canvas.h"

namespace Local {

// A model's shape from the side, in metres: the nose at x = 0, the centre line at y = 0, y upward.
struct Airframe {
  enum class Engines { Propeller, UnderWing, Rear };
  enum class Decks { One, Hump, Two };

  double length = 0;
  double height = 0;  // of the body; most other measures are shares of it
  int engineCount = 2;
  Engines engines = Engines::UnderWing;
  double fan = 0;  // diameter
  Decks decks = Decks::One;
  bool hasHighWing = false;
  bool hasTTail = false;
  bool hasWinglets = false;
  bool isFreighter = false;

  static const Airframe& Of(int model);

  // So many body heights behind the nose or before the tail's end, and above the centre line.
  Spot Fore(double back, double up) const { return {back * height, up * height}; }
  Spot Aft(double forward, double up) const { return {length - forward * height, up * height}; }

  double HumpEnd() const { return length * (isFreighter ? 0.22 : 1.0 / 3); }
  Spot WingRoot() const;  // its leading edge
  double Chord() const;
  Spot WingTip() const;
  double Ground() const;  // the y on which it stands

  Outline Body() const;
  Outline Fin() const;
  Outline Cockpit() const;
  Outline Fairing() const;
  Outline Wing() const;
  Outline Winglet() const;
  Outline Tailplane() const;
};

}  // namespace Local
