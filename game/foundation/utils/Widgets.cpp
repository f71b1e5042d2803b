/*
 * Writes tags, numbers and promotions for labels, swaps the axes of an animation curve, and keeps
 * components unique. These parts are independent of each other. Only the last one keeps state, a
 * shared table of components by class.
 */
#include "game/foundation/utils/Widgets.h"

#include <algorithm>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"

std::string UILabels::WithColor(std::string_view text, const Color& color) {
  return Format("[{0}]{1}[-]", color.ToHexWithAlpha(), text);
}
std::string Razezuruds::WithRazezurudColor(std::string_view text, const Color& color) {
  return Format("[{0}]{1}[-]", color.ToHex(), text);
}
std::string Razezuruds::WithRazezurudBold(std::string_view text) { return Format("[B]{0}[/B]", text); }

void CVTools::SetNumberTextAndColor(Engine::Label& label, int number, std::string_view suffix, bool withColor,
                                    bool zeroIsBase) {
  label.SetText(WriteNumber(number).append(suffix));
  if (!withColor) return;
  // Without zeroIsBase a zero takes the positive color.
  if (number == 0 && zeroIsBase) return label.SetColor(CVColors::BaseColor);
  label.SetColor(number < 0 ? CVColors::NegativeRedColor : CVColors::PositiveNumberColor);
}

Engine::Curve AnimationCurves::GetReverse(const Engine::Curve& animationCurve, int nPoints) {
  using Key = Engine::Curve::Key;
  std::vector<Key> keys;
  if (nPoints == 0) {
    // Value and time swap places: keys at times 0 and 2 with values 0 and 10 become keys at times
    // 0 and 10 with values 0 and 2, joined by a slope of 0.2.
    for (const Key& key : animationCurve.Keys()) keys.push_back({key.value, key.time});
  } else if (!animationCurve.Keys().empty()) {
    const float start = animationCurve.Keys().front().time;
    const float duration = animationCurve.Duration() - start;
    for (int i = 0; i < nPoints; ++i) {
      const float time = start + duration * static_cast<float>(i) / static_cast<float>(nPoints);
      keys.push_back({animationCurve.At(time), time});
    }
  }
  // A falling curve yields its new times in descending order, while the slopes below need
  // neighbors in ascending order.
  std::sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
  for (std::size_t i = 1; i < keys.size(); ++i) {
    Key& before = keys[i - 1];
    // Equal times would make the slope below divide by 0.
    if (keys[i].time == before.time) throw std::invalid_argument("A curve with a value twice has no reverse");
    before.out = keys[i].in = (keys[i].value - before.value) / (keys[i].time - before.time);
  }
  return Engine::Curve(std::move(keys));
}

void PromotionLayout::Init(bool isPromo, int percent, bool isTextLong) const {
  // Returns before anything is touched, so layout and label stay as they were.
  if (hidePromotion) return;
  layout->SetActive(isPromo);
  const std::string word = isTextLong ? Translation("Popup/AircraftPurchaseConfirmation/Promo") : "";
  percentLabel->SetText(word + WriteNumber(percent) + "%");
}

namespace {

// Keeps a component the only one of its class: the object of a second one goes as soon as it comes.
class UniqueComponentEnforcer : public Component {
  struct ActiveInstances {
    std::unordered_map<std::type_index, Ref<Component>> all;
  };

  void OnCreated() override {
    // A class seen for the first time gets an empty reference here, which its component then
    // fills. A destroyed component counts as gone, so a later one can take its place.
    Ref<Component>& active = Single<ActiveInstances>().all[*_behaviour->Class().id];
    if (active) {
      Object()->Destroy();
    } else {
      active = _behaviour;
    }
  }

  Ref<Component> _behaviour;
  FIELDS(UniqueComponentEnforcer, Component, _behaviour)
};
COMPONENT(UniqueComponentEnforcer)

}  // namespace
