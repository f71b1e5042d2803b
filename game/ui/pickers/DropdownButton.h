#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "game/foundation/text/LocalizedString.h"
#include "game/ui/pickers/UIPopupListCustom.h"

enum class PositionOnUndefined { First = 0, Last = 1 };
ENUM_NAMES(PositionOnUndefined, First, Last)

// How a picker writes a value unless it is told better: a text is itself, a number its digits, a record its ToString().
template <class T>
std::string OwnTextOf(const T& data) {
  if constexpr (std::is_convertible_v<T, std::string>) {
    return data;
  } else if constexpr (std::is_arithmetic_v<T>) {
    return Format("{0}", data);
  } else if constexpr (requires { data.ToString(); }) {
    return data.ToString();
  } else if constexpr (requires { data->ToString(); }) {
    return data ? data->ToString() : "";
  } else {
    return "";
  }
}

// What drop-down buttons have in common, whatever their items carry.
class DropdownButtonBase : public Component {
 public:
  void HideItem(const std::string& item, bool hide) { Dropdown().HideItem(item, hide); }
  void SetLabelText(std::string_view text);
  void SetTogglerEnable(bool enable);
  virtual void CloseSelf() { Dropdown().CloseSelf(); }

  FIELDS(DropdownButtonBase, Component, _icon, _valueIfUndefined)

 protected:
  // Overriding ones call these first.
  void OnCreated() override;
  void OnEnabled() override { SetTogglerEnable(true); }
  void OnDisabled() override { SetTogglerEnable(false); }

  virtual void DropdownOpened() {}
  virtual void DropdownClosed() {}

  UIPopupListCustom& Dropdown() const { return Object()->Require<UIPopupListCustom>(); }

  Ref<Engine::Image> _icon;  // may be missing
  PositionOnUndefined _valueIfUndefined =
      PositionOnUndefined::First;  // which item takes the place of a vanished choice

 private:
  virtual void OnPicked(const std::string& text) = 0;
  void DropdownClicked();
  void AutoScrollToSelection();
};

// Beside a popup list: its items carry a T each, and its label shows the chosen one.
//
//   class DurationDropdown : public DropdownButton<int> {
//     std::string CreateTextFromData(const int& hours) const override { return Format("{0} h", hours); }
//     void OnItemSelected(const std::string& text, const int& hours) override { ... }
//
//   <object name="Duration" template="ui/pickers/popuplist"><DurationDropdown/></object>
template <class T>
class DropdownButton : public DropdownButtonBase {
 public:
  virtual void SetSelectionFromData(const T& data) { Dropdown().Set(CreateTextFromData(data), true); }

  // The choice stays if its text is still there. They are LocalizedDataOf<T> or LocalizedDataWithColorOf<T>.
  template <class Entry = LocalizedDataOf<T>>
  void SetItems(const std::vector<Entry>& values) {
    const std::optional<std::string> oldValue = Dropdown().Value();
    RefreshItemList(values);
    if (values.empty() || std::ranges::any_of(values, [&](const Entry& entry) { return entry.Text == oldValue; }))
      return;
    SetSelectionFromData(_valueIfUndefined == PositionOnUndefined::First ? values.front().Data : values.back().Data);
  }

  template <class Entry = LocalizedDataOf<T>>
  void RefreshItemList(const std::vector<Entry>& values) {
    UIPopupListCustom& dropdown = Dropdown();
    dropdown.Clear();
    for (const Entry& entry : values) {
      if constexpr (requires { entry.Color; }) {
        dropdown.AddItem(entry.Text, entry.Data, entry.Color);
      } else {
        dropdown.AddItem(entry.Text, entry.Data);
      }
    }
  }

  // The choice follows the property: the first time after a moment in which the items can come.
  template <class Source, class Selector>
  void BindChanges(const ReadOnlyProperty<Source>& property, Selector selector) {
    const Observable<T> values = property | Map(std::move(selector));
    Concat(values | Take(1) | Delay(Seconds(FirstValueDelay)), values | Debounce(Frames(1)) | Distinct()) |
        Subscribe(Lifetime(), [this](const T& data) { SetSelectionFromData(data); });
  }

  FIELDS(DropdownButton, DropdownButtonBase)

 protected:
  virtual void OnItemSelected(const std::string& text, const T& /*data*/) { SetLabelText(text); }
  virtual std::string CreateTextFromData(const T& data) const { return OwnTextOf(data); }

 private:
  static constexpr double FirstValueDelay = 0.3;

  void OnPicked(const std::string& text) final {
    const T data = Dropdown().template Data<T>();
    if constexpr (requires { data.Get(); }) {
      if (!data) return SetLabelText(text);
    }
    OnItemSelected(text, data);
  }
};
