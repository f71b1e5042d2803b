/*
 * Sends a purchase to the server and, on success, brings the player's game up to date and shows
 * the reward. PurchaseSwap and PurchaseWorkshop check that nothing is running and that the player
 * can pay, then go through Send, which keeps the one running call in _purchase. The success
 * functions add aircraft and liveries where the reply brings them, report the purchase to
 * ShopDataContainer and analytics, and open a popup. A workshop aircraft takes a detour: the
 * player picks a hub first, and the call is sent from the callback of that popup.
 */
#include "game/api/AircraftModelsContainer.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/ShopCalls.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/NotAvailable.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/services/AudioManager.h"
#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/purchase/ShopManager.h"
#include "game/shop/purchase/ShopOfferPurchaseTracking.h"
#include "game/shop/purchase/ShopPurchaseParticles.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/inputs/HubChoicePopup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

namespace {

using APIJSON::OLD_SHOP::CurrentBonus;
using APIJSON::OLD_SHOP::OFFERS::Purchase;
using APIJSON::OLD_SHOP::WORKSHOP::WorkshopEnabled;
using Popups::RewardPopupType;
using Vudide::LocalizedString;
using Offer = Ptr<IShopOffer>;

bool CanPay(const IShopOffer& offer) {
  return MissingRessourcesUtils::HasEnoughResources(ShopOfferExtensions::GetPurchasePrice(offer));
}

// ---------------------------------------------------------------- What it brought

RewardPopupType GetRewardPopupType(const Offer& offer) {
  // Cast gives null for an offer of another class, so whatever is neither a pack nor a special
  // offer gets the small popup.
  return Cast<PackShopOffer>(offer) || Cast<SpecialShopOffer>(offer) ? RewardPopupType::BigReward
                                                                     : RewardPopupType::SmallReward;
}

// The counters move with the symbols that fly to them, or at once.
void ShowReward(const Offer& offer, const LocalizedString& title, const LocalizedString& message) {
  const auto particles = ShopPurchaseParticles::GetParticlesToEmit(*offer);
  // The list is empty if the offer gives no currency that the header shows. Nothing will fly then,
  // so the counters are brought up to date here.
  if (particles.empty()) Single<ResourcesContainer>().ActualizeResources();
  Popup::CreateReward(GetRewardPopupType(offer))
      .SetImageFromURI(offer->ImagePath)
      .SetTitle(title)
      .SetMessage(message)
      .SetOk()
      .SetParticlesAtClose(particles)
      .Show();
}

void AddToFleet(const APIJSON::OLD_SHOP::Fleet& aircraft) {
  // An empty model means that the reply brought no aircraft, as can happen with a bonus of another
  // kind.
  if (aircraft.model.empty()) return;
  Single<AirlineInfo>().AddAircraftToFleet(APIJSON::AIRLINE::AircraftProfile(aircraft));
  AircraftModelsContainer::Shared().AddAircraftModel(aircraft.model);
}

void NoteBought(const Offer& offer) {
  Single<ShopDataContainer>().ProcessOfferPurchase(offer);
  GameNotificationHandler* badges = GameNotificationHandler::Instance();
  // The handler may be absent, and gifts alone concern the badge of the shop.
  if (badges && Cast<IGiftOffer>(offer)) badges->OnShopGiftCollected(offer->Id);
}

void OnSwapSuccess(const Purchase& reply, const Offer& offer) {
  ShopOfferPurchaseTracking::TrackOfferPurchasedEvent(*offer, false);
  Single<DUVContainer>().AddSkins(reply.aircraftSkinList);
  for (const auto& aircraft : reply.fleet) AddToFleet(aircraft);
  // Comes after the liveries and aircraft are added, so listeners find them in place, but before
  // NoteBought has told ShopDataContainer of the purchase.
  Single<ShopEvents>().PurchasableBoughtEvent(offer);
  NoteBought(offer);
  ShowReward(offer, offer->Title, LocalizedString::FromKey("Popup/PopupShop/TransactionSuccess"));
}

void OnWorkshopOfferSuccess(const Offer& offer, bool isSpecialOffer) {
  NoteBought(offer);
  // The colons are part of the search, so a title that already has ":dollars:" stays as it is,
  // while "5 :dollar:" becomes "5 :dollars:".
  const std::string purchase = ReplaceAll(offer->Title.ToString(), ":dollar:", ":dollars:");
  // The title goes into the message before the emojis are converted below, so that those in the
  // title are converted with the rest.
  const auto message =
      LocalizedString::FromKey("Popup/PopupShop/Workshop/TransactionSuccess").Replace("#PURCHASE", purchase);
  ShowReward(offer, LocalizedString::FromKey("Popup/PopupShop/TransactionSuccessOptionalTitle"),
             EmojiConstants::FormatOldEmojisToNews(message));
  ShopOfferPurchaseTracking::TrackWorkshopSuccess(*offer, isSpecialOffer);
}

std::string IataOfHub(int hubId) {
  const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
  // A hub that isn't known, one without an airport and an airport without a code all end in the
  // text for "not available", so the message has no gap.
  const auto airport = hub ? hub->Airport() : nullptr;
  return airport && !airport->i.empty() ? airport->i : std::string(ViewRelatedExtensions::NAView);
}

void WorkshopAircraftOfferSuccess(const Offer& offer, const CurrentBonus& bonus, int hubId, bool isSpecialOffer) {
  NoteBought(offer);
  AddToFleet(bonus.fleet);
  const std::string& livery = bonus.skin.picturePath.GetDefaultResolution();
  // An empty path means that the aircraft came without a livery of its own.
  if (!livery.empty()) Single<DUVContainer>().AddSkin(bonus.skin.id, livery);
  Popup::CreateReward(RewardPopupType::BigAircraftReward)
      .SetImageFromURI(offer->ImagePath)
      .SetTitle(
          LocalizedString::FromKey("MenuRoot/HomePage/DeliveryOverlay/AircraftPurchase").Replace("#NAME", bonus.label))
      .SetMessage(LocalizedString::FromKey("Popup/PopupShop/AircraftTransactionSuccess")
                      .Replace({{"#AIRCRAFT", bonus.label}, {"#HUB", IataOfHub(hubId)}}))
      .SetPositiveButton(LocalizedString::FromKey("Popup/PopupShop/TransactionContinue"))
      .OnInstantiation([](Engine::Object&) { AudioManager::Instance().PlayOneShot(SoundConstants::AircraftPurchase); })
      .OnDestroyed([] { Single<ResourcesContainer>().ActualizeResources(); })
      .Show();
  ShopOfferPurchaseTracking::TrackWorkshopSuccess(*offer, isSpecialOffer);
}

}  // namespace

