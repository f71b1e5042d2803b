/*
 * Reads whole files, replaces their content in one step, and makes folders for this user alone. A
 * write goes into a draft beside the target, is flushed to disk, is renamed over the target, and
 * then the folder itself is flushed. Reading answers trouble with an empty optional, while writing
 * and folder making throw.
 */
#include "engine/base/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <system_error>

namespace Engine {
namespace {

[[noreturn]] void ThrowLastError(const Path& path) {
  throw std::system_error(errno, std::generic_category(), path.string());
}

// A file being written beside the one that it will replace. Gone again unless it did.
class Draft {
 public:
  // The draft shares the target's folder because rename can't cross file systems. mkstemp replaces
  // the six X with a unique ending.
  explicit Draft(const Path& target) : _target(target), _name(target.string() + ".XXXXXX") {
    _file = ::mkstemp(_name.data());
    if (_file < 0) ThrowLastError(_target);
  }
  ~Draft() {
    if (_file < 0) return;
    ::close(_file);
    ::unlink(_name.c_str());
  }
  Draft(const Draft&) = delete;
  Draft& operator=(const Draft&) = delete;

  // One call may take only part of the content, so the loop goes on with the rest. A call that a
  // signal interrupted is repeated.
  void Write(std::string_view content) {
    while (!content.empty()) {
      const ssize_t written = ::write(_file, content.data(), content.size());
      if (written < 0 && errno != EINTR) ThrowLastError(_target);
      if (written > 0) content.remove_prefix(static_cast<std::size_t>(written));
    }
  }

  void Replace() {
    // Flushed before the rename, or a cut of power could leave the new name on missing content.
    // When either call fails, _file is still set and the destructor removes the draft.
    if (::fsync(_file) != 0 || ::rename(_name.c_str(), _target.c_str()) != 0) ThrowLastError(_target);
    ::close(_file);
    // Tells the destructor that nothing is left to close or unlink.
    _file = -1;
  }

 private:
  // Only a reference, so the path must outlive the draft.
  const Path& _target;
  std::string _name;
  int _file = -1;
};

// Without it a cut of power may bring back the old name.
void SyncFolder(const Path& folder) {
  const int file = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY);
  if (file < 0) return;
  ::fsync(file);
  ::close(file);
}

}  // namespace

std::optional<std::string> ReadFile(const Path& path) {
  std::error_code error;
  if (std::filesystem::is_directory(path, error)) return std::nullopt;
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  std::string content;
  const std::uintmax_t size = std::filesystem::file_size(path, error);
  if (!error) content.resize(size);
  file.read(content.data(), static_cast<std::streamsize>(content.size()));
  // A file that shrank after file_size gives fewer bytes than asked for; the surplus is cut off.
  content.resize(static_cast<std::size_t>(file.gcount()));
  // It may have grown meanwhile, or have no size of its own.
  if (file) content.append(std::istreambuf_iterator<char>(file), {});
  if (file.bad()) return std::nullopt;
  return content;
}

void WriteFile(const Path& path, std::string_view content) {
  Draft draft(path);
  draft.Write(content);
  draft.Replace();
  SyncFolder(path.parent_path());
}

void MakePrivateFolder(const Path& path) {
  if (std::filesystem::is_directory(path)) return;
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  // Only the last folder gets 0700; its parents get the usual rights. EEXIST passes because
  // another process may have made the folder since the check.
  if (::mkdir(path.c_str(), 0700) != 0 && errno != EEXIST) ThrowLastError(path);
}

std::optional<Path> PathInside(const Path& folder, std::string_view name) {
  const Path relative(name);
  if (relative.is_absolute() || name.find('\0') != std::string_view::npos) return std::nullopt;
  bool named = false;
  // Checked part by part: "a/../b" is refused although it would stay inside, while "a..b" is an
  // ordinary name.
  for (const Path& step : relative) {
    if (step == "..") return std::nullopt;
    named = named || (!step.empty() && step != ".");
  }
  if (!named) return std::nullopt;
  return folder / relative;
}

TemporaryFolder::TemporaryFolder() {
  std::string name = (std::filesystem::temp_directory_path() / "engine.XXXXXX").string();
  if (!::mkdtemp(name.data())) ThrowLastError(name);
  _path = name;
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code error;
  std::filesystem::remove_all(_path, error);
}

}  // namespace Engine
