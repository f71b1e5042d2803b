#include "localserver/Recipes.h"

#include <simdjson.h>

#include <algorithm>
#include <map>

#include "engine/reflect/Json.h"
#include "localserver/ground/Dues.h"

namespace Local {
namespace {

const Engine::Path StatesFolder = "localserver/states";

std::map<std::string, Recipe, std::less<>>& KnownRecipes() {
  static std::map<std::string, Recipe, std::less<>> recipes;
  return recipes;
}

// ---------------------------------------------------------------- Keys

// A key of a state with its value.
struct Entry {
  std::string file;
  std::string key;
  std::string json;

  template <class Work>
  void Naming(Work work) const {
    try {
      work();
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(Format("{0}: {1}", key.empty() ? file : Format("{0}: {1}", file, key), error.what()));
    }
  }
};

template <class Kind, class Take>
void ForEachPart(const Entry& whole, Take take) {
  simdjson::dom::parser parser;
  Kind parts;
  if (const auto error = parser.parse(whole.json).get(parts)) throw Engine::JsonError(simdjson::error_message(error));
  for (const auto part : parts) take(part);
}

std::vector<Entry> KeysOf(const Entry& object) {
  std::vector<Entry> entries;
  object.Naming([&] {
    ForEachPart<simdjson::dom::object>(object, [&](const simdjson::dom::key_value_pair& part) {
      entries.push_back({object.file, std::string(part.key), simdjson::minify(part.value)});
    });
  });
  return entries;
}

std::vector<Entry> ElementsOf(const Entry& list) {
  std::vector<Entry> entries;
  list.Naming([&] {
    ForEachPart<simdjson::dom::array>(list, [&](simdjson::dom::element part) {
      entries.push_back({list.file, list.key, simdjson::minify(part)});
    });
  });
  return entries;
}

template <class T>
void ReadValue(const Entry& entry, T& value) {
  entry.Naming([&] { value = ReadExactly<T>(entry.json); });
}

// False when the record has no such field.
template <class Record>
bool ReadField(const Entry& entry, Record& record) {
  const Engine::FoundField field = Engine::FindField(Engine::TypeOf<Record>().table(), &record, entry.key);
  if (field) entry.Naming([&] { ReadExactly(entry.json, *field.type, field.value); });
  return static_cast<bool>(field);
}

[[noreturn]] void RefuseKey(const Entry& entry) {
  throw std::runtime_error(Format("{0}: A state knows no {1} there", entry.file, entry.key));
}

// ---------------------------------------------------------------- What a state asks for

struct Step {
  Entry entry;
  const Recipe* recipe;
};

Step StepFor(const Entry& entry, bool isOfAirline) {
  const auto found = KnownRecipes().find(entry.key);
  if (found == KnownRecipes().end() || found->second.isOfAirline != isOfAirline) RefuseKey(entry);
  return {entry, &found->second};
}

struct Player {
  explicit Player(const Entry& written) : entry(written) {
    for (const Entry& key : KeysOf(written)) {
      if (key.key == "airline") {
        AddToAirline(key);
      } else if (key.key == "password") {
        ReadValue(key, password);
      } else if (key.key == "server") {
        ReadValue(key, airline.game);
      } else if (!ReadField(key, account)) {
        RefuseKey(key);
      }
    }
  }

  void AddToAirline(const Entry& written) {
    for (const Entry& key : KeysOf(written)) {
      if (!ReadField(key, airline) && !ReadField(key, capital)) steps.push_back(StepFor(key, true));
    }
  }

  Entry entry;
  Account account;
  std::string password;
  Airline airline;
  StartingCapital capital;
  std::vector<Step> steps;
};

struct Wishes {
  explicit Wishes(const WrittenState& written) {
    for (const auto& [name, json] : written.files) {
      for (const Entry& key : KeysOf({name, "", json})) {
        if (key.key == "accounts") {
          for (const Entry& account : ElementsOf(key)) players.emplace_back(account);
        } else if (key.key == "airline" && !players.empty()) {
          players.front().AddToAirline(key);
        } else if (key.key == "daysOfHistory") {
          ReadValue(key, daysOfHistory);
        } else if (key.key != "basedOn") {
          steps.push_back(StepFor(key, false));
        }
      }
    }
  }

