#pragma once

#include "engine/scene/Game.h"

namespace Engine {

enum class Wins { First, Latest };

// The scene component of which there is one. It registers itself when it is created:
//
//   void PopupManager::OnCreated() { SceneSingle<PopupManager>::Register(this, Wins::First); }
//
// The first holds until it is destroyed; the latest takes the place of whoever is there.
template <class T>
class SceneSingle {
 public:
  // Whether `one` is it now.
  static bool Register(T* one, Wins wins) {
    Ref<T>& current = Current();
    if (wins == Wins::Latest || !current) current = one;
    return current.Get() == one;
  }
  // The registered one; when there is none, the first that is loaded, an active one before an inactive one. That stands
  // in only until one registers. May be null.
  static T* Get() {
    Place& place = Single<Place>();
    if (place.one) return place.one.Get();
    if (!place.standIn) place.standIn = FindFirst<T>(false);
    if (!place.standIn) place.standIn = FindFirst<T>(true);
    return place.standIn.Get();
  }
  // Only what has registered.
  static T* Registered() { return Current().Get(); }

 private:
  struct Place {
    Ref<T> one;
    Ref<T> standIn;
  };
  static Ref<T>& Current() { return Single<Place>().one; }
};

}  // namespace Engine
