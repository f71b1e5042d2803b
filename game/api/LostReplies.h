#pragma once

#include "game/api/WebRequest.h"

namespace Api::WebRequest {

// The server may have booked an order whose reply was lost. When such an order is refused the second time, or given up,
// the airline and its balances are fetched again.
Observable<AnyModel> WatchForLostReply(const Request& request, const Observable<AnyModel>& replies);

}  // namespace Api::WebRequest
