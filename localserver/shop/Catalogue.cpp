/*
 * Reads the shop's categories and offers from their tables, decides what an airline may buy, and
 * describes it to the client. ReadContent parses each content of an offer into an effect with its
 * amount, days or livery, and labels and pictures are derived from that. IsForSale and LeftToBuy
 * hold the rules on availability, which the list of offers, the featured tiles and the notice of
 * gifts share. The tables are read once and are the same for everybody; what differs between
 * airlines comes from the state, including the ShopPurchase rows that are counted here.
 */
#include "localserver/shop/Catalogue.h"

#include <algorithm>
#include <map>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/OldShop.h"
#include "localserver/Answers.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/shop/TestGroups.h"
#include "localserver/world/Tables.h"
#include "localserver/world/World.h"

namespace Local {

namespace SHOP = APIJSON::Shop;

FIELDS_DEFINED(ShopPurchase, Row, offer, at)

// ---------------------------------------------------------------- The tables

namespace {

constexpr int Million = 1'000'000;
constexpr int Thousand = 1'000;

const std::vector<SHOP::CategoryRaw>& ShopCategories() {
  static const std::vector<SHOP::CategoryRaw> categories = [] {
    std::vector<SHOP::CategoryRaw> read;
    for (const Cells& row : ReadTable("shopcategories.csv")) {
      const int id = Whole(row[0]);
      // Each row is a subcategory and repeats its category. The category's own cells are taken
      // from the first of its rows, and its rows have to stand together, or it would appear twice.
      if (read.empty() || read.back().id != id) read.push_back({id, row[1], Whole(row[2]), row[3] == "1", {}});
      read.back().subCategories.push_back({Whole(row[5]), row[6], Whole(row[7]), row[8] == "1"});
    }
    return read;
  }();
  return categories;
}

int HueOf(int subCategory) {
  static const std::map<int, int> hues = [] {
    std::map<int, int> read;
    for (const Cells& row : ReadTable("shopcategories.csv")) read[Whole(row[5])] = Whole(row[4]);
    return read;
  }();
  // Throws for a subcategory that the table lacks, so each offer that is shown has to name one
  // from shopcategories.csv.
  return hues.at(subCategory);
}

// Takes what stands before the separator off the text, and the separator with it. Without one it takes all.
std::string TakePart(std::string& text, std::string_view separator) {
  const std::size_t end = text.find(separator);
  std::string first = text.substr(0, end);
  text = end == std::string::npos ? "" : text.substr(end + separator.size());
  return first;
}

}  // namespace

// "dollarBonus:8000000<4000000:2x2": the amount, that without the promotion, the size on the card. "x7" is a number of
// days, "+" something that only the promotion gives. An aircraft is a model and a scheme: "aircraft:E190/3".
ShopContent ReadContent(std::string text) {
  ShopContent content;
  content.effect = TakePart(text, ":");
  // In the example above this leaves "8000000<4000000" as the amount and "2x2" in the text, which
  // becomes the size. The amount then splits into 8000000 now and 4000000 before.
  std::string amount = TakePart(text, ":");
  if (!text.empty()) content.size = text;
  if (content.effect == "aircraft") {
    const AircraftModel& model = TheWorld().Model(TakePart(amount, "/"));
    content.livery = LiveryId(model.id, Whole(amount));
    content.amount = 1;
    // The effect no longer equals "aircraft" from here on, so later code has to ask IsAircraft()
    // instead of comparing.
    content.effect = Format("aircraft - {0}", KeyOfHaul(HaulOf(model)));
    return content;
  }
  // The plus has to go before the numbers are read: "50+" is an amount of 50 that is marked as
  // extra.
  content.isExtra = amount.ends_with('+');
  if (content.isExtra) amount.pop_back();
  std::string given = TakePart(amount, "<");
  if (!amount.empty()) content.before = Whole(amount);
  // "5000000x7" gives an amount of 5000000 here and leaves "7" for the days. Without an "x"
  // nothing is left and the days keep their default.
  content.amount = Whole(TakePart(given, "x"));
  if (!given.empty()) content.days = Whole(given);
  return content;
}

namespace {

ShopOffer ReadOffer(const Cells& row) {
  // An empty cell counts as 0, which the rules below take as no promotion, no limit or no end. A
  // leading plus is cut off, while a minus stays and marks a cut in price.
  const auto number = [](const std::string& cell) {
    return cell.empty() ? 0 : Whole(cell.front() == '+' ? cell.substr(1) : cell);
  };
  ShopOffer offer{.id = Whole(row[0]),
                  .subCategory = Whole(row[1]),
                  .kind = row[2],
                  .way = row[3],
                  .title = row[4],
                  .description = row[5],
                  .currency = row[6],
                  .price = Whole(row[7]),
                  .promotion = number(row[8]),
                  .limit = number(row[9]),
                  .untilHour = number(row[10]),
                  .state = row[11],
                  .hasRays = row[12] == "1",
                  .picture = row[13]};
  // The separator includes the blank, so contents have to be parted by exactly "; ".
  for (const std::string& content : Engine::Split(row[14], "; ")) offer.contents.push_back(ReadContent(content));
  return offer;
}

std::string Sticker(const char* shape, int hue) { return Format("/images/shop/stickers/{0}-{1}.png", shape, hue); }

}  // namespace

const std::vector<ShopOffer>& ShopOffers() {
  static const std::vector<ShopOffer> offers = [] {
    std::vector<ShopOffer> read;
    for (const Cells& row : ReadTable("shopoffers.csv")) read.push_back(ReadOffer(row));
    return read;
  }();
  return offers;
}

// Knows the top categories alone; the id of a subcategory does not count.
bool IsKnownToShop(int category) { return std::ranges::count(ShopCategories(), category, &SHOP::CategoryRaw::id) > 0; }

// ---------------------------------------------------------------- What things are called

namespace {

// In the labels {0} is the amount divided by the unit, and {1} the number of days.
struct EffectWords {
  std::string_view effect;
  int unit;
  const char* label;
  const char* shortLabel;
  const char* picture;
};
// Where an effect has several units, the larger has to come first, because the first that divides
// the amount is taken. So 3,000,000 research dollars are "3 million", and 2,500,000 are "2500
// thousand".
constexpr EffectWords Words[] = {
    {"cvCoinBonus", 1, "{0} coins", "{0} :cvc:", "piles/coins"},
    {"travelCardBonus", 1, "{0} travel cards", "{0} :tc:", "piles/cards"},
    {"dollarBonus", Million, "{0} million dollars", "{0}M :dollars:", "piles/dollars"},
    {"researchDollarBonus", Million, "{0} million research dollars", "{0}M :rdollars:", "piles/research"},
    {"researchDollarBonus", Thousand, "{0} thousand research dollars", "{0}k :rdollars:", "piles/research"},
    {"internalAuditFreeBonus", 1, "{0} free audits", "{0} audits", "bonuses/fact_check-200"},
    {"freeSimulation", 1, "{0} free simulations", "{0} simulations", "bonuses/insights-280"},
    {"auditPrice", 1, "Audits cost {0}% less for {1} days", "Audits: -{0}%", "bonuses/sell-150"},
    {"dailyDollarBonus", Million, "{0} million dollars a day for {1} days",
     "{1} x {0}M :dollars:", "bonuses/savings-150"},
    {"toolBox", 1, "A toolbox for {1} days", "Toolbox", "bonuses/home_repair_service-20"},
};

// The daily gift.
constexpr EffectWords OneAudit{"internalAuditFreeBonus", 1, "{0} free audit", "{0} audit", "bonuses/fact_check-200"};

// Of the largest unit in which the amount is a whole number.
const EffectWords& WordsOf(std::string_view effect, int amount) {
  if (effect == OneAudit.effect && amount == 1) return OneAudit;
  for (const EffectWords& words : Words) {
    if (words.effect == effect && amount % words.unit == 0) return words;
  }
  // Also reached by a known effect whose amount fits no unit, such as 1,500,000 for "dollarBonus",
  // which has to be whole millions.
  throw std::invalid_argument(Format("The shop has no words for {0} of {1}", amount, effect));
}

// The amount is passed separately so that the one before the promotion can be worded with the same
// content.
std::string LabelOf(const ShopContent& content, int amount) {
  if (content.IsAircraft()) return TheWorld().Model(ModelOfLivery(content.livery)).n;
  const EffectWords& words = WordsOf(content.effect, amount);
  return Format(words.label, amount / words.unit, content.days);
}

// From a handful to a fortune.
int SizeOfPile(const ShopContent& content) {
  constexpr std::pair<std::string_view, int> handfuls[] = {
      {"cvCoinBonus", 50}, {"travelCardBonus", 20}, {"dollarBonus", 3 * Million}, {"researchDollarBonus", 200'000}};
  // The result is used without a check, so each effect in Words with a picture under "piles/"
  // needs its entry in handfuls.
  const int handful =
      std::ranges::find(handfuls, std::string_view(content.effect), [](const auto& one) { return one.first; })->second;
  int size = 1;
  // Each size reaches three times as far as the one before. For coins, up to 50 is size 1, up to
  // 150 size 2, up to 450 size 3, and more is size 4.
  for (int amount = handful; amount < content.amount && size < 4; amount *= 3) ++size;
  return size;
}

}  // namespace

std::string ShopContent::Label() const { return LabelOf(*this, amount); }

std::string ShopContent::ShortLabel() const {
  if (IsAircraft()) return Label();
  const EffectWords& words = WordsOf(effect, amount);
  return Format(words.shortLabel, amount / words.unit, days);
}

std::string ShopContent::Picture() const {
  if (IsAircraft()) return LiveryPath(livery);
  const std::string name = WordsOf(effect, amount).picture;
  // Piles get their size from 1 to 4 at the end of the name; the other names are complete but for
  // the extension.
  return "/images/shop/" + (name.starts_with("piles/") ? Format("{0}-{1}", name, SizeOfPile(*this)) : name) + ".png";
}

std::string PictureOf(const ShopOffer& offer) {
  // An offer without a picture of its own needs at least one content, whose picture it borrows.
  return offer.picture.empty() ? offer.contents.front().Picture() : "/images/shop/" + offer.picture + ".png";
}

// ---------------------------------------------------------------- Who may buy what

Time EndOf(const State& state, const ShopOffer& offer) { return state.Today() + offer.untilHour * Hour; }

bool IsForSale(const State& state, const Airline& airline, const ShopOffer& offer) {
  constexpr Time newAirline = 7 * Day;
  // The end is counted from the start of today, so an offer with untilHour 18 closes 18 hours into
  // the day and is back on the next.
  if (offer.untilHour > 0 && EndOf(state, offer) <= state.Now()) return false;
  if (offer.kind == "big" && IsInTestGroup(state, airline, "special_offer_auto_fill")) return false;
  if (offer.way == "workshop_specialnewairline" && airline.foundedAt + newAirline < state.Now()) return false;
  // One aircraft of a model with snb 0 holds back the whole offer from an airline without cargo,
  // even if its other contents would suit.
  return std::ranges::none_of(offer.contents, [&](const ShopContent& content) {
    return content.IsAircraft() && TheWorld().Model(ModelOfLivery(content.livery)).snb == 0 && !airline.hasCargo;
  });
}

// No value means no limit, and 0 means used up. Callers compare with 0 directly, which an empty
// optional never equals, so unlimited offers count as available.
std::optional<int> LeftToBuy(const State& state, const Airline& airline, const ShopOffer& offer) {
  if (offer.limit == 0) return std::nullopt;
  int bought = 0;
  for (const ShopPurchase& purchase : state.AllOf<ShopPurchase>(airline)) {
    // Purchases from before today are skipped, so the limit starts afresh each day.
    if (purchase.offer == offer.id && purchase.at >= state.Today()) ++bought;
  }
  return std::max(offer.limit - bought, 0);
}

// ---------------------------------------------------------------- The catalogue

namespace {

// Sold out. A gift that was taken stays to be seen.
bool IsGone(const State& state, const Airline& airline, const ShopOffer& offer) {
  // A used up gift passes this test, and Describe then marks it as collected.
  return !IsForSale(state, airline, offer) || (!offer.IsGift() && LeftToBuy(state, airline, offer) == 0);
}

SHOP::ContentRaw Describe(const ShopContent& content, int order) {
  SHOP::ContentRaw raw{.amount = content.amount,
                       .labelShort = content.ShortLabel(),
                       .labelLong = content.Label(),
                       .displayOrder = order,
                       .effectType = content.effect,
                       .picturePath = content.Picture(),
                       .size = content.size,
                       .isAdditionalPromoContent = content.isExtra};
  if (content.before > 0) raw.beforePromo = SHOP::BeforePromo{LabelOf(content, content.before), content.before};
  if (content.IsAircraft()) {
    const int model = raw.aircraftModelId = ModelOfLivery(content.livery);
    raw.aircraftWheelsPath = WheelsPath(model);
    raw.skin = SHOP::SkinRaw{content.livery,
                             LiveryName(content.livery),
                             SchemeOfLivery(content.livery) == 0 ? 0 : 1,
                             {LiveryPath(content.livery, PictureSize::Medium), LiveryPath(content.livery)}};
  }
  return raw;
}

std::vector<SHOP::StateRaw> StatesOf(const ShopOffer& offer) {
  // A negative number brings its own sign: 50 becomes "+50%" and -30 becomes "-30%".
  const std::string percent = Format(offer.promotion > 0 ? "+{0}%" : "{0}%", offer.promotion);
  if (offer.state == "flash") return {{1, offer.state, Sticker("disc", 335), "Flash"}};
  if (offer.state == "discountPrice") return {{2, offer.state, Sticker("disc", 110), percent}};
  if (offer.state == "discountContent") return {{2, offer.state, Sticker("ribbon", 110), percent}};
  return {};
}

SHOP::OfferRaw Describe(const State& state, const Airline& airline, const ShopOffer& offer, int order) {
  const std::optional<int> left = LeftToBuy(state, airline, offer);
  // An offer without a limit is sent with 0 remaining, the same as one that is used up, so
  // isAvailable is what tells them apart. Gifts also have 0 remaining and are told apart by
  // hasBeenCollected.
  SHOP::OfferRaw raw{.id = offer.id,
                     .legacyId = offer.id + 1000,
                     .displayOrder = order,
                     .legacyOfferType = offer.way,
                     .subCategoryId = offer.subCategory,
                     .withFx = offer.hasRays,
                     .remaining = offer.IsGift() ? 0 : left.value_or(0),
                     .template_ = offer.kind,
                     .purchaseCost = offer.price,
                     .purchaseCurrency = offer.currency,
                     .hasBeenCollected = offer.IsGift() && left == 0,
                     .isAvailable = left != 0,
                     .backgroundImage = Format("/images/shop/backgrounds/{0}.png", HueOf(offer.subCategory)),
                     .picturePath = PictureOf(offer),
                     .title = offer.Name(),
                     .description = offer.description,
                     .states = StatesOf(offer)};
  if (offer.untilHour > 0) raw.endDate = Date(EndOf(state, offer));
  // The sign tells the kind of promotion: above 0 it adds to the contents and gets the ribbon,
  // below 0 it lowers the price and gets the disc.
  if (offer.promotion != 0) {
    const bool addsValue = offer.promotion > 0;
    raw.promo =
        SHOP::PromoRaw{Sticker(addsValue ? "ribbon" : "disc", 110), offer.promotion, addsValue, offer.FinalPrice()};
  }
  for (const ShopContent& content : offer.contents)
    raw.content.push_back(Describe(content, static_cast<int>(raw.content.size()) + 1));
  return raw;
}

SHOP::CategoriesRaw ListCategories(Visit&) {
  SHOP::CategoriesRaw reply;
  reply.categories = ShopCategories();
  return reply;
}
ANSWER("GET /shop2023/categories", ListCategories)

SHOP::OffersRaw ListOffers(Visit& visit) {
  SHOP::OffersRaw reply;
  for (const ShopOffer& offer : ShopOffers()) {
    if (IsGone(visit.state, visit.Airline(), offer)) continue;
    // Numbered by what is already in the reply, so offers that are left out make no gaps in the
    // order.
    reply.offers.push_back(Describe(visit.state, visit.Airline(), offer, static_cast<int>(reply.offers.size()) + 1));
  }
  return reply;
}
ANSWER("GET /shop2023/offers", ListOffers)

// ---------------------------------------------------------------- At home

// What soon ends, and can still be bought.
APIJSON::OLD_SHOP::FeaturedOfferMessage ListFeaturedOffers(Visit& visit) {
  constexpr std::size_t Tiles = 3;
  APIJSON::OLD_SHOP::FeaturedOfferMessage reply;
  for (const ShopOffer& offer : ShopOffers()) {
    // Offers without a closing hour are skipped. The rest come in table order, not by which ends
    // first, until the tiles are full.
    if (offer.untilHour == 0 || offer.IsGift() || IsGone(visit.state, visit.Airline(), offer)) continue;
    const std::string& effect = offer.contents.front().effect;
    const bool isSingle = offer.contents.size() == 1;
    // Several contents always make a pack, even if the first is coins or travel cards.
    reply.offers.push_back({.offerId = offer.id,
                            .offerType = isSingle && effect == "cvCoinBonus"       ? "inapp.shop.zuredod"
                                         : isSingle && effect == "travelCardBonus" ? "inapp.shop.tc"
                                                                                   : "inapp.shop.pack",
                            .picturePath = PictureOf(offer),
                            .endDate = Date(EndOf(visit.state, offer)),
                            .multiOffer = {offer.limit, LeftToBuy(visit.state, visit.Airline(), offer).value_or(0)}});
    if (reply.offers.size() == Tiles) break;
  }
  return reply;
}
ANSWER("GET /shop/featured-offers", ListFeaturedOffers)

void TellOfGifts(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  for (const ShopOffer& offer : ShopOffers()) {
    if (!offer.IsGift() || !IsForSale(visit.state, visit.Airline(), offer)) continue;
    // A gift is announced until today's limit is reached. One without a limit has no count to use
    // up and is announced as long as it is for sale.
    if (LeftToBuy(visit.state, visit.Airline(), offer) == 0) continue;
    reply.workshopGifts.push_back(
        {.id = offer.id, .effectType = offer.contents.front().effect, .isAvailable = true, .label = offer.Name()});
  }
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfGifts)

}  // namespace
}  // namespace Local
