#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/ships/glance.h"

class ParticleSystem;
class Template;
struct Particle;

// The crew on deck: the particles of this object. Each is a flat figure, and the seconds that it has left
// choose from which of 36 sides it is drawn; so the men seem to stand in the round while the camera circles.
// Who is so near that this is no longer believed, is there himself.
class PFX_Officers : public Component {
 public:
  static constexpr int Slots = 7;
  // How far the men of each slot have turned aside, in pictures. B_Core sways them for all ships.
  static inline Array<int, Slots> angle{};

  int Rotation = 9;             // where this ship's men look, in pictures
  float PercentHP = 1;          // the share of them that still stand
  List<Asset<Template>> hands;  // whom each row of the pictures shows

  // That man himself, with his feet below the middle of his picture. He belongs to the parent.
  Ref<Object> Bring(int number, const Vec3& middle, const Ref<Object>& parent) const;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override { glance = {}; }
  void OnLate() override;

 private:
  // Whether this man is there himself.
  bool IsInTheRound(int number, const Particle& man);

  List<Ref<Object>> men;    // by their numbers; who has never been near is missing
  bool hasBrought = false;  // one in this frame: more would hold it up
  Glance glance;
  Ref<ParticleSystem> MyPFX;
};
