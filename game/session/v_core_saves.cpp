#include "engine/scene/routine.h"
#include "game/core/log.h"
#include "game/core/v_core.h"
#include "game/session/save_load_utils.h"
#include "game/world/anchorages.h"

namespace {

void Save(const char* name, SaveParts parts, bool force) {
  if (Log::needLogged(Log::Lvl::std)) Log::Out(name + ("(" + parts.Print(",") + ")"));
  SaveLoadUtils::Save(parts, force);
}

Routine SaveAfterAFrame() {
  co_await NextFrame();
  V_Core::GLOBAL_SAVE(true, true, true, true);
}

}  // namespace

void V_Core::GLOBAL_SAVE(bool settings, bool base, bool map, bool quests) {
  Save("GLOBAL_SAVE", {settings, base, map, quests}, false);
}

void V_Core::GLOBAL_SAVE_FORCE(bool settings, bool base, bool map, bool quests) {
  Save("GLOBAL_SAVE_FORCE", {settings, base, map, quests}, true);
}

void V_Core::GLOBAL_LOAD(bool settings, bool base, bool map, bool quests) {
  if (IsLogoSceneFinished) SaveLoadUtils::Load({settings, base, map, quests});
}

void V_Core::SaveOnNextFrame() { Start(SaveAfterAFrame()); }

Vec2 V_Core::GetDefaultShipPosition(int mapNumber) {
  constexpr int ofLessons = -1;
  if (mapNumber == ofLessons) return LessonAnchorage;
  bool isSea = mapNumber >= 0 && mapNumber < static_cast<int>(std::size(FirstAnchorages));
  return isSea ? FirstAnchorages[mapNumber] : Vec2{};
}
