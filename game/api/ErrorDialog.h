#pragma once

#include "game/foundation/Engine.h"

namespace Api::WebRequest {

// The dialog of a failed request is gone. Only its button has closed the popup under it.
inline Signal<>& OnErrorDialogClosed() {
  struct Closings {
    Signal<> signal;
  };
  return Single<Closings>().signal;
}

}  // namespace Api::WebRequest
