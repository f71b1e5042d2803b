#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "engine/ui/ScrollView.h"

// Tweens of what is on the screen. Each goes from where the thing is when it starts, and ends with the thing itself.
namespace Engine {

Tween MoveTo(Rect& rect, const Vector3& localPosition, double seconds, bool wholeUnits = false);
Tween MoveAnchoredTo(Rect& rect, Vector2 anchoredPosition, double seconds, bool wholeUnits = false);
Tween MoveOnScreenTo(Rect& rect, const Vector3& position, double seconds);
Tween ScaleTo(Rect& rect, const Vector3& scale, double seconds);
Tween ScaleTo(Rect& rect, float scale, double seconds);
Tween SizeTo(Rect& rect, Vector2 sizeDelta, double seconds);
Tween RotateBy(Rect& rect, float degrees, double seconds);  // against the clock; each loop goes on from the last
Tween RotateTo(Rect& rect, float degrees, double seconds);
Tween FadeTo(Group& group, float alpha, double seconds);
Tween FadeTo(Graphic& graphic, float alpha, double seconds);
Tween ColorTo(Graphic& graphic, const Color& color, double seconds);
Tween FillTo(Image& image, float amount, double seconds);

// Swings out by that much and comes back, `vibrato` times a second. `elasticity` from 0 to 1: how far to the other
// side.
Tween PunchScale(Rect& rect, const Vector3& by, double seconds, int vibrato = 10, float elasticity = 1);
// In random directions, fading out or equally strong to the end.
Tween ShakeScale(Rect& rect, const Vector3& strength, double seconds, int vibrato = 10);
Tween ShakePosition(Rect& rect, const Vector3& strength, double seconds, int vibrato = 10, bool fadesOut = true);

}  // namespace Engine
