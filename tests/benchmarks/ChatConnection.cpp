// The way between the chat server and its clients.
#include <chrono>
#include <ctime>
#include <thread>
#include <vector>

#include "engine/device/WebSocket.h"
#include "engine/reflect/Json.h"
#include "game/world/records/Realtime.h"
#include "localserver/LocalServer.h"
#include "localserver/chat/ChatListener.h"
#include "localserver/chat/ChatServer.h"
#include "tests/benchmarks/Limits.h"

namespace {

using Clock = std::chrono::steady_clock;
constexpr auto Frame = std::chrono::milliseconds(33);

// Two members of an alliance; the first is at his client.
struct Connection {
  // Opens a server with Ada and Ben in one alliance and connects a client for Ada. The login is
  // answered before the join is sent. Ben has no client; the server speaks for him.
  Connection() {
    server.SetState(R"({"accounts": [
      {"email": "a@b", "password": "take-off", "airline": {"id": 801, "director": "Ada", "alliance": {"acronym": "AUR"}}},
      {"email": "b@b", "password": "take-off", "airline": {"id": 802, "director": "Ben", "alliance": {"acronym": "AUR"}}}
    ]})");
    listener.Serve(server.Chat(), [](std::int64_t) {});
    // Counts each event and keeps its text, from which Ask recognises its answer. The callback
    // holds this object's address, so a Connection must stay where it is.
    socket = client.Open({Engine::Format("ws://127.0.0.1:{0}/chat", listener.Port())},
                         [this](const Engine::SocketEvent& event) { ++heard, last = event.text; });
    Realtime::RequestFrame login;
    login.request = 1;
    login.connect = Realtime::Connect{server.Chat().OpenSessionOf(801)};
    Ask(login);
    Realtime::RequestFrame join;
    join.request = 2;
    join.joinChat = Realtime::JoinChat{"951"};
    Ask(join);
  }
  // The client's socket goes before the listener stops, and both before the members are destroyed.
  ~Connection() {
    socket.reset();
    listener.Stop();
  }

  void Ask(const Realtime::RequestFrame& frame) {
    // Doubled braces stand for one, so request 2 waits for a text that begins with {"answer":2.
    const std::string answer = Engine::Format("{{\"answer\":{0}", frame.request);
    socket->Send(Engine::ToJson(frame));
    // Events come only through Poll, so the waiting has to call it. After five seconds it gives up
    // and returns.
    for (const auto end = Clock::now() + std::chrono::seconds(5); !last.starts_with(answer) && Clock::now() < end;) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      client.Poll();
    }
  }

  LocalServer server;
  ChatListener listener;
  Engine::LwsSocketClient client;
  std::unique_ptr<Engine::WebSocket> socket;
  int heard = 0;
  std::string last;
};

// The third frame shows what the second has heard.
void AMessageReachesTheOtherClient(benchmark::State& state) {
  Connection connection;
  Clock::duration longest{};
  for (auto _ : state) {
    const int before = connection.heard;
    connection.server.Obey(std::vector<std::string>{"chat", "say", "Ben", "wall", "Hello"});
    const auto said = Clock::now();
    // Polls without sleeping, since a pause would be added to the time measured. A message that
    // never comes ends the wait after five seconds, far over the limit of 66 ms.
    while (connection.heard == before && Clock::now() < said + std::chrono::seconds(5)) {
      connection.client.Poll();
      std::this_thread::yield();
    }
    longest = std::max(longest, Clock::now() - said);
  }
  if (longest > 2 * Frame) state.SkipWithError("A message takes longer than two frames");
}
BENCHMARK(AMessageReachesTheOtherClient)->Iterations(50)->Unit(benchmark::kMillisecond)->UseRealTime();

// The share of one core that so many seconds of frames take.
template <class F>
double ShareOfFrames(int seconds, F&& frame) {
  // Processor time of the whole process, the server's threads included. Over four seconds, 0.02
  // seconds of work make a share of 0.005, just the limit.
  const std::clock_t start = std::clock();
  for (const auto end = Clock::now() + std::chrono::seconds(seconds); Clock::now() < end;) {
    frame();
    std::this_thread::sleep_for(Frame);
  }
  return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / seconds;
}

// With the server's own share, but without that of frames which do nothing.
void ConnectedAndSilent(benchmark::State& state) {
  constexpr double MostOfACore = 0.005;
  double share = 0;
  for (auto _ : state) {
    // The empty frames are measured first and subtracted, so that the cost of waking up drops out.
    share = -ShareOfFrames(4, [] {});
    // Made between the two measurements: neither contains the login.
    Connection connection;
    share += ShareOfFrames(4, [&] { connection.client.Poll(); });
  }
  state.counters["percent"] = 100 * share;
  if (share > MostOfACore) state.SkipWithError("A silent chat costs more than half a percent of a core");
}
BENCHMARK(ConnectedAndSilent)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();

}  // namespace
