/*
 * Derives what screens show from server records: the label lines of an offer, the auction pool for
 * a number of stars, the two ends of a flight as map airports, and an aircraft name within a
 * length. The functions keep no state and work on the record they are given; only the pool look-up
 * reads shared data, the first loading reply in LoadingContainer.
 */
#include "game/world/ApiExtensions.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Numbers.h"
#include "game/world/AirportOnMap.h"
#include "game/world/LoadingContainer.h"
#include "game/world/models/Alliances.h"

using APIJSON::OLD_SHOP::Offer;

namespace {

// Takes any record type with a public label, so aircraft and skins share it. The order of the
// items is kept.
template <class T>
std::vector<std::string> LabelsOf(const std::vector<T>& items) {
  std::vector<std::string> labels;
  std::ranges::transform(items, std::back_inserter(labels), &T::label);
  return labels;
}

}  // namespace

bool ApiExtensions::IsInAlliance(const Models::Alliance::AllianceProfile& profile) { return profile.Id != 0; }

std::vector<std::string> ApiExtensions::GetOfferContentLabels(const Offer& offer,
                                                              const DateTime& shopRequestIrlDateTime) {
  // The order of this table is the order of the labels. CVC, TC and tickets depend on the date of
  // the shop request, while both dollar amounts are read straight from the content.
  const std::pair<double, const char*> amounts[] = {
      {offer.GetCVCAmount(shopRequestIrlDateTime), ":cvc:"},
      {offer.GetTcAmount(shopRequestIrlDateTime), ":tc:"},
      {offer.content.dollarAmount, ":dollars:"},
      {offer.content.researchDollarAmount, ":rdollars:"},
      {offer.GetTicketAmount(shopRequestIrlDateTime), ":tickets:"},
  };
  std::vector<std::string> labels;
  for (const auto& [amount, currency] : amounts) {
    // Amounts of zero or less get no line: 50 CVC, 0 TC and 2 tickets give two labels. An offer
    // with no amounts, aircraft or skins gives an empty list.
    if (amount > 0) labels.push_back(CVTools::AddCurrencyAndFormat(amount, currency));
  }
  std::ranges::move(GetAircraftLabels(offer), std::back_inserter(labels));
  std::ranges::move(GetSkinLabels(offer), std::back_inserter(labels));
  return labels;
}

std::vector<std::string> ApiExtensions::GetAircraftLabels(const Offer& offer) {
  return LabelsOf(offer.content.aircraftList);
}
std::vector<std::string> ApiExtensions::GetSkinLabels(const Offer& offer) { return LabelsOf(offer.content.skins); }

APIJSON::LOADING::AuctionPool AuctionPoolHelper::GetPoolByStar(int stars) {
  const auto& loading = Single<LoadingContainer>().Loading1();
  // The cast turns a negative index into a huge one, so the single upper bound check below rejects
  // it too.
  const auto index = static_cast<std::size_t>(GetPoolIndex(stars));
  if (!loading || index >= loading->auctionRules.pools.size()) return {};
  return loading->auctionRules.pools[index];
}

std::pair<Ptr<AirportOnMap>, Ptr<AirportOnMap>> FlightConstants::GetDepartureAndArrival(
    const APIJSON::FLIGHT::Flights& flight) {
  using APIJSON::DUV_HUBS::HubStatus;
  const auto status = static_cast<HubStatus>(flight.hubStatus);
  const auto onMap = [&](const APIJSON::FLIGHT::Airport& airport) {
    const auto place = Make<AirportOnMap>(airport.id, WorldCoordinate{airport.latitude, airport.longitude});
    place->IATA = airport.iata;
    // A hub that is still being unfrozen counts as frozen here. The status belongs to the flight,
    // so both ends get the same flag.
    place->isFrozen = status == HubStatus::Frozen || status == HubStatus::BeingUnfrozen;
    return place;
  };
  return {onMap(flight.airports.start), onMap(flight.airports.end)};
}

std::string ModelUtils::ShortenAircraftNameIfNeeded(const APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile& aircraft,
                                                    int maxChar, bool additionalCheck) {
  // When the model is not found, the aircraft's own name stands alone.
  const auto model = aircraft.Model();
  const std::string name = model ? ModelAndName(model->n, aircraft.n) : aircraft.n;
  // maxChar counts only with additionalCheck; otherwise the limit is the largest int, which no
  // real name reaches.
  return ShortenAircraftNameIfNeeded(name, additionalCheck ? maxChar : std::numeric_limits<int>::max());
}
