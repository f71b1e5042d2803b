#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/foundation/reactive/Age.h"
#include "game/notifications/BadgeNotificationsDataModel.h"

// Keeps the server's summary of what waits for the player fresh, and tells the badges and the screens. It comes with
// "notifications/handlers", in the main scene.
class GameNotificationHandler : public Component {
 public:
  using Model = LoadingNotifications::BadgeNotificationsDataModel;
  using VoteTypeList = Model::BadgeNotificationsVoteTypes;

  static constexpr int SpamNotificationRequestDelayInMin = 7;

  struct RequestOptions {
    bool shouldDisplayLoading = false;
    bool forceCall = false;
  };

  struct BadgeNotificationCalls {
    static Observable<APIJSON::LOADING::BadgeNotification> LoadingNotification(bool shouldDisplayLoading);
  };

  static GameNotificationHandler* Instance() { return SceneSingle<GameNotificationHandler>::Registered(); }  // or null

  const Model& Notifications() const { return _notifications; }
  int WelcomeGiftId() const { return _welcomeGiftId; }
  const ReadOnlyCollection<std::uint64_t>& FinishedAuctionList() const { return _finishedAuctionList; }  // bid on
  const ReadOnlyCollection<std::uint64_t>& FinishedSaleList() const { return _finishedSaleList; }
  const ReadOnlyProperty<bool>& HasNewAircraftSoldOnAuctionMarket() const { return _hasNewAircraftSold; }
  const ReadOnlyProperty<bool>& HasNewAircraftPurchasedOnAuctionMarket() const { return _hasNewAircraftPurchased; }
  const ReadOnlyProperty<bool>& IsGazetteAvailable() const { return _isGazetteAvailable; }
  const ReadOnlyProperty<bool>& IsNewAllianceDirector() const { return _isNewAllianceDirector; }
  // None before the first answer; told anew with each.
  const ReadOnlyProperty<std::optional<VoteTypeList>>& VoteTypes() const { return _voteTypes; }

  Observable<Unit> Initialize();  // for the start
  void RefreshBadgeNotification();
  // Without a dialog. Says so when it is over, also when no answer has come.
  Observable<Unit> RefreshQuietly(RequestOptions options);
  // Doesn't apply the answer. For ten seconds after a request it is the last one again, as it came.
  Observable<Model> Request(RequestOptions options);
  void OnAutoBadgeNotificationSuccess(const Model& model);
  void OnBadgeNotificationSuccess(const Model& model);  // with the words of the day

  // What the player has seen or used since. The server isn't told.
  void AllMessagesRead() { _notifications.MessagesUnreadCount = 0; }
  void AllGazetteRead() { _notifications.Gazette.HasNewEvent = false; }
  void ConsumeFreeCardHolder() { _notifications.HasOneCardHolderFree = false; }
  void OnMyAuctionsRead();
  void OnMyAuctionSalesRead();
  // These refresh the badges as well.
  void DisableFreeViz();
  void OnShopGiftCollected(std::int64_t offerId);
  void SetCockpitAllowedToPlay(bool allowToPlay);
  void UpdateCockpitLeftGame(int nbLeftGame);
  void Reset();  // forgets all: the player has logged out

  void SetVoteTypes(const std::vector<APIJSON::VOTES::VoteTypeRaw>& voteTypes);

  FIELDS(GameNotificationHandler, Component)

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void Poll();

  Model _notifications;
  int _welcomeGiftId = 0;
  std::optional<Model> _cachedData;
  std::optional<Age> _lastCallTime;
  Collection<std::uint64_t> _finishedAuctionList;
  Collection<std::uint64_t> _finishedSaleList;
  Property<bool> _hasNewAircraftSold;
  Property<bool> _hasNewAircraftPurchased;
  Property<bool> _isGazetteAvailable;
  Property<bool> _isNewAllianceDirector;
  Property<std::optional<VoteTypeList>> _voteTypes;
};
