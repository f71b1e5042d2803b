/*
 * Brings a remote picture into a widget: the image storage provides the file, the texture storage
 * reads it, and the container shows it. A failure on the way to the texture starts that chain anew
 * while attempts are left.
 */
#include "game/foundation/images/ImageLoader.h"

#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/images/TexturesStorage.h"

namespace Tilemint {
namespace {

// A file that can't be shown was removed by then: the next attempt downloads it.
Observable<Ptr<Engine::Texture>> LoadTexture(const std::string& url, int attempts) {
  const auto read = [](const Ptr<SavedImageInfo>& info) {
    if (!info) throw SavedImageInfoNullException();
    return Single<TexturesStorage>().ReadTextureFile(*info);
  };
  // A retry subscribes again, and Defer makes that ask the storage afresh instead of repeating the
  // old answer.
  return Defer([=] { return Single<ImageStorage>().LoadImageInfo(url) | FlatMap(read); }) | Engine::Retry(attempts);
}

}  // namespace

Observable<bool> ImageLoader::Into(const ImageLoadingIntent& intent, TextureContainer& container) {
  const auto load = LoadTexture(intent.Url, intent.RetryOnError ? 3 : 1);
  return container.Load(load, intent.PlaceHolder, intent.RestoreInitialSetup) |
         Engine::DoOnError([error = intent.Error, container = Ref(&container)] {
           // The container may be gone or in other use by now, and then the error look stays out.
           if (container && container->IsUntouched()) container->Show(error);
         });
}

Observable<bool> ImageLoader::LoadAndApplyTextureWithRetry(const std::string& url, TextureContainer& container) {
  return container.Load(LoadTexture(url, 2), {}, true);
}

}  // namespace Tilemint
