#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/world/models/AirlineServices.h"

// How the airline's ten characteristics are shown, whatever changes them.
namespace ServicesConstants {

// Green where it is good for the airline, red where it is bad.
Color GetCaractColor(double value, std::string_view key);
// With its sign, and in its colour.
void ApplyCaractValueLabel(Engine::Label& label, double value, std::string_view key);

}  // namespace ServicesConstants

// One characteristic with its value: the layout "company/services/carac".
class ServicesCaractBonusElement : public Component {
 public:
  void Init(std::string_view caractTag, std::string_view nameTxt, double value);

  FIELDS(ServicesCaractBonusElement, Component, _icon, _nameLabel, _valueLabel)

 private:
  Ref<Engine::Image> _icon;  // may be missing
  Ref<Engine::Label> _nameLabel;
  Ref<Engine::Label> _valueLabel;
};

// The row of one characteristic among the airline's totals. It shows its own name and icon, its screen the figures.
class CaractTotalRow : public Component {
 public:
  std::string caract;  // its key
  Ref<Engine::Label> valueLabel;
  Ref<Engine::Object> maxLabel;  // says that the cap is reached
  Ref<Engine::Label> maxValueLabel;
  Ref<Engine::Label> descriptionLabel;  // may be missing

  // Null when there is none for that key.
  static CaractTotalRow* Find(const Engine::Object& rows, std::string_view key);

  FIELDS(CaractTotalRow, Component, caract, valueLabel, maxLabel, maxValueLabel, descriptionLabel, _icon, _nameLabel)

 protected:
  void OnCreated() override;

 private:
  Ref<Engine::Image> _icon;
  Ref<Engine::Label> _nameLabel;
};
