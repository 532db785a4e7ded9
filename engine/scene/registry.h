#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

// Things in the order of their keys. Loops go on safely while things come and go: what is removed leaves a hole
// until Tidy, and what comes is seen when its place is still ahead.
template <class T>
class Registry {
 public:
  void Add(uint64_t key, T* item) {
    if (entries.empty() || entries.back().key < key) {
      entries.push_back({key, item});
      return;
    }
    auto place = Place(key);
    first = std::min(first, static_cast<size_t>(place - entries.begin()));
    if (place->key == key) {
      holes -= place->item == nullptr;
      place->item = item;
    } else {
      entries.insert(place, {key, item});
    }
  }

  // True when it has become time to Tidy.
  bool Remove(uint64_t key) {
    // What was made together mostly goes together.
    bool isNext = removed + 1 < entries.size() && entries[removed + 1].key == key;
    auto place = isNext ? entries.begin() + static_cast<long>(removed) + 1 : Place(key);
    if (place == entries.end() || place->key != key || !place->item) return false;
    removed = static_cast<size_t>(place - entries.begin());
    place->item = nullptr;
    while (first < entries.size() && !entries[first].item) ++first;
    ++holes;
    return holes * 2 > entries.size() && (holes - 1) * 2 <= entries.size();
  }

  // Closes the holes. Never inside a loop.
  void Tidy() {
    std::erase_if(entries, [](const Entry& entry) { return !entry.item; });
    holes = first = 0;
  }

  bool IsEmpty() const { return holes == entries.size(); }

  class Cursor {
   public:
    explicit Cursor(const Registry& list) : list(list), next(list.first) {}

    // None at the end.
    T* Next() {
      // Whatever was put in before this place has moved the rest up.
      while (next < list.entries.size() && started && list.entries[next].key <= last) ++next;
      for (; next < list.entries.size(); ++next) {
        const Entry& entry = list.entries[next];
        if (!entry.item) continue;
        started = true;
        last = entry.key;
        ++next;
        return entry.item;
      }
      return nullptr;
    }

    // What Next will give after so many more calls, if nothing changes. None at a hole, and beyond the end.
    const T* Peek(size_t ahead) const {
      return next + ahead < list.entries.size() ? list.entries[next + ahead].item : nullptr;
    }

   private:
    const Registry& list;
    size_t next;
    uint64_t last = 0;
    bool started = false;
  };

 private:
  struct Entry {
    uint64_t key;
    T* item;
  };

  auto Place(uint64_t key) {
    return std::lower_bound(entries.begin(), entries.end(), key, [](const Entry& e, uint64_t k) { return e.key < k; });
  }

  std::vector<Entry> entries;
  size_t holes = 0;
  size_t first = 0;    // before it are only holes
  size_t removed = 0;  // the latest hole
};
