/*
 * Checks what happens when finished deliveries are validated: which reward is shown and what the
 * airline, its fleet, liveries and hubs take over from the reply. Most tests call Validate, which
 * hands DeliveryHelper a reply as the server would write it and lets the popup appear. Others pass
 * it the reply for several ended events, or look at the figures of a grouped delivery. Answers of
 * the server that a test needs must be set before the call that asks for them.
 */
#include "game/company/deliveries/DeliveryHelper.h"

#include "game/company/deliveries/DeliveryData.h"
#include "game/foundation/text/Texts.h"
#include "game/world/DUVContainer.h"
#include "tests/game/company/deliveries/DeliveryScreens.h"

namespace {

using APIJSON::EVENT::ValidatedEventResponse;

struct Delivered : testing::Test, DeliveryScreens {
  Delivered() { ShowAll(); }
  // Takes the inside of a JSON object without its braces and adds the status itself. Going through
  // the parser means that left-out fields have their real defaults.
  void Validate(const std::string& fields) {
    DeliveryHelper::OnEventValidated(Engine::FromJson<ValidatedEventResponse>(R"({"status":1,)" + fields + "}"),
                                     "Cargo licence");
    game.Seconds(1.5);
  }
};

TEST_F(Delivered, EachKindHasItsReward) {
  const std::pair<std::string, std::string> cases[] = {
      {R"("type":"maintenance","maintenance":[{"checkType":"A"}])", Translation("BaseTranslation/CheckA")},
      {R"("type":"maintenance","maintenance":[{"checkType":"a"}])", Translation("BaseTranslation/CheckD")},
      {R"("type":"maintenance")", Translation("BaseTranslation/CheckD")},
      {R"("type":"mafia","mafia":[{"dollarsAmount":36000}])", "The laboratory has paid you *36,000*"},
      {R"("type":"mafia")", "Laboratory"},
      {R"("type":"iataTraining","iataTraining":[{"totalWorkersTrained":1200,"courseTo":{"domain":"Safety","level":"2"}}])",
       "Employees trained in Safety: 1,200. Their new level: 2."},
      {R"("type":"research","serviceTarget":{"categoryId":2,"serviceId":5})", "See the service"},
      {R"("type":"Loan")", Translation("MicroPopup/RewardPopup/Delivery/Description")},
  };
  for (const auto& [fields, shown] : cases) {
    Validate(fields);
    EXPECT_TRUE(CanRead(shown)) << fields << Engine::DescribeScreen();
    // Closed before the next case, or the text of an earlier reward could still be read.
    game.Back().Seconds(1);
  }
  // Category 0 stands for no service: the reward shows the event's label and offers no way to a
  // service.
  Validate(R"("type":"research","serviceTarget":{"categoryId":0})");
  EXPECT_TRUE(CanRead(Translation("MicroPopup/RewardPopup/Research/Title")));
  EXPECT_TRUE(CanRead("Cargo licence"));
  EXPECT_FALSE(CanRead("See the service"));
}

TEST_F(Delivered, AnOrderWithoutAircraftAddsNothing) {
  SetAirline("Ada", 1);
  std::vector<std::string> told;
  DeliveryHelper::OnAircraftDeliveredObservable() |
      Subscribe(doors, [&](const auto& order) { told.push_back(order.model.name); });
  Validate(R"("type":"aircraft","list":[{"aircraftIds":[4,5],"model":{"name":"A320"}},{"model":{"name":"E190"}}])");
  // The order with two aircraft is announced once, not once for each. The one without ids is
  // neither announced nor counted, so the fleet stands at 2.
  EXPECT_EQ(told, std::vector<std::string>{"A320"});
  EXPECT_EQ(Single<AirlineInfo>().GetAirlineResume()->profile->fleet.count, 2);
}

TEST_F(Delivered, EveryNewAircraftHasItsLiveryAtHand) {
  Validate(R"("type":"aircraft","list":[{"aircraftIds":[4],"skins":{"id":71}},
                                        {"aircraftIds":[5],"skins":{"id":72}}])");
  EXPECT_TRUE(Single<DUVContainer>().GetSkinWithID(71));
  EXPECT_TRUE(Single<DUVContainer>().GetSkinWithID(72));
  // Takes the place of the empty answer from DeliveryScreens, so livery 73 can come only from
  // asking the server again.
  game.Server().Answer("/duv/aircraft/skin",
                       R"({"status":1,"aircraftSkinList":[{"id":73,"picturePath":{"small":"/green"}}]})");
  DeliveryHelper::OnEventEndedValidated({});
  game.Seconds(1);
  EXPECT_TRUE(Single<DUVContainer>().GetSkinWithID(73));
}

TEST_F(Delivered, AFrozenHubIsCelebratedOnceTheHubsAreKnown) {
  game.Server().Answer("/duv/hub", R"({"status":1})");
  // Holds the list of hubs back, to see what happens before it arrives: the length of the network
  // is taken from the reply at once, while the celebration waits. It comes even though the list
  // doesn't contain hub 404.
  game.Server().Hold("/duv/hub");
  Validate(R"("type":"freeze","freeze":[{"hubId":404}],"airlineTotal":1234)");
  const std::string title = Translation("MicroPopup/RewardPopup/SubsidiaryCreation/Title");
  EXPECT_EQ(Single<AirlineInfo>().RouteKm(), 1234);
  EXPECT_FALSE(CanRead(title));
  game.Server().Release();
  game.WaitFor(title);
}

TEST_F(Delivered, SeveralTellTheLengthOfTheNetworkByItsHubs) {
  game.Server().Answer("/duv/hub", R"({"status":1,"hubList":[
      {"id":1,"dist":500},{"id":2,"dist":70,"s":1},{"id":3,"dist":1000,"s":2},{"id":4,"dist":3000,"s":3}]})");
  APIJSON::EVENT::ValidateEndedEventResponse reply;
  reply.freezeHubIds = {3};
  DeliveryHelper::OnEventEndedValidated(reply);
  game.Seconds(1);
  // This reply has no total, so the hubs are added up: 500 + 70. Those with `s` of 2 or 3 are left
  // out, even the hub that was just frozen.
  EXPECT_EQ(Single<AirlineInfo>().RouteKm(), 570);
}

TEST_F(Delivered, AGroupHasTheFirstInitialEndThatThereIs) {
  // Moves the end from 900 to 800 seconds and keeps 900 as the initial end. The other event has no
  // initial end.
  const Event shortened = Shortened(MakeEvent(2, 900, 0), 100, 12);
  const ListDeliveryData group({MakeEvent(1, 600, 5), shortened});
  EXPECT_EQ(group.Cost(), 17);
  EXPECT_EQ(group.InitialEndDate(), shortened.initialEndDate.GetDateTime());
  // Counted from the initial end at 900 to the earlier end at 600, not to the shortened event's
  // own 800.
  EXPECT_EQ(group.DeltaSpeedUpSec(), 300);
}

}  // namespace
