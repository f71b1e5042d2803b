/*
 * Opens a list of texts on a button and reports the pick. Open copies the box layout under the
 * button, and Fill turns the items into rows for PopupListBox, whose reused row views run a row's
 * Pick when clicked. That leads through OnItemClick to Set, which runs the callbacks, and then to
 * CloseSelf. All lists share one OpenPopupList with the open box and its owner, so a second list
 * can't open until the first has given up the box. A routine started by Open closes the list when
 * the selection moves elsewhere.
 */
#include "game/ui/pickers/UIPopupListCustom.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/scene/Guard.h"
#include "engine/ui/Button.h"
#include "engine/ui/Display.h"
#include "engine/ui/Motion.h"
#include "game/foundation/text/Texts.h"

#include "game/ui/recycler/Adapter.h"

COMPONENT(UIPopupListCustom)

namespace {

constexpr double AnimSpeed = 0.15;
constexpr double PauseAfterClosing = 0.1;  // of a list that isn't animated

struct PopupListRow {
  std::string Text;
  Engine::Color Color;
  bool IsMarked = false;
  Action Pick;
  FIELDS(PopupListRow, void, Text, Color, IsMarked)
};

class PopupListRowView : public RidiridoRV::ViewHolder {
  Ref<Engine::Label> _label;
  Ref<Engine::Object> _mark;
  FIELDS(PopupListRowView, ViewHolder, _label, _mark)

  Action _pick;

  void OnCreated() override {
    // _pick is read at the click, not captured here, because one view shows different rows as the
    // list scrolls.
    Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] { _pick(); });
  }
  void BindData(const AnyModel& data) override {
    const Ptr<PopupListRow> row = data.As<PopupListRow>();
    _label->SetText(row->Text);
    _label->SetColor(row->Color);
    _mark->SetActive(row->IsMarked);
    _pick = row->Pick;
  }
};
COMPONENT(PopupListRowView)

}  // namespace

// ---------------------------------------------------------------- What opens

// Only the rows in sight exist, so a list of hundreds opens like one of five.
class PopupListBox : public RidiridoRV::Adapter {
 public:
  static constexpr int NoRow = -1;

  void SetRows(std::vector<Ptr<PopupListRow>> rows, int highlighted) {
    _rows = std::move(rows);
    _highlighted = highlighted;
    NotifyDataSetChanged();
  }
  int Highlighted() const { return _highlighted; }
  void Highlight(int row) {
    if (row < 0 || row >= Count()) return;
    Mark(std::exchange(_highlighted, row), false);
    Mark(row, true);
    // Row 5 of 11 gives 5 / 10 = 0.5; the max keeps a list of one row from dividing by zero.
    ScrollTo(static_cast<float>(row) / static_cast<float>(std::max(1, Count() - 1)));
  }
  // The scroll place counts from the bottom, so part 0, the top, becomes 1. Clamping lets callers
  // such as AutoScrollToSelection pass values outside 0 to 1.
  void ScrollTo(float part) { Object()->Require<Engine::ScrollView>().SetPlace({0, 1 - Engine::Clamp01(part)}); }

  Engine::Object& Card() const { return *_card; }

  // As wide as its button at least, and never beyond the right side of the screen.
  void Place(bool above, int rowsInSight) {
    Engine::Rect& card = Engine::Rect::Of(*_card);
    const Engine::Rect& button = *card.Parent();
    const float width = std::max(card.Width(), button.Width());
    const float edges = card.Height() - Engine::Rect::Of(*this).Height();
    const float room = Single<Engine::Display>().SafeArea().Right() - button.Bounds().x;
    // 1 lines up the right edges of card and button, 0 the left ones. A card 300 wide at scale 2
    // needs 600, so with 500 left it takes the right edge and grows leftward.
    const float side = width * button.ScreenScale() > room ? 1 : 0;
    card.SetPivot({side, above ? 0.f : 1.f});
    card.SetAnchors({side, above ? 1.f : 0.f}, {side, above ? 1.f : 0.f});
    card.SetAnchoredPosition({0, above ? _gap : -_gap});
    card.SetSize({width, edges + static_cast<float>(rowsInSight) * _row->Rect().Height()});
  }

  void Unfold() {
    auto& group = _card->Require<Engine::Group>();
    group.SetAlpha(0);
    FadeTo(group, 1, AnimSpeed).With(Engine::Ease::OutCubic).InRealTime();
    Engine::Rect::Of(*_card).SetScale({1, 0.8f, 1});
    ScaleTo(Engine::Rect::Of(*_card), 1, AnimSpeed).With(Engine::Ease::OutCubic).InRealTime();
  }

  void FadeAway() {
    auto& group = _card->Require<Engine::Group>();
    group.SetCatchesTouches(false);
    FadeTo(group, 0, AnimSpeed).With(Engine::Ease::OutCubic).InRealTime();
    // The card lives on until the fade is over; CloseSelf has already let go of it, so another
    // list may open meanwhile.
    Timer(RealSeconds(AnimSpeed)) | Subscribe(Lifetime(), [this] { _card->Destroy(); });
  }

