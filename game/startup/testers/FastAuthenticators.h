#pragma once

#include "game/ui/loading/LoadingPipeline.h"

// Base of a developer's object that acts as soon as a login is done. Players' builds remove it.
class FastAuthentificatorBase : public Component {
 public:
  FIELDS(FastAuthentificatorBase, Component, _loadingManager)

 protected:
  void OnCreated() override;
  virtual void OnAuthentificationDone() = 0;

 private:
  Ref<LoadingManager> _loadingManager;
};
