// The terminal's log: every line since it was first opened, by kind and by a searched text.
#include "engine/device/Device.h"
#include "engine/ui/InputField.h"
#include "game/devtools/LogLines.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"

namespace DevTerminal {
namespace {

using Engine::LogLevel;

// Condition keeps the raw text, and both the search and the copy to the clipboard work on that.
// The markup is added only when FormattedCondition is called.
struct LogEntry {
  LogLevel Type = LogLevel::Information;
  std::string Condition;

  std::string FormattedCondition() const {
    // Whatever is neither information nor a warning comes out red, so a further level would need
    // its own case here.
    const char* color = Type == LogLevel::Information ? "white" : Type == LogLevel::Warning ? "yellow" : "red";
    // An unknown sprite would be logged, and its line would name it again.
    const std::string text = ReplaceAll(Engine::TrimEnd(Condition), "<sprite", "<noparse><</noparse>sprite");
    return Format("<color={0}>{1}</color>", color, text);
  }
  ENTRIES(LogEntry, void, FormattedCondition)
};

// The values are single bits, so they can be combined in one number. Default is the sum of the
// four others, 2 + 4 + 8 + 16 = 30, and thus lets everything through at the start.
enum class LogFilter { Log = 2, Warning = 4, Error = 8, Exception = 16, Default = 30 };
ENUM_NAMES(LogFilter, Log, Warning, Error, Exception, Default)

bool HasFlagFast(LogFilter value, LogFilter flag) { return static_cast<int>(value) & static_cast<int>(flag); }

// Every level other than the first two needs just one of two bits. With Error removed, 30 & ~8 =
// 22 still holds the 16 of Exception, and the line passes.
bool IsMatching(LogFilter filter, LogLevel type) {
  if (type == LogLevel::Information) return HasFlagFast(filter, LogFilter::Log);
  if (type == LogLevel::Warning) return HasFlagFast(filter, LogFilter::Warning);
  return HasFlagFast(filter, LogFilter::Error) || HasFlagFast(filter, LogFilter::Exception);
}

// ---------------------------------------------------------------- Filters

class FilterLogsHandler : public Component {
 public:
  static constexpr double ThrottleSearchInMilliseconds = 200;

  const ReadOnlyProperty<LogFilter>& Filter() const { return _filter; }
  const ReadOnlyProperty<std::string>& SearchFilter() const { return _searchFilter; }
  // Adding a flag that is already there leaves the number as it is: 30 | 8 = 30.
  void AddFilter(LogFilter flag) { _filter.SetValue(LogFilter{Flags() | static_cast<int>(flag)}); }
  void RemoveFilter(LogFilter flag) { _filter.SetValue(LogFilter{Flags() & ~static_cast<int>(flag)}); }
  void UpdateSearchFilter(const std::string& text) { _searchFilter.SetValue(text); }

  FIELDS(FilterLogsHandler, Component, _searchInputField)

 protected:
  void OnStart() override {
    // Each new search text makes the view rebuild its whole list, so typing has to pause for 0.2
    // seconds before the text is passed on. The constant is a double, which keeps 200 / 1000 from
    // being cut to 0.
    _searchInputField->Changed().Calls() | Debounce(RealSeconds(ThrottleSearchInMilliseconds / 1000)) |
        Subscribe(Lifetime(), [this](const std::string& text) { UpdateSearchFilter(text); });
  }

 private:
  int Flags() const { return static_cast<int>(_filter.Value()); }

  Ref<Engine::InputField> _searchInputField;
  Property<LogFilter> _filter{LogFilter::Default};
  Property<std::string> _searchFilter;
};
COMPONENT(FilterLogsHandler)

class FilterLogsToggle : public BaseToggle {
  std::vector<LogFilter> _filter;  // errors show as long as either of their two flags is left
  FIELDS(FilterLogsToggle, BaseToggle, _filter)

