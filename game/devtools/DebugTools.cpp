// The debug canvas tries out links and local notifications.
#include "engine/ui/InputField.h"
#include "game/devtools/DebugCanvas.h"
#include "game/devtools/Doors.h"
#include "game/devtools/PreferenceSwitch.h"
#include "game/notifications/NotificationHandler.h"
#include "game/services/Doors.h"
#include "game/ui/inputs/DataDropdowns.h"

namespace {

// ---------------------------------------------------------------- Links

// A typed code wins over the chosen one.
class DeepLinkDebugDropdown : public BaseDropdown<std::string> {
 public:
  // The typed text is returned exactly as it stands, not trimmed. Only when IsBlank holds for it
  // does the chosen option count.
  std::string Code() const { return IsBlank(_inputField->Text()) ? GetDataFromCurrentId() : _inputField->Text(); }

  FIELDS(DeepLinkDebugDropdown, Component, _inputField)

 protected:
  void OnStart() override {
    // Locks the dropdown while something is typed, using the same test as Code(), so the control
    // that can be used is the one that counts. Emptying the field unlocks it.
    _inputField->Texts() |
        Subscribe(Lifetime(), [this](const std::string& typed) { Dropdown().SetIsInteractable(IsBlank(typed)); });
    AddOptions(Doors::DeepLinkCodes());
  }

 private:
  Ref<Engine::InputField> _inputField;
};
COMPONENT(DeepLinkDebugDropdown)

class DeepLinkDebugGoButton : public BaseButton {
  Ref<DeepLinkDebugDropdown> _dropdown;
  FIELDS(DeepLinkDebugGoButton, BaseButton, _dropdown)

  void OnClick() override {
    // The code is read before Hide, which destroys the canvas together with everything under it.
    Doors::SetOriginParameter(_dropdown->Code());
    DebugCanvas::Hide();
  }
};
COMPONENT(DeepLinkDebugGoButton)

class CustomDropdownDisablerDebug : public Component {
  void OnStart() override { Object()->Require<CustomDropdown>().SetIsInteractable(false); }
};
COMPONENT(CustomDropdownDisablerDebug)

// ---------------------------------------------------------------- Local notifications

class DebugLocalNotificationCurrentAdapter : public RidiridoRV::SingleViewTypeAdapter<NotificationInfo> {
 public:
  // Rebuilds the list from what the handler reports. Without the Clear each refresh would add the
  // same notifications again. The hint for an empty list is decided last, from the final count.
  void Refresh() {
    Clear();
    for (const NotificationInfo& info : NotificationHandler::GetAllNotificationInfos()) Add(info);
    _none->SetActive(Count() == 0);
  }

  FIELDS(DebugLocalNotificationCurrentAdapter, SingleViewTypeAdapter<NotificationInfo>, _none)

 protected:
  // Read again each time the list appears, since notifications may have changed while it was
  // hidden.
  void OnEnabled() override { Refresh(); }

 private:
  Ref<Engine::Object> _none;
};
COMPONENT(DebugLocalNotificationCurrentAdapter)

class DebugLocalNotificationCurrentItemView : public Component {
  void OnEnabled() override {
    // The subscription lasts only while the row is enabled, and enabling makes a new one, so
    // showing a row repeatedly does not pile them up.
    GetModelObservableNotNull<NotificationInfo>(this) |
        Subscribe(EnabledLifetime(), [this](const Ptr<NotificationInfo>& info) {
          // A notification without an identifier stands out in the list instead of leaving an
          // empty line.
          const std::string name = IsBlank(info->localIdentifier) ? "BUG !" : info->localIdentifier;
          Object()->Require<Engine::Label>().SetText(name + "\n" + info->creationDate);
        });
  }
};
COMPONENT(DebugLocalNotificationCurrentItemView)

// The list beside it shows what it has done.
class DebugLocalNotificationButton : public BaseButton {
 public:
  FIELDS(DebugLocalNotificationButton, BaseButton, _list)

 protected:
  // Derived buttons only make their change here; the base class brings the list up to date.
  virtual void ChangeNotifications() = 0;

 private:
  // Final, so that no derived button can leave out the refresh, which must come after the change
  // to show its result.
  void OnClick() final {
    ChangeNotifications();
    _list->Refresh();
  }

  Ref<DebugLocalNotificationCurrentAdapter> _list;
};

class DebugLocalNotificationClearAndCancelAllButton : public DebugLocalNotificationButton {
  void ChangeNotifications() override { NotificationHandler::CancelAndClearAllNotifications(); }
};
COMPONENT(DebugLocalNotificationClearAndCancelAllButton)

class DebugLocalNotificationSendButton : public DebugLocalNotificationButton {
  void ChangeNotifications() override {
    constexpr int seconds = 60;
    constexpr const char* channel = NotificationsConstants::DefaultChannel;
    // Writes the game clock's time that many seconds from now: at 10:00:00, written(0) gives
    // 10:00:00 and written(60) gives 10:01:00. The scheduling call itself takes the delay and not
    // a time, so both come from the same constant.
    const auto written = [](int later) {
      return Game::Current().Clock().Now().AddSeconds(later).ToString("MM/dd/yyyy HH:mm:ss");
    };
    NotificationHandler::ScheduleNotification(NotificationIdentifier::Fake, "Fake Notification",
                                              Format("Notification start at {0} and schedule for {1} on channel : {2}",
                                                     written(0), written(seconds), channel),
                                              channel, seconds);
  }
};
COMPONENT(DebugLocalNotificationSendButton)

struct DebugLocalNotificationOneMinuteButton : PreferenceSwitch {
  // The base class does the switching; this only names the stored preference and the text before
  // its state.
  DebugLocalNotificationOneMinuteButton()
      : PreferenceSwitch(NotificationsConstants::DebugAllOneMinutePlayerPrefsKey, "All 1\" : ") {}
};
COMPONENT(DebugLocalNotificationOneMinuteButton)

}  // namespace
