/*
 * Supplies one large sample model and the actions behind its buttons. The plain values are split
 * into SampleTexts and SampleValues, and ViewsSample is built from a filled SampleValues and adds
 * members with richer types, among them actions. Running an action writes its text on the label of
 * the ViewsDemo registered in the scene, so the model and the component meet only through that
 * registration.
 */
#include <string>
#include <utility>

#include "game/foundation/text/Clocks.h"
#include "game/ui/recycler/ListItems.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/Samples.h"
#include "game/world/models/AirlineServices.h"
#include "game/world/models/Day.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/Airports.h"

// The model of ui/demo/views, which has an entry for every view.
namespace {

// Says on its label which action has run.
class ViewsDemo : public Component {
  // The latest one created wins, so after the demo is opened again the actions write to the new
  // label and not to that of the earlier one.
  void OnCreated() override { SceneSingle<ViewsDemo>::Register(this, Wins::Latest); }
};
COMPONENT(ViewsDemo)

Action Says(std::string text) {
  // Looks the component up when the action runs and not when it is made. The model can therefore
  // be built before the component exists, but a ViewsDemo must be registered by the time of a
  // click. The text is copied into the action, which may outlive the caller's string.
  return [text] { SetTextOf(*Ref(SceneSingle<ViewsDemo>::Registered())->Object(), text); };
}

struct SampleTexts {
  // All are strings, which start out empty and need no initializer, unlike the numbers and flags
  // of SampleValues.
  std::string LiveryName, AirlineName, FullName, ButtonLocalizedText, CategoryText, ConfirmationText, Description,
      HeaderText, LocalizedText, Name, PayloadText, PriceText, PurchasedDateText, RangeText, RawPriceText,
      RemainingText, SeatText, SpeedText, StickerSubtitleText, StickerText, StrikethroughPriceText, SubCategoryTitle,
      Subtitle, Title, TooltipText, UserName, WearRateText, FlightArrivalAirportText, FlightArrivalIATAText,
      FlightArrivalScheduleText, FlightDepartureAirportText, FlightDepartureIATAText, FlightDepartureScheduleText,
      FlightDistanceRemainingAndUntilTimeText, FlightDistanceTraveledAndSinceTimeText, FlightStateText, AltitudeText,
      FeetText, KnotsText, LatitudeText, LongitudeText, CustomName, ModelName, ModelFullName, RoleName, AvatarName,
      AircraftSkinPath, BackPath, FrontPath, RewardPath, ImagePath, AircraftWheelPath, BackgroundImagePath,
      LiveryStickerPath, StickerPath, AnimationTrigger, PriceAnimationTrigger;
  // Repeats the names declared above. A text added there has to be added here too, or it stays a
  // plain member outside the list.
  FIELDS(SampleTexts, void, LiveryName, AirlineName, FullName, ButtonLocalizedText, CategoryText, ConfirmationText,
         Description, HeaderText, LocalizedText, Name, PayloadText, PriceText, PurchasedDateText, RangeText,
         RawPriceText, RemainingText, SeatText, SpeedText, StickerSubtitleText, StickerText, StrikethroughPriceText,
         SubCategoryTitle, Subtitle, Title, TooltipText, UserName, WearRateText, FlightArrivalAirportText,
         FlightArrivalIATAText, FlightArrivalScheduleText, FlightDepartureAirportText, FlightDepartureIATAText,
         FlightDepartureScheduleText, FlightDistanceRemainingAndUntilTimeText, FlightDistanceTraveledAndSinceTimeText,
         FlightStateText, AltitudeText, FeetText, KnotsText, LatitudeText, LongitudeText, CustomName, ModelName,
         ModelFullName, RoleName, AvatarName, AircraftSkinPath, BackPath, FrontPath, RewardPath, ImagePath,
         AircraftWheelPath, BackgroundImagePath, LiveryStickerPath, StickerPath, AnimationTrigger,
         PriceAnimationTrigger)
};

// Inherits the texts, so that one object carries everything ViewsSample's constructor takes.
struct SampleValues : SampleTexts {
  // The empty braces start each flag as false. Without them a flag that nobody sets would hold an
  // indeterminate value, and the same goes for the numbers below.
  bool DisplayCargo{}, DisplayNotification{}, IsInConfirmationState{}, DisplayCountdown{}, DisplayGauge{},
      HasChildren{}, DisplayHeader{}, HasIcon{}, DisplayRayLightFx{}, DisplayRemaining{}, DisplaySeat{},
      DisplaySecondaryCountdown{}, DisplaySelectEffect{}, DisplaySeparator{}, DisplayStrikethroughPrice{},
      DisplaySubCategory{}, Interactable{}, IsPublic{}, IsSimulated{}, IsAuditDone{}, IsClassic{}, IsFullCargo{},
      IsThereAPromotion{}, IsUnlocked{}, UserProfileWings{};
  int TotalSeats{}, DistanceKM{}, RoundTripMinutesDuration{}, Speed{}, Rank{}, MonthlyIncidentsRatio{}, TextSize{},
      Index{}, Stars{}, ResearchCode{};
  float Payload{}, Consumption{}, PromotionPercentage{}, SubsidiesPercentage{}, Size{};
  // Colors and sprites are class types and start from their own defaults, so they go without
  // braces.
  Color TextColor, TitleColor, PriceTextColor, LayoutColor, TimerBackgroundColor, SecondaryTimerBackgroundColor,
      ImageColor;
  Ref<Engine::Sprite> LayoutSprite, HeaderSprite;
  Models::Dollars GrossPrice, Tax;
  // These start from an explicit 0, whereas the two Dollars above rely on their default.
  Models::AlliancesDollars Cost{0}, DailyTax{0}, Donation{0}, Treasury{0};
  ::FlagPath FlagPath, DepartureFlagPath, ArrivalFlagPath;
  SeatsModel SeatAmounts;
  SeatsPercentilesModel SeatPercentages;
  ViewModels::StickerSize StickerSize{};
  // The second argument names the base, where SampleTexts has void, so the inherited texts aren't
  // listed again.
  FIELDS(SampleValues, SampleTexts, DisplayCargo, DisplayNotification, IsInConfirmationState, DisplayCountdown,
         DisplayGauge, HasChildren, DisplayHeader, HasIcon, DisplayRayLightFx, DisplayRemaining, DisplaySeat,
         DisplaySecondaryCountdown, DisplaySelectEffect, DisplaySeparator, DisplayStrikethroughPrice,
         DisplaySubCategory, Interactable, IsPublic, IsSimulated, IsAuditDone, IsClassic, IsFullCargo,
         IsThereAPromotion, IsUnlocked, UserProfileWings, TotalSeats, DistanceKM, RoundTripMinutesDuration, Speed, Rank,
         MonthlyIncidentsRatio, TextSize, Index, Stars, ResearchCode, Payload, Consumption, PromotionPercentage,
         SubsidiesPercentage, Size, TextColor, TitleColor, PriceTextColor, LayoutColor, TimerBackgroundColor,
         SecondaryTimerBackgroundColor, ImageColor, LayoutSprite, HeaderSprite, GrossPrice, Tax, Cost, DailyTax,
         Donation, Treasury, FlagPath, DepartureFlagPath, ArrivalFlagPath, SeatAmounts, SeatPercentages, StickerSize)
};

// What a file can't hold.
struct ViewsSample : SampleValues {
  using Pair = std::pair<std::string, std::string>;

