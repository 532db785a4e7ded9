#include "game/save/sea_pay.h"

#include "game/save/saves_manager.h"

int SeaPay::Here(int gold) {
  constexpr int first = 0;
  return Of(gold, SavesManager::Profile() ? SavesManager::Profile()->map.currentMapNumber : first);
}
