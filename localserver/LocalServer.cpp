/*
 * Answers requests one at a time from a stored state. Answer parses the address, picks the answer
 * and any planted fault, and lets Act do the work. Act first settles what has fallen due, then
 * runs the call in a transaction of its own, so that a refusal undoes the call but not the
 * settling. WithState and Load change the state in other ways under the same lock, and Obey
 * carries out orders given as words. After a change the chat is brought up to date.
 */
#include "localserver/LocalServer.h"

#include <simdjson.h>

#include <algorithm>

#include "engine/base/Ciphers.h"
#include "engine/base/Random.h"
#include "localserver/Languages.h"
#include "localserver/chat/ChatServer.h"
#include "localserver/ground/Dues.h"

using Local::Refusal;

// A call's path as its answer has it, whatever game and airline stand before it.
struct LocalServer::Address {
  // Outside the games path stays whole, game is 0 and airline is empty.
  explicit Address(const std::string& whole) : path(whole) {
    const std::vector<std::string> words = Split(whole, "/");  // "", "pro", "api", "42", "hub", "buy"
    const auto word = [&](std::size_t i) { return i < words.size() ? words[i] : ""; };
    for (const Local::GameMode& mode : Local::GameModes()) {
      if (mode.root != "/" + word(1)) continue;
      const bool isCall = word(2) == "api";
      game = mode.id;
      airline = isCall ? Engine::ParseInt32(word(3)) : std::nullopt;
      // "/pro/api/42/hub/buy" drops four words and leaves "/hub/buy" with airline 42;
      // "/pro/api/hub" drops three and leaves "/hub"; "/pro" drops two and leaves "/".
      const std::ptrdiff_t taken = std::min<std::ptrdiff_t>(std::ssize(words), airline ? 4 : isCall ? 3 : 2);
      path = "/" + Join({words.begin() + taken, words.end()}, "/");
    }
  }

  int game = 0;
  std::optional<int> airline;
  std::string path;
};

namespace {

// Clients write its name twice in the address of a report: the last value counts.
std::string TokenOf(const LocalServer::Request& request) {
  std::string token;
  for (const auto& [name, value] : request.query) {
    // Turns "x=abc" into "abc". Without a "=" rfind gives npos, and adding 1 wraps to 0, so the
    // whole value stays.
    if (name == "access_token") token = value.substr(value.rfind('=') + 1);
  }
  return token;
}

// A store that holds anything else can't be read again, nor can a reply.
bool AreTexts(const Engine::UrlFields& fields) {
  return std::ranges::all_of(fields, [](const auto& field) { return simdjson::validate_utf8(field.second); });
}

// What the machine's clock lacks since it was set back.
struct ClockLag : Local::Row {
  static constexpr int Id = 1;

  Local::Time seconds = 0;

  FIELDS(ClockLag, Local::Row, seconds)
};

// The server's time never goes back: nothing would fall due until the machine's clock has caught up.
Local::Time TimeAfter(Local::State& state, Local::Time latest, Local::Time machine) {
  ClockLag lag = state.About<ClockLag>({ClockLag::Id});
  const Local::Time stored = lag.seconds;
  // A new start doesn't know the latest time, but an airline's next midnight is never more than a day ahead.
  const Local::Due* const next = state.Lowest(&Local::Due::at);
  const Local::Time atLeast = next && !state.All<Local::Airline>().empty() ? next->at - Local::Day : 0;
  // The machine's clock was behind and has been set right: those years would count twice.
  if (stored > Local::Day && machine + Local::Day > std::max(latest, atLeast)) lag.seconds = 0;

  const Local::Time told = machine + lag.seconds;
  // Say the next due time is 1,000,000, atLeast is 913,600 and the machine tells 500,000 after a
  // new start. That is too early, so the time jumps to 1,000,000 and the lag becomes 500,000. Ten
  // seconds later told is 1,000,010, and time runs on from there.
  const Local::Time now = std::max(told, latest) < atLeast ? next->at : std::max(told, latest);
  // The clients of a road don't tell quite the same time.
  if (now > told + Local::Minute) lag.seconds = now - machine;
  if (lag.seconds != stored) state.Put(lag);
  return now;
}

}  // namespace

LocalServer::LocalServer(LocalServerOptions options)
    : _options(std::move(options)),
      _site{_options.address, _options.pictures, _options.chatPort, Engine::ToHex(Engine::SecretBytes(16))},
      _state(_options.file),
      _chat(std::make_unique<ChatServer>(*this, _site.chatKey)) {}
LocalServer::~LocalServer() = default;

// ---------------------------------------------------------------- The state

