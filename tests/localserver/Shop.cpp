// The shop: what is for sale, what a purchase brings, and what renews at midnight.
#include <gtest/gtest.h>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/OldShop.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/network/Audits.h"
#include "localserver/shop/Bonuses.h"
#include "localserver/shop/Catalogue.h"
#include "tests/localserver/Visitor.h"

namespace {

namespace SHOP = APIJSON::Shop;
using APIJSON::GLOBAL::BaseMessage;
using APIJSON::OLD_SHOP::OFFERS::Purchase;
using APIJSON::OLD_SHOP::WORKSHOP::WorkshopEnabled;

// The extra fields follow the fixed ones, so they have to start with a comma. The hub with status
// 2 comes first on purpose: a purchase without a hub has to pass over it.
struct ShopVisitor : Visitor {
  explicit ShopVisitor(const std::string& more = "") {
    PlayAirline(
        R"("hasCargo":true,"zuRedod":5000,"travelCards":2000,"hubs":[{"iata":"CDG","status":2},{"iata":"LHR"}])" +
        more);
  }

  std::vector<SHOP::OfferRaw> Offers() { return Get<SHOP::OffersRaw>("/shop2023/offers").offers; }
  // Fetches the offers anew and returns a pointer into last, or null if the offer isn't for sale.
  // The pointer holds only until the next Find or Buy, which replaces the list.
  const SHOP::OfferRaw* Find(int id) {
    last = Offers();
    const auto found = std::ranges::find(last, id, &SHOP::OfferRaw::id);
    return found == last.end() ? nullptr : &*found;
  }
  // Looks the offer up first, because its type decides which of the two addresses sells it. An
  // offer that isn't listed goes to the in-game one.
  template <class Reply = BaseMessage>
  Reply Buy(int id, const std::string& hub = "") {
    Engine::WebForm form;
    form.Add("offerId", WriteNumber(id));
    // Added before Find asks the server: the livery test passes lastBody itself as the hub, and a
    // new reply would overwrite it.
    if (!hub.empty()) form.Add("hubId", hub);
    const SHOP::OfferRaw* offer = Find(id);
    const bool inShop = offer && offer->legacyOfferType == "shop";
    return Post<Reply>(inShop ? "/shop2023/store/purchase/item" : "/shop2023/in-game/purchase/item", form);
  }

