/*
 * Prepares the device for the game: screen resolution, database, theme music, atlases, stored
 * pictures and spare memory. The steps don't call one another, so nothing here fixes their order.
 * The quick ones do their work within a single Run(), while the atlases and the picture store take
 * longer and hand back an observable from StartObservable(). What must be remembered between runs
 * lies in stored preferences: the versions last prepared for, and whether the old pictures are
 * gone.
 */
#include <malloc.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/scene/Waiting.h"
#include "game/foundation/Doors.h"
#include "game/foundation/assets/AssetBundleManager.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/services/AudioManager.h"
#include "game/startup/PerformanceManager.h"
#include "game/ui/loading/LoadingPipeline.h"

// The steps that prepare the device, before anything talks to a server.

namespace {

class DeviceInTabletsResolutionLoadingStep : public QuickLoadingStep {
 public:
  DeviceInTabletsResolutionLoadingStep() : QuickLoadingStep("Launch/Loading/DevicesIntoTabletMode") {}

 protected:
  void Run() override { TabletResolutionHelper::ForceDeviceInTabletsResolutionModeIfNeeded(); }
};
ASSET(DeviceInTabletsResolutionLoadingStep)

class InitDatabaseLoadingStep : public QuickLoadingStep {
 public:
  InitDatabaseLoadingStep() : QuickLoadingStep("Launch/Loading/MainDatabaseInitialization") {}

 protected:
  void Run() override { DatabaseHandler::InitDatabaseIfNeeded(); }
};
ASSET(InitDatabaseLoadingStep)

class AudioLoadingStep : public QuickLoadingStep {
 public:
  AudioLoadingStep() : QuickLoadingStep("Launch/Loading/AudioLoading") {}

 protected:
  void Run() override { AudioManager::Instance().StartMainTheme(); }
};
ASSET(AudioLoadingStep)

// ---------------------------------------------------------------- Bundles and what they hold

// They come with the game. The device remembers for which of them it was last prepared.
class AssetBundleLoadingStep : public QuickLoadingStep {
 public:
  AssetBundleLoadingStep() : QuickLoadingStep("Launch/Loading/AssetBundlesLoading") {}

 protected:
  void Run() override {
    // The bundles' version goes first. A run that stores a new one doesn't look at the game's
    // version at all, so when both have changed, the second is left for a later run.
    if (SettingsPlayerPrefs::AssetBundleVersion.Value() != AssetBundleManager::BUNDLE_VERSION) {
      SettingsPlayerPrefs::AssetBundleVersion.SetValue(AssetBundleManager::BUNDLE_VERSION);
    } else if (VersionChecker::HasVersionChanged()) {
      VersionChecker::SaveCurrentVersion();
    }
  }
};
ASSET(AssetBundleLoadingStep)

// The screens that every player sees first: read now, they open without a pause.
class AtlasLoadingStep : public LoadingStep {
 public:
  AtlasLoadingStep() : LoadingStep("Launch/Loading/AtlasesLoading") {}
  FIELDS(AtlasLoadingStep, LoadingStep, _atlases)

 protected:
  Observable<Unit> StartObservable() override {
    // The routine works on this step's own fields, so the step has to outlive it.
    return Engine::FromRoutine([this] { return LoadAtlases(); });
  }

 private:
  // One that can't be loaded is logged, and done as well.
  Routine LoadAtlases() {
    // Stays empty on a repeated run. The loop below then ends before its first round, and its
    // division by the number of loads is never reached.
    std::vector<AssetBundleOperationsLoaded> loads;
    if (!_areLoaded) {
      for (const std::string& atlas : _atlases) {
        // Starts each load without waiting for the one before, so they can overlap. The waiting
        // comes afterwards.
        loads.push_back(Single<AssetBundleManager>().LoadAssetBundleAsync(atlas));
      }
    }
    // Waits in the order of the list, whichever load ends first. The report comes after the body
    // has raised the count: with four atlases it gives 0.25, 0.5, 0.75 and 1.
    for (std::size_t done = 0; done < loads.size();
         Report(static_cast<float>(done) / static_cast<float>(loads.size()))) {
      // The lambda refers to locals of the routine, which live on in its frame while it is
      // suspended.
      co_await Until([&] { return loads[done].IsDone(); });
      ++done;
    }
    // Set after the last wait, so a run that is broken off earlier starts its loads again next
    // time.
    _areLoaded = true;
  }

