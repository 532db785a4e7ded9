#include <algorithm>
#include <array>

#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"
#include "game/world/fog_of_war_system.h"

// What a cartographer has drawn where nobody had been fades as soon as the captain comes there: it would hide
// the coasts, and lie under his way.
class DrawnOnFog : public Component {
 public:
  static void Fields(FieldList&) {}

  void OnFirstRun() override { ink = Get<SpriteRenderer>()->color.a; }

  void OnFrame() override { V_math::Fade(Get<SpriteRenderer>()->color.a, IsUnknown() ? ink : 0, ink, true); }

 private:
  bool IsUnknown() const {
    constexpr float rim = 0.4f, slant = 0.7f * rim;  // of its size
    constexpr std::array places{Vec3{},
                                Vec3{rim, 0, 0},
                                Vec3{-rim, 0, 0},
                                Vec3{0, 0, rim},
                                Vec3{0, 0, -rim},
                                Vec3{slant, 0, slant},
                                Vec3{slant, 0, -slant},
                                Vec3{-slant, 0, slant},
                                Vec3{-slant, 0, -slant}};
    return !FogOfWarSystem::Instance || std::ranges::none_of(places, [this](const Vec3& place) {
      const Vec3 onMap = Owner().Position() + place * Owner().LocalScale().x;
      return FogOfWarSystem::Instance->GetVisibility(onMap) == FogVisibility::Visible;
    });
  }

  float ink = 1;  // its alpha
};

static const ComponentClass<DrawnOnFog> registered("DrawnOnFog");
