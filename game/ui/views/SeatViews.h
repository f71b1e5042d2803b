#pragma once

#include "game/world/models/Seats.h"

// Marks the part of a row that belongs to one kind of seat, for the views below it.
class SeatTag : public Component {
 public:
  Models::Seats Seat() const { return _seat; }
  FIELDS(SeatTag, Component, _seat)

 private:
  Models::Seats _seat = Models::Seats::Economic;
};
