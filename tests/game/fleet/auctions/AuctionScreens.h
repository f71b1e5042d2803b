/*
 * Fixture for the auction tests. Its constructor puts the popups, one aircraft model, the player's
 * airline and the auction rules in place, then has the scripted server answer from `list` and
 * `shown`. Those answers are made at the time of the request, so a test fills the two members
 * first and opens a view afterwards; a later change is seen only with the next request. Further
 * helpers bring an auction into a wanted state or read one item of the open list by its id.
 */
#pragma once

#include "engine/ui/Proofreading.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/services/Records.h"
#include "game/world/UserInfoContainer.h"
#include "tests/game/fleet/cabin/AircraftPopups.h"

// An open market, whose server tells `list` for each of the three views and `shown` for any one auction.
struct AuctionScreens : AircraftPopups {
  using Auction = APIJSON::Auction::AuctionProfile;
  using Response = APIJSON::Auction::AuctionResponse;
  using View = AuctionsView::View;
  using Call = Engine::ScriptedWebClient::Sent;
  static constexpr std::int64_t M = 1'000'000;

  AuctionScreens() {
    // Held back, so that no reply with notifications arrives in the middle of a test.
    game.Server().Hold("/loading/notification");
    game.Show("notifications/handlers").Show("ui/home/backkey");
    Put("ui/rewards/popups", 65);
    Put("fleet/auctions/popups", 69);

    // The id 23 ties this model to the auctions that Running makes, and its name is part of the
    // object name that Item looks for.
    APIJSON::DUV_MODEL::ModelsListResult models;
    models.modelList = {Make<APIJSON::DUV_MODEL::Model>(
        APIJSON::DUV_MODEL::Model{.id = 23, .n = "A320", .r = 6100, .p = 30, .td = 2100})};
    Single<DUVContainer>().UpdateModels(models);
    const auto airline = Make<APIJSON::AIRLINE::Airline>();
    airline->profile = Single<LoadingContainer>().Loading1()->profile;
    Single<UserInfoContainer>().UpdateAirline(airline);
    // Replaces the rules as a whole: a field that is not named here falls back to its default,
    // whatever was loaded.
    Rules() = {.minAuctionHourDuration = 12,
               .maxAuctionHourDuration = 72,
               .countMaxAuction = 3,
               .maxSpentInBidSince = 400 * M,
               .maxBidByDay = 5,
               .isAuctionEnabled = true,
               .isAuctionUnlocked = true,
               .refreshMinTime = 10,
               .airlinePool = {2, 6, 10}};

    // This fragment fits the paths of the three lists, so they share one answer.
    game.Server().AnswerWith("_list", [this](const Call&) { return Engine::ScriptedWebClient::Reply(Told(list)); });
    game.Server().AnswerWith("/aircraft/auction/",
                             [this](const Call&) { return Engine::ScriptedWebClient::Reply(Told(shown)); });
  }

  // A reference to the loaded rules themselves, so that a test can change them in place.
  static APIJSON::LOADING::AuctionRules& Rules() { return Single<LoadingContainer>().Loading1()->auctionRules; }
  // at(0) throws if there is no AuctionsData, so a view has to be open first.
  static AuctionsData& Data() { return *Engine::FindAll<AuctionsData>().at(0); }

  // The time left stops at 0 but the date may lie in the past: -60 gives 0 and an end one minute
  // ago by the server's clock.
  static void EndIn(APIJSON::Auction::SimplifiedAuctionProfile& auction, int seconds) {
    auction.timeLeft = std::max(seconds, 0);
    auction.endDate.date = (Single<ServerTime>().Time() + TimeSpan(0, 0, seconds)).ToString("yyyy-MM-dd HH:mm:ss");
  }
  // The player leads by default; another id, such as 902, stands for a rival.
  static void LetLead(APIJSON::Auction::SimplifiedAuctionProfile& auction, int airline = AirlineId) {
    auction.winner.Make() = {static_cast<std::uint64_t>(airline), "Zephyrine Air", 7, "avatar3"};
  }
  // At 12 million, or 30 at once, for two more hours.
  static Auction Running(std::uint64_t id = 1) {
    Auction auction;
    auction.id = id;
    auction.currentPrice = auction.minBidAllowed = 12 * M;
    auction.binPrice = 30 * M;
    auction.maxBidAllowed = -1;
    auction.sellerPool = {2, 6, 10};
    auction.seller = {901, "Ambervane Airways", 8, "avatar2"};
    auction.aircraft.aircraftListId = 23;
    auction.aircraft.purchasedAt.date = "2023-02-01 10:00:00";
    auction.aircraft.seats = {150, 10, 0};
    auction.aircraft.wear = 12.5f;
    auction.aircraft.mark = 2.5f;
    auction.aircraft.rawPrice = 27 * M;
    auction.aircraft.skin = {23, "Airbus", 0, {"/images/23.png"}};
    EndIn(auction, 7200);
    return auction;
  }
  // The total is 99 however many are added, which lets a test tell the server's count from the
  // number of items. Use the returned reference before the next call, since growing the list may
  // move its elements.
  APIJSON::Auction::SimplifiedAuctionProfile& List(std::uint64_t id) {
    list.total.count = 99;
    return list.auctions.emplace_back(Running(id));
  }

  void Visit(View view = View::AuctionsMarket) { Open(PopupOpener::HashOpenAuctionsPopup, {{"view", view}}); }
  // Opens `shown`, as the only one of the list.
  void VisitShown(View view = View::AuctionsMarket) {
    // Drops what List has added and copies from `shown`, so changes to `shown` have to come before
    // this call.
    list.auctions = {shown.auction};
    list.airlineAuctions = shown.airlineAuctions;
    Visit(view);
    game.Tap("Open").WaitFor("Seller").WaitForRest().Frames(3);
  }

  // An item of the list, or a part of it, whether it is seen or not.
  static Object* Item(std::uint64_t id) { return Data().Object()->FindBelow(Format("A320 ({0})", id)); }
  static Object& Part(std::uint64_t id, std::string_view name) { return *Ref(Ref(Item(id))->FindBelow(name)); }
  static std::string TextOf(std::uint64_t id, std::string_view name) {
    return Part(id, name).Require<Engine::Label>().Text();
  }
  // Takes whole names only, and needs a target that was found without a reported problem.
  static bool CanTap(std::string_view what) {
    const Engine::Target target = Engine::FindTarget(what, {.wholeOnly = true});
    return target.object && target.problem.empty();
  }

  APIJSON::Auction::AuctionListResponse list;
  // Filled by a lambda called on the spot, so that `shown` holds a running auction before the
  // constructor's body begins.
  Response shown = [] {
    Response response;
    response.auction = Running();
    return response;
  }();
};
