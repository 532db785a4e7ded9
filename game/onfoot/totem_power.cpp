/*
 * Decides which of nine powers a landing promises, grants it, and sets the two event pages that
 * tell of success or failure. AwaitTotEnergy carries the choice from PromisePower to EnaTotPow.
 */
#include "game/onfoot/totem_power.h"

#include <string_view>

#include "game/core/chance.h"
#include "game/events/events.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"

namespace {

constexpr int Powers = 9;

struct Promise {
  std::string_view island;
  int power;
};
constexpr Promise promises[] = {{"DLC_Land_1", 3},  {"DLC_Land_2", 4},  {"DLC_Land_3", 5},
                                {"DLC_Land_4", 0},  {"DLC_Land_5", 1},  {"DLC_Land_6", 2},
                                {"DLC_Land_7", 6},  {"DLC_Land_8", 7},  {"DLC_Land_9", 8},
                                {"DLC_Land_10", 1}, {"DLC_Land_11", 4}, {"DLC_Land_12", 8}};

void Tell(std::string_view script, bool isTrue) {
  for (const auto& event : Events::NewEventsList())
    if (event->ID == script) {
      event->ENABLE = isTrue ? 1 : 0;
      event->MoveTo(0);
    }
}

}  // namespace

void TotemPower::PromisePower() {
  // The draw comes first and stays if he has not landed, or if the landing is not in the table; a
  // listed island overrides it.
  AwaitTotEnergy = Chance::encounters.Range(0, Powers);
  if (!Landings::IsCalled()) return;
  for (const Promise& promise : promises)
    if (Landings::ExploreAnsver->ID == promise.island) AwaitTotEnergy = promise.power;
}

void TotemPower::EnaTotPow(bool Get) {
  // Without a promise one is made now, since GrantPower uses the number as an index and -1 would
  // lie before the first entry.
  if (AwaitTotEnergy < 0) PromisePower();
  if (Get) GrantPower(AwaitTotEnergy);
  // Both are told each time, so that the page of an earlier outcome is switched off.
  Tell("DLC_TotPowerGET", Get);
  Tell("DLC_TotPowerFAIL", !Get);
}

void TotemPower::GrantPower(int power) {
  // The hours are set, not added: a power that still has 50 left goes back to 140.
  SavesManager::Profile()->totemBuffs[power] = PowerHours;
  ConfigPanel::Singleton->RefreshBufs();
}
