#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/controls/ButtonLooks.h"

// A new e-mail or password, typed twice. Each field has a tick or a cross beside it, and the button works once both
// agree on something valid.
class EditAccountInfoView : public Component {
 public:
  static constexpr const char* WrongSpriteName = "croix_popup2";
  static constexpr const char* ValidSpriteName = "check";

  virtual void InitView();  // for a new opening; the fields keep their texts
  void ResetValue();        // empties them
  const std::string& InputValue() const { return _firstInput->Text(); }
  void DisplayErrorMessage(std::string_view message);   // an empty one hides the line
  Signal<>& OnInfoUpdated() { return _onInfoUpdated; }  // the server has accepted it

  FIELDS_DECLARED(EditAccountInfoView)

 protected:
  void OnCreated() override;
  virtual Action GetValidationAction() = 0;
  virtual bool IsInputValid(const std::string& input) const = 0;
  virtual void ListenInputChange();

  void Send(const Observable<Unit>& call);
  static void SetValidationFeedback(Engine::Image& sprite, bool isValid);

 private:
  bool AreBothInputValid() const;
  void RefreshFeedback();

  Ref<Engine::InputField> _firstInput;
  Ref<Engine::Image> _firstInputFeedbackSprite;
  Ref<Engine::InputField> _confirmationInput;
  Ref<Engine::Image> _confirmationInputFeedbackSprite;
  Ref<UIElementToggler> _validationToggler;
  Ref<Engine::Button> _validationButton;
  Ref<Engine::Label> _errorLabel;
  Ref<StringReactiveVariable> _nextLogin;  // what the next login takes; may be missing
  Signal<> _onInfoUpdated;
};

class EditEmailInputView : public EditAccountInfoView {
 public:
  static bool IsEmail(const std::string& input);

  FIELDS(EditEmailInputView, EditAccountInfoView)

 protected:
  Action GetValidationAction() override { return Action(this, &EditEmailInputView::EditEmailRequest); }
  bool IsInputValid(const std::string& input) const override { return IsEmail(input); }

 private:
  void EditEmailRequest();
};

// Below it stands what a password needs, each with its own mark.
class EditPasswordInputView : public EditAccountInfoView {
 public:
  static constexpr std::size_t LengthMin = 8;

  static bool IsLongEnough(const std::string& input);
  static bool HasSpecialAndNumberAndLetterCharacter(const std::string& input);

  void InitView() override;

  FIELDS(EditPasswordInputView, EditAccountInfoView, _characterLengthIndicator, _specialCharacterIndicator)

 protected:
  Action GetValidationAction() override { return Action(this, &EditPasswordInputView::EditPasswordRequest); }
  bool IsInputValid(const std::string& input) const override {
    return IsLongEnough(input) && HasSpecialAndNumberAndLetterCharacter(input);
  }
  void ListenInputChange() override;

 private:
  void EditPasswordRequest();
  void ShowRules();

  Ref<Engine::Image> _characterLengthIndicator;
  Ref<Engine::Image> _specialCharacterIndicator;
};
