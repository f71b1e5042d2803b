// "Staff Training Retirement Distribution": how many employees of a course are trained into which, or retired.
#include "game/api/ConsumeCalls.h"
#include "game/api/StaffCalls.h"
#include "game/company/FixedRows.h"
#include "game/company/ServerPicture.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/company/staff/Retirement.h"
#include "game/company/staff/training/Confirmations.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Nouns.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/navigation/Navigator.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DataContainer.h"

namespace StaffPopups {
namespace {

using APIJSON::IATA::IATACarac;
using APIJSON::IATA::RetireResult;
using APIJSON::IATA::TrainResult;

// ---------------------------------------------------------------- A course

class StaffTrainingRetirementDistributionListElement : public Component {
 public:
  // Workers move one at a time at the least; the slider has no fractions of them.
  static constexpr int MinStepSlider = 1;

  // Raised after the player moves the slider or edits the field, but not by ResetSlider. So the
  // popup can reset other rows while it handles this signal without being called again for them.
  Signal<> OnChangedByPlayer;

  // Prepares the row for either mode; the course is the one trained into, or the one retired from.
  // It ends at zero workers, with the button disabled.
  void Init(const Course& course, std::int64_t nWorkerMax, bool isRetire) {
    _title->SetText(course.label);
    _maximumLabel->SetText(" / " + Wording::Count(nWorkerMax));
    SetTextOf(*_button->Object(),
              Translation(isRetire ? "MicroPopup/AutomaticRetirement/Retire" : "Popup/StaffTrainingHomePopup/Confirm"));
    // A copy, because the filter below would otherwise delete characteristics from the shared
    // course.
    std::vector<IATACarac> impacts = course.caracArray;
    // Keeps the impacts above zero; zero and negative ones get no row.
    std::erase_if(impacts, [](const IATACarac& carac) { return !(carac.value > 0); });
    InitFixedRows(_impacts, impacts);
    _slider->SetStep(MinStepSlider);
    // The bounds must be in place before the reset, which reads the slider's amount back into the
    // field and the button.
    _slider->SetBounds(0, nWorkerMax);
    ResetSlider();
  }

  std::int64_t CurrentWorkerNumber() const { return _slider->Amount(); }
  void ResetSlider() { SetWorkerNumber(0); }  // nobody hears of it

  FIELDS(StaffTrainingRetirementDistributionListElement, Component, _title, _maximumLabel, _button, _input, _slider,
         _impacts)

 private:
  void OnCreated() override {
    _slider->AmountChanged().Add(Lifetime(), [this](std::int64_t workers) { OnPlayerChose(workers); });
    // Text that isn't a number counts as zero workers. It takes the same path as the slider, so
    // both inputs end up showing the same amount.
    _input->Changed().Add(
        Lifetime(), [this](const std::string& text) { OnPlayerChose(AmountField::ReadSigned(text).value_or(0)); });
  }

  void OnPlayerChose(std::int64_t workers) {
    // First the amount, then the signal: the popup's handler reads CurrentWorkerNumber and would
    // otherwise get the old one.
    SetWorkerNumber(workers);
    OnChangedByPlayer();
  }

  void SetWorkerNumber(std::int64_t workers) {
    _slider->SetAmount(workers);
    // Writes back the slider's amount and not the argument, so the field agrees with whatever the
    // slider accepted.
    AmountField::Write(*_input, CurrentWorkerNumber());
    _button->SetInteractable(CurrentWorkerNumber() > 0);
  }

  Ref<Engine::Label> _title;
  Ref<Engine::Label> _maximumLabel;
  Ref<Engine::Button> _button;
  Ref<Engine::InputField> _input;
  Ref<AmountSlider> _slider;
  std::vector<Ref<StaffIATACaracImpactElement>> _impacts;
};
COMPONENT(StaffTrainingRetirementDistributionListElement)

// A characteristic of the domain: as it is, and as it would be.
class StaffTrainingBonusElement : public Component {
 public:
  // Sets the start value, which stays as it is while the player tries out amounts; Show updates
  // the rest.
  void Init(const IATACarac& carac) {
    _caracInfo->Init(carac);
    IATAConstants::ApplyCaractValueLabel(*_startValueLabel, carac.value, carac.name, false);
  }

