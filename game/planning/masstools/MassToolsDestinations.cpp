/*
 * Lets the player choose where inactive aircraft go, for one row or for all rows the filters
 * leave. The rows' destination marks are the shared state: a choice is shown, handed to the rows,
 * and the labels then follow those marks. The master reads its label back from its rows, so it can
 * end on one hub, on the staying name or on the text for several. Its linker feeds it hubs when
 * new contents come, and rows after the filters have run.
 */
#include "game/planning/masstools/MassToolsDestinations.h"

#include "engine/ui/Group.h"
#include "game/planning/masstools/MassToolsLists.h"

COMPONENT(HubListItemDropdownButton)

// ---------------------------------------------------------------- Both

void HubListDropdownButton::SetHubs(std::string stayingName, const std::vector<Hub>& hubs) {
  // The name has to be in place before ShowHub runs, because CreateTextFromData uses it for an
  // aircraft that stays.
  _stayingName = std::move(stayingName);
  std::vector<LocalizedDataOf<Hub>> items{{_stayingName, HubInfosExtensions::Empty()}};
  for (const Hub& hub : hubs) items.push_back({hub->iata, hub});
  RefreshItemList(items);
}

std::string HubListDropdownButton::CreateTextFromData(const Hub& hub) const {
  // Tested first, because the last line would otherwise show this marker's own iata.
  if (hub == HubInfosExtensions::Multiple()) return Translation("BaseTranslation/Hubs");
  return !hub || hub == HubInfosExtensions::Empty() ? _stayingName : hub->iata;
}

void HubListDropdownButton::ShowHub(const Hub& hub) {
  const std::string text = CreateTextFromData(hub);
  Dropdown().Set(text, false);
  SetLabelText(text);
  _hubSelected.ForceSet(hub);
}

void HubListDropdownButton::OnItemSelected(const std::string&, const Hub& hub) {
  // Shown before the rows hear of it: the master's OnHubChosen then writes the label anew from
  // what the rows took.
  ShowHub(hub);
  OnHubChosen(hub);
}

// A list tells only of another value than the one it has, and the hub that is shown may be chosen again.
void HubListDropdownButton::DropdownOpened() { Dropdown().Set(std::nullopt, false); }
void HubListDropdownButton::DropdownClosed() { Dropdown().Set(CreateTextFromData(_hubSelected.Value()), false); }

void HubListDropdownButton::ShowAvailability() {
  // Closed before the toggler goes off, so that no open list is left on a button that can't be
  // used.
  const bool isAvailable = IsAvailable();
  if (!isAvailable) CloseSelf();
  SetTogglerEnable(isAvailable);
}

// ---------------------------------------------------------------- For one aircraft

void HubListItemDropdownButton::Initialize(const Ptr<InactiveAircraftData>& inactiveAircraftData) {
  _data = inactiveAircraftData;
  SetHubs(_data->CurrentHubName, _data->HubList);
  _data->CheckboxDataState() | Subscribe(Lifetime(), [this] { ShowAvailability(); });
  _data->MarkToBeMovedToHub() | Subscribe(Lifetime(), [this](const Hub& hub) { ShowHub(hub); });
}

bool HubListItemDropdownButton::IsAvailable() const {
  return _data && !_data->HubList.empty() && !_data->Aircraft.isInMaintenance && !_data->IsMarked();
}

void HubListItemDropdownButton::DropdownOpened() {
  HubListDropdownButton::DropdownOpened();
  LetSellBeTapped(false);
}

void HubListItemDropdownButton::DropdownClosed() {
  HubListDropdownButton::DropdownClosed();
  LetSellBeTapped(true);
}

void HubListItemDropdownButton::LetSellBeTapped(bool canBeTapped) const {
  _sellCheckbox->Object()->GetOrAdd<Engine::TouchGate>()->SetEnabled(canBeTapped);
}

// ---------------------------------------------------------------- For all that are shown

namespace {

class HubListMasterDropdownButton : public HubListDropdownButton {
 public:
  using Rows = std::vector<Ptr<InactiveAircraftData>>;

  void Initialize(const std::vector<Hub>& hubInfos, std::string hubName) {
    SetHubs(std::move(hubName), hubInfos);
    UpdateName();
  }

