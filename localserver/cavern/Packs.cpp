// Packs of cards: four for sale, and the gift that comes when enough of them were opened.
#include <algorithm>
#include <array>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/CardHolders.h"
#include "game/world/records/StartUp.h"
#include "localserver/Recipes.h"
#include "localserver/agenda/Agenda.h"
#include "localserver/network/Hubs.h"
#include "localserver/shop/Bonuses.h"
#include "localserver/shop/Purchases.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace CARDS = APIJSON::OLD_SHOP::CARDHOLDER;
using CARDS::CardRarity;

const Category PackBookings{"cards", "gift", "Card packs"};

constexpr int Rarities = 4;
// One opening brings at most 500 points, so a gift takes at least two openings from 0.
constexpr int PointsForGift = 1000;

struct Pack {
  int type = 0;  // its look
  const char* title = "";
  int price = 0;                         // travel cards
  std::array<int, Rarities> least = {};  // of each rarity
  int cards = 0;                         // in all
  int points = 0;                        // towards the gift
  bool isFreeDaily = false;
  Time restsFor = 0;  // after it was opened
  int promotion = 0;  // per cent off, until that hour of each day
  int promotionUntil = 0;
};
// The place in this list is the pack's id less 1, and wallets keep their times by the same place.
// New packs belong at the end: one put in between would take over the times of its neighbour.
// Rarities that least doesn't mention are 0.
constexpr std::array Packs{
    Pack{.type = 5, .title = "Standby pack", .price = 8, .least = {2}, .cards = 3, .points = 60, .isFreeDaily = true},
    Pack{.type = 6, .title = "Boarding pack", .price = 20, .least = {0, 2}, .cards = 4, .points = 130},
    Pack{.type = 7,
         .title = "Lounge pack",
         .price = 45,
         .least = {0, 1, 2},
         .cards = 5,
         .points = 260,
         .promotion = 20,
         .promotionUntil = 20},
    Pack{.type = 8,
         .title = "Captain's pack",
         .price = 90,
         .least = {0, 0, 2, 1},
         .cards = 5,
         .points = 500,
         .restsFor = 8 * Hour},
};
// It brings no points, so a gift can't lead to the next one. Three of its cards are certain and
// the fourth is left to luck.
constexpr Pack Gift{.type = 0, .title = "Gift pack", .least = {0, 1, 1, 1}, .cards = 4};

struct Card {
  int id = 0;
  CardRarity rarity = CardRarity::Common;
  ShopContent content;
};

const std::vector<Card>& Cards() {
  // Read once and not changed afterwards, so the pointers that Draw hands out stay valid.
  static const std::vector<Card> cards = [] {
    std::vector<Card> read;
    for (const Cells& row : ReadTable("cards.csv"))
      read.push_back({Whole(row[0]), static_cast<CardRarity>(Whole(row[1])), ReadContent(row[2])});
    return read;
  }();
  return cards;
}

// About an airline. Its times are real.
struct CardWallet : Row {
  int points = 0;
  // Starts at 0 for each pack. On a real clock that is long ago, so a pack that was never opened
  // isn't resting.
  std::vector<std::int64_t> openedAt = std::vector<std::int64_t>(Packs.size());
  std::vector<std::int64_t> freeAt = std::vector<std::int64_t>(Packs.size());  // when the last free one was taken
  std::vector<int> nextCards;                                                  // that a state has fixed

  FIELDS(CardWallet, Row, points, openedAt, freeAt, nextCards)
};

// What one pack offers at one moment. Listing, opening and the badge all judge a pack through it,
// so they agree on price and times.
struct Offer {
  const Pack& pack;
  Time freeAfter = 0;
  Time availableAfter = 0;
  Time promotionEnds = 0;
  Time now = 0;

  // A free pack comes back at midnight and not after 24 hours: one taken at 23:00 is free again an
  // hour later. The rest, however, counts from the very moment of opening. A promotion runs from
  // midnight to its hour, so an hour of 20 ends it at 20:00 each day.
  Offer(const CardWallet& wallet, std::size_t index, Time now)
      : pack(Packs[index]),
        freeAfter(Midnight(wallet.freeAt[index]) + Day),
        availableAfter(wallet.openedAt[index] + pack.restsFor),
        promotionEnds(Midnight(now) + pack.promotionUntil * Hour),
        now(now) {}
  bool IsFree() const { return pack.isFreeDaily && freeAfter <= now; }
  // A free pack can be opened even while it rests. Without a rest, availableAfter is the last
  // opening itself, so the pack is available again at once.
  bool IsAvailable() const { return IsFree() || availableAfter <= now; }
  bool IsCheaper() const { return pack.promotion > 0 && now < promotionEnds; }
  // Whole cards, rounded down: 45 at 20 per cent off is 45 * 80 / 100 = 36.
  int Price() const { return IsCheaper() ? pack.price * (100 - pack.promotion) / 100 : pack.price; }
};

std::string PackPicture(int type) { return Format("/images/cards/packs/{0}.png", type); }

// ---------------------------------------------------------------- The offer

