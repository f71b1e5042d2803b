#include "game/api/ShopCalls.h"

#include <gtest/gtest.h>

#include "game/api/ChatCalls.h"
#include "game/api/Doors.h"
#include "game/api/MiniGameCalls.h"
#include "game/api/SupportCalls.h"
#include "game/api/VideoLogCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Secrets.h"
#include "game/services/Records.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "tests/game/api/CallTable.h"
#include "tests/support/GameTest.h"

using namespace Api;
using namespace APIJSON;
using GLOBAL::BaseMessage;

namespace {

TEST(Calls, Shop) {
  CheckCalls({
      Asks<Shop::OffersRaw>("SHOP2023_Offers, no loader", "GET /shop2023/offers", "Shop.OffersRaw",
                            [] { return ShopCalls::Offers(false); }),
      Asks<Shop::CategoriesRaw>("SHOP2023_Categories, no loader", "GET /shop2023/categories", "Shop.CategoriesRaw",
                                [] { return ShopCalls::Categories(false); }),
      Asks<OLD_SHOP::OFFERS::Purchase>("SHOP2023_Purchase", "POST /shop2023/store/purchase/item offerId=1203",
                                       "OLD_SHOP.Purchase", [] { return ShopCalls::ShopOfferPurchase({"1203"}); }),
      Asks<OLD_SHOP::WORKSHOP::WorkshopEnabled>(
          "WorkshopPurchase", "POST /shop2023/in-game/purchase/item offerId=1203&hubId=57", "OLD_SHOP.WorkshopEnabled",
          [] {
            return ShopCalls::WorkshopOfferPurchase({"1203", "57"});
          }),
      Asks<OLD_SHOP::WORKSHOP::WorkshopEnabled>("WorkshopPurchase", "POST /shop2023/in-game/purchase/item offerId=1203",
                                                "OLD_SHOP.WorkshopEnabled",
                                                [] {
                                                  return ShopCalls::WorkshopOfferPurchase({"1203", ""});
                                                }),
      Asks<OLD_SHOP::WORKSHOP::WorkshopEnabled>(
          "SHOP_WorkshopOfferPurchase",
          "POST /shop/workshop/enable bonusId=31&isSpecialBonus=false&isGiftBonus=true&hubId=57",
          "OLD_SHOP.WorkshopEnabled", [] { return OldShopCalls::GiftRequest("31", "57"); }),
      Asks<OLD_SHOP::WORKSHOP::WorkshopEnabled>(
          "SHOP_WorkshopOfferPurchase", "POST /shop/workshop/enable bonusId=31&isSpecialBonus=false&isGiftBonus=true",
          "OLD_SHOP.WorkshopEnabled", [] { return OldShopCalls::GiftRequest("31", ""); }),
      Asks<OLD_SHOP::CARDHOLDER::CardHolderBuy>(
          "SHOP_CardHolderBuy", "POST /shop/cardHolder/buy cardHolderId=12&isAdWatched=true", "OLD_SHOP.CardHolderBuy",
          [] { return OldShopCalls::BuyCardHolder(12, true); }),
      Asks<OLD_SHOP::FeaturedOfferMessage>("SHOP_FeaturedOffers", "GET /shop/featured-offers",
                                           "OLD_SHOP.FeaturedOfferMessage",
                                           [] { return OldShopCalls::FeaturedOffers(true); }),
      Asks<OLD_SHOP::CARDHOLDER::CardHolderList>("SHOP_CardHolder", "GET /shop/cardHolder", "OLD_SHOP.CardHolderList",
                                                 [] { return OldShopCalls::CardWalletOffers(); }),
  });
}

TEST(Calls, MiniGames) {
  CheckCalls({
      Asks<SlotCockpitGame::RulesResult>("COCKPITASOUS_Rules", "GET /cockpitASous/rules", "SlotCockpitGame.RulesResult",
                                         [] { return SlotCockpitCalls::Rules(); }),
      Asks<SlotCockpitGame::PlayResults>("COCKPITASOUS_Result", "POST /cockpitASous/play",
                                         "SlotCockpitGame.PlayResults", [] { return SlotCockpitCalls::Play(true); }),
      Asks<SlotCockpitGame::Exchange>("COCKPITASOUS_Exchange", "POST /cockpitASous/exchange exchangeOption=2",
                                      "SlotCockpitGame.Exchange", [] { return SlotCockpitCalls::Exchange(2); }),
      Asks<SlotCockpitGame::Exchange>("COCKPITASOUS_Exchange", "POST /cockpitASous/exchange",
                                      "SlotCockpitGame.Exchange",
                                      [] { return SlotCockpitCalls::Exchange(std::nullopt); }),
      Asks<WHEELTCGAME::RulesResult>("WHEELTCGAME_Rules", "GET /wheelTCGame/rules", "WHEELTCGAME.RulesResult",
                                     [] { return WheelTCGamesCalls::Rules(); }),
      Asks<WHEELTCGAME::PlayResult>("WHEELTCGAME_Play", "POST /wheelTCGame/play ping=pong", "WHEELTCGAME.PlayResult",
                                    [] { return WheelTCGamesCalls::Play(false); }),
      Asks<WHEELTCGAME::PlayResult>("WHEELTCGAME_Replay", "POST /wheelTCGame/replay ping=pong",
                                    "WHEELTCGAME.PlayResult", [] { return WheelTCGamesCalls::Replay(false); }),
  });
  EXPECT_EQ(DifferencesTo<SlotCockpitGame::ValidateAds>("SlotCockpitGame.ValidateAds"), "");
}

TEST(Calls, ChatAndVideos) {
  using namespace API_CV::CV_JSON;
  CheckCalls({
      Asks<Chat::ChatAuthenticationParameters>("CHAT_credentials, no loader", "GET /chat/credentials",
                                               "Chat.ChatAuthenticationParameters",
                                               [] { return ChatCalls::Credentials(); }),
      Asks<Chat::Profiles>("CHAT_profiles, no loader, repeats",
                           "POST /chat/cvProfile usernames[]=ada&usernames[]=bob&withAlliance=true", "Chat.Profiles",
                           [] {
                             return ChatCalls::Profiles(true, {"ada", "bob"});
                           }),
      Asks<BUSINESS::SpeedUpResponse>("BUSINESS_SpeedUp", "POST /videoLog/speedup eventId=42&autoValidate=false",
                                      "BUSINESS.SpeedUpResponse",
                                      [] {
                                        EVENT::Event shortened;
                                        shortened.id = 12;
                                        Single<DataContainer>().AddEventToDeliveryList(shortened);
                                        return VideoLogCalls::SpeedUp(42, false);
                                      }),
      Asks<BaseMessage>(
          "SessionShop, no loader",
          R"(POST /reporting/session-shop data={"appVersion":"","isNewShop":true,"durationPerCategories":[],)"
          R"("data":{"origin":"","tooltipsOpened":0},"startDate":""})",
          "",
          [] {
            ShopAnalyticsAPI::SessionData session;
            session.isNewShop = true;
            return ReportingCalls::ShopSessionAnalytics(session);
          }),
  });
  EXPECT_EQ(DifferencesTo<Impersonate::PasswordChange>("Impersonate.PasswordChange"), "");
  EXPECT_EQ(DifferencesTo<Impersonate::ImpersonateResult>("Impersonate.ImpersonateResult"), "");
}

// ---------------------------------------------------------------- What they do beside

class ShopSteps : public testing::Test {
 protected:
  template <class T>
  bool Answered(const Observable<T>& call, const std::string& reply) {
    game.Server().Answer("", reply);
    bool answered = false;
    call.Subscribe([&] { answered = true; },
                   [&](const std::exception_ptr& thrown) {
                     try {
                       std::rethrow_exception(thrown);
                     } catch (const std::exception& e) {
                       error = e.what();
                     }
                   });
    game.Frames(3);
    return answered;
  }

