#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Url.h"

namespace Engine {

enum class HttpMethod { Get, Post };

struct HttpHeader {
  std::string name;
  std::string value;
};

// The fields of a POST in their order; a name may come again. With a file it is sent as multipart, else URL-encoded.
struct WebForm {
  struct File {
    std::string field;
    std::string name;
    std::string contentType;
    std::string content;
  };

  WebForm& Add(std::string name, std::string value) {
    fields.emplace_back(std::move(name), std::move(value));
    return *this;
  }
  WebForm& AddFile(File file) {
    files.push_back(std::move(file));
    return *this;
  }

  UrlFields fields;
  std::vector<File> files;
};

// What a POST sends in the place of a form.
struct WebBody {
  std::string contentType;
  std::string content;
};

// What to send. WebCall::Get(url), WebCall::Post(url, form).
struct WebCall {
  static WebCall Get(std::string url) { return {HttpMethod::Get, std::move(url), {}, {}}; }
  static WebCall Post(std::string url, WebForm form = {}) {
    return {HttpMethod::Post, std::move(url), std::move(form), {}};
  }
  static WebCall PostBody(std::string url, WebBody body) {
    return {HttpMethod::Post, std::move(url), {}, {}, std::move(body)};
  }

  HttpMethod method = HttpMethod::Get;
  std::string url;
  WebForm form;
  std::vector<HttpHeader> headers;
  std::optional<WebBody> body;
};

enum class WebResult {
  InProgress,
  Success,
  HttpError,          // the server answered with a status of 400 or above
  ConnectionFailure,  // no answer, or not all of it
  Cancelled,
};

// What became of the call: the body stands for errors of the server too.
struct WebReply {
  WebResult result = WebResult::InProgress;
  int status = 0;
  std::vector<HttpHeader> headers;
  std::string body;
  std::string error;  // why no answer came
};

// A call on its way, to be asked once a frame. It changes only while its client is polled.
class WebRequest {
 public:
  explicit WebRequest(WebCall call) : _call(std::move(call)) {}

  const WebCall& Call() const { return _call; }
  const std::string& Url() const { return _call.url; }

  bool IsDone() const { return _reply.result != WebResult::InProgress; }
  WebResult Result() const { return _reply.result; }
  bool Succeeded() const { return _reply.result == WebResult::Success; }
  int Status() const { return _reply.status; }
  const std::string& Body() const { return _reply.body; }
  const std::string& Error() const { return _reply.error; }
  // Without regard to case; empty when the reply has no such header.
  std::string Header(std::string_view name) const;
  float UploadProgress() const { return _uploaded; }      // 0 to 1
  float DownloadProgress() const { return _downloaded; }  // 0 to 1; 0 until done when the size isn't told

  // Done at once, as Cancelled; the connection ends at the next poll. Nothing happens to a call that is done.
  void Cancel();

  // For clients.
  void SetProgress(float uploaded, float downloaded);
  void Finish(WebReply reply);

 private:
  WebCall _call;
  WebReply _reply;
  float _uploaded = 0;
  float _downloaded = 0;
};

class WebClient {
 public:
  virtual ~WebClient() = default;

  // Only http and https: anything else is a ConnectionFailure. The reply never comes before the next poll.
  virtual std::shared_ptr<WebRequest> Send(WebCall call) = 0;
  // Once a frame. Never waits for the network.
  virtual void Poll() = 0;
  // How many calls are on their way.
  virtual int InProgress() const = 0;
};

// The real one: one pool of connections, certificates checked.
class CurlWebClient : public WebClient {
 public:
  CurlWebClient();
  ~CurlWebClient() override;

  std::shared_ptr<WebRequest> Send(WebCall call) override;
  void Poll() override;
  int InProgress() const override;

 private:
  struct Pool;
  std::unique_ptr<Pool> _pool;
};

}  // namespace Engine
