/*
 * Holds the last agenda received and answers for it through doors that other code calls. A new
 * list replaces the pages and recounts what is open on the first one. Between lists, replies count
 * that number down, report what was finished, end a guided tour that has reached its objective and
 * start the reward popups. A count below zero means that the replies have run past the list, and
 * until a new one arrives a reply only asks for it.
 */
#include "game/progression/agenda/ObjectiveManager.h"

#include <algorithm>

#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/settings/Connection.h"
#include "game/notifications/Doors.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/services/OneSignalHelper.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/help/HelpPanel.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/rewards/RewardPopupManager.h"

COMPONENT(ObjectiveManager)

void ObjectiveManager::OnCreated() {
  // The first instance wins. A later one destroys itself before it opens any door, so the doors
  // stay with the first.
  if (!SceneSingle<ObjectiveManager>::Register(this, Engine::Wins::First)) return Destroy();
  Doors::AgendaReceived.Open(Lifetime(), [this](const auto& agenda) { OnAgendaObjectiveListRequestFinished(agenda); });
  Doors::CheckForAchievements.Open(Lifetime(), [this](const BaseMessage& reply) { CheckForAchievements(reply); });
  Doors::AgendaHasObjective.Open(Lifetime(), [this](std::string_view appName) { return HasObjective(appName); });
  Doors::AgendaIsGuided.Open(Lifetime(), [this] { return InGuidedTour(); });
  Doors::RemainingObjectives.Open(Lifetime(), [this] { return RemainingObjectivesCount(); });
  Doors::CompanyBonusCaptionKey.Open(Lifetime(),
                                     [](std::string_view type) { return GetRewardCompanyBonus(type).captionKey; });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { _rewards.Stop(); });
}

// ---------------------------------------------------------------- What there is to do

bool ObjectiveManager::HasObjective(std::string_view appName) const {
  if (appName.empty()) return false;
  // During the guided tour only the first page is searched. InGuidedTour is true only when there
  // is a page, which makes begin() + 1 valid.
  const auto shown = InGuidedTour() ? _pages.begin() + 1 : _pages.end();
  return std::any_of(_pages.begin(), shown, [appName](const Page& page) {
    return std::ranges::count(page.achievementList, appName, &Achievement::appName) > 0;
  });
}

bool ObjectiveManager::ObjectiveHasNoGuidedTour(const Achievement& objective) const {
  return std::ranges::count(_noGuidedTourIds, objective.appName) > 0;
}

void ObjectiveManager::OnAgendaObjectiveListRequestFinished(const std::vector<Page>& agenda) {
  // An empty list is ignored, so the former pages and count stay in use.
  if (agenda.empty() || agenda.front().achievementList.empty()) return;
  _pages = agenda;
  const auto& objectives = _pages.front().achievementList;
  _remainingObjectivesCount = static_cast<int>(std::ranges::count(objectives, false, &Achievement::isCompleted));
  const auto next = std::ranges::find(objectives, false, &Achievement::isCompleted);
  _needToShowDetailsGuidedTourId = next == objectives.end() ? "" : next->appName;
  BadgeList::RefreshBadges();
  _onObjectiveListUpdated();
}

// ---------------------------------------------------------------- What a reply has finished

void ObjectiveManager::CheckForAchievements(const BaseMessage& reply) {
  if (reply.status == ServerConstants::RequestErrorStatus || reply.objective.empty()) return;
  // More was finished than the page had: only the new list can tell.
  const bool isOutOfStep = _remainingObjectivesCount < 0;
  if (!isOutOfStep) {
    for (const auto& objective : reply.objective) TrackGuidedTourObjectiveFinished(objective);
    CountDown();
  }
  Api::AgendaCalls::ObjectiveList(false) | SubscribeSilently();
  // The flag was read before the count fell. With 0 left, this reply brings the count to -1 and is
  // still handled in full; the next one stops here.
  if (isOutOfStep) return;

  for (const auto& objective : reply.objective) {
    if (Doors::GuidedTourInProgress() && objective.appName == Doors::GuidedTourObjective()) Doors::EndGuidedTour();
  }
  BadgeList::RefreshBadges();
  // While the popups of an earlier reply are still running, this reply gets none.
  if (!IsDisplayingObjectives()) _rewards = Start(ShowObjectiveReward(reply.objective));
}

void ObjectiveManager::TrackGuidedTourObjectiveFinished(const APIJSON::GLOBAL::Objective& objective) const {
  if (objective.appName.empty()) return;
  TrackingTools::AnalyticsTrackEvent(
      "guidedTour_objective_completed", 0.f,
      AnalyticsParameters{{"objectiveId", objective.stepListId}, {"appName", objective.appName}});
}

// By one a reply, however much that has finished.
void ObjectiveManager::CountDown() {
  // The page below can be read without a check: 0 is reached only from a count of 1 or more, and
  // such a count comes only from a list that has a first page.
  if (--_remainingObjectivesCount != 0) return;
  const int page = _pages.front().agendaId;
  TrackingTools::AnalyticsTrackEvent(Format("agenda_page_{0}_completed", page));
  if (page == 2) AdjustUtils::TrackEvent(_agenda2CompletedToken);
  OneSignalHelper::SendTag(OneSignalTags::AgendaId, page);
}

// The list is taken by value so that the routine owns it across its waits, when the reply itself
// may be gone.
Routine ObjectiveManager::ShowObjectiveReward(std::vector<APIJSON::GLOBAL::Objective> objectives) {
  // The min lets this only shorten the list: 5 become 3, while 2 stay 2.
  objectives.resize(std::min<std::size_t>(objectives.size(), MaxNumberOfObjectivesToShow));
  for (const auto& objective : objectives) {
    co_await Engine::Frames(1);
    // Each popup is a small one itself, so the next waits until it is closed. The help would lie over it, and while the
    // game loads there is nobody to read it.
    co_await Engine::Until([this] {
      return _isMainMenuVisible->Value() && !LoaderUtil::AnyLoading() && !MicroPopup::IsMicroPopupOpen() &&
             !HelpPanel::IsOpen() && RewardPopupManager::IsAvailable();
    });
    RewardPopupManager::ShowObjectiveCompletedRewardPopup(
        {objective.label, objective.rewardType, objective.rewardAmount});
  }
}

// Whole names are compared. Anything else gives an empty captionKey, by which AgendaObjective
// tells a plain reward from a bonus.
ObjectiveManager::CompanyBonus ObjectiveManager::GetRewardCompanyBonus(std::string_view apiCurrency) {
  if (apiCurrency == "caracShort") return {"StaffCaract/PricesAttractiveness", "Picto_AttractTarifs"};
  if (apiCurrency == "caracFirst") return {"StaffCaract/Safety", "Picto_Securite"};
  if (apiCurrency == "caracLong") return {"StaffCaract/Distraction", "Picto_Distraction"};
  if (apiCurrency == "caracEco") return {"StaffCaract/Punctuality", "Picto_Ponctualite"};
  return {};
}
