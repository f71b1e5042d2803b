/*
 * Puts an exception's whole text together in the constructor, so that what() merely returns it.
 */
#include "game/foundation/utils/CustomException.h"

#include "game/foundation/Engine.h"

CustomException::CustomException(std::string_view message, std::exception_ptr exception, std::string stackTrace,
                                 std::source_location madeAt)
    : _stackTrace(std::move(stackTrace)) {
  const std::string cause = exception ? Engine::Describe(exception) : "";
  _text = Join({std::string(message), cause, WriteTrace(madeAt)}, "\n\n");
  // Logs the message alone; the cause and the place are found in what().
  LogError(message);
}

std::string WriteTrace(const std::source_location& place) {
  return std::string(place.file_name()) + ":" + WriteNumber(place.line());
}
