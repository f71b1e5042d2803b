#pragma once

#include "game/foundation/text/DomainFormatter.h"
#include "game/shop/catalogue/ShopOffer.h"

// What a card or a tooltip says of the aircraft that it shows: its figures, and either its seats or that it is a
// freighter.
template <class Shown>
struct WithAircraftFacts : Shown {
  template <class... Arguments>
  explicit WithAircraftFacts(const AircraftFigures& aircraft, Arguments&&... arguments)
      : Shown(std::forward<Arguments>(arguments)...),
        CategoryText(Converters::Aircraft::GetCategoryText(aircraft.Category)),
        SeatText(Converters::Aircraft::GetSeatText(aircraft.TotalSeats)),
        WearRateText(Converters::Aircraft::GetWearRate(aircraft.WearRate)),
        PayloadText(Converters::Aircraft::GetPayloadText(aircraft.Payload)),
        SpeedText(Converters::Aircraft::GetSpeedText(aircraft.Speed)),
        RangeText(Converters::Aircraft::GetRangeText(aircraft.RangeKm)),
        DisplaySeat(!aircraft.IsFullCargo()),
        DisplayCargo(aircraft.IsFullCargo()) {}

  Vudide::LocalizedString CategoryText, SeatText, WearRateText, PayloadText, SpeedText, RangeText;
  bool DisplaySeat, DisplayCargo;

  FIELDS(WithAircraftFacts, Shown, CategoryText, SeatText, WearRateText, PayloadText, SpeedText, RangeText, DisplaySeat,
         DisplayCargo)
};
