/*
 * Logs the exception being caught, with a place such as "Canvas/Map, In a frame's step", or
 * whichever half is known.
 */
#include "engine/scene/Guard.h"

#include "engine/base/Log.h"
#include "engine/scene/Object.h"

namespace Engine {

void LogEscaped(const Object* object, std::string_view where) {
  std::string place = object ? object->Path() : "";
  if (!where.empty()) place += (place.empty() ? "" : ", ") + std::string(where);
  LogException(std::current_exception(), place);
}

}  // namespace Engine
