/*
 * Starts loading and unloading scenes at once and hands back an observable that gives one unit
 * when the work is done. UntilDone subscribes to the work itself and replays its outcome, so late
 * listeners get it too. Each listener holds the full-screen loader for as long as it listens.
 */
#include "game/foundation/assets/SceneManagerUtils.h"

#include "game/foundation/logging/Logs.h"

namespace SceneManagerUtils {
namespace {

// One unit at the end of `work`, which has begun already, even for those who come when it is over.
template <class T>
Observable<Unit> UntilDone(const Observable<T>& work) {
  const ReplaySubject<Unit> done;
  const auto listeners = std::make_shared<int>(0);
  const auto fail = [done, listeners](const std::exception_ptr& error) {
    // With nobody listening the error would go unnoticed, so it is logged; the replay still hands
    // it to those who come later.
    if (*listeners == 0) Logs::Scene.Exception(error).Write();
    done.Fail(error);
  };
  work | Subscribe([] {}, fail,
                   [done] {
                     done.Next();
                     done.Complete();
                   });
  return Create<Unit>([done, listeners](Observer<Unit> observer, Lifetime& lifetime) {
    ++*listeners;
    // The count falls when a listener's lifetime ends, so a failure after all have left is logged
    // as well.
    lifetime.OnEnd([listeners] { --*listeners; });
    Doors::ShowSceneLoader(lifetime);
    done | Subscribe(
               lifetime, [observer] { observer.Next(); },
               [observer](const std::exception_ptr& error) { observer.Fail(error); },
               [observer] { observer.Complete(); });
  });
}

Engine::Scenes& TheScenes() { return Game::Current().Scenes(); }

}  // namespace

bool IsSceneOpened(std::string_view sceneName) { return TheScenes().IsLoaded(sceneName); }

Observable<Unit> LoadSceneAsync(const std::string& sceneName, LoadMode loadSceneMode) {
  const char* mode = loadSceneMode == LoadMode::Single ? "Single" : "Additive";
  Logs::Scene.Write(Format("Load async {0} with {1} mode", sceneName, mode));
  return UntilDone(TheScenes().Load(sceneName, loadSceneMode));
}

Observable<Unit> UnloadSceneAsync(const std::string& sceneName) {
  Logs::Scene.Write("Unload async " + sceneName);
  return UntilDone(TheScenes().Unload(sceneName));
}

Observable<Unit> TryUnloadSceneAsync(const std::string& sceneName) {
  return IsSceneOpened(sceneName) ? UnloadSceneAsync(sceneName) : Just(Unit());
}

Observable<Unit> SwitchScenesAsync(const std::string& sceneNameToClose, const std::string& sceneNameToOpen,
                                   LoadMode loadSceneMode) {
  // Deferred, so that the load starts when Concat reaches it, after the unload has completed, and
  // not on this line.
  const auto open = Defer([=] { return TheScenes().Load(sceneNameToOpen, loadSceneMode); });
  // Unload, open, then one more frame: listeners hear of the end a frame after the load has
  // completed.
  return UntilDone(Engine::Concat(TheScenes().Unload(sceneNameToClose) | Map([] { return 0.0f; }), open,
                                  Engine::Timer(Frames(1)) | Map([] { return 1.0f; })));
}

}  // namespace SceneManagerUtils
