#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/ui/controls/Lists.h"
#include "game/ui/footers/FooterButtons.h"
#include "game/ui/pickers/UIPopupListCustom.h"

// A button of the footer that shows one entry and offers the others. An entry is an id and a key, or a plain text.
class FooterDynamicList : public FooterButtonBehaviour {
 public:
  using Entry = Helper::FooterFilterItemData;

  UIPopupListCustom& List() const { return *_list; }
  const std::vector<Entry>& Datas() const { return _datas; }
  const std::optional<Entry>& SelectedData() const { return _selectedData; }  // none before the first entries
  int GetCurrentDataId() const { return _selectedData ? _selectedData->id : 0; }

  // The choice goes back to the entry that was the first one at first. No entries change nothing of what is shown.
  void SetListValues(std::vector<Entry> data, bool notify);
  void SelectElementById(int id, bool notify);  // an unknown id is logged
  void RefreshDisplay();

  void Reset() override;
  void Save(Parameters& choice) const override;
  void Load(const Parameters& savedButton) override;

  FIELDS(FooterDynamicList, FooterButtonBehaviour, _list, _listContentIsLoadedFromServer, _datas)

 protected:
  void OnCreated() override;
  virtual void ElementSelected() {}  // SelectedData is the new one, the label not yet

  bool Offers(int id) const;
  void Rename(int id, std::string translationKey);
  // New entries, among which the player keeps what he has chosen.
  void RenewListValues(std::vector<Entry> data);

 private:
  void OnListChanged();
  void Select(Entry entry, bool notify);
  void UpdateSelectableValues();

  Ref<UIPopupListCustom> _list;  // by itself the one on its object
  bool _listContentIsLoadedFromServer = false;
  std::vector<Entry> _datas;
  std::optional<Entry> _selectedData;
  std::string _defaultValue;
};

// ---------------------------------------------------------------- Lists whose entries stand in their layouts

class FooterSelectAccountBookParametersButton : public FooterDynamicList {
 public:
  static constexpr const char* ForecastType = "forecast";
  static constexpr const char* HistoryType = "history";

  static Signal<std::string, std::string>& OnAccountBookParametersChanged();  // type and period
  static std::string GetTypeAccountingBy(int id) { return id >= 3 && id <= 5 ? ForecastType : HistoryType; }
  static std::string GetPeriodByID(int id);

  FIELDS(FooterSelectAccountBookParametersButton, FooterDynamicList)

 private:
  void ElementSelected() override;
};

class FooterSelectCashAccountPeriodButton : public FooterDynamicList {
 public:
  static Signal<int>& OnCashAccountPeriodChanged();
  static FooterSelectCashAccountPeriodButton* Instance();  // null when none is there
  static void SetFilterTypes(std::vector<Entry> values);

  FIELDS(FooterSelectCashAccountPeriodButton, FooterDynamicList)

 private:
  void OnCreated() override;
  void ElementSelected() override { OnCashAccountPeriodChanged()(GetCurrentDataId()); }
};

class FooterSelectCategoryButton : public FooterDynamicList {
 public:
  static Signal<int>& OnCategoryChanged();
  void SelectCategory(int category, bool notify);  // nobody hears of it, nor of the player's choosing it again

  FIELDS(FooterSelectCategoryButton, FooterDynamicList)

 private:
  void ElementSelected() override;

  int _category = 0;
};

// Monday is 0.
class FooterSelectDayButton : public FooterDynamicList {
 public:
  static constexpr const char* TodayKey = "Footer/SelectDay/Today";

  static Signal<int>& OnDayChanged();
  static int Day();  // the last one that was chosen, on whatever screen
  void SetToday(int today) { Rename(today, TodayKey); }
  // Also one that it shows already counts as chosen: else the day that another screen chose last couldn't be chosen
  // here.
  void SelectDay(int day) {
    SelectElementById(day, false);
    ElementSelected();
  }

  FIELDS(FooterSelectDayButton, FooterDynamicList)

 private:
  void ElementSelected() override;
};

class FooterSelectDurationButton : public FooterDynamicList {
 public:
  static constexpr int PromptItemId = 0;
  static constexpr int MaxDuration = 100;  // hours

  struct Duration {
    int MinimumDuration = 0;  // seconds
    int MaximumDuration = 0;
    bool operator==(const Duration&) const = default;
  };
  static Signal<std::optional<Duration>>& OnDurationChanged();  // none: any

  FIELDS(FooterSelectDurationButton, FooterDynamicList)

 private:
  void ElementSelected() override;

  int _lastDurationId = -1;
};

// The order of a list: what its ids mean is up to the screen, which writes them into a layout of its own.
class FooterSelectFilterTypeButton : public FooterDynamicList {
 public:
  static Signal<int>& OnFilterTypeChanged();
  static int FilterType();                          // the last one that was chosen
  static FooterSelectFilterTypeButton* Instance();  // null when none is there

  FIELDS(FooterSelectFilterTypeButton, FooterDynamicList)

 private:
  void OnCreated() override;
  void ElementSelected() override;
};

// Whose liveries are shown. The next screen starts with the same choice.
class FooterSelectLiveryButton : public FooterDynamicList {
 public:
  static Signal<int>& OnLiverySelectionChanged();
  static int LiverySelection();

  FIELDS(FooterSelectLiveryButton, FooterDynamicList)

 private:
  void OnStart() override;
  void ElementSelected() override;
};

class FooterSelectOwnModeButton : public FooterDynamicList {
 public:
  static Signal<int>& OnOwnModeChanged();

  FIELDS(FooterSelectOwnModeButton, FooterDynamicList)

 private:
  void ElementSelected() override { OnOwnModeChanged()(GetCurrentDataId()); }
};

class FooterSwitchAircraftHaulButton : public FooterDynamicList {
 public:
  struct FilterId {
    enum : int {
      ShortHaul = 0,
      MediumHaul = 1,
      LongHaul = 2,
      Cargo = 3,
      AvailableShortHaul = 4,
      AvailableMediumHaul = 5,
      AvailableLongHaul = 6,
      AvailableCargo = 7,
      All = 8,
      AvailableOnly = 9,
    };
    static constexpr std::string_view AllHauls = "all_haul";
    static std::string_view GetWebCategory(int id);  // as the server calls it
    static bool IsOnlyAvailable(int id) { return id >= AvailableShortHaul && id <= AvailableOnly && id != All; }
  };
  static Signal<int>& OnAircraftHaulTypeChanged();

  FIELDS(FooterSwitchAircraftHaulButton, FooterDynamicList)

 private:
  void ElementSelected() override { OnAircraftHaulTypeChanged()(GetCurrentDataId()); }
};
