#pragma once

#include <any>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ui/InputField.h"
#include "game/ui/pickers/DropdownButton.h"
#include "game/ui/pickers/Suggestions.h"
#include "game/ui/recycler/Adapter.h"

// The search field of the newer screens: its suggestions open under it, and the one that is tapped is written into it.
//
//   <object name="Country" template="ui/pickers/search"><StringAutoCompleteDataHolder/></object>

// Its data is empty in the line that says that nothing was found.
struct AutoCompleteElement {
  std::string Text;
  std::any Data;
  FIELDS(AutoCompleteElement, void, Text)
};

// On the field: how it, its list and the rows hear of each other.
class AutoCompleteEventsHolder : public Component {
 public:
  Observable<AutoCompleteElement> OnElementSelected() const { return _onElementSelected; }
  Observable<Unit> OnInputSubmitted() const { return _onInputSubmitted; }
  void SelectElement(const AutoCompleteElement& element) { _onElementSelected.Next(element); }
  void SubmitInput() { _onInputSubmitted.Next(); }

  FIELDS(AutoCompleteEventsHolder, Component)

 private:
  Subject<AutoCompleteElement> _onElementSelected;
  Subject<Unit> _onInputSubmitted;
};

class AutoCompleteListAdapter : public RidiridoRV::Adapter {
 public:
  void SetItems(std::vector<AutoCompleteElement> items);

  int Count() const override { return static_cast<int>(_elements.size()); }
  AnyModel GetItemAt(int position) const override;
  RidiridoRV::ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_elementPrefab; }

  FIELDS(AutoCompleteListAdapter, Adapter, _elementPrefab, _box, _rowsInSight)

 private:
  Ref<RidiridoRV::ViewHolder> _elementPrefab;
  Ref<Engine::Rect> _box;  // may be missing; around the list, and no higher than its rows need
  float _rowsInSight = 5;
  std::vector<AutoCompleteElement> _elements;
};

class AutoCompleteListElementViewHolder : public RidiridoRV::ViewHolder {
 public:
  const Ptr<AutoCompleteElement>& Data() const { return _data; }

  FIELDS(AutoCompleteListElementViewHolder, ViewHolder, _text)

 protected:
  void BindData(const AnyModel& data) override;

 private:
  Ref<Engine::Label> _text;
  Ptr<AutoCompleteElement> _data;
};

// What the data handlers have in common, whatever they search.
class AutoCompleteInputDataHandlerBase : public Component {
 public:
  static Color HighlightColor();
  static std::string HighlightMatchingSearch(std::string_view text, std::string_view search, bool ignoreCase = true);
  static std::string RemoveHighlight(std::string_view text);

  void OnInputSubmit(const std::string& input);
  void ClearInput();

  FIELDS(AutoCompleteInputDataHandlerBase, Component)
  OPERATIONS(AutoCompleteInputDataHandlerBase, ClearInput)

 protected:
  void OnCreated() override;  // overriding ones call this first
  virtual int MinLetterCountForAutoList() const { return Suggestions::MinLetterCount; }
  virtual int AutoCompleteMaxResults() const { return Suggestions::MaxResults; }
  virtual void OnInputEmpty() {}  // too few letters: the list stays as it is
  virtual std::string SetInputStringFromSelectedElement(const AutoCompleteElement& element) const;

  AutoCompleteEventsHolder& EventHolder() const { return Object()->Require<AutoCompleteEventsHolder>(); }
  Engine::InputField& Input() const { return Object()->Require<Engine::InputField>(); }

 private:
  virtual std::vector<AutoCompleteElement> CreateItemsFromInput(const std::string& input) = 0;
};

template <class T>
class AutoCompleteInputDataHandler : public AutoCompleteInputDataHandlerBase {
 public:
  const std::vector<T>& PotentialElementsList() const { return _potentialElements; }
  void SetListOfPotentialElements(std::vector<T> elements) { _potentialElements = std::move(elements); }

  // What the player picks; an empty T for the line that says that nothing was found.
  Observable<T> Choices() const {
    return EventHolder().OnElementSelected() | Map([](const AutoCompleteElement& element) {
             return element.Data.has_value() ? std::any_cast<T>(element.Data) : T{};
           });
  }

  FIELDS(AutoCompleteInputDataHandler, AutoCompleteInputDataHandlerBase)

 protected:
  virtual std::vector<T> SelectItemsFromInput(const std::string& input) const = 0;  // in the order to be shown
  virtual std::string DataToStringForListElement(const T& data) const { return OwnTextOf(data); }

 private:
  std::vector<AutoCompleteElement> CreateItemsFromInput(const std::string& input) final {
    const std::vector<T> matches = SelectItemsFromInput(input);
    const auto textOf = [&](const T& data) { return HighlightMatchingSearch(DataToStringForListElement(data), input); };
    std::vector<AutoCompleteElement> elements;
    for (auto& [text, data] : Suggestions::From(matches, textOf, AutoCompleteMaxResults())) {
      elements.push_back({std::move(text), matches.empty() ? std::any() : std::any(std::move(data))});
    }
    return elements;
  }

  std::vector<T> _potentialElements;
};

class StringAutoCompleteDataHolder : public AutoCompleteInputDataHandler<std::string> {
 public:
  FIELDS(StringAutoCompleteDataHolder, AutoCompleteInputDataHandler<std::string>)

 protected:
  std::vector<std::string> SelectItemsFromInput(const std::string& input) const override;
};
