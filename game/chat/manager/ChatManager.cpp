/*
 * Ties the chat library to the running game: it creates the Chat, feeds its mention groups, signs
 * it in, turns messages into shown text and opens the screens. OnRuntimeEnable has to come first,
 * since the connection, text and conversation methods work on the _chat made there. Signing in
 * sets up the database, the server connection and the profiles together, under an identifier made
 * of game mode and airline. Profiles reach the library through a function passed to it, so it
 * needn't know the game's API.
 */
#include "game/chat/manager/ChatManager.h"

#include <algorithm>

#include "game/api/ChatCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/world/UserInfoContainer.h"

using Murmurat::ChatProfiles;
using Murmurat::CVCharacter;
using Murmurat::CVUser;

namespace {

// Covers database, sign-in with its retries, and profile update together, not each of them.
constexpr double LongestInitialisation = 30;  // seconds

Observable<ChatProfiles> LoadProfilesFromUsernames(const std::vector<std::string>& usernames, bool withAlliance) {
  return Api::ChatCalls::Profiles(withAlliance, usernames) | Engine::Retry(ChatManager::RetryCount) |
         Map([](const API_CV::CV_JSON::Chat::Profiles& reply) {
           ChatProfiles profiles;
           for (const auto& profile : reply.profiles) {
             CVUser& user = profiles.CvUsers.emplace_back();
             user.Username = profile.username;
             user.AirlineId = profile.id;
             user.CeoName = profile.pseudo;
             user.AirlineName = profile.companyName;
             user.AvatarName = profile.avatar;
             // The reply says 0 for no alliance. The field then keeps its default, so no user is
             // stored as a member of alliance 0. The role below is treated likewise.
             if (profile.allianceId != 0) user.AllianceId = profile.allianceId;
             user.IsInMyAlliance = profile.inAlliance;
             if (!profile.allianceRoleName.empty()) user.AllianceRoleName = profile.allianceRoleName;
             user.UserRawStarAmount = profile.currentStars;
           }
           for (const auto& character : reply.characters) {
             profiles.CvCharacters.push_back(CVCharacter{character.id, character.name, character.image});
           }
           return profiles;
         });
}

// ---------------------------------------------------------------- Texts with a key

// An amount as the game writes it; anything else as it was typed.
std::string ShownParameter(const std::string& placeholder, const std::string& value) {
  // The placeholder's name decides what is an amount, never the value: "2500" under another name
  // stays as it was typed.
  if (!placeholder.starts_with("%format-dollar") && !Contains(placeholder, ChatManager::FormatDollarsParameter))
    return AsTyped(value);
  const std::optional<std::int64_t> dollars = Engine::ParseInt64(value);
  // The warning and the result are separate matters. "abc" is logged and shown as typed;
  // "3000000000" is beyond 32 bits and logged, but still written as an amount; "2500" is written
  // without a warning.
  if (!dollars || !std::in_range<std::int32_t>(*dollars))
    Logs::Chat.Warning().Write("Bad dollars formatting parameters : " + placeholder);
  if (!dollars) return AsTyped(value);
  return Wording::Amount(*dollars, EmojiConstants::Dollars);
}

// All at once: a player may be called like a placeholder.
std::string ReplaceParameters(const std::string& text, const OrderedMap<std::string, std::string>& parameters) {
  std::vector<std::pair<std::string, std::string>> places;
  for (const auto& [placeholder, value] : parameters) {
    // An empty placeholder would match at each position without moving on, and the loop below
    // would never end. Those that don't occur in the text are left out too, so their values cause
    // no warnings.
    if (!placeholder.empty() && Contains(text, placeholder))
      places.emplace_back(placeholder, ShownParameter(placeholder, value));
  }
  // Longest first, because one placeholder may begin another. With "%a" and "%ab", the text "%ab"
  // must get the value of "%ab", not that of "%a" followed by a "b".
  std::stable_sort(places.begin(), places.end(),
                   [](const auto& a, const auto& b) { return a.first.size() > b.first.size(); });
  std::string result;
  // Goes once through the original text, and what is put in isn't looked at again. If "%a" stands
  // for "%b" and "%b" for "x", then "%a %b" becomes "%b x", where replacing one after the other
  // could give "x x".
  for (std::size_t i = 0; i < text.size();) {
    const auto place = std::find_if(places.begin(), places.end(),
                                    [&](const auto& one) { return text.compare(i, one.first.size(), one.first) == 0; });
    if (place == places.end()) {
      result += text[i++];
    } else {
      result += place->second;
      i += place->first.size();
    }
  }
  return result;
}

}  // namespace

