/*
 * Checks that the map walks in order of insertion and copies independently, and that parameters
 * are read by exact type.
 */
#include <gtest/gtest.h>

#include "engine/base/OrderedMap.h"
#include "engine/base/Parameters.h"

using namespace Engine;

TEST(OrderedMap, WalksInOrderOfInsertion) {
  OrderedMap<std::string, int> map{{"z", 1}, {"a", 2}, {"m", 3}};
  // This reference is written to after another key has been removed and added again, so entries
  // must not move in memory while the map changes.
  int& kept = map["m"];
  // Set returns false when it overwrites, and the key keeps its place. "a" was removed first, so
  // it comes back as new and goes to the end: z, m, a.
  EXPECT_FALSE(map.Set("z", 9));
  EXPECT_TRUE(map.Remove("a"));
  EXPECT_TRUE(map.Set("a", 4));
  kept = 5;

  std::string walked;
  for (const auto& [key, value] : map) walked += key + std::to_string(value);
  EXPECT_EQ(walked, "z9m5a4");
}

TEST(OrderedMap, CopiesStandAlone) {
  OrderedMap<int, std::string> map{{1, "one"}, {2, "two"}};
  OrderedMap<int, std::string> copy = map;
  EXPECT_EQ(copy, map);
  map.Remove(1);
  map.Set(2, "changed");
  EXPECT_EQ(copy.At(1), "one");
  EXPECT_EQ(copy.At(2), "two");
  copy = std::move(map);
  // The assignment drops what the copy held. Key 1 had already left the source, so one entry
  // remains.
  EXPECT_EQ(copy.Count(), 1u);
  EXPECT_THROW(copy.At(1), std::out_of_range);
}

TEST(Parameters, AreReadWithACheck) {
  const Parameters parameters{{"catName", "engines"}, {"hubId", 7}};
  EXPECT_EQ(parameters.Get<std::string>("catName"), "engines");
  EXPECT_EQ(parameters.Get<int>("hubId"), 7);
  EXPECT_EQ(parameters.GetOr("missing", 3), 3);
  // The value is stored as an int and isn't converted: Find answers null for the wrong type, where
  // Get throws.
  EXPECT_EQ(parameters.Find<float>("hubId"), nullptr);
  EXPECT_THROW(parameters.Get<float>("hubId"), WrongParameter);
  EXPECT_THROW(parameters.Get<int>("missing"), WrongParameter);
}
