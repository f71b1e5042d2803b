#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Selectable.h"

namespace Engine {

// An amount is a number that may be typed with separators: whoever reads it judges what stands there.
enum class TextContent : std::uint8_t { Any, Whole, Decimal, Amount, Alphanumeric, Email, Password, Pin };
ENUM_NAMES(TextContent, Any, Whole, Decimal, Amount, Alphanumeric, Email, Password, Pin)

// One line of typed text, or several. It has the keyboard while it is the selected object.
class InputField : public Selectable {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text, bool notify = true);  // not validated, but limited like typed text
  Signal<std::string>& Changed() { return _changed; }
  Signal<>& Began() { return _began; }                     // it got the keyboard
  Signal<std::string>& Ended() { return _ended; }          // it lost the keyboard, or Enter was pressed
  Signal<std::string>& Submitted() { return _submitted; }  // Enter
  // The current text, then each change.
  Observable<std::string> Texts() const;

  bool Focused() const { return _focused; }
  void Focus();
  void Unfocus();

  int CharacterLimit() const { return _characterLimit; }  // in UTF-16 units; 0: none
  void SetCharacterLimit(int limit);
  void SetReadOnly(bool readOnly);
  TextContent Content() const { return _content; }
  void SetContent(TextContent content);
  // Called for each typed character with the text so far and its place there; what it returns is put in, 0 for nothing.
  using Validator = std::function<char32_t(const std::string& text, std::size_t place, char32_t character)>;
  void SetValidator(Validator validator) { _validator = std::move(validator); }

  // What the field shows where it holds something else, such as a name for a number.
  struct ShownText {
    struct Stretch {
      std::size_t start = 0;  // of the held text
      std::size_t end = 0;
      std::size_t shownLength = 0;  // in its place, without tags
    };
    std::string text;               // may have tags
    std::vector<Stretch> replaced;  // in order; the caret steps over each as over one letter
  };
  using Display = std::function<ShownText(const std::string& text)>;
  void SetDisplay(Display display);

  Label* TextLabel() const { return _label.Get(); }
  Label* Placeholder() const { return _placeholder.Get(); }
  void SetLabels(Label* text, Label* placeholder);
  void SetPlaceholder(std::string_view text);

  // Bytes of the text; equal when nothing is selected.
  std::size_t CaretPlace() const { return _caret; }
  std::size_t SelectionStart() const { return std::min(_caret, _anchor); }
  std::size_t SelectionEnd() const { return std::max(_caret, _anchor); }
  void Select(std::size_t start, std::size_t end);
  void SelectAll() { Select(0, _text.size()); }

  void OnTap(PointerEvent& event) override;
  bool OnDragStart(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnBlur() override;
  bool OnKey(const KeyPress& key) override;
  void OnText(const std::string& text) override;

  FIELDS(InputField, Selectable, _text, _label, _placeholder, _characterLimit, _content, _multiline, _enterSubmits,
         _readOnly, (_changed, "onChange"), (_ended, "onEnd"), (_submitted, "onSubmit"))
  OPERATIONS(InputField, Focus, Unfocus)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class Caret;
  void OnUpdate() override;

  bool OnEditingKey(const KeyPress& key);
  bool OnClipboardKey(Key key);
  char32_t Accepted(const std::string& text, std::size_t place, char32_t character) const;
  void Insert(std::string_view typed);
  void Replace(std::size_t start, std::size_t end, std::string_view by);
  void MoveCaret(std::size_t place, bool selecting);

  // The text as it is shown: a password's letters are dots.
  std::string Shown();
  std::size_t ToShown(std::size_t place) const;
  enum class Edge : std::uint8_t { Nearest, Start, End };  // of the stretch that a place is within
  std::size_t FromShown(std::size_t place, Edge edge = Edge::Nearest) const;
  std::size_t PlaceAt(Vector2 onScreen) const;
  void Show();
  void KeepCaretInView();
  void ScrollToCaretLine(Engine::Rect& label, float room);

  std::string _text;
  Ref<Label> _label;        // by itself the one named Text
  Ref<Label> _placeholder;  // seen while the text is empty
  int _characterLimit = 0;
  TextContent _content = TextContent::Any;
  bool _multiline = false;
  bool _enterSubmits = false;  // also from several lines
  bool _readOnly = false;
  Validator _validator;
  Display _display;
  std::vector<ShownText::Stretch> _replaced;

  bool _focused = false;
  std::size_t _caret = 0;
  std::size_t _anchor = 0;  // where the selection began
  double _caretMovedAt = 0;
  bool _caretShown = false;
  Signal<std::string> _changed;
  Signal<> _began;
  Signal<std::string> _ended;
  Signal<std::string> _submitted;
};

}  // namespace Engine
