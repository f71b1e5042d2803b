/*
 * Gives the game's cards their background sprites from one shared asset. Code reaches it through
 * Instance() and reads each sprite by a getter.
 */
#pragma once

#include "engine/draw/Sprite.h"
#include "game/foundation/utils/Components.h"

// The backgrounds of cards: SpritesLibrary::Instance().MetalGreen().
class SpritesLibrary : public DataAssetSingleton<SpritesLibrary> {
 public:
  static constexpr const char* AssetPath = "ui/controls/spriteslibrary";

  // The getters return const references to the library's own fields, so callers can't exchange a
  // sprite for everyone else.
  const Ref<Engine::Sprite>& MetalCommon() const { return _metalCommon; }
  const Ref<Engine::Sprite>& MetalGreen() const { return _metalGreen; }    // what is cheaper now
  const Ref<Engine::Sprite>& MetalYellow() const { return _metalYellow; }  // the usual one

  FIELDS(SpritesLibrary, Engine::Asset, _metalCommon, _metalGreen, _metalYellow)

 private:
  Ref<Engine::Sprite> _metalCommon;
  Ref<Engine::Sprite> _metalGreen;
  Ref<Engine::Sprite> _metalYellow;
};
