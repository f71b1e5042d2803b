#pragma once

#include <cstdint>

#include "game/alliances/state/AllianceStore.h"
#include "game/ui/dialogs/PopupModel.h"
#include "game/ui/navigation/ScreenStack.h"

// The flows that change whether and how the player belongs to an alliance. Each stands above the buttons that start
// it, and ends with a dialog; when that is gone, the other scene comes.

class AlliancesCreate : public Component {
 public:
  void CreateAlliance();  // what the create payload holds
};

class AlliancesJoin : public Component {
 public:
  // Nothing is sent before somebody subscribes. An alliance that takes nobody ends it without a value, with a dialog.
  Observable<CV_JSON_Alliance::AlliancesBoardingDeskExitBase> JoinAlliance(std::int64_t allianceId);
  FIELDS(AlliancesJoin, Component, _joinScreen)

 private:
  void CongratulateSoon();

  Ref<ScreenElement> _joinScreen;  // closes with that dialog
};

class AlliancesQuit : public Component {
 public:
  void QuitAlliance();
  FIELDS(AlliancesQuit, Component, _smallRewardWithoutRaysModel)

 private:
  Ref<PopupModel> _smallRewardWithoutRaysModel;
};

class AlliancesDismantle : public Component {
 public:
  void DismantleAlliance() { ShowDisbandConfirmationPopup(); }
  void ShowDisbandConfirmationPopup();
  FIELDS(AlliancesDismantle, Component, _confirmationPopupModel)

 private:
  void Disband();

  Ref<PopupModel> _confirmationPopupModel;
};

class AlliancesGiveLeadershipHandler : public Component {
 public:
  void GiveLeadership(std::int64_t airlineId) { ShowChangeDirectorConfirmationPopup(airlineId); }
  void ShowChangeDirectorConfirmationPopup(std::int64_t airlineId);
  FIELDS(AlliancesGiveLeadershipHandler, Component, _confirmationPopupModel, _screenToClose)

 private:
  void OnGiven(const CV_JSON_Alliance::LeaderAirline& leader);

  Ref<PopupModel> _confirmationPopupModel;
  Ref<ScreenElement> _screenToClose;  // may be missing
};
