/*
 * Each call sets the interface's width to 1000 less the player's UISize, once there are saves.
 */
#include "game/ui/v_ui_resizer.h"

#include "engine/app/screen.h"
#include "game/save/saves_manager.h"

void V_UI_Resizer::CallFixedUpdate() {
  if (SavesManager::Instance)
    Screen::SetInterfaceWidth(static_cast<float>(1000 - SavesManager::Instance->Settings().UISize));
}
