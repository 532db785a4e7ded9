/*
 * Replaces the C library's file calls with ones that count down to a planned failure and otherwise
 * go straight to the kernel. Plan arms the failure, HasStruck tells whether the countdown got
 * there, and Repair lets calls through again. All the wrappers share one fault and one countdown,
 * so the numbering runs across them.
 */
#include "tests/crash-saves/failing_disk.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdarg>
#include <cstdio>

namespace {

using FailingDisk::Fault;

Fault fault;
std::atomic<bool> isPlanned = false;
std::atomic<int> callsLeft = 0;  // below 0 once it has struck

bool Fails() {
  if (!isPlanned) return false;
  // The value before the decrement decides: after Plan(fault, 2) the calls see 2, 1 and 0, and the
  // third one fails. Later ones see numbers below 0 and fail too, except after a Hiccup.
  int left = callsLeft--;
  if (left > 0 || (left < 0 && fault == Fault::Hiccup)) return false;
  if (fault == Fault::Death) raise(SIGKILL);
  errno = fault == Fault::NoRights ? EACCES : fault == Fault::Hiccup ? EIO : ENOSPC;
  return true;
}

template <class... Arguments>
int Call(long number, Arguments... arguments) {
  return Fails() ? -1 : static_cast<int>(syscall(number, arguments...));
}

}  // namespace

void FailingDisk::Plan(Fault planned, int call) {
  fault = planned;
  callsLeft = call;
  isPlanned = true;
}
bool FailingDisk::HasStruck() { return callsLeft < 0; }
void FailingDisk::Repair() { isPlanned = false; }

// A program's own functions go before those of the C library, for the C++ library too.
extern "C" {

int open(const char* path, int flags, ...) {
  if (!(flags & O_CREAT)) return static_cast<int>(syscall(SYS_openat, AT_FDCWD, path, flags));
  va_list rest;
  va_start(rest, flags);
  mode_t mode = va_arg(rest, mode_t);
  va_end(rest);
  return Call(SYS_openat, AT_FDCWD, path, flags, mode);
}

ssize_t write(int file, const void* bytes, size_t count) {
  struct stat about;
  // The standard streams, pipes and terminals are neither counted nor failed, so results can still
  // be printed.
  if (file <= STDERR_FILENO || fstat(file, &about) != 0 || !S_ISREG(about.st_mode))
    return syscall(SYS_write, file, bytes, count);
  if (isPlanned && fault == Fault::ShortWrite && callsLeft == 0) {
    --callsLeft;
    return syscall(SYS_write, file, bytes, count / 2);
  }
  return Call(SYS_write, file, bytes, count);
}

// No test cuts the power, so none has to wait for the disk.
int fsync(int) { return Fails() ? -1 : 0; }
int mkdir(const char* path, mode_t mode) noexcept { return Call(SYS_mkdirat, AT_FDCWD, path, mode); }
int rename(const char* from, const char* to) noexcept {
  return Call(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0);
}
int unlinkat(int folder, const char* path, int flags) noexcept {
  return Call(SYS_unlinkat, folder, path, flags);
}
int unlink(const char* path) noexcept { return unlinkat(AT_FDCWD, path, 0); }
int remove(const char* path) noexcept {
  if (unlink(path) == 0) return 0;
  // A folder answers EISDIR to unlink, so removing one counts as two calls.
  return errno == EISDIR ? unlinkat(AT_FDCWD, path, AT_REMOVEDIR) : -1;
}

}  // extern "C"
