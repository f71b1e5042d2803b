/*
 * Passes the replies of the whole-world calls to the single DUVContainer, one function for each
 * kind of data. The hubs also decide a stored display setting.
 */
#include "game/api/DuvCalls.h"

#include <algorithm>

#include "game/foundation/storage/StoredPreferences.h"
#include "game/world/DUVContainer.h"

namespace Api::DuvCalls {

void StoreModels(const DUV_MODEL::ModelsListResult& reply) { Single<DUVContainer>().UpdateModels(reply); }
void StoreSkins(const DUV_SKINS::SkinsListResult& reply) { Single<DUVContainer>().UpdateSkins(reply); }
void StoreAirports(const DUV_WORLD::AirportList& reply) { Single<DUVContainer>().UpdateAirports(reply); }
void StoreRoutes(const ALL_ROUTES::AllRoutesResult& reply) { Single<DUVContainer>().UpdateRoutes(reply); }

void StoreHubs(const DUV_HUBS::HubsListResult& reply) {
  Single<DUVContainer>().UpdateHubs(reply);
  // An empty list counts as all normal, so a player without hubs gets the setting too. It is only
  // ever switched on here: a later reply with other hubs leaves it as it is.
  const bool allNormal = std::all_of(reply.hubList.begin(), reply.hubList.end(),
                                     [](const auto& hub) { return hub->Status() == DUV_HUBS::HubStatus::Normal; });
  // Who has no other hubs would see an empty map.
  if (allNormal) SettingsPlayerPrefs::EnableUnfrozenHubsSettings.SetValue(true);
}

}  // namespace Api::DuvCalls
