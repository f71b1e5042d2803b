/*
 * Digs the server's suggestion out of a failed naming request: nullopt for other errors, an empty
 * name when the refusal carries no usable reply.
 */
#include "game/tutorials/firstrun/WrongName.h"

#include "game/api/RequestErrors.h"
#include "game/world/records/Guidance.h"

std::optional<std::string> NameProposedInsteadOf(const std::exception_ptr& error) {
  const auto refusal = Api::WebRequest::RefusalBehind(error);
  if (!refusal || refusal->BaseMessage.errorCode != ServerConstants::RequestErrorNameNickNameIncorrect) return {};
  const auto reply = refusal->Reply.As<APIJSON::WELCOME::Company>();
  return reply ? reply->nameExample : "";
}
