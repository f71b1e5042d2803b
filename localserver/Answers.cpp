/*
 * Takes a call from its path to its reply. Functions are registered by AddAnswerTo in an order
 * that lets FindAnswer take the first pattern that fits, and Matches also collects the words for
 * the stars. While a call is answered, Visit reads its parameters and throws a Refusal for what is
 * absent or malformed. Accept and Refuse both end in InEnvelope, which adds clocks, balances and
 * translation. KeepReply stores the reply to an order that changed something, so that FindReply
 * can give it again when the same order comes back.
 */
#include "localserver/Answers.h"

#include <algorithm>

#include "engine/reflect/Json.h"
#include "localserver/Languages.h"

namespace Local {

using Engine::HttpMethod;

// ---------------------------------------------------------------- What a call holds

namespace {

int ReadNumber(std::string_view text, Bounds bounds) {
  const auto number = Engine::ParseInt32(text);
  if (!number) throw Refusal("The request has something else where a number belongs");
  // Both bounds are themselves allowed, and the default Bounds let every int through.
  if (*number < bounds.min || *number > bounds.max) throw Refusal(Format("{0} is out of range", *number));
  return *number;
}

Refusal Lacks(std::string_view name) { return Refusal(Format("The request lacks {0}", name)); }

}  // namespace

std::string Visit::TextOrEmpty(std::string_view name) const {
  const std::string field = request.Field(name);
  // The form goes first; an empty field there counts as not sent, and the query is asked.
  return field.empty() ? request.Query(name) : field;
}

std::string Visit::Text(std::string_view name) const {
  std::string text = TextOrEmpty(name);
  if (text.empty()) throw Lacks(name);
  return text;
}

int Visit::Number(std::string_view name, Bounds bounds) const { return ReadNumber(Text(name), bounds); }
int Visit::Number(std::size_t word, Bounds bounds) const { return ReadNumber(words.at(word), bounds); }

int Visit::NumberOr(std::string_view name, int otherwise, Bounds bounds) const {
  // Only an absent value is replaced. One that was sent but isn't a number, or is out of bounds,
  // is still refused, and the default itself isn't checked.
  return TextOrEmpty(name).empty() ? otherwise : Number(name, bounds);
}

std::vector<int> Visit::Numbers(std::string_view name) const {
  std::vector<int> numbers;
  // Collects every repetition of the name, first from the form and then from the query, where Text
  // gives a single value.
  for (const Engine::UrlFields* fields : {&request.form.fields, &request.query}) {
    for (const auto& [key, value] : *fields) {
      if (key == name) numbers.push_back(ReadNumber(value, {}));
    }
  }
  if (numbers.empty()) throw Lacks(name);
  return numbers;
}

std::vector<int> Visit::NumbersOrNone(std::string_view name) const {
  return TextOrEmpty(name).empty() ? std::vector<int>() : Numbers(name);
}

bool Visit::IsOn(std::string_view name) const { return EqualsIgnoringCase(TextOrEmpty(name), "true"); }

void Visit::RefuseStranger(const Engine::Type& type) {
  std::string name;
  // Splits the type's name into words for the message: CargoRoute would become "cargo route". The
  // first letter is lowered beforehand, or the result would begin with a blank.
  for (const char letter : Engine::FirstToLower(type.table().name))
    name += std::isupper(letter) ? std::string{' ', letter} : std::string{letter};
  throw Refusal(Format("This {0} isn't yours", ToLower(name)));
}

// ---------------------------------------------------------------- Replies

namespace {

// The clocks and balances of now.
void TellPresent(const State& state, const Airline* airline, BaseMessage& reply) {
  reply.irlDateTime = Date(state.Now());
  // Without an airline there is no game time and no balance to tell, so only the real clock is
  // set.
  if (!airline) return;
  reply.inGameDateTime = Date(state.GameNow(*airline));
  reply.ressources = {.dollar = Balance(state, *airline, CurrencyType::Dollars),
                      .researchDollars = Balance(state, *airline, CurrencyType::ResearchDollars),
                      .zuRedod = Balance(state, *airline, CurrencyType::ZURedod),
                      .travelCards = Balance(state, *airline, CurrencyType::TravelCards),
                      .allianceDollar = 0};
  // Comes after the balances are filled in, so the hook can add to them.
  TellingBalances(state, *airline, reply.ressources);
}

// The rooms and the words' tables leave it out. A key, which has no blanks, is for the client alone.
void AddFullStop(std::string& text) {
  if (Contains(text, " ")) text += '.';
}

// The type has to be that of the object behind the reply, because translating and writing reach
// the derived record's fields through it.
Engine::WebReply InEnvelope(const Visit& visit, const Engine::Type& type, BaseMessage& reply, int httpStatus) {
  const State& state = visit.state;
  // The caller's id leads to both his airline and his account.
  TellPresent(state, state.Find<Airline>(visit.caller), reply);
  if (const Account* account = state.Find<Account>(visit.caller)) TranslateReply(type, &reply, account->locale);
  // Accept has set the status to 1, so only a refusal gets full stops. They come after the
  // translation, whose tables hold the texts without them.
  if (reply.status == 0) {
    AddFullStop(reply.message);
    AddFullStop(reply.fullErrorMessage);
  }
  return Engine::ScriptedWebClient::Reply(Engine::WriteJson(type, &reply), httpStatus);
}

}  // namespace

Engine::WebReply Accept(Visit& visit, const Engine::Type& type, BaseMessage& reply) {
  reply.status = 1;
  // Each event named in the query is sent back in the reply.
  for (const auto& [name, value] : visit.request.query) {
    if (name == "app_events[]") reply.appEvents.push_back({value, false});
  }
  // Runs before InEnvelope reads the balances, so what the hooks change still shows in this reply.
  if (visit.caller != 0) Replying<BaseMessage>(visit, reply);
  return InEnvelope(visit, type, reply, 200);
}

Engine::WebReply Refuse(const Visit& visit, const Refusal& refusal) {
  // A RefusalWith brings its own record, which is filled in and sent with its own type; any other
  // refusal uses the bare message.
  const auto* const detailed = dynamic_cast<const RefusalWith*>(&refusal);
  BaseMessage bare;
  BaseMessage& reply = detailed ? *detailed->reply : bare;
  reply.errorCode = refusal.errorCode;
  reply.message = reply.fullErrorMessage = refusal.what();
  return InEnvelope(visit, detailed ? detailed->type : Engine::TypeOf<BaseMessage>(), reply, refusal.status);
}

// ---------------------------------------------------------------- Orders that come again

namespace {

constexpr std::size_t KeptReplies = 50;  // of an airline

struct KeptReply : Row {
  std::string order;
  std::string body;

