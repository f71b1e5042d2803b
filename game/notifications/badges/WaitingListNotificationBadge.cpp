/*
 * Shows the number of entries in DataContainer's delivery list, and lets other code refresh the
 * scene's registered badge without holding a reference to it.
 */
#include "game/notifications/badges/WaitingListNotificationBadge.h"

#include "game/world/DataContainer.h"

COMPONENT(WaitingListNotificationBadge)

void WaitingListNotificationBadge::OnCreated() {
  NotificationBadge::OnCreated();
  // The base has already put this one into BadgeList; its OnDestroyed takes it out again.
  if (!SceneSingle<WaitingListNotificationBadge>::Register(this, Wins::First)) Object()->Destroy();
}

void WaitingListNotificationBadge::RefreshWaitinglist() {
  if (auto* badge = SceneSingle<WaitingListNotificationBadge>::Registered()) badge->SetBadge();
}

bool WaitingListNotificationBadge::ShouldDisplayBadge() const {
  return !Single<DataContainer>().DeliveryList().Empty();
}

void WaitingListNotificationBadge::SetBadge() { Show(WriteNumber(Single<DataContainer>().DeliveryList().Count())); }
