// Who is to be trained or retired: "Staff Training Home", and "Staff Training Recruits" behind it.
#include "engine/ui/ScrollView.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/StaffCalls.h"
#include "game/company/FixedRows.h"
#include "game/company/ServerPicture.h"
#include "game/company/staff/Retirement.h"
#include "game/company/staff/StaffPopups.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/LoadingContainer.h"

namespace StaffPopups {
namespace {

// Takes the number of frozen workers as its count, both on the level buttons and on the home
// popup's own recruits label.
constexpr const char* InSubsidiaryKey = "Popup/StaffTrainingPopup/InSubsidiaryWithValue";

// What both popups are opened with.
struct TrainingRecords {
  // Blocks and popups hold such a set as a member before their parameters arrive, so it must be
  // constructible empty. Read nothing from it until Init or InitWithParams has filled it.
  TrainingRecords() = default;
  explicit TrainingRecords(const Parameters& hash)
      : recruits(hash.Get<Ptr<Level>>("staffRecruitCourse")),
        domains(hash.Get<Ptr<Domains>>("staffCoursesTrees")),
        staff(hash.Get<Ptr<Totals>>("iataStaff")),
        config(hash.Get<Ptr<Config>>("iataConfig")) {}

  // The recruits level must have at least one course, since front() of an empty list is undefined.
  // The reference points into the level, which ReadDashboardAgain overwrites, so fetch it anew for
  // each use instead of keeping it.
  Course& RecruitsCourse() const { return recruits->courses.front(); }

  Ptr<Level> recruits;
  Ptr<Domains> domains;
  Ptr<Totals> staff;
  Ptr<Config> config;
};

// ---------------------------------------------------------------- Blocks

// The button of one level.
class StaffTrainingWorkerInfoElement : public Component {
 public:
  void Init(const Level& level, int levelIndex, bool hasTraining) {
    Init(level.workersOfThisLevel, level.frozenWorkersOfThisLevel, levelIndex, hasTraining);
  }

  // No workers or a running training blocks the button. With 5 workers and no training it is
  // active and shows the level's name over the count; with 5 workers and a training it is blocked
  // and shows the training indicator instead. The background style is set on each call, so
  // ShowWarning has to come afterwards.
  void Init(std::int64_t nWorker, std::int64_t nFrozenWorker, int levelIndex, bool hasTraining) {
    const bool isBlocked = nWorker < 1 || hasTraining;
    _button->SetInteractable(!isBlocked);
    _background->SetStyle(isBlocked ? _inactiveStyle : _activeStyle);
    _label->SetText(hasTraining ? Translation("Popup/StaffTrainingHomePopup/TrainingRunningIndicator")
                                : IATAConstants::GetEmployeeLevelName(levelIndex) + "\n" + Wording::Count(nWorker));
    _subsidiaryLabel->SetText(Wording::WithCount(InSubsidiaryKey, nFrozenWorker));
  }

  // Changes only the look. Whether the button can be pressed stays as Init decided.
  void ShowWarning() { _background->SetStyle(_warningStyle); }
  void ShowSubsidiary(bool show) { _subsidiaryLabel->Object()->SetActive(show); }

  FIELDS(StaffTrainingWorkerInfoElement, Component, _button, _label, _background, _activeStyle, _inactiveStyle,
         _warningStyle, _subsidiaryLabel)

 private:
  Ref<Engine::Button> _button;
  Ref<Engine::Label> _label;
  Ref<UISpriteStyleApplier> _background;
  Ref<UISpriteStyleData> _activeStyle;
  Ref<UISpriteStyleData> _inactiveStyle;
  Ref<UISpriteStyleData> _warningStyle;
  Ref<Engine::Label> _subsidiaryLabel;
};
COMPONENT(StaffTrainingWorkerInfoElement)

class StaffTrainingDomainElement : public Component {
 public:
  // Keeps the domain and the records for the popups that the derived blocks open later. It is
  // virtual because StaffTrainingDomainsPopup fills its blocks through this base type, without
  // knowing which kind the layout holds.
  virtual void Init(const Ptr<Domain>& domain, const TrainingRecords& records) {
    _domain = domain;
    _records = records;
    _title->SetText(domain->label);
    _count->SetText(
        Wording::WithCount("Popup/StaffTrainingHomePopup/EmployeeNumberWithValue", domain->workersOfThisDomain));
    ShowServerPicture(domain->picture, *_picture);
    InitFixedRows(_caracs, domain->totalCaracArrayForThisDomain);
  }

