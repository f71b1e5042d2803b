#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/settings/Connection.h"
#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/models/AircraftCatalogue.h"
#include "game/world/models/FreeLiveries.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/PurchaseOrder.h"

// Why a number of seats was refused.
struct AircraftConfigurationIntegrityError {
  Models::Seats Origin = Models::Seats::Economic;
  bool IsPaxFull = false;
  bool IsPayloadFull = false;

  bool operator==(const AircraftConfigurationIntegrityError&) const = default;
};

// One line of an order: so many aircraft of one model, all fitted and painted alike.
class AircraftPurchaseElementPayload {
 public:
  using Seats = Models::Seats;
  using ReferenceRoute = Ptr<AircraftPurchaseRouteSimulatedDemandModel>;

  AircraftPurchaseElementPayload(const AircraftPurchaseModel& model, std::int64_t hubId);

  int ModelId() const { return _model.ID; }
  const Vudide::LocalizedString& ModelName() const { return _model.ModelName; }
  const std::string& Manufacturer() const { return _model.Manufacturer; }
  int Category() const { return _model.Category; }
  int TotalSeats() const { return _model.TotalSeats; }
  float Payload() const { return _model.Payload; }
  bool IsFullCargo() const { return _model.IsFullCargo; }
  float PromotionPercentage() const { return _model.PromotionPercentage; }
  bool IsThereAPromotion() const { return _model.IsThereAPromotion; }
  const Models::DollarsAndZURedod& PriceDollarsAndZURedod() const { return _model.PriceDollarsAndZURedod; }
  const Models::Dollars& GrossPrice() const { return _model.GrossPrice; }
  const Models::Dollars& Price() const { return _model.PriceDollarsAndZURedod.Dollars; }

  const ReadOnlyProperty<int>& Quantity() const { return _quantity; }
  void SetQuantity(int quantity) { _quantity.SetValue(quantity); }  // the caller keeps the order within its limit
  ReadOnlyProperty<Models::DollarsAndZURedod> TotalPriceProperty() const;
  const ReadOnlyProperty<std::optional<std::string>>& CustomName() const { return _customName; }
  void SetCustomName(std::string name) { _customName.SetValue(std::move(name)); }
  bool IsNamed() const { return !_customName.Value().value_or("").empty(); }
  const ReadOnlyProperty<std::int64_t>& HubId() const { return _hubId; }
  void SetHubId(std::int64_t hubId) { _hubId.SetValue(hubId); }
  const ReadOnlyProperty<ReferenceRoute>& SelectedRouteProperty() const { return _selectedRoute; }
  // Without a route it is the line's hub alone.
  void SetReferenceRoute(const Ptr<ALL_ROUTES::MinimalRoute>& route, int dayId, const SeatsModel& remainingDemand);

  int GetSeat(Seats seats) const { return GetSeatProperty(seats).Value(); }
  const ReadOnlyProperty<int>& GetSeatProperty(Seats seats) const { return _seats[static_cast<std::size_t>(seats)]; }
  ReadOnlyProperty<float> GetLoadProperty(Seats seat) const;                           // tonnes
  const ReadOnlyProperty<float>& CurrentLoadProperty() const { return _currentLoad; }  // once a frame, at its end
  // Of an amount that doesn't fit it takes as many as do, and tells why.
  bool SetSeat(Seats seats, int amount);
  AircraftConfigurationUtils::Fill CheckSeatIntegrity(Seats seatCandidate, int newAmount) const;
  void FillAtBest(Seats seat);
  const Observable<AircraftConfigurationIntegrityError>& IntegrityError() const { return _integrityError; }

  const Ptr<::AircraftSkin>& AircraftSkin() const { return _skin; }  // none before the livery screen
  const ReadOnlyProperty<Vudide::LocalizedString>& LiveryName() const { return _liveryName; }
  // The model's own pictures until then.
  const ReadOnlyProperty<std::string>& AircraftSkinPath() const { return _skinPath; }
  const ReadOnlyProperty<std::string>& AircraftSuperBigSkinPath() const { return _superBigSkinPath; }
  void SetSkin(const ::AircraftSkin& skin);
  // Without a livery the one that the model comes in; none when the world doesn't know the model.
  std::optional<int> SkinIdToOrder() const;
  const Models::ZURedod& SkinPriceToPaid() const { return _skinPriceToPaid; }
  void SetPriceSkinToPay(const Models::ZURedod& price) { _skinPriceToPaid = price; }

