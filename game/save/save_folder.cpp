/*
 * Keeps a game below `root` as dated backup folders with profile and events, beside single files
 * for settings, maps and lands. `Write` turns a request into one batch of changes, commits it and
 * then thins out the backups. Reading a game goes from the newest backup to older ones until one
 * is whole, and broken files are moved to the damaged folder. Choosing, renaming and deleting
 * backups all rest on `Backups` giving the newest first.
 */
#include "game/save/save_folder.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/file_batch.h"
#include "engine/data/files.h"
#include "game/save/land_save_file.h"
#include "game/save/save_request.h"
#include "game/save/save_text_format.h"

namespace {

using SaveTextFormat::Hash;
using SaveTextFormat::Unwrap;
using SaveTextFormat::Wrap;

const std::string SettingsFile = "Settings/settings.bsf";
const std::string ProfileFile = "/profile.bsf";
const std::string EventsFile = "/events.bsf";
const std::string ReplacedFolder = "Replaced/", DamagedFolder = "Damaged/";

// A profile has a thousandth of it.
constexpr size_t LargestFile = MapStateFile::LargestSize;

// All that a game has beside its backups.
List<std::string> NamesBesideBackups() {
  List<std::string> names{SettingsFile};
  for (int number = 0; number < MapStateFile::MapCount; ++number) names.push_back(MapStateFile::Name(number));
  for (int number = 0; number < LandSaveFile::LandCount; ++number)
    names.push_back(LandSaveFile::Name(number));
  return names;
}

// For chores whose failure harms no saved game.
template <class Chore>
void TryAndLog(Chore chore) {
  try {
    chore();
  } catch (const IoError& error) {
    EngineLog::Error(error.what());
  }
}

// A change without content is a removal and has nothing to compare. The throw keeps `Write` from
// putting the old files aside while the new ones are in doubt.
void ReadBack(const std::string& root, const std::vector<FileBatch::Change>& written) {
  FileBatch::Settle(root);
  for (const auto& [name, content] : written)
    if (content && Files::Read(root + name) != *content)
      throw IoError(root + name + " is not what was written");
}

}  // namespace

List<std::string> SaveFolder::Backups() const {
  List<std::string> names = Files::Names(root);
  std::erase_if(names, [&](const std::string& name) {
    return !Date::Parse(name, FOLDER_FORMAT) || !Files::IsFolder(root + name);
  });
  std::reverse(names.begin(), names.end());
  return names;
}

// ---- writing

void SaveFolder::Write(const SaveRequest& request) const {
  FileBatch::Settle(root);
  // The copy has to be made before the commit, after which the backups would already hold the new
  // game.
  if (request.backupOfReplaced) CopyGameTo(*request.backupOfReplaced, request.localTime);
  std::vector<FileBatch::Change> changes;
  if (request.settings) changes.push_back({SettingsFile, Wrap(*request.settings, Hash::None)});
  for (const auto& [number, state] : request.maps)
    changes.push_back({MapStateFile::Name(number), state ? std::optional(state->ToBytes()) : std::nullopt});
  for (const auto& [number, text] : request.lands) changes.push_back({LandSaveFile::Name(number), text});
  // Settings, maps and lands have one copy each, so a request with nothing else needs no dated
  // folder and leaves the backups as they are.
  if (!request.profile && !request.events) return FileBatch::Commit(root, changes);

  // Has to come before the backups are listed, since it renames folders and would leave the list
  // with names that are gone.
  TryAndLog([&] { BringBackToToday(request.localTime); });
  List<std::string> backups = Backups();
  std::string folder = GetSaveFolder(backups, request.localTime);
  // Every folder holds a whole game, so that deleting the older ones loses nothing.
  auto addOrCarryOver = [&](const std::string& file, const std::optional<std::string>& body) {
    if (body) return changes.push_back({folder + file, Wrap(*body, Hash::Checked)});
    if (Files::Exists(root + folder + file)) return;
    // The text taken over is still wrapped, with its hash, and so goes in as it is.
    if (auto text = NewestIntact(backups, file)) changes.push_back({folder + file, std::move(text)});
  };
  addOrCarryOver(ProfileFile, request.profile);
  addOrCarryOver(EventsFile, request.events);
  FileBatch::Commit(root, changes);
  if (request.isFromOldFiles) {
    ReadBack(root, changes);
    PutOldFilesAside();
  }
  // The list dates from before the commit, so a folder that this save has made is neither counted
  // nor deleted.
  DeleteOldest(backups);
}