  int Count() const override { return static_cast<int>(_rows.size()); }
  AnyModel GetItemAt(int position) const override { return _rows.at(static_cast<std::size_t>(position)); }
  RidiridoRV::ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_row; }

  FIELDS(PopupListBox, Adapter, _card, _row, _gap)

 private:
  void Mark(int row, bool isMarked) {
    if (row == NoRow) return;
    _rows[static_cast<std::size_t>(row)]->IsMarked = isMarked;
    NotifyItemChanged(row);
  }

  Ref<Engine::Object> _card;
  Ref<RidiridoRV::ViewHolder> _row;
  float _gap = 0;  // to the button
  std::vector<Ptr<PopupListRow>> _rows;
  int _highlighted = NoRow;
};
COMPONENT(PopupListBox)

namespace {

// Held once through Single. Owner and box are set and cleared together, while current is set
// during callbacks, even for a list that isn't open.
struct OpenPopupList {
  Ref<UIPopupListCustom> current;
  Ref<UIPopupListCustom> owner;  // of the box
  Ref<PopupListBox> box;
  double fadeOutComplete = 0;
};

double RealTime() { return Game::Current().Clock().UnscaledTime(); }

}  // namespace

// ---------------------------------------------------------------- Items and the value

void UIPopupListCustom::OnCreated() {
  if (!_box) _box = Engine::FindLayout("ui/pickers/box");
  if (keepValue && !_value && !_startValue.empty()) _value = _startValue;
  Single<Texts>().LanguageChanges() | Subscribe(Lifetime(), [this] {
    if (isLocalized && _value) TriggerCallbacks();
  });
}

void UIPopupListCustom::AddItem(std::string text, std::any data, const Color& color) {
  items.push_back({std::move(text), std::move(data), color});
}

