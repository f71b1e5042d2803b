// The cabin of the line that is being edited: sliders and fields, its load, and the route that it is fitted for.
#include <cmath>
#include <numbers>

#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "game/fleet/order/Configuration.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/SeatViews.h"
#include "game/world/DataFlowManager.h"

namespace {

using Engine::DelaySubscription;
using Engine::Slider;

// A whole of zero gives 0 instead of a division by zero, which would put a handle or a bar at an
// invalid place.
float ShareOfWhole(float part, float whole) { return whole > 0 ? part / whole : 0; }
// Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
int NearestCount(float amount) { return Engine::ToInt32(Engine::RoundHalfToEven(amount)); }

// The class comes from the tag found upward from the view, so one component can serve for
// different classes.
Models::Seats SeatsOfView(const Component& view) { return view.Object()->RequireUpward<SeatTag>(true).Seat(); }

// It edits one line after the other, each from the end of the frame in which it came.
class LineEditor : public Component {
 protected:
  // The edited line unless a subclass says otherwise, as the input field does for the line of its
  // row.
  virtual Observable<OrderLine> Lines() const { return EditedLines(*this); }
  // Called once for each line, when Line() already returns it. Whatever is subscribed here must
  // use the given lifetime, or it would go on writing to this line after another has come.
  virtual void Bind(Engine::Lifetime& lifetime) = 0;
  // Valid from the first Bind on; before that there is no line to dereference.
  AircraftPurchaseElementPayload& Line() const { return *_payloadElement; }

 private:
  void OnEnabled() override {
    // The old binding is cleared as soon as a new line comes, not at the end of the frame. In
    // between, no control can write to the line that was left. If several lines come in one frame,
    // only the last is bound.
    Lines() | Do([this] { _binding.Clear(); }) | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this](const OrderLine& line) {
          _payloadElement = line;
          Bind(_binding);
        });
  }
  void OnDisabled() override { _binding.Clear(); }

  OrderLine _payloadElement;
  Engine::Lifetime _binding;
};

// ---------------------------------------------------------------- Sliders and fields

// Three handles on one scale, that of the model's seat places. Each class begins where the one before it ends.
class AircraftPurchaseConfigurationSeatSliders : public LineEditor {
  Ref<Slider> _ecoSlider;
  Ref<Slider> _busSlider;
  Ref<Slider> _firstSlider;
  FIELDS(AircraftPurchaseConfigurationSeatSliders, Component, _ecoSlider, _busSlider, _firstSlider)

  static constexpr Models::Seats Classes[] = {Models::Seats::Economic, Models::Seats::Business, Models::Seats::First};
  // Economy listens after 3 frames, business after 4 and first after 5, since the number of the
  // class is added. What a slider reports while the screen is still settling doesn't reach the
  // line.
  static constexpr int DeafFramesOfEconomy = 3;  // one more for each class above it

  // Whatever isn't economy or business gets the slider of first class, so cargo must not be passed
  // in.
  Slider& SliderOf(Models::Seats seats) const {
    return *(seats == Models::Seats::Economic   ? _ecoSlider
             : seats == Models::Seats::Business ? _busSlider
                                                : _firstSlider);
  }
  // Seats are weighed by the places they take up. If a class takes 2 places a seat, 10 seats in a
  // model of 100 places have a share of 0.2.
  float Share(Models::Seats seats) const {
    return ShareOfWhole(AircraftConfigurationUtils::GetVolume(seats) * static_cast<float>(Line().GetSeat(seats)),
                        static_cast<float>(Line().TotalSeats()));
  }
  // The inverse of Share: 0.2 of 100 places at 2 places a seat gives 10 seats. It rounds, so many
  // positions of a handle mean the same count.
  int Count(Models::Seats seats, float share) const {
    return NearestCount(static_cast<float>(Line().TotalSeats()) * share / AircraftConfigurationUtils::GetVolume(seats));
  }
  // Economy starts at 0, business after the share of economy, first after both. This relies on the
  // order of the values in Models::Seats.
  float StartOf(Models::Seats seats) const {
    return (seats > Models::Seats::Economic ? Share(Models::Seats::Economic) : 0) +
           (seats > Models::Seats::Business ? Share(Models::Seats::Business) : 0);
  }
  // The handle marks the end of its class: a start of 0.5 and a share of 0.2 put it at 0.7.
  void PutBack(Models::Seats seats) const { SliderOf(seats).SetValue(StartOf(seats) + Share(seats), false); }

