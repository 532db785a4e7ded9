#pragma once

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "game/save/save_folder.h"
#include "game/save/save_request.h"

// Takes saves to the disk on a thread of its own, so that no frame waits for it. The disk never sees an older
// save after a newer one; those that pile up behind a slow disk become one, and one that has failed goes
// along with the next.
class SaveWriter {
 public:
  explicit SaveWriter(SaveFolder folder);
  // Writes what it still has.
  ~SaveWriter();

  void Send(SaveRequest request);
  // Not for now: it goes along with the next save that has something of its own.
  void Hold(SaveRequest request);
  // Runs on the writer's thread, when all that was sent has been tried.
  void Afterwards(std::packaged_task<void()> task);
  // The seas and islands of what has failed or is held.
  SaveRequest::Maps UnwrittenMaps();
  SaveRequest::Lands UnwrittenLands();
  // Until it is idle. True when all that was ever sent is on the disk.
  bool Wait();
  // Gives up on what has failed.
  void ForgetUnwritten();
  struct Failure {
    std::string text;
    bool isDiskFull = false;
  };
  // What went wrong since the last call; none when nothing did.
  std::optional<Failure> TakeFailure();

 private:
  void Work();
  void WriteUnwritten(std::unique_lock<std::mutex>& lock);
  void RunTask(std::unique_lock<std::mutex>& lock);

  const SaveFolder folder;

  std::mutex mutex;
  std::condition_variable changed;
  SaveRequest unwritten;
  bool isDue = false;  // `unwritten` has not been tried yet
  bool isHeld = false;
  std::deque<std::packaged_task<void()>> tasks;
  bool isBusy = false;
  bool isEnding = false;
  std::optional<Failure> failure;

  std::thread thread;
};
