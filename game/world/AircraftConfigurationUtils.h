#pragma once

#include "game/foundation/text/Currency.h"
#include "game/world/models/Seats.h"

// What fits into an aircraft, and what an order of several saves. Every seat weighs against the payload and takes of
// the seat places; cargo only weighs.
namespace AircraftConfigurationUtils {

float GetWeight(Models::Seats seats);  // of one, in tonnes
float GetVolume(Models::Seats seats);  // of one, in seat places
double GetWeight(int eco, int business, int first, int cargo);
double GetVolume(int eco, int business, int first);

double GetPercentFillLoad(int eco, int business, int first, int cargo, double maxLoad);
double GetPercentFillVolume(int eco, int business, int first, int maxSeats);

// How full a cabin is, in percent. A model without seat places is limited by its load alone.
struct Fill {
  double percent = 0;    // the one of the two that limits it
  bool fromLoad = true;  // at a tie it is the seat space
  double loadFillPrc = 0;
  double loadVolumePrc = 0;

  bool IsAllowed() const;  // neither too heavy nor too many
};
Fill GetBestFillPercent(int eco, int business, int first, int cargo, int maxSeats, double maxLoad);
bool IsAllowed(int eco, int business, int first, int cargo, int maxSeats, double maxLoad);
float GetEmptiness(int eco, int business, int first, int cargo, int maxSeats, double maxLoad);  // 0 to 100

// The whole tonnes that are left beside the seats; none for an airline that carries no cargo.
int GetCargoInitValue(bool isFullCargo, double payload, int eco, int bus, int first);

// Discounts are percentages. The larger of the two below counts whole, the smaller one half.
double GetGeneralDiscount(int nAircraft, double totalPrice, double discountMax);
double GetDiscountBasedOnAircraftNumber(int n);
double GetDiscountBasedOnTotalPrice(double totalPrice);
Models::Dollars ApplyReductionOnPrice(const Models::Dollars& price, double discount);

}  // namespace AircraftConfigurationUtils
