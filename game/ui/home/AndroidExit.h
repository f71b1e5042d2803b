#pragma once

#include <vector>

#include "game/foundation/Engine.h"
#include "game/ui/navigation/ScreenStack.h"

// The back key closes what the player has opened last, one thing a press. When nothing is left it asks whether to quit.
class AndroidExit : public Component {
 public:
  // Around what mustn't be interrupted: a sale under way, an advert, a story.
  static bool BackButtonDisabled();
  static void SetBackButtonDisabled(bool disabled);

  void CloseAllLoaders();

  FIELDS(AndroidExit, Component, _screenStack, _shopScreen, _lockedScreenElements)
  OPERATIONS(AndroidExit, CloseAllLoaders)

 protected:
  void OnCreated() override;

 private:
  bool IsDeaf() const;
  void OnBackKey();
  Routine ManageBack();
  Routine LeaveLoader();
  void CloseWhatIsInFront();
  bool PopScreen() const;
  static void CloseOnHomePage();
  bool IsLocked() const;

  Ref<ScreenStack> _screenStack;
  Ref<ScreenElement> _shopScreen;
  std::vector<Ref<ScreenElement>> _lockedScreenElements;  // a press waits until they are gone
  bool _hasJustTapped = false;
};
