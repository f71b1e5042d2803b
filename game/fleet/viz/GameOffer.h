#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "game/foundation/text/UIClock.h"
#include "game/world/records/Viz.h"

// How a game is offered and paid for: before the first one, and after each.
namespace GameOffer {

using APIJSON::MAINTENANCE::VizRules;

inline constexpr double DebugAdEditorDelay = 2;  // of an advert that is only pretended

inline bool CanPlay(const VizRules& rules) { return rules.isAuthorizeToPlay && rules.nbOfAircraftsConcerned > 0; }
std::string WhyRefused(const std::string& serverMessage);
std::string WithCost(const char* key, const char* placeholder, const VizRules& rules);

// For a while it multiplies all repairs.
inline bool HasToolBox(const VizRules& rules) { return static_cast<bool>(rules.travelCardBonus.endDate); }
void ShowToolBox(const VizRules& rules, const DateTime& now, const char* key, Engine::Label& label, UIClock& clock);

// Nothing happens once the asker is gone.
void AskToUseTravelCards(const VizRules& rules, const Component& asker, Action confirmed);

}  // namespace GameOffer
