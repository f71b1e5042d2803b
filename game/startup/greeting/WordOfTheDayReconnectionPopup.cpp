/*
 * Greets the player in one popup with two kinds of page, the day's news and the airline's summary.
 * It needs two things first: the news, which come through a door, and the figures, which
 * InitializeReconnection takes in. Display waits for both behind a loader, lets a waiting link go
 * first, then opens on the news or, without any, on the summary. Once the popup has been closed
 * for the first time, new figures can open the summary directly. Close sends off what was seen and
 * starts the rewards; CleanContent resets it at logout.
 */
#include "game/startup/greeting/WordOfTheDayReconnectionPopup.h"

#include <algorithm>

#include "engine/scene/Rest.h"
#include "game/api/AccountCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/NewsCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/logging/WithoutSecrets.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Texts.h"
#include "game/map/finder/FinderAccess.h"
#include "game/notifications/Doors.h"
#include "game/services/TrackingTools.h"
#include "game/startup/account/AccountPopups.h"
#include "game/startup/greeting/NewsLinks.h"
#include "game/startup/links/OriginManager.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/AirlineInfo.h"

COMPONENT(WordOfTheDayReconnectionPopup)

FIELDS_DEFINED(WordOfTheDayReconnectionPopup, MicroPopup, _reconnectionEvents, _allianceMapEvent, _screenStack,
               _summary, _newsPages, _controls, _mainButton, _nextButtonObject, _previousButtonObject,
               _skipButtonObject, _backButtonObject, _pageIndicatorGrid)

namespace {

// In seconds. It is both the quiet time asked of the player and the pause before the first
// opening.
constexpr double DelayBeforeDisplay = 0.5;

double Now() { return Game::Current().Clock().UnscaledTime(); }

bool IsScreenFree() { return !MicroPopup::IsMicroPopupOpen() && RewardPopupManager::IsAvailable(); }

}  // namespace

void WordOfTheDayReconnectionPopup::OnCreated() {
  MicroPopup::OnCreated();
  // A second instance destroys itself and returns here, before it subscribes to anything, so no
  // event is handled twice.
  if (!SceneSingle<WordOfTheDayReconnectionPopup>::Register(this, Wins::First)) return Object()->Destroy();
  for (const auto& [button, reason] :
       {std::pair(CloseWidgetButton, "button"), std::pair(BackgroundWidgetButton, "background")}) {
    // Earlier handlers go, so that a click runs through ClosePopup and its reason is tracked. The
    // reason is copied into the lambda, because the loop variable is gone by the time of the
    // click.
    button->Clicked().Clear();
    button->Clicked().Add(Lifetime(), [this, reason = reason] { ClosePopup(reason); });
  }
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { CleanContent(); });
  LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(Lifetime(), [this] {
    // WriteTexts and not Show, which would play the login sound again.
    if (_airline) _summary->WriteTexts(*_airline->profile);
    SetReconnectionTravelCardsWheelMultipliers();
  });
  Doors::OpenReconnectionSummary.Open(Lifetime(), [this] { OpenFromSettings(); });
  Doors::WordsOfTheDayReceived.Open(Lifetime(), [this](const Notifications::BadgeNotificationsWordsOfTheDay& words) {
    InitializeWordOfTheDayList(words.WordOfTheDays);
  });
  // The condition holds just while DisplayInAQuietMoment is counting its quiet time.
  Single<Engine::Rest>().NotWhile(Lifetime(), "the greeting comes", [this] { return _waiting && IsPlayerFree(); });
}

// ---------------------------------------------------------------- When it opens

bool WordOfTheDayReconnectionPopup::CanDisplayReconnectionPopup() const {
  // Without a popup manager, no popup counts as open.
  const CVPopupManager* popups = CVPopupManager::Instance();
  return !(popups && popups->NPopupsOpened() > 0) && !Single<API_CV_Info>().IsInTuto &&
         !Doors::ComesFromTutorialEnd() && !OverlayPanelManager::IsAnyOverlayOpened() &&
         !_allianceMapEvent->IsMapRunning() && !Doors::MaintenanceGameRuns() &&
         !ScreenStackExtensions::FindCover(*_screenStack);
}

