#include "engine/host/NotificationCards.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/device/DesktopNotifications.h"
#include "engine/device/Device.h"
#include "engine/scene/Game.h"
#include "engine/scene/Object.h"
#include "engine/ui/Graphic.h"

// A desktop may have no place for notifications, so the window shows them itself.
namespace Engine {
namespace {

// Null on a device that shows its own.
RecordedNotifications* NotificationsForCards() {
  return dynamic_cast<RecordedNotifications*>(&Game::Current().Platform().device.Notifications());
}

// Stands for all notifications that say the same.
class NotificationCard : public Component {
 public:
  void Show(const DeviceNotification& notification) {
    _ids = {*notification.id};
    _title->SetText(notification.title);
    _body->SetText(notification.body);
    _body->Object()->SetActive(!notification.body.empty());
    if (!notification.largeIcon.empty()) _icon->SetSprite(notification.largeIcon);
  }
  bool Says(const DeviceNotification& notification) const {
    return _title->Text() == notification.title && _body->Text() == notification.body;
  }
  void Add(const DeviceNotification& notification) {
    _ids.push_back(*notification.id);
    _count->SetText(WriteNumber(_ids.size()) + "×");
    _count->Object()->SetActive(true);
  }

  void Open() {
    OpenNotification(*NotificationsForCards(), _ids.front());
    Dismiss();
  }
  void Dismiss() {
    for (const std::int32_t id : _ids) NotificationsForCards()->Dismiss(id);
  }

  FIELDS(NotificationCard, Component, _icon, _title, _body, _count)
  OPERATIONS(NotificationCard, Open, Dismiss)

 private:
  Ref<Image> _icon;
  Ref<Label> _title;
  Ref<Label> _body;
  Ref<Label> _count;
  std::vector<std::int32_t> _ids;  // the latest first
};
COMPONENT(NotificationCard)

// The latest on top. Those for which there is no room move up as others go.
class NotificationCards : public Component {
 public:
  FIELDS(NotificationCards, Component, _card, _mostCards)

 private:
  void OnUpdate() override {
    const RecordedNotifications* notifications = NotificationsForCards();
    if (!notifications || std::ranges::equal(notifications->shown, _ids, {}, &DeviceNotification::id)) return;
    _ids.clear();
    for (const DeviceNotification& notification : notifications->shown) _ids.push_back(notification.id);
    for (const Ref<NotificationCard>& card : std::exchange(_cards, {})) card->Object()->Destroy();
    std::for_each(notifications->shown.rbegin(), notifications->shown.rend(),
                  [this](const auto& each) { Place(each); });
  }

  void Place(const DeviceNotification& notification) {
    const auto same = std::ranges::find_if(_cards, [&](const auto& card) { return card->Says(notification); });
    if (same != _cards.end()) return (*same)->Add(notification);
    if (std::ssize(_cards) < _mostCards) _cards.emplace_back(Copy(*_card, Object()))->Show(notification);
  }

  Ref<NotificationCard> _card;
  int _mostCards = 3;
  std::vector<std::optional<std::int32_t>> _ids;  // of all that the cards were made for
  std::vector<Ref<NotificationCard>> _cards;
};
COMPONENT(NotificationCards)

}  // namespace

bool IsNotificationCard(const Object& touched) { return touched.GetUpward<NotificationCards>(); }

}  // namespace Engine
