/*
 * Keeps an aircraft order: its lines with their seats, hub, route and skin, and the totals and
 * prices over them. A line refuses seats that don't fit and fills up to the most that do. The
 * order derives its aircraft count from the lines' quantities by itself, but the price in ZURedod
 * is published only when ComputeSkinPriceToPaidForEachElement is called. That call therefore has
 * to follow changes to lines, quantities or skins, before the price is shown or read.
 */
#include "game/fleet/order/Order.h"

#include <algorithm>
#include <limits>
#include <set>

#include "game/foundation/reactive/Collections.h"
#include "game/world/DUVContainer.h"

namespace Rules = AircraftConfigurationUtils;
using Models::Dollars;
using Models::ZURedod;

// ---------------------------------------------------------------- A line

AircraftPurchaseElementPayload::AircraftPurchaseElementPayload(const AircraftPurchaseModel& model, std::int64_t hubId)
    : _model(model),
      _hubId(hubId),
      _skinPath(model.AircraftSkinPath),
      _superBigSkinPath(model.AircraftSuperBigSkinPath) {
  using enum Models::Seats;
  // A negative amount in the catalogue becomes 0, so that the counts start at 0 or more.
  for (const Seats seats : {Economic, Business, First, Cargo})
    Count(seats).SetValue(std::max(model.GetSeatAmount(seats), 0));
  const auto load = CombineLatest(Count(Economic), Count(Business), Count(First), Count(Cargo)) |
                    Map([](int eco, int business, int first, int cargo) {
                      return static_cast<float>(Rules::GetWeight(eco, business, first, cargo));
                    });
  // The first load passes at once, so the property has a value from the start. Later ones wait for
  // the end of the frame: changing Economic and then Business within one frame gives one new load,
  // not a passing one in between.
  _currentLoad = Merge(load | Take(1), load | Skip(1) | LastOfFrame()) | ToProperty();
}

ReadOnlyProperty<Models::DollarsAndZURedod> AircraftPurchaseElementPayload::TotalPriceProperty() const {
  // The model's price is fixed for the line, so it is captured once and only the quantity is
  // followed. The livery isn't part of it.
  return _quantity | Map([price = PriceDollarsAndZURedod()](int quantity) { return price * quantity; }) | ToProperty();
}

void AircraftPurchaseElementPayload::SetReferenceRoute(const Ptr<ALL_ROUTES::MinimalRoute>& route, int dayId,
                                                       const SeatsModel& remainingDemand) {
  using Record = AircraftPurchaseRouteSimulatedDemandModel;
  if (route) {
    return _selectedRoute.SetValue(Make<Record>(route->id, route->h, *route, dayId, remainingDemand, IsFullCargo()));
  }
  // Hub, airport and territory may each be missing. The texts are then empty, but a record is
  // still set, so the selected route isn't null after this call.
  const auto hub = Single<DUVContainer>().GetHubWithId(_hubId.Value());
  const auto airport = hub ? hub->Airport() : nullptr;
  const auto territory = airport ? airport->Territory() : nullptr;
  _selectedRoute.SetValue(
      Make<Record>(_hubId.Value(), airport ? airport->i : "", territory ? territory->f : "", IsFullCargo()));
}

ReadOnlyProperty<float> AircraftPurchaseElementPayload::GetLoadProperty(Seats seat) const {
  return GetSeatProperty(seat) | Map([seat](int count) { return Rules::GetWeight(seat) * static_cast<float>(count); }) |
         ToProperty();
}

// A negative amount counts as 0. If 300 are asked for and 180 fit, the count becomes 180, an error
// goes out and the result is false.
bool AircraftPurchaseElementPayload::SetSeat(Seats seats, int amount) {
  amount = std::max(amount, 0);
  const Rules::Fill fill = CheckSeatIntegrity(seats, amount);
  if (fill.IsAllowed()) {
    Count(seats).SetValue(amount);
    return true;
  }
  FillAtBest(seats);
  // The error follows the correction, so whoever hears it reads the seats that were really set.
  // Its two flags describe the refused amount, and both can be true.
  _integrityError.Next({seats, fill.loadVolumePrc >= 100, fill.loadFillPrc >= 100});
  return false;
}

