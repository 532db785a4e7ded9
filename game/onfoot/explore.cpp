#include "game/onfoot/explore.h"

#include "engine/app/fresh_start.h"
#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/crew/team_managment_new.h"
#include "game/onfoot/land_shoot.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"
#include "game/ships/spoils.h"
#include "game/world/weather_controller.h"

static const ComponentClass<Explore> registered("Explore");
static const FreshStart fresh([] {
  Explore::ExploreAnsver = Explore::QuestExploreAnsver = Explore::ArenaAnsver = nullptr;
});

namespace {

// What the captain's arms and skill add to the blows that his ship's men deal anyway.
float CaptainsShare() {
  const Tovar* hull = ConfigPanel::Singleton->GetMyShipTovar();
  if (!hull) return 1;
  float bare = static_cast<float>(hull->_AbordDamage_min + hull->_AbordDamage_max);
  return static_cast<float>(ConfigPanel::__AbordDamage_min + ConfigPanel::__AbordDamage_max) /
         std::max(bare, 1.0f);
}

float DrawForce(const Ship& ship) {
  float force = static_cast<float>(ship.team_HP.Get()) * Chance::crew.Range(0.7f, 1.3f);
  return ship.is_Me ? force * CaptainsShare() : force;
}

void Tally(int_z SaveDataStatistics::*boardings) {
  int_z& count = SavesManager::Profile()->statistics.*boardings;
  count = CappedSum(count, 1);
}

// On the side where she is, bow to stern, and both at rest.
void LayAlongside(Ship& enemy, Ship& mine) {
  constexpr float fenders = 0.04f;
  float beams = mine.Get<Buoyancy>()->size.x + enemy.Get<Buoyancy>()->size.x;
  float side = mine.Owner().ToLocal(enemy.Owner().Position()).x < 0 ? -1 : 1;
  Quat heading = Quat::Yaw(mine.Ship_RotationCurr360);
  mine.Owner().SetRotation(heading);
  enemy.Owner().SetRotation(heading * Quat::Yaw(180));
  enemy.Owner().SetPosition(mine.Owner().ToWorld(Right * (side * (beams / 2 + fenders))));
  for (Ship* ship : {&mine, &enemy}) {
    ship->Get<Buoyancy>()->InitializeHeight();
    ship->rigidBody->velocity = ship->rigidBody->spin = {};
  }
}

void PlayOnDeck(Asset<Sound> sound) {
  V_Sound_Music::PlayClipAt(sound, B_Core::MyShip->Owner().Position(), 0.9f, 3, 20);
}

}  // namespace

void Explore::Fields(FieldList& f) {
  f.Shared("ExploreMode", &ExploreMode);
  f.Shared("AbordageMode", &AbordageMode);
  f.Shared("Level_Type", &Level_Type);
  f.Shared("PlayerExitFromLocation", &PlayerExitFromLocation);
  f.Content("TotPowIcons", &Explore::TotPowIcons);
  f.Content("CrewTemplate", &Explore::CrewTemplate).Optional();
  f.Content("ZombieCrewTemplateList", &Explore::ZombieCrewTemplateList).Optional();
  f.Content("CrewTemplateSkel", &Explore::CrewTemplateSkel).Optional();
  f.Content("BoardingSound", &Explore::BoardingSound);
  f.Content("VictoryCrowd", &Explore::VictoryCrowd);
  f.Game("FREE_EXPLORE", &Explore::FREE_EXPLORE);
}

void Explore::WarnFighters(Vec3 spot) {
  Asset<Template> mark = Singletone->HitFromShipTelegraph;
  if (!mark) return;
  LandShoot& strike = *World::Copy(*mark, Pose{spot + Up * 0.005f, {}})->Get<LandShoot>();
  strike.shoot = true;
  strike.timer = 1.2f;
}

// ---- a boarding

void Explore::InitBoarding() {
  Ship& mine = *B_Core::MyShip;
  Ref<Ship> enemy = mine.UnderAbordage;
  // The last ball before the grappling may have settled it.
  if (!enemy || enemy->DEFEATED || mine.DEFEATED) return Singletone->ExitBoarding(true, true);

  NewControlling::SetZoom(false);
  NewControlling::singletone->Toggle_Speed_Stop();
  for (Ship* ship : {&mine, enemy.Get()}) {
    ship->HideBoardingAreas();
    ship->Ship_CurrentSpeed = ship->Ship_TargetSpeed = 0;
    ship->SailsRefresh();
  }
  LayAlongside(*enemy, mine);
  WeatherController::SetWeather(false);
  PlayOnDeck(Singletone->BoardingSound);
  float ours = DrawForce(mine), theirs = DrawForce(*enemy);
  ours >= theirs ? Singletone->WinBoarding(*enemy) : Singletone->LoseBoarding();
}

void Explore::WinBoarding(Ship& prize) {
  PlayOnDeck(VictoryCrowd);
  Tally(&SaveDataStatistics::abordagesTotal);
  prize.CountItQuest(true, true, true);
  NewControlling::singletone->WasUnderBoarding = prize;
  ActivateAbordageFinalPanel();
}

void Explore::LoseBoarding() {
  Tally(&SaveDataStatistics::abordagesFailed);
  B_Core::MyShip->team_HP = 0;
  ExitBoarding(true, true);
}

void Explore::ActivateAbordageFinalPanel() {
  NewControlling& helm = *NewControlling::singletone;
  const ShipState &mine = *B_Core::MyShip, &prize = *helm.WasUnderBoarding;
  bool isWhole = mine.case_HP >= mine.Max_HP_case && mine.parus_HP >= mine.Max_HP_parus;
  helm.BRcannotRepair->SetActive(isWhole || prize.isDisabledRepair);
  helm.BRcannotDobor->SetActive(Team_managment_new::FreeBerths() <= 0 || prize.isDisabledRecruitment);

  const Tovar* trophy = Spoils::TrophyOf(prize);
  if (trophy) Analytics::EventShipAchieved(trophy->_ID);
  ConfigPanel::SetIconTovar(trophy, helm.TrophyShipIcon, false);
  helm.BoardingResult->SetActive(true);
  // Another player's ship is nobody's to keep.
  if (prize.is_PlayerAI) helm.EndBoardingWithDestroy();
}

void Explore::ExitBoarding(bool /*changeCamera*/, bool /*victory*/) {
  NewControlling::singletone->BoardingResult->SetActive(false);
  Ref<Ship> mine = B_Core::MyShip;
  if (!mine) return;
  for (Ref<Ship> ship : {mine->UnderAbordage, mine}) {
    if (!ship) continue;
    ship->UnderAbordage = nullptr;
    ship->HideBoardingAreas();
  }
}
