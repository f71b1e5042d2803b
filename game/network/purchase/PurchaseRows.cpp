/*
 * Fills the rows for a hub and for a route from the server's offers. Each Init first lets the base
 * class keep the offer in Source, then writes the labels. The samples registered here supply
 * models for rows that no grid fills.
 */
#include "game/network/purchase/PurchaseRows.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/views/Samples.h"
#include "game/world/DUVContainer.h"

COMPONENT(HubPurchaseElement)
COMPONENT(LinePurchaseElement)

namespace {

const SampleModel hubRowSample("HubToBuyHub", &MakeSample<APIJSON::HUBS::HubToBuyHub>);
const SampleModel routeRowSample("OpenHubLineAirport", &MakeSample<APIJSON::LINE::OpenHubLineAirport>);

// One that the world doesn't have is what the offer says of it, without a flag.
Ptr<DUVContainer::Airport> AirportOfOffer(const APIJSON::HUBS::HubToBuyHub& hub) {
  // The world's own record comes first; the copy made from the offer serves when the code isn't
  // known. So the result is never null and Init may dereference it.
  if (const auto known = Single<DUVContainer>().GetAirportWithIATA(hub.iata)) return known;
  const auto airport = Make<DUVContainer::Airport>();
  airport->i = hub.iata;
  airport->ct = hub.city;
  airport->n = hub.name;
  airport->cat = hub.category;
  return airport;
}

}  // namespace

void HubPurchaseElement::Init(const APIJSON::HUBS::HubToBuyHub& hub) {
  // Must come first: SetCategory and SetAuditDemand read Source, not the parameter.
  PurchaseGridElement::Init(hub);
  title = hub.name;
  _airportView->Init(*AirportOfOffer(hub));
  SetCategory();
  SetAuditDemand();
  _price->SetText(Wording::Dollars(hub.priceToPay));
  SetPromotion(hub.promoPercentage);
  // The tax is written during the tutorial only; otherwise the label keeps what it had.
  if (Single<API_CV_Info>().IsInTuto) _tutorialTax->SetText(Wording::Dollars(hub.tax));
}

void HubPurchaseElement::SetCategory() { _category->SetText(WriteNumber(Source.category)); }
void HubPurchaseElement::SetAuditDemand() { _demandView->Init(Source.auditPercentiles); }

// Doesn't set the flag, which has to be given separately through SetFlag.
void LinePurchaseElement::Init(const APIJSON::LINE::OpenHubLineAirport& line) {
  PurchaseGridElement::Init(line);
  title = line.name;
  _routeName->SetText(line.iata + " - " + line.city);
  _airportName->SetText(line.name);
  _category->SetText(WriteNumber(line.category));
  Object()->Require<HubAndLineCategoryTextureAdapter>().SetCategoryTexture(line.category);
  _distance->SetText(DomainFormatter::FormatKilometres(line.distance));
  _tax->SetText(Wording::Dollars(line.tax));
  _price->SetText(Wording::Dollars(line.price.final));
  SetPromotion(line.price.promoPercentage);
}
