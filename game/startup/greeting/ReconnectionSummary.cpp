/*
 * Puts an airline's figures into the summary's labels and switches its parts on or off. Show plays
 * the sounds, decides what is visible and leaves the wording to WriteTexts, which touches nothing
 * but texts and so can run again when the language changes. The wheel has its own method, since
 * its data come from another source than the profile.
 */
#include "game/startup/greeting/ReconnectionSummary.h"

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"

COMPONENT(ReconnectionSummary)

namespace {

// In dollars, and the bound itself counts: 3,000,000 brings the second sound, 2,999,999 doesn't.
constexpr double MoneyDropProfits = 3'000'000;

std::string Dollars(double amount) { return EmojiConstants::FormatOldEmojisToNews(Wording::Dollars(amount)); }
std::string WithDollars(const char* key, std::int64_t amount) {
  return Wording::Sentence(key, {{"#AMOUNT", Dollars(static_cast<double>(amount))}});
}

}  // namespace

void ReconnectionSummary::Show(const Profile& profile) {
  AudioManager::Instance().PlayOneShot(SoundConstants::Login);
  _incidentsObject->SetActive(profile.flightsSince.nbOfIncident > 0);
  // The profit arrives as text. If it can't be parsed, the label keeps its former colour, and
  // WriteTexts leaves its former text as well.
  if (const auto profits = Engine::ParseDouble(profile.flightsSince.flightsBenefSince)) {
    if (*profits >= MoneyDropProfits) AudioManager::Instance().PlayOneShot(SoundConstants::MoneyDrop);
    _incomeLabel->SetColor(profile.money < 0 ? CVColors::NegativeRedColor : CVColors::BaseImportantColor);
  }
  WriteTexts(profile);
  _elementResizer->SetSize({.showFlights = profile.flightsSince.flightsCount > 0,
                            .showIncome = profile.money != 0,
                            .showRanking = profile.structuralProfit != 0});
}

void ReconnectionSummary::WriteTexts(const Profile& profile) {
  const auto& flights = profile.flightsSince;
  _flightsLabel->SetText(Wording::Count(flights.flightsCount));
  _passengersLabel->SetText(Wording::Count(flights.paxCarried));
  _cargoLabel->SetText(Wording::Count(flights.payloadCarried));
  _incidentsLabel->SetText(
      Wording::Sentence("Popup/ReconnectionPopup/Incidents", {{"#NB", Wording::Count(flights.nbOfIncident)}}));
  if (const auto profits = Engine::ParseDouble(flights.flightsBenefSince)) _incomeLabel->SetText(Dollars(*profits));
  _turnoverLabel->SetText(WithDollars("Popup/ReconnectionPopup/CA", profile.flightsCa));
  _rankingLabel->SetText(Format("{0} / {1}", Wording::Count(profile.rank), Wording::Count(profile.maxRank)));
  _structuralFundsLabel->SetText(WithDollars("Popup/ReconnectionPopup/TS", profile.structuralProfit));
}

void ReconnectionSummary::ShowWheel(const Wheel& wheel) {
  _wheelObject->SetActive(true);
  _tcWheelMultipliersObject->SetActive(wheel.IsAllowToPlay);
  _tcWheelAlreadyPlayedObject->SetActive(!wheel.IsAllowToPlay);
  // The multipliers are set in both cases, whether the wheel may still be played or not.
  _tcWheelMultiplier->SetMultiplier(wheel.Multipliers, wheel.MultiplierBonus);
}
