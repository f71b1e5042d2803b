/*
 * Turns amounts of money into texts for the player. ToStandardView picks a view by the currency's
 * kind; each view of a single kind passes its own Kind to WriteAmount, which checks the currency
 * against it and leaves the writing to CVTools, with or without an emoji. The sum view joins
 * dollars and coins from those same views. Two helpers for shop offers write the remaining
 * quantity and renew the emojis in texts from the api.
 */
#include "game/foundation/text/Currency.h"

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/NotAvailable.h"
#include "game/foundation/text/Numbers.h"

using Models::Currency;
using Vudide::LocalizedString;

namespace Converters::CurrencyConverter {
namespace {

// What a view expects: the kind to check, the name to report on a mismatch and the emoji for the
// amount.
struct Kind {
  Models::CurrencyKind kind;
  std::string_view name;
  std::string_view emoji;
};

// The views take the base class and so accept a currency of whatever kind; that is why the kind is
// checked here, at run time, before the value is used.
std::string WriteAmount(const Currency& currency, const Kind& kind, AmountViewOptions options) {
  if (currency.Kind() != kind.kind) return ViewRelatedExtensions::NAViewNullRef(kind.name);
  const auto value = static_cast<double>(currency.Value());
  if (!options.displayCurrency) {
    return CVTools::FormatNumberWithSeparator(value,
                                              {.minifyMds = options.minifyBillion, .minifyMls = options.minifyMillion});
  }
  return CVTools::AddCurrencyAndFormat(value, kind.emoji,
                                       {.minifyMds = options.minifyBillion, .minifyMls = options.minifyMillion});
}

}  // namespace

// Alliance dollars, ads, free, real money and a currency without a kind give false.
bool NeedPurchaseConfirmation(const Currency& currency) {
  return currency.Is<Models::TC>() || currency.Is<Models::ZURedod>() || currency.Is<Models::Dollars>();
}

LocalizedString GetCurrencySmallString(const Currency& currency) {
  switch (currency.Kind()) {
    case Models::CurrencyKind::Dollars: return LocalizedString::FromKey("BaseTranslation/Dollars");
    case Models::CurrencyKind::TC: return LocalizedString::FromKey("BaseTranslation/TC/Small");
    case Models::CurrencyKind::ZURedod: return LocalizedString::FromKey("BaseTranslation/CVC/Small");
    default: return {};
  }
}

LocalizedString ToStandardView(const Currency& currency, PriceViewOptions options) {
  // Comes before the kind is looked at, so a zero of whatever kind, even none, reads as free when
  // this is asked for.
  if (options.showFreeIfZero && currency.Value() == 0) return LocalizedString::FromKey("BaseTranslation/Free");
  const auto written = [&](auto view) {
    // A function pointer carries no default arguments, so the options have to be passed. They go
    // by position and must follow the order of AmountViewOptions, which lacks showFreeIfZero.
    return LocalizedString::FromText(
        view(currency, {options.minifyBillion, options.minifyMillion, options.displayCurrency}));
  };
  switch (currency.Kind()) {
    case Models::CurrencyKind::Dollars: return written(ToStandardDollarsView);
    case Models::CurrencyKind::AlliancesDollars: return written(ToStandardAlliancesDollarsView);
    case Models::CurrencyKind::TC: return written(ToStandardTCView);
    case Models::CurrencyKind::ZURedod: return written(ToStandardCVCView);
    case Models::CurrencyKind::Free: return LocalizedString::FromKey("BaseTranslation/Free");
    case Models::CurrencyKind::Ads: return LocalizedString::FromKey("BaseTranslation/WatchAd");
    // Real money and a currency without a kind end here as a bare number, not as the "N/A" of
    // WriteAmount.
    default: return LocalizedString::FromText(WriteNumber(currency.Value()));
  }
}

std::string ToStandardDollarsView(const Currency& dollars, AmountViewOptions options) {
  static constexpr Kind kind{Models::CurrencyKind::Dollars, "Models.Dollars", EmojiConstants::Dollars};
  return WriteAmount(dollars, kind, options);
}

std::string ToStandardAlliancesDollarsView(const Currency& alliancesDollars, AmountViewOptions options) {
  static constexpr Kind kind{Models::CurrencyKind::AlliancesDollars, "Models.AlliancesDollars",
                             EmojiConstants::AllianceDollars};
  return WriteAmount(alliancesDollars, kind, options);
}

std::string ToStandardTCView(const Currency& tc, AmountViewOptions options) {
  static constexpr Kind kind{Models::CurrencyKind::TC, "Models.TC", EmojiConstants::TravelCards};
  return WriteAmount(tc, kind, options);
}

std::string ToStandardCVCView(const Currency& cvcoins, AmountViewOptions options) {
  static constexpr Kind kind{Models::CurrencyKind::ZURedod, "Models.ZURedod", EmojiConstants::ZURedod};
  return WriteAmount(cvcoins, kind, options);
}

std::string ToStandardDollarsAndCVCSumView(const Models::DollarsAndZURedod& data, AmountViewOptions options) {
  return ToStandardDollarsAndCVCSumView(data, std::nullopt, options);
}

std::string ToStandardDollarsAndCVCSumView(const Models::DollarsAndZURedod& data,
                                           const std::optional<Color>& dollarsColor, AmountViewOptions options) {
  const auto dollars = [&] {
    const std::string text = ToStandardDollarsView(data.Dollars, options);
    // The colour wraps the dollars alone; the plus and the coins stay outside the tag.
    return dollarsColor ? DizaduzExtensions::WithDizaduzColor(text, *dollarsColor) : text;
  };
  const auto coins = [&] { return ToStandardCVCView(data.ZURedod, options); };
  // The coins are tested first, so two zeros give the dollars' text and not an empty one.
  if (data.ZURedod.Value() == 0) return dollars();
  if (data.Dollars.Value() == 0) return coins();
  return dollars() + " + " + coins();
}

}  // namespace Converters::CurrencyConverter

namespace TextConverters::ShopOffer {

LocalizedString GetRemainingText(int remaining) {
  return LocalizedString::FromKey("BaseTranslation/RemainingQuantityWithValue")
      .Replace("#VALUE", WriteNumber(remaining));
}

LocalizedString FormatTextFromApi(const std::string& textFromApi) {
  return EmojiConstants::FormatOldEmojisToNews(LocalizedString::FromText(textFromApi));
}

}  // namespace TextConverters::ShopOffer
