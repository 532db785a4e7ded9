#pragma once

#include "engine/scene/component.h"

class V_FX;
struct Vec3;

// A bush that bars a way until the captain's sword cuts it down. No two of them look alike.
class FoliageDestr : public Component {
 public:
  float HP = 9;
  float DamageItFromPlayer = 0;  // seconds for which his sword does not hit it again
  Ref<V_FX> HitIt, HitIt2;       // leaves and twigs that fly

  void Cut(float force);
  // One stands so near that he keeps his sword drawn.
  static bool IsInWayOf(const Object& captain);
  // The same, but only one at which he comes if he goes on that way (of length 1), and none at the foot of
  // the cliff on which he stands.
  static bool IsInWayOf(const Object& captain, const Vec3& ahead);

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;
};
