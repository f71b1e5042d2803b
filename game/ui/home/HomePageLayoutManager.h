/*
 * Static calls to show or hide the home page and to ask before quitting, so callers need no
 * reference.
 */
#pragma once

#include "game/foundation/Engine.h"

// The home page as a whole.
class HomePageLayoutManager : public Component {
 public:
  static void Display() { SetShown(true); }
  static void Hide() { SetShown(false); }
  static void OpenClosingConfirmation();

  FIELDS(HomePageLayoutManager, Component)

 protected:
  void OnCreated() override;

 private:
  static void SetShown(bool shown);
};
