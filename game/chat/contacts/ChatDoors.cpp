// What the rest of the game asks of the chat.
#include "game/alliances/Doors.h"
#include "game/api/Doors.h"
#include "game/chat/manager/ChatErrorHelper.h"
#include "game/chat/manager/ChatManager.h"
#include "game/chat/manager/ChatOpener.h"
#include "game/chat/manager/ChatTracking.h"
#include "game/chat/manager/TheChat.h"
#include "game/world/LoadingContainer.h"

namespace {

// The doors are opened with this component's lifetime, and the two slots hold the work that is
// started through them.
class ChatDoors : public Component {
  void OnCreated() override {
    Doors::ChatIsThere.Open(Lifetime(), [] {
      const auto& start = Single<LoadingContainer>().Loading1();
      return start && start->IsChatVisible();
    });
    Doors::ToggleChat.Open(Lifetime(), &Toggle);
    Doors::OpenChatWithMember.Open(Lifetime(), [this](std::int64_t airlineId) {
      // Tracked when the opening reports back, not when the door is called.
      _opening.Set(ChatOpener::OpenAndFocusOnMember(airlineId) | Subscribe(&ChatTracking::TrackOpenChatFromMemberMenu));
    });
    Doors::SelectedChatPartner.Open(Lifetime(), &SelectedPartner);
    Doors::PostAllianceInvitation.Open(Lifetime(), [this](std::int64_t airlineId) { PostInvitation(airlineId); });
    Doors::EnableProfanityFilter.Open(
        Lifetime(), [](bool enabled) { Single<ProfanityFilterManager>().SetFilterEnabled(enabled, false); });
  }

  static Observable<Unit> Toggle(const std::string& origin) {
    if (ChatOpener::IsOpen()) return ChatOpener::Close();
    // Closing above isn't tracked. Opening is, once Open() emits, and any origin other than
    // "Alliance" is tracked as the flight radar.
    return ChatOpener::Open() | Do([isFromAlliance = origin == "Alliance"] {
             isFromAlliance ? ChatTracking::TrackOpenChatFromAlliance() : ChatTracking::TrackOpenChatFromFlightRadar();
           });
  }

  // Empty when nothing is open or when the open conversation isn't one with a user; both callers
  // check for that.
  static Ptr<CVConversationDataItem> OpenUser() {
    return Cast<CVConversationDataItem>(Engine::TheAsset<ConversationDataReactiveVariable>()->Value());
  }
  static std::optional<Doors::ChatPartner> SelectedPartner() {
    const auto open = OpenUser();
    if (!open) return std::nullopt;
    return Doors::ChatPartner{open->Data().AirlineId, open->Data().CeoName};
  }

  // Another conversation may be open by now.
  void PostInvitation(std::int64_t airlineId) {
    const auto open = OpenUser();
    // The ids are compared too: an invitation meant for airline 7 is dropped while the
    // conversation of airline 9 is open.
    if (!open || !open->Conversation || open->Data().AirlineId != airlineId) return;
    const std::string content =
        Murmurat::DatabaseData::Messages::ToMessageContentWithKey("nakama.allianceInviteMessage", std::nullopt, false);
    // The conversation catches up only after the message has been written, and a failure of either
    // step ends in the popup. The conversation is captured itself, since the selection may change
    // while the message is on its way.
    _posting.Set(TheChat().WriteMessage(open->Conversation, content) |
                 FlatMap([conversation = open->Conversation] { return conversation->CatchUpToNow(); }) |
                 Subscribe([] {}, &ChatErrorHelper::DisplayErrorPopup));
  }

  LifetimeSlot _opening;
  LifetimeSlot _posting;
};
COMPONENT(ChatDoors)

}  // namespace
