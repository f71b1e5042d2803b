#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "engine/ui/Motion.h"
#include "game/foundation/Engine.h"

// Covers the screen while something runs. Whoever needs it owns one of these:
//
//   _loaderScreen.Open();
//   RequestAll() | Finally([this] { _loaderScreen.Close(); }) | ...
//
// A forgotten Close ends by itself after 20 seconds; all ends with this object.
class LoaderScreen {
 public:
  static constexpr int TimeoutSecondes = 20;

  void Open(const std::string& text = "");
  void Close();     // the oldest one that still runs, in the next frame
  void CloseAll();  // at once
  void SetLabel(const std::string& text);

 private:
  void ForgetEnded();

  std::vector<std::unique_ptr<Lifetime>> _cancellationTokenSources;  // the oldest first
  Lifetime _disposables;
};

// The loader that they share. It stays as long as any loading runs and shows the text of the oldest one.
class Loader : public Component {
 public:
  enum class State { Loading, Stopping, Inactive };

  static Loader* Instance() { return SceneSingle<Loader>::Registered(); }
  // A loading lasts until its token ends.
  static void StartLoadingIfExists(Engine::Lifetime& token, const std::string& text);

  void StartLoading(Engine::Lifetime& token, const std::string& text);
  void StopLoading();
  void SetLabel(const std::string& text);
  const ReadOnlyProperty<bool>& IsLoading() const { return _isLoading; }
  State AnimationsState() const { return _animationsState; }

  FIELDS(Loader, Component, _sprite, _backgroundFrame, _canvasGroup, _look, _label)

 protected:
  void OnCreated() override;

 private:
  struct RegisteredLoading {
    std::string Text;
  };

  void OnTokenCancelled(const Ptr<RegisteredLoading>& loading);
  void SetState(State state);
  void StartAnimations(const std::string& text);
  void StopAnimations();
  void ShowLater();

  Ref<Engine::Object> _sprite;
  Ref<Engine::Object> _backgroundFrame;
  Ref<Engine::Group> _canvasGroup;
  Ref<Engine::Group> _look;  // all that can be seen
  Ref<Engine::Label> _label;
  std::vector<Ptr<RegisteredLoading>> _registeredLoadings;  // the oldest first
  Property<bool> _isLoading;
  State _animationsState = State::Inactive;
  Engine::Tween _alphaTween;
  Engine::Tween _lookTween;
  Engine::Tween _rotation;
};

namespace LoaderUtil {

// Any of the loaders covers the screen.
bool AnyLoading();
Observable<bool> AnyLoadingObservable();

}  // namespace LoaderUtil
