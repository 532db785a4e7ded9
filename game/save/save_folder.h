#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "game/save/map_state_file.h"

class Date;
struct SaveRequest;

// The saved game on the disk:
//
//   Settings/settings.bsf
//   2030-05-01-12-00-00/profile.bsf, events.bsf   a new folder every hour; the older ones are backups
//   nw_save10.save to nw_save13.save              a file for each sea
//   land1.save to land3.save                      and for each island that the captain has explored
//   Replaced/2030-05-01-12-00-00/                 a game that had to yield to another, laid out like this
//   Damaged/                                      what could not be read; nothing here is ever deleted
//
// It knows nothing of the running game. One thread uses it at a time, and only the main one calls Read.
class SaveFolder {
 public:
  static constexpr int BACKUPS_COUNT = 3, ReplacedCount = 10;
  static constexpr const char* FOLDER_FORMAT = "yyyy-MM-dd-HH-mm-ss";
  // The files of earlier versions.
  static constexpr const char *OldSettings = "nw_settings.save", *OldProfile = "nw_save0.save",
                              *OldEvents = "nw_save2.save";

  // Gets the JSON of a file, and throws when it is not what it should be.
  using Reader = std::function<void(std::string_view body)>;

  // With a "/" at its end.
  explicit SaveFolder(std::string root) : root(std::move(root)) {}

  // All of it, or after an IoError none.
  void Write(const SaveRequest& request) const;
  // A folder that is not there yet, for a game that has to yield.
  std::string NameForReplaced(const Date& now) const;
  // For one that never was on this disk.
  void KeepReplaced(const SaveRequest& game) const;
  // A failure is only logged.
  void KeepDamaged(const std::string& name, std::string_view content) const;

  // The first of these files that this program is not allowed to read, if there is one. To the functions
  // below it would be missing or damaged.
  std::optional<std::string> FindClosed() const;
  // What is damaged is set aside, with a line in the log.
  void ReadSettings(const Reader& read) const;
  // Goes back through the backups until both halves of one are accepted: those of two games don't fit each
  // other. False when there is none, and then both readers may have accepted something all the same.
  bool ReadGame(const Reader& profile, const Reader& events) const;
  std::optional<MapStateFile> ReadMap(int mapNumber) const;
  // For any thread: a file that is damaged is an error, and stays.
  std::optional<MapStateFile> PeekMap(int mapNumber) const;
  // As it stands there, for any thread.
  std::optional<std::string> ReadLand(int number) const;

  // The names of the dated folders, the newest first.
  List<std::string> Backups() const;

 private:
  void BringBackToToday(const Date& now) const;
  std::string GetSaveFolder(const List<std::string>& backups, const Date& now) const;
  std::optional<std::string> NewestIntact(const List<std::string>& backups, const std::string& file) const;
  void DeleteOldest(const List<std::string>& backups) const;
  void CopyGameTo(const std::string& backup, const Date& now) const;
  void DeleteOldestReplaced(const std::string& newest) const;
  void PutOldFilesAside() const;

  bool ReadHashed(const std::string& name, const Reader& read) const;
  bool ReadFile(const std::string& name, const Reader& read) const;
  void SetAside(const std::string& path, const std::string& name) const;

  std::string root;
};
