// One flight as the server booked it: its aircraft, its money and its times.
#include "game/world/records/FlightDetails.h"
#include "game/company/finance/Amounts.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/MaintenanceColors.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"

namespace Finance {
namespace {

namespace FlightDetail = APIJSON::FLIGHT::FlightDetail;
using Helper::MaintenanceColors::Severity;
using ImageStorageExtensions::DisplayImageFromUrl;

Severity SeverityOfWear(int wear) {
  if (wear < 0 || wear >= 80) return Severity::Ultra;
  return wear >= 40 ? Severity::High : wear >= 10 ? Severity::Medium : Severity::Low;
}

// The way out or the way back.
class FlightLegView : public Component {
 public:
  // from is the airport where this leg starts. The four times must come in the order of the labels
  // below, because they are matched by position only.
  void Init(const FlightDetail::Airport& from, const std::array<APIJSON::GLOBAL::DateTime, 4>& times) {
    DisplayImageFromUrl(from.flagPath, *_hubFlagTexture);
    _hubLabel->SetText(Format("{0} - {1}", from.iata, from.city));
    // The third label gets the landing time and the fourth the end of landing, as
    // UpdateRoundTripInfoPanel passes them. An added label needs a larger times array too, since
    // the loop runs to the number of labels.
    const std::array labels{_boardingTimeLabel, _takeOffTimeLabel, _disembarkTimeLabel, _returnPreparationTimeLabel};
    for (std::size_t i = 0; i < labels.size(); ++i) {
      labels[i]->SetText(CVTools::GetStringFormatedFromDate(times[i].GetDateTime()));
    }
  }

  FIELDS(FlightLegView, Component, _hubLabel, _hubFlagTexture, _boardingTimeLabel, _takeOffTimeLabel,
         _disembarkTimeLabel, _returnPreparationTimeLabel)

 private:
  Ref<Engine::Label> _hubLabel;
  Ref<Engine::RawImage> _hubFlagTexture;
  Ref<Engine::Label> _boardingTimeLabel;
  Ref<Engine::Label> _takeOffTimeLabel;
  Ref<Engine::Label> _disembarkTimeLabel;
  Ref<Engine::Label> _returnPreparationTimeLabel;
};
COMPONENT(FlightLegView)

class FlightDetailsPopup : public CVPopupStandard {
 public:
  // The opener must pass the whole flight under "flightDetails"; this popup asks the server for
  // nothing. The flight is stored before the panels are updated, because all four read it from the
  // member.
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _flightDetails = hash.Get<FlightDetail::ComplexFlightDetail>("flightDetails");
    UpdateTopPanel();
    UpdateMiddlePanel();
    UpdateBottomPanel();
    UpdateRoundTripInfoPanel();
  }

  // Takes the line's first airport as the hub, just as the middle panel does. The three keys are
  // what the opened popup receives, so they must be kept in step with it.
  void GoToPriceManagementPopup() {
    const FlightDetail::Line& line = _flightDetails.line;
    PopupOpener::HashOpenPricesManagement(
        {{"hubFlagPath", line.airportOne.flagPath}, {"hubIata", line.airportOne.iata}, {"lineId", line.id}});
  }
  void GoToFollowFlightPopup() {
    // Copied first, because closing all popups closes this one too, and _flightDetails belongs to
    // it.
    const int aircraftId = _flightDetails.aircraft.id;
    CVPopupManager::CloseAllPopup();
    Doors::FollowAircraft(aircraftId);
  }

  FIELDS_DECLARED(FlightDetailsPopup)
  OPERATIONS(FlightDetailsPopup, GoToPriceManagementPopup, GoToFollowFlightPopup)

 private:
  void UpdateTopPanel() {
    // The parts are bound by position, so they depend on the order of the fields in Line. id is
    // the line's; the flight number below uses the flight's own.
    const auto& [id, one, two] = _flightDetails.line;
    _flightNumberLabel->SetText(Wording::WithValue("Popup/FlightDetails/FlightNumber", WriteNumber(_flightDetails.id)));
    _routeAirportLabel->SetText(Format("{0} - {1} / {2} - {3}", one.iata, one.city, two.iata, two.city));
    // The way to the aircraft is enabled only while the radar shows it, so that the button does
    // not lead to nothing.
    _followFlightToggler->Enable(Doors::RadarShowsAircraft(_flightDetails.aircraft.id));
  }

  void UpdateMiddlePanel() {
    const FlightDetail::Aircraft& aircraft = _flightDetails.aircraft;
    // Also bound by position. If the seat classes changed their order, the numbers would swap
    // without an error from the compiler.
    const auto& [eco, business, first] = aircraft.seats;
    _aircraftNameModelLabel->SetText(ModelUtils::ModelAndName(aircraft.model.name, aircraft.name));
    // An aircraft may have no livery known to the container; the texture then keeps the picture it
    // has.
    if (const auto livery = Single<DUVContainer>().GetSkinWithID(aircraft.skinId)) {
      DisplayImageFromUrl(livery->picturePath.GetDefaultResolution(), *_aircraftTexture);
    }
    _aircraftCategoryLabel->SetText(WriteNumber(aircraft.model.category));
    _hubLabel->SetText(_flightDetails.line.airportOne.iata);
    DisplayImageFromUrl(_flightDetails.line.airportOne.flagPath, *_hubFlagTexture);
    _aircraftRangeLabel->SetText(Wording::Count(aircraft.model.range) + " km");
    // The text shows two decimals, while the colour set below depends only on the band that
    // SeverityOfWear finds.
    _wearLabel->SetText(WriteByPattern(aircraft.wear, "0.00") + "%");
    _wearSprite->SetColor(Helper::MaintenanceColors::GetColorWithSeverity(SeverityOfWear(aircraft.wear)));
    _paxLabel->SetText(DomainFormatter::FormatSeats(eco, business, first));
    _cargoLabel->SetText(Format("{0} t", aircraft.payload));
    // The gauge gets the same number as its text, in percent and not as a share of 1.
    _aircraftUseGauge->SetGaugeFill(
        static_cast<float>(aircraft.utilization),
        Wording::WithValue("Popup/FlightDetails/AircraftUse", Format("{0}%", aircraft.utilization)));
  }