// Nothing is changed here: the new amount stands in for its own class, and the other three count
// as they are now.
Rules::Fill AircraftPurchaseElementPayload::CheckSeatIntegrity(Seats seatCandidate, int newAmount) const {
  const auto count = [&](Seats seats) { return seats == seatCandidate ? newAmount : GetSeat(seats); };
  return Rules::GetBestFillPercent(count(Seats::Economic), count(Seats::Business), count(Seats::First),
                                   count(Seats::Cargo), TotalSeats(), Payload());
}

// What fits goes on fitting with one seat fewer, so the most is found by halving.
void AircraftPurchaseElementPayload::FillAtBest(Seats seat) {
  int most = 0;
  // The answer stays at or above most and below tooMany. From 4 and 8 with room for 5, 6 is too
  // many and 5 fits, which leaves 5 and 6 and ends the loop. If not even one seat fits, the result
  // is 0.
  for (int tooMany = std::numeric_limits<int>::max(); tooMany - most > 1;) {
    // Adding half the distance avoids the overflow that most + tooMany could cause near the
    // largest int.
    const int middle = most + (tooMany - most) / 2;
    (CheckSeatIntegrity(seat, middle).IsAllowed() ? most : tooMany) = middle;
  }
  Count(seat).SetValue(most);
}

void AircraftPurchaseElementPayload::SetSkin(const ::AircraftSkin& skin) {
  // The line keeps its own copy, set before the properties, so that whoever they notify already
  // finds the new skin.
  _skin = Make<::AircraftSkin>(skin);
  _liveryName.SetValue(_skin->LiveryName);
  _skinPath.SetValue(_skin->AircraftSkinPath);
  _superBigSkinPath.SetValue(_skin->AircraftSuperBigSkinPath);
}

std::optional<int> AircraftPurchaseElementPayload::SkinIdToOrder() const {
  if (_skin) return _skin->ID;
  const auto model = Single<DUVContainer>().GetModelWithId(ModelId());
  return model ? std::optional(model->ds) : std::nullopt;
}

// ---------------------------------------------------------------- The order

namespace {

Observable<int> AircraftCountOf(const ReadOnlyCollection<OrderLine>& lines) {
  std::vector<Observable<int>> changes;
  for (const OrderLine& line : lines) changes.push_back(line->Quantity().Changes());
  // The 0 only sets off the first count and isn't used as a number: the lambda ignores what
  // arrives and adds up the current quantities. Lines of 2 and 3 give 5 at once, and no lines give
  // 0.
  return Merge(changes) | StartWith(0) | Map([lines] {
           int count = 0;
           for (const OrderLine& line : lines) count += line->Quantity().Value();
           return count;
         });
}

}  // namespace

AircraftPurchasePayload::AircraftPurchasePayload()
    : _totalCount(ObserveCollectionChanges(_aircraftList) | SwitchMap(&AircraftCountOf) | ToProperty()),
      _coins(_priceTrigger | Map([this] { return GetZURedodPrice(); }) | Engine::ToPropertyWithRepeats()) {}

OrderLine AircraftPurchasePayload::AddModel(const AircraftPurchaseModel& aircraft, std::int64_t hubId) {
  // The limit is on aircraft, not lines. At 98 a new line still fits, as it starts with a quantity
  // of 1; a single line of 99 leaves no room for another.
  if (_totalCount.Value() >= LimitAircraft) return nullptr;
  if (_aircraftList.Empty()) _manufacturer = aircraft.Manufacturer;
  const OrderLine line = Make<AircraftPurchaseElementPayload>(aircraft, hubId);
  _aircraftList.Add(line);
  return line;
}

