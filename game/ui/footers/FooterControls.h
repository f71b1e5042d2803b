/*
 * Defines the controls that take part in a footer's filter pass. An item of a drop-down carries
 * its own filter, while the text field and the search each hold one action that receives the text
 * or the record. A change by the player ends in ClickActions, which starts a pass, and in the pass
 * DoFilter applies the control's present choice. Since each control can answer for its choice at
 * any time, a pass that one of them starts also counts what was chosen on the others. A spacer
 * offers the same interface and does nothing.
 */
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/ui/footers/FooterManager.h"
#include "game/ui/pickers/AutocompleteInput.h"
#include "game/ui/pickers/DropdownButton.h"
#include "game/world/records/Models.h"

// The controls of which FooterConstructor makes a footer.

// An item of a drop-down, and what it does to the screen's result in each pass while it is chosen.
struct DropdownItemButton {
  // Needed for the current choice of a drop-down, which exists before SetItems has given it an
  // item.
  DropdownItemButton() = default;
  DropdownItemButton(std::string text, Action filter, std::optional<Color> textColor = {})
      : Text(std::move(text)), TextColor(textColor), Filter(std::move(filter)) {}
  // The filter can be left out for an item that lets everything through, such as one for all
  // liveries.
  static DropdownItemButton FromKey(std::string_view key, Action filter = {}, std::optional<Color> textColor = {}) {
    return {Translation(key), std::move(filter), textColor};
  }
  static DropdownItemButton FromText(std::string text, Action filter = {}, std::optional<Color> textColor = {}) {
    return {std::move(text), std::move(filter), textColor};
  }

  std::string Text;
  std::optional<Color> TextColor;  // none: white
  Action Filter;
};

class FooterDropdownActionButton : public FooterControl<DropdownButton<DropdownItemButton>> {
 public:
  // They are offered from the end of the frame on, with the first one chosen.
  void Populate(const std::vector<DropdownItemButton>& items);
  // Adds to the end and signals a change. Five calls in one frame still lead to a single SetItems.
  void AddItem(const DropdownItemButton& item);
  void ClearItems();
  void RefreshView() { RefreshItemList(_localizedItems); }

  void DoFilter() override { _currentSelectedItem.Filter(); }

  FIELDS(FooterDropdownActionButton, FooterControl, _selectItemOnInit)

 private:
  void OnCreated() override;
  void OnItemSelected(const std::string& text, const DropdownItemButton& data) override;
  std::string CreateTextFromData(const DropdownItemButton& data) const override { return data.Text; }
  void SetItems();

  bool _selectItemOnInit = false;  // new items start a pass
  // A copy, so it outlives the clearing of _localizedItems: until SetItems runs, a pass still goes
  // by the former choice.
  DropdownItemButton _currentSelectedItem;
  std::vector<LocalizedDataWithColorOf<DropdownItemButton>> _localizedItems;
  Subject<Unit> _itemsChanged;
};

// Each key starts a pass.
class InputFieldButton : public FooterControl<Component> {
 public:
  // Read from the field each time, so there is no second copy of the text to keep in step.
  const std::string& Input() const { return Object()->Require<Engine::InputField>().Text(); }
  void SetPlaceholderText(std::string_view text) { Object()->Require<Engine::InputField>().SetPlaceholder(text); }
  void SetOnFilters(ActionOf<std::string> onFilters) { _onFilters = std::move(onFilters); }

  void DoFilter() override { _onFilters(Input()); }

  FIELDS(InputFieldButton, FooterControl)

 private:
  void OnCreated() override;

  ActionOf<std::string> _onFilters;
};

// Finds records by their Name().
template <class TItem>
class AutoCompleteButton : public FooterControl<AutocompleteInput<Ptr<TItem>>> {
  using Base = FooterControl<AutocompleteInput<Ptr<TItem>>>;

 public:
  void SetOnFilters(ActionOf<Ptr<TItem>> onFilters) { _onFilters = std::move(onFilters); }  // none: nothing is chosen

