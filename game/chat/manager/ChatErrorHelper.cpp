/*
 * Sorts a chat error by its type, shows a dialog for three kinds of it, and logs it whichever
 * branch was taken.
 */
#include "game/chat/manager/ChatErrorHelper.h"

#include "game/chat/manager/ChatOpener.h"
#include "game/chat/realtime/RealtimeClient.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/AsTyped.h"
#include "game/ui/dialogs/Popup.h"

namespace {

using Vudide::LocalizedString;

Popups::BasicBuilder Problem(LocalizedString message) {
  return Popup::Create(PopupModels::Instance().ErrorModel())
      .SetTitle(LocalizedString::FromKey("BaseTranslation/Problem"))
      .SetMessage(std::move(message))
      .SetOk();
}

}  // namespace

void ChatErrorHelper::DisplayErrorPopup(const std::exception_ptr& exception) {
  try {
    // Rethrowing is how the type is got out of the pointer, which must not be null. The last catch
    // keeps the other types from escaping, so the log line is reached.
    std::rethrow_exception(exception);
  } catch (const Realtime::SocketException& error) {
    if (error.code == Realtime::SocketException::Code::InvalidState) {
      const std::string& message = Translation("BaseTranslation/GenericErrorMessage");
      Problem(LocalizedString::FromText(Format("{0}\n{1}", message, AsTyped(error.what())))).Show();
    }
  } catch (const Murmurat::ChatNotInitializedException&) {
    // Can be left by OK alone, which also closes the chat: without a session there is nothing to
    // go back to.
    Problem(LocalizedString::FromKey("Chat/ErrorPopup/SessionExpired"))
        .SetOk([] { ChatOpener::Close() | Subscribe(); })
        .SetCancellable(false)
        .SetCloseOnBackgroundClick(false)
        .Show();
  } catch (const Realtime::ResponseException& error) {
    constexpr int BadRequest = 400;
    // Other statuses get no dialog, just the log line.
    if (error.status == BadRequest) Problem(LocalizedString::FromKey("Chat/ErrorPopup/InvalidUser")).Show();
  } catch (...) {
  }
  Logs::Chat.Exception(exception).Write();
}