  // Made from the text itself and not from a translation key, so it reads the same whatever the
  // language of the game.
  Vudide::LocalizedString PreferredLanguage = Vudide::LocalizedString::FromText("français");
  Pair AcronymAndName{"SKY", "Skyline Partners"};
  Pair IATAs{"CDG", "JFK"};
  ::IATAAndCity IATAAndCity{"CDG", Vudide::LocalizedString::FromText("Paris")};
  // Empty at first; the constructor's body creates the record.
  Ptr<APIJSON::DUV_WORLD::Territory> Territory;
  Models::UserID UserID{1'234};
  // A price in both currencies at once: 2,400,000 dollars and 12 ZURedod.
  Models::DollarsAndZURedod PriceDollarsAndZURedod{Models::Dollars(2'400'000), Models::ZURedod(12)};
  ::AuditFreeAndCost AuditFreeAndCost{0, 25'000};
  Models::Miles Miles{1'284'000}, TerritoryMiles{96'500}, WeeklyMiles{12'400};
  Models::AlliancesRoutesCount TotalRoutes{412}, UniqueRoutes{96};
  // A single service, at 3 out of 10, so a view can show a partly filled state.
  Models::Services Services{{{.label = "long", .value = 3, .max = 10}}};
  std::pair<int, int> Votes{7, 9};
  ::DateTime Date{2024, 3, 7, 7, 5, 0};
  // Made from Date, which must stay declared above it because members are initialized in the order
  // of their declaration. Inside this struct the name DateTime means this member, hence the
  // leading colons wherever the type is meant.
  DateTimeModel DateTime{Date};
  ::DateTime CountdownEndDate = Single<ServerTime>().Time().AddSeconds(27.5 * 3'600);
  // The optional is filled, so views get a day to show. The type is written with its namespace
  // because the member takes the same name.
  std::optional<Models::Day> Day = Models::Day{2};
  // Each action writes a different word, so the label tells which one a view has wired up. Holding
  // has two, one for pressing and one for letting go.
  Action ClickAction = Says("Clicked"), CancelAction = Says("Cancelled"), PurchaseAction = Says("Purchased"),
         SelectAction = Says("Selected"), OnHoldInAction = Says("Held"), OnHoldUpAction = Says("Let go");

  // Takes the plain values by value and moves them into the base, which saves copying the many
  // strings. The initializers above run before the body, so each new sample ends its countdown
  // 27.5 hours, or 99,000 seconds, after the server time at that moment.
  explicit ViewsSample(SampleValues values) : SampleValues(std::move(values)) {
    Territory = Make<APIJSON::DUV_WORLD::Territory>();
    Territory->n = "Portugal";
  }
  // Names only what this struct adds, under ENTRIES and not FIELDS, since none of it comes from a
  // file.
  ENTRIES(ViewsSample, void, PreferredLanguage, AcronymAndName, IATAs, IATAAndCity, Territory, UserID,
          PriceDollarsAndZURedod, AuditFreeAndCost, Miles, TerritoryMiles, WeeklyMiles, TotalRoutes, UniqueRoutes,
          Services, Votes, Date, DateTime, CountdownEndDate, Day, ClickAction, CancelAction, PurchaseAction,
          SelectAction, OnHoldInAction, OnHoldUpAction)
};
// The second type is what the sample is built from: SampleValues goes into the explicit
// constructor of ViewsSample.
const SampleModel sample("ViewsSample", &MakeSample<ViewsSample, SampleValues>);

}  // namespace
