#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/ui/shared/SharedAssets.h"

// Check marks beside a button.

class Checkbox : public Component {
 public:
  bool Enable() const { return _enable; }
  void EnableOrDisable(bool enable);
  void Toggle() { EnableOrDisable(!_enable); }
  void AddAction(Action callback) { _toggleButton->Clicked().Add(Lifetime(), std::move(callback)); }

  FIELDS(Checkbox, Component, _toggleButton, _toggleSprite, (_enable, "isOn"))

 protected:
  void OnStart() override;

 private:
  Ref<Engine::Button> _toggleButton;
  Ref<Engine::Object> _toggleSprite;
  bool _enable = false;
};

// One of several choices: they share a marker, which moves to the chosen one.
class Selector : public Component {
 public:
  bool Selected() const { return _selected; }
  virtual void Select();
  void SetOtherSelectors(std::vector<Ref<Selector>> otherSelectors) { _otherSelectors = std::move(otherSelectors); }
  void AddAction(Action callback) { _selectButton->Clicked().Add(Lifetime(), std::move(callback)); }

  FIELDS(Selector, Component, _selectButton, _selectSprite, _otherSelectors, _selected)

 protected:
  void OnStart() override;
  void OnEnabled() override;

 private:
  void PlaceMark() { _selectSprite->SetPosition(Engine::Rect::Of(*this).Position()); }

  Ref<Engine::Button> _selectButton;
  Ref<Engine::Rect> _selectSprite;
  std::vector<Ref<Selector>> _otherSelectors;
  bool _selected = false;
};

// Shows a state that somebody else keeps.
class ReactiveCheckbox : public Component {
 public:
  virtual ReadOnlyProperty<bool> ToggleProperty() const = 0;
  virtual void SetEnabled(bool isEnabled) = 0;
  virtual void Toggle() { SetEnabled(!ToggleProperty().Value()); }

  FIELDS(ReactiveCheckbox, Component, _checkSprite)

 protected:
  void OnCreated() override;
  void OnStart() override { ReplaceToggleProperty(); }
  virtual void OnEnabledChanged(bool isEnabled);
  void ReplaceToggleProperty();  // follows the one that ToggleProperty gives now

 private:
  Ref<Engine::Object> _checkSprite;
  LifetimeSlot _disposable;
};

// Something that can be checked in a list.
class IReactiveCheckboxData {
 public:
  virtual ReadOnlyProperty<bool> CheckboxDataState() const = 0;
  virtual void SetCheckboxDataState(bool isEnabled) = 0;

 protected:
  ~IReactiveCheckboxData() = default;
};

// A check box in named groups.
class GroupedCheckbox : public ReactiveCheckbox {
 public:
  const std::vector<Ref<StringVariable>>& GroupNames() const { return _groupNames; }
  ReadOnlyProperty<bool> ToggleProperty() const override { return _toggle; }
  void SetEnabled(bool) override {}
  void SetToggleProperty(bool isEnabled) { SetEnabled(isEnabled); }

  FIELDS(GroupedCheckbox, ReactiveCheckbox, _groupNames)

 private:
  std::vector<Ref<StringVariable>> _groupNames;
  Property<bool> _toggle;
};

// That of a row. Init comes before the first frame.
class GroupedCheckboxData : public GroupedCheckbox {
 public:
  void Init(Ptr<IReactiveCheckboxData> data) { _data = std::move(data); }
  ReadOnlyProperty<bool> ToggleProperty() const override { return _data->CheckboxDataState(); }
  void SetEnabled(bool isEnabled) override { _data->SetCheckboxDataState(isEnabled); }

  FIELDS(GroupedCheckboxData, GroupedCheckbox)

 private:
  Ptr<IReactiveCheckboxData> _data;
};

// Checks all of them, or none.
class GroupedCheckboxesMaster : public ReactiveCheckbox {
 public:
  // Without any it can't be tapped.
  virtual void LinkAllCheckboxes(std::vector<Ptr<IReactiveCheckboxData>> checkboxesData);
  ReadOnlyProperty<bool> ToggleProperty() const override { return _toggle; }
  void SetEnabled(bool isEnabled) override;
  std::string DisabledName() const;
  std::string EnabledName() const;

  FIELDS(GroupedCheckboxesMaster, ReactiveCheckbox, _disabledNameKey, _enabledNameKey, _name)

 protected:
  void OnCreated() override;
  void OnStart() override {}  // there is nothing to follow yet
  void OnEnabledChanged(bool isEnabled) override;

 private:
  Ref<StringVariable> _disabledNameKey;  // while all are checked: what a tap does then
  Ref<StringVariable> _enabledNameKey;
  Ref<Engine::Label> _name;
  ReadOnlyProperty<bool> _toggle;
  std::vector<Ptr<IReactiveCheckboxData>> _checkboxesData;
};
