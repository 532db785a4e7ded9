#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>

// Work that another thread does beforehand, and whose result is taken later. It may read files and use what
// it was given by value; shelves, objects and the graphics card belong to the main thread.
template <class T>
class Errand {
 public:
  explicit Errand(std::function<T()> work);

  // Waits for the result, and does the work itself when nobody has begun it yet. Throws what the work threw.
  // To be taken once.
  T Take() {
    job->Do();
    if (job->error) std::rethrow_exception(job->error);
    return std::move(job->result);
  }

  // Whether nobody would have to wait.
  bool IsDone() const { return job->isDone; }

 private:
  struct Job {
    std::function<T()> work;
    std::once_flag once;
    T result;
    std::exception_ptr error;
    std::atomic<bool> isDone = false;

    void Do() {
      std::call_once(once, [this] {
        try {
          result = work();
        } catch (...) {
          error = std::current_exception();
        }
        isDone = true;
      });
    }
  };

  std::shared_ptr<Job> job;
};

// One after the other, on one thread.
void DoElsewhere(std::function<void()> work);

template <class T>
Errand<T>::Errand(std::function<T()> work) : job(std::make_shared<Job>(std::move(work))) {
  // Nobody does what nobody waits for any more.
  DoElsewhere([waiting = std::weak_ptr(job)] {
    if (auto job = waiting.lock()) job->Do();
  });
}
