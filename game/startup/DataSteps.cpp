/*
 * Wraps each request or service call of the start in a step for the loading pipeline. Steps that
 * fetch return an observable, and its end is the end of the step; quick steps do their work inside
 * Run(). The replies aren't passed from step to step: the later ones look into LoadingContainer.
 * So the first loading reply has to be there before the tags are sent, and the second before the
 * funnels are asked for.
 */
#include "game/alliances/state/MyAlliance.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/api/LoadingCalls.h"
#include "game/api/OlderRequests.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/map/state/MapEvents.h"
#include "game/services/OneSignalHelper.h"
#include "game/services/TrackingTools.h"
#include "game/services/providers/PushService.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/LoadingContainer.h"

// The steps that fetch what the player's game needs, and tell the services about him. While the game server can't be
// reached, the player is asked to try again: his start goes on where it stood.

namespace {

// Runs four requests side by side and moves its progress on by a quarter at each reply, in
// whatever order they come.
class DUVLoadingStep : public LoadingStep {
 public:
  DUVLoadingStep() : LoadingStep("Launch/Loading/DUVLoading") {}

 protected:
  Observable<Unit> StartObservable() override {
    using namespace Api::DuvCalls;
    // WhenAll gives its value once all four are through; a single failure fails the whole.
    const auto all =
        WhenAll(std::vector{Quarter(Api::DuvCalls::Models()), Quarter(Hubs()), Quarter(Skins()), Quarter(Airports())});
    // The progress goes back to zero at each subscription, and so before each retry as well.
    // Without this, three replies of a failed attempt (0.75) and four of the next would add up to
    // 1.75.
    return all | Engine::DoOnSubscribe([this] { Report(0); }) | RetryWithDefaultPopup() | Map([] { return Unit(); });
  }

 private:
  // Drops the reply and counts only its arrival. That also gives the four requests, which differ
  // in type, the one type that the vector needs.
  template <class T>
  Observable<Unit> Quarter(const Observable<T>& request) {
    return request | Map([this] {
             // 0.25 has an exact float value, so four additions give exactly 1.
             Report(Progress().Value() + 0.25f);
             return Unit();
           });
  }
};
ASSET(DUVLoadingStep)

class Request1LoadingStep : public LoadingStep {
 public:
  Request1LoadingStep() : LoadingStep("Launch/Loading/Request1Loading") {}

 protected:
  Observable<Unit> StartObservable() override {
    // The step needs to know only that the reply came, so its content is dropped here.
    return Api::LoadingCalls::Loading1() | RetryWithDefaultPopup() | Map([] { return Unit(); });
  }
};
ASSET(Request1LoadingStep)

class Request2LoadingStep : public LoadingStep {
 public:
  Request2LoadingStep() : LoadingStep("Launch/Loading/Request2Loading") {}

 protected:
  Observable<Unit> StartObservable() override {
    return Api::LoadingCalls::Loading2() | RetryWithDefaultPopup() | Map([] { return Unit(); });
  }
};
ASSET(Request2LoadingStep)

class FunnelsLoadingStep : public LoadingStep {
 public:
  FunnelsLoadingStep() : LoadingStep("Launch/Loading/FunnelsLoading") {}

 protected:
  Observable<Unit> StartObservable() override {
    // The second loading reply tells whether there is a funnel. If not, the step ends without a
    // request.
    if (!Single<LoadingContainer>().Loading2()->hasFunnel) return Just(Unit());
    return Api::GuidedTourCalls::Funnel() | RetryWithDefaultPopup() | Map([] { return Unit(); });
  }
};
ASSET(FunnelsLoadingStep)

// The game starts without it, too: the alliance's map asks again.
class AllianceLoadingStep : public LoadingStep {
 public:
  AllianceLoadingStep() : LoadingStep("Launch/Loading/AllianceLoading") {}

