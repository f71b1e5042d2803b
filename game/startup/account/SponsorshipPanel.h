#pragma once

#include <cstdint>
#include <functional>

#include "engine/ui/InputField.h"
#include "game/api/RequestErrors.h"
#include "game/foundation/text/UIClock.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/world/records/Account.h"

// What a player gets for friends whom he brings into the game: his code to share, and a field for that of a friend who
// has brought him.
class SponsorshipPanelDisplay : public Component {
 public:
  using Sponsorship = APIJSON::ACCOUNT::SPONSORSHIP::Sponsorship;

  void Init(const Sponsorship& sponsorship);
  void ShareCEOCode();
  void OnValidateSponsorshipButtonClicked();

  FIELDS(SponsorshipPanelDisplay, Component, _canBeSponsoredPanel, _cannotBeSponsoredPanel, _expiredLabel,
         _timeLeftClock, _description, _friendsSponsoredLabel, _moneyCollectedLabel, _ceoCodeLabel, _sponsorCodeInput,
         _validateSponsorCodeButtonToggler)
  OPERATIONS(SponsorshipPanelDisplay, ShareCEOCode, OnValidateSponsorshipButtonClicked)

 private:
  const APIJSON::ACCOUNT::SPONSORSHIP::SponsorshipStatus& Status() const {
    return _sponsorship.sponsorshipProfile.sponsorshipStatus;
  }
  bool CanBeSponsored() const;
  std::string SponseeGain() const;
  std::string GainPerSponsee() const;
  void InitTimeLeftSection();
  void InitPanelInfo();
  void InitAddSponsorSection();
  void OnValidateCodeCouponSuccess(const std::string& message);

  Ref<Engine::Object> _canBeSponsoredPanel;
  Ref<Engine::Object> _cannotBeSponsoredPanel;
  Ref<Engine::Label> _expiredLabel;
  Ref<UIClock> _timeLeftClock;
  Ref<Engine::Label> _description;
  Ref<Engine::Label> _friendsSponsoredLabel;
  Ref<Engine::Label> _moneyCollectedLabel;
  Ref<Engine::Label> _ceoCodeLabel;
  Ref<Engine::InputField> _sponsorCodeInput;
  Ref<UIElementToggler> _validateSponsorCodeButtonToggler;
  Sponsorship _sponsorship;
};

// For subscriptions: what the server refuses goes to `onRefusal`, anything else ends in the default dialog.
inline auto OnRefusal(std::function<void(const Api::WebRequest::ApiException&)> onRefusal) {
  return [onRefusal = std::move(onRefusal)](const std::exception_ptr& error) {
    const auto refusal = Api::WebRequest::RefusalBehind(error);
    refusal ? onRefusal(*refusal) : Api::WebRequest::HandleDefaultError(error);
  };
}
