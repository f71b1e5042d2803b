/*
 * Counts logouts by a subscription made in the constructor, before anyone can reach the subject,
 * so the number rises first.
 */
#include "game/foundation/settings/Connection.h"

namespace {

struct Announcement {
  Announcement() {
    logout | Subscribe(lifetime, [this] { ++loginNumber; });
  }

  Subject<Unit> logout;
  int loginNumber = 0;
  Lifetime lifetime;
};

}  // namespace

Subject<Unit>& Connection::LogoutSubject() { return Single<Announcement>().logout; }
int Connection::LoginNumber() { return Single<Announcement>().loginNumber; }
