/*
 * Asks the server for one summary of what is new for the player and turns it into lists, flags and
 * badges that the interface can watch. Request fetches an answer or takes the one kept from
 * shortly before, and the refreshing methods hand it to OnAutoBadgeNotificationSuccess, which
 * applies it. Two copies exist side by side: _cachedData is the answer as it came, while
 * _notifications is also changed by what the player does. Logging out empties both through Reset.
 */
#include "game/notifications/GameNotificationHandler.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/ServerCall.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/reactive/Collections.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/notifications/Doors.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/LoadingContainer.h"

using APIJSON::LOADING::BadgeNotification;

COMPONENT(GameNotificationHandler)

namespace {

// Counted from the start of a request, not from its answer: a reply that took 4 seconds is reused
// for about 6 more.
constexpr TimeSpan DirtyTimer(0, 0, 10);

}  // namespace

Observable<BadgeNotification> GameNotificationHandler::BadgeNotificationCalls::LoadingNotification(
    bool shouldDisplayLoading) {
  static constexpr Api::ServerCall<BadgeNotification(std::string deviceId, bool shouldDisplayLoading)> call{
      "LOADING_Notification", "GET /loading/notification?deviceId={0}&mobileOS=android", "", {.loaderWhen = 1}};
  return call(API_CV_Info::DeviceId(), shouldDisplayLoading);
}

void GameNotificationHandler::OnCreated() {
  SceneSingle<GameNotificationHandler>::Register(this, Wins::Latest);
  // 7 * 60 makes 420 seconds between polls, far more than DirtyTimer, so a poll goes to the server
  // unless another request was made just before it.
  Interval(Seconds(SpamNotificationRequestDelayInMin * 60)) | Subscribe(Lifetime(), [this] { Poll(); });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { Reset(); });
  Doors::VoteTypesReceived.Open(Lifetime(), [this](const auto& voteTypes) { SetVoteTypes(voteTypes); });
}

void GameNotificationHandler::OnEnabled() {
  if (Single<SceneLoader>().LoadingParameters.Has("from")) RefreshBadgeNotification();
}

// ---------------------------------------------------------------- Asking

Observable<GameNotificationHandler::Model> GameNotificationHandler::Request(RequestOptions options) {
  // While a request is under way, a second caller gets the previous answer. Before the first
  // answer there is nothing to give, so the second caller sends a request of its own.
  const bool isFresh = _lastCallTime && _lastCallTime->IsWithin(DirtyTimer);
  if (!options.forceCall && _cachedData && isFresh) return Just(*_cachedData);

  _lastCallTime.emplace();
  // A failed or cancelled call must not count as recent, so its time is taken back and the next
  // request goes out at once. The component may be gone by then, hence the test.
  const auto askAgainNextTime = [self = Ref(this)] {
    if (self) self->_lastCallTime.reset();
  };
  return BadgeNotificationCalls::LoadingNotification(options.shouldDisplayLoading) |
         Map([self = Ref(this)](const BadgeNotification& reply) { return self->_cachedData.emplace(reply); }) |
         Engine::DoOnError(askAgainNextTime) | Engine::DoOnCancel(askAgainNextTime);
}

void GameNotificationHandler::Poll() {
  if (!Single<LoadingContainer>().Loading1()) return;  // nobody is logged in
  RefreshQuietly({}) | Subscribe(Lifetime());
}

// An answer is applied and swallowed, an error is logged and swallowed, so both ways end in an
// empty stream. Concat then adds the one Unit that tells the caller it is over.
Observable<Unit> GameNotificationHandler::RefreshQuietly(RequestOptions options) {
  const auto refresh = Request(options) | FlatMap([self = Ref(this)](const Model& model) {
                         self->OnAutoBadgeNotificationSuccess(model);
                         return Empty<Unit>();
                       }) |
                       Catch([](const std::exception_ptr& error) {
                         LogSilentError(error);
                         return Empty<Unit>();
                       });
  return Concat(refresh, Just(Unit()));
}

Observable<Unit> GameNotificationHandler::Initialize() {
  // Stays disabled until an answer is applied, which enables it again. An error passes on to the
  // caller and leaves it disabled.
  SetEnabled(false);
  return Request({.shouldDisplayLoading = true}) | Map([self = Ref(this)](const Model& model) {
           self->OnBadgeNotificationSuccess(model);
           return Unit();
         });
}

