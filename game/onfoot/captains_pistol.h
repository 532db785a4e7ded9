#pragma once

#include <string>
#include <vector>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/physics/query.h"
#include "engine/scene/component.h"

class CaptainOnFoot;
class Skeleton;
struct Tovar;

// A pistol as it is fired on foot.
struct PistolData {
  std::string id;  // of its goods
  int damage = 0;
  int reload = 0;  // seconds, when all is shot
  int shoots = 1;

  static void Fields(FieldList& f);
  bool operator==(const PistolData&) const = default;
  const Tovar* Goods() const;
};

// The pistol of the captain on foot. It is aimed for as long as the player wants, and fires when he lets go.
class CaptainsPistol : public Component {
 public:
  List<PistolData> PistolsData;  // all that there are

  static constexpr float Range = 10;
  // That of his ship's equipment.
  const PistolData* Fitted() const;
  // Those that he has with him. None while none is fitted.
  std::vector<const PistolData*> Choice() const;
  // Nothing leaves him with his sword.
  void SelectPistol(const PistolData* choose);
  const PistolData* Selected() const { return PistolSelected; }

  float Reload = 1;         // a share of its shots
  bool NeedReload = false;  // there is none left
  bool IsReady() const { return !NeedReload && MicroReload == 0; }
  // What a shot would meet now.
  Physics::Hit Ahead() const;
  // What a ball of his meets there. His own men make way for it.
  static Physics::Hit FirstOn(Ray line, float length);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  bool MayAim() const;
  void PutOff();
  void GoOnReloading();
  void GoOnAiming();
  void RestArm();
  void Fire();
  void Meet(Object& thing) const;
  int Damage(const Skeleton& unit) const;

  Ref<CaptainOnFoot> captain;
  const PistolData* PistolSelected = nullptr;
  float MinShootTimer = 0;     // until he may fire: a short tap aims, too
  float MicroReload = 0;       // until he aims again
  bool isPulled = false;       // he has struck while he aims
  bool locksByItself = false;  // on a foe, for this shot alone
};
