#include "game/foundation/Engine.h"

namespace {

// Its object outlives the scene that it came with.
class KeptAcrossScenes : public Component {
  void OnCreated() override { Object()->KeepAcrossScenes(); }
};
COMPONENT(KeptAcrossScenes)

}  // namespace
