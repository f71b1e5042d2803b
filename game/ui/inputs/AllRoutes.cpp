/*
 * Asks for all routes through one SharedLoads key, so that callers who come while a request is
 * running can share it.
 */
#include "game/ui/inputs/AllRoutes.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/foundation/reactive/SharedLoads.h"

Observable<ALL_ROUTES::AllRoutesResult> LoadAllRoutes() {
  struct Running {
    SharedLoads<ALL_ROUTES::AllRoutesResult> loads;
  };
  return Single<Running>().loads.Get("", [] {
    return Api::DuvCalls::AllRoutes() | RetryWithDefaultPopup() |
           Engine::DoOnError(&Api::WebRequest::HandleDefaultError);
  });
}
