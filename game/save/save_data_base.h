#pragma once

#include "engine/base/list.h"

class FieldList;

// What is saved lists its members once, in `Fields`: their order in the file, their limits, and what the file
// may leave out. A record with lists has a CheckValues of its own, which calls this one first.
template <class Record>
struct SaveDataBase {
  // Makes a complete, believable record of one that is new or was read from an older file: nested records
  // check themselves, and numbers come back within their limits.
  void CheckValues();

 protected:
  // Lengthens a short list; a longer one, of a later game, stays as it is.
  template <class T, class Value>
  static void CheckArray(List<T>& target, int count, Value fillValue) {
    while (target.Count() < count) target.emplace_back(fillValue);
  }
  // A list that is missing begins with these.
  template <class T>
  static void CheckArray(List<T>& target, int count, const List<int>& defaults, int fillValue) {
    if (target.empty()) target.assign(defaults.begin(), defaults.end());
    CheckArray(target, count, fillValue);
  }
};
