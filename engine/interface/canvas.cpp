/*
 * Settles how large a canvas is, who sees it, and how its positions relate to pixels. These
 * answers depend on the outermost canvas, which Root finds by climbing the parents. Changes of
 * order make DrawingOrder forget what it has, and a new screen size is passed on to the canvases.
 */
#include "engine/interface/canvas.h"

#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

namespace {

const ComponentClass<Canvas, SizeRule> registeredCanvas("Canvas");
const ComponentClass<CanvasGroup, UiPart> registeredGroup("CanvasGroup");
const ComponentClass<Mask, UiPart> registeredMask("Mask");

// Far enough before everything that stands on the screen.
constexpr float EyeDistance = 10000;

void FitAll() {
  for (Canvas& canvas : World::All<Canvas>(Among::All)) canvas.Rectangle().OnPartsChanged();
}
// The comma expression hangs FitAll onto the screen while this constant gets its value; the `true`
// is only there to have something to store.
const bool listens = (Screen::sizeChanged = FitAll, true);

}  // namespace

void Canvas::Fields(FieldList& f) {
  f.Content("order", &Canvas::order);
  f.Content("ownOrder", &Canvas::ownOrder);
  f.Content("inWorld", &Canvas::inWorld);
  f.Content("takesHits", &Canvas::takesHits);
  f.Content("camera", &Canvas::camera).Optional();
}

void CanvasGroup::Fields(FieldList& f) {
  f.Content("alpha", &CanvasGroup::alpha);
  f.Content("interactable", &CanvasGroup::interactable);
  f.Content("blocksHits", &CanvasGroup::blocksHits);
}

void Mask::Fields(FieldList& f) {
  f.Content("byShape", &Mask::byShape);
  f.Content("showShape", &Mask::showShape);
}

void Canvas::SetOrder(int next) {
  order = next;
  DrawingOrder::Forget();
}

void Canvas::SetOwnOrder(bool own) {
  if (own == ownOrder) return;
  ownOrder = own;
  Rectangle().OnPartsChanged();
}

void Canvas::OnEnabled() { DrawingOrder::Forget(); }
void Canvas::OnDisabled() { DrawingOrder::Forget(); }

Ref<const Canvas> Canvas::Of(const Object& object) {
  return static_cast<const Canvas*>(object.GetAbove(TypeOf<Canvas>()));
}

// Each search starts at the parent of the canvas found last, and ends where there is no parent or
// no further canvas above.
Ref<const Canvas> Canvas::Root() const {
  const Canvas* root = this;
  while (Object* parent = root->Owner().Parent().Get()) {
    const Canvas* above = Of(*parent).Get();
    if (!above) break;
    root = above;
  }
  return root;
}

// Only the outermost canvas on the screen takes the screen's size. The others give no value, so
// this rule leaves their size alone.
std::optional<float> Canvas::SizeAlong(int axis) const {
  if (inWorld || Root() != this) return {};
  return Screen::InterfaceSize()[axis];
}

Ref<Camera> Canvas::Eye() const {
  Ref<const Canvas> root = Root();
  if (!root->inWorld) return {};
  return root->camera ? root->camera : Camera::Main();
}

Vec2 Canvas::ToPixel(const Vec3& position) const {
  // Positions count from the middle of the screen, Screen::ToPixel from its corner: hence the half
  // size, which ToRay takes off again.
  if (!IsInWorld()) return Screen::ToPixel(Vec2{position.x, position.y} + Screen::InterfaceSize() * 0.5f);
  Ref<Camera> eye = Eye();
  if (!eye) return {};
  Vec3 seen = eye->WorldToScreen(position);
  return {seen.x, seen.y};
}

// On the screen the ray starts 10000 in front and runs straight ahead. In the world it comes from
// the camera, and is a plain Ray{} if there is none.
Ray Canvas::ToRay(Vec2 pixel) const {
  if (!IsInWorld()) {
    Vec2 place = Screen::ToUnits(pixel) - Screen::InterfaceSize() * 0.5f;
    return {{place.x, place.y, -EyeDistance}, Forward};
  }
  Ref<Camera> eye = Eye();
  return eye ? eye->ScreenToRay(pixel) : Ray{};
}
