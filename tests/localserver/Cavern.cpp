// Card packs, the wheel of travel cards, and the season's gifts.
#include <gtest/gtest.h>

#include <numeric>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/CardHolders.h"
#include "game/world/records/Festivities.h"
#include "game/world/records/MiniGames.h"
#include "localserver/ground/Ledger.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace APIJSON::OLD_SHOP::CARDHOLDER;
using APIJSON::LOADING::BadgeNotification;
using APIJSON::WHEELTCGAME::PlayResult;
using APIJSON::WHEELTCGAME::RulesResult;
using Local::Day;
using Local::Hour;

// Bare JSON members without the outer braces, so that a test can append its own after a comma.
constexpr const char* Airline = R"("travelCards": 400, "hubs": [{"iata": "CDG"}])";

// Reads the balance from the state itself, so the tests compare a reply with what was really
// booked and not with another reply.
std::int64_t TravelCards(Visitor& visitor) {
  std::int64_t balance = 0;
  visitor.WithAirline([&](Local::State& state, const Local::Airline& airline) {
    balance = Local::Balance(state, airline, CurrencyType::TravelCards);
  });
  return balance;
}

// Returns the reply even if the purchase is refused; a status of 0 tells that.
CardHolderBuy OpenPack(Visitor& visitor, int id) {
  return visitor.Post<CardHolderBuy>("/shop/cardHolder/buy",
                                     {.fields = {{"cardHolderId", WriteNumber(id)}, {"isAdWatched", "false"}}});
}

TEST(CardPacksOfServer, KeepTheirMinimumAndThePriceOfTheOffer) {
  Visitor visitor;
  visitor.PlayAirline(Airline);
  const auto offer = visitor.Get<CardHolderList>("/shop/cardHolder").cardHolderList;
  // Has to stop the test on failure, since the next line reads the fourth pack.
  ASSERT_EQ(offer.size(), 4u);
  EXPECT_GT(offer[3].bonusList.size(), 30u);
  for (const CardHolder& pack : offer) {
    visitor.WithAirline([&](Local::State& state, const Local::Airline& airline) {
      static const Local::Category gift{"test", "gift", "Test"};
      // Books the difference that brings the balance back to 400, so each pack starts from the
      // same sum whatever the one before cost or won. After a pack that left 380 this books 20.
      Local::Book(state, airline, gift, 400 - Local::Balance(state, airline, CurrencyType::TravelCards),
                  {.label = "Test", .currency = CurrencyType::TravelCards});
    });
    const CardHolderBuy bought = OpenPack(visitor, pack.id);
    std::int64_t won = 0;
    // Cards won in a pack are paid into the same balance that paid for it. The amount is the
    // number before the first blank of the label, so "25 cards" counts as 25 and a label without a
    // leading number as 0.
    for (const BonusesActivated& card : bought.bonusesActivated) {
      if (card.effectType == "travelCardBonus")
        won += Engine::ParseInt64(card.label.substr(0, card.label.find(' '))).value_or(0);
    }
    // A pack for 100 that wins 25 leaves 325. A free pack takes nothing, whatever its amount says.
    EXPECT_EQ(TravelCards(visitor), 400 + won - (pack.isFree ? 0 : pack.amount)) << pack.title;
    // The offer promises a minimum for each rarity, so more cards of a kind are fine and fewer are
    // not.
    for (const CardByRarity& least : pack.minCardNbByRarity) {
      const auto of = [&](const BonusesActivated& card) { return static_cast<int>(card.rarity) == least.rarity; };
      EXPECT_GE(std::ranges::count_if(bought.bonusesActivated, of), least.nbCard) << pack.title;
    }
  }
}

TEST(CardPacksOfServer, AFreePackComesAtMidnightAndTheBadgeKnows) {
  Visitor visitor;
  visitor.PlayAirline(Airline);
  // A lambda, because the badge has to be asked again after each step.
  const auto isFree = [&] { return visitor.Get<BadgeNotification>("/loading/notification").cardHolder.hasOneFree; };
  EXPECT_TRUE(isFree());
  OpenPack(visitor, 1);
  EXPECT_FALSE(isFree());
  // Ten hours lead to 00:05 of the next day. A pack that came back 24 hours after its opening
  // would still be missing here.
  visitor.Wait(10 * Hour);  // it was 14:05
  EXPECT_TRUE(isFree());
  OpenPack(visitor, 4);
  EXPECT_EQ(OpenPack(visitor, 4).status, 0);  // it rests
}

