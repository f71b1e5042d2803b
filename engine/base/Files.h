#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

using Path = std::filesystem::path;

// Nothing when the file is missing or can't be read.
std::optional<std::string> ReadFile(const Path& path);

// The old content or the new, whatever happens in between: a crash, a full disk, a cut of power. Only this user may
// read the file. Throws std::system_error when the new content couldn't be written.
void WriteFile(const Path& path, std::string_view content);

// Made with its parents when missing; only this user may enter it.
void MakePrivateFolder(const Path& path);

// `name`, which came from outside, below `folder`. Nothing when it would lead out of it or names the folder itself.
std::optional<Path> PathInside(const Path& folder, std::string_view name);

// A new empty folder that goes away with this.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  const Engine::Path& Path() const { return _path; }
  Engine::Path operator/(std::string_view name) const { return _path / name; }

 private:
  Engine::Path _path;
};

}  // namespace Engine
