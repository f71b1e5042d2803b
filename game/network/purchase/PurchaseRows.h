/*
 * Rows that show one offer each and remember it. A grid calls Init with an offer, which is copied
 * into Source and from there serves the later getters and setters; the buy button is exposed for
 * the grid to listen to. A row without a grid takes its offer from a ModelHolder above it, if that
 * holds one of the right type.
 */
#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/utils/ListElement.h"
#include "game/foundation/utils/PromotionLayout.h"
#include "game/ui/network/AirportViews.h"
#include "game/world/records/HubTrade.h"

// The rows of the grids in which the tutorial sells the first hub and the first route.
template <class T>
class PurchaseGridElement : public ListElement {
 public:
  std::string title;  // its name in the question before a purchase
  // A copy of the offer, so the row doesn't depend on how long the grid keeps its list. It has no
  // meaningful content before Init.
  T Source;

  // Overrides call this before anything that reads Source. It leaves the title to them.
  virtual void Init(const T& source) { Source = source; }
  // A percentage of 0 means no promotion: 0 passes false, 20 passes true and 20.
  void SetPromotion(int promoPercentage) const { _promotionLayout.Init(promoPercentage != 0, promoPercentage, false); }
  Engine::Button& PurchaseButton() const { return *_purchaseButton; }

  FIELDS(PurchaseGridElement, ListElement, _purchaseButton, _promotionLayout)

 private:
  // Alone with its sample, no grid fills it.
  void OnStart() override {
    // Without a holder, or with a model of another type, the sample is null and the row is left as
    // it is. Otherwise Init runs as the derived row defines it, and the loading state ends.
    const auto* holder = Object()->template GetUpward<ModelHolder>();
    const Ptr<T> sample = holder ? holder->Model().template As<T>() : nullptr;
    if (!sample) return;
    Init(*sample);
    EndLoading();
  }

  Ref<Engine::Button> _purchaseButton;
  PromotionLayout _promotionLayout;
};

// The layout "network/purchase/hubrow".
class HubPurchaseElement : public PurchaseGridElement<APIJSON::HUBS::HubToBuyHub> {
 public:
  void Init(const APIJSON::HUBS::HubToBuyHub& hub) override;
  // Virtual, like SetAuditDemand, so that a derived row can show this part differently while Init
  // stays the same.
  virtual void SetCategory();
  virtual void SetAuditDemand();
  // Valid only after Init, as it reads the stored offer.
  int AuditPrice() const { return Source.externalAuditCostWFB; }

  FIELDS(HubPurchaseElement, PurchaseGridElement<APIJSON::HUBS::HubToBuyHub>, _airportView, _category, _tutorialTax,
         _price, _demandView)

 private:
  Ref<HubAirportInfoView> _airportView;
  Ref<Engine::Label> _category;
  Ref<Engine::Label> _tutorialTax;
  Ref<Engine::Label> _price;
  Ref<HubDemandView> _demandView;
};

// The layout "network/purchase/routerow".
class LinePurchaseElement : public PurchaseGridElement<APIJSON::LINE::OpenHubLineAirport> {
 public:
  void Init(const APIJSON::LINE::OpenHubLineAirport& line) override;
  void SetFlag(const std::string& countryFlag) { ShowFlag(countryFlag, *_flag); }

  FIELDS(LinePurchaseElement, PurchaseGridElement<APIJSON::LINE::OpenHubLineAirport>, _flag, _routeName, _airportName,
         _category, _distance, _tax, _price)

 private:
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _routeName;
  Ref<Engine::Label> _airportName;
  Ref<Engine::Label> _category;
  Ref<Engine::Label> _distance;
  Ref<Engine::Label> _tax;
  Ref<Engine::Label> _price;
};
