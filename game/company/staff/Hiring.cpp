// "Staff Hiring": agency workers become recruits.
#include "game/api/ConsumeCalls.h"
#include "game/api/StaffCalls.h"
#include "game/company/staff/Retirement.h"
#include "game/company/staff/StaffPopups.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/navigation/Navigator.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/ui/shared/PriceAlterable.h"

namespace {

// Lets the player turn a number of agency workers into recruits and previews the result. The
// slider's amount is the one source for that number: OnSliderValueChanged derives the cost, both
// head counts and both salaries from it. OnHireButtonClicked then leads to Hire, directly or by
// way of the confirmation, and OnHired shows the reward on the next screen.
class StaffHiringPopup : public CVPopupStandard, public TeachingFunnels::IPriceAlterable {
 public:
  static constexpr int SliderMinStepValue = 1;

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _staff = hash.Get<Ptr<StaffPopups::Totals>>("staffData");
    _recruits = hash.Get<Ptr<StaffPopups::Level>>("staffRecruitCourse");
    InitPanels();
  }

  // Until the slider moves again.
  void SetPrice(std::int64_t newPrice) override {
    // The check of funds and the confirmation text read _hiringCost too, so they agree with the
    // label.
    _hiringCost = newPrice;
    _costLabel->SetText(Wording::Dollars(newPrice));
  }
  void ResetPrice() override { OnSliderValueChanged(); }

  void OnSliderValueChanged() {
    const auto hired = static_cast<double>(HiringNumber());
    // The fraction is cut off: a product of 7.5 costs 7.
    _hiringCost = static_cast<std::int64_t>(RecruitsCourse().trainingCost * hired);
    _numberLabel->SetText(Wording::Count(HiringNumber()));
    _costLabel->SetText(Wording::Dollars(_hiringCost));
    _hireButton->SetInteractable(HiringNumber() > 0);

    // From here on the figures are those after the hiring: with 10 available and 4 chosen, 6 are
    // left.
    _agencyCount->SetText(Wording::Count(InitAgencyWorkers() - HiringNumber()));
    _agencySalary->SetText(
        Wording::PerDay(_staff->totalSalaryAgencyWorkers - HiringNumber() * _staff->salaryAgencyWorkers));
    _recruitsCount->SetText(Wording::Count(_staff->iataTotalWorkers + HiringNumber()));
    // The agency's part is taken out of the total and the new recruits are added: 1000 in all, 300
    // of it for the agency, and 4 recruits at 50 give 900.
    _recruitsSalary->SetText(Wording::PerDay(_staff->totalSalaryPerDay - _staff->totalSalaryAgencyWorkers +
                                             static_cast<std::int64_t>(RecruitsCourse().salary * hired)));
  }

  void OnHireButtonClicked() {
    // A hiring that costs nothing skips both the check of funds and the confirmation.
    if (_hiringCost < 1) return Hire();
    if (MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::Dollars, _hiringCost)) return;
    _confirmationPopup->UpdatePopupContentLabel(
        Wording::Sentence("Popup/StaffHiringPopup/ConfirmationPopup/Description",
                          {{"#NRECRUITS", Wording::Count(HiringNumber())}, {"#COST", Wording::Dollars(_hiringCost)}}));
    _confirmationPopup->SetAction1([this] { Hire(); });
    _confirmationPopup->Open("Popup/StaffHiringPopup/ConfirmationPopup/Title");
  }

  void CloseRewardAndGoToStaffHomePage() {
    RewardPopupManager::CloseSmallReward();
    PopupOpener::OpenStaffGeneralInformations();
  }

  FIELDS(StaffHiringPopup, CVPopupStandard, _agencyCount, _agencySalary, _recruitsCount, _recruitsSalary, _numberLabel,
         _costLabel, _noAgencyWorker, _agencyBlock, _activeStyle, _inactiveStyle, _hireButton, _slider,
         _confirmationPopup, _screenAfterHiring)
  OPERATIONS(StaffHiringPopup, OnHireButtonClicked, CloseRewardAndGoToStaffHomePage)

 private:
  void OnCreated() override {
    _slider->AmountChanged().Add(Lifetime(), [this] { OnSliderValueChanged(); });
  }

  // Needs a level with at least one course, as front on an empty list is undefined.
  const StaffPopups::Course& RecruitsCourse() const { return _recruits->courses.front(); }
  std::int64_t InitAgencyWorkers() const {
    // Frozen agency workers are not on offer: 12 in all with 5 frozen leave 7.
    return _staff->iataTotalAgencyWorkers - _staff->iataTotalFrozenAgencyWorkers;
  }
  bool CanHire() const { return InitAgencyWorkers() > 0; }
  std::int64_t HiringNumber() const { return _slider->Amount(); }

  void InitPanels() {
    _agencyBlock->SetStyle(CanHire() ? _activeStyle : _inactiveStyle);
    _noAgencyWorker->SetActive(!CanHire());
    _slider->SetStep(SliderMinStepValue);
    // More frozen workers than present would give a negative upper bound, so it is held at 0.
    _slider->SetBounds(0, std::max<std::int64_t>(InitAgencyWorkers(), 0));
    _slider->EnableSlider(CanHire());
    // Called directly, since the labels must be filled even if the slider's amount did not change.
    OnSliderValueChanged();
  }

  void Hire() {
    // Sends the number alone; neither _hiringCost nor a price from SetPrice goes along.
    Api::StaffCalls::Hiring(HiringNumber()) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(),
                                               [this](const APIJSON::IATA::HireResult& reply) { OnHired(reply); });
  }

  void OnHired(const APIJSON::IATA::HireResult& reply) {
    // It is not open when a free hiring went past it.
    if (_confirmationPopup->IsOpen()) _confirmationPopup->Close();
    Reward reward = StaffReward(Wording::WithValue("Popup/StaffHiringPopup/Reward/Description",
                                                   WriteNumber(reply.resumeOfAction.totalWorkersToHire)));
    reward.footerButtonText = Translation("Popup/StaffHiringPopup/Reward/Footer");
    // The reward waits for the next screen, so the callback holds its own copy: the local one may
    // be gone by then.
    Navigator::NavigateToScreen(*_screenAfterHiring, [reward] {
      RewardPopupManager::ShowReward(RewardType::Hiring, reward);
      Single<ResourcesContainer>().ActualizeResources();
    });
  }

  Ref<Engine::Label> _agencyCount;
  Ref<Engine::Label> _agencySalary;
  Ref<Engine::Label> _recruitsCount;
  Ref<Engine::Label> _recruitsSalary;
  Ref<Engine::Label> _numberLabel;
  Ref<Engine::Label> _costLabel;
  Ref<Engine::Object> _noAgencyWorker;
  Ref<UISpriteStyleApplier> _agencyBlock;
  Ref<UISpriteStyleData> _activeStyle;
  Ref<UISpriteStyleData> _inactiveStyle;
  Ref<Engine::Button> _hireButton;
  Ref<AmountSlider> _slider;
  Ref<ConfirmationPopup> _confirmationPopup;
  Ref<StringVariable> _screenAfterHiring;

  Ptr<StaffPopups::Totals> _staff;
  Ptr<StaffPopups::Level> _recruits;
  std::int64_t _hiringCost = 0;
};
COMPONENT(StaffHiringPopup)

}  // namespace
