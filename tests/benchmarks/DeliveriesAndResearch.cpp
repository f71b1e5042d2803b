// The waiting list with 200 deliveries, and the building of a research tree.
#include <benchmark/benchmark.h>

#include "game/company/deliveries/DeliveryData.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/company/research/ResearchCenter.h"
#include "game/foundation/text/Clocks.h"
#include "game/notifications/NotificationHandler.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DataContainer.h"
#include "game/world/Doors.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// Puts the longest frame among the results and fails the benchmark when it is over the limit, both
// in milliseconds.
void ReportLongestFrame(benchmark::State& state, double worst, double limit) {
  state.counters["worst"] = worst;
  if (worst > limit)
    state.SkipWithError(Format("a frame took {0} ms, more than {1}", static_cast<float>(worst), limit).c_str());
}

// Half of them end within the hour, so that their clocks tick every second.
class ManyDeliveries : public BenchedPopups {
 public:
  ManyDeliveries() {
    Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
    for (int id = 1; id <= 200; ++id) {
      // As 37 and 200 share no factor, each delay from 600 to 6,570 seconds occurs once, in steps
      // of 30. The first delivery ends after 1,710 seconds, and 100 of the 200 end before 3,600.
      // The order of ids isn't that of the ends.
      const DateTime end = Single<ServerTime>().Time().AddSeconds(600 + id * 37 % 200 * 30);
      _reply.list.push_back({.id = id,
                             .type = "aircraft",
                             .amount = id,
                             .createdAt = {"2026-06-01 11:00:00"},
                             .finishAt = {end.ToString("yyyy-MM-dd HH:mm:ss")},
                             .label = Format("A320 no. {0}", id)});
    }
    Engine::ShowLayout("notifications/handlers");
    Put("ui/home/panels", 0);
    WaitingList::DisableWaitingListRefreshOnDisplay();
    Frames(2);
    firstFill = Refresh();
    // Without its rows the list would be measured empty, so the set-up stops here.
    if (Single<DataContainer>().DeliveryList().Count() != 200) throw std::runtime_error("The deliveries never came");
  }
  // Its longest frame.
  double Refresh() {
    // Every amount changes, so that no reply equals the last one and each row has something new to
    // show.
    for (APIJSON::EVENT::Event& event : _reply.list) ++event.amount;
    _reply.irlDateTime = _reply.inGameDateTime = {Single<ServerTime>().Time().ToString("yyyy-MM-dd HH:mm:ss")};
    Answer("/event", _reply);
    // The 60 frames after it are two seconds of game time, so the next refresh comes late enough
    // to be accepted.
    WaitingList::Instance()->StartRefreshWaitingListRequest();
    return Frames(60);  // requests less than a second apart are dropped
  }

  double firstFill = 0;  // the longest frame while all rows were made

 private:
  APIJSON::EVENT::EventList _reply;
};

// Each iteration is one refresh with the list open, timed by its longest frame. The first fill,
// made while the list was still closed, falls under the same limit of 33 ms.
void RefreshTwoHundredDeliveries(benchmark::State& state) {
  ManyDeliveries game;
  WaitingList::Open();
  game.Frames(20);
  double worst = 0;
  for (auto _ : state) {
    const double longest = game.Refresh();
    state.SetIterationTime(longest / 1000);
    worst = std::max(worst, longest);
  }
  state.counters["first"] = game.firstFill;
  ReportLongestFrame(state, std::max(worst, game.firstFill), 33);
}
BENCHMARK(RefreshTwoHundredDeliveries)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);

// All frames of a refresh, with the deliveries' reminders and without: at most 10 ms more.
void RefreshTwoHundredReminders(benchmark::State& state) {
  ManyDeliveries game;
  // Returns the work of one whole refresh, not its longest frame: reminders may be spread over
  // several frames.
  const auto work = [&game](bool schedules) {
    Lifetime shortcut;
    // For the length of one call, deliveries either go straight to the scheduling or nowhere. The
    // two runs differ in nothing else, so their difference is the cost of the reminders.
    Doors::ScheduleDeliveryNotification.Open(shortcut, [schedules](const SingleDeliveryData& delivery) {
      if (schedules) DeliveryData::ScheduleNotificationWhenNecessary(delivery, Single<ServerTime>().Time());
    });
    const double start = Engine::WorkedSoFar();
    game.Refresh();
    return Engine::WorkedSoFar() - start;
  };
  double more = 0;
  for (auto _ : state) {
    const double with = work(true);
    state.SetIterationTime(with / 1000);
    // Adds this iteration's part of the mean. If each of 8 iterations costs 4 ms more, each adds
    // 0.5 and the total is 4.
    more += (with - work(false)) / static_cast<double>(state.max_iterations);
  }
  state.counters["more, ms"] = more;
  // Eight refreshes must leave one reminder for each delivery, no more. With none, the comparison
  // would say nothing.
  if (NotificationHandler::GetAllNotificationInfos().size() != 200) return state.SkipWithError("none was scheduled");
  if (more > 10) state.SkipWithError(Format("{0} ms more, not 10", static_cast<float>(more)).c_str());
}
BENCHMARK(RefreshTwoHundredReminders)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

