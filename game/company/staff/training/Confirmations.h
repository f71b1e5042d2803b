#pragma once

#include <string>
#include <vector>

#include "game/company/staff/training/StaffMove.h"
#include "game/ui/micro/ConfirmationPopup.h"

// The last questions before employees are trained or retired. Whoever opens one sets the button that says yes.
namespace StaffPopups {

// So many of a level.
class StaffLevelBlock : public Component {
 public:
  void Init(int level, std::int64_t workers);

  FIELDS(StaffLevelBlock, Component, _name, _count, _picture)

 private:
  Ref<Engine::Label> _name;
  Ref<Engine::Label> _count;
  Ref<Engine::Image> _picture;
};

// The first button trains.
class StaffTrainingConfirmationPopup : public ConfirmationPopup {
 public:
  void Init(const StaffMove& training);
  void GoToRealTrainingPage();

  FIELDS(StaffTrainingConfirmationPopup, ConfirmationPopup, _origin, _final, _warningLabel, _costLabel)

 private:
  Ref<StaffLevelBlock> _origin;
  Ref<StaffLevelBlock> _final;
  Ref<Engine::Label> _warningLabel;
  Ref<Engine::Label> _costLabel;
  std::string _linkToIata;
};

// The second button retires.
class StaffRetirementConfirmationPopup : public ConfirmationPopup {
 public:
  class CaracInfo;  // a row

  void Init(const StaffMove& retirement);

  FIELDS_DECLARED(StaffRetirementConfirmationPopup)

 private:
  Ref<StaffLevelBlock> _leaving;
  std::vector<Ref<CaracInfo>> _caracs;
};

}  // namespace StaffPopups