  std::vector<Player> players;
  std::vector<Step> steps;
  std::uint16_t daysOfHistory = 0;
};

void Follow(State& state, const Airline* airline, const std::vector<Step>& steps, Stage stage) {
  for (const Step& step : steps) {
    if (step.recipe->stage == stage) step.entry.Naming([&] { step.recipe->follow(state, airline, step.entry.json); });
  }
}

// ---------------------------------------------------------------- Files

void AddNamed(WrittenState& state, std::string_view name, int depth);

void AddText(WrittenState& state, WrittenState::File file, int depth) {
  constexpr int deepest = 8;
  for (const Entry& key : KeysOf({file.name, "", file.json})) {
    if (key.key != "basedOn") continue;
    if (depth == deepest) throw std::runtime_error(file.name + " is based on itself");
    std::string base;
    ReadValue(key, base);
    AddNamed(state, base, depth + 1);
  }
  state.files.push_back(std::move(file));
}

void AddNamed(WrittenState& state, std::string_view name, int depth) {
  if (name.ends_with(".json")) name.remove_suffix(std::string_view(".json").size());
  const auto folder = Engine::PathInside(StatesFolder, name);
  if (!folder || !Engine::ReadFile(folder->string() + ".json"))
    throw std::runtime_error(Format("There is no state {0}", name));
  std::vector<Engine::Path> files;
  if (std::filesystem::is_directory(*folder)) files.assign(std::filesystem::directory_iterator(*folder), {});
  std::sort(files.begin(), files.end());
  files.insert(files.begin(), folder->string() + ".json");
  for (const Engine::Path& file : files) {
    if (file.extension() == ".json") AddText(state, {file.string(), Engine::ReadFile(file).value_or("")}, depth);
  }
}

}  // namespace

void AddRecipeFor(const char* key, Recipe recipe) {
  if (!KnownRecipes().emplace(key, std::move(recipe)).second)
    throw std::logic_error(Format("Two recipes for {0}", key));
}

void ReadExactly(std::string_view json, const Engine::Type& type, void* value) {
  const Engine::JsonDifferences differences = Engine::ReadJsonStrictly(json, type, value);
  for (const std::string& key : differences.keysWithoutField) throw Engine::JsonError("A state knows no " + key);
  for (const std::string& key : differences.valuesOfWrongKind) throw Engine::JsonError("Wrong kind of value: " + key);
}

WrittenState NamedState(std::string_view name) {
  WrittenState state;
  AddNamed(state, name, 0);
  return state;
}

WrittenState StateOfText(std::string_view json) {
  WrittenState state;
  AddText(state, {"The state", std::string(json)}, 0);
  return state;
}

Credentials FirstLogin(const WrittenState& written) {
  const Wishes wishes(written);
  if (wishes.players.empty()) throw std::runtime_error("That state has no account to play");
  return {wishes.players.front().account.email, wishes.players.front().password};
}

void Load(State& state, const WrittenState& written, std::uint64_t seed) {
  Wishes wishes(written);
  const Time present = state.Now();
  state.Clear();
  state.SetNow(present - wishes.daysOfHistory * Day);
  state.Begin(seed);
  // Who plays a state of his own making knows the game.
  if (!written.files.empty()) TeachNewcomers(state, false);
  for (Player& player : wishes.players) {
    player.entry.Naming([&] {
      if (player.account.email.empty() || player.password.empty()) throw Refusal("It needs an email and a password");
      player.airline = FoundAirline(state, player.airline, player.capital);
      OpenAccount(state, player.airline, player.account, player.password);
    });
  }
  for (const Stage stage : {Stage::Hubs, Stage::Routes, Stage::Fleet, Stage::Company, Stage::Present}) {
    if (stage == Stage::Present) SettleUntil(state, present);
    Follow(state, nullptr, wishes.steps, stage);
    for (const Player& player : wishes.players)
      Follow(state, &state.Get<Airline>(player.airline.id), player.steps, stage);
  }
}

}  // namespace Local
