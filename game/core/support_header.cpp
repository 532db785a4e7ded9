/*
 * Describes the device and the game's first start in plain lines, which Log::GetLogStrings can put
 * before the history. What cannot be told appears as "unknown", so the lines keep their number and
 * order.
 */
#include "game/core/support_header.h"

#include "engine/app/device.h"
#include "engine/base/text.h"
#include "game/core/analytics.h"
#include "game/core/device_id_util.h"
#include "game/save/saves_manager.h"

namespace {

constexpr const char* SupportContact = "support@brisvel.example";

std::string Known(const std::string& text) { return text.empty() ? "unknown" : text; }
// Zero and less count as not known. A processor of 2400 MHz with 8 cores gives "2400MHz x8".
std::string Known(int number) { return Known(number > 0 ? ToText(number) : ""); }

std::string FirstStart() {
  const SaveDataProfile* profile = SavesManager::Profile();
  // No profile, or a date still at its default, gives an empty text, which Known turns into
  // "unknown".
  if (!profile || profile->analitics.FirstGameStartTime == Date()) return {};
  return profile->analitics.FirstGameStartTime.Print("yyyy-MM-dd HH:mm:ss");
}

}  // namespace

std::string SupportHeader() {
  std::string id, name, model;
  DeviceIdUtil::GetDeviceInfo(id, name, model);
  Device::GraphicsCard card = Device::Graphics();
  const std::string lines[] = {
      SupportContact,
      "---",
      "country: " + Known(Analytics::country),
      Known(FirstStart()),
      "devId: " + Known(id),
      "model: " + Known(model),
      "name: " + Known(name),
      "type: Desktop",
      "os: " + Known(Device::System()),
      "cpu: " + Known(Device::Processor()),
      Known(Device::ProcessorMegahertz()) + "MHz x" + Known(Device::ProcessorCount()),
      "mem: " + Known(Device::MemoryMegabytes()),
      "",
      "gfx",
      "name: " + Known(card.name),
      "type: OpenGL ES",
      "vendor: " + Known(card.vendor),
      "version: " + Known(card.version),
      "mem: unknown",  // OpenGL ES does not tell
      "---",
  };
  std::string header;
  // The last line ends with a break too, so the history starts on its own line.
  for (const std::string& line : lines) header += line + "\n";
  return header;
}