  void Bind(Engine::Lifetime& lifetime) override {
    for (const Models::Seats seats : Classes) {
      // Each handle is set from the line before its changes are listened to, so the line leads
      // when it is first shown.
      PutBack(seats);
      SliderOf(seats).Changed().Calls() | DelaySubscription(Frames(DeafFramesOfEconomy + static_cast<int>(seats))) |
          LastOfFrame() | Subscribe(lifetime, [this, seats](float value) { OnMoved(seats, value); });
      // A change in one class moves the start of those above it, so all three handles are looked
      // at again, not just its own.
      Line().GetSeatProperty(seats).Changes() | Subscribe(lifetime, [this] { FollowCounts(); });
    }
  }

  void OnMoved(Models::Seats seats, float value) const {
    // The limit is where the handle before stands now, not where its count would put it. The index
    // works because the numbers of the classes match their places in Classes.
    const float start = seats == Models::Seats::Economic ? 0 : SliderOf(Classes[static_cast<int>(seats) - 1]).Value();
    // A handle can't go below the one before it. With that one at 0.5, a drag to 0.4 is set to 0.5
    // and no count is written in this call.
    if (value < start) return SliderOf(seats).SetValue(start);
    // If the line refuses the count, the handle goes back to the one it still has.
    if (!Line().SetSeat(seats, Count(seats, value - start))) PutBack(seats);
  }

  // A handle that means the right count stays under the finger.
  void FollowCounts() const {
    // With 100 places and one place a seat, an economy handle at 0.503 means 50 seats. If the line
    // has 50, the handle isn't pulled to 0.500, which would make it jitter during a drag.
    for (const Models::Seats seats : Classes) {
      if (Count(seats, SliderOf(seats).Value() - StartOf(seats)) != Line().GetSeat(seats)) PutBack(seats);
    }
  }
};
COMPONENT(AircraftPurchaseConfigurationSeatSliders)

// Over the part of a track that the classes before its own have taken.
class AircraftPurchaseConfigurationTakenTrackView : public Component {
  Ref<Slider> _sliderBefore;
  FIELDS(AircraftPurchaseConfigurationTakenTrackView, Component, _sliderBefore)

  float _shown = -1;

  void OnLateUpdate() override {
    const float taken = _sliderBefore->NormalizedValue();
    // The value is stored and compared in one step, so the stretch is done only after a change.
    // The initial -1 matches no normalized value, which makes the first update draw.
    if (std::exchange(_shown, taken) != taken)
      Stretch(Engine::Rect::Of(*this), Engine::Direction::LeftToRight, 0, taken);
  }
};
COMPONENT(AircraftPurchaseConfigurationTakenTrackView)

class AircraftPurchaseConfigurationCargoSlider : public LineEditor {
  Slider& Control() const { return Object()->Require<Slider>(); }
  // The share is taken of the payload, not of the seat places: half of a payload of 41 is 20.5 and
  // is rounded to 20.
  int CargoAt(float share) const { return NearestCount(Line().Payload() * share); }
  void PutBack() const {
    Control().SetValue(ShareOfWhole(static_cast<float>(Line().GetSeat(Models::Seats::Cargo)), Line().Payload()), false);
  }

  void Bind(Engine::Lifetime& lifetime) override {
    PutBack();
    Line().GetSeatProperty(Models::Seats::Cargo).Changes() | Subscribe(lifetime, [this](int cargo) {
      // As with the seats, a handle that already means this cargo isn't moved.
      if (CargoAt(Control().Value()) != cargo) PutBack();
    });
    Control().Changed().Calls() | DelaySubscription(Frames(2)) | Subscribe(lifetime, [this](float share) {
      // A refused amount sends the handle back to the cargo that the line has kept.
      if (!Line().SetSeat(Models::Seats::Cargo, CargoAt(share))) PutBack();
    });
  }
};
COMPONENT(AircraftPurchaseConfigurationCargoSlider)

