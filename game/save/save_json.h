#pragma once

#include <string>
#include <string_view>

struct CloudDataContainer;
struct SaveDataEvents;
struct SaveDataProfile;
struct SaveDataSettings;

// The three records that have a file of their own, as its body, and the cloud's.
namespace SaveJson {

std::string Write(const SaveDataSettings& settings);
std::string Write(const SaveDataProfile& profile);
std::string Write(const SaveDataEvents& events);
// With a profile that is written already in the place of its own. For any thread.
std::string Write(const CloudDataContainer& container, std::string_view profile);

// Checked. Members may be missing or unknown; what is no JSON, or is plainly another record, is a
// FormatError.
SaveDataSettings ReadSettings(std::string_view body);
SaveDataProfile ReadProfile(std::string_view body);
SaveDataEvents ReadEvents(std::string_view body);
CloudDataContainer ReadCloud(std::string_view body);

}  // namespace SaveJson
