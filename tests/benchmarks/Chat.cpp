// What the chat does with a message, when it comes and when it is shown.
#include "game/chat/library/Chat.h"
#include "engine/device/ScriptedSocketClient.h"
#include "engine/reflect/Json.h"
#include "engine/scene/Sockets.h"
#include "game/chat/store/Conversations.h"
#include "game/chat/text/ChatMessageFormatter.h"
#include "tests/benchmarks/BenchedGame.h"
#include "tests/benchmarks/Limits.h"

using namespace Murmurat;

namespace {

// Fifty people who can be mentioned, with the ids 1000, 2000 and so on to 50000. The text below
// mentions 7000, so that one of them is found.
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
  // The words are aword0, bword1 and so on, with a new letter each time. The first of them stands
  // in the text, so that the filter has something to find in each sentence.
  for (int i = 0; i < 2'000; ++i) words.push_back(Format("{0}word{1}", static_cast<char>('a' + i % 26), i));
  filter.SetForbiddenWords(words);
  // One sentence takes 50 bytes, as Cyrillic letters take two each in UTF-8. Ten of them make the
  // 500.
  std::string text;
  while (text.size() < 500) text += "Hello @7000, the aword0 is at nine. Привет! ";

  // Started after the set-up, so that building the words and the text doesn't count towards the
  // limit.
  const std::clock_t start = std::clock();
  for (auto _ : state) {
    // Keeps the compiler from dropping a call whose result nobody reads.
    benchmark::DoNotOptimize(ChatMessageFormatter::FormatMessageTextDisablingRichText(text, &mentions, &filter));
  }
  FailAbove(state, start, 0.3);
}
BENCHMARK(FormatAMessage)->Iterations(2'000)->Unit(benchmark::kMicrosecond);

// Into a conversation that has 10,000 already.
void HearTwoHundredMessagesAtOnce(benchmark::State& state) {
  Engine::BenchedGame game;
  const auto wall =
      Make<AllianceConversation>([] { return CVUser::Incomplete("#42"); }, nullptr,
                                 DatabaseData::ReadCursor{"2...3", std::nullopt}, DatabaseData::StoredEnd());
  // Shared by all calls of hear, so that no id comes twice, even across iterations.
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
  // The stock of old messages is made before the clock starts.
  hear(10'000);
  const std::clock_t start = std::clock();
  for (auto _ : state) hear(200);
  FailAbove(state, start, 2);  // of the 10 that the frame has for all of it
  // The sender is #7 and the player #42, so that each message is unread. After 20 iterations the
  // count must be 14,000.
  if (wall->UnreadMessageCount().Value() != 10'000 + 200 * static_cast<int>(state.iterations()))
    state.SkipWithError("They weren't counted");
}
BENCHMARK(HearTwoHundredMessagesAtOnce)->Iterations(20)->Unit(benchmark::kMillisecond);

// A chat server on which one friend has written that many messages.
class FriendOfManyWords {
 public:
  // Parses each text that a client sends and replies to the same peer at once. The sockets are
  // polled in the input phase of the game's frames, so a game must exist before this server.
  explicit FriendOfManyWords(int messages) : _messages(messages) {
    _sockets.onText = [this](auto& peer, const std::string& text) {
      peer.Say(Engine::ToJson(Answer(Engine::FromJson<Realtime::RequestFrame>(text))));
    };
    Engine::Doors::Sockets.Open(_lifetime, [this] { return &_sockets; });
    Game::Current().EachFrame(Engine::Phase::Input, _lifetime, [this] { _sockets.Poll(); });
  }

 private:
  static constexpr const char* Channel = "4.me.friend.";

  // Fills in the counterpart of each thing asked for, so that one request may ask for several. The
  // request's number goes back with it, by which the client can match the two.
  Realtime::ServerFrame Answer(const Realtime::RequestFrame& asked) const {
    Realtime::ServerFrame frame;
    frame.answer = asked.request;
    if (asked.authenticate) frame.session = Realtime::Session{"me", "#42", "token"};
    if (asked.listFriends) frame.friends = Realtime::FriendList{{{"friend", "#7", 0, ""}}};
    if (asked.joinChat) frame.channel = Realtime::Channel{Channel, {"me", "#42", true}};
    if (asked.listNotifications) frame.notifications = Realtime::NotificationList();
    if (!asked.listMessages) return frame;
    Realtime::ChannelMessageList& page = frame.messages.Make();
    // The cursor is the index of the next message, written as a number. One that can't be read
    // starts at 0. With a limit of 100, the first page holds 0 to 99 and hands out 100.
    int next = Engine::ParseInt32(asked.listMessages->cursor).value_or(0);
    for (int i = 0; i < asked.listMessages->limit && next < _messages; ++i) {
      page.messages.push_back({WriteNumber(1'000'000 + next++), "2026-05-01T12:00:00Z", Channel, "friend", "#7",
                               R"({"message":"Good morning, shall we meet at nine?","important":"False"})"});
    }
    page.cacheableCursor = WriteNumber(next);
    // Left unset on the page that reaches the last message, which tells the client to stop asking.
    // The cacheable cursor is set even then.
    if (next < _messages) page.nextCursor = page.cacheableCursor;
    return frame;
  }

  int _messages;
  Engine::ScriptedSocketClient _sockets;
  // Declared last and so destroyed first: what is registered with it uses this object and its
  // sockets.
  Lifetime _lifetime;
};

// Counts the processor time of the calling thread alone. Work on other threads and time spent
// waiting don't make a frame longer.
double ThreadMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return 1e3 * static_cast<double>(time.tv_sec) + 1e-6 * static_cast<double>(time.tv_nsec);
}

// The player goes on playing meanwhile: no frame may be late. The database works beside them.
void DownloadTenThousandMessages(benchmark::State& state) {
  constexpr double LongestFrame = 33;
  Engine::BenchedGame game;
  // Made after the game, whose frames it hooks into, and before the chat, which connects to it.
  FriendOfManyWords server(10'000);
  ProfanityFilter filter(true);
  Chat chat(
      [](const std::vector<std::string>& usernames, bool) {
        ChatProfiles profiles;
        for (const std::string& username : usernames) {
          profiles.CvUsers.push_back(CVUser::Incomplete(username));
          // The ids are the positions in the request: 1 for the first name, 2 for the second.
          profiles.CvUsers.back().AirlineId = static_cast<int>(profiles.CvUsers.size());
        }
        return Just(profiles);
      },
      filter);
  double longest = 0;
  Engine::Scheduler::Current().SetWaitsForJobs(true);
  for (auto _ : state) {
    // This only starts the three tasks; the frames below carry them on.
    WhenAll(chat.InitDatabase("Pro_42"), chat.InitNakama({false, "chat", 7350, "key", "token"}),
            chat.UpdateProfiles()) |
        Subscribe();
    // Ends with the first conversation in the list, or after 3,000 frames, which are 100 seconds
    // of game time. The check after the loop tells the two apart.
    for (int frame = 0; frame < 3'000 && chat.Conversations().Conversations().Empty(); ++frame) {
      const double start = ThreadMilliseconds();
      game->Frame(1.0 / 30);
      longest = std::max(longest, ThreadMilliseconds() - start);
    }
  }
  state.counters["longest frame, ms"] = longest;
  if (chat.Conversations().Conversations().Empty()) state.SkipWithError("The conversation didn't come");
  if (longest > LongestFrame) state.SkipWithError("A frame took too long");
}
BENCHMARK(DownloadTenThousandMessages)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
