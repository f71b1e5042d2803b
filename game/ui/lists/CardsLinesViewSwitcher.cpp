/*
 * Keeps the choice between two canvases in a stored preference and enables one of them at a time.
 * The start, later enablings and a click all end in Display, which switches the canvases and
 * publishes the mode for the icon. The preference decides; the property only follows it.
 */
#include "game/ui/lists/CardsLinesViewSwitcher.h"

#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/navigation/BaseControls.h"

COMPONENT(CardsLinesViewSwitcher)

// The canvases below it can't be switched off before they are enabled themselves.
void CardsLinesViewSwitcher::OnStart() {
  _hasStarted = true;
  Display(IsCardMode());
}
void CardsLinesViewSwitcher::OnEnabled() {
  if (_hasStarted) Display(IsCardMode());
}

bool CardsLinesViewSwitcher::IsCardMode() const {
  // The first reading stores the default, so changing _cardIsDefault later doesn't affect players
  // who already have a value.
  if (!StoredPreferences().Has(_prefKey)) PlayerPrefsUtils::SetBool(_prefKey, _cardIsDefault);
  return PlayerPrefsUtils::GetBool(_prefKey, false);
}

void CardsLinesViewSwitcher::Display(bool isCard) {
  _cards->SetEnabled(isCard);
  _lines->SetEnabled(!isCard);
  _isCard.SetValue(isCard);
}

void CardsLinesViewSwitcher::SwitchView() {
  const bool wasCard = IsCardMode();
  PlayerPrefsUtils::SetBool(_prefKey, !wasCard);
  Display(!wasCard);
  RecyclerView& left = wasCard ? *_cardRecyclerView : *_linesRecyclerView;
  // The list that goes out of sight is the one sent back to its beginning, so it starts from there
  // when the player returns to it.
  left.AddPostUpdateViewsCall([&left] { left.ScrollToBeginning(); });
}

namespace {

class CardsLinesViewSwitcherButton : public BaseButton {
  FIELDS(CardsLinesViewSwitcherButton, BaseButton)

  void OnClick() override { Object()->RequireUpward<CardsLinesViewSwitcher>().SwitchView(); }
};
COMPONENT(CardsLinesViewSwitcherButton)

class CardsLinesViewSwitcherIconDisplayer : public Component {
  Ref<Engine::Sprite> _cardIcon;
  Ref<Engine::Sprite> _lineIcon;
  FIELDS(CardsLinesViewSwitcherIconDisplayer, Component, _cardIcon, _lineIcon)

  void OnCreated() override {
    Object()->RequireUpward<CardsLinesViewSwitcher>(true).IsCard() | Subscribe(Lifetime(), [this](bool isCard) {
      Object()->Require<Engine::Image>().SetSprite((isCard ? _lineIcon : _cardIcon).Get());
    });
  }
};
COMPONENT(CardsLinesViewSwitcherIconDisplayer)

}  // namespace