 protected:
  Observable<Unit> StartObservable() override {
    if (!Single<LoadingContainer>().IsAllianceEnabled()) return Just(Unit());
    // A failure turns into an empty stream, which ends the step without a value and without an
    // error. That is why no retry popup stands here, unlike in the steps that the game can't do
    // without.
    return TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceData() | Map([] { return Unit(); }) |
           Catch<std::exception>([] { return Empty<Unit>(); });
  }
};
ASSET(AllianceLoadingStep)

class DisplayFlightRadarLoadingStep : public QuickLoadingStep {
 public:
  DisplayFlightRadarLoadingStep() : QuickLoadingStep("Launch/Loading/FlightRadarDisplaying") {}
  FIELDS(DisplayFlightRadarLoadingStep, LoadingStep, _flightRadarEvents)

 protected:
  void Run() override { _flightRadarEvents->StartMap(); }

 private:
  Ref<MapEvents> _flightRadarEvents;
};
ASSET(DisplayFlightRadarLoadingStep)

// ---------------------------------------------------------------- Services

class RegisterNotificationsLoadingStep : public QuickLoadingStep {
 public:
  RegisterNotificationsLoadingStep() : QuickLoadingStep("Launch/Loading/NotificationsRegistering") {}

 protected:
  void Run() override {
    // There may be no subscription yet. The call is made in that case too, with the fallback text
    // in the place of the id.
    const auto subscription = PushProvider().SubscriptionState();
    CV::API().User.RegisterPushToken(subscription ? subscription->userId : "");
  }
};
ASSET(RegisterNotificationsLoadingStep)

class SendOneSignalTagsLoadingStep : public QuickLoadingStep {
 public:
  SendOneSignalTagsLoadingStep() : QuickLoadingStep("Launch/Loading/OneSignalTagsSending") {}

 protected:
  void Run() override {
    const auto& profile = Single<LoadingContainer>().Loading1()->profile;
    // Without a profile there is nothing to tell, and no tag at all is sent.
    if (!profile) return;
    // The service limits how many different texts it keeps.
    if (Single<Random>().Range(0, 9) == 0) OneSignalHelper::SendTag(OneSignalTags::AirlineName, profile->name);
    // The two counts go out at each run that has a profile, unlike the name, which is left to a
    // draw.
    OneSignalHelper::SendTag(OneSignalTags::StartNumber, profile->stars);
    OneSignalHelper::SendTag(OneSignalTags::RouteNumber, profile->lines.size());
  }
};
ASSET(SendOneSignalTagsLoadingStep)

// How long the player has waited since the setup began.
class TrackingSplashLoadingStep : public QuickLoadingStep {
 public:
  // Listens from Initialize() on, because the setup begins long before this step has its turn to
  // run. The time noted then is what Run() measures from.
  TrackingSplashLoadingStep() : QuickLoadingStep("Launch/Loading/SplashTimeTracking") {}

  void Initialize() override {
    _disposable.Set(_manager->LoadingState() | Subscribe([this](LoadingSetup::EState state) {
                      // Other states are passed over, so the start stays as it is when the setup
                      // ends. A setup that begins anew sets it again.
                      if (state == LoadingSetup::EState::InProgress) _startedTimestamp = Now();
                    }));
  }
  void Terminate() override { _disposable.Clear(); }

  FIELDS(TrackingSplashLoadingStep, LoadingStep, _manager)

 protected:
  void Run() override {
    // Sent once only: the stored key remembers it, and later runs skip it. The loading time below
    // is sent each time.
    if (!TrackingConstants::HasStep1TrackingKey()) {
      TrackingTools::TrackEvent(TrackingConstants::Step1SplashScreenKey);
      TrackingConstants::SetStep1TrackingKey(true);
    }
    // Both readings come from the same clock, so their difference is the wait: begun at 12.5 and
    // run at 20 gives 7.5.
    TrackingTools::TrackEvent("Game_Loading", "time", Now() - _startedTimestamp);
  }

 private:
  static double Now() { return Game::Current().Clock().Time(); }

  Ref<LoadingManager> _manager;
  LifetimeSlot _disposable;
  // Stays 0 until InProgress has been seen; the difference above would then be the whole reading
  // of the clock.
  double _startedTimestamp = 0;
};
ASSET(TrackingSplashLoadingStep)

}  // namespace
