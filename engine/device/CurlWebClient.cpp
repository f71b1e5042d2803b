/*
 * Sends web calls through one libcurl multi handle without blocking the frame. Send wraps the
 * request in a Transfer, which sets up an easy handle and joins the pool; each Poll then moves the
 * transfers on, reports progress, hands finished replies to their requests and drops what is done.
 * The library calls back into the Transfer with header lines and pieces of the body while
 * curl_multi_perform runs. Nothing here is locked, so Send and Poll must not run at the same time
 * on different threads.
 */
#include <curl/curl.h>

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "engine/device/WebRequest.h"

namespace Engine {
namespace {

// The library gives -1 for a length it doesn't know, which counts as 0 here. 50 of 200 bytes give
// 0.25.
float Part(curl_off_t done, curl_off_t whole) {
  return whole > 0 ? static_cast<float>(std::min(static_cast<double>(done) / static_cast<double>(whole), 1.0)) : 0;
}

// One call in the hands of libcurl.
class Transfer {
 public:
  // The library keeps pointers to this object and to its error buffer, so a Transfer must stay at
  // one address; that is why the pool holds it by unique_ptr.
  Transfer(CURLM* pool, std::shared_ptr<WebRequest> request)
      : _pool(pool), _easy(curl_easy_init()), _request(std::move(request)) {
    SetAddress();
    SetHeaders();
    // A ready body wins over the form, which is sent only with a POST.
    if (const WebCall& call = _request->Call(); call.body) {
      SetContent(call.body->content);
    } else if (call.method == HttpMethod::Post) {
      SetForm(call.form);
    }
    if (_request->Call().method == HttpMethod::Post) {
      curl_easy_setopt(_easy, CURLOPT_PREREQFUNCTION, MaySend);
      curl_easy_setopt(_easy, CURLOPT_PREREQDATA, this);
    }
    curl_easy_setopt(_easy, CURLOPT_ERRORBUFFER, _error);
    curl_easy_setopt(_easy, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(_easy, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(_easy, CURLOPT_HEADERFUNCTION, TakeHeader);
    curl_easy_setopt(_easy, CURLOPT_HEADERDATA, this);
    curl_multi_add_handle(_pool, _easy);
  }
  ~Transfer() {
    // The handle has to leave the pool before it is cleaned up. The parts and the header list come
    // last because the handle refers to them until then.
    curl_multi_remove_handle(_pool, _easy);
    curl_easy_cleanup(_easy);
    curl_mime_free(_parts);
    curl_slist_free_all(_headers);
  }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  CURL* Handle() const { return _easy; }
  const WebRequest& Request() const { return *_request; }

  void ReportProgress() {
    curl_off_t sent = 0, toSend = 0, received = 0, toReceive = 0;
    curl_easy_getinfo(_easy, CURLINFO_SIZE_UPLOAD_T, &sent);
    curl_easy_getinfo(_easy, CURLINFO_CONTENT_LENGTH_UPLOAD_T, &toSend);
    curl_easy_getinfo(_easy, CURLINFO_SIZE_DOWNLOAD_T, &received);
    curl_easy_getinfo(_easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &toReceive);
    _request->SetProgress(Part(sent, toSend), Part(received, toReceive));
  }

  void Finish(CURLcode code) {
    // For the library a 404 is a successful transfer too; only the status tells it apart here.
    if (code == CURLE_OK) {
      long status = 0;
      curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
      _reply.status = static_cast<int>(status);
      _reply.result = status >= 400 ? WebResult::HttpError : WebResult::Success;
    } else {
      // Drops the headers and any part of the body that came before the failure, so a broken
      // answer can't be taken for a whole one.
      _reply = {};
      _reply.result = WebResult::ConnectionFailure;
      _reply.error = _error[0] ? _error : curl_easy_strerror(code);
      // MaySend is the callback that aborts a transfer in this way, and the library's own text
      // wouldn't tell why.
      if (code == CURLE_ABORTED_BY_CALLBACK) _reply.error = "The connection ended without an answer";
    }
    _request->Finish(std::move(_reply));
  }

 private:
  void SetAddress() {
    const std::string& url = _request->Url();
    curl_easy_setopt(_easy, CURLOPT_URL, url.c_str());
    // Keeps the library from its other protocols, such as file and ftp.
    curl_easy_setopt(_easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(_easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(_easy, CURLOPT_MAXREDIRS, 10L);
    // What was sent in secret isn't sent on in the open.
    const bool secret = ToLower(url.substr(0, 8)) == "https://";
    curl_easy_setopt(_easy, CURLOPT_REDIR_PROTOCOLS_STR, secret ? "https" : "http,https");
    curl_easy_setopt(_easy, CURLOPT_ACCEPT_ENCODING, "");
    // Signals concern the whole process and don't go together with several threads.
    curl_easy_setopt(_easy, CURLOPT_NOSIGNAL, 1L);
    // Certificates are looked up in their folder, one by one: the file with all of them takes long to read.
    if (curl_version_info(CURLVERSION_NOW)->capath) curl_easy_setopt(_easy, CURLOPT_CAINFO, nullptr);
    // A cancelled call would hold up the frame until its name is resolved.
    curl_easy_setopt(_easy, CURLOPT_QUICK_EXIT, 1L);
  }

  void SetHeaders() {
    for (const HttpHeader& header : _request->Call().headers) {
      // The library copies the line, so the temporary text may go. The list itself isn't copied by
      // the handle and has to live as long as it does.
      _headers = curl_slist_append(_headers, (header.name + ": " + header.value).c_str());
    }
    if (const auto& body = _request->Call().body) {
      _headers = curl_slist_append(_headers, ("Content-Type: " + body->contentType).c_str());
    }
    // Large forms would wait a second for servers that never say "continue".
    _headers = curl_slist_append(_headers, "Expect:");
    curl_easy_setopt(_easy, CURLOPT_HTTPHEADER, _headers);
  }

  void SetContent(const std::string& content) {
    // The size must be set before the content is copied. Otherwise the library would measure up to
    // the first zero byte and cut binary content there.
    curl_easy_setopt(_easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(content.size()));
    curl_easy_setopt(_easy, CURLOPT_COPYPOSTFIELDS, content.c_str());
  }

  void SetForm(const WebForm& form) {
    // Without files the fields go as "a=1&b=2" in the body; with files everything becomes a
    // multipart form, where each field is a part of its own.
    if (form.files.empty()) return SetContent(WriteUrlFields(form.fields));
    _parts = curl_mime_init(_easy);
    for (const auto& [name, value] : form.fields) AddPart(name, value);
    for (const WebForm::File& file : form.files) {
      curl_mimepart* part = AddPart(file.field, file.content);
      curl_mime_filename(part, file.name.c_str());
      curl_mime_type(part, file.contentType.c_str());
    }
    curl_easy_setopt(_easy, CURLOPT_MIMEPOST, _parts);
  }

  curl_mimepart* AddPart(const std::string& name, const std::string& content) {
    curl_mimepart* part = curl_mime_addpart(_parts);
    curl_mime_name(part, name.c_str());
    // Copied with its size, so files may contain zero bytes.
    curl_mime_data(part, content.data(), content.size());
    return part;
  }

  // When a used connection ends without an answer, the library would send the call again. But the server may have done
  // what it asks for.
  static int MaySend(void* transfer, char*, char*, int, int) {
    // The library calls this before each time it sends. The first time the flag is false, so the
    // call goes out and the flag becomes true. A header line sets it back, so a redirect that
    // follows an answer may be sent; a second sending with no header in between finds it true and
    // is aborted.
    const bool isUnanswered = std::exchange(static_cast<Transfer*>(transfer)->_isUnanswered, true);
    return isUnanswered ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
  }

  static std::size_t TakeBody(char* bytes, std::size_t size, std::size_t count, void* transfer) {
    constexpr std::size_t LongestBody = 64 << 20;  // one without end would fill the memory
    std::string& body = static_cast<Transfer*>(transfer)->_reply.body;
    // The library ends the transfer with an error, which Finish reports as a connection failure. A
    // body of exactly 67108864 bytes still passes.
    if (body.size() + size * count > LongestBody) return CURL_WRITEFUNC_ERROR;
    body.append(bytes, size * count);
    return size * count;
  }

  static std::size_t TakeHeader(char* bytes, std::size_t size, std::size_t count, void* transfer) {
    static_cast<Transfer*>(transfer)->_isUnanswered = false;
    auto& headers = static_cast<Transfer*>(transfer)->_reply.headers;
    const std::string_view line(bytes, size * count);
    const std::size_t colon = line.find(':');
    // A status line opens the headers of each answer, so after a redirect only those of the last
    // answer remain.
    if (StartsWith(line, "HTTP/")) {
      headers.clear();  // of the address that led here
    } else if (colon != std::string_view::npos) {
      headers.push_back({std::string(line.substr(0, colon)), Trim(line.substr(colon + 1))});
    }
    // Any other count would make the library abort the transfer.
    return line.size();
  }

  CURLM* _pool;
  CURL* _easy;
  std::shared_ptr<WebRequest> _request;
  curl_slist* _headers = nullptr;
  curl_mime* _parts = nullptr;
  WebReply _reply;
  bool _isUnanswered = false;
  char _error[CURL_ERROR_SIZE] = "";
};

}  // namespace

struct CurlWebClient::Pool {
  Pool() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }
  ~Pool() {
    // Each Transfer takes its handle out of the pool when destroyed, so all of them must go while
    // the pool still exists. Left to the member's own destruction, that would come too late.
    transfers.clear();
    curl_multi_cleanup(multi);
    curl_global_cleanup();
  }

  CURLM* multi;
  std::vector<std::unique_ptr<Transfer>> transfers;
};

CurlWebClient::CurlWebClient() : _pool(std::make_unique<Pool>()) {}
CurlWebClient::~CurlWebClient() = default;

std::shared_ptr<WebRequest> CurlWebClient::Send(WebCall call) {
  auto request = std::make_shared<WebRequest>(std::move(call));
  _pool->transfers.push_back(std::make_unique<Transfer>(_pool->multi, request));
  int running = 0;
  // Should a transfer end already here, its message waits in the pool until the next Poll.
  curl_multi_perform(_pool->multi, &running);  // on an open connection it leaves in this frame
  return request;
}

void CurlWebClient::Poll() {
  auto& transfers = _pool->transfers;
  const auto forgetDone = [&] {
    std::erase_if(transfers, [](const auto& transfer) { return transfer->Request().IsDone(); });
  };
  // Destroying the transfer of a request that is done also ends its traffic, so this comes before
  // the pool is moved on.
  forgetDone();  // the cancelled ones
  if (transfers.empty()) return;

  int running = 0;
  curl_multi_perform(_pool->multi, &running);
  for (const auto& transfer : transfers) transfer->ReportProgress();
  int left = 0;
  while (const CURLMsg* message = curl_multi_info_read(_pool->multi, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    const auto done = std::find_if(transfers.begin(), transfers.end(),
                                   [&](const auto& transfer) { return transfer->Handle() == message->easy_handle; });
    if (done != transfers.end()) (*done)->Finish(message->data.result);
  }
  // Not inside the loop above: taking a handle out of the pool also makes its message invalid.
  forgetDone();
}

int CurlWebClient::InProgress() const {
  // Requests that are done can stay in the list until the next Poll, so its size alone would count
  // too many.
  return static_cast<int>(std::count_if(_pool->transfers.begin(), _pool->transfers.end(),
                                        [](const auto& transfer) { return !transfer->Request().IsDone(); }));
}

}  // namespace Engine
