/*
 * Edits text held as UTF-8, with _caret and _anchor as byte places in it. Typed and pasted text
 * goes through Insert, which filters and limits it, and then through Replace, which also serves
 * deletion and signals the change. What the label shows can differ from the text, so ToShown and
 * FromShown convert places between the two. Show has to run after a change of text, content or
 * display, since it also renews the stretches that this conversion relies on.
 */
#include "engine/ui/InputField.h"

#include <cmath>

#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/rx/Operators.h"
#include "engine/scene/Game.h"
#include "engine/ui/UICanvas.h"

namespace Engine {

COMPONENT(InputField)

namespace {

constexpr std::string_view Bullet = "•";
constexpr double BlinkSeconds = 0.5;
constexpr float CaretWidth = 3;

// A byte in the middle of a character.
bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

// Counts the bytes that begin a character: "é" has two bytes, the second a continuation, and
// counts as 1.
std::size_t CountCharacters(std::string_view text) {
  return text.size() - static_cast<std::size_t>(std::count_if(text.begin(), text.end(), &ContinuesCharacter));
}

bool IsShownAsBullets(TextContent content) { return content == TextContent::Password || content == TextContent::Pin; }

bool IsNumber(TextContent content) {
  return content == TextContent::Whole || content == TextContent::Decimal || content == TextContent::Amount;
}

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
// Setting bit 32 turns a capital into its small letter: 'A' is 65 and becomes 97.
bool IsLetter(char32_t c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; }

// `text` comes without the selection, and `place` is where the character would go. At place 0 of
// "-5" a digit and a second minus are both refused.
bool FitsNumber(const std::string& text, std::size_t place, char32_t c, bool decimal) {
  if (IsDigit(c)) return place > 0 || !text.starts_with('-');
  if (c == '-') return place == 0 && !text.starts_with('-');
  return decimal && c == '.' && !Contains(text, ".");
}

bool Fits(TextContent content, const std::string& text, std::size_t place, char32_t c) {
  switch (content) {
    case TextContent::Whole: return FitsNumber(text, place, c, false);
    case TextContent::Decimal: return FitsNumber(text, place, c, true);
    case TextContent::Pin: return IsDigit(c);
    case TextContent::Alphanumeric: return IsDigit(c) || IsLetter(c);
    case TextContent::Email:
      if (c == '@') return !Contains(text, "@");
      // The test for c < 128 has to precede the cast to char, which would cut 0x121 down to 0x21,
      // a '!'.
      return IsDigit(c) || IsLetter(c) ||
             (c < 128 && Contains(".!#$%&'*+-/=?^_`{|}~", std::string(1, static_cast<char>(c))));
    default: return true;
  }
}

// The next one on the same screen; after the last the first.
void FocusNeighbour(const InputField& field, bool backwards) {
  std::vector<InputField*> all = field.Rect().RootCanvas()->Object()->GetAllDownward<InputField>();
  std::erase_if(all, [](const InputField* one) { return !one->CanInteract(); });
  if (backwards) std::reverse(all.begin(), all.end());
  const auto here = std::find(all.begin(), all.end(), &field);
  if (here == all.end()) return;
  // A lone field finds itself here: Focus does nothing as it has the focus already, and its text
  // gets selected.
  InputField& next = here + 1 == all.end() ? *all.front() : *here[1];
  next.Focus();
  next.SelectAll();
}

}  // namespace

// The caret and the selection, on the label that they belong to.
class Caret : public Graphic {
 public:
  Caret() : Graphic(Draws) {}
  Ref<InputField> field;

