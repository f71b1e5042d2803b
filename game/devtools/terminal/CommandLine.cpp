// The line that is typed, the lines that were, and what it may become.
#include "engine/ui/Display.h"
#include "engine/ui/InputField.h"
#include "game/devtools/terminal/DevTerminal.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/navigation/BaseControls.h"

namespace DevTerminal {
namespace {

using Engine::InputField;
using Roraroze::ReactiveVariables::StringReactiveCollectionVariable;

// Ties the input field to the command variable both ways. What is typed reaches the variable after
// a pause, and what others set there, such as a clicked suggestion, is written into the field at
// once. A submitted line goes to the manager further up and doesn't pass through the variable.
class DevTerminalInputFieldView : public Component {
  Ref<StringReactiveVariable> _commandInputVariable;
  FIELDS(DevTerminalInputFieldView, Component, _commandInputVariable)

  void OnStart() override {
    auto& input = Object()->Require<InputField>();
    input.Submitted().Add(Lifetime(), [this](const std::string& line) {
      Object()->RequireUpward<DevTerminalManager>().ProcessCommand(line);
    });
    // Waits for 0.05 seconds without a change, so a burst of keystrokes sets the variable once,
    // with the last text.
    input.Changed().Calls() | Debounce(RealSeconds(0.05)) |
        Subscribe(Lifetime(), [this](const std::string& text) { _commandInputVariable->SetValue(text); });
    _commandInputVariable->Property() | Subscribe(Lifetime(), [&input](const std::string& text) {
      input.SetText(text);
      // An emptied variable only clears the field, and a hidden field doesn't take the focus.
      if (text.empty() || !input.ActiveAndEnabled()) return;
      input.Focus();
      // Nothing is selected and the caret stands behind the text, so that typing goes on there.
      input.Select(text.size(), text.size());
    });
  }
};
COMPONENT(DevTerminalInputFieldView)

class CommandsHistoryHandler : public Component {
 public:
  static constexpr const char* HistorySavedSeparator = ";";
  static constexpr const char* HistoryPlayerPrefKey = "devTerminalHistory";
  static constexpr std::size_t MaxHistorySize = 10;
  static constexpr Engine::Key PreviousKey = Engine::Key::Up;
  static constexpr Engine::Key NextKey = Engine::Key::Down;

  // -1 means that no old line is being shown, so the next Up starts at the newest.
  void ResetIndex() { _currentCommandIndex = -1; }

 protected:
  void OnCreated() override {
    if (StoredPreferences().Has(HistoryPlayerPrefKey)) {
      _history = Split(StoredPreferences().GetText(HistoryPlayerPrefKey), HistorySavedSeparator);
    }
    Object()->Require<InputField>().Submitted().Add(Lifetime(), [this](const std::string& line) {
      _history.insert(_history.begin(), line);
      // One line came in, so one leaves at most; the oldest is at the back.
      if (_history.size() > MaxHistorySize) _history.pop_back();
      ResetIndex();
    });
  }
  void OnEnabled() override { ResetIndex(); }
  // The history is kept in memory and stored only here, when the component goes.
  void OnDestroyed() override {
    StoredPreferences().SetText(HistoryPlayerPrefKey, Join(_history, HistorySavedSeparator));
  }

 private:
  void OnUpdate() override {
    const Engine::Input& input = Single<Engine::Display>().Input();
    const int step = input.Pressed(PreviousKey) ? 1 : input.Pressed(NextKey) ? -1 : 0;
    if (step == 0 || _history.empty()) return;
    // Up goes to older lines, Down to newer, and both stop at the ends. With three lines stored,
    // four Ups give 0, 1, 2, 2; a Down from -1 gives -2, clamped to 0, the newest.
    _currentCommandIndex = std::clamp(_currentCommandIndex + step, 0, static_cast<int>(_history.size()) - 1);
    Object()->Require<InputField>().SetText(_history[static_cast<std::size_t>(_currentCommandIndex)]);
  }

  std::vector<std::string> _history;  // the newest first
  int _currentCommandIndex = -1;
};
COMPONENT(CommandsHistoryHandler)

// ---------------------------------------------------------------- Suggestions

class AutoCompleteInputHandler : public Component {
  Ref<StringReactiveCollectionVariable> _autoCompleteSuggestion;
  FIELDS(AutoCompleteInputHandler, Component, _autoCompleteSuggestion)

