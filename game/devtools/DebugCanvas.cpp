/*
 * Keeps one debug canvas on screen at a time and supplies the small components that sit on it. F2
 * and the exit button both go through Toggle, which asks a single shared reference whether a
 * canvas is shown and then creates or destroys it. The displayer removes itself outside
 * development builds, so players never reach the canvas by the key. The labels read their values
 * whenever they are enabled, so the branch name has to be loaded before its label appears.
 */
#include "game/devtools/DebugCanvas.h"

#include "engine/assets/Layout.h"
#include "engine/motion/TweenSlot.h"
#include "engine/reflect/Json.h"
#include "engine/ui/Display.h"
#include "engine/ui/Motion.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/navigation/BaseControls.h"

// Returns true when the caller may go on setting itself up. On false the object has already been
// told to go, so the caller should return at once.
bool StaysOnlyInDevelopment(const Component& tool) {
  if (!IsDevelopmentBuild()) tool.Object()->Destroy();
  return IsDevelopmentBuild();
}

void BranchName::Load(const Engine::Path& programFolder) {
  const auto written = Engine::ReadFile(programFolder / "Debugs" / "BranchName.json");
  // A file that is absent or does not parse gives a default BranchName, whose branch is "N/A". The
  // shared value is replaced as a whole, never partly filled.
  Single<BranchName>() = Engine::TryFromJson<BranchName>(written.value_or("")).value_or(BranchName());
}

// ---------------------------------------------------------------- The canvas

COMPONENT(DebugCanvas)

namespace {

struct ShownDebugCanvas {
  Ref<DebugCanvas> canvas;
};

}  // namespace

// Takes over a canvas that already stands in the scene before loading the layout, so that there
// are not two.
DebugCanvas* DebugCanvas::Instantiate() {
  const auto standing = Engine::FindAll<DebugCanvas>();
  // An object that has been destroyed may still be found for a while, for instance when Toggle is
  // called twice in quick succession, so those are skipped.
  const auto alive = std::ranges::find_if(standing, [](const auto* canvas) { return !canvas->Object()->Destroyed(); });
  Engine::Object* object = alive != standing.end() ? (*alive)->Object() : Engine::ShowLayout(AssetPath);
  if (!object) {
    Logs::Error.Error().Write(Format("Singleton prefab missing: {0}", AssetPath));
    return nullptr;
  }
  object->KeepAcrossScenes();
  return &object->Require<DebugCanvas>();
}

DebugCanvas* DebugCanvas::Show() {
  Ref<DebugCanvas>& shown = Single<ShownDebugCanvas>().canvas;
  if (!shown) shown = Instantiate();
  return shown.Get();
}

void DebugCanvas::Hide() {
  // The shared reference is emptied before the object is destroyed, so the canvas already counts
  // as hidden by then. With nothing shown this does nothing.
  if (const Ref<DebugCanvas> shown = std::exchange(Single<ShownDebugCanvas>().canvas, {})) shown->Object()->Destroy();
}

// Show returns a pointer and Hide nothing; the cast gives both branches the same type.
void DebugCanvas::Toggle() { Single<ShownDebugCanvas>().canvas ? Hide() : void(Show()); }

namespace {

class DebugCanvasDisplayer : public Component {
  void OnCreated() override {
    if (!IsDevelopmentBuild()) Destroy();
  }
  void OnUpdate() override {
    if (HasDebugInput()) DebugCanvas::Toggle();
  }
  static bool HasDebugInput() {
    return Single<Engine::Display>().Input().Pressed(Engine::Key::F2) && IsDevelopmentBuild();
  }
};
COMPONENT(DebugCanvasDisplayer)

class DebugCanvasExitButton : public BaseButton {
  void OnClick() override { DebugCanvas::Toggle(); }
};
COMPONENT(DebugCanvasExitButton)

// A player's console stays empty from here on, also when this scene is gone.
class LogBlockerForNonDEV : public Component {
  bool _alwaysEnable = false;
  FIELDS(LogBlockerForNonDEV, Component, _alwaysEnable)

  void OnCreated() override {
    // Naming the singleton is enough: its creation starts the silence, and it outlives this
    // component.
    if (!IsDevelopmentBuild() && !_alwaysEnable) Single<Engine::ConsoleSilence>();
  }
};
COMPONENT(LogBlockerForNonDEV)

// ---------------------------------------------------------------- Labels and trials

class BranchNameDebugLabel : public Component {
  void OnEnabled() override { Object()->Require<Engine::Label>().SetText("Branch: " + Single<BranchName>().branch); }
};
COMPONENT(BranchNameDebugLabel)

class LocalizationDebugLabel : public Component {
  void OnEnabled() override {
    Object()->Require<Engine::Label>().SetText(
        Format("Language: {0}", LocalizationHelper::GetUserLanguagePreference()));
  }
};
COMPONENT(LocalizationDebugLabel)

class DebugButton : public BaseButton {
  void OnClick() override { LogInformation("Clicked"); }
};
COMPONENT(DebugButton)

class DebugTooltip : public Component {
 public:
  void InitializeTooltip(Engine::Sprite* sprite, std::string_view title, std::string_view description) {
    _rewardImage->SetSprite(sprite);
    _rewardTitleText->SetText(title);
    _rewardDescriptionText->SetText(description);
    // Starts invisible, so that Open fades in from nothing.
    _canvasGroup->SetAlpha(0);
    Open();
  }
  // Open and Close share one slot, so a new fade takes the place of a running one and the two do
  // not pull at the alpha together.
  void Open() { _fade.Replace(Engine::FadeTo(*_canvasGroup, 1, FadeSeconds)); }
  void Close() {
    _fade.Replace(Engine::FadeTo(*_canvasGroup, 0, FadeSeconds)).OnEnd([this] { Object()->Destroy(); });
  }

  FIELDS(DebugTooltip, Component, _canvasGroup, _rewardImage, _rewardTitleText, _rewardDescriptionText)
  OPERATIONS(DebugTooltip, Open, Close)

 private:
  static constexpr double FadeSeconds = 0.35;

  Ref<Engine::Group> _canvasGroup;
  Ref<Engine::Image> _rewardImage;
  Ref<Engine::Label> _rewardTitleText;
  Ref<Engine::Label> _rewardDescriptionText;
  Engine::TweenSlot _fade;
};
COMPONENT(DebugTooltip)

class DebugShowTooltip : public BaseButton {
  Ref<DebugTooltip> _tooltip;
  Ref<Engine::Sprite> _rewardSprite;
  std::string _rewardTitle;
  std::string _rewardDescription;
  FIELDS(DebugShowTooltip, BaseButton, _tooltip, _rewardSprite, _rewardTitle, _rewardDescription)

  void OnClick() override {
    // Each click makes a new copy of the tooltip and hangs it under the topmost object, not under
    // the button, so it does not depend on the containers in between.
    Engine::Object* root = Object();
    while (root->Parent()) root = root->Parent();
    Engine::Copy(*_tooltip, root)->InitializeTooltip(_rewardSprite.Get(), _rewardTitle, _rewardDescription);
  }
};
COMPONENT(DebugShowTooltip)

}  // namespace