// True means that the display was started. Display may still give way to a link or run out of
// time.
bool WordOfTheDayReconnectionPopup::DisplayIfPossible() {
  if (!CanDisplayReconnectionPopup()) {
    // What waits for the greeting goes on waiting only if there was none since the login.
    if (_firstTimeOpening) _reconnectionEvents->CannotBeDisplayed();
    Logs::Warning.Warning().Write("Cannot display the word of the day reconnection popup");
    return false;
  }
  InitializeReconnection(Single<AirlineInfo>().GetAirlineResume());
  StartDisplay();
  return true;
}

void WordOfTheDayReconnectionPopup::DisplayWhenPossible(const Ptr<Airline>& airline) {
  // A newer record without the star mustn't wipe out one not yet celebrated: false | true stays
  // true. _starPopupShown keeps it from being shown twice. `airline` must not be null if one is
  // held already.
  if (_airline) airline->profile->hasNewStar |= _airline->profile->hasNewStar;  // the server tells it once
  if (_popupOpened) return InitializeReconnection(airline);
  _airline = airline;
  // A wait that is already running isn't begun again. It reads _airline at its end and so takes
  // the latest figures.
  if (!_waiting) _waiting = Start(DisplayInAQuietMoment());
}

// Stricter than CanDisplayReconnectionPopup, which is enough for DisplayIfPossible: here loaders,
// rewards, links and dialogs hold the greeting back, too.
bool WordOfTheDayReconnectionPopup::IsPlayerFree() const {
  return CanDisplayReconnectionPopup() && IsScreenFree() && !LoaderUtil::AnyLoading() && !IsLinkWaiting() &&
         !ScreenStackExtensions::IsDialogInFront(*_screenStack);
}

// Whoever comes home from a page may be asked something there, or be led on.
Routine WordOfTheDayReconnectionPopup::DisplayInAQuietMoment() {
  // Counting starts now, so even a free player waits the full time. Each busy check sets it back:
  // last busy at 10.2, the greeting comes at 10.7 at the earliest.
  double lastBusy = Now();
  co_await Until([this, &lastBusy] {
    if (!IsPlayerFree()) lastBusy = Now();
    return Now() - lastBusy >= DelayBeforeDisplay;
  });
  InitializeReconnection(_airline);
  StartDisplay();
}

void WordOfTheDayReconnectionPopup::OpenFromSettings() {
  // Figures that are still waiting are taken at once. Otherwise the summary keeps those it was
  // last given.
  if (_waiting || !_reconnectionInitialized) {
    InitializeReconnection(_airline ? _airline : Single<AirlineInfo>().GetAirlineResume());
  }
  _wordOfTheDayInitialized = true;  // whoever hasn't got them yet has none
  StartDisplay();
}

void WordOfTheDayReconnectionPopup::StartDisplay() {
  // One display at a time: a request that comes while one runs is served by that one.
  if (!_displaying) _displaying = Start(Display());
}

Routine WordOfTheDayReconnectionPopup::Display() {
  _loaderScreen.Open();
  // If the content isn't complete by then, both branches below are skipped and just the loader
  // closes.
  const double end = Now() + LoaderScreen::TimeoutSecondes;
  co_await Until([this, end] { return ContentInitialized() || Now() > end; });

  // FollowLink acts as well as answers, so it is asked after the content is known to be there. A
  // first greeting isn't lost to the link: it goes back to waiting for a quiet moment.
  if (ContentInitialized() && FollowLink()) {
    if (_firstTimeOpening) DisplayWhenPossible(_airline);
  } else if (ContentInitialized() && !_popupOpened && !Doors::ComesFromTutorialEnd() &&
             !CVPopupManager::IsPopupOpen()) {
    if (_firstTimeOpening) co_await Seconds(DelayBeforeDisplay);
    // The page is chosen before OpenOverAll, so the popup opens with its content in place.
    if (_newsPages->Count() > 0) {
      DisplayWordOfTheDay();
      LaunchAutomaticScrolling(AutomaticScrollingFrequency);
    } else {
      DisplayReconnection();
    }
    OpenOverAll();
    _timeWhenOpen = Now();
    _reconnectionEvents->PopupOpened();
  }
  _loaderScreen.Close();
}

