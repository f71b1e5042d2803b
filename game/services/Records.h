#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "game/foundation/Engine.h"

// What the services that watch over a game would be told. Nothing leaves this machine: each of them only keeps it, for
// developers and tests to read. Features don't call these, but the helpers beside this file.

// The latest entries of a list that never ends.
template <class T>
class LatestRecords {
 public:
  static constexpr std::size_t Limit = 1000;

  void Add(T entry) {
    if (_entries.size() == Limit) _entries.pop_front();
    _entries.push_back(std::move(entry));
  }
  const std::deque<T>& All() const { return _entries; }

 private:
  std::deque<T> _entries;
};

// {"stars", 7}: a text, a whole number or a number with decimals under its name.
struct AnalyticsParameter {
  using Content = std::variant<std::string, std::int64_t, double>;

  template <class T>
  AnalyticsParameter(std::string parameterName, const T& content) : name(std::move(parameterName)) {
    if constexpr (std::is_convertible_v<T, std::string_view>) {
      value = std::string(std::string_view(content));
    } else if constexpr (std::is_same_v<T, bool>) {
      value = content ? "True" : "False";
    } else if constexpr (std::is_floating_point_v<T>) {
      value = static_cast<double>(content);
    } else {
      static_assert(std::is_integral_v<T>, "a text or a number");
      value = static_cast<std::int64_t>(content);
    }
  }
  std::string Text() const;

  std::string name;
  Content value;

  bool operator==(const AnalyticsParameter&) const = default;
};
using AnalyticsParameters = std::vector<AnalyticsParameter>;

struct AnalyticsEvent {
  std::string name;
  AnalyticsParameters parameters;

  const AnalyticsParameter* Find(std::string_view parameter) const;
};

// Single<AnalyticsService>()
class AnalyticsService {
 public:
  void LogEvent(AnalyticsEvent event) { _events.Add(std::move(event)); }
  void SetUserProperty(std::string_view name, std::string_view value) {
    _userProperties.Set(std::string(name), std::string(value));
  }
  void SetUserId(std::string userId) { _userId = std::move(userId); }
  void SetCollectionEnabled(bool enabled) { _isCollecting = enabled; }

  const std::deque<AnalyticsEvent>& Events() const { return _events.All(); }
  int Count(std::string_view eventName) const;
  const AnalyticsEvent* Last(std::string_view eventName) const;  // null when there was none
  const OrderedMap<std::string, std::string>& UserProperties() const { return _userProperties; }
  const std::string& UserId() const { return _userId; }
  bool IsCollecting() const { return _isCollecting; }

 private:
  LatestRecords<AnalyticsEvent> _events;
  OrderedMap<std::string, std::string> _userProperties;
  std::string _userId;
  bool _isCollecting = false;
};

// The second one, which the engine brings along: it hears of few events.
struct EngineAnalytics {
  LatestRecords<AnalyticsEvent> events;
};

// Single<CrashReporter>()
class CrashReporter {
 public:
  void SetCustomKey(std::string_view key, std::string_view value) { _keys.Set(std::string(key), std::string(value)); }
  void LogException(std::string text) { _exceptions.Add(std::move(text)); }
  void Log(std::string line) { _lines.Add(std::move(line)); }

  std::string Key(std::string_view key) const;  // empty when it isn't set
  const OrderedMap<std::string, std::string>& Keys() const { return _keys; }
  const std::deque<std::string>& Exceptions() const { return _exceptions.All(); }
  const std::deque<std::string>& Lines() const { return _lines.All(); }

 private:
  OrderedMap<std::string, std::string> _keys;
  LatestRecords<std::string> _exceptions;
  LatestRecords<std::string> _lines;
};
