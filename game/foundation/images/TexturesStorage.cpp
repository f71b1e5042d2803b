/*
 * Shares textures in memory by storage key and reads missing ones from their files on a worker.
 * ReadTextureFile first tries the weak pointers in _textures, then joins or starts a reading; the
 * finished picture becomes a texture through GetOrCreateSharedTexture. Widgets own the textures,
 * so an entry expires with its last user.
 */
#include "game/foundation/images/TexturesStorage.h"
#include "game/foundation/images/ImageLogs.h"

#include <SDL.h>

#include <atomic>
#include <optional>
#include <stdexcept>
#include <utility>

namespace Tilemint {

using Engine::Picture;
using Engine::Texture;

Observable<Ptr<Texture>> TexturesStorage::ReadTextureFile(const SavedImageInfo& info) {
  if (auto shown = _textures[info.Key].lock()) return Just(Ptr<Texture>(std::move(shown)));
  return _readingInProgress.Get(info.Key, [this, info] { return Read(info); });
}

Ptr<Texture> TexturesStorage::GetOrCreateSharedTexture(const std::string& key, const std::string& name,
                                                       const std::function<Picture()>& textureCreator) {
  if (auto shown = _textures[key].lock()) return shown;
  auto texture = Make<Texture>(textureCreator ? textureCreator() : Picture(2, 2));
  Logs::TextureStorage.Write("Created texture " + name);
  // Lookups with [] leave empty entries behind for unknown keys; they are swept here together with
  // those of released textures.
  std::erase_if(_textures, [](const auto& entry) { return entry.second.expired(); });
  _textures[key] = texture.Shared();
  return texture;
}

Observable<Ptr<Texture>> TexturesStorage::Read(const SavedImageInfo& info) {
  // A list that scrolls fast gives up most of its pictures before their turn has come.
  const auto isWanted = std::make_shared<std::atomic<bool>>(true);
  // Shared, to be moved into its texture: some have many megabytes.
  const auto load = [file = Engine::Path(info.LocalPath), isWanted] {
    // Checked when the worker gets to it: cancelling spares a read that hasn't begun, but doesn't
    // stop one under way.
    std::optional<Picture> picture = *isWanted ? Picture::Load(file) : std::nullopt;
    SDL_TLSCleanup();  // a broken file leaves its error behind in this thread
    return picture ? std::make_shared<Picture>(std::move(*picture)) : nullptr;
  };
  return Engine::OnWorker(load) | Engine::DoOnCancel([isWanted] { *isWanted = false; }) |
         FlatMap([this, info](const std::shared_ptr<Picture>& picture) {
           if (picture) {
             // The picture is moved out only if no texture has appeared under this key in the
             // meantime.
             return Observable<Ptr<Texture>>(
                 Just(GetOrCreateSharedTexture(info.Key, info.Name(), [&] { return std::move(*picture); })));
           }
           // The error follows the removal, so a retry it triggers doesn't run ahead of it.
           return Single<ImageStorage>().RemoveImage(info) | FlatMap([url = info.Url] {
                    return Fail<Ptr<Texture>>(std::runtime_error("The picture is missing or broken: " + url));
                  });
         });
}

}  // namespace Tilemint
