#include "game/tutorials/firstrun/WrongName.h"

#include "game/api/RequestErrors.h"
#include "game/world/records/Guidance.h"

std::optional<std::string> NameProposedInsteadOf(const std::exception_ptr& error) {
  constexpr int WrongNameCode = 11103;

  try {
    std::rethrow_exception(error);
  } catch (const Api::WebRequest::ApiException& refusal) {
    if (refusal.BaseMessage.errorCode != WrongNameCode) return std::nullopt;
    const auto reply = refusal.Reply.As<APIJSON::WELCOME::Company>();
    return reply ? reply->nameExample : "";
  } catch (...) {
    return std::nullopt;
  }
}
