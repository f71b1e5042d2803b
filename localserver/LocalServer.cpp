#include "localserver/LocalServer.h"

#include <algorithm>
#include <array>
#include <span>

#include "engine/base/Log.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "localserver/Calls.h"

namespace {

using Engine::HttpMethod;
using Engine::ScriptedWebClient;
using Local::Refusal;
using Local::Visit;

struct Entry {
  HttpMethod method;
  std::string_view path;  // "*" stands for one word, "**" at the end for any rest
  Local::Call answer;
};

constexpr Entry outsideTheGames[] = {
    {HttpMethod::Get, "/ping", &Local::Ping},
    {HttpMethod::Post, "/oauth/v2/token", &Local::GiveToken},
    {HttpMethod::Get, "/oauth/v2/token", &Local::GiveToken},
    {HttpMethod::Post, "/register", &Local::Register},
    {HttpMethod::Get, "/server/list", &Local::ListServers},
    {HttpMethod::Post, "/regenPassword", &Local::SendNewPassword},
};

// Below "/pro/api/42": the game's address and the airline.
constexpr Entry insideAGame[] = {
    {HttpMethod::Post, "/account/deleteTokens", &Local::DeleteTokens},
    {HttpMethod::Post, "/account/update/locale", &Local::UpdateLocale},
    {HttpMethod::Post, "/device/update/**", &Local::UpdateDevice},
    {HttpMethod::Get, "/airline/**", &Local::ShowAirline},
    {HttpMethod::Get, "/duv/world", &Local::ListAirports},
    {HttpMethod::Get, "/duv/model", &Local::ListModels},
    {HttpMethod::Get, "/duv/aircraft/skin", &Local::ListLiveries},
    {HttpMethod::Get, "/duv/hub", &Local::ListHubs},
    {HttpMethod::Get, "/duv/route", &Local::ListRoutes},
    {HttpMethod::Get, "/event", &Local::ListEvents},
    {HttpMethod::Get, "/loading/1", &Local::Load1},
    {HttpMethod::Get, "/loading/2", &Local::Load2},
    {HttpMethod::Get, "/hubtobuy/*", &Local::OfferHubs},
    {HttpMethod::Post, "/hub/buy", &Local::BuyHub},
    {HttpMethod::Post, "/hub/favorite/*", &Local::MarkFavorite},
    {HttpMethod::Post, "/hub/unfavorite/*", &Local::UnmarkFavorite},
    {HttpMethod::Post, "/audit/external/new/*", &Local::AuditHub},
    {HttpMethod::Post, "/audit/external/new/*/*", &Local::AuditRoute},
};

bool Matches(std::string_view pattern, std::string_view path, std::vector<std::string>& words) {
  const std::vector<std::string> expected = Split(pattern, "/");
  const std::vector<std::string> given = Split(path, "/");
  words.clear();
  for (std::size_t i = 0; i < expected.size(); ++i) {
    if (expected[i] == "**") return true;
    if (i == given.size()) return false;
    if (expected[i] == "*") {
      words.push_back(Engine::UnescapeUrlPart(given[i]));
    } else if (expected[i] != given[i]) {
      return false;
    }
  }
  return expected.size() == given.size();
}

std::string AnswerFrom(std::span<const Entry> entries, std::string_view path, Visit& visit) {
  for (const Entry& entry : entries) {
    if (entry.method == visit.request.method && Matches(entry.path, path, visit.words)) return entry.answer(visit);
  }
  Engine::LogWarning(Engine::Format("The local server doesn't know {0}", path));
  throw Refusal(Local::Refused, "The local server doesn't know this call", 404);
}

bool IsBelow(std::string_view path, std::string_view above) {
  if (!path.starts_with(above)) return false;
  return above.ends_with('/') || path.size() == above.size() || path[above.size()] == '/';
}

// A call's path as its own table has it, whatever game and airline stand before it.
struct Address {
  const Local::GameMode* mode = nullptr;
  int airline = 0;
  std::string path;
};

Address Read(const std::string& path) {
  const std::vector<std::string> words = Split(path, "/");  // "", "pro", "api", "42", "hub", "buy"
  const auto word = [&](std::size_t i) { return i < words.size() ? words[i] : ""; };
  for (const Local::GameMode& mode : Local::GameModes()) {
    if (mode.root != "/" + word(1)) continue;
    const bool isCall = word(2) == "api";
    const auto airline = isCall ? Engine::ParseInt32(word(3)) : std::nullopt;
    const std::size_t taken = std::min<std::size_t>(words.size(), airline ? 4 : isCall ? 3 : 2);
    const std::vector<std::string> rest(words.begin() + static_cast<std::ptrdiff_t>(taken), words.end());
    return {airline ? &mode : nullptr, airline.value_or(0), "/" + Join(rest, "/")};
  }
  return {.path = path};
}

}  // namespace