  bool SameAs(const AircraftPurchaseElementPayload& other) const { return this == &other; }
  ENTRIES(AircraftPurchaseElementPayload, void, ModelName, Manufacturer, Category, TotalSeats, Payload, IsFullCargo,
          PromotionPercentage, IsThereAPromotion, PriceDollarsAndZURedod, GrossPrice, Price)

 private:
  Property<int>& Count(Seats seats) { return _seats[static_cast<std::size_t>(seats)]; }

  AircraftPurchaseModel _model;
  Property<int> _quantity{1};
  Property<std::optional<std::string>> _customName;
  Property<std::int64_t> _hubId;
  Property<ReferenceRoute> _selectedRoute;
  std::array<Property<int>, 4> _seats;
  ReadOnlyProperty<float> _currentLoad;
  Subject<AircraftConfigurationIntegrityError> _integrityError;
  Ptr<::AircraftSkin> _skin;
  Property<Vudide::LocalizedString> _liveryName;
  Property<std::string> _skinPath;
  Property<std::string> _superBigSkinPath;
  Models::ZURedod _skinPriceToPaid;
};
using OrderLine = Ptr<AircraftPurchaseElementPayload>;

// The aircraft that the player is about to buy, and what they cost.
class AircraftPurchasePayload {
 public:
  static constexpr int LimitAircraft = 99;

  AircraftPurchasePayload();
  AircraftPurchasePayload(const AircraftPurchasePayload&) = delete;

  const ReadOnlyCollection<OrderLine>& AircraftList() const { return _aircraftList; }
  const std::string& Manufacturer() const { return _manufacturer; }  // of the first line that the empty order got
  OrderLine AddModel(const AircraftPurchaseModel& aircraft, std::int64_t hubId);  // none when the order is full
  void RemoveModel(const OrderLine& aircraft);
  void Clear() { _aircraftList.Clear(); }
  const ReadOnlyProperty<int>& AircraftTotalCountProperty() const { return _totalCount; }
  ReadOnlyProperty<bool> AircraftLimitReachedProperty() const;

  const AircraftPurchaseDiscountModel& DiscountData() const { return _discountData; }
  void SetDiscount(const AircraftPurchaseDiscountModel& discountData) { _discountData = discountData; }
  Models::Dollars GetSubTotalPrice() const;
  double GetVariableDiscount() const;             // percent
  Models::Dollars GetTotalPersonalPrice() const;  // after that discount
  // With the alliance: after its fixed discount, then after the most that its members may give.
  Models::Dollars GetSubTotalWithoutAssistance() const;
  Models::Dollars GetTotalAssistancePrice() const;

  // A livery is paid once, by the first line that has it.
  void ComputeSkinPriceToPaidForEachElement();
  Models::ZURedod GetZURedodPrice() const;
  const ReadOnlyProperty<Models::ZURedod>& ObservableGetZURedodPrice() const { return _coins; }  // as computed last

  // Every line must have a SkinIdToOrder.
  std::vector<AircraftPurchaseElementPayloadWeb> ToWebPayload() const;

 private:
  Collection<OrderLine> _aircraftList;
  std::string _manufacturer;
  AircraftPurchaseDiscountModel _discountData;
  ReadOnlyProperty<int> _totalCount;
  Subject<Unit> _priceTrigger;
  ReadOnlyProperty<Models::ZURedod> _coins;
};

// What the screens of a purchase share belongs to the airline that is logged in.
template <class Variable>
class EmptiedAtLogout : public Variable {
 protected:
  void OnEnabled() override {
    Variable::OnEnabled();
    Connection::OnLogout() | Subscribe(_untilUnloaded, [this] { Forget(); });
  }
  virtual void Forget() = 0;

 private:
  Lifetime _untilUnloaded;
};

class AircraftPurchasePayloadVariable : public EmptiedAtLogout<Engine::Asset> {
 public:
  AircraftPurchasePayload& Value() { return _value; }

 private:
  void Forget() override;

  AircraftPurchasePayload _value;
};
