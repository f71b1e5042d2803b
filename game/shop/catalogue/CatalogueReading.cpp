/*
 * Reads the raw offers and categories of the server into the objects that the shop works with.
 * ToShopOffer chooses the class by the template, Read fills in what all kinds share, and the
 * function for each kind adds contents, aircraft or titles of its own. Categories must be known
 * before the offers, because Read looks them up by the sub-category's id. An offer that lacks a
 * content or aircraft it needs becomes an EmptyShopOffer, while an unreadable end date throws out
 * of ToShopOffer.
 */
#include "game/shop/catalogue/CatalogueReading.h"

#include <algorithm>
#include <cstdlib>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Clocks.h"
#include "game/shop/catalogue/ApiConstants.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/world/DUVContainer.h"

namespace {

using namespace Shop::Constants::ApiConstants;
using APIJSON::DUV_MODEL::Model;
using APIJSON::Shop::ContentRaw;
using APIJSON::Shop::OfferRaw;
using TextConverters::ShopOffer::FormatTextFromApi;
using Vudide::LocalizedString;

// AlwaysOneSpecialOffer has the same limit in SmallSizesFrom; the two have to change together, or
// a converted offer would be resized again when it is read.
constexpr std::size_t SmallContentsFrom = 5;  // on a special offer

// Of an effect about which the server says nothing. The other kinds have none.
constexpr std::pair<std::string_view, const char*> DefaultTooltips[] = {
    {EffectTypes::DollarBonus, "Tooltip/Dollars"},
    {EffectTypes::DailyDollarBonus, "Tooltip/Dollars"},
    {EffectTypes::ResearchDollarBonus, "Tooltip/ResearchDollar"},
    {EffectTypes::DailyResearchDollarBonus, "Tooltip/ResearchDollar"},
    {EffectTypes::AuditPrice, "Tooltip/Audit"},
    {EffectTypes::ResearchRate, "Tooltip/ResearchRate"},
    {EffectTypes::Aircraft, "Tooltip/Aircraft"},
    {EffectTypes::CreditTax, "Tooltip/CreditTax"},
    {EffectTypes::AddMoreGamesCac, "Tooltip/MoreGameCAS"},
    {EffectTypes::InternalAuditFreeBonus, "Tooltip/Audit"},
    {EffectTypes::FreeSimulation, "Tooltip/FreeSimulation"},
    {EffectTypes::TravelCardBonus, "Tooltip/TC"},
    {EffectTypes::ZURedodBonus, "Tooltip/CVC"},
    {EffectTypes::AddMoreGainCaS, "Tooltip/MoreGainCAS"},
    {EffectTypes::AircraftShort, "Tooltip/Aircraft/Short"},
    {EffectTypes::AircraftMedium, "Tooltip/Aircraft/Medium"},
    {EffectTypes::AircraftLong, "Tooltip/Aircraft/Long"},
};

// A text from the server comes first; the table is asked only when that is empty.
LocalizedString GetTooltipText(const ContentRaw& raw) {
  if (!raw.tooltip.empty()) return FormatTextFromApi(raw.tooltip);
  for (const auto& [effectType, key] : DefaultTooltips) {
    if (effectType == raw.effectType) return LocalizedString::FromKey(key);
  }
  return LocalizedString::FromText("Not implemented");
}

// A cost of 0 turns into the currency Free, so it is no longer an amount of T: 0 TC gives Free, 5
// TC stay 5 TC.
template <class T>
Models::Currency FreeIfZero(int amount) {
  if (amount == 0) return Models::Free();
  return T(amount);
}

// For ads the cost is ignored and the price is one ad. Real money carries no amount here. A
// currency that isn't tested for counts as dollars.
Models::Currency GetCurrency(const OfferRaw& raw) {
  if (raw.purchaseCurrency == Currencies::TC) return FreeIfZero<Models::TC>(raw.purchaseCost);
  if (raw.purchaseCurrency == Currencies::Ads) return Models::Ads(1);
  if (raw.purchaseCurrency == Currencies::Free) return Models::Free();
  if (raw.purchaseCurrency == Currencies::CVC) return FreeIfZero<Models::ZURedod>(raw.purchaseCost);
  if (raw.purchaseCurrency == Currencies::RealMoney) return Models::RealMoney();
  return FreeIfZero<Models::Dollars>(raw.purchaseCost);
}

// The promotion must be there, which GetPromo checks before the call. One based on value leaves
// the price as it was. Otherwise an offer of 100 TC with a promotional cost of 80 gives 80 TC.
// Ads, free offers and real money have no reduced amount and keep their ordinary price.
Models::Currency GetFinalPrice(const OfferRaw& raw) {
  const int cost = raw.promo->purchaseCost;
  if (raw.promo->isBasedOnValue) return GetCurrency(raw);
  if (raw.purchaseCurrency == Currencies::TC) return Models::TC(cost);
  if (raw.purchaseCurrency == Currencies::CVC) return Models::ZURedod(cost);
  if (raw.purchaseCurrency == Currencies::Dollars) return Models::Dollars(cost);
  return GetCurrency(raw);
}

std::optional<ShopOfferPromo> GetPromo(const OfferRaw& raw) {
  // A promotion with the value 0 counts as none. Below, the sign is dropped, so -30 and 30 both
  // give 30.
  if (!raw.promo || raw.promo->value == 0) return std::nullopt;
  return ShopOfferPromo{raw.promo->picture, std::abs(raw.promo->value), raw.promo->isBasedOnValue, GetFinalPrice(raw)};
}

std::vector<ShopOfferState> GetStates(const OfferRaw& raw) {
  std::vector<ShopOfferState> states;
  for (const auto& state : raw.states) states.push_back({state.picturePath, state.priority, state.type, state.value});
  return states;
}

// The last one of those with the highest priority.
std::vector<ShopOfferState> GetHighestPrioState(const OfferRaw& raw) {
  std::vector<ShopOfferState> states = GetStates(raw);
  // max_element returns the first of equal elements, and walking backwards makes that the last one
  // of the original order. With the priorities 1, 3, 3 the third state is taken.
  const auto highest = std::max_element(states.rbegin(), states.rend(),
                                        [](const auto& a, const auto& b) { return a.Priority < b.Priority; });
  // Reached without any states: rend() must not be dereferenced.
  if (highest == states.rend()) return {};
  return {*highest};
}

// An offer without an end and one whose end has passed both give none, so the card of neither
// shows a countdown. The offer itself is still read.
std::optional<DateTime> GetEndDate(const OfferRaw& raw) {
  if (!raw.endDate) return std::nullopt;
  const DateTime end = raw.endDate.GetDateTime();
  // A time of 0 is taken as a date that couldn't be read. The exception isn't caught in this
  // reading, so the caller of ToShopOffer has to deal with it.
  if (end.UnixSeconds() == 0) throw std::invalid_argument("its end is no date");
  // Measured by the server's time; an end exactly at this moment is still kept.
  if (end < Single<ServerTime>().Time()) return std::nullopt;
  return end;
}

// A skin with the id 0 is no livery and gives null, as a missing one does, so users of the livery
// have to check for it.
Ptr<AircraftLivery> GetAircraftLivery(const ContentRaw& raw) {
  if (!raw.skin || raw.skin->id == 0) return nullptr;
  const auto& skin = *raw.skin;
  const AircraftLiveryType type = skin.type == AircraftSkinTypes::Ridirido    ? AircraftLiveryType::Ridirido
                                  : skin.type == AircraftSkinTypes::Vazirudoz ? AircraftLiveryType::Vazirudoz
                                                                              : AircraftLiveryType::Constructor;
  return Make<AircraftLivery>(LocalizedString::FromText(skin.label), type, skin.picturePath.medium,
                              skin.picturePath.big);
}

// Logs an unknown id and returns null; each caller has to check before it uses the figures.
Ptr<Model> GetAircraftModel(int id) {
  const Ptr<Model> model = Single<DUVContainer>().GetModelWithId(id);
  if (!model) Logs::Shop.Error().Write(Format("Could not retrieve aircraft model from the aircraft data {0}", id));
  return model;
}

// Fills in what ordinary and aircraft contents share. The titles are left to ToOfferContent,
// because the two kinds treat their labels differently.
void ReadContent(OfferContent& content, const ContentRaw& raw) {
  content.ImagePath = raw.picturePath;
  content.DisplayOrder = raw.displayOrder;
  content.TooltipText = GetTooltipText(raw);
  content.Quantity = raw.amount;
  content.Size = raw.size;
  content.EffectType = raw.effectType;
  if (raw.beforePromo) content.TitleBeforePromo = FormatTextFromApi(raw.beforePromo->labelLong);
  content.IsBonusContent = raw.isAdditionalPromoContent;
}

// None when the world doesn't know the aircraft.
Ptr<OfferContent> ToOfferContent(const ContentRaw& raw) {
  // Labels of ordinary contents go through FormatTextFromApi; those of an aircraft are taken below
  // as plain text.
  if (!OfferContentApiExtensions::IsRelatedToAircraft(raw.effectType)) {
    const auto content = Make<OfferContent>();
    ReadContent(*content, raw);
    content->Title = FormatTextFromApi(raw.labelShort);
    content->TooltipTitle = FormatTextFromApi(raw.labelLong);
    return content;
  }
  const Ptr<Model> model = GetAircraftModel(raw.aircraftModelId);
  if (!model) return nullptr;
  const auto content = Make<AircraftOfferContent>();
  ReadContent(*content, raw);
  // The cast assigns the AircraftFigures part alone, so what ReadContent has filled in stays.
  static_cast<AircraftFigures&>(*content) = AircraftFigures(*model);
  content->Title = LocalizedString::FromText(raw.labelShort);
  content->TooltipTitle = LocalizedString::FromText(raw.labelLong);
  content->Livery = GetAircraftLivery(raw);
  // Has to follow ReadContent, which sets the ordinary picture. The skin's picture replaces it
  // only if there is one.
  if (raw.skin && !raw.skin->picturePath.medium.empty()) content->ImagePath = raw.skin->picturePath.medium;
  content->BigImagePath = raw.skin && !raw.skin->picturePath.big.empty() ? raw.skin->picturePath.big : raw.picturePath;
  return content;
}

// Contents with an unknown aircraft are left out, so the result can be shorter than the raw list,
// or empty.
std::vector<Ptr<OfferContent>> GetContents(const std::vector<ContentRaw>& raw) {
  std::vector<Ptr<OfferContent>> contents;
  for (const ContentRaw& content : raw) {
    if (const auto read = ToOfferContent(content)) contents.push_back(read);
  }
  return contents;
}

// Null has two causes: there are no contents, or the first one is an aircraft that the world
// doesn't know. Later contents aren't tried.
Ptr<OfferContent> GetFirstContent(const OfferRaw& raw) {
  return raw.content.empty() ? nullptr : ToOfferContent(raw.content.front());
}

// The big picture of a skin is used only when the offer has exactly one content, as it wouldn't
// stand for several. With two contents, or with an empty skin picture, it is the offer's own
// picture.
std::string ExtractImageFromContent(const OfferRaw& raw) {
  const bool hasSkin = raw.content.size() == 1 && raw.content.front().skin && raw.content.front().skin->id > 0;
  const std::string& big = hasSkin ? raw.content.front().skin->picturePath.big : raw.picturePath;
  return big.empty() ? raw.picturePath : big;
}

// The pointer leads into raw and is good only as long as raw lives and its contents don't change.
// Unlike GetFirstContent, this looks through all contents.
const ContentRaw* FindAircraft(const OfferRaw& raw) {
  const auto found = std::find_if(raw.content.begin(), raw.content.end(),
                                  [](const ContentRaw& content) { return content.aircraftModelId > 0; });
  return found == raw.content.end() ? nullptr : &*found;
}

// What all kinds have, then what some of them do.
template <class T>
Ptr<T> Read(const OfferRaw& raw) {
  const auto offer = Make<T>();
  offer->Id = raw.id;
  offer->LegacyId = raw.legacyId;
  offer->LegacyOfferType = raw.legacyOfferType;
  // Both parts are taken from one lookup, so the category and the sub-category of an offer belong
  // together.
  std::tie(offer->ShopCategory, offer->ShopSubCategory) =
      Single<ShopDataContainer>().GetCategoryFromSubCategoryId(raw.subCategoryId);
  offer->DisplayOrder = raw.displayOrder;
  offer->Title = FormatTextFromApi(raw.title);
  offer->Price = GetCurrency(raw);
  offer->BackgroundImagePath = raw.backgroundImage;
  offer->ImagePath = raw.picturePath;
  offer->EndDate = GetEndDate(raw);
  offer->DisplayRayLightFx = raw.withFx;
  offer->IsAvailable = raw.isAvailable;
  // These four are decided at compile time by the base classes of T. A new kind of offer gets its
  // number, promotion, states or collected mark by deriving from the matching interface.
  if constexpr (std::is_base_of_v<ILimitedOffer, T>) offer->SetRemaining(raw.remaining);
  if constexpr (std::is_base_of_v<ICanHaveShopPromo, T>) offer->Promo = GetPromo(raw);
  if constexpr (std::is_base_of_v<ICanHaveShopOfferStates, T>) offer->States = GetHighestPrioState(raw);
  if constexpr (std::is_base_of_v<IGiftOffer, T>) offer->Collected = raw.hasBeenCollected;
  return offer;
}

Ptr<IShopOffer> EmptyOffer(const char* reason) {
  Logs::Shop.Error().Write(reason);
  return Make<EmptyShopOffer>();
}

// The content is read first, so that an offer without one ends as an empty offer with the given
// message in the log. On success Content is never null, and the cards rely on that.
template <class T>
Ptr<IShopOffer> ReadWithContent(const OfferRaw& raw, const char* withoutContent) {
  const Ptr<OfferContent> content = GetFirstContent(raw);
  if (!content) return EmptyOffer(withoutContent);
  const Ptr<T> offer = Read<T>(raw);
  offer->Content = content;
  // A swap takes its title from the content and keeps the picture that Read has set. The other
  // kinds may show the skin's picture instead.
  if constexpr (std::is_same_v<T, SwapShopOffer>) {
    offer->Title = FormatTextFromApi(content->Title.ToString());
  } else {
    offer->ImagePath = ExtractImageFromContent(raw);
  }
  if constexpr (std::is_same_v<T, SingleContentShopOffer>) offer->Title = content->TooltipTitle;
  // BindCard needs the template later to tell the big workshop card from the small one.
  if constexpr (std::is_same_v<T, WorkshopShopOffer>) offer->Template = raw.template_;
  return offer;
}

// Fills in what an aircraft offer and an aircraft gift share, after Read, and hands back the same
// offer. Only the AircraftFigures part is assigned as a whole.
template <class T>
Ptr<IShopOffer> WithAircraft(const Ptr<T>& offer, const ContentRaw& aircraft, const Model& model) {
  static_cast<AircraftFigures&>(*offer) = AircraftFigures(model);
  offer->AircraftWheelPath = aircraft.aircraftWheelsPath;
  offer->AircraftLivery = GetAircraftLivery(aircraft);
  return offer;
}

Ptr<IShopOffer> ReadAircraftGift(const OfferRaw& raw) {
  const Ptr<IShopOffer> offer =
      ReadWithContent<AircraftGiftShopOffer>(raw, "No content for this shop offer. Return an empty offer.");
  const auto gift = Cast<AircraftGiftShopOffer>(offer);
  // The cast fails when ReadWithContent has returned an empty offer, which is then passed on as it
  // is.
  if (!gift) return offer;
  // The first content needn't be the aircraft, so it is searched for separately.
  const ContentRaw* aircraft = FindAircraft(raw);
  if (!aircraft) return Make<EmptyShopOffer>();
  const Ptr<Model> model = GetAircraftModel(aircraft->aircraftModelId);
  if (!model) return Make<EmptyShopOffer>();
  return WithAircraft(gift, *aircraft, *model);
}

// The aircraft and its model are checked before anything is read, so a failure costs no
// half-filled offer. An unknown model has been logged by GetAircraftModel by then.
Ptr<IShopOffer> ReadAircraft(const OfferRaw& raw) {
  const ContentRaw* aircraft = FindAircraft(raw);
  if (!aircraft) return Make<EmptyShopOffer>();
  const Ptr<Model> model = GetAircraftModel(aircraft->aircraftModelId);
  if (!model) return Make<EmptyShopOffer>();
  const auto offer = Read<AircraftShopOffer>(raw);
  // Replaces the formatted title from Read with the plain text.
  offer->Title = LocalizedString::FromText(raw.title);
  if (aircraft->skin && !aircraft->skin->picturePath.big.empty()) offer->ImagePath = aircraft->skin->picturePath.big;
  return WithAircraft(offer, *aircraft, *model);
}

Ptr<IShopOffer> ReadSpecial(const OfferRaw& raw) {
  const auto offer = Read<SpecialShopOffer>(raw);
  offer->Description = FormatTextFromApi(raw.description);
  // Read has kept only the state with the highest priority; a special offer has them all.
  offer->States = GetStates(raw);
  // A copy, because raw is const and the sizes are changed before the contents are read.
  std::vector<ContentRaw> contents = raw.content;
  SpecialOfferContents::ProcessOfferRawContents(contents);
  offer->Contents = GetContents(contents);
  return offer;
}

Ptr<IShopOffer> ReadPack(const OfferRaw& raw) {
  const auto offer = Read<PackShopOffer>(raw);
  offer->Contents = GetContents(raw.content);
  return offer;
}

}  // namespace

