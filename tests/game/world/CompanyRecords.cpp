/*
 * Parses or fills company records and checks what they work out for themselves: offer prices, card
 * pack timers, slot machine gifts, service texts, staff gauges and festivities. Most inputs are
 * small JSON texts or hand-filled structs, each with a gap, a duplicate or an unknown name that
 * the record has to cope with. Time-based answers are measured against one fixed moment, either
 * passed in directly or read from the server clock.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/reflect/Json.h"
#include "game/foundation/text/Clocks.h"
#include "game/world/LoadingContainer.h"
#include "game/world/models/AirlineServices.h"
#include "game/world/models/Festivities.h"
#include "game/world/models/Subsidiaries.h"
#include "game/world/records/CardHolders.h"
#include "game/world/records/MiniGames.h"
#include "game/world/records/Services.h"
#include "tests/support/GameTest.h"

using namespace APIJSON;

namespace {

// Holds the one moment that the tests measure from. It is declared as a member with an
// initialiser, so it is ready when the constructor's body sets the clock.
class CompanyRecords : public testing::Test {
 protected:
  CompanyRecords() { Single<ServerTime>().SetTime(now); }

  GameTest game;
  const DateTime now{2024, 3, 5, 10};
};

// Gives a time on the fixture's own day, so "09:00:00" is an hour past and "11:00:00" an hour
// ahead.
GLOBAL::DateTime At(const char* time) { return {std::string("2024-03-05 ") + time}; }

TEST_F(CompanyRecords, AnOfferWithoutPromotionCostsItsPrice) {
  struct Case {
    const char* promo;
    double price;
  };
  // null, an empty list and an empty object all mean no promotion. A price without dates applies
  // at once. With dates, the end is exclusive: a promotion ending at 10:00:00 is over at 10:00:00.
  // An end without a start doesn't count as running.
  const Case cases[] = {
      {"null", 20},
      {"[]", 20},
      {"{}", 20},
      {R"({"price":15})", 15},
      {R"({"price":15,"startDate":{"date":"2024-03-05 09:00:00"},"endDate":{"date":"2024-03-05 11:00:00"}})", 15},
      {R"({"price":15,"startDate":{"date":"2024-03-05 09:00:00"},"endDate":{"date":"2024-03-05 10:00:00"}})", 20},
      {R"({"price":15,"endDate":{"date":"2024-03-05 11:00:00"}})", 20},
  };
  for (const Case& c : cases) {
    const auto offer = Engine::FromJson<OLD_SHOP::Offer>(
        std::string(R"({"price":20,"content":{"ticketsAmount":4,"ticketsDiscountAmount":9},"promo":)") + c.promo + "}");
    EXPECT_EQ(offer.GetPrice(now), c.price) << c.promo;
    // Tickets follow the same decision as the price: 4 normally, 9 while the promotion runs.
    EXPECT_EQ(offer.GetTicketAmount(now), c.price == 20 ? 4 : 9) << c.promo;
  }
}

// Follows one pack as its fields are filled in, so each block builds on the values set before it.
TEST_F(CompanyRecords, ACardHolderCountsToItsNextChange) {
  OLD_SHOP::CARDHOLDER::CardHolder pack;
  pack.isAvailable = pack.isFree = true;
  EXPECT_FALSE(pack.HasEndDate());
  EXPECT_FALSE(pack.GetStartDate());

  pack.rawAmount = 5;
  // The end lies an hour in the past, yet IsInTimedPromo stays true. Callers have to ask
  // PromoIsFinished as well to know whether the promotion still runs.
  pack.promoEndDate = At("09:00:00");
  EXPECT_TRUE(pack.IsInTimedPromo());
  EXPECT_TRUE(pack.PromoIsFinished());
  EXPECT_FALSE(pack.GetStartDate()) << "nobody knows when it began";

  // A pack that is waiting to become free counts to freeAfterDate, even though the old promotion
  // date is still set. The start is worked back from the end: 12:00 less 3600 seconds is 11:00.
  pack.isFree = false;
  pack.canBeFree = true;
  pack.freeAfterDate = At("12:00:00");
  pack.waitingTimeForFree = 3600;
  EXPECT_EQ(pack.GetEndDateTime(), DateTime(2024, 3, 5, 12));
  EXPECT_EQ(pack.GetStartDate(), DateTime(2024, 3, 5, 11));
}

// Two things must come together: type 6 and an "adventCalendar" event in the loading payload.
// Either one alone leaves the normal skin.
TEST_F(CompanyRecords, OnePackLooksLikeChristmas) {
  OLD_SHOP::CARDHOLDER::CardHolder pack;
  pack.typeId = 6;
  EXPECT_FALSE(pack.ShouldDisplayChristmasSkin());
  LOADING::Loading1 payload;
  payload.specialEvents.resize(1);
  payload.specialEvents[0].label = "adventCalendar";
  Single<LoadingContainer>().UpdateLoading1(payload);
  EXPECT_TRUE(pack.ShouldDisplayChristmasSkin());
  pack.typeId = 5;
  EXPECT_FALSE(pack.ShouldDisplayChristmasSkin());
}

TEST_F(CompanyRecords, TheSlotMachinesGiftEndsWithItsEvent) {
  SlotCockpitGame::Rules rules;
  EXPECT_FALSE(rules.HasSpecialEvent());
  rules.specialEvent.startDate = At("08:00:00");
  rules.specialEvent.endDate = At("11:00:00");
  // A running event isn't enough for a gift; playCountForGift must be set too. Once the end has
  // passed the gift is gone, but HasSpecialEvent still answers true.
  EXPECT_FALSE(rules.HasGift());
  rules.specialEvent.playCountForGift = 10;
  EXPECT_TRUE(rules.HasGift());
  rules.specialEvent.endDate = At("09:00:00");
  EXPECT_FALSE(rules.HasGift());
  EXPECT_TRUE(rules.HasSpecialEvent());
}

TEST_F(CompanyRecords, ServicesGetTheirTexts) {
  using namespace SERVICES_3_0;
  ServicesFullTreeResult tree;
  tree.serviceCategory.resize(2);
  for (int i = 0; i < 2; ++i) {
    tree.serviceCategory[i].serviceList.resize(1);
    tree.serviceCategory[i].serviceList[0].bonusList.resize(1);
    // Both bonuses carry research code 9 and sit in different categories, so the test shows that
    // the first in tree order, id 1, is the one returned.
    tree.serviceCategory[i].serviceList[0].bonusList[0].id = i + 1;
    tree.serviceCategory[i].serviceList[0].bonusList[0].researchCode = 9;
  }
  EXPECT_EQ(Utils::GetBonus(tree, 9)->id, 1);
  EXPECT_FALSE(Utils::GetBonus(tree, 8));

  const std::vector<Carac> texts{{"eco", "Punctuality", "eco.png", ""}};
  const auto full = Utils::GetCaracFull(std::vector<CaracLight>{{"luxe", 1}, {"eco", 2.5}}, texts);
  ASSERT_EQ(full.size(), 2u);
  // "luxe" has no text, and its place is kept as an empty entry. The result lines up with the
  // input by index, but entries must be checked before use.
  EXPECT_FALSE(full[0]);
  EXPECT_EQ(full[1]->label, "Punctuality");
  EXPECT_EQ(full[1]->value, 2.5);
}

// Server keys are matched exactly, including case, so "Luxe" finds nothing while "luxe" is
// Comfort.
TEST_F(CompanyRecords, CharacteristicsAreKnownByTheServersKeys) {
  using namespace ServicesConstants;
  using Caract::ServicesCharacteristics;
  EXPECT_EQ(Caract::GetServicesFromKey("luxe"), ServicesCharacteristics::Comfort);
  EXPECT_EQ(Caract::GetServicesFromKey("paxDemand"), ServicesCharacteristics::PAXDemand);
  EXPECT_FALSE(Caract::GetServicesFromKey("Luxe"));
  EXPECT_EQ(Caract::GetServicesKeyFrom(ServicesCharacteristics::Expenses), "frais");
  EXPECT_EQ(Caract::GetPictoFromCaract("rvnAux"), "Picto_Revenus");
}

// Staff gauges take their label and value from the staff entry, and their image and maximum from
// the company total of the same name. The total lists "eco" twice, and the first one is used:
// a.png and 9.
TEST_F(CompanyRecords, StaffIsMeasuredAgainstTheWholeCompany) {
  const AffiliateFreezeDetailsDataModel model(Engine::FromJson<HUBS::FreezeDetailsRequest>(R"({
      "freezeDetails":{"freezeCost":70,"rawFreezeCost":100,
                       "computationStartDay":{"date":"2024-03-05 10:00:00"},
                       "computationEndDay":{"date":"2024-03-06 10:00:00"},
                       "eligibilityDetail":{"lines":{"detail":[{"name":"CDG/JFK"}]}}},
      "iata":{"total":{"carac":[{"name":"eco","image":"a.png","max":9},{"name":"eco","image":"b.png","max":8}]},
              "staff":[{"carac":[{"name":"eco","label":"Ours","value":2},{"name":"Eco","value":3}]}]}})"));
  EXPECT_EQ(model.Details.Price.Value(), 70);
  EXPECT_EQ(model.Details.RawPrice.Value(), 100);
  EXPECT_EQ(model.Details.EligibilityDetails.Lines.RouteNames, std::vector<std::string>{"CDG/JFK"});
  const auto& gauges = model.IATA.Staffs.at(0).Characteristics;
  EXPECT_EQ(gauges.at(0).Label + gauges.at(0).ImagePath, "Oursa.png");
  EXPECT_EQ(gauges.at(0).Value, 2);
  EXPECT_EQ(gauges.at(0).Max, 9);
  // "Eco" differs in case and matches no total. The gauge is still kept, with an empty image and a
  // maximum of 0, so anything dividing by Max must expect zero.
  EXPECT_EQ(gauges.at(1).ImagePath, "");
  EXPECT_EQ(gauges.at(1).Max, 0);
}

// A gift takes its type from the event around it: "easter" wins over the "santa" in the gift's own
// conf. An unknown event type is kept as text while the event has no gifts, and throws once it has
// one.
TEST_F(CompanyRecords, OnlyGiftsNeedAKnownFestivity) {
  using Events::Festivities::Data::FestivitiesEventsType;
  const auto read = [](const std::string& events) {
    return Events::Festivities::Models::FestivitiesEventsDataModel(
        Engine::FromJson<API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventRaw>("{\"events\":[" + events + "]}"));
  };
  const auto model = read(R"({"type":"easter","gifts":[{"id":4,"conf":{"type":"santa"}}]}, {"type":"summer"})");
  ASSERT_EQ(model.FestivitiesEvents.size(), 2u);
  EXPECT_EQ(model.FestivitiesEvents[0].FestivitiesGifts[0].Type, FestivitiesEventsType::Easter);
  EXPECT_EQ(model.FestivitiesEvents[1].Type, "summer");
  EXPECT_THROW(read(R"({"type":"summer","gifts":[{"id":4}]})"), std::out_of_range);
}

}  // namespace
