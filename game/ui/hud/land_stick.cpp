#include <algorithm>

#include "engine/app/screen.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"

// The half of the screen where a thumb moves the captain on foot. The stick comes to wherever it touches, and
// goes back when it is lifted; on the stick itself he walks at once to that side. Who only taps there means a
// foe.
class LandStick : public UiPart, public DragTarget, public PressTarget {
 public:
  Ref<Object> buttonLandMoveStick, Pimpa;  // its base, and the knob on it

  static void Fields(FieldList& f) {
    f.Content("buttonLandMoveStick", &LandStick::buttonLandMoveStick);
    f.Content("Pimpa", &LandStick::Pimpa);
  }

  void OnFirstRun() override { rest = Base().AnchoredPosition(); }
  void OnDisabled() override { LetGo(); }

  bool StartsDrag(const Pointer& pointer) override {
    constexpr double tap = 0.15;
    return pointer.hasMoved || pointer.SecondsHeld() > tap || IsOnStick(PlaceOf(pointer.pressedAt));
  }
  void OnPointerClick(const Pointer& pointer) override {
    ShoulderView::singleton->Choose(pointer.position / static_cast<float>(Screen::Width()));
  }
  void OnDragBegin(const Pointer& pointer) override {
    Vec2 place = PlaceOf(pointer.pressedAt);
    Base().SetAnchoredPosition(IsOnStick(place) ? rest : place);
    OnDrag(pointer);
  }
  void OnDrag(const Pointer& pointer) override {
    constexpr float reach = HeroOrders::StickReach;
    Vec2 way = (PlaceOf(pointer.position) - Base().AnchoredPosition()) * (reach / Rim);
    Push(way * std::min(1.0f, reach / std::max(way.Length(), 1.0f)));
  }
  void OnDragEnd(const Pointer&) override { LetGo(); }

 private:
  static constexpr float Rim = 80, OnRim = 120;  // from its middle

  // From the corner of his half, in units.
  Vec2 PlaceOf(Vec2 pixel) const {
    const UiRect& half = *UiRect::Of(Owner());
    Rect area = half.PixelArea();
    return (pixel - area.min) * (half.Width() / area.size.x);
  }
  bool IsOnStick(Vec2 place) const { return (place - rest).Length() < OnRim; }
  UiRect& Base() const { return *UiRect::Of(*buttonLandMoveStick); }
  void Push(Vec2 way) {
    HeroOrders::PimpaOffset = way;
    UiRect::Of(*Pimpa)->SetAnchoredPosition(way);
  }
  void LetGo() {
    if (!Pimpa || !buttonLandMoveStick) return;
    Push({});
    Base().SetAnchoredPosition(rest);
  }

  Vec2 rest;  // of the base
};

static const ComponentClass<LandStick> registered("LandStick");
