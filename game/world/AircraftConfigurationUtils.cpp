/*
 * Works out whether a mix of seats and cargo fits an aircraft, and what discount an order earns.
 * Counts become a weight and a number of seat places, these become percentages of the model's
 * limits, and the larger percentage decides on fit and on the room left. For discounts, the number
 * of aircraft and the total price are each looked up on a curve of straight pieces, then combined
 * and capped. Nothing is stored here; apart from the cargo question put to AirlineInfo, results
 * depend on the arguments.
 */
#include "game/world/AircraftConfigurationUtils.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "game/world/AirlineInfo.h"

// The server reckons the same in single precision: a fused multiply-add would round differently.
#pragma clang fp contract(off)

namespace AircraftConfigurationUtils {

using Engine::RoundHalfToEven;
using Models::Seats;

// ---------------------------------------------------------------- Cabins

float GetWeight(Seats seats) {
  switch (seats) {
    case Seats::Business: return 0.125f;
    case Seats::First: return 0.15f;
    case Seats::Cargo: return 1;
    default: return 0.1f;
  }
}

float GetVolume(Seats seats) {
  switch (seats) {
    case Seats::Economic: return 1;
    case Seats::Business: return 1.8f;
    case Seats::First: return 4.2f;
    // Cargo ends up here and takes no seat places.
    default: return 0;
  }
}

double GetWeight(int eco, int business, int first, int cargo) {
  // Products and sum stay in float, and only the rounding below widens to double. 100 economic, 10
  // business and 4 first seats weigh 10 + 1.25 + 0.6 = 11.85.
  const auto of = [](int count, Seats seats) { return static_cast<float>(count) * GetWeight(seats); };
  const float weight =
      of(eco, Seats::Economic) + of(business, Seats::Business) + of(first, Seats::First) + of(cargo, Seats::Cargo);
  return RoundHalfToEven(weight, 2);
}

double GetVolume(int eco, int business, int first) {
  const auto of = [](int count, Seats seats) { return static_cast<float>(count) * GetVolume(seats); };
  // Float sums can depend on their order, so rearranging the terms may change the last digits.
  return of(business, Seats::Business) + of(eco, Seats::Economic) + of(first, Seats::First);
}

double GetPercentFillLoad(int eco, int business, int first, int cargo, double maxLoad) {
  return GetWeight(eco, business, first, cargo) * 100 / maxLoad;
}

double GetPercentFillVolume(int eco, int business, int first, int maxSeats) {
  return GetVolume(eco, business, first) * 100 / maxSeats;
}

// An empty cabin with a load limit of 0 divides 0 by 0; that NaN counts as not allowed. It is
// tested on the load, since percent may hold the volume instead. Rounding lets 100.000001 pass as
// full.
bool Fill::IsAllowed() const { return !std::isnan(loadFillPrc) && RoundHalfToEven(percent, 5) <= 100; }

Fill GetBestFillPercent(int eco, int business, int first, int cargo, int maxSeats, double maxLoad) {
  const double load = GetPercentFillLoad(eco, business, first, cargo, maxLoad);
  // Leaves before the division by maxSeats, with the load as the limit.
  if (maxSeats == 0) return {load, true, load, 0};
  const double volume = GetPercentFillVolume(eco, business, first, maxSeats);
  const bool fromLoad = load > volume;
  return {fromLoad ? load : volume, fromLoad, load, volume};
}

bool IsAllowed(int eco, int business, int first, int cargo, int maxSeats, double maxLoad) {
  return GetBestFillPercent(eco, business, first, cargo, maxSeats, maxLoad).IsAllowed();
}

float GetEmptiness(int eco, int business, int first, int cargo, int maxSeats, double maxLoad) {
  const double left = 100 - GetBestFillPercent(eco, business, first, cargo, maxSeats, maxLoad).percent;
  // An overfull cabin would come out negative and is held at 0. Halves go to the even number: a
  // fill of 62.5 leaves 37.5, which becomes 38.
  return std::isnan(left) ? 0 : std::clamp(static_cast<float>(RoundHalfToEven(left)), 0.F, 100.F);
}

int GetCargoInitValue(bool isFullCargo, double payload, int eco, int bus, int first) {
  if (!Single<AirlineInfo>().HasCargo()) return 0;
  // A full cargo aircraft ignores the seat counts. With a payload of 20.5 and 100 economic seats,
  // 10.5 is left and 10 is returned; seats heavier than the payload give 0.
  const double left = isFullCargo ? payload : payload - GetWeight(eco, bus, first, 0);
  return std::max(Engine::ToInt32(std::floor(left)), 0);
}

// ---------------------------------------------------------------- Discounts

namespace {

struct DiscountPoint {
  double x;
  float percent;
};
constexpr DiscountPoint CountCurve[] = {{1, 0}, {3, 1}, {7, 2}, {12, 3}, {16, 4}, {22, 5}, {30, 6}};
constexpr DiscountPoint PriceCurve[] = {{1, 0},      {225e6, 1},  {487e6, 2},  {750e6, 3},  {1050e6, 4}, {1425e6, 5},
                                        {2250e6, 6}, {3150e6, 7}, {4800e6, 8}, {6000e6, 9}, {7500e6, 10}};
constexpr double DiscountBeyondTheCurves = 10;

// The straight piece that x lies on, reckoned in the precision of x. A point belongs to the piece below it.
template <class Number>
double DiscountOn(std::span<const DiscountPoint> curve, Number x) {
  for (std::size_t i = 1; i < curve.size(); ++i) {
    // Skips pieces that end before x, so the first one left is the right one; the points must
    // therefore stay in ascending order.
    if (x > curve[i].x) continue;
    const auto x1 = static_cast<float>(curve[i - 1].x);
    // For 5 aircraft the piece runs from 3 to 7: slope 0.25, intercept 1 - 0.75 = 0.25, result
    // 1.5.
    const float slope = (curve[i].percent - curve[i - 1].percent) / (static_cast<float>(curve[i].x) - x1);
    const float intercept = curve[i - 1].percent - x1 * slope;
    return RoundHalfToEven(slope * x + intercept, 2);
  }
  return DiscountBeyondTheCurves;
}

}  // namespace

double GetDiscountBasedOnAircraftNumber(int n) { return n < 0 ? 0 : DiscountOn(CountCurve, static_cast<float>(n)); }

double GetDiscountBasedOnTotalPrice(double totalPrice) { return DiscountOn(PriceCurve, totalPrice); }

double GetGeneralDiscount(int nAircraft, double totalPrice, double discountMax) {
  // A single aircraft gets no discount, however high its price.
  if (nAircraft < 2) return 0;
  const double byCount = GetDiscountBasedOnAircraftNumber(nAircraft);
  const double byPrice = GetDiscountBasedOnTotalPrice(totalPrice);
  // 7 aircraft for 225 million earn 2 and 1, so 2 + 0.5 = 2.5, unless discountMax is lower.
  return std::min(RoundHalfToEven(std::max(byCount, byPrice) + std::min(byCount, byPrice) * 0.5, 2), discountMax);
}

Models::Dollars ApplyReductionOnPrice(const Models::Dollars& price, double discount) {
  // Rounded to whole dollars: 1000 less 2.5 percent is 975.
  return Models::Dollars(Engine::ToInt64(RoundHalfToEven((100 - discount) * static_cast<double>(price.Value()) / 100)));
}

}  // namespace AircraftConfigurationUtils
