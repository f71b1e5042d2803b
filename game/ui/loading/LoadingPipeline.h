#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizedString.h"

// Each start of the game, and each new login, is a chain of small units of work. assets/startup/setups.xml says which
// steps each chain has, and in which order.

class LoadingStep : public Engine::Asset {
 public:
  const ReadOnlyProperty<float>& Progress() const { return _progress; }  // from 0 to 1
  void Report(float progress) { _progress.SetValue(progress); }
  Observable<Unit> WhenLoaded() const;  // says once that the progress has reached 1
  template <class T>
  Observable<T> WhenLoadedContinueWith(const Observable<T>& next) const {
    return WhenLoaded() | FlatMap([next] { return next; });
  }

  const Vudide::LocalizedString& Message() const { return _message; }  // what the player reads meanwhile

  // One run. It says so when the step is done: two frames after its work, so that what it brought has come to life.
  Observable<Ref<LoadingStep>> Start();

  // When the run of a whole setup begins and ends.
  virtual void Initialize() {}
  virtual void Terminate() {}

  FIELDS(LoadingStep, Engine::Asset)

 protected:
  explicit LoadingStep(const char* messageKey) : _message(Vudide::LocalizedString::FromKey(messageKey)) {}

  // Its work, asked for when its turn comes. Work that ends without a value leaves no trace: there was nothing to do.
  virtual Observable<Unit> StartObservable() = 0;

 private:
  Vudide::LocalizedString _message;
  Property<float> _progress;
};

// A step that is done as soon as it is called.
class QuickLoadingStep : public LoadingStep {
 protected:
  using LoadingStep::LoadingStep;
  virtual void Run() = 0;

 private:
  Observable<Unit> StartObservable() final {
    return Defer([this] {
      Run();
      return Just(Unit());
    });
  }
};

class LoadingManager;

class LoadingSetup : public Engine::Asset {
 public:
  enum class EState { Inactive, InProgress, Cancelled, Finished };

  // Each subscription is one run, which says each step that is done. The first one that fails ends it.
  Observable<Ref<LoadingStep>> Start();

  const std::vector<Ref<LoadingStep>>& Steps() const { return _steps; }
  const ReadOnlyProperty<EState>& State() const { return _state; }                        // of the last run
  const ReadOnlyProperty<Ref<LoadingStep>>& CurrentStep() const { return _currentStep; }  // none at rest

  FIELDS_DECLARED(LoadingSetup)

 private:
  void Begin();
  void End();

  Ref<LoadingManager> _manager;
  std::vector<Ref<LoadingStep>> _steps;
  Property<EState> _state{EState::Inactive};
  Property<Ref<LoadingStep>> _currentStep;
};

// Knows what is loading, for whoever shows it or waits for its end: "startup/setups/manager".
class LoadingManager : public Engine::Asset {
 public:
  using Progress = std::pair<float, Vudide::LocalizedString>;

  // Of the setup that started last, from 0 to 1, with the message of its present step.
  Observable<Progress> CurrentProgress() const;
  Observable<LoadingSetup::EState> LoadingState() const;
  // Whether the player is in the game.
  Observable<bool> IsLoadingFinished() const;

  // Somebody wants the player logged in without a tap. The landing page does it.
  Observable<Unit> OnAutoLogin() const { return _autoLogin; }
  void TriggerAutoLogin() { _autoLogin.Next(); }

  void SetCurrentSetup(LoadingSetup& setup) { _currentSetup.SetValue(&setup); }

  // The full-screen loader says what each step does, as long as this is subscribed to.
  static Observable<Ref<LoadingStep>> DisplayLoadingScreen(const LoadingSetup& setup);

  // The stored login stays. Both happen when they are subscribed to.
  static Observable<Unit> Logout();
  Observable<Unit> LogoutThenLogin();

  FIELDS(LoadingManager, Engine::Asset, _endOfLoadingSetups)

 private:
  std::vector<Ref<LoadingSetup>> _endOfLoadingSetups;
  Property<Ref<LoadingSetup>> _currentSetup;
  Subject<Unit> _autoLogin;
};