  std::vector<std::string> _atlases;  // names of bundles
  bool _areLoaded = false;
};
ASSET(AtlasLoadingStep)

// ---------------------------------------------------------------- Pictures

struct ImageStorageClearException : FeatureException {
  using FeatureException::FeatureException;
};

// Clears away pictures of the old kind, then opens the store with a number of downloads that suits
// the memory: five at once, or one on a device with too little.
class ImageStorageInitializationLoadingStep : public LoadingStep {
 public:
  ImageStorageInitializationLoadingStep() : LoadingStep("Launch/Loading/ImageStorageInitialization") {}

 protected:
  Observable<Unit> StartObservable() override {
    // Deferred, so that the files are touched and the memory is asked about when the step is
    // subscribed to, not when the observable is made.
    return Defer([] {
      RemoveOldImages();
      const int downloads = PerformanceManager::HasEnoughMemoryForConcurrentTextureDownload()
                                ? PerformanceManager::MaxConcurrentDownload
                                : 1;
      return Single<Tilemint::ImageStorage>().Init(Single<PathHolder>().LocalDir() / "ImageStorage.db", downloads, 1);
    });
  }

 private:
  // Once an installation: former versions left their pictures beside everything else.
  static void RemoveOldImages() {
    // Read and written under this key on each device. Renaming it would make the search run once
    // more.
    static const PlayerPrefBool hasRemovedOldImages("ImageStorage/RemovedOldImages", false);
    if (hasRemovedOldImages.Value()) return;
    int count = 0;
    try {
      // Collected first and removed afterwards, because the standard leaves open what a directory
      // iterator shows of files that go while it is running.
      std::vector<Engine::Path> old;
      for (const auto& entry : std::filesystem::directory_iterator(Single<PathHolder>().LocalDir())) {
        const Engine::Path extension = entry.path().extension();
        // Looks at the top folder alone, not at those below it. The comparison heeds case, so
        // "a.png" goes and "a.PNG" stays, as does "ImageStorage.db".
        if (entry.is_regular_file() && (extension == ".png" || extension == ".jpg")) old.push_back(entry.path());
      }
      // remove() returns true for a file it has deleted and false for one that was already gone,
      // so the sum counts real deletions.
      for (const Engine::Path& image : old) count += std::filesystem::remove(image);
    } catch (const std::filesystem::filesystem_error&) {
      Doors::ReportException(ImageStorageClearException("Error while clearing old images.", std::current_exception()));
      // Thrown on after the report, so the mark below stays unset, the store isn't opened in this
      // attempt, and the next one searches again.
      throw;
    }
    Logs::LoadingStep.Write(Format("Deleted {0} files.", count));
    hasRemovedOldImages.SetValue(true);
  }
};
ASSET(ImageStorageInitializationLoadingStep)

// This platform keeps no login in a cloud.
class ICloudLoadingStep : public QuickLoadingStep {
 public:
  ICloudLoadingStep() : QuickLoadingStep("Launch/Loading/ICloudAuthentication") {}
  FIELDS(ICloudLoadingStep, LoadingStep, _email, _password)

 protected:
  void Run() override {}

 private:
  Ref<StringReactiveVariable> _email;
  Ref<StringReactiveVariable> _password;
};
ASSET(ICloudLoadingStep)

// ---------------------------------------------------------------- Memory

// Reading the world's data leaves large holes in the memory: they go back to the device.
class MemoryReleaseLoadingStep : public QuickLoadingStep {
 public:
  // The same key as AssetBundleLoadingStep has, so the key alone doesn't tell the two apart.
  MemoryReleaseLoadingStep() : QuickLoadingStep("Launch/Loading/AssetBundlesLoading") {}

 protected:
  // Zero asks the allocator to keep no spare room at the top of the heap. Memory still in use
  // isn't touched.
  void Run() override { ::malloc_trim(0); }
};
ASSET(MemoryReleaseLoadingStep)

}  // namespace