// The mean of its frames, closed (0) and open (1).
void FrameOfTwoHundredDeliveries(benchmark::State& state) {
  ManyDeliveries game;
  if (state.range(0)) WaitingList::Open();
  game.Frames(20);
  double sum = 0;
  for (auto _ : state) {
    const double work = game.Frame();
    state.SetIterationTime(work / 1000);
    sum += work;
  }
  const double mean = sum / static_cast<double>(state.iterations());
  // An open list may take 4 ms a frame, a closed one only 0.3, since its rows aren't to be seen.
  if (mean > (state.range(0) ? 4 : 0.3))
    state.SkipWithError(Format("{0} ms a frame", static_cast<float>(mean)).c_str());
}
BENCHMARK(FrameOfTwoHundredDeliveries)->Arg(0)->Arg(1)->Iterations(150)->UseManualTime()->Unit(benchmark::kMillisecond);

// Five levels of seven items, the last of each being the bonus. The slug is also the subtitle, by
// which ShowAResearchTree tells whose tiles are shown. Each item has a picture path of its own.
APIJSON::RESEARCH::ResearchTree FullResearchTree(const std::string& slug) {
  APIJSON::RESEARCH::ResearchTree tree{.slug = slug};
  for (int number = 1; number <= 5; ++number) {
    auto& level = tree.lvls.emplace_back(APIJSON::RESEARCH::Level{WriteNumber(number), true, 0, {}});
    for (int i = 0; i < 7; ++i) {
      level.items.push_back({.isAvailable = true,
                             .isresearchlvlbonus = i == 6,
                             .picturePath = Format("/images/{0}{1}{2}.png", slug, number, i),
                             .title = Format("Research {0}.{1} of {2}", number, i, slug),
                             .subtitle = slug,
                             .steps = std::vector<APIJSON::RESEARCH::Step>(3)});
    }
  }
  return tree;
}

void ShowAResearchTree(benchmark::State& state) {
  BenchedPopups game;
  APIJSON::RESEARCH::ResearchTreeSlug trees;
  trees.researchTree = {FullResearchTree("general"), FullResearchTree("avions")};
  APIJSON::RESEARCH::ResearchRequest profile;
  profile.irlDateTime = {"2026-06-01 12:00:00"};
  game.Answer("/research?", profile);
  game.Answer("/research/fulltree", trees);
  game.Answer("/services/fulltree", APIJSON::SERVICES_3_0::ServicesFullTreeResult());
  PopupOpener::OpenResearchCenter();
  game.Frames(60);
  auto& centre = CVPopupManager::Instance()->Object()->RequireDownward<ResearchCenterPopup>();
  double worst = 0;
  // Changes between the two trees, so that each tap has to replace the content of the tiles.
  for (int i = 0; auto _ : state) {
    const bool isGeneral = i++ % 2 == 0;
    const double start = Engine::WorkedSoFar();
    centre.GoToSubMenu(isGeneral ? ResearchSubMenu::General : ResearchSubMenu::Aircrafts, 1);
    const double tap = Engine::WorkedSoFar() - start;
    // The tap is handled before the frame is drawn, so the player waits for both: 5 ms for the tap
    // and 6 for the frame count as 11.
    const double first = tap + game.Frame();
    const double longest = std::max(first, game.Frames(9));
    state.SetIterationTime(longest / 1000);
    worst = std::max(worst, longest);
    // The bonus tile of the fifth level stands for the whole tree. After ten frames it must carry
    // the new slug and the fader must be opaque again, or the work was merely put off beyond what
    // is measured.
    const Object& lastTile = *centre.Object()->FindBelow("Level5")->FindBelow("BonusTile");
    if (lastTile.FindBelow("Kind")->Require<Engine::Label>().Text() != (isGeneral ? "general" : "avions") ||
        centre.Object()->FindBelow("TreeFader")->Require<Engine::Group>().Alpha() < 1) {
      return state.SkipWithError("it isn't whole after 10 frames");
    }
  }
  ReportLongestFrame(state, worst, 16);
}
BENCHMARK(ShowAResearchTree)->Iterations(6)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