// In the rows. Every key counts at once.
class AircraftPurchaseConfigurationSeatInputField : public LineEditor {
  Engine::InputField& Field() const { return Object()->Require<Engine::InputField>(); }
  Observable<OrderLine> Lines() const override { return HeldLines(*this); }

  void Bind(Engine::Lifetime& lifetime) override {
    const Models::Seats seats = SeatsOfView(*this);
    Line().GetSeatProperty(seats) | Subscribe(lifetime, [this](int count) { Show(count); });
    Field().Changed().Calls() | DelaySubscription(Frames(2)) | Subscribe(lifetime, [=, this](const std::string& text) {
      // Text that isn't a number, such as an emptied field, counts as 0.
      Line().SetSeat(seats, Engine::ParseInt32(text).value_or(0));
      // Reads the count back instead of trusting the text, so a refused entry is replaced by what
      // the line really holds. This is also needed when the count hasn't changed.
      Show(Line().GetSeat(seats));
    });
  }

  // The next digit goes behind it.
  void Show(int count) const {
    const std::string text = WriteNumber(count);
    // Text that is already right is left alone, because writing it again would move the caret to
    // the end while the player types in the middle.
    if (text == Field().Text()) return;
    Field().SetText(text, false);
    Field().Select(text.size(), text.size());
  }
};
COMPONENT(AircraftPurchaseConfigurationSeatInputField)

// ---------------------------------------------------------------- Figures

// Four bars on top of each other, each as long as its class and those before it weigh.
class AircraftPurchaseConfigurationSeatDistributionGaugeView : public LineEditor {
  Ref<Slider> _ecoSlider;
  Ref<Slider> _busSlider;
  Ref<Slider> _firstSlider;
  Ref<Slider> _cargoSlider;
  FIELDS(AircraftPurchaseConfigurationSeatDistributionGaugeView, Component, _ecoSlider, _busSlider, _firstSlider,
         _cargoSlider)

  void Bind(Engine::Lifetime& lifetime) override {
    // The bars are sums, so each has to be drawn over the longer ones. With a payload of 50 and
    // loads of 20, 10, 5 and 5 they reach 0.4, 0.6, 0.7 and 0.8.
    CombineLatest(Line().GetLoadProperty(Models::Seats::Economic), Line().GetLoadProperty(Models::Seats::Business),
                  Line().GetLoadProperty(Models::Seats::First), Line().GetLoadProperty(Models::Seats::Cargo)) |
        Subscribe(lifetime, [this](float eco, float business, float first, float cargo) {
          const float payload = Line().Payload();
          _ecoSlider->SetValue(ShareOfWhole(eco, payload));
          _busSlider->SetValue(ShareOfWhole(eco + business, payload));
          _firstSlider->SetValue(ShareOfWhole(eco + business + first, payload));
          _cargoSlider->SetValue(ShareOfWhole(eco + business + first + cargo, payload));
        });
  }
};
COMPONENT(AircraftPurchaseConfigurationSeatDistributionGaugeView)

class EditedLineText : public Component {
  virtual Observable<std::string> TextsOf(const OrderLine& line) const = 0;

  void OnEnabled() override {
    // SwitchMap lets go of the texts of the line before, so a late change there can't overwrite
    // the label.
    EditedLines(*this) | SwitchMap([this](const OrderLine& line) { return TextsOf(line); }) |
        Subscribe(EnabledLifetime(),
                  [this](const std::string& text) { Object()->Require<Engine::Label>().SetText(text); });
  }
};

