/*
 * Runs one strike of the creature, step by step, from OnFrame. Atack places and shows the zone,
 * Warn counts the warning, Rise wakes the body, and Fly turns it until Hide puts all back to rest.
 * Whether the body is active tells warning from flight, and Rot alone times splashes, blows and
 * the end. The controller above learns of that end through OnAttackFinish, but not when Hide is
 * called from outside.
 */
#include "game/ships/monsters/colossus.h"

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/scene/animation.h"
#include "engine/scene/fields.h"
#include "engine/sound/sound.h"
#include "game/catalogue/tovar.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/shaking.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/ships/telegraph.h"

static const ComponentClass<Colossus> registered("Colossus");

namespace {

constexpr float WarningSeconds = 3, CinematicSeconds = 3.2f;
// These stand for 20 and -28 degrees; counting past 360 lets the fade run straight down through
// zero.
constexpr float JawsOpen = 380, JawsShut = 332;

// The colossus turns by so many degrees a second, and these things happen when it passes these angles.
constexpr float Pace = 32;
// From 68 at rest the hit comes after 81 degrees, or about 2.5 seconds, and the end after 193, or
// about 6.
constexpr float HitRot = -13, ZoneGoneRot = -64, LastRot = -125;
// In the order of the splashes list, not of time: the last two go off first, 47 before 40, as the
// body breaks out. The list must hold no more than five.
constexpr float SplashRots[] = {HitRot, -34, ZoneGoneRot, 40, 47};

// Who has met it has a tale that the seekers like to hear, and often a claw to show.
void RewardPlayer(const ShipState& ship) {
  constexpr int seekers = 2, clawChance = 75;
  // To be called after DamageShip, since it reads the hull that the blow has left.
  if (ship.case_HP <= 0)
    SavesManager::Profile()->achievements.UpdateAchievement(static_cast<int>(Achievement::LeviathanDeaths),
                                                            1);
  SavesManager::Fractions().ChangeFrac2Player(seekers, 5);
  if (Chance::loot.Range(0, 100) < clawChance && !ship.UnderAbordage)
    Spoils::Pay(TowarListLoad::LeviatansClaw->_SysIndex, 1, "Colossus");
}

void Fling(Body& hull, const Vec3& away) {
  constexpr float leastSpin = 0.9f, mostSpin = 1.3f;
  hull.Push(away.Normalized(), By::Impulse);
  float spin = Chance::monsters.Range(-mostSpin, mostSpin);
  // A draw too close to zero is pushed out to the least spin on its own side: 0.4 becomes 0.9,
  // -0.2 becomes -0.9, and 1.1 stays.
  hull.Turn(Up * (spin > 0 ? std::max(spin, leastSpin) : std::min(spin, -leastSpin)), By::Velocity);
}

}  // namespace

void Colossus::Fields(FieldList& f) {
  f.Content("MyCollosus", &Colossus::MyCollosus);
  f.Content("Breach", &Colossus::Breach);
  f.Content("MyTelegraph", &Colossus::MyTelegraph);
  f.Content("Mouth", &Colossus::Mouth);
  f.Content("splashes", &Colossus::splashes);
  f.Content("LeviAttack", &Colossus::LeviAttack);
  f.Content("MyCinematic", &Colossus::MyCinematic);
  f.Game("attacking", &Colossus::attacking);
  f.Game("AttackMe", &Colossus::AttackMe);
  f.Game("Rot", &Colossus::Rot);
}

void Colossus::Atack(bool attackMe, Vec3 pos) {
  if (std::exchange(attacking, true)) return;
  AttackMe = attackMe;
  // However the waves have lifted the ship: zone and splashes belong on the water.
  Owner().SetPosition({pos.x, 0, pos.z});
  Owner().SetActive(true);
  MyTelegraph->SetVisible(true);
  TelegraphShowingBefore = 0;
}

void Colossus::Hide() {
  // A view that hangs below this object would be switched off with it, so the camera is let go
  // first.
  if (Ref<Camera> eye = Camera::Main(); eye && eye->Owner().IsBelow(Owner())) Auto_camera::LoseCamera();
  for (const Ref<ParticleSystem>& splash : splashes) splash->Owner().SetActive(false);
  MyTelegraph->SetVisible(false);
  MyCollosus->SetActive(false);
  Owner().SetActive(false);
  attacking = false;
  Rot = RestingRot;
}

