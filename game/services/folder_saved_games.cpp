#include "game/services/folder_saved_games.h"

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

}  // namespace

// ---- on the service's thread

FolderSavedGames::Outcome FolderSavedGames::ReadFile(const std::string& path) {
  if (!Files::Exists(path)) return {};
  std::string bytes = Files::Read(path, LargestSnapshot);
  TimeSpan playedTime = TimeSpan::Parse(TakeLine(bytes)).value_or(TimeSpan());
  TakeLine(bytes);
  return {.playedTime = playedTime, .bytes = std::move(bytes)};
}

FolderSavedGames::Outcome FolderSavedGames::WriteFile(const std::string& path, TimeSpan timeWhenOpened,
                                                      const Update& update) {
  std::string text = update.playedTime.Print() + "\n" + update.description + "\n" + update.bytes();
  if (text.size() > LargestSnapshot) return {Status::BadInputError};
  std::unique_ptr<FileLock> lock = FileLock::Take(path + ".lock");
  if (!lock) return {Status::TimeoutError};
  TimeSpan stored = ReadFile(path).playedTime;
  if (stored != timeWhenOpened && stored > update.playedTime) return {.playedTime = stored};
  Files::Replace(path, text);
  return {.playedTime = update.playedTime};
}

FolderSavedGames::Outcome FolderSavedGames::Try(const std::string& folder, const Request& request) {
  if (!Files::IsFolder(folder)) return {Status::AuthenticationError};
  try {
    return request.work(folder + request.name + ".snapshot");
  } catch (const std::exception&) {
    return {Status::InternalError};
  }
}

// ---- on the frame's

void FolderSavedGames::Open(const std::string& name, SnapshotAnswer answer) {
  Ask({name, [](const std::string& path) { return Outcome{.playedTime = ReadFile(path).playedTime}; },
       [=](const Outcome& opened) {
         answer(opened.status, {name, opened.playedTime});
       }});
}

void FolderSavedGames::Read(const Snapshot& opened, BytesAnswer answer) {
  Ask({opened.name, ReadFile, [=](Outcome read) { answer(read.status, std::move(read.bytes)); }});
}

void FolderSavedGames::Commit(const Snapshot& opened, Update update, SnapshotAnswer answer) {
  Ask({opened.name, [=](const std::string& path) { return WriteFile(path, opened.playedTime, update); },
       [=](const Outcome& written) {
         answer(written.status, {opened.name, written.playedTime});
       }});
}

void FolderSavedGames::Ask(Request request) {
  requests.push_back(std::move(request));
  if (requests.size() == 1) StartFirst();
}

void FolderSavedGames::StartFirst() {
  outcome = std::async(std::launch::async, Try, folder, requests.front());
  startFrame = Time::FrameCount();
}

void FolderSavedGames::AnswerFirst() {
  Outcome result = outcome.get();
  auto answer = std::move(requests.front().answer);
  requests.pop_front();
  if (!requests.empty()) StartFirst();
  answer(std::move(result));
}

void FolderSavedGames::Poll() {
  if (requests.empty() || startFrame == Time::FrameCount()) return;
  if (Application::IsOnDesktop() && outcome.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
    return;
  AnswerFirst();
}

void FolderSavedGames::Finish() {
  while (!requests.empty()) AnswerFirst();
}
