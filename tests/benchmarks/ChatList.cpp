// On an idle machine: a conversation of 10,000 messages scrolls at the cost of 100, within 10 %, and 200 that arrive in
// one frame cost it less than 10 ms.
#include <benchmark/benchmark.h>

#include "engine/assets/Layout.h"
#include "engine/ui/Reading.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UICanvas.h"
#include "game/chat/conversation/ConversationAdapter.h"
#include "game/chat/manager/ConversationItems.h"
#include "game/ui/navigation/ScreenStack.h"
#include "tests/benchmarks/BenchedScreen.h"
#include "tests/benchmarks/InTurn.h"

using namespace Murmurat;

namespace {

// A drawn conversation screen, filled with as many messages as asked for. Hear adds messages
// without drawing; Frames draws and returns the work.
class LongConversation {
 public:
  // The messages are there before the adapter gets the conversation, so that it starts with the
  // full list. The 30 frames afterwards let the screen settle before anything is measured.
  explicit LongConversation(int messages) {
    Object* canvas = Object::New("Canvas");
    canvas->Add<Engine::UICanvas>();
    canvas->Add(*Engine::FindComponentClass("CVUsersDataHolder"));
    Object* screen = Engine::ShowLayout("chat/conversation/alliance", canvas);
    Engine::FindAsset<ScreenElement>("chat/conversation/allianceScreen")->Open(ScreenLayer::RightOverlay);
    Engine::TheAsset<ConversationDataReactiveVariable>()->SetValue(
        Make<AllianceConversationDataItem>(_conversation, Make<CVAllianceData>()));
    _conversation->Cursor().SetHasReachedLive(true);
    Hear(messages);
    _list = &screen->RequireDownward<Engine::ScrollView>(true);
    screen->RequireDownward<ConversationAdapter>(true).SetConversation(_conversation);
    Frames(30);
  }

  void Hear(int count) {
    for (; count > 0; --count) {
      const auto message = Make<Message>();
      message->id = WriteNumber(++_lastId);
      message->createTime = "2026-06-01T12:00:00Z";
      message->senderUsername = "#7";
      // Every third message is short, the others wrap, so that rows of different heights mix as in
      // a real chat.
      message->rawInput =
          _lastId % 3 == 0 ? "Hello" : "One that is long enough to need a second line in the bubble that it stands in";
      _conversation->AddLiveMessage(message);
    }
  }
  // The sum, not the longest: for the cost of a single frame, ask for one.
  double Frames(int count) {
    double work = 0;
    for (; count > 0; --count) work += _screen.Frame();
    return work;
  }
  Engine::ScrollView& List() { return *_list; }

 private:
  // Comes first, so that the game exists before the conversation is made and until after it is
  // gone.
  Engine::BenchedScreen _screen;
  Ptr<AllianceConversation> _conversation =
      Make<AllianceConversation>([] { return CVUser::Incomplete("#42"); }, nullptr,
                                 DatabaseData::ReadCursor{"2...3", std::nullopt}, DatabaseData::StoredEnd());
  Ref<Engine::ScrollView> _list;
  int _lastId = 1'000'000;
};

void ConversationScrolls(benchmark::State& state) {
  // Returns the work of 90 frames for one length, with a new conversation each time.
  MeasureInTurn(state, 8, [&](bool isMore) {
    LongConversation conversation(isMore ? 10'000 : 100);
    Engine::ScrollView& list = conversation.List();
    // An empty list would scroll cheaply at either length.
    if (!Engine::FindTarget("Hello").object) state.SkipWithError("There are no messages to be seen");
    std::vector<double> frames(90);
    float scrolled = 0;
    for (double& frame : frames) {
      // Turns a distance in units into a share of the way. With 5,000 units of content and 1,000
      // in view, 100 units are 0.025. Both lengths thus move equally far per frame, and the height
      // is read anew in case it changes.
      list.SetPlace({0, 1 - scrolled / (list.Content()->Height() - list.Viewport()->Height())});
      scrolled += 100;
      frame = conversation.Frames(1);
    }
    return frames;
  });
}
BENCHMARK(ConversationScrolls)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void TwoHundredMessagesAtOnce(benchmark::State& state) {
  LongConversation conversation(10'000);
  double worst = 0;
  for (auto _ : state) {
    // Hearing happens between frames, so it is timed apart and added to the frame that follows.
    const double start = Engine::WorkedSoFar();
    conversation.Hear(200);
    const double hearing = Engine::WorkedSoFar() - start;
    // Braces evaluate from left to right, so the second value is the frame after. With 3 ms of
    // hearing and frames of 4 and 5 ms, 7 counts.
    worst = std::max({worst, hearing + conversation.Frames(1), conversation.Frames(1)});
    // Whatever is still to be done ends here, outside the worst frame.
    conversation.Frames(10);
  }
  state.counters["worst frame, ms"] = worst;
  if (worst > 10) state.SkipWithError(Format("{0} ms in one frame, more than 10", static_cast<float>(worst)).c_str());
}
BENCHMARK(TwoHundredMessagesAtOnce)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
