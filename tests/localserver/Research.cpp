/*
 * Tests research on the local server, from the shape of the trees to the effects, the daily
 * budget, the sale of research dollars and the adverts that shorten a wait. A purchase returns an
 * incoming event, and the research counts only when that event is validated, by Fetch or by an
 * advert that finishes it. Most checks go through web replies, while Has and WithAirline look
 * straight into the server's state. The fixture gives each test a rich airline, which the test on
 * scarce money replaces with its own.
 */
#include "localserver/research/Research.h"

#include <gtest/gtest.h>

#include "game/world/records/HubTrade.h"
#include "game/world/records/SpeedUp.h"
#include "game/world/records/StartUp.h"
#include "localserver/deliveries/Deliveries.h"
#include "localserver/network/Audits.h"
#include "localserver/research/Trees.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace Local;
using namespace APIJSON::RESEARCH;
using APIJSON::EVENT::ValidatedEventResponse;
using Engine::WebForm;

struct ServerResearch : testing::Test, Visitor {
  ServerResearch() { PlayAirline(R"("researchDollars":50000000,"zuRedod":1000,"travelCards":5)"); }

  // The title must match an entry exactly, since the entry found is read at once.
  static int IdOf(std::string_view title) {
    return std::ranges::find(ResearchItems(), title, [](const auto& item) { return item.told.title; })->told.id;
  }
  ResearchBuyResult Buy(std::string_view title) {
    return Post<ResearchBuyResult>("/research/buy", WebForm().Add("itemId", WriteNumber(IdOf(title))));
  }
  ValidatedEventResponse Fetch(int eventId) {
    return Post<ValidatedEventResponse>("/event/validate", WebForm().Add("eventId[]", WriteNumber(eventId)));
  }
  // Trees count from 0 and levels from 1, so LevelOf(3, 1) is the first level of the fourth tree.
  // Each call asks the server again and so shows the present state.
  Level LevelOf(int tree, int level) {
    return Get<ResearchTreeSlug>("/research/fulltree").researchTree.at(tree).lvls.at(level - 1);
  }
  bool Has(int code) {
    bool has = false;
    WithAirline([&](State& state, const Airline& own) { has = IsResearched(state, own, code); });
    return has;
  }
  // With autoValidate, an advert that covers the rest of the wait also collects the event.
  APIJSON::BUSINESS::SpeedUpResponse Watch(int eventId) {
    return Post<APIJSON::BUSINESS::SpeedUpResponse>(
        "/videoLog/speedup", WebForm().Add("eventId", WriteNumber(eventId)).Add("autoValidate", "true"));
  }
};

TEST_F(ServerResearch, EveryTreeIsWholeAndHasItsPictures) {
  const auto reply = Get<ResearchTreeSlug>("/research/fulltree");
  ASSERT_EQ(reply.researchTree.size(), 5u);
  std::set<int> codes, ids;
  for (const ResearchTree& tree : reply.researchTree) {
    ASSERT_EQ(tree.lvls.size(), 5u);
    for (const Level& level : tree.lvls) {
      ASSERT_EQ(level.items.size(), 7u);
      // The level's bonus has to be the last item; the test of whole levels below relies on that
      // order.
      EXPECT_TRUE(level.items.back().isresearchlvlbonus) << tree.slug << level.name;
      for (const Item& item : level.items) {
        EXPECT_LE(item.steps.size(), 5u);
        for (const Step& step : item.steps) {
          // Codes and step ids must be unique across all trees, not just within one, so both sets
          // live outside the loops.
          EXPECT_TRUE(codes.insert(step.researchCode).second && ids.insert(step.stepId).second) << item.title;
          for (const Effect& effect : step.effects) {
            // Exactly one entry must explain each effect: none would leave it untold, two would
            // make it ambiguous.
            EXPECT_EQ(std::ranges::count(reply.researchEffects, effect.slug, &ResearchEffect::slug), 1) << effect.slug;
          }
        }
      }
    }
  }
  for (const int code : {CargoResearch, TaxScheduleResearch, BankResearch(1), BankResearch(4)})
    EXPECT_TRUE(codes.contains(code));
  // The pictures are asked for under another base than the research replies, so this has to come
  // after the tree was fetched.
  base = "/pro";
  for (const ResearchItem& item : ResearchItems()) {
    if (!Contains(item.told.picturePath, "/icons/")) continue;
    EXPECT_EQ(Ask(Engine::HttpMethod::Get, item.told.picturePath).status, 200) << item.told.picturePath;
  }
  EXPECT_EQ(Ask(Engine::HttpMethod::Get, "/images/icons/10/no_such_thing.png").status, 404);
}

