#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

// What is reckoned for each island only once, by whichever thread asks first; the others wait for it.
template <class T>
class OncePerIsland {
 public:
  const T& Take(const std::string& island, const std::function<T*()>& make) {
    Entry& entry = [&]() -> Entry& {
      std::lock_guard lock(mutex);
      return all[island];
    }();
    std::call_once(entry.once, [&] { entry.result.reset(make()); });
    return *entry.result;
  }

 private:
  struct Entry {
    std::once_flag once;
    std::unique_ptr<const T> result;
  };

  std::mutex mutex;
  std::map<std::string, Entry> all;
};
