/*
 * Takes an advisory flock on the folder's own descriptor; LOCK_NB makes a lock held elsewhere show
 * as false at once instead of waiting.
 */
#include "engine/base/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

namespace Engine {

FolderLock::FolderLock(const Path& folder) : _folder(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
  if (_folder < 0) throw std::system_error(errno, std::generic_category(), folder.string());
  _isHeld = ::flock(_folder, LOCK_EX | LOCK_NB) == 0;
}

FolderLock::~FolderLock() { ::close(_folder); }

}  // namespace Engine
