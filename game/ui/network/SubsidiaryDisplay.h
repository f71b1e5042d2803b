#pragma once

#include <vector>

#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/world/records/Hubs.h"

// Greys out, hides and switches off what its layout lists, when what it shows belongs to a subsidiary. It undoes
// nothing: a view that is filled again has a second one, for the other statuses.
class SubsidiaryDisplay : public Component {
 public:
  using FrozenStatus = APIJSON::DUV_HUBS::HubStatus;

  virtual void Init(FrozenStatus hubStatus);
  bool ShouldBeDisplay(FrozenStatus hubStatus) const;
  static void InitAll(const std::vector<Ref<SubsidiaryDisplay>>& displays, FrozenStatus hubStatus);

  FIELDS(SubsidiaryDisplay, Component, _frozenStatusConcerned, _frozenBackgroundStyle, _backgrounds, _unavalaibleLabels,
         _otherLowAlphaElements, _objectsToShow, _objectsToHide, _togglersToDisable, _greyedOutText,
         _behavioursToDisable, _collidersToDisable)

 private:
  std::vector<FrozenStatus> _frozenStatusConcerned{FrozenStatus::Frozen, FrozenStatus::BeingUnfrozen};
  Ref<UISpriteStyleData> _frozenBackgroundStyle;
  std::vector<Ref<UISpriteStyleApplier>> _backgrounds;
  std::vector<Ref<Engine::Label>> _unavalaibleLabels;
  std::vector<Ref<Engine::Graphic>> _otherLowAlphaElements;
  std::vector<Ref<Engine::Object>> _objectsToShow;
  std::vector<Ref<Engine::Object>> _objectsToHide;
  std::vector<Ref<UIElementToggler>> _togglersToDisable;
  std::vector<Ref<Engine::Graphic>> _greyedOutText;
  std::vector<Ref<Component>> _behavioursToDisable;
  std::vector<Ref<Engine::TouchGate>> _collidersToDisable;
};
