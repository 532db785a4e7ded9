#pragma once

#include <string>
#include <string_view>

struct SaveDataEvents;
struct SaveDataProfile;
struct SaveDataSettings;

// The three records that have a file of their own, as its body.
namespace SaveJson {

std::string Write(const SaveDataSettings& settings);
std::string Write(const SaveDataProfile& profile);
std::string Write(const SaveDataEvents& events);

// Checked. Members may be missing or unknown; what is no JSON, or is plainly another record, is a
// FormatError.
SaveDataSettings ReadSettings(std::string_view body);
SaveDataProfile ReadProfile(std::string_view body);
SaveDataEvents ReadEvents(std::string_view body);

}  // namespace SaveJson
