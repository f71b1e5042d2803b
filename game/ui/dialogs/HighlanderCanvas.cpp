/*
 * Finds or builds the shared canvas on request, trying the registered one, then one in the scene,
 * then its layout.
 */
#include "game/ui/dialogs/HighlanderCanvas.h"

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "game/foundation/logging/Logs.h"

COMPONENT(HighlanderCanvas)

HighlanderCanvas* HighlanderCanvas::Instance() {
  if (auto* known = SceneSingle<HighlanderCanvas>::Registered()) return known;
  auto* canvas = SceneSingle<HighlanderCanvas>::Get();
  if (!canvas && Single<Engine::AssetStore>().Exists(AssetPath)) {
    canvas = Engine::ShowLayout(AssetPath)->Get<HighlanderCanvas>();
  }
  if (!canvas) {
    Logs::Error.Error().Write("Singleton prefab missing: " + std::string(AssetPath));
    return nullptr;
  }
  // Registering the canvas lets later calls return at the first line, without searching or loading
  // again.
  SceneSingle<HighlanderCanvas>::Register(canvas, Engine::Wins::Latest);
  return canvas;
}