void WordOfTheDayReconnectionPopup::DisplayReconnectionAfterPlayerInactivity() {
  const CVPopupManager* popups = CVPopupManager::Instance();
  // FollowLink stands first, so a waiting link is followed even when one of the other conditions
  // would stop the summary.
  if (FollowLink() || _popupOpened || Doors::ComesFromTutorialEnd() || (popups && popups->NPopupsOpened() > 0)) return;
  DisplayReconnection();
  OpenOverAll();
}

bool WordOfTheDayReconnectionPopup::IsLinkWaiting() {
  const OriginManager* links = OriginManager::Instance();
  return links && !IsBlank(links->OriginParameter().Value());
}

// True if there was a link and it has been handed on. The manager can't be null after the first
// check, as IsLinkWaiting says false without one.
bool WordOfTheDayReconnectionPopup::FollowLink() const {
  if (!IsLinkWaiting()) return false;
  OriginManager* links = OriginManager::Instance();
  LogInformation(Format("OriginParameter is : {0}, will now perform DeepLinking actions!",
                        WithoutSecrets(links->OriginParameter().Value())));
  links->OpenReceivedCategory();
  return true;
}

void WordOfTheDayReconnectionPopup::OpenOverAll() {
  _waiting.Stop();  // it has come, asked for or not
  CVPopupManager::CloseAllPopup();
  OverlayPanelManager::CloseAllOverlays();
  _controls->SetCatchesTouches(true);  // it may have closed during a slide
  Open();
  // From here on ClosePopup takes effect, and news that arrive are put aside instead of replacing
  // the pages.
  _popupOpened = true;
}

// ---------------------------------------------------------------- The summary

void WordOfTheDayReconnectionPopup::InitializeReconnection(const Ptr<Airline>& airline) {
  _airline = airline;
  // Without an airline the summary stays as it was, but still counts as initialized, so that
  // Display doesn't wait for it until the timeout.
  if (_airline) _summary->Show(*_airline->profile);
  SetReconnectionTravelCardsWheelMultipliers();
  _reconnectionInitialized = true;
  // Before the first closing, opening is left to Display. Afterwards the summary opens from here,
  // and a Display started next finds _popupOpened set and leaves it alone.
  if (!_firstTimeOpening && !_popupOpened) DisplayReconnectionAfterPlayerInactivity();
}

void WordOfTheDayReconnectionPopup::SetReconnectionTravelCardsWheelMultipliers() {
  const GameNotificationHandler* notifications = GameNotificationHandler::Instance();
  // _wordOfTheDayInitialized wouldn't do here: OpenFromSettings sets it without any answer, and
  // the wheel would then be shown before its data had come.
  if (notifications && _hasBadgeAnswer) {
    _summary->ShowWheel(notifications->Notifications().Wheel);
  } else {
    _summary->HideWheel();
  }
}

void WordOfTheDayReconnectionPopup::DisplayReconnection() {
  _actionAfterClose = false;  // whoever reads on hasn't followed the news
  ShowPage(true);
  SetMainButton("BaseTranslation/Ok");
}

void WordOfTheDayReconnectionPopup::LeaveFor(const Action& screen) {
  // Set before closing, because Close reads it to hold back the subscription popup, and the
  // rewards routine to hold back the star. The new screen opens last, when the greeting is out of
  // the way.
  _actionAfterClose = true;
  ClosePopup("redirection");
  screen();
}

void WordOfTheDayReconnectionPopup::OpenDailyFlights() {
  LeaveFor([] { PopupOpener::OpenDailyFlights(); });
}
void WordOfTheDayReconnectionPopup::OpenRanking() { LeaveFor(&PopupOpener::OpenOverlayRanking); }
void WordOfTheDayReconnectionPopup::OpenFinancialHistory() {
  LeaveFor([] { PopupOpener::OpenAccountBook(); });
}
void WordOfTheDayReconnectionPopup::OpenTravelCardsWheel() {
  LeaveFor([] { PopupOpener::OpenTCWheel(); });
}

