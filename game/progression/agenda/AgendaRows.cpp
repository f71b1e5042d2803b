/*
 * Draws one objective of the agenda as a row that unfolds, in one of two kinds chosen by the
 * guidedTour argument of Init. A plain row copies in its step lines when it unfolds and destroys
 * them when it folds. A guided row keeps one button in the same table, which starts the tour or
 * takes the welcome gift. Init has to come before any unfolding, since the later methods read the
 * objective and the kind that it stores.
 */
#include "game/progression/agenda/AgendaRows.h"

#include <algorithm>

#include "engine/ui/Motion.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/ShopCalls.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/notifications/Doors.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/progression/agenda/ObjectiveManager.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/ui/shared/IsThere.h"
#include "game/world/DUVContainer.h"

using APIJSON::AGENDA::Achievement;
using APIJSON::AGENDA::Step;

COMPONENT(AgendaObjective)
FIELDS_DEFINED(AgendaObjective, Component, _objectiveTitle, _objectiveDescription, _objectiveProgression,
               _objectiveReward, _giftSprite, _accomplishedSprite, _companyBonusContainer, _companyBonusIcon,
               _companyBonusTitle, _subObjectivePrefab, _subObjectivesTable, _arrow, _openButton, _background)

namespace {

constexpr float FinishedAlpha = 0.3f;
constexpr float AccomplishedAlpha = 0.5f;
constexpr double UnfoldDuration = 0.2;

std::string RewardText(int amount, const std::string& type) {
  return RewardPopupManager::GetObjectiveRewardValue(RewardPopupManager::GetObjectiveRewardAmount(amount, type), type);
}

// ---------------------------------------------------------------- A step

class AgendaSubObjective : public Component {
 public:
  void Init(const Achievement& objective, const Step& step, bool isCurrent) {
    _subObjectiveTitle->SetText(objective.libele + ": " + Wording::Count(step.successValue));
    const bool isObtained = IsObtained(objective, step);
    _subObjectiveReward->SetText(isObtained ? Translation("MenuRoot/Agenda/Obtained")
                                            : GetRewardDisplay(objective, step));
    if (isObtained) _subObjectiveReward->SetColor(_greenReward);
    if (_subObjectiveSelectionBackground) _subObjectiveSelectionBackground->SetActive(isCurrent);
  }

  FIELDS(AgendaSubObjective, Component, _subObjectiveTitle, _subObjectiveReward, _subObjectiveSelectionBackground,
         _greenReward)

 private:
  // The last step has displayOrder equal to maxSteps, so orders count from 1: at currentStep 2 of
  // 5, steps 1 and 2 are obtained and 3 is not. At 5 of 5 the first test no longer applies, and
  // the last step is obtained only once the objective is completed. Earlier steps then give false,
  // which goes unseen as long as stepList is in order, because AddSubObjectives starts at the last
  // one.
  static bool IsObtained(const Achievement& objective, const Step& step) {
    if (objective.currentStep != objective.maxSteps && step.displayOrder - 1 < objective.currentStep) return true;
    return step.displayOrder == objective.maxSteps && objective.isCompleted;
  }
  static std::string GetRewardDisplay(const Achievement& objective, const Step& step) {
    return RewardText(step.rewardAmount, step.rewardType.empty() ? objective.rewardType : step.rewardType);
  }

  Ref<Engine::Label> _subObjectiveTitle;
  Ref<Engine::Label> _subObjectiveReward;
  Ref<Engine::Object> _subObjectiveSelectionBackground;  // may be missing
  Color _greenReward{0.4f, 1, 0, 1};
};
COMPONENT(AgendaSubObjective)

// ---------------------------------------------------------------- A guided tour

// The button that leads to an objective, or takes the welcome gift.
class AgendaGuidedTourObjective : public Component {
 public:
  // Whether there is a way to it.
  bool Init(const Achievement& objective) {
    const bool isGift = objective.appName == AgendaObjective::WelcomeGiftId;
    Engine::SetTextOf(*_objectiveButton->Object(), Translation(isGift ? "GuidedTour/WelcomeGift/Claim" : "Agenda/Go"));
    _objectiveButton->Clicked().Add(
        Lifetime(), [this, isGift, id = objective.appName] { isGift ? GetWelcomeGift() : StartGuidedTour(id); });
    const ObjectiveManager& manager = *Ref(ObjectiveManager::Instance());
    // The gift is a way in itself. Any other objective needs the starting door to be there and
    // must not be listed by the manager as one without a tour. The row can unfold only when this
    // is true.
    return isGift || (IsThere(Doors::StartGuidedTour) && !manager.ObjectiveHasNoGuidedTour(objective));
  }