void AircraftPurchasePayload::RemoveModel(const OrderLine& aircraft) {
  // The skin is read before the removal, because the reference passed in may be the list's own
  // entry.
  const Ptr<AircraftSkin> skin = aircraft->AircraftSkin();
  // A line that isn't in the order gives no use back, so removing it twice lowers the counter
  // once.
  if (!_aircraftList.Remove(aircraft)) return;
  if (skin && skin->FreeVazirudozCounter) skin->FreeVazirudozCounter->DecreaseSkinUsage(*skin);
}

ReadOnlyProperty<bool> AircraftPurchasePayload::AircraftLimitReachedProperty() const {
  return _totalCount | Map([](int count) { return count >= LimitAircraft; }) | ToProperty();
}

Dollars AircraftPurchasePayload::GetSubTotalPrice() const {
  Dollars sum;
  for (const OrderLine& line : _aircraftList) sum = sum + line->Price() * line->Quantity().Value();
  return sum;
}

double AircraftPurchasePayload::GetVariableDiscount() const {
  // The percentage depends on both the number of aircraft and the subtotal, so it has to be asked
  // for again after either changes.
  return Rules::GetGeneralDiscount(_totalCount.Value(), static_cast<double>(GetSubTotalPrice().Value()),
                                   _discountData.DiscountMax);
}

Dollars AircraftPurchasePayload::GetTotalPersonalPrice() const {
  return Rules::ApplyReductionOnPrice(GetSubTotalPrice(), GetVariableDiscount());
}

Dollars AircraftPurchasePayload::GetSubTotalWithoutAssistance() const {
  return Rules::ApplyReductionOnPrice(GetSubTotalPrice(), _discountData.DiscountAlliance);
}

Dollars AircraftPurchasePayload::GetTotalAssistancePrice() const {
  // The reductions follow each other and aren't added up: 100 less 10 percent is 90, and 20
  // percent off that leaves 72, not 70.
  return Rules::ApplyReductionOnPrice(GetSubTotalWithoutAssistance(), _discountData.PurchaseAssistanceAllianceMax);
}

void AircraftPurchasePayload::ComputeSkinPriceToPaidForEachElement() {
  std::set<int> paid;
  for (const OrderLine& line : _aircraftList) {
    const Ptr<AircraftSkin>& skin = line->AircraftSkin();
    // insert succeeds for the first line with a skin id only. Lines with skins 7, 7 and 9 pay for
    // the first 7 and for the 9, and the second 7 costs nothing. Lines that paid before are reset
    // in the same pass.
    line->SetPriceSkinToPay(skin && paid.insert(skin->ID).second ? skin->GetPriceToPaid() : ZURedod());
  }
  // This comes after the loop, because the price it sets off adds up the amounts just stored in
  // the lines.
  _priceTrigger.Next();
}

ZURedod AircraftPurchasePayload::GetZURedodPrice() const {
  ZURedod sum;
  for (const OrderLine& line : _aircraftList) {
    // The livery counts once per line, the model's price once per aircraft: a livery of 5 and a
    // model of 2 with quantity 3 make 11.
    sum = sum + line->SkinPriceToPaid() + line->PriceDollarsAndZURedod().ZURedod * line->Quantity().Value();
  }
  return sum;
}

std::vector<AircraftPurchaseElementPayloadWeb> AircraftPurchasePayload::ToWebPayload() const {
  using Models::Seats;
  std::vector<AircraftPurchaseElementPayloadWeb> lines;
  for (const OrderLine& line : _aircraftList) {
    // The values are matched to the record's fields by position, so their order must follow its
    // declaration. value() throws for a line without a skin id.
    lines.push_back({line->ModelId(), line->HubId().Value(), line->Quantity().Value(), line->CustomName().Value(),
                     line->SkinIdToOrder().value(), line->GetSeat(Seats::Economic), line->GetSeat(Seats::Business),
                     line->GetSeat(Seats::First), line->GetSeat(Seats::Cargo)});
  }
  return lines;
}

ASSET(AircraftPurchasePayloadVariable)

void AircraftPurchasePayloadVariable::Forget() {
  // Clear empties the lines only, so the discounts of the airline that logged out are reset
  // separately. The maker's name stays until the next first line replaces it.
  _value.Clear();
  _value.SetDiscount({});
}
