#include "game/foundation/images/TexturesStorage.h"

#include <SDL.h>

#include <optional>
#include <stdexcept>
#include <utility>

namespace Tilemint {

using Engine::Picture;
using Engine::Texture;

Observable<Ptr<Texture>> TexturesStorage::ReadTextureFile(const SavedImageInfo& info) {
  if (auto shown = _textures[info.Key].lock()) return Just(Ptr<Texture>(std::move(shown)));
  if (const auto* shared = _readingInProgress.Find(info.Key)) return *shared;
  const auto reading = Read(info) | Finally([this, key = info.Key] { _readingInProgress.Remove(key); }) | Share();
  _readingInProgress.Set(info.Key, reading);
  return reading;
}

Observable<Ptr<Texture>> TexturesStorage::Read(const SavedImageInfo& info) {
  const auto load = [file = Engine::Path(info.LocalPath)] {
    std::optional<Picture> picture = Picture::Load(file);
    SDL_TLSCleanup();  // a broken file leaves its error behind in this thread
    return picture;
  };
  return Engine::OnWorker(load) | FlatMap([this, info](const std::optional<Picture>& picture) {
           if (picture) {
             auto texture = Make<Texture>(*picture);
             std::erase_if(_textures, [](const auto& entry) { return entry.second.expired(); });
             _textures[info.Key] = texture.Shared();
             return Observable<Ptr<Texture>>(Just(texture));
           }
           return Single<ImageStorage>().RemoveImage(info) | FlatMap([url = info.Url] {
                    return Fail<Ptr<Texture>>(std::runtime_error("The picture is missing or broken: " + url));
                  });
         });
}

}  // namespace Tilemint
