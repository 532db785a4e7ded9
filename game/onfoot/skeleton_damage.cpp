// What somebody on foot suffers, and how he falls.

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/text.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/bone_fly.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/fighting.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/sinks_away.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/underfoot.h"
#include "game/save/save_data_profile.h"
#include "game/save/sea_pay.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/store/purchaser.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"

namespace {

// Counts from 0. LoseHat takes the piece out of this slot, and FallApart later finds it empty.
constexpr int Hat = 3;

// The captain has a boarder less, and perhaps a wounded man more.
void MissBoarder(int rank) {
  using KOR_global::SlotType;
  // Rank is 0 until it is set, and such a man stands for nothing in the hold. The goods below are
  // looked up by ranks 1 to 5 only.
  if (rank < 1 || rank > 5) return;
  SaveDataProfile& profile = FittedShip::Profile();
  constexpr int hold = SaveDataProfile::Hold;
  const Tovar& wounded = *TowarListLoad::TeamRank(SlotType::Team_wunded, rank);
  profile.DecTowarUNIVERSAL(TowarListLoad::TeamRank(SlotType::Team_Abordage, rank)->_SysIndex, 1, hold);
  Toast toast = Toast::OfChange(GoodsPictures::GetIconTovar(&wounded), -1);
  toast.HideTime = 3;
  V_Notify::AddNotify(toast);
  // Each step of healChance lowers the bar by 5, so that more of the fallen come back as wounded.
  // Were PercentKill 60 and healChance 2, a roll above 50 would do.
  if (Chance::crew.Range(0, 100) > AdvCnfg::PercentKill - 5 * profile.skills.healChance)
    profile.AddTovarUNIVERSAL(wounded._SysIndex, 1, hold, false, false);
}

// On deck it turns the fight.
float BlowOfCaptain() {
  constexpr int force = 8;  // a totem
  constexpr float onDeck = 1.3f;
  int more = FittedShip::Profile().totemBuffs[force] >= 1 ? 17 : 10;
  int blow = Chance::crew.Range(FittedShip::__AbordDamage_min, FittedShip::__AbordDamage_max) + more;
  // The bonus is added before the factor, and so it grows on deck too: a roll of 20 with 10 more
  // makes 30 on land and 39 on deck.
  return static_cast<float>(blow) * (Explore::AbordageMode ? onDeck : 1);
}

void PayForSkeleton() {
  int gold = SeaPay::Here(Chance::loot.Range(10, 20)) * Purchaser::BoosterMult();
  FittedShip::Profile().ChangePiastres(gold, true, true);
  Analytics::EventPiastrIn("KillSkeleton", gold);
}

void LetFly(Object& piece, float floor, float longest) {
  piece.SetActive(true);
  // Once it has no parent, it outlasts the figure, which FallApart destroys right after.
  piece.SetParent(nullptr);
  BoneFly& flight = *piece.Ensure<BoneFly>();
  flight.Floor = floor;
  flight.SetEnabled(true);
  SinksAway::Let(piece, Chance::show.Range(5.0f, longest));
}

}  // namespace

// Blades and bullets all come through here. Whoever is down already is passed over, so Fall pays,
// counts and plays its sounds once for each death.
void Skeleton::DamageIt(float value, bool isShoot, bool swordSound, Ref<Object> fromWho, bool ouch) {
  if (!IsAlive()) return;
  // Set before the parry, so even a blow that he wards off counts as struck by the captain.
  // Nothing here clears it again.
  isStruckFromCamp |= fromWho && fromWho == Hero::figure;
  if (Allay) value = Fighting::AfterArmour(value, FittedShip::__Def_team);
  // A bullet is never parried, nor is a blow without `ouch`, as StrikeTarget deals them to end a
  // boarding. A parry leaves before any health, number or sound of a hit.
  if (ouch && !isShoot && Parries(fromWho)) return;
  constexpr Color dealt{1, 0.91f, 0.68f, 1};
  const float overHead = IsCrabe ? 0.05f : 0.07f;
  FightEffects::Write(Owner().Position() + Up * overHead, ToText(-RoundEven(value)),
                      Allay ? FightEffects::Red : dealt);
  HP -= value;
  // Held at 1 he still counts as alive, so he goes on to Answer and not to Fall: with 5 left, a
  // blow of 20 leaves him 1.
  if (IsNeeded(fromWho)) HP = std::max(HP, 1.0f);
  ShowHealth();
  if (ouch) SoundHit(swordSound, fromWho);
  // The flag is set the first time he drops below 70, hat or no hat, so LoseHat is tried once in
  // his life. The killing blow can knock it off too.
  bool hasLostHat = HP < 70 && !std::exchange(HatPiuPiu, true) && LoseHat();
  if (IsAlive())
    Answer(isShoot, swordSound, fromWho, ouch, hasLostHat);
  else
    Fall(isShoot);
}

