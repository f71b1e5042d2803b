/*
 * Runs dropdowns from a few observable properties: the chosen index, the options, whether the list
 * is expanded and whether the control can be used. The button flips the expanded state, and the
 * list view appears or goes by it. A tapped row stores its position as the value and closes the
 * list. CustomDropdown has texts as options and RecycledDropdown has models; an adapter for each
 * fills the rows anew when the options change. Indexes tie all this together, so rows must stand
 * in the order of the options.
 */
#include "game/ui/inputs/Dropdowns.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Display.h"
#include "engine/ui/Motion.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/InputBlocker.h"

COMPONENT(CustomDropdown)
COMPONENT(RecycledDropdown)

// ---------------------------------------------------------------- The control

void DropdownBase::OnCreated() {
  _value | Subscribe(Lifetime(), [this] { ShowCaption(); });
  Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] { OnButtonClicked(); });
  _isInteractable | Subscribe(Lifetime(), [this](bool can) { OnInteractableStatusChanged(can); });
  Hide();
}

void DropdownBase::OnInteractableStatusChanged(bool isInteractable) {
  Object()->Require<Engine::Button>().SetInteractable(isInteractable);
  // A state without a sprite of its own leaves the picture as it is.
  const Ref<Engine::Sprite>& sprite = isInteractable ? _interactableSprite : _notInteractableSprite;
  if (sprite) Object()->Require<Engine::Image>().SetSprite(sprite.Get());
}

void DropdownBase::OnButtonClicked() {
  const float height = Engine::Rect::Of(*this).Position().y;
  // Settled before the expanded state changes, because the list and the arrow read the direction
  // when they hear of that change. A control in the lower half opens upwards: at height 300 on a
  // screen of 1080, 300 is below 540.
  _isUpDropdown = _forceOrientation ? _forcedOrientationIsUp : height < HalfOf(Single<Engine::Display>().Size().y);
  _isExpanded.SetValue(!_isExpanded.Value());
}

void DropdownBase::SetValue(int value, bool forceNotify) {
  // ForceSet tells listeners even when the value is the same as before.
  forceNotify ? _value.ForceSet(value) : _value.SetValue(value);
}

void CustomDropdown::OnStart() {
  // Options from the layout have not gone through SetOptions, so they are published here for the
  // adapter.
  if (_optionsAreStatic) SetOptions(_options, false, Value().Value());  // a choice made by now stays
}

void CustomDropdown::SetOptions(std::vector<std::string> options, bool forceNotify, int initIndex) {
  // Replaced before the index is set, since a change of index draws the caption from this list.
  _options = std::move(options);
  _optionsProperty.SetValue(_options);
  SetValue(initIndex, forceNotify);
  if (!forceNotify) ShowCaption();  // the same place has another option now
}

std::string CustomDropdown::GetCaptionText() const {
  const int index = Value().Value();
  // An index of -1 or one past the end gives an empty caption, so a shorter list needs no
  // correction of the value first.
  return index < 0 || index >= OptionCount() ? "" : _options[static_cast<std::size_t>(index)];
}

void CustomDropdown::ShowCaption() { _captionText->SetText(GetCaptionText()); }
float CustomDropdown::HalfOf(float screenHeight) const { return std::floor(screenHeight / 2); }

void RecycledDropdown::SetOptions(std::vector<AnyModel> options, bool forceNotify, int initIndex) {
  _optionsProperty.SetValue(std::move(options));
  SetValue(initIndex, forceNotify);
  // An unchanged index notifies nobody, and the caption would go on showing the model from the old
  // list.
  if (!forceNotify) ShowCaption();
}

void RecycledDropdown::SetValue(const AnyModel& value) {
  const auto option = std::ranges::find(Options(), value);
  // A model that isn't among the options becomes -1, which means no caption; of equal ones the
  // first is taken.
  SetValue(option == Options().end() ? -1 : static_cast<int>(option - Options().begin()));
}