CARDS::CardHolder Describe(const Offer& offer, int id) {
  const Pack& pack = offer.pack;
  CARDS::CardHolder holder{.id = id,
                           .typeId = pack.type,
                           .title = pack.title,
                           .image = PackPicture(pack.type),
                           .canBeFree = pack.isFreeDaily,
                           .isFree = offer.IsFree(),
                           .waitingTimeForFree = static_cast<int>(Day),
                           .amount = offer.Price(),
                           .isAvailable = offer.IsAvailable(),
                           .waitingTime = static_cast<int>(pack.restsFor),
                           .pointsGift20 = pack.points};
  holder.freeAfterDate = Date(offer.freeAfter);
  holder.availableAfterDate = Date(offer.availableAfter);
  if (offer.IsCheaper()) {
    holder.rawAmount = pack.price;
    holder.promoStartDate = Date(Midnight(offer.now));
    holder.promoEndDate = Date(offer.promotionEnds);
  }
  // Lists the best rarity first and leaves out those that aren't certain. The Captain's pack gives
  // one of rarity 3, then two of rarity 2.
  for (int rarity = Rarities - 1; rarity >= 0; --rarity) {
    const int count = pack.least[static_cast<std::size_t>(rarity)];
    if (count > 0) holder.minCardNbByRarity.push_back({rarity, count});
  }
  return holder;
}

CARDS::CardHolderBonus Describe(const Card& card) {
  // Only one of the two paths is filled, depending on whether the card holds an aircraft. Open
  // copies both, so the empty one stays empty there too.
  CARDS::CardHolderBonus bonus{
      .id = card.id, .rarity = card.rarity, .slug = Format("card-{0}", card.id), .label = card.content.Label()};
  (card.content.IsAircraft() ? bonus.aircraftPath : bonus.imagePath) = card.content.Picture();
  return bonus;
}

std::vector<CARDS::ImageByRarity> CardPictures() {
  std::vector<CARDS::ImageByRarity> images;
  for (int rarity = 0; rarity < Rarities; ++rarity) {
    images.push_back(
        {rarity, Format("/images/cards/fronts/{0}.png", rarity), Format("/images/cards/backs/{0}.png", rarity)});
  }
  return images;
}

CARDS::CardHolderList ListPacks(Visit& visit) {
  const CardWallet wallet = visit.state.About<CardWallet>(visit.Airline());
  CARDS::CardHolderList reply;
  for (std::size_t i = 0; i < Packs.size(); ++i)
    reply.cardHolderList.push_back(Describe(Offer(wallet, i, visit.state.Now()), static_cast<int>(i) + 1));
  // The whole set of cards hangs on the last pack of the reply, so this has to follow the loop
  // that fills the list.
  for (const Card& card : Cards()) reply.cardHolderList.back().bonusList.push_back(Describe(card));
  reply.currentBonuses = ActiveCardBonuses(visit.state, visit.Airline());
  reply.currentWorkshopBonuses = ActiveBonuses(visit.state, visit.Airline());
  reply.currentPointsGift = wallet.points;
  reply.imagesByRarity = CardPictures();
  return reply;
}
ANSWER("GET /shop/cardHolder", ListPacks)

// ---------------------------------------------------------------- Opening one

const Card& DrawCard(Random& dice, CardRarity rarity, bool hasHub) {
  // Candidates of a rarity have equal chances. Without a hub aircraft are left out, so cards.csv
  // needs at least one card of each rarity that isn't an aircraft, or there would be nothing to
  // pick from.
  std::vector<const Card*> candidates;
  for (const Card& card : Cards()) {
    if (card.rarity == rarity && (hasHub || !card.content.IsAircraft())) candidates.push_back(&card);
  }
  return *candidates[static_cast<std::size_t>(dice.Range(0, static_cast<int>(candidates.size())))];
}

// What a pack holds at least, and for the rest mostly common cards. The best one comes last.
std::vector<const Card*> Draw(Random& dice, const Pack& pack, bool hasHub, std::vector<int>& fixed) {
  std::vector<const Card*> drawn;
  // Fixed cards go first and are used up from the front, so a long list carries on into the next
  // pack. If there are any, they are the whole content, in the given order: two fixed cards make a
  // pack of two, even where four are usual. An unknown id is refused.
  for (; !fixed.empty() && std::ssize(drawn) < pack.cards; fixed.erase(fixed.begin())) {
    const auto card = std::ranges::find(Cards(), fixed.front(), &Card::id);
    if (card == Cards().end()) throw Refusal(Format("There is no card {0}", fixed.front()));
    drawn.push_back(&*card);
  }
  if (!drawn.empty()) return drawn;
  for (int rarity = 0; rarity < Rarities; ++rarity) {
    for (int i = pack.least[static_cast<std::size_t>(rarity)]; i > 0; --i)
      drawn.push_back(&DrawCard(dice, static_cast<CardRarity>(rarity), hasHub));
  }
  while (std::ssize(drawn) < pack.cards) {
    // 60 in 100 are common, 27 bronze, 10 silver and 3 gold. Only the cards beyond the certain
    // ones depend on this: one in a Standby pack, two in a Captain's pack.
    const int luck = dice.Range(0, 100);
    const auto rarity = luck < 60   ? CardRarity::Common
                        : luck < 87 ? CardRarity::Bronze
                        : luck < 97 ? CardRarity::Silver
                                    : CardRarity::Gold;
    drawn.push_back(&DrawCard(dice, rarity, hasHub));
  }
  // Cards of the same rarity keep the order in which they were drawn.
  std::ranges::stable_sort(drawn, {}, &Card::rarity);
  return drawn;
}

