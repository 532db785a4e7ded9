#pragma once

// The conversion of saves from before the backup folders will live here. Until then they stay untouched.
namespace OldSaves {

// True when there were some, and their settings, profile and progress are now installed and saved.
inline bool Convert() { return false; }

}  // namespace OldSaves
