#include "engine/app/screen.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/type.h"

// A sheet over the whole screen, for what is shown over the sea. Long screens have less height: there it is
// finer, so that its panels take no greater share of the height than elsewhere.
class HudSheet : public SizeRule {
 public:
  std::optional<float> SizeAlong(int axis) const override {
    Object* parent = Owner().Parent().Get();
    return parent ? std::optional(UiRect::Of(*parent)->Size(axis) / Scale()) : std::nullopt;
  }
  void OnCreated() override { Fit(); }
  void OnLate() override { Fit(); }

 private:
  static float Scale() {
    constexpr float usualAspect = 16 / 9.0f;
    constexpr float least = Screen::LeastInterfaceHeight * usualAspect / Screen::UsualInterfaceWidth;
    Vec2 room = Screen::InterfaceSize();
    return Clamp(usualAspect * room.y / room.x, least, 1);
  }
  void Fit() {
    Vec3 scale{Scale(), Scale(), 1};
    if (Owner().LocalScale() != scale) Owner().SetLocalScale(scale);
  }
};

static const ComponentClass<HudSheet, SizeRule> registered("HudSheet");
