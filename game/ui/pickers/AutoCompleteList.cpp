/*
 * Turns the text typed into a field into a list of suggestions, and writes the tapped one back.
 * When typing ends, OnInputSubmit has the items built, announces the search through
 * AutoCompleteEventsHolder and hands the items to the adapter. The announcement opens
 * AutoCompleteListView; a tapped row sends its element through the same holder, which both fills
 * the field and closes the list. The parts find each other by their place in the object tree: the
 * holder is on the field's object, the list and its rows are below it.
 */
#include "game/ui/pickers/AutoCompleteList.h"

#include <algorithm>

#include "game/foundation/text/Colors.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/Doors.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/InputBlocker.h"

COMPONENT(AutoCompleteEventsHolder)
COMPONENT(AutoCompleteListAdapter)
COMPONENT(StringAutoCompleteDataHolder)

// ---------------------------------------------------------------- The field

Color AutoCompleteInputDataHandlerBase::HighlightColor() { return CVColors::YellowGaugeColor; }

std::string AutoCompleteInputDataHandlerBase::HighlightMatchingSearch(std::string_view text, std::string_view search,
                                                                      bool ignoreCase) {
  return Suggestions::Marked(text, search, ignoreCase, [](std::string_view match) {
    return DizaduzExtensions::WithDizaduzColor(match, HighlightColor());
  });
}

std::string AutoCompleteInputDataHandlerBase::RemoveHighlight(std::string_view text) {
  // Takes out everything between angle brackets, not just the highlight, so a text with such a
  // part of its own loses that as well: "<b>Fra</b>nce" becomes "France". It has to match the kind
  // of tags that HighlightMatchingSearch puts in, or they would show up in the field.
  return Engine::Regex("<[^>]*>").Replace(text, "");
}

void AutoCompleteInputDataHandlerBase::OnCreated() {
  Input().Ended().Add(Lifetime(), [this](const std::string& input) {
    // Typing that ends while the field is hidden or disabled starts no search.
    if (Input().ActiveAndEnabled()) OnInputSubmit(input);
  });
  EventHolder().OnElementSelected() | Subscribe(Lifetime(), [this](const AutoCompleteElement& element) {
    Input().SetText(SetInputStringFromSelectedElement(element));
  });
}

void AutoCompleteInputDataHandlerBase::OnInputSubmit(const std::string& input) {
  // Too short an input stops here: nothing is announced and the adapter keeps its rows.
  if (Suggestions::LetterCount(input) < MinLetterCountForAutoList()) return OnInputEmpty();
  std::vector<AutoCompleteElement> items = CreateItemsFromInput(input);
  // The list view opens on this event, so its content is switched on before the adapter gets the
  // rows.
  EventHolder().SubmitInput();
  Object()->RequireDownward<AutoCompleteListAdapter>(true).SetItems(std::move(items));
}

void AutoCompleteInputDataHandlerBase::ClearInput() {
  Input().SetText("");
  // Called directly, so the reaction to an empty text doesn't depend on an event from the field.
  // With a minimum of one letter or more it ends in OnInputEmpty.
  OnInputSubmit("");
}

std::string AutoCompleteInputDataHandlerBase::SetInputStringFromSelectedElement(
    const AutoCompleteElement& element) const {
  // The element's text still carries the highlight, which must not get into the field. The line
  // for no result has no data, and tapping it empties the field.
  return element.Data.has_value() ? RemoveHighlight(element.Text) : "";
}

std::vector<std::string> StringAutoCompleteDataHolder::SelectItemsFromInput(const std::string& input) const {
  std::vector<std::string> matches;
  for (const std::string& candidate : PotentialElementsList()) {
    if (Zeduzoda::CaseInsensitiveContains(candidate, input)) matches.push_back(candidate);
  }
  // Sorted by the rules of the player's language. The limit on results is applied by the caller
  // after this, so the order also decides which matches are seen. Equal texts aren't merged and
  // keep the order of the source list.
  std::ranges::stable_sort(matches, TextOrder(LocalizationHelper::GetUserLanguagePreference()));
  return matches;
}

