/*
 * Runs one thread that writes save requests and, after them, queued tasks. Send and Hold merge
 * what they get into `unwritten`; Work takes that out, writes it with the mutex released, and
 * merges it back when the disk refuses. One condition variable wakes both the worker and those who
 * Wait.
 */
#include "game/save/save_writer.h"

#include <utility>

#include "engine/data/files.h"

SaveWriter::SaveWriter(SaveFolder folder) : folder(std::move(folder)), thread([this] { Work(); }) {}

SaveWriter::~SaveWriter() {
  {
    std::lock_guard lock(mutex);
    isEnding = true;
  }
  changed.notify_all();
  thread.join();
}

void SaveWriter::Send(SaveRequest request) {
  std::lock_guard lock(mutex);
  if (!request.IsEmpty()) isHeld = false;
  unwritten.Add(std::move(request));
  // An empty request makes a failed one due again, but does not lift a hold.
  isDue = !isHeld && !unwritten.IsEmpty();
  changed.notify_all();
}

void SaveWriter::Hold(SaveRequest request) {
  // Otherwise a save that is still due would take the held request along to the disk now.
  Wait();
  std::lock_guard lock(mutex);
  unwritten.Add(std::move(request));
  isHeld = true;
}

void SaveWriter::Afterwards(std::packaged_task<void()> task) {
  std::lock_guard lock(mutex);
  tasks.push_back(std::move(task));
  changed.notify_all();
}

SaveRequest::Maps SaveWriter::UnwrittenMaps() {
  std::lock_guard lock(mutex);
  return unwritten.maps;
}

SaveRequest::Lands SaveWriter::UnwrittenLands() {
  std::lock_guard lock(mutex);
  return unwritten.lands;
}

bool SaveWriter::Wait() {
  std::unique_lock lock(mutex);
  // `isDue` is cleared before the write begins, so `isBusy` has to cover the rest. A task must not
  // call this: it would wait for its own end.
  changed.wait(lock, [&] { return !isDue && tasks.empty() && !isBusy; });
  return unwritten.IsEmpty();
}

void SaveWriter::ForgetUnwritten() {
  Wait();
  std::lock_guard lock(mutex);
  unwritten = {};
}

std::optional<SaveWriter::Failure> SaveWriter::TakeFailure() {
  std::lock_guard lock(mutex);
  return std::exchange(failure, std::nullopt);
}

void SaveWriter::Work() {
  std::unique_lock lock(mutex);
  while (true) {
    changed.wait(lock, [&] { return isDue || !tasks.empty() || isEnding; });
    if (!isDue && tasks.empty()) return;
    isBusy = true;
    isDue ? WriteUnwritten(lock) : RunTask(lock);
    isBusy = false;
    changed.notify_all();
  }
}

void SaveWriter::WriteUnwritten(std::unique_lock<std::mutex>& lock) {
  SaveRequest request = std::exchange(unwritten, {});
  isDue = false;
  lock.unlock();
  try {
    folder.Write(request);
    lock.lock();
  } catch (const std::exception& error) {
    lock.lock();
    failure = {error.what(), dynamic_cast<const DiskFullError*>(&error) != nullptr};
    // Newer saves may have arrived meanwhile, so they go on top of the failed one: a failed
    // profile A with sea 3, then profile B, leaves B with sea 3.
    request.Add(std::move(unwritten));
    unwritten = std::move(request);
  }
}

void SaveWriter::RunTask(std::unique_lock<std::mutex>& lock) {
  std::packaged_task<void()> task = std::move(tasks.front());
  tasks.pop_front();
  lock.unlock();
  // An exception ends up in the task's future, so the lock is taken again either way.
  task();
  lock.lock();
}
