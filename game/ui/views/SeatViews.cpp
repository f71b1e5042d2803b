/*
 * Shows what belongs to one kind of seat: its icon, name and colour, its demand and its amounts.
 * The kind is chosen in two ways. The look views and RemainingDemandTextView ask the SeatTag above
 * them, so one tag serves a whole part of a row, while the gauge, its figure and SeatTextView each
 * carry a _seat field of their own.
 */
#include "game/ui/views/SeatViews.h"

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/shared/LocalizedText.h"
#include "game/ui/views/Appliers.h"

COMPONENT(SeatTag)

namespace {

// ---------------------------------------------------------------- The look of the class that a SeatTag names

struct SeatLook {
  std::string_view icon;
  std::string_view nameKey;
  std::string_view color;
};

const SeatLook& LookOfTag(const Component& view) {
  // The rows are found by the number of the enum value, so they must keep the order of
  // Models::Seats, and a new kind of seat needs a row here: value 2 gives the third row, "first".
  // The table is static because a reference into it is returned.
  static constexpr SeatLook looks[] = {{"Picto_PAXEco", "BaseTranslation/Economy", "economy"},
                                       {"Picto_PAXbusiness", "BaseTranslation/Business", "business"},
                                       {"Picto_PAXfirstclass", "BaseTranslation/First", "first"},
                                       {"Picto_PAXCargo", "BaseTranslation/Cargo", "cargo"}};
  return looks[static_cast<int>(view.Object()->RequireUpward<SeatTag>().Seat())];
}

class SeatIconView : public Component {
  // The tag is read at each enabling only; a tag that changes in between shows at the next one.
  void OnEnabled() override { Object()->Require<Engine::Image>().SetSprite(LookOfTag(*this).icon); }
};
COMPONENT(SeatIconView)

class SeatNameView : public Component {
  // The text component is added when the layout has none.
  void OnEnabled() override { Object()->GetOrAdd<LocalizedText>()->SetKey(std::string(LookOfTag(*this).nameKey)); }
};
COMPONENT(SeatNameView)

class SeatColorView : public Component {
  void OnEnabled() override { Object()->Require<Engine::Graphic>().SetColor(LookOfTag(*this).color); }
};
COMPONENT(SeatColorView)

// ---------------------------------------------------------------- Views that read an entry with all four

// Fills an image as far as the demand goes.
class SeatGaugeView : public ViewOf<SeatsPercentilesModel> {
 public:
  SeatGaugeView() : ViewOf("SeatPercentages") {}
  FIELDS(SeatGaugeView, View, _seat)

 private:
  void Show(const SeatsPercentilesModel& percentages) override {
    Object()->Require<Engine::Image>().SetFill(percentages.GetValue(_seat));
  }
  Models::Seats _seat = Models::Seats::Economic;
};
COMPONENT(SeatGaugeView)

// The figure beside that gauge.
class SeatGaugeTextView : public ViewOf<SeatsPercentilesModel> {
 public:
  SeatGaugeTextView() : ViewOf("SeatPercentages") {}
  FIELDS(SeatGaugeTextView, View, _seat)

 private:
  void Show(const SeatsPercentilesModel& percentages) override {
    // The entry holds fractions, rounded here to the nearest whole percent: 0.456 becomes 45.6 and
    // then "46%".
    Object()->Require<Engine::Label>().SetText(Format("{0}%", std::lround(100 * percentages.GetValue(_seat))));
  }
  Models::Seats _seat = Models::Seats::Economic;
};
COMPONENT(SeatGaugeTextView)

class SeatTextView : public ShowText {
 public:
  SeatTextView() : ShowText("SeatText, SeatAmounts") {}
  FIELDS(SeatTextView, ShowText, _seat)

 private:
  // Either entry may arrive here, told apart by its type: a SeatsModel gives the count for _seat,
  // and anything else is written the standard way.
  std::optional<std::string> GetText(const Engine::Type& type, const void* value) const override {
    const auto* amounts = ValueAs<SeatsModel>(type, value);
    return amounts ? Wording::Count(amounts->GetValue(_seat)) : StandardText(type, value);
  }
  Models::Seats _seat = Models::Seats::Economic;
};
COMPONENT(SeatTextView)

// Known only once the model IsSimulated.
class RemainingDemandTextView : public ViewOf<SeatsModel> {
 public:
  RemainingDemandTextView() : ViewOf("SeatAmounts") {}

 private:
  void Show(const SeatsModel& amounts) override {
    // Read from the model each time the amounts are shown; a model without this entry counts as
    // not simulated.
    const bool isSimulated = EntryOf<bool>(GetModelHolder(this).Model(), "IsSimulated").value_or(false);
    // The 0 for an unsimulated model also picks the neutral colour below, so "-" is white.
    const int amount = isSimulated ? amounts.GetValue(Object()->RequireUpward<SeatTag>().Seat()) : 0;
    Engine::Label& label = Object()->Require<Engine::Label>();
    label.SetText(isSimulated ? Wording::Count(amount) : "-");
    // 12 left gets the positive colour, -3 the red one, and exactly 0 stays white.
    label.SetColor(amount == 0  ? Color::White()
                   : amount > 0 ? CVColors::PositiveNumberColor
                                : CVColors::NegativeRedColor);
  }
};
COMPONENT(RemainingDemandTextView)

}  // namespace