class AircraftPurchaseConfigurationSelectedAircraftPaxSeatText : public EditedLineText {
  Observable<std::string> TextsOf(const OrderLine& line) const override {
    return line->GetSeatProperty(SeatsOfView(*this)) | Map([](int count) { return WriteNumber(count); });
  }
};
COMPONENT(AircraftPurchaseConfigurationSelectedAircraftPaxSeatText)

// Golden once not even one more seat could be lifted.
class AircraftPurchaseConfigurationSelectedAircraftPayloadText : public EditedLineText {
  // Chooses between the load now and the most that can be lifted.
  bool _isCurrentPayload = false;
  FIELDS(AircraftPurchaseConfigurationSelectedAircraftPayloadText, Component, _isCurrentPayload)

  Observable<std::string> TextsOf(const OrderLine& line) const override {
    return line->CurrentLoadProperty() | Map([this, payload = line->Payload()](float load) {
             // The limit is cut, not rounded, to two decimals: 12.349 shows as 12.34, so the text
             // doesn't promise more than the aircraft lifts.
             const float tonnes = _isCurrentPayload ? load : std::floor(payload * 100) / 100;
             // Both variants use the same test and turn golden together. A payload of 20 with a
             // load of 19.95 leaves 0.05, which is below 0.1.
             return DizaduzExtensions::WithDizaduzColor(WriteByPattern(tonnes, "0.00"),
                                                        payload - load < 0.1F ? CVColors::GoldColor : Color::White());
           });
  }
};
COMPONENT(AircraftPurchaseConfigurationSelectedAircraftPayloadText)

// What the route would still ask for after one of these aircraft has flown there and back.
class AircraftPurchaseConfigurationDemandAfterRoundTripText : public EditedLineText {
  Observable<std::string> TextsOf(const OrderLine& line) const override {
    const Models::Seats seats = SeatsOfView(*this);
    return CombineLatest(line->SelectedRouteProperty(), line->GetSeatProperty(seats)) |
           Map([seats](const AircraftPurchaseElementPayload::ReferenceRoute& route, int count) -> std::string {
             // Without a simulated route there is no demand to count from, so a dash is shown.
             if (!route || !route->IsSimulated) return "-";
             // The seats count twice, for the flight there and the one back: a demand of 300 with
             // 160 seats leaves -20, shown in the colour for bad text. Exactly 0 stays white.
             const double left = route->GetSeatAmount(seats) - 2.0 * count;
             return DizaduzExtensions::WithDizaduzColor(Wording::Count(left),
                                                        left < 0 ? Engine::FindColor("badText") : Color::White());
           });
  }
};
COMPONENT(AircraftPurchaseConfigurationDemandAfterRoundTripText)

// ---------------------------------------------------------------- What stands in the way of more seats

class AircraftPurchaseConfigurationMaxFlashFeedbackView : public Component {
 public:
  // The classes must keep the order of Models::Seats, because IsConcernedByInteraction compares
  // the bare numbers.
  enum class InteractionType { Economic, Business, First, Cargo, None };
  friend ENUM_NAMES(InteractionType, Economic, Business, First, Cargo, None);

  void StartAnimation() { Start(Flash()); }
  // A routine can be stopped in the middle of a wave, so the colour has to be put back by hand.
  void CancelAnimation() {
    StopRoutines();
    _graphic->SetColor(_defaultColor);
  }

  FIELDS(AircraftPurchaseConfigurationMaxFlashFeedbackView, Component, (FlashColor, "flashColor"), _isInAircraftList,
         _isPayloadRelated, _interactionType)
  OPERATIONS(AircraftPurchaseConfigurationMaxFlashFeedbackView, StartAnimation, CancelAnimation)

 private:
  static constexpr int FlashRepeat = 3;
  static constexpr double FlashDurationSec = 1.5;

