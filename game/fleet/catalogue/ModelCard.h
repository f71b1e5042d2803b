#pragma once

#include "game/foundation/utils/ListElement.h"
#include "game/foundation/utils/PromotionLayout.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/filters/AircraftFilters.h"

// Leads to the research that a model needs; there only while it is locked.
class AircraftUnlockInRDButtonView : public RazezurudButton {
 public:
  void Init(const APIJSON::AIRCRAFTS::Aircraft& model);

  FIELDS(AircraftUnlockInRDButtonView, RazezurudButton)

 private:
  void ClickAction() override;

  int _researchCode = 0;
};

// A model to buy or to lease, as a card or as a line.
class AircraftPurchaseEntry : public ListElement {
 public:
  using Aircraft = APIJSON::AIRCRAFTS::Aircraft;
  static constexpr int MAX_NAME_LENGTH = 20;

  // `distance` is that of the reference route, 0 without one.
  void SetAircraftInfos(const Aircraft& aircraft, int distance, int hubId, AircraftOwnMode ownMode,
                        const APIJSON::AIRCRAFTS::Data& discountData);
  void SaveAircraft(const Aircraft& aircraft) { _save = aircraft; }
  void SetOwnMode(AircraftOwnMode ownMode) { OwnMode = ownMode; }
  void SetFunnelActive(bool isActive);  // once it is off, it is gone
  Engine::Button& ChooseButton() const { return *PurchaseButton; }

  void OpenAircraftConfiguration();
  void GoToRD();

  FIELDS_DECLARED(AircraftPurchaseEntry)
  OPERATIONS(AircraftPurchaseEntry, OpenAircraftConfiguration)

 private:
  bool CanBeHad() const { return OwnMode == AircraftOwnMode::Buy ? _save.unlocked : _save.isAlsoAvailableForRent; }
  bool IsVertical() const { return DisplayMode == ListDisplayMode::Vertical; }
  void SetAvailable();
  void SetButtonStyle(const Ref<UISpriteStyleData>& style);
  void SetFlightDuration(int distance);
  void SetAircraftSeats();
  void SetPerformance();
  void SetPrice();

  ListDisplayMode DisplayMode = ListDisplayMode::Horizontal;
  Ref<UISpriteStyleData> lockedStyle;
  Ref<UISpriteStyleData> inactiveStyle;
  Ref<Engine::Object> LockedFadeFrameSprite;
  Ref<Engine::Button> PurchaseButton;
  Ref<Engine::Label> AircraftNameLabel;
  Ref<Engine::Label> PriceLabel;
  Ref<Engine::Label> AircraftCategoryLabel;
  Ref<Engine::Label> AircraftSeatsLabel;
  Ref<Engine::Label> AircraftFlightDurationLabel;
  Ref<Engine::Label> AircraftRangeLabel;
  Ref<Engine::Label> AircraftCargoLabel;
  Ref<Engine::Label> AircraftConsumptionLabel;
  Ref<Engine::Label> AircraftUseLabel;
  Ref<Engine::Label> UnavailableLabel;
  PromotionLayout _promotionLayout;
  // These may be missing.
  Ref<Engine::RawImage> AircraftViewTexture;
  Ref<Engine::Object> ClassicLabel;
  Ref<Engine::Object> DetailCargoObject;
  Ref<Engine::Object> DetailSeatsObject;
  Ref<Engine::Label> AircraftLeaseLabel;
  Ref<Engine::Object> _funnelButton;

  AircraftOwnMode OwnMode = AircraftOwnMode::Buy;
  APIJSON::AIRCRAFTS::Data _discountData;
  int _hubId = -1;
  Aircraft _save;
};

// There and back with the turn-arounds, in whole quarters of an hour.
int RotationSeconds(int distance, int speed);
