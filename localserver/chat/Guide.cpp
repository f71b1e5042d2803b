// The one character that the game itself plays, and what the game server tells of those who chat.
#include <algorithm>

#include "engine/reflect/Json.h"
#include "game/world/records/Account.h"
#include "game/world/records/Chat.h"
#include "game/world/records/StartUp.h"
#include "localserver/Languages.h"
#include "localserver/chat/Chat.h"
#include "localserver/rivals/Rivals.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace CV_Chat = API_CV::CV_JSON::Chat;

// The same id stands in the notices and in the list of characters that GiveProfiles returns, so
// the two must stay equal.
constexpr int GuideId = 1;
constexpr int SpokenView = 0;
constexpr int NoteView = 1;

// The parameters go into the content as they are, so they must already be a complete JSON object.
// The key is put between quotes without escaping.
void Speak(State& state, int airline, std::string_view key, int view, const std::string& parameters) {
  ChatNotice notice;
  notice.code = CharacterSpeaks;
  notice.subject = "character";
  notice.content = Format(R"({{"key":"{0}","parameters":{1},"category":"guide","characterId":{2},"viewType":{3}}})",
                          key, parameters, GuideId, view);
  Notify(state, airline, notice);
}

void WelcomeToTheChat(State& state, const Airline& airline) {
  // ToJson brings the quotes around the name and escapes those within it, which is why the pattern
  // has none around its placeholder.
  Speak(state, airline.id, "guide.welcome", SpokenView,
        Format(R"({{"%name%":{0}}})", Engine::ToJson(airline.director)));
  // Here the pattern sets the quotes itself, so the amount travels as a string.
  Speak(state, airline.id, "guide.startingCapital", NoteView,
        Format(R"({{"%format-dollar_amount%":"{0}"}})", Balance(state, airline, CurrencyType::Dollars)));
}
HOOK(AirlineFounded, WelcomeToTheChat)

void ExplainTheWall(State& state, const Alliance& alliance, const Membership& member) {
  // A membership has the id of its airline, so member.id is whom to tell.
  Speak(state, member.id, "guide.allianceJoined", SpokenView,
        Format(R"({{"%alliance%":{0}}})", Engine::ToJson(alliance.name)));
}
HOOK(MemberJoined, ExplainTheWall)

// ---------------------------------------------------------------- Calls

CV_Chat::ChatAuthenticationParameters GiveCredentials(Visit& visit) {
  const std::string& address = visit.site.address;
  CV_Chat::ChatAuthenticationParameters reply;
  // The chat has a port of its own, so the site's is cut off: localhost:8080 gives localhost. An
  // address without a colon is kept whole, since find then returns npos.
  reply.credentials = {visit.site.chatKey, address.substr(0, address.find(':')), visit.site.chatPort, false};
  return reply;
}
ANSWER("GET /chat/credentials", GiveCredentials)

std::string AirlineNameOf(const State& state, int airline) {
  // Rivals have their names from their own list. Any other airline must exist in the state, as Get
  // takes it for granted.
  const Rival* const rival = FindRival(airline);
  return rival ? rival->name : state.Get<Airline>(airline).name;
}

std::string RoleNameOf(const Visit& visit, const Alliance& alliance, int airline) {
  // The airline must be a member of some alliance; ProfileOf calls this only after finding that it
  // is.
  const int id = visit.state.Get<Membership>(airline).role;
  for (const CV_JSON_Alliance::Role& role : RolesOf(visit.state, alliance)) {
    if (role.id == id && id != AlliancesConstants::DefaultId) return role.name;  // as a player has named it
    // The default role's name is the server's own, so it is translated into the language of the
    // one who asks, not of the one described.
    if (role.id == id) return Translate(role.name, visit.Account().locale).value_or(role.name);
  }
  // Reached when no role of the alliance has the member's role id.
  return Translate("Director", visit.Account().locale).value_or("Director");
}

// The last argument is the alliance of the one who looks, or null if he has none; it decides how
// much he is shown.
CV_Chat::Profile ProfileOf(const Visit& visit, int airline, const Alliance* viewers) {
  const State& state = visit.state;
  const Carrier carrier = CarrierOf(state, airline);
  CV_Chat::Profile profile;
  profile.id = airline;
  profile.pseudo = carrier.name;
  profile.companyName = AirlineNameOf(state, airline);
  profile.username = ChatNameOf(airline);
  profile.avatar = carrier.avatarName;
  profile.currentStars = carrier.stars;
  if (const Alliance* alliance = FindAllianceOf(state, airline)) {
    profile.allianceId = alliance->id;
    // The alliance's id is given for everybody who has one, but inAlliance means the same alliance
    // as the viewer's. Role names are looked up for those alone: a viewer from alliance 4 sees
    // allianceId 6 on a stranger and no role.
    profile.inAlliance = viewers && viewers->id == alliance->id;
    if (profile.inAlliance) profile.allianceRoleName = RoleNameOf(visit, *alliance, airline);
  }
  return profile;
}

// Names that are nobody's are left out: the chat still knows of airlines that have gone.
CV_Chat::Profiles GiveProfiles(Visit& visit) {
  const State& state = visit.state;
  const Alliance* const own = FindAllianceOf(state, visit.caller);
  std::vector<int> wanted;
  const auto add = [&](int airline) {
    // Keeps the order of asking and drops repeats, so a member who is also asked for by name gets
    // one profile.
    if (std::ranges::find(wanted, airline) == wanted.end()) wanted.push_back(airline);
  };
  for (const std::string& username : visit.request.Fields("usernames[]")) {
    try {
      add(AirlineOfChatName(state, username));
    } catch (const Refusal&) {
    }
  }
  // Without an alliance of his own, the caller gets only the names he asked for, even with this
  // switch on.
  if (own && visit.IsOn("withAlliance")) {
    for (const Membership& member : MembersOf(state, *own)) add(member.id);
  }
  CV_Chat::Profiles reply;
  for (const int airline : wanted) reply.profiles.push_back(ProfileOf(visit, airline, own));
  reply.characters = {{GuideId, "Ilsabet", "/images/guide.png"}};
  return reply;
}
ANSWER("POST /chat/cvProfile", GiveProfiles)

APIJSON::ACCOUNT::WORDS_FILTERED::WordsFiltered GiveForbiddenWords(Visit&) {
  // The table is read at the first call and kept while the program runs, so later changes to it
  // have no effect until a restart. Rows and columns don't matter: each cell counts as a word.
  static const std::vector<std::string> words = [] {
    std::vector<std::string> read;
    for (const Cells& cells : ReadTable("rudewords.csv")) read.insert(read.end(), cells.begin(), cells.end());
    return read;
  }();
  APIJSON::ACCOUNT::WORDS_FILTERED::WordsFiltered reply;
  // Both lists of the reply are filled with the same words.
  reply.words = {words, words};
  return reply;
}
ANSWER("GET /account/words-filtered", GiveForbiddenWords)

void SwitchWordFilter(Visit& visit) {
  // Only true, in capitals or not, turns the filter on; any other text, such as 1, turns it off.
  const bool isOn = EqualsIgnoringCase(visit.Text("wordFilter"), "true");
  visit.state.Change(visit.Account(), [&](Account& account) { account.wordFilter = isOn; });
}
ANSWER("POST /account/update/word-filter", SwitchWordFilter)

void TurnChatOn(Visit&, APIJSON::LOADING::Loading1& reply) { reply.isChatEnabled = true; }
HOOK(Replying<APIJSON::LOADING::Loading1>, TurnChatOn)

}  // namespace
}  // namespace Local
