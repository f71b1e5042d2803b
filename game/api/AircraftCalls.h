#pragma once

#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/FlightDetails.h"
#include "game/world/records/PurchaseOrder.h"

// The fleet: aircraft to buy, to lease, to look after and to sell.
namespace Api::AircraftCalls {

namespace AIRCRAFTS = APIJSON::AIRCRAFTS;
using APIJSON::FLIGHT::FlightDetail::Aircraft_ShowFlightsResult;
using APIJSON::GLOBAL::BaseMessage;

// clang-format off
inline constexpr ServerCall<AIRCRAFTS::AircraftId(int id)>
    AircraftDetail{"AIRCRAFTS_AircraftDetail", "GET /aircraft/{0}"};
// "short", "middle", "long", "cargo" or "all_haul".
inline constexpr ServerCall<AIRCRAFTS::AircraftBuyList(std::string category)>
    BuyList{"AIRCRAFTS_AircraftBuyingList", "GET /aircraft/buy/list/{0}"};
inline constexpr ServerCall<AIRCRAFTS::ModelList(bool withLoading)>
    Models{"AIRCRAFTS_Models", "GET /aircraft/model", "", {.loaderWhen = 0}};
// The flights of the day that the timestamp lies in.
inline constexpr ServerCall<Aircraft_ShowFlightsResult(std::string aircraftID, std::string timestamp, int page)>
    FlightList{"AIRCRAFTS_Flights", "GET /aircraft/{0}/flights/{1}/{2}"};

inline constexpr ServerCall<AIRCRAFTS::BoughtMultipleAircraft(std::vector<AircraftPurchaseElementPayloadWeb> payload,
                                                              bool purchaseAssistance)>
    BuyMultiple{"AIRCRAFTS_BuyMultiple", "POST /aircraft/buymultiple", "purchaseAssistance={1}&aircrafts={0}"};
// The values: economy, business and first-class seats, tonnes of cargo. A livery of -1 is none.
inline constexpr ServerCall<AIRCRAFTS::BoughtAircraft(int aircraftId, int quantity, std::string name,
                                                      std::vector<int> values, int hubId, bool purchaseAssistance,
                                                      int aircraftSkinId)>
    Buy{"AIRCRAFTS_BuyAircraft", "POST /aircraft/buy",
        "aircraftId={0}&quantity={1}&name={2|default}&seatsEco={3.0}&seatsBus={3.1}&seatsFirst={3.2}&payload={3.3}"
        "&hubId={4}&purchaseAssistance={5:True}&aircraftSkinId={6|}"};
inline constexpr ServerCall<AIRCRAFTS::RentedAircraft(int aircraftRetailerOfferId, std::string name, int weeks,
                                                      int hubId)>
    Rent{"AIRCRAFTS_RentAircraft", "POST /aircraft/rent",
        "aircraftRetailerOfferId={0}&name={1|default}&weeks={2}&hubId={3}"};
inline constexpr ServerCall<AIRCRAFTS::SoldAircraft(int aircraftId)>
    SellOrStopRent{"AIRCRAFTS_SellAircraft", "POST /aircraft/sellOrStopRent", "aircraftId={0}"};

inline constexpr ServerCall<BaseMessage(std::string aircraftID, std::string hubId)>
    AssignToHub{"AIRCRAFTS_AssignHub", "POST /aircraft/{0}/assignHub", "hubId={1}&aircraftID={0}"};
// The check: "A" or "D".
inline constexpr ServerCall<AIRCRAFTS::RepairedAircraft(std::string aircraftID, std::string checkType)>
    Repair{"AIRCRAFTS_Repair", "POST /aircraft/{0}/repair", "check={1}&aircraftID={0}"};
inline constexpr ServerCall<AIRCRAFTS::ReconfiguratedAircraft(std::string aircraftID, std::string name,
                                                              std::string seatsEco, std::string seatsBus,
                                                              std::string seatsFirst, std::string payload)>
    Reconfigure{"AIRCRAFTS_Reconfig", "POST /aircraft/reconfigure",
        "aircraftId={0}&name={1|-}&seatsEco={2}&seatsBus={3}&seatsFirst={4}&payload={5}"};
// clang-format on

// The radar knows its flights by their own ids and by those of their plannings.
Observable<AIRCRAFTS::CurrentFlightInfo> CurrentFlight(const std::string& aircraftId, const std::string& flightId,
                                                       bool isPlanningId);
// A quick extension, from the fleet list, can run beside a full one.
Observable<AIRCRAFTS::ExtendRental> ExtendRent(const std::string& aircraftID, int days, const std::string& name,
                                               bool isQuick);

}  // namespace Api::AircraftCalls