  // Passes null while no record is chosen, so the action has to accept null and leave the result
  // as it is.
  void DoFilter() override { _onFilters(_currentSelectedItem); }

  FIELDS(AutoCompleteButton, Base)

 protected:
  virtual std::string NoResultKey() const { return Suggestions::NoResultKey; }
  virtual std::string PlaceholderKey() const = 0;
  virtual std::vector<Ptr<TItem>> GetAllItems() const = 0;

  // Finds the records whose name contains the input anywhere, in either case: "a32" finds "A320"
  // and "A321" but not "B737". GetAllItems returns its list by value, so erasing and ordering here
  // don't touch the source.
  std::vector<typename Base::Entry> CreateItemsFromInput(const std::string& input) override {
    const std::string search = ToLower(input);
    std::vector<Ptr<TItem>> matches = GetAllItems();
    // Null records are dropped before their name is read, and the steps below can then use each
    // item without a test.
    std::erase_if(matches, [&](const Ptr<TItem>& item) { return !item || !Contains(ToLower(item->Name()), search); });
    // The return type decltype(auto) keeps a name that comes by reference a reference, where plain
    // auto would copy it at each call.
    Suggestions::Order(matches, input, [](const Ptr<TItem>& item) -> decltype(auto) { return item->Name(); });
    const auto textOf = [&](const Ptr<TItem>& item) { return CreateTextFromData(item, input); };
    return Suggestions::From(matches, textOf, Suggestions::MaxResults, NoResultKey());
  }
  std::string CreateTextFromData(const Ptr<TItem>& data, const std::string& input) const override {
    return data ? Base::HighlightMatchingSearch(data->Name(), input) : "";
  }
  // Without a choice the field is empty, and shows its placeholder.
  std::optional<std::string> GetLabelText(const std::string& text, const Ptr<TItem>& data) const override {
    // The text of an entry has the matching part highlighted by CreateTextFromData. The marks are
    // taken out again before the text goes into the field.
    return data ? std::optional(Base::RemoveHighlight(text)) : std::nullopt;
  }
  void OnItemSelected(const std::string& text, const Ptr<TItem>& data) override {
    Base::OnItemSelected(text, data);
    // Comes before ClickActions, or the pass would still filter by the former record.
    _currentSelectedItem = data;
    this->ClickActions();
  }
  // Submitting an empty field clears the choice: it stores null and starts a pass, which lifts
  // this control's filter.
  void SubmittedEmpty() override { OnItemSelected("", nullptr); }

  void OnEnabled() override {
    Base::OnEnabled();
    // Set again at each enabling, so the placeholder is translated anew whenever the control comes
    // back.
    this->_input->SetPlaceholder(Translation(PlaceholderKey()));
  }

 private:
  Ptr<TItem> _currentSelectedItem;
  ActionOf<Ptr<TItem>> _onFilters;
};

class AutoCompleteAircraftButton : public AutoCompleteButton<APIJSON::DUV_MODEL::Model> {
 public:
  using Model = APIJSON::DUV_MODEL::Model;

  FIELDS(AutoCompleteAircraftButton, AutoCompleteButton<Model>)

 private:
  std::string PlaceholderKey() const override { return "Popup/PopupAircraftPurchaseModelChoice/Model"; }
  int MinLetterCountInput() const override { return 2; }
  std::vector<Ptr<Model>> GetAllItems() const override;
};

// Takes room and nothing else.
class UIWidgetEmptyPlaceholderFooterElement : public Component, public IFooterButton {
 public:
  // The handler hides, destroys and recognizes a spacer through this object, just as it does with
  // real controls.
  Engine::Object* SceneObject() const override { return Object(); }
  void DoFilter() override {}
  void SetOnBeforeFilters(Action) override {}
  void SetOnAfterFilters(Action) override {}
  // Starts no pass, which is why ApplyFilters looks past spacers for another control.
  void SelectItem() override {}

  FIELDS(UIWidgetEmptyPlaceholderFooterElement, Component)
};
