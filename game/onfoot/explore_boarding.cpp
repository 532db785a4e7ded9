// A fight on the decks of two ships, from the black screen before it to the one behind it.

#include <cmath>
#include <limits>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/catalogue/tovar.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/crew/team_managment_new.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/boarding_crews.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/side_by_side.h"
#include "game/onfoot/skeleton.h"
#include "game/outfit/config_panel.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/spoils.h"
#include "game/ui/v_black_screen.h"
#include "game/world/weather_controller.h"

namespace {

constexpr float WholeDeck = 2.42f;  // so far fighters see each other

void Tally(int_z SaveDataStatistics::*boardings) {
  int_z& count = SavesManager::Profile()->statistics.*boardings;
  count = CappedSum(count, 1);
}

}  // namespace

void Explore::InitBoarding() {
  Ref<Ship> mine = B_Core::MyShip, enemy = mine ? mine->UnderAbordage : nullptr;
  // The last ball before the grappling may have settled it.
  if (!enemy || enemy->DEFEATED || mine->DEFEATED) return Singletone->ExitBoarding(true, true);

  NewControlling::SetZoom(false);
  Auto_camera::LeaveSpecialViews();
  V_Core::SetSlowMo(1);
  ForgetFight();
  ExploreMode = AbordageMode = Singletone->NoDeaths = true;
  Level_Type = ExploreLevelName::None;
  AgrRadius = WholeDeck;

  SideBySide::Lash(*mine, *enemy);
  BoardingCrews::MusterPlayersMen(*mine);
  BoardingCrews::MusterEnemies(*enemy);
  Singletone->PlaceChests(*enemy);
  BringCaptain(*mine);
  WeatherController::SetWeather(false);
  V_Sound_Music::playTrack(Chance::show.Range(0, 2) == 0 ? 15 : 16);
  Singletone->BoardingSound->Play();
}

// So far before his wheel that whoever looks over his right shoulder stands before it too, on the same deck,
// and on that side of the masts where the enemy is.
void Explore::BringCaptain(const Ship& mine) {
  constexpr float beforeHelm = 0.26f, fromMasts = 0.06f, shoulder = 0.016f, behind = 0.18f, sheer = 0.03f,
                  step = 0.02f;
  const Object& deck = mine.Owner();
  float aside = fromMasts * SideBySide::SideOf(mine.UnderAbordage->Owner(), deck) + shoulder;
  Vec3 aft = deck.ForwardAxis(), place = mine.FirstPersonCampos->Position() - aft * beforeHelm;
  place += deck.RightAxis() * (aside - deck.ToLocal(place).x);
  auto rise = [&] {
    return CharacterMovementOnShip(place + aft * behind, 0).y - CharacterMovementOnShip(place, 0).y;
  };
  while (rise() > sheer) place -= aft * step;
  float yaw = mine.Owner().Euler().y + 180;
  CaptainOnFoot::Come(CharacterMovementOnShip(place, 0), yaw);
  V_camera::ChangeCamera(V_camera::CameraOnFoot);
  ShoulderView::singleton->LookAlong(yaw);
  CaptainChoice::Ask();
}

void Explore::PlaceChests(const Ship& prize) const {
  for (const Ref<Object>& place : prize.LootChests)
    World::Copy(*DeckChest, Pose{place->Position(), place->Rotation()});
}

void Explore::RefreshForcesBar() {
  ours = theirs = {};
  if (Hero::IsFighting()) ours = {1, Hero::health};
  for (const Ref<Skeleton>& fighter : AllEnemOrAllay) {
    if (!fighter || fighter->HP <= 0) continue;
    DeckForce& side = fighter->Allay ? ours : theirs;
    side.health += fighter->HP;
    ++side.men;
  }
  if (BoardingFinished) return;
  // Nobody has to look for the last ones.
  constexpr int against = 3;  // of his for each of them
  if (theirs.men == 1 || theirs.men * against <= ours.men) keepsPosts = false;
  if (theirs.men == 0)
    Singletone->WinBoarding();
  else if (ours.men == 0)
    Singletone->LoseBoarding();
}

void Explore::WinBoarding() {
  BoardingFinished = true;
  V_Core::SetSlowMo(1);
  BoardingSound->Stop();
  V_Sound_Music::PlayClipAt(VictoryCrowd, B_Core::MyShip->Owner().Position(), 0.9f, 3, 20);
  for (const Ref<Skeleton>& fighter : AllEnemOrAllay)
    if (fighter && fighter->HP > 0 && fighter->Allay) fighter->Victory = 1;
  Tally(&SaveDataStatistics::abordagesTotal);
  if (NoDeaths)
    SavesManager::Profile()->achievements.UpdateAchievement(static_cast<int>(Achievement::Boarding), 1);
  Ship& prize = *B_Core::MyShip->UnderAbordage;
  prize.CountItQuest(true, true, true);
  NewControlling::singletone->WasUnderBoarding = prize;
  ActivateAbordageFinalPanel();
}

