#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/ui/footers/FooterButtons.h"

// A text field in the footer. It stays as it is when the footer is disabled.
class FooterInput : public FooterButtonBehaviour {
 public:
  Engine::InputField& Input() const { return *_input; }

  void Reset() override;
  void Save(Parameters& choice) const override { choice.Set("text", _savedText); }
  void Load(const Parameters& savedButton) override { _input->SetText(savedButton.GetOr("text", _savedText)); }

  FIELDS(FooterInput, FooterButtonBehaviour, _input)

 protected:
  void OnCreated() override;
  virtual void InputChanged() { _savedText = _input->Text(); }
  virtual void InputSubmitted() { _savedText = _input->Text(); }  // or left

 private:
  Routine Submit();

  Ref<Engine::InputField> _input;  // by itself the one on its object
  std::string _savedText;
};

class FooterSearchButton : public FooterInput {
 public:
  // What was typed just before the footer went is searched for now.
  void Load(const Parameters& savedButton) override {
    FooterInput::Load(savedButton);
    InputSubmitted();
  }

  static Signal<std::string>& OnSearchChanged();
  static Signal<std::string>& OnSearchSubmitted();

  FIELDS(FooterSearchButton, FooterInput)

 private:
  void InputChanged() override;
  void InputSubmitted() override;
};
