/*
 * Plays the steps of a road in order, here or at a second client, and turns whatever goes wrong
 * into a failed step. PlaySteps decides what becomes of each step, Do plays it and then looks for
 * logged errors. The player's frames come through Frame, which takes the partner along and can
 * break off a step by throwing CutShort. While a step is played, _nextStep is its index plus one,
 * which is where a restarted client has to go on.
 */
#include "engine/host/Road.h"

#include <algorithm>
#include <cstdio>

#include "engine/base/Text.h"
#include "engine/scene/Game.h"
#include "engine/ui/Reading.h"

namespace Engine {

// The player's functions hold `this`, so a road must stay where it was made.
Road::Road(RoadClient client) : _client(std::move(client)), _player([this] { Frame(); }) {
  _player.SetWholeTexts([this](std::string_view text) { return _client.vocabulary.texts.contains(text); });
  Seed(1);
}

bool Road::PlayFile(const Path& file, int firstStep) {
  const std::vector<RoadStep> steps = ReadRoad(file);
  try {
    PlaySteps(steps, firstStep);
    // Cleared before the ending plays: its frames would otherwise ask about _step, which is null
    // by now.
    _cutsShort = nullptr;
    if (_ending) _ending();
    CheckLog();
    return true;
  } catch (const std::exception& error) {
    TellFailure(file, error);
    return false;
  }
}

bool Road::FollowFile(const Path& file, int firstStep) {
  const std::vector<RoadStep> steps = ReadRoad(file);
  for (const RoadStep& step : steps) {  // those of its life before a restart
    if (_nextStep++ >= firstStep) break;
    // ChoosesClient has to be asked first, for every step, because it also sets _driven.
    if (!ChoosesClient(step) && _driven == _client.number && step.kind.outlastsRestart) Do(step);
  }
  bool isSound = true;
  _client.partner->Follow([&](int index) {
    _step = &steps.at(static_cast<std::size_t>(index));
    _nextStep = index + 1;
    for (const VisibleText& visible : VisibleTexts()) _seen.insert({visible.text, visible.name});
    try {
      Do(*_step);
    } catch (const std::exception& error) {
      isSound = false;
      TellFailure(file, error);
      throw;
    }
  });
  return isSound;
}

void Road::TellFailure(const Path& file, const std::exception& error) {
  // There is no step when the ending or the last look at the log fails; then the file is named
  // instead.
  const std::string step = _step ? _step->place + ": " + _step->text : file.string();
  const std::string picture = _client.number == 1 ? "failed" : Format("failed-client{0}", _client.number);
  _client.shoot(picture);
  std::printf("On the screen (%s.png):\n%s\n%s\n  %s\n", picture.c_str(), DescribeScreen().c_str(), step.c_str(),
              error.what());
  std::fflush(stdout);
}

void Road::PlaySteps(const std::vector<RoadStep>& steps, int firstStep) try {
  for (_nextStep = 1; const RoadStep& step : steps) {
    _step = &step;
    if (ChoosesClient(step)) {
      // The next ones are for him.
    } else if (_nextStep > firstStep) {
      for (const VisibleText& visible : VisibleTexts()) _seen.insert({visible.text, visible.name});
      if (_cutsShort && _cutsShort(step)) break;
      if (!IsPassedOver(step)) PlayHereOrThere(step);
    } else if (step.kind.outlastsRestart && _driven == 1) {
      Do(step);
    } else {
      // Without this, GameHas could refuse a text that only showed up before the restart.
      _seen.insert(step.words.all.begin(), step.words.all.end());  // by the client before this one
    }
    ++_nextStep;
  }
  _step = nullptr;
} catch (const CutShort&) {
  _step = nullptr;
  // The step was broken off at one of its frames, perhaps with the finger down.
  _player.LetGo();
}

// Compares beginnings: "tap" passes over "tap now WHAT" too, but not "double tap WHAT".
bool Road::IsPassedOver(const RoadStep& step) const {
  return std::ranges::any_of(_passedOver, [&](const std::string& form) { return step.kind.form.starts_with(form); });
}

bool Road::ChoosesClient(const RoadStep& step) {
  if (step.kind.Name() != "client") return false;
  _driven = static_cast<int>(step.words.Number(0));
  if (_driven != 1 && _driven != 2) throw std::runtime_error("There are the clients 1 and 2");
  return true;
}

void Road::PlayHereOrThere(const RoadStep& step) {
  if (_driven == 1) return Do(step);
  if (!_client.partner) {
    if (!_client.startPartner) throw std::runtime_error("There is no second client here");
    _client.partner = _client.startPartner();
    _client.partner->WaitUntilReady();
  }
  _client.partner->Play(_nextStep - 1);
  CheckLog();
}

// _step stays the outer step, so a failure is told under its place. A "client" line does nothing
// here, as only PlaySteps and FollowFile act on it.
void Road::Play(const std::string& line) { Do(ReadStep(line)); }

void Road::Do(const RoadStep& step) {
  try {
    step.kind.play(*this, step.words);
  } catch (const PlayerStuck&) {
    // If an error was logged, this throws and that error is told in place of the player's
    // complaint.
    CheckLog();  // mostly the cause
    throw;
  }
  CheckLog();
}

void Road::Frame() {
  _client.frame();
  if (_client.partner) _client.partner->Frame();
  // CutShort is no std::exception, so handlers for those let it through to PlaySteps.
  if (_cutsShort && _cutsShort(*_step)) throw CutShort();
}

void Road::SetEnding(std::function<bool(const RoadStep&)> cutsShort, std::function<void()> ending) {
  _cutsShort = std::move(cutsShort);
  _ending = std::move(ending);
}

void Road::PassTime(double seconds) {
  Game::Current().Clock().BeginFrame(seconds);
  if (_client.partner) _client.partner->PassTime(seconds);
}

void Road::Seed(std::uint64_t seed) {
  Single<Random>() = Random(seed);
  // The road's dice get another seed, so that its throws don't shift those of the game.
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
  // Keeps the first error until CheckLog takes it, on one line; later ones often just follow from
  // it.
  if (_firstError.empty()) _firstError = ReplaceAll(Trim(line.text), "\n", " ");
  return false;
}

void Road::CheckLog() {
  if (!_firstError.empty()) throw std::runtime_error("An error was logged: " + std::exchange(_firstError, ""));
}

}  // namespace Engine
