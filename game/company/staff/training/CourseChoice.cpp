// "Staff Training Retirement Choice": the courses of one level of a domain.
#include "engine/ui/Parts.h"
#include "game/company/FixedRows.h"
#include "game/company/ServerPicture.h"
#include "game/company/staff/IATAConstants.h"
#include "game/company/staff/StaffPopups.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/LoadingContainer.h"

namespace StaffPopups {
namespace {

// One course with its buttons for training and retiring. Init packs all that the distribution
// popup needs, and a click adds only the mode before opening it.
class StaffTrainingRetirementChoiceListElement : public Component {
 public:
  void Init(const Ptr<Course>& course, int level, const Ptr<Domain>& coursesTree, const Ptr<Totals>& iataStaff,
            const Ptr<Config>& iataConfig) {
    // The pointers lead into the shared dashboard, so what the distribution popup patches is seen
    // here as well. The recruits' entry is an empty pointer of the right type; StaffMove reads it
    // only when recruits are trained.
    _distribution = {{"level", level},   {"coursesTree", coursesTree}, {"staffRecruitCourse", Ptr<Level>()},
                     {"course", course}, {"iataStaff", iataStaff},     {"iataConfig", iataConfig}};
    _title->SetText(course->label);
    _workers->SetText(IATAConstants::GetEmployeeLevelName(level) + " : " + Wording::Count(course->workers));
    ShowServerPicture(course->picture, *_picture);
    InitFixedRows(_impacts, course->caracArray);
    // Frozen workers are still part of the course's count above; the distribution popup subtracts
    // them when it sets its maximum.
    _subsidiaryLabel->Object()->SetActive(Single<LoadingContainer>().IsHubFreezingUnlockedAndAvailable());
    _subsidiaryLabel->SetText(
        Wording::WithCount("Popup/StaffTrainingRetirementChoice/InSubsidiaryWithValue", course->frozenWorkers));

    // Names the level that the trained will reach: managers for professionals, professionals for
    // the others. Managers get the second wording too, but their button is hidden below.
    const std::string& nextLevel =
        Translation(level == IATAConstants::Professional ? "Popup/StaffTrainingRetirementChoicePopup/ManagersLower"
                                                         : "Popup/StaffTrainingRetirementChoicePopup/ProsLower");
    SetTextOf(*_trainButton->Object(),
              Wording::Sentence("Popup/StaffTrainingRetirementChoicePopup/TrainButton", {{"#LEVEL", nextLevel}}));
    // There is no level above manager, so managers can only be retired.
    _trainButton->Object()->SetActive(level != IATAConstants::Manager);
    _trainButton->SetInteractable(course->workers > 0);
    _retireButton->SetInteractable(course->workers > 0);
  }

  void OnTrainButtonClicked() { OpenDistribution(false); }
  void OnFireButtonClicked() { OpenDistribution(true); }

  FIELDS(StaffTrainingRetirementChoiceListElement, Component, _title, _workers, _picture, _subsidiaryLabel, _impacts,
         _trainButton, _retireButton)
  OPERATIONS(StaffTrainingRetirementChoiceListElement, OnTrainButtonClicked, OnFireButtonClicked)

 private:
  void OpenDistribution(bool retireMode) {
    // Set at each click, so the same parameters serve both buttons whichever was used last.
    _distribution.Set("retireMode", retireMode);
    PopupOpener::HashOpenStaffTrainingRetirementDistribution(_distribution);
  }

  Ref<Engine::Label> _title;
  Ref<Engine::Label> _workers;
  Ref<Engine::RawImage> _picture;
  Ref<Engine::Label> _subsidiaryLabel;
  std::vector<Ref<StaffIATACaracImpactElement>> _impacts;
  Ref<Engine::Button> _trainButton;
  Ref<Engine::Button> _retireButton;
  Parameters _distribution;
};
COMPONENT(StaffTrainingRetirementChoiceListElement)

class StaffTrainingRetirementChoicePopup : public CVPopupStandard {
  FIELDS(StaffTrainingRetirementChoicePopup, CVPopupStandard, _picture, _title, _description, _tooManyManagers, _rows)

  void InitWithParams(const Parameters& hash) override {
    using IATAConstants::GetEmployeeLevelName;
    const int level = hash.Get<int>("level");
    const Ptr<Domain>& domain = hash.Get<Ptr<Domain>>("staffCoursesTree");
    // The header shows the step from this level to the next; managers have no next one and show
    // their own name alone.
    HeaderInfo().HeaderMainCategoryTranslationKey =
        GetEmployeeLevelName(level) + (level < IATAConstants::Manager ? " > " + GetEmployeeLevelName(level + 1) : "");
    CVPopupStandard::InitWithParams(hash);

    _title->SetText(domain->label);
    _description->SetText(domain->description);
    ShowServerPicture(domain->picture, *_picture);
    // The excess belongs to the whole domain, but the advice to retire some makes sense only where
    // managers are listed. Elsewhere the text is emptied, which also removes one left by an
    // earlier opening.
    const bool hasTooMany = level == IATAConstants::Manager && domain->managersExcess >= 1;
    _tooManyManagers->SetText(
        hasTooMany
            ? Wording::WithCount("Popup/StaffTrainingRetirementChoicePopup/ManagerShouldRetire", domain->managersExcess)
            : "");
    // Null when the domain lacks this level; the row count is then zero, so no row has a course to
    // read.
    Level* workers = FindLevel(*domain, level);
    FillFixedRows(_rows, workers ? workers->courses.size() : 0, [&](auto& row, std::size_t i) {
      // The row's course shares ownership with the domain, so it stays valid as long as the row's
      // parameters hold it, and changes to it land in the domain itself.
      row.Init(PartOf(domain, workers->courses[i]), level, domain, hash.Get<Ptr<Totals>>("iataStaff"),
               hash.Get<Ptr<Config>>("iataConfig"));
    });
  }

  Ref<Engine::RawImage> _picture;
  Ref<Engine::Label> _title;
  Ref<Engine::Label> _description;
  Ref<Engine::Label> _tooManyManagers;
  std::vector<Ref<StaffTrainingRetirementChoiceListElement>> _rows;
};
COMPONENT(StaffTrainingRetirementChoicePopup)

}  // namespace
}  // namespace StaffPopups