float Colossus::Looming() const {
  constexpr float sinking = 45;  // the last degrees
  if (!attacking) return 0;
  // Half of the warning gives 0.5. In flight it stays at 1 until Rot falls below -80, and at
  // -102.5 it is down to 0.5.
  return Clamp01(MyCollosus->IsActive() ? (Rot - LastRot) / sinking
                                        : TelegraphShowingBefore / WarningSeconds);
}

void Colossus::OnFrame() {
  if (!MyCollosus->IsActive()) Warn();
  // Asked anew, because Warn may just have raised the body, which then flies in the same frame.
  if (MyCollosus->IsActive()) Fly();
}

void Colossus::Warn() {
  Shaking::ShakeRegular(5);
  TelegraphShowingBefore += Time::Frame();
  if (TelegraphShowingBefore > WarningSeconds) Rise();
}

void Colossus::Rise() {
  Vec3 here = Owner().Position(), eye = Camera::Main()->Owner().Position();
  float bearing = V_math::GetAngle2D(here.x, here.z, eye.x, eye.z) * RadToDeg;
  // The body swings around its z and so flies across that axis; hence the quarter turn, with up to
  // 45 degrees of chance to either side.
  Owner().SetRotation(Quat::Yaw(bearing + 90 + static_cast<float>(Chance::monsters.Range(-45, 45))));
  TelegraphShowingBefore = 0;
  Rot = RestingRot;
  Opening1 = Opening2 = JawsOpen;
  MyCollosus->SetActive(true);
  Breach->Play("Breach");
  V_Sound_Music::PlayClipAt(LeviAttack, here, 0.85f, 3, 20);
  if (AttackMe && !Auto_camera::Rakurs) OfferView();
}

void Colossus::OfferView() const {
  // Used here as a chance in percent: 0 never offers the view, 100 does each time.
  if (SavesManager::Instance->Settings().cinematicCameraDuration >
      static_cast<float>(Chance::show.Range(0, 100)))
    Auto_camera::SetRakurs(MyCinematic[Chance::show.Range(0, MyCinematic.Count())], CinematicSeconds, {});
}

void Colossus::Fly() {
  CloseJaws();
  MyCollosus->SetLocalEuler({0, 0, Rot});
  Shaking::ShakeRegular(8);

  // Each of them once, however long a frame takes.
  float before = std::exchange(Rot, Rot - Pace * Time::Frame());
  // When Rot goes from -12.8 to -13.3, -13 is passed; the next frame starts below it, so it does
  // not count again.
  auto passes = [&](float angle) { return before >= angle && Rot < angle; };
  for (int i = 0; i < splashes.Count(); ++i)
    if (passes(SplashRots[i])) splashes[i]->Owner().SetActive(true);
  // Comes before the zone goes: in a frame long enough to pass both angles, the targets are still
  // read first.
  if (passes(HitRot))
    for (const Ref<Ship>& ship : MyTelegraph->MyTargets)
      if (ship) Hit(*StateOf(ship));
  if (passes(ZoneGoneRot)) MyTelegraph->SetVisible(false);
  if (!passes(LastRot)) return;
  Hide();
  if (Ref<ColossusAttack> controller = Owner().GetAbove<ColossusAttack>()) controller->OnAttackFinish();
}

void Colossus::CloseJaws() {
  for (int i = 0; i < Mouth.Count(); ++i) {
    Vec3 angles = Mouth[i]->LocalEuler();
    Mouth[i]->SetLocalEuler({angles.x, i % 2 == 0 ? Opening1 : Opening2, angles.z});
  }
  V_math::Fade(Opening1, JawsShut, 19, false);
  V_math::Fade(Opening2, JawsShut, 25, false);
}

void Colossus::Hit(ShipState& ship) const {
  // What the player has been fighting is still his to count.
  bool wasPlayersPrey = ship.lastHitedBy == B_Core::MyShip;
  if (&ship == MyShip().Get()) {
    ship.DamageShip(325, 150, 125, ShipDamageType::Plain, true, false);
    RewardPlayer(ship);
  } else {
    ship.DamageShip(175, 100, 75, ShipDamageType::Plain, true, false);
  }
  if (wasPlayersPrey) ship.lastHitedBy = B_Core::MyShip;

  Vec3 centre = MyTelegraph->Owner().Position(), place = ship.Owner().Position();
  if (ship.rigidBody) Fling(*ship.rigidBody, place - centre);
  B_Core::MySelf->PutCollision(Lerp(centre, place, 0.5f) + Up * 0.1f);
}
