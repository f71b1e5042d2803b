#pragma once

#include <cstdint>

#include "game/ui/micro/MicroPopup.h"
#include "game/world/records/Aircrafts.h"

// The two small popups by which an aircraft leaves the fleet. AuctionPopupManager hands them out.

// For scrap at once, or by auction?
class AuctionAircraftSellChoicePopup : public MicroPopup {
 public:
  using MicroPopup::Open;
  // `countAuction` is the number of the player's running auctions.
  void Open(const APIJSON::AIRCRAFTS::AircraftProfile& profile, int countAuction, Action trashCallback,
            Action auctionCallback);
  void ChooseAuction() { Choose(_auctionCallback); }
  void ChooseTrash() { Choose(_trashCallback); }

  const ReadOnlyProperty<bool>& MaxAuctionReached() const { return _maxAuctionReached; }
  const ReadOnlyProperty<bool>& LiveryNotOnMarket() const { return _liveryNotOnMarket; }

  FIELDS(AuctionAircraftSellChoicePopup, MicroPopup, _trashLabel, _auctionLabel, _aircraftAuctioned)
  OPERATIONS(AuctionAircraftSellChoicePopup, ChooseAuction, ChooseTrash)

 private:
  void Choose(Action callback);

  Ref<Engine::Label> _trashLabel;
  Ref<Engine::Label> _auctionLabel;
  Ref<Engine::Label> _aircraftAuctioned;
  Action _trashCallback;
  Action _auctionCallback;
  Property<bool> _maxAuctionReached{true};
  Property<bool> _liveryNotOnMarket{true};
};

// What the views of the put-up popup observe.
struct AircraftToPutUp {
  APIJSON::AIRCRAFTS::AircraftProfile profile;
  int countAuction = 0;
  std::int64_t aircraftAuctionValue = 0;

  static Observable<Ptr<AircraftToPutUp>> Above(const Component& view);  // a frame after the last one
};

// Asks for the two prices and the duration. It sends nothing itself.
class AuctionPutOnAircraftPopup : public MicroPopup {
 public:
  // The starting price and the buy-it-now price in dollars, and the hours.
  using PutOnCallback = ActionOf<std::int64_t, std::int64_t, int>;

  using MicroPopup::Open;
  // `aircraftAuctionValue` is what the market pays for such an aircraft.
  void Open(const APIJSON::AIRCRAFTS::AircraftProfile& profile, int countAuction, std::int64_t aircraftAuctionValue,
            PutOnCallback putOnCallback);
  void PutOnAircraft();

  FIELDS(AuctionPutOnAircraftPopup, MicroPopup)

 private:
  PutOnCallback _putOnCallback;
};
