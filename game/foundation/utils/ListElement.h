#pragma once

#include <utility>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// Hides what is below it until the list has laid it out, so that nothing flashes in a wrong place.
class LoadWithoutClippingHelper : public Component {
 public:
  void ShowWidgets();  // fades them in, if the object is active

  FIELDS(LoadWithoutClippingHelper, Component, _widgetsToIgnore)

 protected:
  void OnCreated() override;

 private:
  Routine FadeIn();

  std::vector<Ref<Engine::Graphic>> _widgetsToIgnore;
  std::vector<std::pair<Ref<Engine::Graphic>, float>> _hidden;  // with the opacity that they had
};

// Base of the older lists' rows.
class ListElement : public Component {
 public:
  void EndLoading() { _loadWithoutClippingHelper->ShowWidgets(); }

  FIELDS(ListElement, Component, _loadWithoutClippingHelper)

 private:
  Ref<LoadWithoutClippingHelper> _loadWithoutClippingHelper;
};
