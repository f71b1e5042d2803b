#pragma once

#include <stdexcept>
#include <string>

#include "game/foundation/images/TextureContainer.h"

namespace Tilemint {

// How a remote picture comes into a widget.
struct ImageLoadingIntent {
  std::string Url;
  TextureContainer::Look PlaceHolder = {};  // while it loads
  TextureContainer::Look Error = {};        // when it can't be had
  bool RetryOnError = true;
  bool RestoreInitialSetup = true;  // else the widget keeps what it shows until the picture is there

  bool operator==(const ImageLoadingIntent&) const = default;
};

class SavedImageInfoNullException : public std::invalid_argument {
 public:
  SavedImageInfoNullException() : std::invalid_argument("There is no picture at an empty address") {}
};

namespace ImageLoader {

inline ImageLoadingIntent Load(std::string url) { return {std::move(url)}; }
inline ImageLoadingIntent NoRestoringToInitialState(ImageLoadingIntent intent) {
  intent.RestoreInitialSetup = false;
  return intent;
}

// True when the picture is in the widget, false when the widget shows something else by now.
Observable<bool> Into(const ImageLoadingIntent& intent, TextureContainer& container);
// For those who show by themselves that it loads or can't be had.
Observable<bool> LoadAndApplyTextureWithRetry(const std::string& url, TextureContainer& container);

}  // namespace ImageLoader

}  // namespace Tilemint
