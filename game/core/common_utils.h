#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"

// Odds and ends that outlive scenes: numbers as tables write them, files that remote settings send for, and
// the lists of devices on which a service is switched off.
class CommonUtils : public Component {
 public:
  static inline Ref<CommonUtils> Singletone;

  // Point and comma are both the decimal mark, on every device. Anything but a number is a FormatError.
  static float ParseFloat(std::string_view value);
  static double ParseDouble(std::string_view value);

  // A desktop has no Android, and so no level of it and not its store.
  static constexpr int AndroidSDK() { return 0; }
  static constexpr bool isGooglePlayInstalled() { return false; }

  // ---- downloads (common_utils_downloads.cpp). One that fails leaves all as it was.

  // Where a download is kept. The name comes from outside: for one that is more than a name, this is empty.
  static std::string DownloadPath(const std::string& fileName);
  void LoadFileFromURL(const std::string& url, const std::string& fileName);
  // Keeps the last file of the archive, and remembers it as the list of devices.
  void LoadZipFileFromURL(const std::string& url, const std::string& filename);
  // Fetches the list that the remote settings name, unless it is here already.
  void InitDownloadingBlacklistFile();

  // What the list says of this device, such as "firebase"; empty when it is not on it.
  static std::string IsDevicesInDevicesBlacklist(std::string_view model, int androidAPI);
  static bool IsDevicesInApplovineBlacklist(int androidAPI);

  static void Fields(FieldList& f);
  void OnCreated() override;
};
