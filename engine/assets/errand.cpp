/*
 * Runs pieces of work one after the other on one background thread, which starts with the first
 * DoElsewhere and is stopped and joined at the program's end.
 */
#include "engine/assets/errand.h"

#include <condition_variable>
#include <deque>
#include <thread>

namespace {

class Helper {
 public:
  void Add(std::function<void()> work) {
    {
      std::lock_guard lock(mutex);
      waiting.push_back(std::move(work));
    }
    changed.notify_one();
  }

 private:
  void Work(const std::stop_token& end) {
    std::unique_lock lock(mutex);
    // A stop ends the wait even while work is left, so it is asked for separately: what has not
    // begun stays undone.
    while (changed.wait(lock, end, [this] { return !waiting.empty(); }) && !end.stop_requested()) {
      std::function<void()> work = std::move(waiting.front());
      waiting.pop_front();
      lock.unlock();
      work();
      // Frees what the work holds before the lock is taken again.
      work = nullptr;
      lock.lock();
    }
  }

  std::mutex mutex;
  std::condition_variable_any changed;
  std::deque<std::function<void()>> waiting;
  std::jthread thread{
      [this](const std::stop_token& end) { Work(end); }};  // the last, because it uses the others
};

}  // namespace

void DoElsewhere(std::function<void()> work) {
  static Helper helper;
  helper.Add(std::move(work));
}
