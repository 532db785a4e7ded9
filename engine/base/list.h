#pragma once

#include <algorithm>
#include <array>
#include <type_traits>
#include <vector>

#include "engine/base/error.h"

// A bool that can be pointed at inside a list.
struct Flag {
  bool on = false;

  Flag() = default;
  Flag(bool on) : on(on) {}
  operator bool&() { return on; }
  operator bool() const { return on; }
};

template <class T>
using ListItem = std::conditional_t<std::is_same_v<T, bool>, Flag, T>;

// A vector that throws where std::vector would read beyond its end. Indices are ints, as in all game data.
template <class T>
class List : public std::vector<ListItem<T>> {
  using Base = std::vector<ListItem<T>>;

 public:
  using Base::Base;

  typename Base::reference operator[](int i) {
    Check(i);
    return Base::operator[](static_cast<size_t>(i));
  }
  typename Base::const_reference operator[](int i) const {
    Check(i);
    return Base::operator[](static_cast<size_t>(i));
  }

  int Count() const { return static_cast<int>(this->size()); }
  // -1 when it is not there.
  int IndexOf(const T& value) const {
    auto found = std::find(this->begin(), this->end(), value);
    return found == this->end() ? -1 : static_cast<int>(found - this->begin());
  }
  bool Contains(const T& value) const { return IndexOf(value) >= 0; }
  void RemoveAt(int i) {
    Check(i);
    this->erase(this->begin() + i);
  }
  // The first equal one; false when there was none.
  bool Remove(const T& value) {
    int i = IndexOf(value);
    if (i >= 0) this->erase(this->begin() + i);
    return i >= 0;
  }

 private:
  void Check(int i) const {
    if (i < 0 || static_cast<size_t>(i) >= this->size()) ThrowIndexOutOfRange(i, static_cast<long>(this->size()));
  }
};

// The same for a fixed length.
template <class T, int N>
class Array : public std::array<T, N> {
  using Base = std::array<T, N>;

 public:
  T& operator[](int i) {
    Check(i);
    return Base::operator[](static_cast<size_t>(i));
  }
  const T& operator[](int i) const {
    Check(i);
    return Base::operator[](static_cast<size_t>(i));
  }
  static constexpr int Count() { return N; }

 private:
  static void Check(int i) {
    if (i < 0 || i >= N) ThrowIndexOutOfRange(i, N);
  }
};
