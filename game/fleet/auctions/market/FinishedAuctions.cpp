// Auctions that have ended since the player last looked stand out in his two lists.
#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Colors.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/services/TrackingTools.h"
#include "game/ui/lists/CachedListControler.h"
#include "game/world/UserInfoContainer.h"

namespace {

using AuctionViews::Profile;
using AuctionIds = ReadOnlyCollection<std::uint64_t>;

// The common base is what items look for above them, so the same item code works in either list.
class HighlightCachedListControler : public CachedListControler<std::uint64_t> {
 protected:
  static GameNotificationHandler& Handler() { return *Ref(GameNotificationHandler::Instance()); }
  void OnReadCache() override { BadgeList::RefreshBadges(); }
};

class HighlightMyAuctionsControler : public HighlightCachedListControler {
  AuctionIds _list() const override { return Handler().FinishedAuctionList(); }
  void OnReadCache() override {
    // The handler is told first, and the badges are refreshed after it, so that they already
    // reflect the list as read.
    Handler().OnMyAuctionsRead();
    HighlightCachedListControler::OnReadCache();
  }
};
COMPONENT(HighlightMyAuctionsControler)

class HighlightMySalesControler : public HighlightCachedListControler {
  AuctionIds _list() const override { return Handler().FinishedSaleList(); }
  void OnReadCache() override {
    Handler().OnMyAuctionSalesRead();
    HighlightCachedListControler::OnReadCache();
  }
};
COMPONENT(HighlightMySalesControler)

// On an item, below one of these.
class FinishedAuctionItemView : public Component {
  virtual void Show(const Profile& auction, bool isNews) = 0;

  void OnCreated() override {
    // Taken from the controller's cache and not from the handler, whose lists are marked as read
    // while the items are still on show.
    const AuctionIds ids = Object()->RequireUpward<HighlightCachedListControler>().cachedList();
    // CombineLatest stays silent until both sides have spoken. StartWith supplies the current
    // count at once; without it an item would show nothing until the list of ids changed. The
    // count itself is ignored and serves just as a signal to look the id up again.
    CombineLatest(GetModelObservableNotNull<Profile>(this), ids.ObserveCountChanged() | StartWith(ids.Count())) |
        LastOfFrame() | Subscribe(Lifetime(), [this, ids](const Ptr<Profile>& auction, std::size_t) {
          Show(*auction, ids.Contains(auction->id));
        });
  }
};

class HighlightNotificationItemView : public FinishedAuctionItemView {
 public:
  FIELDS(HighlightNotificationItemView, Component, _highlight)

 private:
  // Decides between gold and red; each list has its own idea of success.
  virtual bool IsSuccess(const Profile& auction) const = 0;
  void Show(const Profile& auction, bool isNews) override {
    // Set both ways, because an item may be given another auction's model and must then lose the
    // old highlight.
    _highlight->Object()->SetActive(isNews);
    _highlight->SetColor(IsSuccess(auction) ? CVColors::GoldColor : CVColors::NegativeRedColor);
  }

  Ref<Engine::Graphic> _highlight;
};

class MyAuctionsHighlightNotificationItemView : public HighlightNotificationItemView {
  // Among his biddings, success is having won; an auction that went to someone else is red.
  bool IsSuccess(const Profile& auction) const override { return auction.IsAirlineWinner(); }
};
COMPONENT(MyAuctionsHighlightNotificationItemView)

class MySalesHighlightNotificationItemView : public HighlightNotificationItemView {
  // Among his sales, success is that somebody bought; one that ended without a buyer is red.
  bool IsSuccess(const Profile& auction) const override { return auction.isPurchased; }
};
COMPONENT(MySalesHighlightNotificationItemView)

class NotifyFirebaseOnAquisition : public FinishedAuctionItemView {
  static constexpr const char* EventName = "WinAuctionAircraft";

  // Both are needed: isPurchased alone is also true when another airline bought the aircraft.
  static bool IsWonAuction(const Profile& auction) { return auction.isPurchased && auction.IsAirlineWinner(); }

  void Show(const Profile& auction, bool isNews) override {
    if (!isNews || !IsWonAuction(auction)) return;
    Logs::Firebase.Write(Format("{0} for id : {1}", EventName, auction.id));
    const APIJSON::Auction::AircraftProfile& aircraft = auction.aircraft;
    // The stars are those of the player's airline, which is the buyer here. Its profile must be
    // loaded by then, as it is read directly.
    TrackingTools::TrackEvent(EventName,
                              {{"model", aircraft.ModelName()},
                               {"livery", aircraft.skin.name},
                               {"classic", aircraft.isClassic},
                               {"price", auction.currentPrice},
                               {"wear", aircraft.wear},
                               {"mark", aircraft.mark},
                               {"maxStarsBuyer", Single<UserInfoContainer>().Airline().Value()->profile->maxStars}});
  }
};
COMPONENT(NotifyFirebaseOnAquisition)

}  // namespace