void LocalServer::Transact(const std::function<void()>& work) {
  // The commit is inside the try, so a commit that throws is rolled back too.
  try {
    work();
    _state.Commit();
  } catch (...) {
    _state.RollBack();
    throw;
  }
}

// Apart from the request that brings it about, which may be refused. What fails when it is due holds up nothing else.
void LocalServer::Settle() {
  _state.SetIsOrder(false);
  const Local::Time latest = _state.Now();
  int failed = 0;
  const auto settle = [&] {
    const Local::Time now = TimeAfter(_state, latest, _options.now().UnixSeconds());
    _state.SetNow(now);
    // The first state is loaded in the same transaction as the settling: if that fails, the load
    // is undone too and the next pass repeats it.
    if (!_state.HasBegun()) {
      const std::string& name = _options.firstState;
      Local::Load(_state, name.empty() ? Local::WrittenState() : Local::NamedState(name), _options.seed);
    }
    Local::SettleUntil(_state, now, failed);
  };
  for (bool isDone = false; !isDone;) {
    try {
      Transact(settle);
      // A pass that ends with a failed id commits but isn't the last: the id is set to 0 and
      // another pass runs. The loop ends after a pass without one, or by the throw below when the
      // same id fails twice running.
      isDone = std::exchange(failed, 0) == 0;
    } catch (const Local::DueFailure& failure) {
      if (failure.id == failed) throw;  // the first state's own history can't do without it
      LogError(failure.what());
      failed = failure.id;
    }
  }
}

void LocalServer::WithState(const std::function<void(Local::State&)>& work) {
  const std::lock_guard lock(_mutex);
  Settle();
  // Settling had a transaction of its own: work sees a state that is up to date, and if it throws,
  // what was settled stays.
  Transact([&] { work(_state); });
  _chat->Publish(_state);
}

void LocalServer::LoadState(std::string_view name) { Load(Local::NamedState(name)); }
void LocalServer::SetState(std::string_view json) { Load(Local::StateOfText(json)); }

void LocalServer::Load(const Local::WrittenState& written) {
  const std::lock_guard lock(_mutex);
  // The old state is about to be replaced, so nothing is settled and the time is taken straight
  // from the clock. If loading throws, the chat isn't started again.
  _state.SetNow(_options.now().UnixSeconds());
  Transact([&] { Local::Load(_state, written, _options.seed); });
  _chat->StartAgain();
}

// ---------------------------------------------------------------- Answers

Engine::WebReply LocalServer::Answer(const Request& request) {
  const std::lock_guard lock(_mutex);
  const Address address(request.path);
  const Local::Answer* const answer = Local::FindAnswer(
      request.method, address.path, address.airline ? Local::Caller::Airline : Local::Caller::Anybody);
  // Taken before the call is done, so a fault's count goes down even when the call fails.
  const Local::Faults::Kind* const fault = _faults.Take(address.path);

  Engine::WebReply reply;
  _lastBookings = 0;
  try {
    if (!fault || fault->acts) reply = Act(answer, address, request);
  } catch (const std::exception& error) {
    LogError(Format("{0} failed: {1}", address.path, error.what()));
    reply = Local::ErrorReply(Local::InternalError, "The server has failed", 500);
  }
  const char* const method = request.method == Engine::HttpMethod::Get ? "GET " : "POST ";
  _chat->Publish(_state);
  // A known call is listed by its pattern, an unknown one by its own path; the counts go by the
  // actual path in both cases.
  _tally.Note(method + (answer ? answer->path : address.path), address.path, _lastBookings);

  // The fault's reply takes the place of the real one only now: with "lost" the call has had its
  // effect, though the client sees a dropped connection. "slow" has no reply of its own and keeps
  // the real one.
  if (fault && fault->reply) reply = fault->reply();
  // Nothing waits here; the header hands on the delay in seconds.
  if (fault && fault->delay > 0) reply.headers.push_back({HoldHeader, WriteNumber(fault->delay)});
  return reply;
}