// ---------------------------------------------------------------- Both kinds of pages

void WordOfTheDayReconnectionPopup::ShowPage(bool isReconnection) {
  _isReconnection = isReconnection;
  HeaderInfo.HeaderTitleTranslationKey =
      isReconnection ? "Popup/ReconnectionPopup/Title" : "Popup/ReconnectionPopup/WordOfTheDay";
  HeaderInfo.ApplyHeader();
  _summary->Object()->SetActive(isReconnection);
  _newsPages->Object()->SetActive(!isReconnection);
  const int news = _newsPages->Count();
  // Arrows need a second page to lead to, and the way back from the summary needs at least one.
  // With a single piece of news there are no arrows, but there is a way back.
  _nextButtonObject->SetActive(!isReconnection && news > 1);
  _previousButtonObject->SetActive(!isReconnection && news > 1);
  _skipButtonObject->SetActive(!isReconnection);
  _pageIndicatorGrid->SetActive(!isReconnection);
  _backButtonObject->SetActive(isReconnection && news > 0);
}

// An empty key hides the button. Without an action, a click simply closes the popup.
void WordOfTheDayReconnectionPopup::SetMainButton(std::string_view labelKey, const Action& action) {
  _mainButton->Object()->SetActive(!labelKey.empty());
  if (!labelKey.empty()) Engine::SetTextOf(*_mainButton->Object(), Translation(labelKey));
  // This runs for every page shown. Without clearing, the actions of earlier pages would pile up
  // and all run on one click. Closing is added before the action, so the action finds the greeting
  // closed.
  _mainButton->Clicked().Clear();
  _mainButton->Clicked().Add([this] { ClosePopup("redirection"); });
  if (action) _mainButton->Clicked().Add(action);
}

// ---------------------------------------------------------------- The news

void WordOfTheDayReconnectionPopup::InitializeWordOfTheDayList(const std::vector<NewsPages::WordOfTheDay>& news) {
  // An empty list is an answer, too: it lets Display go on, straight to the summary.
  _hasBadgeAnswer = _wordOfTheDayInitialized = true;
  if (_popupOpened) {
    // Show would exchange the pages under the reader's eyes, so Close does it. A later list
    // replaces one that is still kept.
    _newsForLater = news;
  } else {
    _newsPages->Show(news);
  }
}

// Needs at least one page, since CurrentNews indexes the list unchecked. Display asks for the
// count first, and ShowPage offers the way back only if there are news.
void WordOfTheDayReconnectionPopup::DisplayWordOfTheDay() {
  TrackingTools::TrackEvent("MDJ_load", "pageLoad", _newsPages->CurrentPage());
  MarkAsSeen(_newsPages->CurrentNews());
  ShowPage(false);
  UpdateWordOfTheDayContent();
}

void WordOfTheDayReconnectionPopup::MarkAsSeen(const NewsPages::WordOfTheDay& item) {
  // Pages come round again in the endless row, so an id is noted once, and not at all if the news
  // came marked as read.
  const bool isKnown = item.Read || std::ranges::find(_seenWordOfTheDayList, item.Id) != _seenWordOfTheDayList.end();
  if (!isKnown) _seenWordOfTheDayList.push_back(item.Id);
}

void WordOfTheDayReconnectionPopup::UpdateWordOfTheDayContent() {
  WordOfTheDayContent& page = _newsPages->CurrentContent();
  const NewsRedirection redirection = FindNewsRedirection(
      page.GetRedirectionLink(), [this](const std::string& code) { StartValidationCouponRequest(code); });
  _actionAfterClose = redirection.isRedirection;
  // The key may be null, which a string_view can't be made from; an empty one hides the button.
  SetMainButton(redirection.buttonKey ? redirection.buttonKey : "", redirection.go);
  page.SetTriggerOnContent(redirection.go ? Action([this, redirection] {
    if (!_popupOpened) return;  // the second half of a double tap
    // Close on its own sends no closing event, unlike ClosePopup. Either way the greeting closes
    // before the redirection runs.
    redirection.isOurStorePage ? Close() : ClosePopup("redirection");
    redirection.go();
  })
                                          : Action());
}

