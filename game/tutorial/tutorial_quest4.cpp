// The academy's fourth lesson: three kinds of shot, and a boarding.

#include <algorithm>
#include <string_view>
#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/core/in_game_events.h"
#include "game/core/now.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/save/ammunition.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship.h"
#include "game/tutorial/sea_lesson.h"
#include "game/ui/introductions.h"

namespace {

constexpr const char *Grapeshot = "AmmoS02", *ChainShot = "AmmoK02";

// Each kind of shot has its use: grapeshot thins her crew, chain shot takes her sails, and then she can be
// boarded.
class TutorialQuest4 : public SeaLesson {
 private:
  List<Task> Tasks() override;
  std::string_view StatesOfReturn() const override {
    return "17_RestoreProfile 18_EnterToTown 19_WaitForTown 20_GiveReward";
  }
  List<std::pair<const char*, int>> Goods() const override { return {{ChainShot, 150}}; }
  void MeetPartners() override;
  Locks Locked() const override;
  void QuestLogic() override;
  void ClearAway() override;

  Task Load(std::string_view states, const char* page, const char* words, const char* shot) const;
  Task Fire(std::string_view states, const char* page, const char* seen);
  // What the event carries is of no use here; that a shot was fired is enough.
  void HearVolley(InGameEventValue) { hasFired = true; }
  void Weaken() const;

  // The share of her full sails that Weaken leaves her. It stays at 0.2 until the chain shot has
  // been fired, and then a task lowers it to 0.05.
  float sailsLeft = 0.2f;
  bool hasFired = false;
};

const ComponentClass<TutorialQuest4, SeaLesson> registered("TutorialQuest4");

bool IsLoaded(const char* shot) {
  return NewControlling::SelectedAmunition && NewControlling::SelectedAmunition->_ID == shot;
}

// The way to it: the button that opens the list, and then its place there.
Ref<Object> WayTo(const char* shot) {
  const NewControlling& helm = *NewControlling::singletone;
  // While the list is closed its entries cannot be touched, so the button that opens it comes
  // first.
  if (!helm.AmunList_group->IsActive()) return HudButtons::btnChooseAmmunition()->Owner();
  for (int entry = 0; entry < helm.AmunList.Count(); ++entry) {
    // Entry and index run in parallel: the place in AmunList tells which index of ammunition it
    // stands for. There may be no goods behind an index, hence the test for null below.
    const Tovar* goods = AmmunitionIn(*SavesManager::Profile(), helm.Potencial_Amun_Index[entry]);
    if (helm.AmunList[entry]->IsActive() && goods && goods->_ID == shot) return helm.AmunList[entry];
  }
  // The list is an older one.
  return HudButtons::btnChooseAmmunition()->Owner();
}

// One full chest is enough. With no chests at all the answer is false, and the task of leaving her
// does not hold him up.
bool IsChestLeft() {
  for (const ChestOpening& chest : World::All<ChestOpening>())
    if (chest.IsFull()) return true;
  return false;
}

}  // namespace

void TutorialQuest4::MeetPartners() {
  Call("Пират_туториал", {0, -6});
  // Call has to come first, for it puts her into partners.
  partners[0].ship->Ship_TargetSpeed = 0.1f;
  InGameEventManager::Subsribe(InGameEvents::OnPlayerShoot, Hears<&TutorialQuest4::HearVolley>(this));
}

void TutorialQuest4::ClearAway() {
  // It must name the same event and handler as the subscription in MeetPartners. The handler is
  // bound to this lesson, and a volley heard after its end would reach an object that may be gone.
  InGameEventManager::Unsubsribe(InGameEvents::OnPlayerShoot, Hears<&TutorialQuest4::HearVolley>(this));
}

Locks TutorialQuest4::Locked() const {
  // The base lesson's locks are kept and two are added. The one on the exit is lifted again by the
  // last two tasks, once the boarding is over.
  Locks wanted = SeaLesson::Locked();
  wanted.isLockedMyCaptainHP = wanted.isLockExitArea = true;
  return wanted;
}

// She has lost most of her men and of her canvas in another lesson, and mends nothing.
void TutorialQuest4::Weaken() const {
  constexpr float menLeft = 0.2f;
  // The boarding task empties partners, and from then on there is nothing to do here.
  for (const PartnerShip& partner : partners) {
    Ref<Ship> enemy = partner.ship;
    if (!enemy) continue;
    int men = RoundEven(static_cast<float>(enemy->Max_HP_team) * menLeft);
    int sails = RoundEven(static_cast<float>(enemy->Max_HP_parus) * sailsLeft);
    // Within both limits nothing is written, which spares the two refreshes below on most passes.
    if (enemy->team_HP <= men && enemy->parus_HP <= sails) continue;
    // The smaller value is kept, so losses from his own shots stand: 15 men remain 15 under a
    // limit of 20.
    enemy->team_HP = std::min<int>(enemy->team_HP, men);
    enemy->parus_HP = std::min<int>(enemy->parus_HP, sails);
    enemy->RefreshDebuffs();
    enemy->RefreshShipDamageView();
  }
}

