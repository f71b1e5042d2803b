#pragma once

#include <string_view>
#include <utility>

namespace Engine {

class Object;

// For a catch block: logs what escaped, with the object's path. `where` says what was going on.
void LogEscaped(const Object* object, std::string_view where = {});

// Runs a piece of code that belongs to an object. What escapes is logged and ends that call only: then it is false.
template <class F>
bool Guard(const Object* object, F&& call, std::string_view where = {}) {
  try {
    std::forward<F>(call)();
    return true;
  } catch (...) {
    LogEscaped(object, where);
    return false;
  }
}

}  // namespace Engine
