/*
 * Runs a SocketServer on a free port in a thread of its own and calls it over HTTP with the curl
 * client. Tests post words to /_control through Order to make a path fail, hang or answer slowly,
 * then look at what Send brings back. The chat listener is tested on its own, without the fixture.
 */
#include "localserver/SocketServer.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/device/WebRequest.h"
#include "localserver/chat/ChatListener.h"

using Engine::WebCall;
using Engine::WebForm;
using Engine::WebResult;

namespace {

// Behind a real port, asked by the client that the game uses.
class Served : public testing::Test {
 protected:
  // Stop lets Run return, without which join would wait forever. The thread must be joined before
  // its destructor, which would otherwise end the program.
  ~Served() override {
    _client.reset();  // with its connections, for which the server would wait
    _server.Stop();
    _thread.join();
  }

  // The request moves on only while Poll is called here. When the time is up it is returned
  // unfinished, with the result InProgress, which is how tests recognise a held answer.
  std::shared_ptr<Engine::WebRequest> Send(WebCall call, double seconds = 10) {
    call.url = "http://" + _server.Address() + call.url;
    const auto request = _client->Send(std::move(call));
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!request->IsDone() && std::chrono::steady_clock::now() < end) {
      _client->Poll();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return request;
  }
  int Order(const std::vector<std::string>& words) {
    WebForm form;
    for (const std::string& word : words) form.Add("word", word);
    return Send(WebCall::Post("/_control", form))->Status();
  }

  // The order of these members matters: the server needs the folder, and the thread calls Run on
  // the server as soon as it is made.
  Engine::TemporaryFolder _pictures;
  SocketServer _server{{.pictures = _pictures.Path()}, SocketServer::AnyFreePort, true};
  std::thread _thread{[this] { _server.Run(); }};
  std::unique_ptr<Engine::WebClient> _client = std::make_unique<Engine::CurlWebClient>();
};

TEST_F(Served, AnswersCallsAndPictures) {
  std::filesystem::create_directory(_pictures / "flags");
  Engine::WriteFile(_pictures / "flags/FR.png", "a picture");
  EXPECT_EQ(Send(WebCall::Get("/ping"))->Status(), 200);
  const auto picture = Send(WebCall::Get("/pro/images/flags/FR.png"));
  EXPECT_EQ(picture->Body(), "a picture");
  EXPECT_EQ(picture->Header("Content-Type"), "image/png");
  EXPECT_EQ(Send(WebCall::Get("/images/../server.json"))->Status(), 404);
  EXPECT_EQ(Send(WebCall::Post("/nowhere", WebForm().Add("much", std::string(100'000, 'x'))))->Status(), 404);
}

TEST_F(Served, KeepsTheTimeOfARoadAndLeavesTheWaitingToIt) {
  // The header holds milliseconds since 1970: 1709820309500 is 14:05:09 UTC on 7 March 2024. With
  // it the server answers at once and names the seconds to hold in X-Road-Hold, so 3 seconds
  // suffice even for a hold of 5 or 86400. Without it the server holds the answer itself.
  const auto ping = [&](const char* time = "1709820309500") {
    WebCall call = WebCall::Get("/ping");
    call.headers.push_back({"X-Road-Time", time});
    return Send(call, 3);
  };
  Order({"fail", "/ping", "with", "slow"});
  const auto slow = ping();
  EXPECT_NE(slow->Body().find("2024-03-07 14:05:09"), std::string::npos);
  EXPECT_EQ(slow->Header("X-Road-Hold"), "5");
  EXPECT_EQ(Send(WebCall::Get("/ping"), 0.2)->Result(), WebResult::InProgress);
  Order({"fail", "/ping", "with", "hang"});
  EXPECT_EQ(ping()->Header("X-Road-Hold"), "86400");
  Order({"mend"});
  // This is 10,800,000 ms less, thus 11:05:09, yet the answer must keep to the later time already
  // reached.
  const auto overtaken = ping("1709809509500");  // sent before a jump of three hours
  EXPECT_NE(overtaken->Body().find("2024-03-07 14:05:09"), std::string::npos) << overtaken->Body();
  EXPECT_NE(ping()->Body().find("2024-03-07 14:05:09"), std::string::npos);
}

// With IPv6 it once listened on all addresses of the machine.
TEST(ChatListener, IsReachedAtOneAddressOnly) {
  const ChatListener listener;
  // Without IPv6 on the machine this is -1, on which connect fails as well.
  const int caller = ::socket(AF_INET6, SOCK_STREAM, 0);
  sockaddr_in6 address{};
  address.sin6_family = AF_INET6;
  address.sin6_addr = in6addr_loopback;
  address.sin6_port = htons(static_cast<std::uint16_t>(listener.Port()));
  EXPECT_NE(::connect(caller, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  ::close(caller);
}

TEST_F(Served, ObeysRoads) {
  EXPECT_EQ(Order({"fail", "/ping", "with", "drop", "times", "1"}), 200);
  EXPECT_EQ(Send(WebCall::Get("/ping"))->Result(), WebResult::ConnectionFailure);
  EXPECT_EQ(Order({"fail", "/ping", "with", "hang"}), 200);
  EXPECT_EQ(Send(WebCall::Get("/ping"), 0.2)->Result(), WebResult::InProgress);
  // Zero times replaces the hang before it with no failure at all, so the next ping succeeds.
  EXPECT_EQ(Order({"fail", "/ping", "with", "500", "times", "0"}), 200);
  EXPECT_EQ(Send(WebCall::Get("/ping"))->Status(), 200);
  EXPECT_EQ(Order({"fail", "/ping", "with", "thunder"}), 400);
  EXPECT_EQ(Order({"state", "../../../README.md"}), 400);
}

}  // namespace
