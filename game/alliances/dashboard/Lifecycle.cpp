/*
 * Sends the calls that begin, end or hand over a membership, and shows the dialog that closes
 * each. Founding, joining, quitting and disbanding first bring the alliance store and the
 * resources up to date, then show their dialog, and the scene changes when that is gone. This
 * order matters, because the next scene must find the new membership in the store. Handing over
 * refreshes the store only after its dialog. What a dialog does at its end is tied to the visit in
 * which it was made. A watch at the end covers memberships that change without one of these flows.
 */
#include "game/alliances/dashboard/Lifecycle.h"

#include "game/alliances/money/Gifts.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/AllianceScenes.h"
#include "game/alliances/state/Payloads.h"
#include "game/alliances/state/Roles.h"
#include "game/alliances/state/Selections.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/ErrorDialog.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(AlliancesCreate)
COMPONENT(AlliancesJoin)
COMPONENT(AlliancesQuit)
COMPONENT(AlliancesDismantle)
COMPONENT(AlliancesGiveLeadershipHandler)

using AllianceDialogs::Words;
using CV_JSON_Alliance::AlliancesBoardingDeskExitBase;
using Popups::RewardPopupType;

namespace {

// For this refusal the founding form marks the acronym instead of showing the general error
// dialog.
constexpr int AcronymTakenAtFounding = 30509;
// These refusals get a dialog with the server's own message and end the join without a value.
// Others are thrown on to the subscriber.
constexpr int ExplainedJoinRefusals[] = {30561, 30563, 30564};
constexpr double JoinRewardDelay = 1.3;  // seconds

// What a dialog does when it is gone, unless it went with the map mode or the login, or came outside that mode.
std::function<void()> DuringThisVisit(std::function<void()> action) {
  // The visit is read when the dialog is built and compared when it goes. If it was 3 then and is
  // 4 now, the player has left and come back, and the action would move him out of a scene he has
  // chosen since.
  return [visit = Single<AllianceScenes>().Visit(), action = std::move(action)] {
    const AllianceScenes& scenes = Single<AllianceScenes>();
    if (scenes.IsOpen() && visit == scenes.Visit()) action();
  };
}

void ShowOwnAlliance() {
  // Asked for ahead of the scene, which doesn't wait for it. A failure stays silent, and leaving
  // the alliance cuts the call off, so that no late reply comes for an alliance he isn't in.
  Api::AlliancesCalls::MyAllianceRoutes() | TakeUntil(OnAllianceLeft()) | SubscribeSilently();
  Single<AllianceScenes>().Show(true);
}

void ShowOnboarding() { Single<AllianceScenes>().Show(false); }

// Used after joining and by the membership watch, so it relies on nothing but the stores being up
// to date.
void Welcome() {
  AllianceDialogs::Reward(RewardPopupType::BigReward, Words("Alliances/Popup/Join/Reward/Title"),
                          Words("Alliances/Popup/Join/Reward/Body"))
      .OnDestroyed(DuringThisVisit(&ShowOwnAlliance))
      .Show();
}

// Quitting and losing a membership differ in model and title; the message and the way to the
// onboarding are the same.
void SayFarewell(PopupModel& model, const char* titleKey) {
  Popup::Create(model)
      .SetTitle(Words(titleKey))
      .SetMessage(Words("Alliances/Popup/Quit/Reward/Body"))
      .SetOk()
      .OnDestroyed(DuringThisVisit(&ShowOnboarding))
      .Show();
}

// Shared by founding and joining, whose replies both carry profile and roles. Resources aren't
// taken from the reply but brought up to date separately.
void BecomeMember(const AlliancesBoardingDeskExitBase& reply) {
  TheStore<AlliancesMyAllianceDataScriptable>().SetAllianceProfile(Models::Alliance::MyAllianceProfile(reply));
  TheStore<AlliancesRolesDataScriptable>().SetRoles(reply.roles);
  Single<ResourcesContainer>().ActualizeResources();
}

// The common end of quitting and disbanding. It runs before the dialog is shown, so the onboarding
// finds no alliance.
void CeaseToBeMember() {
  TheStore<AlliancesMyAllianceDataScriptable>().ResetAllianceProfile();
  Single<ResourcesContainer>().ActualizeResources();
}

}  // namespace

