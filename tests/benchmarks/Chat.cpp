// What the chat does with a message, when it comes and when it is shown.
#include "game/chat/store/Conversations.h"
#include "game/chat/text/ChatMessageFormatter.h"
#include "tests/benchmarks/BenchedGame.h"
#include "tests/benchmarks/Limits.h"

using namespace Murmurat;

namespace {

class Members : public MentionGroup {
 public:
  Members() {
    for (int id = 1; id <= 50; ++id) Add(WriteNumber(id * 1'000), Format("Member {0}", id));
  }
  MentionStyle Style() const override { return {"FF4F01", "FF4F0126"}; }
  bool IsRelatedToPlayer(const std::string&) const override { return false; }
};

// 500 characters, 50 members and 2,000 forbidden words.
void FormatAMessage(benchmark::State& state) {
  MentionManager mentions;
  mentions.AddGroup(Make<Members>());
  ProfanityFilter filter(true);
  std::vector<std::string> words;
  for (int i = 0; i < 2'000; ++i) words.push_back(Format("{0}word{1}", static_cast<char>('a' + i % 26), i));
  filter.SetForbiddenWords(words);
  std::string text;
  while (text.size() < 500) text += "Hello @7000, the aword0 is at nine. Привет! ";

  const std::clock_t start = std::clock();
  for (auto _ : state) {
    benchmark::DoNotOptimize(ChatMessageFormatter::FormatMessageTextDisablingRichText(text, &mentions, &filter));
  }
  FailAbove(state, start, 0.3);
}
BENCHMARK(FormatAMessage)->Iterations(2'000)->Unit(benchmark::kMicrosecond);

// Into a conversation that has 10,000 already.
void HearTwoHundredMessagesAtOnce(benchmark::State& state) {
  Engine::BenchedGame game;
  const auto wall = Make<AllianceConversation>([] { return CVUser::Incomplete("#42"); }, nullptr,
                                               DatabaseData::ReadCursor{"2...3", std::nullopt},
                                               DatabaseData::StoredEnd());
  int lastId = 1'000'000;
  const auto hear = [&](int count) {
    for (; count > 0; --count) {
      const auto message = Make<Message>();
      message->id = WriteNumber(++lastId);
      message->createTime = "2026-06-01T12:00:00Z";
      message->senderUsername = "#7";
      message->rawInput = "Hello";
      wall->AddLiveMessage(message);
    }
  };
  hear(10'000);
  const std::clock_t start = std::clock();
  for (auto _ : state) hear(200);
  FailAbove(state, start, 2);  // of the 10 that the frame has for all of it
  if (wall->UnreadMessageCount().Value() != 10'000 + 200 * static_cast<int>(state.iterations()))
    state.SkipWithError("They weren't counted");
}
BENCHMARK(HearTwoHundredMessagesAtOnce)->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
