/*
 * Turns a cabin's seats and cargo into tonnes, stacks them in one gauge and sets their total
 * against what the model lifts. The total is read back from the stacked gauge, so its values have
 * to be set before the payload gauge is filled.
 */
#include "game/fleet/condition/SeatDistribution.h"

#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/world/AirlineInfo.h"

COMPONENT(AircraftSeatDistributionView)

void AircraftSeatDistributionView::Init(int eco, int bus, int first, float payload, float modelPayload) {
  const bool hasCargo = Single<AirlineInfo>().HasCargo();
  _cargoObject->SetActive(hasCargo);
  _totalSeatLabel->SetText(
      Wording::Sentence("Popup/PopupDetailAvion/Seats", {{"#COUNT", Wording::Count(std::int64_t{eco} + bus + first)}}));

  // Pairs the weight with its caption: 100 economy seats at 0.1 weigh 10 tonnes, while the caption
  // still counts 100.
  const auto seats = [](int count, float factor, std::string_view key) {
    return std::pair(static_cast<float>(count) * factor, Translation(key) + ": " + Wording::Count(count));
  };
  const std::string tonnes = hasCargo ? Wording::Count(payload) + " " + Translation("BaseTranslation/Tons/Short") : "0";
  _stackedGauge->SetGaugeValues({seats(eco, ECO_PAYLOAD_FACTOR, "BaseTranslation/Economy/Light"),
                                 seats(bus, BUS_PAYLOAD_FACTOR, "BaseTranslation/Business/Light"),
                                 seats(first, FIRST_PAYLOAD_FACTOR, "BaseTranslation/First/Light"),
                                 {payload, Translation("BaseTranslation/Cargo/Light") + ": " + tonnes}});

  const float used = _stackedGauge->GetTotal();
  const std::string share = WriteByPattern(used, "0.##") + "/" + WriteByPattern(modelPayload, "0.##");
  // In percent: 15 of 20 tonnes give 75. A model without payload gives 0 instead of a division by
  // zero.
  _payloadGauge->SetGaugeFill(modelPayload > 0 ? used / modelPayload * 100 : 0, share);
  _payloadLabel->SetText(Wording::WithValue("Popup/PopupDetailAvion/Payload", share));
}