  // The gauge gets the exact value, while colour and arrow follow whole points. From 12.1 to 12.9
  // the gauge moves, but both are cut to 12, so the label stays dark and the arrow hidden; from
  // 12.6 to 13.1 is one whole point more.
  void Show(const IATACarac& carac, float value, int wholePointsMore) {
    _caracInfo->UpdateGauge(value, carac.name);
    _currentValueLabel->SetColor(wholePointsMore == 0 ? CVColors::BaseDarkColor
                                                      : ServicesConstants::GetCaractColor(wholePointsMore, carac.name));
    _arrow->SetActive(wholePointsMore != 0);
  }

  FIELDS(StaffTrainingBonusElement, Component, _caracInfo, _startValueLabel, _currentValueLabel, _arrow)

 private:
  Ref<StaffIATACaracElement> _caracInfo;
  Ref<Engine::Label> _startValueLabel;
  Ref<Engine::Label> _currentValueLabel;
  Ref<Engine::Object> _arrow;  // between the two
};
COMPONENT(StaffTrainingBonusElement)

// ---------------------------------------------------------------- The popup

void RefreshAirlineStatsAndBalances(const Nested<APIJSON::EVENT::AirlineStats>& stats) {
  // The reply may come without statistics; the resources are brought up to date either way.
  if (stats) Single<AirlineInfo>().RefreshAirlineStats(*stats);
  Single<ResourcesContainer>().ActualizeResources();
}

class StaffTrainingRetirementDistributonPopup : public CVPopupStandard {
  using Row = StaffTrainingRetirementDistributionListElement;

 public:
  static constexpr double WarningDisplayTimeSec = 3;
  // What the panel under the choice says. NotVisible leaves the place to the help text,
  // TooManyManagers is a standing warning, OneTraining goes away by itself, and
  // AboutToTrainTooManyManagers depends on the amount chosen.
  enum class BottomPanelState { NotVisible, TooManyManagers, OneTraining, AboutToTrainTooManyManagers };

  void InitWithParams(const Parameters& hash) override {
    using IATAConstants::GetEmployeeLevelName;
    _retireMode = hash.Get<bool>("retireMode");
    // A whole new move, so the members not named here, target and workers, drop what an earlier
    // opening left. In retire mode target is never set, and that is how StaffMove tells a
    // retirement from a training.
    _move = {.level = hash.Get<int>("level"),
             .domain = hash.Get<Ptr<Domain>>("coursesTree"),
             .recruits = hash.GetOr<Ptr<Level>>("staffRecruitCourse", nullptr),
             .origin = hash.Get<Ptr<Course>>("course"),
             .staff = hash.Get<Ptr<Totals>>("iataStaff"),
             .config = hash.Get<Ptr<Config>>("iataConfig")};
    HeaderInfo().HeaderMainCategoryTranslationKey =
        GetEmployeeLevelName(_move.level) + " > " +
        (_retireMode ? Translation("BaseTranslation/Retire") : GetEmployeeLevelName(_move.level + 1));
    CVPopupStandard::InitWithParams(hash);

    // The order matters. The rows need their maximum before ChangeTargetCourse resets them, and
    // the preview comes last because it reads the target chosen there.
    InitRightPanel();
    InitRows();
    // The first course is the target until the player touches another. If there is none, target
    // stays unset and the preview shows zeros.
    ChangeTargetCourse(0);
    ChangeBottomPanelState(InitialBottomState());
    ShowPreview();
    const char* help = _retireMode ? "Popup/StaffTrainingRetirementDistributionPopup/Help2"
                                   : "Popup/StaffTrainingRetirementDistributionPopup/Help1";
    _helpLabel->SetText(Translation(help));
    HeaderInfo().SetHelpTranslationKeys({help});
  }

  // One button for both modes; it only opens a confirmation, and nothing is sent before that is
  // accepted.
  void OnTrainButtonClicked() { _retireMode ? AskToRetire() : AskToTrain(); }

  FIELDS(StaffTrainingRetirementDistributonPopup, CVPopupStandard, _rows, _title, _subtitle, _originPicture,
         _originLabel, _targetPicture, _targetLabel, _bonusElements, _costCaption, _costAmount, _dailyCost,
         _trainButton, _helpLabel, _bottomPanel, _warningLabel, _trainingConfirmation, _retirementConfirmation,
         _screenAfterTraining, _screenAfterRetirement)
  OPERATIONS(StaffTrainingRetirementDistributonPopup, OnTrainButtonClicked)

