#include <cmath>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"

// Lets a tab glow up now and then while what it belongs to is shown.
class CategoryHlight : public Component {
 public:
  Ref<Object> aligntdTo;
  Color glow{0, 0.27f, 1.1f};

  static void Fields(FieldList& f) {
    f.Content("aligntdTo", &CategoryHlight::aligntdTo);
    f.Content("glow", &CategoryHlight::glow);
  }

  // Or all of them would glow in step.
  void OnEnabled() override { timer = Chance::show.Range(2.0f, 3.3f); }
  void OnFrame() override {
    if (aligntdTo->IsActive()) timer = std::fmod(timer + V_math::UnscaledDeltaTime(), V_math::PI2);
    float strength = aligntdTo->IsActive() ? std::max((V_math::RADcos(timer) - 0.5f) * 2, 0.0f) : 0;
    Get<Image>()->color = glow.WithAlpha(glow.a * strength);
  }

 private:
  float timer = 0;
};

static const ComponentClass<CategoryHlight> registered("CategoryHlight");
