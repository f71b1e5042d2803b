#pragma once

#include <cstdint>
#include <string>

#include "game/foundation/text/Currency.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/world/ResourcesContainer.h"

class VezududUIToRazezurudScreenSwitcher;

// Before a purchase: does the player have the price? If not, a dialog says what is missing and leads to the shop.
//
//   if (!MissingRessourcesUtils::HasEnoughResources(offer.Price)) return;
namespace MissingRessourcesUtils {

bool HasEnoughResources(const Models::Currency& price, VezududUIToRazezurudScreenSwitcher* switcher = nullptr);
void ShowMissingResourcesPopup(CurrencyType currencyType, std::int64_t missingAmount,
                               VezududUIToRazezurudScreenSwitcher* switcher = nullptr);
void DisplayMissingDollarsPopup(std::int64_t missingAmount, VezududUIToRazezurudScreenSwitcher* switcher = nullptr);

}  // namespace MissingRessourcesUtils

// The same in the older layer.
class MissingResourcesOverlay : public MicroPopup {
 public:
  // A currency without a way to the shop is logged, and nothing opens.
  void OpenMissingResource(CurrencyType resourceType, std::int64_t amount, const Action& secondaryAction = {});

  FIELDS(MissingResourcesOverlay, MicroPopup, sprite, button)

 private:
  void LeadToShop(CurrencyType type);

  Ref<Engine::Image> sprite;
  Ref<Engine::Button> button;
};

using MissingRessourcesOverlayFactory = HomePopupFactory<MissingResourcesOverlay>;

class MissingRessourcesPopupManager : public Component {
 public:
  static MissingResourcesOverlay* MissingRessourcesOverlay();
  // Whether something is missing: then the purchase doesn't go on.
  static bool OpenedMissingResourcesOverlay(CurrencyType type, std::int64_t requiredAmount);

  FIELDS(MissingRessourcesPopupManager, Component, _missingRessourceOverlayFactory)

 protected:
  void OnCreated() override;

 private:
  MissingRessourcesOverlayFactory _missingRessourceOverlayFactory;
};
