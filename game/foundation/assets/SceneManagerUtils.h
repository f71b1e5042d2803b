#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

namespace Doors {

// The full-screen loader stays until the lifetime ends.
inline Engine::Door<void(Lifetime& whileRunning)> ShowSceneLoader;

}  // namespace Doors

// Scenes that come and go beside the main one. Each of these begins at once, whoever listens; whoever does sees the
// full-screen loader until it is done.
namespace SceneManagerUtils {

using Engine::LoadMode;

bool IsSceneOpened(std::string_view sceneName);
Observable<Unit> LoadSceneAsync(const std::string& sceneName, LoadMode loadSceneMode);
Observable<Unit> UnloadSceneAsync(const std::string& sceneName);
Observable<Unit> TryUnloadSceneAsync(const std::string& sceneName);  // done at once when there is no such scene
Observable<Unit> SwitchScenesAsync(const std::string& sceneNameToClose, const std::string& sceneNameToOpen,
                                   LoadMode loadSceneMode);

}  // namespace SceneManagerUtils

// What one scene hands to the next: Single<SceneLoader>().
struct SceneLoader {
  Parameters LoadingParameters;
};
