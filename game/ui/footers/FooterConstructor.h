/*
 * Turns the request for a footer control into a copy of a prefab under one parent object.
 * FooterConstructor has ButtonFactory make the copy, sets the steps that surround a filter pass,
 * takes the width from ButtonSizeHandler and passes the control to the handler, if there is one.
 * The layout joins the three components through their fields. The constructor registers itself for
 * its scene when it is created, and Instance() relies on that.
 */
#pragma once

#include <string>
#include <tuple>
#include <vector>

#include "game/ui/controls/Layouts.h"
#include "game/ui/footers/FooterControls.h"

// A declaration has to do here, because FooterBarHandler.h includes this header. The source file
// includes the full class.
class FooterStateHandler;

// These only name a width. The number for each stands in the table of ButtonSizeHandler, so a new
// size needs an entry there as well as a name below.
enum class EButtonSize { Short = 0, Large = 1, VeryLarge = 2 };
ENUM_NAMES(EButtonSize, Short, Large, VeryLarge)

class ButtonSizeHandler : public Component {
 public:
  struct ButtonSizeValue {
    EButtonSize Type = EButtonSize::Short;
    int Width = 0;
    FIELDS(ButtonSizeValue, void, (Type, "type"), (Width, "width"))
  };

  int GetWidth(EButtonSize type) const;  // one that the layout doesn't list throws std::out_of_range

  FIELDS(ButtonSizeHandler, Component, _sizes)

 protected:
  // A type that is listed twice is logged but not refused: GetWidth then takes the first of the
  // two.
  void OnCreated() override;

 private:
  std::vector<ButtonSizeValue> _sizes;
};

class ButtonFactory : public Component {
 public:
  // The prefab is picked by its type at compile time: InputFieldButton as T yields
  // _inputFieldPrefab. Each type must stand exactly once in the tie, or std::get doesn't compile,
  // so a new kind of control needs a field of its own type here.
  template <class T>
  T& ConstructButton(Engine::Object& parent) const {
    return *Engine::Copy(
        *std::get<const Ref<T>&>(std::tie(_dropdownPrefab, _autoCompleteAircraftPrefab, _inputFieldPrefab)), &parent);
  }

  FIELDS(ButtonFactory, Component, _dropdownPrefab, _autoCompleteAircraftPrefab, _inputFieldPrefab)

 private:
  Ref<FooterDropdownActionButton> _dropdownPrefab;
  Ref<AutoCompleteAircraftButton> _autoCompleteAircraftPrefab;
  Ref<InputFieldButton> _inputFieldPrefab;
};

// Puts controls into the footer. The handler, which may be null, hides and destroys them with its screen. Screens go
// through their FooterBarHandler, which fills in what is always the same.
class FooterConstructor : public Component {
 public:
  static FooterConstructor* Instance() { return SceneSingle<FooterConstructor>::Get(); }

  // T must be one of the types that ButtonFactory holds a prefab for. The public methods below
  // call this and then add what is special to their kind.
  template <class T>
  T& ConstructButton(EButtonSize size, FooterStateHandler* handler, Action onBeforeFilters, Action onAfterFilters) {
    T& button = _factory->ConstructButton<T>(*_buttonParent);
    button.SetOnBeforeFilters(std::move(onBeforeFilters));
    button.SetOnAfterFilters(std::move(onAfterFilters));
    Finish(button, size, handler);
    return button;
  }
  FooterDropdownActionButton& ConstructDropdownButton(const std::vector<DropdownItemButton>& buttonItems,
                                                      Action onBeforeFilters, Action onAfterFilters, EButtonSize size,
                                                      FooterStateHandler* handler);
  AutoCompleteAircraftButton& ConstructAutoCompleteAircraftButton(ActionOf<Ptr<APIJSON::DUV_MODEL::Model>> onFilters,
                                                                  Action onBeforeFilters, Action onAfterFilters,
                                                                  EButtonSize size, FooterStateHandler* handler);
  InputFieldButton& ConstructInputFieldButton(ActionOf<std::string> onFilters, Action onBeforeFilters,
                                              Action onAfterFilters, EButtonSize size, FooterStateHandler* handler,
                                              std::string_view placeholderText);
  // The spacer is entered in the handler like any control, so it is hidden and destroyed with the
  // others.
  void ConstructEmpty(FooterStateHandler* handler, EButtonSize size, WidgetResizerMode resizerMode);
  void SetButtonSize(IFooterButton& button, EButtonSize size) const;

  FIELDS(FooterConstructor, Component, _buttonParent, _buttonSizeHandler, _factory, _emptyPrefab)

 protected:
  void OnCreated() override { SceneSingle<FooterConstructor>::Register(this, Wins::Latest); }

 private:
  // The last steps that all kinds share, spacers included: the width, then the entry in the
  // handler.
  void Finish(IFooterButton& button, EButtonSize size, FooterStateHandler* handler) const;

  Ref<Engine::Object> _buttonParent;
  Ref<ButtonSizeHandler> _buttonSizeHandler;
  Ref<ButtonFactory> _factory;
  Ref<UIWidgetEmptyPlaceholderFooterElement> _emptyPrefab;
};
