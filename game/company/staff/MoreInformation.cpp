// "Staff More Information": the salary grid, the bonus system, and the way to the job distribution.
#include "game/company/FixedRows.h"
#include "game/company/staff/StaffPopups.h"
#include "game/foundation/text/Nouns.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/popups/CVPopupWithCat.h"

namespace {

// ---------------------------------------------------------------- Salaries

class StaffSalaryGridListElement : public Component {
 public:
  void Init(const APIJSON::IATA::SalaryGrid& salaryGrid) {
    _level->SetText(salaryGrid.label);
    _workforce->SetText(Wording::Count(salaryGrid.currentWorkers));
    _salary->SetText(Wording::Dollars(salaryGrid.salaryPerPerson));
    _dailySalary->SetText(Wording::Dollars(salaryGrid.totalSalaryPerLevel));
    // The block is shown from one frozen worker upwards. Its two labels are written in either
    // case, so they are right whenever it is visible.
    _subsidiary->SetActive(salaryGrid.currentFrozenWorkers >= 1);
    _subsidiaryWorkers->SetText(Wording::Count(salaryGrid.currentFrozenWorkers));
    _subsidiaryCost->SetText(Wording::Dollars(salaryGrid.totalFrozenSalaryPerLevel));
  }

  FIELDS(StaffSalaryGridListElement, Component, _level, _workforce, _salary, _dailySalary, _subsidiary,
         _subsidiaryWorkers, _subsidiaryCost)

 private:
  Ref<Engine::Label> _level;
  Ref<Engine::Label> _workforce;
  Ref<Engine::Label> _salary;
  Ref<Engine::Label> _dailySalary;
  Ref<Engine::Object> _subsidiary;
  Ref<Engine::Label> _subsidiaryWorkers;
  Ref<Engine::Label> _subsidiaryCost;
};
COMPONENT(StaffSalaryGridListElement)

class StaffSalaryGridCat : public CVPopupCat {
 public:
  // Needs "salaryGrid" in the parameters and fills the rows from it before the base class displays
  // the page.
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& params, bool withLoading) override {
    InitFixedRows(_rows, *params.Get<Ptr<StaffPopups::Salaries>>("salaryGrid"));
    return CVPopupCat::Display(parent, params, withLoading);
  }

  FIELDS(StaffSalaryGridCat, CVPopupCat, _rows)

 private:
  std::vector<Ref<StaffSalaryGridListElement>> _rows;
};
COMPONENT(StaffSalaryGridCat)

// ---------------------------------------------------------------- Bonuses

class StaffBonusSystemListElement : public Component {
 public:
  // So many employees, then what they give.
  virtual void Init(const std::vector<std::string>& simplifiedBonus, const std::string& levelName,
                    const StaffPopups::Config&) {
    // Entry 0 of the bonus list is the number of employees, so entry i takes letter i - 1. The
    // list {"50", "x", "y"} gives 50 employees, then x under A and y under B.
    static constexpr const char* letters[] = {"A", "B", "C"};
    const std::string number = simplifiedBonus.empty() ? "" : simplifiedBonus.front();
    // If the entry is not a number, its text is shown as it came; an empty list gives an empty
    // text.
    const auto employees = Engine::ParseInt64(number);
    _employeeLabel->SetText(Wording::Sentence(
        "Popup/StaffSalaryBonus/Bonus/ProvideTitle",
        {{"#NUMBER", employees ? Wording::Count(*employees) : number}, {"#LEVEL", NounInSentence(levelName) + "\n"}}));

    std::vector<std::string> lines;
    // Stops after three bonuses, one for each letter, and leaves out further entries. The bound
    // also keeps letters[i - 1] inside the array.
    for (std::size_t i = 1; i < simplifiedBonus.size() && i <= std::size(letters); ++i) {
      lines.push_back(Wording::Sentence("Popup/StaffSalaryBonus/Bonus/BonusDescription",
                                        {{"#BONUS", simplifiedBonus[i]}, {"#LETTER", letters[i - 1]}}));
    }
    // A list with the number of employees alone, or with nothing, ends up here without lines and
    // gets the text for no bonus.
    _bonusLabel->SetText(lines.empty() ? Translation("Popup/StaffSalaryBonus/Bonus/NoBonus") : Join(lines, "\n"));
  }

