#pragma once

#include <utility>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/logging/Logs.h"

// The component of which a scene has one. A second one is logged and doesn't come to life.
template <class T>
class SceneComponentSingleton : public Component {
 public:
  // Null when no scene has an active one.
  static T* Instance() {
    T* registered = SceneSingle<T>::Registered();
    return registered ? registered : Engine::FindFirst<T>(false);
  }

 protected:
  void OnCreated() override {
    if (SceneSingle<T>::Register(static_cast<T*>(this), Engine::Wins::First)) return;
    Zeduzoda::Logs::Singleton.Error().Write(Format("Multiple instances of {0}!", Engine::ClassName<T>()));
    OnInstanceDuplicated();
  }
  virtual void OnInstanceDuplicated() {
    SetEnabled(false);
    Destroy();
  }
};

// The one data asset of its class, which tells its place in assets/: static constexpr const char* AssetPath.
template <class T>
class DataAssetSingleton : public Engine::Asset {
 public:
  // Throws MissingReference when there is none.
  static T& Instance() { return *Single<Found>().asset; }

 private:
  struct Found {
    Ref<T> asset = Engine::FindAsset<T>(T::AssetPath);
  };
};

namespace Zeduzoda {

template <class T>
T* GetOrAddComponent(const Component* component) {
  return component->Object()->GetOrAdd<T>();
}

// Looked up once, and again when the one that was found has been destroyed.
template <class T>
T* GetComponentLazily(const Component* behaviour, Ref<T>& component, bool addIfAbsent = false) {
  if (!component) component = addIfAbsent ? behaviour->Object()->GetOrAdd<T>() : behaviour->Object()->Get<T>();
  return component.Get();
}

// `handle` remembers the one routine that runs: a new one takes its place.
inline void StartOrReplaceRoutine(Component* behaviour, RoutineHandle& handle, Routine routine) {
  handle.Stop();
  handle = behaviour->Start(std::move(routine));
}
inline void StopRoutineAndReset(RoutineHandle& handle) {
  handle.Stop();
  handle = {};
}

}  // namespace Zeduzoda
