/*
 * Splits a typed line into words, runs the command that the first word names and suggests how to
 * go on. CommandProcessor keeps the known commands and passes each new one to its HelpCommand,
 * which lists and suggests them. AutoComplete asks the named command for its arguments or, while
 * no name fits, looks for similar names. What a command here has to say goes to the log, not back
 * to the caller.
 */
#include "game/devtools/terminal/Commands.h"

#include <algorithm>

#include "game/foundation/utils/Strings.h"

namespace DevTerminal {

using Logging::Logs;

const LogBuilder Logs::Commands("DevTerminal.Commands");
const LogBuilder Logs::Engine("DevTerminal.Engine");
const LogBuilder Logs::Help("DevTerminal.Help");

ASSET(CommandList)

namespace {

constexpr float AutoCompleteThresholdSimilarity = 0.7f;

ICommand* FindCommand(const CommandSet& commands, std::string_view name) {
  const auto found = std::ranges::find(commands, name, &ICommand::Name);
  return found == commands.end() ? nullptr : *found;
}

// The closest first. Each kind of match takes its share before the names that are there already drop out.
Suggestions FindCommandsMatching(const CommandSet& commands, const std::string& input, std::size_t limit) {
  Suggestions names;
  const auto add = [&](const auto& matches) {
    // names never holds more than limit, so this can't wrap around. With a limit of 4 and two
    // names from the first pass, the second has a share of 2, and the first two matches use it up
    // even if both are listed already.
    std::size_t share = limit - names.size();
    for (const ICommand* command : commands) {
      const std::string name = command->Name();
      if (share == 0 || !matches(name)) continue;
      --share;
      if (std::ranges::find(names, name) == names.end()) names.push_back(name);
    }
  };
  // An empty input fits every name, so the first commands up to the limit are suggested.
  add([&](const std::string& name) { return name.starts_with(input); });
  add([&](const std::string& name) { return Zeduzoda::CaseInsensitiveContains(name, input); });
  add([&](const std::string& name) { return Zeduzoda::IsSimilar(name, input, AutoCompleteThresholdSimilarity); });
  const bool isComplete = names.size() == 1 && names[0] == Trim(input);
  return isComplete ? Suggestions() : names;
}

}  // namespace

// ---------------------------------------------------------------- Lines

void CommandProcessor::AddCommand(ICommand& command) {
  // Only the same object is refused. Two commands of one name both enter, and FindCommand takes
  // the earlier, so nothing added can replace help.
  if (std::ranges::find(_knownCommands, &command) != _knownCommands.end()) return;
  _knownCommands.push_back(&command);
  _helpCommand.AddCommand(command);
}

std::vector<std::string> CommandProcessor::ParseArguments(std::string_view input) {
  // Each quote or blank starts a new argument, and the empty ones are erased at the end. The line
  // print "a b" c yields print, a b and c. A quote that is never closed runs to the end of the
  // line.
  std::vector<std::string> arguments(1);
  char openQuote = 0;
  for (const char character : input) {
    // Within quotes only the same kind closes, so "it's" keeps its apostrophe.
    const bool turnsQuote = openQuote ? character == openQuote : character == '"' || character == '\'';
    const bool separates = !openQuote && (character == ' ' || character == '\t');
    if (turnsQuote) openQuote = openQuote ? 0 : character;
    turnsQuote || separates ? void(arguments.emplace_back()) : arguments.back().push_back(character);
  }
  std::erase(arguments, "");
  return arguments;
}

void CommandProcessor::ProcessCommand(std::string_view input) {
  const std::vector<std::string> words = ParseArguments(input);
  if (words.empty()) return;
  ICommand* command = FindCommand(_knownCommands, words[0]);
  if (!command) return Logs::Engine.Error().Write("Cannot find any command with name " + words[0]);
  // The arguments point into words, so they last only for this call.
  command->Process(Arguments(words).subspan(1));
}

Suggestions AutoComplete(const CommandProcessor& processor, std::string_view input, AutoCompleteOptions options) {
  const std::vector<std::string> words = CommandProcessor::ParseArguments(input);
  if (words.empty()) return {};
  if (const ICommand* command = FindCommand(processor.KnownCommands(), words[0])) {
    // The two interfaces are unrelated, so only the object itself can tell whether it has both.
    const auto* provider = dynamic_cast<const IAutoCompleteProvider*>(command);
    return provider ? provider->AutoCompleteResults(Arguments(words).subspan(1)) : Suggestions();
  }
  if (words.size() > 1 || Engine::Utf16Length(words[0]) < options.triggerLength) return {};
  return FindCommandsMatching(processor.KnownCommands(), words[0], options.resultLimit);
}

// ---------------------------------------------------------------- help and print

void HelpCommand::Process(Arguments args) {
  if (!args.empty()) {
    if (const ICommand* command = FindCommand(_knownCommands, args[0])) return Logs::Help.Write(command->Help());
    // Falls through to the full list after the error.
    Logs::Commands.Error().Write("Could not find any command " + args[0]);
  }
  std::string text = "To have more information about a given command, type help myCommand\nList of known commands:\n";
  for (const ICommand* command : _knownCommands) text += " - " + command->Name() + "\n";
  if (_knownCommands.empty()) text += "No command found.\n";
  Logs::Help.Write(text);
}

Suggestions HelpCommand::AutoCompleteResults(Arguments arguments) const {
  if (arguments.size() > 1) return {};
  return FindCommandsMatching(_knownCommands, arguments.empty() ? "" : arguments[0], AutoCompleteResultLimit);
}

namespace {

class PrintCommand : public Command {
 public:
  std::string Help() const override { return "Basic print command. Print what you put as argument."; }
  // Only the first argument is printed; several words need quotes.
  void Process(Arguments args) override { Line().Write(args.empty() ? "" : args[0]); }

  FIELDS(PrintCommand, Command, _messageType)

 private:
  LogBuilder Line() const {
    switch (_messageType) {
      case LogType::Error: return Logs::Commands.Error();
      case LogType::Assert: return Logs::Commands.Assert();
      case LogType::Warning: return Logs::Commands.Warning();
      case LogType::Log: return Logs::Commands;
      case LogType::Exception: break;
    }
    Logs::Commands.Warning().Write("MessageType Exception not supported. Using LogType.Log.");
    return Logs::Commands;
  }

  LogType _messageType = LogType::Log;
};
ASSET(PrintCommand)

}  // namespace
}  // namespace DevTerminal
