// The order before it is sent: its lines, and what it costs alone and with the alliance.
#include "game/fleet/order/Configuration.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/ui/views/View.h"

namespace {

using Converters::CurrencyConverter::ToStandardDollarsAndCVCSumView;

// The minus is put in front by hand, so before must not be less than after. From 1000 to 900 the
// text is a minus followed by the formatted 100; with equal amounts the minus stays in front of
// the zero.
std::string Saving(const Models::Dollars& before, const Models::Dollars& after) {
  return "-" + Converters::CurrencyConverter::ToStandardView(before - after);
}

// Takes a value that is already in percent and doesn't scale it: 12.5 with the pattern 0.## reads
// 12.5%, and 0.125 would not.
std::string AsPercent(double value, std::string_view pattern = "") { return WriteByPattern(value, pattern) + "%"; }

// Wraps only the text it is given. The callers pass the percentage before it is put into its
// label, so the label keeps its own colour.
std::string GreenIf(bool isGain, const std::string& text) {
  return isGain ? DizaduzExtensions::WithDizaduzColor(text, CVColors::PositiveNumberColor) : text;
}

// The translation must contain #DISCOUNT, or the percentage has no place to appear.
std::string WithDiscount(std::string_view key, const std::string& percent) {
  return ReplaceAll(Translation(key), "#DISCOUNT", percent);
}

// ---------------------------------------------------------------- Of the whole order

// The order doesn't change while it is shown, but for the prices of its liveries, which are worked out first.
class RecapOrderText : public Component {
 public:
  using Writer = std::string (*)(const AircraftPurchasePayload& order);
  // One component serves all the texts of the order; they differ only in the writer passed at
  // registration. A writer gets the order and nothing else, so it can't depend on the object it
  // writes to.
  explicit RecapOrderText(Writer write) : _write(write) {}
  FIELDS(RecapOrderText, Component, _purchasePayloadVariable)

 private:
  void OnEnabled() override {
    const AircraftPurchasePayload& order = _purchasePayloadVariable->Value();
    // Every text waits for the livery price, even those that don't show it, so that all of them
    // are written from the same finished order. The lambda keeps a reference, so the order must
    // stay in place while the component is enabled.
    order.ObservableGetZURedodPrice() |
        Subscribe(EnabledLifetime(), [this, &order] { Object()->Require<Engine::Label>().SetText(_write(order)); });
  }

