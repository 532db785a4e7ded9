// The academy's eighth lesson: what helps where no gun does.

#include "engine/interface/control.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/tutorial/sea_lesson.h"

namespace {

constexpr const char *Partner = "Пират_2", *Artefact = "Artef_weak_5";

// Fire falls from the sky at the touch of a button, and no gun is needed.
class TutorialQuest8 : public SeaLesson {
 private:
  List<Task> Tasks() override;
  std::string_view StatesOfReturn() const override {
    return "11_Final 08_EnterToTown 09_WaitForTown 10_GetReward";
  }
  List<std::pair<const char*, int>> Goods() const override { return {{Artefact, 1}}; }
  void MeetPartners() override { Call(Partner, {0, -10}); }
  void ClearAway() override;

  Task SinkThem(std::string_view states, const char* page) const;
  // One use of the artefact is enough for each of them.
  void MakeFrail() const;
};

const ComponentClass<TutorialQuest8, SeaLesson> registered("TutorialQuest8");

Ref<Object> WayToArtefact() {
  bool isReady = !NewControlling::zoom && NewControlling::singletone->Artefact_ICON[0]->interactable;
  return isReady ? HudButtons::btnArtefact0()->Owner() : Ref<Object>();
}

// It comes back with time and hits, and there are no hits here.
void RefillEnergy() {
  int& energy = SavesManager::Profile()->currentArtefactPower;
  if (energy >= HelmState::EnergyCostAt(0)) return;
  energy = FittedShip::__ArtefMagicMax;
  ShipNews::ArtefactsChanged.Raise();
}

}  // namespace

void TutorialQuest8::MakeFrail() const {
  int enough = FindTovar(TowarListLoad::singletone->Tovars, Artefact)->_damage_case;
  for (const PartnerShip& partner : partners)
    if (partner.ship && partner.ship->case_HP > enough) partner.ship->case_HP = enough;
}

// The button would go on waiting for the lent one.
void TutorialQuest8::ClearAway() {
  btnArtefact0()->interactable = true;
  NewControlling::singletone->CheckArtefactEnabing();
}

LessonCourse::Task TutorialQuest8::SinkThem(std::string_view states, const char* page) const {
  return {
      .states = states,
      .page = page,
      .words = "t_quest_8_use",
      .next = WayToArtefact,
      .free = {&Locks::isDisabledArtefact, &Locks::isLockedEnemyShipCaseHP, &Locks::isLockedEnemyShipTeamHP},
      .begin = [] { NewControlling::singletone->CheckArtefactEnabing(); },
      .meanwhile =
          [this] {
            RefillEnergy();
            MakeFrail();
          },
      .until = [this] { return partners.empty(); },
      .rest = 2};
}

List<LessonCourse::Task> TutorialQuest8::Tasks() {
  return {SinkThem("01_SpawnFirstEnemy 02_SetupPlayerAndEnemy 03_WaitForPlayerUseArtefact",
                   "t_quest_8_use_artefact"),
          {.states = "04_SetupEnemies 05_RotateCameraTowardsEnemies",
           .page = "t_quest_8_reload_artefact",
           .begin =
               [this] {
                 Call(Partner, {-6, -4});
                 Call(Partner, {9, -4});
               },
           .meanwhile = [this] { MakeFrail(); },
           .until = Now::Fight,
           .rest = 1.5f},
          SinkThem("06_WaitForEnemiesDestroyed", "t_quest_8_destroy_ships")};
}
