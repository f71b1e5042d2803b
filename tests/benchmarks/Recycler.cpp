// Long lists: a screen full of hubs for sale, whatever the length of the list. On an idle machine 10,000 hubs scroll at
// the cost of 100, no frame of a list of all airports takes more than 8 ms, and a new list is there within two.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/ui/UICanvas.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/HubTrade.h"
#include "tests/benchmarks/BenchedScreen.h"
#include "tests/benchmarks/InTurn.h"

namespace {

using Hubs = std::vector<Ptr<HubPurchaseModel>>;

constexpr int AllAirports = 3'214;
constexpr double WorkPerFrame = 8;  // milliseconds

// Texts and prices depend on i % 100, so hub 137 reads like hub 37 and differs from it in id,
// category, promotion and audit.
Hubs MakeHubs(int count) {
  Hubs hubs;
  for (int i = 0; i < count; ++i) {
    APIJSON::HUBS::HubToBuyHub hub;
    hub.id = i;
    // The same texts in every list: what one costs when it is first seen has nothing to do with the length.
    hub.iata = "ABC";
    // Writes i % 100 in base 5, the lowest digit first, on top of "ABC". For 37 the digits are 2,
    // 2, 1, which gives "CDD". Three digits reach 124, so the hundred codes all differ.
    for (int letter = 0, rest = i % 100; letter < 3; ++letter, rest /= 5) hub.iata[letter] += rest % 5;
    hub.city = "City " + std::to_string(i % 100);
    hub.name = hub.city + " International Airport";
    hub.category = i % 10 + 1;
    hub.price = hub.priceToPay = 1'000'000 + i % 100 * 1'000;
    hub.promoPercentage = i % 3 == 0 ? 20 : 0;
    hub.externalAuditCostWFB = 25'000;
    // Odd hubs have no percentiles, so that rows with and without an audit alternate.
    if (i % 2 == 0) hub.auditPercentiles = {80, 60, 40, 20};
    hubs.push_back(Make<HubPurchaseModel>(hub));
  }
  return hubs;
}

// The layout that HubList writes names this class as an element, and HubList then looks the
// adapter up by its type.
class BenchedHubAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<HubPurchaseModel>> {
 public:
  bool HasStableIds() const override { return true; }
  FIELDS(BenchedHubAdapter, SingleViewTypeAdapter<Ptr<HubPurchaseModel>>)
};
COMPONENT(BenchedHubAdapter)

class HubList : public Engine::BenchedScreen {
 public:
  explicit HubList(const char* element, const char* row) {
    Single<Engine::AssetStore>().LayOver(_assets.Path());
    // {0} is the element of the list, in its opening and closing tag, and {1} the layout of a row.
    // The file must be there before ShowLayout asks for "list".
    Engine::WriteFile(_assets / "list.xml",
                      Format(R"(<{0} at="fill"><BenchedHubAdapter itemViewHolder="{1}"/></{0}>)", element, row));
    Object* canvas = Object::New("Canvas");
    canvas->Add<Engine::UICanvas>();
    const Object* list = Engine::ShowLayout("list", canvas);
    _list = list->Get<RecyclerView>();
    _adapter = list->Get<BenchedHubAdapter>();
    Frame();
  }

  // As a search does: from its beginning.
  void Show(Hubs hubs) {
    _adapter->Replace(std::move(hubs));
    // Handed over as a call for after the update of the views, since at this point Replace has
    // only just been given the new hubs.
    _list->AddPostUpdateViewsCall([list = _list] { list->ScrollToBeginning(); });
  }
  // How many frames it takes until a row shows something else.
  int FramesUntilShown(int firstId) {
    // Counts from 1, the frame just run included. There is no upper limit: the loop ends when the
    // hub of the first visible row has this id, so the list shown must begin with it.
    for (int frames = 1;; ++frames) {
      Frame();
      const auto* row = _list->Layout().GetFirstVisibleViewHolder();
      if (row && _adapter->Items()[static_cast<std::size_t>(row->AdapterPosition())]->Id == firstId) return frames;
    }
  }
  void ScrollBy(float distance) {
    const auto& layout = _list->Layout();
    // A step beyond the end goes back to the beginning instead, so a caller can scroll for as long
    // as it likes. At 900 with a viewport of 1,000, a step of 216 needs 2,116 units; in a list of
    // 2,000 it jumps to 0.
    const bool atEnd = layout.ScrollDistance() + layout.ViewportLength() + distance > layout.ExpandingSize();
    _list->Scroller().JumpToPosition(0, atEnd ? 0 : layout.ScrollDistance() + distance);
  }
  int RowsAlive() const { return _list->Object()->FindChild("Content")->ChildCount(); }