  Ref<AircraftPurchasePayloadVariable> _purchasePayloadVariable;
  Writer _write;
};

// Discounts touch the dollars only. The ZURedod part is the same whether the player pays alone or
// with aid, so it is taken from the order here and not from the caller.
std::string ToBePaid(const Models::Dollars& dollars, const AircraftPurchasePayload& order) {
  return ToStandardDollarsAndCVCSumView({dollars, order.GetZURedodPrice()}, CVColors::PositiveNumberColor, {});
}

// The starting point of both calculations: the volume discount and the fixed discount are each
// measured from these dollars.
std::string SubTotal(const AircraftPurchasePayload& order) {
  return ToStandardDollarsAndCVCSumView({order.GetSubTotalPrice(), order.GetZURedodPrice()});
}

// A discount of 0 is still shown, as 0% in the label's own colour; anything above it turns green.
std::string VolumeDiscountTitle(const AircraftPurchasePayload& order) {
  const double discount = order.GetVariableDiscount();
  return WithDiscount("PurchaseSummary/VariableDiscount/Label", GreenIf(discount > 0, AsPercent(discount, "0.##")));
}
// Worked out as the difference between two totals and not from the percentage, so that it agrees
// with the totals on screen even where the percentage in the title is rounded to two decimals.
std::string VolumeDiscount(const AircraftPurchasePayload& order) {
  return Saving(order.GetSubTotalPrice(), order.GetTotalPersonalPrice());
}
std::string PaidAlone(const AircraftPurchasePayload& order) { return ToBePaid(order.GetTotalPersonalPrice(), order); }

std::string FixedDiscountTitle(const AircraftPurchasePayload& order) {
  return WithDiscount("PurchaseSummary/FixedDiscount/Label", AsPercent(order.DiscountData().DiscountAlliance));
}
// The step from the subtotal to the price before any aid. AidRange starts where this one ends, so
// the two savings don't overlap.
std::string FixedDiscount(const AircraftPurchasePayload& order) {
  return Saving(order.GetSubTotalPrice(), order.GetSubTotalWithoutAssistance());
}
// Uses the highest assistance the alliance may give, in keeping with AidRange and PaidWithAid.
std::string AidTitle(const AircraftPurchasePayload& order) {
  return WithDiscount("PurchaseSummary/AidRange/Label", AsPercent(order.DiscountData().PurchaseAssistanceAllianceMax));
}
std::string AidExplanation(const AircraftPurchasePayload& order) {
  return WithDiscount("PurchaseSummary/AidExplanation/Label",
                      AsPercent(order.DiscountData().PurchaseAssistanceAllianceMax));
}
// Aid may be anything from nothing to the most, so the lower end is a fixed 0. With 900 before aid
// and 700 after the most of it, the text runs from 0 to a saving of 200.
std::string AidRange(const AircraftPurchasePayload& order) {
  const std::string most = Saving(order.GetSubTotalWithoutAssistance(), order.GetTotalAssistancePrice());
  return Vudide::LocalizedString::FromKey("PurchaseSummary/AidRange/Price")
      .Replace({{"#FROM_VALUE", "0"}, {"#TO_VALUE", most}});
}
// Rests on the same total as the upper end of AidRange, so the amount shown is the one with the
// most aid.
std::string PaidWithAid(const AircraftPurchasePayload& order) {
  return ToBePaid(order.GetTotalAssistancePrice(), order);
}

// Each entry joins a component name to its writer. A new text of the order needs a writer above
// and an entry here, but no class of its own.
VIEW("AircraftPurchaseRecapSubTotalTextView", RecapOrderText, &SubTotal)
VIEW("AircraftPurchaseRecapPersonnalVariableDiscountEntitleTextView", RecapOrderText, &VolumeDiscountTitle)
VIEW("AircraftPurchaseRecapPersonnalVariableDiscountValueTextView", RecapOrderText, &VolumeDiscount)
VIEW("AircraftPurchaseRecapPersonnalToBePaidTextView", RecapOrderText, &PaidAlone)
VIEW("AircraftPurchaseRecapAssistanceFixedDiscountEntitleTextView", RecapOrderText, &FixedDiscountTitle)
VIEW("AircraftPurchaseRecapAssistanceFixedDiscountValueTextView", RecapOrderText, &FixedDiscount)
VIEW("AircraftPurchaseRecapAssistanceRangeEntitleTextView", RecapOrderText, &AidTitle)
VIEW("AircraftPurchaseRecapAssistanceRangeExplanationTextView", RecapOrderText, &AidExplanation)
VIEW("AircraftPurchaseRecapAssistanceRangeValueTextView", RecapOrderText, &AidRange)
VIEW("AircraftPurchaseRecapAssistanceToBePaidTextView", RecapOrderText, &PaidWithAid)

// By the number of lines, not of aircraft.
class AircraftPurchaseRecapGameObjectActivatorFunctionOfMultipleOrder : public Component {
  Ref<AircraftPurchasePayloadVariable> _purchasePayloadVariable;
  // If true, the object is there for two lines or more; if false, for one line or none. A pair of
  // objects with opposite settings thus never shows both. One line of five aircraft counts as one.
  bool _activeIfMultipleOrder = true;
  FIELDS(AircraftPurchaseRecapGameObjectActivatorFunctionOfMultipleOrder, Component, _purchasePayloadVariable,
         _activeIfMultipleOrder)

  void OnStart() override {
    const auto& lines = _purchasePayloadVariable->Value().AircraftList();
    // The current count is put in front because the stream itself reports changes. It stands after
    // LastOfFrame, so the first state is set without waiting for the end of the frame.
    lines.ObserveCountChanged() | LastOfFrame() | StartWith(lines.Count()) |
        Subscribe(Lifetime(),
                  [this](std::size_t count) { Object()->SetActive((count > 1) == _activeIfMultipleOrder); });
  }
};
COMPONENT(AircraftPurchaseRecapGameObjectActivatorFunctionOfMultipleOrder)

// ---------------------------------------------------------------- Of a line

class AircraftPurchaseRecapAdapter : public RidiridoRV::SingleViewTypeAdapter<OrderLine> {
  // Read once at each enabling and not watched, so a line added while the recap is open appears
  // only when it is enabled again.
  Ref<AircraftPurchasePayloadVariable> _aircraftPurchasePayload;
  FIELDS(AircraftPurchaseRecapAdapter, SingleViewTypeAdapter<OrderLine>, _aircraftPurchasePayload)

  void OnEnabled() override { Replace(_aircraftPurchasePayload->Value().AircraftList().All()); }
};
COMPONENT(AircraftPurchaseRecapAdapter)

class RecapLineText : public Component {
 public:
  using Writer = std::string (*)(const AircraftPurchaseElementPayload& line);
  // The counterpart of RecapOrderText for a single row: the writer gets the line that the row
  // holds.
  explicit RecapLineText(Writer write) : _write(write) {}

 private:
  void OnEnabled() override {
    // The inner stream passes on the line and drops the number, so a change of quantity runs the
    // writer again, which then reads all it needs from the line. SwitchMap stops following a line
    // that the row no longer holds.
    HeldLines(*this) |
        SwitchMap([](const OrderLine& line) { return line->Quantity() | Map([line] { return line; }); }) |
        Subscribe(EnabledLifetime(),
                  [this](const OrderLine& line) { Object()->Require<Engine::Label>().SetText(_write(*line)); });
  }