TEST(CardPacksOfServer, AFullGaugeBringsTheGiftPackAndAStateFixesTheCards) {
  Visitor visitor;
  // nextCards fixes what is drawn: three cards go to the pack and the fourth to the gift, which
  // makes the counts and the aircraft below predictable.
  visitor.PlayAirline(Format(R"({0}, "cardGiftPoints": 950, "nextCards": [1, 2, 28, 20])", Airline));
  const CardHolderBuy bought = OpenPack(visitor, 1);
  ASSERT_EQ(bought.bonusesActivated.size(), 3u);
  EXPECT_EQ(bought.bonusesActivated[2].fleet.model, "ATR 72-600");
  ASSERT_EQ(bought.gift20BonusesActivated.size(), 1u);
  const auto offer = visitor.Get<CardHolderList>("/shop/cardHolder");
  // The gauge isn't simply emptied by the gift; the points beyond the full mark stay.
  EXPECT_EQ(offer.currentPointsGift, 10);
  EXPECT_EQ(offer.currentBonuses.size(), 1u);
}

TEST(WheelOfServer, PaysAtOnceAndASecondSpinOnlyWhatItAdds) {
  Visitor visitor;
  visitor.PlayAirline(Format(R"({0}, "wheelDays": 2, "nextWheelSections": [3, 5, 0])", Airline));
  const auto rules = visitor.Get<RulesResult>("/wheelTCGame/rules").rules;
  // Each day in a row adds 0.2 to the factor 1: two days give 1 + 2 * 0.2 = 1.4, and after today's
  // spin tomorrow gives 1.6.
  EXPECT_FLOAT_EQ(rules.multiplierBonus, 1.4f);
  const auto first = visitor.Post<PlayResult>("/wheelTCGame/play", {.fields = {{"ping", "pong"}}}).result;
  EXPECT_TRUE(first.isAllowToReplay);
  // The first gain is booked before the player decides on a second spin.
  EXPECT_EQ(TravelCards(visitor), 400 + first.keptGain);
  const auto second =
      visitor.Post<PlayResult>("/wheelTCGame/replay", {.fields = {{"hash", "x"}, {"transactionDate", "1"}}}).result;
  EXPECT_FALSE(second.isAllowToReplay);
  EXPECT_EQ(second.keptGain, 28);
  // 428 is 400 plus the second gain alone. Had the first been 10, the second spin would have
  // booked only the 18 missing to 28; adding both in full would give 438.
  EXPECT_EQ(TravelCards(visitor), 428);
  // The day's spin is used up, replay included, and the badge must say the same.
  EXPECT_EQ(visitor.Post<PlayResult>("/wheelTCGame/play", {.fields = {{"ping", "pong"}}}).status, 0);
  EXPECT_FALSE(visitor.Get<BadgeNotification>("/loading/notification").wheelTCGame.isAllowToPlay);
  visitor.Wait(Day);
  EXPECT_FLOAT_EQ(visitor.Get<RulesResult>("/wheelTCGame/rules").rules.multiplierBonus, 1.6f);
  // No spin was made on the day that offered 1.6, so the row is broken and the factor falls back
  // to 1.
  visitor.Wait(2 * Day);
  EXPECT_FLOAT_EQ(visitor.Get<RulesResult>("/wheelTCGame/rules").rules.multiplierBonus, 1);
}

TEST(WheelOfServer, TheEighthDayBeginsTheRowAnew) {
  Visitor visitor;
  // Six days are done, so today is the seventh, the one with the special wheel.
  visitor.PlayAirline(R"("wheelDays": 6)");
  EXPECT_TRUE(visitor.Get<RulesResult>("/wheelTCGame/rules").rules.hasPlatinium);
  // The spin is needed: without it a missed day would reset the row and hide whether the eighth
  // day does. A row that simply went on would give 1 + 7 * 0.2 = 2.4.
  visitor.Post<PlayResult>("/wheelTCGame/play", {.fields = {{"ping", "pong"}}});
  visitor.Wait(Day);
  const auto rules = visitor.Get<RulesResult>("/wheelTCGame/rules").rules;
  EXPECT_FALSE(rules.hasPlatinium);
  EXPECT_FLOAT_EQ(rules.multiplierBonus, 1);
}

TEST(SeasonGiftsOfServer, AreTakenOnce) {
  using API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventRaw;
  Visitor visitor;
  visitor.PlayAirline(
      Format(R"({0}, "seasonGifts": [{{"event": "santa", "content": "aircraft:ATR 72-600/2"}}])", Airline));
  const auto events = visitor.Get<FestivityEventRaw>("/festivity-event/").events;
  ASSERT_EQ(events.size(), 1u);
  // The same form is sent twice, so that the second refusal can only be due to the gift being
  // taken.
  const Engine::WebForm form{.fields = {{"giftId", WriteNumber(events[0].gifts[0].id)}, {"hasSeenAds", "True"}}};
  const auto taken = visitor.Post<FestivityEventRaw>("/festivity-event/consume", form);
  // The aircraft handed out wears the skin that the offer showed.
  EXPECT_EQ(taken.aircraftReward.skinId, events[0].gifts[0].effect.skin.id);
  EXPECT_TRUE(taken.events[0].gifts[0].consumedAt);
  EXPECT_EQ(visitor.Post<FestivityEventRaw>("/festivity-event/consume", form).status, 0);
}

}  // namespace