  FIELDS(StaffBonusSystemListElement, Component, _employeeLabel, _bonusLabel)

 private:
  Ref<Engine::Label> _employeeLabel;
  Ref<Engine::Label> _bonusLabel;
};
COMPONENT(StaffBonusSystemListElement)

// That of the managers.
class StaffBonusSystemListElementWithDetails : public StaffBonusSystemListElement {
 public:
  void Init(const std::vector<std::string>& simplifiedBonus, const std::string& levelName,
            const StaffPopups::Config& config) override {
    StaffBonusSystemListElement::Init(simplifiedBonus, levelName, config);
    // Puts a row that is filled again back to its normal side, even if its details were open
    // before.
    HideDetails();
    _detailLabel->SetText(
        Wording::Sentence("Popup/StaffSalaryBonus/Bonus/ManagerEffectDescription",
                          {{"#VALUE", Wording::Count(config.oneManagerManage)},
                           {"#PERCENT", Wording::OnDevice(config.managerReduceSalary, {0, 4}) + "%"}}));
  }

  void ShowDetails() { SwitchState(true); }
  void HideDetails() { SwitchState(false); }
  // Both sides are states of one switcher, so showing the details and hiding them cannot get out
  // of step.
  void SwitchState(bool showDetail) {
    _stateSwitcher->SetState(showDetail ? UIStateSwitcher::State::Detail : UIStateSwitcher::State::Normal);
  }

  FIELDS(StaffBonusSystemListElementWithDetails, StaffBonusSystemListElement, _stateSwitcher, _detailLabel)
  OPERATIONS(StaffBonusSystemListElementWithDetails, ShowDetails, HideDetails, SwitchState)

 private:
  Ref<UIStateSwitcher> _stateSwitcher;
  Ref<Engine::Label> _detailLabel;
};
COMPONENT(StaffBonusSystemListElementWithDetails)

class StaffBonusSystemCat : public CVPopupCat {
 public:
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& params, bool withLoading) override {
    const StaffPopups::Salaries& grid = *params.Get<Ptr<StaffPopups::Salaries>>("salaryGrid");
    // Row i shows level i of the salary grid. Init is virtual, so _rows can mix plain rows with
    // the one that has details; that one alone reads the config.
    FillFixedRows(_rows, grid.size(), [&](StaffBonusSystemListElement& row, std::size_t i) {
      row.Init(grid[i].simplifiedBonus, grid[i].label, *params.Get<Ptr<StaffPopups::Config>>("iataConfig"));
    });
    return CVPopupCat::Display(parent, params, withLoading);
  }

  FIELDS(StaffBonusSystemCat, CVPopupCat, _rows)

 private:
  std::vector<Ref<StaffBonusSystemListElement>> _rows;
};
COMPONENT(StaffBonusSystemCat)

// ---------------------------------------------------------------- The popup

class StaffMoreInformationPopup : public CVPopupWithCat {
 public:
  // These numbers are compared with the category the footer sends, so they have to follow the
  // footer's own numbering.
  enum FooterCategory { SalaryGridIndex = 0, JobDistributionIndex = 1, BonusSystemIndex = 2 };

  // Ties a button of the left menu to the page it stands for. The page's CategoryName decides
  // which button is lit.
  struct MenuButton {
    Ref<UIStateSwitcher> stateSwitcher;
    Ref<CVPopupCat> cat;
    FIELDS(MenuButton, void, stateSwitcher, cat)
  };

