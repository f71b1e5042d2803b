/*
 * Joins the options of the interactive map to their checkboxes, giving each a property to follow
 * and a setter to call. The frozen hubs option is shown only to players who can freeze hubs.
 */
#include "game/map/interactive/InteractiveMapOptions.h"

#include "game/ui/views/View.h"
#include "game/world/LoadingContainer.h"

namespace {

using Picking = InteractiveMapOptions;
using PickingCheckbox = MapOptionCheckbox<Picking>;
VIEW("InteractiveMapOwnedHubsCheckboxView", PickingCheckbox, &Picking::ShowOwnedHubs, &Picking::SetShowOwnedHubs)
VIEW("InteractiveMapFrozenHubsCheckboxView", PickingCheckbox, &Picking::ShowFrozenHubs, &Picking::SetShowFrozenHubs)
VIEW("InteractiveMapAutoFocusCheckboxView", PickingCheckbox, &Picking::AutoFocus, &Picking::EnableAutoFocus)

// Only a player who can have subsidiaries is asked about them.
class InteractiveMapFrozenHubOptionsActiverView : public Component {
  // Asked anew at each enabling, so an unlock shows the next time this view is enabled.
  Ref<Engine::Object> _option;
  FIELDS(InteractiveMapFrozenHubOptionsActiverView, Component, _option)

  void OnEnabled() override { _option->SetActive(Single<LoadingContainer>().IsHubFreezingUnlockedAndAvailable()); }
};
COMPONENT(InteractiveMapFrozenHubOptionsActiverView)

}  // namespace
