#pragma once

#include <functional>
#include <string>

#include "engine/assets/Asset.h"
#include "game/foundation/images/ImageLoader.h"

namespace Doors {

// -1: none, or not known yet.
inline Engine::Door<int()> CurrentServerId{-1};

}  // namespace Doors

namespace Views::Bases {

// What widgets show in place of a picture that isn't there.
class ImagesViewFlowScriptable : public Engine::Asset {
 public:
  const Ref<Engine::Sprite>& Placeholder() const { return _placeholderSprite; }  // while it loads
  bool PlaceholderShimmers() const { return _placeholderShimmers; }
  const Ref<Engine::Sprite>& Error() const { return _errorSprite; }

  FIELDS(ImagesViewFlowScriptable, Engine::Asset, _placeholderSprite, _placeholderShimmers, _errorSprite)

 private:
  Ref<Engine::Sprite> _placeholderSprite;
  bool _placeholderShimmers = true;
  Ref<Engine::Sprite> _errorSprite;
};
using TextureViewFlowScriptable = ImagesViewFlowScriptable;

}  // namespace Views::Bases

// Pictures of the game's servers in widgets. Addresses may be relative: "common/images/hubs/12.png".
namespace ImageStorageExtensions {

using Tilemint::ImageLoadingIntent;
using Tilemint::TextureContainer;
using LifecycleEvent = TextureContainer::AutoDisposeLifecycleEvent;
using ImagesFlow = Ref<Views::Bases::ImagesViewFlowScriptable>;  // may be none

std::string FixUrlImageIfNecessary(std::string url);
ImageLoadingIntent DownloadImageFromUrl(const std::string& url);
ImageLoadingIntent ImageFlow(ImageLoadingIntent intent, const ImagesFlow& flow);

// An empty path switches the widget off and gives false.
Observable<bool> DownloadImageObservable(const Engine::Image& image, const ImagesFlow& flow, const std::string& path,
                                         bool skipResetToInitPhase = false);
Observable<bool> DownloadTextureObservable(const Engine::RawImage& texture, const ImagesFlow& flow,
                                           const std::string& path, bool skipResetToInitPhase = false);

// The widget keeps what it shows until the picture is there. An error is logged.
using ImageLoaded = std::function<void()>;
Subscription DisplayImageFromUrlDisposable(const std::string& url, TextureContainer& container,
                                           const ImageLoaded& onImageLoaded = {});
// Until the object is destroyed or disabled.
void DisplayImageFromUrl(const std::string& url, TextureContainer& container,
                         LifecycleEvent event = LifecycleEvent::Destroyed, const ImageLoaded& onImageLoaded = {});
template <class Widget>  // an Image or a RawImage
void DisplayImageFromUrl(const std::string& url, const Widget& widget, LifecycleEvent event = LifecycleEvent::Destroyed,
                         const ImageLoaded& onImageLoaded = {}) {
  DisplayImageFromUrl(url, Tilemint::ToTextureContainer(widget, event), event, onImageLoaded);
}
void DisplayImageFromUrlWithFlow(const std::string& url, const Engine::RawImage& texture, const ImagesFlow& flow,
                                 LifecycleEvent event = LifecycleEvent::Destroyed,
                                 const ImageLoaded& onImageLoaded = {});

}  // namespace ImageStorageExtensions
