#pragma once

#include "game/foundation/settings/Connection.h"
#include "game/progression/festivities/FestivitiesData.h"
#include "game/ui/adverts/AdsDisplayer.h"
#include "game/ui/navigation/ScreenStack.h"

// Takes one gift: a question, an advert, the request, the reward. Each tap makes one; Santa and the eggs use it alike.
class FestivitiesEventConsumeGift {
 public:
  static constexpr int ParticlesAmount = 100;

  // It ends with the owner, but for the dialogs that are open.
  FestivitiesEventConsumeGift(Ptr<FestivitiesEventsGift> gift, Ref<Engine::Sprite> giftAdsPopupTexture,
                              Component& owner);

  // Opens the question. False comes for each failure, true when the reward is shown; it never completes.
  Observable<bool> ConsumeGiftObservable();
  const Observable<bool>& GiftConsumed() const { return _outcome; }
  // Until the player has left the question or the game, or the gift is taken or refused.
  bool IsRunning() const { return _state->isRunning && _state->login == Connection::LoginNumber(); }

 private:
  struct State {
    Ptr<FestivitiesEventsGift> gift;
    Ref<Component> owner;
    Ref<AdsDisplayer> adsDisplayer;
    Subject<bool> giftConsumed;
    int login = Connection::LoginNumber();
    bool isRunning = false;
  };
  using Flow = std::shared_ptr<State>;

  static void ShowAdvert(const Flow& flow);
  static void Consume(const Flow& flow);
  static void OnConsumeSuccess(State& flow, const FestivitiesEventsDataScriptable::Model& result);
  static void ShowReward(const FestivitiesEventsGift& gift);

  Flow _state = std::make_shared<State>();
  Ref<Engine::Sprite> _giftAdsPopupTexture;
  Observable<bool> _outcome;
};

namespace FestivitiesExtensions {

// No guide leads the player somewhere else just now.
bool CanTakeGift();
// Besides, nothing lies over the map.
bool CanTakeGiftOnMap(const ScreenStack& screenStack);

}  // namespace FestivitiesExtensions
