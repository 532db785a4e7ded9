/*
 * Runs a lesson at sea with partner ships to practise on. SetOut prepares the captain, his
 * partners and the first task once he has sailed out. Each partner is kept in a list with its kind
 * and place, and QuestLogic goes through that list to replace, drop or move them. Which of these
 * happens depends on the locks in force, above all the one on the enemy's hull.
 */
#include "game/tutorial/sea_lesson.h"

#include <algorithm>

#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "engine/scene/type.h"
#include "game/control/new_controlling.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"

static const ComponentClass<SeaLesson, LessonCourse> registered("SeaLesson");

const List<bool Locks::*> SeaLesson::HelmAndGuns{&Locks::isDisabledShipRotation, &Locks::isDisabledShipSails,
                                                 &Locks::isDisabledPointToSwim, &Locks::isDisabledShooting};
const List<bool Locks::*> SeaLesson::HelmAndGunsToSink{
    &Locks::isDisabledShipRotation, &Locks::isDisabledShipSails,     &Locks::isDisabledPointToSwim,
    &Locks::isDisabledShooting,     &Locks::isLockedEnemyShipCaseHP, &Locks::isLockedEnemyShipTeamHP};

Ref<Object> SeaLesson::WayToSail() {
  return MyShip()->Ship_TargetSpeed == 0 ? btnSails()->Owner() : Ref<Object>();
}

// Without the cue to fire he is pointed to the sails if she lies still, and to nothing if she is
// under way.
Ref<Object> SeaLesson::WayToFire() {
  return NewControlling::singletone->FireCue->IsActive() ? btnShoot()->Owner() : WayToSail();
}

// Locks are only added to those of the base course, so whatever that has locked stays locked.
Locks SeaLesson::Locked() const {
  Locks wanted = LessonCourse::Locked();
  for (bool Locks::*lock :
       {&Locks::isDisabledEnemyFiring, &Locks::isDisabledShipRam, &Locks::isDisabledAutoShoot,
        &Locks::isDisabledAdditionalCannons, &Locks::isDisabledAmmunitionSwitch, &Locks::isDisabledAbordage,
        &Locks::isLockedMyShipHP, &Locks::isLockedEnemyShipCaseHP, &Locks::isLockedEnemyShipParusHP,
        &Locks::isLockedEnemyShipTeamHP, &Locks::isSearchAreaIncreased})
    wanted.*lock = true;
  return wanted;
}

// The partners are met before task 0 is taken, and none of it happens until SailOut calls back.
void SeaLesson::SetOut() {
  SailOut([this] {
    BecomeNewCaptain(Goods());
    MeetPartners();
    TakeTask(0);
  });
}

static Ref<Ship> Spawn(const char* kind, Vec2 place) {
  constexpr float acrossHisBow = 15;
  Ref<Ship> ship = B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(kind), {.UniqueID = -1,
                                                                                  .SpounX = place.x,
                                                                                  .SpounY = place.y,
                                                                                  .Angle = acrossHisBow,
                                                                                  .isAI = true,
                                                                                  .isqwest = true,
                                                                                  .isQwestChangeTeam = true});
  // What the spawned ship may have brought along is taken off again: captain, artefacts and loot,
  // and the zones of both broadsides are hidden.
  ship->hasCaptain = false;
  for (const Broadside* side : {&ship->left, &ship->right}) side->ShowZone(false);
  ship->ArtefactOnBoard = {};
  ship->ResetMyArtefacts();
  ship->LootLink = nullptr;
  return ship;
}

// Kind and place are kept beside the ship, since QuestLogic needs both to spawn a successor.
void SeaLesson::Call(const char* kind, Vec2 place) { partners.push_back({kind, place, Spawn(kind, place)}); }

static bool IsAfloat(const Ref<Ship>& ship) { return ship && !ship->DEFEATED; }

// So far from him, that way if there is no land.
static Vec2 WithinReach(Vec3 way) {
  constexpr float near = 11, openWater = 20;
  Vec3 mine = B_Core::MyShip->Owner().Position();
  // There is none around the middle of these waters, nor on the way there.
  if (mine.Length() > openWater) way = -mine;
  // Only the direction of the way counts, not its length. From x 30, beyond open water, the way
  // leads back to the middle and the place is at x 19.
  way = way.Normalized() * near;
  return {mine.x + way.x, mine.z + way.z};
}

// Whom he has left behind and sees no more he would look for in vain.
static void KeepInReach(Ship& partner) {
  // A partner 20 away stays where it is while an enemy is in vision, and is fetched otherwise. It
  // lands 11 away, within both limits, so it is not moved again at once.
  constexpr float far = 28, outOfSight = 14;
  Vec3 place = partner.Owner().Position(), way = place - B_Core::MyShip->Owner().Position();
  if (way.Length() < (NewControlling::EnemyInVISION ? far : outOfSight)) return;
  Vec2 nearer = WithinReach(way);
  // The flat place holds the world's z in its y; the partner's own height is kept.
  partner.Owner().SetPosition({nearer.x, place.y, nearer.y});
}

void SeaLesson::QuestLogic() {
  FasterReload();
  // With the hull unlocked a partner may be sunk for good, so it leaves the list before the loop
  // below could replace it.
  if (!locks.isLockedEnemyShipCaseHP)
    std::erase_if(partners, [](const PartnerShip& partner) { return !IsAfloat(partner.ship); });
  for (PartnerShip& partner : partners) {
    // The kept place serves as a direction from his ship here, so the successor appears near him
    // wherever he has sailed.
    if (!IsAfloat(partner.ship) && IsAtWork())
      partner.ship = Spawn(partner.kind, WithinReach({partner.place.x, 0, partner.place.y}));
    // A partner being boarded is not moved, or it would be torn away from his side.
    if (IsAfloat(partner.ship) && !partner.ship->UnderAbordage) KeepInReach(*partner.ship);
  }
  // The base course runs last and finds the partners already replaced and in reach.
  LessonCourse::QuestLogic();
}
