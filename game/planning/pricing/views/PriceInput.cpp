/*
 * Merges the sources of one seat's price into a single stream: the pending entry, typed text, a
 * toggle switched on and a toggle switched off. Each value goes to the field, to the formatted
 * label and to the payload. Bind builds the stream anew whenever the row gets a route.
 */
#include <algorithm>

#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/utils/Strings.h"
#include "game/planning/pricing/views/RowViews.h"

namespace {

// The new price of one class of a route: typed, or taken from one of the row's two toggles.
class MassPricingPriceInputFieldView : public Component {
  Ref<Engine::Toggle> _auditToggle;
  Ref<Engine::Toggle> _superSimulationToggle;
  Ref<Engine::Label> _viewText;
  FIELDS(MassPricingPriceInputFieldView, Component, _auditToggle, _superSimulationToggle, _viewText)

  Engine::InputField& Field() const { return Object()->Require<Engine::InputField>(); }

  void OnEnabled() override {
    // Needed before the routes are subscribed to, because Bind looks prices up by seat.
    _seat = TaggedSeatOf(*this);
    RoutesOfRow(*this) | Subscribe(EnabledLifetime(), [this](const PricedRoute& route) { Bind(*route); });
    Field().Began().Add(EnabledLifetime(), [this] { ShowEditing(true); });
    Field().Ended().Add(EnabledLifetime(), [this] { ShowEditing(Field().Focused()); });
    ShowEditing(false);
  }
  // _ofRoute isn't tied to the enabled lifetime, so it must be ended here, or a disabled field
  // would go on storing prices.
  void OnDisabled() override { _ofRoute.Clear(); }

  // Plain digits while the player types, else the price with its symbol.
  void ShowEditing(bool isEditing) {
    Field().TextLabel()->SetEnabled(isEditing);
    _viewText->SetEnabled(!isEditing);
  }

  void Bind(const MassPricingRoutes::Route& route) {
    // Ends the former route's stream before the field is touched, so nothing below can reach that
    // route.
    _ofRoute.Clear();
    // What is typed next mustn't go to another route.
    if (std::exchange(_routeID, route.ID) != route.ID && Field().Focused()) Field().Unfocus();
    const int startPrice = route.Price.GetValue(_seat);
    // Without a pending entry the start price stands in: at 500, the field shows 500 and 500 over
    // 500 is stored, which doesn't count as a change.
    const auto pending = PricingDataOf(*this).ThereIsAPayloadFor(route.ID, _seat) |
                         Map([startPrice](const std::optional<int>& price) { return price.value_or(startPrice); });
    Merge(pending, ObserveInputField(startPrice),
          ObserveToggleOn(_auditToggle, _superSimulationToggle, route.Audit.Price),
          ObserveToggleOn(_superSimulationToggle, _auditToggle, route.SuperSimulation.Price),
          ObserveTogglesOff(startPrice)) |
        Subscribe(_ofRoute,
                  [this, startPrice, routeID = route.ID](int price) { OnPriceChanged(price, startPrice, routeID); });
  }

  Observable<int> ObserveInputField(int startPrice) {
    return Field().Changed().Calls() | Map([this, startPrice](const std::string& text) {
             // Typing overrides both analyses. These two calls mustn't reach ObserveTogglesOff,
             // whose start price would replace the typed one.
             _auditToggle->SetOn(false, false);
             _superSimulationToggle->SetOn(false, false);
             UpdateFlagsNextFrame();
             return ProcessInputFieldContent(text, startPrice);
           });
  }

  Observable<int> ObserveToggleOn(const Ref<Engine::Toggle>& toggle, const Ref<Engine::Toggle>& other,
                                  const SeatsModel& prices) {
    // The recommended price is read when Bind runs, so the stream keeps that price until the next
    // Bind.
    return toggle->Changed().Calls() | WhereTrue() | Map([this, other, price = prices.GetValue(_seat)] {
             other->SetOn(false, false);
             UpdateFlagsNextFrame();
             return price;
           });
  }

  Observable<int> ObserveTogglesOff(int startPrice) {
    // Goes back to the start price, not to what was typed before the toggle was switched on.
    return Merge(_auditToggle->Changed().Calls(), _superSimulationToggle->Changed().Calls()) | WhereFalse() |
           Map([this, startPrice] {
             UpdateFlagsNextFrame();
             return startPrice;
           });
  }

  // By then all four classes have their price.
  void UpdateFlagsNextFrame() {
    MassPricingData& data = PricingDataOf(*this);
    // Bound to the data's lifetime, so the flags are still updated if this row is disabled within
    // the frame.
    Timer(Frames(1)) | Subscribe(data.Lifetime(), [&data] {
      data.UpdateAtLeastOneAuditUnapplied();
      data.UpdateAtLeastOneSuperSimulationUnapplied();
    });
  }

  // Never gives less than 0: "120" gives 120, "-5" and an empty text give 0, and text that isn't a
  // number gives the start price.
  static int ProcessInputFieldContent(const std::string& input, int startPrice) {
    if (input.empty()) return 0;
    const auto typed = Engine::ParseInt32(input);
    return typed ? std::max(*typed, 0) : startPrice;
  }

  void OnPriceChanged(int price, int startPrice, int routeID) {
    // Leaves the field alone when it already has these digits. Otherwise, as when an emptied field
    // becomes "0", the text is replaced and the caret goes to its end.
    if (const std::string digits = WriteNumber(price); Field().Text() != digits) {
      Field().SetText(digits, false);
      Field().Select(Field().Text().size(), Field().Text().size());
    }
    _viewText->SetText(
        Zeduzoda::WithColor(WritePricingDollars(price), price == startPrice ? Color::White() : CVColors::GoldColor));
    // Unforced: the pending stream can bring this price back here, and an equal entry then ends
    // the round.
    PricingDataOf(*this).Payload().Process(routeID, _seat, price, startPrice, false);
  }

  Models::Seats _seat = Models::Seats::Economic;
  int _routeID = 0;
  Engine::Lifetime _ofRoute;
};
COMPONENT(MassPricingPriceInputFieldView)

}  // namespace
