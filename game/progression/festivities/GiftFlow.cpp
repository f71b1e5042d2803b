/*
 * Leads the player from a tap on a gift to its reward. ConsumeGiftObservable opens the question,
 * its keep button leads to ShowAdvert, Consume then sends the request, and OnConsumeSuccess
 * updates the player's things, shows the reward and stores the server's answer as the new
 * festivities data. The steps pass on one shared State, held by their callbacks, so an open dialog
 * can outlive the object that started it. Callers ask CanTakeGift or CanTakeGiftOnMap first, then
 * follow the flow through IsRunning and the stream of outcomes.
 */
#include "game/progression/festivities/GiftFlow.h"

#include "game/api/AircraftModelsContainer.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/EventCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

using Vudide::LocalizedString;
using Model = FestivitiesEventsDataScriptable::Model;

namespace {

constexpr std::string_view AircraftEffect = "aircraft";

std::vector<Particles::UIParticlesParameters> GetParticles(std::string_view effectType) {
  constexpr std::pair<std::string_view, CurrencyType> currencies[] = {
      {"dailyDollarBonus", CurrencyType::Dollars},
      {"travelCardBonus", CurrencyType::TravelCards},
      {"researchDollarBonus", CurrencyType::ResearchDollars},
      {"cvCoinBonus", CurrencyType::ZURedod}};
  for (const auto& [effect, currency] : currencies) {
    // The amount is only how many particles fly, 100 for each currency, whatever the gift is
    // worth.
    if (effect == effectType) return {{.Type = currency, .Amount = FestivitiesEventConsumeGift::ParticlesAmount}};
  }
  // An aircraft, like any effect that isn't in the table, closes without particles.
  return {};
}

void UpdateUserProfile(const Model::FestivitiesAircraftReward& reward, const FestivitiesEventsGift& gift) {
  const std::string& picture = gift.Effect.Skin.Paths.Big;
  // The skin is stored apart from the aircraft. It is kept even when the model below isn't known
  // and the fleet stays as it is.
  if (!picture.empty()) Single<DUVContainer>().AddSkin(reward.SkinId, picture);
  const auto model = Single<DUVContainer>().GetModelWithId(reward.ModelId);
  if (!model) return;
  Single<AirlineInfo>().AddAircraftToFleet({model->n, model->Category(), gift.Effect.AircraftPath});
  AircraftModelsContainer::Shared().AddAircraftModel(*model);
}

}  // namespace

FestivitiesEventConsumeGift::FestivitiesEventConsumeGift(Ptr<FestivitiesEventsGift> gift,
                                                         Ref<Engine::Sprite> giftAdsPopupTexture, Component& owner)
    : _giftAdsPopupTexture(std::move(giftAdsPopupTexture)) {
  _state->gift = std::move(gift);
  _state->owner = &owner;
  // The owner's object has to carry an AdsDisplayer too, as it is required here and not at the
  // advert.
  _state->adsDisplayer = &owner.Object()->Require<AdsDisplayer>();
  _outcome = _state->giftConsumed;
}

Observable<bool> FestivitiesEventConsumeGift::ConsumeGiftObservable() {
  // The popup reports its end after the keep button as well as after a refusal. This flag, shared
  // by both callbacks, tells them apart.
  const auto isKept = std::make_shared<bool>(false);
  _state->isRunning = true;
  Popup::Create(PopupModels::Instance().AdsFestivitiesConfirmation())
      .SetImage(_giftAdsPopupTexture)
      .SetTitle(FestivitiesExtensions::GetAdsPopupTitleFromFestivitiesEventsType(_state->gift->Type))
      .SetMessage(FestivitiesExtensions::GetAdsPopupBodyFromFestivitiesEventsType(_state->gift->Type))
      .SetNegativeButton(LocalizedString::FromKey("BaseTranslation/Keep"),
                         [flow = _state, isKept] {
                           // With the owner gone the flag stays false, so the closing popup ends
                           // the flow.
                           if (!flow->owner) return;
                           *isKept = true;
                           ShowAdvert(flow);
                         })
      .OnDestroyed([flow = _state, isKept] {
        if (!*isKept) flow->isRunning = false;
      })
      .Show();
  return _outcome;
}

