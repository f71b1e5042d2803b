// A picture that the server doesn't have leaves a hole in a card.
#include <gtest/gtest.h>

#include <set>

#include "tests/localserver/Visitor.h"

namespace {

TEST(ShopPictures, AreThereForAllThatTheCatalogueNames) {
  Visitor player;
  player.Play("shoppers");
  // Starts with one picture that the search below wouldn't pick up, as its path begins
  // differently.
  std::set<std::string> paths{"/common/images/shop/style/SP_Background_SpecialOffer_Placeholder-test.png"};
  for (const char* reply : {"/shop2023/offers", "/shop/featured-offers"}) {
    // Cutting the raw reply at its quotes finds picture paths in any field, without knowing the
    // records.
    for (const std::string& text : Engine::Split(player.Ask(Engine::HttpMethod::Get, reply).body, "\"")) {
      if (text.starts_with("/images/shop/")) paths.insert(text);
    }
  }
  // Keeps the loop below from passing on an almost empty set.
  EXPECT_GT(paths.size(), 20u);
  player.base = "";
  for (const std::string& path : paths) {
    const Engine::WebReply reply = player.Ask(Engine::HttpMethod::Get, path);
    EXPECT_EQ(reply.status, 200) << path;
    // A PNG has these letters after its first byte, so other content sent with status 200 fails
    // too.
    EXPECT_TRUE(std::string_view(reply.body).substr(1, 3) == "PNG") << path;
  }
  for (const char* path : {"piles/pearls-1.png", "piles/coins-5.png", "gifts/360.png", "bonuses/flight_sideways-10.png",
                           "stickers/star-10.png", "gifts/blue"}) {
    EXPECT_EQ(player.Ask(Engine::HttpMethod::Get, std::string("/images/shop/") + path).status, 404) << path;
  }
}

}  // namespace
