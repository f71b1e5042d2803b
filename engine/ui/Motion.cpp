/*
 * Makes tweens that move, scale, turn, fade, colour or fill a component. Most go through Go, which
 * runs from the present value to a given one; punches and shakes go through Swing, which adds an
 * offset and ends where it began. The setters hold the component by reference, so each tween is
 * tied to its Lifetime().
 */
#include "engine/ui/Motion.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/Random.h"

namespace Engine {
namespace {

// From what `get` says when it starts. The component keeps its own tweens alive.
template <class T, class Get, class Set>
Tween Go(Component& target, const T& to, double seconds, Get get, Set set) {
  return Tween::Make(target.Lifetime(), seconds, [from = std::optional<T>(), to, get, set](float t) mutable {
    // Read at the first step and not when the tween is made, so changes in between count. At 1 the
    // target itself is set, free of rounding errors; before that, an ease that goes beyond 1 may
    // overshoot.
    if (!from) from = get();
    set(t == 1 ? to : LerpUnclamped(*from, to, t));
  });
}

Vector2 Whole(Vector2 v) { return {std::round(v.x), std::round(v.y)}; }

using Setter = void (*)(Rect& rect, const Vector3& value);
void PutScale(Rect& rect, const Vector3& value) { rect.SetScale(value); }
void PutPosition(Rect& rect, const Vector3& value) { rect.SetLocalPosition(value); }

// Around where it is: `offset` says how far away at a moment between 0 and 1.
template <class F>
Tween Swing(Rect& rect, double seconds, Vector3 (Rect::*get)() const, Setter set, F offset) {
  return Tween::Make(rect.Lifetime(), seconds,
                     [&rect, get, set, offset, from = std::optional<Vector3>()](float t) mutable {
                       // The end puts back the very value read at the start, so repeated swings
                       // don't add up to a drift. The ease is linear because the offset has its
                       // own course over time.
                       if (!from) from = (rect.*get)();
                       set(rect, t == 1 ? *from : *from + offset(t));
                     })
      .With(Ease::Linear);
}

auto Punch(const Vector3& by, double seconds, int vibrato, float elasticity) {
  // `vibrato` counts half waves a second, with at least one in all: 10 over 0.3 seconds gives 3.
  const float swings = std::max(1.f, std::round(static_cast<float>(vibrato) * static_cast<float>(seconds)));
  return [by, swings, elasticity](float t) {
    const float wave = std::sin(t * swings * Pi);
    // The way back beyond the start is scaled by `elasticity`, and everything fades towards the
    // end. With 3 half waves and elasticity 0.5, the middle has a sine of -1, which gives -0.25 of
    // `by`.
    return by * (wave < 0 ? wave * elasticity : wave) * (1 - t);
  };
}

auto Shake(const Vector3& strength, double seconds, int vibrato, bool fadesOut) {
  // At least two steps, so that there is one random place between the zeros at both ends.
  const int steps = std::max(2, static_cast<int>(vibrato * seconds));
  Random random;
  std::vector<Vector3> places{{}};
  for (int i = 1; i < steps; ++i) {
    // With four steps the three random places are limited to 0.75, 0.5 and 0.25 of the strength.
    // Without fading they keep its full range, and only the last step leads back to zero.
    const float left = fadesOut ? 1 - static_cast<float>(i) / static_cast<float>(steps) : 1;
    const auto some = [&] { return random.Range(-1.f, 1.f) * left; };
    places.emplace_back(strength.x * some(), strength.y * some(), strength.z * some());
  }
  places.emplace_back();
  return [places](float t) {
    const float at = t * static_cast<float>(places.size() - 1);
    // The cap keeps index + 1 within the list when t is 1. With four steps, t = 0.6 is at 2.4: 0.4
    // of the way from place 2 to place 3.
    const auto index = std::min(static_cast<std::size_t>(at), places.size() - 2);
    return Lerp(places[index], places[index + 1], at - static_cast<float>(index));
  };
}

}  // namespace

Tween MoveTo(Rect& rect, const Vector3& localPosition, double seconds, bool wholeUnits) {
  return Go(
      rect, localPosition, seconds, [&rect] { return rect.LocalPosition(); },
      [&rect, wholeUnits](const Vector3& place) {
        // The last step is rounded too: a target of 10.4 ends at 10.
        rect.SetLocalPosition(wholeUnits ? Vector3(Whole(place.XY()), std::round(place.z)) : place);
      });
}

Tween MoveAnchoredTo(Rect& rect, Vector2 anchoredPosition, double seconds, bool wholeUnits) {
  return Go(
      rect, anchoredPosition, seconds, [&rect] { return rect.AnchoredPosition(); },
      [&rect, wholeUnits](Vector2 place) { rect.SetAnchoredPosition(wholeUnits ? Whole(place) : place); });
}

Tween MoveOnScreenTo(Rect& rect, const Vector3& position, double seconds) {
  return Go(
      rect, position, seconds, [&rect] { return rect.Position(); },
      [&rect](const Vector3& place) { rect.SetPosition(place); });
}

Tween ScaleTo(Rect& rect, const Vector3& scale, double seconds) {
  return Go(
      rect, scale, seconds, [&rect] { return rect.Scale(); }, [&rect](const Vector3& value) { rect.SetScale(value); });
}
Tween ScaleTo(Rect& rect, float scale, double seconds) { return ScaleTo(rect, {scale, scale, scale}, seconds); }

Tween SizeTo(Rect& rect, Vector2 sizeDelta, double seconds) {
  return Go(
      rect, sizeDelta, seconds, [&rect] { return rect.SizeDelta(); },
      [&rect](Vector2 size) { rect.SetSizeDelta(size); });
}

Tween RotateTo(Rect& rect, float degrees, double seconds) {
  return Go(
      rect, degrees, seconds, [&rect] { return rect.Rotation(); }, [&rect](float angle) { rect.SetRotation(angle); });
}

// Adds to the angle at the start, so it can make whole turns and keeps its direction. RotateTo
// runs between the two numbers instead: from 350 to 10 it turns back by 340 degrees.
Tween RotateBy(Rect& rect, float degrees, double seconds) {
  return Tween::Make(rect.Lifetime(), seconds, [&rect, degrees, from = std::optional<float>()](float t) mutable {
    if (!from) from = rect.Rotation();
    rect.SetRotation(*from + degrees * t);
  });
}

Tween FadeTo(Group& group, float alpha, double seconds) {
  return Go(
      group, alpha, seconds, [&group] { return group.Alpha(); }, [&group](float value) { group.SetAlpha(value); });
}
Tween FadeTo(Graphic& graphic, float alpha, double seconds) {
  return Go(
      graphic, alpha, seconds, [&graphic] { return graphic.Alpha(); },
      [&graphic](float value) { graphic.SetAlpha(value); });
}
Tween ColorTo(Graphic& graphic, const Color& color, double seconds) {
  return Go(
      graphic, color, seconds, [&graphic] { return graphic.GetColor(); },
      [&graphic](const Color& value) { graphic.SetColor(value); });
}
Tween FillTo(Image& image, float amount, double seconds) {
  return Go(
      image, amount, seconds, [&image] { return image.Fill(); }, [&image](float value) { image.SetFill(value); });
}

Tween PunchScale(Rect& rect, const Vector3& by, double seconds, int vibrato, float elasticity) {
  // The duration is passed twice: Swing runs for it, and Punch needs it to turn the rate into a
  // number of half waves.
  return Swing(rect, seconds, &Rect::Scale, PutScale, Punch(by, seconds, vibrato, elasticity));
}
Tween ShakeScale(Rect& rect, const Vector3& strength, double seconds, int vibrato) {
  return Swing(rect, seconds, &Rect::Scale, PutScale, Shake(strength, seconds, vibrato, true));
}
Tween ShakePosition(Rect& rect, const Vector3& strength, double seconds, int vibrato, bool fadesOut) {
  return Swing(rect, seconds, &Rect::LocalPosition, PutPosition, Shake(strength, seconds, vibrato, fadesOut));
}

}  // namespace Engine
