/*
 * Finds labels and controls on the current screen that are cut, too small, overlapping or out of
 * place. A Proofreader does its whole work in its constructor: it goes through the tree's items,
 * checks labels and controls, collects the texts that count, and then compares these in pairs.
 * Proofread makes two of them, one for the texts as they are and one with the widest translation
 * in the labels, and both write to one list without duplicates. The old texts are then put back
 * and the tree is laid out again.
 */
#include "engine/ui/Proofreading.h"

#include <algorithm>
#include <cmath>
#include <regex>

#include "engine/assets/Layout.h"
#include "engine/base/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Seen.h"

namespace Engine {
namespace {

class MayBeCut : public Component {};
// Works for its object and what is below it, while MayBeCut counts on the label's own object
// alone.
class ExemptFromProofreading : public Component {};

const LayoutAttribute mayBeCut("mayBeCut", [](Object& object, std::string_view text, LayoutContext&) {
  if (ReadValue<bool>(text)) object.GetOrAdd<MayBeCut>();
});
const LayoutAttribute exempt("exempt", [](Object& object, std::string_view reason, LayoutContext&) {
  // Two words are the least: "small" is refused, "small cells" passes. The reason itself isn't
  // kept.
  if (SplitWords(reason).size() < 2) throw LayoutError("exempt needs a reason");
  object.GetOrAdd<ExemptFromProofreading>();
});

bool Holds(const Rectangle& outer, const Rectangle& inner, float slack) {
  return inner.x >= outer.x - slack && inner.y >= outer.y - slack && inner.Right() <= outer.Right() + slack &&
         inner.Bottom() <= outer.Bottom() + slack;
}

// One look at the screen as it stands.
class Proofreader {
 public:
  struct Text {
    Label* label;
    Rectangle letters;  // without the space above and below a line
  };

  explicit Proofreader(std::vector<std::string>& reports) : _reports(reports) {
    for (const UITree::Item& item : _items) {
      const Object& object = *item.rect->Object();
      if (item.opacity < Readable || object.GetUpward<ExemptFromProofreading>()) continue;
      if (auto* label = dynamic_cast<Label*>(item.element)) ReadLabel(item, *label);
      if (const auto* control = dynamic_cast<const Selectable*>(item.element)) MeasureControl(item, *control);
    }
    FindOverlaps();
  }

  const std::vector<Text>& Texts() const { return _texts; }

 private:
  void Report(const Component& component, const std::string& what) {
    std::string report = Format("{0}: {1}", component.Object()->Path(), what);
    if (std::find(_reports.begin(), _reports.end(), report) == _reports.end()) _reports.push_back(std::move(report));
  }

  // The shade of a dialog, or whatever else closes it when it is touched.
  bool IsBackdrop(const Rectangle& place) const {
    return place.width * place.height > _screen.width * _screen.height / 2;
  }

  bool Counts(const UITree::Item& item, const Rectangle& place) const {
    // What is cut by its clip, like a row half scrolled out of a list, is passed over rather than
    // reported.
    if (!place.Overlaps(_screen) || !Holds(item.clip, place.Intersection(_screen), 1)) return false;
    // Later items lie above earlier ones, so the search starts right behind this one. `item` must
    // be an element of _items, not a copy, for the pointer arithmetic to hold. A cover that
    // overlaps the place just partly is enough to drop it.
    return std::none_of(&item + 1, _items.data() + _items.size(), [&](const UITree::Item& above) {
      if (above.rect->Object()->IsChildOf(item.rect->Object())) return false;
      const Rectangle cover = PlaceOf(above).Intersection(above.clip);
      return cover.Overlaps(place) && (CoversWhatIsBelow(above) || (above.touched && IsBackdrop(cover)));
    });
  }

  void ReadLabel(const UITree::Item& item, Label& label) {
    const TextLayout& layout = label.Layout();
    const std::string& text = layout.PlainText();
    const auto* field = label.Object()->GetUpward<InputField>();
    const bool isTyped = field && !field->Text().empty();
    if (label.Alpha() * item.opacity < Readable || IsBlank(label.PlainText()) || isTyped) return;
    const float dots = layout.FontSize() * item.rect->ScreenScale();
    Rectangle letters = TextPlace(item, label);
    // Takes a quarter of the font size off both ends: at 40 dots, a text 60 high from y 100
    // becomes 40 high from 110.
    letters = {letters.x, letters.y + dots / 4, letters.width, letters.height - dots / 2};
    if (!Counts(item, layout.Empty() ? PlaceOf(item) : letters)) return;
    _texts.push_back({&label, letters});

    // Finds {0}, #GOLD or :coin:, but not {10} or #1.
    static const std::regex placeholder(R"(\{\d\}|#[A-Z][A-Z_]+|:[a-z][a-z-]+:)");
    const std::string quoted = '"' + label.PlainText() + '"';
    if (IsTextKey(text)) Report(label, quoted + " is a key, not its text");
    if (std::regex_search(text, placeholder)) Report(label, quoted + " has a placeholder left");
    if (layout.Cut() && !label.Object()->Get<MayBeCut>()) Report(label, quoted + " is cut");
    // In units of the canvas, rounded: 21.5 passes as 22, 21.4 doesn't.
    if (std::round(dots / _scale) < SmallestTextSize) Report(label, quoted + " is too small to read");
    if (!Holds(PlaceOf(item), letters, 2 * _scale) || !StaysOnItsCard(label, letters)) {
      Report(label, quoted + " runs out of its box");
    }
  }

