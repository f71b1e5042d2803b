// The two shops: what others have drawn, and what the player has.
#include "game/api/ConsumeCalls.h"
#include "game/api/LiveryApp.h"
#include "game/api/SkinCalls.h"
#include "game/fleet/liveries/LiveryManager.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/DUVContainer.h"

namespace {

// Provides the two concrete livery managers, one for the market and one for the player's own
// liveries, by filling in the hooks of their common base. The market takes the owner it asks for
// from the footer's selection and refreshes when that selection changes. The player's list works
// out the free liveries from a reply, equips its cards with selling and deleting, and refreshes
// after either request succeeds. Both ways of selling end in RequestSendToMarket, which therefore
// does its own checks.
class LiveryMarket : public LiveryManager {
  FIELDS(LiveryMarket, LiveryManager)

  // The footer's button remembers its choice from one visit to the next.
  std::string SkinOwner() const override {
    switch (FooterSelectLiveryButton::LiverySelection()) {
      case 1: return "market";
      case 2: return "ridirido";
      default: return "marketAndRidirido";
    }
  }

  void InitFilterCallbacks() override {
    LiveryManager::InitFilterCallbacks();
    FooterSelectLiveryButton::OnLiverySelectionChanged().Add(Disposable(), [this] { RefreshSkins(); });
  }
};
COMPONENT(LiveryMarket)

class MyLiveries : public LiveryManager {
  Ref<Engine::Object> _freeLiveries;
  Ref<Engine::Object> _noFreeLiveries;
  Ref<Engine::Label> _freeLiveriesLabel;
  Ref<UIGauge> _nextFreeLivery;
  // Set when the focus is lost and used up by the first return that passes the other tests in
  // OnFocusChanged.
  bool _leftScreen = false;

  FIELDS(MyLiveries, LiveryManager, _freeLiveries, _noFreeLiveries, _freeLiveriesLabel, _nextFreeLivery)

  std::string SkinOwner() const override { return "vazirudoz"; }

  void OnSkinsReceived(const SkinsResult& reply) override {
    // The periodic livery counts as one more: 2 in nbFreeSkin and an available periodic one make
    // 3. The sum is kept in the base class's field.
    freeLiveries = reply.vazirudoz.nbFreeSkin + (reply.vazirudoz.isFreePeriodicSkinAvailable ? 1 : 0);
    _noFreeLiveries->SetActive(freeLiveries < 1);
    _freeLiveries->SetActive(freeLiveries > 0);
    if (freeLiveries < 1) {
      const auto& next = reply.vazirudoz.dateNextFreeSkin;
      // The remaining time is measured from the reply's own time. The fill stays at 0, so only the
      // text tells how long the wait is, or "-" without a date.
      _nextFreeLivery->SetGaugeFill(0, next ? Wording::TimeLeft(next.GetDateTime() - reply.GetIrlDateTime()) : "-");
    } else {
      const char* key =
          freeLiveries == 1 ? "Popup/MyLiveriesPopup/OneFreeLivery" : "Popup/MyLiveriesPopup/SeveralFreeLiveries";
      _freeLiveriesLabel->SetText(ReplaceAll(Translation(key), "#VALUE", WriteNumber(freeLiveries)));
    }
  }

  void InitSkin(LiverySkin& card, const Skin& skin) override {
    LiveryManager::InitSkin(card, skin);
    // The callbacks hold copies of the skin, since they run after this call, when the reference
    // may no longer be valid.
    card.Object()->Require<MyLiveriesSkin>().InitMarket(
        skin, [this, skin] { OpenSendToMarketConfirmation(skin); }, [this, skin] { DeleteLivery(skin); });
  }

  // ---------------------------------------------------------------- Putting one on sale

  Action MarketAction(const Skin& skin) override { return Action(this, &MyLiveries::RequestSendToMarket, skin); }

  void OpenSendToMarketConfirmation(const Skin& skin) {
    // Anyone but an artist gets no popup here; the explanation comes only from
    // RequestSendToMarket.
    if (!PlayerIsArtist()) return;
    BuyLiveryConfirmation& popup = LiveryPopupManager::BuyConfirmation();
    popup.InitSendToMarket(skin, MarketAction(skin));
    popup.Open("Popup/SendToMarketConfirmation/Title");
  }

  void RequestSendToMarket(const Skin& skin) {
    // Checked again because MarketAction hands out this method directly, without passing through
    // OpenSendToMarketConfirmation.
    if (!PlayerIsArtist()) return ExplainThatOnlyArtistsSell();
    // If the player lacks the ZURedod for the submission price, the overlay opens and no request
    // is sent.
    if (MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ZURedod, skin.submitToMarketPrice))
      return;
    Api::SkinCalls::MarketSubmit(skin.id) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this, skin](const APIJSON::SKINSSHOP::SkinMarketResult& reply) {
              RefreshSkins();
              // The id and picture are those the server returned for the submission, not those of
              // the captured skin.
              Single<DUVContainer>().AddSkin(reply.submitedSkin.id, reply.submitedSkin.skinPicture);
              Single<ResourcesContainer>().ActualizeResources();
              RewardPopupManager::ShowLiveryReward(skin.picture.GetDefaultResolution(),
                                                   Translation("Popup/SendToMarketConfirmation/Title"),
                                                   Translation("MicroPopup/RewardPopup/SendToMarket/Description"));
            });
  }

  // ---------------------------------------------------------------- Deleting one

  void DeleteLivery(const Skin& skin) {
    DeleteLiveryConfirmationPopup& popup = LiveryPopupManager::DeleteLiveryConfirmation();
    // Only the id is bound, and nothing is deleted until the popup runs the action.
    popup.Init(skin, Action(this, &MyLiveries::DeleteSkinRequest, skin.id));
    popup.Open();
  }

  void DeleteSkinRequest(int skinId) {
    Api::SkinCalls::Remove(skinId) | SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this] {
      MainRouter::InGameNotifHandler().Notify(
          Translation("Popup/MyLiveriesPopup/DeleteLiveryConfirmation/NotificationSuccess"), true);
      // Refreshed only after the server has confirmed, so a failed deletion leaves the list as it
      // was.
      RefreshSkins();
    });
  }

  // ---------------------------------------------------------------- The app in which they are drawn

  void GoToVazirudoz() { ExternalAppDeepLinkingManager::OpenVazirudoz(); }

  void OnFocusChanged(bool focused) override {
    if (!focused) {
      _leftScreen = true;
      return;
    }
    const std::string origin = Doors::LaunchOrigin();
    // The exchange must stay last: an empty origin or a login return ends the test earlier and
    // leaves the flag set, so a later return can still reload. Gaining focus without having lost
    // it does nothing.
    if (origin.empty() || Contains(origin, "cvVazirudozLogin") || !std::exchange(_leftScreen, false)) return;
    Start([this]() -> Routine {
      // The wait runs in a routine, so the focus callback itself returns at once.
      co_await Seconds(0.2);
      ShowPage(1);
    });
  }

  OPERATIONS(MyLiveries, GoToVazirudoz)
};
COMPONENT(MyLiveries)

}  // namespace
