/*
 * Opens the terminal by key or touch and connects it with the signals that show and hide it. The
 * opener copies the prefab at the first request, gives it the listed commands and then raises
 * Opened; the copy subscribes in OnCreated, so it must exist before the signal. Later requests
 * only raise the signal again, and the close button raises Closed.
 */
#include "game/devtools/terminal/DevTerminal.h"

#include "engine/ui/Display.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/ui/navigation/BaseControls.h"

namespace DevTerminal {

COMPONENT(DevTerminalManager)

void DevTerminalManager::OnCreated() {
  DevTerminalFlowEvent::Instance().Opened.Add(Lifetime(), [this] { Open(); });
  DevTerminalFlowEvent::Instance().Closed.Add(Lifetime(), [this] { Close(); });
}

void DevTerminalManager::AddCommands(const std::vector<Ref<Command>>& commands) {
  for (const Ref<Command>& command : commands) AddCommand(*command);
}

Suggestions DevTerminalManager::AutoCompleteResults(std::string_view input) const {
  // Neither setting may be negative: as a size_t, -1 would be the largest number.
  return AutoComplete(_commandProcessor, input,
                      {.resultLimit = static_cast<std::size_t>(_autoCompleteResultLimit),
                       .triggerLength = static_cast<std::size_t>(_autoCompleteCommandTriggerLength)});
}

namespace {

// Makes the terminal when it is first wanted, by a key or by a whole hand.
class DevTerminalOpener : public Component {
 public:
  void Open() {
    if (!_devTerminal) {
      _devTerminal = Engine::Copy(*_terminalPrefab, Object());
      _devTerminal->AddCommands(_commands->Commands());
    }
    DevTerminalFlowEvent::Instance().Open();
  }

  FIELDS(DevTerminalOpener, Component, _commands, _terminalPrefab, _openKey, _touchCountToOpen)

 protected:
  void OnCreated() override {
    if (!IsDevelopmentBuild()) Destroy();
  }

 private:
  void OnUpdate() override {
    const Engine::Input& input = Single<Engine::Display>().Input();
    const auto& touches = input.Touches();
    // True only in the frame in which the last finger touches down, so a resting hand doesn't open
    // the terminal again and again. The check for empty covers a count set to 0.
    const bool lastFingerLands = std::ssize(touches) == _touchCountToOpen && !touches.empty() &&
                                 touches.back().phase == Engine::TouchPhase::Began;
    if ((input.Pressed(_openKey) || lastFingerLands) && IsDevelopmentBuild()) Open();
  }

  Ref<CommandList> _commands;
  Ref<DevTerminalManager> _terminalPrefab;
  Engine::Key _openKey = Engine::Key::Up;
  int _touchCountToOpen = 5;
  Ref<DevTerminalManager> _devTerminal;
};
COMPONENT(DevTerminalOpener)

class CloseDevTerminalButton : public BaseButton {
  void OnClick() override { DevTerminalFlowEvent::Instance().Close(); }
};
COMPONENT(CloseDevTerminalButton)

}  // namespace
}  // namespace DevTerminal
