#include "game/foundation/settings/Connection.h"

#include "game/foundation/Engine.h"

namespace {

struct Announcement {
  Subject<Unit> logout;
};

}  // namespace

Subject<Unit>& Connection::LogoutSubject() { return Single<Announcement>().logout; }
