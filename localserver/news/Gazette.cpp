// The gazette: each article has its days and its answers, and a player's answer brings him something.
#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/News.h"
#include "localserver/Answers.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/network/Routes.h"
#include "localserver/world/IconPictures.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace GAZETTE = APIJSON::GAZETTE;

constexpr Time DaysOfAnArticle = 2 * Day;

const Category GazetteGift{"gift.gazette", "gift", "Gazette"};

// What one answer to an article brings: money at once when days is 0, otherwise a percentage off
// for that many days.
struct ReactionTerms {
  int id = 0;
  int article = 0;  // from 1
  std::string type;
  int amount = 0;  // money, or percent off
  int days = 0;    // for percents
  std::string picture;
  std::string title;

  bool IsMoney() const { return days == 0; }
};

const std::vector<ReactionTerms>& Reactions() {
  static const std::vector<ReactionTerms> reactions = [] {
    std::vector<ReactionTerms> read;
    for (const Cells& row : ReadTable("gazettereactions.csv")) {
      // The id is the row's place in the table, counted from 1. Stored answers keep this id, so
      // reordering the table or inserting rows before others changes what those answers mean.
      const int id = static_cast<int>(read.size()) + 1;
      read.push_back(
          {id, Whole(row[0]), row[1], Whole(row[2]), Whole(row[3]), IconPicturePath(row[4], Whole(row[5])), row[6]});
    }
    return read;
  }();
  return reactions;
}

// They take turns for ever. Times are real.
struct Issue {
  int number = 0;
  int article = 0;  // from 1
  Time endsAt = 0;
};
Issue CurrentIssue(const State& state) {
  static const int articles = static_cast<int>(ReadTable("gazette.csv").size());
  const auto number = static_cast<int>(state.Now() / DaysOfAnArticle);
  // With 5 articles, issue 12 shows article 3 and ends when 13 periods of two days have passed.
  return {number, number % articles + 1, (number + 1) * DaysOfAnArticle};
}

// Marks an issue as answered and carries the discount, if there is one. It keeps the issue's
// number and not the article's, so an article that comes round again can be answered anew.
struct GazetteAnswer : Row {
  int issue = 0;
  int reaction = 0;
  Time endsAt = 0;  // real: of what it brings

  FIELDS(GazetteAnswer, Row, issue, reaction, endsAt)
};

// Undoes the counting from 1. An id beyond the end of the table makes at() throw.
const ReactionTerms& TermsOf(const GazetteAnswer& answer) {
  return Reactions().at(static_cast<std::size_t>(answer.reaction - 1));
}

// 0 means no answer, as ids start at 1.
int ReactionTo(const State& state, const Airline& airline, const Issue& issue) {
  const auto* answer = state.FindOf(airline, &GazetteAnswer::issue, issue.number);
  return answer ? answer->reaction : 0;
}

// ---------------------------------------------------------------- In words

std::string ThingOf(std::string_view type) {
  if (type == "aircraftPrice") return "New aircraft";
  if (type == "aircraftGuarantee") return "Deposits of leased aircraft";
  if (type == "hubPurchasePrice") return "New hubs";
  // Empty for other types such as money, and DescribeBonus then shows the title instead.
  return type == "linePurchasePrice" ? "New routes" : "";
}

std::string GainOf(const ReactionTerms& terms) {
  if (!terms.IsMoney()) return Format("-{0}% for {1} days", terms.amount, terms.days);
  // Money of a type other than airlineDollars counts as research dollars, and React books it by
  // the same rule.
  const char* currency = terms.type == "airlineDollars" ? ":dollars:" : ":rdollars:";
  return Format("+{0},000 {1}", terms.amount / 1000, currency);
}

GAZETTE::GazetteReaction Describe(const ReactionTerms& terms) {
  return {.id = terms.id,
          .type = terms.type,
          .image = terms.picture,
          .title = terms.title,
          .bonusLabel = GainOf(terms),
          .targetLabel = ThingOf(terms.type),
          .validationText = GainOf(terms)};
}

GAZETTE::GazetteBonuses DescribeBonus(const ReactionTerms& terms, const std::string& detail) {
  const std::string thing = ThingOf(terms.type);
  return {terms.type, terms.picture, {{thing.empty() ? terms.title : thing, detail}}};
}

