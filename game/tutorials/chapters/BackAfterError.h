#pragma once

#include "game/api/ConsumeCalls.h"
#include "game/api/ErrorDialog.h"
#include "game/tutorials/firstrun/TutoManager.h"

// For the requests that a step can't do without: once the player has read why one failed, the step before is shown
// again. The lifetime is the step's.
//
//   Api::DuvCalls::Skins() | SubscribeWithDefaultErrorAndRetryPopup(Disposable(), onReply, BackAfterError(Lifetime()));
inline ErrorHandler BackAfterError(Lifetime& lifetime) {
  return [&lifetime](const std::exception_ptr&) {
    Api::WebRequest::OnErrorDialogClosed().Calls() | Take(1) |
        Subscribe(lifetime, [] { TutoManager::Instance()->GoToPrevSlide(); });
  };
}