  GameTest game;
  Lifetime lifetime;
  std::string error;
};

TEST_F(ShopSteps, AWatchedVideoIsProved) {
  game.Game().Clock().SetUtcNow(DateTime(2024, 3, 5, 10));
  Single<API_CV_Info>()._id_player = 1001;
  LocalizationHelper::ChangeLanguage(LanguageEnum::Language::French);
  const std::string date = game.Game().Clock().Now().ToString("yyyy-MM-dd HH:mm:ss");
  const std::string hash = CVTools::HashStringArray({date, API_CV_Info::NOT_YOUR_BUSINESS(), "1001"});
  ASSERT_TRUE(Answered(SlotCockpitCalls::ValidateAds(), R"({"status":1})"));
  ASSERT_TRUE(Answered(WheelTCGamesCalls::Play(true), R"({"status":1})"));
  const Engine::UrlFields expected{{"transactionDate", date}, {"hash", hash}};
  EXPECT_EQ(game.Server().Last("/validateAds").form.fields, expected);
  EXPECT_EQ(game.Server().Last("/wheelTCGame/play").form.fields, expected);
}

TEST_F(ShopSteps, TheTutorialBuysNothing) {
  EXPECT_TRUE(Answered(ShopCalls::ShopOfferPurchase({"7"}), R"({"status":1})"));
  EXPECT_EQ(Single<AnalyticsService>().Count("iap_send_purchase_request"), 1);
  Single<API_CV_Info>().IsInTuto = true;
  game.ExpectError("Shop called during tutorial !");
  EXPECT_FALSE(Answered(ShopCalls::ShopOfferPurchase({"7"}), R"({"status":1})"));
  EXPECT_EQ(error, "");
  EXPECT_EQ(game.Server().Count("/purchase"), 1);
}

TEST_F(ShopSteps, TheShopIsFilledBeforeTheCallerHears) {
  std::string order;
  Doors::ShopOffersReceived.Open(lifetime, [&](const Shop::OffersRaw&) { order += "shop "; });
  game.Server().Answer("", R"({"status":1})");
  ShopCalls::Offers(false) | Subscribe(lifetime, [&] { order += "caller"; });
  game.Frames(3);
  EXPECT_EQ(order, "shop caller");
}

TEST_F(ShopSteps, ASpeedUpShortensOrEndsADelivery) {
  DataContainer& data = Single<DataContainer>();
  EVENT::EventList events;
  events.list.resize(2);
  events.list[0].id = 5;
  events.list[1].id = 6;
  data.RefreshEventList(events);
  Single<LoadingContainer>().UpdateLoading2({});

  ASSERT_TRUE(Answered(VideoLogCalls::SpeedUp(5, true), R"({"status":1, "speedUp":{"isActive":true},
      "incomingEvent":{"id":5,"amount":3,"createdAt":{"date":"2024-03-05 10:00:00"}}})"));
  EXPECT_EQ(data.DeliveryList()[0].Cost(), 3);
  EXPECT_TRUE(Single<LoadingContainer>().IsSpeedUpActive());

  ASSERT_TRUE(Answered(VideoLogCalls::SpeedUp(5, true), R"({"status":1, "eventValidated":{"eventIds":[5]}})"));
  ASSERT_EQ(data.DeliveryList().Count(), 1u);
  EXPECT_EQ(data.DeliveryList()[0].Id(), 6);
  ASSERT_TRUE(Answered(VideoLogCalls::SpeedUp(6, false), R"({"status":1})"));
  EXPECT_EQ(data.DeliveryList().Count(), 1u) << "the reply names none";
}

TEST_F(ShopSteps, AVideoLogTellsItsTime) {
  game.Game().Clock().SetUtcNow(DateTime::FromUnixSeconds(1'700'000'000));
  ASSERT_TRUE(Answered(VideoLogCalls::VideoLog("wheel", "", 0), R"({"status":1})"));
  const Engine::UrlFields expected{
      {"fromWhere", "wheel"}, {"partner", ""}, {"timestamp", "1700000000"}, {"amount", "0"}};
  EXPECT_EQ(game.Server().Last("/videoLog").form.fields, expected);
}

TEST_F(ShopSteps, TheAccountServiceRefusesInItsOwnWords) {
  EXPECT_TRUE(Answered(ImpersonateCalls::ChangePassword("ada@example", "secret"), R"({"error":"","pwd":"x"})"));
  const auto& sent = game.Server().All().back();
  EXPECT_EQ(sent.url, Single<ConnectionSettings>().accountServiceUrl);
  EXPECT_EQ(sent.Field("action") + sent.Field("email") + sent.Field("token"), "loginada@examplesecret");
  EXPECT_FALSE(
      Answered(ImpersonateCalls::RestorePassword("ada@example", "secret", "key"), R"({"error":"No such key"})"));
  EXPECT_EQ(error, "No such key");
}

}  // namespace
