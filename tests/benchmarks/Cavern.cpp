// On an idle machine: 200 cards come without a frame over 100 ms and scroll below 8 ms of work a frame, and so do the
// wheel and a pack that is opened.
#include <benchmark/benchmark.h>

#include "game/progression/cards/CardPackOpening.h"
#include "game/progression/cards/CardWallet.h"
#include "game/progression/cavern/TCWheel.h"
#include "game/ui/controls/ScrollingButtonSelectors.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Account.h"
#include "game/world/records/BadgeNotifications.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/Limits.h"

namespace {

using namespace APIJSON::OLD_SHOP::CARDHOLDER;

constexpr double WorkPerFrame = 8;  // milliseconds
constexpr double LongestFrame = 100;

// A drawn game whose server already knows the offer of card packs, the rules of the wheel and the
// result of a turn. Each benchmark makes its own, so that nothing opened before is left over.
class BenchedCavern : public BenchedPopups {
 public:
  // The base class has already set up the frame for popups and the server. All answers are given
  // here because the benchmarks open their popups right afterwards.
  BenchedCavern() {
    Answer("/loading/notification", APIJSON::LOADING::BadgeNotification());
    Put("notifications/handlers", 0);
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    CardHolderList offer;
    for (int i = 0; i < 4; ++i)
      offer.cardHolderList.push_back(
          {.id = i + 1, .typeId = 5 + i, .title = "Pack", .amount = 30, .isAvailable = true});
    // The last pack, with typeId 8, gets all 200 cards, 50 of each rarity. The other three stay
    // without cards.
    for (int i = 0; i < 200; ++i) {
      offer.cardHolderList.back().bonusList.push_back(
          {.id = i, .rarity = static_cast<CardRarity>(i % 4), .label = "1 million dollars a day for 2 days"});
    }
    Answer("/shop/cardHolder", offer);
    APIJSON::WHEELTCGAME::RulesResult rules;
    rules.rules = {.isAllowToPlay = true, .winnings = std::vector(8, 20), .multiplierList = {1, 2, 3}};
    Answer("/wheelTCGame/rules", rules);
    APIJSON::WHEELTCGAME::PlayResult result;
    result.result = {.indexScore = 3, .gain = 20, .keptGain = 20, .scores = {20}};
    Answer("/wheelTCGame/play", result);
  }
};

void ShowTwoHundredCards(benchmark::State& state) {
  for (auto _ : state) {
    BenchedCavern game;
    PopupOpener::OpenCardWallet();
    game.Frames(60);
    PopupOpener::OpenShopCardsCollectionPopup();
    // The longest of these 120 frames counts, not their mean: a single jerk while the cards come
    // must show. Opening the wallet before isn't measured.
    ReportFrame(state, game.Frames(120), LongestFrame);
  }
}
BENCHMARK(ShowTwoHundredCards)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void ScrollTwoHundredCards(benchmark::State& state) {
  for (auto _ : state) {
    BenchedCavern game;
    PopupOpener::OpenCardWallet();
    game.Frames(60);
    PopupOpener::OpenShopCardsCollectionPopup();
    game.Frames(120);
    // The view is looked up from the parent of the selectors, so the popup must be open by now.
    auto& cards =
        Engine::FindFirst<ScrollingButtonSelectors>(false)->Object()->Parent()->RequireDownward<Engine::ScrollView>();
    double worst = 0;
    for (int i = 0; i < 200; ++i) {
      // The place goes from 0 to 0.995 in steps of a two-hundredth of the way.
      cards.SetPlace({static_cast<float>(i) / 200, 1});
      // The first frame only brings the list to its start, perhaps by a long jump, and is left
      // out.
      if (i == 0) {
        game.Frame();
      } else {
        worst = std::max(worst, game.Frame());
      }
    }
    ReportFrame(state, worst, WorkPerFrame);
  }
}
BENCHMARK(ScrollTwoHundredCards)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// The second one: for the first, what nobody has seen yet is drawn.
void OpenACardPack(benchmark::State& state) {
  for (auto _ : state) {
    BenchedCavern game;
    PopupOpener::OpenCardWallet();
    game.Frames(60);
    auto* opening = Engine::FindFirst<CardPackOpening>(true);
    CardHolderBuy bought;
    for (int i = 0; i < 5; ++i) bought.bonusesActivated.push_back({.label = "1 million dollars"});
    double worst = 0;
    // Both packs go through the same steps: show, click, open all cards, close. The order matters,
    // since each step is timed from the state that the previous one left.
    for (int pack = 0; pack < 2; ++pack) {
      opening->InitializeParameters({.typeId = 8, .title = "Pack"}, nullptr);
      opening->ShowCardPackOpeningPopup(bought);
      // This assigns instead of taking the maximum, so that the second pack wipes out what the
      // first one cost.
      worst = game.Frames(20);
      opening->CardPackClickedAnimation();
      worst = std::max(worst, game.Frames(60));
      opening->OpenAllCards();
      worst = std::max(worst, game.Frames(180));
      opening->CloseCardsPackOpeningPopup();
      // Closing isn't measured; these frames let it run before the next pack or the report.
      game.Frames(30);
    }
    ReportFrame(state, worst, WorkPerFrame);
  }
}
BENCHMARK(OpenACardPack)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void TurnTheWheel(benchmark::State& state) {
  for (auto _ : state) {
    BenchedCavern game;
    PopupOpener::OpenTCWheel();
    game.Frames(60);
    auto* wheel = Engine::FindFirst<TCWheel>(false);
    // The first turn is a rehearsal of 220 frames, a little over seven seconds of game time. Only
    // the second is reported.
    wheel->Play();
    game.Frames(220);
    wheel->Play();
    ReportFrame(state, game.Frames(220), WorkPerFrame);
  }
}
BENCHMARK(TurnTheWheel)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
