#pragma once

#include <optional>
#include <string>

#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "engine/ui/Motion.h"
#include "game/foundation/Engine.h"

class UIGauge;

// The older loader of the start-up screens: one loading at a time.
class BasicLoader : public Component {
 public:
  void BeginLoading(const std::string& optionalLoadingText = "");
  void EndLoading(float delay = 0);  // seconds
  void KillLoading();                // at once
  void InstantStartLoading(const std::string& optionalLoadingText = "");
  const ReadOnlyProperty<bool>& IsLoading() const { return _isLoading; }

  FIELDS(BasicLoader, Component, (LoaderPanel, "loaderPanel"), (CircleTransform, "circleTransform"),
         (LoadingText, "loadingText"))
  OPERATIONS(BasicLoader, BeginLoading, EndLoading, KillLoading)

 protected:
  void OnCreated() override;

 private:
  void Spin();
  void SetText(const std::string& text);
  Engine::Tween& FadeTo(float alpha);

  Ref<Engine::Group> LoaderPanel;
  Ref<Engine::Object> CircleTransform;
  Ref<Engine::Label> LoadingText;  // may be none
  Engine::Tween _alphaTween;
  Engine::Tween _rotation;
  Engine::Tween _ending;
  Property<bool> _isLoading;
};

// The same with a gauge. All of it may be called when no scene has one.
class FiniteLoader : public BasicLoader {
 public:
  static FiniteLoader* Instance() { return SceneSingle<FiniteLoader>::Registered(); }

  static void StaticBeginLoading();
  static void StaticEndLoading(float delay);  // seconds
  static void SetProgressValue(float value);  // from 0 to 1
  static std::optional<bool> IsLoading();

  FIELDS_DECLARED(FiniteLoader)

 protected:
  void OnCreated() override;

 private:
  Ref<UIGauge> ProgressGauge;
};
