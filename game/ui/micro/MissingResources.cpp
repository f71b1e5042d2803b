/*
 * Finds out how much of a currency is missing for a price and offers the player a way to more.
 * MissingRessourcesUtils shows a ready-made popup for it, MissingRessourcesPopupManager the older
 * overlay, made by its factory. Both take the amount from ResourcesContainer and treat zero or
 * less as enough. Their answers are opposite: HasEnoughResources returns true when nothing is
 * missing, OpenedMissingResourcesOverlay when something is.
 */
#include "game/ui/micro/MissingResources.h"

#include <optional>

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/ReadyMadePopups.h"

COMPONENT(MissingResourcesOverlay)
COMPONENT(MissingRessourcesPopupManager)

// ---------------------------------------------------------------- The check

namespace {

std::optional<CurrencyType> TypeOf(Models::CurrencyKind kind) {
  switch (kind) {
    case Models::CurrencyKind::Dollars: return CurrencyType::Dollars;
    case Models::CurrencyKind::TC: return CurrencyType::TravelCards;
    case Models::CurrencyKind::ZURedod: return CurrencyType::ZURedod;
    case Models::CurrencyKind::AlliancesDollars: return CurrencyType::AllianceDollars;
    default: return {};  // nobody keeps a balance of it here
  }
}

}  // namespace

bool MissingRessourcesUtils::HasEnoughResources(const Models::Currency& price,
                                                VezududUIToRazezurudScreenSwitcher* switcher) {
  const std::optional<CurrencyType> type = TypeOf(price.Kind());
  // A kind without a balance here counts as nothing missing, so the answer is true for it whatever
  // the price. That also makes the use of type below valid: a positive amount exists only with a
  // type.
  const std::int64_t missing = type ? Single<ResourcesContainer>().MissingAmount(*type, price.Value()) : 0;
  if (missing <= 0) return true;
  ShowMissingResourcesPopup(*type, missing, switcher);
  return false;
}

void MissingRessourcesUtils::ShowMissingResourcesPopup(CurrencyType currencyType, std::int64_t missingAmount,
                                                       VezududUIToRazezurudScreenSwitcher* switcher) {
  AudioManager::Instance().PlayErrorSound();
  Popup::CreateMissingResource(missingAmount, currencyType, switcher).Show();
}

void MissingRessourcesUtils::DisplayMissingDollarsPopup(std::int64_t missingAmount,
                                                        VezududUIToRazezurudScreenSwitcher* switcher) {
  ShowMissingResourcesPopup(CurrencyType::Dollars, missingAmount, switcher);
}

// ---------------------------------------------------------------- The older layer's popup

namespace {

struct ResourcePicture {
  CurrencyType type;
  const char* spriteName;
};
// A currency type needs a line here before the overlay can open for it. AllianceDollars has none,
// so FindPicture returns null and OpenMissingResource only logs an error.
constexpr ResourcePicture Pictures[] = {
    {CurrencyType::ZURedod, "Picto_CvCoin_Tas01"},
    {CurrencyType::Dollars, "gros_sac"},
    {CurrencyType::TravelCards, "Picto_TravelCard"},
    {CurrencyType::ResearchDollars, "gros_rd"},
};

const char* FindPicture(CurrencyType type) {
  for (const ResourcePicture& picture : Pictures) {
    if (picture.type == type) return picture.spriteName;
  }
  return nullptr;
}

}  // namespace

void MissingResourcesOverlay::OpenMissingResource(CurrencyType resourceType, std::int64_t amount,
                                                  const Action& secondaryAction) {
  using Resources = MissingResourcePopupBuilderScriptable;
  // Looked up before anything is changed, so a type without a picture leaves the overlay as it
  // was.
  const char* picture = FindPicture(resourceType);
  if (!picture)
    return Logs::Error.Error().Write(Format("There is no way to more {0}", CVTools::GetEnumDescription(resourceType)));

  CVTools::ApplySprite(*sprite, picture);
  UpdatePopupContentLabel(Resources::GetMessageFromResource(amount, resourceType).ToString());
  // The overlay may be used again for another currency, and the old handler would then lead to the
  // wrong shop as well. The secondary action is added to the way to the shop and doesn't replace
  // it.
  button->Clicked().Clear();
  button->Clicked().Add([this, resourceType] { LeadToShop(resourceType); });
  if (secondaryAction) button->Clicked().Add(secondaryAction);
  Open(std::string(Resources::GetTitleKeyFromResource(resourceType)));
}

void MissingResourcesOverlay::LeadToShop(CurrencyType type) {
  // Closing comes first, so the overlay is on its way out before the shop is called.
  Close();
  MissingResourcePopupBuilderScriptable::Instance().RedirectToShop(type);
}

void MissingRessourcesPopupManager::OnCreated() {
  // The first manager in the scene stays; a later one destroys its own object.
  if (!SceneSingle<MissingRessourcesPopupManager>::Register(this, Engine::Wins::First)) Object()->Destroy();
}

MissingResourcesOverlay* MissingRessourcesPopupManager::MissingRessourcesOverlay() {
  const Ref manager = SceneSingle<MissingRessourcesPopupManager>::Get();
  return manager->_missingRessourceOverlayFactory.PopupInstance(*manager->Object());
}

// If 200 are missing, the overlay is told 200 and not the required amount, and the caller gets
// true.
bool MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType type, std::int64_t requiredAmount) {
  const std::int64_t missing = Single<ResourcesContainer>().MissingAmount(type, requiredAmount);
  if (missing <= 0) return false;
  MissingRessourcesOverlay()->OpenMissingResource(type, missing);
  return true;
}