  void OnStart() override {
    Object()->Require<InputField>().Changed().Calls() | Debounce(RealSeconds(0.1)) |
        Subscribe(Lifetime(), [this](const std::string& text) {
          _autoCompleteSuggestion->Replace(Object()->RequireUpward<DevTerminalManager>(true).AutoCompleteResults(text));
        });
  }
};
COMPONENT(AutoCompleteInputHandler)

// A button for each, made once and used again.
class AutoCompleteSuggestionDisplayer : public Component {
 public:
  FIELDS(AutoCompleteSuggestionDisplayer, Component, _buttonPrefab, _autoCompleteSuggestion)

 protected:
  void OnStart() override {
    // Bound to the whole lifetime and not to the enabled one, because Show switches this very
    // object off when there are no suggestions and must still be called when new ones come.
    ObserveCollectionChanges(_autoCompleteSuggestion->Property()) |
        Subscribe(Lifetime(), [this](const ReadOnlyCollection<std::string>& suggestions) { Show(suggestions.All()); });
  }

 private:
  void Show(const Suggestions& suggestions) {
    while (_activeButtons.size() < suggestions.size()) _activeButtons.push_back(Engine::Copy(*_buttonPrefab, Object()));
    // Buttons are never removed, only hidden. After four suggestions, two new ones fill buttons 0
    // and 1 and switch 2 and 3 off.
    for (std::size_t i = 0; i < _activeButtons.size(); ++i) {
      if (i < suggestions.size()) _activeButtons[i]->SetModel(AnyModel::Of(suggestions[i]));
      _activeButtons[i]->Object()->SetActive(i < suggestions.size());
    }
    Object()->SetActive(!suggestions.empty());
  }

  Ref<ModelHolder> _buttonPrefab;
  Ref<StringReactiveCollectionVariable> _autoCompleteSuggestion;
  std::vector<Ref<ModelHolder>> _activeButtons;
};
COMPONENT(AutoCompleteSuggestionDisplayer)

class LabelView : public Component {
  void OnEnabled() override {
    GetModelObservableNotNull<std::string>(this) | Subscribe(EnabledLifetime(), [this](const Ptr<std::string>& text) {
      Object()->Require<Engine::Label>().SetText(*text);
    });
  }
};
COMPONENT(LabelView)

class AutoCompleteSuggestionButtonView : public BaseButton {
  Ref<StringReactiveVariable> _commandInput;
  FIELDS(AutoCompleteSuggestionButtonView, BaseButton, _commandInput)

  void OnClick() override {
    const std::string suggestion = *GetModelHolder(this).Cast<std::string>().Model();
    std::vector<std::string> words = Split(_commandInput->Value(), " ");
    // A last word that is part of the suggestion, or empty after a blank, gives way to it:
    // 'deeplink te' with 'test' becomes 'deeplink test'. A finished word stays: 'deeplink' with
    // 'list' becomes 'deeplink list'.
    if (Zeduzoda::CaseInsensitiveContains(suggestion, words.back()) || words.back().empty()) words.pop_back();
    words.push_back(suggestion);
    _commandInput->SetValue(Join(words, " "));
  }
};
COMPONENT(AutoCompleteSuggestionButtonView)

// New suggestions are read from the first.
class ResetScrollOnAutoCompleteUpdate : public Component {
  Ref<StringReactiveCollectionVariable> _autoCompleteSuggestion;
  FIELDS(ResetScrollOnAutoCompleteUpdate, Component, _autoCompleteSuggestion)

  void OnStart() override {
    // A frame without further changes must pass, so the list is scrolled once and not for each
    // entry that comes or goes.
    _autoCompleteSuggestion->Property().ObserveCountChanged() | Debounce(Frames(1)) | Subscribe(Lifetime(), [this] {
      Object()->Require<Engine::ScrollView>().SetPlace({0, 0});
    });
  }
};
COMPONENT(ResetScrollOnAutoCompleteUpdate)

}  // namespace
}  // namespace DevTerminal
