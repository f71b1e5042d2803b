/*
 * Hands each line to the registered listeners, newest first, and then to stderr unless one took it
 * or a silence is alive. Listeners and silences enter the shared state in their constructors and
 * leave it in their destructors. One mutex guards all of this and stays locked while listeners
 * run.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace Engine {
namespace {

// Lines may come from worker threads; listeners come and go on the main one.
struct Listeners {
  // Recursive because OnLine may itself log or create a listener on the same thread, which would
  // deadlock with a plain mutex.
  std::recursive_mutex mutex;
  std::vector<LogListener*> all;
  // A count, so that silences can overlap and end in any order.
  int silences = 0;
};

Listeners& TheListeners() {
  // Made on first use, so static objects elsewhere can already log or register.
  static Listeners listeners;
  return listeners;
}

const char* Tag(LogLevel level) {
  switch (level) {
    case LogLevel::Information: return "";
    case LogLevel::Warning: return "warning: ";
    case LogLevel::Error: return "error: ";
    case LogLevel::Exception: return "exception: ";
  }
  return "";
}

void Tell(const LogLine& line) {
  Listeners& listeners = TheListeners();
  std::lock_guard lock(listeners.mutex);
  // A copy, because a listener created inside OnLine may reallocate the list; it hears lines from
  // the next one on.
  const std::vector<LogListener*> snapshot = listeners.all;
  for (auto listener = snapshot.rbegin(); listener != snapshot.rend(); ++listener) {
    if ((*listener)->OnLine(line)) return;
  }
  if (listeners.silences == 0) std::fprintf(stderr, "%s%s\n", Tag(line.level), line.text.c_str());
}

}  // namespace

void Log(LogLevel level, std::string_view text) { Tell({level, std::string(text)}); }

std::string Describe(std::exception_ptr exception) {
  if (!exception) return "no exception";
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown exception";
  }
}

void LogException(std::exception_ptr exception, std::string_view where) {
  std::string text(where);
  if (!text.empty()) text += ": ";
  Tell({LogLevel::Exception, text + Describe(exception), std::string(where)});
}

LogListener::LogListener() {
  std::lock_guard lock(TheListeners().mutex);
  TheListeners().all.push_back(this);
}

LogListener::~LogListener() {
  std::lock_guard lock(TheListeners().mutex);
  std::erase(TheListeners().all, this);
}

ConsoleSilence::ConsoleSilence() {
  std::lock_guard lock(TheListeners().mutex);
  ++TheListeners().silences;
}

ConsoleSilence::~ConsoleSilence() {
  std::lock_guard lock(TheListeners().mutex);
  --TheListeners().silences;
}

}  // namespace Engine