std::vector<CARDS::BonusesActivated> Open(Visit& visit, const Pack& pack, Random& dice, std::vector<int>& fixed) {
  // Asked once before anything is given, so the same answer holds for the whole pack.
  const bool hasHub = !NormalHubs(visit.state, visit.Airline()).empty();
  std::vector<CARDS::BonusesActivated> won;
  for (const Card* card : Draw(dice, pack, hasHub, fixed)) {
    const CARDS::CardHolderBonus shown = Describe(*card);
    CARDS::BonusesActivated bonus{.rarity = card->rarity,
                                  .effectType = card->content.effect,
                                  .label = shown.label,
                                  .aircraftPath = shown.aircraftPath,
                                  .imagePath = shown.imagePath,
                                  .slug = shown.slug};
    // A result here means that the card gave an aircraft; only then are there a fleet entry and a
    // livery to show.
    if (const auto aircraft = GiveContent(visit, card->content, {.label = pack.title, .isCard = true})) {
      bonus.fleet = *aircraft;
      bonus.skin = {aircraft->skinId, LiveryPictures(aircraft->skinId)};
    }
    won.push_back(bonus);
  }
  return won;
}

CARDS::CardHolderBuy OpenPack(Visit& visit) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  const auto index = static_cast<std::size_t>(visit.Number("cardHolderId", {1, static_cast<int>(Packs.size())}) - 1);
  // A copy: times, points and used-up fixed cards change in it alone until Put stores them at the
  // end.
  CardWallet wallet = state.About<CardWallet>(airline);
  const Offer offer(wallet, index, state.Now());
  // Refused before anything is paid or drawn.
  if (!offer.IsAvailable()) throw Refusal("This pack isn't available yet");
  // Taking the free one sets freeAt and costs nothing. A paid opening leaves freeAt alone, so it
  // doesn't use up the free pack of the day.
  if (offer.IsFree()) {
    wallet.freeAt[index] = state.Now();
  } else {
    Pay(state, airline, PackBookings, offer.Price(),
        {.label = offer.pack.title, .currency = CurrencyType::TravelCards});
  }
  wallet.openedAt[index] = state.Now();
  wallet.points += offer.pack.points;

  // The pack and its gift share these dice, so the gift goes on from where the pack stopped and
  // doesn't repeat its throws.
  Random dice = state.Dice();
  CARDS::CardHolderBuy reply;
  reply.bonusesActivated = Open(visit, offer.pack, dice, wallet.nextCards);
  // The surplus is kept: 900 points and a Lounge pack's 260 make 1,160, which gives a gift and
  // leaves 160. One opening gives one gift at most, even if enough points for another remain.
  if (wallet.points >= PointsForGift) {
    wallet.points -= PointsForGift;
    reply.gift20BonusesActivated = Open(visit, Gift, dice, wallet.nextCards);
  }
  reply.imagesByRarity = CardPictures();
  // Has to follow both calls of Open, since the gift may use up fixed cards as well.
  state.Put(wallet);
  NoteDone(state, airline, "cardHolder_play");
  return reply;
}
ANSWER("POST /shop/cardHolder/buy", OpenPack)

// ---------------------------------------------------------------- Elsewhere

void TellOfFreePack(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  const CardWallet wallet = visit.state.About<CardWallet>(visit.Airline());
  // One free pack is enough to set the flag. Packs without a daily free one never count, whatever
  // their times.
  for (std::size_t i = 0; i < Packs.size(); ++i)
    reply.cardHolder.hasOneFree |= Offer(wallet, i, visit.state.Now()).IsFree();
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfFreePack)

void SwitchPacksOn(Visit&, APIJSON::LOADING::Loading1& reply) { reply.cardHolderStatus.enabled = true; }
HOOK(Replying<APIJSON::LOADING::Loading1>, SwitchPacksOn)

void SetGiftPoints(State& state, const Airline& airline, const int& points) {
  // With 1,000 or more the gift comes at the next opening, not at once, because only OpenPack
  // looks at the threshold.
  state.Change(state.About<CardWallet>(airline), [points](CardWallet& wallet) { wallet.points = points; });
}
RECIPE("cardGiftPoints", Stage::Present, SetGiftPoints)

void FixNextCards(State& state, const Airline& airline, const std::vector<int>& cards) {
  // Replaces what was fixed before. The ids aren't checked here; a wrong one is refused only when
  // Draw reaches it.
  state.Change(state.About<CardWallet>(airline), [&cards](CardWallet& wallet) { wallet.nextCards = cards; });
}
RECIPE("nextCards", Stage::Present, FixNextCards)

}  // namespace
}  // namespace Local