FIELDS_DEFINED(ChatManager, AutoDisposedScriptableObject, _gameMode, _allianceRolesData, _conversationDataReactive,
               _searchInputFieldStringVariable, _contactsTabScreenElement, _pendingTabScreenElement,
               _blacklistedTabScreenElement)
ASSET(ChatManager)

void ChatManager::OnRuntimeEnable() {
  // Must stand before the two lines below, which both use _chat. A logout resets this object and
  // doesn't make a new one.
  _chat = std::make_unique<Murmurat::Chat>(&LoadProfilesFromUsernames, Single<ProfanityFilterManager>());
  Connection::OnLogout() | FlatMap([this] { return _chat->Reset(); }) | Subscribe(Disposables());
  RegisterMentionGroups();
}

// Each group is added to the chat and then connected to its source: users and player to the chat
// itself, roles to the alliance's data. The connections are tied to Disposables().
void ChatManager::RegisterMentionGroups() {
  const auto users = Make<Mentions::UsersMentionGroup>();
  _chat->AddMentionGroup(users);
  users->UpdateUsers(Disposables(), *_chat);

  const auto roles = Make<Mentions::RolesMentionGroup>(_allianceRolesData->AirlineRoleProperty());
  _chat->AddMentionGroup(roles);
  roles->ObserveUpdateRoles(Disposables(), _allianceRolesData->RolesWithLeader());

  const auto player = Make<Mentions::PlayerMentionGroup>();
  _chat->AddMentionGroup(player);
  player->SetPlayer(Disposables(), *_chat);
}

// ---------------------------------------------------------------- Connection

std::string ChatManager::Identifier() const {
  // Names the player's database and is the key of his initialisation, so the same airline has a
  // separate one in each game mode. The airline has to be loaded already, as its value is used
  // without a check.
  return Format("{0}_{1}", CVTools::GetEnumDescription(_gameMode->Value()),
                Single<UserInfoContainer>().Airline().Value()->profile->id);
}

Observable<Unit> ChatManager::InitializeIfNecessary() {
  // The connection is looked at only after the integrity check has answered, so its state at that
  // moment decides.
  return _chat->CheckDatabaseIntegrity() |
         FlatMap([this] { return _chat->IsConnected().Value() ? Just(Unit()) : Initialize(); });
}

Observable<Unit> ChatManager::ForceInitialize() {
  // An open connection is reset first, and Initialize waits for that. Without one the Unit stands
  // in for the reset, so that the second step runs in either case.
  return Defer([this] { return _chat->IsConnected().Value() ? _chat->Reset() : Just(Unit()); }) |
         FlatMap([this] { return Initialize(); });
}

// It ends with the login that it was begun for.
Observable<Unit> ChatManager::Initialize() {
  return Defer([this] {
    const std::string identifier = Identifier();
    // The login number is noted when this is built. If it was 3 then and is 4 when the work is
    // done, the result is dropped. A logout ends it without a value, so what callers have chained
    // to it doesn't run.
    return _initialisations.Get(identifier, [this, identifier] {
      // The three are begun together, and a failure of one fails the whole. Nothing here makes the
      // profile update wait for the other two; its own steps go through WhenReady.
      return WhenAll(_chat->InitDatabase(identifier), ConnectToServer(), _chat->UpdateProfiles()) |
             Engine::DoOnSubscribe([] { Logs::Chat.Write("Started creation"); }) |
             Timeout(Seconds(LongestInitialisation)) |
             Where([login = Connection::LoginNumber()](const auto&) { return login == Connection::LoginNumber(); }) |
             TakeUntil(Connection::OnLogout()) | Map([](const auto&) {
               Logs::Chat.Write("Authentication successful creation");
               return Unit();
             });
    });
  });
}