// ---------------------------------------------------------------- In

void AlliancesCreate::CreateAlliance() {
  auto& payload = TheStore<AlliancesCreatePayloadScriptable>();
  // A copy, because the player can go on typing while the call runs; the refusal below must name
  // the acronym that was sent.
  const CV_JSON_Alliance::AllianceCreatePayload sent = payload.GetPayload();
  Api::AlliancesCalls::Create(sent) | RetryWithDefaultPopup() |
      Subscribe(
          Lifetime(),
          [&payload](const AlliancesBoardingDeskExitBase& reply) {
            BecomeMember(reply);
            // Emptied only on success: after a refusal the founder finds everything he typed still
            // there.
            payload.Reset();
            AllianceDialogs::Reward(RewardPopupType::BigReward, Words("Alliances/Create/Popup/Reward/Title"),
                                    Words("Alliances/Create/Popup/Reward/Body"))
                .OnDestroyed(DuringThisVisit(&ShowOwnAlliance))
                .Show();
          },
          [&payload, sent](const std::exception_ptr& error) {
            // Only a taken acronym can be mended in the form, so other errors go to the default
            // handler.
            if (Api::WebRequest::CodeOfRefusal(error) != AcronymTakenAtFounding) {
              return Api::WebRequest::HandleDefaultError(error);
            }
            payload.Profile().NotifyAcronymAlreadyUsed(sent.acronym);
          });
}

Observable<AlliancesBoardingDeskExitBase> AlliancesJoin::JoinAlliance(std::int64_t allianceId) {
  using Api::WebRequest::ApiException;
  return Api::AlliancesCalls::Join(allianceId) |
         Catch<ApiException>([screen = _joinScreen](const ApiException& refusal) {
           // Thrown again, not swallowed, so the subscriber's own error handling still gets it.
           if (std::ranges::count(ExplainedJoinRefusals, refusal.BaseMessage.errorCode) == 0) throw refusal;
           Popup::Create(PopupModels::Instance().ErrorModel())
               .SetTitle(Words("BaseTranslation/Problem"))
               .SetMessage(Vudide::LocalizedString::FromText(ApiExtensions::GetErrorMessage(refusal.BaseMessage)))
               .SetOk([screen] {
                 // The screen is captured instead of the component, which may be gone by the time
                 // of the click. It is closed only while still on the stack.
                 if (screen && screen->IsInStack().Value()) screen->Close();
               })
               .Show();
           // Completes without a value, so neither the step below nor the subscriber takes the
           // refusal for a membership.
           return Empty<AlliancesBoardingDeskExitBase>();
         }) |
         Do([alive = Ref(this)](const AlliancesBoardingDeskExitBase& reply) {
           // The stores are written before the subscriber sees the reply, and even if this
           // component is gone, since the player is a member either way. Only the congratulation
           // needs it alive.
           BecomeMember(reply);
           if (alive) alive->CongratulateSoon();
         });
}

// The timer ends with the component: if that goes within the 1.3 seconds, no dialog comes.
void AlliancesJoin::CongratulateSoon() { Timer(Seconds(JoinRewardDelay)) | Subscribe(Lifetime(), &Welcome); }

// ---------------------------------------------------------------- Out

void AlliancesQuit::QuitAlliance() {
  // Both ways out wrap their call in AfterWaitingGifts; subscribing to the bare call would skip
  // that step.
  AfterWaitingGifts(Api::AlliancesCalls::QuitAlliance()) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] {
    CeaseToBeMember();
    SayFarewell(*_smallRewardWithoutRaysModel, "Alliances/Popup/Quit/Reward/Title");
  });
}

void AlliancesDismantle::ShowDisbandConfirmationPopup() {
  // The question needs the alliance's name, so without an alliance nothing is asked or sent.
  const auto& alliance = TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty().Value();
  if (!alliance) return;
  AllianceDialogs::Confirm(
      *this, *_confirmationPopupModel, Words("Alliances/Popup/Dashboard/Edit/Dismantle/Title"),
      Words("Alliances/Popup/Dashboard/Edit/Dismantle/Body").Replace("#NAME", AsTyped(alliance->Name())),
      [this] { Disband(); });
}