  // A label that is as large as its text fits its own rectangle, whatever it says.
  bool StaysOnItsCard(const Label& label, const Rectangle& letters) const {
    // The nearest visible image that holds the middle of the letters is the card and alone
    // decides. Images that keep their aspect are passed over, and so are those beside the text.
    // The climb ends at a scroll view.
    for (Object* above = label.Object()->Parent(); above && !above->Get<ScrollView>(); above = above->Parent()) {
      const auto* image = above->Get<Image>();
      if (!image || !image->Enabled() || image->Alpha() < Readable ||
          (image->Sprite() && image->Sprite()->KeepsAspect()))
        continue;
      const Rectangle card = Rect::Of(*above).Bounds();
      if (card.Contains(letters.Center())) return Holds(card, letters, 2 * _scale);
    }
    // A list may go on beyond the screen's edge.
    return label.Object()->GetUpward<ScrollView>() || Holds(_screen, letters, 2 * _scale);
  }

  void MeasureControl(const UITree::Item& item, const Selectable& control) {
    Rectangle place = PlaceOf(item);
    if (!item.touched || IsBackdrop(place) || !Counts(item, place) || dynamic_cast<const ScrollBar*>(&control)) return;
    const bool scrolls = control.Object()->GetUpward<ScrollView>();
    if (!scrolls && !Holds(_tree.SafeArea(), place, _scale)) Report(control, "a control outside the safe area");
    // Touch areas add to the size, but not to the place that was held against the safe area above.
    // A button of 60 x 60 units within an area of 90 x 90 is large enough.
    for (const TouchArea* area : control.Object()->GetAllDownward<TouchArea>()) {
      place = place.Union(area->Rect().Bounds());
    }
    const Vector2 size = place.Size() / _scale;
    if (std::round(std::min(size.x, size.y)) < SmallestControlSize) {
      Report(control, Format("a control of only {0} x {1} units", std::lround(size.x), std::lround(size.y)));
    }
  }

  void FindOverlaps() {
    for (auto one = _texts.begin(); one != _texts.end(); ++one) {
      for (auto other = one + 1; other != _texts.end(); ++other) {
        const Rectangle both = one->letters.Intersection(other->letters);
        // Both directions must overlap by more than one unit, so lines that merely touch are no
        // finding.
        if (std::min(both.width, both.height) <= _scale) continue;
        Report(*one->label, Format("\"{0}\" overlaps \"{1}\"", one->label->PlainText(), other->label->PlainText()));
      }
    }
  }

  std::vector<std::string>& _reports;
  // _items, _screen and _scale are made from _tree, so it must stay declared before them.
  UITree& _tree = *UITree::Current();
  const std::vector<UITree::Item>& _items = _tree.Items();
  const Rectangle _screen = Rectangle::Between({}, _tree.ScreenSize());
  const float _scale = _tree.Scale();
  std::vector<Text> _texts;
};

// Leaves it alone when code has given it another text.
void ShowLongestTranslation(Label& label) {
  const auto* translated = label.Object()->GetUpward<Translated>();
  const std::vector<std::string> texts = translated ? translated->InAllLanguages() : std::vector<std::string>();
  // Also leaves when there is no Translated: the list is then empty, and max_element below needs
  // at least one element.
  if (std::find(texts.begin(), texts.end(), label.Text()) == texts.end()) return;
  const auto width = [&](const std::string& text) {
    // The label itself is the measure, so trying a text changes it; Proofread puts the old one
    // back.
    label.SetText(text);
    return label.PreferredSize().x;
  };
  label.SetText(
      *std::max_element(texts.begin(), texts.end(), [&](const auto& a, const auto& b) { return width(a) < width(b); }));
}

}  // namespace

std::vector<std::string> Proofread() {
  std::vector<std::string> reports;
  std::vector<std::pair<Ref<Label>, std::string>> shown;
  const Proofreader asItIs(reports);
  for (const Proofreader::Text& text : asItIs.Texts()) shown.emplace_back(text.label, text.label->Text());

  // The list holds the labels that passed Counts in the first look; hidden ones keep their text.
  for (const auto& [label, text] : shown) ShowLongestTranslation(*label);
  const Proofreader atItsLongest(reports);
  for (const auto& [label, text] : shown) {
    if (label) label->SetText(text);
  }
  UITree::Current()->LayOut();
  return reports;
}

}  // namespace Engine
