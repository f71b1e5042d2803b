#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/ui/controls/UIGauge.h"
#include "game/world/records/Agenda.h"

// An objective in the agenda's list. It unfolds: one of several steps shows those that are still to come, one with a
// guided tour the button that starts it.
class AgendaObjective : public Component {
 public:
  using Achievement = APIJSON::AGENDA::Achievement;
  static constexpr const char* WelcomeGiftId = "gift_get";

  void Init(const Achievement& objective, bool guidedTour);

  void AddOrRemoveSubObjectives() { Open ? RemoveSubObjectives() : AddSubObjectives(); }
  void AddSubObjectives();
  void RemoveSubObjectives();
  bool Open = false;

  FIELDS_DECLARED(AgendaObjective)

 private:
  void OnCreated() override;
  bool ObjectiveIsFinished() const;
  void SetObjectiveReward();
  void FillCompanyBonusContainerInfo(const std::string& bonusNameKey, const std::string& bonusIconName);
  void SetAccomplished();
  void ShowOpen(bool open);

  Ref<Engine::Label> _objectiveTitle;
  Ref<Engine::Label> _objectiveDescription;
  Ref<UIGauge> _objectiveProgression;
  Ref<Engine::Label> _objectiveReward;
  Ref<Engine::Object> _giftSprite;  // of a row with a guided tour, as the accomplished mark
  Ref<Engine::Object> _accomplishedSprite;
  Ref<Engine::Object> _companyBonusContainer;  // of a row without, as the two on it
  Ref<Engine::Image> _companyBonusIcon;
  Ref<Engine::Label> _companyBonusTitle;
  Ref<Engine::Object> _subObjectivePrefab;
  Ref<Engine::Object> _subObjectivesTable;
  Ref<Engine::Rect> _arrow;
  Ref<Engine::Button> _openButton;
  Ref<Engine::Group> _background;

  Achievement _objective;
  bool _guidedTour = false;
};
