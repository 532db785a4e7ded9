// The academy's seventh lesson: the spyglass, and an enemy to use it on.

#include "engine/interface/control.h"
#include "game/control/new_controlling.h"
#include "game/ships/ship.h"
#include "game/tutorial/sea_lesson.h"

namespace {

// The spyglass finds an enemy's weak spots, and then she is soon sunk.
class TutorialQuest7 : public SeaLesson {
 private:
  List<Task> Tasks() override;
  std::string_view StatesOfReturn() const override {
    return "05_RestoreProfile 06_EnterToTown 07_WaitForTown 08_GetReward";
  }
  List<std::pair<const char*, int>> Goods() const override { return {{"Zoom03", 1}}; }
  void MeetPartners() override { Call("Пират_2", {0, -15}); }
};

const ComponentClass<TutorialQuest7, SeaLesson> registered("TutorialQuest7");

Ref<Object> WayToSpyglass() { return NewControlling::zoom ? Ref<Object>() : HudButtons::btnZoom()->Owner(); }

}  // namespace

List<LessonCourse::Task> TutorialQuest7::Tasks() {
  return {{.states = "01_SpawnEnemy 02_SetupPlayerAndEnemy 03_WaitForShipExploration",
           .page = "t_quest_7_use_spy_glass",
           .words = "t_quest_7_look",
           .next = WayToSpyglass,
           .free = {&Locks::isDisabledSpyGlass},
           .buttons = {btnZoom},
           .until = [this] { return partners[0].ship->Spoted_weak_areas; },
           .rest = 3,
           .seen = "t_quest_7_seen"},
          {.states = "04_WaitForEnemyDestroyed",
           .page = "t_quest_7_destroy_enemy",
           .words = "t_quest_fire",
           .next = WayToFire,
           .free = HelmAndGunsToSink,
           .buttons = {btnSails, btnShoot},
           .begin =
               [] {
                 if (NewControlling::zoom) NewControlling::SetZoom(false);
               },
           // Nobody has to go home because he aims badly.
           .meanwhile =
               [] {
                 if (!NewControlling::HasAmunition()) Stow("AmmoB02", 50);
               },
           .until = [this] { return partners.empty(); },
           .rest = 3}};
}
