#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/base/date.h"
#include "engine/base/list.h"

// A service that keeps snapshots of a game, and short notes, for all devices of one player.
// Every request is answered exactly once, in a later frame, and in the order of asking.
class SavedGames {
 public:
  enum class Status { Success, TimeoutError, InternalError, AuthenticationError, BadInputError };
  static const char* NameOf(Status status) {
    constexpr const char* names[] = {"Success", "TimeoutError", "InternalError", "AuthenticationError",
                                     "BadInputError"};
    return names[static_cast<int>(status)];
  }

  // Four seas with the finest fog need two thirds of it.
  static constexpr size_t LargestSnapshot = 64 << 20;

  struct Snapshot {
    std::string name;
    TimeSpan playedTime;  // as it was when the answer was given
  };
  struct Update {
    TimeSpan playedTime;
    std::string description;  // one line
    // Making them may take longer than a frame has: the service calls this on a thread of its own.
    std::function<std::string()> bytes;
  };

  using StatusAnswer = std::function<void(Status)>;
  using SnapshotAnswer = std::function<void(Status, const Snapshot&)>;
  using BytesAnswer = std::function<void(Status, std::string bytes)>;
  using Notes = std::map<std::string, std::string>;  // texts by their names
  using NotesAnswer = std::function<void(Status, const Notes& notes)>;

  virtual ~SavedGames() = default;

  // An AuthenticationError when the service does not know the player.
  virtual void SignIn(StatusAnswer answer) = 0;
  // Asks the service itself, never a copy on the device. A snapshot that was never written is empty.
  virtual void Open(const std::string& name, SnapshotAnswer answer) = 0;
  virtual void Read(const Snapshot& opened, BytesAnswer answer) = 0;
  // When another device has written since the opening, the version with the longer play time stays.
  virtual void Commit(const Snapshot& opened, Update update, SnapshotAnswer answer) = 0;

  // Adds these notes to those of their kind that any device has left, and tells them all. None is ever
  // changed or lost.
  virtual void JoinNotes(const std::string& kind, Notes own, NotesAnswer answer) = 0;

  // Once a frame: gives the answer that has come.
  virtual void Poll() = 0;
  // No frame follows: gives all answers, also those to what the answers ask. Waits only for a service that
  // has answered so far, and not for long.
  virtual void Finish() = 0;
};
