#pragma once

#include <string_view>
#include <vector>

#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/world/records/Account.h"

// The game servers and the one that the player is on: Single<ServerInfoContainer>().
class ServerInfoContainer : public ReactiveSingleton {
 public:
  using Server = APIJSON::USER::Server;

  ServerInfoContainer();
  void Drop() override;

  const std::vector<Ptr<Server>>& Servers() const { return _servers; }
  const Ptr<Server>& Current() const { return _current; }
  int CurrentServerId() const;  // -1: none

  void SetServers(const APIJSON::USER::ServerList& list) { _servers = list.serveurList; }
  void SetCurrentServer(std::string_view gameServer);  // by its address
  void SetCurrentServer(int serverId);                 // -1: the production one of the player's mode

  Ptr<Server> operator[](std::string_view name) const;
  Ptr<Server> operator[](int id) const;

 private:
  std::vector<Ptr<Server>> _servers;
  Ptr<Server> _current;
  Lifetime _lifetime;
};