  FIELDS(AgendaGuidedTourObjective, Component, _objectiveButton, _welcomeGiftToken)

 private:
  static void StartGuidedTour(const std::string& objectiveId) {
    // A locked feature ends in a popup and leaves the agenda open, since the return comes before
    // the panel is closed.
    if (objectiveId == "services_activate" && Doors::FeatureIsLocked("services")) {
      return HomePopupManager::Tell("TeachingFunnel/LockedFeaturePopup/Title",
                                    Translation("TeachingFunnel/LockedFeaturePopup/Content/Service"));
    }
    const std::vector<std::string> guidedObjectives = Doors::GuidedObjectiveIds();
    if (std::ranges::count(guidedObjectives, objectiveId) > 0) {
      Doors::StartGuidedObjective(objectiveId);
    } else {
      Doors::StartGuidedTour(objectiveId, true);
    }
    LeftOverlayPanelManager::StaticCloseIfOpened();
  }

  void GetWelcomeGift() {
    const GameNotificationHandler* notifications = GameNotificationHandler::Instance();
    // No handler and no gift both end as 0, and the click then does nothing: the panel stays open
    // and no event is tracked.
    const int giftId = notifications ? notifications->WelcomeGiftId() : 0;
    if (giftId == 0) return;
    LeftOverlayPanelManager::StaticCloseIfOpened();
    TrackingTools::TrackEvent("step23_2_agenda_validation");
    AdjustUtils::TrackEvent(_welcomeGiftToken);
    const auto& hubs = Single<DUVContainer>().Hubs().Value();
    // A player without hubs sends an empty hub, since front() needs a list that holds something.
    const std::string hub = hubs.empty() ? "" : WriteNumber(hubs.front()->id);
    Api::OldShopCalls::GiftRequest(WriteNumber(giftId), hub) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime());
  }

  Ref<Engine::Button> _objectiveButton;
  Ref<Adjust::AdjustToken> _welcomeGiftToken;
};
COMPONENT(AgendaGuidedTourObjective)

}  // namespace

// ---------------------------------------------------------------- The row

void AgendaObjective::OnCreated() {
  _openButton->Clicked().Add(Lifetime(), [this] { AddOrRemoveSubObjectives(); });
}

void AgendaObjective::Init(const Achievement& objective, bool guidedTour) {
  _objective = objective;
  _guidedTour = guidedTour;
  _objectiveTitle->SetText(objective.objectiveName);
  _objectiveDescription->SetText(objective.description);
  SetObjectiveReward();
  // A target of 0 gives an empty gauge instead of a division by zero. The casts keep the fraction:
  // 30 of 120 fills 0.25, where whole numbers would give 0.
  const float progress = objective.successValue == 0
                             ? 0
                             : static_cast<float>(objective.currentValue) / static_cast<float>(objective.successValue);
  _objectiveProgression->SetGaugeFill(
      progress, Wording::Count(objective.currentValue) + " / " + Wording::Count(objective.successValue), true);
  if (!guidedTour) return;
  _giftSprite->SetActive(objective.appName == WelcomeGiftId);
  const bool unfolds = _subObjectivesTable->RequireDownward<AgendaGuidedTourObjective>(true).Init(objective);
  _openButton->SetInteractable(unfolds);
  _arrow->Object()->SetActive(unfolds);
  // Comes last, since it switches off the open button and the arrow that the lines above may just
  // have switched on.
  if (objective.isCompleted) SetAccomplished();
}

bool AgendaObjective::ObjectiveIsFinished() const {
  return _objective.currentStep == _objective.maxSteps && _objective.isCompleted;
}

