#pragma once

#include "game/ui/home/HomeBlocks.h"
#include "game/ui/portraits/ProfilePicture.h"

// The home page while a new player learns: nothing but what he has got so far, before a picture or over the map.
class TutoHomepageLayout : public HideHomepageLayout {
 public:
  void SetTutoLayout(bool isTuto);
  void SetBackground(bool display, bool transparentBackground) const;
  void SetProfile(bool display, int stars) const;
  void SetResources(bool display);  // the balances

  FIELDS(TutoHomepageLayout, HideHomepageLayout, _profileWidget, _profilePicture, _tutoBackground,
         _transparentBackground, _map, _accessMapButtonPanel)

 private:
  static constexpr float _transparentBackgroundAlpha = 0.6980392f;

  Engine::Group* Resources();  // null before the header is there

  Ref<Engine::Group> _profileWidget;
  Ref<ProfilePicture> _profilePicture;
  Ref<Engine::Group> _tutoBackground;
  Ref<Engine::Group> _transparentBackground;
  Ref<Engine::Group> _map;  // a picture under both: the real one rests while a popup is open
  Ref<Engine::Object> _accessMapButtonPanel;
  Ref<Engine::Group> _resources;
};
