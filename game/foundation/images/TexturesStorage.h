#pragma once

#include <functional>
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
  // The one in memory, else what `textureCreator` makes; without one, an empty picture of 2 x 2. `name` is for the log.
  Ptr<Engine::Texture> GetOrCreateSharedTexture(const std::string& key, const std::string& name,
                                                const std::function<Engine::Picture()>& textureCreator = {});

 private:
  Observable<Ptr<Engine::Texture>> Read(const SavedImageInfo& info);

  std::unordered_map<std::string, std::weak_ptr<Engine::Texture>> _textures;
  SharedLoads<Ptr<Engine::Texture>> _readingInProgress;
};

}  // namespace Tilemint