// Views keep what they show when their model goes.
void RecycledDropdown::ShowCaption() {
  const AnyModel element = GetCaptionElement();
  _captionElement->SetModel(element);
  // An empty caption is hidden by switching off its object. If the caption sits on the dropdown's
  // own object, that would switch off the whole control, so it is left on.
  if (_captionElement->Object() != Object()) _captionElement->Object()->SetActive(static_cast<bool>(element));
}

void RecycledDropdown::OnInteractableStatusChanged(bool isInteractable) {
  DropdownBase::OnInteractableStatusChanged(isInteractable);
  // The caption may have a button of its own, which would otherwise stay usable on a disabled
  // control.
  if (auto* button = _captionElement->Object()->Get<Engine::Button>()) button->SetInteractable(isInteractable);
}

AnyModel RecycledDropdown::GetCaptionElement() const {
  const int index = Value().Value();
  return index < 0 || index >= OptionCount() ? AnyModel() : Options()[static_cast<std::size_t>(index)];
}

// ---------------------------------------------------------------- Its list

namespace {

using RidiridoRV::SingleViewTypeAdapter;

class DropdownListAdapter : public SingleViewTypeAdapter<DropdownListElementData> {
  FIELDS(DropdownListAdapter, SingleViewTypeAdapter<DropdownListElementData>)

  void OnStart() override {
    SingleViewTypeAdapter::OnStart();
    Object()->RequireUpward<CustomDropdown>(true).OptionsProperty() |
        Subscribe(Lifetime(), [this](const std::vector<std::string>& options) {
          // Starting from an empty list keeps the row position equal to the option index, which
          // DropdownListElementButton relies on.
          Clear();
          for (int i = 0; const std::string& option : options) Add({i++, option});
        });
  }
};
COMPONENT(DropdownListAdapter)

class RecycledDropdownAdapter : public SingleViewTypeAdapter<AnyModel> {
  FIELDS(RecycledDropdownAdapter, SingleViewTypeAdapter<AnyModel>)

  void OnStart() override {
    SingleViewTypeAdapter::OnStart();
    Object()->RequireUpward<RecycledDropdown>(true).OptionsProperty() |
        Subscribe(Lifetime(), [this](const std::vector<AnyModel>& options) {
          // Works like DropdownListAdapter, except that the model is the row's data and no index
          // is stored with it.
          Clear();
          for (const AnyModel& option : options) Add(option);
        });
  }
};
COMPONENT(RecycledDropdownAdapter)

// On the rows.
class DropdownListElementButton : public BaseButton {
  FIELDS(DropdownListElementButton, BaseButton)

  void OnClick() override {
    auto& dropdown = Object()->RequireUpward<DropdownBase>();
    // Tapping the chosen row again changes no value, yet the list still closes.
    dropdown.SetValue(Object()->Require<RidiridoRV::ViewHolder>().AdapterPosition());
    dropdown.Hide();
  }
};
COMPONENT(DropdownListElementButton)

// On a picture in the rows, which shows in the chosen one. Rows are reused while the list scrolls.
class DropdownChosenMark : public Component {
  // A reused row can get another position without the value changing, so the mark is compared in
  // each frame and not on a notification.
  void OnLateUpdate() override {
    const int position = Object()->RequireUpward<RidiridoRV::ViewHolder>().AdapterPosition();
    Object()->Require<Engine::Graphic>().SetEnabled(position ==
                                                    Object()->RequireUpward<DropdownBase>().Value().Value());
  }
};
COMPONENT(DropdownChosenMark)

// Covers the control and as much as the options need, up to the height that the layout gives it. The options lie in the
// viewport, which leaves the control free.
class DropdownListView : public Component {
  float _alphaFadeSpeed = 0.15f;  // seconds
  Ref<Engine::Rect> _viewport;
  FIELDS(DropdownListView, Component, _alphaFadeSpeed, _viewport)

  Ref<DropdownBase> _dropdown;
  float _listDefaultHeight = 0;
  Engine::Tween _showSequence;

