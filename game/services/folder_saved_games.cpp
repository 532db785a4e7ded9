/*
 * Turns each call into a request: work for a detached thread, and an answer for the frame's
 * thread. Ask queues it, StartFirst starts the one at the front, and Poll or Finish takes the
 * result through a future and calls the answer. The queue and the times belong to the frame's
 * thread; the work gets copies of what it needs. Poll has to be called in later frames, or no
 * answer comes before Finish.
 */
#include "game/services/folder_saved_games.h"

#include <thread>

#include "engine/app/application.h"
#include "engine/base/time.h"
#include "engine/data/file_lock.h"
#include "engine/data/files.h"

namespace {

// Takes it off the text, if it is a whole one.
std::string TakeLine(std::string& text) {
  size_t end = text.find('\n');
  if (end == std::string::npos) return {};
  std::string line = text.substr(0, end);
  text.erase(0, end + 1);
  return line;
}

// Empty when it can't be read: the others are good all the same.
std::string ReadNote(const std::string& path) {
  constexpr size_t longest = 1000;
  try {
    return Files::Read(path, longest);
  } catch (const IoError&) {
    return "";
  }
}

auto Now() { return std::chrono::steady_clock::now(); }

template <class Result>
bool IsReady(const std::future<Result>& future, std::chrono::steady_clock::time_point latest) {
  return future.wait_until(latest) == std::future_status::ready;
}

}  // namespace

// ---- on the service's thread

FolderSavedGames::Outcome FolderSavedGames::ReadFile(const std::string& path) {
  // A missing file is a success with no play time and no bytes, so a new name can be opened and
  // then written.
  if (!Files::Exists(path)) return {};
  std::string bytes = Files::Read(path, LargestSnapshot);
  TimeSpan playedTime = TimeSpan::Parse(TakeLine(bytes)).value_or(TimeSpan());
  TakeLine(bytes);
  return {.playedTime = playedTime, .bytes = std::move(bytes)};
}

FolderSavedGames::Outcome FolderSavedGames::WriteFile(const std::string& path, TimeSpan timeWhenOpened,
                                                      const Update& update) {
  std::string text = update.playedTime.Print() + "\n" + update.description + "\n" + update.bytes();
  // The limit counts the two lines at the top as well, since ReadFile reads the whole file under
  // the same limit.
  if (text.size() > LargestSnapshot) return {Status::BadInputError};
  std::unique_ptr<FileLock> lock = FileLock::Take(path + ".lock");
  if (!lock) return {Status::TimeoutError};
  // Read while the lock is held, so that no device that takes the same lock can write between this
  // look and the replacement.
  TimeSpan stored = ReadFile(path).playedTime;
  // Another device has played on since the opening. Opened at 10 minutes, stored now at 30 and
  // offered 20, the file stays, and the caller learns of the 30. If the stored time is still that
  // of the opening, even a shorter game is written.
  if (stored != timeWhenOpened && stored > update.playedTime) return {.playedTime = stored};
  Files::Replace(path, text);
  return {.playedTime = update.playedTime};
}

FolderSavedGames::Outcome FolderSavedGames::Join(const std::string& folder, const std::string& ending,
                                                 const Notes& own) {
  for (const auto& [name, text] : own)
    if (std::string path = folder + name + ending; !Files::Exists(path)) Files::Replace(path, text);
  Outcome all;
  for (const std::string& file : Files::Names(folder))
    if (file.ends_with(ending))
      all.notes[file.substr(0, file.size() - ending.size())] = ReadNote(folder + file);
  return all;
}

FolderSavedGames::Outcome FolderSavedGames::Try(const std::string& folder, const std::string& name,
                                                const Work& work) {
  if (!Files::IsFolder(folder)) return {Status::AuthenticationError};
  try {
    return work(folder + name + ".snapshot");
  } catch (const std::exception&) {
    return {Status::InternalError};
  }
}

// ---- on the frame's