  // Shows the result from the top down: turnover and its parts, the costs, what is left, then the
  // sales by class.
  void UpdateBottomPanel() {
    const auto& [turnover, flightCost, benefits] = _flightDetails.financialDetails;
    // Unpacks the total, the price for each class and the quantity carried. Like the line above,
    // it relies on the order of the fields.
    const auto& [total, prices, carried] = turnover.carriedCa;
    _turnoverLabel->SetText(Wording::Dollars(turnover.ca));
    _ticketSalesLabel->SetText(Wording::Dollars(total));
    _ancillaryIncomeLabel->SetText(Wording::Dollars(turnover.additionalIncome));
    // Costs arrive as positive numbers and are turned negative by Cost, so 1,200 is written as
    // -1,200. The result further down is shown with the sign it comes with.
    _flightCostLabel->SetText(Cost(flightCost.totalCost));
    _fuelCostLabel->SetText(Cost(flightCost.kerozeneCost));
    _airportCostLabel->SetText(Cost(flightCost.taxCost));
    _otherCostLabel->SetText(Cost(flightCost.paxCost));
    ShowAmount(*_flightResultLabel, benefits, CVColors::PositiveNumberColor);

    constexpr const char* passengers = "Popup/FlightDetails/PriceAndPassagers";
    // The same total as in the ticket sales label above, repeated as the heading figure for the
    // classes.
    _totalTicketSaleLabel->SetText(Wording::Dollars(total));
    _ecoTicketLabel->SetText(Sold(passengers, prices.priceEco, carried.eco));
    _businessTicketLabel->SetText(Sold(passengers, prices.priceBus, carried.bus));
    _firstClassTicketLabel->SetText(Sold(passengers, prices.priceFirst, carried.first));
    // Cargo has its own sentence, because its quantity is a weight and not a number of passengers.
    _cargoTicketLabel->SetText(Sold("Popup/FlightDetails/PriceAndWeight", prices.pricePayload, carried.payload));
  }
  static std::string Cost(std::int64_t cost) { return Wording::Dollars(-cost); }
  // Puts price and quantity side by side in one translated sentence, without multiplying them: 150
  // and 80 appear as those two numbers. The key's text must contain #PRICE and #NUMBER for them to
  // show.
  static std::string Sold(std::string_view key, int price, int number) {
    return Wording::Sentence(key, {{"#PRICE", Wording::Dollars(price)}, {"#NUMBER", Wording::Count(number)}});
  }

  void UpdateRoundTripInfoPanel() {
    const FlightDetail::StepsDateTime& at = _flightDetails.stepsDateTime;
    // The way out starts at the first airport and the way back at the second. The braces follow
    // the order of the labels in FlightLegView: boarding, take-off, landing, end of landing.
    _outbound->Init(_flightDetails.line.airportOne, {at.boarding1, at.takeOff1, at.landing1, at.endOfLanding1});
    _return->Init(_flightDetails.line.airportTwo, {at.boarding2, at.takeOff2, at.landing2, at.endOfLanding2});
  }

  Ref<Engine::Label> _flightNumberLabel, _routeAirportLabel;
  Ref<UIElementToggler> _followFlightToggler;

  Ref<Engine::Label> _aircraftNameModelLabel, _aircraftCategoryLabel, _hubLabel, _aircraftRangeLabel;
  Ref<Engine::Label> _wearLabel, _paxLabel, _cargoLabel;
  Ref<Engine::RawImage> _aircraftTexture, _hubFlagTexture;
  Ref<Engine::Image> _wearSprite;
  Ref<UIGauge> _aircraftUseGauge;

  Ref<Engine::Label> _turnoverLabel, _ticketSalesLabel, _ancillaryIncomeLabel;
  Ref<Engine::Label> _flightCostLabel, _fuelCostLabel, _airportCostLabel, _otherCostLabel, _flightResultLabel;
  Ref<Engine::Label> _totalTicketSaleLabel, _ecoTicketLabel, _businessTicketLabel, _firstClassTicketLabel;
  Ref<Engine::Label> _cargoTicketLabel;
  // Two objects of the same class; only the airport and the times given to them differ.
  Ref<FlightLegView> _outbound, _return;

  // The popup's own copy, which the two buttons still read long after InitWithParams has returned.
  // It comes from the parameters and so is not listed in the fields below.
  FlightDetail::ComplexFlightDetail _flightDetails;
};
FIELDS_DEFINED(FlightDetailsPopup, CVPopupStandard, _flightNumberLabel, _routeAirportLabel, _followFlightToggler,
               _aircraftNameModelLabel, _aircraftTexture, _aircraftCategoryLabel, _hubLabel, _hubFlagTexture,
               _aircraftRangeLabel, _wearSprite, _wearLabel, _paxLabel, _cargoLabel, _aircraftUseGauge, _turnoverLabel,
               _ticketSalesLabel, _ancillaryIncomeLabel, _flightCostLabel, _fuelCostLabel, _airportCostLabel,
               _otherCostLabel, _flightResultLabel, _totalTicketSaleLabel, _ecoTicketLabel, _businessTicketLabel,
               _firstClassTicketLabel, _cargoTicketLabel, _outbound, _return)
COMPONENT(FlightDetailsPopup)

}  // namespace
}  // namespace Finance
