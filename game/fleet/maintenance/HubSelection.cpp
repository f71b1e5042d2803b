/*
 * Lists the hubs of a server reply and publishes which of them are chosen. InitWithParams keeps
 * the ids it is given and asks for the hubs, and ShowHubs then builds a row for each. A click in a
 * row travels through the row's signal to the popup's OnHubToggled, which updates the ids and
 * sends them out on the shared signal.
 */
#include "game/fleet/maintenance/HubSelection.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/MaintenanceCalls.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Wording.h"
#include "game/world/DUVContainer.h"

using APIJSON::MAINTENANCE::HubInfo;

namespace {

struct MaintenanceHubEvents {
  Signal<std::vector<int>> listChanged;
};

std::vector<int> IdsOfAllHubs() {
  std::vector<int> ids;
  for (const auto& hub : Single<DUVContainer>().Hubs().Value()) ids.push_back(hub->id);
  return ids;
}

class MaintenanceSortHubElementDisplay : public Component {
 public:
  Signal<int, bool> OnHubToggled;

  void Init(const HubInfo& hub, bool selected) {
    _id = hub.id;
    _hub->SetText(hub.name);
    _aircraft->SetText(Wording::Count(hub.aircraftcount));
    _wear->SetText(WriteByPattern(hub.avgwear, "0") + "%");
    _age->SetText(WriteByPattern(hub.avgmark, "0.0") + "/5");
    _incidents->SetText(Wording::Count(hub.weekincidents));
    _cost->SetText(Wording::Dollars(hub.weekcost));
    // Select only shows the state. The signal comes from Toggle alone, so filling the list
    // publishes nothing.
    Select(selected);
  }

 private:
  Ref<Engine::Object> _toggleMark;
  Ref<Engine::Label> _hub, _aircraft, _wear, _age, _incidents, _cost;
  FIELDS(MaintenanceSortHubElementDisplay, Component, _toggleMark, _hub, _aircraft, _wear, _age, _incidents, _cost)
  OPERATIONS(MaintenanceSortHubElementDisplay, Toggle)

  void Select(bool selected) {
    _isSelected = selected;
    _toggleMark->SetActive(selected);
  }
  void Toggle() {
    Select(!_isSelected);
    OnHubToggled(_id, _isSelected);
  }

  int _id = 0;
  bool _isSelected = false;
};
COMPONENT(MaintenanceSortHubElementDisplay)

}  // namespace

COMPONENT(MaintenanceSortHubPopup)

Signal<std::vector<int>>& MaintenanceSortHubPopup::OnHubListChanged() {
  return Single<MaintenanceHubEvents>().listChanged;
}

void MaintenanceSortHubPopup::Init() { InitWithParams({{"hubIdList", IdsOfAllHubs()}}); }

void MaintenanceSortHubPopup::InitWithParams(const Parameters& hash) {
  CVPopupStandard::InitWithParams(hash);
  _selectedHubIds = hash.Get<std::vector<int>>("hubIdList");
  Api::MaintenanceCalls::AircraftHubs() |
      SubscribeWithDefaultErrorAndRetryPopup(
          Disposable(), [this](const APIJSON::MAINTENANCE::MaintenanceAircraftHubs& reply) { ShowHubs(reply.hubs); });
}

void MaintenanceSortHubPopup::ShowHubs(const std::vector<HubInfo>& hubs) {
  // Ids without a row would spoil the comparison with _hubCount. With 1, 2 and 3 chosen and only 1
  // and 2 listed, keeping 3 would leave two ids after 2 is switched off, which would pass for all.
  std::erase_if(_selectedHubIds, [&](int id) { return std::ranges::count(hubs, id, &HubInfo::id) == 0; });
  _hubCount = hubs.size();
  _rows.Clear();
  for (const HubInfo& hub : hubs) {
    auto& row = *_rows.AddSceneObject<MaintenanceSortHubElementDisplay>(*_rowTemplate);
    row.Init(hub, std::ranges::count(_selectedHubIds, hub.id) != 0);
    row.OnHubToggled.Add(Lifetime(), [this](int id, bool selected) { OnHubToggled(id, selected); });
  }
  _rows.ResetPosition();
  _noHub->SetActive(hubs.empty());
}

void MaintenanceSortHubPopup::OnHubToggled(int hubId, bool selected) {
  // Erasing first rules out duplicates and puts a hub chosen again at the end: 4, 7, 9 becomes 7,
  // 9, 4 after 4 is switched off and on.
  std::erase(_selectedHubIds, hubId);
  if (selected) _selectedHubIds.push_back(hubId);
  // The unlisted hubs are added only to what is sent. _selectedHubIds keeps to the listed ones, so
  // the next click still compares like with like.
  OnHubListChanged()(_selectedHubIds.size() == _hubCount ? IdsOfAllHubs() : _selectedHubIds);
}
