#pragma once

#include <optional>
#include <string>

#include "engine/base/list.h"
#include "game/core/int_z.h"

struct SaveDataEvents;
struct SaveDataProfile;

// Earlier versions saved a row of values without names: one in a line in their files, and between slashes in
// the cloud. This reads them one by one. One that is missing or of another kind is a FormatError.
class OldValues {
 public:
  static OldValues OfFile(std::string_view text);
  static OldValues OfCloud(std::string_view part);

  int Left() const { return values.Count() - next; }
  void DropLast() {
    if (Left() > 0) values.pop_back();
  }

  void Read(std::string& text);
  void Read(int& number);
  void Read(float& number);
  void Read(bool& flag);
  // A counter takes eight lines of a file.
  void Read(int_z& counter);
  template <class T>
  T Next() {
    T value{};
    Read(value);
    return value;
  }
  template <class... T>
  void ReadAll(T&... targets) {
    (Read(targets), ...);
  }
  // For what later versions added at the end: targets for which nothing is left stay as they are.
  template <class... T>
  void ReadWhileLeft(T&... targets) {
    ((Left() >= (std::is_same_v<T, int_z> ? counterSize : 1) ? Read(targets) : void()), ...);
  }

  // What files and cloud have in common: a checked profile up to its last stack of goods, and the progress of
  // the running scripts in their order.
  SaveDataProfile ReadProfile();
  SaveDataEvents ReadEvents();

 private:
  static constexpr int LinesOfCounter = 8;

  OldValues(List<std::string> values, int counterSize)
      : values(std::move(values)), counterSize(counterSize) {}

  bool IsFile() const { return counterSize == LinesOfCounter; }
  std::optional<bool> PeekBool() const;
  bool HasAnotherEvent() const;
  [[noreturn]] void Fail(const char* expected) const;

  List<std::string> values;
  int counterSize;
  int next = 0;
};
