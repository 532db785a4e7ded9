#pragma once

class FieldList;

// What is saved lists its members once, in `Fields`: their order in the file, their limits, and what the file
// may leave out. A record with lists has a CheckValues of its own, which calls this one first.
template <class Record>
struct SaveDataBase {
  // Makes a complete, believable record of one that is new or was read from an older file: nested records
  // check themselves, and numbers come back within their limits.
  void CheckValues();
};
