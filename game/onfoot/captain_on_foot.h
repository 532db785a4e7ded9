#pragma once

#include <optional>
#include <string>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Body;
class Camera;
class Figure;
class Material;
class Skeleton;
struct HeroOrders;

// What a body of the captain's has in its hands.
struct HeldArms : Component {
  Ref<Object> Rapire, Pistol;
  Ref<Object> Hilt;   // of his sword, while that is in its scabbard
  Ref<Object> Fonar;  // his lantern

  static void Fields(FieldList& f);
};

// The captain on foot, as the player moves him. Each fight and each landing has a new one, so that nothing is
// left over from the last.
//
// Whatever he does takes its time: a blow, a parry and a reel count their seconds from 1, and are not going
// on at 0. His pistol is a component beside this one, which says here when he aims.
class CaptainOnFoot : public Component {
 public:
  static inline Ref<CaptainOnFoot> Singletone;  // none at the helm
  static inline bool WOMAN_PERS = false;        // Maren Voss

  // Hale, with his sword sheathed, and looking that way.
  static CaptainOnFoot& Come(const Vec3& place, float yaw);
  // With all that he was about.
  static void Leave();

  // ---- in degrees
  float Rot = 0;        // where the player looks: so he walks, and aims
  float SmoothRot = 0;  // where he faces: a foe, while he strikes or blocks

  // ---- what he is about
  static constexpr float DrawsFor = 0.84f;         // an enemy so near makes him keep his sword drawn;
  static constexpr float DrawsForHunters = 0.35f;  // where peace helps him, only one who fights there
  float Attack = 0, DamageAction = 0, BlockAction = 0;
  float showRapire = 0;    // he draws his sword, or sheathes it
  bool Weapon = false;     // it is drawn
  bool EnemyNear = false;  // it should be
  bool Block = false;
  bool LockForChest = false;  // he bends over a chest: nobody hurts him, and nothing moves him
  void BendOver(const Ref<Camera>& watcher);
  // His orders are given from another side from now on. He himself stays as he is.
  void TurnOrders(float degrees);

  // Is after him, and near enough to come straight at him; and whether anybody is.
  static bool IsHunter(const Skeleton& unit);
  static bool IsHunted();
  // He neither strikes, parries nor reels;
  bool MayWalk() const;
  // and if he doesn't draw either, he may aim.
  bool AreHandsFree() const { return MayWalk() && showRapire == 0; }

  // ---- his pistol
  bool AIM = false;
  bool AIM_breaked = false;  // he was hit, or sheathed his sword: this aim ends without a shot
  float showAimWeight = 0;   // how far his arms have risen to aim, from 0 to 1
  bool HasPistol = false;    // in his left hand, while his sword is drawn
  void BreakAim();

  // ---- what he suffers (captain_wounds.cpp)
  // With `Ouch` he reels.
  void DamagePlayer(float Value, bool IsShoot, bool Ouch);
  static bool PlayerDied();

  // ---- his body
  Ref<Object> PersonagueSubRot;    // turns below his yaw, when he walks another way than he looks
  Ref<Figure> PersMen, PersWoman;  // only one of them is seen
  Ref<Object> MySwordDamageGroup;  // goes to the blade that is seen, and is active while a blow falls
  Asset<Material> zombieCaptainMat;
  // As WOMAN_PERS says, and the crew that he leads.
  void SwitchCaptainAppereance();
  Figure& Pers() const { return WOMAN_PERS ? *PersWoman : *PersMen; }
  HeldArms& Arms() const;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void CharacterControlls();
  void Act(const HeroOrders& orders);
  void Tell(const std::string& move);  // unless he is at it already
  void Begin(const std::string& move);
  bool IsShown(float share) const;  // so much of the move
  void Push(float speed);           // the way that his body faces, or back

  // ---- moves
  void TurnWithView();
  float WantedYaw() const;
  void TurnBody(const HeroOrders& way);
  void Walk(const HeroOrders& way);
  float WayOn(float yaw);
  std::optional<Vec3> Beyond(float yaw) const;
  void StandAndTurn();
  void SoundSteps(float steps);

  // ---- the sword (captain_sword.cpp)
  void DecideOnWeapon();
  bool IsNear(const Object& thing, float within) const;
  bool IsWherePeaceHelps() const;
  bool IsThreatened() const;
  bool NeedsSword() const;
  void EquipToggle();
  void ChooseMusic();
  void GoOnDrawing();
  void ShowWeapons();
  void HearOfBlow(bool isOrdered);
  void BeginAttack();
  Ref<Skeleton> FoeToStrike() const;
  void SayWhyInVain() const;
  void GoOnStriking();
  void ArmBlade();

  // ---- blocks and wounds
  void HoldBlock(bool isWanted);
  void Answer(bool isShoot, bool ouch);
  void Shout(float farthest) const;
  void Moan() const;
  void GoOnReeling();
  void GoOnParrying();
  void Fall();

  Ref<Body> PersonagueRig;
  Ref<Skeleton> opponent;      // whom he faces, until he walks on
  std::string told;            // the last move
  float SubRot = 0;            // of the body, below his yaw
  std::optional<Vec3> beyond;  // where he goes around whatever stops him,
  float yawToBeyond = 0;       // since he was steered that way
  float orderedBlow = 0;       // seconds for which it may still begin
  bool strikesOn = false;      // the player has not let go
  int Z = 0;                   // the number of his last blow's clip
  float showRapireWeight = 0;
  float EquipUnequipDecide = 1;  // seconds since he last looked for enemies
  int looksInPeace = 0;          // so often he has seen none since
  float footstepFreq = 0;
};
