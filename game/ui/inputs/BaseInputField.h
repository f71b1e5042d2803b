#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/foundation/Engine.h"

// Base of components beside a text field that follow what is typed.
class BaseInputField : public Component {
 public:
  Engine::InputField& InputField() const { return *_inputField; }
  Engine::Label* Placeholder() const { return InputField().Placeholder(); }

  FIELDS(BaseInputField, Component)

 protected:
  void OnCreated() override {  // overriding ones call this first
    _inputField = Object()->Get<Engine::InputField>();
    InputField().Changed().Add(Lifetime(), [this](const std::string& text) { OnValueChanged(text); });
  }
  virtual void OnValueChanged(const std::string& text) = 0;

 private:
  Ref<Engine::InputField> _inputField;
};