// ---------------------------------------------------------------- The purchase

template <class T>
void ShopOffersPurchase::Send(Observable<T> call, std::type_identity_t<ActionOf<T>> onSuccess) {
  // Looked at again because the callback of the hub popup comes later: another purchase may have
  // begun since PurchaseWorkshop checked.
  if (IsRunning()) return;
  // T is deduced from the call alone, since type_identity_t takes onSuccess out of the deduction;
  // that is why the callers can pass plain lambdas. Once the slot is cleared, neither onSuccess
  // nor the error handler runs.
  _purchase.Set(call | RetryWithDefaultPopup() |
                Subscribe([onSuccess](const T& reply) { onSuccess(reply); }, &Api::WebRequest::HandleDefaultError));
}

void ShopOffersPurchase::PurchaseSwap(const Offer& offer) {
  // The running purchase is checked first, so a second tap doesn't even get to the check of the
  // player's means.
  if (IsRunning() || !CanPay(*offer)) return;
  const Api::ShopCalls::ShopOfferPurchaseParameters parameters{.Id = WriteNumber(offer->ApiId()),
                                                               .Price = WriteNumber(offer->Price.Value()),
                                                               .DateTime = Single<ServerTime>().Time(),
                                                               .IsSwap = true};
  // The lambda copies the Ptr, because the reference passed in may be gone when the reply comes.
  Send(Api::ShopCalls::ShopOfferPurchase(parameters), [offer](const Purchase& reply) { OnSwapSuccess(reply, offer); });
}

void ShopOffersPurchase::PurchaseWorkshop(const Offer& offer, bool isSpecialOffer) {
  if (IsRunning() || !CanPay(*offer)) return;
  const std::string id = WriteNumber(offer->ApiId());
  // Other offers need no hub. Their reply isn't read: what the popup says comes from the offer
  // itself.
  if (!Cast<IAircraftOffer>(offer)) {
    return Send(Api::ShopCalls::WorkshopOfferPurchase({.Id = id}),
                [=](const WorkshopEnabled&) { OnWorkshopOfferSuccess(offer, isSpecialOffer); });
  }
  // Runs when the player has picked a hub, long after this method has returned, so offer, id and
  // the flag are copies. The bare this means that the ShopOffersPurchase has to outlive the popup.
  const auto buyFor = [=, this](int hubId) {
    Send(
        Api::ShopCalls::WorkshopOfferPurchase({.Id = id, .HubId = WriteNumber(hubId)}),
        [=](const WorkshopEnabled& reply) { WorkshopAircraftOfferSuccess(offer, reply.bonus, hubId, isSpecialOffer); });
  };
  VezududUIPopup::Generics::HubChoicePopup::ShowForAircraftLocation(offer->ImagePath, buyFor);
}