void WordOfTheDayReconnectionPopup::TurnPage(bool forward) {
  // No touch gets through until the page has arrived, so a second turn can't be asked for during
  // the slide. DisplayWordOfTheDay doesn't wait for that: title, button and tracking change as the
  // slide begins.
  _controls->SetCatchesTouches(false);
  _newsPages->Turn(forward, [this] { _controls->SetCatchesTouches(true); });
  DisplayWordOfTheDay();
}

void WordOfTheDayReconnectionPopup::GoToNextPage() {
  CancelAutomaticScrolling(false);
  TurnPage(true);
}
void WordOfTheDayReconnectionPopup::GoToPreviousPage() {
  CancelAutomaticScrolling(false);
  TurnPage(false);
}

void WordOfTheDayReconnectionPopup::FadeOutAndIn(int wordOfTheDayIndex) {
  // The switch to the news happens while the page is invisible, so it isn't seen to jump.
  _newsPages->FadeOutAndIn(wordOfTheDayIndex, [this] { ShowPage(false); });
}

void WordOfTheDayReconnectionPopup::GoToReconnectionScreen() {
  // A scroll still running would turn the page behind the summary and, through
  // DisplayWordOfTheDay, bring the news back in front.
  CancelAutomaticScrolling(true);
  DisplayReconnection();
}

void WordOfTheDayReconnectionPopup::GoBackToWordOfTheDay() {
  DisplayWordOfTheDay();
  LaunchAutomaticScrolling(AutomaticScrollingFrequency);
}

void WordOfTheDayReconnectionPopup::LaunchAutomaticScrolling(double delay) {
  // The old routine goes first, so there are never two turning pages. A single page doesn't
  // scroll.
  _scrolling.Stop();
  if (_newsPages->Count() > 1) _scrolling = Start(ScrollAutomatically(delay));
}

Routine WordOfTheDayReconnectionPopup::ScrollAutomatically(double delay) {
  // The delay applies to the first turn alone. After a turn by hand the next ones follow at 12, 18
  // and 24 seconds. The loop has no end of its own; it runs until it is stopped.
  for (co_await Seconds(delay);; co_await Seconds(AutomaticScrollingFrequency)) TurnPage(true);
}

// Who turns a page himself gets time to read it.
void WordOfTheDayReconnectionPopup::CancelAutomaticScrolling(bool fromSkip) {
  fromSkip ? _scrolling.Stop() : LaunchAutomaticScrolling(PlayerFocusTimer);
}

// ---------------------------------------------------------------- A coupon among the news

// The greeting has closed by now.
void WordOfTheDayReconnectionPopup::StartValidationCouponRequest(const std::string& code) {
  Api::AccountCalls::ValidatePromotionalCode(code, true) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [](const OriginManager::PromotionalCode& reply) {
        DisplayPromotionalCodeRewardPopup(reply.message);
      });
}

void WordOfTheDayReconnectionPopup::DisplayPromotionalCodeRewardPopup(const std::string& message) {
  // Added before the message is shown, so the resources are refreshed when the player closes it.
  HomePopupManager::InformationPopup()->AddCloseAction([] { Single<ResourcesContainer>().ActualizeResources(); });
  HomePopupManager::Tell("MenuRoot/Overlay/SidePanel/AccountManagement/Coupon/Title", message);
}

// ---------------------------------------------------------------- Closing, and what follows

void WordOfTheDayReconnectionPopup::ClosePopup(std::string from) {
  // A second click while it is already closed neither tracks nor closes again. The time sent is
  // how long it was open: opened at 100, closed at 112.5, it is 12.5.
  if (!_popupOpened) return;
  TrackingTools::TrackEvent("MDJ_Close", {{"time", Now() - _timeWhenOpen}, {"from", from}});
  Close();
}

// Back on the news leads to the summary first; back on the summary closes.
void WordOfTheDayReconnectionPopup::BackAction() { _isReconnection ? ClosePopup("back") : GoToReconnectionScreen(); }

