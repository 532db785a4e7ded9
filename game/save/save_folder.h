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
//   2030-05-01-12-00-00/profile.bsf, events.bsf    a new folder every hour, so that the older ones are
//   backups nw_save10.save to nw_save13.save               a file for each sea Damaged/ what could not be
//   read; nothing here is ever deleted
//
// It knows nothing of the running game. One thread uses it at a time, and only the main one reads.
class SaveFolder {
 public:
  static constexpr int BACKUPS_COUNT = 3;
  static constexpr const char* FOLDER_FORMAT = "yyyy-MM-dd-HH-mm-ss";

  // Gets the JSON of a file, and throws when it is not what it should be.
  using Reader = std::function<void(std::string_view body)>;

  // With a "/" at its end.
  explicit SaveFolder(std::string root) : root(std::move(root)) {}

  // All of it, or after an IoError none.
  void Write(const SaveRequest& request) const;

  // Each goes back through the backups until `read` has accepted one. What is damaged is set aside, with a
  // line in the log.
  void ReadSettings(const Reader& read) const;
  void ReadProfile(const Reader& read) const;
  void ReadEvents(const Reader& read) const;
  std::optional<MapStateFile> ReadMap(int mapNumber) const;

  // The names of the dated folders, the newest first.
  List<std::string> Backups() const;

 private:
  std::string GetSaveFolder(const List<std::string>& backups, const Date& now) const;
  std::optional<std::string> NewestIntact(const List<std::string>& backups, const std::string& file) const;
  void DeleteOldest(const List<std::string>& backups) const;

  void ReadBackedUp(const std::string& file, const Reader& read) const;
  bool ReadFile(const std::string& name, const Reader& read) const;
  void SetAside(const std::string& path, const std::string& name) const;

  std::string root;
};
