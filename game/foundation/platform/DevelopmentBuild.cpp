/*
 * Keeps one shared flag that starts as false; MakeDevelopmentBuild sets it and nothing here takes
 * it back.
 */
#include "game/foundation/platform/DevelopmentBuild.h"

#include "game/foundation/Engine.h"

namespace {

struct DevelopmentSwitch {
  bool development = false;
};

}  // namespace

bool IsDevelopmentBuild() { return Single<DevelopmentSwitch>().development; }
void MakeDevelopmentBuild() { Single<DevelopmentSwitch>().development = true; }
