/*
 * Asks in a popup which hub to use and hands the chosen hub's id to the caller's action. The ids
 * and the drop-down's options are gathered in one loop, so an option's index is also the index of
 * its id. The drop-down is filled before the popup is shown, and its value is read when the player
 * confirms.
 */
#include "game/ui/inputs/HubChoicePopup.h"

#include "game/ui/dialogs/Popup.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/world/DUVContainer.h"

using Dropdown::RecycledDropdown::RecordsData::DropdownCountryElement;
using Vudide::LocalizedString;

void VezududUIPopup::Generics::HubChoicePopup::ShowForAircraftLocation(const std::string& picturePath,
                                                                       ActionOf<int> positiveAction) {
  std::vector<int> hubIds;
  std::vector<AnyModel> options;
  for (const auto& hub : Single<DUVContainer>().Hubs().Value()) {
    const auto airport = hub->Airport();
    if (hub->s != 0 || !airport) continue;
    const std::string flag = airport->Territory() ? airport->Territory()->f : "";
    hubIds.push_back(hub->id);
    options.push_back(
        Make<DropdownCountryElement>(DropdownCountryElement{airport->i, flag, LocalizedString::FromText(airport->i)}));
  }

  // Holds its own copies, as it may run after this function has returned.
  const auto choose = [hubIds, positiveAction](Popup& popup) {
    const auto index =
        static_cast<std::size_t>(popup.Object()->RequireDownward<RecycledDropdown>(true).Value().Value());
    // As an unsigned number -1 is huge, so one comparison rejects both no choice and an index
    // beyond the ids.
    if (index < hubIds.size()) positiveAction(hubIds[index]);
  };
  Popup& popup = *Popup::Create(PopupModels::Instance().ChoiceHubModel())
                      .SetTitle(LocalizedString::FromKey("Popup/PopupShop/Workshop/AircraftHubSelectionTitle"))
                      .SetMessage(LocalizedString::FromKey("Popup/PopupShop/Workshop/AircraftHubSelectionDescription"))
                      .SetImageFromURI(picturePath)
                      .SetYesAndNo(choose)
                      .Build();
  auto& dropdown = popup.Object()->RequireDownward<RecycledDropdown>(true);
  dropdown.SetOptions(std::move(options));
  // Counts hubIds because options has been moved from. A single hub leaves nothing to choose.
  dropdown.SetIsInteractable(hubIds.size() > 1);
  popup.Show();
}