Engine::WebReply LocalServer::Act(const Local::Answer* answer, const Address& address, const Request& request) {
  Settle();
  Local::Visit visit{request, _site, _state, 0, address.airline.value_or(0)};
  if (auto known = Local::FindReply(visit)) return *known;  // first of all: it may have ended the login
  _state.SetIsOrder(request.method == Engine::HttpMethod::Post);
  Engine::WebReply reply;
  try {
    if (!AreTexts(request.query) || !AreTexts(request.form.fields)) throw Refusal("This request is no text");
    int bookings = 0;
    Transact([&] {
      if (address.airline) {
        const Local::Airline& airline = _state.Get<Local::Airline>(Local::AccountOfToken(_state, TokenOf(request)).id);
        // "/airline" may be asked for under another airline's number, but the game must be the
        // caller's in any case.
        const bool isOwn = airline.id == address.airline || address.path == "/airline";
        if (!isOwn || airline.game != address.game) {
          throw Refusal(Local::Refused, "This airline isn't yours", 403);
        }
        Local::RefuseInMaintenance(_state, airline);
        visit.caller = airline.id;
      }
      if (!answer) {
        LogWarning(Format("The local server doesn't know {0}", address.path));
        throw Refusal(Local::Refused, "The local server doesn't know this call", 404);
      }
      Local::Matches(answer->path, address.path, &visit.words);
      if (address.airline) Local::Visiting(visit);
      reply = answer->give(visit);
      // Kept within the transaction, so that the reply is stored only together with the changes it
      // tells of.
      Local::KeepReply(visit, reply);
      bookings = _state.Added<Local::Line>();
    });
    // Set only after the commit: a call that is undone counts no bookings.
    _lastBookings = bookings;
  } catch (const Refusal& refusal) {
    reply = Local::Refuse(visit, refusal);
    if (const auto* account = _state.Find<Local::Account>(visit.caller); account && refusal.status == 200) {
      _lastRefusal = Local::Translate(refusal.what(), account->locale).value_or(refusal.what());  // as he was told
    }
  }
  return reply;
}

// ---------------------------------------------------------------- Orders

bool LocalServer::Fail(std::string path, std::string_view with, int times) {
  const std::lock_guard lock(_mutex);
  return _faults.Add(std::move(path), with, times);
}

std::string LocalServer::Balance(std::string_view name, std::string_view airlineId) const {
  constexpr std::pair<std::string_view, CurrencyType> currencies[] = {
      {"dollars", CurrencyType::Dollars},
      {"researchDollars", CurrencyType::ResearchDollars},
      {"zuRedod", CurrencyType::ZURedod},
      {"travelCards", CurrencyType::TravelCards},
  };
  // Nothing is settled for this: it is what the latest request has left.
  const auto* const airline = _state.Find<Local::Airline>(Engine::ParseInt32(airlineId).value_or(0));
  if (!airline) throw std::runtime_error(Format("There is no airline {0}", airlineId));
  for (const auto& [known, currency] : currencies) {
    if (known == name) return WriteNumber(Local::Balance(_state, *airline, currency));
  }
  throw std::runtime_error(Format("There is no currency {0}", name));
}

std::string LocalServer::Obey(std::span<const std::string> words) {
  // WithState, Load and Fail lock _mutex again further down, so it must be of a kind that one
  // thread can lock twice.
  const std::lock_guard lock(_mutex);
  const auto is = [&](std::string_view order, std::size_t count) { return words.size() == count && words[0] == order; };
  if (is("calls", 2)) return WriteNumber(_tally.Calls(words[1]));
  if (is("bookings", 2)) return WriteNumber(_tally.Bookings(words[1]));
  if (is("balance", 3)) return Balance(words[1], words[2]);
  if (is("refusal", 1)) return _lastRefusal;
  if (is("asked", 1)) return Join(_tally.Asked(), "\n");
  if (is("faults", 1)) {
    std::vector<std::string> names;
    for (const Local::Faults::Kind& kind : Local::Faults::Kinds()) names.emplace_back(kind.name);
    return Join(names, "\n");
  }

  const auto seed = is("seed", 2) ? Engine::ParseUInt64(words[1]) : std::nullopt;
  // "fail /hub/buy with 500" lasts until it is mended or replaced, while "fail /hub/buy with 500
  // times 2" hits two calls. A count that is no number leaves times empty, and the order ends as
  // unknown.
  const auto times = is("fail", 4)                          ? Always
                     : is("fail", 6) && words[4] == "times" ? Engine::ParseInt32(words[5])
                                                            : std::nullopt;
  if (!words.empty() && words[0] == "chat") {
    WithState([&](Local::State& state) { _chat->Obey(state, words.subspan(1)); });
  } else if (is("state", 2)) {
    LoadState(words[1]);
  } else if (is("mend", 1)) {
    _faults.Clear();
  } else if (seed) {
    // The option serves later loads, SetSeed the state that runs now.
    _options.seed = *seed;
    WithState([&](Local::State& state) { state.SetSeed(*seed); });
  } else if (!times || words[2] != "with" || !Fail(words[1], words[3], *times)) {
    throw std::runtime_error("Unknown order: " + Join({words.begin(), words.end()}, " "));
  }
  return "";
}
