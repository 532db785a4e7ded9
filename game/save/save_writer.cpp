#include "game/save/save_writer.h"

#include <utility>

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
  unwritten.Add(std::move(request));
  isDue = !unwritten.IsEmpty();
  changed.notify_all();
}

bool SaveWriter::Wait() {
  std::unique_lock lock(mutex);
  changed.wait(lock, [&] { return !isDue && !isWriting; });
  return unwritten.IsEmpty();
}

void SaveWriter::ForgetUnwritten() {
  Wait();
  std::lock_guard lock(mutex);
  unwritten = {};
}

std::string SaveWriter::TakeFailure() {
  std::lock_guard lock(mutex);
  return std::exchange(failure, {});
}

void SaveWriter::Work() {
  std::unique_lock lock(mutex);
  while (true) {
    changed.wait(lock, [&] { return isDue || isEnding; });
    if (!isDue) return;
    SaveRequest request = std::exchange(unwritten, {});
    isDue = false;
    isWriting = true;
    lock.unlock();
    try {
      folder.Write(request);
      lock.lock();
    } catch (const std::exception& error) {
      lock.lock();
      failure = error.what();
      request.Add(std::move(unwritten));
      unwritten = std::move(request);
    }
    isWriting = false;
    changed.notify_all();
  }
}
