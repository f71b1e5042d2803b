#pragma once

#include <string>
#include <vector>

#include "engine/ui/InputField.h"
#include "game/foundation/reactive/ReactiveVariables.h"

// A typed text as a value that lists filter and sort by. It follows when the player has ended typing, or has cleared
// the field.
class InputFieldDataHolder : public Component {
 public:
  const ReadOnlyProperty<std::string>& Data() const { return _data; }
  void SetValue(const std::string& value);
  void ResetInputField() { SetValue(""); }
  void ResetFilter() { ResetInputField(); }

  FIELDS(InputFieldDataHolder, Component, _inputField)
  OPERATIONS(InputFieldDataHolder, ResetInputField, ResetFilter)

 protected:
  void OnCreated() override;

 private:
  Ref<Engine::InputField> _inputField;  // by itself the one on its object
  Property<std::string> _data;
};

// Keeps a field and a shared variable the same, so that the text outlives the screen it was typed on.
class InputFieldController : public Component {
 public:
  void SetInputFieldValue(const std::string& value) { _inputFieldDataHolder->SetValue(value); }
  void RefreshDataValue(const std::string& value) { _inputFieldValueReactiveVariable->SetValue(value); }

  FIELDS(InputFieldController, Component, _inputFieldValueReactiveVariable, _inputFieldDataHolder)

 protected:
  void OnCreated() override;
  void OnDestroyed() override { RefreshDataValue(""); }

 private:
  Ref<StringReactiveVariable> _inputFieldValueReactiveVariable;
  Ref<InputFieldDataHolder> _inputFieldDataHolder;
};
