#pragma once

namespace Api::WebRequest {

// A request that changes something has been sent, and the player waits for it. Whoever closed its screen now would drop
// the reply to what the server does all the same.
bool IsOrderUnderWay();

}  // namespace Api::WebRequest
