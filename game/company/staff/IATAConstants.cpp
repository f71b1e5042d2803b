/*
 * Turns staff levels and characteristic values into texts, pictures, colours and gauges.
 * LookOfLevel is the one table behind the level functions, and InShownSteps brings points and
 * percentages to one scale before they are cut to whole steps. The views fill name and icon
 * through the base Init, then each shows the value its own way: as a gauge with text, as plus
 * signs, or as a coloured text.
 */
#include "game/company/staff/IATAConstants.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

COMPONENT(StaffIATACaracElement)
COMPONENT(StaffIATACaracImpactElement)
COMPONENT(StaffIATACaracValueDisplay)

namespace IATAConstants {
namespace {

struct LevelLook {
  std::string_view textKey;
  std::string_view picto;
};

LevelLook LookOfLevel(int level) {
  switch (level) {
    case Recruit: return {"BaseTranslation/Workers/Recruits", "Picto_Recrue"};
    case EntryLevel: return {"BaseTranslation/Workers/Entry", "Picto_Debutant"};
    case Professional: return {"BaseTranslation/Workers/Pros", "Picto_Professionnel"};
    case Manager: return {"BaseTranslation/Workers/Managers", "Picto_Manager"};
    default: return {};
  }
}

std::string TextOrNothing(std::string_view key) { return key.empty() ? "" : Translation(key); }

// In the smallest unit that is shown: points, or tenths of a percent.
float InShownSteps(float value, bool isPercent) { return isPercent ? value / 10 : value; }

}  // namespace

std::string_view GetEmployeeLevelTranslationKey(int level) { return LookOfLevel(level).textKey; }
std::string GetEmployeeLevelName(int level) { return TextOrNothing(GetEmployeeLevelTranslationKey(level)); }
std::string_view PictoLevel::GetPicto(int level) { return LookOfLevel(level).picto; }

std::string GetCaractValueLabelText(float value, bool isPercent) {
  // Cut towards zero, so a gain is not shown before it is reached: 256 hundredths of a percent are
  // 25.6 tenths, cut to 25 and shown as +2.5%.
  const double steps = std::trunc(InShownSteps(value, isPercent));
  // A value cut to zero gets no plus, and a negative number brings its own sign.
  return (steps > 0 ? "+" : "") + Wording::OnDevice(isPercent ? steps / 10 : steps, {0, 1}) + (isPercent ? "%" : "");
}

void ApplyCaractValueLabel(Engine::Label& valueLabel, float value, std::string_view caracName, bool changeColor) {
  valueLabel.SetText(GetCaractValueLabelText(value, IsInPourcentage(caracName)));
  if (changeColor) ApplyColorOnCaracLabel(valueLabel, value, caracName);
}

void ApplyColorOnCaracLabel(Engine::Label& valueLabel, float value, std::string_view caracName) {
  // The colour goes by the full value, not by the one cut for the text.
  valueLabel.SetColor(ServicesConstants::GetCaractColor(value, caracName));
}

}  // namespace IATAConstants

// ---------------------------------------------------------------- Views

void StaffIATACaracView::Init(const APIJSON::IATA::IATACarac& carac) {
  _nameLabel->SetText(IATAConstants::TextOrNothing(IATAConstants::CaracTranslations::GetTranslation(carac.name)));
  CVTools::ApplySprite(*_icon, IATAConstants::IconSprite::GetIcon(carac.name));
}

void StaffIATACaracElement::Init(const APIJSON::IATA::IATACarac& carac) {
  StaffIATACaracView::Init(carac);
  UpdateGauge(carac.value, carac.name);
}

void StaffIATACaracElement::UpdateGauge(float value, std::string_view caracName) {
  using namespace IATAConstants;
  const bool isPercent = IsInPourcentage(caracName);
  // The gauge shows the part that the label cuts off: with sign 1, 3.25 points fill it to 0.25
  // beside +3, and 256 hundredths of a percent fill it to 0.6.
  const float steps = InShownSteps(static_cast<float>(GetSignCarac(caracName)) * value, isPercent);
  _gauge->SetGaugeFill(steps - std::trunc(steps), GetCaractValueLabelText(value, isPercent), true);
}

void StaffIATACaracImpactElement::Init(const APIJSON::IATA::IATACarac& carac) {
  constexpr float mostSigns = 100;  // whatever a reply says
  StaffIATACaracView::Init(carac);
  // 2.3 gives three pluses, and 250 is held to 100. Zero and below give none, which keeps a
  // negative number out of the conversion to a length.
  const float signs = carac.value > 0 ? std::min(std::ceil(carac.value), mostSigns) : 0;
  _impactLabel->SetText(std::string(static_cast<std::size_t>(signs), '+'));
}

void StaffIATACaracValueDisplay::Init(const APIJSON::IATA::IATACarac& carac) {
  StaffIATACaracView::Init(carac);
  IATAConstants::ApplyCaractValueLabel(*_valueLabel, carac.value, carac.name, true);
}
