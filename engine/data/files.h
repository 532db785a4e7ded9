#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"

// Files and folders. Each failure is an IoError that says what failed with which file. Free space is asked of
// Application.
namespace Files {

bool Exists(const std::string& path);
bool IsFolder(const std::string& path);
// Names without the folder's, in alphabetical order; none when there is no such folder.
List<std::string> Names(const std::string& folder);

std::string Read(const std::string& path);
// Makes the folder too. The new content takes the place of the old one when it is safe on the disk: neither a
// crash nor a full disk harms what was there.
void Replace(const std::string& path, std::string_view content);
void Rename(const std::string& from, const std::string& to);
// A folder goes with everything in it. Nothing happens when there is nothing.
void Delete(const std::string& path);

}  // namespace Files
