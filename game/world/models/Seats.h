#pragma once

#include <string>

#include "game/foundation/Engine.h"

namespace Models {
enum class Seats { Economic, Business, First, Cargo };
ENUM_NAMES(Seats, Economic, Business, First, Cargo)
}  // namespace Models

// One amount for each kind of seat.
template <class T>
struct SeatValues {
  T Economic = 0;
  T Business = 0;
  T First = 0;
  T Cargo = 0;

  T GetValue(Models::Seats seat) const {
    switch (seat) {
      case Models::Seats::Business: return Business;
      case Models::Seats::First: return First;
      case Models::Seats::Cargo: return Cargo;
      default: return Economic;
    }
  }

  friend SeatValues operator-(const SeatValues& a, const SeatValues& b) {
    return {a.Economic - b.Economic, a.Business - b.Business, a.First - b.First, a.Cargo - b.Cargo};
  }
  FIELDS(SeatValues, void, Economic, Business, First, Cargo)
};
using SeatsModel = SeatValues<int>;
using SeatsPercentilesModel = SeatValues<float>;

// What `get` says of a model for each kind of seat.
template <class Model, class T>
SeatValues<T> PerSeat(const Model& model, T (Model::*get)(Models::Seats) const) {
  using enum Models::Seats;
  return {(model.*get)(Economic), (model.*get)(Business), (model.*get)(First), (model.*get)(Cargo)};
}

// Where the picture of a territory's flag is.
struct FlagPath {
  std::string Value;

  FIELDS(FlagPath, void, Value)
};