void TutorialQuest4::QuestLogic() {
  // Before the base logic, so that the tasks it runs find her already weakened.
  Weaken();
  SeaLesson::QuestLogic();
}

// ---- its tasks

LessonCourse::Task TutorialQuest4::Load(std::string_view states, const char* page, const char* words,
                                        const char* shot) const {
  // What counts is the shot that is loaded, not the way it was chosen, so the task also ends if he
  // had loaded it before. Time stands still while he looks for it in the list.
  return {.states = states,
          .page = page,
          .words = words,
          .next = [shot] { return WayTo(shot); },
          .free = {&Locks::isDisabledAmmunitionSwitch},
          .stopsTime = true,
          .until = [shot] { return IsLoaded(shot); }};
}

LessonCourse::Task TutorialQuest4::Fire(std::string_view states, const char* page, const char* seen) {
  // With a remark to read, the rest lasts 1.5 + 2 = 3.5 seconds; without one, only the 1.5 until
  // the balls have hit. The flag is cleared at the start of each such task, or the volley of
  // grapeshot would also count as the one of chain shot.
  constexpr float untilBallsHaveHit = 1.5f, toRead = 2;
  return {.states = states,
          .page = page,
          .words = "t_quest_fire",
          .next = WayToFire,
          .free = HelmAndGuns,
          .buttons = {btnSails, btnShoot},
          .begin = [this] { hasFired = false; },
          .until = [this] { return hasFired; },
          .rest = untilBallsHaveHit + (seen ? toRead : 0),
          .seen = seen};
}

List<LessonCourse::Task> TutorialQuest4::Tasks() {
  // Her sails are freed from the task after the chain shot onwards. That same task lowers
  // sailsLeft, is fulfilled at once and only rests 3 seconds, so the damage is seen after the
  // volley and not before it.
  constexpr auto sailsOfEnemy = &Locks::isLockedEnemyShipParusHP;
  return {{.states = "01_SpawnEnemy 02_SetupPlayerAndEnemy", .until = Now::Fight},
          Load("03_ChooseAmmunitionShrapnel 04_ChooseShrapnel", "t_quest_4_shrapnel",
               "t_quest_4_load_grapeshot", Grapeshot),
          Fire("05_ShowMessageShootShrapnel 06_WaitForTheShotShrapnel", "t_quest_4_shoot_shrapnel",
               "t_quest_4_seen_crew"),
          Load("07_ShowMessageChooseKnippel 08_ChooseAmmunitionKnippel 09_ChooseKnippel",
               "t_quest_4_knippeli", "t_quest_4_load_chain", ChainShot),
          Fire("10_ShowMessageShootKnippel", "t_quest_4_shoot_knippel", nullptr),
          {.states = "11_WaitForTheShotKnippel",
           .free = {sailsOfEnemy},
           .begin = [this] { sailsLeft = 0.05f; },
           .until = [] { return true; },
           .rest = 3,
           .seen = "t_quest_4_seen_sails"},
          {.states = "12_ShowMessageForBoarding",
           .page = "t_quest_4_start_abordage",
           .words = "t_quest_4_board",
           .next = WayToSail,
           .free = {sailsOfEnemy, &Locks::isDisabledAbordage, &Locks::isDisabledShipRotation,
                    &Locks::isDisabledShipSails, &Locks::isDisabledPointToSwim},
           .buttons = {btnSails},
           // The page has told him of it: the ring need not wait for another time.
           .begin = [] { Introductions::Meet(Topic::Boarding); },
           .until = [] { return Explore::AbordageMode; }},
          {.states = "13_BoardingProcess",
           .words = "t_quest_4_fight",
           .begin = [this] { partners = {}; },  // nobody needs her after that
           .until = [] { return Explore::BoardingFinished; }},
          {.states = "15_WaitForPlayerSelectReward",
           .next = [] { return Ref<Object>(NewControlling::singletone->TrophyShipIcon->Owner()); },
           .until = [] { return !Now::BoardingResult(); }},
          {.page = "t_quest_4_leave_ship",
           .words = "t_quest_4_leave",
           .free = {&Locks::isLockExitArea},
           .until = [] { return !Explore::AbordageMode || !IsChestLeft(); }},
          {.states = "16_OpenMap", .words = "t_quest_4_back", .free = {&Locks::isLockExitArea}, .until = [] {
             // If he left her with chests still full, the task before this one ended for the same
             // reason, and this one is fulfilled at once.
             return !Explore::AbordageMode;
           }}};
}
