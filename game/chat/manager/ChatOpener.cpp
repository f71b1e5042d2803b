/*
 * Brings up the chat's scene in a fixed order: the manager is initialised, the profiles are
 * updated once, and only then is the scene loaded beside those already open. Open shares one such
 * run among its callers, and OpenAndFocusOnMember continues from it to a conversation or a tab. An
 * error is logged, shown in a dialog and turned into an empty completion, so steps chained after
 * it with FlatMap don't run.
 */
#include "game/chat/manager/ChatOpener.h"

#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/SharedLoads.h"
#include "game/foundation/storage/Sqlite.h"
#include "game/services/Records.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/dialogs/Popup.h"

namespace ChatOpener {
namespace {

using Murmurat::FriendView;
using Vudide::LocalizedString;
using State = ChatManager::FriendState;

constexpr double LongestOpening = 30;  // seconds
constexpr int DelayFrameAfterScreenElementThrottle = 2;

// One for all ways in: two at once load the scene once.
struct Opening {
  LoaderScreen loader;
  SharedLoads<Unit> running;
};

// OpenAndFocusOnMember wraps a call of Open, which is wrapped itself, so the loader can be opened
// twice before its first Close.
Observable<Unit> WithLoader(const Observable<Unit>& opening) {
  return opening | Engine::DoOnSubscribe([] { Single<Opening>().loader.Open(); }) |
         Finally([] { Single<Opening>().loader.Close(); });
}

Observable<Unit> LoadScene() {
  if (IsOpen()) return Just(Unit());
  return SceneManagerUtils::LoadSceneAsync(SceneName, Engine::LoadMode::Additive);
}

Observable<Unit> OpenAnew() {
  ChatManager& manager = TheStore<ChatManager>();
  // The limit stands before LoadScene: its 30 seconds cover the initialisation and the profiles,
  // not the loading of the scene.
  return manager.InitializeIfNecessary() | FlatMap([&manager] { return manager.Chat().UpdateProfiles() | First(); }) |
         Timeout(Seconds(LongestOpening)) | FlatMap(&LoadScene) | First();
}

void Report(const std::exception_ptr& error) {
  const std::string message = Engine::Describe(error);
  // Rethrowing is how the type behind an exception_ptr is found; database errors get a prefix of
  // their own in the crash reports.
  try {
    std::rethrow_exception(error);
  } catch (const SqliteException&) {
    Single<CrashReporter>().LogException("SQLiteException: " + message);
    Logs::Chat.Error().Write("Catched SQLiteException : " + message);
  } catch (...) {
    Single<CrashReporter>().LogException("ChatOpeningException: " + message);
    Logs::Chat.Exception(error).Write();
  }
  DisplayPopupErrorChatInitializationFailed();
}

auto ReportingErrors() {
  return Catch([](const std::exception_ptr& error) {
    Report(error);
    return Empty<Unit>();
  });
}

}  // namespace

bool IsOpen() { return SceneManagerUtils::IsSceneOpened(SceneName); }

Observable<Unit> Open() {
  // Errors are caught inside the shared run, so several callers waiting for one failed opening
  // cause one report and one dialog.
  return Single<Opening>().running.Get(SceneName, [] { return WithLoader(OpenAnew() | ReportingErrors()); });
}

Observable<Unit> Close() { return SceneManagerUtils::TryUnloadSceneAsync(SceneName); }

Observable<Unit> OpenAndFocusOnMember(std::int64_t memberId) {
  const auto focus = [memberId](const std::optional<FriendView>& member) -> Observable<Unit> {
    ChatManager& manager = TheStore<ChatManager>();
    const State state = SelectFriendState(member);
    // Only an accepted friend gets his conversation opened. For others the tab of their state is
    // opened, and filtered by the member two frames later.
    if (member && state == State::Accepted) return manager.OpenConversation(*member);
    manager.OpenTab(state);
    return Timer(Frames(DelayFrameAfterScreenElementThrottle)) |
           Do([&manager, memberId] { manager.SetConversationFilter(memberId); });
  };
  // The conversation may be one that can't be loaded.
  return WithLoader(Open() | FlatMap([memberId, focus] {
                      // The search and the focusing have 30 seconds of their own, counted after
                      // Open, and their own error handling, since Open catches only its own
                      // failures.
                      return FindFriendIfExists(memberId) | FlatMap(focus) | Timeout(Seconds(LongestOpening)) |
                             ReportingErrors();
                    }) |
                    First());
}

void DisplayPopupErrorChatInitializationFailed() {
  Popup::Create(PopupModels::Instance().ErrorModel())
      .SetTitle(LocalizedString::FromKey("BaseTranslation/Problem"))
      .SetMessage(LocalizedString::FromKey("Alliances/Chat/ErrorInitialization"))
      .SetOk()
      .Show();
}

Observable<std::optional<FriendView>> FindFriendIfExists(std::int64_t memberId) {
  // For member 42 the name looked for is "#42". Only the first list of friends counts; one who is
  // added later isn't found by this call.
  return TheStore<ChatManager>().Chat().ObserveFriends(State::All) | First() |
         Map([username = RetrieveUsername(memberId)](const std::vector<FriendView>& friends) {
           const auto found = std::ranges::find(friends, username, &FriendView::Username);
           return found == friends.end() ? std::optional<FriendView>() : *found;
         });
}

State SelectFriendState(const std::optional<FriendView>& friendView) {
  // Somebody who isn't in the list counts as Pending, so he is looked for on that tab.
  return friendView ? Murmurat::DatabaseData::FriendsView::GetState(*friendView) : State::Pending;
}

}  // namespace ChatOpener
