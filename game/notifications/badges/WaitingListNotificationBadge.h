#pragma once

#include "game/notifications/badges/NotificationBadge.h"

// How many deliveries there are. There is one of these: a second one destroys its object.
class WaitingListNotificationBadge : public NotificationBadge {
 public:
  static void RefreshWaitinglist();

  bool ShouldDisplayBadge() const override;
  void SetBadge() override;

  FIELDS(WaitingListNotificationBadge, NotificationBadge)

 protected:
  void OnCreated() override;
};
