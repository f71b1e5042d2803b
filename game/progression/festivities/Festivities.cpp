// Fetches the season's gifts, and shows each of their places the one that it has now.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/EventCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/progression/festivities/FestivitiesData.h"
#include "game/world/LoadingContainer.h"

ASSET(FestivitiesEventsDataScriptable)

namespace {

using Events::Festivities::Data::FestivitiesEventsType;
using Model = FestivitiesEventsDataScriptable::Model;

FestivitiesEventsDataScriptable& Festivities() { return FestivitiesEventsDataScriptable::Instance(); }

// From the start on, and at each return to the app.
class FestivitiesEventsCaller : public Component {
  static constexpr int MinutesCallInterval = 5;
  FIELDS(FestivitiesEventsCaller, Component)

  LifetimeSlot _polling;
  // Apart from the polling: losing the focus stops the timer, but lets a request that is under way
  // finish.
  Engine::Lifetime _request;
  // The app can regain the focus while it is still loading. Until this is true such a return
  // starts no call.
  bool _firstCallDone = false;

  void OnStart() override {
    Single<LoadingContainer>().OnLoading2Completed() | Subscribe(Lifetime(), [this] {
      _firstCallDone = true;
      IntervalCall();
    });
    Connection::OnLogout() | Subscribe(Lifetime(), [this] {
      // Both are stopped before the data is cleared. An answer that came after the logout could
      // otherwise pass the test in Call: if nothing had been fetched yet, the data was null when
      // the request left and is null again now.
      _polling.Clear();
      _request.Clear();
      _firstCallDone = false;
      Festivities().Clear();
    });
  }

  void OnFocusChanged(bool hasFocus) override {
    // In the tutorial even a gained focus ends the polling, so it stays off until a later return
    // to the app or the next completed loading.
    if (Single<API_CV_Info>().IsInTuto || !hasFocus) return _polling.Clear();
    if (_firstCallDone) IntervalCall();
  }

  void IntervalCall() {
    // The ticks are 5 * 60 = 300 seconds apart. The direct Call below fetches at once, so that a
    // returning player needn't wait for the first of them.
    _polling.Set(Interval(RealSeconds(MinutesCallInterval * 60)) | Subscribe([this] { Call(); }));
    Call();
  }

  void Call() {
    // Asked again here, because a tutorial can begin while the timer is already running.
    if (Single<API_CV_Info>().IsInTuto) return Logs::Web.Write("Prevent festivites call during tutorial.");
    _request.Clear();  // the player may return while it is under way
    // A gift that is taken meanwhile would still be in its answer.
    const auto isNewest = [before = Festivities().Data().Value()] { return Festivities().Data().Value() == before; };
    // SetData makes a new object each time, so comparing pointers shows any change since the
    // request left, even to equal contents. Example: a poll leaves, a gift is consumed and its
    // answer stored, then the poll's answer arrives; the pointers differ and it is dropped.
    Api::FestivityEventCalls::FestivitiesEvents() | Where(isNewest) |
        Do([](const Model& model) { Festivities().SetData(model); }) | SubscribeSilently(_request);
  }
};
COMPONENT(FestivitiesEventsCaller)

// A place for the gifts of one event. Its object has a ModelHolder, from which all on it read the gift.
class FestivitiesEventsGameObjectActivator : public Component {
  static constexpr int AnyPlace = -1;

  Ref<Engine::Object> _sceneObject;
  FestivitiesEventsType _type = FestivitiesEventsType::Santa;
  int _matchingGiftId = AnyPlace;
  FIELDS(FestivitiesEventsGameObjectActivator, Component, _sceneObject, _type, _matchingGiftId)

  LifetimeSlot _festivityGiftTimer;

  void OnStart() override {
    Festivities().Data() | Subscribe(Lifetime(), [this](const Ptr<Model>& model) {
      // Each change of the data starts from a hidden object without a timer. Otherwise the timer
      // of an earlier gift could still show it after it was consumed. With no data, as after a
      // logout, it stays hidden.
      _sceneObject->SetActive(false);
      _festivityGiftTimer.Clear();
      if (model) OnFestivitiesEventsDataChanged(*model);
    });
  }

  void OnFestivitiesEventsDataChanged(const Model& model) {
    const auto code = FestivitiesExtensions::GetStringCodeFromFestivitiesEventsType(_type);
    const auto event = std::ranges::find(model.FestivitiesEvents, code, &Model::FestivitiesEvent::Type);
    const auto gift = event == model.FestivitiesEvents.end() ? nullptr : GetCurrentGift(*event);
    if (!gift) {
      // The two cases end alike, with nothing shown; only the log tells an event whose gifts are
      // used up, over or for other places from one without gifts.
      const bool hasGifts = event != model.FestivitiesEvents.end() && !event->FestivitiesGifts.empty();
      return Logs::Festivities.Write(
          Format(hasGifts ? "No not consumed gift found for event type : {0}" : "Null or no gift for event type : {0}",
                 CVTools::GetEnumDescription(_type)));
    }
    // A gift that is still to begin waits here for its start. The slot holds the wait, so the next
    // change of data can call it off.
    _festivityGiftTimer.Set(DueTimeObservable(gift->StartDate.GetDateTime(), false) |
                            Subscribe([this, gift] { Activate(gift); }));
  }

  // The first that has begun, else the next to begin.
  Ptr<FestivitiesEventsGift> GetCurrentGift(const Model::FestivitiesEvent& event) const {
    // The server's clock, so a wrong clock on the phone doesn't shift the season.
    const DateTime now = Single<ServerTime>().Time();
    const FestivitiesEventsGift* first = nullptr;
    for (const FestivitiesEventsGift& gift : event.FestivitiesGifts) {
      const int place = gift.Configuration.GiftId;
      // A gift with the id -1 fits each place. One with the id 3 fits only places set to 3, and
      // not a place left at its default of -1.
      const bool isForHere = place == AnyPlace || place == _matchingGiftId;
      if (gift.ConsumedAt || gift.EndDate.GetDateTime() < now || !isForHere) continue;
      // At noon, with gifts from 9, 10 and 15 o'clock that are all still open, the one from 9 is
      // chosen. Once that is consumed or over it is the one from 10, then the one from 15, which
      // has yet to begin. Of two with the same start the earlier in the list stays.
      if (!first || gift.StartDate.GetDateTime() < first->StartDate.GetDateTime()) first = &gift;
    }
    // A copy, because the pointer leads into the model, which can be replaced while the timer or a
    // dialog still holds the gift.
    return first ? Make<FestivitiesEventsGift>(*first) : nullptr;
  }

  void Activate(const Ptr<FestivitiesEventsGift>& gift) {
    _sceneObject->SetActive(true);
    _sceneObject->Require<ModelHolder>().ShowModel(gift);
  }
};
COMPONENT(FestivitiesEventsGameObjectActivator)

}  // namespace
