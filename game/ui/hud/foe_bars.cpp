/*
 * Each late update gathers the skeletons worth showing, sorts them by their distance from the
 * captain and hands out the bars in that order, so when bars run short the farthest go without.
 * Bars left over are switched off. A used bar is placed, scaled and filled anew from its unit
 * every time, so no bar belongs to one foe for good.
 */
#include <algorithm>
#include <cmath>

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/ship_rules.h"
#include "game/ui/v_notify.h"

// Ashore a small bar hovers over whoever fights the captain, or is wounded, and shows how he fares. On deck
// the rings on the planks do that. It makes room for news.
class FoeBars : public Component {
 public:
  List<Ref<Slider>> Bar;

  static void Fields(FieldList& f) { f.Content("Bar", &FoeBars::Bar); }

  void OnLate() override {
    nearest.clear();
    // On deck or out of a fight the list stays empty, and the loop below then switches all bars
    // off.
    if (!Explore::AbordageMode && Hero::IsFighting())
      for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
        if (unit && IsShown(*unit)) nearest.push_back(unit);
    std::ranges::sort(nearest, {}, [](const Ref<Skeleton>& unit) { return WayTo(*unit); });
    for (int i = 0; i < Bar.Count(); ++i) {
      bool isUsed = i < nearest.Count();
      Bar[i]->Owner().SetActive(isUsed);
      if (isUsed) Show(*Bar[i], *nearest[i]);
    }
  }

 private:
  static float WayTo(const Skeleton& unit) {
    return (unit.Owner().Position() - Hero::figure->Position()).Length();
  }

  // Skeletons stoop.
  static Vec3 PixelOver(const Skeleton& unit) {
    float height = unit.IsCrabe ? 0.045f : unit.HumanMode ? 0.066f : 0.058f;
    float ahead = unit.IsCrabe || unit.HumanMode ? 0 : 0.01f;
    return Camera::Main()->WorldToScreen(unit.Owner().Position() + Up * height +
                                         unit.Owner().ForwardAxis() * ahead);
  }

  static bool IsShown(const Skeleton& unit) {
    constexpr float fights = 0.3f, inSight = 0.6f;
    // A depth of zero or less lies behind the camera; whoever passes here can have his size
    // divided by it in Show.
    if (unit.Allay || !unit.IsAlive() || PixelOver(unit).z <= 0) return false;
    bool isOpponent = unit.NearestTargArg == Hero::figure && WayTo(unit) < fights;
    // An unhurt foe needs the captain as his target and must be within 0.3; a wounded one shows up
    // to 0.6, whomever he is after.
    return isOpponent || (unit.HP < unit.hale && WayTo(unit) < inSight);
  }

  static bool IsUnderNews(const UiRect& bar) {
    return std::ranges::any_of(V_Notify::singletone->Notify, [&bar](const Ref<Image>& news) {
      return news->Get<CanvasGroup>()->alpha > 0 && news->Rectangle().Overlaps(bar);
    });
  }

  // Smaller over those who are farther away.
  static void Show(Slider& bar, const Skeleton& unit) {
    constexpr float full = 0.22f, smallest = 0.45f;
    Vec3 pixel = PixelOver(unit);
    Vec2 units = Screen::ToUnits({pixel.x, pixel.y}), all = Screen::InterfaceSize();
    Vec2 share{units.x / all.x, units.y / all.y};
    UiRect::Of(bar.Owner())->SetAnchors(share, share);
    // Up to a depth of 0.22 the bar has full size, at 0.44 half, and from about 0.49 on it stays
    // at 0.45.
    float size = Clamp(full / pixel.z, smallest, 1);
    bar.Owner().SetLocalScale({size, size, 1});
    // Comes after the bar has been moved, as the overlap is tested at its new place, and overrules
    // the switching on in OnLate.
    bar.Owner().SetActive(!IsUnderNews(bar.Rectangle()));
    // Rounded up, so that a foe with 0.3 left counts as 1 and not as 0.
    bar.SetValue(ShipRules::ShownShare(static_cast<int>(std::ceil(unit.HP)), RoundEven(unit.hale)));
  }

  List<Ref<Skeleton>> nearest;
};

// After the cameras.
static const ComponentClass<FoeBars> registered("FoeBars", 900);
