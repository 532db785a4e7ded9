// How the captain on foot blocks, what he suffers, and how he falls.

#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/core/locks.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/fighting.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/ships/v_light.h"

bool CaptainOnFoot::PlayerDied() { return Hero::health <= 0; }

// A block may break off a blow.
void CaptainOnFoot::HoldBlock(bool isWanted) {
  // A parry holds the block up until BlockAction is back at 0, even if the player has let go
  // meanwhile.
  bool wasBlocking = std::exchange(Block, Weapon && !AIM && (isWanted || BlockAction > 0));
  if (Block && !wasBlocking) opponent = FoeToStrike();
  if (Block) Attack = 0;
}

// A blocked blow costs between 1 and 2 whatever its Value was, and starts the parry anew. Shots go
// through a block. While he draws or sheathes his sword he takes the full Value, but neither
// parries nor reels.
void CaptainOnFoot::DamagePlayer(float Value, bool IsShoot, bool Ouch) {
  if (PlayerDied() || LockForChest) return;
  bool isDrawing = showRapire != 0;
  if (Block && !IsShoot && !isDrawing) {
    Value = Chance::crew.Range(1.0f, 2.0f);
    BlockAction = 1;
  } else if (!isDrawing) {
    Answer(IsShoot, Ouch);
  }
  if (!locks.isLockedMyCaptainHP) Hero::health -= Value;
  constexpr float overHead = 0.075f, nearTheEye = 0.6f;
  // Written even when his health is locked, and rounded: a loss of 1.4 shows as -1, though the
  // health drops by 1.4.
  FightEffects::Write(Owner().Position() + Up * overHead, ToText(-RoundEven(Value)), FightEffects::Red,
                      nearTheEye);
  if (!PlayerDied()) return;
  // Act no longer runs for a dead man, so nothing else would end these counts, and ArmBlade would
  // go by the old Attack.
  DamageAction = BlockAction = Attack = 0;
  Block = false;
  BreakAim();
}

void CaptainOnFoot::Answer(bool isShoot, bool ouch) {
  Vec3 here = Owner().Position();
  if (!isShoot) FightEffects::Play(&FightEffects::SwordHit, here, 1, 0.3f, 1);
  if (!ouch) {
    if (Chance::show.Range(0.0f, 1.0f) > 0.5f) Moan();
    return;
  }
  // Another blow during a reel costs health, but doesn't start the reel again.
  if (DamageAction == 0) DamageAction = 1;
  Attack = 0;
  BreakAim();
}

void CaptainOnFoot::Shout(float farthest) const {
  FightEffects::Play(WOMAN_PERS ? &FightEffects::MightWoman : &FightEffects::Might, Owner().Position(), 0.8f,
                     0.1f, farthest);
}

void CaptainOnFoot::Moan() const {
  FightEffects::Play(WOMAN_PERS ? &FightEffects::HurtWoman : &FightEffects::Hurt, Owner().Position(), 0.9f,
                     0.08f, 0.25f);
}

void CaptainOnFoot::BreakAim() {
  AIM = false;
  AIM_breaked = true;
  showAimWeight = 0;
}

void CaptainOnFoot::GoOnReeling() {
  // Exactly 1 only in the first frame, since time is added below. The end at 1.6 therefore means
  // 0.6 seconds, and nine tenths of the clip must be shown as well.
  if (DamageAction == 1) {
    Moan();
    Begin("Hited (" + ToText(Chance::show.Range(0, 12)) + ")");
  }
  DamageAction += Time::Frame();
  if (!IsShown(0.5f)) Push(-1.8f * Fighting::SpeedOfPush);
  if (DamageAction > 1.6f && IsShown(0.9f)) DamageAction = 0;
}

void CaptainOnFoot::GoOnParrying() {
  if (BlockAction == 1) {
    Vec3 blades = PersonagueSubRot->ToWorld({0, 0.035f, 0.02f});
    Shout(0.7f);
    FightEffects::Play(&FightEffects::BlockHit, blades, 0.9f, 0.2f, 1.2f);
    FightEffects::Put(&FightEffects::BlockSparks, blades, PersonagueSubRot->ForwardAxis());
    V_light::PutLight(blades, 0.476f, 3, V_light::colorSparks);
    Begin("Block (" + ToText(Chance::show.Range(0, 16)) + ")");
  }
  BlockAction += Time::Frame();
  Push(-1.8f * Fighting::SpeedOfPush);
  if (BlockAction > 1.6f && IsShown(0.5f)) BlockAction = 0;
}

void CaptainOnFoot::Fall() {
  // Called in each frame after his death. Tell would not do here: another random number makes
  // another name, and he would fall again.
  if (!told.starts_with("Death")) Begin("Death" + ToText(Chance::show.Range(0, 5)));
}
