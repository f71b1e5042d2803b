/*
 * Shows the running research with its countdown, and asks the player whether to finish it early.
 * The panel takes the profile from the records by pointer, and an advert that shortens the wait
 * puts its new event into that profile. The clock decides whether the research has ended, and with
 * it the price and the button's text. The popup builds its question from the panel's price and
 * writes it again when the advert's reply arrives or the clock runs out.
 */
#include "game/company/research/ResearchDelivery.h"

#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

COMPONENT(ResearchCenterDelivery)
COMPONENT(ResearchCenterDeliveryPopup)

// ---------------------------------------------------------------- The panel

void ResearchCenterDelivery::OnCreated() {
  _speedUpHandler->OnSpeedUpRequestFinished().Add(
      Lifetime(), [this](const SpeedUpHandler::Response& reply) { OnSpeedUpRequestFinished(reply); });
  // The price drops to zero at this moment, so the button must change from the price to the
  // confirmation.
  _clock->ClockFinishRunningEvent().Add(Lifetime(), [this] { UpdateDeliveryButton(); });
}

void ResearchCenterDelivery::Init(const DateTime& currentDate, const ResearchRecords& records) {
  _researchProfile = records.profile;
  _speedUpHandler->Init(SingleDeliveryData(_researchProfile->incomingEvent));
  // There may be no match in the trees. Then the event's own label serves as the title, the step
  // and subtitle stay empty, and the bonus table gets a default step.
  const ResearchPlace running = records.RunningResearch();
  _titleLabel->SetText(running ? running.item->title : _researchProfile->incomingEvent.label);
  _upgradeLabel->SetText(running ? ResearchCenterConstants::StepText(*running.item, *running.step) : "");
  _subtitleLabel->SetText(running ? running.item->subtitle : "");
  _descriptionLabel->SetText(_researchProfile->description);
  _picture->Show(_researchProfile->picturePath, running.Category());
  ResearchCenterCaractBonusElement::InitList(*_bonusTable, running ? *running.step : APIJSON::RESEARCH::Step(),
                                             records);
  RefreshDeliveryGauge(currentDate);
}

void ResearchCenterDelivery::RefreshDeliveryGauge(const DateTime& currentDate) {
  // The countdown has to start first, because the button's text depends on the clock's remaining
  // time.
  StartCountdown(*_clock, SingleDeliveryData(_researchProfile->incomingEvent), currentDate);
  UpdateDeliveryButton();
}

void ResearchCenterDelivery::UpdateDeliveryButton() {
  if (!_deliveryButton) return;
  SetTextOf(*_deliveryButton,
            CurrentResearchEnded()
                ? Translation("Popup/ResearchCenterPopup/Home/ConfirmLastResearch")
                : Wording::WithValue("Popup/ResearchCenterPopup/Home/InstantDeliveryButton", WriteNumber(Price())));
}

void ResearchCenterDelivery::OnSpeedUpRequestFinished(const SpeedUpHandler::Response& reply) {
  // Without validation the event is still running, so its new data replaces the old and the
  // countdown restarts from the reply's date. Listeners are told afterwards and therefore read the
  // new price.
  if (!reply.SpeedUpEventHasBeenValidated()) {
    _researchProfile->incomingEvent = reply.incomingEvent;
    RefreshDeliveryGauge(reply.GetIrlDateTime());
  }
  _onSpeedUpRequestFinishedEvent(reply);
}

// ---------------------------------------------------------------- The question

void ResearchCenterDeliveryPopup::Ask(const ResearchRecords& records, const DateTime& currentDate,
                                      const std::string& newResearch, Action finish) {
  // A second question while one is open would add the handlers below again.
  if (IsOpenProperty().Value()) return;
  _newResearch = newResearch;
  SetAction1([this, finish = std::move(finish)] {
    // The action runs before the popup closes, so it can still read the price from the panel.
    finish();
    Close();
  });
  SetAction2(Action(&Panel(), &ResearchCenterDelivery::DoSpeedUp));
  SetActionLabel2(Translation("Research/WatchAdvert"));
  Open(newResearch.empty() ? "MicroPopup/AnotherResearch/FinishCurrent/Title" : "MicroPopup/AnotherResearch/Title");
  // The panel must have its profile and clock before the text is written, because the cost comes
  // from them.
  Panel().Init(currentDate, records);
  Panel().OnSpeedUpRequestFinishedEvent().Add(Disposable(), [this](const SpeedUpHandler::Response& reply) {
    // A validated event is over and leaves nothing to ask; otherwise the cost may have changed.
    reply.SpeedUpEventHasBeenValidated() ? Close() : RefreshConfirmationText();
  });
  Panel().GetClock().ClockFinishRunningEvent().Add(Disposable(), [this] { RefreshConfirmationText(); });
  RefreshConfirmationText();
}

void ResearchCenterDeliveryPopup::RefreshConfirmationText() {
  const auto withCost = [this](std::string_view key) {
    return Wording::Sentence(key, {{"#COST", Wording::Coins(Panel().Price())}});
  };
  // Without a new research the question names the cost and the button just says yes. With one, the
  // question names the new research and the cost moves to the button.
  if (_newResearch.empty()) {
    UpdatePopupContentLabel(withCost("MicroPopup/AnotherResearch/FinishCurrent"));
    SetActionLabel1(Translation(YesKey));
  } else {
    UpdatePopupContentLabel(Wording::Sentence("MicroPopup/AnotherResearch/StartNew", {{"#NEW", _newResearch}}));
    SetActionLabel1(withCost("MicroPopup/AnotherResearch/Finish"));
  }
}