GAZETTE::GazetteRequest ShowArticle(Visit& visit) {
  const State& state = visit.state;
  const Issue issue = CurrentIssue(state);
  const Cells row = ReadTable("gazette.csv").at(static_cast<std::size_t>(issue.article - 1));
  GAZETTE::GazetteRequest reply;
  reply.gazette.hasEvent = true;
  reply.gazette.reactionChoice = ReactionTo(state, visit.Airline(), issue);
  GAZETTE::GazetteObject& article = reply.gazette.gazette;
  article.timeRemaining = static_cast<int>(issue.endsAt - state.Now());
  article.title = row[2];
  article.subTitle = row[3];
  article.description = row[4];
  article.image = Format("/images/gazette/{0}.png", issue.article);
  for (const ReactionTerms& terms : Reactions()) {
    if (terms.article != issue.article) continue;
    article.reaction.push_back(Describe(terms));
    // What an answer would bring is listed only until the player has given one.
    if (reply.gazette.reactionChoice == 0) reply.bonus.push_back(DescribeBonus(terms, GainOf(terms)));
  }
  for (const GazetteAnswer& answer : state.AllOf<GazetteAnswer>(visit.Airline())) {
    // Rounds up, so 90 minutes left show as 2 h. An answer that brought money ended at the moment
    // it was given, so it comes to 0 or less and is skipped, which leaves only percentages for the
    // text below.
    const int hours = static_cast<int>((answer.endsAt - state.Now() + Hour - 1) / Hour);
    if (hours <= 0) continue;
    const ReactionTerms& terms = TermsOf(answer);
    reply.activeBonus.push_back(DescribeBonus(terms, Format("-{0}%, {1} h left", terms.amount, hours)));
  }
  return reply;
}
ANSWER("GET /gazette/v2/article", ShowArticle)

void React(Visit& visit) {
  State& state = visit.state;
  const Issue issue = CurrentIssue(state);
  const int id = visit.Number("reactionId", {1, static_cast<int>(Reactions().size())});
  const ReactionTerms& terms = Reactions()[static_cast<std::size_t>(id - 1)];
  // The id may belong to an article other than the current one, for instance when the issue
  // changed while the player was reading.
  if (terms.article != issue.article) throw Refusal("This article is from yesterday");
  if (ReactionTo(state, visit.Airline(), issue) != 0) throw Refusal("You have answered this article already");
  // Money is booked at once. A percentage changes nothing here: PercentOff finds it later through
  // the row added below.
  if (terms.IsMoney()) {
    const auto currency = terms.type == "airlineDollars" ? CurrencyType::Dollars : CurrencyType::ResearchDollars;
    Book(state, visit.Airline(), GazetteGift, terms.amount, {.label = "Gazette", .currency = currency});
  }
  // Added for money too, because this row is what makes a second answer to the issue fail.
  state.Add(visit.Airline(), GazetteAnswer{{}, issue.number, id, state.Now() + terms.days * Day});
}
ANSWER("POST /gazette/v2/validate", React)

void TellOfGazette(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  // The badge counts as new until the current issue has been answered.
  const bool isAnswered = ReactionTo(visit.state, visit.Airline(), CurrentIssue(visit.state)) != 0;
  reply.gazetteV2 = {.isAvailable = true, .hasNewEvent = !isAnswered};
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfGazette)

// ---------------------------------------------------------------- What it changes

// Whoever was shown a price has an hour to order at it.
int PercentOff(const State& state, const Airline& airline, std::string_view type) {
  // An order still gets a discount for less than an hour past its end: one that ended at 12:00
  // holds for an order at 12:30, but not at 13:00.
  const Time endedBy = state.Now() - (state.IsOrder() ? Hour : 0);
  int percent = 0;
  for (const GazetteAnswer& answer : state.AllOf<GazetteAnswer>(airline)) {
    // Discounts of one type that overlap add up, so 10 and 5 percent make 15. The sum isn't
    // limited here.
    if (answer.endsAt > endedBy && TermsOf(answer).type == type) percent += TermsOf(answer).amount;
  }
  return percent;
}

void ReduceHub(const State& state, const Airline& airline, const Place&, int& percent) {
  // Adds to the percentage and doesn't replace it, since an offer may come with 15 percent off
  // already.
  percent += PercentOff(state, airline, "hubPurchasePrice");
}
HOOK(ReducingHubPrice, ReduceHub)

void ReduceRoute(const State& state, const Airline& airline, const Place&, int& percent) {
  percent += PercentOff(state, airline, "linePurchasePrice");
}
HOOK(ReducingRoutePrice, ReduceRoute)

void ReduceAircraft(const State& state, const Airline& airline, AircraftReductions& reductions) {
  // Price and deposit have answers of different types, so a discount on one leaves the other as it
  // is.
  reductions.price += PercentOff(state, airline, "aircraftPrice");
  reductions.deposit += PercentOff(state, airline, "aircraftGuarantee");
}
HOOK(ReducingAircraftPrice, ReduceAircraft)

}  // namespace
}  // namespace Local