void WordOfTheDayReconnectionPopup::Close() {
  MicroPopup::Close();
  _scrolling.Stop();
  _reconnectionEvents->PopupClosed();
  // Whoever leaves again before he has read it hears of both absences.
  if (_airline && _airline->irlDateTime) CVPlayerPrefs::SetLastAirlineInfoCall(_airline->GetIrlDateTime());
  // Must come before _firstTimeOpening is cleared below, or the subscription popup would never be
  // offered.
  if (_firstTimeOpening && !_actionAfterClose && !Single<API_CV_Info>().IsInTuto && AirlineInfo::IsGuest().second) {
    AccountPopupManager::SubscriptionPopup()->Open();
  }
  SendSeenNews();
  _firstTimeOpening = false;
  _popupOpened = false;
  // Taken out of the optional, so the same list isn't shown again at the next closing. A kept list
  // that is empty still counts and clears the pages.
  if (const auto news = std::exchange(_newsForLater, std::nullopt)) _newsPages->Show(*news);
  CVPlayerPrefs::HandleCredentialChanges();
  Start(ShowPotentialRewardsPopup());
}

void WordOfTheDayReconnectionPopup::SendSeenNews() {
  // The list is emptied before the call, so each batch of ids is sent once, whatever becomes of
  // the request.
  const std::vector<int> seen = std::exchange(_seenWordOfTheDayList, {});
  if (!seen.empty()) Api::NewsCalls::MarkAsSeen(seen) | SubscribeSilently(Lifetime());
}

Routine WordOfTheDayReconnectionPopup::ShowPotentialRewardsPopup() {
  co_await Frames(1);
  OriginManager* links = OriginManager::Instance();
  if (links && links->PromotionalCodeValidatedResult().Value()) {
    DisplayPromotionalCodeRewardPopup(links->PromotionalCodeValidatedResult().Value()->message);
    // Otherwise the same coupon would be announced again at the next closing.
    links->ResetPromotionalCode();
  }
  if (_airline && _airline->profile->hasNewStar && !_starPopupShown && !_actionAfterClose) {
    // Five stars make one step, counted from 0: 1 to 5 stars give 0, 6 to 10 give 1, 11 gives 2.
    // The max keeps the index from going below 0.
    RewardPopupManager::ShowStarRewardPopup(std::max(0, (_airline->profile->stars - 1) / 5), "");
    _starPopupShown = true;
  }
  co_await Frames(1);
  co_await Until(&IsScreenFree);
  // Asked for afresh, since the record may have changed during the wait; it may also be null.
  const Ptr<Airline>& airline = Single<AirlineInfo>().GetAirlineResume();
  if (airline && RoutesFinderUnlockConditions::ShouldHaveFinder(*airline) && !CVPlayerPrefs::HasSeenFinderReward()) {
    RewardPopupManager::ShowFinderNewFeatureReward();
  }
  co_await Until(&IsScreenFree);
  // Comes last, once the screen is free again, so that listeners don't act while a reward is in
  // front.
  _reconnectionEvents->ReconnectionInfoAllDisplayed(_actionAfterClose);
}

// The next player is greeted anew.
void WordOfTheDayReconnectionPopup::CleanContent() {
  // Routines stop first, so that none goes on with data that is being cleared. Their handles are
  // emptied as well, because StartDisplay and DisplayWhenPossible start nothing while one is set.
  StopRoutines();
  _waiting = _displaying = _scrolling = {};
  // A Display that was stopped never reaches its own closing of the loader.
  _loaderScreen.CloseAll();
  // Not by way of Close here, which would send the seen news and start the rewards for a player
  // who has logged out.
  if (_popupOpened) MicroPopup::CloseWithoutAnimation();
  _newsPages->Clear();
  _airline = nullptr;
  _seenWordOfTheDayList.clear();
  _newsForLater.reset();
  _hasBadgeAnswer = _wordOfTheDayInitialized = _reconnectionInitialized = false;
  _popupOpened = _starPopupShown = _actionAfterClose = false;
  _firstTimeOpening = true;
}
