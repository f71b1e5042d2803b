/*
 * Turns what a player types into a property that others subscribe to, and adds small behaviours
 * around it. Typed text reaches the property when the field reports the end of typing, and
 * SetValue writes both the field and the property. The controller passes values in both directions
 * between that property and a shared variable. Further components switch an object or a control by
 * whether there is a text, clear a field or fill in its placeholder.
 */
#include "game/foundation/utils/InputFields.h"

#include "engine/ui/Button.h"
#include "game/foundation/text/Texts.h"

using Engine::InputField;

COMPONENT(InputFieldDataHolder)
COMPONENT(InputFieldController)

void InputFieldDataHolder::OnCreated() {
  if (!_inputField) _inputField = Object()->Get<InputField>();
  _inputField->Ended().Add(Lifetime(), [this](const std::string& text) { _data.SetValue(text); });
  // While typing goes on, nothing but a blank text is passed on. Lists thus reset as soon as the
  // field is emptied, yet don't filter anew at each key.
  _inputField->Changed().Add(Lifetime(), [this](const std::string& text) {
    if (IsBlank(text)) _data.SetValue(text);
  });
}

void InputFieldDataHolder::SetValue(const std::string& value) {
  const std::string text = value;  // it may be the one that is about to change
  _inputField->SetText(text);
  _data.SetValue(text);
}

void InputFieldController::OnCreated() {
  _inputFieldValueReactiveVariable->Property().Subscribe(
      Lifetime(), [this](const std::string& value) { SetInputFieldValue(value); });
  _inputFieldDataHolder->Data().Subscribe(Lifetime(), [this](const std::string& value) { RefreshDataValue(value); });
}

namespace {

// What makes no sense without a text.
class WhenInputFieldIsEmpty : public Component {
 public:
  FIELDS(WhenInputFieldIsEmpty, Component, _inputFieldDataHolder)

 protected:
  void OnCreated() override {
    _inputFieldDataHolder->Data() | Map([](const std::string& text) { return !IsBlank(text); }) |
        Subscribe(Lifetime(), [this](bool hasText) { SetInteractable(hasText); });
  }
  virtual void SetInteractable(bool interactable) = 0;

 private:
  Ref<InputFieldDataHolder> _inputFieldDataHolder;
};

// It switches off its own object, so the subscription has to outlast that: it is made once in
// OnCreated and hangs on Lifetime(), not on being enabled.
class DisableGameObjectWhenInputFieldIsEmpty : public WhenInputFieldIsEmpty {
  void SetInteractable(bool interactable) override { Object()->SetActive(interactable); }
};
COMPONENT(DisableGameObjectWhenInputFieldIsEmpty)

class DisableSelectableWhenInputFieldIsEmpty : public WhenInputFieldIsEmpty {
  void SetInteractable(bool interactable) override {
    Object()->Require<Engine::Selectable>().SetInteractable(interactable);
  }
};
COMPONENT(DisableSelectableWhenInputFieldIsEmpty)

class ClearInputFieldButton : public Component {
 public:
  FIELDS(ClearInputFieldButton, Component, _inputField)

 protected:
  void OnCreated() override {
    // This touches the field alone; a data holder learns of it through the field's own events.
    Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] { _inputField->SetText(""); });
  }

 private:
  Ref<InputField> _inputField;
};
COMPONENT(ClearInputFieldButton)

class InputFieldPlaceholderTranslator : public Component {
 public:
  FIELDS(InputFieldPlaceholderTranslator, Component, _separator, _translationKeys)

 protected:
  // Runs at each enabling, so that a translation that has changed in the meantime is picked up.
  // With the separator "/" the texts "Name" and "City" give "Name/City".
  void OnEnabled() override {
    std::vector<std::string> texts;
    for (const std::string& key : _translationKeys) texts.push_back(Translation(key));
    if (auto* field = Object()->Get<InputField>()) field->SetPlaceholder(Join(texts, _separator));
  }

 private:
  std::string _separator = "/";
  std::vector<std::string> _translationKeys;
};
COMPONENT(InputFieldPlaceholderTranslator)

}  // namespace
