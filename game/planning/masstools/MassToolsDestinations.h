/*
 * Keeps a dropdown's list, label and chosen hub in step. Subclasses decide when it can be used and
 * what a choice does. The row's version hands the choice to its aircraft data, and blocks taps on
 * its sell checkbox while the list is open.
 */
#pragma once

#include "game/planning/masstools/MassToolsData.h"
#include "game/ui/pickers/DropdownButton.h"

// Where inactive aircraft go: they stay, or move to another hub of the airline.
class HubListDropdownButton : public DropdownButton<Ptr<MassTools::HubInfos>> {
 public:
  using Hub = Ptr<MassTools::HubInfos>;

  const ReadOnlyProperty<Hub>& HubSelected() const { return _hubSelected; }  // none at first

  FIELDS(HubListDropdownButton, DropdownButton<Hub>)

 protected:
  void OnEnabled() override { ShowAvailability(); }
  void DropdownOpened() override;
  void DropdownClosed() override;

  void SetHubs(std::string stayingName, const std::vector<Hub>& hubs);
  void ShowHub(const Hub& hub);  // that is no choice
  void ShowAvailability();
  virtual bool IsAvailable() const = 0;
  virtual void OnHubChosen(const Hub& hub) = 0;

 private:
  void OnItemSelected(const std::string& text, const Hub& hub) final;
  std::string CreateTextFromData(const Hub& hub) const final;

  std::string _stayingName;
  // DropdownClosed restores the text from this, after opening has cleared the dropdown's value.
  Property<Hub> _hubSelected;
};

// That of a row.
class HubListItemDropdownButton : public HubListDropdownButton {
 public:
  void Initialize(const Ptr<InactiveAircraftData>& inactiveAircraftData);

  FIELDS(HubListItemDropdownButton, HubListDropdownButton, _sellCheckbox)

 private:
  void DropdownOpened() override;
  void DropdownClosed() override;
  bool IsAvailable() const override;
  void OnHubChosen(const Hub& hub) override { _data->TryToMoveAircraftToHub(hub); }
  void LetSellBeTapped(bool canBeTapped) const;

  Ref<GroupedCheckboxData> _sellCheckbox;
  // Null until Initialize, which IsAvailable allows for because OnEnabled may ask earlier.
  Ptr<InactiveAircraftData> _data;
};