  // The box that sells all has other links after each filter, and a new state with them.
  void SetRows(Rows rows) {
    _rows = std::move(rows);
    // Setting the slot again replaces the link made for the previous rows. The direct call below
    // is needed as well: the rows may have become empty without a change of the toggle.
    _followingSale.Set(_sellCheckboxesMaster->ToggleProperty() | Subscribe(Lifetime(), [this] { ShowAvailability(); }));
    ShowAvailability();
    UpdateName();
  }

  FIELDS(HubListMasterDropdownButton, HubListDropdownButton, _sellCheckboxesMaster)

 private:
  // Once a frame: select-all changes thousands of marks.
  void OnCreated() override {
    HubListDropdownButton::OnCreated();
    const MassToolsData& data = MassToolsDataAbove(*this);
    // A change from one hub to another leaves the count as it is, so replacements are observed
    // too. They are mapped to a size so that the three streams have one type to merge.
    const auto replacements = data.MoveAircraft().ObserveReplace() | Map([] { return std::size_t{}; });
    Merge(data.MoveAircraft().ObserveCountChanged(), replacements, data.SellAircraftList().ObserveCountChanged()) |
        LastOfFrame() | Subscribe(Lifetime(), [this] { UpdateName(); });
  }

  bool IsAvailable() const override { return !_rows.empty() && !_sellCheckboxesMaster->ToggleProperty().Value(); }
  void OnHubChosen(const Hub& hub) override { TryToSetHubs(hub); }

  void TryToSetHubs(const Hub& hub) {
    for (const auto& row : _rows) {
      if (!row->IsMarked()) row->TryToMoveAircraftToHub(hub);
    }
    // Needed even if no row took the hub: no mark changes then, so the subscription in OnCreated
    // wouldn't correct the label that ShowHub has already written.
    UpdateName();
  }

  void UpdateName() { ShowHub(CommonDestination()); }

  // Of those that aren't sold.
  Hub CommonDestination() const {
    // Ids 4, 4, 7 give Multiple() at the third row; 4, 4 give hub 4. With no unsold row left,
    // common stays null and the result is Empty(), which shows the staying name.
    Hub common;
    for (const auto& row : _rows) {
      if (row->IsMarked()) continue;
      const Hub& destination = row->MarkToBeMovedToHub().Value();
      if (common && common->id != destination->id) return HubInfosExtensions::Multiple();
      common = destination;
    }
    return common ? common : HubInfosExtensions::Empty();
  }

  Ref<GroupedCheckboxesMaster> _sellCheckboxesMaster;
  Rows _rows;
  LifetimeSlot _followingSale;
};
COMPONENT(HubListMasterDropdownButton)

class InactiveAircraftDropdownMasterLinker : public Component {
  void OnCreated() override {
    MassToolsDataAbove(*this).Contents() | LastOfFrame() |
        Subscribe(Lifetime(), [this](const Ptr<MassTools::MassToolResponse>& content) {
          Dropdown().Initialize(HubsForAny(content->hub), MassToolsDataAbove(*this).HubName());
        });
    FilteredLists<InactiveAircraftData>(*this, OnlyOncePerFrame::Yes) |
        Subscribe(Lifetime(), [this](const Ptr<MassToolsList<InactiveAircraftData>>& list) {
          Dropdown().SetRows(list->ViewDataList());
        });
  }

  HubListMasterDropdownButton& Dropdown() const { return Object()->Require<HubListMasterDropdownButton>(); }

  // Those that can take at least one of the aircraft.
  static std::vector<Ptr<MassTools::HubInfos>> HubsForAny(const MassTools::HubContent& content) {
    std::vector<Ptr<MassTools::HubInfos>> hubs = content.hubList;
    // Works on a copy, so the contents keep their full hub list. A null hub goes out before it
    // would be dereferenced. With no inactive aircraft none_of holds for each hub, so the list
    // comes out empty.
    std::erase_if(hubs, [&](const Ptr<MassTools::HubInfos>& hub) {
      return !hub || std::ranges::none_of(content.inactiveAircrafts.aircraft, [&](const MassTools::Aircraft& aircraft) {
        return InactiveAircraftData::CanTake(*hub, aircraft);
      });
    });
    return hubs;
  }
};
COMPONENT(InactiveAircraftDropdownMasterLinker)

}  // namespace
