#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/services/AdjustUtils.h"
#include "game/world/records/Agenda.h"

// Keeps the agenda: what the player works on, and what a reply has finished of it. It lives in the main scene, and
// answers for the agenda before its page is ever opened.
class ObjectiveManager : public Component {
 public:
  using Page = APIJSON::AGENDA::Agenda;
  using Achievement = APIJSON::AGENDA::Achievement;
  using BaseMessage = APIJSON::GLOBAL::BaseMessage;

  static constexpr int MaxNumberOfObjectivesToShow = 3;  // popups for one reply

  struct CompanyBonus {
    std::string captionKey;
    std::string icon;
  };

  static ObjectiveManager* Instance() { return SceneSingle<ObjectiveManager>::Registered(); }

  const std::vector<Page>& Pages() const { return _pages; }
  // Of the first page, which is the one that counts. One below 0: a reply finished more than it had.
  int RemainingObjectivesCount() const { return _remainingObjectivesCount; }
  bool InGuidedTour() const { return !_pages.empty() && _pages.front().isTuto; }
  const std::string& NeedToShowDetailsGuidedTourId() const { return _needToShowDetailsGuidedTourId; }
  bool IsDisplayingObjectives() const { return _rewards.Running(); }
  // Among those that the player is shown.
  bool HasObjective(std::string_view appName) const;
  bool ObjectiveHasNoGuidedTour(const Achievement& objective) const;
  Signal<>& OnObjectiveListUpdated() { return _onObjectiveListUpdated; }

  void OnAgendaObjectiveListRequestFinished(const std::vector<Page>& agenda);
  void CheckForAchievements(const BaseMessage& reply);

  // Of a reward that raises a characteristic of the airline; empty for any other.
  static CompanyBonus GetRewardCompanyBonus(std::string_view apiCurrency);

  FIELDS(ObjectiveManager, Component, _noGuidedTourIds, _agenda2CompletedToken, _isMainMenuVisible)

 protected:
  void OnCreated() override;

 private:
  void TrackGuidedTourObjectiveFinished(const APIJSON::GLOBAL::Objective& objective) const;
  void CountDown();
  Routine ShowObjectiveReward(std::vector<APIJSON::GLOBAL::Objective> objectives);

  std::vector<std::string> _noGuidedTourIds;
  Ref<Adjust::AdjustToken> _agenda2CompletedToken;
  Ref<BooleanReactiveVariable> _isMainMenuVisible;

  std::vector<Page> _pages;
  int _remainingObjectivesCount = 0;
  std::string _needToShowDetailsGuidedTourId;
  RoutineHandle _rewards;
  Signal<> _onObjectiveListUpdated;
};
