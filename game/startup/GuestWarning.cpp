/*
 * Wraps a confirmation popup in an observable, so that a caller goes on at its value and does
 * nothing at a bare completion.
 */
#include "game/startup/GuestWarning.h"

#include "game/foundation/storage/DatabaseHandler.h"
#include "game/startup/LoginStep.h"
#include "game/ui/dialogs/Popup.h"

Observable<Unit> AskToLeaveGuest(bool isSpeed) {
  using Vudide::LocalizedString;
  const char* const mode = isSpeed ? "BaseTranslation/ServerName/Magnate" : "BaseTranslation/ServerName/Pro";
  // The popup appears at the subscription, not at the call. A yes gives the value, and the popup's
  // end completes the stream in either case.
  return Create<Unit>([mode](const Observer<Unit>& observer, Lifetime&) {
    Popup::Create(PopupModels::Instance().GraveConfirmationModel())
        .SetTitle(LocalizedString::FromKey("MicroPopup/GuestWarning/Title"))
        .SetMessage(LocalizedString::FromKey("MicroPopup/GuestWarning/Content").Replace("#MODE", Translation(mode)))
        .SetYesAndNo([observer] { observer.Next(); })
        .OnDestroyed([observer] { observer.Complete(); })
        .Show();
  });
}

Observable<Unit> AskToLeaveGuestAtLogin(bool isSpeed) {
  const auto guest = isSpeed ? DatabaseHandler::GetSpeedCredentials() : DatabaseHandler::GetProCredentials();
  // Happens at the call itself, before anybody subscribes or answers.
  Engine::TheAsset<LoginLoadingStep>()->ChangeCredentials(guest.first, guest.second);
  return AskToLeaveGuest(isSpeed);
}
