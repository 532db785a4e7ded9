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

Ref<Object> SeaLesson::WayToSail() {
  return MyShip()->Ship_TargetSpeed == 0 ? btnSails()->Owner() : Ref<Object>();
}

Ref<Object> SeaLesson::WayToFire() {
  return NewControlling::singletone->FireCue->IsActive() ? btnShoot()->Owner() : WayToSail();
}

Locks SeaLesson::Locked() const {
  Locks wanted = LessonCourse::Locked();
  for (bool Locks::*lock :
       {&Locks::isDisabledEnemyFiring, &Locks::isDisabledShipRam, &Locks::isDisabledAutoShoot,
        &Locks::isDisabledAdditionalCannons, &Locks::isDisabledAmmunitionSwitch, &Locks::isDisabledAbordage,
        &Locks::isLockedMyShipHP, &Locks::isLockedEnemyShipParusHP, &Locks::isSearchAreaIncreased})
    wanted.*lock = true;
  return wanted;
}

void SeaLesson::SetOut() {
  SailOut([this] {
    BecomeNewCaptain(Goods());
    MeetPartners();
    TakeTask(0);
  });
}

Ref<Ship> SeaLesson::Call(const char* partner, Vec2 place) {
  constexpr float acrossHisBow = 15;
  Ref<Ship> ship =
      B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(partner), {.UniqueID = -1,
                                                                        .SpounX = place.x,
                                                                        .SpounY = place.y,
                                                                        .Angle = acrossHisBow,
                                                                        .isAI = true,
                                                                        .isqwest = true,
                                                                        .isQwestChangeTeam = true});
  ship->hasCaptain = false;
  for (const Broadside* side : {&ship->left, &ship->right}) side->ShowZone(false);
  ship->ArtefactOnBoard = {};
  ship->ResetMyArtefacts();
  ship->LootLink = nullptr;
  partners.push_back(ship);
  return ship;
}

bool SeaLesson::AreAllSunk() const {
  return std::ranges::all_of(partners,
                             [](const Ref<Ship>& partner) { return !partner || partner->DEFEATED; });
}

// Whom he has left behind and sees no more he would look for in vain.
static void KeepInReach(Ship& partner) {
  constexpr float far = 28, outOfSight = 14, near = 11, openWater = 20;
  const Object& mine = B_Core::MyShip->Owner();
  Vec3 place = partner.Owner().Position(), way = place - mine.Position();
  if (way.Length() < (NewControlling::EnemyInVISION ? far : outOfSight)) return;
  // There is no land around the middle of these waters, nor on the way there.
  if (mine.Position().Length() > openWater) way = -mine.Position();
  way = way.Normalized() * near;
  partner.Owner().SetPosition({mine.Position().x + way.x, place.y, mine.Position().z + way.z});
}

void SeaLesson::QuestLogic() {
  FasterReload();
  for (const Ref<Ship>& partner : partners)
    if (partner && !partner->DEFEATED && !partner->UnderAbordage) KeepInReach(*partner);
  LessonCourse::QuestLogic();
}
