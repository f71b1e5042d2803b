/*
 * Registers the views that show a place for sale, most of them by pairing a view name with the
 * model entry it reads. Entries that need their own wording go through the small Write functions
 * here, which turn money, ratios and audit offers into text. At the end come a gauge for one kind
 * of seat and the registration of a sample model, which happens while the program's static objects
 * are built.
 */
#include <cmath>
#include <string>

#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/Pictures.h"
#include "game/ui/views/Samples.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/HubTrade.h"

// The views of places that can be bought: hubs, and the airports at the other end of a route.
namespace {

std::string WriteMoney(const Models::Dollars& dollars) {
  return CVTools::AddCurrencyAndFormat(static_cast<double>(dollars.Value()), EmojiConstants::Dollars);
}

// Nobody knows the tax before an audit.
std::string WriteTax(const Models::Dollars& tax) {
  // Zero stands for "not known yet", so a tax of 0 is written as "?" and never as an amount.
  return tax.Value() == 0 ? EmojiConstants::WithEmoji("?", EmojiConstants::Dollars) : WriteMoney(tax);
}

std::string WriteIATAAndCity(const IATAAndCity& place) { return place.IATA + " - " + place.City; }

// Whole ones. A float's 0.53 lies a hair below 53.
int Percent(float ratio) { return Engine::ToInt32(Engine::RoundHalfToEven(static_cast<double>(ratio) * 100, 4)); }

// The sign depends on the whole percentage and not on the ratio: 0.25 gives "-25%", while 0 gives
// "0%" without a minus.
std::string WritePromotion(const float& ratio) {
  const int percent = Percent(ratio);
  return Format("{0}{1}%", percent >= 1 ? "-" : "", percent);
}

std::string WriteSubsidies(const float& ratio) { return Format("{0}{1}%", ratio > 0 ? "-" : "", Percent(ratio)); }

std::string WriteAuditFreeAndCost(const AuditFreeAndCost& audits) {
  // Any free audit hides the cost. The text then says one ticket, which is what this audit takes,
  // however many are left: Free = 3 still writes 1.
  return audits.Free < 1 ? WriteMoney(Models::Dollars(audits.Cost))
                         : CVTools::AddCurrencyAndFormat(1, EmojiConstants::FreeTicket);
}

VIEW("FlagRawImageFromURLView", DisplayRawImageFromURLView, "FlagPath")
VIEW("IATAAndCityTextView", ShowText, "IATAAndCity", Write<&WriteIATAAndCity>())
VIEW("AirportFullNameTextView", ShowText, "FullName")
VIEW("CategoryTextView", ShowText, "CategoryText, Category")
VIEW("PriceTextView", ShowText, "PriceText, Price")
VIEW("GrossPriceTextView", ShowText, "GrossPrice", Write<&WriteMoney>())
VIEW("TaxTextView", ShowText, "Tax", Write<&WriteTax>())
VIEW("PromotionPercentageTextView", ShowText, "PromotionPercentage", Write<&WritePromotion>())
VIEW("SubsidiesPercentageTextView", ShowText, "SubsidiesPercentage", Write<&WriteSubsidies>())
VIEW("AuditFreeAndCostTextView", ShowText, "AuditFreeAndCost", Write<&WriteAuditFreeAndCost>())
VIEW("GameObjectActivatorFunctionOfAuditDone", Activator, "IsAuditDone", View::Bound::FromStart)
VIEW("GameObjectActivatorFunctionOfPromotion", Activator, "IsThereAPromotion")

// Fills an image as far as the demand for one kind of seat goes.
class SeatGaugeView : public ViewOf<SeatsPercentilesModel> {
 public:
  SeatGaugeView() : ViewOf("SeatPercentages") {}
  FIELDS(SeatGaugeView, View, _seat)

 private:
  void Show(const SeatsPercentilesModel& percentages) override {
    // The value is passed on as a fraction, not as a percentage.
    Object()->Require<Engine::Image>().SetFill(percentages.GetValue(_seat));
  }
  Models::Seats _seat = Models::Seats::Economic;
};
COMPONENT(SeatGaugeView)

const SampleModel hubSample("HubPurchaseModel", &MakeSample<HubPurchaseModel, APIJSON::HUBS::HubToBuyHub>);

}  // namespace
