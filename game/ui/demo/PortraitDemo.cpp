#include "game/ui/portraits/Portraits.h"

namespace {

// Fills the portrait below it, in ui/demo/portraits.
class PortraitDemo : public Component {
  std::string _avatar;
  int _stars = 0;
  bool _wing = false;
  FIELDS(PortraitDemo, Component, _avatar, _stars, _wing)

  void OnStart() override { Object()->RequireDownward<UserProfilePicture>().Set(_avatar, _stars, _wing); }
};
COMPONENT(PortraitDemo)

}  // namespace
