#include "engine/host/Road.h"

#include <algorithm>
#include <cstdio>
#include <sstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/host/Player.h"
#include "engine/scene/Game.h"
#include "engine/ui/Reading.h"

namespace Engine {
namespace {

// Words are parted by blanks; one in quotes may hold blanks, and \" for a quote.
std::vector<std::string> Words(const std::string& line) {
  std::vector<std::string> words;
  for (std::size_t i = 0; i < line.size();) {
    if (line[i] == ' ') {
      ++i;
      continue;
    }
    std::string& word = words.emplace_back();
    if (line[i] != '"') {
      while (i < line.size() && line[i] != ' ') word += line[i++];
      continue;
    }
    for (++i; i < line.size() && line[i] != '"'; ++i) {
      if (line[i] == '\\' && i + 1 < line.size()) ++i;
      word += line[i];
    }
    if (i++ == line.size()) throw std::runtime_error("a quote is open");
  }
  return words;
}

// Errors that the road didn't allow.
class UnexpectedErrors : public LogListener {
 public:
  void Allow(std::string part) { _allowed.push_back(std::move(part)); }
  const std::string& First() const { return _first; }

  bool OnLine(const LogLine& line) override {
    if (line.level < LogLevel::Error) return false;
    const bool allowed = std::any_of(_allowed.begin(), _allowed.end(), [&](const std::string& part) {
      return line.text.find(part) != std::string::npos;
    });
    if (!allowed && _first.empty()) _first = line.text;
    return allowed;
  }

 private:
  std::vector<std::string> _allowed;
  std::string _first;
};

using Arguments = std::span<const std::string>;

float Number(const std::string& word) {
  if (const auto number = ParseDouble(word)) return static_cast<float>(*number);
  throw std::runtime_error("\"" + word + "\" is no number");
}

void ChangeFocus(Arguments words) {
  Game& game = Game::Current();
  if (words[0] == "lost") {
    game.SetFocus(false);
    game.SetPaused(true);
    return;
  }
  if (words.size() == 3) game.Clock().BeginFrame(Number(words[2]));  // the clocks went on while nobody looked
  game.SetPaused(false);
  game.SetFocus(true);
}

struct Driver {
  Player player;
  const RoadClient& client;
  UnexpectedErrors errors;
  int nextLine = 0;
};

struct StepKind {
  std::string_view name;
  std::size_t fewest;  // arguments
  std::size_t most;
  void (*play)(Driver& driver, Arguments words);
};

constexpr StepKind Steps[] = {
    {"tap", 1, 1, [](Driver& d, Arguments w) { d.player.Tap(w[0]); }},
    {"type", 2, 2, [](Driver& d, Arguments w) { d.player.Type(w[0], w[1]); }},
    {"drag", 3, 3,
     [](Driver& d, Arguments w) {
       d.player.Drag(w[0], {Number(w[1]), Number(w[2])});
     }},
    {"back", 0, 0, [](Driver& d, Arguments) { d.player.Back(); }},
    {"wait", 1, 2,
     [](Driver& d, Arguments w) { d.player.WaitFor(w[0], w.size() > 1 ? Number(w[1]) : Player::Patience); }},
    {"gone", 1, 2,
     [](Driver& d, Arguments w) { d.player.WaitUntilGone(w[0], w.size() > 1 ? Number(w[1]) : Player::Patience); }},
    {"expect", 2, 2, [](Driver& d, Arguments w) { d.player.Expect(w[0], w[1]); }},
    {"frames", 1, 1, [](Driver& d, Arguments w) { d.player.Frames(static_cast<int>(Number(w[0]))); }},
    {"shot", 1, 1, [](Driver& d, Arguments w) { d.client.shoot(w[0]); }},
    {"focus", 1, 3, [](Driver&, Arguments w) { ChangeFocus(w); }},
    {"allow", 1, 1, [](Driver& d, Arguments w) { d.errors.Allow(w[0]); }},
    {"server", 2, 6, [](Driver& d, Arguments w) { d.client.tellServer(w); }},
    {"restart", 0, 0, [](Driver& d, Arguments) { d.client.restart(d.nextLine); }},
};

const StepKind& KindOf(const RoadStep& step) {
  for (const StepKind& kind : Steps) {
    if (kind.name != step.words[0]) continue;
    const std::size_t arguments = step.words.size() - 1;
    if (arguments < kind.fewest || arguments > kind.most) throw std::runtime_error("wrong number of words");
    return kind;
  }
  throw std::runtime_error("there is no such step");
}

std::string Place(const Path& file, const RoadStep& step) {
  return file.string() + ":" + std::to_string(step.line) + ": " + step.text;
}

}  // namespace

std::vector<RoadStep> ReadRoad(const Path& file) {
  const auto content = ReadFile(file);
  if (!content) throw std::runtime_error(file.string() + " can't be read");
  std::vector<RoadStep> steps;
  std::istringstream lines(*content);
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    if (line.empty() || line[0] == '#') continue;
    RoadStep step{number, line, {}};
    try {
      step.words = Words(line);
      if (step.words.empty()) continue;
      KindOf(step);
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(Place(file, step) + ": " + error.what());
    }
    steps.push_back(std::move(step));
  }
  return steps;
}

bool PlayRoad(const Path& file, int firstLine, const RoadClient& client) {
  Driver driver{Player(client.frame), client, {}, 0};
  for (const RoadStep& step : ReadRoad(file)) {
    // What an earlier client was allowed, this one is, too.
    if (step.line < firstLine && step.words[0] != "allow") continue;
    std::string failure;
    try {
      driver.nextLine = step.line + 1;
      KindOf(step).play(driver, Arguments(step.words).subspan(1));
      if (!driver.errors.First().empty()) failure = "an error was logged: " + driver.errors.First();
    } catch (const std::exception& error) {
      failure = error.what();
    }
    if (failure.empty()) continue;
    const std::string picture = "failed-line-" + std::to_string(step.line);
    client.shoot(picture);
    std::printf("%s\n  %s\nOn the screen (picture %s):\n%s\n", Place(file, step).c_str(), failure.c_str(),
                picture.c_str(), DescribeScreen().c_str());
    return false;
  }
  return true;
}

}  // namespace Engine
