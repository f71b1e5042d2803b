#pragma once

#include <cstdint>
#include <vector>

#include "game/foundation/text/LocalizedString.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/world/records/Routes.h"

// Stands beside a CustomDropdown and knows what each of its options stands for.
template <class T>
class BaseDropdown : public Component {
 public:
  CustomDropdown& Dropdown() const { return Object()->template Require<CustomDropdown>(); }
  const std::vector<T>& DataDropdown() const { return _dataDropdown; }
  // The chosen one, then each that is chosen.
  Observable<T> SelectedItemObservable() const {
    return Dropdown().Value() | Map([this](int id) { return GetDataFromId(id); });
  }
  T GetDataFromId(int id) const {
    return id >= 0 && id < static_cast<int>(_dataDropdown.size()) ? _dataDropdown[static_cast<std::size_t>(id)] : T();
  }
  T GetDataFromCurrentId() const { return GetDataFromId(Dropdown().Value().Value()); }

  void ClearOptions() {
    Dropdown().ClearOptions();
    _dataDropdown.clear();
  }
  // Once after a clearing: the control gets these texts in place of its own.
  template <class Selector = std::identity>
  void AddOptions(const std::vector<T>& dataList, Selector selector = {}) {
    std::vector<std::string> texts;
    for (const T& data : dataList) texts.push_back(Format("{0}", selector(data)));
    _dataDropdown.insert(_dataDropdown.end(), dataList.begin(), dataList.end());
    Dropdown().SetOptions(std::move(texts));
  }
  template <class Selector = std::identity>
  void ClearAndAddOptions(const std::vector<T>& dataList, Selector selector = {}) {
    ClearOptions();
    AddOptions(dataList, selector);
  }

 protected:
  void OnCreated() override { Dropdown().ClearOptions(); }  // overriding ones call this first

 private:
  std::vector<T> _dataDropdown;
};

// The routes of the selected hub, after an entry for none. What is chosen becomes the selected route.
class ReferenceRouteFilterDropdown : public BaseDropdown<Ptr<ALL_ROUTES::MinimalRoute>> {
 public:
  static int ReferenceHubId();
  static int ReferenceRouteId();
  void FilterOptionsByHub(std::int64_t hubId, std::int64_t routeId);
  void ResetFilter() { Dropdown().SetValue(0); }

  FIELDS(ReferenceRouteFilterDropdown, Component)
  OPERATIONS(ReferenceRouteFilterDropdown, ResetFilter)

 private:
  using Routes = std::vector<Ptr<ALL_ROUTES::MinimalRoute>>;

  void OnEnabled() override { InitDropdownValues(); }
  void InitDropdownValues();
  void Init(const Routes& routes);
  void InitOptions(std::int64_t hubId, std::int64_t routeId, Routes routes);
};

namespace Dropdown::RecycledDropdown::RecordsData {

// An option with a flag: the layout "ui/inputs/flagdropdown".
struct DropdownCountryElement {
  std::string StableId;
  std::string ImagePath;
  Vudide::LocalizedString Title;

  bool operator==(const DropdownCountryElement&) const = default;
  ENTRIES(DropdownCountryElement, void, StableId, ImagePath, Title)
};

}  // namespace Dropdown::RecycledDropdown::RecordsData
