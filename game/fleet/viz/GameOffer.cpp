/*
 * Builds the texts with which a game is offered, and asks for confirmation before travel cards are
 * used. Keys are translated first and placeholders such as #AMOUNT filled in afterwards, so each
 * translation can put the number where it fits.
 */
#include "game/fleet/viz/GameOffer.h"

#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/micro/HomePopupManager.h"

namespace GameOffer {

std::string WhyRefused(const std::string& serverMessage) {
  return Translation("GameMaintenance/IntroPopup/CantPlay") + "\n" + serverMessage;
}

std::string WithCost(const char* key, const char* placeholder, const VizRules& rules) {
  return ReplaceAll(Translation(key), placeholder, Wording::Count(rules.costToPlay));
}

void ShowToolBox(const VizRules& rules, const DateTime& now, const char* key, Engine::Label& label, UIClock& clock) {
  // Bound by position, not by name: the end comes before the start.
  const auto& [multiplier, end, start] = rules.travelCardBonus;
  label.SetText(ReplaceAll(Translation(key), "#VALUE", Format("{0}", multiplier)));
  // Without a start date the clock runs from now.
  clock.Init(now, start ? start.GetDateTime() : now, end.GetDateTime(), "", "", false);
}

void AskToUseTravelCards(const VizRules& rules, const Component& asker, Action confirmed) {
  constexpr const char* TcConfirmationTitleKey = "GameMaintenance/IntroPopup/ConfirmationPopup/Title";
  HomePopupManager::Ask(TcConfirmationTitleKey,
                        WithCost("GameMaintenance/IntroPopup/ConfirmationPopup/Content", "#AMOUNT", rules),
                        [asker = Ref(&asker), confirmed = std::move(confirmed)] {
                          // Unlike a plain reference, the Ref can tell at the time of the answer
                          // whether the asker still exists.
                          if (asker) confirmed();
                        });
}

}  // namespace GameOffer
