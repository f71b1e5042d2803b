// What greets a player: the day's news, a new star, and what his airline has flown since he last saw it.
#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/StartUp.h"
#include "localserver/Answers.h"
#include "localserver/Languages.h"
#include "localserver/Recipes.h"
#include "localserver/company/Profile.h"
#include "localserver/maintenance/Incidents.h"
#include "localserver/world/IconPictures.h"
#include "localserver/world/Tables.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {
namespace {

namespace AIRLINE = APIJSON::AIRLINE;
namespace LOADING = APIJSON::LOADING;

// It has the id of its airline.
struct Greeting : Row {
  // Ids of the items in News that he has read, each once.
  std::vector<int> readNews;
  int toldStars = 0;  // 0: none yet
  Time seenAt = 0;    // real: when his airline was last described to him

  FIELDS(Greeting, Row, readNews, toldStars, seenAt)
};

// Read news stay read after a reset, but stars and absence belonged to the airline that ended.
// Their zeros make DescribeAbsence treat the fresh airline as one it hasn't described before.
void KeepNews(const State& state, const Airline& airline, Keepsakes& kept) {
  std::vector<Greeting> read{state.About<Greeting>(airline)};
  read[0].toldStars = 0;
  read[0].seenAt = 0;
  kept.Keep(Rows<Greeting>(read.begin(), read.end()));
}
HOOK(BeginningAnew, KeepNews)

void SetToldStars(State& state, const Airline& airline, const int& stars) {
  Greeting greeting = state.About<Greeting>(airline);
  greeting.toldStars = stars;
  state.Put(greeting);
}
RECIPE("toldStars", Stage::Present, SetToldStars)

// ---------------------------------------------------------------- The news

struct NewsItem {
  // It stands in readNews and in the picture's address. An id used again for other news would stay
  // hidden from whoever read the old item.
  int id;
  // English, and the text that is looked up for a translation when the picture is drawn.
  const char* message;  // a picture bears it, if there is an icon
  const char* icon;
  int hue;
  const char* link;
};
constexpr NewsItem News[] = {
    {1, "Every flight counts. Have a look at your weekly planning: an aircraft on the ground earns nothing.", "", 0,
     ""},
    {2, "New in the shop: packs for a whole fleet", "shopping_bag", 262, "shop"},
    {3, "A gift from the tower", "redeem", 28, "code=NEWS10"},
};

void AddNews(Visit& visit, LOADING::BadgeNotification& reply) {
  const std::vector<int> read = visit.state.About<Greeting>(visit.Airline()).readNews;
  for (const NewsItem& item : News) {
    if (std::ranges::find(read, item.id) != read.end()) continue;
    auto& word = reply.wordOfTheDay.emplace_back();
    word.id = item.id;
    word.link = item.link;
    // An empty icon is an empty string, not a null pointer, so its first character tells. Such an
    // item goes out as text instead of a picture.
    if (*item.icon) {
      word.image = Format("/images/news/{0}-{1}.png", item.id, visit.Account().locale);
    } else {
      word.message = item.message;
    }
  }
}
HOOK(Replying<LOADING::BadgeNotification>, AddNews)

void ReadNews(Visit& visit) {
  Greeting greeting = visit.state.About<Greeting>(visit.Airline());
  // The client sends wordsOfTheDay[0], wordsOfTheDay[1] and so on. The first one that is absent or
  // empty ends the loop, so with [0] and [2] just the first counts.
  for (int i = 0;; ++i) {
    const std::string name = Format("wordsOfTheDay[{0}]", i);
    if (visit.TextOrEmpty(name).empty()) break;
    const int id = visit.Number(name);
    if (std::ranges::find(greeting.readNews, id) == greeting.readNews.end()) greeting.readNews.push_back(id);
  }
  visit.state.Put(greeting);
}
ANSWER("POST /news/read", ReadNews)

std::string DrawNews(const NewsItem& item, const std::string& locale) {
  constexpr double width = 1520, height = 568;
  Canvas canvas(width, height);
  canvas.SetUnits({width / 2, height / 2}, 1);
  const Ink ground({-width / 2, height / 2}, {width / 2, -height / 2},
                   {{0, ColorOfHue(item.hue, 0.75f, 0.62f)}, {1, ColorOfHue(item.hue - 24, 0.85f, 0.28f)}});
  canvas.Fill(Outline::Rounded({}, width, height, 12), ground);
  for (const double halo : {420, 560, 700}) {
    canvas.Fill(Outline::Ellipse({-440, 0}, halo, halo), Color::White().WithAlpha(0.06f));
  }
  canvas.Fill(CentredIcon(item.icon, 280, {-440, 0}), Color::White());

  const std::vector<std::string> lines = Wrapped(Translate(item.message, locale).value_or(item.message), 22);
  constexpr double leading = 92;
  // The lines are centred around -26: three of them stand at 66, -26 and -118, a single one at
  // -26. The cast comes before the subtraction, because an unsigned size would wrap around if
  // there were no lines.
  double y = leading * (static_cast<double>(lines.size()) - 1) / 2 - 26;
  for (const std::string& line : lines) {
    canvas.Fill(Outline::Lettering(Outline::Font::Name, line, 72).Placed({-190, y}), Color::White());
    y -= leading;
  }
  return canvas.ToPng();
}

// AddNews makes the names: 2-fr.png splits into "2" and "fr.png", whose first two letters are the
// locale. The number of parts is tested before either is read. The picture is drawn anew for each
// request.
Engine::WebReply ServeNewsPicture(Visit& visit) {
  const std::vector<std::string> name = Split(visit.words[0], "-");
  for (const NewsItem& item : News) {
    if (name.size() == 2 && *item.icon && name[0] == WriteNumber(item.id)) {
      return Engine::ScriptedWebClient::Reply(DrawNews(item, name[1].substr(0, 2)), 200);
    }
  }
  return Engine::ScriptedWebClient::Reply("", 404);
}
ANSWER_ANYBODY("GET /images/news/*", ServeNewsPicture)

// ---------------------------------------------------------------- What has happened since

// Flights are forgotten after a week. Whoever stays away longer hears the sums of whole days.
struct FlownDay : Row {
  Time midnight = 0;  // in the game
  int flights = 0;
  Classes carried;
  int incidents = 0;
  Money result = 0;

