#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Template;
struct Sound;

// The mark of a shell that is about to strike among those on foot. Its gun fires 1.1 seconds after it has
// appeared, and 0.4 seconds later the shell is there.
class LandShoot : public Component {
 public:
  static constexpr float Strikes = 1.5f;  // seconds after its mark has appeared

  bool FromFort = false;  // a gun of the secret fort, or else one of the captain's ship
  bool shoot = false;     // it has fired
  float timer = 0;        // seconds since the mark has appeared; less than 0 if others strike before it

  // On the ground, or on a wall.
  static LandShoot& Mark(const Vec3& spot, bool FromFort = false);
  static LandShoot& MarkGround(const Vec3& spot, bool FromFort = false);
  // To any side, as chance will have it.
  static Vec3 Astray(const Vec3& aim, float scatter);
  static float UntilNext();  // seconds, while several come in a row

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  bool IsOnCaptain() const;
  void Fire();
  void Fly();
  void Strike();

  Ref<Object> Ring;   // closes around the spot
  Color ours;         // of its edge, when his own ship fires: so he knows whose shells fall near him
  Ref<Object> Shell;  // on its way
  Asset<Template> OnEarth, OnPlanks, OnWalls, OnWater;
  Asset<Sound> Howl;
  List<Asset<Sound>> Explosions;
  Vec3 muzzle;
};