 private:
  Engine::TemporaryFolder _assets;
  RecyclerView* _list = nullptr;
  BenchedHubAdapter* _adapter = nullptr;
};

// A strong flick: six screens a second.
void ScrollHubs(benchmark::State& state) {
  // Made once and shared by all turns, so that making hubs stays out of the frames.
  const Hubs few = MakeHubs(100), many = MakeHubs(10'000);
  HubList list("list", "ui/views/hubline");
  MeasureInTurn(state, 20, [&](bool isMore) {
    list.Show(isMore ? many : few);
    // These frames take up the change of list and are left out of the times returned, which are to
    // be those of scrolling alone.
    for (int i = 0; i < 5; ++i) list.Frame();
    std::vector<double> frames(50);
    for (double& frame : frames) {
      list.ScrollBy(216);
      frame = list.Frame();
    }
    return frames;
  });
  state.counters["rows"] = list.RowsAlive();
}
BENCHMARK(ScrollHubs)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// Each frame shows other rows altogether.
void LeafThroughAllAirports(benchmark::State& state) {
  // Argument 0 is the plain list of lines, 1 the grid of cards.
  HubList list(state.range(0) ? "gridlist" : "list", state.range(0) ? "ui/views/hubcard" : "ui/views/hubline");
  list.Show(MakeHubs(AllAirports));
  for (int i = 0; i < 5; ++i) list.Frame();
  double worst = 0;
  for (auto _ : state) {
    // The library chooses the number of passes, so the list may be gone through several times;
    // ScrollBy starts again at its end.
    list.ScrollBy(1'500);
    worst = std::max(worst, list.Frame());
  }
  state.counters["worst"] = worst;
  if (worst > WorkPerFrame) state.SkipWithError("a frame took more than 8 ms");
}
BENCHMARK(LeafThroughAllAirports)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void ShowAllAirports(benchmark::State& state) {
  const Hubs all = MakeHubs(AllAirports);
  int frames = 0;
  for (auto _ : state) {
    // A new screen for each pass, so that the list is empty before Show. It is built before the
    // clock is read and doesn't count.
    HubList list("list", "ui/views/hubline");
    const double start = Engine::WorkedSoFar();
    list.Show(all);
    frames = std::max(frames, list.FramesUntilShown(0));
    // WorkedSoFar counts in milliseconds, while SetIterationTime wants seconds.
    state.SetIterationTime((Engine::WorkedSoFar() - start) / 1000);
  }
  state.counters["frames"] = frames;
  if (frames > 2) state.SkipWithError("the first row took more than two frames");
}
BENCHMARK(ShowAllAirports)->UseManualTime()->Unit(benchmark::kMillisecond);

// A letter in the search field, and its removal.
void NarrowAllAirports(benchmark::State& state) {
  const Hubs all = MakeHubs(AllAirports);
  Hubs some;
  // Hub 0, "ABC", would match too but is left out. The narrowed list thus begins with hub 1,
  // "BBC", and FramesUntilShown can tell the two lists apart by their first row.
  std::copy_if(all.begin() + 1, all.end(), std::back_inserter(some),
               [](const auto& hub) { return Contains(hub->IATA, "C"); });
  HubList list("list", "ui/views/hubline");
  list.Show(all);
  list.Frame();
  int frames = 0;
  for (auto _ : state) {
    const double start = Engine::WorkedSoFar();
    // One pass is both changes, there and back, and ends with the full list that the next pass
    // starts from. The time is their sum, the frames those of the slower one.
    list.Show(some);
    frames = std::max(frames, list.FramesUntilShown(static_cast<int>(some[0]->Id)));
    list.Show(all);
    frames = std::max(frames, list.FramesUntilShown(0));
    state.SetIterationTime((Engine::WorkedSoFar() - start) / 1000);
  }
  state.counters["frames"] = frames;
  if (frames > 2) state.SkipWithError("the new list took more than two frames");
}
BENCHMARK(NarrowAllAirports)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