void Explore::LoseBoarding() {
  BoardingFinished = true;
  Ship& mine = *B_Core::MyShip;
  mine.lastHitedBy = mine.UnderAbordage;
  if (mine.team_HP > 0) {
    mine.team_HP = 0;
    Tally(&SaveDataStatistics::abordagesFailed);
  }
  LeaveDeck();
}

// ---- its end

// His men fight on, and he sees how they fare. He can only wait for the end, so that comes soon: the enemy's
// men leave their posts, and the weaker crew gives up if it does not fall.
void Explore::WatchFallenCaptain() {
  constexpr float farewell = 3.5f, longest = 25;
  if (!CaptainOnFoot::PlayerDied()) return;
  CameraSetTimer += Time::Frame();
  bool looksOverShoulder = V_camera::CurCamera->Owner().Name() == V_camera::CameraOnFoot;
  if (CameraSetTimer > farewell && looksOverShoulder) V_camera::ChangeCamera("V_Camera_Killed");
  keepsPosts = false;
  if (CameraSetTimer > longest && !BoardingFinished)
    ours.health < theirs.health ? LoseBoarding() : WinBoarding();
}

void Explore::OpenWayBack() {
  if (!Hero::IsFighting()) return LeaveDeck();
  const Ship& mine = *B_Core::MyShip;
  Vec3 place = CharacterMovementOnShip(mine.FirstPersonCampos->Position(), 0);
  ExitAreaInited = World::Copy(*ExitAreaPref, Pose{place, mine.Owner().Rotation()});
  hasBeenAway = false;
  idleOnPrize = 0;
}

Ref<Object> Explore::NextGoal() const {
  if (exploreLogic) return exploreLogic->Goal();
  Ref<Object> goal;
  float nearest = std::numeric_limits<float>::max();
  if (!ExitAreaInited || !Hero::figure) return goal;
  for (ChestOpening& chest : World::All<ChestOpening>()) {
    float away = (chest.Owner().Position() - Hero::figure->Position()).Length();
    if (!chest.IsFull() || away >= nearest) continue;
    nearest = away;
    goal = chest.OpenArea;
  }
  return goal;
}

// He looks there once.
void Explore::ShowGoal() {
  Ref<Object> goal = NextGoal();
  if (std::exchange(shownGoal, goal) == goal || !goal) return;
  Vec3 way = goal->Position() - Hero::figure->Position();
  ShoulderView::singleton->TurnTo(std::atan2(way.x, way.z) * RadToDeg);
}

// If he stands there already, he may still want to see to the chests. Once they are empty he need not walk:
// his men bring him back, and nothing sends him there.
void Explore::WatchWayBack() {
  constexpr float near = 0.003f;  // squared
  constexpr float lastLook = 2;   // seconds
  if (!ExitAreaInited || lockExitArea || CaptainOnFoot::Singletone->LockForChest) return;
  ShowGoal();
  const bool areEmpty = !NextGoal();
  ExitAreaInited->SetActive(!areEmpty);
  idleOnPrize = areEmpty ? idleOnPrize + Time::Frame() : 0;
  bool isThere = (Hero::figure->Position() - ExitAreaInited->Position()).LengthSquared() < near;
  if (!isThere) hasBeenAway = true;
  if (!(isThere && hasBeenAway) && idleOnPrize < lastLook) return;
  World::DestroyNow(ExitAreaInited);
  LeaveDeck();
}

// A game may be loaded before the screen is black.
void Explore::LeaveDeck() {
  V_blackScreen::CallBlackScreen({this, [this] {
                                    if (AbordageMode) ExitBoarding(true, true);
                                  }});
}

void Explore::ActivateAbordageFinalPanel() {
  NewControlling& helm = *NewControlling::singletone;
  const ShipState &mine = *B_Core::MyShip, &prize = *helm.WasUnderBoarding;
  bool isWhole = mine.case_HP >= mine.Max_HP_case && mine.parus_HP >= mine.Max_HP_parus;
  helm.BRcannotRepair->SetActive(isWhole || prize.isDisabledRepair);
  bool isFull = Team_managment_new::FreeBerths() <= 0;
  helm.BRcannotDobor->SetActive(isFull || prize.isDisabledRecruitment);
  V_Localization::ChangeLocaHolder(*helm.BRcannotDobor->GetBelow<Label>(Among::All),
                                   !isFull                    ? "prize_no_recruit"
                                   : CrewCount::Wounded() > 0 ? "prize_wounded_berths"
                                                              : "prize_no_berth");

  const Tovar* trophy = Spoils::TrophyOf(*prize.ParamsLink);
  helm.BRcannotKeep->SetActive(!trophy);
  if (trophy) Analytics::EventShipAchieved(trophy->_ID);
  ConfigPanel::SetIconTovar(trophy, helm.TrophyShipIcon, false);
  helm.TrophyShipIcon->Owner()
      .Parent()
      ->Child("TrophyWorth")
      ->Get<Label>()
      ->SetText(trophy ? ToText(trophy->_Price_SELL) : "");
  helm.BoardingResult->SetActive(true);
  helm.TellOfPlunder();
  // Another player's ship is nobody's to keep.
  if (prize.is_PlayerAI) helm.EndBoardingWithDestroy();
}
