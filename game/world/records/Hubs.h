/*
 * Models the player's hubs with short field names and readable accessors over them. The status is
 * stored as a number and seen as HubStatus. The favourite mark lives in a property apart from isF,
 * so a change made here leaves the server's value alone. The airport is looked up through its id
 * on demand, and HubsListResult finds a hub by its id.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Airports.h"

namespace APIJSON::HUBS {
struct AuditPercentiles;
struct HubBuyHub;
}  // namespace APIJSON::HUBS

// The player's hubs.
namespace APIJSON::DUV_HUBS {

// Hub::s stores these numbers, so they can't be renumbered freely. ENUM_NAMES below repeats the
// names and has to follow a change here.
enum class HubStatus { Normal = 0, BeingFrozen = 1, Frozen = 2, BeingUnfrozen = 3 };

struct FrozenOptions {
  bool beingFrozenIncluded = false;
  bool beingUnfrozenIncluded = false;
};
ENUM_NAMES(HubStatus, Normal, BeingFrozen, Frozen, BeingUnfrozen)

struct HubEvent {
  // Mass pricing counts as available unless the record says otherwise; the other two start as not
  // available.
  bool mp = false;
  bool ms = false;
  bool pf = false;

  bool MassPricingAvailable() const { return mp; }
  bool MassSellAvailable() const { return ms; }
  bool FreeSimulationAndAudit() const { return pf; }

  FIELDS_DECLARED(HubEvent)
};

struct PercentDemand {
  float e = 0;
  float b = 0;
  float f = 0;
  float c = 0;

  PercentDemand() = default;
  explicit PercentDemand(const HUBS::AuditPercentiles& audit);

  float Economy() const { return e; }
  float Business() const { return b; }
  float First() const { return f; }
  float Cargo() const { return c; }

  FIELDS_DECLARED(PercentDemand)
};

struct Hub {
  int id = 0;
  GLOBAL::DateTime pDate;
  int perf = 0;
  std::int64_t ben = 0;
  std::int64_t ca = 0;  // turnover in dollars
  int dist = 0;
  PercentDemand d;
  int a1 = 0;  // its airport
  DUV_HUBS::HubEvent e;
  int s = 0;
  bool isF = false;  // favourite, as the server knows it
  std::int64_t spe = 0;
  std::int64_t spb = 0;
  std::int64_t spf = 0;
  std::int64_t sp = 0;

  Hub() = default;
  Hub(const HUBS::AuditPercentiles& audit, const HUBS::HubBuyHub& bought, const GLOBAL::DateTime& purchaseDate);

  int Id() const { return id; }
  const GLOBAL::DateTime& PurchaseDate() const { return pDate; }
  int Performance() const { return perf; }
  std::int64_t Benefits() const { return ben; }
  int Distance() const { return dist; }  // of all its routes, km
  const PercentDemand& Demand() const { return d; }
  const DUV_HUBS::HubEvent& HubEvent() const { return e; }
  // Casts without a range check: a number outside 0 to 3 gives a HubStatus that equals none of the
  // named ones, and IsFrozen is then false.
  HubStatus Status() const { return static_cast<HubStatus>(s); }
  void SetStatus(HubStatus status) { s = static_cast<int>(status); }
  void SetDistance(int km) { dist = km; }
  bool IsFrozen(FrozenOptions options = {}) const;

  // The server's answer until the player changes it here.
  const ReadOnlyProperty<bool>& IsFavorite() const { return _isFavorite; }
  void SetIsFavorite(bool favorite) { _isFavorite.SetValue(favorite); }
  // Within this class, isF reaches the property only through this call, so make it once isF is
  // filled. Later it undoes the player's change.
  void SetIsFavoriteToDefaultValue() { SetIsFavorite(isF); }

  Ptr<DUV_WORLD::Airport> Airport() const;

  FIELDS_DECLARED(Hub)

 private:
  Property<bool> _isFavorite;
  // Refers to the airport weakly, so a hub does not keep it alive.
  LinkedRecord<DUV_WORLD::Airport> _airport;
};

struct HubsListResult : GLOBAL::BaseMessage {
  std::vector<Ptr<Hub>> hubList;

  Ptr<Hub> GetHubWithId(int id) const;

  FIELDS_DECLARED(HubsListResult)
};

}  // namespace APIJSON::DUV_HUBS
