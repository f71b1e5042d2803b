/*
 * Declares a component that shows a delivery as a reward popup: the picture is set on the
 * component, while texts and closing action come from the caller with each call.
 */
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/Events.h"

// A small reward that leads to the waiting list.
class DeliveryRewardDisplayer : public Component {
 public:
  void DisplayReward(const std::vector<APIJSON::EVENT::Event>& events, const Vudide::LocalizedString& title,
                     const Vudide::LocalizedString& message, const Action& closeAction) const;

  FIELDS(DeliveryRewardDisplayer, Component, _defaultDeliveryTexture)

 private:
  Ref<Engine::Sprite> _defaultDeliveryTexture;
};
