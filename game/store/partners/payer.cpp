/*
 * Keeps the player's ids in a file of the data folder, one on each line, and makes that file when
 * it is missing or holds none.
 */
#include "game/store/partners/payer.h"

#include <algorithm>

#include "engine/app/application.h"
#include "engine/app/device.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/preferences.h"

namespace {

// Earlier versions have paid by the id of the device, which the menu shows. These preferences tell of it.
bool HasPaidByDevice() {
  constexpr const char* traces[] = {"open_payments_YMoney", "open_payments_YandexPay", "web_shop_orders"};
  return std::ranges::any_of(traces, &Preferences::Has);
}

List<Payer> Read(const std::string& file) {
  List<Payer> payers;
  if (!Files::Exists(file)) return payers;
  for (const std::string& line : SplitLines(Files::Read(file)))
    if (std::string_view id = Trim(line); !id.empty()) payers.push_back({std::string(id), !payers.empty()});
  return payers;
}

}  // namespace

List<Payer> Payer::All() {
  try {
    const std::string file = Application::DataFolder() + File;
    List<Payer> payers = Read(file);
    if (!payers.empty()) return payers;
    // The new id has to stand first, since Read takes each later line for a former payer. The id
    // of the device follows only where old payments were made under it, so that they are still
    // found. What is returned is read back from the file, not from memory.
    Files::Replace(file, Device::NewId() + "\n" + (HasPaidByDevice() ? Device::Id() + "\n" : ""));
    return Read(file);
  } catch (const IoError& error) {
    EngineLog::Error(std::string("Nothing can be paid: ") + error.what());
    // One payer without an id, so that Now() still has a first element to take.
    return {{}};
  }
}
