/*
 * Plays a new guest through the game's own API calls against a LocalServer in the same process.
 * The fixture hands the game's requests to the server, and Wait runs frames until a call has its
 * answer. The order of the calls matters: the login needs the registration, the airport and its
 * country come from the world loaded before, and the audit needs the id of an offer.
 */
#include <gtest/gtest.h>

#include "game/api/AuditCalls.h"
#include "game/api/AuthenticationCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/HubCalls.h"
#include "game/api/LoadingCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameTest.h"

namespace {

// The game's own calls against the server, without a network.
class Client : public testing::Test {
 protected:
  Client() {
    _game.Server().AnswerWith("", [this](const auto& request) { return server.Answer(request); });
  }

  template <class T>
  T Wait(const Observable<T>& call) {
    std::optional<T> answer;
    std::string problem = "no answer";
    call | Subscribe(
               _lifetime, [&](const T& value) { answer = value; },
               [&](const std::exception_ptr& error) { problem = Engine::Describe(error); });
    // Answers arrive while frames run, and 30 is the limit. An error does not end the loop; it
    // replaces the text that is thrown once the frames are used up.
    for (int frame = 0; frame < 30 && !answer; ++frame) _game.Frames(1);
    if (!answer) throw std::runtime_error(problem);
    return *answer;
  }

  LocalServer server;
  GameTest _game;
  Lifetime _lifetime;
};

TEST_F(Client, GoesFromANewGuestToItsFirstHub) {
  server.Obey(std::vector<std::string>{"state", "without-tutorial"});
  Wait(Api::AuthenticationCalls::ServerList());
  Wait(Api::AuthenticationCalls::Register());
  const auto& guest = Api::AuthenticationCalls::LastRegistration();
  Wait(Api::AuthenticationCalls::Authenticate(guest.email, guest.password, true));
  Wait(Api::DuvCalls::Airports());
  Wait(Api::DuvCalls::Models());
  Wait(Api::DuvCalls::Skins());
  Wait(Api::DuvCalls::Hubs());
  Wait(Api::DuvCalls::AllRoutes());
  Wait(Api::LoadingCalls::Loading1());
  Wait(Api::LoadingCalls::Loading2());
  EXPECT_EQ(Single<AirlineInfo>().Id(), Single<API_CV_Info>()._id_player);

  const auto& world = Single<DUVContainer>();
  const auto airport = world.GetAirportWithIATA("BOD");
  const auto country = world.GetCountryContainedAirportWithId(airport->id);
  EXPECT_EQ(country->Name(), "France");

  const auto offers = Wait(Api::HubCalls::RequestHubsToPurchase(country->Code())).Hubs;
  const auto offer = std::find_if(offers.begin(), offers.end(), [](const auto& hub) { return hub.IATA == "BOD"; });
  // Stops the test here, because the offer is dereferenced next.
  ASSERT_NE(offer, offers.end());
  EXPECT_GT(Wait(Api::AuditCalls::RequestExternalAuditForNewHub(offer->Id)).SeatPercentiles.Economic, 0);
  Wait(Api::HubCalls::RequestBuyHub("BOD"));
  // The hubs are not requested again, so the purchase itself must have put the new hub into the
  // loaded world.
  EXPECT_EQ(world.GetHubWithIATA("BOD")->Airport(), airport);
}

}  // namespace
