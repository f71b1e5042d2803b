#pragma once

#include <vector>

#include "game/company/services/Characteristics.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/world/records/Services.h"

// One of the bonuses of a service, as a page offers it.
struct ServiceBonusOffer {
  APIJSON::SERVICES_3_0::Bonus bonus;
  APIJSON::SERVICES_3_0::Service service;
  std::vector<APIJSON::SERVICES_3_0::CaracFull> caracs;
  int categoryId = 0;

  bool IsActive() const { return bonus.id == service.isBonusId; }
  bool CanBeActivated() const { return bonus.unlocked && !IsActive() && !service.isDisable; }
  void ShowCaracs(const std::vector<Ref<ServicesCaractBonusElement>>& rows) const;
};

// What a bonus is, with the button that activates it or leads to its research.
class ActivationServicesPopup : public MicroPopup {
 public:
  void Display(const ServiceBonusOffer& offer, ServicesConstants::ServiceLevel serviceLevel);
  void UnlockInRD();
  void ActivateBonus();
  void StartServicesRequest();

  FIELDS_DECLARED(ActivationServicesPopup)
  OPERATIONS(ActivationServicesPopup, Close, UnlockInRD, ActivateBonus)

 private:
  void OnActivated(const APIJSON::SERVICES::SendServiceResult& reply);

  Ref<UISpriteStyleData> _cheapStyle;
  Ref<UISpriteStyleData> _expensiveStyle;
  Ref<Engine::Button> _confirmButton;
  Ref<Engine::Button> _rdButton;
  Ref<Engine::Label> _titleLabel;
  Ref<Engine::Object> _neutralBonusObject;
  Ref<Engine::Object> _otherBonusObject;
  Ref<Engine::RawImage> _picture;
  Ref<UISpriteStyleApplier> _bonusLevelStyleApplier;
  std::vector<Ref<ServicesCaractBonusElement>> _bonusElements;
  Ref<Engine::Object> _noEffect;
  Ref<Engine::Label> _whyNotLabel;  // beside the button, while that is disabled
  Ref<ConfirmationPopup> _confirmationPopup;

  ServiceBonusOffer _offer;
};