void GameNotificationHandler::RefreshBadgeNotification() {
  Request({.shouldDisplayLoading = true}) |
      SubscribeWithDefaultError(Lifetime(), [this](const Model& model) { OnBadgeNotificationSuccess(model); });
}

// ---------------------------------------------------------------- Applying

void GameNotificationHandler::OnAutoBadgeNotificationSuccess(const Model& model) {
  _notifications = model;
  Doors::OpenLiveryAppIfAsked();
  SetEnabled(true);
  // Without an available gift the earlier id stays; Reset puts it back to 0.
  if (model.Gift.IsAvailable) _welcomeGiftId = model.Gift.Id;

  const auto& auctions = model.AuctionNotifications;
  // The names cross here: Auction fills the sales, Bidding the auctions the player bid on. An
  // absent list leaves the collection as it was, an empty one empties it.
  if (auctions.Auction) Replace(_finishedSaleList, *auctions.Auction);
  if (auctions.Bidding) Replace(_finishedAuctionList, *auctions.Bidding);
  BadgeList::RefreshBadges();
  _hasNewAircraftSold.SetValue(auctions.HasNewAircraftSold);
  _hasNewAircraftPurchased.SetValue(auctions.HasNewAircraftPurchased);
  _isNewAllianceDirector.SetValue(model.IsNewAllianceLeader);

  if (const auto& news = model.Sponsorship; news && news->NewSponseesCount > 0) {
    RewardPopupManager::ShowSponsorshipNewsRewardPopup(news->NewSponseesCount, news->TotalNewGains);
  }
  _isGazetteAvailable.SetValue(model.Gazette.IsAvailable);
  _voteTypes.ForceSet(model.VoteTypes);
  if (const auto& payload = Single<LoadingContainer>().Loading1()) payload->auctionRules = model.AuctionRules.ToReply();
}

// A poll doesn't come this way, so it brings no words of the day.
void GameNotificationHandler::OnBadgeNotificationSuccess(const Model& model) {
  OnAutoBadgeNotificationSuccess(model);
  Doors::WordsOfTheDayReceived(model.WordsOfTheDay);
}

void GameNotificationHandler::SetVoteTypes(const std::vector<APIJSON::VOTES::VoteTypeRaw>& voteTypes) {
  _voteTypes.ForceSet(VoteTypeList::From(voteTypes));
}

// ---------------------------------------------------------------- What the player has seen

void GameNotificationHandler::OnMyAuctionsRead() {
  _notifications.AuctionNotifications.Bidding.emplace();
  _finishedAuctionList.Clear();
}

void GameNotificationHandler::OnMyAuctionSalesRead() {
  _notifications.AuctionNotifications.Auction.emplace();
  _finishedSaleList.Clear();
}

void GameNotificationHandler::OnShopGiftCollected(std::int64_t offerId) {
  std::erase_if(_notifications.WorkshopGifts, [=](const auto& gift) { return gift.id == offerId; });
  BadgeList::RefreshBadges();
}

void GameNotificationHandler::DisableFreeViz() {
  _notifications.VizIsFree = false;
  BadgeList::RefreshBadges();
}

void GameNotificationHandler::SetCockpitAllowedToPlay(bool allowToPlay) {
  _notifications.SlotCockpit.IsAllowToPlay = allowToPlay;
  BadgeList::RefreshBadges();
}

void GameNotificationHandler::UpdateCockpitLeftGame(int nbLeftGame) {
  _notifications.SlotCockpit.NumberRemainingGames = nbLeftGame;
  BadgeList::RefreshBadges();
}

void GameNotificationHandler::Reset() {
  _notifications = Model();
  // Without these two resets, a login within ten seconds could be given the previous player's
  // answer.
  _cachedData.reset();
  _lastCallTime.reset();
  _welcomeGiftId = 0;
  _finishedAuctionList.Clear();
  _finishedSaleList.Clear();
  for (auto* flag : {&_hasNewAircraftSold, &_hasNewAircraftPurchased, &_isGazetteAvailable, &_isNewAllianceDirector}) {
    flag->SetValue(false);
  }
  _voteTypes.SetValue(std::nullopt);
  BadgeList::RefreshBadges();
}
