#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/world/records/Hubs.h"

// Greys out, hides and switches off what its layout lists, when what it shows belongs to a subsidiary. Any other status
// takes that back, but for what the screen has set since: a screen fills its labels and styles first, then calls Init.
class SubsidiaryDisplay : public Component {
 public:
  using FrozenStatus = APIJSON::DUV_HUBS::HubStatus;

  // A hub runs as one until it has been taken back.
  static bool IsSubsidiary(FrozenStatus hubStatus) {
    return hubStatus == FrozenStatus::Frozen || hubStatus == FrozenStatus::BeingUnfrozen;
  }

  virtual void Init(FrozenStatus hubStatus);
  bool ShouldBeDisplay(FrozenStatus hubStatus) const;
  static void InitAll(const std::vector<Ref<SubsidiaryDisplay>>& displays, FrozenStatus hubStatus);

  FIELDS(SubsidiaryDisplay, Component, _frozenStatusConcerned, _frozenBackgroundStyle, _backgrounds, _unavalaibleLabels,
         _otherLowAlphaElements, _objectsToShow, _objectsToHide, _togglersToDisable, _greyedOutText,
         _behavioursToDisable, _collidersToDisable)

 protected:
  // Until the next Init.
  void ChangeText(const Ref<Engine::Label>& label, const std::string& text);
  void ChangeColor(const Ref<Engine::Graphic>& graphic, const Color& color);

 private:
  template <class Part, class Get, class Set, class Value>
  void Change(const Ref<Part>& part, Get get, Set set, const Value& value);
  void Undo();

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

  std::vector<std::function<void()>> _undoSteps;
};

class AircraftDetailsSubsidiaryDisplay : public SubsidiaryDisplay {
 public:
  void Init(FrozenStatus hubStatus) override;

  FIELDS(AircraftDetailsSubsidiaryDisplay, SubsidiaryDisplay, (CheckA, "checkA"), (CheckD, "checkD"), (ROI, "roi"))

 private:
  Ref<Engine::Label> CheckA;
  Ref<Engine::Label> CheckD;
  Ref<Engine::Graphic> ROI;
};
