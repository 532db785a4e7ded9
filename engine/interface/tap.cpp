/*
 * Finds a pixel where a tap reaches an object, or says why there is none. FindTap first rules out
 * what is inactive or locked, then tries the object's middle, and after that the middles of
 * graphics below it that take hits. Each try asks Interface::ObjectAt what lies at the pixel. A
 * place with an empty reason is one that works.
 */
#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/hits.h"
#include "engine/interface/interface.h"
#include "engine/picture/camera.h"

namespace {

std::string WhyInactive(const Object& object) {
  // Climbs to the nearest object that is switched off itself, so it makes sense for objects that
  // are not active in their hierarchy.
  const Object* off = &object;
  while (off->IsActive() && off->Parent()) off = off->Parent().Get();
  return off->FullName() + " is inactive";
}

// Empty when it can be used.
std::string WhyLocked(const Control& control) {
  std::string name = control.Owner().FullName();
  if (!control.IsEnabled())
    return "the " + std::string(control.Type().Name()) + " of " + name + " is switched off";
  if (!control.interactable) return name + " is locked";
  for (const Object* object = &control.Owner(); object; object = object->Parent().Get())
    if (auto group = object->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable)
      return "the group " + object->FullName() + " is locked";
  return "";
}

// A hit on a part counts for the whole, such as a label inside a button.
bool Belongs(const Ref<Object>& met, const Object& to) { return met && (met == &to || met->IsBelow(to)); }

TapPlace Try(const Object& object, Vec2 pixel) {
  Rect screen{{}, Screen::Size()};
  if (!screen.Contains(pixel)) return {pixel, object.FullName() + " is not on the screen"};
  Ref<Object> met = Interface::ObjectAt(pixel);
  if (Belongs(met, object)) return {pixel, ""};
  return {pixel, met ? object.FullName() + " is covered by " + met->FullName()
                     : object.FullName() + " takes no hits"};
}

Vec2 MiddleOf(const UiRect& rect) {
  Vec2 middle = rect.Local().Center();
  // Needs a canvas above the rectangle; FindTap asks for one before it comes here.
  return Canvas::Of(rect.Owner())->ToPixel(rect.Owner().ToWorld({middle.x, middle.y, 0}));
}

}  // namespace

TapPlace Interface::FindTap(const Object& object) {
  if (!object.IsActiveInHierarchy()) return {{}, WhyInactive(object)};
  if (auto control = object.Get<Control>())
    if (std::string why = WhyLocked(*control); !why.empty()) return {{}, why};

  const UiRect* rect = UiRect::Of(object);
  // Without a rectangle or a canvas it stands in the world, and the main camera gives its pixel.
  if (!rect || !Canvas::Of(object)) {
    Ref<Camera> eye = Camera::Main();
    if (!eye) return {{}, "no camera shows " + object.FullName()};
    Vec3 seen = eye->WorldToScreen(object.Position());
    return Try(object, {seen.x, seen.y});
  }
  TapPlace middle = Try(object, MiddleOf(*rect));
  if (middle) return middle;
  // What takes its hits may stand beside its middle.
  for (const Ref<Graphic>& graphic : object.GetAllBelow<Graphic>())
    if (TapPlace place = graphic->takesHits ? Try(object, MiddleOf(graphic->Rectangle())) : middle)
      return place;
  // When no graphic helps, the reason found at the middle is the one reported.
  return middle;
}
