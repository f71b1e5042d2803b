/*
 * Turns picture addresses of the game's servers into loads aimed at widgets. An address is made
 * absolute, wrapped in an ImageLoadingIntent that can take placeholder and error sprites from a
 * flow, and handed to ImageLoader with a texture container. The Observable functions leave
 * subscribing to the caller; the Display ones subscribe themselves and either return the
 * Subscription or tie it to the container's object.
 */
#include "game/foundation/images/ImageStorageExtensions.h"

#include "engine/base/Url.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"

using Views::Bases::ImagesViewFlowScriptable;

ASSET(ImagesViewFlowScriptable)

namespace ImageStorageExtensions {
namespace {

Observable<bool> Download(TextureContainer& container, const ImagesFlow& flow, const std::string& path,
                          bool skipResetToInitPhase) {
  if (path.empty()) {
    // Deferred, so that the widget changes on subscription and not when the observable is built.
    // The false keeps a cancelled load from putting the widget's own look back first.
    return Defer([container = Ref(&container)] {
      container->ClearImageLoading(false);  // else its picture would come yet
      container->Show({});
      return Just(false);
    });
  }
  ImageLoadingIntent intent = ImageFlow(DownloadImageFromUrl(path), flow);
  intent.RestoreInitialSetup = !skipResetToInitPhase;
  return Tilemint::ImageLoader::Into(intent, container);
}

}  // namespace

// "common/images/a b.png" becomes "/common/images/a%20b.png" and goes behind the base address of
// the current server. The slash has to be added before the second test, which expects it. An empty
// address stays empty instead of turning into a bare base address.
std::string FixUrlImageIfNecessary(std::string url) {
  if (url.empty()) return url;
  url = ReplaceAll(url, " ", "%20");
  if (url.starts_with("common/images")) url = "/" + url;
  if (url.starts_with("/common/images/")) {
    return ServerConstants::BaseUrlForCommonImagesByServerId(Doors::CurrentServerId()) + url;
  }
  return Engine::IsWebAddress(url) ? url : Single<API_CV_Info>().BASE_IMAGE_DOWNLOAD() + url;
}

ImageLoadingIntent DownloadImageFromUrl(const std::string& url) {
  return Tilemint::ImageLoader::Load(FixUrlImageIfNecessary(url));
}

ImageLoadingIntent ImageFlow(ImageLoadingIntent intent, const ImagesFlow& flow) {
  if (!flow) return intent;
  intent.PlaceHolder = {.sprite = flow->Placeholder(), .shimmers = flow->PlaceholderShimmers()};
  intent.Error = {flow->Error()};
  return intent;
}

Observable<bool> DownloadImageObservable(const Engine::Image& image, const ImagesFlow& flow, const std::string& path,
                                         bool skipResetToInitPhase) {
  return Download(*image.Object()->GetOrAdd<Tilemint::ImageTextureContainer>(), flow, path, skipResetToInitPhase);
}

Observable<bool> DownloadTextureObservable(const Engine::RawImage& texture, const ImagesFlow& flow,
                                           const std::string& path, bool skipResetToInitPhase) {
  return Download(*texture.Object()->GetOrAdd<Tilemint::RawImageTextureContainer>(), flow, path, skipResetToInitPhase);
}

Subscription DisplayImageFromUrlDisposable(const std::string& url, TextureContainer& container,
                                           const ImageLoaded& onImageLoaded) {
  const auto intent = Tilemint::ImageLoader::NoRestoringToInitialState(DownloadImageFromUrl(url));
  // The callback is optional, and calling an empty std::function would throw.
  const auto onLoaded = [onImageLoaded] {
    if (onImageLoaded) onImageLoaded();
  };
  return Tilemint::ImageLoader::Into(intent, container) | Engine::Retry(2) |
         Subscribe(onLoaded,
                   [](const std::exception_ptr& error) { Logs::Error.Error().Write(Engine::Describe(error)); });
}

void DisplayImageFromUrl(const std::string& url, TextureContainer& container, LifecycleEvent event,
                         const ImageLoaded& onImageLoaded) {
  // The event only chooses how long the loading may run; the container's own dispose event is set
  // in ToTextureContainer.
  const Subscription loading = DisplayImageFromUrlDisposable(url, container, onImageLoaded);
  Object& object = *container.Object();
  (event == LifecycleEvent::Disabled ? object.ActiveLifetime() : object.Lifetime()).Add(loading);
}

void DisplayImageFromUrlWithFlow(const std::string& url, const Engine::RawImage& texture, const ImagesFlow& flow,
                                 LifecycleEvent event, const ImageLoaded& onImageLoaded) {
  TextureContainer& container = Tilemint::ToTextureContainer(texture, event);
  // Shown by hand, because DisplayImageFromUrl builds its intent without the flow: there is no
  // shimmer and no error sprite here. A flow without a placeholder switches the widget off for
  // now.
  if (flow) container.Show({flow->Placeholder()});
  DisplayImageFromUrl(url, container, event, onImageLoaded);
}

}  // namespace ImageStorageExtensions