  // The colour is read once, before a flash can have changed it. Read later, a half golden tone
  // could become the default.
  void OnCreated() override {
    _graphic = &Object()->Require<Engine::Graphic>();
    _defaultColor = _graphic->GetColor();
  }
  // After one error, others are ignored for 0.75 seconds, which keeps a held slider from starting
  // a flash each frame. This comes before the question of blame, so an error that doesn't concern
  // this view also starts the pause.
  void OnEnabled() override {
    (_isInAircraftList ? HeldLines(*this) : EditedLines(*this)) |
        SwitchMap([](const OrderLine& line) { return line->IntegrityError(); }) |
        FirstThenIgnore(Seconds(FlashDurationSec / 2)) |
        Where([this](const AircraftConfigurationIntegrityError& error) { return IsToBlameFor(error); }) |
        Subscribe(EnabledLifetime(), [this] { StartAnimation(); });
  }
  void OnDisabled() override {
    // The graphic is only known once OnCreated has run.
    if (_graphic) CancelAnimation();
  }

  bool IsConcernedByInteraction(Models::Seats origin) const {
    return static_cast<int>(_interactionType) == static_cast<int>(origin);
  }
  // The class that the player is changing doesn't flash; what stands in its way does. A payload
  // view answers to a full payload, the others to full seat places or to any error that began with
  // cargo.
  bool IsToBlameFor(const AircraftConfigurationIntegrityError& error) const {
    if (IsConcernedByInteraction(error.Origin)) return false;
    return _isPayloadRelated ? error.IsPayloadFull : error.IsPaxFull || error.Origin == Models::Seats::Cargo;
  }

  Routine Flash() {
    for (double time = 0; time < FlashDurationSec; time += Game::Current().Clock().Delta()) {
      // Three waves in 1.5 seconds make 0.5 seconds each: at 0.125 seconds the sine is 1 and the
      // colour is fully FlashColor, at 0.25 it is back at the default.
      const double wave = std::sin(time * FlashRepeat * 2 * std::numbers::pi / FlashDurationSec);
      _graphic->SetColor(Engine::Lerp(_defaultColor, FlashColor, static_cast<float>(wave)));
      co_await Frames(1);
    }
    // The last frame seldom falls on the end of a wave, so the default is set exactly.
    _graphic->SetColor(_defaultColor);
  }

  Color FlashColor = CVColors::GoldColor;
  bool _isInAircraftList = false;  // it minds the line of its row, not the edited one
  bool _isPayloadRelated = false;
  InteractionType _interactionType = InteractionType::None;
  Color _defaultColor;
  Ref<Engine::Graphic> _graphic;
};
COMPONENT(AircraftPurchaseConfigurationMaxFlashFeedbackView)

// ---------------------------------------------------------------- The routes of its hub

VIEW("GameObjectActivatorFunctionOfSimulated", Activator, "IsSimulated")

class AircraftPurchaseConfigurationReferenceRouteFilterFromSelectedHub : public Component {
  // The route is read at once: by the end of the frame the line may have been given the one that was shown before.
  void OnEnabled() override {
    // The inner stream starts anew for each line and reports each change of its hub. The route is
    // paired with the hub before LastOfFrame() delays them both.
    EditedLines(*this) | SwitchMap([](const OrderLine& line) {
      return line->HubId() | Map([line](std::int64_t hubId) { return std::pair(hubId, RouteIdOf(*line)); });
    }) | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this](std::int64_t hubId, int routeId) { Offer(hubId, routeId); });
  }

  // A line without a route of its own falls back on the route selected in DataFlowManager.
  static int RouteIdOf(const AircraftPurchaseElementPayload& line) {
    const auto& route = line.SelectedRouteProperty().Value();
    return route ? route->ID : Single<DataFlowManager>().SelectedRouteId;
  }

  // The same place in the list means another thing for another line or hub.
  void Offer(std::int64_t hubId, int routeId) const {
    auto& routes = Object()->Require<ReferenceRouteFilterDropdown>();
    routes.FilterOptionsByHub(hubId, routeId);
    // The dropdown is given the place it already has, after the options were filtered, so that the
    // choice is taken anew from the new list.
    routes.Dropdown().SetValue(routes.Dropdown().Value().Value(), true);
  }
};
COMPONENT(AircraftPurchaseConfigurationReferenceRouteFilterFromSelectedHub)

}  // namespace
