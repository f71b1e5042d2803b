/*
 * Checks a new e-mail or password while it is typed and sends it to the server. The base class
 * owns the two fields, their marks, the button and the error line; the derived classes supply the
 * rule and the request. Each change of a field runs through the virtual ListenInputChange(), which
 * renews the marks and the button. A click runs the derived request, which goes through Send() and
 * ends in the update signal or in an error message.
 */
#include "game/startup/account/AccountInputs.h"

#include "game/api/AccountCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/settings/Connection.h"

COMPONENT(EditEmailInputView)
COMPONENT(EditPasswordInputView)

FIELDS_DEFINED(EditAccountInfoView, Component, _firstInput, _firstInputFeedbackSprite, _confirmationInput,
               _confirmationInputFeedbackSprite, _validationToggler, _validationButton, _errorLabel, _nextLogin)

// ---------------------------------------------------------------- Two fields and a button

void EditAccountInfoView::OnCreated() {
  for (const Ref<Engine::InputField>& input : {_firstInput, _confirmationInput}) {
    input->Changed().Add(Lifetime(), [this] { ListenInputChange(); });
  }
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { ResetValue(); });
}

void EditAccountInfoView::InitView() {
  // Without this, each opening would add one more action, and a single click would send several
  // requests.
  _validationButton->Clicked().Clear();
  _validationButton->Clicked().Add(GetValidationAction());
  RefreshFeedback();
  // The fields may still hold texts from the last opening, so the button's state is worked out
  // from them again.
  _validationToggler->Enable(AreBothInputValid());
  DisplayErrorMessage("");
}

void EditAccountInfoView::ResetValue() {
  _firstInput->SetText("");
  _confirmationInput->SetText("");
}

void EditAccountInfoView::DisplayErrorMessage(std::string_view message) {
  _errorLabel->Object()->SetActive(!message.empty());
  _errorLabel->SetText(message);
}

void EditAccountInfoView::ListenInputChange() {
  RefreshFeedback();
  _validationToggler->Enable(AreBothInputValid());
}

bool EditAccountInfoView::AreBothInputValid() const {
  return !InputValue().empty() && IsInputValid(InputValue()) && InputValue() == _confirmationInput->Text();
}

void EditAccountInfoView::RefreshFeedback() {
  _firstInputFeedbackSprite->Object()->SetActive(!InputValue().empty());
  SetValidationFeedback(*_firstInputFeedbackSprite, IsInputValid(InputValue()));
  _confirmationInputFeedbackSprite->Object()->SetActive(!_confirmationInput->Text().empty());
  // Ticks when the whole entry is acceptable, not merely when the texts match: the same invalid
  // text typed twice gets two crosses.
  SetValidationFeedback(*_confirmationInputFeedbackSprite, AreBothInputValid());
}

void EditAccountInfoView::SetValidationFeedback(Engine::Image& sprite, bool isValid) {
  sprite.SetSprite(isValid ? ValidSpriteName : WrongSpriteName);
  sprite.SetColor(isValid ? Color::White() : Color(1, 0, 0));
}

// The common way out for both kinds. An earlier error disappears before the call starts, and a new
// one stands in the label until the next attempt or opening.
void EditAccountInfoView::Send(const Observable<Unit>& call) {
  DisplayErrorMessage("");
  call | RetryWithDefaultPopup() |
      Subscribe(
          Lifetime(),
          [this, accepted = InputValue()] {
            if (_nextLogin) _nextLogin->SetValue(accepted);
            // Signalled after the next login is set, so listeners already find the new value
            // there.
            _onInfoUpdated();
          },
          [this](const std::exception_ptr& error) {
            DisplayErrorMessage(Api::WebRequest::GetErrorMessage(error).ToString());
          });
}

// ---------------------------------------------------------------- E-mail

bool EditEmailInputView::IsEmail(const std::string& input) {
  static const Engine::Regex address(
      R"(^([\w\-.+]+)@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.)|(([\w\-]+\.)+))([a-zA-Z]{2,4}|[0-9]{1,3})(\]?)$)");
  return address.IsIn(input);
}

void EditEmailInputView::EditEmailRequest() {
  Send(Api::AccountCalls::UpdateEmail(InputValue(), "") | Map([] { return Unit(); }));
}

// ---------------------------------------------------------------- Password

bool EditPasswordInputView::IsLongEnough(const std::string& input) { return Engine::Utf16Length(input) >= LengthMin; }

// Whatever is neither letter nor decimal digit counts as special, even a space: "abc 1234" passes,
// "abcd1234" doesn't. Letters and digits of other scripts count too.
bool EditPasswordInputView::HasSpecialAndNumberAndLetterCharacter(const std::string& input) {
  static const Engine::Regex letter(R"(\p{L})");
  static const Engine::Regex digit(R"(\p{Nd})");
  static const Engine::Regex special(R"([^\p{L}\p{Nd}])");
  return letter.IsIn(input) && digit.IsIn(input) && special.IsIn(input);
}

void EditPasswordInputView::InitView() {
  EditAccountInfoView::InitView();
  ShowRules();
}

// The base class calls this for both fields, so the marks of the rules follow each change along
// with the ticks and crosses.
void EditPasswordInputView::ListenInputChange() {
  EditAccountInfoView::ListenInputChange();
  ShowRules();
}

void EditPasswordInputView::ShowRules() {
  SetValidationFeedback(*_characterLengthIndicator, IsLongEnough(InputValue()));
  SetValidationFeedback(*_specialCharacterIndicator, HasSpecialAndNumberAndLetterCharacter(InputValue()));
}

void EditPasswordInputView::EditPasswordRequest() {
  Send(Api::AccountCalls::UpdatePassword(InputValue()) | Map([] { return Unit(); }));
}
