/*
 * Writes the characteristics of services as an icon, a name and a signed, coloured value. Both the
 * service lines and the research pages go through ApplyCaractValueLabel, so their values look the
 * same.
 */
#include "game/company/services/Characteristics.h"

#include <cmath>

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

COMPONENT(ServicesCaractBonusElement)
COMPONENT(CaractTotalRow)

Color ServicesConstants::GetCaractColor(double value, std::string_view key) {
  // Tiny remainders of calculation count as zero and get the neutral colour.
  if (std::abs(value) < 0.001) return CVColors::BaseColor;
  // The key's sign tells which direction is good: -3 with a sign of -1 gives 3 and the positive
  // colour.
  return value * GetSignCarac(key) > 0 ? CVColors::PositiveNumberColor : CVColors::NegativeRedColor;
}

void ServicesConstants::ApplyCaractValueLabel(Engine::Label& label, double value, std::string_view key) {
  const std::string number =
      Caract::IsInPourcentage(key) ? Wording::OnDevice(value, {1, 1}) + "%" : Wording::OnDevice(value, {0, 10});
  label.SetText((value > 0 ? "+" : "") + number);
  label.SetColor(GetCaractColor(value, key));
}

void ServicesCaractBonusElement::Init(std::string_view caractTag, std::string_view nameTxt, double value) {
  if (_icon) CVTools::ApplySprite(*_icon, ServicesConstants::Caract::GetPictoFromCaract(caractTag));
  _nameLabel->SetText(nameTxt);
  ServicesConstants::ApplyCaractValueLabel(*_valueLabel, value, caractTag);
}

// Reads caract, which has to be set before the row is created.
void CaractTotalRow::OnCreated() {
  CVTools::ApplySprite(*_icon, ServicesConstants::Caract::GetPictoFromCaract(caract));
  _nameLabel->SetText(Translation(ServicesConstants::Caract::GetTranslationKey(caract)));
}

// Gives the first matching row, or null, which callers have to test.
CaractTotalRow* CaractTotalRow::Find(const Engine::Object& rows, std::string_view key) {
  for (CaractTotalRow* row : rows.GetAllDownward<CaractTotalRow>(true)) {
    if (row->caract == key) return row;
  }
  return nullptr;
}
