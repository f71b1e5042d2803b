/*
 * Follows links as the device would deliver them and checks which screen they open, how often and
 * when they are forgotten. A link becomes the launch origin and waits there until somebody is in
 * the game and something asks for it. The fixture opens the doors of the shop and the gazette
 * itself and notes each call in one list, so a test sees what was opened and in which order.
 */
#include "engine/device/Device.h"
#include "game/devtools/Doors.h"
#include "game/startup/links/OriginManager.h"
#include "game/ui/Doors.h"
#include "tests/game/startup/links/InTheGame.h"

namespace {

struct Links : InTheGame {
  Links() {
    Doors::OpenShop.Open(doors,
                         [this](const std::string& category, std::int64_t, bool) { opened.push_back(category); });
    Doors::OpenGazette.Open(doors, [this] { opened.push_back("gazette"); });
    Answer("/account/codeCoupon", APIJSON::ACCOUNT::COUPON_CODE::CouponCode());
  }

  void Follow(const std::string& link) { game.Device().linkFollowed(link); }
  // Empty once the link has been followed or dropped.
  std::string Waiting() { return Doors::LaunchOrigin(); }
  std::string RedeemedCode() { return game.Server().Last("/account/codeCoupon").Field("codeCoupon"); }

  Lifetime doors;
  std::vector<std::string> opened;
};

TEST_F(Links, LeadToTheirScreenAndAreForgotten) {
  Enter();
  Follow("cv2://shop_tc");
  // The screen opens with a short delay: not yet after 0.1 seconds, but by 0.4.
  game.Seconds(0.1);
  EXPECT_TRUE(opened.empty());
  game.Seconds(0.3);
  EXPECT_EQ(opened, std::vector<std::string>{"TravelCards"});
  EXPECT_EQ(Waiting(), "");

  // An unknown link opens nothing, but is forgotten like the others.
  Follow("cv2://nowhere");
  game.Seconds(1);
  EXPECT_EQ(opened.size(), 1u);
  EXPECT_EQ(Waiting(), "");
}

TEST_F(Links, WaitWhileNobodyIsInTheGame) {
  Follow("cv2://shop");
  game.Seconds(1);
  Enter();
  // The player leaves before the link was followed, so the request after it must neither open the
  // shop nor use the link up.
  LogOut();
  Doors::OpenReceivedCategory();
  game.Seconds(1);
  EXPECT_TRUE(opened.empty());
  EXPECT_EQ(Waiting(), "shop");

  Enter();
  Doors::OpenReceivedCategory();
  game.Seconds(1);
  // A plain "shop" names no category, so the door receives an empty one.
  EXPECT_EQ(opened, std::vector<std::string>{""});
}

TEST_F(Links, ThatWaitAreFollowedOnceWhenTheyAreTappedAgain) {
  Follow("cv2://shop");
  Enter();
  game.Seconds(1);
  // Entering alone does not follow a link that came earlier; a new tap does. The second tap falls
  // into the delay of the first and must not open the shop twice.
  EXPECT_TRUE(opened.empty());
  Follow("cv2://shop");
  game.Seconds(0.1);
  Follow("cv2://shop");
  game.Seconds(1);
  EXPECT_EQ(opened, std::vector<std::string>{""});
}

TEST_F(Links, WithACouponAskOnceHoweverManyFindThem) {
  Enter();
  Follow("cv2://code=ABC");
  // Three requests in the same frame find the link before its delay is over; one of them may
  // redeem it.
  for (int i = 0; i < 3; ++i) Doors::OpenReceivedCategory();
  game.Seconds(1);
  EXPECT_EQ(game.Server().Count("/account/codeCoupon"), 1);
  EXPECT_EQ(RedeemedCode(), "ABC");
  EXPECT_TRUE(OriginManager::Instance()->PromotionalCodeValidatedResult().Value());

  LogOut();
  EXPECT_FALSE(OriginManager::Instance()->PromotionalCodeValidatedResult().Value());
}

TEST_F(Links, ThatAreNewerStay) {
  Enter();
  Lifetime shop;
  // Opening the gazette sets a new origin while "gazette" is being followed. What is forgotten
  // afterwards must be the old link, so "shop" still waits.
  Doors::OpenGazette.Open(shop, [] { OriginManager::Instance()->SetOriginParameter("shop"); });
  Follow("cv2://gazette");
  game.Seconds(0.3);
  EXPECT_EQ(Waiting(), "shop");
}

TEST_F(Links, GiveTheLiveryAppNoLoginOfAPlayerWhoHasLeft) {
  game.Device().installedApps = {"com.example.vazirudoz"};
  APIJSON::USER::AuthenticatedUser::SetInstance({});
  Enter();
  LogOut();
  Follow("cv2://cvVazirudozLogin");
  // Nobody is in the game, so no app is opened and the link is kept. After the next Enter the same
  // call succeeds and uses it up.
  EXPECT_FALSE(OriginManager::Instance()->OpenVazirudozIfNeeded());
  EXPECT_TRUE(game.Device().openedApps.empty());
  EXPECT_EQ(Waiting(), "cvVazirudozLogin");

  Enter();
  EXPECT_TRUE(OriginManager::Instance()->OpenVazirudozIfNeeded());
  EXPECT_EQ(game.Device().openedApps.size(), 1u);
  EXPECT_EQ(Waiting(), "");
}

}  // namespace
