/*
 * Builds the list of options as a temporary subtree under the control's own object when it opens,
 * and destroys that subtree when it closes. _list refers to the subtree and doubles as the open
 * flag. The chosen index lives in _value: a tap on a row closes the list and then goes through
 * SetValue, which stores the index, refreshes the caption and signals the change.
 */
#include "engine/ui/DropDown.h"

#include <algorithm>

#include "engine/ui/Arrange.h"
#include "engine/ui/Button.h"
#include "engine/ui/Motion.h"
#include "engine/ui/Parts.h"
#include "engine/ui/UITree.h"

namespace Engine {

COMPONENT(DropDown)

namespace {

constexpr float RowHeight = 88;
constexpr float Edge = 8;  // between the rows and the border of the list
constexpr float Gap = 8;
constexpr int AboveEverything = 30000;

}  // namespace

// The list closes first, since its rows hold indices into the old options. The caption is
// refreshed again at the end because SetValue returns early for an unchanged index, although the
// text at that index may be a new one.
void DropDown::SetOptions(std::vector<std::string> options, int value, bool notify) {
  Close();
  _options = std::move(options);
  SetValue(value, notify);
  ShowCaption();
}

void DropDown::SetValue(int value, bool notify) {
  if (value == _value) return;
  _value = value;
  ShowCaption();
  if (notify) _changed(_value);
}

std::string DropDown::Caption() const {
  return _value >= 0 && _value < static_cast<int>(_options.size()) ? _options[static_cast<std::size_t>(_value)] : "";
}

void DropDown::ShowCaption() {
  if (_caption) _caption->SetText(Caption());
}

void DropDown::OnEnabled() {
  Selectable::OnEnabled();
  ShowCaption();
}

void DropDown::OnDisabled() {
  Close();
  Selectable::OnDisabled();
}

void DropDown::OnTap(PointerEvent&) {
  if (CanInteract()) IsOpen() ? Close() : Open();
}

void DropDown::Open() {
  if (IsOpen() || _options.empty() || !ActiveAndEnabled()) return;
  Engine::Object* list = Engine::Object::New("Options", Object());
  _list = list;
  Engine::Rect::Of(*list).Fill();
  auto* canvas = list->Add<UICanvas>();
  canvas->SetOwnOrder(true);
  canvas->SetOrder(AboveEverything);

  // A tap beside the list closes it.
  Engine::Object* around = Engine::Object::New("Around", list);
  // Twice the canvas, because the area belongs to the control and not to the screen: around a
  // control in a corner, a single canvas size would leave part of the screen uncovered. It is
  // created before the card, so that the card lies above it.
  Engine::Rect::Of(*around).SetSize(UITree::Current()->CanvasSize() * 2);
  around->Add<TouchArea>();
  around->Add<TouchTrigger>()->Tapped().Add(around->Lifetime(), [this] { Close(); });

  const int rows = std::min(_visibleRows, static_cast<int>(_options.size()));
  // With 5 visible rows, 3 options give 3 * 88 + 16 = 280 units, and 10 options give 5 * 88 + 16 =
  // 456; the rest is reached by scrolling.
  const float height = static_cast<float>(rows) * RowHeight + 2 * Edge;
  const Rectangle bounds = Rect().Bounds();
  // Opens upward when the space below is too small and the control sits in the lower half, where
  // there is more room above. The height is in canvas units, hence the scale to compare it with
  // the screen.
  const bool upward =
      bounds.y < height * UITree::Current()->Scale() && bounds.Center().y < UITree::Current()->ScreenSize().y / 2;
  Engine::Object* card = Engine::Object::New("List", list);
  Engine::Rect& place = Engine::Rect::Of(*card);
  place.SetPivot({0.5f, upward ? 0.f : 1.f});
  place.SetAnchors({0, upward ? 1.f : 0.f}, {1, upward ? 1.f : 0.f});
  place.SetAnchoredPosition({0, upward ? Gap : -Gap});
  place.SetSizeDelta({0, height});
  card->Add<Image>()->SetSprite("cardRaised");

  Engine::Object* view = Engine::Object::New("Scroll", card);
  Engine::Rect::Of(*view).Fill({Edge, Edge, Edge, Edge});
  view->Add<Clip>();
  Engine::Object* column = Engine::Object::New("Rows", view);
  Engine::Rect& content = Engine::Rect::Of(*column);
  content.SetPivot({0.5f, 1});
  content.SetAnchors({0, 1}, {1, 1});
  content.SetSizeDelta({0, static_cast<float>(_options.size()) * RowHeight});
  AddRows(*column);
  auto* scroll = view->Add<ScrollView>();
  const float hidden = static_cast<float>(static_cast<int>(_options.size()) - rows);
  // Puts the chosen row second from the top where it can. Option 4 of 10 with 5 visible: hidden is
  // 5, the place is 1 - 3 / 5 = 0.4, so three rows are scrolled away. Clamping keeps the first and
  // last options within the ends.
  if (hidden > 0) scroll->SetPlace({0, 1 - Clamp01((static_cast<float>(_value) - 1) / hidden)});

  auto* group = card->Add<Group>();
  group->SetAlpha(0);
  FadeTo(*group, 1, 0.15).InRealTime();
  place.SetScale({1, 0.9f, 1});
  ScaleTo(place, 1, 0.15).InRealTime();
}

void DropDown::AddRows(Engine::Object& column) {
  for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
    Engine::Object* row = Engine::Object::New("Option" + std::to_string(i), &column);
    Engine::Rect& place = Engine::Rect::Of(*row);
    place.SetPivot({0.5f, 1});
    place.SetAnchors({0, 1}, {1, 1});
    place.SetSizeDelta({0, RowHeight});
    place.SetAnchoredPosition({0, static_cast<float>(i) * -RowHeight});
    auto* back = row->Add<Image>();
    back->SetSprite("rounded");
    back->SetColor(FindColor("line").WithAlpha(i == _value ? 1 : 0));
    row->Add<Button>()->Clicked().Add(row->Lifetime(), [this, i] {
      // Closed before the value is set, so that listeners to the change find IsOpen() false. A tap
      // on the row already chosen just closes the list.
      Close();
      SetValue(i);
    });
    Label& label = AddLabel(*row, _options[static_cast<std::size_t>(i)]);
    label.SetWrap(false);
    label.Object()->Require<SizeFitter>().SetEnabled(false);
    label.Rect().Fill({16, 0, 16, 0});
  }
}

void DropDown::Close() {
  if (!_list) return;
  _list->Destroy();
  _list = nullptr;
}

}  // namespace Engine
