#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/world/records/Finances.h"

// The two kinds of loan, as the popups of the banks name them to each other.
namespace LoanType {
inline constexpr const char* Express = "express";
inline constexpr const char* Market = "market";
}  // namespace LoanType

// A bank's logo and name, at the left of its screens: the layout "company/bank/summary".
class BankSummaryView : public Component {
 public:
  void Init(const std::string& name, const std::string& logoPath);
  void Init(const APIJSON::FINANCES::Bank& bank);  // with its rate, and what the airline owes it

  FIELDS(BankSummaryView, Component, _logo, _name, _interestRate, _currentLoans)

 private:
  Ref<Engine::RawImage> _logo;
  Ref<Engine::Label> _name;
  Ref<Engine::Label> _interestRate;  // both may be missing
  Ref<Engine::Label> _currentLoans;
};
