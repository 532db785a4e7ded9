#pragma once

#include <chrono>
#include <deque>
#include <future>

#include "game/services/saved_games.h"

// Saved games in a folder that the player's devices share. A snapshot is the file NAME.snapshot: a line with
// its play time, one with its description, and its bytes. A note is the file NAME.KIND, such as a won
// achievement, which nobody ever changes or removes: so devices that write at once cannot undo each other.
//
// The folder may lie on a slow disk or on a machine that sleeps, so a thread of its own does the work, one
// request at a time, and nobody waits for it for long: a request that takes too long has failed, and so have
// all others until the thread comes back. Without a desktop every answer comes in the very next frame.
class FolderSavedGames final : public SavedGames {
 public:
  // How long an answer may take. Only tests change these.
  static inline std::chrono::milliseconds patience{5000}, patienceAtEnd{2000};
  // For tests: until it is ready, the disk sleeps.
  static inline std::shared_future<void> awake;

  // With a "/" at its end. While it is not there, all requests fail.
  explicit FolderSavedGames(std::string folder) : folder(std::move(folder)) {}
  ~FolderSavedGames() override;

  void SignIn(StatusAnswer answer) override;
  void Open(const std::string& name, SnapshotAnswer answer) override;
  void Read(const Snapshot& opened, BytesAnswer answer) override;
  void Commit(const Snapshot& opened, Update update, SnapshotAnswer answer) override;
  void JoinNotes(const std::string& kind, Notes own, NotesAnswer answer) override;
  void Poll() override;
  void Finish() override;

 private:
  using Moment = std::chrono::steady_clock::time_point;

  struct Outcome {
    Status status = Status::Success;
    TimeSpan playedTime;
    std::string bytes;
    Notes notes;
  };
  using Work = std::function<Outcome(const std::string& path)>;
  struct Request {
    std::string name;
    Work work;
    std::function<void(Outcome)> answer;
    std::future<Outcome> outcome;  // none when the disk slept as its turn came
  };

  static Outcome ReadFile(const std::string& path);
  static Outcome WriteFile(const std::string& path, TimeSpan timeWhenOpened, const Update& update);
  static Outcome Join(const std::string& folder, const std::string& ending, const Notes& own);
  static Outcome Try(const std::string& folder, const std::string& name, const Work& work);

  void Ask(const std::string& name, Work work, std::function<void(Outcome)> answer);
  void StartFirst();
  void AnswerFirst(Moment latest);

  std::string folder;
  std::deque<Request> requests;
  int startFrame = 0;  // of the first
  Moment startTime;
  std::future<Outcome> late;  // of one that was given up
};
