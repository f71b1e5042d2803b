#include "game/ui/network/SubsidiaryDisplay.h"

#include <algorithm>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"

COMPONENT(SubsidiaryDisplay)

bool SubsidiaryDisplay::ShouldBeDisplay(FrozenStatus hubStatus) const {
  return std::ranges::find(_frozenStatusConcerned, hubStatus) != _frozenStatusConcerned.end();
}

void SubsidiaryDisplay::Init(FrozenStatus hubStatus) {
  constexpr float LowAlpha = 0.3f;
  if (!ShouldBeDisplay(hubStatus)) return;
  for (const auto& background : _backgrounds) background->SetStyle(_frozenBackgroundStyle);
  for (const auto& label : _unavalaibleLabels) {
    label->SetText(Translation("BaseTranslation/Unavailable"));
    label->SetAlpha(LowAlpha);
  }
  for (const auto& element : _otherLowAlphaElements) element->SetAlpha(LowAlpha);
  for (const auto& object : _objectsToShow) object->SetActive(true);
  for (const auto& object : _objectsToHide) object->SetActive(false);
  for (const auto& toggler : _togglersToDisable) toggler->Enable(false);
  for (const auto& text : _greyedOutText) text->SetColor(CVColors::BaseGreyedOutColor);
  for (const auto& behaviour : _behavioursToDisable) behaviour->SetEnabled(false);
  for (const auto& collider : _collidersToDisable) collider->SetEnabled(false);
}

void SubsidiaryDisplay::InitAll(const std::vector<Ref<SubsidiaryDisplay>>& displays, FrozenStatus hubStatus) {
  for (const auto& display : displays) display->Init(hubStatus);
}
