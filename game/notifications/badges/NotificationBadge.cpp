#include "game/notifications/badges/NotificationBadge.h"

#include <algorithm>
#include <vector>

void NotificationBadge::OnCreated() { BadgeList::Add(*this); }
void NotificationBadge::OnDestroyed() { BadgeList::Remove(*this); }

void NotificationBadge::Show(std::string_view text) const {
  const bool shows = ShouldDisplayBadge();
  BadgeSpriteObject->SetActive(shows);
  if (shows) BadgeCountLabel->SetText(text);
}

namespace BadgeList {
namespace {

struct Registered {
  std::vector<Ref<NotificationBadge>> badges;
};

}  // namespace

void Add(NotificationBadge& badge) { Single<Registered>().badges.emplace_back(&badge); }

void Remove(const NotificationBadge& badge) {
  auto& badges = Single<Registered>().badges;
  const auto found = std::ranges::find(badges, &badge, &Ref<NotificationBadge>::Get);
  if (found != badges.end()) badges.erase(found);
}

void RefreshBadges() {
  // A copy of its own: a badge may make or destroy others, or ask for a refresh.
  for (const Ref<NotificationBadge>& badge : std::vector(Single<Registered>().badges)) {
    if (badge) badge->SetBadge();
  }
}

}  // namespace BadgeList
