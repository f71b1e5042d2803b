#include "game/tutorials/funnels/TeachingFunnelUtils.h"

#include <algorithm>

#include "engine/host/NotificationCards.h"
#include "engine/scene/Rest.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Reading.h"
#include "game/tutorials/funnels/StepControls.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/navigation/ScreenDisplayer.h"
#include "game/ui/rewards/RewardPopupManager.h"

namespace TeachingFunnelUtils {
namespace {

// Dialogs and rewards are questions and answers of the step itself: they must never be left without an answer. Newer
// screens are no part of a lesson, and cover its bubble.
bool IsException(const Engine::Object& touched) {
  const HighlanderCanvas* dialogs = HighlanderCanvas::Instance();
  if (dialogs && touched.IsChildOf(dialogs->Object())) return true;
  const MicroPopup* popup = touched.GetUpward<MicroPopup>();
  if (popup && !popup->Object()->Get<GameScreenView>()) return true;
  return touched.GetUpward<Virazaz::Navigation::ScreenDisplayer>() || touched.GetUpward<RewardPopupManager>() ||
         touched.GetUpward<TeachingFunnelDelaySkipper>() || touched.GetUpward<FunnelExitButton>() ||
         Engine::IsNotificationCard(touched);
}

class PressFilter {
 public:
  PressFilter() {
    Single<Engine::Rest>().NotWhile(_lifetime, "the funnel leads on", [this] { return LeadsOn(); });
  }

  void Install(std::vector<Ref<Engine::Object>> targets) {
    _targets = std::move(targets);
    _isInstalled = true;
    _hook.Clear();
    Single<Engine::Pointers>().SetPressHook(
        _hook, [this](const Engine::Object& touched, bool) { return IsException(touched) || IsTarget(touched); });
  }
  void Release() {
    _isInstalled = false;
    _targets.clear();
    _hook.Clear();
  }

 private:
  bool IsTarget(const Engine::Object& touched) const {
    return std::any_of(_targets.begin(), _targets.end(),
                       [&](const auto& target) { return target && touched.IsChildOf(target.Get()); });
  }
  // The player has nothing to press, unless something asks him.
  bool LeadsOn() const {
    const MicroPopup* question = MicroPopup::CurrentPopup();
    if (!_isInstalled || !_targets.empty() || (question && IsException(*question->Object()))) return false;
    const HighlanderCanvas* dialogs = HighlanderCanvas::Instance();
    return !dialogs || !Engine::IsInFront(*dialogs->Object());
  }

  bool _isInstalled = false;
  std::vector<Ref<Engine::Object>> _targets;
  Lifetime _hook;
  Lifetime _lifetime;
};

}  // namespace

void PreventClickDifferentThanTargetsOrFunnelExceptions(std::vector<Ref<Engine::Object>> targets) {
  Single<PressFilter>().Install(std::move(targets));
}
void PreventAnyClickExceptFunnelExceptions() { Single<PressFilter>().Install({}); }
void ReleasePressedInterception() { Single<PressFilter>().Release(); }

float GetDelayToAllowNextStepAction(std::string_view text) {
  int words = 0;
  for (const std::string_view word : Split(text, " ")) words += !IsBlank(word);
  return std::max(1.f, static_cast<float>(words) * DelayToGoToNextStepInSecondPerWord);
}

bool IsStartedButNotFinished(const Funnel& funnel) {
  return !funnel.steps.empty() && funnel.startStep != funnel.steps.front().step;
}

}  // namespace TeachingFunnelUtils
