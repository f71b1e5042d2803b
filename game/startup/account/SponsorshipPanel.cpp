/*
 * Fills the sponsorship panel from one Sponsorship record and handles its two actions, sharing the
 * player's code and entering a friend's. Init stores the record, and the sections and texts are
 * then worked out from that copy through Status(). An accepted friend's code changes the copy and
 * redraws the section for entering one, so the panel is right without a new Init.
 */
#include "game/startup/account/SponsorshipPanel.h"

#include "engine/device/Device.h"
#include "game/api/AccountCalls.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/services/TrackingTools.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/LoadingContainer.h"

COMPONENT(SponsorshipPanelDisplay)

namespace {

// The key is the last part of the path: TextOf("Expired") looks up the sentence at
// Sponsorship/Expired.
std::string TextOf(const std::string& key, const std::vector<Vudide::LocalizedString::Parameter>& values = {}) {
  return Wording::Sentence("MenuRoot/Overlay/SidePanel/AccountManagement/Sponsorship/" + key, values);
}

}  // namespace

// ---------------------------------------------------------------- What it shows

void SponsorshipPanelDisplay::Init(const Sponsorship& sponsorship) {
  // Has to come first, since the three sections below read the stored copy and not the argument.
  _sponsorship = sponsorship;
  InitTimeLeftSection();
  InitPanelInfo();
  InitAddSponsorSection();
}

// True while the player has no sponsor and his deadline still lies ahead. A missing deadline
// counts as closed, and so does the exact moment at which it falls.
bool SponsorshipPanelDisplay::CanBeSponsored() const {
  return !Status().isSponsee && Status().endToBeSponsored &&
         Status().endToBeSponsored.GetDateTime() > _sponsorship.GetIrlDateTime();
}

std::string SponsorshipPanelDisplay::SponseeGain() const { return Wording::Count(Status().sponseeGain.dollar); }
std::string SponsorshipPanelDisplay::GainPerSponsee() const {
  return Wording::Count(Status().sponsorGain.dollarPerSponsor);
}

void SponsorshipPanelDisplay::InitTimeLeftSection() {
  // Past this check endToBeSponsored is known to be set, so its date can be read below.
  if (!CanBeSponsored()) return;
  const auto& payload = Single<LoadingContainer>().Loading1();
  const DateTime now = _sponsorship.GetIrlDateTime();
  // Each step of the way to the registration date may be missing. The clock's span then begins now
  // instead of at the registration.
  const bool isKnown = payload && payload->profile && payload->profile->registrationDate;
  _timeLeftClock->Init(now, isKnown ? payload->profile->registrationDate.GetDateTime() : now,
                       Status().endToBeSponsored.GetDateTime(), "", "", false);
}

void SponsorshipPanelDisplay::InitPanelInfo() {
  const std::int64_t gain = Status().sponsorGain.dollarPerSponsor;
  const std::int64_t sponsees = Status().numberOfSponsees, most = Status().numberMaxOfSponsees;
  _description->SetText(TextOf("Description", {{"#GAIN", GainPerSponsee()}, {"#FRIEND", SponseeGain()}}));
  _friendsSponsoredLabel->SetText(
      TextOf("FriendsSponsored", {{"#REMAINS", Wording::Count(sponsees)}, {"#MAXFRIEND", Wording::Count(most)}}));
  // Both sums are a number of friends times the gain for one. With a gain of 500, 3 friends
  // brought and 10 allowed, the label tells of 1500 out of 5000.
  _moneyCollectedLabel->SetText(
      TextOf("MoneyCollected", {{"#RAISED", Wording::Count(sponsees * gain)}, {"#MAX", Wording::Count(most * gain)}}));
  _ceoCodeLabel->SetText(_sponsorship.sponsorshipProfile.sponsorshipCode);
}

void SponsorshipPanelDisplay::InitAddSponsorSection() {
  _validateSponsorCodeButtonToggler->Enable(CanBeSponsored());
  _canBeSponsoredPanel->SetActive(CanBeSponsored());
  _cannotBeSponsoredPanel->SetActive(!CanBeSponsored());
  // Being a sponsee is looked at before the deadline, so a player who has a sponsor reads
  // "AlreadySponsored" even after the time has run out. The text is set even while its panel may
  // be hidden.
  _expiredLabel->SetText(TextOf(Status().isSponsee ? "AlreadySponsored" : "Expired"));
  _sponsorCodeInput->SetText("");
}

// ---------------------------------------------------------------- His own code

void SponsorshipPanelDisplay::ShareCEOCode() {
  // Here #GAIN is what the friend receives, as the message speaks to him. In the panel's
  // description #GAIN is the player's own gain and the friend's goes under #FRIEND.
  const std::string message =
      TextOf("ShareMessage", {{"#CODE", _sponsorship.sponsorshipProfile.sponsorshipCode}, {"#GAIN", SponseeGain()}});
  Game::Current().Platform().device.Share(TextOf("ShareMessageTitle"), message);
  TrackingTools::TrackEvent("share", {{"method", "Others"}, {"content_type", "CEO-CODE"}});
  MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::SPONSORSHIP_SHARE_CEO_CODE);
}

// ---------------------------------------------------------------- A friend's code

void SponsorshipPanelDisplay::OnValidateSponsorshipButtonClicked() {
  // An empty field is answered here, without a request.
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

// Follows a code that the server has accepted. The reply's own message is shown as the notice,
// while the reward's text is built from the gains in the stored record.
void SponsorshipPanelDisplay::OnValidateCodeCouponSuccess(const std::string& message) {
  Single<ResourcesContainer>().ActualizeResources();
  AudioManager::Instance().PlayOneShot(SoundConstants::SponsorDone);
  MainRouter::InGameNotifHandler().Notify(message, true);
  // Set before the redraw: CanBeSponsored then turns false, which disables the button, swaps the
  // panels and picks the "AlreadySponsored" text.
  _sponsorship.sponsorshipProfile.sponsorshipStatus.isSponsee = true;
  InitAddSponsorSection();
  RewardPopupManager::ShowReward(
      RewardType::Sponsor,
      {.description = TextOf("RewardMessage", {{"#AMOUNT", SponseeGain()}, {"#SPONSORVALUE", GainPerSponsee()}}),
       .buttonArrowVisible = true});
}