void AgendaObjective::SetObjectiveReward() {
  const auto bonus = ObjectiveManager::GetRewardCompanyBonus(_objective.rewardType);
  // A guided row never counts as finished here; Init marks it through SetAccomplished instead.
  const bool isFinished = !_guidedTour && ObjectiveIsFinished();
  if (isFinished) _objectiveProgression->SetColor(CVColors::GreenGaugeColor);
  // A company bonus has its own title and icon and fades them itself, so the plain reward label is
  // left untouched.
  if (!_guidedTour && !bonus.captionKey.empty()) return FillCompanyBonusContainerInfo(bonus.captionKey, bonus.icon);
  if (isFinished) _objectiveReward->SetAlpha(_objectiveReward->Alpha() * FinishedAlpha);
  _objectiveReward->SetText(RewardText(_objective.rewardAmount, _objective.rewardType));
}

void AgendaObjective::FillCompanyBonusContainerInfo(const std::string& bonusNameKey, const std::string& bonusIconName) {
  _companyBonusContainer->SetActive(true);
  _companyBonusTitle->SetText(Format("{0} [66ff00]+{1}[-]", Translation(bonusNameKey), _objective.rewardAmount));
  _companyBonusIcon->SetSprite(bonusIconName);
  if (!ObjectiveIsFinished()) return;
  // The fade multiplies the alpha that the title already has, so 0.8 becomes 0.24.
  _companyBonusTitle->SetAlpha(_companyBonusTitle->Alpha() * FinishedAlpha);
  _companyBonusIcon->SetAlpha(_companyBonusIcon->Alpha() * FinishedAlpha);
}

void AgendaObjective::SetAccomplished() {
  _objectiveProgression->SetColor(CVTools::HexToColor("#63d417"));
  _accomplishedSprite->SetActive(true);
  _openButton->SetInteractable(false);
  _arrow->Object()->SetActive(false);
  _background->SetAlpha(AccomplishedAlpha);
}

// ---------------------------------------------------------------- Its steps

void AgendaObjective::AddSubObjectives() {
  // A row whose button is off cannot be unfolded by a direct call either, so an accomplished
  // guided row stays shut.
  if (Open || !_openButton->Interactable()) return;
  Open = true;
  ShowOpen(true);
  if (_guidedTour) return;
  const int reached = _objective.currentStep;
  // Index from 0 of the step being worked on: at currentStep 2 of 5 it is 2, the third step. At 5
  // of 5 but not completed, the min holds it at 4, the last one. A finished objective gives -1,
  // which matches no line, so none is highlighted.
  const int current = ObjectiveIsFinished() ? -1 : std::min(reached, _objective.maxSteps - 1);
  // Starts one step back so that the step obtained last heads the list: currentStep 2 starts at
  // index 1, while 0 and 1 both start at 0.
  for (int i = std::max(reached - 1, 0); i < std::ssize(_objective.stepList); ++i) {
    auto* row = _subObjectivePrefab->Copy(_subObjectivesTable.Get());
    row->Require<AgendaSubObjective>().Init(_objective, _objective.stepList[static_cast<std::size_t>(i)], i == current);
  }
}

void AgendaObjective::RemoveSubObjectives() {
  if (!std::exchange(Open, false)) return;
  ShowOpen(false);
  // The button of a guided row is kept for the next unfolding. Only step lines are destroyed, and
  // AddSubObjectives makes them anew from the stored objective.
  if (_guidedTour) return;
  const std::vector<Engine::Object*> rows = _subObjectivesTable->Children();
  for (Engine::Object* row : rows) row->Destroy();
}

void AgendaObjective::ShowOpen(bool open) {
  _subObjectivesTable->SetActive(open);
  RotateTo(*_arrow, open ? 180.f : 0.f, UnfoldDuration);
  Engine::Group* steps = _subObjectivesTable->Get<Engine::Group>();
  // Folding hides the table at once, with no fade, and a table without a group simply appears.
  if (!open || !steps) return;
  steps->SetAlpha(0);
  FadeTo(*steps, 1, UnfoldDuration);
}