  Writer _write;
};

// An unset name gives an empty text, which also clears what a reused row showed before.
std::string NameOfLine(const AircraftPurchaseElementPayload& line) { return line.CustomName().Value().value_or(""); }
// A quantity of 3 reads x3.
std::string Times(const AircraftPurchaseElementPayload& line) { return Format("x{0}", line.Quantity().Value()); }
std::string NumberOfAircraft(const AircraftPurchaseElementPayload& line) {
  return ReplaceAll(Translation("PurchaseSummary/AircraftNumber/Label"), "#VALUE",
                    WriteNumber(line.Quantity().Value()));
}

// Puts the gross dollars together with the line's ZURedod price, then multiplies by the quantity.
// With 100 gross and a quantity of 3 the dollars shown are 300, whatever the promotion.
std::string PriceBeforePromotion(const AircraftPurchaseElementPayload& line) {
  const Models::DollarsAndZURedod one{line.GrossPrice(), line.PriceDollarsAndZURedod().ZURedod};
  return ToStandardDollarsAndCVCSumView(one * line.Quantity().Value());
}
std::string PromotionTitle(const AircraftPurchaseElementPayload& line) {
  // The float is widened to double before it is written, which brings out digits it never held
  // exactly: 12.1 becomes about 12.10000038. Five decimals cut that tail off, and the pattern
  // drops trailing zeros, leaving 12.1.
  constexpr const char* DigitsOfAFloat = "0.#####";
  const float percent = line.PromotionPercentage();
  return ReplaceAll(Translation("PurchaseSummary/PriceGeneralDiscount/Label"), "#PRICE",
                    GreenIf(percent > 0, AsPercent(percent, DigitsOfAFloat)));
}
// The saving on a single aircraft; unlike PriceBeforePromotion it isn't multiplied by the
// quantity.
std::string PromotionOfOne(const AircraftPurchaseElementPayload& line) {
  return Saving(line.GrossPrice(), line.Price());
}

// One that an earlier line pays for is as good as owned.
std::string LiveryCost(const AircraftPurchaseElementPayload& line) {
  using namespace AircraftPurchaseUtils;
  // May be null; the line then counts as possessed and costs nothing extra.
  const Ptr<AircraftSkin>& skin = line.AircraftSkin();
  // A line that is to pay exactly the skin's own price gets its status from the skin; any other
  // price means that the cost lies elsewhere. If a skin costs 50, the line that pays 50 is looked
  // up, while a later one with 0 to pay is possessed. A skin that costs 0 is equal on both sides
  // and is looked up as well.
  const AircraftSkinStatus status = skin && line.SkinPriceToPaid() == skin->GetPriceToPaid()
                                        ? GetSequentialAircraftSkinStatusWithVazirudozFreeCheck(*skin)
                                        : AircraftSkinStatus::Possessed;
  if (status == AircraftSkinStatus::Possessed) return Translation("Popup/MyLiveriesPopup/Possessed");
  // Must follow the test for possessed. What is left and needn't be paid is free, whatever its
  // status is called.
  if (status != AircraftSkinStatus::MustBePaid) return Translation("BaseTranslation/Free");
  // The plus marks the amount as coming on top of the price of the aircraft.
  return "+" +
         CVTools::AddCurrencyAndFormat(static_cast<double>(line.SkinPriceToPaid().Value()), EmojiConstants::ZURedod);
}

VIEW("AircraftPurchaseElementNameTextView", RecapLineText, &NameOfLine)
VIEW("AircraftPurchaseRecapQuantityTextView", RecapLineText, &Times)
VIEW("AircraftPurchaseRecapOneQuantityTextView", RecapLineText, &NumberOfAircraft)
VIEW("AircraftPurchaseRecapOneGrossPriceTextView", RecapLineText, &PriceBeforePromotion)
VIEW("AircraftPurchaseRecapGlobalDiscountTextView", RecapLineText, &PromotionTitle)
VIEW("AircraftPurchaseRecapOneReductionPriceTextView", RecapLineText, &PromotionOfOne)
VIEW("AircraftPurchaseRecapSkinCostTextView", RecapLineText, &LiveryCost)

// These only mark their objects.
class AircraftPurchaseRecapAircraftRawImageView : public Component {};
// Registered although it does nothing, so that objects which carry it can still be set up under
// this name.
COMPONENT(AircraftPurchaseRecapAircraftRawImageView)
class AircraftPurchaseRecapOneLiveryCVCCostTextView : public Component {};
COMPONENT(AircraftPurchaseRecapOneLiveryCVCCostTextView)

}  // namespace
