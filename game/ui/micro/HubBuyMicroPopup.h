#pragma once

#include "game/ui/micro/MicroPopup.h"

// A new route or a new hub? Experienced players aren't asked: they come for a hub.
class HubBuyMicroPopup : public TwoChoicesMicroPopup {
 public:
  static void OpenBuyHub();
  static void OpenCreateNewHub();

  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;

  FIELDS(HubBuyMicroPopup, TwoChoicesMicroPopup)

 protected:
  void OnCreated() override;
};
