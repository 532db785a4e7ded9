#pragma once

#include <deque>
#include <future>

#include "game/services/saved_games.h"

// Saved games in a folder that the player's devices share. A snapshot is the file NAME.snapshot: a line with
// its play time, one with its description, and its bytes.
//
// The folder may lie on a slow disk or on another machine, so a thread does the work, one request at a time.
// Without a desktop every answer comes in the very next frame, however long that takes.
class FolderSavedGames final : public SavedGames {
 public:
  // With a "/" at its end. While it is not there, all requests fail.
  explicit FolderSavedGames(std::string folder) : folder(std::move(folder)) {}

  void Open(const std::string& name, SnapshotAnswer answer) override;
  void Read(const Snapshot& opened, BytesAnswer answer) override;
  void Commit(const Snapshot& opened, Update update, SnapshotAnswer answer) override;
  void Poll() override;
  void Finish() override;

 private:
  struct Outcome {
    Status status = Status::Success;
    TimeSpan playedTime;
    std::string bytes;
  };
  struct Request {
    std::string name;
    std::function<Outcome(const std::string& path)> work;
    std::function<void(Outcome)> answer;
  };

  static Outcome ReadFile(const std::string& path);
  static Outcome WriteFile(const std::string& path, TimeSpan timeWhenOpened, const Update& update);
  static Outcome Try(const std::string& folder, const Request& request);

  void Ask(Request request);
  void StartFirst();
  void AnswerFirst();

  std::string folder;
  std::deque<Request> requests;
  std::future<Outcome> outcome;  // of the first
  int startFrame = 0;
};
