/*
 * Gets game profiles through the route the Chat was given, writes them to the tables for users and
 * characters, and then signals _reloadProfiles. A full update asks for all known usernames and the
 * player's own, and is skipped while the last one is recent enough. It also keeps the player's own
 * profile in _me, which Me() prefers over the bare name from the chat server. A search reads the
 * table first and asks the route only for a name it doesn't find.
 */
#include <algorithm>

#include "game/chat/library/Chat.h"
#include "game/chat/library/Sequence.h"

// The chat server knows its users by number and name. Who they are in the game is asked of the game, and kept.
namespace Murmurat {

using namespace DatabaseData;

// Three stages: the full profile once an update has brought it, until then a user who has nothing
// but the chat server's username, and none when nobody is signed in.
std::optional<CVUser> Chat::Me() const {
  if (_me) return _me;
  const std::optional<NakamaUser>& user = _nakama.CurrentUser().Value();
  return user ? std::optional(CVUser::Incomplete(user->Username)) : std::nullopt;
}

Observable<std::vector<CVUser>> Chat::ObserveUsers() const { return ReadAtEachReload(&CVUsers::GetAll); }
Observable<std::vector<CVUser>> Chat::ObserveAllianceUsers() const {
  return ReadAtEachReload(&CVUsers::GetAllianceUsers);
}
Observable<std::optional<CVUser>> Chat::ObservablePlayer() const {
  return ReadAtEachReload([this](const Ptr<SQLHerald::Database>& database) {
    // Me() is asked again at each read, so the name is the one of whoever is signed in by then. No
    // matching row gives none.
    return CVUsers::GetByUsername(database, Me().value_or(CVUser()).Username) |
           Map([](const std::vector<CVUser>& rows) { return rows.empty() ? std::nullopt : std::optional(rows[0]); });
  });
}
Observable<std::vector<CVCharacter>> Chat::ObserveCharacters() const {
  return WhileReady([this] { return _characters.ObserveCharacters(Database()); });
}

Observable<ChatProfiles> Chat::LoadProfilesFromUsernames(const std::vector<std::string>& usernames, bool withAlliance,
                                                         bool triggerRefresh) {
  return Defer([=, this] {
    // They belong to the player who has asked, also when the answer finds another one.
    const auto database = Database();
    // Users are written first, then characters, and the profiles are given out after both. Whoever
    // receives them, and the signal below, can rely on the rows being there.
    return _loadProfilesFromUsernamesRoute(usernames, withAlliance) | FlatMap([=](const ChatProfiles& profiles) {
             return Afterwards(CVUsers::Replace(database, profiles.CvUsers), [=] {
               return Afterwards(CVCharacters::Replace(database, profiles.CvCharacters),
                                 [=] { return Just(profiles); });
             });
           }) |
           Do([=, this] {
             // Callers that pass false either signal later themselves, as UpdateCVProfiles does,
             // or want no signal, as SearchUser does.
             if (triggerRefresh) _reloadProfiles.Next();
           });
  });
}

Observable<Unit> Chat::UpdateProfiles() {
  return WhenReady([this] {
    // Friends are refreshed before the profiles, since the usernames to ask for are read from the
    // database. The reload at the end comes also when the profiles were still fresh and weren't
    // fetched.
    return _friends.RefreshUsers(Nakama(), Database()) | FlatMap([this] { return UpdateCVProfilesIfNeeded(); }) |
           Do([this] { _friends.TriggerReload(); });
  });
}

Observable<Unit> Chat::UpdateCVProfilesIfNeeded() {
  return Defer([this] {
    // Never refreshed counts as not fresh. Were the interval 60 seconds, a refresh at 12:00:00
    // would still hold at 12:00:59, and 12:01:00 would fetch again.
    const bool isFresh =
        _cvProfilesRefreshed && _cvProfilesRefreshed->AddSeconds(TimeInSecondsBetweenProfileUpdates) > Now();
    return isFresh ? Just(Unit()) : UpdateCVProfiles();
  });
}

Observable<Unit> Chat::UpdateCVProfiles() {
  return WhenReady([this] {
    const auto database = Database();
    // The unreferenced users have to be added before the names are read, or their profiles would
    // be asked for only at the next update.
    return Afterwards(NakamaUsers::AddUnreferencedUsers(database),
                      [database] { return CVUsers::GetAllUsernames(database); }) |
           FlatMap([this](std::vector<std::string> usernames) {
             const std::string me = Me().value_or(CVUser()).Username;
             // The player's own name may not be in the table yet. If it weren't asked for, _me
             // would stay empty and Me() would go on giving the incomplete user.
             if (std::find(usernames.begin(), usernames.end(), me) == usernames.end()) usernames.push_back(me);
             return LoadProfilesFromUsernames(usernames, true, false);
           }) |
           Map([this](const ChatProfiles& profiles) {
             // _me is set before the signal, so whoever reacts to it and calls Me() gets the new
             // profile. That is why the load above was told not to signal.
             UpdateCurrentUserAndRefreshTime(profiles);
             _reloadProfiles.Next();
             return Unit();
           });
  });
}

void Chat::UpdateCurrentUserAndRefreshTime(const ChatProfiles& profiles) {
  // Set even when nobody is signed in or the player's own profile isn't in the reply; _me then
  // stays as it was. A failed request doesn't get here, so the next update tries again.
  _cvProfilesRefreshed = Now();
  const std::optional<NakamaUser>& user = _nakama.CurrentUser().Value();
  if (!user) return;
  for (const CVUser& profile : profiles.CvUsers) {
    if (profile.Username != user->Username) continue;
    _me = profile;
    return;
  }
}

Observable<Unit> Chat::FillIncompleteUsers() {
  return WhenReady([this] {
    return Afterwards(
        NakamaUsers::GetIncompleteCVUsernames(Database()) | FlatMap([this](const std::vector<std::string>& usernames) {
          // Signals by itself, as nothing after it does. The profiles are dropped, and the caller
          // gets one Unit when all is done.
          return LoadProfilesFromUsernames(usernames, true, true);
        }),
        [] { return Just(Unit()); });
  });
}

Observable<std::vector<CVUser>> Chat::SearchUser(const std::string& username) {
  return WhenReady([this, username] {
    return CVUsers::GetByUsername(Database(), username) | FlatMap([this, username](const std::vector<CVUser>& known) {
             // A known name is answered from the table without a request. What the route finds is
             // stored on the way, so the same search finds it here next time.
             if (!known.empty()) return Just(known);
             return LoadProfilesFromUsernames({username}, false, false) |
                    Map([](const ChatProfiles& profiles) { return profiles.CvUsers; });
           });
  });
}

}  // namespace Murmurat
