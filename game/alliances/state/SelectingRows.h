#pragma once

#include "game/alliances/state/Selections.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/Operators.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"

// A list whose selected item has a panel at the right: alliances, members, applications, roles.

// On a row. It is on while the row holds the selected item, and opens the panel.
template <class Selection, class Item>
class SelectingToggle : public BaseToggle {
 public:
  FIELDS(SelectingToggle, BaseToggle, _screenElement)

 protected:
  void OnCreated() override {
    BaseToggle::OnCreated();
    CombineLatest(TheStore<Selection>().Observable(), GetModelObservableNotNull<Item>(this)) |
        Subscribe(Lifetime(),
                  [this](const Ptr<Item>& selected, const Ptr<Item>& own) { SetOn(Same(selected, own), false); });
  }

  void OnValueChanged(bool isOn) override {
    if (!isOn) return TheStore<Selection>().ClearSelection();
    const Ptr<Item> item = GetModelHolder(this).template Cast<Item>().Model();
    if constexpr (requires { item->IsLoading; }) {
      if (!item || item->IsLoading) return SetOn(false, false);
    }
    if (!_screenElement->IsInStack().Value()) _screenElement->Replace(ScreenLayer::RightPanel);
    TheStore<Selection>().SetSelection(item);
  }

 private:
  Ref<ScreenElement> _screenElement;
};

// On the list. Selection and panel go together, whichever goes first, and both go with the list. The row can't see to
// that: it may have left the screen.
template <class Selection>
class SelectionPanelCloser : public Component {
 public:
  FIELDS(SelectionPanelCloser, Component, _screenElement)

 protected:
  void OnCreated() override {
    TheStore<Selection>().Observable() | Subscribe(Lifetime(), [this](const auto& selected) {
      if (!selected) _screenElement->Close();
    });
    _screenElement->IsInStack().Changes() | WhereFalse() | Subscribe(Lifetime(), &Unselect);
  }
  void OnDisabled() override { Unselect(); }

 private:
  static void Unselect() {
    if (TheStore<Selection>().Value()) TheStore<Selection>().ClearSelection();
  }

  Ref<ScreenElement> _screenElement;
};

// On the panel. Its views keep the last item while it closes.
template <class Selection>
class SelectedDataHolderSetter : public Component {
 protected:
  void OnCreated() override {
    TheStore<Selection>().Observable() | NotNull() | Subscribe(Lifetime(), [this](const auto& selected) {
      Object()->template Require<ModelHolder>().SetModel(selected);
    });
  }
};
