// The first page of the research centre: the daily budget and the running research.
#include "game/api/ResearchCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/company/research/ResearchDelivery.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/popups/MainRouter.h"

namespace {

// ShowBudget gives this step to the slider and BudgetOnSlider calculates with it too, so both
// follow a change made here.
constexpr int BudgetSliderStep = 20000;

// Display has to run first: it fills _records and _requestTime, which the two tap operations read.
// The page changes the profile in one place only, the success callback of ConfirmDailyBudget.
// Until then a moved slider alters just the labels and the confirm button.
class ResearchCenterHomeCat : public CVPopupCat {
 public:
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override {
    CVPopupCat::Display(parent, catParams, withLoading);
    // These have to be read before ShowBudget and ShowRunningResearch, which both go straight to
    // _records.profile.
    _records = ResearchRecords::FromTable(catParams);
    _requestTime.SetTime(catParams.Get<DateTime>("requestIRLDate"));
    ShowBudget();
    ShowRunningResearch();
    return this;
  }

  // The amount is read once, before sending, because the slider can still be moved while the
  // request is under way. Say 40000 is sent and the slider then goes to 60000: on success the
  // profile gets 40000, and the button is enabled because 60000 is still unconfirmed.
  void ConfirmDailyBudget() {
    if (_sendingBudget.Occupied()) return;  // there is no loader in the way of a second tap
    const int requestedBudget = BudgetOnSlider();
    const auto onSuccess = [this, requestedBudget] {
      MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::BUDGET);
      // This has to follow the server's yes, since HandleOnBudgetSliderChange takes the profile's
      // budget as the confirmed one.
      _records.profile->budget = requestedBudget;
      _confirmBudgetButtonToggler->Enable(requestedBudget != BudgetOnSlider());
    };
    // A failure leaves the profile and the button as they are, so the same amount can be sent
    // again.
    const auto onFailure = [] { MainRouter::InGameNotifHandler().NotifyFailed(InGameNotifHandler::Type::BUDGET); };
    _sendingBudget.Set(Api::ResearchCalls::SendResearchBudget(requestedBudget, false) |
                       Subscribe(onSuccess, onFailure));
  }

  // The order of the tests matters. A research that has already ended is finished without looking
  // at the price, then a lack of resources stops the tap with its own overlay, and only after that
  // is the player asked. The popup gets FinishCurrentResearch as its action.
  void DoInstantDelivery() {
    if (_researchCenterDelivery->CurrentResearchEnded()) return FinishCurrentResearch();
    const int price = _researchCenterDelivery->Price();
    if (MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ZURedod, price)) return;
    _confirmationPopup->Ask(_records, _requestTime.Time(), "",
                            Action(this, &ResearchCenterHomeCat::FinishCurrentResearch));
  }

  FIELDS(ResearchCenterHomeCat, CVPopupCat, _totalResearchLabel, _exchangeRateLabel, _dailyBudgetLabel,
         _dailyConversionLabel, _budgetSlider, _confirmBudgetButtonToggler, _lastResearchDetailPanel,
         _noLastResearchPanel, _researchCenterDelivery, _confirmationPopup)
  OPERATIONS(ResearchCenterHomeCat, ConfirmDailyBudget, DoInstantDelivery)

 private:
  void ShowBudget() {
    const APIJSON::RESEARCH::ResearchProfile& profile = *_records.profile;
    // A negative maximum becomes 0, so the upper bound never falls below the lower one.
    _budgetSlider->SetBounds(0, std::max(profile.budgetMax, 0));
    _budgetSlider->SetStep(BudgetSliderStep);
    _budgetSlider->SetAmount(profile.budget);
    _budgetSlider->AmountChanged().Add(Disposable(), [this] { HandleOnBudgetSliderChange(); });
    // Nothing has been changed by the player yet. From here on HandleOnBudgetSliderChange decides
    // about the button.
    _confirmBudgetButtonToggler->Enable(false);
    _totalResearchLabel->SetText(InResearchDollars(profile.researchDollars));
    const std::string rate = WriteNumber(profile.rate, {.maxDecimals = 4}, Culture::OfPlayer().numbers);
    _exchangeRateLabel->SetText(Wording::Dollars(1) + " = " + rate + ":rdollars:");
    ShowDailyLabels(profile.budget);
  }

  int BudgetOnSlider() const { return static_cast<int>(_budgetSlider->Amount() / BudgetSliderStep * BudgetSliderStep); }

  // The button is enabled only while the slider differs from the confirmed budget. With 40000
  // confirmed, moving to 60000 enables it and moving back to 40000 disables it.
  void HandleOnBudgetSliderChange() {
    ShowDailyLabels(BudgetOnSlider());
    _confirmBudgetButtonToggler->Enable(BudgetOnSlider() != _records.profile->budget);
  }

  void ShowDailyLabels(int budget) {
    _dailyBudgetLabel->SetText(Wording::Dollars(budget));
    // The rate is widened to double before the multiplication, and the product is rounded to a
    // whole amount: a rate of 0.25 and a budget of 20000 give 5000.
    _dailyConversionLabel->SetText(InResearchDollars(std::round(double{_records.profile->rate} * budget)));
  }

  void ShowRunningResearch() {
    const bool isRunning = _records.profile->isUnderResearch;
    _lastResearchDetailPanel->SetShown(isRunning);
    _noLastResearchPanel->SetShown(!isRunning);
    // Without a running research the delivery is not initialised at all; its panel is hidden by
    // then.
    if (!isRunning) return;
    _confirmationPopup->Panel().OnSpeedUpRequestFinishedEvent().Add(
        Disposable(), [this](const SpeedUpHandler::Response& reply) {
          // Only a speed-up that was not validated moves the gauge, using the server's time from
          // the reply.
          if (!reply.SpeedUpEventHasBeenValidated())
            _researchCenterDelivery->RefreshDeliveryGauge(reply.GetIrlDateTime());
        });
    _researchCenterDelivery->Init(_requestTime.Time(), _records);
  }

  void FinishCurrentResearch() {
    if (Doors::GuidedTourInProgress()) return Doors::ConfirmEndOfGuidedTour();
    // DoInstantDelivery does not test this itself, and the profile is shared with other pages, so
    // it is tested again at the moment of finishing.
    if (!_records.profile->isUnderResearch) return;
    // The id is copied out first, so that nothing of this page is needed once the popups are
    // closed.
    const int eventId = _records.profile->incomingEvent.id;
    CloseAllScreensAndPopups();
    WaitingList::ValidateTaskSingle(eventId);
  }

  Ref<Engine::Label> _totalResearchLabel;
  Ref<Engine::Label> _exchangeRateLabel;
  Ref<Engine::Label> _dailyBudgetLabel;
  Ref<Engine::Label> _dailyConversionLabel;
  Ref<AmountSlider> _budgetSlider;
  Ref<UIElementToggler> _confirmBudgetButtonToggler;
  Ref<Engine::Group> _lastResearchDetailPanel;
  Ref<Engine::Group> _noLastResearchPanel;
  Ref<ResearchCenterDelivery> _researchCenterDelivery;
  Ref<ResearchCenterDeliveryPopup> _confirmationPopup;

  ResearchRecords _records;
  // Holds the budget request with its callbacks, which capture this page. ConfirmDailyBudget
  // refuses a new request while it is occupied.
  LifetimeSlot _sendingBudget;
  ServerTime _requestTime;  // runs on from the date that the centre has handed over
};
COMPONENT(ResearchCenterHomeCat)

}  // namespace
