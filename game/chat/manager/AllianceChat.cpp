#include "game/alliances/state/MyAlliance.h"
#include "game/chat/manager/ChatManager.h"

// The player's alliance and its wall.
namespace {

using Profile = Ptr<Models::Alliance::MyAllianceProfile>;

// Joins the wall of whatever alliance he is in, each time that the chat is ready: its file may be a new one.
class AllianceChatObserver : public Component {
 public:
  FIELDS(AllianceChatObserver, Component, _chatManager, _alliance)

 protected:
  void OnStart() override {
    const auto& alliance = _alliance->MyAllianceProperty();
    _chatManager->Chat().WhileReady([this, alliance] {
      return alliance | Where([](const Profile& profile) { return profile && profile->Id != 0; }) |
             FlatMap([this](const Profile& profile) {
               const auto& [acronym, name] = profile->AcronymAndName;
               return _chatManager->Chat().JoinAllianceRoom(profile->Id, name, acronym);
             });
    }) | Subscribe(Lifetime());
    // Without a connection it isn't waited for: the next player's wall could be the one that goes. The server turns him
    // away then.
    alliance | Pairs() | Where([this](const Profile& before, const Profile& now) {
      return before && !now && _chatManager->Chat().IsConnected().Value();
    }) | FlatMap([this] { return _chatManager->Chat().LeaveAllianceRoom(); }) |
        Subscribe(Lifetime());
  }

 private:
  Ref<ChatManager> _chatManager;
  Ref<AlliancesMyAllianceDataScriptable> _alliance;
};
COMPONENT(AllianceChatObserver)

class AllianceChatRefresher : public Component {
 public:
  FIELDS(AllianceChatRefresher, Component, _alliance)

 protected:
  void OnStart() override { _alliance->RefreshAllianceDataIfNeeded() | Subscribe(Lifetime()); }

 private:
  Ref<AlliancesMyAllianceDataScriptable> _alliance;
};
COMPONENT(AllianceChatRefresher)

}  // namespace
