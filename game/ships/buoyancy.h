#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/in_game_events.h"

class Body;
class Renderer;
class Sea;

// What bodies of one build have in common.
struct BuoyancyDescriptor {
  Vec2 size;                      // of the grid of floats: across and along
  float ypos = 0;                 // the grid's height
  float magnitude = 2;            // a float's force for each unit of depth
  float CenterOfMassOffset = -1;  // the lower, the more slowly it rolls

  static void Fields(FieldList& f);
};

// Keeps a body afloat. Under it lies a grid of floats, and a damped spring pulls each of them toward the
// surface of the sea: so it rises, rolls and pitches with the waves. When it sinks, weights take the springs'
// place.
class Buoyancy : public Component {
 public:
  // ---- the floats. The first four are those of a descriptor.

  Vec2 size;
  float ypos = 0, magnitude = 2, CenterOfMassOffset = -1;
  int SlicesX = 2, SlicesZ = 2;
  float dampCoeff = 0.6f;  // a float's force for each unit of its speed up or down
  int interpolation = 2;   // steps over which its spring is averaged
  bool moreAccurate = true;
  bool useFixedUpdate = true;       // else it works once in a frame
  bool correction_enabled = false;  // the body never tilts by more than 45 degrees

  bool sink = false;
  float sinkForce = 0.1f;  // all weights together

  // ---- for what drifts: waves and wind push it, and it slides down the slope that it lies on

  bool ChoppynessAffectsPosition = false, WindAffectsPosition = false, xAngleAddsSliding = false;
  float ChoppynessFactor = 0.2f, WindFactor = 0.1f, slideFactor = 0.1f;

  // ---- floating, the wind and the slide may each rest while nobody sees the renderer

  bool cvisible = false, wvisible = false, svisible = false;
  Ref<Renderer> _renderer;  // else the first one below
  int renderQueue = 0;      // above 0: when that is drawn

  void LoadFromDescriptor(const BuoyancyDescriptor& desc);
  void Sink(bool isActive) { sink = isActive; }
  // Puts it on the surface.
  void InitializeHeight();

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnStep() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  struct Float {
    Vec3 place;
    float weight;                // while it sinks
    std::vector<float> springs;  // of the last steps, as a ring
  };

  void FindRenderer();
  void LayFloats();
  void OnOceanQualityChanged(InGameEventValue) { InitializeHeight(); }

  void FloatStep();
  float Spring(const Float& blob, const Vec3& at);
  void Carry(Float& blob);
  void Drift(bool byWaves, bool byWind);
  void Slide();
  void CorretionShipAngle();

  Ref<Sea> ocean;
  Ref<Body> body;
  bool useGravity = false;  // as the body came
  std::vector<Float> blobs;
  size_t tick = 0;         // in their rings
  float prevBuoyancy = 0;  // smooths the rough heights
  int tack = 0;            // at 0 the waves push off centre, at 1 the wind
  float accel = 0;         // of the slide
  int prevAngleX = 0;
};
