#pragma once

#include "game/ui/micro/HomePopupManager.h"

// The small popup of the landing page.
class StartPopupManager : public Component {
 public:
  static MicroPopup* InformationPopup();  // throws MissingReference when no scene has a manager

  FIELDS(StartPopupManager, Component, _informationFactory)

 protected:
  void OnCreated() override;

 private:
  HomeInformationPopupFactory _informationFactory;
};
