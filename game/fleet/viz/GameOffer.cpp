#include "game/fleet/viz/GameOffer.h"

#include <memory>

#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/micro/HomePopupManager.h"

namespace GameOffer {

std::string WhyRefused(const std::string& serverMessage) {
  return Translation("GameMaintenance/IntroPopup/CantPlay") + "\n" + serverMessage;
}

std::string WithCost(const char* key, const char* placeholder, const VizRules& rules) {
  return ReplaceAll(Translation(key), placeholder, CVTools::FormatNumberWithSeparator(rules.costToPlay));
}

void ShowToolBox(const VizRules& rules, const DateTime& now, const char* key, Engine::Label& label, UIClock& clock) {
  const auto& [multiplier, end, start] = rules.travelCardBonus;
  label.SetText(ReplaceAll(Translation(key), "#VALUE", Format("{0}", multiplier)));
  clock.Init(now, start ? start.GetDateTime() : now, end.GetDateTime(), "", "", false);
}

void AskToUseTravelCards(const VizRules& rules, const Component& asker, Action confirmed) {
  constexpr const char* TcConfirmationTitleKey = "GameMaintenance/IntroPopup/ConfirmationPopup/Title";
  ConfirmationPopup& popup = *HomePopupManager::ConfirmationPopup();
  popup.SetAction1([&popup, asker = Ref(&asker), confirmed = std::move(confirmed)] {
    popup.Close();
    if (asker) confirmed();
  });
  popup.SetAction2(Action(&popup, &ConfirmationPopup::Close));
  popup.UpdatePopupContentLabel(WithCost("GameMaintenance/IntroPopup/ConfirmationPopup/Content", "#AMOUNT", rules));
  popup.Open(TcConfirmationTitleKey);
}

void ShowAdvert(AdsDisplayer& displayer, Lifetime& lifetime, std::function<void(bool)> finished) {
  const auto wasFullyWatched = std::make_shared<bool>(false);
  displayer.Show() | Subscribe(
                         lifetime,
                         [wasFullyWatched](const Rurodoru::AdResponse& response) {
                           if (response.Status == Rurodoru::AdResponseStatus::AdReceivedReward) *wasFullyWatched = true;
                         },
                         &AdsErrorHandler::DisplayErrorPopup,
                         [wasFullyWatched, finished = std::move(finished)] { finished(*wasFullyWatched); });
}

}  // namespace GameOffer