LocalServer::LocalServer(LocalServerOptions options) : _options(std::move(options)) {
  const auto stored = _options.file.empty() ? std::nullopt : Engine::ReadFile(_options.file);
  try {
    _state = Local::State::Read(stored.value_or("{}"), Now());
  } catch (const Engine::JsonError& error) {
    Engine::LogError(Engine::Format("The server starts anew: {0}: {1}", _options.file.string(), error.what()));
    std::filesystem::rename(_options.file, _options.file.string() + ".broken");
    _state = Local::State::Read("{}", Now());
  }
  Store();
}

void LocalServer::SetState(std::string_view json) {
  const std::lock_guard lock(_mutex);
  Local::State written;
  const Engine::JsonDifferences differences = Engine::FromJsonStrictly(json, written);
  for (const std::string& key : differences.keysWithoutField) throw Engine::JsonError("A state knows no " + key);
  _state = Local::State::Read(json, Now());
  Store();
}

Local::State LocalServer::State() const {
  const std::lock_guard lock(_mutex);
  return _state;
}

void LocalServer::Store() {
  std::string text = Engine::ToJson(_state);
  if (text == _stored) return;
  if (!_options.file.empty()) Engine::WriteFile(_options.file, text);
  _stored = std::move(text);
}

// ---------------------------------------------------------------- Faults

namespace {

constexpr std::string_view faults[] = {"500", "202", "11", "12", "drop", "hang", "garbage"};

std::string ErrorBody(int code, const std::string& message) {
  Local::BaseMessage body;
  body.errorCode = code;
  body.message = body.fullErrorMessage = message;
  return Engine::ToJson(body);
}

Engine::WebReply GoWrong(std::string_view with) {
  if (with == "500") return ScriptedWebClient::Reply("<html><body>Internal Server Error</body></html>", 500);
  if (with == "202") return ScriptedWebClient::Reply(ErrorBody(Local::TokenExpired, "Unauthorized"), 202);
  if (with == "11") return ScriptedWebClient::Reply(ErrorBody(Local::TokenExpired, "The access token has expired"));
  if (with == "12") return ScriptedWebClient::Reply(ErrorBody(Local::InMaintenance, "The server is in maintenance"));
  if (with == "garbage") return ScriptedWebClient::Reply(R"({"status":1,"message":"half an ans)");
  if (with == "drop") return ScriptedWebClient::Failure("The connection was closed");
  return {};  // it hangs
}

}  // namespace

bool LocalServer::Fail(std::string path, std::string_view with, int times) {
  if (std::find(std::begin(faults), std::end(faults), with) == std::end(faults)) return false;
  const std::lock_guard lock(_mutex);
  std::erase_if(_faults, [&](const Fault& fault) { return fault.path == path; });
  _faults.push_back({std::move(path), std::string(with), times});
  return true;
}

std::string LocalServer::TakeFault(std::string_view call) {
  for (Fault& fault : _faults) {
    if (fault.times == 0 || !IsBelow(call, fault.path)) continue;
    if (fault.times > 0) --fault.times;
    return fault.with;
  }
  return "";
}

// ---------------------------------------------------------------- Answers

Engine::WebReply LocalServer::Answer(const Request& request) {
  const std::lock_guard lock(_mutex);
  const Address address = Read(request.path);
  if (const std::string fault = TakeFault(address.path); !fault.empty()) return GoWrong(fault);
  if (IsBelow(address.path, "/images")) return Picture(address.path);

  Visit visit{request, _state, Now(), _options.address, nullptr, {}};
  try {
    std::string body;
    if (address.mode) {
      Local::Account& account = Local::WhoAsks(request, _state, visit.now);
      if (account.airline.id != address.airline || account.server != address.mode->id) {
        throw Refusal(Local::Refused, "This airline isn't yours", 403);
      }
      if (_state.StatusOf(account.server) == ServerConstants::ServerMaintenance) {
        throw Refusal(Local::InMaintenance, "The server is in maintenance");
      }
      visit.account = &account;
      body = AnswerFrom(insideAGame, address.path, visit);
    } else {
      body = AnswerFrom(outsideTheGames, address.path, visit);
    }
    Store();
    return ScriptedWebClient::Reply(std::move(body));
  } catch (const Refusal& refusal) {
    std::string body = visit.Refuse(refusal);
    _state = Engine::FromJson<Local::State>(_stored);
    return ScriptedWebClient::Reply(std::move(body), refusal.status);
  } catch (const std::exception& error) {
    _state = Engine::FromJson<Local::State>(_stored);
    Engine::LogError(Engine::Format("{0} failed: {1}", address.path, error.what()));
    return ScriptedWebClient::Reply(ErrorBody(Local::InternalError, "The server has failed"), 500);
  }
}

Engine::WebReply LocalServer::Picture(std::string_view path) const {
  const auto file = Engine::PathInside(_options.pictures, path.substr(std::string_view("/images/").size()));
  const auto content = file ? Engine::ReadFile(*file) : std::nullopt;
  return content ? ScriptedWebClient::Reply(*content) : ScriptedWebClient::Reply("", 404);
}
