#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizedString.h"

namespace Models {

enum class CurrencyKind { None, Dollars, ZURedod, TC, AlliancesDollars, Ads, Free, RealMoney };
ENUM_NAMES(CurrencyKind, None, Dollars, ZURedod, TC, AlliancesDollars, Ads, Free, RealMoney)

// An amount of one kind of money. Its kinds have classes of their own, which add nothing but what they can do: whoever
// keeps one as a Currency loses nothing. One without a kind is no price at all.
class Currency {
 public:
  Currency() = default;

  std::int64_t Value() const { return _value; }
  CurrencyKind Kind() const { return _kind; }
  template <class T>
  bool Is() const {
    return _kind == T::OwnKind;
  }
  explicit operator bool() const { return _kind != CurrencyKind::None; }

  FIELDS(Currency, void, _kind, _value)

 protected:
  Currency(CurrencyKind kind, std::int64_t value) : _kind(kind), _value(value) {}

 private:
  CurrencyKind _kind = CurrencyKind::None;
  std::int64_t _value = 0;
};

template <CurrencyKind K>
class CurrencyOf : public Currency {
 public:
  static constexpr CurrencyKind OwnKind = K;

  explicit CurrencyOf(std::int64_t value = 0) : Currency(K, value) {}
};

// Amounts that can be reckoned with. What is too large wraps round.
template <CurrencyKind K>
class Money : public CurrencyOf<K> {
 public:
  using CurrencyOf<K>::CurrencyOf;

  friend Money operator+(const Money& a, const Money& b) { return a + b.Value(); }
  friend Money operator-(const Money& a, const Money& b) { return a - b.Value(); }
  friend Money operator*(const Money& a, const Money& b) { return a * b.Value(); }
  template <std::integral T>
  friend Money operator+(const Money& a, T b) {
    return Wrapped(Bits(a.Value()) + Bits(b));
  }
  template <std::integral T>
  friend Money operator-(const Money& a, T b) {
    return Wrapped(Bits(a.Value()) - Bits(b));
  }
  template <std::integral T>
  friend Money operator*(const Money& a, T b) {
    return Wrapped(Bits(a.Value()) * Bits(b));
  }
  // In single precision: large amounts lose their last digits.
  friend Money operator*(const Money& a, float b) { return Money(Engine::ToInt64(static_cast<float>(a.Value()) * b)); }

 private:
  static std::uint64_t Bits(std::int64_t value) { return static_cast<std::uint64_t>(value); }
  static Money Wrapped(std::uint64_t bits) { return Money(static_cast<std::int64_t>(bits)); }
};

using Dollars = Money<CurrencyKind::Dollars>;
using ZURedod = Money<CurrencyKind::ZURedod>;  // the coins that can be bought
using TC = Money<CurrencyKind::TC>;            // travel cards
using AlliancesDollars = CurrencyOf<CurrencyKind::AlliancesDollars>;
using Ads = CurrencyOf<CurrencyKind::Ads>;              // paid by watching advertisements
using RealMoney = CurrencyOf<CurrencyKind::RealMoney>;  // the store knows how much

struct Free : CurrencyOf<CurrencyKind::Free> {
  Free() : CurrencyOf(0) {}
};

struct DollarsAndZURedod {
  Models::Dollars Dollars;
  Models::ZURedod ZURedod;

  bool operator==(const DollarsAndZURedod&) const = default;
  friend DollarsAndZURedod operator*(const DollarsAndZURedod& a, int b) { return {a.Dollars * b, a.ZURedod * b}; }
};

// What the alliance and chat screens count.
struct AlliancesMembersCount {
  int Count = 0;
  bool operator==(const AlliancesMembersCount&) const = default;
};
struct AlliancesRoutesCount {
  int Value = 0;
  bool operator==(const AlliancesRoutesCount&) const = default;
};
struct Miles {
  std::int64_t Value = 0;
  bool operator==(const Miles&) const = default;
};
struct UserID {
  std::int64_t Value = 0;
  bool operator==(const UserID&) const = default;
};

}  // namespace Models

namespace Converters::CurrencyConverter {

bool NeedPurchaseConfirmation(const Models::Currency& currency);
Vudide::LocalizedString GetCurrencySmallString(const Models::Currency& currency);

struct AmountViewOptions {
  bool minifyBillion = false;
  bool minifyMillion = false;
  bool displayCurrency = true;  // former prices have no picture
};
struct PriceViewOptions {
  bool showFreeIfZero = false;
  bool minifyBillion = false;
  bool minifyMillion = false;
  bool displayCurrency = true;
};

// How a price is written everywhere: the amount with its picture.
Vudide::LocalizedString ToStandardView(const Models::Currency& currency, PriceViewOptions options = {});
// A currency of another kind, or none, gives "N/A" and is logged.
std::string ToStandardDollarsView(const Models::Currency& dollars, AmountViewOptions options = {});
std::string ToStandardAlliancesDollarsView(const Models::Currency& alliancesDollars, AmountViewOptions options = {});
std::string ToStandardTCView(const Models::Currency& tc, AmountViewOptions options = {});
std::string ToStandardCVCView(const Models::Currency& cvcoins, AmountViewOptions options = {});
// Both joined by a plus, or the one that isn't zero.
std::string ToStandardDollarsAndCVCSumView(const Models::DollarsAndZURedod& data, AmountViewOptions options = {});
std::string ToStandardDollarsAndCVCSumView(const Models::DollarsAndZURedod& data,
                                           const std::optional<Color>& dollarsColor, AmountViewOptions options);

}  // namespace Converters::CurrencyConverter

namespace TextConverters::ShopOffer {

Vudide::LocalizedString GetRemainingText(int remaining);
// None for an empty text.
Vudide::LocalizedString FormatTextFromApi(const std::string& textFromApi);

}  // namespace TextConverters::ShopOffer