  FIELDS(KeptReply, Row, order, body)
};

// Its number's hash, which can be stored whatever a client sends; empty without a number.
std::string OrderOf(const Visit& visit) {
  for (const auto& [name, value] : visit.request.headers) {
    // The path is hashed along with the key, so one key used on two paths makes two separate
    // orders.
    if (EqualsIgnoringCase(name, "Idempotency-Key")) return HashSecret(visit.request.path + " " + value);
  }
  return "";
}

std::string BroughtUpToDate(const State& state, int airline, const std::string& body) {
  auto envelope = Engine::FromJson<BaseMessage>(body);
  // Measured before the clocks change, as new values may be longer or shorter. If the body is
  // {"status":1,"id":7} and its envelope {"status":1}, the length is 12 - 1 = 11, and the rest
  // from there is ,"id":7} with its closing brace. This needs the envelope's fields to come first
  // in every reply and to be written the same way again.
  const std::size_t length = Engine::ToJson(envelope).size() - 1;  // a reply begins with it
  TellPresent(state, state.Find<Airline>(airline), envelope);
  std::string written = Engine::ToJson(envelope);
  written.pop_back();
  return written + body.substr(length);
}

}  // namespace

std::optional<Engine::WebReply> FindReply(const Visit& visit) {
  const std::string order = OrderOf(visit);
  for (const KeptReply& kept : visit.state.AllOf<KeptReply>({visit.addressed})) {
    // An order without a key is empty and finds nothing, because KeepReply never stores an empty
    // one.
    if (kept.order != order) continue;
    return Engine::ScriptedWebClient::Reply(BroughtUpToDate(visit.state, visit.addressed, kept.body));
  }
  return std::nullopt;
}

// Not those of a login, which hold its tokens. And who has changed nothing may well ask again.
void KeepReply(const Visit& visit, const Engine::WebReply& reply) {
  const std::string order = OrderOf(visit);
  if (order.empty() || visit.addressed == 0 || !visit.state.HasChanges()) return;
  const Row airline{visit.addressed};
  const Rows<KeptReply> kept = visit.state.AllOf<KeptReply>(airline);
  // Makes room before adding, so an airline never goes beyond 50 kept replies this way.
  if (kept.size() >= KeptReplies) visit.state.Remove(kept.front().get());
  visit.state.Add(airline, KeptReply{{}, order, reply.body});
}

// ---------------------------------------------------------------- Paths

namespace {

// Words before stars: the first that fits is the one that fits best.
std::vector<Answer>& KnownAnswers() {
  // Lives inside the function so that it exists as soon as the first answer is registered,
  // whichever file that comes from.
  static std::vector<Answer> answers;
  return answers;
}

std::string Rank(std::string_view path) { return ReplaceAll(path, "*", "~"); }

// Takes the next word off a path; empty at its end.
std::string_view NextWord(std::string_view& path) {
  // Skips any number of slashes, so "//hub/" reads like "/hub". The minimum handles a path with
  // nothing else left, where the search gives npos.
  path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
  const std::string_view word = path.substr(0, path.find('/'));
  path.remove_prefix(word.size());
  return word;
}

}  // namespace

bool Matches(std::string_view pattern, std::string_view path, std::vector<std::string>* words) {
  for (;;) {
    const std::string_view expected = NextWord(pattern);
    if (expected == "**") {
      if (words) words->emplace_back(path.substr(path.empty() ? 0 : 1));
      return true;
    }
    const std::string_view given = NextWord(path);
    // When both end together the path fits; when only one ends, it is too long or too short.
    if (expected.empty() || given.empty()) return expected == given;
    // Words collected before a mismatch stay in the list, so it is of use only after true.
    if (expected != "*" && expected != given) return false;
    // Unescaped only after the path is split, so an escaped slash stays inside its word.
    if (expected == "*" && words) words->push_back(Engine::UnescapeUrlPart(given));
  }
}

void AddAnswerTo(std::string_view call, Caller caller, std::function<Engine::WebReply(Visit&)> give) {
  // A mistake in a registration shows when the server starts, not when the call first comes.
  if (!call.starts_with("GET /") && !call.starts_with("POST /")) throw std::logic_error(Format("No call: {0}", call));
  Answer answer{call.starts_with("GET") ? HttpMethod::Get : HttpMethod::Post, std::string(call.substr(call.find('/'))),
                caller, std::move(give)};
  std::vector<Answer>& answers = KnownAnswers();
  for (const Answer& other : answers) {
    // The same path may be registered once for airlines and once for anybody.
    if (other.method == answer.method && other.path == answer.path && other.caller == caller) {
      throw std::logic_error(Format("{0} is answered twice", call));
    }
  }
  // The search needs the list sorted by Rank, and inserting at the place it finds keeps it so.
  const auto next =
      std::partition_point(answers.begin(), answers.end(),
                           [rank = Rank(answer.path)](const Answer& other) { return Rank(other.path) < rank; });
  answers.insert(next, std::move(answer));
}

// The pointer leads into the list and holds only as long as no further answer is added.
const Answer* FindAnswer(HttpMethod method, std::string_view path, Caller caller) {
  for (const Answer& answer : KnownAnswers()) {
    if (answer.method == method && answer.caller == caller && Matches(answer.path, path)) return &answer;
  }
  return nullptr;
}

bool IsAnswered(HttpMethod method, std::string_view path) {
  // The query is cut off first. A placeholder such as {0} is then an ordinary word, which a "*" in
  // a pattern accepts.
  path = path.substr(0, path.find('?'));
  return FindAnswer(method, path, Caller::Airline) || FindAnswer(method, path, Caller::Anybody);
}

}  // namespace Local