  FIELDS(StaffTrainingDomainElement, Component, _title, _count, _picture, _caracs)

 protected:
  Ptr<Domain> _domain;
  TrainingRecords _records;

 private:
  Ref<Engine::Label> _title;
  Ref<Engine::Label> _count;
  Ref<Engine::RawImage> _picture;
  std::vector<Ref<StaffIATACaracElement>> _caracs;
};

class StaffTrainingHomeListElement : public StaffTrainingDomainElement {
 public:
  void Init(const Ptr<Domain>& domain, const TrainingRecords& records) override {
    StaffTrainingDomainElement::Init(domain, records);
    FillFixedRows(_workers, domain->levels.size(), [&](StaffTrainingWorkerInfoElement& workers, std::size_t i) {
      const int level = static_cast<int>(i);
      // A training is noted on the level it leads to, so the button of level i is blocked by
      // hasTraining of level i + 1. Managers have no level above them, and a level that FindLevel
      // does not find counts as having no training.
      const Level* next = level < IATAConstants::Manager ? FindLevel(*domain, level + 1) : nullptr;
      workers.Init(domain->levels[i], level, next && next->hasTraining);
      // Decided by the total for the whole staff: once that is above zero, a level with no frozen
      // workers shows its line too.
      workers.ShowSubsidiary(records.staff->iataTotalFrozenWorkers > 0);
      // Must follow workers.Init, which would put the active or inactive style back.
      if (level == IATAConstants::Manager && domain->managersExcess > 0) workers.ShowWarning();
    });
    _tooManyManagers->SetActive(domain->managersExcess > 0);
    SetTextOf(*_tooManyManagers,
              Wording::WithCount("Popup/StaffTrainingHomePopup/TooManyManagers", domain->managersExcess));
  }

  // The operations carry no argument, so there is one for each level that can be chosen.
  void GoToTrainEntryLevelPopup() { GoToChoice(IATAConstants::EntryLevel); }
  void GoToTrainProPopup() { GoToChoice(IATAConstants::Professional); }
  void GoToTrainManagerPopup() { GoToChoice(IATAConstants::Manager); }

  FIELDS(StaffTrainingHomeListElement, StaffTrainingDomainElement, _workers, _tooManyManagers)
  OPERATIONS(StaffTrainingHomeListElement, GoToTrainEntryLevelPopup, GoToTrainProPopup, GoToTrainManagerPopup)

 private:
  // The recruits are not handed on, because the three callers only name levels from entry level
  // upwards.
  void GoToChoice(int level) const {
    PopupOpener::HashOpenStaffTrainingRetirementChoice({{"level", level},
                                                        {"staffCoursesTree", _domain},
                                                        {"iataStaff", _records.staff},
                                                        {"iataConfig", _records.config}});
  }

  std::vector<Ref<StaffTrainingWorkerInfoElement>> _workers;
  Ref<Engine::Object> _tooManyManagers;
};
COMPONENT(StaffTrainingHomeListElement)

class StaffTrainingRecruitsListElement : public StaffTrainingDomainElement {
 public:
  void Init(const Ptr<Domain>& domain, const TrainingRecords& records) override {
    StaffTrainingDomainElement::Init(domain, records);
    // Recruits belong to no domain, so each block shows the same numbers. Only the block on the
    // button differs: it depends on whether this domain's entry level, which recruits are trained
    // into, already has a training.
    const Course& recruits = records.RecruitsCourse();
    const Level* entry = FindLevel(*domain, IATAConstants::EntryLevel);
    _recruits->Init(recruits.workers, recruits.frozenWorkers, IATAConstants::Recruit, entry && entry->hasTraining);
    // Unlike the home popup, this goes by whether hub freezing is unlocked and available, not by
    // how many workers are frozen.
    _recruits->ShowSubsidiary(Single<LoadingContainer>().IsHubFreezingUnlockedAndAvailable());
  }

  // Opens the distribution directly, without the choice between training and retiring that the
  // home blocks open: retireMode is fixed to false. The course is an element of the recruits
  // level, so its pointer is made from the level's by PartOf.
  void OnSelectButtonPressed() {
    PopupOpener::HashOpenStaffTrainingRetirementDistribution(
        {{"level", int{IATAConstants::Recruit}},
         {"retireMode", false},
         {"coursesTree", _domain},
         {"staffRecruitCourse", _records.recruits},
         {"course", PartOf(_records.recruits, _records.RecruitsCourse())},
         {"iataStaff", _records.staff},
         {"iataConfig", _records.config}});
  }