  // Both pointers are stored before the first switch, because SwitchCategoryFromFooter passes them
  // on as the parameters of the page it opens.
  void InitWithParams(const Parameters& hash) override {
    _salaryGrid = hash.Get<Ptr<StaffPopups::Salaries>>("salaryGrid");
    _config = hash.Get<Ptr<StaffPopups::Config>>("iataConfig");
    SwitchCategoryFromFooter(SalaryGridIndex);
    CVPopupWithCat::InitWithParams(hash);
  }

  // Subscribes to the footer again, since Clean has dropped the former subscription.
  void StartAfterReset() override {
    CVPopupWithCat::StartAfterReset();
    ListenToFooter();
  }

  // The names given here and in the next two methods must equal the CategoryName of the pages.
  // Otherwise no button lights up and the check for the current page never matches.
  void GoToHubsCat() { GoToJobDistributionCat("Hubs"); }
  void GoToLinesCat() { GoToJobDistributionCat("Lines"); }
  void GoToAircraftsCat() { GoToJobDistributionCat("Aircrafts"); }

  FIELDS(StaffMoreInformationPopup, CVPopupWithCat, _leftMenu, _menuButtons)
  OPERATIONS(StaffMoreInformationPopup, GoToHubsCat, GoToLinesCat, GoToAircraftsCat)

 private:
  void SetFooter() override {
    CVPopupWithCat::SetFooter();
    // Lights the tab that goes with the salary grid, the page InitWithParams opens. A footer
    // without such a button is left alone.
    if (auto* firstTab = Footer::Find<FooterSwitchCatButton>()) firstTab->SetState(true);
    UpdateSavedFooters();
    ListenToFooter();
  }

  // The footer's signal is static and its callback holds this popup, so the subscription is
  // dropped before the base class cleans up.
  void Clean() override {
    _footer.Clear();
    CVPopupWithCat::Clean();
  }

  // Reached from SetFooter and from StartAfterReset, which both keep the subscription in the same
  // slot.
  void ListenToFooter() {
    _footer.Set(FooterSwitchCatButton::OnCategorySwitched().Add([this](int category) {
      SwitchCategoryFromFooter(category);
      UpdateSavedFooters();
    }));
  }

  void SwitchCategoryFromFooter(int category) {
    // The left menu chooses between hubs, routes and aircraft, so it is visible in the job
    // distribution alone.
    _leftMenu->SetActive(category == JobDistributionIndex);
    switch (category) {
      // Coming from the footer, the job distribution opens on the hubs, whichever of its pages was
      // seen last.
      case JobDistributionIndex: GoToHubsCat(); break;
      case SalaryGridIndex: SwitchCatExplicit("SalaryGrid", true, {{"salaryGrid", _salaryGrid}}); break;
      case BonusSystemIndex:
        SwitchCatExplicit("BonusSystem", true, {{"salaryGrid", _salaryGrid}, {"iataConfig", _config}});
        break;
    }
  }

  // Lights the button of the wanted page, sets the others back to normal and then switches. If
  // that page is already the current one, it returns before touching anything, so the list is not
  // loaded again.
  void GoToJobDistributionCat(std::string_view catName) {
    if (CurrentCategory() && CurrentCategory()->CategoryName() == catName) return;
    for (const MenuButton& button : _menuButtons) {
      button.stateSwitcher->SetState(button.cat->CategoryName() == catName ? UIStateSwitcher::State::Active
                                                                           : UIStateSwitcher::State::Normal);
    }
    // No parameters are needed: the distribution pages ask the server for their own rows when
    // displayed.
    SwitchCatExplicit(catName, false, {});
  }

  Ref<Engine::Object> _leftMenu;
  std::vector<MenuButton> _menuButtons;

  // Kept from InitWithParams so that each switch of the footer can hand the same grid to a page
  // without a new request. The config below is kept for the same reason.
  Ptr<StaffPopups::Salaries> _salaryGrid;
  Ptr<StaffPopups::Config> _config;
  LifetimeSlot _footer;
};
COMPONENT(StaffMoreInformationPopup)

}  // namespace
