#pragma once

#include "game/company/deliveries/SpeedUpHandler.h"
#include "game/company/research/ResearchViews.h"
#include "game/ui/micro/ConfirmationPopup.h"

// The running research: what it is, what it gives, and how long it still takes.
class ResearchCenterDelivery : public Component {
 public:
  void Init(const DateTime& currentDate, const ResearchRecords& records);
  void RefreshDeliveryGauge(const DateTime& currentDate);
  void DoSpeedUp() { _speedUpHandler->FetchAdsSpeedup(); }
  bool CurrentResearchEnded() const { return _clock->RemainingTimeSpan() <= TimeSpan(); }
  int Price() const { return CurrentResearchEnded() ? 0 : _researchProfile->incomingEvent.amount; }  // in coins
  UIClock& GetClock() const { return *_clock; }
  // The profile has the reply's event by then.
  Signal<SpeedUpHandler::Response>& OnSpeedUpRequestFinishedEvent() { return _onSpeedUpRequestFinishedEvent; }

  FIELDS(ResearchCenterDelivery, Component, _titleLabel, _upgradeLabel, _subtitleLabel, _descriptionLabel, _picture,
         _clock, _speedUpHandler, _deliveryButton, _bonusTable)

 protected:
  void OnCreated() override;

 private:
  void UpdateDeliveryButton();
  void OnSpeedUpRequestFinished(const SpeedUpHandler::Response& reply);

  Ref<Engine::Label> _titleLabel;
  Ref<Engine::Label> _upgradeLabel;
  Ref<Engine::Label> _subtitleLabel;
  Ref<Engine::Label> _descriptionLabel;
  Ref<ResearchPicture> _picture;
  Ref<UIClock> _clock;
  Ref<SpeedUpHandler> _speedUpHandler;
  Ref<Engine::Object> _deliveryButton;  // may be missing
  Ref<Engine::Object> _bonusTable;
  Ptr<APIJSON::RESEARCH::ResearchProfile> _researchProfile;
  Signal<SpeedUpHandler::Response> _onSpeedUpRequestFinishedEvent;
};

// Asks whether to finish the running research now. Its second button is that of the advert.
class ResearchCenterDeliveryPopup : public ConfirmationPopup {
 public:
  // `newResearch` is the name of the step that the player wants to start, or empty.
  void Ask(const ResearchRecords& records, const DateTime& currentDate, const std::string& newResearch, Action finish);
  ResearchCenterDelivery& Panel() const { return *_researchCenterDelivery; }

  FIELDS(ResearchCenterDeliveryPopup, ConfirmationPopup, _researchCenterDelivery)

 private:
  void RefreshConfirmationText();

  Ref<ResearchCenterDelivery> _researchCenterDelivery;
  std::string _newResearch;
};
