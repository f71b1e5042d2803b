#include "game/startup/account/SponsorshipPanel.h"

#include "engine/device/Device.h"
#include "game/api/AccountCalls.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Numbers.h"
#include "game/services/AudioManager.h"
#include "game/services/TrackingTools.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/LoadingContainer.h"

COMPONENT(SponsorshipPanelDisplay)

namespace {

std::string TextOf(std::string_view key) {
  return Translation("MenuRoot/Overlay/SidePanel/AccountManagement/Sponsorship/" + std::string(key));
}
std::string Write(std::int64_t amount) { return CVTools::FormatNumberWithSeparator(static_cast<double>(amount)); }

}  // namespace

// ---------------------------------------------------------------- What it shows

void SponsorshipPanelDisplay::Init(const Sponsorship& sponsorship) {
  _sponsorship = sponsorship;
  InitTimeLeftSection();
  InitPanelInfo();
  InitAddSponsorSection();
}

bool SponsorshipPanelDisplay::CanBeSponsored() const {
  return !Status().isSponsee && Status().endToBeSponsored &&
         Status().endToBeSponsored.GetDateTime() > _sponsorship.GetIrlDateTime();
}

std::string SponsorshipPanelDisplay::SponseeGain() const { return Write(Status().sponseeGain.dollar); }
std::string SponsorshipPanelDisplay::GainPerSponsee() const { return Write(Status().sponsorGain.dollarPerSponsor); }

void SponsorshipPanelDisplay::InitTimeLeftSection() {
  if (!CanBeSponsored()) return;
  const auto& payload = Single<LoadingContainer>().Loading1();
  const DateTime now = _sponsorship.GetIrlDateTime();
  const bool isKnown = payload && payload->profile && payload->profile->registrationDate;
  _timeLeftClock->Init(now, isKnown ? payload->profile->registrationDate.GetDateTime() : now,
                       Status().endToBeSponsored.GetDateTime(), "", "", false);
}

void SponsorshipPanelDisplay::InitPanelInfo() {
  const std::int64_t gain = Status().sponsorGain.dollarPerSponsor;
  _description->SetText(
      ReplaceAll(ReplaceAll(TextOf("Description"), "#GAIN", GainPerSponsee()), "#FRIEND", SponseeGain()));
  _friendsSponsoredLabel->SetText(
      ReplaceAll(ReplaceAll(TextOf("FriendsSponsored"), "#REMAINS", Write(Status().numberOfSponsees)), "#MAXFRIEND",
                 Write(Status().numberMaxOfSponsees)));
  _moneyCollectedLabel->SetText(
      ReplaceAll(ReplaceAll(TextOf("MoneyCollected"), "#RAISED", Write(Status().numberOfSponsees * gain)), "#MAX",
                 Write(Status().numberMaxOfSponsees * gain)));
  _ceoCodeLabel->SetText(_sponsorship.sponsorshipProfile.sponsorshipCode);
}

void SponsorshipPanelDisplay::InitAddSponsorSection() {
  _validateSponsorCodeButtonToggler->Enable(CanBeSponsored());
  _canBeSponsoredPanel->SetActive(CanBeSponsored());
  _cannotBeSponsoredPanel->SetActive(!CanBeSponsored());
  _expiredLabel->SetText(TextOf(Status().isSponsee ? "AlreadySponsored" : "Expired"));
  _sponsorCodeInput->SetText("");
}

// ---------------------------------------------------------------- His own code

void SponsorshipPanelDisplay::ShareCEOCode() {
  const std::string message =
      ReplaceAll(ReplaceAll(TextOf("ShareMessage"), "#CODE", _sponsorship.sponsorshipProfile.sponsorshipCode), "#GAIN",
                 SponseeGain());
  Game::Current().Platform().device.Share(TextOf("ShareMessageTitle"), message);
  TrackingTools::TrackEvent("share", {{"method", "Others"}, {"content_type", "CEO-CODE"}});
  MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::SPONSORSHIP_SHARE_CEO_CODE);
}

// ---------------------------------------------------------------- A friend's code

void SponsorshipPanelDisplay::OnValidateSponsorshipButtonClicked() {
  if (_sponsorCodeInput->Text().empty()) {
    return MainRouter::InGameNotifHandler().Notify(TextOf("ErrorNoCode"), false);
  }
  Api::AccountCalls::ValidatePromotionalCode(_sponsorCodeInput->Text(), true) |
      Subscribe(
          Lifetime(),
          [this](const APIJSON::ACCOUNT::COUPON_CODE::CouponCode& reply) {
            OnValidateCodeCouponSuccess(reply.message);
          },
          OnRefusal([](const Api::WebRequest::ApiException& refusal) {
            MainRouter::InGameNotifHandler().Notify(ApiExtensions::GetErrorMessage(refusal.BaseMessage), false);
            AudioManager::Instance().PlayErrorSound();
          }));
}

void SponsorshipPanelDisplay::OnValidateCodeCouponSuccess(const std::string& message) {
  Single<ResourcesContainer>().ActualizeResources();
  AudioManager::Instance().PlayOneShot(SoundConstants::SponsorDone);
  MainRouter::InGameNotifHandler().Notify(message, true);
  _sponsorship.sponsorshipProfile.sponsorshipStatus.isSponsee = true;
  InitAddSponsorSection();
  RewardPopupManager::ShowReward(
      RewardType::Sponsor, {.description = ReplaceAll(ReplaceAll(TextOf("RewardMessage"), "#AMOUNT", SponseeGain()),
                                                      "#SPONSORVALUE", GainPerSponsee()),
                            .buttonArrowVisible = true});
}