bool Skeleton::IsNeeded(const Ref<Object>& striker) const {
  const Ref<AbstractExploreLogic>& mission = Explore::Singletone->exploreLogic;
  return mission && mission->IsNeeded(*this, striker && striker->Get<Skeleton>());
}

void Skeleton::MeetSword() {
  constexpr float betweenBlows = 0.5f;
  // The blade may touch him in several frames of one swing; those after the first find the timer
  // still running.
  if (Allay || DamageItFromPlayer > 0 || !IsInReachOf(*Hero::figure)) return;
  DamageItFromPlayer = betweenBlows;
  DamageIt(BlowOfCaptain(), false, true, Hero::figure, true);
}

void Skeleton::Recover() {
  // HatPiuPiu stays as it is, so falling below 70 a second time costs no hat.
  HP = hale;
  ShowHealth();
}

bool Skeleton::Parries(Ref<Object> fromWho) {
  if (!HumanMode || !CanUseBlock || !Fighting::IsParried(Chance::crew.Range(0, 100), BlockChance))
    return false;
  NearestTargArg = fromWho;
  // His own blow is broken off, since only one action at a time may keep him busy, and the parry
  // starts counting at 1.
  Attack = 0;
  BlockAction = 1;
  if (fromWho == Hero::figure) TellOfParry();
  return true;
}

// The captain himself hides the sparks from the player, who would believe that he has struck at air.
void Skeleton::TellOfParry() const {
  constexpr float overHead = 0.07f, small = 0.55f;
  constexpr Color steel{0.62f, 0.82f, 1, 1};
  FightEffects::Write(Owner().Position() + Up * overHead, V_Localization::GetTextLang("order_block"), steel,
                      small);
}

void Skeleton::SoundHit(bool swordSound, Ref<Object> fromWho) const {
  Vec3 here = Owner().Position();
  bool isUnit = fromWho && fromWho->Get<Skeleton>();
  // Between units it is always SwordHit; from the captain it is so in about four cases of five.
  if (swordSound && (isUnit || Chance::show.Range(0.0f, 1.0f) > 0.2f))
    FightEffects::Play(&FightEffects::SwordHit, here, 1, 0.1f, 0.4f);
  else if (swordSound)
    FightEffects::Play(&FightEffects::BoardingSword, here, 1, 0.05f, 0.3f);
  if (Chance::show.Range(0, 100) > 60) Cry();
}

void Skeleton::Cry() const {
  if (HumanMode)
    FightEffects::Play(&FightEffects::Hurt, Owner().Position(), 0.7f, 0.08f, 0.2f);
  else
    FightEffects::Play(&FightEffects::SkelHrrr, Owner().Position(), 0.7f, 0.1f, 0.4f);
}

void Skeleton::Answer(bool isShoot, bool swordSound, Ref<Object> fromWho, bool ouch, bool hasLostHat) {
  Agranimation = 0;
  // A sword draws him to whoever struck, even away from another foe. A shot does so only if he has
  // no target yet.
  if (fromWho && (isShoot ? !NearestTargArg : swordSound)) NearestTargArg = fromWho;
  // Comes after the target is set, since his companions take on that same foe, and before the
  // return, so that a blow without `ouch` rouses them too.
  AgrNearest();
  if (!ouch) return;
  Cry();
  bool spoilsAim = ShootAIM > 0;
  if (spoilsAim) {
    ShootAIM = 0;
    Shoot = Chance::crew.Range(5.0f, 10.0f);
  }
  // A shot or a lost hat always makes him reel; otherwise a man does in one case of four and a
  // skeleton in one of ten. A spoilt aim has the same effect, but a crab never reels and keeps on
  // with its blow.
  bool isStaggered = isShoot || hasLostHat || Chance::crew.Range(0.0f, 1.0f) < (HumanMode ? 0.25f : 0.1f);
  if (IsCrabe || !(spoilsAim || isStaggered)) return;
  Attack = 0;
  DamageAction = 1;
}

