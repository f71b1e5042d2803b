/*
 * Leads a guest through a sign-up in two steps, e-mail and then password, within one popup. Each
 * step's view is given the action that follows its validation: the e-mail step leads to the
 * password step, and that one to the requests. The password is sent first and the e-mail after it
 * succeeds; a refusal is shown in the step it concerns. _hasSubscribed decides whether closing
 * asks for confirmation.
 */
#include "game/startup/account/SubscriptionPopup.h"

#include "game/api/AccountCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AdjustUtils.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/AirlineInfo.h"

COMPONENT(SubscriptionEmailInputView)
COMPONENT(SubscriptionPasswordInputView)
COMPONENT(SubscriptionPopup)

// ---------------------------------------------------------------- The e-mail step

void SubscriptionEmailInputView::InitView() {
  EditEmailInputView::InitView();
  // The step can also come back with an address still in it, after a refusal, and then starts with
  // the OK button.
  ShowOkButton(!InputValue().empty());
}

void SubscriptionEmailInputView::ListenInputChange() {
  EditEmailInputView::ListenInputChange();
  // The text isn't looked at here; "Later" can come back only through InitView, with an empty
  // field.
  ShowOkButton(true);
}

void SubscriptionEmailInputView::ShowOkButton(bool show) {
  _okButton->Object()->SetActive(show);
  _laterButton->SetActive(!show);
}

// ---------------------------------------------------------------- The popup

namespace {

std::string WithGift(const char* key) {
  return Wording::Sentence(key, {{"#AMOUNT", Wording::Count(Single<AirlineInfo>().RegisterMailGift())}});
}

}  // namespace

void SubscriptionPopup::Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  // The popup may be opened again after a sign-up, and without this reset it would then close
  // without asking.
  _hasSubscribed = false;
  _descriptionLabel->SetText(WithGift("Popup/Tuto/Subscription/Description"));
  MicroPopup::Open(overrideTitleTranslationKey, spriteName);
  InitEmailMode(true);
  SetCloseOnBackgroundClick(true);
}

void SubscriptionPopup::OpenWithEmail(bool canCloseOnBackgroundClick) {
  Open();
  // Has to follow Open, which turns closing by the background on and would override the caller's
  // choice.
  SetCloseOnBackgroundClick(canCloseOnBackgroundClick);
}

void SubscriptionPopup::SetCloseOnBackgroundClick(bool canClose) {
  // Cleared first so that repeated calls don't pile up handlers; OpenWithEmail alone leads here
  // twice.
  BackgroundWidgetButton->Clicked().Clear();
  if (!canClose) return;
  BackgroundWidgetButton->Clicked().Add([this] {
    if (IsOpenProperty().Value()) Close();
  });
}

// Open passes true for an empty field. A refused e-mail passes false, so that the player can
// correct what he typed.
void SubscriptionPopup::InitEmailMode(bool resetContent) {
  _emailContent->SetActive(true);
  _passwordContent->SetActive(false);
  if (resetContent) _emailInputView->ResetValue();
  _emailInputView->SetValidationAction(Action(this, &SubscriptionPopup::InitPasswordMode));
  _emailInputView->InitView();
}

void SubscriptionPopup::InitPasswordMode() {
  _emailContent->SetActive(false);
  _passwordContent->SetActive(true);
  _passwordInputView->SetValidationAction(Action(this, &SubscriptionPopup::StartSubscriptionRequests));
  _passwordInputView->InitView();
}

// The password goes first: while the account has no e-mail of the player's, nobody can lock him out with it.
void SubscriptionPopup::StartSubscriptionRequests() {
  // Both values are copied now, so what is stored after the replies is what was sent, even if the
  // fields change meanwhile.
  const std::string email = _emailInputView->InputValue();
  const std::string password = _passwordInputView->InputValue();
  _passwordInputView->DisplayErrorMessage("");

  const auto refuse = [](EditAccountInfoView& view, const std::exception_ptr& error) {
    view.DisplayErrorMessage(Api::WebRequest::GetErrorMessage(error).ToString());
  };
  // Runs after this method has returned, hence the captures by value of the address and of refuse.
  const auto sendEmail = [this, email, refuse] {
    Api::AccountCalls::UpdateEmail(email, "") | RetryWithDefaultPopup() |
        Subscribe(
            Disposable(),
            [this, email] {
              _emailReactiveVariable->SetValue(email);
              OnSubscriptionFinished();
            },
            [this, refuse](const std::exception_ptr& error) {
              // Goes back to the e-mail step before the error is shown there. The new password
              // already stands by now; validating again passes through the password step and sends
              // it once more.
              InitEmailMode(false);
              refuse(*_emailInputView, error);
            });
  };
  Api::AccountCalls::UpdatePassword(password) | RetryWithDefaultPopup() |
      Subscribe(
          Disposable(),
          [this, password, sendEmail] {
            // Kept as soon as the server accepts it, since the account has this password even if
            // the e-mail is refused next.
            _passwordReactiveVariable->SetValue(password);
            sendEmail();
          },
          [this, refuse](const std::exception_ptr& error) { refuse(*_passwordInputView, error); });
}

void SubscriptionPopup::OnSubscriptionFinished() {
  AdjustUtils::TrackEvent(_subscriptionToken);
  if (Doors::ComesFromTutorialEnd()) {
    TrackingTools::TrackEvent("step23_email_ended", {{"usedFacebook", false}, {"didDismissed", false}});
  }
  RewardPopupManager::ShowReward(
      RewardType::TutoMoney,
      {.description = WithGift("Popup/Tuto/Subscription/MoneyCongrats"), .buttonArrowVisible = true});
  Single<ResourcesContainer>().ActualizeResources();
  // Must be set before Close below, which goes through ClosePopup(false) and would otherwise ask
  // whether to cancel a finished sign-up.
  _hasSubscribed = true;
  _passwordInputView->ResetValue();
  Doors::StoreTestCredential();
  Close();
}

// Close comes here with false. Before a sign-up that only opens the question, whose action calls
// this again with true and so gets past the check.
void SubscriptionPopup::ClosePopup(bool forceClose) {
  if (!_hasSubscribed && !forceClose) return OpenSubscriptionCancelationPopup();
  // Named with its class because the popup's own Close would lead straight back here.
  MicroPopup::Close();
  if (Doors::ComesFromTutorialEnd()) Doors::StartGuidedTour("tuto_end", true);
}

void SubscriptionPopup::OpenSubscriptionCancelationPopup() {
  HomePopupManager::Ask("Subscription/CancelPopup/Title", Translation("Subscription/CancelPopup/Content"),
                        Action(this, &SubscriptionPopup::ClosePopup, true))
      .DisableManualClose();
}