// The clock was ahead for a while. Until it is there again, no backup would be old enough for a new one.
void SaveFolder::BringBackToToday(const Date& now) const {
  List<std::string> backups = Backups();
  auto dateOf = [](const std::string& backup) { return *Date::Parse(backup, FOLDER_FORMAT); };
  auto ahead =
      std::ranges::count_if(backups, [&](const std::string& backup) { return dateOf(backup) > now; });
  // Say it is 12:00:00 and three backups are ahead: `next` starts at 11:59:57, and they become
  // 11:59:58, 11:59:59 and 12:00:00. If the newest backup that is not ahead is later than
  // 11:59:57, counting starts from that one instead, or a new name could equal or precede an
  // existing one.
  Date next = now - TimeSpan::FromSeconds(static_cast<double>(ahead));
  if (ahead < backups.Count()) next = std::max(next, dateOf(backups[static_cast<int>(ahead)]));
  // The oldest first: so they stay in their order whenever the power fails.
  for (auto i = static_cast<int>(ahead) - 1; i >= 0; --i) {
    next = next + TimeSpan::FromSeconds(1);
    Files::Rename(root + backups[i], root + next.Print(FOLDER_FORMAT));
  }
  if (ahead > 0) Files::FlushFolder(root);
}

// After a backup of 12:00, a save at 12:59 still goes into its folder and one at 13:00 starts
// another. A backup dated later than `now` gives a negative difference and counts as recent.
std::string SaveFolder::GetSaveFolder(const List<std::string>& backups, const Date& now) const {
  bool isRecent = !backups.empty() && now - *Date::Parse(backups[0], FOLDER_FORMAT) < TimeSpan::FromHours(1);
  return isRecent ? backups[0] : now.Print(FOLDER_FORMAT);
}

std::optional<std::string> SaveFolder::NewestIntact(const List<std::string>& backups,
                                                    const std::string& file) const {
  for (const std::string& folder : backups) {
    if (!Files::IsOrdinaryFile(root + folder + file)) continue;
    try {
      std::string text = Files::Read(root + folder + file, LargestFile);
      // Called for its check alone: a `FormatError` sends the loop on to the next older folder,
      // and the text is returned still wrapped.
      Unwrap(text, Hash::Checked);
      return text;
    } catch (const FormatError&) {
      // An older one may do. What cannot be read at all may be good, and fails the save.
    }
  }
  return std::nullopt;
}

void SaveFolder::DeleteOldest(const List<std::string>& backups) const {
  try {
    // A save that failed leaves an empty folder, which is no backup.
    int kept = 0;
    // An empty folder is deleted without raising `kept`, so it takes no place from a real backup.
    for (const std::string& folder : backups)
      if (Files::Names(root + folder).empty() || ++kept > BACKUPS_COUNT) Files::Delete(root + folder);
  } catch (const IoError&) {
    // The game is saved, and the next save tries again.
  }
}

// ---- what has to yield

std::string SaveFolder::NameForReplaced(const Date& now) const {
  return Files::FreePath(root + ReplacedFolder + now.Print(FOLDER_FORMAT)) + "/";
}

void SaveFolder::CopyGameTo(const std::string& backup, const Date& now) const {
  // A save that is tried again may have replaced the game already.
  if (Files::Exists(backup)) return;
  std::vector<FileBatch::Change> files;
  // Each file is looked for on its own, so the two may come from different backups when the newest
  // has a broken one. With neither intact there is no game to copy.
  for (const std::string& file : {ProfileFile, EventsFile})
    if (auto text = NewestIntact(Backups(), file)) files.push_back({now.Print(FOLDER_FORMAT) + file, text});
  if (files.empty()) return;
  for (const std::string& name : NamesBesideBackups())
    if (Files::IsOrdinaryFile(root + name)) files.push_back({name, Files::Read(root + name)});

  // The backup gets its name when it is whole.
  std::string unfinished = root + ReplacedFolder + "unfinished/";
  Files::Delete(unfinished);
  FileBatch::Commit(unfinished, files);
  Files::Rename(unfinished, backup.substr(0, backup.size() - 1));
  Files::FlushFolder(root + ReplacedFolder);
  DeleteOldestReplaced(backup);
}

void SaveFolder::KeepReplaced(const SaveRequest& game) const {
  std::string backup = NameForReplaced(game.localTime);
  SaveFolder(backup).Write(game);
  DeleteOldestReplaced(backup);
}

void SaveFolder::DeleteOldestReplaced(const std::string& newest) const {
  std::string folder = root + ReplacedFolder;
  List<std::string> older = Files::Names(folder);
  // By a clock that was set back, the newest has the oldest name.
  std::erase_if(older, [&](const std::string& name) {
    return !Date::Parse(name.substr(0, name.find('.')), FOLDER_FORMAT) || folder + name + "/" == newest;
  });
  // `newest` is not in the list but counts towards `ReplacedCount`: with a limit of 5 and 5 older
  // ones, just index 0 goes, which leaves 4 and the newest. The names have to come oldest first.
  for (int i = 0; i <= older.Count() - ReplacedCount; ++i) Files::Delete(folder + older[i]);
}

