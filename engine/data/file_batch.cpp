#include "engine/data/file_batch.h"

#include <set>

#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {

// A line for each file: one of these signs, and its name.
constexpr char Written = '+', Deleted = '-';
const std::string Mark = "batch.mark";
const std::string Waiting = ".next";

struct Entry {
  char sign;
  std::string name;
};

// Whatever a mark holds, it never leads out of its folder.
std::vector<Entry> ReadMark(const std::string& folder) {
  std::vector<Entry> entries;
  if (!Files::IsOrdinaryFile(folder + Mark)) return entries;
  for (const std::string& line : Split(Files::Read(folder + Mark), '\n')) {
    bool isEntry = line.size() > 1 && (line[0] == Written || line[0] == Deleted);
    if (isEntry && line[1] != '.' && line[1] != '/' && line.find("..") == std::string::npos)
      entries.push_back({line[0], line.substr(1)});
  }
  return entries;
}

template <class Named>
void FlushFolders(const std::string& folder, const std::vector<Named>& files) {
  std::set<std::string> below{""};
  for (const Named& file : files) below.insert(file.name.substr(0, file.name.rfind('/') + 1));
  for (const std::string& name : below)
    if (Files::IsFolder(folder + name)) Files::FlushFolder(folder + name);
}

// Every step can be taken twice.
void Finish(const std::string& folder) {
  std::vector<Entry> entries = ReadMark(folder);
  Files::FlushFolder(folder);
  for (const auto& [sign, name] : entries) {
    if (sign == Deleted)
      Files::Delete(folder + name);
    else if (Files::Exists(folder + name + Waiting))
      Files::Rename(folder + name + Waiting, folder + name);
  }
  FlushFolders(folder, entries);
  Files::Delete(folder + Mark);
  // A mark that came back after a power cut would vouch for the half-written files of the next batch.
  Files::FlushFolder(folder);
}

void DropWaiting(const std::string& folder, int levelsBelow) {
  for (const std::string& name : Files::Names(folder)) {
    if (name.ends_with(Waiting))
      Files::Delete(folder + name);
    else if (levelsBelow > 0 && Files::IsFolder(folder + name))
      DropWaiting(folder + name + "/", levelsBelow - 1);
  }
}

}  // namespace

void FileBatch::Commit(const std::string& folder, const std::vector<Change>& changes) {
  Settle(folder);
  std::string mark;
  for (const auto& [name, content] : changes) {
    if (content) Files::Write(folder + name + Waiting, *content);
    mark += (content ? Written : Deleted) + name + '\n';
  }
  FlushFolders(folder, changes);
  Files::Replace(folder + Mark, mark);
  try {
    Finish(folder);
  } catch (const IoError&) {
    // The batch counts all the same: Find sees it, and the next Settle tries again.
  }
}

void FileBatch::Settle(const std::string& folder) {
  if (Files::Exists(folder + Mark)) Finish(folder);
  try {
    DropWaiting(folder, 1);
  } catch (const IoError&) {
    // Files that wait take room, and do no other harm: no mark will ever name them as they are.
  }
}

std::optional<std::string> FileBatch::Find(const std::string& folder, const std::string& name) {
  std::string path = folder + name;
  for (const Entry& entry : ReadMark(folder)) {
    if (entry.name != name) continue;
    if (entry.sign == Deleted) return std::nullopt;
    if (Files::Exists(path + Waiting)) return path + Waiting;
  }
  return Files::Exists(path) ? std::optional(path) : std::nullopt;
}
