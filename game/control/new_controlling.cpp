#include "game/control/new_controlling.h"

#include "engine/app/fresh_start.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/ships/ship.h"

static const ComponentClass<NewControlling> registered("NewControlling");
static const FreshStart fresh([] { NewControlling::SelectedAmunition = nullptr; });

void NewControlling::Fields(FieldList& f) {
  f.Shared("isDisabledShipRotation", &isDisabledShipRotation);
  f.Shared("isDisabledShipSails", &isDisabledShipSails);
  f.Shared("isDisabledPointToSwim", &isDisabledPointToSwim);
  f.Shared("isDisabledSpyGlass", &isDisabledSpyGlass);
  f.Shared("isDisabledShooting", &isDisabledShooting);
  f.Shared("isDisabledCannonRotation", &isDisabledCannonRotation);
  f.Shared("isDisabledAmmmunitionSwitch", &isDisabledAmmmunitionSwitch);
  f.Shared("isDisabledArtefact", &isDisabledArtefact);
  f.Shared("isDisabledJournalCall", &isDisabledJournalCall);
  f.Shared("isDisabledEnemyShipSpawning", &isDisabledEnemyShipSpawning);
  f.Shared("isDisabledHintHP", &isDisabledHintHP);
  f.Shared("isDisabledHintMorale", &isDisabledHintMorale);
  f.Shared("isIgnoreDisableSpeedUpInRoom", &isIgnoreDisableSpeedUpInRoom);
  f.Shared("ShootRotationL", &ShootRotationL);
  f.Shared("ShootRotationR", &ShootRotationR);
  f.Shared("PressedINC", &PressedINC);
  f.Shared("PressedDEC", &PressedDEC);
  f.Shared("PressedINC_keyb", &PressedINC_keyb);
  f.Shared("PressedDEC_keyb", &PressedDEC_keyb);
  f.Shared("Pressed_Left", &Pressed_Left);
  f.Shared("Pressed_Right", &Pressed_Right);
  f.Shared("SoundScreamBlock", &SoundScreamBlock);
  f.Shared("Player_Wind_Affect_keeper", &Player_Wind_Affect_keeper);
  f.Shared("PointTarget", &PointTarget);
  f.Shared("Patch", &Patch);
  f.Shared("LockPointSea", &LockPointSea);
  f.Shared("EnemyInAGR", &EnemyInAGR);
  f.Shared("EnemyInVISION", &EnemyInVISION);
  f.Shared("timer05", &timer05);
  f.Shared("timer01", &timer01);
  f.Shared("cinematic", &cinematic);
  f.Shared("cinematic_culldown", &cinematic_culldown);
  f.Shared("SelectedAmunition_indexDEC", &SelectedAmunition_indexDEC);
  f.Shared("WIDE", &WIDE);
  f.Shared("PrecissionShootTime", &PrecissionShootTime);
  f.Shared("NoShootsYet", &NoShootsYet);
  f.Shared("zoom", &zoom);
  f.Shared("BlockUnzoomOneFrame", &BlockUnzoomOneFrame);
  f.Shared("AllowDrinkRum", &AllowDrinkRum);
  f.Shared("AllowPlayViolin", &AllowPlayViolin);
  f.Shared("AnyLootAround", &AnyLootAround);
  f.Shared("LinkIt", &LinkIt);
  f.Content("TeamPayment", &NewControlling::TeamPayment);
  f.Content("shturwal", &NewControlling::shturwal);
  f.Content("ArefactBlock", &NewControlling::ArefactBlock);
  f.Content("BoardingResult", &NewControlling::BoardingResult);
}

void NewControlling::OnCreated() { singletone = this; }
void NewControlling::OnFirstRun() {}
void NewControlling::OnFrame() {}
void NewControlling::OnStep() {}
void NewControlling::OnDestroyed() {}

void NewControlling::SetParusSpeed(float) {}
void NewControlling::Set_spd_Icon(int) {}
void NewControlling::Toggle_Speed_Stop() {}
void NewControlling::ExitMouseLook() {}