void AlliancesDismantle::Disband() {
  AfterWaitingGifts(Api::AlliancesCalls::Disband()) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [] {
    CeaseToBeMember();
    AllianceDialogs::Reward(RewardPopupType::SmallReward, Words("Alliances/Dismantle/Reward/Title"),
                            Words("Alliances/Dismantle/Reward/Content"))
        .SetImage(Ref(Engine::FindSprite("Alliance_Farewell")))
        .OnDestroyed(DuringThisVisit(&ShowOnboarding))
        .Show();
  });
}

// ---------------------------------------------------------------- Handing over

void AlliancesGiveLeadershipHandler::ShowChangeDirectorConfirmationPopup(std::int64_t airlineId) {
  // The wording for a member who isn't in the loaded list. Nothing is requested for the name, so
  // the dialog can open at once.
  std::string name = Translation("Alliances/Popup/Dashboard/Edit/ChangeDirector/ThisMember");
  for (const auto& member : TheStore<MembersContainer>().Items()) {
    if (member->UserID.Value == airlineId) name = AsTyped(member->UserName.ToString());
  }
  AllianceDialogs::Confirm(
      *this, *_confirmationPopupModel, Words("Alliances/Popup/Dashboard/Edit/ChangeDirector/Title"),
      Words("Alliances/Popup/Dashboard/Edit/ChangeDirector/Body").Replace("#NAME", name), [this, airlineId] {
        // Sent only once confirmed. The id is captured by value, so a later choice in the dropdown
        // doesn't change whom the player has agreed to.
        Api::AlliancesCalls::GiveLeadership(airlineId) |
            SubscribeWithDefaultErrorAndRetryPopup(Lifetime(),
                                                   [this](const auto& reply) { OnGiven(reply.leaderAirline); });
      });
}

void AlliancesGiveLeadershipHandler::OnGiven(const CV_JSON_Alliance::LeaderAirline& leader) {
  TheStore<MembersContainer>().Clear();  // two of them have other roles now
  // Captures the screen but not the handler, as the dialog may outlast it. Until the dialog is
  // gone, this flow leaves the own alliance's data as it was.
  const auto takeNewRole = [screen = _screenToClose] {
    // Bound to the scenes, because closing the screen below may take this handler along, and the
    // refresh has to survive that.
    TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceData() |
        SubscribeWithDefaultErrorAndRetryPopup(Single<AllianceScenes>().Lifetime());
    if (screen && screen->IsInStack().Value()) screen->Close();
  };
  // Name, picture and stars come from the reply, as the member list has just been cleared.
  AllianceDialogs::NewDirector(Words("Alliances/GiveLeadership/Reward/Content").Replace("#NAME", AsTyped(leader.name)),
                               leader.picture, leader.stars)
      .OnDestroyed(DuringThisVisit(takeNewRole))
      .Show();
}

// ---------------------------------------------------------------- Without his doing

namespace {

// Stands beside the map mode, for both scenes. A refusal may come from a membership that has begun, changed or ended.
class AlliancesMembershipWatch : public Component {
  Ref<PopupModel> _farewellModel;
  FIELDS(AlliancesMembershipWatch, Component, _farewellModel)

  void OnCreated() override {
    auto& own = TheStore<AlliancesMyAllianceDataScriptable>();
    // Outside the alliances nothing is asked. Inside, each closed error dialog leads to a check,
    // whose outcome reaches the subscription below if membership has changed.
    Api::WebRequest::OnErrorDialogClosed().Add(Lifetime(), [&own] {
      if (Single<AllianceScenes>().IsOpen()) own.RefreshIfMembershipChanged();
    });
    // Both dialogs change the scene when they go, so the player ends up where his new state
    // belongs.
    own.OnMembershipChanged() | Subscribe(Lifetime(), [this](bool isMember) {
      isMember ? Welcome() : SayFarewell(*_farewellModel, "Alliances/Popup/MembershipLost/Title");
    });
  }
};
COMPONENT(AlliancesMembershipWatch)

}  // namespace