 private:
  void OnCreated() override {
    // Connected here and not in InitWithParams, so that filling the rows again adds no second
    // handler. The index is captured by value and tells the handler which row spoke.
    for (std::size_t i = 0; i < _rows.size(); ++i) {
      _rows[i]->OnChangedByPlayer.Add(Lifetime(), [this, i] { OnDistributionSliderOrInputChanged(i); });
    }
  }

  const std::vector<IATACarac>& Caracs() const { return _move.domain->totalCaracArrayForThisDomain; }
  // Null when retiring, and also when the domain has no level above this one, so callers check
  // CourseCount before they use it.
  Level* NextIATALevel() const { return _retireMode ? nullptr : FindLevel(*_move.domain, _move.level + 1); }
  // Retiring needs a single row, for the course the workers leave. Training has a row for each
  // course of the next level, or none if that level is missing.
  std::size_t CourseCount() const { return _retireMode ? 1 : NextIATALevel() ? NextIATALevel()->courses.size() : 0; }

  void InitRightPanel() {
    const auto text = [this](const char* ofRetirement, const char* ofTraining) {
      return Translation(_retireMode ? ofRetirement : ofTraining);
    };
    _title->SetText(_move.domain->label);
    _subtitle->SetText(text("Popup/StaffTrainingRetirementDistributionPopup/Retire",
                            "Popup/StaffTrainingRetirementDistributionPopup/EmployeeEvolution"));
    _costCaption->SetText(text("Popup/StaffTrainingRetirementDistributionPopup/AtRetirement",
                               "Popup/StaffTrainingRetirementDistributionPopup/Cost"));
    SetTextOf(*_trainButton->Object(),
              text("BaseTranslation/Retire", "Popup/StaffTrainingRetirementDistributionPopup/Train"));
    ShowServerPicture(_move.origin->picture, *_originPicture);
    _originLabel->SetText(_move.origin->label);
    // Writes the start values once; ShowPreview later changes only the gauges, colours and arrows.
    InitFixedRows(_bonusElements, Caracs());
  }

  void InitRows() {
    // Frozen workers can't be moved: 120 with 20 frozen leave 100, and 10 with 15 frozen give 0
    // and not a negative bound. Each row gets the full maximum, since the rows never hold workers
    // together.
    const std::int64_t maximum = std::max<std::int64_t>(_move.origin->workers - _move.origin->frozenWorkers, 0);
    FillFixedRows(_rows, CourseCount(), [&](Row& row, std::size_t i) {
      row.Init(_retireMode ? *_move.origin : NextIATALevel()->courses[i], maximum, _retireMode);
    });
  }

  // Only one course at a time holds workers.
  void ChangeTargetCourse(std::size_t courseIndex) {
    _targetCourseIndex = courseIndex;
    // Without such a course there is neither a picture nor a label to show, and target keeps its
    // value.
    if (courseIndex >= CourseCount()) return;
    // Shares ownership with the domain, so the target is still valid in the copy of the move that
    // waits for the reply.
    if (!_retireMode) _move.target = PartOf(_move.domain, NextIATALevel()->courses[courseIndex]);
    ShowServerPicture(_retireMode ? _move.config->retirePicture : _move.target->picture, *_targetPicture);
    _targetLabel->SetText(_retireMode ? Translation("BaseTranslation/Retire") : _move.target->label);
    // The number of rows in the popup and the number of courses may differ, so the loop stops at
    // the smaller one.
    for (std::size_t i = 0; i < std::min(_rows.size(), CourseCount()); ++i) {
      if (i != courseIndex) _rows[i]->ResetSlider();
    }
  }

