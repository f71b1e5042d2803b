/*
 * Keeps downloaded pictures as files, with a database of their keys, addresses and times and a map
 * of the same records in memory. Init has to run first: it opens the database, fills the map from
 * it and starts the batched writing of loading times. LoadImageInfo then answers from the map or
 * queues a download, which writes the file, then the rows, and after that enters the record into
 * the map. ClearUnusedImages picks by loading time what RemoveImage takes out of all three places.
 */
#include "game/foundation/images/ImageStorage.h"

#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/Url.h"
#include "engine/device/WebRequest.h"
#include "engine/scene/Waiting.h"
#include "game/foundation/images/ImageLogs.h"
#include "game/foundation/storage/PathHolder.h"

using SQLHerald::Column;
using SQLHerald::Database;
using SQLHerald::Expression;
using SQLHerald::ForeignKey;
using SQLHerald::Query;
using SQLHerald::RunOn;
using SQLHerald::TypeAffinity;

namespace Tilemint {
namespace {

// Raising this makes Open throw away the kept pictures and start with an empty database.
constexpr int Version = 1;
constexpr const char* ImageTable = "saved_image_data";
constexpr const char* LastLoadingTable = "saved_image_last_loading";
constexpr const char* LastUpdateTable = "saved_image_last_update";

using Info = Ptr<SavedImageInfo>;

std::string Now() { return SQLHerald::ToSqlString(Game::Current().Clock().UtcNow()); }

// Decoded, without query: "/hubs/12.png".
std::string LocalPathOf(std::string_view url) {
  const std::size_t host = url.find("://") + 3;
  const std::size_t path = url.find('/', host);
  const std::size_t end = url.find_first_of("?#", host);
  // npos is the largest value, so a missing path fails this test even without a query, and a slash
  // that stands inside the query fails it too. When there is no end mark, substr cuts the
  // excessive length at the end of the address.
  return path < end ? Engine::UnescapeUrlPart(url.substr(path, end - path)) : "/";
}

// FNV-1a
std::int32_t StableHash(std::string_view text) {
  // Unsigned, so that the multiplication wraps around. The result is part of keys kept on disk and
  // must be the same in every run, which std::hash doesn't promise; another formula would no
  // longer find the stored pictures.
  std::uint32_t hash = 2166136261;
  // Without the cast, a byte from 0x80 up would be sign-extended where char is signed and would
  // change the upper bits of the hash.
  for (const char byte : text) hash = (hash ^ static_cast<unsigned char>(byte)) * 16777619;
  return static_cast<std::int32_t>(hash);
}

void CreateTables(Database& database) {
  // In both time tables the picture's key is primary and foreign key at once. Deleting a picture's
  // row takes its times along, and RemoveImage relies on that by deleting from the image table
  // alone.
  const auto writeTimes = [&database](const char* table, const char* column) {
    database.Write(
        Database::CreateTable(table)
            .IfNotExists()
            .AddColumn(Column("Key", TypeAffinity::Text).PrimaryKey().NotNull())
            .AddColumn(Column(column, TypeAffinity::Text).NotNull())
            .AddForeignKey(ForeignKey({"Key"}, ImageTable, {"Key"}).OnDelete(ForeignKey::OnDeleteUpdateAction::Cascade))
            .ToQuery());
  };
  database.Write(Database::CreateTable(ImageTable)
                     .IfNotExists()
                     .AddColumn(Column("Key", TypeAffinity::Text).PrimaryKey().NotNull())
                     .AddColumn(Column("Url", TypeAffinity::Text).Unique().NotNull())
                     .AddColumn(Column("LocalPath", TypeAffinity::Text).Unique().NotNull())
                     .ToQuery());
  writeTimes(LastLoadingTable, "LastLoading");
  writeTimes(LastUpdateTable, "LastUpdate");
}

// A picture that was removed meanwhile stays so.
Query LastLoadingIsNow(const std::string& key) {
  // For a key that is gone the SELECT yields no row, so nothing is inserted and the foreign key
  // isn't violated.
  return Expression(
      "INSERT OR REPLACE INTO saved_image_last_loading (\"Key\", \"LastLoading\") "
      "SELECT \"Key\", ? FROM saved_image_data WHERE \"Key\" = ?",
      Now(), key);
}

std::vector<Query> Remember(const SavedImageInfo& info) {
  // The picture's row comes first because the other two depend on it: one through its foreign key,
  // the other by selecting from that table.
  return {Database::Replace(ImageTable).Entities(std::vector{info}).ToQuery(),
          Database::Replace(LastUpdateTable).Columns({"Key", "LastUpdate"}).AddValues(info.Key, Now()).ToQuery(),
          LastLoadingIsNow(info.Key)};
}

// Gives the record once, after file and rows are written, or throws. `isWanted` is shared with
// Download, which clears it when the wait is over; a turn in the queue that comes later than that
// sends no request.
Routine DownloadAndSaveImage(Observer<Info> observer, Info info, Ptr<Database> database, Ptr<bool> isWanted) {
  if (!*isWanted) co_return;
  const auto request = Game::Current().Platform().web.Send(Engine::WebCall::Get(info->Url));
  // One that hangs would hold its place among the few downloads for good.
  constexpr double LongestDownload = 30;
  const Engine::Clock& clock = Game::Current().Clock();
  // Unscaled time, so that the speed of the game doesn't stretch or shorten the 30 seconds.
  const double end = clock.UnscaledTime() + LongestDownload;
  co_await Until([&] { return request->IsDone() || !*isWanted || clock.UnscaledTime() > end; });
  // The wait ended without an answer, either because nobody wants the picture any more or because
  // time ran out. Both cancel the request, but only the second is an error.
  if (!request->IsDone()) {
    request->Cancel();
    if (*isWanted) throw Engine::TimeoutException();
    co_return;
  }
  // A lost connection looks like a timeout to the listeners; other failures carry the status and
  // the address.
  if (request->Result() == Engine::WebResult::ConnectionFailure) throw Engine::TimeoutException();
  if (!request->Succeeded()) throw std::runtime_error(Format("{0} for {1}", request->Status(), info->Url));

  co_await Engine::Finished(Engine::OnWorker([file = Engine::Path(info->LocalPath), content = request->Body()] {
    Engine::MakePrivateFolder(file.parent_path());
    Engine::WriteFile(file, content);
    return Unit();
  }));
  // The rows follow the file, so a stop in between leaves a file that no row mentions, and not a
  // row that points to a missing file.
  co_await Engine::Finished(ToWriteObservable(Remember(*info), database, RunOn::Worker));
  observer.Next(info);
}

}  // namespace

std::string SavedImageInfo::Name() const {
  const std::string path = LocalPathOf(Url);
  // LocalPathOf gives at least "/", so a slash is found; for "/" alone the name is empty.
  return path.substr(path.rfind('/') + 1);
}

// The hash covers the whole address with its query, so two addresses that differ only there get
// different keys. The readable part comes from the path: "/hubs/12.png" turns into "_hubs_12.png"
// and then "hubs_12.png", behind the hash and an underscore.
std::string ToStorageKey(std::string_view url) {
  constexpr std::size_t KeptLength = 16;
  std::string name = ReplaceAll(LocalPathOf(url), "/", "_");
  // For the path "/" nothing but "_" is left, the search gives npos, and the whole name is erased.
  name.erase(0, name.find_first_not_of('_'));
  const std::size_t length = Engine::Utf16Length(name);
  // Keeps the end, where the file's kind stands: of 20 units the first 4 go and the last 16 stay.
  if (length > KeptLength) name = Engine::Utf16Substring(name, length - KeptLength);
  return Format("{0}_{1}", StableHash(url), name);
}

void ImageStorage::Open(const Engine::Path& path) {
  struct OtherVersion : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  // Runs a second time if the first fails, and so clears the map before reading: the first run may
  // have filled it in part.
  const auto open = [this, &path] {
    const Ptr<Database> opened = Database::Open(path, Version, [](Database& database) {
      // An existing file that gets here has another version; throwing leads to the catch below,
      // which starts over with a new one.
      if (!database.CreatedWhenOpened()) throw OtherVersion("The pictures are of another version");
      CreateTables(database);
    });
    _stored.clear();
    opened->Read(Database::SelectEntity<SavedImageInfo>().From(ImageTable).ToQuery(),
                 [this](const SqliteStatement& row) {
                   const auto info = Make<SavedImageInfo>(SQLHerald::RowReader<SavedImageInfo>::Read(row));
                   _stored[info->Key] = info;
                 });
    return opened;
  };
  try {
    _database = open();
  } catch (const std::runtime_error& error) {
    LogWarning(Format("The kept pictures are thrown away: {0}", error.what()));
    Database::Drop(path);
    // Rows and files go together, as neither is of use without the other. Init has to set
    // _imageFolder before it calls Open, since this deletes that folder. If the second open fails
    // too, the exception reaches the caller.
    std::filesystem::remove_all(_imageFolder);
    _database = open();
  }
}

Observable<Unit> ImageStorage::Init(const Engine::Path& path, int maxConcurrentDownload,
                                    int defaultFrameCountBeforeReleasingTexture) {
  // Nothing is set up until someone subscribes, and a further subscription does it all anew.
  return Defer([=, this] {
    // The old database is let go before Open works on the path; while this is null, LoadImageInfo
    // fails.
    _database = nullptr;
    _framesBeforeRelease = defaultFrameCountBeforeReleasingTexture;
    _imageFolder = path.parent_path() / "ILImages";
    _loadingInProgress = {};
    _downloads = std::make_unique<Downloads>(maxConcurrentDownload);
    Open(path);

    _unwrittenKeys.clear();
    // Gathers the keys of a frame into one list and adds them to those that still wait for a
    // running write.
    _lastLoadingUpdates.Set(_loaded | Engine::Batch(Frames(1)) |
                            Subscribe([this](const std::vector<std::string>& keys) {
                              _unwrittenKeys.insert(_unwrittenKeys.end(), keys.begin(), keys.end());
                              WriteLastLoadings();
                            }));
    return Just(Unit());
  });
}

// Together, beside the frames and one write at a time: each waits for the disk, and one a frame of a scrolling list
// would leave no worker to read its pictures.
void ImageStorage::WriteLastLoadings() {
  // The exchange stands last, so the flag goes up only when there are keys and a database. If it
  // was up already, the new keys stay in the list, and the running write takes them on when it
  // ends.
  if (_unwrittenKeys.empty() || !_database || std::exchange(_isWritingLastLoadings, true)) return;
  std::vector<Query> updates;
  for (const std::string& key : std::exchange(_unwrittenKeys, {})) updates.push_back(LastLoadingIsNow(key));
  // Called after success and failure alike: if an error left the flag up, no loading time would be
  // written from then on.
  const auto goOn = [this] {
    _isWritingLastLoadings = false;
    WriteLastLoadings();
  };
  ToWriteObservable(std::move(updates), _database, RunOn::Worker) | Engine::DoOnError(goOn) |
      Engine::DoOnCompleted(goOn) | Subscribe();
}

Observable<Info> ImageStorage::LoadImageInfo(const std::string& address) {
  if (!_database) {
    return Fail<Info>(
        std::logic_error("Attempt to load an image before ImageStorage initialization.\nEither use "
                         "ImageStorageInitializer component or initialize it yourself with "
                         "ImageStorage.Instance.Init(...)."));
  }
  // An empty address gives a null record and no error here; ImageLoader turns it into
  // SavedImageInfoNullException.
  if (address.empty()) return Just(Info());
  // Replaced before the key is made, so an address with a space and one with %20 lead to the same
  // record.
  const std::string url = ReplaceAll(address, " ", "%20");
  if (!Engine::IsWebAddress(url)) return Fail<Info>(std::invalid_argument("No address of a picture: " + url));

  const std::string key = ToStorageKey(url);
  return _loadingInProgress.Get(key, [=, this] {
    const auto stored = _stored.find(key);
    if (stored == _stored.end()) return Download(key, url);
    // Only stored pictures report their use here; a downloaded one gets its loading time from
    // Remember.
    _loaded.Next(key);
    return Observable<Info>(Just(stored->second));
  });
}

Observable<Info> ImageStorage::Download(const std::string& key, const std::string& url) {
  // The key is also the file's name in the image folder.
  const auto info = Make<SavedImageInfo>(SavedImageInfo{key, url, (_imageFolder / key).string()});
  const auto isWanted = Make<bool>(true);  // the queue runs what nobody waits for any more, too
  // The routine holds its own pointer to the database, so an Init in the meantime doesn't take it
  // away.
  const auto download = Engine::FromRoutine<Info>([info, isWanted, database = _database](Observer<Info> observer) {
                          return DownloadAndSaveImage(std::move(observer), info, database, isWanted);
                        }) |
                        Do([this, info] { _stored[info->Key] = info; });
  // Finally also runs when the listener leaves early, which ends the wait in DownloadAndSaveImage
  // and cancels its request.
  return _downloads->Enqueue(download) | Finally([isWanted] { *isWanted = false; });
}

Observable<std::string> ImageStorage::RemoveImage(const SavedImageInfo& info) {
  const auto deleteFile =
      Engine::OnWorker([file = Engine::Path(info.LocalPath)] { return std::filesystem::remove(file); });
  const auto deleteRows = ToWriteObservable(Database::Delete(ImageTable).Where("\"Key\" = ?", info.Key).ToQuery(),
                                            _database, RunOn::Worker);
  // The map forgets the picture first, so that no later load is answered with a file that is about
  // to go; the file follows, and then the rows.
  return deleteFile | Engine::DoOnSubscribe([this, key = info.Key] { _stored.erase(key); }) |
         FlatMap([deleteRows](bool) { return deleteRows; }) | Map([name = info.Name()](int) { return name; });
}

Observable<std::string> ImageStorage::ClearUnusedImages(TimeSpan threshold) {
  // Taken when this is called: with a threshold of 15 days, a picture last loaded 16 days ago is
  // removed and one from 14 days ago stays.
  const DateTime oldest = Game::Current().Clock().UtcNow() - threshold;
  // The inner join passes over pictures that have no loading time.
  const Query unused = Database::SelectEntity<SavedImageInfo>()
                           .From(ImageTable)
                           .InnerJoin(LastLoadingTable, "Key")
                           .Where("LastLoading < ?", SQLHerald::ToSqlString(oldest))
                           .ToQuery();
  return SQLHerald::ToReadObservable<SavedImageInfo>(unused, _database, RunOn::Worker) |
         FlatMap([this](const SavedImageInfo& info) { return RemoveImage(info); }, 1);
}

namespace {

// For scenes that show pictures without the game's own start.
class ImageStorageInitializer : public Component {
 public:
  FIELDS(ImageStorageInitializer, Component, _maxConcurrentDownload, _defaultFrameCountBeforeReleasingTexture,
         _daysUnusedUntilCleanUp)

 protected:
  void OnCreated() override {
    ImageStorage& storage = Single<ImageStorage>();
    // The clean-up hangs behind Init in the chain because it needs the open database.
    storage.Init(Single<PathHolder>().LocalDir() / "Images.db", _maxConcurrentDownload,
                 _defaultFrameCountBeforeReleasingTexture) |
        Do([] { Logs::ImageStorage.Write("Initialization successful!"); }) |
        FlatMap([&storage, days = _daysUnusedUntilCleanUp] {
          return storage.ClearUnusedImages(TimeSpan::FromDays(days));
        }) |
        Subscribe(Lifetime(),
                  [](const std::string& name) { Logs::ImageStorage.Write("Cleared image: " + name + "."); });
  }

 private:
  int _maxConcurrentDownload = 5;
  int _defaultFrameCountBeforeReleasingTexture = 1;
  int _daysUnusedUntilCleanUp = 15;
};
COMPONENT(ImageStorageInitializer)

}  // namespace

}  // namespace Tilemint
