/*
 * Lets code that doesn't know the terminal show or hide it through one shared pair of signals. The
 * manager subscribes to both when it is created and switches its object on or off. It also owns
 * the command processor, to which it passes typed lines and requests for suggestions.
 */
#pragma once

#include "game/devtools/terminal/Commands.h"

namespace DevTerminal {

// Anybody may ask the terminal to show or to hide itself.
class DevTerminalFlowEvent {
 public:
  static DevTerminalFlowEvent& Instance() { return Single<DevTerminalFlowEvent>(); }

  // Nothing is remembered: without a subscriber the request is lost.
  void Open() { Opened(); }
  void Close() { Closed(); }

  Signal<> Opened;
  Signal<> Closed;
};

// On the terminal's root.
class DevTerminalManager : public Component {
 public:
  void AddCommands(const std::vector<Ref<Command>>& commands);
  void AddCommand(ICommand& command) { _commandProcessor.AddCommand(command); }
  void ProcessCommand(std::string_view input) { _commandProcessor.ProcessCommand(input); }
  Suggestions AutoCompleteResults(std::string_view input) const;

  void Open() { Object()->SetActive(true); }
  void Close() { Object()->SetActive(false); }

  FIELDS(DevTerminalManager, Component, _autoCompleteResultLimit, _autoCompleteCommandTriggerLength)

 protected:
  void OnCreated() override;

 private:
  int _autoCompleteResultLimit = 4;
  int _autoCompleteCommandTriggerLength = 1;
  CommandProcessor _commandProcessor;
};

}  // namespace DevTerminal
