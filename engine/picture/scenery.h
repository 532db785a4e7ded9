#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

enum class FogKind { None, Linear, Exponential };

// What light and air do to everything that is drawn. A scene sets it by one such component; all of it is
// shared, so that hour and weather can change it and put it back.
class Scenery : public Component {
 public:
  // Light that comes from everywhere: from the sky above, and back from the ground or the sea below.
  static inline Color skyLight{0.50f, 0.62f, 0.78f, 1};
  static inline Color groundLight{0.30f, 0.33f, 0.34f, 1};

  // The sun, as long as no directional Light runs.
  static inline Vec3 toSun{0.45f, 0.70f, -0.35f};
  static inline Color sunColor{1.0f, 0.93f, 0.80f, 1};
  static inline float sunStrength = 1.6f;

  static inline FogKind fog = FogKind::Exponential;
  static inline Color fogColor{0.70f, 0.80f, 0.87f, 1};
  static inline Color fogGlow{0.86f, 0.87f, 0.84f, 1};  // toward the sun
  static inline float fogDensity = 0.012f;              // exponential: 1 / the distance that hides two thirds
  static inline float fogStart = 20, fogEnd = 120;      // linear

  // The damp air over land, a world unit: it parts what stands behind each other, but never hides more than
  // half.
  static inline float landHaze = 0;

  // How much snow lies on roofs, and on all else that slopes.
  static inline float snow = 0;

  // Of the sun. They reach so far from the eye, where the picture's quality has shadows at all.
  static inline float shadowDistance = 7;
  static inline float shadowStrength = 0.8f;

  static void Fields(FieldList& f);
};
