#pragma once

#include "engine/base/Files.h"

namespace Engine {

// Only one at a time holds a folder, whatever process it is in. It ends with this, or with its process.
class FolderLock {
 public:
  explicit FolderLock(const Path& folder);  // throws std::system_error when the folder can't be opened
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

  explicit operator bool() const { return _isHeld; }  // false: another one has it

 private:
  int _folder;
  bool _isHeld = false;
};

}  // namespace Engine
