#include <algorithm>
#include <optional>

#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "game/ships/pick_up.h"

// The board that tells what the loot button does. While loot floats behind it the captain may be sailing
// there, and sees that instead; the button stays.
class LootInSight : public Component {
 public:
  Ref<Image> Plate;  // of the button: a tap on the board is one on it

  static void Fields(FieldList& f) { f.Content("Plate", &LootInSight::Plate); }

  void OnEnabled() override {
    wholeHit = wholeHit.value_or(Plate->hitPadding);
    Show(HidesLoot() ? 0 : 1);
  }

  void OnLate() override {
    constexpr float pace = 4;
    const float step = pace * Time::RealFrame(), alpha = Get<CanvasGroup>()->alpha;
    Show(Clamp01(alpha + (HidesLoot() ? -step : step)));
  }

 private:
  void Show(float alpha) {
    Get<CanvasGroup>()->alpha = alpha;
    Plate->hitPadding = alpha > 0 ? *wholeHit : UiEdges{};
  }

  bool HidesLoot() const {
    constexpr Vec2 room{26, 30};  // around its middle, in interface units
    Ref<Camera> eye = Camera::Main();
    if (!eye) return false;
    Rect board = UiRect::Of(Owner())->WorldArea();
    board = {board.min + Screen::InterfaceSize() / 2 - room, board.size + room * 2};
    return std::ranges::any_of(PickUp::lst_go, [&](const Ref<Object>& loot) {
      const Vec3 pixel = eye->WorldToScreen(loot->Position());
      return pixel.z > 0 && board.Contains(Screen::ToUnits({pixel.x, pixel.y}));
    });
  }

  std::optional<UiEdges> wholeHit;
};

// After the cameras.
static const ComponentClass<LootInSight> registered("LootInSight", 900);
