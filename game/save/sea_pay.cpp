#include "game/save/sea_pay.h"

#include "game/save/saves_manager.h"

int SeaPay::Here(int gold) { return Of(gold, SavesManager::Profile()->map.currentMapNumber); }