// All at once: one that was left alone would pass for a whole old game at the next start.
void SaveFolder::PutOldFilesAside() const {
  std::vector<FileBatch::Change> changes;
  for (std::string name : {OldSettings, OldProfile, OldEvents}) {
    if (!Files::Exists(root + name)) continue;
    changes.push_back({name + ".old", Files::Read(root + name)});
    changes.push_back({name, std::nullopt});
  }
  FileBatch::Commit(root, changes);
}

void SaveFolder::KeepDamaged(const std::string& name, std::string_view content) const {
  TryAndLog([&] { Files::Replace(root + DamagedFolder + name, content); });
}

// ---- reading

std::optional<std::string> SaveFolder::FindClosed() const {
  if (Files::IsClosed(root)) return root;
  List<std::string> names = NamesBesideBackups();
  for (const char* old : {OldSettings, OldProfile, OldEvents}) names.push_back(old);
  for (const std::string& backup : Backups())
    for (const std::string& file : {ProfileFile, EventsFile}) names.push_back(backup + file);
  auto closed =
      std::ranges::find_if(names, [&](const std::string& name) { return Files::IsClosed(root + name); });
  return closed == names.end() ? std::nullopt : std::optional(root + *closed);
}

void SaveFolder::ReadSettings(const Reader& read) const {
  ReadFile(SettingsFile, [&](std::string_view text) { read(Unwrap(text, Hash::None)); });
}

// A reader may be called for a backup that is then rejected: if the newest has a good profile but
// broken events, `profile` runs for it and again for the next older one. So each call has to
// replace what the former one left.
bool SaveFolder::ReadGame(const Reader& profile, const Reader& events) const {
  TryAndLog([&] { FileBatch::Settle(root); });
  const List<std::string> backups = Backups();
  auto has = [&](const std::string& name) { return FileBatch::Find(root, name).has_value(); };
  // Somebody may have brought nothing else.
  bool isProfileAlone = std::ranges::none_of(backups, [&](auto& backup) { return has(backup + EventsFile); });
  auto whole = std::ranges::find_if(backups, [&](const std::string& backup) {
    bool hasProfile = ReadHashed(backup + ProfileFile, profile);
    return (isProfileAlone || ReadHashed(backup + EventsFile, events)) && hasProfile;
  });
  // The next save would overwrite the good halves of the newer ones.
  for (auto newer = backups.begin(); newer != whole; ++newer)
    for (const std::string& name : {*newer + ProfileFile, *newer + EventsFile})
      if (auto path = FileBatch::Find(root, name)) TryAndLog([&] { SetAside(*path, name); });
  return whole != backups.end();
}

std::optional<MapStateFile> SaveFolder::ReadMap(int mapNumber) const {
  std::optional<MapStateFile> state;
  // Decoding happens inside the reader, so bytes that are refused with a `GameError` count as a
  // broken file and give nothing.
  ReadFile(MapStateFile::Name(mapNumber),
           [&](std::string_view bytes) { state = MapStateFile::FromBytes(bytes); });
  return state;
}

// Unlike `ReadMap`, this moves nothing aside: an error goes on to the caller and the file stays
// where it is.
std::optional<MapStateFile> SaveFolder::PeekMap(int mapNumber) const {
  std::optional<std::string> path = FileBatch::Find(root, MapStateFile::Name(mapNumber));
  if (!path) return std::nullopt;
  return MapStateFile::FromBytes(Files::Read(*path, LargestFile));
}

std::optional<std::string> SaveFolder::ReadLand(int number) const {
  std::optional<std::string> path = FileBatch::Find(root, LandSaveFile::Name(number));
  return path ? std::optional(Files::Read(*path, LandSaveFile::LargestSize)) : std::nullopt;
}

bool SaveFolder::ReadHashed(const std::string& name, const Reader& read) const {
  return ReadFile(name, [&](std::string_view text) { read(Unwrap(text, Hash::Checked)); });
}

// False stands for a missing file as well as a broken one. A `GameError` from `read` counts as
// damage too, so a reader should throw one just for bad content; errors of other kinds pass
// through.
bool SaveFolder::ReadFile(const std::string& name, const Reader& read) const {
  TryAndLog([&] { FileBatch::Settle(root); });
  std::optional<std::string> path = FileBatch::Find(root, name);
  if (!path) return false;
  try {
    read(Files::Read(*path, LargestFile));
    return true;
  } catch (const GameError& error) {
    EngineLog::Error("Save file " + *path + " broken\n" + error.what());
    TryAndLog([&] { SetAside(*path, name); });
    return false;
  }
}

void SaveFolder::SetAside(const std::string& path, const std::string& name) const {
  // With its slashes replaced, "Settings/settings.bsf" becomes "Settings-settings.bsf", so one
  // folder holds everything and the name still tells where it came from.
  EngineLog::Warning("It is kept as " +
                     Files::SetAside(path, root + DamagedFolder + ReplaceAll(name, "/", "-")));
}
