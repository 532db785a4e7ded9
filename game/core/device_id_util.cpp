/*
 * Gathers what identifies the device, and turns an IoError over its id into a logged and returned
 * reason.
 */
#include "game/core/device_id_util.h"

#include "engine/app/device.h"
#include "engine/base/error.h"
#include "engine/base/log.h"

DeviceIdUtil::Failure DeviceIdUtil::GetDeviceID(std::string& deviceID) {
  try {
    deviceID = Device::Id();
    return {};
  } catch (const IoError& error) {
    deviceID.clear();
    EngineLog::Error(error.what());
    return error.what();
  }
}

DeviceIdUtil::Failure DeviceIdUtil::GetDeviceInfo(std::string& deviceId, std::string& deviceName,
                                                  std::string& deviceModel) {
  // Name and model are filled in first, so the caller has them even when the id fails.
  deviceName = Device::Name();
  deviceModel = Device::Model();
  return GetDeviceID(deviceId);
}
