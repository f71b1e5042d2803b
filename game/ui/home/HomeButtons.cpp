/*
 * Connects the buttons of the home page to what they open. The base class subscribes at start to
 * the Engine::Button on its own object and passes clicks to the virtual ButtonAction, so the
 * classes below supply little more than the action. The toggle kind also keeps a sprite in step
 * with a state that its subclass reports.
 */
#include "game/ui/home/HomeButtons.h"

#include <string>

#include "game/api/Doors.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"

void HomePageButton::OnStart() {
  // With NotInCLE on the object no click is subscribed here, so ButtonAction isn't reached.
  if (Object()->Get<NotInCLE>()) return;  // a locked one answers for itself
  Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] { ButtonAction(); });
}

void IToggleButton::OnCreated() {
  const auto refresh = [this] { _sprite->SetActive(GetEnabled()); };
  // Run once by hand, because the event only tells of later changes. GetEnabled must therefore be
  // able to answer as early as OnCreated.
  refresh();
  GetEvent().Add(Lifetime(), refresh);
}

namespace {

class AgendaButton : public HomePageButton {
  void ButtonAction() override {
    Doors::LeaveEndOfTutorial();
    // Tracked only while the agenda has this objective; the overlay opens either way.
    if (Doors::AgendaHasObjective("gift_get")) TrackingTools::TrackEvent("step23_1_agenda");
    PopupOpener::OpenOverlayAgenda();
  }
};
COMPONENT(AgendaButton)

class CashFlowButton : public HomePageButton {
  void ButtonAction() override { PopupOpener::OpenOverlayCashflow(); }
};
COMPONENT(CashFlowButton)

class ComingSoonButton : public HomePageButton {
  void ButtonAction() override { NotInCLE::OpenComingSoonInformationPopup(""); }
};
COMPONENT(ComingSoonButton)

class GazetteButton : public HomePageButton {
  void ButtonAction() override { PopupOpener::OpenOverlayGazette(); }
};
COMPONENT(GazetteButton)

class ProfileButton : public HomePageButton {
  void ButtonAction() override { PopupOpener::OpenOverlayProfile(); }
};
COMPONENT(ProfileButton)

class SettingsButton : public HomePageButton {
  void ButtonAction() override { PopupOpener::OpenOverlayOptions(); }
};
COMPONENT(SettingsButton)

class ShopPopupButton : public HomePageButton {
 public:
  FIELDS(ShopPopupButton, HomePageButton, _shopCatName, _isMainShopButton, _origin)

 private:
  void ButtonAction() override {
    // The origin is set first, so it is already in place when the shop opens.
    Doors::SetShopOrigin(_origin);
    Doors::OpenShop(_shopCatName, -1, _isMainShopButton);
  }

  std::string _shopCatName;
  bool _isMainShopButton = false;
  std::string _origin;
};
COMPONENT(ShopPopupButton)

class TransitionPopupButton : public HomePageButton {
 public:
  FIELDS(TransitionPopupButton, HomePageButton, _transitionPopupName)

 private:
  void ButtonAction() override { Ref(CVPopupManagerLink::Instance())->OpenTransitionPopup(_transitionPopupName); }

  std::string _transitionPopupName;
};
COMPONENT(TransitionPopupButton)

class WaitingListButton : public HomePageButton {
  void ButtonAction() override { PopupOpener::OpenOverlayWaitingList(); }
};
COMPONENT(WaitingListButton)

}  // namespace
