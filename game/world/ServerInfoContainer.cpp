/*
 * Finds the current server among the listed ones, by an id that is given or derived from the
 * address. The list has to be set first: an id that isn't in it leaves no current server, and
 * CurrentServerId then gives UnknownServerId.
 */
#include "game/world/ServerInfoContainer.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/world/FindRecord.h"

using namespace ServerConstants;

ServerInfoContainer::ServerInfoContainer() : ReactiveSingleton(true) {}

void ServerInfoContainer::Drop() {
  ReactiveSingleton::Drop();
  _servers.clear();
  _current = nullptr;
}

int ServerInfoContainer::CurrentServerId() const { return _current ? _current->id : UnknownServerId; }

void ServerInfoContainer::SetCurrentServer(std::string_view gameServer) {
  const bool isMagnate = Contains(gameServer, "magnate");
  // Two independent marks make four cases: "ppd" chooses pre-production, "magnate" the mode. An
  // address with neither means ServerProId.
  if (Contains(gameServer, "ppd")) {
    SetCurrentServer(isMagnate ? ServerPreprodMagnateId : ServerPreprodProId);
  } else {
    SetCurrentServer(isMagnate ? ServerMagnateId : ServerProId);
  }
}

void ServerInfoContainer::SetCurrentServer(int serverId) {
  if (serverId == UnknownServerId) serverId = API_CV_Info::IsSpeed() ? ServerMagnateId : ServerProId;
  // Keeps the record itself, so a later SetServers doesn't change the current server until it is
  // chosen again.
  _current = (*this)[serverId];
}

Ptr<ServerInfoContainer::Server> ServerInfoContainer::operator[](std::string_view name) const {
  return FindRecord(_servers, &Server::name, name);
}

Ptr<ServerInfoContainer::Server> ServerInfoContainer::operator[](int id) const {
  return FindRecord(_servers, &Server::id, id);
}
