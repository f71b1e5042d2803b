// How a player comes by an alliance: he founds one, or looks for one and joins it or applies.
#include <algorithm>
#include <cctype>

#include "game/world/models/AllianceFounding.h"
#include "localserver/Pages.h"
#include "localserver/alliances/Territories.h"
#include "localserver/ground/Dues.h"
#include "localserver/rivals/Rivals.h"

namespace Local {
namespace {

using CV_JSON_Alliance::AllianceProfileRaw;
using CV_JSON_Alliance::AlliancesBoardingDeskExitBase;

// The player's row for that alliance, or null.
template <class T>
const T* RowForAlliance(const State& state, int airline, int alliance) {
  // The search stays within the rows that this airline owns, and T needs a field called alliance.
  // Applications, invitations and pauses are all looked up this way.
  return state.FindOf(OwnerRow(airline), &T::alliance, alliance);
}

// ---------------------------------------------------------------- Waiting

struct ApplicationPause : Row {
  int alliance = 0;
  // A pause that has run out isn't deleted when it is read. It stays until PauseApplications
  // replaces it.
  Time until = 0;  // real
  FIELDS(ApplicationPause, Row, alliance, until)
};

// Gives 0 when there is no pause. JoinPublicAlliance and ApplyToAlliance refuse as long as the
// result is above 0.
int SecondsOfPause(const State& state, int airline, int alliance) {
  const auto* pause = RowForAlliance<ApplicationPause>(state, airline, alliance);
  return pause ? state.SecondsUntil(pause->until) : 0;
}

// RankedProfiles calls this through the hook for each profile it builds, so the client sees the
// seconds that the viewer still has to wait.
void AddApplicationPause(const State& state, int viewer, AllianceProfileRaw& profile) {
  profile.canceled = SecondsOfPause(state, viewer, profile.id);
}
HOOK(DescribingAlliance, AddApplicationPause)

// ---------------------------------------------------------------- Founding

// The initials, the beginning, the same without vowels; then those with a digit.
CV_JSON_Alliance::AcronymGeneratorBase ProposeAcronyms(Visit& visit) {
  constexpr std::size_t Proposals = 5;
  const auto& rules = AllianceConfig();
  std::string initials;
  std::string letters;
  std::string consonants;
  for (const std::string& word : Split(Engine::RemoveAccents(visit.TextOrEmpty("name")), " ")) {
    // Marks where this word's letters begin, so that its initial is the first usable letter and
    // not the first character: "(Sky" gives S. A word without usable letters adds nothing, since
    // substr at the very end of a string is allowed and yields an empty one.
    const std::size_t first = letters.size();
    for (const unsigned char character : word) {
      // What is still not ASCII once the accents are gone is dropped. The unsigned character
      // matters: isalnum must not be given a negative value.
      if (character < 128 && std::isalnum(character)) letters += static_cast<char>(std::toupper(character));
    }
    initials += letters.substr(first, 1);
  }
  // A name with too few letters borrows these for the wishes below. The initials keep what the
  // name gave.
  if (std::ssize(letters) < rules.acronymSizeMin) letters = "SKY";
  for (const char letter : letters) {
    // The first letter stays even if it is a vowel. "Air France" gives the letters AIRFRANCE and
    // the consonants ARFRNC, so the first wishes are AF, AIR, AIRF and ARFR, and AIR1 follows.
    if (consonants.empty() || std::string_view("AEIOU").find(letter) == std::string_view::npos) consonants += letter;
  }
  std::vector<std::string> wishes{initials, letters.substr(0, 3), letters.substr(0, 4), consonants.substr(0, 4)};
  // Three letters and at most two digits stay within the five characters that the rules allow.
  for (int number = 1; number <= 99; ++number) wishes.push_back(letters.substr(0, 3) + WriteNumber(number));

  CV_JSON_Alliance::AcronymGeneratorBase reply;
  for (const std::string& wish : wishes) {
    // Short names make the same wish several times: SKY is the beginning in three letters, in
    // four, and without vowels.
    const bool isNew = std::ranges::count(reply.acronyms, wish, &CV_JSON_Alliance::AcronymGenerated::acronym) == 0;
    if (isNew && AllianceFounding::IsAcronym(wish, rules) && !FindAllianceByAcronym(visit.state, wish)) {
      reply.acronyms.push_back({wish});
    }
    // Ends the search at five proposals. When too many wishes are taken or break the rules, the
    // reply holds fewer.
    if (reply.acronyms.size() == Proposals) break;
  }
  return reply;
}
ANSWER("GET /alliance/acronymGenerator", ProposeAcronyms)

AlliancesBoardingDeskExitBase FoundOwnAlliance(Visit& visit) {
  // The same two limits are told to the client by AllianceConfig.
  const int coins = visit.Number("cvc", {.min = AllianceRules::LeastCoins, .max = AllianceRules::MostCoins});
  Alliance alliance{.name = std::string(Trim(visit.Text("name"))),
                    .acronym = visit.Text("acronym"),
                    .description = visit.TextOrEmpty("description"),
                    .language = visit.Number("languageId"),
                    .isPublic = visit.Text("visibility") == AlliancesConstants::Public,
                    .airport = visit.Number("airportId")};
  alliance.game = visit.Airline().game;
  // The client sends both the airport and the country. They have to agree, so the territory is
  // worked out from the airport and compared.
  if (FiguresOfTerritory(alliance.Territory()).territoryId != visit.Number("countryId")) {
    throw Refusal("Headquarters can't be there");
  }
  // The same coins count twice: here they decide the first treasury, and below they are what the
  // founder pays.
  FoundAlliance(visit.state, alliance, visit.caller, AllianceFounding::FirstTreasury(coins, AllianceConfig()));
  Pay(visit.state, visit.Airline(), AllianceBookings, coins,
      {.label = alliance.name, .currency = CurrencyType::ZURedod});
  return DescribeMembership(visit.state, visit.Airline());
}
ANSWER("POST /alliance/create", FoundOwnAlliance)

// ---------------------------------------------------------------- Looking for one

bool PassesSearch(const Visit& visit, const AllianceProfileRaw& profile) {
  // A parameter that is missing or empty filters nothing, and its number is read only once it is
  // known to be there.
  const auto differs = [&](const char* name, int value) {
    return !visit.TextOrEmpty(name).empty() && visit.Number(name) != value;
  };
  if (differs("languageId", profile.allianceLanguage.id) || differs("territoryId", profile.territoryId)) return false;
  const std::string filter = visit.TextOrEmpty("filter");
  if (filter == "applied") return profile.applied;
  if (filter == "invitation") return RowForAlliance<Invitation>(visit.state, visit.caller, profile.id);
  // With "default" full alliances are listed too. Without a filter, or with one not named here,
  // those that have reached MostMembers are left out.
  return filter == "default" || profile.members < AllianceRules::MostMembers;
}

// Without a page, another one each hour.
CV_JSON_Alliance::AllianceListBase SearchAlliances(Visit& visit) {
  std::vector<AllianceProfileRaw> profiles = RankedProfiles(visit.state, visit.caller);
  std::erase_if(profiles, [&](const AllianceProfileRaw& profile) { return !PassesSearch(visit, profile); });
  // This drops the profiles that don't match the searched text, so the pages can be counted only
  // afterwards.
  SearchAndSort(visit, profiles);
  // Rounds up: if a page held 10, 21 profiles would make 20 / 10 + 1 = 3 pages. The size becomes
  // an int before 1 is taken off, because an unsigned 0 would wrap round. There is at least one
  // page, even with no profiles, or the remainder below would divide by zero.
  const int pages = std::max((static_cast<int>(profiles.size()) - 1) / AllianceRules::ItemsAPage + 1, 1);
  // In hour 50 with 3 pages, 50 % 3 = 2 leads to page 3. A page that the client asks for is used
  // instead.
  const int page = visit.NumberOr("page", 1 + static_cast<int>(visit.state.Now() / Hour % pages), {.min = 1});
  CV_JSON_Alliance::AllianceListBase list;
  list.alliances = PageOf(profiles, page, AllianceRules::ItemsAPage, list);
  return list;
}
ANSWER("GET /alliance/search", SearchAlliances)

AlliancesBoardingDeskExitBase JoinPublicAlliance(Visit& visit) {
  constexpr int IsPrivate = 30563;
  const Alliance& alliance = AllianceWithId(visit.state, visit.Number("allianceId"));
  if (!alliance.isPublic) throw Refusal(IsPrivate, "This alliance takes only those who apply");
  // The pause holds for open alliances as well, so a member who was banished can't walk straight
  // back in.
  if (SecondsOfPause(visit.state, visit.caller, alliance.id) > 0) throw Refusal("You can't join again yet");
  JoinAlliance(visit.state, alliance, visit.caller);
  return DescribeMembership(visit.state, visit.Airline());
}
ANSWER("POST /alliance/join", JoinPublicAlliance)

void RefuseInvitation(Visit& visit) {
  // Refusing leaves no pause behind: the alliance may invite this airline again, and he may still
  // join or apply.
  const auto* invitation = RowForAlliance<Invitation>(visit.state, visit.caller, visit.Number("allianceId"));
  if (!invitation) throw Refusal("This alliance hasn't invited you");
  visit.state.Remove(*invitation);
}
ANSWER("POST /alliance/refuseInvite", RefuseInvitation)

// ---------------------------------------------------------------- Applying

// Rivals take whom they have room for. A player who directs an alliance answers himself.
void AnswerApplicationAsRival(State& state, const Due& due) {
  // The application may have been withdrawn or answered since the due was set. Then there is
  // nothing left to do.
  const Application* application = state.Find<Application>(due.subject);
  if (!application) return;
  const Alliance& alliance = state.Get<Alliance>(application->alliance);
  // The director is looked up when the answer falls due, not when the application was sent, so a
  // change of director in between counts. Under a player the application stays where it is, for
  // ListApplications to show.
  if (!FindRival(DirectorOf(state, alliance))) return;
  // The applicant of a full alliance is turned down without a pause and can try again at once.
  if (std::ssize(MembersOf(state, alliance)) >= AllianceRules::MostMembers) return state.Remove(*application);
  JoinAlliance(state, alliance, application->airline);
}
const DueKind ApplicationAnswers{"alliance.application", &AnswerApplicationAsRival};

// The refusals come before the first change to the state, so a call that is turned down leaves the
// invitation and everything else as it was.
void ApplyToAlliance(Visit& visit) {
  State& state = visit.state;
  const Alliance& alliance = AllianceWithId(state, visit.Number("allianceId"));
  const std::string message = visit.TextOrEmpty("description");
  if (FindAllianceOf(state, visit.caller)) throw Refusal("This airline is in an alliance already");
  if (alliance.isPublic) throw Refusal("This alliance is open to everybody");
  if (RowForAlliance<Application>(state, visit.caller, alliance.id)) throw Refusal("You have applied already");
  if (SecondsOfPause(state, visit.caller, alliance.id) > 0) throw Refusal("You can't apply here again yet");
  if (!AllianceFounding::IsDescription(message, AllianceConfig())) throw Refusal("The message is too long");

  // An invited airline waits a minute for its answer, others an hour.
  const auto* invitation = RowForAlliance<Invitation>(state, visit.caller, alliance.id);
  const Time wait = invitation ? Minute : Hour;
  // Applying uses the invitation up. The wait is settled above because the pointer is no good once
  // the row is removed.
  if (invitation) state.Remove(*invitation);
  const Application& sent =
      state.Add(visit.Airline(), Application{.alliance = alliance.id, .message = message, .sentAt = state.Now()});
  // The answer is planned whoever directs the alliance. AnswerApplicationAsRival finds out later
  // whether it is a rival's to give.
  ApplicationAnswers.At(state, visit.Airline(), sent.id, state.Now() + wait);
}
ANSWER("POST /alliance/apply", ApplyToAlliance)

void CancelOwnApplication(Visit& visit) {
  State& state = visit.state;
  const int alliance = visit.Number("allianceId");
  const auto* application = RowForAlliance<Application>(state, visit.caller, alliance);
  if (!application) throw Refusal("You haven't applied to this alliance");
  // The planned answer goes first, because it is found by the id of the application, which the
  // next line removes.
  ApplicationAnswers.Cancel(state, application->id);
  state.Remove(*application);
  // Whoever withdraws has to wait before he can apply to this alliance again, or join it should it
  // open in the meantime.
  PauseApplications(state, AllianceWithId(state, alliance), visit.caller);
}
ANSWER("POST /alliance/cancelApplication", CancelOwnApplication)

}  // namespace

void PauseApplications(State& state, const Alliance& alliance, int airline) {
  // The former pause makes way, so that an airline has one row for each alliance and
  // SecondsOfPause can't come upon an outdated one.
  if (const auto* former = RowForAlliance<ApplicationPause>(state, airline, alliance.id)) state.Remove(*former);
  // The new pause runs a full day from now and isn't added to what was left: with five hours to
  // go, it is a day again.
  state.Add(OwnerRow(airline), ApplicationPause{.alliance = alliance.id, .until = state.Now() + Day});
}

}  // namespace Local
