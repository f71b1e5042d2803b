#pragma once

#include <string>

#include "engine/ui/UICanvas.h"
#include "game/ui/recycler/RecyclerView.h"

// Shows a list as cards or as lines, as the player left it. A CardsLinesViewSwitcherButton below it changes that, and a
// CardsLinesViewSwitcherIconDisplayer shows the one that it would change to.
class CardsLinesViewSwitcher : public Component {
 public:
  const ReadOnlyProperty<bool>& IsCard() const { return _isCard; }
  void SwitchView();

  FIELDS(CardsLinesViewSwitcher, Component, _prefKey, _cardIsDefault, _cards, _lines, _cardRecyclerView,
         _linesRecyclerView)
  OPERATIONS(CardsLinesViewSwitcher, SwitchView)

 protected:
  void OnEnabled() override;
  void OnStart() override;

 private:
  bool IsCardMode() const;
  void Display(bool isCard);

  std::string _prefKey;
  bool _cardIsDefault = true;
  Ref<Engine::UICanvas> _cards;
  Ref<Engine::UICanvas> _lines;
  Ref<RecyclerView> _cardRecyclerView;
  Ref<RecyclerView> _linesRecyclerView;
  Property<bool> _isCard;
  bool _hasStarted = false;
};
