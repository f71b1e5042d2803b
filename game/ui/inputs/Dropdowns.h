#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "game/ui/recycler/TypedAdapters.h"

// A closed control shows the choice, a tap opens the list of all options, any tap elsewhere closes it. The layout
// "ui/lists/dropdown" is a whole one:
//
//   <object name="Sort" template="ui/lists/dropdown"><HubPurchaseSortDropdown/></object>

// The model of a row of texts.
struct DropdownListElementData {
  int Index = 0;
  std::string Text;
  FIELDS(DropdownListElementData, void, Index, Text)
};
struct DropdownListElementCountryData : DropdownListElementData {
  std::string FlagPath;
  FIELDS(DropdownListElementCountryData, DropdownListElementData, FlagPath)
};

// What drop-downs have in common, whatever their options are.
class DropdownBase : public Component {
 public:
  const ReadOnlyProperty<int>& Value() const { return _value; }  // -1, or beyond the options: none is chosen
  const ReadOnlyProperty<bool>& IsExpanded() const { return _isExpanded; }
  const ReadOnlyProperty<bool>& IsInteractable() const { return _isInteractable; }
  bool IsUpDropdown() const { return _isUpDropdown; }  // its list goes upward
  void SetIsUpDropdown(bool isUp) { _isUpDropdown = isUp; }
  virtual int OptionCount() const = 0;
  virtual Observable<Unit> OptionChanges() const = 0;
  virtual int SpareRows() const { return 1; }  // for which its list has room besides

  void SetValue(int value, bool forceNotify = false);
  void SetIsInteractable(bool isInteractable) { _isInteractable.SetValue(isInteractable); }
  void Hide() { _isExpanded.SetValue(false); }

  FIELDS(DropdownBase, Component, _forceOrientation, _forcedOrientationIsUp, _interactableSprite,
         _notInteractableSprite)
  OPERATIONS(DropdownBase, Hide)

 protected:
  void OnCreated() override;  // overriding ones call this first
  virtual void ShowCaption() = 0;
  virtual float HalfOf(float screenHeight) const { return screenHeight / 2; }
  virtual void OnInteractableStatusChanged(bool isInteractable);

 private:
  void OnButtonClicked();

  bool _forceOrientation = false;  // else it opens to where there is more room
  bool _forcedOrientationIsUp = true;
  Ref<Engine::Sprite> _interactableSprite;  // of its image; without them that stays as it is
  Ref<Engine::Sprite> _notInteractableSprite;
  Property<int> _value;
  Property<bool> _isExpanded;
  Property<bool> _isInteractable{true};
  bool _isUpDropdown = false;
};

class CustomDropdown : public DropdownBase {
 public:
  const std::vector<std::string>& Options() const { return _options; }
  const ReadOnlyProperty<std::vector<std::string>>& OptionsProperty() const { return _optionsProperty; }
  void SetOptions(std::vector<std::string> options, bool forceNotify = false, int initIndex = 0);
  void ClearOptions() { SetOptions({}); }
  std::string GetCaptionText() const;
  int OptionCount() const override { return static_cast<int>(_options.size()); }
  Observable<Unit> OptionChanges() const override {
    return _optionsProperty | Map([] { return Unit(); });
  }

  FIELDS(CustomDropdown, DropdownBase, _options, _optionsAreStatic, _captionText)

 protected:
  void OnStart() override;
  void ShowCaption() override;
  float HalfOf(float screenHeight) const override;

 private:
  std::vector<std::string> _options;
  bool _optionsAreStatic = true;  // those of the layout
  Ref<Engine::Label> _captionText;
  Property<std::vector<std::string>> _optionsProperty;
};

// Its options are models that have a StableId; views show them, in the caption and in the rows.
class RecycledDropdown : public DropdownBase {
 public:
  const std::vector<AnyModel>& Options() const { return _optionsProperty.Value(); }
  const ReadOnlyProperty<std::vector<AnyModel>>& OptionsProperty() const { return _optionsProperty; }
  void SetOptions(std::vector<AnyModel> options, bool forceNotify = false, int initIndex = 0);
  void ClearOptions() { SetOptions({}); }
  using DropdownBase::SetValue;
  void SetValue(const AnyModel& value);  // one that isn't among the options chooses none
  AnyModel GetCaptionElement() const;    // none when none is chosen
  int OptionCount() const override { return static_cast<int>(Options().size()); }
  Observable<Unit> OptionChanges() const override {
    return _optionsProperty | Map([] { return Unit(); });
  }
  int SpareRows() const override { return 2; }

  FIELDS(RecycledDropdown, DropdownBase, _captionElement)

 protected:
  void ShowCaption() override;
  void OnInteractableStatusChanged(bool isInteractable) override;

 private:
  Ref<ModelHolder> _captionElement;
  Property<std::vector<AnyModel>> _optionsProperty;
};