// Who couldn't be shown an advert gets the gift all the same.
void FestivitiesEventConsumeGift::ShowAdvert(const Flow& flow) {
  // The advert's values are ignored; only its end counts. If it completes, the gift is requested
  // at once. If it fails, the listeners hear false, and the request waits until the player has
  // closed the error popup. The flow counts as running all the while, so a tap in between starts
  // no second one.
  flow->adsDisplayer->Show() | Subscribe(
                                   flow->owner->Lifetime(), [] {},
                                   [flow](const std::exception_ptr& error) {
                                     flow->giftConsumed.Next(false);
                                     AdsErrorHandler::DisplayErrorPopup(error);
                                     ErrorPopup::Instance().AddActionOnClose([flow] { Consume(flow); });
                                   },
                                   [flow] { Consume(flow); });
}

void FestivitiesEventConsumeGift::Consume(const Flow& flow) {
  // The error popup isn't bound to the owner's lifetime, so it can close after the owner is gone
  // or after another login. In neither case may the gift be requested.
  if (!flow->owner || flow->login != Connection::LoginNumber()) return;
  // The order of the operators matters. The false is sent before the retry step, so it comes for
  // each failed attempt and not just for the last. Finally stands behind the retry, so the flow
  // keeps running while the player is being asked to try again.
  Api::FestivityEventCalls::ConsumeGift(flow->gift->Id, true) |
      Engine::DoOnError([flow](const std::exception_ptr&) { flow->giftConsumed.Next(false); }) |
      RetryWithDefaultPopup() | Finally([flow] { flow->isRunning = false; }) |  // a logout ends it without a word
      SubscribeWithDefaultError(flow->owner->Lifetime(),
                                [flow](const Model& result) { OnConsumeSuccess(*flow, result); });
}

void FestivitiesEventConsumeGift::OnConsumeSuccess(State& flow, const Model& result) {
  Single<ResourcesContainer>().ActualizeResources();
  // An aircraft has to be entered in the fleet and the models here; for the other effects updating
  // the resources is enough.
  if (flow.gift->Effect.EffectType == AircraftEffect) UpdateUserProfile(result.AircraftReward, *flow.gift);
  ShowReward(*flow.gift);
  flow.isRunning = false;
  // The flow has already ended when the listeners hear this. They then drop their gift, which must
  // happen before SetData: that can bring the next gift to the same button, and a later true would
  // wipe it out.
  flow.giftConsumed.Next(true);
  // Storing the answer makes each place choose its gift anew. It also makes a poll that left
  // earlier drop its outdated answer.
  FestivitiesEventsDataScriptable::Instance().SetData(result);
}

void FestivitiesEventConsumeGift::ShowReward(const FestivitiesEventsGift& gift) {
  const auto& effect = gift.Effect;
  // An aircraft keeps its name with the skin and its picture in a path of its own, so the text,
  // the image and the kind of popup all depend on this.
  const bool isAircraft = effect.EffectType == AircraftEffect;
  const LocalizedString message = LocalizedString::FromKey("Popup/PopupShop/Workshop/TransactionSuccess")
                                      .Replace("#PURCHASE", isAircraft ? effect.Skin.Name : effect.Label);
  Popup::CreateReward(isAircraft ? Popups::RewardPopupType::BigAircraftReward : Popups::RewardPopupType::BigReward)
      .SetImageFromURI(isAircraft ? effect.AircraftPath : effect.ImagePath)
      .SetTitle(LocalizedString::FromKey("BaseTranslation/Congrats"))
      .SetMessage(EmojiConstants::FormatOldEmojisToNews(message))
      .SetOk()
      .SetParticlesAtClose(GetParticles(effect.EffectType))
      .Show();
}

bool FestivitiesExtensions::CanTakeGift() {
  return !Single<API_CV_Info>().IsInTuto && !Doors::GuidedTourInProgress() && !Doors::GuidedObjectiveInProgress() &&
         !Doors::InTeachingFunnel();
}

bool FestivitiesExtensions::CanTakeGiftOnMap(const ScreenStack& screenStack) {
  // The plain test comes last, so the guides are asked only when nothing covers the map.
  return !CVPopupManager::IsPopupOpen() && !MicroPopup::IsMicroPopupOpen() &&
         !OverlayPanelManager::IsAnyOverlayOpened() && screenStack.Elements().Count() == 0 && CanTakeGift();
}
