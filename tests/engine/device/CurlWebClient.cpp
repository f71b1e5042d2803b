/*
 * Runs the web client against a server on this machine and checks what goes out, what comes back
 * and how failures are told apart. Send starts a call, and repeated calls of Poll carry it on
 * until the request is done. Each server's handler decides by its return value: a text is sent as
 * it stands, an empty one ends the connection without an answer, and nullopt stays silent.
 * Captured variables are declared before the server so that they outlive its handler.
 */
#include <gtest/gtest.h>

#include <chrono>

#include "engine/base/Text.h"
#include "engine/device/WebRequest.h"
#include "tests/engine/device/LoopbackServer.h"

using namespace Engine;
using namespace std::chrono_literals;

struct CurlWebClientTest : testing::Test {
  // Frames until the call is done, none of which may wait for the network. On a busy machine they are slow.
  const WebRequest& Finish(const std::shared_ptr<WebRequest>& request) {
    const auto start = std::chrono::steady_clock::now();
    // The limit keeps a stuck call from hanging the run. The request is then returned unfinished,
    // and the caller's check fails.
    while (!request->IsDone() && std::chrono::steady_clock::now() - start < 5min) {
      client.Poll();
      std::this_thread::sleep_for(1ms);
    }
    // The reference stays valid while the caller holds the pointer; a temporary from Send lives
    // until the end of the full expression.
    return *request;
  }

  std::string received;
  CurlWebClient client;
};

TEST_F(CurlWebClientTest, PostsFormsInOrder) {
  LoopbackServer server([&](const std::string& request) {
    received = request;
    return LoopbackServer::Reply("{\"status\":1}", "200 OK", "X-Server:  one \r\n");
  });
  WebCall call =
      WebCall::Post(server.Url("/hub/buy?a=1"), WebForm().Add("id[]", "1").Add("id[]", "2").Add("n", "a b&c"));
  call.headers.push_back({"X-Client", "game"});
  const auto request = client.Send(call);
  // The call counts as soon as it's sent, before the first Poll.
  EXPECT_EQ(client.InProgress(), 1);

  EXPECT_TRUE(Finish(request).Succeeded());
  EXPECT_EQ(client.InProgress(), 0);
  EXPECT_EQ(request->Body(), "{\"status\":1}");
  // Names are matched without regard to case, and the spaces around the value are removed.
  EXPECT_EQ(request->Header("x-server"), "one");
  EXPECT_EQ(request->DownloadProgress(), 1);
  EXPECT_TRUE(StartsWith(received, "POST /hub/buy?a=1 HTTP/1.1\r\n")) << received;
  EXPECT_TRUE(Contains(received, "X-Client: game\r\n"));
  // The repeated field keeps both values in order, with brackets and & escaped.
  EXPECT_TRUE(EndsWith(received, "\r\n\r\nid%5B%5D=1&id%5B%5D=2&n=a+b%26c")) << received;
}

TEST_F(CurlWebClientTest, PostsABodyWithItsType) {
  LoopbackServer server([&](const std::string& request) {
    received = request;
    return LoopbackServer::Reply("");
  });
  EXPECT_TRUE(Finish(client.Send(WebCall::PostBody(server.Url("/"), {"application/json", "{\"a b\":1}"}))).Succeeded());
  EXPECT_TRUE(Contains(received, "Content-Type: application/json\r\n"));
  EXPECT_TRUE(EndsWith(received, "\r\n\r\n{\"a b\":1}")) << received;
}

TEST_F(CurlWebClientTest, UploadsFilesAsParts) {
  LoopbackServer server([&](const std::string& request) {
    received = request;
    return LoopbackServer::Reply("");
  });
  // Three million bytes that aren't valid UTF-8 have to arrive unchanged.
  const std::string picture(3'000'000, '\xFF');
  WebForm form = WebForm().Add("action", "upload").AddFile({"file", "support.jpg", "image/jpg", picture});
  EXPECT_TRUE(Finish(client.Send(WebCall::Post(server.Url("/"), form))).Succeeded());
  EXPECT_TRUE(Contains(received, "name=\"action\"\r\n\r\nupload\r\n"));
  EXPECT_TRUE(
      Contains(received, "name=\"file\"; filename=\"support.jpg\"\r\nContent-Type: image/jpg\r\n\r\n" + picture));
}