 protected:
  void Draw(Canvas& canvas, Vector2) const override {
    if (!field || !field->_focused || !field->_label) return;
    const TextLayout& layout = field->_label->Layout();
    // The layout knows only the shown text, so the places in the held text are converted first.
    const std::size_t start = field->ToShown(field->SelectionStart());
    const std::size_t end = field->ToShown(field->SelectionEnd());
    if (start != end) {
      for (const Rectangle& part : layout.Selection(start, end))
        canvas.DrawRectangle(part, FindColor("action").WithAlpha(0.35f));
    } else if (field->_caretShown) {
      const Rectangle caret = layout.Caret(start);
      canvas.DrawRectangle({caret.x, caret.y, CaretWidth, caret.height}, FindColor("action"));
    }
  }
};

void InputField::OnEnabled() {
  Selectable::OnEnabled();
  if (!_label) {
    const Engine::Object* text = Object()->FindBelow("Text");
    _label = text ? text->Get<Label>() : nullptr;
  }
  if (_label) {
    // Without a display the label shows what was typed, and tags in it must stay plain letters.
    _label->SetMarkup(_display ? TextMarkup::Tags : TextMarkup::None);
    _label->SetWrap(_multiline);
    // Enabling may happen again and again; the child's name keeps a second caret from being added.
    if (!_label->Object()->FindChild("Caret")) {
      Engine::Object* caret = Engine::Object::New("Caret", _label->Object());
      Engine::Rect::Of(*caret).Fill();
      caret->Add<Caret>()->field = this;
    }
  }
  Show();
}

void InputField::OnDisabled() {
  Unfocus();
  Selectable::OnDisabled();
}

void InputField::OnUpdate() {
  if (!_focused) return;
  // Counted from the caret's last move, so it stays visible while it is moving. After 1.2 seconds
  // the remainder of 1 is 0.2, below 0.5: shown. A redraw is asked for only when that flips.
  const double since = Game::Current().Clock().UnscaledTime() - _caretMovedAt;
  const bool shown = std::fmod(since, 2 * BlinkSeconds) < BlinkSeconds;
  if (std::exchange(_caretShown, shown) != shown) SetDrawingDirty();
}

void InputField::SetText(std::string_view text, bool notify) {
  std::string limited =
      _characterLimit > 0 ? Utf16Substring(text, 0, static_cast<std::size_t>(_characterLimit)) : std::string(text);
  // Setting the same text again neither moves the caret nor signals a change.
  if (limited == _text) return;
  _text = std::move(limited);
  // The selection is dropped. The old byte place may now be inside a character, so it goes back to
  // that one's first byte: place 1 in "é" becomes 0.
  _caret = _anchor = std::min(_caret, _text.size());
  while (_caret > 0 && _caret < _text.size() && ContinuesCharacter(_text[_caret])) _anchor = --_caret;
  Show();
  if (notify) _changed(std::string(_text));
}

Observable<std::string> InputField::Texts() const {
  // Deferred, so that each subscriber starts with the text of the moment it subscribes. The field
  // may be gone by then, which is why the Ref is tested.
  return Defer([field = Ref<const InputField>(this)] {
    return field ? field->_changed.Calls() | StartWith(field->_text) : Observable<std::string>();
  });
}

void InputField::SetCharacterLimit(int limit) {
  _characterLimit = limit;
  // Cuts the present text to the new limit; a change is signalled only if something was cut.
  SetText(std::string(_text));
}

void InputField::SetReadOnly(bool readOnly) {
  _readOnly = readOnly;
  if (readOnly) Unfocus();
}

// The text already there is not tested against the new content, only shown anew.
void InputField::SetContent(TextContent content) {
  _content = content;
  Show();
}

void InputField::SetDisplay(Display display) {
  _display = std::move(display);
  if (_label) _label->SetMarkup(_display ? TextMarkup::Tags : TextMarkup::None);
  Show();
}

void InputField::SetLabels(Label* text, Label* placeholder) {
  _label = text;
  _placeholder = placeholder;
}

void InputField::SetPlaceholder(std::string_view text) {
  if (_placeholder) _placeholder->SetText(text);
}

void InputField::Focus() {
  if (_focused || !CanInteract()) return;
  Single<Pointers>().Select(Object());
  _focused = true;
  MoveCaret(_text.size(), false);
  _began();
}

// Several paths lead here, such as Back, Enter, blur and disabling; the exchange lets only the
// first one through, so _ended is sent once for each focus. As _focused is false before Show, a
// scrolled line returns to its beginning.
void InputField::Unfocus() {
  if (!std::exchange(_focused, false)) return;
  _anchor = _caret;
  Show();
  SetDrawingDirty();  // without the caret
  _ended(std::string(_text));
}

void InputField::OnBlur() {
  Selectable::OnBlur();
  Unfocus();
}

void InputField::OnTap(PointerEvent& event) {
  if (!CanInteract()) return;
  // Has to be read before Focus sets it. The first tap on a number field selects everything; in a
  // field that has the focus, it takes a double tap.
  const bool wasFocused = _focused;
  Focus();
  // A number is typed anew: "28" beside "20" would be 2028.
  if (wasFocused ? event.taps == 2 : IsNumber(_content)) {
    SelectAll();
  } else {
    MoveCaret(PlaceAt(event.place), false);
  }
}

bool InputField::OnDragStart(PointerEvent& event) {
  if (!_focused) return false;
  // Sets the anchor where the finger went down, not where the drag was noticed; OnDrag then moves
  // only the caret.
  MoveCaret(PlaceAt(event.start), false);
  return true;
}

void InputField::OnDrag(PointerEvent& event) { MoveCaret(PlaceAt(event.place), true); }

// `start` may lie after `end`: the caret goes to `end`, and SelectionStart and SelectionEnd put
// the two in order.
void InputField::Select(std::size_t start, std::size_t end) {
  _anchor = std::min(start, _text.size());
  MoveCaret(end, true);
}

// Unless `selecting`, the anchor follows and the selection is gone. Restarting the blink time
// makes the caret visible at once at its new place.
void InputField::MoveCaret(std::size_t place, bool selecting) {
  _caret = std::min(place, _text.size());
  if (!selecting) _anchor = _caret;
  _caretMovedAt = Game::Current().Clock().UnscaledTime();
  _caretShown = true;
  KeepCaretInView();
  SetDrawingDirty();
}

bool InputField::OnKey(const KeyPress& key) {
  if (!_focused) return false;
  // Shortcuts come first; with Control, a key that is none of them goes on as usual, so Control
  // and Enter submit even where Enter alone makes a new line.
  if (key.control && OnClipboardKey(key.key)) return true;
  if (key.key == Key::Back) {
    Unfocus();
    return true;
  }
  if (key.key == Key::Tab) {
    FocusNeighbour(*this, key.shift);
    return true;
  }
  if (key.key != Key::Enter) return OnEditingKey(key);
  if (_multiline && !_enterSubmits && !key.control) {
    Insert("\n");
    return true;
  }
  // Submitted is signalled before Unfocus signals the end, and the listeners get a copy that stays
  // the same if one of them sets the text.
  _submitted(std::string(_text));
  Unfocus();
  return true;
}

bool InputField::OnClipboardKey(Key key) {
  Device& device = Game::Current().Platform().device;
  const std::string selected = _text.substr(SelectionStart(), SelectionEnd() - SelectionStart());
  switch (key) {
    case Key::A: SelectAll(); return true;
    case Key::V: Insert(device.Clipboard()); return true;
    case Key::C:
    case Key::X:
      // A password is not put on the clipboard. The key counts as handled all the same.
      if (_content == TextContent::Password || selected.empty()) return true;
      device.SetClipboard(selected);
      // Inserting nothing removes the selection; in a read-only field Insert returns early, so
      // cutting only copies.
      if (key == Key::X) Insert("");
      return true;
    default: return false;
  }
}

bool InputField::OnEditingKey(const KeyPress& key) {
  if (!_label) return false;
  const TextLayout& layout = _label->Layout();
  // One step is made in the shown text and converted back. The edges make a step into a replaced
  // stretch end on its far side: its start going left, its end going right.
  const std::size_t before = FromShown(layout.Previous(ToShown(_caret)), Edge::Start);
  const std::size_t after = FromShown(layout.Next(ToShown(_caret)), Edge::End);
  const bool hasSelection = _caret != _anchor;
  // Looks up the place at the caret's x, from the middle of its line so many caret heights down,
  // or up if negative.
  const auto lineAway = [&](float lines) {
    const Rectangle caret = layout.Caret(ToShown(_caret));
    return FromShown(layout.PositionAt({caret.x, caret.Center().y + lines * caret.height}));
  };
  switch (key.key) {
    case Key::Backspace:
    case Key::Delete:
      if (_readOnly) return true;
      if (hasSelection) {
        Replace(SelectionStart(), SelectionEnd(), "");
      } else if (key.key == Key::Backspace) {
        Replace(before, _caret, "");
      } else {
        Replace(_caret, after, "");
      }
      return true;
    // With a selection and no Shift the arrow only goes to its edge: if "bc" is selected in
    // "abcd", Left gives 1 and Right gives 3.
    case Key::Left: MoveCaret(hasSelection && !key.shift ? SelectionStart() : before, key.shift); return true;
    case Key::Right: MoveCaret(hasSelection && !key.shift ? SelectionEnd() : after, key.shift); return true;
    case Key::Up: MoveCaret(_multiline ? lineAway(-1) : 0, key.shift); return true;
    case Key::Down: MoveCaret(_multiline ? lineAway(1) : _text.size(), key.shift); return true;
    case Key::Home: MoveCaret(0, key.shift); return true;
    case Key::End: MoveCaret(_text.size(), key.shift); return true;
    default: return false;
  }
}

void InputField::OnText(const std::string& text) {
  if (_focused) Insert(text);
}

// Gives 0 for what is refused. Control characters are dropped, except a line break in a multiline
// field; the validator sees only what passed the tests before it and may return another character.
char32_t InputField::Accepted(const std::string& text, std::size_t place, char32_t character) const {
  if (character == '\n' ? !_multiline : character < 32) return 0;
  if (!Fits(_content, text, place, character)) return 0;
  return _validator ? _validator(text, place, character) : character;
}

// Works on a copy without the selection, so that each character is tested against the text it
// would join. A refused one is skipped, but the limit ends the loop. With limit 5 and "ell"
// selected in "hello", pasting "abcd" starts from "ho", takes "abc" and gives "habco".
void InputField::Insert(std::string_view typed) {
  if (_readOnly) return;
  const std::size_t start = SelectionStart();
  std::string text = _text;
  text.erase(start, SelectionEnd() - start);
  std::size_t place = start;
  for (const char32_t character : ToCodePoints(typed)) {
    const char32_t accepted = Accepted(text, place, character);
    if (accepted == 0) continue;
    const std::string added = FromCodePoint(accepted);
    if (_characterLimit > 0 && Utf16Length(text) + Utf16Length(added) > static_cast<std::size_t>(_characterLimit))
      break;
    text.insert(place, added);
    place += added.size();
  }
  Replace(start, SelectionEnd(), std::string_view(text).substr(start, place - start));
}

void InputField::Replace(std::size_t start, std::size_t end, std::string_view by) {
  std::string text = _text;
  text.replace(start, end - start, by);
  const bool isNew = text != _text;
  _text = std::move(text);
  // The caret must be set before Show, which lays out and scrolls by it: the old place could be
  // beyond the end of a shorter text. The signal comes last, when text, caret and label agree.
  _caret = _anchor = start + by.size();
  Show();
  MoveCaret(_caret, false);
  if (isNew) _changed(std::string(_text));
}

// Also renews _replaced, so the conversions fit only the text that was last shown.
std::string InputField::Shown() {
  if (_display) {
    ShownText shown = _display(_text);
    _replaced = std::move(shown.replaced);
    return std::move(shown.text);
  }
  _replaced.clear();
  if (!IsShownAsBullets(_content)) return _text;
  std::string bullets;
  for (std::size_t i = CountCharacters(_text); i > 0; --i) bullets += Bullet;
  return bullets;
}

// Behind a replaced stretch a place shifts by the difference in length. If bytes 2 to 5 are shown
// as 10, place 7 becomes 7 + 10 - 3 = 14; place 3, inside, becomes 3 + 10 - 1 = 12, the end of
// what is shown instead.
std::size_t InputField::ToShown(std::size_t place) const {
  if (IsShownAsBullets(_content)) return CountCharacters(std::string_view(_text).substr(0, place)) * Bullet.size();
  std::size_t shown = place;
  for (const auto& [start, end, shownLength] : _replaced) {
    if (place <= start) break;
    shown += shownLength;
    shown -= std::min(place, end) - start;
  }
  return shown;
}

// The way back from ToShown. With bytes 2 to 5 shown as 10, the stretch covers 2 to 12: place 14
// is 2 beyond it and gives 5 + 2 = 7. Place 4 is inside and nearer to the start, so it gives 2, or
// 5 with Edge::End.
std::size_t InputField::FromShown(std::size_t place, Edge edge) const {
  if (IsShownAsBullets(_content)) {
    std::size_t found = 0;
    for (std::size_t characters = place / Bullet.size(); characters > 0 && found < _text.size(); --characters) {
      do ++found;
      while (found < _text.size() && ContinuesCharacter(_text[found]));
    }
    return found;
  }
  std::size_t held = 0;  // up to here both are read
  std::size_t shown = 0;
  for (const auto& [start, end, shownLength] : _replaced) {
    const std::size_t shownStart = shown + (start - held);
    if (place <= shownStart) break;
    if (place < shownStart + shownLength) {
      const bool isNearStart = place - shownStart < shownLength - (place - shownStart);
      return edge == Edge::Start || (edge == Edge::Nearest && isNearStart) ? start : end;
    }
    held = end;
    shown = shownStart + shownLength;
  }
  return std::min(held + (place - shown), _text.size());
}

std::size_t InputField::PlaceAt(Vector2 onScreen) const {
  if (!_label) return _text.size();
  const Engine::Rect& rect = _label->Rect();
  const Vector2 place = rect.ToLocal(onScreen);
  const Rectangle local = rect.Local();
  // On the screen y grows upwards, in the layout downwards from the top, hence the subtraction.
  return FromShown(_label->Layout().PositionAt({place.x - local.x, local.Bottom() - place.y}));
}

void InputField::Show() {
  if (_placeholder) _placeholder->Object()->SetActive(_text.empty());
  if (!_label) return;
  _label->SetText(Shown());
  KeepCaretInView();
}

// A line longer than its field moves with the caret; left alone it shows its beginning.
void InputField::KeepCaretInView() {
  if (!_label) return;
  Engine::Rect& rect = _label->Rect();
  const Engine::Rect* around = rect.Parent();
  if (!around) return;
  if (_multiline) return ScrollToCaretLine(rect, around->Height());
  const float room = around->Width();
  // The added width leaves room for a caret behind the last letter.
  const float needed = std::max(room, std::ceil(_label->PreferredSize().x) + CaretWidth);
  // Tied to the left edge, so that the anchored x is the shift itself: 0 shows the beginning, a
  // negative one what is further right.
  rect.SetAnchors({0, 0}, {0, 1});
  rect.SetPivot({0, 0.5f});
  rect.SetWidth(needed);
  const float caret = _focused ? _label->Layout().Caret(ToShown(_caret)).x + CaretWidth : 0;
  float shift = rect.AnchoredPosition().x;
  shift = std::clamp(shift, std::min(0.f, room - needed), 0.f);
  // Shifts no more than needed. With room 100, needed 160 and the caret from 127 to 130, shift 0
  // becomes -30; when the caret then goes back to 17, -30 becomes -17. The inner max keeps the
  // upper bound from falling below the lower one, which std::clamp requires, in a field narrower
  // than the caret.
  shift =
      std::clamp(shift, -std::max(0.f, caret - CaretWidth), std::max(-std::max(0.f, caret - CaretWidth), room - caret));
  rect.SetAnchoredPosition({_focused ? shift : 0, 0});
}

// More lines than there is room for move up and down with the caret.
void InputField::ScrollToCaretLine(Engine::Rect& label, float room) {
  const float needed = std::ceil(_label->PreferredSize(label.Width()).y);
  // The anchor at the top doubles as the mark that this method has scrolled the label; Fill takes
  // it back once the lines fit again.
  const bool isScrolled = label.AnchorMin().y == 1;
  if (needed <= room || room <= 0) return isScrolled ? label.Fill() : void();
  const float before = isScrolled ? label.AnchoredPosition().y : 0;
  label.SetAnchors({0, 1}, {1, 1});
  label.SetPivot({0.5f, 1});
  label.SetHeight(needed);
  const Rectangle caret = _label->Layout().Caret(ToShown(_caret));
  // With room 100 and the caret's line from 120 to 140, a shift of 0 becomes 40; back on a line
  // that begins at 20, 40 becomes 20. In between, the lines stay where they are.
  const float shift = std::min(std::max(before, caret.Bottom() - room), caret.y);
  label.SetAnchoredPosition({0, _focused ? std::clamp(shift, 0.f, needed - room) : 0});
}

}  // namespace Engine
