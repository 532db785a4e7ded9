#pragma once

#include <string>
#include <string_view>

#include "engine/base/error.h"
#include "engine/base/list.h"

class DiskFullError : public IoError {
 public:
  using IoError::IoError;
};

// Files and folders. Each failure is an IoError that says what failed with which file; a DiskFullError when
// there is no room. Pipes and devices are refused. Free space is asked of Application.
namespace Files {

// Far more than any file of ours has.
constexpr size_t UsualLimit = 256 << 20;

bool Exists(const std::string& path);
bool IsFolder(const std::string& path);
bool IsOrdinaryFile(const std::string& path);
// It may be there, but this program is not allowed to read it.
bool IsClosed(const std::string& path);
// With those above it. Nothing happens when it is there.
void MakeFolder(const std::string& path);
// Names without the folder's, in alphabetical order; none when there is no such folder.
List<std::string> Names(const std::string& folder);

// One of more than `maxSize` bytes is a failure too.
std::string Read(const std::string& path, size_t maxSize = UsualLimit);
// A part of it, from this byte on; a place below 0 counts from the end. Less where the file is shorter.
std::string ReadPart(const std::string& path, long long from, size_t size);
// Makes the folder too, and returns when the content is on the disk. A failure can leave a part of it: see
// Replace, and file_batch.h.
void Write(const std::string& path, std::string_view content);
// Makes the folder too. Takes no time; a power cut may cost the last of it.
void Append(const std::string& path, std::string_view content);
// Makes the folder too. The new content takes the place of the old one when it is safe on the disk: neither a
// crash nor a full disk harms what was there.
void Replace(const std::string& path, std::string_view content);
// Makes the folder of `to` too.
void Rename(const std::string& from, const std::string& to);
// For what is damaged: renames it to `wanted`, or to "wanted.2" and so on if that is taken, and says to what.
std::string SetAside(const std::string& path, const std::string& wanted);
std::string FreePath(const std::string& wanted);
// Returns when the names in this folder would outlast a power cut.
void FlushFolder(const std::string& folder);
// A folder goes with everything in it. Nothing happens when there is nothing.
void Delete(const std::string& path);

}  // namespace Files
