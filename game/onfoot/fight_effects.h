#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Template;
struct Sound;

// What fights on foot sound like, and what flies there.
class FightEffects : public Component {
 public:
  static inline Ref<FightEffects> Singletone;

  List<Asset<Sound>> Might, Hurt;                      // of men: battle cries, and cries of pain
  List<Asset<Sound>> MightWoman, HurtWoman;            // the same, of Maren Voss
  List<Asset<Sound>> SkelHrrr, SkelIdle, SkelDestroy;  // of skeletons
  List<Asset<Sound>> ClawHit;                          // of crabs
  List<Asset<Sound>> SwordWhoos, SwordHit, BoardingSword, BlockHit;  // of blades
  List<Asset<Sound>> BoardingShoot, BoardingHit;                     // of pistols
  List<Asset<Sound>> FootstepBoarding, FootstepBridge;               // on planks
  List<Asset<Sound>> FootstepSand, Footstep, FootstepStone;          // ashore; most of that is grass
  List<Asset<Sound>> SkelStep;
  List<Asset<Sound>> SkelSpoun;        // of who comes out of the ground
  List<Asset<Sound>> Knives, Saw;      // of traps that spring
  List<Asset<Sound>> FireBurst, Fuse;  // of pitch that is lit, and of fire on its way
  List<Asset<Sound>> Cutting;          // of a bush that is cut down
  Asset<Template> SkelSpounPref;
  Asset<Template> BlockSparks, ShootPFX, BulletTrail, BulletHit;  // each clears up after itself

  // Those of boots on that ground.
  static List<Asset<Sound>> FightEffects::*StepsAt(const Vec3& place);
  // One of these sounds.
  static void Play(List<Asset<Sound>> FightEffects::*sounds, const Vec3& where, float volume, float least,
                   float most);
  // Over somebody's head, for a moment. What the captain's side suffers is red, and what threatens him.
  static constexpr Color Red{1, 0.29f, 0.18f, 1};
  static void Write(const Vec3& head, const std::string& text, const Color& color, float size = 1);
  // Looking along `direction`.
  static void Put(Asset<Template> FightEffects::*effect, const Vec3& where, const Vec3& direction);

  static void Fields(FieldList& f);
  void OnCreated() override { Singletone = this; }
};
