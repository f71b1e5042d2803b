/*
 * Declares the two components that show one travel class on the screen of a route's prices: one
 * for the figures in force, one for a price being typed and its simulated outcome. Each is filled
 * through Init and then adjusted by setters when another day is chosen or a reply arrives. The
 * first takes figures and hands none back, while the second gives its price through Price, which
 * the screen reads when it sends prices to the server.
 */
#pragma once

#include <cstdint>
#include <optional>

#include "engine/ui/InputField.h"
#include "game/ui/network/SubsidiaryDisplay.h"

// The figures of one travel class on the screen of a route's prices.

// As they are now.
class PricesManagementPaxDisplay : public Component {
 public:
  void Init(int price, int demand, SubsidiaryDisplay::FrozenStatus hubStatus);
  void SetRemainingDemand(int remainingDemand);  // a subsidiary's isn't shown

  FIELDS(PricesManagementPaxDisplay, Component, _priceLabel, _demandLabel, _remainingDemandLabel, _turnoverLabel,
         _subsidiaryDisplay)

 private:
  Ref<Engine::Label> _priceLabel;
  Ref<Engine::Label> _demandLabel;
  Ref<Engine::Label> _remainingDemandLabel;
  Ref<Engine::Label> _turnoverLabel;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  SubsidiaryDisplay::FrozenStatus _hubStatus = SubsidiaryDisplay::FrozenStatus::Normal;
};

// As they would be at the price that the player types.
class PricesManagementEditablePaxDisplay : public Component {
 public:
  static constexpr int MaximumValue = 999'999;

  struct State {
    int price = 0;
    // Empty while the route has no audit, which differs from a recommendation of 0.
    std::optional<int> recommendedPrice;
    // The screen passes false while the prices are locked and again right after new ones were
    // accepted.
    bool active = false;
    SubsidiaryDisplay::FrozenStatus hubStatus = SubsidiaryDisplay::FrozenStatus::Normal;
  };
  void Init(const State& state);

  int Price() const { return _price; }
  void SetPrice(int price);
  void SetRecommendedPrice(int price);
  void SetSimulation(int demand, int price);
  void SetSimulatedRemainingDemand(int remainingDemand);

  void ModifyPrice();  // to the recommended one
  void OnInputChanged();

  FIELDS(PricesManagementEditablePaxDisplay, Component, _demandLabel, _remainingDemandLabel, _turnoverLabel,
         _editedPriceInput, _recommendedPriceLabel, _recommendedPriceToggler, _subsidiaryDisplay)
  OPERATIONS(PricesManagementEditablePaxDisplay, ModifyPrice, OnInputChanged)

 private:
  Ref<Engine::Label> _demandLabel;
  Ref<Engine::Label> _remainingDemandLabel;
  Ref<Engine::Label> _turnoverLabel;
  Ref<Engine::InputField> _editedPriceInput;
  Ref<Engine::Label> _recommendedPriceLabel;
  Ref<UIElementToggler> _recommendedPriceToggler;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  int _price = 0;
  std::optional<int> _recommendedPrice;
};
