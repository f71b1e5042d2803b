/*
 * Builds ready-made controls out of objects and components, and defines the element and attribute
 * names by which layouts reach them. An element's function puts components and child parts on an
 * object that it is given; an attribute's function reads a text and changes such an object, or
 * throws a LayoutError where it does not apply. Both rest on the same helpers: PutAt for anchors
 * and distances, FitContent and KeepLength for who decides a length, and ArrangeButton for the
 * look of a button. Attributes tell controls apart by their components, so a button is whatever
 * has a Button.
 */
#include "engine/ui/Parts.h"

#include <array>

#include "engine/assets/Layout.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Button.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Group.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UICanvas.h"

namespace Engine {
namespace {

constexpr float ControlHeight = 88;

Object& AddPart(Object& parent, std::string_view name) {
  Object* part = Object::New(std::string(name), &parent);
  Rect::Of(*part);
  return *part;
}

Image& AddImage(Object& object, std::string_view sprite) {
  Image& image = *object.Add<Image>();
  image.SetSprite(sprite);
  return image;
}

// As large as its content, along the axes that no attribute sets.
void FitContent(Object& object, std::initializer_list<Axis> axes) {
  // One fitter serves both axes, so calls for different axes add up, and an axis that is not named
  // keeps its setting.
  for (const Axis axis : axes) object.GetOrAdd<SizeFitter>()->SetFit(axis, Fit::Preferred);
}
void KeepLength(Object& object, Axis axis) {
  if (auto* fitter = object.Get<SizeFitter>()) fitter->SetFit(axis, Fit::Free);
}

// The fitter has to let go of the axis first, or it would put the preferred length back. Where the
// anchors are apart, the length comes from the parent and the given one is ignored: with "wide", a
// size of "600 40" sets only the height.
void SetLength(Object& object, Axis axis, float length) {
  Rect& rect = Rect::Of(object);
  KeepLength(object, axis);
  const Vector2 stretch = rect.AnchorMax() - rect.AnchorMin();
  if (On(axis, stretch) == 0) rect.SetLength(axis, length);
}

// "left 24 0", "top wide 0 12", "fill 16". Distances go inward from the sides that are named; from the middle they go
// right and up.
void PutAt(Object& object, std::string_view text) {
  // Each word sets anchors, and on the same axis a later word overrides an earlier one. Numbers
  // are collected in order, wherever they stand between the words.
  Rect& rect = Rect::Of(object);
  Vector2 min{0.5f, 0.5f};
  Vector2 max{0.5f, 0.5f};
  Vector2 pivot{0.5f, 0.5f};
  std::vector<float> numbers;
  for (const std::string& word : SplitWords(text)) {
    if (word == "left" || word == "right") {
      min.x = max.x = pivot.x = word == "left" ? 0.f : 1.f;
    } else if (word == "bottom" || word == "top") {
      min.y = max.y = pivot.y = word == "bottom" ? 0.f : 1.f;
    } else if (word == "wide" || word == "tall" || word == "fill") {
      if (word != "tall") min.x = 0, max.x = 1;
      if (word != "wide") min.y = 0, max.y = 1;
    } else if (const std::optional<float> number = ParseFloat(word)) {
      numbers.push_back(*number);
    } else if (word != "center" && word != "middle") {
      throw LayoutError("\"" + word + "\" is no place: left, right, top, bottom, center, middle, wide, tall, fill");
    }
  }
  rect.SetPivot(pivot);
  rect.SetAnchors(min, max);
  // A stretched axis gets its length from the parent, so a fitter must not set it as well. An axis
  // that is not stretched stays fitted.
  if (min.x != max.x) KeepLength(object, Axis::Horizontal);
  if (min.y != max.y) KeepLength(object, Axis::Vertical);
  if (min.x != max.x && min.y != max.y) {
    // The distances are read again as a Padding, from the first digit, dot or minus to the end of
    // the text, so in a "fill" they have to follow the words.
    Padding inside;
    if (!numbers.empty() && !TextForm<Padding>::Read(text.substr(text.find_first_of("-.0123456789")), inside)) {
      throw LayoutError("\"fill\" takes one, two or four distances");
    }
    rect.Fill(inside);
    return;
  }
  // Missing distances become 0 and any beyond two are dropped: "left 24" means 24 and 0.
  numbers.resize(2);
  Vector2 position{numbers[0], numbers[1]};
  Vector2 size = rect.SizeDelta();
  if (min.x != max.x) {
    // The distance is taken off at both ends: "wide 22 0" makes the width 44 less than the
    // parent's and leaves the position at 0.
    size.x = -2 * position.x;
    position.x = 0;
  }
  if (min.y != max.y) {
    size.y = -2 * position.y;
    position.y = 0;
  }
  rect.SetSizeDelta(size);
  // Positions count to the right and up, so distances from the right and top sides are negated:
  // "top wide 0 12" ends at y = -12.
  rect.SetAnchoredPosition({pivot.x == 1 ? -position.x : position.x, pivot.y == 1 ? -position.y : position.y});
}

// Buttons.
struct ButtonStyle {
  std::string_view name;
  std::string_view back;
  std::string_view front;  // text and icon
};
constexpr std::array ButtonStyles = {
    ButtonStyle{"action", "action", "ground"},
    ButtonStyle{"quiet", "line", "text"},
    ButtonStyle{"bad", "bad", "text"},
    ButtonStyle{"bare", "#00000000", "action"},
};

// The object's own image takes the back colour, and the other graphics found from it downward take
// the front colour. A graphic that is added later keeps its own colour until a style is set again.
void SetButtonStyle(Object& object, std::string_view name) {
  for (const ButtonStyle& style : ButtonStyles) {
    if (style.name != name) continue;
    auto* back = object.GetOrAdd<Image>();
    back->SetSprite("rounded");
    back->SetColor(style.back);
    for (Graphic* graphic : object.GetAllDownward<Graphic>(true)) {
      if (graphic != back) graphic->SetColor(style.front);
    }
    return;
  }
  throw LayoutError("\"" + std::string(name) + "\" is no style of buttons: action, quiet, bad, bare");
}

// With an icon alone it is square; the label waits until it has something to say.
void ArrangeButton(Object& object) {
  bool hasIcon = false;
  Label* label = nullptr;
  for (Object* child : object.Children()) {
    // An icon that is switched off does not count, so its active state has to be set before this
    // runs.
    hasIcon = hasIcon || (child->Get<Image>() && child->Active());
    if (!label) label = child->Get<Label>();
  }
  auto* row = object.Get<RowLayout>();
  auto* size = object.Get<LayoutSize>();
  // Without the label, row and size that MakeButton adds, the button is left as it is.
  if (!label || !row || !size) return;
  const bool isSquare = hasIcon && label->Text().empty();
  label->Object()->SetActive(!isSquare);
  size->SetMinimum({isSquare ? ControlHeight : 200, ControlHeight});
  // Square, the padding of 20 on both sides leaves 88 - 40 = 48 of the width, just the default
  // size of an icon.
  row->SetPadding(isSquare ? Padding{20, 0, 20, 0} : Padding{32, 0, 32, 0});
}

// The first child with an image is taken for the icon. No sprite switches it off, and the button
// is then arranged again, as it may no longer be square. Without such a child nothing happens.
void SetButtonIcon(Object& object, Sprite* sprite) {
  for (Object* child : object.Children()) {
    if (auto* icon = child->Get<Image>()) {
      icon->SetSprite(sprite);
      child->SetActive(sprite != nullptr);
      return ArrangeButton(object);
    }
  }
}

void MakeButton(Object& object) {
  object.Add<Image>();
  object.Add<Button>();
  auto* row = object.Add<RowLayout>();
  row->SetAlignment(Align::MiddleCenter);
  row->SetSpacing(12);
  row->SetFit(Axis::Horizontal, true);
  object.Add<LayoutSize>();
  FitContent(object, {Axis::Horizontal});
  Rect::Of(object).SetSize({240, ControlHeight});

  // The icon is added before the label, which puts it first among the row's children. It starts
  // switched off, so a new button is arranged as one with text. Style and arrangement come last
  // because they look for these children.
  Image& icon = AddIcon(object, "");
  icon.Object()->SetActive(false);
  Label& label = AddLabel(object, "", "bodyStrong");
  label.SetWrap(false);
  label.SetAlignment(TextAlignment::Center);
  SetButtonStyle(object, "action");
  ArrangeButton(object);
}

void MakeToggle(Object& object) {
  auto* toggle = object.Add<Toggle>();
  auto* row = object.Add<RowLayout>();
  row->SetAlignment(Align::MiddleLeft);
  row->SetSpacing(16);
  object.Add<LayoutSize>()->SetMinimum({ControlHeight, ControlHeight});
  FitContent(object, {Axis::Horizontal});
  Rect::Of(object).SetSize({320, ControlHeight});
  Object& box = AddPart(object, "Box");
  Rect::Of(box).SetSize({52, 52});
  // Neither the box nor the mark catches touches, so they do not take them in place of the toggle
  // that they belong to.
  AddImage(box, "field").SetCatchesTouches(false);
  Object& mark = AddPart(box, "Mark");
  Rect::Of(mark).Fill();
  AddImage(mark, "icon/check_box").SetColor("action");
  mark.Require<Image>().SetCatchesTouches(false);
  AddLabel(object, "");
  toggle->SetMark(mark.Get<Image>());
}

// Stretches the track along its direction and gives it the thickness across; any direction but
// LeftToRight is laid out as vertical. The fill covers the whole track at first and is handed back
// through the last parameter, for the control to steer.
Object& AddTrack(Object& object, float thickness, Direction direction, Object*& fill) {
  Object& track = AddPart(object, "Track");
  const bool horizontal = direction == Direction::LeftToRight;
  PutAt(track, horizontal ? "wide" : "tall");
  Rect::Of(track).SetLength(horizontal ? Axis::Vertical : Axis::Horizontal, thickness);
  Image& back = AddImage(track, "pill");
  back.SetColor("ground");
  back.SetCatchesTouches(false);
  fill = &AddPart(track, "Fill");
  Rect::Of(*fill).Fill();
  Image& front = AddImage(*fill, "pill");
  front.SetColor("action");
  front.SetCatchesTouches(false);
  return track;
}

void MakeSlider(Object& object) {
  auto* slider = object.Add<Slider>();
  Rect::Of(object).SetSize({480, ControlHeight});
  Object* fill = nullptr;
  Object& track = AddTrack(object, 12, Direction::LeftToRight, fill);
  // 22 is half the handle, so a handle centred on either end of the track stays within the slider:
  // of 480, the track takes 436. PutAt keeps the height of a "wide" object, so the thickness of 12
  // from AddTrack remains.
  PutAt(track, "wide 22 0");
  Object& handle = AddPart(track, "Handle");
  Rect::Of(handle).SetSize({44, 44});
  AddImage(handle, "circle").SetCatchesTouches(false);
  slider->SetParts(fill, &handle);
}

void MakeGauge(Object& object) {
  auto* gauge = object.Add<Gauge>();
  Rect::Of(object).SetSize({320, 16});
  Object* fill = nullptr;
  AddTrack(object, 16, Direction::LeftToRight, fill);
  gauge->SetFill(fill);
}

void MakeInput(Object& object) {
  AddImage(object, "field");
  auto* field = object.Add<InputField>();
  Rect::Of(object).SetSize({480, ControlHeight});
  Object& area = AddPart(object, "TextArea");
  PutAt(area, "fill 24 0");
  area.Add<Clip>();
  const auto add = [&](std::string_view name, std::string_view color) {
    Label& label = AddLabel(area, "");
    label.Object()->SetName(std::string(name));
    // AddLabel makes the label fit its text; "fill" releases both axes again, so that it takes the
    // size of the area instead. Text that does not wrap may be longer than that, which is why the
    // area clips.
    PutAt(*label.Object(), "fill");
    label.SetColor(color);
    label.SetWrap(false);
    return &label;
  };
  // Made in a statement of its own, because the order in which arguments are evaluated is not
  // fixed. This way the placeholder always comes before the text among the children.
  Label* placeholder = add("Placeholder", "secondary");
  field->SetLabels(add("Text", "text"), placeholder);
}

void MakeDropDown(Object& object) {
  AddImage(object, "field");
  auto* dropDown = object.Add<DropDown>();
  Rect::Of(object).SetSize({480, ControlHeight});
  Label& caption = AddLabel(object, "");
  // The 72 on the right keep the caption clear of the arrow, which is 48 wide and stands 16 from
  // the side: 64, and 8 between them.
  PutAt(*caption.Object(), "fill 24 0 72 0");
  caption.SetWrap(false);
  dropDown->SetCaption(&caption);
  Image& arrow = AddIcon(object, "icon/expand_more");
  arrow.SetColor("secondary");
  PutAt(*arrow.Object(), "right 16 0");
}

void MakeScroll(Object& object) {
  auto* panel = object.Add<Panel>();
  panel->SetClips(true);
  auto* view = object.Add<ScrollView>();
  Object& track = AddPart(object, "Bar");
  // 6 in from the right side and 12 short of the top and bottom. Only the width is still open, and
  // the next line sets it.
  PutAt(track, "right tall 6 12");
  Rect::Of(track).SetWidth(8);
  Object& handle = AddPart(track, "Handle");
  Rect::Of(handle).Fill();
  Image& image = AddImage(handle, "pill");
  image.SetColor("secondary 60%");
  image.SetCatchesTouches(false);
  image.SetDepth(1);
  auto* bar = track.Add<ScrollBar>();
  bar->SetHandle(&handle);
  view->SetBar(Axis::Vertical, bar);
}

template <class T>
void Make(Object& object) {
  object.Add<T>();
}

template <class T>
void MakeFitting(Object& object) {
  object.Add<T>();
  FitContent(object, {Axis::Horizontal, Axis::Vertical});
}

const LayoutElement elements[] = {
    {"canvas", Make<UICanvas>},
    {"safe", Make<SafeArea>},
    {"group", Make<Group>},
    {"panel", Make<Panel>},
    {"row", Make<RowLayout>},
    {"column", Make<ColumnLayout>},
    {"grid", Make<GridLayout>},
    {"table", Make<TableLayout>},
    {"space",
     [](Object& object) {
       object.Add<LayoutSize>()->SetFlexible({1, 1});
     }},
    {"text", MakeFitting<Label>},
    {"image", MakeFitting<Image>},
    {"picture", Make<RawImage>},
    {"icon",
     [](Object& object) {
       object.Add<Image>()->SetCatchesTouches(false);
       Rect::Of(object).SetSize({48, 48});
     }},
    {"button", MakeButton},
    {"toggle", MakeToggle},
    {"slider", MakeSlider},
    {"gauge", MakeGauge},
    {"input", MakeInput},
    {"dropdown", MakeDropDown},
    {"scroll", MakeScroll},
};

Axis ReadAxis(std::string_view word) {
  if (word == "width") return Axis::Horizontal;
  if (word == "height") return Axis::Vertical;
  throw LayoutError("\"" + std::string(word) + "\" is no side: width, height");
}

const LayoutAttribute attributes[] = {
    {"size",
     [](Object& object, std::string_view text, LayoutContext&) {
       // A single number goes for both sides: "48" is 48 by 48.
       const Vector2 size = Contains(text, " ") ? ReadValue<Vector2>(text) : Vector2{1, 1} * ReadValue<float>(text);
       SetLength(object, Axis::Horizontal, size.x);
       SetLength(object, Axis::Vertical, size.y);
     }},
    {"width", [](Object& object, std::string_view text,
                 LayoutContext&) { SetLength(object, Axis::Horizontal, ReadValue<float>(text)); }},
    {"height", [](Object& object, std::string_view text,
                  LayoutContext&) { SetLength(object, Axis::Vertical, ReadValue<float>(text)); }},
    {"at", [](Object& object, std::string_view text, LayoutContext&) { PutAt(object, text); }},
    {"fit",
     [](Object& object, std::string_view text, LayoutContext&) {
       for (const std::string& word : SplitWords(text)) {
         FitContent(object, {ReadAxis(word)});
       }
     }},
    {"stretch",
     [](Object& object, std::string_view text, LayoutContext&) {
       auto* line = object.Get<LineLayout>();
       if (!line) throw LayoutError("only rows and columns stretch their children");
       for (const std::string& word : SplitWords(text)) {
         // Stretching needs both: the line has to control the children's length on that axis, and
         // to fill its own with them.
         line->SetFit(ReadAxis(word), true);
         line->SetFill(ReadAxis(word), true);
       }
     }},
    {"sprite", [](Object& object, std::string_view text,
                  LayoutContext&) { object.GetOrAdd<Image>()->SetSprite(ReadValue<Ref<Sprite>>(text).Get()); }},
    {"icon",
     [](Object& object, std::string_view text, LayoutContext&) {
       // A bare name such as "star" becomes "icon/star", unless there is a sprite of just that
       // name. A name with a slash is taken as it stands.
       const Ref<Sprite> sprite = ReadValue<Ref<Sprite>>(
           Contains(text, "/") || HasSprite(text) ? std::string(text) : "icon/" + std::string(text));
       // A button's own image is its back, so the sprite has to go to the icon among its children.
       if (object.Get<Button>()) return SetButtonIcon(object, sprite.Get());
       object.GetOrAdd<Image>()->SetSprite(sprite.Get());
     }},
    {"color",
     [](Object& object, std::string_view text, LayoutContext&) {
       auto* graphic = object.Get<Graphic>();
       (graphic ? graphic : object.Add<Image>())->SetColor(ReadValue<Color>(text));
     }},
    {"style",
     [](Object& object, std::string_view text, LayoutContext&) {
       // On a button this names a set of colours; on anything else it names the text style of the
       // first label found.
       if (object.Get<Button>()) return SetButtonStyle(object, text);
       auto* label = object.GetDownward<Label>(true);
       if (!label) throw LayoutError("there is no text that could have a style");
       label->SetStyle(text);
     }},
    {"text",
     [](Object& object, std::string_view text, LayoutContext&) {
       // An input holds two labels, the placeholder first, so looking for the first label below
       // could change the wrong one. The field itself takes the text.
       if (auto* field = object.Get<InputField>()) return field->SetText(text, false);
       SetTextOf(object, text);
     }},
    {"placeholder",
     [](Object& object, std::string_view text, LayoutContext&) {
       auto* field = object.Get<InputField>();
       if (!field) throw LayoutError("only text fields have a placeholder");
       field->SetPlaceholder(text);
     }},
    {"opacity", [](Object& object, std::string_view text,
                   LayoutContext&) { object.GetOrAdd<Group>()->SetAlpha(ReadValue<float>(text)); }},
};

}  // namespace

// The label follows the size of its text on both axes until a length or a stretching place
// releases one.
Label& AddLabel(Object& parent, std::string_view text, std::string_view style) {
  Object& object = AddPart(parent, "Label");
  Label& label = *object.Add<Label>();
  label.SetStyle(style);
  label.SetText(text);
  FitContent(object, {Axis::Horizontal, Axis::Vertical});
  return label;
}

Image& AddIcon(Object& parent, std::string_view name, float size) {
  Object& object = AddPart(parent, "Icon");
  Rect::Of(object).SetSize({size, size});
  Image& icon = AddImage(object, name);
  icon.SetCatchesTouches(false);
  return icon;
}

void SetTextOf(Object& object, std::string_view text) {
  auto* label = object.GetDownward<Label>(true);
  if (!label) label = object.Add<Label>();
  label->SetText(text);
  // Whether the button is square and shows its label depends on the text, so this has to come
  // after the text is set.
  if (object.Get<Button>()) ArrangeButton(object);
}

}  // namespace Engine