void FolderSavedGames::SignIn(StatusAnswer answer) {
  // The work has nothing to do: Try looks for the folder before it, and that alone decides the
  // status.
  Ask(
      "", [](const std::string&) { return Outcome(); }, [=](const Outcome& found) { answer(found.status); });
}

void FolderSavedGames::Open(const std::string& name, SnapshotAnswer answer) {
  Ask(
      name, [](const std::string& path) { return Outcome{.playedTime = ReadFile(path).playedTime}; },
      [=](const Outcome& opened) {
        answer(opened.status, {name, opened.playedTime});
      });
}

void FolderSavedGames::Read(const Snapshot& opened, BytesAnswer answer) {
  Ask(opened.name, ReadFile, [=](Outcome read) { answer(read.status, std::move(read.bytes)); });
}

void FolderSavedGames::Commit(const Snapshot& opened, Update update, SnapshotAnswer answer) {
  Ask(
      opened.name, [=](const std::string& path) { return WriteFile(path, opened.playedTime, update); },
      [=](const Outcome& written) {
        answer(written.status, {opened.name, written.playedTime});
      });
}

void FolderSavedGames::JoinNotes(const std::string& kind, Notes own, NotesAnswer answer) {
  Ask(
      "", [=, folder = folder](const std::string&) { return Join(folder, "." + kind, own); },
      [=](const Outcome& joined) { answer(joined.status, joined.notes); });
}

void FolderSavedGames::Ask(const std::string& name, Work work, std::function<void(Outcome)> answer) {
  requests.push_back({name, std::move(work), std::move(answer), {}});
  // With others ahead of it, the request waits until AnswerFirst starts it.
  if (requests.size() == 1) StartFirst();
}

void FolderSavedGames::StartFirst() {
  startFrame = Time::FrameCount();
  startTime = Now();
  // The thread of a request that was given up is still busy. This one gets no future, and
  // AnswerFirst will report a timeout for it.
  if (late.valid() && !IsReady(late, startTime)) return;
  late = {};
  Request& first = requests.front();
  // Copies, not `this`: the thread may outlive this object.
  std::packaged_task<Outcome()> task([folder = folder, name = first.name, work = first.work, awake = awake] {
    if (awake.valid()) awake.wait();
    return Try(folder, name, work);
  });
  first.outcome = task.get_future();
  // Nobody could join a thread that hangs.
  std::thread(std::move(task)).detach();
}

void FolderSavedGames::AnswerFirst(Moment latest) {
  Request request = std::move(requests.front());
  requests.pop_front();
  Outcome result{Status::TimeoutError};
  if (request.outcome.valid()) {
    if (IsReady(request.outcome, latest))
      result = request.outcome.get();
    else
      late = std::move(request.outcome);
  }
  // The next request starts before the answer is called. An answer may ask for something itself,
  // and with an empty queue Ask would start that at once; starting here afterwards would run it
  // twice.
  if (!requests.empty()) StartFirst();
  request.answer(std::move(result));
}

void FolderSavedGames::Poll() {
  if (requests.empty() || startFrame == Time::FrameCount()) return;
  Moment latest = startTime + patience;
  const std::future<Outcome>& outcome = requests.front().outcome;
  // On a desktop a pending request is left for a later frame until its time is up. Elsewhere
  // AnswerFirst blocks until the result or the deadline. Without a future there is nothing to wait
  // for, and IsReady must not be asked.
  bool mayWait = Application::IsOnDesktop() && outcome.valid() && Now() < latest;
  if (!mayWait || IsReady(outcome, Now())) AnswerFirst(latest);
}

void FolderSavedGames::Finish() {
  // One deadline for the whole queue, counted from the start of the request now in front: begun
  // 1.5 seconds ago, it leaves half a second of the usual two.
  for (Moment latest = startTime + patienceAtEnd; !requests.empty();) AnswerFirst(latest);
}

// Lets a write that is under way come to its end.
FolderSavedGames::~FolderSavedGames() {
  if (!requests.empty() && requests.front().outcome.valid())
    IsReady(requests.front().outcome, startTime + patienceAtEnd);
}