  FIELDS(StaffTrainingRecruitsListElement, StaffTrainingDomainElement, _recruits)
  OPERATIONS(StaffTrainingRecruitsListElement, OnSelectButtonPressed)

 private:
  Ref<StaffTrainingWorkerInfoElement> _recruits;
};
COMPONENT(StaffTrainingRecruitsListElement)

// ---------------------------------------------------------------- Popups

// A block for each domain, and the offer to retire the idle employees.
class StaffTrainingDomainsPopup : public CVPopupStandard {
 public:
  // The records have to be in place before UpdateView reads them. The call is virtual, so the home
  // popup's version runs here and draws the recruits as well.
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _records = TrainingRecords(hash);
    UpdateView();
  }

  // The question needs the salary that would be spared, which only the server's reply gives, so it
  // opens from the reply and not from the click.
  void OnRetirementButtonClicked() {
    Api::StaffCalls::RetireAutoInfo() | SubscribeWithDefaultErrorAndRetryPopup(
                                            Disposable(), [this](const APIJSON::IATA::RetireInformationResult& reply) {
                                              AskToRetire(reply.retireInformations.sparedSalary);
                                            });
  }

  FIELDS(StaffTrainingDomainsPopup, CVPopupStandard, _domains, _retirementContainer, _idleLabel)

 protected:
  // Runs at the opening and again after each new dashboard, so it must set everything from the
  // records and not build on what was shown before.
  virtual void UpdateView() {
    ShowIdleEmployees();
    FillFixedRows(_domains, _records.domains->size(), [this](StaffTrainingDomainElement& block, std::size_t i) {
      block.Init(PartOf(_records.domains, (*_records.domains)[i]), _records);
    });
  }

  // The callback in the slot holds a bare pointer to this popup, so it is dropped before the base
  // class cleans up.
  void Clean() override {
    _onRetired.Clear();
    CVPopupStandard::Clean();
  }

  TrainingRecords _records;

 private:
  // With no idle employees the whole offer is hidden, button included if it lies in the container.
  void ShowIdleEmployees() const {
    const std::int64_t idle = _records.staff->iataTotalIdleWorkers;
    _retirementContainer->SetActive(idle > 0);
    _idleLabel->SetText(Wording::WithCount("Popup/StaffTrainingPopup/IdleWorkersWithValue", idle));
  }

  // Only the server knows whom it has retired. The popups behind this one share the records.
  void ReadDashboardAgain() {
    Api::StaffCalls::Dashboard() |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::IATA::DashboardResult& reply) {
          // The new values are written through the shared pointers. Replacing the pointers instead
          // would leave the other popups with the old figures.
          const auto dashboard = DashboardOf(reply);
          *_records.recruits = dashboard->iataStaffRecruitsCourse;
          *_records.domains = dashboard->iataStaffCoursesTree;
          *_records.staff = dashboard->iataStaff;
          // The blocks were given pointers to elements of the list that has just been overwritten.
          // UpdateView hands them the new ones, so it has to come after the assignments.
          UpdateView();
        });
  }

  void AskToRetire(std::int64_t sparedSalary) {
    AutomaticRetirementPopup& question = *AutomaticRetirementPopupManager::AutomaticRetirement();
    // Subscribed before the question opens, so that no success is missed. Setting the slot also
    // lets go of a subscription left from an earlier question.
    _onRetired.Set(question.OnAutomaticRetirementSucceed.Add([this] { ReadDashboardAgain(); }));
    question.Open(_records.staff->iataTotalIdleWorkers, sparedSalary);
    Footer::ShowFooter(false);
    // An error may have closed this popup meanwhile.
    question.AddCloseAction([self = Ref(this)] {
      // The footer was hidden for the question and comes back only if some popup is still open
      // beneath it.
      if (CVPopupManager::Instance()->NPopupsOpened() > 0) Footer::ShowFooter(true);
      if (self) self->_onRetired.Clear();
    });
  }

  // Of the base type, so that one list serves both popups: the layout decides whether full domain
  // blocks or recruits blocks stand here.
  std::vector<Ref<StaffTrainingDomainElement>> _domains;
  Ref<Engine::Object> _retirementContainer;
  Ref<Engine::Label> _idleLabel;
  LifetimeSlot _onRetired;
};

