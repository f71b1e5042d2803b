#include "engine/host/Road.h"

#include <algorithm>
#include <cstdio>

#include "engine/base/Text.h"
#include "engine/scene/Game.h"
#include "engine/ui/Reading.h"

namespace Engine {

Road::Road(RoadClient client) : _client(std::move(client)), _player([this] { Frame(); }) {
  _player.SetWholeTexts([this](std::string_view text) { return _client.vocabulary.texts.contains(text); });
  Seed(1);
}

bool Road::PlayFile(const Path& file, int firstStep) {
  const std::vector<RoadStep> steps = ReadRoad(file);
  try {
    PlaySteps(steps, firstStep);
    _cutsShort = nullptr;
    if (_ending) _ending();
    CheckLog();
    return true;
  } catch (const std::exception& error) {
    const std::string step = _step ? _step->place + ": " + _step->text : file.string();
    _client.shoot("failed");
    std::printf("On the screen (failed.png):\n%s\n%s\n  %s\n", DescribeScreen().c_str(), step.c_str(), error.what());
    return false;
  }
}

void Road::PlaySteps(const std::vector<RoadStep>& steps, int firstStep) try {
  for (_nextStep = 1; const RoadStep& step : steps) {
    _step = &step;
    if (_nextStep > firstStep) {
      for (const VisibleText& visible : VisibleTexts()) _seen.insert({visible.text, visible.name});
      if (_cutsShort && _cutsShort(step)) break;
      if (!_passedOver.contains(step.kind.Name())) Do(step);
    } else if (step.kind.outlastsRestart) {
      Do(step);
    } else {
      _seen.insert(step.words.all.begin(), step.words.all.end());  // by the client before this one
    }
    ++_nextStep;
  }
  _step = nullptr;
} catch (const CutShort&) {
  _step = nullptr;
  _player.LetGo();
}

void Road::Play(const std::string& line) { Do(ReadStep(line)); }

void Road::Do(const RoadStep& step) {
  try {
    step.kind.play(*this, step.words);
  } catch (const PlayerStuck&) {
    CheckLog();  // mostly the cause
    throw;
  }
  CheckLog();
}

void Road::Frame() {
  _client.frame();
  if (_cutsShort && _cutsShort(*_step)) throw CutShort();
}

void Road::SetEnding(std::function<bool(const RoadStep&)> cutsShort, std::function<void()> ending) {
  _cutsShort = std::move(cutsShort);
  _ending = std::move(ending);
}

void Road::PassTime(double seconds) { Game::Current().Clock().BeginFrame(seconds); }

void Road::Seed(std::uint64_t seed) {
  Single<Random>() = Random(seed);
  _dice = Random(~seed);
}

bool Road::GameHas(std::string_view textOrName) const {
  const auto& [texts, names] = _client.vocabulary;
  const auto holdsIt = [&](const std::string& text) {
    return ContainsIgnoringCase(text, textOrName) || FitsPattern(text, textOrName);
  };
  return texts.empty() || names.contains(textOrName) || std::ranges::any_of(_seen, holdsIt) ||
         std::ranges::any_of(texts, holdsIt);
}

bool Road::OnLine(const LogLine& line) {
  if (line.level < LogLevel::Error) return false;
  if (std::ranges::any_of(_allowed, [&](const auto& isExpected) { return isExpected(line.text); })) return true;
  if (_firstError.empty()) _firstError = ReplaceAll(Trim(line.text), "\n", " ");
  return false;
}

void Road::CheckLog() {
  if (!_firstError.empty()) throw std::runtime_error("An error was logged: " + std::exchange(_firstError, ""));
}

}  // namespace Engine
