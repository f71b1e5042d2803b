/*
 * Changes the listed parts of a screen for certain hub statuses and records how to take each
 * change back. Every Init first runs the steps that the last one left, then sends the parts
 * through Change, which stores the old value before it sets the new one. A subclass adds its own
 * changes after the base Init, so that they join the same list. GreyFigures stands apart: it
 * follows its own enabling and disabling and remembers no earlier look.
 */
#include "game/ui/network/SubsidiaryDisplay.h"

#include <algorithm>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"

COMPONENT(SubsidiaryDisplay)
COMPONENT(AircraftDetailsSubsidiaryDisplay)

bool SubsidiaryDisplay::ShouldBeDisplay(FrozenStatus hubStatus) const {
  // With an empty list no status matches, and Init then only undoes.
  return std::ranges::find(_frozenStatusConcerned, hubStatus) != _frozenStatusConcerned.end();
}

template <class Part, class Get, class Set, class Value>
void SubsidiaryDisplay::Change(const Ref<Part>& part, Get get, Set set, const Value& value) {
  // The old value is read here, before the set below overwrites it. The step puts it back only if
  // the part still exists and still has our value: an alpha taken from 1 to 0.3 returns to 1, but
  // one that the screen has set to 0.8 since stays at 0.8.
  _undoSteps.push_back([=, before = Value(std::invoke(get, *part))] {
    if (part && std::invoke(get, *part) == value) std::invoke(set, *part, before);
  });
  std::invoke(set, *part, value);
}

void SubsidiaryDisplay::ChangeText(const Ref<Engine::Label>& label, const std::string& text) {
  Change(label, &Engine::Label::Text, &Engine::Label::SetText, text);
}

void SubsidiaryDisplay::ChangeColor(const Ref<Engine::Graphic>& graphic, const Color& color) {
  const auto set = [](Engine::Graphic& part, const Color& to) { part.SetColor(to); };
  Change(graphic, &Engine::Graphic::GetColor, set, color);
}

void SubsidiaryDisplay::Undo() {
  // Emptied before the steps run, so none of them can run twice.
  const auto steps = std::exchange(_undoSteps, {});
  // Newest first, because a part may be changed twice. If a text went from A to B to C, the last
  // step finds C and restores B, then the first finds B and restores A. In the other order the
  // first would find C, do nothing, and B would remain.
  std::for_each(steps.rbegin(), steps.rend(), [](const auto& step) { step(); });
}

void SubsidiaryDisplay::Init(FrozenStatus hubStatus) {
  // Must come before any change: otherwise a second Init would record the greyed look as the one
  // to return to.
  Undo();
  if (!ShouldBeDisplay(hubStatus)) return;

  const auto makeFaint = [this](const auto& graphic) {
    constexpr float lowAlpha = 0.3f;
    Change(graphic, &Engine::Graphic::Alpha, &Engine::Graphic::SetAlpha, lowAlpha);
  };
  const auto disable = [this](const auto& part) { Change(part, &Component::Enabled, &Component::SetEnabled, false); };
  // The state of a toggler is read from the Selectable on its object; without one it counts as
  // off.
  const auto isOn = [](const UIElementToggler& toggler) {
    const auto* control = toggler.Object()->Get<Engine::Selectable>();
    return control && control->Interactable();
  };
  for (const auto& background : _backgrounds) {
    Change(background, &UISpriteStyleApplier::GetStyle, &UISpriteStyleApplier::SetStyle, _frozenBackgroundStyle);
  }
  for (const auto& label : _unavalaibleLabels) {
    ChangeText(label, Translation("BaseTranslation/Unavailable"));
    makeFaint(label);
  }
  for (const auto& element : _otherLowAlphaElements) makeFaint(element);
  for (const auto& object : _objectsToShow) Change(object, &Engine::Object::Active, &Engine::Object::SetActive, true);
  // Runs after the showing, so an object in both lists ends up hidden.
  for (const auto& object : _objectsToHide) Change(object, &Engine::Object::Active, &Engine::Object::SetActive, false);
  for (const auto& toggler : _togglersToDisable) Change(toggler, isOn, &UIElementToggler::Enable, false);
  for (const auto& text : _greyedOutText) ChangeColor(text, CVColors::BaseGreyedOutColor);
  for (const auto& behaviour : _behavioursToDisable) disable(behaviour);
  for (const auto& collider : _collidersToDisable) disable(collider);
}

void SubsidiaryDisplay::InitAll(const std::vector<Ref<SubsidiaryDisplay>>& displays, FrozenStatus hubStatus) {
  for (const auto& display : displays) display->Init(hubStatus);
}

void AircraftDetailsSubsidiaryDisplay::Init(FrozenStatus hubStatus) {
  // The base comes first because its Undo would take back the changes made below. It doesn't tell
  // whether it applied anything, so the status is tested again here.
  SubsidiaryDisplay::Init(hubStatus);
  if (!ShouldBeDisplay(hubStatus)) return;
  ChangeText(CheckA, Translation("BaseTranslation/CheckA"));
  ChangeText(CheckD, Translation("BaseTranslation/CheckD"));
  ChangeColor(ROI, Color::White());
}

namespace {

// Takes the colour out of figures that must still be read, for as long as its object is shown.
class GreyFigures : public Component {
  std::vector<Ref<Engine::Graphic>> _figures;
  Color _tint = Color::White();
  FIELDS(GreyFigures, Component, _figures, _tint)

  void OnEnabled() override { Show(_tint, 1); }
  // Goes back to plain white without grey, whatever tint the figures had before.
  void OnDisabled() override { Show(Color::White(), 0); }
  void Show(const Color& tint, float grayness) const {
    for (const auto& figure : _figures) {
      if (figure) figure->SetStateTint(tint, grayness);
    }
  }
};
COMPONENT(GreyFigures)

}  // namespace
