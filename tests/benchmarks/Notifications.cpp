// The reminders of 200 deliveries, and a summary with 50 badges.
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/NotificationHandler.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/Limits.h"

namespace {

// Each takes the place of the one before. The frame, at whose end the record is stored, counts too.
void ScheduleTwoHundredReminders(benchmark::State& state) {
  BenchedPopups game;
  Engine::ShowLayout("notifications/handlers");
  game.Frames(2);
  const std::clock_t start = std::clock();
  for (auto _ : state) {
    for (int id = 1; id <= 200; ++id) {
      NotificationHandler::ScheduleNotification(NotificationIdentifier::Delivery(id), "Your aircraft has arrived",
                                                "Collect it and plan its first flights.",
                                                NotificationsConstants::DeliveryChannel, 600 + id * 30);
    }
    game.Frame();
  }
  FailAbove(state, start, 10);
  if (NotificationHandler::GetAllNotificationInfos().size() != 200) state.SkipWithError("They weren't scheduled");
}
BENCHMARK(ScheduleTwoHundredReminders)->Iterations(20)->Unit(benchmark::kMillisecond);

// Each badge shows another number every time.
void ApplyASummaryToFiftyBadges(benchmark::State& state) {
  BenchedPopups game;
  auto& handler = Engine::ShowLayout("notifications/handlers")->Require<GameNotificationHandler>();
  for (int badge = 0; badge < 50; ++badge) Put("notifications/badges/auctions", 0);
  game.Frames(2);
  APIJSON::LOADING::BadgeNotification reply;
  std::size_t turn = 0;
  const std::clock_t start = std::clock();
  for (auto _ : state) {
    reply.auctionNotifications.auction.emplace(++turn % 10, 7);
    handler.OnBadgeNotificationSuccess(GameNotificationHandler::Model(reply));
  }
  FailAbove(state, start, 1);
}
BENCHMARK(ApplyASummaryToFiftyBadges)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
