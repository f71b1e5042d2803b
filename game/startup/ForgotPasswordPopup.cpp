/*
 * Asks the server for a new password and shows in one label how that went. A click leads to
 * SendRequest(), which checks the input, adds a handler for each possible outcome and then makes
 * the call. The outcomes end in Answer(), which takes all the handlers away and sets the label.
 * The handlers hang on _answer, a lifetime of their own, because the events belong to the shared
 * user API and not to this popup.
 */
#include "engine/base/Url.h"
#include "engine/ui/InputField.h"
#include "game/api/OlderRequests.h"
#include "game/api/RequestErrors.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/MicroPopup.h"

namespace {

// On the landing page: has a new password sent to the account's address.
class ForgotPasswordPopup : public MicroPopup {
 public:
  FIELDS(ForgotPasswordPopup, MicroPopup, sendRequestButton, mailInput, feedbackLabel)

 protected:
  void OnStart() override {
    MicroPopup::OnStart();
    sendRequestButton->Clicked().Add(Lifetime(), [this] { SendRequest(); });
  }
  void InitializePopup(const std::string& overrideTitleTranslationKey, const std::string& spriteName) override {
    MicroPopup::InitializePopup(overrideTitleTranslationKey, spriteName);
    // Feedback from earlier use would otherwise greet the player again.
    SetFeedback("", false);
  }

 private:
  using BaseMessage = APIJSON::GLOBAL::BaseMessage;

  void SendRequest() {
    // Blanks around the address are cut off, so an input of blanks alone counts as missing and
    // sends nothing.
    const std::string email = Trim(mailInput->Text());
    if (email.empty()) return SetFeedback(Translation("LaunchScreen/LoginPopup/MissingEmail"), true);
    SetFeedback("", false);
    // Takes away the handlers of a request that is still unanswered. With two clicks in a row,
    // both sets would otherwise react to one reply.
    _answer.Clear();
    API_CV_USER& user = CV::API().User;
    user.OnPasswordRegen.Add(_answer, [this](const BaseMessage& reply) {
      // A reply that arrives properly can still be a refusal: its status decides. The fuller text
      // is preferred when there is one.
      if (reply.status != ServerConstants::RequestErrorStatus) return Answer(reply.message, false);
      Refuse(reply.fullErrorMessage.empty() ? reply.message : reply.fullErrorMessage, reply.errorCode);
    });
    user.OnPasswordRegenFailedWithInfos.Add(_answer, [this](const BaseMessage& reply) { Explain(reply); });
    user.OnPasswordRegenFailed.Add(_answer, [this](const APIResponse& response) {
      // A timeout is told like a bad connection; other codes are shown with the general text.
      response.ResponseCode == ServerConstants::TimeoutCode ? Answer(Translation("Start/LowNetwork"), true)
                                                            : Answer(GenericError(response.ResponseCode), true);
    });
    user.OnBadConnection.Add(_answer, [this] { Answer(Translation("Start/LowNetwork"), true); });
    // Comes last, when the handlers are in place, so that no outcome can be missed.
    user.RegenPassword(email);
  }

  static std::string GenericError(int code) {
    return Translation("Start/MissingPasswordPanel/Error") + "\n" + WriteNumber(code);
  }

  void Answer(const std::string& feedback, bool isError) {
    // The first outcome ends the waiting for the others, so a later event can't overwrite the
    // feedback.
    _answer.Clear();
    SetFeedback(feedback, isError);
  }
  // Without a reason from the server, the general sentence appears with the code on a line of its
  // own.
  void Refuse(const std::string& reason, int code) { Answer(reason.empty() ? GenericError(code) : reason, true); }
  // During a maintenance the server names a page that tells more.
  void Explain(const BaseMessage& reply) {
    Refuse(reply.message, reply.errorCode);
    // In this reply fullErrorMessage carries an address without its scheme, not a text for the
    // player. The browser opens only if the result passes as a web address.
    const std::string page = "https://" + reply.fullErrorMessage;
    if (Engine::IsWebAddress(page)) OpenInBrowser(page);
  }

  void SetFeedback(std::string_view feedback, bool isError) {
    // An empty text hides the label's object altogether, which is how the feedback is cleared.
    feedbackLabel->Object()->SetActive(!feedback.empty());
    feedbackLabel->SetText(feedback);
    feedbackLabel->SetColor(isError ? CVColors::NegativeRedColor : CVColors::PositiveNumberColor);
  }

  Ref<Engine::Button> sendRequestButton;
  Ref<Engine::InputField> mailInput;
  Ref<Engine::Label> feedbackLabel;
  // Ends sooner than Lifetime(), which lasts as long as the component.
  Engine::Lifetime _answer;  // until the first answer to the latest request
};
COMPONENT(ForgotPasswordPopup)

class OpenForgotPasswordPopupButton : public RazezurudButton {
 public:
  FIELDS(OpenForgotPasswordPopupButton, RazezurudButton, _popup)

 protected:
  void ClickAction() override { _popup->Open(); }

 private:
  Ref<ForgotPasswordPopup> _popup;
};
COMPONENT(OpenForgotPasswordPopupButton)

}  // namespace
