/*
 * Opens or makes the file and asks for an exclusive flock without waiting; the lock lasts until
 * the FileLock closes its descriptor.
 */
#include "engine/data/file_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

std::unique_ptr<FileLock> FileLock::Take(const std::string& path) {
  std::unique_ptr<FileLock> lock(new FileLock(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666)));
  if (flock(lock->file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) return nullptr;
  return lock;
}

FileLock::~FileLock() { close(file); }
