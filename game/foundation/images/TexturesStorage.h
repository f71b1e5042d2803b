#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/draw/Picture.h"
#include "game/foundation/images/ImageStorage.h"

namespace Tilemint {

// The kept pictures that are in memory, each once for all widgets that show it: Single<TexturesStorage>().
class TexturesStorage {
 public:
  // At once when somebody shows it already, else on the next frame. A file that is missing or no picture is removed
  // from the storage, so that the next attempt downloads it again.
  Observable<Ptr<Engine::Texture>> ReadTextureFile(const SavedImageInfo& info);

 private:
  Observable<Ptr<Engine::Texture>> Read(const SavedImageInfo& info);

  std::unordered_map<std::string, std::weak_ptr<Engine::Texture>> _textures;
  OrderedMap<std::string, Observable<Ptr<Engine::Texture>>> _readingInProgress;
};

}  // namespace Tilemint
