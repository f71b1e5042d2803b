/*
 * Lets the player name an aircraft and choose its hub, and checks both before a popup goes on.
 * Init fills the field and the list and then listens to them; a finished name is checked at once,
 * while the hub is kept in _selectedHub and asked for with RequireHub. GoOnAtHub then compares the
 * hub's airport with the aircraft's category and puts a warning in between where it is too small.
 */
#include "game/fleet/cabin/NameAndHub.h"

#include "game/foundation/text/Texts.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/world/DUVContainer.h"

COMPONENT(AircraftConfigurationAircraftDetailsDisplay)

using NameAndHubPanel = AircraftConfigurationAircraftDetailsDisplay;

void NameAndHubPanel::Init(int hubId, bool disable, const std::string& aircraftName) {
  _previousName = aircraftName;
  _originalHubId = hubId;
  _nameInput->SetText(GetNameOrEmpty(aircraftName));
  // Reads _originalHubId, so that has to be set before.
  LoadHubs(disable);
  AddInputListeners();
  SetDisabled(disable);
}

void NameAndHubPanel::Init() {
  _previousName = DefaultName;
  _nameInput->SetText("");
  AddInputListeners();
}

void NameAndHubPanel::SetDisabled(bool disable) {
  // Works one way: false leaves styles and inputs as they are and doesn't switch them on again.
  if (!disable) return;
  _nameStyleApplier->SetStyle(_disabledStyle);
  _hubStyleApplier->SetStyle(_disabledStyle);
  _nameInput->SetInteractable(false);
  _hubList->Enable(false);
}

// ---------------------------------------------------------------- The name

void NameAndHubPanel::AddInputListeners() {
  _nameValidator->ApplyTo(*_nameInput);
  _inputListener.Set(_nameInput->Ended().Add([this] {
    _nameInput->Unfocus();
    CheckNewAircraftName();
  }));
}

void NameAndHubPanel::CheckNewAircraftName() {
  constexpr std::size_t shortestName = 3;
  const std::string name = Trim(_nameInput->Text());
  // Empty passes, since AircraftName() then falls back on the previous name. Two UTF-16 units,
  // such as "A3", bring the previous name back with an error, while "A32" stays.
  if (name.empty() || Engine::Utf16Length(name) >= shortestName) return _nameInput->SetText(name);
  _nameInput->SetText(GetNameOrEmpty(_previousName));
  ErrorPopup::DisplayErrorWithContent(Translation("InputField/Min3CharactersNeeded"));
}

// ---------------------------------------------------------------- The hub

namespace {

std::string HubEntryText(const NameAndHubPanel::Hub& hub) {
  const auto airport = hub.Airport();
  return airport ? airport->IATA() + " - " + airport->Name() : "?";
}

}  // namespace

void NameAndHubPanel::LoadHubs(bool disable) {
  const DUVContainer& world = Single<DUVContainer>();
  std::vector<FooterDynamicList::Entry> entries;
  _selectedHub = nullptr;
  for (const Ptr<Hub>& hub : world.Hubs().Value()) {
    if (hub->Status() != APIJSON::DUV_HUBS::HubStatus::Normal) continue;
    entries.push_back({HubEntryText(*hub), hub->id});
    const auto isLatest = [&] { return !_selectedHub || hub->pDate.GetDateTime() > _selectedHub->pDate.GetDateTime(); };
    // Without an original hub the latest purchase wins: bought on days 3, 9 and 7, the second
    // stays selected. Otherwise the id decides, and a hub whose status isn't Normal has already
    // been skipped.
    if (_originalHubId == NoHub ? isLatest() : hub->id == _originalHubId) _selectedHub = hub;
  }
  // An entry with the id NoHub goes in front, so that the list has something to show. It bears the
  // original hub's text if the panel is disabled and that hub is found, else a dash.
  if (!_selectedHub) {
    const Ptr<Hub> frozen = disable ? world.GetHubWithId(_originalHubId) : nullptr;
    entries.insert(entries.begin(), {frozen ? HubEntryText(*frozen) : "-", NoHub});
  }

  // Counted after that entry is in and before the entries are moved away: one hub behind a dash
  // still makes a choice of two.
  const bool hasChoice = entries.size() > 1;
  _hubList->List().openOn = hasChoice ? UIPopupListCustom::OpenOn::ClickOrTap : UIPopupListCustom::OpenOn::Manual;
  _hubArrow->SetActive(hasChoice);
  _hubList->SetListValues(std::move(entries), false);
  _hubList->SelectElementById(_selectedHub ? _selectedHub->id : NoHub, true);
  _hubListener.Set(_hubList->List().onChange.Add([this] { SelectHub(); }));
}

void NameAndHubPanel::SelectHub() { _selectedHub = Single<DUVContainer>().GetHubWithId(_hubList->GetCurrentDataId()); }

bool NameAndHubPanel::RequireHub() const {
  if (!_selectedHub) ErrorPopup::DisplayErrorWithContent(Translation("Cabin/NoHub"));
  return static_cast<bool>(_selectedHub);
}

// ---------------------------------------------------------------- A hub that is too small

namespace AircraftConfigurationConstants::Utils {

ConfirmationPopup& OpenHubIncompatibleWarningPopup(Action yesCallback) {
  return HomePopupManager::Ask(HubIncompatibleTitleKey, Translation(HubIncompatibleDescriptionKey),
                               std::move(yesCallback));
}

void GoOnAtHub(const APIJSON::DUV_HUBS::Hub& hub, int category, Action goOn) {
  const auto airport = hub.Airport();
  // A hub without an airport gets the warning too. Category 4 passes at an airport of 4 or 5, not
  // at one of 3.
  if (airport && airport->Category() >= category) return goOn();
  OpenHubIncompatibleWarningPopup(std::move(goOn));
}

}  // namespace AircraftConfigurationConstants::Utils

namespace {

class IncompatibleHubDoor : public Component {
  FIELDS(IncompatibleHubDoor, Component)

  void OnCreated() override {
    Doors::WarnOfIncompatibleHub.Open(Lifetime(),
                                      &AircraftConfigurationConstants::Utils::OpenHubIncompatibleWarningPopup);
  }
};
COMPONENT(IncompatibleHubDoor)

}  // namespace
