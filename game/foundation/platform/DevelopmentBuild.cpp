#include "game/foundation/platform/DevelopmentBuild.h"

#include "game/foundation/Engine.h"

namespace {

struct BuildKind {
  bool development = false;
};

}  // namespace

bool IsDevelopmentBuild() { return Single<BuildKind>().development; }
void MakeDevelopmentBuild() { Single<BuildKind>().development = true; }