TEST_F(ServerResearch, AStepCountsOnceItIsCollectedAndOneRunsAtATime) {
  const ResearchBuyResult bought = Buy("Cargo licence");
  EXPECT_EQ(bought.ressources.researchDollars, 50'000'000 - 40'000);
  EXPECT_EQ(Get<ResearchRequest>("/research").profile.incomingEvent.objectid, LevelOf(0, 1).items[0].steps[0].stepId);
  Wait(2 * Hour);
  // Time alone doesn't free the place: the first step blocks others and has no effect until Fetch
  // collects it.
  EXPECT_EQ(Buy("Credit rating").message, "Another research is still running.");
  EXPECT_FALSE(Has(CargoResearch));
  EXPECT_FALSE(LevelOf(3, 1).isAvailable);

  EXPECT_TRUE(Fetch(bought.incomingEvent.id).hasCargo);
  EXPECT_TRUE(Has(CargoResearch));
  EXPECT_TRUE(LevelOf(3, 1).isAvailable);
  EXPECT_FALSE(Get<ResearchRequest>("/research").profile.isUnderResearch);
  EXPECT_EQ(Buy("Cargo licence").message, "This research is complete.");
}

TEST_F(ServerResearch, StepsOpenTheNextLevelAndAWholeLevelItsBonus) {
  EXPECT_EQ(Buy("Audited accounts").message, "This research isn't open yet.");
  const Level first = LevelOf(0, 1);
  const int needed = LevelOf(0, 2).nbStepToUnlock;
  for (int done = 0; const Item& item : first.items) {
    // True only on reaching the bonus itself, when the steps of all items before it are collected.
    EXPECT_EQ(LevelOf(0, 1).items.back().isAvailable, item.isresearchlvlbonus);
    for (std::size_t step = 0; step < item.steps.size(); ++step) {
      // The count is compared before this step is bought. If 3 steps were needed, the next level
      // would be closed for done 0, 1 and 2 and open from 3 on.
      EXPECT_EQ(LevelOf(0, 2).isAvailable, done++ >= needed);
      // There is no wait between buying and fetching, so validating must also work on a step that
      // is still running.
      ASSERT_EQ(Fetch(Buy(item.title).incomingEvent.id).status, 1) << item.title;
    }
  }
  EXPECT_TRUE(Has(BankResearch(1)));
  EXPECT_FALSE(Has(BankResearch(2)));
  EXPECT_FLOAT_EQ(Get<ResearchRequest>("/research").profile.rate, 1.64f);
}

TEST_F(ServerResearch, AnEffectChangesWhatIsShownAndWhatIsPaid) {
  const auto auditPrice = [this] {
    return Get<APIJSON::HUBS::HubToBuy>("/hubtobuy/GI").hubs.at(0).externalAuditCostWFB;
  };
  const Money before = auditPrice();
  // Two steps of the same item add up to 6 percent off.
  for (int step = 0; step < 2; ++step) Fetch(Buy("Passenger surveys").incomingEvent.id);
  EXPECT_EQ(auditPrice(), before * 94 / 100);
  WithAirline([&](State& state, const Airline& own) {
    // Without free audits left, PayAudit has to take dollars, which shows that the lower price is
    // also the one charged.
    state.Change(state.About<Audits>(own), [](Audits& audits) { audits.free = 0; });
    const Money dollars = Balance(state, own);
    PayAudit(state, own, TheWorld().At("GIB"));
    EXPECT_EQ(dollars - Balance(state, own), before * 94 / 100);
  });
}

TEST_F(ServerResearch, TheBudgetFallsDueEachDay) {
  const auto set = [this](const char* amount) {
    return Post<BaseMessage>("/airline/researchbudget", WebForm().Add("amount", amount));
  };
  // One dollar above the highest budget and one below zero; both must be refused.
  EXPECT_EQ(set("400001").status, 0);
  EXPECT_EQ(set("-1").status, 0);
  const Money dollars = set("60000").ressources.dollar;
  Wait(2 * Day);
  const auto reply = Get<ResearchRequest>("/research");
  EXPECT_EQ(reply.profile.budget, 60'000);
  // Each day turns 60,000 dollars into 90,000 research dollars, so two days bring 180,000 for
  // 120,000.
  EXPECT_EQ(reply.profile.researchDollars, 50'000'000 + 2 * 90'000);
  EXPECT_EQ(reply.ressources.dollar, dollars - 2 * 60'000);
}

TEST_F(ServerResearch, ABudgetIsPaidOnlyFromMoneyThatIsThere) {
  PlayAirline(R"("dollars":100000,"researchDollars":0,"researchBudget":60000)");
  Wait(3 * Day);
  const auto balances = Get<ResearchRequest>("/research").ressources;
  // The first day takes 60,000 of 100,000. The 40,000 left don't cover another day, so the second
  // and third pay nothing at all rather than a part.
  EXPECT_EQ(balances.dollar, 40'000);
  EXPECT_EQ(balances.researchDollars, 90'000);
}

TEST_F(ServerResearch, TheLaboratoryPaysMoreForTravelCards) {
  const auto sell = [this](const char* amount, const char* cards) {
    return Post<MafiaBudgetResult>("/research/mafia",
                                   WebForm().Add("researchDollars", amount).Add("travelCards", cards));
  };
  // The airline has 5 cards, so 6 are refused; the next line is refused for its amount alone.
  // Neither may cost anything, as the final balance shows.
  EXPECT_EQ(sell("100000", "6").status, 0);
  EXPECT_EQ(sell("5000", "0").status, 0);
  EXPECT_EQ(Fetch(sell("100000", "0").incomingEvent.id).mafia.at(0).dollarsAmount, 30'000);
  const ValidatedEventResponse paid = Fetch(sell("100000", "4").incomingEvent.id);
  // Four cards raise the 30,000 by a fifth and leave 1 of the 5.
  EXPECT_EQ(paid.mafia.at(0).dollarsAmount, 36'000);
  EXPECT_EQ(paid.ressources.travelCards, 1);
  EXPECT_EQ(paid.ressources.researchDollars, 50'000'000 - 200'000);
}

TEST_F(ServerResearch, AdvertsShortenADeliveryUntilTheyAreUsedUp) {
  const APIJSON::EVENT::Event event = Buy("Credit rating").incomingEvent;
  const auto first = Watch(event.id);
  EXPECT_EQ((event.finishAt.GetDateTime() - first.incomingEvent.finishAt.GetDateTime()).TotalSeconds(), 1800);
  // The first end is kept beside the shortened one.
  EXPECT_EQ(first.incomingEvent.initialEndDate, event.finishAt);
  EXPECT_TRUE(first.speedUp->adsList.at(0).used);
  EXPECT_LT(first.incomingEvent.amount, event.amount);
  Wait(10 * Minute);
  const auto last = Watch(event.id);
  EXPECT_TRUE(last.SpeedUpEventHasBeenValidated());
  EXPECT_EQ(last.eventValidated->eventIds, std::vector{event.id});
  // The advert finished the research without taking coins.
  EXPECT_EQ(last.ressources.zuRedod, 1000);
  EXPECT_TRUE(Has(BankResearch(1)));

  const int next = Buy("Cargo licence").incomingEvent.id;
  // Two adverts went to the first research, so two more work and the fifth of the day is refused.
  for (int left = 2; left >= 0; --left) EXPECT_EQ(Watch(next).status, left > 0);
  Wait(Day);
  EXPECT_FALSE(Get<APIJSON::BUSINESS::AdsResult>("/loading/ads").ads.speedUp->adsList.at(0).used);
}

TEST_F(ServerResearch, AnAdvertIsRefusedWhileMoreThanEightHoursAreLeft) {
  const int id = Buy("Credit rating").incomingEvent.id;
  WithAirline([&](State& state, const Airline&) {
    state.Change(state.Get<Delivery>(id), [&](Delivery& slow) { slow.finishAt = state.Now() + 9 * Hour; });
  });
  EXPECT_FALSE(Watch(id).status);
  // Nine hours less one leaves exactly eight, which is still allowed.
  Wait(Hour);
  const auto reply = Watch(id);
  // Only one advert is used up, so the refused one cost nothing.
  EXPECT_EQ(std::ranges::count_if(reply.speedUp->adsList, [](const auto& advert) { return advert.used; }), 1);
}

}  // namespace
