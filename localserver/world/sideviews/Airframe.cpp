/*
 * Turns the rows of the aircraft table into side-view measures and derives the outlines of an
 * aircraft's parts from them, in metres. Nose and tail are laid out in body heights through Fore
 * and Aft, so they keep their shape while the stretch between them grows with the length. WingRoot
 * and Chord are the base for the wing, its tip, the winglet and the fairing, and WingRoot also for
 * the ground, so a change to either moves several parts together.
 */
#include "localserver/world/sideviews/Airframe.h"

#include <algorithm>

#include "localserver/world/Tables.h"

namespace Local {
namespace {

// The columns are taken by position, so the table's order must match. An unknown word isn't
// refused: engines fall back to UnderWing, decks to One. A 0 in column 6 makes a freighter.
Airframe ReadAirframe(const Cells& row) {
  using Engines = Airframe::Engines;
  using Decks = Airframe::Decks;
  return {.length = Fraction(row[7]),
          .height = Fraction(row[8]),
          .engineCount = Whole(row[9]),
          .engines = row[10] == "propeller" ? Engines::Propeller
                     : row[10] == "rear"    ? Engines::Rear
                                            : Engines::UnderWing,
          .fan = Fraction(row[11]),
          .decks = row[12] == "hump"  ? Decks::Hump
                   : row[12] == "two" ? Decks::Two
                                      : Decks::One,
          .hasHighWing = row[13] == "high",
          .hasTTail = row[14] == "T",
          .hasWinglets = row[15] == "1",
          .isFreighter = Whole(row[6]) == 0};
}

// A wing or a tailplane that points at the viewer: an aerofoil at its root, narrowing to its tip.
Outline Blade(Spot root, double chord, Spot tip, double tipChord) {
  // The outline runs from the root over the upper side to the tip, along the tip's chord, then
  // back by the trailing edge and the underside.
  const double thick = chord * 0.075;
  return Outline(root)
      .Curve({root.x, root.y + thick}, {root.x + chord * 0.15, root.y + thick * 1.3}, tip)
      .Line({tip.x + tipChord, tip.y})
      .Line({root.x + chord * 1.02, root.y + (tip.y - root.y) * 0.18})
      .Line({root.x + chord, root.y - thick * 0.4})
      .Curve({root.x + chord * 0.5, root.y - thick * 1.2}, {root.x, root.y - thick * 1.3}, root);
}

}  // namespace

const Airframe& Airframe::Of(int model) {
  // Read once, on the first call, and never changed after, so the returned references stay valid.
  static const auto frames = [] {
    std::vector<Airframe> read;
    for (const Cells& row : ReadTable("aircraft.csv")) read.push_back(ReadAirframe(row));
    return read;
  }();
  // Models count from 1 in the order of the rows; at() throws for a number outside the table, 0
  // included.
  return frames.at(model - 1);
}

Spot Airframe::WingRoot() const {
  // For a body 40 long and 4 high with one deck and engines under a low wing, the root is at
  // {15.2, -1.08}. A high wing starts at the top of the body instead.
  const double share = engines == Engines::Rear ? 0.44 : decks == Decks::One ? 0.38 : 0.34;
  return {length * share, height * (hasHighWing ? 0.5 : -0.27)};
}

double Airframe::Chord() const { return engines == Engines::Propeller ? height * 1.05 : height * 0.8 + length * 0.08; }

Spot Airframe::WingTip() const {
  const Spot root = WingRoot();
  // A propeller aircraft's tip is measured up from the root, but a jet's from the centre line, so
  // a jet's high wing slopes down to its tip. The 40 by 4 jet has a chord of 6.4 and its tip at
  // about {25.6, 0.08}.
  if (engines == Engines::Propeller) return {root.x + Chord() * 0.3, root.y + height * (hasHighWing ? 0.14 : 0.3)};
  return {root.x + Chord() * (engines == Engines::Rear ? 1.2 : 1.62), height * (decks == Decks::Two ? 0.06 : 0.02)};
}

double Airframe::Ground() const {
  const double underBody = -height * 0.7 - 0.5;
  if (engines == Engines::Rear) return underBody;
  // The lower of belly clearance and engine clearance wins. At height 4 the body asks for -3.3; a
  // fan of 2 under a root at -1.08 asks for -3.78 and so sets the ground, while a fan of 1.5 would
  // not.
  return std::min(underBody, WingRoot().y - fan * (engines == Engines::UnderWing ? 1.35 : 0.5));
}

// Runs from the nose over the back to the tail and returns along the belly. The straight belly
// lies between 1.6 heights from the nose and 3 from the tail, so a length below 4.6 heights would
// fold it back on itself.
Outline Airframe::Body() const {
  const Spot tip = Fore(0, -0.16);
  Outline body(tip);
  switch (decks) {
    case Decks::One:
      body.Curve(Fore(0, -0.03), Fore(0.2, 0.04), Fore(0.44, 0.13))
          .Curve(Fore(0.72, 0.4), Fore(1.1, 0.5), Fore(1.7, 0.5));
      break;
    case Decks::Hump:
      body.Curve(Fore(0, 0), Fore(0.4, 0.2), Fore(0.74, 0.38))
          .Curve(Fore(1, 0.66), Fore(1.3, 0.76), Fore(1.9, 0.76))
          .Line({HumpEnd(), height * 0.76})
          .Curve({HumpEnd() + height * 0.7, height * 0.76}, {HumpEnd() + height * 0.9, height * 0.5},
                 {HumpEnd() + height * 1.7, height * 0.5});
      break;
    case Decks::Two:
      body.Curve(Fore(0, -0.06), Fore(0.14, 0), Fore(0.28, 0.09)).Curve(Fore(0.6, 0.42), Fore(1, 0.5), Fore(1.7, 0.5));
      break;
  }
  return body.Line(Aft(2, 0.5))
      .Curve(Aft(1.2, 0.5), Aft(0.5, 0.42), Aft(0, 0.33))
      .Line(Aft(0, 0.21))
      .Curve(Aft(0.9, -0.06), Aft(2, -0.5), Aft(3, -0.5))
      .Line(Fore(1.6, -0.5))
      .Curve(Fore(0.8, -0.5), Fore(0, -0.38), tip);
}

Outline Airframe::Fin() const {
  const double top = hasTTail ? 0.72 : 0.5;  // a tailplane needs more to sit on
  // Both lower corners lie inside the body, so no gap shows where the fin meets its curved back.
  return Outline(Aft(2.75, 0.46))
      .Line(Aft(2.75, 0.5))
      .Curve(Aft(2.2, 0.54), Aft(1.97, 0.58), Aft(1.8, 0.78))
      .Line(Aft(0.26 + top, 1.93))
      .Curve(Aft(0.21 + top, 1.99), Aft(0.17 + top, 2), Aft(0.1 + top, 2))
      .Line(Aft(0.17, 2))
      .Line(Aft(0.55, 0.35));
}

Outline Airframe::Cockpit() const {
  switch (decks) {
    case Decks::Hump: return Outline::Polygon({Fore(0.7, 0.4), Fore(0.84, 0.51), Fore(1.14, 0.51), Fore(1.17, 0.42)});
    case Decks::Two: return Outline::Polygon({Fore(0.2, 0.06), Fore(0.3, 0.15), Fore(0.56, 0.14), Fore(0.59, 0.06)});
    default:
      // Limits the window to 0.7 m on a large body: at height 4 the share stays 0.17, or 0.68 m,
      // and at height 6 it falls to about 0.117.
      const double rise = std::min(0.17, 0.7 / height);
      return Outline::Polygon({Fore(0.4, 0.13), Fore(0.42 + rise, 0.13 + rise), Fore(0.66 + rise * 1.6, 0.12 + rise),
                               Fore(0.7 + rise * 1.6, 0.16), Fore(0.62 + rise * 1.3, 0.11)});
  }
}

Outline Airframe::Fairing() const {
  const double middle = WingRoot().x + Chord() * 0.55;
  // The ellipse reaches down to -0.565 heights, a little below the belly at -0.5, which makes the
  // bulge.
  return Outline::Ellipse({middle, -height * 0.4}, Chord() * (hasHighWing ? 2 : 1.7), height * 0.33);
}

Outline Airframe::Wing() const {
  return Blade(WingRoot(), Chord(), WingTip(), Chord() * (engines == Engines::Propeller ? 0.5 : 0.16));
}

Outline Airframe::Winglet() const {
  const auto [x, y] = WingTip();
  // 0.16 is also the tip chord that Wing gives jets; change both together, or the winglet no
  // longer fits the tip.
  const double chord = Chord() * 0.16, rise = 0.7 + height * 0.24;
  return Outline({x - chord * 0.2, y - 0.04})
      .Curve({x + chord * 0.3, y}, {x + chord * 0.5, y + rise * 0.3}, {x + chord * 0.5 + rise * 0.55, y + rise})
      .Line({x + chord * 0.85 + rise * 0.55, y + rise})
      .Line({x + chord, y - 0.04});
}

Outline Airframe::Tailplane() const {
  // Sits just below the top of the fin, which ends at 2 heights; the other kind starts within the
  // tail of the body.
  if (hasTTail) return Blade(Aft(1.02, 1.96), height * 0.92, Aft(0.2, 2.06), height * 0.3);
  return Blade(Aft(1.4, 0.2), height * 0.88, Aft(0.22, 0.46), height * 0.28);
}

}  // namespace Local
