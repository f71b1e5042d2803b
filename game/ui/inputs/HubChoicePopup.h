#pragma once

#include <string>

#include "game/foundation/Engine.h"

namespace VezududUIPopup::Generics::HubChoicePopup {

// Which of the player's active hubs gets the aircraft of that picture? The action is given the hub's id.
void ShowForAircraftLocation(const std::string& picturePath, ActionOf<int> positiveAction);

}  // namespace VezududUIPopup::Generics::HubChoicePopup
