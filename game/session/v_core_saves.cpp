/*
 * Passes requests to save or load on to SaveLoadUtils, with a switch for each of the four parts
 * settings, base, map and quests, and gives the ship's default place on a map.
 */
#include "engine/scene/routine.h"
#include "game/core/log.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/session/save_load_utils.h"
#include "game/world/anchorages.h"

namespace {

void LogRequest(const char* name, SaveParts parts) {
  // Checked first, so that the text is not put together for nothing.
  if (Log::needLogged(Log::Lvl::std)) Log::Out(name + ("(" + parts.Print(",") + ")"));
}

Routine SaveAfterAFrame() {
  co_await NextFrame();
  SaveGame();
}

}  // namespace

void SaveGame() { V_Core::GLOBAL_SAVE(true, true, true, true); }

void V_Core::GLOBAL_SAVE(bool settings, bool base, bool map, bool quests) {
  SaveParts parts{settings, base, map, quests};
  LogRequest("GLOBAL_SAVE", parts);
  SaveLoadUtils::Save(parts);
}

void V_Core::GLOBAL_SAVE_FORCE(bool settings, bool base, bool map, bool quests) {
  SaveParts parts{settings, base, map, quests};
  LogRequest("GLOBAL_SAVE_FORCE", parts);
  SaveLoadUtils::SaveAtOnce(parts);
}

void NoteSea() { SaveLoadUtils::NoteSea(); }

void V_Core::GLOBAL_LOAD(bool settings, bool base, bool map, bool quests) {
  // Before the logo scene is finished the request is dropped, not put off.
  if (IsLogoSceneFinished) SaveLoadUtils::Load({settings, base, map, quests});
}

void V_Core::SaveOnNextFrame() { Start(SaveAfterAFrame()); }

Vec2 V_Core::GetDefaultShipPosition(int mapNumber) {
  constexpr int ofLessons = -1;
  if (mapNumber == ofLessons) return LessonAnchorage;
  // Numbers outside the table give the zero vector: with 5 anchorages, 0 to 4 are seas and 5 is
  // not.
  bool isSea = mapNumber >= 0 && mapNumber < static_cast<int>(std::size(FirstAnchorages));
  return isSea ? FirstAnchorages[mapNumber] : Vec2{};
}
