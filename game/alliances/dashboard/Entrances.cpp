// Where the rest of the game meets the alliances.
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/AllianceScenes.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/foundation/reactive/Operators.h"
#include "game/map/state/MapEvents.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/ui/Doors.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "game/world/LoadingContainer.h"
#include "game/world/UserInfoContainer.h"

namespace {

// Listens for as long as the component lives. Whether alliances are enabled is asked at each
// opening, so a request that comes without them is dropped silently.
class AlliancesMapDoor : public Component {
  Ref<MapEvents> _mapEvents;
  FIELDS(AlliancesMapDoor, Component, _mapEvents)

  void OnCreated() override {
    Doors::StartAlliancesMap.Open(Lifetime(), [this] {
      if (Single<LoadingContainer>().IsAllianceEnabled()) _mapEvents->StartMap();
    });
  }
};
COMPONENT(AlliancesMapDoor)

// By whether the server has alliances at all.
class AlliancesRelatedObjectActivator : public Component {
  // True is for what needs alliances, false for what replaces them: without alliances, false ==
  // false shows the latter.
  bool _activeIfAlliance = true;
  Ref<Engine::Object> _object;
  FIELDS(AlliancesRelatedObjectActivator, Component, _activeIfAlliance, _object)

  void OnEnabled() override {
    // LoadingContainer is asked only once there is an airline, and again whenever another one
    // comes.
    Single<UserInfoContainer>().Airline() | NotNull() | Subscribe(EnabledLifetime(), [this] {
      _object->SetActive(_activeIfAlliance == Single<LoadingContainer>().IsAllianceEnabled());
    });
  }
};
COMPONENT(AlliancesRelatedObjectActivator)

// Its object is there for a member.
class AlliancesMemberObjectActivator : public Component {
  void OnCreated() override {
    // Bound to Lifetime, not EnabledLifetime: the object switches itself off here and must still
    // hear of a later joining to come back.
    TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty() |
        Subscribe(Lifetime(), [this](const auto& alliance) { Object()->SetActive(static_cast<bool>(alliance)); });
  }
};
COMPONENT(AlliancesMemberObjectActivator)

class AllianceRewardIsAllianceDirectorManager : public Component {
  Ref<PopupScheduler> _popupScheduler;
  FIELDS(AllianceRewardIsAllianceDirectorManager, Component, _popupScheduler)

  void OnStart() override {
    // Without a handler at this moment nothing is subscribed, and this component never
    // congratulates.
    const GameNotificationHandler* handler = GameNotificationHandler::Instance();
    if (handler) handler->IsNewAllianceDirector() | WhereTrue() | Subscribe(Lifetime(), [this] { Congratulate(); });
  }

  void Congratulate() {
    // The alliance's screens, if he has them open, are still a member's.
    if (Single<AllianceScenes>().IsOpen()) TheStore<AlliancesMyAllianceDataScriptable>().RefreshIfMembershipChanged();
    // Without an airline or its profile there is no dialog, since picture and stars come from
    // there; the refresh above has been asked for by then.
    const auto& airline = Single<UserInfoContainer>().Airline().Value();
    if (!airline || !airline->profile) return;
    // The new director is the player himself, hence his own picture and stars.
    const Popups::RewardPopupBuilder dialog =
        AllianceDialogs::NewDirector(AllianceDialogs::Words("Alliances/GainLeadership/Reward/Content"),
                                     airline->profile->picture, airline->profile->stars);
    // Queued for two setup events instead of shown at once, because the news can come while
    // neither place is open.
    _popupScheduler->EnqueuePopup(Make<Popups::RewardPopupBuilder>(dialog), PopupPriority::IsNewDirector,
                                  {PopupSetupEvent::FlightRadar, PopupSetupEvent::MyAlliance});
  }
};
COMPONENT(AllianceRewardIsAllianceDirectorManager)

}  // namespace