  // Runs for each change by the player. It moves the target if another row was touched, takes over
  // the new amount, picks the warning and redraws the preview.
  void OnDistributionSliderOrInputChanged(std::size_t courseIndex) {
    if (courseIndex != _targetCourseIndex) {
      // _move.workers still holds the old row's amount here, which is why it is overwritten only
      // below. With 5 in the first row, touching the second shows the notice and empties the
      // first; with 0 there is nothing to explain.
      if (_move.workers > 0) ChangeBottomPanelState(BottomPanelState::OneTraining);
      ChangeTargetCourse(courseIndex);
    }
    _move.workers = _rows[courseIndex]->CurrentWorkerNumber();
    // The excess can be above zero before anyone is chosen, when the domain already has too many
    // managers; that case has its own standing warning, hence the check for workers.
    if (!_retireMode && _move.workers > 0 && _move.ManagersExcess() > 0) {
      // Called even if the state is already this one, because the number in the text changes with
      // the amount. It also replaces the notice about a single training.
      ChangeBottomPanelState(BottomPanelState::AboutToTrainTooManyManagers);
    } else if (_bottomPanelState == BottomPanelState::AboutToTrainTooManyManagers) {
      ChangeBottomPanelState(InitialBottomState());
    }
    ShowPreview();
  }

  void ShowPreview() {
    // Retirement has no price, so the same label counts those who leave.
    _costAmount->SetText(_retireMode ? Wording::Count(_move.workers) : Wording::Dollars(_move.Cost()));
    const std::int64_t difference = _move.SalaryDifference();
    // The plus marks a rise in daily pay; zero gets no sign.
    _dailyCost->SetText((difference >= 1 ? "+" : "") + Wording::PerDay(difference));
    _trainButton->SetInteractable(_move.workers > 0);
    FillFixedRows(_bonusElements, Caracs().size(), [this](StaffTrainingBonusElement& element, std::size_t i) {
      element.Show(Caracs()[i], _move.BonusAfter(i), _move.DeltaBonusInt(i));
    });
  }

  // ---------------------------------------------------------------- Warnings

  BottomPanelState InitialBottomState() const {
    // Managers come only from professionals in training; at other levels, and when retiring, the
    // domain's excess isn't made worse and isn't mentioned.
    const bool makesManagers = !_retireMode && _move.level == IATAConstants::Professional;
    return makesManagers && _move.domain->managersExcess > 0 ? BottomPanelState::TooManyManagers
                                                             : BottomPanelState::NotVisible;
  }

  void ChangeBottomPanelState(BottomPanelState newState) {
    // The state is stored first because Warning reads it below. Clearing the timer at every change
    // keeps an earlier notice from ending a newer state too soon.
    _bottomPanelState = newState;
    _warningTimer.Clear();
    if (newState == BottomPanelState::OneTraining) {
      // After three seconds it falls back to the state for this level and domain, which may again
      // be a warning.
      _warningTimer.Set(Timer(Seconds(WarningDisplayTimeSec)) |
                        Subscribe([this] { ChangeBottomPanelState(InitialBottomState()); }));
    }
    // Panel and help share one place, so exactly one of them is active.
    _bottomPanel->SetActive(newState != BottomPanelState::NotVisible);
    _helpLabel->Object()->SetActive(newState == BottomPanelState::NotVisible);
    _warningLabel->SetText(Warning());
  }

  std::string Warning() const {
    switch (_bottomPanelState) {
      case BottomPanelState::TooManyManagers:
        return Wording::WithCount("Popup/StaffTrainingRetirementDistributionPopup/TooManyManagers",
                                  _move.domain->managersExcess);
      case BottomPanelState::OneTraining:
        return Translation("Popup/StaffTrainingRetirementDistributionPopup/OnlyOneTraining");
      case BottomPanelState::AboutToTrainTooManyManagers:
        // The excess that the chosen amount would lead to, not the domain's present one as in the
        // standing warning.
        return Wording::WithCount("Popup/StaffTrainingRetirementDistributionPopup/TrainingTooManyManagers",
                                  _move.ManagersExcess());
      default: return "";
    }
  }

  // ---------------------------------------------------------------- Training

  void AskToTrain() {
    // Init fills the confirmation from the present move and sets its second button; the first is
    // set here because sending the request is up to this popup.
    _trainingConfirmation->Init(_move);
    _trainingConfirmation->SetAction1([this] {
      // Sends only the target's id, the origin and the number. The move is copied as the request
      // goes out, so the reply is applied to the amount that was sent, even if the slider has been
      // moved since.
      Api::StaffCalls::Train(_move.target->id, *_move.origin, _move.workers) |
          SubscribeWithDefaultErrorAndRetryPopup(
              Disposable(), [this, training = _move](const TrainResult& reply) { OnTrainFinished(training, reply); });
      _trainingConfirmation->Close();
    });
    _trainingConfirmation->Open();
  }