int UIPopupListCustom::IndexOf(std::string_view text) const {
  const auto found = std::ranges::find(items, text, &Item::Text);
  return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

void UIPopupListCustom::RemoveItem(std::string_view text) {
  if (const int index = IndexOf(text); index >= 0) items.erase(items.begin() + index);
}

void UIPopupListCustom::HideItem(const std::string& item, bool hide) {
  if (IndexOf(item) < 0) return;
  // Erased first, so hiding a text twice keeps one entry and showing it once is enough.
  std::erase(hidedItems, item);
  if (hide) hidedItems.push_back(item);
}

int UIPopupListCustom::IndexValue() const { return _value ? IndexOf(*_value) : -1; }

const std::any* UIPopupListCustom::AnyData() const {
  const int index = IndexValue();
  return index < 0 ? nullptr : &items[static_cast<std::size_t>(index)].Data;
}

bool UIPopupListCustom::HasData() const { return AnyData() && AnyData()->has_value(); }

std::string UIPopupListCustom::Shown(const std::string& text) const {
  return isLocalized && Single<Texts>().Has(text) ? Translation(text) : text;
}

// Stores the value first, so callbacks can read it through Value() and Data(), then forgets it
// unless keepValue is set. Forgetting lets the same item be picked twice in a row and be told of
// both times; with keepValue the second pick ends at the comparison.
void UIPopupListCustom::Set(std::optional<std::string> value, bool notify) {
  if (value == _value) return;
  _value = std::move(value);
  if (!_value) return;
  if (notify) TriggerCallbacks();
  if (!keepValue) _value.reset();
}

void UIPopupListCustom::TriggerCallbacks() {
  // A callback may set the value again: that starts no second round, which could go on without
  // end.
  if (std::exchange(_executing, true)) return;
  auto& open = Single<OpenPopupList>();
  const Ref<UIPopupListCustom> before = std::exchange(open.current, this);
  const std::string value = _value.value_or("");
  if (_textLabel) _textLabel->SetText(Shown(value));
  Engine::Guard(Object(), [&] { onSelectionChange(value); });
  onChange();
  open.current = before;
  _executing = false;
}

// ---------------------------------------------------------------- Opening

UIPopupListCustom* UIPopupListCustom::Current() {
  const auto& open = Single<OpenPopupList>();
  return open.current ? open.current.Get() : open.owner.Get();
}

bool UIPopupListCustom::IsOpen() {
  const auto& open = Single<OpenPopupList>();
  return Current() && (open.box || RealTime() < open.fadeOutComplete);
}

bool UIPopupListCustom::IsShown() const {
  const auto& open = Single<OpenPopupList>();
  return open.box && open.owner.Get() == this;
}

void UIPopupListCustom::Show() { Open(isAnimated); }

void UIPopupListCustom::ShowOrUpdate() {
  if (!IsShown()) return Show();
  // Torn down by hand, as CloseSelf would call onClick and might fade. The box has to be gone
  // before Open, which does nothing while one is there.
  _unselectionWatch.Stop();
  auto& open = Single<OpenPopupList>();
  std::exchange(open.box, nullptr)->Card().Destroy();
  open.owner = nullptr;
  Open(false);
}

void UIPopupListCustom::Open(bool animated) {
  auto& open = Single<OpenPopupList>();
  if (!ActiveAndEnabled() || open.box || items.empty()) return;
  // CloseIfUnselected ends the list when the selection is neither this button nor inside the card,
  // so the button is selected before the watch starts.
  Single<Engine::Pointers>().Select(Object());
  // OnTap ignores this frame, so a tap whose handling already opened the list doesn't close it
  // again.
  _openFrame = Game::Current().Clock().Frame();
  Engine::Object* card = _box->Copy(Object());
  open.box = &card->RequireDownward<PopupListBox>();
  open.owner = this;
  Fill(*open.box, animated);
  _unselectionWatch = Start(CloseIfUnselected());
}

void UIPopupListCustom::Fill(PopupListBox& box, bool animated) {
  // A value that no item has counts as none, and the first item is highlighted instead, unless it
  // is hidden.
  if (IndexValue() < 0) _value.reset();
  std::vector<Ptr<PopupListRow>> rows;
  int highlighted = PopupListBox::NoRow;
  int rowsInSight = 0;
  for (int i = 0; i < std::ssize(items); ++i) {
    const Item& item = items[static_cast<std::size_t>(i)];
    const bool isValue = item.Text == _value;
    if ((hideValue && isValue) || std::ranges::count(hidedItems, item.Text) > 0) continue;
    if (i < boxSize || boxSize == 0) ++rowsInSight;
    // Counts rows, not items: with A hidden and C chosen out of A, B, C, the rows are B, C and the
    // highlight is 1.
    if (isValue || (i == 0 && !_value)) highlighted = static_cast<int>(rows.size());
    // The row keeps its own copy of the item, so a pick still works if items changes while the
    // list is open.
    rows.push_back(
        Make<PopupListRow>(PopupListRow{Shown(item.Text), item.Color, isValue, [this, item] { OnItemClick(item); }}));
  }
  box.Place(PlacesAbove(), std::max(1, rowsInSight));
  box.SetRows(std::move(rows), highlighted);
  if (animated) box.Unfold();
}

bool UIPopupListCustom::PlacesAbove() const {
  if (position != Position::Auto) return position == Position::Above;
  return autoPlacementByDirectPosition &&
         Engine::Rect::Of(*this).Bounds().Center().y < Single<Engine::Display>().Size().y / 2;
}

void UIPopupListCustom::ScrollTo(float part) {
  if (IsShown()) Single<OpenPopupList>().box->ScrollTo(part);
}

// ---------------------------------------------------------------- The player

void UIPopupListCustom::OnTap(Engine::PointerEvent& event) {
  const auto* control = Object()->Get<Engine::Selectable>();
  if ((control && !control->CanInteract()) || _openFrame == Game::Current().Clock().Frame()) return;
  // The box may belong to another list; CloseSelf then does nothing, and this tap opens nothing
  // either.
  if (const Ref<PopupListBox>& box = Single<OpenPopupList>().box) {
    if (box->Highlighted() != PopupListBox::NoRow || hideValue) CloseSelf();
  } else if (openOn == OpenOn::ClickOrTap) {
    Show();
    // Called even when Show opened nothing, as with no items, which is why DropdownClicked asks
    // IsShown() first.
    onClick();
  } else if (openOn == OpenOn::DoubleClick && event.taps == 2) {
    Show();
  }
}

bool UIPopupListCustom::OnKey(const Engine::KeyPress& key) {
  if (!IsShown() || (key.key != Engine::Key::Down && key.key != Engine::Key::Up)) return false;
  PopupListBox& box = *Single<OpenPopupList>().box;
  box.Highlight(std::max(0, box.Highlighted()) + (key.key == Engine::Key::Down ? 1 : -1));
  return true;
}

void UIPopupListCustom::OnItemClick(const Item& item) {
  auto* caption = Object()->GetDownward<Engine::Label>();
  if (caption) caption->SetColor(item.Color);
  SetValue(item.Text);
  CloseSelf();
}

// ---------------------------------------------------------------- Closing

Routine UIPopupListCustom::CloseIfUnselected() {
  co_await Until([this] {
    const Engine::Object* selected = Single<Engine::Pointers>().Selected();
    // IsShown() is asked first because the box is gone once the list has closed.
    return !IsShown() || !selected ||
           (selected != Object() && !selected->IsChildOf(&Single<OpenPopupList>().box->Card()));
  });
  CloseSelf();
}

void UIPopupListCustom::Close() {
  if (UIPopupListCustom* current = Current()) current->CloseSelf();
}

void UIPopupListCustom::CloseSelf() {
  if (!IsShown()) return;
  _unselectionWatch.Stop();
  auto& open = Single<OpenPopupList>();
  // The shared state is cleared before onClick runs, so listeners see a closed list and may open
  // another while this card fades.
  const Ref<PopupListBox> box = std::exchange(open.box, nullptr);
  open.owner = nullptr;
  open.fadeOutComplete = RealTime() + (isAnimated ? AnimSpeed : PauseAfterClosing);
  if (isAnimated && ActiveAndEnabled()) {
    box->FadeAway();
  } else {
    box->Card().Destroy();
  }
  onClick();
}