  void OnValueChanged(bool isOn) override {
    // The handler is looked for up the hierarchy, so the toggle has to sit beneath it. A toggle
    // with several flags writes the property once for each of them.
    auto& handler = Object()->RequireUpward<FilterLogsHandler>();
    for (const LogFilter flag : _filter) isOn ? handler.AddFilter(flag) : handler.RemoveFilter(flag);
  }
};
COMPONENT(FilterLogsToggle)

// ---------------------------------------------------------------- The lines

class LogEntriesAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<LogEntry>> {
  FIELDS(LogEntriesAdapter, SingleViewTypeAdapter<Ptr<LogEntry>>)
};
COMPONENT(LogEntriesAdapter)

// It goes on listening while the terminal is hidden.
class ApplicationLogsView : public Component {
 public:
  // Both stores are emptied together. If _logEntries were left full, the next change of a filter
  // would bring the old lines back.
  void ClearLogs() {
    _logEntries.clear();
    _displayedLogs->Clear();
  }
  // Takes every kept line, also those the filters hide at the moment, without colour tags and with
  // a line break after each one.
  void CopyLogsToClipboard() const {
    std::string logs;
    for (const Ptr<LogEntry>& entry : _logEntries) logs.append(entry->Condition).append("\n");
    Game::Current().Platform().device.SetClipboard(logs);
  }

  FIELDS(ApplicationLogsView, Component, _displayedLogs, _filterLogsHandler, _none)

 protected:
  void OnCreated() override {
    ApplicationLogLines() | Subscribe(Lifetime(), [this](const Engine::LogLine& line) {
      // The entry is stored before it is tested, so that a line hidden now can appear once the
      // filters change.
      const auto& entry = _logEntries.emplace_back(Make<LogEntry>(line.level, line.text));
      if (Passes(*entry)) _displayedLogs->Add(entry);
    });
  }
  void OnStart() override {
    // A change of either property rebuilds the display from _logEntries, in the order of arrival.
    // Passes reads both current values itself, so the callback needs no arguments.
    CombineLatest(_filterLogsHandler->Filter(), _filterLogsHandler->SearchFilter()) | Subscribe(Lifetime(), [this] {
      _displayedLogs->Clear();
      for (const Ptr<LogEntry>& entry : _logEntries) {
        if (Passes(*entry)) _displayedLogs->Add(entry);
      }
    });
  }

 private:
  // Asked anew each frame, which covers adding, clearing and filtering alike. The hint therefore
  // also shows when there are lines but none passes the filters.
  void OnLateUpdate() override { _none->SetActive(_displayedLogs->Count() == 0); }

  bool Passes(const LogEntry& entry) const {
    return IsMatching(_filterLogsHandler->Filter().Value(), entry.Type) &&
           Contains(entry.Condition, _filterLogsHandler->SearchFilter().Value());
  }

  Ref<LogEntriesAdapter> _displayedLogs;
  Ref<FilterLogsHandler> _filterLogsHandler;
  Ref<Engine::Object> _none;
  // In order of arrival. Only ClearLogs takes anything out, so it grows as long as lines come in.
  std::vector<Ptr<LogEntry>> _logEntries;
};
COMPONENT(ApplicationLogsView)

// Keeps the newest line in view.
class ResetScrollOnLogUpdate : public Component {
  static constexpr int FramesUntilRowsAreMeasured = 3;

  void OnEnabled() override {
    const auto added = Object()->Require<LogEntriesAdapter>().Items().ObserveAdd() | Map([] { return Unit(); });
    // The leading Unit makes enabling count as an addition, so the view jumps to the end when it
    // is opened too. A new line sets the counter back to 3 even while it is still running down.
    added | StartWith(Unit()) | Subscribe(EnabledLifetime(), [this] { _framesLeft = FramesUntilRowsAreMeasured; });
  }
  void OnLateUpdate() override {
    // At zero the scrolling is left alone, so the player can read older lines until the next one
    // arrives.
    if (_framesLeft == 0) return;
    --_framesLeft;
    Object()->Require<RecyclerView>().ScrollToExtremity(RecyclerView::Direction::End);
  }

  int _framesLeft = 0;
};
COMPONENT(ResetScrollOnLogUpdate)

class ClearLogsButton : public BaseButton {
  void OnClick() override { Object()->RequireUpward<ApplicationLogsView>().ClearLogs(); }
};
COMPONENT(ClearLogsButton)

class CopyLogsButton : public BaseButton {
  void OnClick() override { Object()->RequireUpward<ApplicationLogsView>().CopyLogsToClipboard(); }
};
COMPONENT(CopyLogsButton)

}  // namespace
}  // namespace DevTerminal
