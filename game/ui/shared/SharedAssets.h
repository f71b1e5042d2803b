#pragma once

#include <string>
#include <string_view>

#include "engine/motion/Easing.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/text/LocalizedString.h"

// Data assets that components share: one sets a value, others react without knowing it.

class BooleanVariable : public Engine::Asset {
 public:
  bool Value = false;
  FIELDS(BooleanVariable, Engine::Asset, (Value, "value"))
};

// A key that features agree on: of a screen, a trigger, an event.
class StringVariable : public Engine::Asset {
 public:
  const std::string& Value() const { return _value; }
  bool Equals(const StringVariable& other) const { return _value == other._value; }
  FIELDS(StringVariable, Engine::Asset, _value)

 private:
  std::string _value;
};

class TriggerReactiveVariable : public Engine::Asset {
 public:
  void Trigger() { _subject.Next(); }
  Observable<Unit> Observable() const { return _subject; }
  FIELDS(TriggerReactiveVariable, Engine::Asset)
  OPERATIONS(TriggerReactiveVariable, Trigger)

 private:
  Subject<Unit> _subject;
};

enum class GameMode { Magnate = 0, Pro = 1 };
ENUM_NAMES(GameMode, Magnate, Pro)

class GameModeReactiveVariable : public ReactiveVariable<GameMode> {};
class LocalizedStringReactiveVariable : public ReactiveVariable<Vudide::LocalizedString> {};

struct AnimationParameters {
  float Duration = 1;  // seconds
  Engine::Ease Ease = Engine::Ease::InOutQuint;
  FIELDS(AnimationParameters, void, (Duration, "duration"), (Ease, "ease"))
};
class AnimationParametersAssetVariable : public AssetVariable<AnimationParameters> {};

// Hands a scene object to components of other scenes.
class ObjectHolderScriptable : public Engine::Asset {
 public:
  const ReadOnlyProperty<Ref<Engine::Object>>& SceneObject() const { return _sceneObject; }
  void Set(Engine::Object* value) { _sceneObject.SetValue(value); }
  FIELDS(ObjectHolderScriptable, Engine::Asset)

 private:
  Property<Ref<Engine::Object>> _sceneObject;
};

// Base of assets that listen to something from the moment they are loaded.
class AutoDisposedScriptableObject : public Engine::Asset {
 public:
  FIELDS(AutoDisposedScriptableObject, Engine::Asset)

 protected:
  void OnEnabled() override { OnRuntimeEnable(); }
  virtual void OnRuntimeEnable() = 0;
  Lifetime& Disposables() { return _disposables; }

 private:
  Lifetime _disposables;
};
