#pragma once

#include <string>
#include <string_view>

#include "game/company/services/Characteristics.h"
#include "game/ui/controls/UIGauge.h"
#include "game/world/records/Staff.h"

// The levels of the staff, and the points that it brings to the airline's characteristics.
namespace IATAConstants {

// From 0 on they are also the places in a domain's levels.
enum EmployeeLevel : int { Recruit = -1, EntryLevel = 0, Professional = 1, Manager = 2 };

// All of these are empty for a level or a tag that there isn't.
std::string_view GetEmployeeLevelTranslationKey(int level);
std::string GetEmployeeLevelName(int level);
namespace PictoLevel {
std::string_view GetPicto(int level);
}
namespace CaracTranslations {
inline constexpr auto& GetTranslation = ServicesConstants::Caract::GetTranslationKey;
}
namespace IconSprite {
inline constexpr auto& GetIcon = ServicesConstants::Caract::GetPictoFromCaract;
}

using ServicesConstants::GetSignCarac;
using ServicesConstants::Caract::IsInPourcentage;

// Whole points. A percentage comes in hundredths and is shown in tenths.
std::string GetCaractValueLabelText(float value, bool isPercent);
void ApplyCaractValueLabel(Engine::Label& valueLabel, float value, std::string_view caracName, bool changeColor);
void ApplyColorOnCaracLabel(Engine::Label& valueLabel, float value, std::string_view caracName);

}  // namespace IATAConstants

// One characteristic by its name and icon, and its value in one of three ways.
class StaffIATACaracView : public Component {
 public:
  virtual void Init(const APIJSON::IATA::IATACarac& carac);

  FIELDS(StaffIATACaracView, Component, _nameLabel, _icon)

 private:
  Ref<Engine::Label> _nameLabel;
  Ref<Engine::Image> _icon;
};

// The whole points as a text, and the way to the next one as a gauge.
class StaffIATACaracElement : public StaffIATACaracView {
 public:
  void Init(const APIJSON::IATA::IATACarac& carac) override;
  void UpdateGauge(float value, std::string_view caracName);

  FIELDS(StaffIATACaracElement, StaffIATACaracView, _gauge)

 private:
  Ref<UIGauge> _gauge;
};

// A plus for each point that is begun.
class StaffIATACaracImpactElement : public StaffIATACaracView {
 public:
  void Init(const APIJSON::IATA::IATACarac& carac) override;

  FIELDS(StaffIATACaracImpactElement, StaffIATACaracView, _impactLabel)

 private:
  Ref<Engine::Label> _impactLabel;
};

class StaffIATACaracValueDisplay : public StaffIATACaracView {
 public:
  void Init(const APIJSON::IATA::IATACarac& carac) override;

  FIELDS(StaffIATACaracValueDisplay, StaffIATACaracView, _valueLabel)

 private:
  Ref<Engine::Label> _valueLabel;
};
