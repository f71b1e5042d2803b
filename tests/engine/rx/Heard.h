/*
 * Turns what streams say into words, so that a test can compare a whole course of events with one
 * string. The Told overloads spell single values and nest for lists, pairs and tuples. Heard
 * subscribes to streams, joins the words with spaces and hands them over with Take, which starts
 * it afresh. Logged gathers log lines in a similar way.
 */
#pragma once

#include <gtest/gtest.h>

#include <sstream>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/rx/Rx.h"

namespace Engine {

inline std::string Told(const std::string& text) { return text; }
inline std::string Told(Unit) { return "."; }
// A bool is arithmetic too, but this plain overload wins over the template, which would print 1 or
// 0.
inline std::string Told(bool value) { return value ? "true" : "false"; }
template <class T>
requires std::is_arithmetic_v<T> std::string Told(T value) {
  std::ostringstream text;
  text << value;
  return text.str();
}
template <class T>
std::string Told(const std::vector<T>& values) {
  std::string text = "[";
  for (const T& value : values) text += (text.size() > 1 ? "," : "") + Told(value);
  return text + "]";
}
template <class A, class B>
std::string Told(const std::pair<A, B>& both) {
  return Told(both.first) + "&" + Told(both.second);
}
template <class A, class B>
std::string Told(const std::tuple<A, B>& both) {
  return Told(std::get<0>(both)) + "&" + Told(std::get<1>(both));
}

// Writes down what streams say, in words: "1 2 done", "1 error:lost".
class Heard {
 public:
  template <class T>
  Subscription To(const Observable<T>& source, const std::string& who = "") {
    // The handlers hold a pointer to this object, so it must stay in place while subscribed.
    return source.Subscribe(
        _lifetime, [this, who](const T& value) { Add(who + Told(value)); },
        [this, who](const std::exception_ptr& error) { Add(who + "error:" + Describe(error)); },
        [this, who] { Add(who + "done"); });
  }
  void Add(const std::string& word) { _words += (_words.empty() ? "" : " ") + word; }
  std::string Take() { return std::exchange(_words, {}); }
  void Stop() { _lifetime.Clear(); }

 private:
  std::string _words;
  // Declared after the words and so destroyed before them, which ends the subscriptions while the
  // text still exists.
  Lifetime _lifetime;
};

template <class T>
std::string AllOf(const Observable<T>& source) {
  Heard heard;
  // Only what the source says during the subscription itself is caught, since the subscription
  // ends on return.
  heard.To(source);
  return heard.Take();
}

// Takes the lines that a test expects.
class Logged : public LogListener {
 public:
  bool OnLine(const LogLine& line) override {
    lines.push_back(line.text);
    return true;
  }
  std::vector<std::string> lines;
};

inline std::runtime_error Lost() { return std::runtime_error("lost"); }

}  // namespace Engine
