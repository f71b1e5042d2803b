/*
 * Opens two doors through which the foundation asks for the current server's id and the time
 * multiplier, each evaluated on request, with a multiplier of 1 while no user is authenticated.
 */
#include "game/foundation/Doors.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/world/ServerInfoContainer.h"
#include "game/world/records/Account.h"

namespace {

// What the foundation asks about the login.
class WorldDoors : public Component {
  void OnCreated() override {
    Doors::CurrentServerId.Open(Lifetime(), [] { return Single<ServerInfoContainer>().CurrentServerId(); });
    Doors::TimeMultiplier.Open(Lifetime(), [] {
      const auto& user = APIJSON::USER::AuthenticatedUser::Instance();
      return user ? user->multiplier : 1;
    });
  }
};
COMPONENT(WorldDoors)

}  // namespace
