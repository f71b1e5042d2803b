/*
 * Clears the selection in two ways: both ends at once when the mode begins to close, or one end by
 * its own button. Either way it only sets an end to null, and the rest follows from the
 * selection's change.
 */
#include "game/map/markers/ClusterSelectionHolder.h"
#include "game/map/routes/AirportSelection.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/controls/OlderButtons.h"

// What takes airports out of the selection again.
namespace {

class AirportUnselectorOnMapClose : public Component {
  Ref<MapEvents> _mapEvents;
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<ClusterSelectionHolder> _clusterSelectionHolder;
  FIELDS(AirportUnselectorOnMapClose, Component, _mapEvents, _airportSelection, _clusterSelectionHolder)

  void OnStart() override {
    // Stopping comes before the closing time has passed, so the selection is already empty while
    // the mode closes.
    _mapEvents->State() | MapStateExtensions::Filter({MapState::Stopping}) | Subscribe(Lifetime(), [this] {
      _airportSelection->SetOrigin(nullptr);
      _airportSelection->SetDestination(nullptr);
      _clusterSelectionHolder->UnselectPreviousMultipleAirportClusterIfExists();
    });
  }
};
COMPONENT(AirportUnselectorOnMapClose)

// There while its end has an airport.
class UnselectButtonView : public RazezurudButton {
 public:
  explicit UnselectButtonView(bool isOrigin) : _isOrigin(isOrigin) {}
  FIELDS(UnselectButtonView, RazezurudButton, _airportSelection)

 private:
  void OnCreated() override {
    // This override takes the place of the button's own set-up, which therefore has to be called
    // here.
    RazezurudButton::OnCreated();
    _airportSelection->End(_isOrigin) |
        Subscribe(Lifetime(), [this](const Ptr<AirportSelectionHolder::Airport>& airport) {
          Object()->SetActive(static_cast<bool>(airport));
        });
  }
  // Doesn't hide the button itself: the end becomes null, and the subscription above switches the
  // object off.
  void ClickAction() override { _airportSelection->SetEnd(_isOrigin, nullptr); }

  Ref<AirportSelectionHolder> _airportSelection;
  bool _isOrigin;
};

struct UnselectDepartureButtonView : UnselectButtonView {
  UnselectDepartureButtonView() : UnselectButtonView(true) {}
};
COMPONENT(UnselectDepartureButtonView)

struct UnselectDestinationButtonView : UnselectButtonView {
  UnselectDestinationButtonView() : UnselectButtonView(false) {}
};
COMPONENT(UnselectDestinationButtonView)

}  // namespace
