#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Body;
class Figure;
class SpriteRenderer;
struct Sound;

// Who fights on foot, and thinks for himself: a man of either crew, a skeleton, a crab.
//
// Whatever he does takes its time: a blow, a parry, a reel and a cheer count their seconds from 1, and are
// not going on at 0. One of them at most keeps him busy; else he looks for a foe, goes there, and strikes or
// shoots.
class Skeleton : public Component {
 public:
  static constexpr float Scaler = 0.238f;

  // ---- who he is
  bool HumanMode = false;  // a man, who blocks and has a pistol
  bool IsCrabe = false;
  bool Allay = false;  // on the player's side
  int Rank = 0;        // of the player's men, 1 to 5
  float HP = 140;
  float hale = 140;          // his health when he came
  float dmgBuff = 1;         // multiplies what he does to the captain
  bool AutoSpouned = false;  // gone as soon as the captain is far away
  bool DontMove = false;     // he only turns, and fights
  bool ImOnlyWalk = false;
  bool CanUseBlock = true;
  int BlockChance = 50;  // in how many cases of 100 a blow meets no blade
  bool FastReload = false;
  int Shoots = 1;  // that are left in his pistols

  // ---- his body
  Ref<Figure> MyAnim;
  Ref<Body> MyRigid;
  Ref<Object> Pistol, Muzzle;  // seen only while he aims
  // On the ground below him. Its first child holds a ring of health, whose parts 1 to 6 go out one by one.
  Ref<SpriteRenderer> NimbusHighlight;
  List<Ref<Object>> OldCloth;  // what he may wear; the fourth piece is a hat, which can be struck off
  List<Ref<Object>> Bones;     // into which a skeleton falls

  Asset<Sound> CrabeDeathSound;

  // ---- what he is about
  Ref<Object> NearestTargArg;  // a foe, or where he strolls after a victory
  float Attack = 0, DamageAction = 0, BlockAction = 0, Victory = 0;
  float Shoot = 0;               // seconds until he takes aim with his pistol; 0 for never again
  float ShootAIM = 0;            // and then until he fires
  float DamageItFromPlayer = 0;  // seconds for which the captain's sword does not hit him again
  double blastedAt = -100;       // by a ball on deck, in the game's time

  // He fights for it, and wears its colours.
  void Join(bool isOurs);
  bool IsAlive() const { return HP > 0; }
  bool IsFoeOf(const Skeleton& other) const { return Allay != other.Allay; }
  float DmgBuff() const { return dmgBuff; }
  void SetDmgBuff(float factor) { dmgBuff = factor; }
  // Whether a blow gets from him to that foe, and so one from there to him.
  bool IsInReachOf(Object& foe) const;
  // From so far claws and blades meet, his and those that fight him.
  float ArmsLength() const { return IsCrabe ? 0.14f : 0.082f; }
  // Nobody is left whom he would fight, and he goes back to where he has come to the land.
  bool IsOnWayBack() const { return turnsBack; }
  bool IsOnWayBackTo(const Vec3& place) const;
  // Nobody walks between the legs of a crab.
  static constexpr float LegsOfCrab = 0.085f;

  // `ouch` lets him reel, block and look for who it was.
  void DamageIt(float value, bool isShoot, bool swordSound, Ref<Object> fromWho, bool ouch);
  // The captain's sword has met him, which counts once in a blow.
  void MeetSword();
  // His wounds are dressed.
  void Recover();
  // Idle companions near him take on his foe.
  void AgrNearest();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnStep() override;
  void OnFrame() override;

 private:
  // What his body was last told to do.
  enum Command {
    Stand = 0,
    Walk = 1,
    Run = 2,
    Aim = 4,
    Stroll = 10,
    Rest = 12,
    Parry = 101,
    Strike = 555,
    Reel = 777,
    Cheer = 888,
    Fallen = -1000
  };

  void Emerge() const;
  void Act();
  void GoOnCheering();
  void GoOnReeling();
  void GoOnParrying();
  void Begin(Command command, const std::string& move);
  void Keep(Command command, const std::string& move);  // unless he is at it already
  bool IsShown(float share) const;                      // so much of the move
  void ShowHealth();

  // ---- whom he fights (skeleton_targets.cpp)
  void LookForFoe();
  Ref<Object> NearestFoe() const;
  float CrowdAround(const Object& foe) const;
  bool AwaitsBoarders() const;
  void Notice(Object& foe);
  void ForgetLostFoe();
  bool SparesCaptain() const;
  bool HasStrayed() const;
  void ChooseStroll();
  void Growl(int silence, float farthest);

  // ---- how he comes there (skeleton_moves.cpp)
  void Move();
  void StandIdle();
  void TurnBack();
  void Turn(const Vec3& towards);
  void SoundSteps();
  void StrollOn();
  void Approach();
  void RunOn();
  Vec3 MakeRoom(const Vec3& towards) const;
  void Advance(float speed, float steps);
  void Go(const Vec3& velocity);  // until the next frame
  void WatchForWalls();
  void KeepApart();
  void LetCaptainBy();
  void Arrive();

  // ---- how he strikes and shoots (skeleton_blows.cpp)
  float Reach() const { return IsCrabe ? 0.1f : 0.061f; }
  void PrepareBlow();
  bool IsHisTurn() const;
  void WarnCaptain() const;
  void BeginBlow();
  void GoOnStriking();
  void StrikeTarget();
  float BlowAtUnit() const;
  void ThinkOfPistol();
  void GoOnAiming();
  void Fire();
  void ShootAt(Object& thing);

  // ---- what he suffers (skeleton_damage.cpp)
  bool IsNeeded(const Ref<Object>& striker) const;  // for a story
  bool Parries(Ref<Object> fromWho);
  void TellOfParry() const;
  void SoundHit(bool swordSound, Ref<Object> fromWho) const;
  void Cry() const;
  void Answer(bool isShoot, bool swordSound, Ref<Object> fromWho, bool ouch, bool hasLostHat);
  bool LoseHat();
  void Fall(bool isShoot);
  int WayToFall() const;
  float YawToLie() const;
  void LieDown();
  void FallApart();

  int ImStandWalkRun = Stand;
  int Z = 0;               // the number of his last blow's clip
  float distance = 1000;   // from his target
  float ArgTimer = 0;      // until he looks for one
  float Agranimation = 0;  // he stands startled until it is negative
  float AttackPrepear = 0;
  bool HatPiuPiu = false;
  float StuckTimer = 0, UnStuckTimer = 0;
  bool UnStuckDirection = false;
  Vec3 prevCrd, pace;
  Vec3 post;                      // where he has come to the land
  bool turnsBack = false;         // to there
  bool isStruckFromCamp = false;  // by the captain, who is still there
  float footstepFreq = 0, IdleSnd = 0;
};