Observable<Unit> ChatManager::ConnectToServer() {
  // The two retries are separate: when the connection fails, it is tried again with the
  // credentials already received, and they aren't asked for anew.
  return Api::ChatCalls::Credentials() | Engine::Retry(RetryCount) |
         FlatMap([this](const API_CV::CV_JSON::Chat::ChatAuthenticationParameters& reply) {
           const auto& credentials = reply.credentials;
           return _chat->InitNakama({credentials.ssl, credentials.domain, credentials.port, credentials.serverKey,
                                     Single<API_CV_Info>()._access_token}) |
                  Engine::Retry(RetryCount);
         });
}

// ---------------------------------------------------------------- Messages

std::string ChatManager::GetFormattedText(const Murmurat::ITextMessage& message, bool formatMentions,
                                          bool applyProfanityFilter) const {
  // Without a key the raw input is shown, with rich text disabled and the profanity filter as the
  // caller wishes. With a key the text is one of the game's translations, which may contain rich
  // text, and applyProfanityFilter plays no part.
  if (IsBlank(message.Key()))
    return _chat->FormatMessageTextDisablingRichText(message.RawInput(), formatMentions, applyProfanityFilter);

  const std::string key = "Web/" + message.Key();
  const auto parameters = Murmurat::DatabaseData::CharacterMessages::ExtractParameters(message.Parameters());
  std::string text = Single<Texts>().Has(key) ? ReplaceParameters(Translation(key), parameters) : "";
  // Catches a key the game doesn't have as well as a translation that is blank, so the player sees
  // a small, faded notice and not an empty message.
  if (IsBlank(text)) {
    text = Format("<i><alpha={0}><size={1}%>{2}</size><alpha=#FF></i>", "#88", 80,
                  Translation("Chat/Messages/KeyNotFound"));
  }
  return _chat->FormatMessageTextWithRichText(text, formatMentions);
}

// ---------------------------------------------------------------- Screens

ScreenElement* ChatManager::GetTabScreenElement(FriendState state) const {
  switch (state) {
    case FriendState::Accepted: return _contactsTabScreenElement.Get();
    case FriendState::Pending: return _pendingTabScreenElement.Get();
    case FriendState::Blocked: return _blacklistedTabScreenElement.Get();
    // All is a filter without a tab of its own. It gives null, and OpenTab then does nothing.
    case FriendState::All: break;
  }
  return nullptr;
}

void ChatManager::OpenTab(FriendState state) {
  if (ScreenElement* tab = GetTabScreenElement(state)) tab->Open(ScreenLayer::RightOverlay);
}

Observable<Unit> ChatManager::OpenConversation(const Murmurat::FriendView& friendView) {
  return _chat->Conversations().GetConversation(friendView) |
         Map([this, friendView](const Ptr<Murmurat::BaseConversation>& conversation) {
           // Published before the Unit is given out, so a caller who opens the screen on it finds
           // the conversation already set. If none is found, the previous value stays.
           _conversationDataReactive->SetValue(
               Make<FriendConversationDataItem>(conversation, friendView, ConversationAccessView::Authorized));
           return Unit();
         });
}

void ChatManager::SetConversationFilter(std::int64_t memberId) {
  // The filter is the search text itself: member 1234 is looked for as "1234", and whatever stood
  // there before is replaced.
  _searchInputFieldStringVariable->SetValue(WriteNumber(memberId));
}