  std::vector<SHOP::OfferRaw> last;
};

TEST(LocalShop, HasSomethingOfEverything) {
  ShopVisitor player;
  std::set<std::string> kinds, states;
  bool hasExtra = false, hasLabelBefore = false, hasFreighter = false;
  for (const SHOP::OfferRaw& offer : player.Offers()) {
    kinds.insert(offer.template_);
    for (const auto& state : offer.states) states.insert(state.type);
    for (const auto& content : offer.content) {
      hasExtra |= content.isAdditionalPromoContent;
      hasLabelBefore |= static_cast<bool>(content.beforePromo);
      hasFreighter |= content.labelLong == "777F";
    }
    EXPECT_FALSE(offer.content.empty()) << offer.id;
    // Nothing here may be priced in real money.
    EXPECT_NE(offer.purchaseCurrency, "realMoney") << offer.id;
  }
  // The sets are compared whole, so a new kind of offer needs an entry here as well.
  EXPECT_EQ(kinds, (std::set<std::string>{"aircraft", "aircraftGift", "big", "gift", "iapSmall", "pack", "swap",
                                          "workshopBig", "workshopSmall"}));
  EXPECT_EQ(states, (std::set<std::string>{"discountContent", "discountPrice", "flash"}));
  EXPECT_TRUE(hasExtra && hasLabelBefore && hasFreighter);
}

TEST(LocalShop, EveryOfferCanBeBoughtOnce) {
  ShopVisitor player;
  // The loop walks its own list, which Buy leaves alone when it refills last.
  for (const SHOP::OfferRaw& offer : player.Offers()) {
    player.WithAirline([](Local::State& state, const Local::Airline& airline) {
      static const Local::Category gifts{"shop.test", "gift", "Test"};
      // Topped up before each purchase, so that a refusal can't come from an earlier offer having
      // used up the money.
      for (const auto currency : {CurrencyType::ZURedod, CurrencyType::TravelCards, CurrencyType::Dollars})
        Book(state, airline, gifts, 100'000'000, {.currency = currency});
    });
    EXPECT_EQ(player.Buy(offer.id).status, 1) << offer.id << ": " << player.lastBody;
  }
}

TEST(LocalShop, TakesTheFinalPriceAndGivesWhatItShows) {
  ShopVisitor player;
  const auto before = player.Get<BaseMessage>("/shop2023/categories").ressources;
  const auto reply = player.Buy<Purchase>(302);  // 260 coins less a quarter
  // A quarter of 260 is 65, which leaves 195 to pay.
  EXPECT_EQ(reply.ressources.zuRedod, before.zuRedod - 195);
  EXPECT_EQ(reply.ressources.dollar, before.dollar + 8'000'000);
  EXPECT_EQ(reply.ressources.travelCards, before.travelCards + 8);
  EXPECT_EQ(player.Find(302)->remaining, 2);
}

TEST(LocalShop, ALimitIsForADay) {
  ShopVisitor player;
  EXPECT_EQ(player.Buy(303).status, 1);
  EXPECT_FALSE(player.Find(303)) << "sold out";
  // Posted directly, because Buy no longer finds the offer and would send it to the in-game
  // address, where a refusal says nothing about the limit.
  EXPECT_EQ(player.Post<BaseMessage>("/shop2023/store/purchase/item", Engine::WebForm().Add("offerId", "303")).status,
            0);
  player.Wait(10 * Local::Hour);  // past midnight
  EXPECT_TRUE(player.Find(303));
  // By now 28 hours have passed since the start.
  player.Wait(18 * Local::Hour);
  EXPECT_FALSE(player.Find(303)) << "it ends at six in the evening";
}

TEST(LocalShop, AGiftWaitsOnceADay) {
  ShopVisitor player;
  const auto waiting = [&] {
    return player.Get<APIJSON::LOADING::BadgeNotification>("/loading/notification").workshopGifts.size();
  };
  const std::size_t gifts = waiting();
  EXPECT_GT(gifts, 0u);
  EXPECT_EQ(player.Buy(201).status, 1);
  EXPECT_EQ(player.Buy(201).status, 0);
  // A collected gift stays in the list with a mark, unlike a sold-out offer, which disappears.
  EXPECT_TRUE(player.Find(201)->hasBeenCollected);
  EXPECT_EQ(waiting(), gifts - 1);
  player.Wait(Local::Day);
  EXPECT_FALSE(player.Find(201)->hasBeenCollected);
  EXPECT_EQ(waiting(), gifts);
}

TEST(LocalShop, AnAircraftComesInItsLiveryToTheHub) {
  ShopVisitor player;
  const auto reply = player.Buy<WorkshopEnabled>(701);
  player.WithAirline([&](const Local::State& state, const Local::Airline& airline) {
    const Local::Aircraft& aircraft = state.Get<Local::Aircraft>(reply.bonus.fleet.id);
    EXPECT_EQ(aircraft.livery, reply.bonus.skin.id);
    EXPECT_EQ(state.Get<Local::Hub>(aircraft.hub).Place().airport->i, "LHR") << "the first that isn't frozen";
    const int frozen = state.AllOf<Local::Hub>(airline)[0].get().id;
    EXPECT_EQ(state.AllOf<Local::Aircraft>(airline).size(), 1u);
    player.last.clear();
    // Carries the frozen hub's id out of the callback, for the purchase that must fail.
    player.lastBody = WriteNumber(frozen);
  });
  const auto coins = reply.ressources.travelCards;
  EXPECT_EQ(player.Buy(701, player.lastBody).status, 0) << "a frozen hub takes none";
  // The refused purchase must not have taken any cards.
  EXPECT_EQ(player.Get<BaseMessage>("/shop2023/categories").ressources.travelCards, coins);
}

TEST(LocalShop, RefusesWhatIsTooDearOrGoesTheOtherWay) {
  ShopVisitor player;
  // Each offer is sent to the address that sells the other kind, and both must refuse although
  // there is money enough.
  EXPECT_EQ(player.Post<BaseMessage>("/shop2023/in-game/purchase/item", Engine::WebForm().Add("offerId", "301")).status,
            0);
  EXPECT_EQ(player.Post<BaseMessage>("/shop2023/store/purchase/item", Engine::WebForm().Add("offerId", "701")).status,
            0);
  Visitor poor;
  poor.PlayAirline(R"("zuRedod":119,"hubs":[{"iata":"CDG"}])");
  // The right address this time, but 119 coins are too few.
  EXPECT_EQ(poor.Post<BaseMessage>("/shop2023/store/purchase/item", Engine::WebForm().Add("offerId", "301")).status, 0);
}

TEST(LocalShop, HonoursItsBonuses) {
  ShopVisitor player;
  const auto auditPrice = [&] {
    int price = 0;
    player.WithAirline([&](const Local::State& state, const Local::Airline& airline) {
      price = Local::AuditPrice(state, airline, Local::TheWorld().At("JFK"));
    });
    return price;
  };
  const int before = auditPrice();
  EXPECT_EQ(player.Buy(603).status, 1);
  EXPECT_EQ(auditPrice(), before * 7 / 10);

  EXPECT_EQ(player.Buy(611).status, 1);
  const auto dollars = player.Get<BaseMessage>("/shop2023/categories").ressources.dollar;
  player.Wait(Local::Day);
  // The margin of 100,000 allows for running costs, so the sponsor has to bring about a million a
  // day.
  EXPECT_GT(player.Get<BaseMessage>("/shop2023/categories").ressources.dollar, dollars + 900'000)
      << "less the day's costs";
  player.WithAirline([](const Local::State& state, const Local::Airline& airline) {
    EXPECT_EQ(Local::ActiveBonuses(state, airline).size(), 4u) << "two with an end, free audits and simulations";
  });
  player.Wait(7 * Local::Day);
  // After eight days the discount has run out and the full price is back.
  EXPECT_EQ(auditPrice(), before);
}

TEST(LocalShop, ASponsorPaysTheSameInBothGames) {
  for (const Local::GameMode& game : Local::GameModes()) {
    Visitor player;
    player.PlayAirline(R"("travelCards":20)", game.id);
    player.Post<WorkshopEnabled>("/shop2023/in-game/purchase/item", Engine::WebForm().Add("offerId", "611"));
    // One day more than the seven payments of a million, so a payment too many would show in the
    // sum.
    player.Wait(8 * Local::Day);
    player.WithAirline([&](const Local::State& state, const Local::Airline& airline) {
      Local::Money paid = 0;
      // Only the sponsor's lines are added up, since other bookings may differ between the modes.
      for (const Local::Line& line : state.AllOf<Local::Line>(airline))
        paid += line.category == "shop.sponsor" ? line.amount : 0;
      EXPECT_EQ(paid, 7'000'000) << game.name;
    });
  }
}

TEST(LocalShop, SwappingToAndFroLoses) {
  double coinsForACard = 0, cardsForACoin = 0;
  for (const Local::ShopOffer& offer : Local::ShopOffers()) {
    if (offer.kind != "iapSmall") continue;
    // What one unit of the price buys. The cast keeps the fraction, as cards for a coin may be
    // below 1.
    const double rate = offer.contents[0].amount / static_cast<double>(offer.FinalPrice());
    double& best = offer.currency == "tc" ? coinsForACard : cardsForACoin;
    best = std::max(best, rate);
  }
  // Uses the best rate each way. With 8 coins for a card and 0.1 cards for a coin, a card would
  // come back as 0.8, a loss; at 1 or more, swapping could go on for free.
  EXPECT_LT(coinsForACard * cardsForACoin, 1);
}

TEST(LocalShop, RefusesAReportAboutWhatItDoesNotSell) {
  ShopVisitor player;
  const auto report = [&](const char* data) {
    return player.Post<BaseMessage>("/reporting/session-shop", Engine::WebForm().Add("data", data)).status;
  };
  // Category and offer must both exist: the next two reports fail for category 99 and for offer 9
  // within a valid category.
  EXPECT_EQ(report(R"({"durationPerCategories":[{"id":3,"data":{"offers":[{"id":301}]}}]})"), 1);
  EXPECT_EQ(report(R"({"durationPerCategories":[{"id":99}]})"), 0);
  EXPECT_EQ(report(R"({"durationPerCategories":[{"id":3,"data":{"offers":[{"id":9}]}}]})"), 0);
}

TEST(LocalShop, TheTestGroupHasNoBigOffer) {
  // The group has to be set when the airline is created, and the event asked for below has the
  // same name.
  ShopVisitor player(R"(,"testGroups":["special_offer_auto_fill"])");
  for (const SHOP::OfferRaw& offer : player.Offers()) EXPECT_NE(offer.template_, "big");
  const auto reply = player.Get<BaseMessage>("/shop2023/categories?app_events[]=special_offer_auto_fill");
  ASSERT_EQ(reply.appEvents.size(), 1u);
  EXPECT_TRUE(reply.appEvents[0].isConcerned);
}

TEST(LocalShop, FeaturesWhatEndsSoon) {
  ShopVisitor player;
  const auto featured = player.Get<APIJSON::OLD_SHOP::FeaturedOfferMessage>("/shop/featured-offers").offers;
  ASSERT_EQ(featured.size(), 3u);
  // Each featured offer must also be in the main list, where its end date is looked up.
  for (const auto& offer : featured) EXPECT_TRUE(player.Find(static_cast<int>(offer.offerId))->endDate);
}

}  // namespace
