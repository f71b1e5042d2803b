#pragma once

#include <optional>
#include <vector>

#include "game/map/state/MapEvents.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/startup/greeting/NewsPages.h"
#include "game/startup/greeting/ReconnectionSummary.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "game/world/records/Airline.h"

// Greets the player after his login: the day's news, page by page, then what his airline has done while he was away.
// After a long absence and from the settings, too. What he has earned is celebrated once he closes it.
class WordOfTheDayReconnectionPopup : public MicroPopup {
 public:
  using Airline = APIJSON::AIRLINE::Airline;
  using Profile = APIJSON::AIRLINE::Profile;
  using Notifications = LoadingNotifications::BadgeNotificationsDataModel;

  static constexpr double AutomaticScrollingFrequency = 6;
  static constexpr double PlayerFocusTimer = 12;

  static WordOfTheDayReconnectionPopup* Instance() { return SceneSingle<WordOfTheDayReconnectionPopup>::Registered(); }

  // Says whether it will come. If something is in the way, it doesn't.
  bool DisplayIfPossible();
  // Once the player has been at home for a moment, with nothing in front. If it is open already, it takes the new
  // figures.
  void DisplayWhenPossible(const Ptr<Airline>& airline);
  bool CanDisplayReconnectionPopup() const;
  void OpenFromSettings();

  // For layouts.
  void GoToReconnectionScreen();  // past the news
  void GoBackToWordOfTheDay();
  void GoToNextPage();
  void GoToPreviousPage();
  void FadeOutAndIn(int wordOfTheDayIndex);  // to the news, without a slide
  void OpenDailyFlights();
  void OpenRanking();
  void OpenFinancialHistory();
  void OpenTravelCardsWheel();
  void ClosePopup(std::string from);

  void Close() override;

  FIELDS_DECLARED(WordOfTheDayReconnectionPopup)
  OPERATIONS(WordOfTheDayReconnectionPopup, Close, GoToReconnectionScreen, GoBackToWordOfTheDay, GoToNextPage,
             GoToPreviousPage, FadeOutAndIn, OpenDailyFlights, OpenRanking, OpenFinancialHistory, OpenTravelCardsWheel,
             ClosePopup)

 protected:
  void OnCreated() override;
  void BackAction() override;

 private:
  // ---- When it opens
  bool ContentInitialized() const { return _wordOfTheDayInitialized && _reconnectionInitialized; }
  void StartDisplay();
  Routine Display();
  bool IsPlayerFree() const;
  Routine DisplayInAQuietMoment();
  void DisplayReconnectionAfterPlayerInactivity();
  static bool IsLinkWaiting();
  bool FollowLink() const;
  void OpenOverAll();

  // ---- The summary
  void InitializeReconnection(const Ptr<Airline>& airline);
  void SetReconnectionTravelCardsWheelMultipliers();
  void DisplayReconnection();
  void LeaveFor(const Action& screen);

  // ---- The news
  void InitializeWordOfTheDayList(const std::vector<NewsPages::WordOfTheDay>& news);
  void DisplayWordOfTheDay();
  void MarkAsSeen(const NewsPages::WordOfTheDay& item);
  void UpdateWordOfTheDayContent();
  void TurnPage(bool forward);
  void LaunchAutomaticScrolling(double delay);
  Routine ScrollAutomatically(double delay);
  void CancelAutomaticScrolling(bool fromSkip);
  void StartValidationCouponRequest(const std::string& code);
  static void DisplayPromotionalCodeRewardPopup(const std::string& message);

  void ShowPage(bool isReconnection);
  void SetMainButton(std::string_view labelKey, const Action& action = {});

  // ---- What follows
  void SendSeenNews();
  Routine ShowPotentialRewardsPopup();
  void CleanContent();

  Ref<ReconnectionPopupEvents> _reconnectionEvents;
  Ref<MapEvents> _allianceMapEvent;
  Ref<ScreenStack> _screenStack;

  Ref<ReconnectionSummary> _summary;
  Ref<NewsPages> _newsPages;
  Ref<Engine::Group> _controls;  // deaf while the news slide
  Ref<Engine::Button> _mainButton;
  Ref<Engine::Object> _nextButtonObject;
  Ref<Engine::Object> _previousButtonObject;
  Ref<Engine::Object> _skipButtonObject;
  Ref<Engine::Object> _backButtonObject;
  Ref<Engine::Object> _pageIndicatorGrid;

  LoaderScreen _loaderScreen;
  Ptr<Airline> _airline;  // as it is told, or will be once the player is free
  std::vector<int> _seenWordOfTheDayList;
  std::optional<std::vector<NewsPages::WordOfTheDay>> _newsForLater;  // came while it was open
  RoutineHandle _waiting;
  RoutineHandle _displaying;
  RoutineHandle _scrolling;
  bool _hasBadgeAnswer = false;
  bool _wordOfTheDayInitialized = false;
  bool _reconnectionInitialized = false;
  bool _firstTimeOpening = true;  // since the login
  bool _isReconnection = false;   // the summary is shown
  bool _popupOpened = false;
  bool _starPopupShown = false;
  bool _actionAfterClose = false;  // the player leaves it for something else
  double _timeWhenOpen = 0;
};
