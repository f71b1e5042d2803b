#include "game/foundation/settings/Connection.h"

namespace {

struct Announcement {
  Subject<Unit> logout;
};

}  // namespace

Subject<Unit>& Connection::LogoutSubject() { return Single<Announcement>().logout; }
