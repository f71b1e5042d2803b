/*
 * Puts a store through 300 rounds of random changes and compares its rows in memory with those
 * that a second reader finds in its file. About one round in four is rolled back and has to
 * restore the rows from before it; the others are committed. The fixed seed makes a failing round
 * come again.
 */
#include "localserver/ground/Store.h"

#include <gmock/gmock.h>

#include <random>

#include "engine/reflect/Json.h"
#include "localserver/ground/StoreFile.h"

namespace {

struct Pebble : Local::Row {
  int weight = 0;

  FIELDS(Pebble, Row, weight)
};

std::vector<std::string> PebblesIn(const Local::Store& store) {
  std::vector<std::string> pebbles;
  for (const Pebble& pebble : store.All<Pebble>()) pebbles.push_back(Engine::ToJson(pebble));
  return pebbles;
}

// Reads the file while the store has it open. The fields arrive as JSON, comparable in text and
// order with the rows above.
std::vector<std::string> PebblesIn(const Engine::Path& file) {
  std::vector<std::string> pebbles;
  Local::StoreFile(file).Read("Pebble", [&](std::string_view fields) { pebbles.emplace_back(fields); });
  return pebbles;
}

// Any changes one after the other: of what the file holds and what it doesn't, of single rows and of long runs.
TEST(Store, ItsFileHoldsWhatWasCommittedAndNothingElse) {
  const Engine::TemporaryFolder folder;
  const Engine::Path file = folder / "server.db";
  Local::Store store(file);
  std::mt19937 dice(7);
  // Both ends are included: upTo(3) gives 0 to 3.
  const auto upTo = [&](std::size_t most) { return dice() % (most + 1); };
  for (int round = 0; round < 300; ++round) {
    // Taken before Clear, which a rollback must undo too.
    const std::vector<std::string> before = PebblesIn(store);
    if (upTo(40) == 0) store.Clear();
    for (std::size_t step = upTo(6); step > 0; --step) {
      for (std::size_t i = upTo(9); i > 0; --i) store.Add({}, Pebble{.weight = round});
      const auto pebbles = store.All<Pebble>();
      if (pebbles.empty()) continue;
      store.Change(pebbles[upTo(pebbles.size() - 1)].get(), [&](Pebble& changed) { changed.weight = -round; });
      const std::size_t first = upTo(pebbles.size() - 1);
      const std::size_t end = std::min(first + upTo(9), pebbles.size());
      for (std::size_t i = first; i < end; ++i) store.Remove(pebbles[i].get());
    }
    if (upTo(3) == 0) {
      store.RollBack();
      ASSERT_EQ(PebblesIn(store), before) << "round " << round;
    } else {
      store.Commit();
    }
    ASSERT_EQ(PebblesIn(file), PebblesIn(store)) << "round " << round;
  }
  // Shows that the rounds didn't merely compare empty lists.
  EXPECT_GT(store.All<Pebble>().size(), 20U);
}

}  // namespace
