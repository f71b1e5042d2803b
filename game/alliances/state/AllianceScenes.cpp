/*
 * Keeps at most one of two scenes loaded by moving what is loaded towards the last wish, one
 * asynchronous step at a time. Show and Close record the wish and call Follow, which calls itself
 * after each step until the two agree.
 */
#include "game/alliances/state/AllianceScenes.h"

#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/popups/SceneNames.h"

AllianceScenes::AllianceScenes() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { Close(); });
}

void AllianceScenes::Show(bool isInAlliance) {
  _wished = isInAlliance ? SceneNames::Alliances : SceneNames::AlliancesOnBoarding;
  Follow();
}

void AllianceScenes::Close() {
  ++_visit;
  _wished.clear();
  Follow();
}

// Others may hear of a logout first.
int AllianceScenes::Visit() const { return _visit + Connection::LoginNumber(); }

Observable<Unit> AllianceScenes::WhenShown() const {
  return _loaded |
         Where([this](const std::string& scene) { return !scene.empty() && scene == _wished && !_isOnItsWay; }) |
         Take(1) | Map([] { return Unit(); });
}

void AllianceScenes::Follow() {
  if (_isOnItsWay || _wished == _loaded.Value()) return;
  _isOnItsWay = true;
  const bool unloads = !_loaded.Value().empty();
  // Changing from one scene to the other takes two rounds: the first unloads and leaves _loaded
  // empty, the second loads the wish.
  const std::string next = unloads ? "" : _wished;
  (unloads ? SceneManagerUtils::TryUnloadSceneAsync(_loaded.Value())
           : SceneManagerUtils::LoadSceneAsync(next, Engine::LoadMode::Additive)) |
      Take(1) |
      Subscribe(
          _lifetime,
          [this, next] {
            // Cleared before _loaded changes, because WhenShown tests it at that moment.
            _isOnItsWay = false;
            _loaded.SetValue(next);
            Follow();
          },
          [this, next](const std::exception_ptr& error) {
            LogException(error, "The scene " + next + " wasn't loaded");
            _isOnItsWay = false;
            // Without a wish, nothing is tried again until the next Show or Close.
            _wished.clear();
          });
}