// False when he wears none.
bool Skeleton::LoseHat() {
  if (OldCloth.Count() <= Hat || !OldCloth[Hat] || !OldCloth[Hat]->IsActive()) return false;
  // The slot is emptied, or FallApart would hang the flying hat on a bone again.
  LetFly(*std::exchange(OldCloth[Hat], nullptr), Owner().Position().y, 15);
  return true;
}

// ---- his end

void Skeleton::Fall(bool isShoot) {
  if (NimbusHighlight) NimbusHighlight->Owner().SetActive(false);
  for (Ref<Collider> collider : Owner().GetAllBelow<Collider>()) collider->SetEnabled(false);
  if (HumanMode) FightEffects::Play(&FightEffects::Hurt, Owner().Position(), 0.5f, 0.08f, 0.25f);
  if (Allay && Explore::AbordageMode) {
    Explore::Singletone->NoDeaths = false;
    MissBoarder(Rank);
  }
  bool isSkeleton = !HumanMode && !IsCrabe;
  if (isSkeleton) {
    FightEffects::Play(&FightEffects::SkelDestroy, Owner().Position(), 1, 0.1f, 0.4f);
    if (Explore::Singletone->FREE_EXPLORE) PayForSkeleton();
  }
  // A skeleton that is shot stays in one piece. FallApart destroys the owner, so nothing may
  // follow this line.
  isSkeleton && !isShoot ? FallApart() : LieDown();
}

// Not into the captain, if he stands before him.
int Skeleton::WayToFall() const {
  constexpr int back = 0, forward = 1, ways = 5;
  int way = Chance::show.Range(0, ways);
  return way == forward && Hero::figure && IsInReachOf(*Hero::figure) ? back : way;
}

// On stairs, or over the edge of a deck, half of him would hang in the air: he lies where it is most level.
float Skeleton::YawToLie() const {
  constexpr float length = 0.05f, level = 0.012f, step = 10, halfTurn = 180;
  const Vec3 here = Owner().Position();
  const float yaw = Owner().Euler().y, floor = Underfoot::FloorAt(here);
  auto drop = [&](float turn) {
    const Vec3 way = Quat::Yaw(yaw + turn) * Forward * length;
    return std::max(std::abs(Underfoot::FloorAt(here + way) - floor),
                    std::abs(Underfoot::FloorAt(here - way) - floor));
  };
  // Each try measures the floor before and behind him, and the worse side counts, so half a turn
  // covers all directions. Drops of 0.04, 0.02 and 0.01 at 0, 10 and 20 degrees end the search at
  // 20. If no direction is level enough, the least drop wins.
  float best = 0, least = drop(0);
  for (float turn = step; turn < halfTurn && least > level; turn += step)
    if (float there = drop(turn); there < least) {
      least = there;
      best = turn;
    }
  return yaw + best;
}

void Skeleton::LieDown() {
  Owner().SetRotation(Quat::Yaw(YawToLie()));
  if (IsCrabe && CrabeDeathSound)
    V_Sound_Music::PlayClipAt(CrabeDeathSound, Owner().Position(), 1, 0.5f, 1.2f);
  Begin(Fallen, IsCrabe ? "CRAB_DIE" : HumanMode ? "Death" + ToText(WayToFall()) : "death");
  AttackPrepear = Attack = 0;
  // He is halted before his steps are switched off, as none will follow to do it.
  Go({});
  MyRigid->kinematic = true;
  SetEnabled(false);
  constexpr float lies = 9;
  SinksAway::Let(Owner(), lies);
}

void Skeleton::FallApart() {
  // What he wears goes with the bone that it hangs on.
  constexpr int boneOf[] = {0, 4, 3, 1, 9, 8, 12, 12, 7, 6, 0};
  // Piece 4, for example, goes to bone 9. Pieces beyond the table, or without their bone, stay on
  // the figure and vanish with it.
  for (int i = 0; i < OldCloth.Count() && i < static_cast<int>(std::size(boneOf)); ++i)
    if (OldCloth[i] && boneOf[i] < Bones.Count()) OldCloth[i]->SetParent(Bones[boneOf[i]]);
  // Only after the clothes are hung on, so that they fly along.
  for (Ref<Object> bone : Bones)
    if (bone) LetFly(*bone, Owner().Position().y, 12);
  World::Destroy(Owner());
}
