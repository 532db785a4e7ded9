#pragma once

#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

struct Sound;

// The guns of the captain's ship, which he calls while he is ashore. Their shells fall one after the other
// on foes and pyres before him, or on the secret fort while it stands. All their marks are seen at once, and
// none lies where he or a friend stands.
class FireSupport : public Component {
 public:
  Asset<Sound> signal;  // with which he calls them

  // He may call them where he is.
  static bool IsOffered();
  // How far they are loaded, from 0 to 1.
  static float Reload() { return CanonsReload; }
  // The fort's walls, while their last volley flies there.
  static Ref<Object> WallsUnderFire();
  // The secret fort stands: they fire on it from wherever he is.
  static bool HasFort();
  // Somebody is before him on whom they would fire.
  static bool HasTarget();
  // As by key or pad. If they stay silent, he is told why.
  static void Call();

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  static bool IsInRange();
  static const char* WhySilent();
  void Begin() const;
  static void FireAtFort(const Object& walls);
  static std::vector<Vec3> Marks(float seconds);
  static void FireAhead();

  static inline float CanonsReload = 1;
  static inline Ref<Object> target;  // the walls at which the last volley was fired
  float freeFor = 0;                 // seconds, since he has come or the last page was closed
};
