#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/logging/LogBuilder.h"

ENUM_NAMES(LogType, Error, Assert, Warning, Log, Exception)

// What can be typed into the terminal. A command answers by writing to the log, which the terminal shows.
namespace DevTerminal {

using Arguments = std::span<const std::string>;
using Suggestions = std::vector<std::string>;

namespace Logging {
struct Logs {
  static const LogBuilder Commands;
  static const LogBuilder Engine;
  static const LogBuilder Help;
};
}  // namespace Logging

class ICommand {
 public:
  virtual ~ICommand() = default;
  virtual std::string Name() const = 0;
  virtual std::string Help() const = 0;
  virtual void Process(Arguments args) = 0;  // those after its name
};

// A command that is one too suggests its own arguments.
class IAutoCompleteProvider {
 public:
  virtual ~IAutoCompleteProvider() = default;
  virtual Suggestions AutoCompleteResults(Arguments arguments) const = 0;
};

// A new one is an asset in "devtools/terminal", and a line of the list there.
class Command : public Engine::Asset, public ICommand {
 public:
  std::string Name() const override { return _commandName; }

  FIELDS(Command, Engine::Asset, _commandName)

 private:
  std::string _commandName;
};

class CommandList : public Engine::Asset {
 public:
  const std::vector<Ref<Command>>& Commands() const { return _commands; }

  FIELDS(CommandList, Engine::Asset, _commands)

 private:
  std::vector<Ref<Command>> _commands;
};

// In the order in which they were added. They outlive whoever lists them.
using CommandSet = std::vector<ICommand*>;

class HelpCommand : public ICommand, public IAutoCompleteProvider {
 public:
  static constexpr std::size_t AutoCompleteResultLimit = 4;

  void AddCommand(ICommand& command) { _knownCommands.push_back(&command); }

  std::string Name() const override { return "help"; }
  std::string Help() const override { return ""; }
  void Process(Arguments args) override;
  Suggestions AutoCompleteResults(Arguments arguments) const override;

 private:
  CommandSet _knownCommands;
};

class CommandProcessor {
 public:
  CommandProcessor() : _knownCommands{&_helpCommand} {}
  CommandProcessor(const CommandProcessor&) = delete;

  const CommandSet& KnownCommands() const { return _knownCommands; }
  void AddCommand(ICommand& command);
  void ProcessCommand(std::string_view input);

  // Blanks part them, quotes of either kind hold them together. None is empty.
  static std::vector<std::string> ParseArguments(std::string_view input);

 private:
  HelpCommand _helpCommand;
  CommandSet _knownCommands;
};

struct AutoCompleteOptions {
  std::size_t resultLimit = 4;
  std::size_t triggerLength = 1;  // so many letters of a command's name must be there
};
// For the line as far as it is typed: the arguments of its command, else names of commands.
Suggestions AutoComplete(const CommandProcessor& processor, std::string_view input, AutoCompleteOptions options = {});

}  // namespace DevTerminal