bool OfferContentApiExtensions::IsRelatedToAircraft(std::string_view effectType) {
  return effectType == EffectTypes::Aircraft || effectType == EffectTypes::AircraftLong ||
         effectType == EffectTypes::AircraftMedium || effectType == EffectTypes::AircraftShort;
}

// The daily bonuses aren't among them. AlwaysOneSpecialOffer counts by this to find the packs that
// are worth most to it.
bool OfferContentApiExtensions::IsRelatedToCurrency(std::string_view effectType) {
  return effectType == EffectTypes::TravelCardBonus || effectType == EffectTypes::ZURedodBonus ||
         effectType == EffectTypes::DollarBonus || effectType == EffectTypes::ResearchDollarBonus;
}

// With four contents each becomes 2x2, whatever the server said. With six, 3x1 becomes 1x1 and
// other sizes stay. Running it twice changes nothing more.
void SpecialOfferContents::ProcessOfferRawContents(std::vector<ContentRaw>& contents) {
  for (ContentRaw& content : contents) {
    if (contents.size() < SmallContentsFrom) {
      content.size = ContentSizes::TwoByTwo;
    } else if (content.size == ContentSizes::ThreeByOne) {
      content.size = ContentSizes::OneByOne;
    }
  }
}

// The template decides, and an unknown one is read as a pack. The test for an aircraft gift comes
// before that for an ordinary gift, since both can have the template gift. A gift with an aircraft
// that is neither available nor collected is read as an ordinary gift.
Ptr<IShopOffer> ShopOfferApiExtensions::ToShopOffer(const OfferRaw& raw) {
  const std::string& kind = raw.template_;
  const bool isAircraftGift = kind == OfferTemplates::Gift && (raw.isAvailable || raw.hasBeenCollected) &&
                              !raw.content.empty() && raw.content.front().aircraftModelId > 0;
  if (isAircraftGift || kind == OfferTemplates::AircraftGift) return ReadAircraftGift(raw);
  if (kind == OfferTemplates::Big) return ReadSpecial(raw);
  if (kind == OfferTemplates::Swap)
    return ReadWithContent<SwapShopOffer>(raw, "No content for a swap offer. Return an empty offer.");
  if (kind == OfferTemplates::IAPSmall)
    return ReadWithContent<SingleContentShopOffer>(
        raw, "No content for a single content shop offer. Return an empty offer.");
  if (kind == OfferTemplates::WorkshopSmall || kind == OfferTemplates::WorkshopBig)
    return ReadWithContent<WorkshopShopOffer>(raw, "No content for a workshop offer. Return an empty offer.");
  if (kind == OfferTemplates::Gift)
    return ReadWithContent<GiftShopOffer>(raw, "No content for this shop offer. Return an empty offer.");
  if (kind == OfferTemplates::Aircraft) return ReadAircraft(raw);
  return ReadPack(raw);
}

// The values are given by position, so their order here must match that of the fields in
// ShopSubCategory.
Ptr<ShopSubCategory> ShopSubCategory::From(const APIJSON::Shop::SubCategoryRaw& raw) {
  return Make<ShopSubCategory>(
      ShopSubCategory{raw.displayOrder, raw.id, LocalizedString::FromText(raw.name), raw.isVisible});
}

// Id and AnalyticId are equal here; they can differ in the category made for a special offer. The
// sub-categories keep the server's order.
Ptr<ShopCategory> ShopCategory::From(const APIJSON::Shop::CategoryRaw& raw) {
  const auto category = Make<ShopCategory>();
  category->Id = category->AnalyticId = raw.id;
  category->Title = LocalizedString::FromText(raw.name);
  category->DisplayOrder = raw.displayOrder;
  category->IsVisible = raw.isVisibleInFooter;
  for (const auto& subCategory : raw.subCategories)
    category->SubCategories.push_back(ShopSubCategory::From(subCategory));
  return category;
}