// ---------------------------------------------------------------- Its list

void AutoCompleteListAdapter::SetItems(std::vector<AutoCompleteElement> items) {
  // Stored first, since Count() below reads the new elements.
  _elements = std::move(items);
  if (_box) {
    // What the box has beyond the list, kept the same at each resize. With a box of 320, a list of
    // 300, rows of 50 and 5 rows in sight, 3 items give 20 + 150 = 170 and 8 items give 20 + 250 =
    // 270. No items leave just the edges.
    const float edges = _box->Height() - Engine::Rect::Of(*this).Height();
    _box->SetHeight(edges + std::min(static_cast<float>(Count()), _rowsInSight) * _elementPrefab->Rect().Height());
  }
  NotifyDataSetChanged();
}

AnyModel AutoCompleteListAdapter::GetItemAt(int position) const {
  // A position outside the list throws; a negative one becomes a huge index and throws too.
  return AnyModel::Of(_elements.at(static_cast<std::size_t>(position)));
}

COMPONENT(AutoCompleteListElementViewHolder)

void AutoCompleteListElementViewHolder::BindData(const AnyModel& data) {
  _data = data.As<AutoCompleteElement>();
  // A model of another type leaves the row empty, instead of with the text of the element it
  // showed before.
  _text->SetText(_data ? _data->Text : "");
}

namespace {

class AutoCompleteListElementButton : public BaseButton {
  FIELDS(AutoCompleteListElementButton, BaseButton)

  void OnClick() override {
    // Read at the moment of the click, because a row can be bound to another element in the
    // meantime.
    const Ptr<AutoCompleteElement> element = Object()->Require<AutoCompleteListElementViewHolder>().Data();
    Object()->RequireUpward<AutoCompleteEventsHolder>().SelectElement(*element);
  }
};
COMPONENT(AutoCompleteListElementButton)

class AutoCompleteListView : public Component {
  Ref<Engine::Object> _listContent;
  FIELDS(AutoCompleteListView, Component, _listContent)

  void OnCreated() override {
    const auto& blocker = Object()->RequireDownward<InputBlockerHandler>(true);
    Doors::LetObjectivesReachDialog(*blocker.Object());
    blocker.ClickOnBlocker() | Subscribe(Lifetime(), [this] { Hide(); });
    const auto& events = Object()->RequireUpward<AutoCompleteEventsHolder>(true);
    events.OnInputSubmitted() | Subscribe(Lifetime(), [this] { Show(); });
    events.OnElementSelected() | Subscribe(Lifetime(), [this] { Hide(); });
    // The content isn't switched off at once but a frame later, which leaves what is inside it
    // that frame to get ready.
    Timer(Frames(1)) | Subscribe(Lifetime(), [this] { Hide(); });
  }

  void Show() { _listContent->SetActive(true); }
  void Hide() { _listContent->SetActive(false); }
};
COMPONENT(AutoCompleteListView)

// For trying a field out: gives it texts to find, and logs what happens to it.
class AutoCompleteDebugger : public Component {
  Ref<StringAutoCompleteDataHolder> _autoCompleteData;
  std::vector<std::string> _dataToLookFor;
  FIELDS(AutoCompleteDebugger, Component, _autoCompleteData, _dataToLookFor)

  void OnCreated() override {
    const auto& events = Object()->RequireDownward<AutoCompleteEventsHolder>(true);
    events.OnElementSelected() | Subscribe(Lifetime(), [](const AutoCompleteElement& element) {
      LogInformation("Select autocomplete element " + element.Text);
    });
    events.OnInputSubmitted() | Subscribe(Lifetime(), [] { LogInformation("On input submitted"); });
  }
  // Replaces any list that the data holder was given before this start.
  void OnStart() override { _autoCompleteData->SetListOfPotentialElements(_dataToLookFor); }
};
COMPONENT(AutoCompleteDebugger)

}  // namespace