// Adds no behaviour of its own. It gives the shared popup a name for the layout and makes the
// retirement button's operation known under it.
class StaffTrainingRecruitsPopup : public StaffTrainingDomainsPopup {
  FIELDS(StaffTrainingRecruitsPopup, StaffTrainingDomainsPopup)
  OPERATIONS(StaffTrainingRecruitsPopup, OnRetirementButtonClicked)
};
COMPONENT(StaffTrainingRecruitsPopup)

class StaffTrainingHomePopup : public StaffTrainingDomainsPopup {
 public:
  // How far down the list each domain lies, by its index: 0 is the start and 1 the end. The last
  // two domains share the end.
  static constexpr float DomainScrollPositions[] = {0, 0.34f, 0.69f, 1, 1};

  void InitWithParams(const Parameters& hash) override {
    const int catIndex = hash.Get<int>("catIndex");
    // The smaller of the number of domains and the length of the table, so that an accepted index
    // fits both. With five domains, a catIndex of 4 is kept, while 5 or -1 falls back to the first
    // domain.
    const auto domains =
        std::min(std::ssize(*hash.Get<Ptr<Domains>>("staffCoursesTrees")), std::ssize(DomainScrollPositions));
    _catIndex = catIndex >= 0 && catIndex < domains ? catIndex : 0;
    StaffTrainingDomainsPopup::InitWithParams(hash);
    // Started after the base class has filled the blocks, because the scroll position depends on
    // their layout.
    Start(ScrollToDomain());
  }

  // Draws the kept records again, since a popup opened from here may have changed them, and
  // returns to the same domain. InitWithParams is not run again, so _catIndex still holds.
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    UpdateView();
    Start(ScrollToDomain());
  }

  void GoToRecruitTrainingPopup() {
    // Hands over the same pointers, so a dashboard read by the recruits popup changes this popup's
    // records too.
    PopupOpener::HashOpenStaffTrainingRecruits({{"staffCoursesTrees", _records.domains},
                                                {"staffRecruitCourse", _records.recruits},
                                                {"iataStaff", _records.staff},
                                                {"iataConfig", _records.config}});
  }

  FIELDS(StaffTrainingHomePopup, StaffTrainingDomainsPopup, _recruits, _inTrainingLabel, _noTrainingContainer,
         _subsidiaryLabel, _scrollView)
  OPERATIONS(StaffTrainingHomePopup, OnRetirementButtonClicked, GoToRecruitTrainingPopup)

 private:
  void UpdateView() override {
    StaffTrainingDomainsPopup::UpdateView();
    ShowRecruits();
  }

  void ShowRecruits() const {
    const Level& level = *_records.recruits;
    const Course& course = _records.RecruitsCourse();
    // Recruits in training are taken off the count: of 30 with 12 in training, 18 are shown. The
    // training flag is passed as false on purpose, so a running training does not block the button
    // while some recruits are left. With all 30 in training the count is 0 and Init blocks it.
    _recruits->Init(level.workersOfThisLevel - course.recruitsInTraining, level.frozenWorkersOfThisLevel,
                    IATAConstants::Recruit, false);
    _noTrainingContainer->SetActive(!level.hasTraining);
    _inTrainingLabel->SetText(
        level.hasTraining ? Wording::WithCount("Popup/StaffTrainingHomePopup/InTraining", course.recruitsInTraining)
                          : "");
    _recruits->ShowSubsidiary(_records.staff->iataTotalFrozenWorkers > 0);
    _subsidiaryLabel->SetText(Wording::WithCount(InSubsidiaryKey, course.frozenWorkers));
  }

  Routine ScrollToDomain() {
    co_await Frames(1);  // the blocks have their places then
    // The place is counted from the other end than the table: for index 1 it is 1 - 0.34 = 0.66,
    // and for index 0 it is 1.
    _scrollView->SetPlace({0, 1 - DomainScrollPositions[_catIndex]});
  }

  Ref<StaffTrainingWorkerInfoElement> _recruits;
  Ref<Engine::Label> _inTrainingLabel;
  Ref<Engine::Object> _noTrainingContainer;
  Ref<Engine::Label> _subsidiaryLabel;
  Ref<Engine::ScrollView> _scrollView;
  // Checked in InitWithParams against the table's length, which is what lets ScrollToDomain index
  // without a check.
  int _catIndex = 0;
};
COMPONENT(StaffTrainingHomePopup)

}  // namespace
}  // namespace StaffPopups
