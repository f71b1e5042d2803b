#pragma once

#include <concepts>
#include <string>
#include <vector>

#include "game/foundation/reactive/ModelHolder.h"
#include "game/ui/filters/FilterData.h"
#include "game/ui/footers/FooterConstructor.h"

// Beside the GameScreenView of a screen: owns the controls that the screen has put into the footer, and shows them
// while it is in front. They filter once when the last one has come.
class FooterStateHandler : public Component {
 public:
  void TryToInit();
  void AddButton(IFooterButton& button);
  void SetActiveAllButtons(bool isActive);
  void ApplyFilters();
  void DestroyAllButtons();

  FIELDS(FooterStateHandler, Component)

 protected:
  // Overriding ones call these first.
  void OnCreated() override { TryToInit(); }
  void OnDestroyed() override { DestroyAllButtons(); }
  virtual void OnScreenDisplayed(bool displayed) { SetActiveAllButtons(displayed); }  // at each change of the stack

 private:
  std::vector<Ref<IFooterButton>> _footerButtons;
  Subject<Unit> _countChanged;
  bool _isInit = false;
};

// What the handlers have in common, whatever their result is.
class FooterBarHandlerBase : public FooterStateHandler {
 public:
  void HardRefreshButtons();

  FIELDS(FooterBarHandlerBase, FooterStateHandler)

 protected:
  void OnStart() override { CreateButtons(); }
  virtual void CreateButtons() = 0;
  virtual void BeforeFilters() = 0;
  virtual void AfterFilters();

  // For CreateButtons, from left to right.
  void AddSpacer(WidgetResizerMode mode = WidgetResizerMode::Adaptative, EButtonSize size = EButtonSize::Large);
  FooterDropdownActionButton& AddDropdown(const std::vector<DropdownItemButton>& items,
                                          EButtonSize size = EButtonSize::VeryLarge);
  InputFieldButton& AddInput(std::string_view placeholderKey, ActionOf<std::string> onFilters,
                             EButtonSize size = EButtonSize::VeryLarge);
  AutoCompleteAircraftButton& AddAircraftSearch(ActionOf<Ptr<APIJSON::DUV_MODEL::Model>> onFilters,
                                                EButtonSize size = EButtonSize::VeryLarge);

 private:
  Action Before() { return Action(this, &FooterBarHandlerBase::BeforeFilters); }
  Action After() { return Action(this, &FooterBarHandlerBase::AfterFilters); }
};

// The footer of a list whose model holder, on this object or above it, holds the result of the filters. A pass resets
// the result, lets each control narrow it and sets it again: the holder needs forceNotify="true", or nobody hears of
// it.
template <std::derived_from<IFilterResult> T>
class FooterBarHandler : public FooterBarHandlerBase {
 public:
  FIELDS(FooterBarHandler, FooterBarHandlerBase)

 protected:
  ModelHolderOf<T> FilterResultHolder() const { return GetModelHolder(this).template Cast<T>(); }
  T& Result() const { return *FilterResultHolder().Model(); }
  void BeforeFilters() override { Result().Reset(); }
};

// For a list that is filtered on the device. Its controls come with the first data.
//
//   class PurchaseLiveryFooterBar : public InAppStortingFooterBar<Ptr<Skin>> {
//     void CreateButtons() override {
//       AddSpacer();
//       AddInput("Filters/LiveryName", [this](const std::string& text) { Result().Keep(Named(text)); });
//       AddDropdown({DropdownItemButton::FromKey("Filters/AllLiveries"),
//                    DropdownItemButton::FromKey("Filters/OwnedLiveries", [this] { Result().Keep(IsOwned); })});
//     }
template <class T>
class InAppStortingFooterBar : public FooterBarHandler<FilterData<T>> {
 public:
  FIELDS(InAppStortingFooterBar, FooterBarHandler<FilterData<T>>)

 protected:
  void OnCreated() override {
    FooterBarHandler<FilterData<T>>::OnCreated();
    this->FilterResultHolder().ModelObservable() | NotNull() |
        Subscribe(this->Lifetime(), [this] { TryToConstructButtons(); });
  }
  void OnStart() override {}

  void TryToConstructButtons() {
    if (!std::exchange(_buttonAreConstructed, true)) this->CreateButtons();
  }

 private:
  bool _buttonAreConstructed = false;
};