  void OnTrainFinished(const StaffMove& training, const TrainResult& reply) const {
    // Takes a copy of the reply because outside the teaching funnel it is handed to the navigator
    // and must not depend on this call's arguments.
    const auto followUp = [reply] {
      RefreshAirlineStatsAndBalances(reply.airlineStats);
      Single<DataContainer>().AddEventsToDeliveryList(reply.events);
    };
    // Outside the teaching funnel the shared dashboard is patched before leaving for the next
    // screen, so popups that hold its parts have the new figures.
    if (!Doors::InTeachingFunnel()) {
      training.ApplyTraining();
      return Navigator::NavigateToScreen(*_screenAfterTraining, followUp);
    }
    // In the funnel nothing is patched: the events go to the delivery overlay at once, and the
    // popups are closed.
    followUp();
    WaitingList::OpenDeliveryOverlayWithEvents(
        reply.events, reply.GetIrlDateTime(), Wording::WithValue("Popup/TrainingReward/Title", training.target->label));
    CVPopupManager::CloseAllPopup();
  }

  // ---------------------------------------------------------------- Retirement

  void AskToRetire() {
    _retirementConfirmation->Init(_move);
    // Here the second button confirms; the first one was set by Init to close. The move is copied
    // on sending, as for a training.
    _retirementConfirmation->SetAction2([this] {
      Api::StaffCalls::Retire(_move.origin->id, _move.workers) |
          SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this, retirement = _move](const RetireResult& reply) {
            OnRetiringFinished(retirement, reply);
          });
      _retirementConfirmation->Close();
    });
    _retirementConfirmation->Open();
  }

  void OnRetiringFinished(const StaffMove& retirement, const RetireResult& reply) const {
    RefreshAirlineStatsAndBalances(reply.airlineStats);
    // The number told to the player is the one in the reply. The reward is built in full here and
    // copied into the callback, which therefore needs neither the move nor the reply.
    const Reward reward = StaffReward(
        Wording::Sentence("Popup/RetirementReward/Description",
                          {{"#VALUE", Wording::Count(reply.resumeOfAction.staffRetired)},
                           {"#TREE", retirement.domain->label},
                           {"#LEVEL", NounInSentence(IATAConstants::GetEmployeeLevelName(retirement.level))}}));
    // Patches the shared dashboard before navigating; it runs once for each reply, since a second
    // run would subtract the workers again.
    retirement.ApplyRetirement();
    // Over the popup that stays: else the back key would pass it by.
    Navigator::NavigateToScreen(*_screenAfterRetirement,
                                [reward] { RewardPopupManager::ShowReward(RewardType::Firing, reward); });
  }

  std::vector<Ref<Row>> _rows;
  Ref<Engine::Label> _title;
  Ref<Engine::Label> _subtitle;
  Ref<Engine::RawImage> _originPicture;
  Ref<Engine::Label> _originLabel;
  Ref<Engine::RawImage> _targetPicture;
  Ref<Engine::Label> _targetLabel;
  std::vector<Ref<StaffTrainingBonusElement>> _bonusElements;
  Ref<Engine::Label> _costCaption;
  Ref<Engine::Label> _costAmount;
  Ref<Engine::Label> _dailyCost;
  Ref<Engine::Button> _trainButton;
  Ref<Engine::Label> _helpLabel;  // in the place of the bottom panel
  Ref<Engine::Object> _bottomPanel;
  Ref<Engine::Label> _warningLabel;
  Ref<StaffTrainingConfirmationPopup> _trainingConfirmation;
  Ref<StaffRetirementConfirmationPopup> _retirementConfirmation;
  Ref<StringVariable> _screenAfterTraining;
  Ref<StringVariable> _screenAfterRetirement;

  bool _retireMode = false;
  // What is being planned: the rows write target and workers, the preview and the confirmations
  // read them. Its pointers lead into the shared dashboard, so a copy still patches the same data.
  StaffMove _move;
  // The row whose amount _move.workers holds; the other rows in use stand at zero.
  std::size_t _targetCourseIndex = 0;
  BottomPanelState _bottomPanelState = BottomPanelState::NotVisible;
  // Holds the timer of the passing notice; clearing it cancels the way back to the initial state.
  LifetimeSlot _warningTimer;
};
COMPONENT(StaffTrainingRetirementDistributonPopup)

}  // namespace
}  // namespace StaffPopups
