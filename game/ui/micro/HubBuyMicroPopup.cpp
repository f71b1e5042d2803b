/*
 * Lets the player choose between a new route and a new hub, but leads anyone with three stars or
 * more straight to the choice of a continent for the hub.
 */
#include "game/ui/micro/HubBuyMicroPopup.h"

#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"

COMPONENT(HubBuyMicroPopup)

namespace {

constexpr int MostStarsToBeAsked = 2;

}  // namespace

void HubBuyMicroPopup::OnCreated() {
  TwoChoicesMicroPopup::OnCreated();
  CloseAtLogout();
  SceneSingle<HubBuyMicroPopup>::Register(this, Engine::Wins::Latest);
}

void HubBuyMicroPopup::OpenBuyHub() { Ref(SceneSingle<HubBuyMicroPopup>::Get())->Open(); }
void HubBuyMicroPopup::OpenCreateNewHub() { PopupOpener::OpenHubPurchaseContinentSelection(); }

void HubBuyMicroPopup::Open(const std::string& overrideTitleTranslationKey, const std::string&) {
  if (Single<AirlineInfo>().Stars() > MostStarsToBeAsked) return OpenCreateNewHub();
  TwoChoicesMicroPopup::Open(overrideTitleTranslationKey);
  // Both actions are set at every opening, because Close clears them.
  SetAction1([this] {
    Close();
    PopupOpener::OpenLineCreationHubSelection();
  });
  SetAction2([this] {
    Close();
    OpenCreateNewHub();
  });
}
