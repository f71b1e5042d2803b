/*
 * Turns auctions and aircraft into the texts, colours and stickers that the market's views share.
 * The functions keep no state: a view passes in its own labels and objects, and they are changed
 * in place. What depends on the time asks ServerTime, so all views agree on when an auction is
 * over.
 */
#include "game/fleet/auctions/market/AuctionViews.h"

#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/StarsHelper.h"

// The end date itself already counts as ended.
bool AuctionViews::HasEnded(const Profile& auction) { return auction.EndDate() <= Single<ServerTime>().Time(); }

DateTime AuctionViews::EndOfCountdown(const Profile& auction) {
  // Adds the seconds left to the server's present time: 90 seconds left at 12:00:00 give 12:01:30.
  return Single<ServerTime>().Time() + TimeSpan(0, 0, auction.GetTimeLeftFromServerTime());
}

std::string AuctionViews::ShortDollars(double amount) {
  return CVTools::AddCurrencyAndFormat(amount, ":dollars:", {.minifyMds = true, .minifyMls = true});
}

std::string AuctionViews::MarkText(float mark) { return Format("{0}/5", mark); }

std::string AuctionViews::CategoryText(const APIJSON::Auction::AircraftProfile& aircraft) {
  const std::optional<int> category = aircraft.Category();
  // An aircraft without a category gives an empty text rather than a zero.
  return category ? WriteNumber(*category) : "";
}

// The sentence under the key has to contain the placeholders that are to be filled. The star's
// picture follows the upper bound of the pool, as its colour does elsewhere.
std::string AuctionViews::PoolText(std::string_view key, const APIJSON::LOADING::AuctionPool& pool) {
  return Wording::Sentence(key, {{"#MIN", WriteNumber(StarsHelper::GetStar(pool.minStars).second)},
                                 {"#MAX", WriteNumber(StarsHelper::GetStar(pool.maxStars).second)},
                                 {"#STAR", std::string(StarsHelper::GetEmojiName(pool.maxStars))}});
}

void AuctionViews::ShowAveragePriceTitle(Engine::Label& label, const APIJSON::LOADING::AuctionPool& pool) {
  label.SetText(PoolText("Popup/Auction/AverageMarketPrice", pool));
  label.SetColor(AuctionPoolHelper::GetPoolColor(pool.maxStars));
}

// Both branches set the colour as well as the text, because the label may still carry those of
// another auction.
void AuctionViews::ShowWinner(Engine::Label& label, const Profile& auction, const std::string& nobody) {
  if (auction.IsAirlineWinner()) {
    label.SetText(Translation("BaseTranslation/Me"));
    label.SetColor(CVColors::BaseImportantColor);
  } else {
    label.SetText(auction.winner->name.empty() ? nobody : auction.winner->name);
    label.SetColor(CVColors::BaseColor);
  }
}

void AuctionViews::ShowStickers(const APIJSON::Auction::AircraftProfile& aircraft, Object& ridirido, Object& vazirudoz,
                                Object& classic) {
  const LiveryTypeExtension::Type type = aircraft.skin.SkinType();
  ridirido.SetActive(type == LiveryTypeExtension::Type::Ridirido);
  vazirudoz.SetActive(type == LiveryTypeExtension::Type::Vazirudoz);
  // A constructor livery gets a sticker only on a classic aircraft, so at most one of the three is
  // shown and sometimes none.
  classic.SetActive(type == LiveryTypeExtension::Type::Constructor && aircraft.isClassic);
}

void AuctionViews::ShowPoolColor(const Component& hammer, const Profile& auction) {
  // The colour comes from the seller's pool, not from that of the player.
  hammer.Object()->Require<Engine::Graphic>().SetColor(AuctionPoolHelper::GetPoolColor(auction.sellerPool.maxStars));
}
