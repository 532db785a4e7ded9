/*
 * Gives the kinds of fog and light their names in data, registers both components and lists their
 * fields. Scenery hands over the addresses of its statics, so every scene works on the same one
 * set of values, while Light names its own fields through the class.
 */
#include "engine/picture/scenery.h"

#include "engine/picture/light.h"
#include "engine/scene/fields.h"

template <>
struct EnumNames<FogKind> {
  // A new kind of fog needs a row here to have a name.
  static constexpr std::pair<const char*, FogKind> values[] = {
      {"none", FogKind::None}, {"linear", FogKind::Linear}, {"exponential", FogKind::Exponential}};
};

template <>
struct EnumNames<LightKind> {
  static constexpr std::pair<const char*, LightKind> values[] = {{"directional", LightKind::Directional},
                                                                 {"point", LightKind::Point}};
};

static const ComponentClass<Scenery> registeredScenery("Scenery");
static const ComponentClass<Light> registeredLight("Light");

// Lists every value of Scenery; one added to the class has to be added here too, or the field list
// will not know it.
void Scenery::Fields(FieldList& f) {
  f.Shared("skyLight", &skyLight);
  f.Shared("groundLight", &groundLight);
  f.Shared("toSun", &toSun);
  f.Shared("sunColor", &sunColor);
  f.Shared("sunStrength", &sunStrength);
  f.Shared("fog", &fog);
  f.Shared("fogColor", &fogColor);
  f.Shared("fogGlow", &fogGlow);
  f.Shared("fogDensity", &fogDensity);
  f.Shared("fogStart", &fogStart);
  f.Shared("fogEnd", &fogEnd);
  f.Shared("landHaze", &landHaze);
  f.Shared("snow", &snow);
  f.Shared("shadowDistance", &shadowDistance);
  f.Shared("shadowStrength", &shadowStrength);
}

void Light::Fields(FieldList& f) {
  f.Content("kind", &Light::kind);
  f.Content("color", &Light::color);
  f.Content("intensity", &Light::intensity);
  f.Content("range", &Light::range);
  f.Content("shadows", &Light::shadows);
}
