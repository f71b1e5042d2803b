/*
 * Registers text components that take an entry of the nearest model by name and write it to their
 * own object. The plain ones are table rows: a tag, ShowText and the entry to read. The classes
 * add what a row cannot say: a date format, a second entry or a text that changes as time runs.
 * View does the following of the model and the search for the entry, and hands the result on as a
 * type and a pointer.
 */
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/views/Appliers.h"

// Texts that their model has ready. Those that can also write the raw value stand in ValueViews.cpp.
namespace {

// The last string has to be the name of an entry in the model. A misspelt one still compiles and
// shows up at run time, when View::ShowModel logs it as missing.
VIEW("AircraftLiveryNameTextView", ShowText, "LiveryName")
VIEW("AirlineNameTextView", ShowText, "AirlineName")
VIEW("AirportFullNameTextView", ShowText, "FullName")
VIEW("ButtonLocalizedTextView", ShowText, "ButtonLocalizedText")
VIEW("ConfirmationTextView", ShowText, "ConfirmationText")
VIEW("DescriptionTextView", ShowText, "Description")
VIEW("HeaderTextView", ShowText, "HeaderText")
VIEW("LocalizedTextView", ShowText, "LocalizedText")
VIEW("NameTextView", ShowText, "Name")
VIEW("PayloadTextView", ShowText, "PayloadText")
VIEW("PurchasedDateTextView", ShowText, "PurchasedDateText")
VIEW("RawPriceTextView", ShowText, "RawPriceText")
VIEW("RemainingTextView", ShowText, "RemainingText")
VIEW("SpeedTextView", ShowText, "SpeedText")
VIEW("StickerSubTextView", ShowText, "StickerSubtitleText")
VIEW("StickerTextView", ShowText, "StickerText")
VIEW("StrikethroughPriceTextView", ShowText, "StrikethroughPriceText")
VIEW("SubCategoryTextView", ShowText, "SubCategoryTitle")
VIEW("SubtitleTextView", ShowText, "Subtitle")
VIEW("TitleTextView", ShowText, "Title")
VIEW("TooltipTextView", ShowText, "TooltipText")
VIEW("UserNameTextView", ShowText, "UserName")

// Of a flight
VIEW("FlightArrivalAirportTextView", ShowText, "FlightArrivalAirportText")
VIEW("FlightArrivalIATATextView", ShowText, "FlightArrivalIATAText")
VIEW("FlightArrivalScheduleTextView", ShowText, "FlightArrivalScheduleText")
VIEW("FlightDepartureAirportTextView", ShowText, "FlightDepartureAirportText")
VIEW("FlightDepartureIATATextView", ShowText, "FlightDepartureIATAText")
VIEW("FlightDepartureScheduleTextView", ShowText, "FlightDepartureScheduleText")
VIEW("FlightDistanceRemainingAndUntilTimeTextView", ShowText, "FlightDistanceRemainingAndUntilTimeText")
VIEW("FlightDistanceTraveledAndSinceTimeTextView", ShowText, "FlightDistanceTraveledAndSinceTimeText")
VIEW("FlightStateTextView", ShowText, "FlightStateText")
VIEW("AltitudeTextView", ShowText, "AltitudeText")
VIEW("FeetTextView", ShowText, "FeetText")
VIEW("KnotsTextView", ShowText, "KnotsText")
VIEW("LatitudeTextView", ShowText, "LatitudeText")
VIEW("LongitudeTextView", ShowText, "LongitudeText")

class FlightArrivalHoursTextView : public ShowText {
 public:
  FlightArrivalHoursTextView() : ShowText("Date") {}

 private:
  std::optional<std::string> GetText(const Engine::Type& type, const void* value) const override {
    // Accepts a DateTime or a record derived from one; another type gives no text. Hours run to 23
    // and both parts have two digits, so five past nine in the evening gives 21:05.
    const auto* date = ValueAs<DateTime>(type, value);
    return date ? std::optional(date->ToString("HH:mm")) : std::nullopt;
  }
};
COMPONENT(FlightArrivalHoursTextView)

class FlightIATATextView : public ShowText {
 public:
  FlightIATATextView() : ShowText("FlightDepartureIATAText") {}

 private:
  // The view is bound to the departure, which comes in as type and value. The arrival has to be
  // fetched by name from the same model.
  std::optional<std::string> GetText(const Engine::Type& type, const void* value) const override {
    std::optional<std::string> arrival;
    // Relies on Read calling the lambda before it returns, because arrival is used right below.
    GetModelHolder(this).Model().Read("FlightArrivalIATAText", [&](const Engine::Type& itsType, const void* its) {
      arrival = StandardText(itsType, its);
    });
    const std::optional<std::string> departure = StandardText(type, value);
    // Both codes or nothing: CDG and JFK give CDG/JFK, while one alone gives no text instead of
    // half a pair.
    return departure && arrival ? std::optional(*departure + "/" + *arrival) : std::nullopt;
  }
};
COMPONENT(FlightIATATextView)

// Goes on in the dark, and keeps its last text when the time is up.
class CountdownTextView : public ViewOf<DateTime>, public ICountdownDisplayer {
 public:
  CountdownTextView() : ViewOf("CountdownEndDate") {}

 private:
  void OnCreated() override {
    ViewOf::OnCreated();
    // Clears whatever text the object was made with, so that it is blank until the first tick.
    SetTextOf(*Object(), "");
  }
  // Writes no text itself. The view hands itself over as the displayer, and the wording follows in
  // OnCountdownTick.
  void Show(const DateTime& endDate) override { CountdownUtils::StartCountdown(*this, endDate); }
  void OnCountdownTick(TimeSpan timeLeft) override { SetTextOf(*Object(), Wording::TimeLeft(timeLeft)); }
  void OnCountdownExpires() override {}
};
COMPONENT(CountdownTextView)

}  // namespace