  void OnCreated() override {
    _dropdown = Object()->GetUpward<DropdownBase>(true);
    // Read before ResizeList can change it, because it is the upper limit for later sizes.
    _listDefaultHeight = Engine::Rect::Of(*this).Height();
    if (const auto* blocker = Object()->Get<Virazaz::InputBlockerHandler>()) {
      // Waits until the frame ends so that the control's button can deal with the same tap first.
      // If the list closed at once, the button could flip it open again.
      blocker->ClickOnBlocker() | Delay(EndOfFrame()) | Subscribe(Lifetime(), [this] { _dropdown->Hide(); });
    }
    _dropdown->IsExpanded() | Subscribe(Lifetime(), [this](bool show) { Show(show); });
    _dropdown->OptionChanges() | Subscribe(Lifetime(), [this] { ResizeList(); });
  }

  void Show(bool show) {
    // Stops a fade still running from an earlier opening, so that it doesn't work against the new
    // one. Closing has no fade.
    _showSequence.Kill();
    if (show) InitOrientation();
    Object()->SetActive(show);
    if (!show) return;
    auto* group = Object()->GetOrAdd<Engine::Group>();
    group->SetAlpha(0);
    _showSequence = FadeTo(*group, 1, _alphaFadeSpeed).With(Engine::Ease::OutCubic);
  }

  void InitOrientation() {
    Engine::Rect& rect = Engine::Rect::Of(*this);
    // 0 is the lower edge and 1 the upper. Pivot and anchors are put on the same edge of the
    // control, so the list covers it and grows away from it, up or down.
    const float side = _dropdown->IsUpDropdown() ? 0 : 1;
    rect.SetPivot({rect.Pivot().x, side});
    rect.SetAnchors({0, side}, {1, side});
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, 0});

    const float bottom = std::abs(_viewport->OffsetMin().y);
    const float top = std::abs(_viewport->OffsetMax().y);
    // The larger inset is the room for the control and belongs on its side. With insets 0 and 40,
    // an upward list gets 40 at the bottom and a downward one 40 at the top. Taking sizes without
    // sign makes repeated openings give the same result.
    const auto [less, more] = std::minmax(bottom, top);
    _viewport->SetOffsets({_viewport->OffsetMin().x, side == 0 ? more : less},
                          {_viewport->OffsetMax().x, side == 0 ? -less : -more});
  }

  void ResizeList() {
    const auto& adapter = Object()->RequireDownward<RidiridoRV::Adapter>(true);
    const float elementHeight = adapter.GetPrefabForType(0).Rect().Height();
    // With three options, one spare row and rows 60 high, 240 is wanted; if the layout gives 200,
    // the list stays at 200.
    const float wanted = elementHeight * static_cast<float>(_dropdown->OptionCount() + _dropdown->SpareRows());
    Engine::Rect::Of(*this).SetHeight(std::min(wanted, _listDefaultHeight));
  }
};
COMPONENT(DropdownListView)

// ---------------------------------------------------------------- Beside it

// Points to where the list will go.
class DropdownArrowView : public Component {
  FIELDS(DropdownArrowView, Component)

  void OnStart() override {
    const auto& dropdown = Object()->RequireUpward<DropdownBase>();
    dropdown.IsExpanded() | Subscribe(Lifetime(), [this, &dropdown](bool isExpanded) {
      // Closed and downwards gives 0, open and downwards 180; for an upward list it is the other
      // way round.
      Engine::Rect::Of(*this).SetRotation(isExpanded != dropdown.IsUpDropdown() ? 180 : 0);
    });
  }
};
COMPONENT(DropdownArrowView)

// The options in the layout are keys of texts.
class CustomDropdownLocalizer : public Component {
  FIELDS(CustomDropdownLocalizer, Component)

  void OnCreated() override {
    // Done at creation, so that the later OnStart of the dropdown publishes the translated texts
    // and not the keys.
    auto& dropdown = Object()->Require<CustomDropdown>();
    std::vector<std::string> options = dropdown.Options();
    for (std::string& option : options) {
      // An option that isn't a known key is taken as a ready text and stays.
      if (Single<Texts>().Has(option)) option = Translation(option);
    }
    dropdown.SetOptions(std::move(options));
  }
};
COMPONENT(CustomDropdownLocalizer)

}  // namespace
