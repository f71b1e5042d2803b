/*
 * Tests where a server's state comes from and how it lasts: written JSON, the seed of its dice,
 * and a database file that has to outlive crashes, damage, wrong clocks and a full disk. A Visitor
 * with a path keeps its state in that file, and another one on the same file, or on a copy, plays
 * the next start. The inner blocks therefore matter, as they end one Visitor before the next
 * begins. Tests move time by the Visitor's own clock.
 */
#include <gmock/gmock.h>

#include "engine/base/FolderLock.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/StartUp.h"
#include "localserver/fleet/Aircraft.h"
#include "tests/engine/device/ExpectedErrors.h"
#include "tests/engine/device/FullDisk.h"
#include "tests/localserver/Visitor.h"

using namespace APIJSON;
using testing::HasSubstr;

namespace {

std::size_t HubCount(Visitor& visitor) { return visitor.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.size(); }
void BuyHub(Visitor& visitor, const char* iata) {
  EXPECT_EQ(visitor.Post<HUBS::HubBuy>("/hub/buy", Engine::WebForm().Add("iata", iata)).status, 1);
}

TEST(WrittenStates, NameWhatIsWrongAndChangeNothing) {
  Visitor visitor;
  // This airline must still be there after all the refused states, which the last check of the
  // test shows by its hub.
  visitor.PlayAirline(R"("hubs":[{"iata":"LUX"}])");
  // Ends with a comma, so that a case can add its aircraft to a hub and a route that are valid.
  const std::string network = R"("hubs":[{"iata":"CDG"}],"routes":[{"to":"JFK"}],)";
  // Each case has the keys of an airline and a part of the expected message. Times count seconds
  // within a week of 604,800, so 604800 is the first one outside. The take-off at 600000 comes
  // 4,800 s before the week's end and that at 3600 only 8,400 s later, so the flight runs over the
  // end of the week into the next one.
  const std::pair<std::string, const char*> cases[] = {
      {R"("dolars":5)", "dolars"},
      {R"("servers":[])", "servers"},
      {R"("stars":[])", "stars"},
      {R"("hubs":[{"iatta":"CDG"}])", "iatta"},
      {R"("hubs":[{"iata":"XYZ"}])", "hubs: There is no airport XYZ"},
      {R"("routes":[{"from":"CDG","to":"JFK"}])", "CDG is none of the airline's hubs"},
      {R"("hubs":[{"iata":"CDG"}],"routes":[{"to":"ORY"}])", "CDG - ORY is too short"},
      {network + R"("aircraft":[{"model":"ATR 42-600","to":"JFK"}])", "ATR 42-600 can't fly CDG - JFK"},
      {network + R"("aircraft":[{"model":"787-9","name":"Twice","takeOffs":[600000,3600]}])", "Twice overlaps"},
      {network + R"("aircraft":[{"model":"787-9","takeOffs":[604800]}])", "604800 is no time"},
      {network + R"("aircraft":[{"model":"787-9","cabin":{"first":101}}])", "doesn't fit into a 787-9"},
      {network + R"("aircraft":[{"model":"787-9","cabin":{"cargo":1}}])", "no cargo"},
      {R"("hubs":[)", "The state"},
  };
  for (const auto& [keys, problem] : cases) {
    const auto play = [&visitor, written = keys] { visitor.PlayAirline(written); };
    EXPECT_THAT(play, testing::ThrowsMessage<std::runtime_error>(HasSubstr(problem)));
  }
  EXPECT_EQ(visitor.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.at(0)->a1,
            Local::TheWorld().At("LUX").airport->id);
}

TEST(WrittenStates, AddToTheOneThatTheyAreBasedOn) {
  Visitor visitor(R"({"basedOn":"two-players","airline":{"dollars":5,"hubs":[{"iata":"GIB"}]}})");
  visitor.LogIn("ada@example.com", "take-off");
  const auto profile = visitor.Get<LOADING::Loading1>("/loading/1").profile;
  // The name isn't in the text above and has to come from the state below it, while dollars and
  // hub come from the text.
  EXPECT_EQ(std::tie(profile->name, profile->money, profile->network.hub.count), std::tuple("Ada Air", 5, 1));
}

// The giant is left to the benchmarks.
TEST(WrittenStates, AllLoad) {
  LocalServer server;
  // The path is relative, so the tests have to run from the folder that contains localserver.
  for (const auto& file : std::filesystem::directory_iterator("localserver/states")) {
    const std::string name = file.path().stem();
    if (!file.is_directory() && name != "giant") EXPECT_NO_THROW(server.LoadState(name)) << name;
  }
}

TEST(Dice, FollowTheSeed) {
  LocalServer server;
  // Sets the seed and draws twice. Two numbers tell dice that move on from dice that repeat
  // themselves, and setting the same seed again must start the row anew.
  const auto draws = [&](const char* seed) {
    server.Obey(std::vector<std::string>{"seed", seed});
    std::vector<int> drawn;
    for (int i = 0; i < 2; ++i)
      server.WithState([&](Local::State& state) { drawn.push_back(state.Dice().Range(0, 1'000'000)); });
    return drawn;
  };
  const std::vector<int> first = draws("5");
  EXPECT_NE(first[0], first[1]);
  EXPECT_NE(draws("6"), first);
  EXPECT_EQ(draws("5"), first);
}

// The folder is declared first because the path of the file is made from it.
class StoredState : public testing::Test {
 protected:
  const Engine::TemporaryFolder folder;
  const Engine::Path file = folder / "server.db";
};

TEST_F(StoredState, GoesOnAfterACrashAsIfThereHadBeenNoneAndTellsNoSecret) {
  Visitor visitor("", file);
  visitor.PlayAirline(R"("hubs":[{"iata":"CDG"}],"routes":[{"count":2}],"aircraft":[{"count":3}])");
  visitor.Wait(3 * Local::Day);
  BuyHub(visitor, "GIB");

  // The files as they are while it runs.
  const Engine::TemporaryFolder crashed;
  // Copied while the visitor still runs, so the copy holds what a crash would leave, without an
  // orderly end.
  std::filesystem::copy(folder.Path(), crashed.Path());
  for (const auto& entry : std::filesystem::directory_iterator(crashed.Path())) {
    const std::string stored = Engine::ReadFile(entry).value();
    EXPECT_FALSE(Contains(stored, "secret") || Contains(stored, visitor.token)) << entry;
  }
  Visitor later("", crashed / "server.db");
  // Both need the same clock before they wait the same week. Only then do equal profiles show that
  // the copy lost nothing.
  later.now = visitor.now;
  later.LogIn("a@b", "secret");
  for (Visitor* one : {&visitor, &later}) {
    one->Wait(Local::Week);
    BuyHub(*one, "LUX");
  }
  EXPECT_EQ(HubCount(later), 3u);
  EXPECT_EQ(*later.Get<LOADING::Loading1>("/loading/1").profile, *visitor.Get<LOADING::Loading1>("/loading/1").profile);
}

TEST_F(StoredState, ADamagedOneGivesWayToItsCopyFromTheLastStart) {
  {
    // The first start buys the hub, and the second makes the copy that has it. The other database
    // is a sound one that never held this airline.
    Visitor first("", file);
    first.PlayAirline("");
    BuyHub(first, "GIB");
  }
  { const Visitor second("", file); }
  { const Visitor other("", folder / "new.db"); }
  const std::string sound = Engine::ReadFile(file).value();
  const std::string withoutRows = Engine::ReadFile(folder / "new.db").value();
  // Replacing the colon by a blank keeps the length, so the database itself stays readable and
  // only the JSON in its rows is broken.
  const std::string damages[] = {"no database at all, though long enough", "", sound.substr(0, sound.size() - 5000),
                                 ReplaceAll(sound, R"("airport":)", R"("airport" )"), withoutRows};
  for (const std::string& damaged : damages) {
    // Only the file is damaged each time. Its copy has to serve for all five rounds, and must not
    // be replaced by a damaged one.
    Engine::WriteFile(file, damaged);
    ExpectedErrors errors;
    Visitor visitor("", file);
    visitor.LogIn("a@b", "secret");
    EXPECT_EQ(HubCount(visitor), 1u);
    EXPECT_THAT(errors.texts, testing::ElementsAre(HasSubstr("set aside")));
  }
  // The first file set aside is kept; the later ones don't overwrite it.
  EXPECT_EQ(Engine::ReadFile(folder / "server.db.damaged"), damages[0]);
}

TEST_F(StoredState, MayLoseItsJournalAfterTheNextStart) {
  const Engine::TemporaryFolder crashed;
  {
    Visitor first("", file);
    first.PlayAirline("");
    BuyHub(first, "GIB");
    std::filesystem::copy(folder.Path(), crashed.Path());
  }
  const Visitor second("", crashed / "server.db");
  // Takes the database alone, after the second start has worked through the journal of the crash.
  // The hub must be in it already.
  Engine::WriteFile(folder / "alone.db", Engine::ReadFile(crashed / "server.db").value());
  Visitor later("", folder / "alone.db");
  later.LogIn("a@b", "secret");
  EXPECT_EQ(HubCount(later), 1u);
}

// Asking for the state also brings it up to the visitor's clock, so some tests call this for that
// effect alone.
Local::Time TimeOf(Visitor& visitor) {
  Local::Time time = 0;
  visitor.server.WithState([&](Local::State& state) { time = state.Now(); });
  return time;
}

TEST_F(StoredState, GoesOnInTimeWhenTheClockWasAYearAhead) {
  Local::Time latest = 0;
  {
    Visitor ahead("", file);
    ahead.PlayAirline("");
    ahead.Wait(365 * Local::Day);
    latest = TimeOf(ahead);
  }
  // Starts with the usual clock, a year behind what the file has reached. The time may not fall
  // back, nor jump more than a day ahead.
  Visitor visitor("", file);
  const Local::Time resumed = TimeOf(visitor);
  EXPECT_GE(resumed, latest);
  EXPECT_LE(resumed, latest + Local::Day);
  // While the clock goes back the time stands still. Then it counts on from the new reading: one
  // hour forward is one hour more, though the clock is still 4 hours short of where it was.
  visitor.now -= TimeSpan(5, 0, 0);
  EXPECT_EQ(TimeOf(visitor), resumed);
  visitor.now += TimeSpan(1, 0, 0);
  EXPECT_EQ(TimeOf(visitor), resumed + Local::Hour);
}

// As that of a machine without a battery, until the network tells it the date.
TEST_F(StoredState, CountsNoTimeTwiceWhenTheClockWasYearsBehind) {
  { Visitor("", file).PlayAirline(""); }
  Visitor visitor("", file);
  for (int start = 0; start < 2; ++start) {
    const DateTime right = visitor.now;
    visitor.now = DateTime(2015, 1, 1);
    // Lets the state see the wrong date. If the years from 2015 were then added to its time, it
    // would end far ahead of the clock.
    TimeOf(visitor);
    visitor.now = right + TimeSpan(1, 0, 0);
    EXPECT_GE(TimeOf(visitor), visitor.now.UnixSeconds());
    EXPECT_LE(TimeOf(visitor), visitor.now.UnixSeconds() + Local::Day);
  }
}

TEST_F(StoredState, WaitsWhileTheDiskIsFullAndNeedsNoRoomForItsCopy) {
  {
    Visitor first("", file);
    // So many aircraft make the file large enough for half its size to be a useful limit.
    first.PlayAirline(R"("hubs":[{"iata":"CDG"}],"aircraft":[{"model":"ATR 42-600","count":500}])");
  }
  {
    const FullDisk full(0);
    EXPECT_THROW(Visitor("", file), std::runtime_error);
  }
  const auto expectHub = [this] {
    Visitor visitor("", file);
    visitor.LogIn("a@b", "secret");
    EXPECT_EQ(HubCount(visitor), 1u);
  };
  {
    // Too little room for a whole copy. The start must succeed all the same, with its hub, and
    // report just that.
    const FullDisk full(std::filesystem::file_size(file) / 2);
    ExpectedErrors errors;
    expectHub();
    EXPECT_THAT(errors.texts, testing::ElementsAre(HasSubstr("can't be copied")));
  }
  expectHub();
}

TEST_F(StoredState, OnlyOneHoldsAFolder) {
  {
    const Engine::FolderLock first(folder.Path());
    EXPECT_TRUE(first);
    // The lock holds even against the same process.
    EXPECT_FALSE(Engine::FolderLock(folder.Path()));
  }
  EXPECT_TRUE(Engine::FolderLock(folder.Path()));
}

}  // namespace
