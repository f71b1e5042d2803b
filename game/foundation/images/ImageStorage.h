#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Files.h"
#include "game/foundation/Engine.h"
#include "game/foundation/reactive/ReactiveObservableQueue.h"
#include "game/foundation/reactive/SharedLoads.h"
#include "game/foundation/storage/SQLHerald.h"

namespace Tilemint {

// A picture that was downloaded, and where it is kept.
struct SavedImageInfo {
  std::string Key;
  std::string Url;
  std::string LocalPath;

  std::string Name() const;  // "12.png" for http://.../hubs/12.png?size=2
  FIELDS(SavedImageInfo, void, Key, Url, LocalPath)
};

// The same in every run.
std::string ToStorageKey(std::string_view url);

// Downloads each remote picture once and keeps it on the device: Single<ImageStorage>(). ImageLoader shows them.
class ImageStorage {
 public:
  // The folder of the pictures is beside the database at `path`. One of another version, or one that can't be read, is
  // thrown away with its pictures.
  Observable<Unit> Init(const Engine::Path& path, int maxConcurrentDownload,
                        int defaultFrameCountBeforeReleasingTexture);

  // Null for an empty address. Whoever asks for a picture that is on its way shares that download.
  Observable<Ptr<SavedImageInfo>> LoadImageInfo(const std::string& address);

  // Both tell the names of what is gone.
  Observable<std::string> RemoveImage(const SavedImageInfo& info);
  Observable<std::string> ClearUnusedImages(TimeSpan threshold);  // not loaded for so long

  // How long a picture that nobody shows any more stays in memory.
  int DefaultFrameCountBeforeReleasingTexture() const { return _framesBeforeRelease; }

 private:
  using Downloads = ReactiveObservableQueue<Ptr<SavedImageInfo>>;

  void Open(const Engine::Path& path);
  void WriteLastLoadings();

  Observable<Ptr<SavedImageInfo>> Download(const std::string& key, const std::string& url);

  Ptr<SQLHerald::Database> _database;  // none until it is ready
  Engine::Path _imageFolder;
  int _framesBeforeRelease = 1;
  std::unique_ptr<Downloads> _downloads;
  // The rows, by key: asking the database would wait for the worker that is writing to it.
  std::unordered_map<std::string, Ptr<SavedImageInfo>> _stored;
  SharedLoads<Ptr<SavedImageInfo>> _loadingInProgress;
  Subject<std::string> _loaded;  // the keys of what was found
  LifetimeSlot _lastLoadingUpdates;
  std::vector<std::string> _unwrittenKeys;
  bool _isWritingLastLoadings = false;
};

}  // namespace Tilemint
