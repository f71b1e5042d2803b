/*
 * Answers web calls from prepared scripts instead of a network. Send records the call and queues
 * its request, and nothing is answered until Poll, which finishes each request that isn't held
 * with the reply AnswerTo finds. Scripts, holds and the look-ups in the record all match by a part
 * of the URL. Requests keep their order, and whatever an answerer sends while Poll runs waits for
 * the next Poll.
 */
#include "engine/device/ScriptedWebClient.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

// Of several fields with the same name the first counts. A missing one gives the same empty text
// as an empty one.
std::string FirstNamed(const UrlFields& fields, std::string_view name) {
  const auto found = std::find_if(fields.begin(), fields.end(), [&](const auto& field) { return field.first == name; });
  return found == fields.end() ? "" : found->second;
}

std::string PathOf(std::string_view url) {
  url = url.substr(0, url.find_first_of("?#"));
  const std::size_t host = url.find("://");
  const std::size_t path = host == std::string_view::npos ? 0 : url.find('/', host + 3);
  return path == std::string_view::npos ? "/" : std::string(url.substr(path));
}

}  // namespace

std::string ScriptedWebClient::Sent::Field(std::string_view name) const { return FirstNamed(form.fields, name); }
std::string ScriptedWebClient::Sent::Query(std::string_view name) const { return FirstNamed(query, name); }

std::vector<std::string> ScriptedWebClient::Sent::Fields(std::string_view name) const {
  std::vector<std::string> values;
  for (const auto& [field, value] : form.fields) {
    if (field == name) values.push_back(value);
  }
  return values;
}

WebReply ScriptedWebClient::Reply(std::string body, int status) {
  WebReply reply;
  // 399 still counts as success, 400 doesn't.
  reply.result = status >= 400 ? WebResult::HttpError : WebResult::Success;
  reply.status = status;
  reply.body = std::move(body);
  return reply;
}

WebReply ScriptedWebClient::Failure(std::string error) {
  WebReply reply;
  reply.result = WebResult::ConnectionFailure;
  reply.error = std::move(error);
  return reply;
}

void ScriptedWebClient::Answer(std::string pathPart, std::string body, int status) {
  Add(
      std::move(pathPart), [reply = Reply(std::move(body), status)](const Sent&) { return reply; }, false);
}

void ScriptedWebClient::AnswerOnce(std::string pathPart, std::string body, int status) {
  Add(
      std::move(pathPart), [reply = Reply(std::move(body), status)](const Sent&) { return reply; }, true);
}

void ScriptedWebClient::AnswerWith(std::string pathPart, Answerer answerer) {
  Add(std::move(pathPart), std::move(answerer), false);
}

void ScriptedWebClient::Fail(std::string pathPart, WebResult kind) {
  // Every kind other than HttpError becomes a connection failure.
  const WebReply reply = kind == WebResult::HttpError ? Reply("", 500) : Failure();
  Add(
      std::move(pathPart), [reply](const Sent&) { return reply; }, false);
}

void ScriptedWebClient::FailOnce(std::string pathPart, WebResult kind) {
  Fail(std::move(pathPart), kind);
  // Relies on Fail having just added its script at the end.
  _scripts.back().once = true;
}

void ScriptedWebClient::Add(std::string pathPart, Answerer answerer, bool once) {
  _scripts.push_back({std::move(pathPart), std::move(answerer), once});
}

void ScriptedWebClient::Hold(std::string pathPart) { _held.push_back(std::move(pathPart)); }
// The requests that were held are answered by the next Poll, not here.
void ScriptedWebClient::Release() { _held.clear(); }

int ScriptedWebClient::Count(std::string_view pathPart) const {
  return static_cast<int>(
      std::count_if(_sent.begin(), _sent.end(), [&](const Sent& call) { return Contains(call.url, pathPart); }));
}

const ScriptedWebClient::Sent& ScriptedWebClient::Last(std::string_view pathPart) const {
  // Searches from the back, for the latest call that fits.
  const auto last =
      std::find_if(_sent.rbegin(), _sent.rend(), [&](const Sent& call) { return Contains(call.url, pathPart); });
  if (last == _sent.rend()) throw std::out_of_range(Format("Nothing was sent to {0}", pathPart));
  return *last;
}

std::shared_ptr<WebRequest> ScriptedWebClient::Send(WebCall call) {
  // Recorded before the call is moved into its request. The waiting entry refers to this record by
  // index, which stays right as more are added.
  _sent.push_back({call.method, call.url, PathOf(call.url), QueryOf(call.url), call.form, call.headers});
  auto request = std::make_shared<WebRequest>(std::move(call));
  _waiting.push_back({request, _sent.size() - 1});
  return request;
}

void ScriptedWebClient::Poll() {
  std::vector<Waiting> waiting;
  // The queue is emptied first, so that answerers can send while this loop runs.
  waiting.swap(_waiting);
  std::vector<Waiting> held;
  for (Waiting& one : waiting) {
    // A request that is already done gets no answer and leaves the queue.
    if (one.request->IsDone()) continue;
    if (IsHeld(one.request->Url())) {
      held.push_back(std::move(one));
    } else {
      // The answerer gets its own copy of the record, as _sent grows if it sends something.
      one.request->Finish(AnswerTo(Sent(_sent[one.sent])));
    }
  }
  // Held requests go in front of those sent meanwhile. If A is held and the answer to B sends C,
  // the queue is then A, C.
  _waiting.insert(_waiting.begin(), held.begin(), held.end());
}

int ScriptedWebClient::InProgress() const {
  return static_cast<int>(
      std::count_if(_waiting.begin(), _waiting.end(), [](const Waiting& one) { return !one.request->IsDone(); }));
}

bool ScriptedWebClient::IsHeld(const std::string& url) const {
  return std::any_of(_held.begin(), _held.end(), [&](const std::string& part) { return Contains(url, part); });
}

// One-time scripts go first, the oldest before the others, so several for one address play in the
// order they were added. Among the lasting ones the newest wins: after Answer("a") and
// Answer("a/b"), a call to "/a/b" gets the second, and would get the first if that had been added
// last.
WebReply ScriptedWebClient::AnswerTo(const Sent& call) {
  const auto fits = [&](const Script& script) { return Contains(call.url, script.pathPart); };
  const auto once =
      std::find_if(_scripts.begin(), _scripts.end(), [&](const Script& script) { return script.once && fits(script); });
  if (once != _scripts.end()) {
    // Taken out and erased before it runs, so the script is used up even if the answerer sends or
    // adds scripts itself.
    const Answerer answerer = std::move(once->answerer);
    _scripts.erase(once);
    return answerer(call);
  }
  auto answer = std::find_if(_scripts.rbegin(), _scripts.rend(),
                             [&](const Script& script) { return !script.pathPart.empty() && fits(script); });
  // Scripts with an empty path part are the fallback, whenever they were added.
  if (answer == _scripts.rend()) answer = std::find_if(_scripts.rbegin(), _scripts.rend(), fits);
  // Called through a copy, because the answerer may add scripts while it runs.
  if (answer != _scripts.rend()) return Answerer(answer->answerer)(call);
  LogError(Format("No answer was given for {0}", call.url));
  return Reply("", 404);
}

}  // namespace Engine