TEST_F(CurlWebClientTest, TellsFailuresApart) {
  std::string gone;
  {
    LoopbackServer server([](const std::string& request) -> std::optional<std::string> {
      if (Contains(request, "/hang-up")) return "";
      // Promises 100 bytes but sends 4.
      if (Contains(request, "/cut")) return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
      if (Contains(request, "/moved"))
        return LoopbackServer::Reply("", "302 Found", "Location: file:///etc/passwd\r\n");
      return LoopbackServer::Reply("{\"errorCode\":12}", "500 Broken");
    });
    // Noted while the server runs and called after the block has ended it, when nobody answers
    // there.
    gone = server.Url("/gone");

    const auto error = client.Send(WebCall::Get(server.Url("/error")));
    // A complete answer with status 500 is an HttpError and keeps its status and body, unlike a
    // connection that fails.
    EXPECT_EQ(Finish(error).Result(), WebResult::HttpError);
    EXPECT_EQ(error->Status(), 500);
    EXPECT_EQ(error->Body(), "{\"errorCode\":12}");
    for (const char* path : {"/hang-up", "/cut", "/moved"}) {
      const auto failure = client.Send(WebCall::Get(server.Url(path)));
      EXPECT_EQ(Finish(failure).Result(), WebResult::ConnectionFailure) << path;
      EXPECT_FALSE(failure->Error().empty());
      // Stays 0 even for /cut, whose status line said 200, so a broken reply can't pass for a good
      // one.
      EXPECT_EQ(failure->Status(), 0);
    }
  }
  for (const std::string& url : {gone, std::string("file:///etc/passwd"), std::string(), std::string("http://")}) {
    const auto failure = client.Send(WebCall::Get(url));
    // Even an address that can't be used fails during Poll and not inside Send, so callers can
    // rely on one path for results.
    EXPECT_FALSE(failure->IsDone());
    EXPECT_EQ(Finish(failure).Result(), WebResult::ConnectionFailure) << url;
  }
}

TEST_F(CurlWebClientTest, TakesAReplyWithoutEndForABrokenOne) {
  // 65 << 20 is 68,157,440 bytes without a Content-Length, so the headers give no reason to refuse
  // them and the client has to judge by what arrives.
  const std::string endless = "HTTP/1.1 200 OK\r\n\r\n" + std::string(65 << 20, 'x');
  LoopbackServer server([&](const std::string&) { return endless; });
  EXPECT_EQ(Finish(client.Send(WebCall::Get(server.Url("/")))).Result(), WebResult::ConnectionFailure);
}

TEST_F(CurlWebClientTest, TakesAReplyForABrokenOneWhenItsServerEnds) {
  // Atomic because the handler sets it while the test's loop reads it.
  std::atomic<bool> isAsked = false;
  // Held in an optional so that the test can end the server in the middle of the reply.
  std::optional<LoopbackServer> server([&](const std::string&) {
    isAsked = true;
    return LoopbackServer::Reply(std::string(30 << 20, 'x'));  // more than the connection holds
  });
  const auto request = client.Send(WebCall::Get(server->Url("/")));
  while (!isAsked && !request->IsDone()) client.Poll();
  server.reset();
  EXPECT_EQ(Finish(request).Result(), WebResult::ConnectionFailure);
}

TEST_F(CurlWebClientTest, SendsAnOrderOnceThoughAUsedConnectionEndsWithoutAnAnswer) {
  std::atomic<int> orders = 0;
  LoopbackServer server([&](const std::string& request) -> std::optional<std::string> {
    // Keeps the connection open so that the POST can reuse it. HTTP clients may repeat a request
    // when a reused connection dies unanswered, and here that would place the order twice.
    if (StartsWith(request, "GET")) return "HTTP/1.1 200 OK\r\nContent-Length: 0\r\nConnection: keep-alive\r\n\r\n";
    if (StartsWith(request, "POST")) ++orders;
    return "";
  });
  EXPECT_TRUE(Finish(client.Send(WebCall::Get(server.Url("/")))).Succeeded());
  const auto order = client.Send(WebCall::Post(server.Url("/hub/buy")));
  EXPECT_EQ(Finish(order).Result(), WebResult::ConnectionFailure);
  // The failure is reported to the caller instead, who alone can tell whether to order again.
  EXPECT_EQ(orders.load(), 1);
}

TEST_F(CurlWebClientTest, NeverWaitsForASilentServer) {
  LoopbackServer server([](const std::string&) { return std::nullopt; });
  const auto request = client.Send(WebCall::Get(server.Url("/")));
  const auto start = std::chrono::steady_clock::now();
  for (int frame = 0; frame < 20; ++frame) {
    client.Poll();
    std::this_thread::sleep_for(1ms);
  }
  EXPECT_FALSE(request->IsDone());
  // The result changes at once, while the client lets go of the call at its next Poll.
  request->Cancel();
  EXPECT_EQ(request->Result(), WebResult::Cancelled);
  client.Poll();
  EXPECT_EQ(client.InProgress(), 0);
  // Twenty polls with pauses of 1 ms stay far below a second unless one of them waits for the
  // network.
  EXPECT_LT(std::chrono::steady_clock::now() - start, 1s);
}
