#include "engine/host/Shake.h"

#include <algorithm>

#include "engine/device/WebRequest.h"
#include "engine/scene/Game.h"
#include "engine/ui/Display.h"

namespace Engine {
namespace {

constexpr double Patience = 200;  // longer than any time-out
constexpr int MostAnswers = 5;
constexpr int MonkeySteps = 200;
constexpr float ShareOfHeader = 0.25f;  // of the screen's height, with a row of filters; likewise the footer

bool IsAnyCallOnItsWay() { return Game::Current().Platform().web.InProgress() > 0; }

bool IsPageBlank() {
  const float height = Single<Display>().Size().y;
  return std::ranges::none_of(VisibleTexts(), [height](const VisibleText& visible) {
    const float share = visible.place.Center().y / height;
    return share > ShareOfHeader && share < 1 - ShareOfHeader;
  });
}

class Trial {
 public:
  Trial(Road& road, ShakeRules rules) : _road(road), _rules(std::move(rules)) {}

  bool Expects(const std::string& error) const { return !_isAnswered && _rules.tellsOfFault(error); }

  bool CutsShort(const RoadStep& step) {
    if (_isAnswered || _isAnswering) return false;
    if (std::exchange(_wasCalling, IsAnyCallOnItsWay()) && !_hasStruck) _hasStruck = _rules.hasStruck();
    if (!_hasStruck) return false;
    if (_rules.isPlayerTold()) return !IsMadeGood(step);
    const std::string_view name = step.kind.Name();
    // What a road does to its client and its server would be a second fault.
    return name == "shake" || (_rules.repeats.empty() && (name == "restart" || name == "server"));
  }

  void Judge() {
    if (!_hasStruck && !_rules.hasStruck()) throw std::runtime_error("The road never asks for this");
    const bool hasAnswered = Answer();
    if (Game::Current().Quitting()) {
      if (_rules.mayEndTheGame) return;
      throw std::runtime_error("The game has ended");
    }
    _isAnswered = true;
    if (IsPageBlank() && !_rules.showsPicture()) throw std::runtime_error("The page is blank");
    // A road that was played to its end has let time pass since.
    if (hasAnswered || _rules.repeats.empty()) _rules.checkAfterAnswer();
    LetMonkeyPlay(_road, MonkeySteps, _rules.monkey);
    _rules.checkAtHome();
  }

 private:
  // Or will be, as soon as the finger that is down has done its work.
  bool IsMadeGood(const RoadStep& step) {
    if (_rules.repeats.empty()) return false;
    if (step.words[0] == _rules.repeats) return _isAnswered = true;  // by the road itself
    if (_road.Player().IsTouching()) return true;
    _isAnswering = true;
    Settle();
    _isAnswering = false;
    if (BestAnswer() != _rules.repeats) return false;
    Give(_rules.repeats);
    return true;
  }

  // False when there was nothing to answer.
  bool Answer() {
    int answers = 0;
    for (; !Game::Current().Quitting(); ++answers) {
      Settle();
      const std::string answer = _rules.isPlayerTold() ? BestAnswer() : "";
      if (answer.empty()) break;
      if (answers == MostAnswers) throw std::runtime_error("The player is told again and again");
      Give(answer);
      _road.Player().WaitForRest();
    }
    return answers > 0;
  }

  void Give(const std::string& answer) {
    if (answer == _rules.repeats) _isAnswered = true;
    _road.Player().Tap(answer);
  }

  // A call that hangs hasn't done its harm yet.
  void Settle() {
    Player& player = _road.Player();
    do {
      player.WaitUntil([] { return !IsAnyCallOnItsWay(); }, [] { return "A call never ends"; });
      player.WaitForRest();
    } while (IsAnyCallOnItsWay());
  }

  std::string BestAnswer() const {
    for (const std::string& answer : _rules.answers()) {
      const Target target = FindTarget(answer, {.wholeOnly = true});
      if (target.object && target.problem.empty()) return answer;
    }
    return "";
  }

  Road& _road;
  ShakeRules _rules;
  bool _wasCalling = true;
  bool _hasStruck = false;
  bool _isAnswering = false;
  bool _isAnswered = _rules.hasStruck();  // before a restart
};

}  // namespace

void Shake(Road& road, ShakeRules rules) {
  const auto trial = std::make_shared<Trial>(road, std::move(rules));
  road.Player().SetPatience(Patience);
  road.PassOver("shot");
  road.Allow([trial](const std::string& error) { return trial->Expects(error); });
  road.SetEnding([trial](const RoadStep& step) { return trial->CutsShort(step); }, [trial] { trial->Judge(); });
}

}  // namespace Engine