  // The midnight is left alone, so RememberDay can add flights to a day that already has its date.
  void operator+=(const FlownDay& more) {
    flights += more.flights;
    carried += more.carried;
    incidents += more.incidents;
    result += more.result;
  }

  FIELDS(FlownDay, Row, midnight, flights, carried, incidents, result)
};

// An incident is looked up by the flight's id, so a flight counts one at most.
FlownDay SumOf(const State& state, const Flight& flight) {
  return {.flights = 1,
          .carried = flight.carried,
          .incidents = state.Find<Incident>(flight.id) ? 1 : 0,
          .result = flight.Result()};
}

// When a day begins, the one a week earlier is summed up while its flights can still be read: the
// midnight of day 10 handles day 3. A day without flights leaves no row.
void RememberDay(State& state, const Airline& airline, Time midnight) {
  FlownDay day{.midnight = midnight - Week};
  for (const Flight& flight : state.Between(&Flight::takeOff, day.midnight, day.midnight + Day)) {
    if (flight.airline == airline.id) day += SumOf(state, flight);
  }
  if (day.flights > 0) state.Add(airline, day);
}
HOOK(DayBegins, RememberDay)

AIRLINE::FlightsSince SumUp(const State& state, const Airline& airline, Time since) {
  // The date comes in real time, but flights and days are kept in the time of the game.
  Time from = state.GameTime(airline, since);
  FlownDay sum;
  for (const FlownDay& day : state.AllOf<FlownDay>(airline)) {
    // A day that began before the absence is left out whole, as its sum can't be divided.
    if (day.midnight < from) continue;
    sum += day;
    // Flights count only from the end of the last summed day, or those still in the table would
    // count twice. This needs the days to come oldest first: an earlier one after a later one
    // would be skipped.
    from = day.midnight + Day;
  }
  for (const Flight& flight : state.AllOf<Flight>(airline)) {
    if (flight.takeOff >= from) sum += SumOf(state, flight);
  }
  // The names are bound by position. The first three are added up as passengers, and the tonnes of
  // cargo stay apart.
  const auto& [eco, bus, first, tonnes] = sum.carried;
  return {sum.flights, eco + bus + first, tonnes, sum.incidents, WriteNumber(sum.result)};
}

// The sum and the new star are worked out from the old row before it is overwritten, so each call
// is the starting point of the next.
void DescribeAbsence(const Visit& visit, AIRLINE::Profile& profile, std::optional<Time> since = {}) {
  State& state = visit.state;
  Greeting greeting = state.About<Greeting>(visit.Airline());
  // Whoever hasn't been greeted yet has missed nothing: his absence begins now.
  if (!since) since = greeting.seenAt != 0 ? greeting.seenAt : state.Now();
  profile.flightsSince = SumUp(state, visit.Airline(), *since);
  // With 2 stars told and 3 reached this is true once, and then 3 are told. A loss lowers the told
  // number too, so a star won back counts as new.
  profile.hasNewStar = greeting.toldStars != 0 && profile.stars > greeting.toldStars;
  greeting.toldStars = profile.stars;
  greeting.seenAt = state.Now();
  state.Put(greeting);
}

void GreetAtLogin(Visit& visit, LOADING::Loading1& reply) { DescribeAbsence(visit, *reply.profile); }
HOOK(Replying<LOADING::Loading1>, GreetAtLogin)

// A client that names no date only wants its figures.
void GreetAgain(Visit& visit, AIRLINE::Airline& reply) {
  // Words are looked at only if the route has any. One that is no number gives no date, and then
  // neither seenAt nor toldStars changes.
  const auto since = visit.words.empty() ? std::nullopt : Engine::ParseInt64(visit.words[0]);
  if (since) DescribeAbsence(visit, *reply.profile, since);
}
HOOK(Replying<AIRLINE::Airline>, GreetAgain)

}  // namespace
}  // namespace Local
