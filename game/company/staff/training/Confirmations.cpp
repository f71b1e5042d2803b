/*
 * Fills two confirmation popups from a StaffMove built elsewhere; nothing here changes the move or
 * sends a request. Both show the workers in a StaffLevelBlock and ask the move for its derived
 * figures. Each Init sets the button that doesn't confirm, so the opener has to add the other
 * action, as AskToTrain and AskToRetire do.
 */
#include "game/company/staff/training/Confirmations.h"

#include "game/company/FixedRows.h"
#include "game/company/staff/IATAConstants.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/text/Wording.h"

namespace StaffPopups {

COMPONENT(StaffLevelBlock)
COMPONENT(StaffTrainingConfirmationPopup)
COMPONENT(StaffRetirementConfirmationPopup)

void StaffLevelBlock::Init(int level, std::int64_t workers) {
  _name->SetText(IATAConstants::GetEmployeeLevelName(level));
  _count->SetText(Wording::Count(workers));
  CVTools::ApplySprite(*_picture, IATAConstants::PictoLevel::GetPicto(level));
}

// ---------------------------------------------------------------- Training

void StaffTrainingConfirmationPopup::Init(const StaffMove& training) {
  _origin->Init(training.level, training.workers);
  // Training goes up exactly one level, and the same number of workers stands on both sides.
  _final->Init(training.level + 1, training.workers);
  // Zero unless professionals are trained, since ManagersExcess counts for that level alone; then
  // the warning is hidden and emptied.
  const std::int64_t excess = training.ManagersExcess();
  _warningLabel->Object()->SetActive(excess >= 1);
  _warningLabel->SetText(excess < 1 ? ""
                                    : Wording::Sentence("Popup/TrainingConfirmationPopup/WarningTooManyManagers",
                                                        {{"#NEMPLOYEE", WriteNumber(training.config->oneManagerManage)},
                                                         {"#EXCESS", Wording::Count(excess)}}));
  _costLabel->SetText(Wording::WithValue("Popup/TrainingConfirmationPopup/Cost", Wording::Dollars(training.Cost())));
  // Unlike Cost, this line and the next need a target, so a move without one must not come here.
  UpdatePopupContentLabel(Wording::WithValue("Popup/TrainingConfirmationPopup/Description", training.target->label));
  _linkToIata = training.target->linkToIata;
  SetAction2([this] { GoToRealTrainingPage(); });
}

void StaffTrainingConfirmationPopup::GoToRealTrainingPage() {
  // A course without a link leaves the button without effect.
  if (!_linkToIata.empty()) OpenInBrowser(_linkToIata);
}

// ---------------------------------------------------------------- Retirement

class StaffRetirementConfirmationPopup::CaracInfo : public Component {
 public:
  void Init(const APIJSON::IATA::IATACarac& carac, int delta) {
    CVTools::ApplySprite(*_icon, IATAConstants::IconSprite::GetIcon(carac.name));
    _nameLabel->SetText(carac.label);
    IATAConstants::ApplyCaractValueLabel(*_valueLabel, static_cast<float>(delta), carac.name, true);
  }

  FIELDS(CaracInfo, Component, _icon, _nameLabel, _valueLabel)

 private:
  Ref<Engine::Image> _icon;
  Ref<Engine::Label> _nameLabel;
  Ref<Engine::Label> _valueLabel;
};
COMPONENT(StaffRetirementConfirmationPopup::CaracInfo)

FIELDS_DEFINED(StaffRetirementConfirmationPopup, ConfirmationPopup, _leaving, _caracs)

void StaffRetirementConfirmationPopup::Init(const StaffMove& retirement) {
  _leaving->Init(retirement.level, retirement.workers);
  // The difference is the change in daily pay, so a saving is negative there: -280 is shown as
  // 280.
  UpdatePopupContentLabel(
      Wording::WithValue("Popup/RetirementConfirmationPopup/Saving", Wording::PerDay(-retirement.SalaryDifference())));
  const auto& caracs = retirement.domain->totalCaracArrayForThisDomain;
  // Row, characteristic and DeltaBonusInt share one index, so the order of the domain's list must
  // not be changed on the way.
  FillFixedRows(_caracs, caracs.size(),
                [&](CaracInfo& row, std::size_t i) { row.Init(caracs[i], retirement.DeltaBonusInt(i)); });
  SetAction1([this] { Close(); });
}

}  // namespace StaffPopups
