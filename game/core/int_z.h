#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/list.h"

// The integer of every stored quantity: gold, goods, hull points. To other code it is a 32-bit number, but
// one that is shared: copies are the same counter, and Set and Add change it for every holder. Sums and
// conversions make new ones.
class int_z {
 public:
  int_z() : int_z(0) {}
  int_z(int value) : value(std::make_shared<int>(value)) {}

  operator int() const { return *value; }
  int Get() const { return *value; }
  void Set(int newValue) { *value = newValue; }
  void Add(int by) { *value = Sum(*value, by); }
  std::string ToString() const;

  // Sums go round in 32 bits.
  friend int_z operator+(const int_z& a, const int_z& b) { return Sum(a.Get(), b.Get()); }
  friend int_z operator+(const int_z& a, int b) { return Sum(a.Get(), b); }
  friend int_z operator-(const int_z& a, const int_z& b) { return Difference(a.Get(), b.Get()); }
  friend int_z operator-(const int_z& a, int b) { return Difference(a.Get(), b); }

  // The form of text saves: eight lines, the number in the first and its witnesses in the others.
  void Save(std::string& text) const;
  // Reads eight lines and moves `at` behind them. Lines that do not belong together give 0; a line that is no
  // number, or is not there, is a FormatError.
  void Load(const List<std::string>& lines, int& at);
  // The same without a word in the log. Old files may end early: then it is 0, and `at` stays.
  int LoadOldSave(const List<std::string>& lines, int& at);

 private:
  static int Sum(int a, int b) {
    return static_cast<int>(static_cast<unsigned>(a) + static_cast<unsigned>(b));
  }
  static int Difference(int a, int b) {
    return static_cast<int>(static_cast<unsigned>(a) - static_cast<unsigned>(b));
  }

  std::shared_ptr<int> value;
};
