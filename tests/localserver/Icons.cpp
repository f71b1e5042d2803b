// An icon is named by a text, and one that the font lacks is a picture that never comes.
#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "localserver/alliances/CardPrizes.h"
#include "localserver/maintenance/Incidents.h"
#include "localserver/world/Tables.h"
#include "localserver/world/sideviews/Canvas.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace Local;

// Drawing is the check: Lettering throws a runtime_error for a name that the font lacks, and that
// becomes false. An empty name is refused as well, whether or not it can be lettered. Exceptions
// of other types pass through and fail the test that asked.
bool CanBeDrawn(std::string_view icon) {
  try {
    Outline::Lettering(Outline::Font::Icon, icon, 100);
    return !icon.empty();
  } catch (const std::runtime_error&) {
    return false;
  }
}

TEST(ServerIcons, TheFontHasThoseOfAllTables) {
  // Tries the check itself first: if it accepted a name like this one, the expectations below
  // would hold for nothing.
  ASSERT_FALSE(CanBeDrawn("flight_sideways"));
  int columns = 0;
  for (const std::string& table : TablesIn("")) {
    if (!table.ends_with(".csv")) continue;
    const std::string content = Engine::ReadFile("localserver/data/" + table).value();
    // The headings are read from the raw first line, as their positions are needed to index the
    // cells of the rows.
    const std::vector<std::string> heads = Engine::Split(content.substr(0, content.find('\n')), ",");
    for (std::size_t column = 0; column < heads.size(); ++column) {
      if (heads[column] != "icon" && heads[column] != "emblem") continue;
      ++columns;
      for (const Cells& row : ReadTable(table.c_str())) {
        if (column >= row.size() || row[column].empty()) continue;  // it has another picture, or none
        EXPECT_TRUE(CanBeDrawn(row[column])) << table << ": " << row[column];
      }
    }
  }
  // Without this, a renamed heading would leave the loops with nothing to check, and the test
  // would still pass. It counts columns, not icons.
  EXPECT_GE(columns, 5);
  for (const IncidentKind& kind : IncidentKinds) EXPECT_TRUE(CanBeDrawn(kind.icon)) << kind.icon;
  for (const CardPrize& prize : PrizesByRarity) EXPECT_TRUE(CanBeDrawn(prize.icon)) << prize.icon;
}

TEST(ServerIcons, TheFontHasThoseThatRepliesName) {
  Visitor player;
  player.PlayAirline(R"("hubs":[{"iata":"CDG"},{"iata":"JFK"}])");
  int hub = 0;
  player.WithAirline([&](State& state, const Airline& airline) {
    for (const Hub& own : state.AllOf<Hub>(airline)) hub = own.id;
  });
  const std::string paths[] = {"/loading/1", "/alliance/config", "/staff/iata/dashboard",
                               Format("/hub/{0}/freeze/details", hub)};
  for (const std::string& path : paths) {
    // What precedes the first "/icons/" is no icon, so the loop starts at 1, and a body without
    // icons gives a single piece. "/icons/fff/plane.png" leaves "fff/plane.png": start is 4 and
    // the icon is "plane".
    const std::vector<std::string> pieces = Engine::Split(player.Ask(Engine::HttpMethod::Get, path).body, "/icons/");
    EXPECT_GT(pieces.size(), 1u) << path << " names none";
    for (std::size_t i = 1; i < pieces.size(); ++i) {
      const std::size_t start = pieces[i].find('/') + 1;  // after the hue
      const std::string icon = pieces[i].substr(start, pieces[i].find(".png") - start);
      EXPECT_TRUE(CanBeDrawn(icon)) << path << ": " << icon;
    }
  }
}

}  // namespace
