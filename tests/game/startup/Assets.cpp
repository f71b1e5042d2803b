#include "engine/assets/AssetStore.h"
#include "tests/support/GameTest.h"

namespace {

// Here every class of the game is known: a mistake in any layout or asset is an error in the log.
TEST(Assets, AreAllUnderstood) {
  GameTest game;
  Engine::Single<Engine::AssetStore>().LoadAll();
}

}  // namespace
