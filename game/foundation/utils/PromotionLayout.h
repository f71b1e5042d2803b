#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// The badge of something that is cheaper for a while.
struct PromotionLayout {
  bool hidePromotion = false;
  Ref<Object> layout;
  Ref<Engine::Label> percentLabel;

  void Init(bool isPromo, int percent, bool isTextLong) const;

  FIELDS(PromotionLayout, void, hidePromotion, layout, percentLabel)
};
