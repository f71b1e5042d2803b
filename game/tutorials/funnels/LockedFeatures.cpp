// Features that the server keeps locked until a teaching funnel has taught them.
#include <algorithm>

#include "game/foundation/reactive/Collections.h"
#include "game/notifications/Doors.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/world/DataContainer.h"

namespace {

// Ties a feature to the funnel that teaches it. The lock is worked out anew at each question from
// the server's list and the running funnel, and isn't stored.
class FeatureLockedInfo : public Engine::Asset {
 public:
  const std::string& FeatureName() const { return _featureName; }
  const std::string& FunneLabel() const { return _funnelLabel; }

  // The funnel that teaches it leads through it.
  bool IsLocked() const {
    // A listed feature opens while its own funnel runs and is locked again if that funnel is left
    // with the feature still on the list. A feature that isn't on the list is open whatever runs.
    return Single<DataContainer>().LockedFeatureList().Contains(_featureName) &&
           !TeachingFunnelManager::Instance().InThisTeachingFunnel(_funnelLabel);
  }

  FIELDS(FeatureLockedInfo, Engine::Asset, _featureName, _funnelLabel)

 private:
  std::string _featureName;  // as the server knows it
  std::string _funnelLabel;
};
ASSET(FeatureLockedInfo)

class LockedFeatureView : public Component {
 public:
  bool IsLocked() const { return ShouldBeLocked(); }
  // Exactly one of the two buttons is active afterwards. The answer comes from the virtual
  // ShouldBeLocked, so a subclass changes the rule without touching the display.
  void RefreshStatus() const {
    const bool isLocked = ShouldBeLocked();
    _normalButtonObject->SetActive(!isLocked);
    _lockedButtonObject->SetActive(isLocked);
  }

  FIELDS(LockedFeatureView, Component, _featureLockedInfo, _normalButtonObject, _lockedButtonObject)

 protected:
  void OnCreated() override {
    ObserveCollectionChanges(Single<DataContainer>().LockedFeatureList()) |
        Subscribe(Lifetime(), [this] { RefreshStatus(); });
    // The manager sets or drops its funnel before it announces the event, so the lock read here
    // already reflects the new state.
    TeachingFunnelManager::Instance().FunnelEvents() | Subscribe(Lifetime(), [this] { RefreshStatus(); });
  }
  // Gives the buttons their state each time the view is enabled, without waiting for a change.
  void OnEnabled() override { RefreshStatus(); }
  virtual bool ShouldBeLocked() const { return _featureLockedInfo->IsLocked(); }

 private:
  Ref<FeatureLockedInfo> _featureLockedInfo;
  Ref<Engine::Object> _normalButtonObject;
  Ref<Engine::Object> _lockedButtonObject;
};
COMPONENT(LockedFeatureView)

// While its funnel waits, the player can look at the check D: that starts it.
class CheckDLockedFeatureView : public LockedFeatureView {
  static constexpr const char* MaintenanceCheckDFunnelLabel = "maintenance_checkD";
  FIELDS(CheckDLockedFeatureView, LockedFeatureView)

  void OnCreated() override {
    LockedFeatureView::OnCreated();
    // The rule below also depends on the funnel list, which the base class doesn't observe.
    // Without this the button would keep its old state when the funnel arrives or goes.
    ObserveCollectionChanges(Single<DataContainer>().FunnelList()) | Subscribe(Lifetime(), [this] { RefreshStatus(); });
  }
  // Both conditions must hold: the base class finds the feature locked, and no funnel in the list
  // has this label. One such funnel is enough to show the normal button.
  bool ShouldBeLocked() const override {
    const auto& funnels = Single<DataContainer>().FunnelList().All();
    return LockedFeatureView::ShouldBeLocked() &&
           std::ranges::count(funnels, MaintenanceCheckDFunnelLabel, &TeachingFunnelManager::Funnel::label) == 0;
  }
};
COMPONENT(CheckDLockedFeatureView)

// For the badges, which know only a feature's name.
class LockedFeaturesDoor : public Component {
  std::vector<Ref<FeatureLockedInfo>> _features;
  FIELDS(LockedFeaturesDoor, Component, _features)

  void OnCreated() override {
    // A name that none of the listed features bears counts as not locked.
    Doors::FeatureIsLocked.Open(Lifetime(), [this](std::string_view name) {
      const auto feature = std::ranges::find(_features, name, [](const auto& one) { return one->FeatureName(); });
      return feature != _features.end() && (*feature)->IsLocked();
    });
  }
};
COMPONENT(LockedFeaturesDoor)

}  // namespace
