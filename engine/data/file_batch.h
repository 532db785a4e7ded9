#pragma once

#include <optional>
#include <string>
#include <vector>

// Changes several files of a folder as one: whenever the program dies or the disk refuses, they are all new
// or all old.
//
// The new contents are written beside the old ones. Then a mark lists them, and from that moment the batch
// counts; then they are renamed, and the mark goes. Folders end with "/"; a name is a file in the folder, or
// in a folder just below it.
namespace FileBatch {

struct Change {
  std::string name;
  std::optional<std::string> content;  // none deletes the file
};

// After an IoError all files are old.
void Commit(const std::string& folder, const std::vector<Change>& changes);

// Finishes a batch that has its mark, and drops one that has not. An IoError when the disk does not allow it.
void Settle(const std::string& folder);

// The path that holds a file's content, even in the middle of a batch that cannot be finished. None when
// there is no such file.
std::optional<std::string> Find(const std::string& folder, const std::string& name);

}  // namespace FileBatch
