#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/device/WebRequest.h"

namespace Engine {

// Answers in the process, so that a test chooses what comes back and on which frame. A call is answered at the first
// poll after it was sent, unless it is held. Answers for once come first, in their order; of the others for one address
// the latest given holds. A call without any is answered 404, and an error logged.
class ScriptedWebClient : public WebClient {
 public:
  // A call as the server would have read it.
  struct Sent {
    HttpMethod method = HttpMethod::Get;
    std::string url;
    std::string path;
    UrlFields query;
    WebForm form;
    std::vector<HttpHeader> headers;

    // The first value of that name; empty when there is none.
    std::string Field(std::string_view name) const;
    std::string Query(std::string_view name) const;
    std::vector<std::string> Fields(std::string_view name) const;
  };
  using Answerer = std::function<WebReply(const Sent&)>;

  static WebReply Reply(std::string body, int status = 200);
  static WebReply Failure(std::string error = "The network is unreachable");

  // `pathPart` is any part of the address. An empty one answers whatever has no other answer.
  void Answer(std::string pathPart, std::string body, int status = 200);
  void AnswerOnce(std::string pathPart, std::string body, int status = 200);
  void AnswerWith(std::string pathPart, Answerer answerer);
  // ConnectionFailure or HttpError (a status of 500).
  void Fail(std::string pathPart, WebResult kind = WebResult::ConnectionFailure);
  void FailOnce(std::string pathPart, WebResult kind = WebResult::ConnectionFailure);

  // Calls whose address has this part wait, also those already on their way, until Release.
  void Hold(std::string pathPart = "");
  void Release();

  int Count(std::string_view pathPart) const;
  // The latest such call; throws std::out_of_range when there was none.
  const Sent& Last(std::string_view pathPart) const;
  const std::vector<Sent>& All() const { return _sent; }

  std::shared_ptr<WebRequest> Send(WebCall call) override;
  void Poll() override;
  int InProgress() const override;

 private:
  struct Script {
    std::string pathPart;
    Answerer answerer;
    bool once;
  };
  struct Waiting {
    std::shared_ptr<WebRequest> request;
    std::size_t sent;
  };

  void Add(std::string pathPart, Answerer answerer, bool once);
  bool IsHeld(const std::string& url) const;
  WebReply AnswerTo(const Sent& call);

  std::vector<Script> _scripts;
  std::vector<std::string> _held;
  std::vector<Sent> _sent;
  std::vector<Waiting> _waiting;
};

}  // namespace Engine
