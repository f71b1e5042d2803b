#pragma once

#include <any>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

class PopupListBox;

// Stands on a button and opens a list of texts next to it, above everything else. One list is open in the whole game,
// and it closes when the player touches anything else. The layout "ui/pickers/popuplist" is a whole one:
//
//   <object name="Duration" template="ui/pickers/popuplist" boxSize="7"/>
//
//   _list->AddItem(Format("{0} weeks", weeks), weeks);
//   _list->onChange.Add(Lifetime(), [this] { ShowLoanOver(_list->Data<int>()); });
class UIPopupListCustom : public Component, public Engine::TouchHandler {
 public:
  struct Item {
    std::string Text;  // shown, and the list's value once it is picked
    std::any Data = std::string();
    Engine::Color Color = Engine::Color::White();
    FIELDS(Item, void, (Text, "text"), (Color, "color"))
  };

  enum class Position { Auto = 0, Above = 1, Below = 2 };
  friend ENUM_NAMES(Position, Auto, Above, Below);
  // Fingers have no right button: RightClick opens like Manual.
  enum class OpenOn { ClickOrTap = 0, RightClick = 1, DoubleClick = 2, Manual = 3 };
  friend ENUM_NAMES(OpenOn, ClickOrTap, RightClick, DoubleClick, Manual);

  std::vector<Item> items;
  std::vector<std::string> hidedItems;
  int boxSize = 5;  // rows that are seen at once; 0: all
  Position position = Position::Auto;
  bool autoPlacementByDirectPosition = false;  // Auto: upward from the lower half of the screen; without it, downward
  OpenOn openOn = OpenOn::ClickOrTap;
  Color textColor = Color::White();
  bool isAnimated = true;
  bool isLocalized = false;  // the texts are keys; one that is none shows as it is
  bool keepValue = false;    // without it there is a value only while the callbacks run
  bool hideValue = false;    // the open list leaves it out

  ActionOf<std::string> onSelectionChange;  // before onChange
  Signal<> onChange;                        // also when the language of a localised list changes
  Signal<> onClick;                         // a tap has opened the list, or anything has closed it

  const std::optional<std::string>& Value() const { return _value; }
  void SetValue(std::optional<std::string> value) { Set(std::move(value), true); }
  void Set(std::optional<std::string> value, bool notify);  // only a change is told of, and never one to none
  int IndexValue() const;                                   // -1: no item has the value
  bool HasData() const;
  // Of the item that has the value; an empty T when there is none, or when it carries something else.
  template <class T>
  T Data() const {
    const T* data = std::any_cast<T>(AnyData());
    return data ? *data : T{};
  }
  std::string Shown(const std::string& text) const;  // in the player's language, if the list is localised

  void Clear() { items.clear(); }  // hidden texts stay hidden
  void AddItem(const std::string& text) { AddItem(text, text); }
  void AddItem(std::string text, std::any data) { AddItem(std::move(text), std::move(data), textColor); }
  void AddItem(std::string text, std::any data, const Color& color);
  void RemoveItem(std::string_view text);
  template <class T>
  void RemoveItemByData(const T& data) {
    for (auto item = items.begin(); item != items.end(); ++item) {
      const T* own = std::any_cast<T>(&item->Data);
      if (own && *own == data) return void(items.erase(item));
    }
  }
  void HideItem(const std::string& item, bool hide);

  static UIPopupListCustom* Current();  // the one that is open, or whose callbacks run
  static bool IsOpen();
  static void Close();
  bool IsShown() const;  // this one is open

  void Show();  // nothing without items, or while any list is open
  void ShowOrUpdate();
  void CloseSelf();
  void ScrollTo(float part);  // the open list: 0 is its top, 1 its end
  void TriggerCallbacks();

  FIELDS(UIPopupListCustom, Component, items, hidedItems, boxSize, (position, "opens"), autoPlacementByDirectPosition,
         openOn, textColor, isAnimated, isLocalized, keepValue, hideValue, onChange, onClick, _startValue, _textLabel,
         _box)
  OPERATIONS(UIPopupListCustom, Show, CloseSelf)

 protected:
  void OnCreated() override;
  void OnDisabled() override { CloseSelf(); }

 private:
  void OnTap(Engine::PointerEvent& event) override;
  bool OnKey(const Engine::KeyPress& key) override;

  const std::any* AnyData() const;
  int IndexOf(std::string_view text) const;
  void Open(bool animated);
  void Fill(PopupListBox& box, bool animated);
  bool PlacesAbove() const;
  Routine CloseIfUnselected();
  void OnItemClick(const Item& item);

  std::string _startValue;
  Ref<Engine::Label> _textLabel;  // may be missing; shows each value that is told of
  Ref<Engine::Object> _box;       // what opens; by itself "ui/pickers/box"

  std::optional<std::string> _value;
  RoutineHandle _unselectionWatch;
  std::int64_t _openFrame = -1;
  bool _executing = false;
};
