/*
 * Chooses the folder for the databases by counting files: the external one if it has any, else the
 * local one.
 */
#include "game/foundation/storage/PathHolder.h"

#include <iterator>

#include "game/foundation/Engine.h"

namespace {

std::ptrdiff_t FilesIn(const Engine::Path& folder) {
  // With an error code, a missing folder or an empty path gives the end iterator instead of
  // throwing, so it counts as 0 files.
  std::error_code missing;
  return std::distance(std::filesystem::directory_iterator(folder, missing), std::filesystem::directory_iterator());
}

void LogFolder(const Engine::Path& folder) {
  const std::string exists = folder.empty() ? "Null" : std::filesystem::exists(folder) ? "True" : "False";
  LogInformation(Format("Directory {0} exists: {1} ; files count: {2}", folder.string(), exists, FilesIn(folder)));
}

}  // namespace

Engine::Path PathHolder::SavePath() const {
  LogFolder(_externalDir);
  LogFolder(_localDir);
  const Engine::Path& folder = FilesIn(_externalDir) > 0 ? _externalDir : _localDir;
  Engine::MakePrivateFolder(folder);
  return folder;
}
