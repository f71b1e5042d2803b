/*
 * Draws flags, way-back buttons and short counts for the alliances' panels, and opens, closes and
 * tracks the panels themselves. Panels that take turns are joined by a shared activator: the proxy
 * sets it as its own object is enabled or disabled, and its canvas follows the activator's value.
 * A close button therefore needs to know the activators, not the canvases. The menu trackers write
 * to one common history, which goes to tracking while it is still short.
 */
#include "game/alliances/map/Panels.h"

#include "engine/ui/UICanvas.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/ui/inputs/DrivenLooks.h"
#include "game/ui/navigation/BaseControls.h"

namespace AlliancesPanels {
namespace {

using ImageStorageExtensions::LifecycleEvent;

// With an empty path the image is switched off and nothing is loaded. Otherwise `end` names the
// event of the image's object up to which the picture is held.
void ShowUntil(LifecycleEvent end, Engine::RawImage& image, const std::string& path) {
  image.SetEnabled(!path.empty());
  if (!path.empty()) ImageStorageExtensions::DisplayImageFromUrl(path, image, end);
}

// A list that comes back with its panel doesn't fill its rows again.
class AlliancesRowFlag : public Component {
 public:
  // A row may get its path while it is inactive. The path is then just kept, and OnEnabled loads
  // it.
  void Show(const std::string& path) {
    _path = path;
    if (ActiveAndEnabled()) Load();
  }

 private:
  void OnEnabled() override { Load(); }
  // The picture is given up when the row is disabled, which is why each OnEnabled loads it again
  // from `_path`.
  void Load() const { ShowUntil(LifecycleEvent::Disabled, Object()->Require<Engine::RawImage>(), _path); }

  std::string _path;
};
COMPONENT(AlliancesRowFlag)

}  // namespace

void ShowFlag(Engine::RawImage& image, const std::string& path) { ShowUntil(LifecycleEvent::Destroyed, image, path); }
void ShowFlagInRow(Engine::RawImage& image, const std::string& path) {
  // A reused row keeps its one component and gets a new path.
  image.Object()->GetOrAdd<AlliancesRowFlag>()->Show(path);
}

void ShowWayBack(Lifetime& lifetime, ScreenElement& parent, Ref<Engine::Object> arrow, Ref<Engine::Object> cross) {
  // The refs are captured by value, since the subscription outlives this call.
  parent.IsInStack() | Subscribe(lifetime, [arrow, cross](bool hasParent) {
    arrow->SetActive(hasParent);
    cross->SetActive(!hasParent);
  });
}

void Replace(ScreenElement& panel, ScreenLayer layer) {
  panel.Close();
  panel.Replace(layer);
}

std::string ShortCount(int count) {
  // The first count that is no longer written out: 99 gives "99", 100 gives "+99".
  constexpr int ThresholdNotDrawing = 100;
  constexpr const char* MoreThanThresholdText = "+99";
  return count < ThresholdNotDrawing ? WriteNumber(count) : MoreThanThresholdText;
}

}  // namespace AlliancesPanels

// ---------------------------------------------------------------- Panels that take turns

namespace {

class AlliancesPanelActivatorProxy : public Component {
  Ref<AlliancesPanelActivatorScriptable> _activator;
  Ref<Engine::UICanvas> _canvas;
  FIELDS(AlliancesPanelActivatorProxy, Component, _activator, _canvas)

  void OnCreated() override {
    // Bound to the component's whole life, not to its being enabled, so the canvas also follows
    // changes that come from elsewhere, such as a close button.
    _activator->ActivateProperty() | Subscribe(Lifetime(), [this](bool isActive) { _canvas->SetEnabled(isActive); });
  }
  void OnEnabled() override { _activator->SetActive(true); }
  void OnDisabled() override { _activator->SetActive(false); }
};
COMPONENT(AlliancesPanelActivatorProxy)

class AlliancesClosePanelButton : public BaseButton {
  std::vector<Ref<AlliancesPanelActivatorScriptable>> _activators;
  FIELDS(AlliancesClosePanelButton, BaseButton, _activators)

  void OnClick() override {
    for (const auto& activator : _activators) activator->SetActive(false);
  }
};
COMPONENT(AlliancesClosePanelButton)

class AlliancesCloseCanvasButton : public BaseButton {
  Ref<Engine::ToggleGroup> _toggleGroup;  // those that open it; may be missing
  Ref<Engine::UICanvas> _canvas;
  FIELDS(AlliancesCloseCanvasButton, BaseButton, _toggleGroup, _canvas)

  void OnClick() override {
    _canvas->SetEnabled(false);
    // The toggles go off with the canvas, or one would still be on with nothing open.
    if (_toggleGroup) _toggleGroup->SetAllOff(true);
  }
};
COMPONENT(AlliancesCloseCanvasButton)

// The menus that were opened since the scene came.
struct AllianceMenuHistory {
  std::vector<std::string> keys;
};

// Beside the VezududToggle that opens a menu.
class TrackAllianceOpenMenuButton : public Component {
  // With 5, the first five openings also send the list so far. From the sixth on the list still
  // grows, but just the single key is sent.
  static constexpr std::size_t HistoryMaxCount = 5;

  std::string _menuKey;  // by itself the name of its object
  FIELDS(TrackAllianceOpenMenuButton, Component, _menuKey)

  static std::vector<std::string>& MenuHistory() { return Single<AllianceMenuHistory>().keys; }

  void OnCreated() override {
    if (_menuKey.empty()) _menuKey = Object()->Name();
    auto& toggle = Object()->Require<VezududToggle>();
    // A click counts if it finds the toggle off, that is, when it is about to open the menu.
    toggle.OnClick() | Where([&toggle] { return !toggle.IsOn(); }) | Subscribe(Lifetime(), [this] { Track(); });
  }
  // The history is shared, so the first tracker to go empties it for the others too.
  void OnDestroyed() override { MenuHistory().clear(); }

  void Track() const {
    MenuHistory().push_back(_menuKey);
    AllianceTracking::TrackAllianceMenuOpened(_menuKey);
    if (MenuHistory().size() <= HistoryMaxCount) AllianceTracking::TrackAllianceMenuOpenedWithHistory(MenuHistory());
  }
};
COMPONENT(TrackAllianceOpenMenuButton)

}  // namespace
