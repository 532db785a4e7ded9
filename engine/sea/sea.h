#pragma once

#include <string_view>

#include "engine/scene/component.h"
#include "engine/sea/waves.h"

enum class SeaQuality { Low, Middle, High };

// The sea of a scene, found by World::First<Sea>(). It lies around every eye that looks at it, and can be
// asked about any place at any time. Its waves are the same at every quality, with and without a picture: in
// step hooks those of the step, in frame hooks those that the picture shows.
class Sea : public Component {
 public:
  // Wave scale of the open sea, and of a sea without a town near.
  static constexpr float FullScale = 5;

  // The waves follow these two within seconds, so that no ship is thrown into the air.
  float weatherIntensity = 0.15f;  // 0: a lazy swell; 1: the worst storm
  float waveScale = FullScale;
  // How much crests lean together; 0 leaves round waves.
  float choppiness = 1;
  // Tints the water.
  Color surfaceColor{1, 1, 1, 1};
  SeaQuality quality = SeaQuality::Middle;

  static void Fields(FieldList& f);

  // From its created hook on. From then the sea can be asked at any time.
  bool HasData() const { return hasData; }
  // Of the surface, waves that lean included.
  float Height(float x, float z) const { return waves.Height(x, z); }
  // A little off where waves are steep, for half the work.
  float RoughHeight(float x, float z) const { return waves.RoundHeight(x, z); }
  // How far waves have moved the water along x and z.
  Vec2 Displacement(float x, float z) const { return waves.Displacement(x, z); }
  Vec3 Normal(float x, float z) const { return waves.Normal(x, z); }
  // Along x and z; its length is 1 in the worst storm.
  Vec2 Wind() const;
  const Waves& Surface() const { return waves; }

  // "low", "middle" or "high"; false when there is no such preset.
  bool UsePreset(std::string_view name);
  // Where the world's origin lies on the sea. When the world is moved back to its origin, the waves stay with
  // it.
  void SetOrigin(Vec2 place);
  // For a sea that nobody sees just now: its waves are at once as they should be.
  void Settle();
  Vec2 Origin() const { return state.origin; }

  void OnCreated() override;
  void OnStep() override;
  void OnFrame() override;

 private:
  void SetTime(double time);

  Waves waves;
  SeaState state;
  double stepTime = 0;
  bool hasData = false;
};
