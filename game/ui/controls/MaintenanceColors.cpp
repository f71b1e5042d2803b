/*
 * Turns a severity into a colour, and shows an incident's state as a tinted icon that takes its
 * colour from the same table.
 */
#include "game/ui/controls/MaintenanceColors.h"

#include <stdexcept>

#include "game/foundation/assets/SpriteHelpers.h"

namespace Helper::MaintenanceColors {

Color GetColorWithSeverity(Severity severity) {
  switch (severity) {
    case Severity::Low: return Color::FromRgba(0x6DFC0DFF);
    case Severity::Medium: return Color::FromRgba(0xFEC00DFF);
    case Severity::High: return Color::FromRgba(0xFE840DFF);
    case Severity::Ultra: return Color::FromRgba(0xFE070FFF);
  }
  // A value outside the cases gives a fully transparent colour.
  return {0, 0, 0, 0};
}

void SetIncidentLevelOnSprite(Engine::Image& sprite, IncidentState state) {
  if (state < IncidentState::None || state > IncidentState::Fatal) throw std::out_of_range("state");
  // None only hides the image; its sprite and colour stay as they were.
  sprite.Object()->SetActive(state != IncidentState::None);
  if (state == IncidentState::None) return;
  CVTools::ApplySprite(sprite, state == IncidentState::Fatal ? "Picto_IncidentGrave" : "Picto_Incident");
  // Minor borrows the colour of Medium. The other states share that of Ultra, so Fatal stands out
  // by its icon alone.
  sprite.SetColor(GetColorWithSeverity(state == IncidentState::Minor ? Severity::Medium : Severity::Ultra));
}

}  // namespace Helper::MaintenanceColors
