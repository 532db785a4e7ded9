#pragma once

#include <optional>
#include <string>

// Who this device is, for the settings screen and for signing in to payments. Nothing is thrown: when the id
// cannot be had, it stays empty and the reason comes back.
namespace DeviceIdUtil {

using Failure = std::optional<std::string>;

Failure GetDeviceID(std::string& deviceID);
Failure GetDeviceInfo(std::string& deviceId, std::string& deviceName, std::string& deviceModel);

}  // namespace DeviceIdUtil
