#pragma once

#include "game/tutorials/firstrun/ATutoElement.h"

// A step from which the player may go back to the one before, which waits below it.
class TutoReturnableElement : public ATutoElement {
 public:
  void Init() override;
  void ReturnButtonUse() override;  // nothing while anything slides

  FIELDS(TutoReturnableElement, ATutoElement)

 protected:
  void SetFooter() override;
  virtual void GoBack();

  int _popupStep = -1;  // where the tutorial stood when this opened
};
