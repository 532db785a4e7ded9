/*
 * Turns the drawing order into what is to be drawn right now: for each sheet it settles groups and
 * masks from the outermost inwards, then gives the running graphics their final color and sprite.
 * CollectDrawn fills one static list and returns a reference to it, so the next call overwrites
 * what an earlier one gave.
 */
#include "engine/interface/drawn.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"

namespace {

// What the groups above leave of a branch.
struct Shine {
  float alpha = 1;
  bool open = true;
  bool waits = false;
};

// A group stands behind those above it, a mask likewise.
std::vector<Shine> ShineOf(const std::vector<DrawingOrder::Link<CanvasGroup>>& groups) {
  // Indexes must match those of the links, so a disabled group gets an entry too, a copy of the
  // one above. One pass is enough, as what is above comes earlier.
  std::vector<Shine> all;
  for (const auto& [group, above] : groups) {
    Shine shine = above < 0 ? Shine() : all[static_cast<size_t>(above)];
    // A waiting group counts as open here; Dress dims it by a factor of its own instead.
    bool isOpen = group->interactable || group->waits;
    if (group->IsEnabled())
      shine = {shine.alpha * group->alpha, shine.open && isOpen, shine.waits || group->waits};
    all.push_back(shine);
  }
  return all;
}

Rect Common(const Rect& a, const Rect& b) {
  Vec2 min{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
  Vec2 max{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
  // Areas that do not meet, such as 0 to 10 and 20 to 30, give size 0 rather than -10.
  return {min, {std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)}};
}

std::vector<DrawnMask> MasksOf(const std::vector<DrawingOrder::Link<Mask>>& masks) {
  Rect screen{{}, Screen::Size()};
  std::vector<DrawnMask> all;
  for (const auto& [mask, above] : masks) {
    Rect pixels = above < 0 ? screen : all[static_cast<size_t>(above)].pixels;
    if (mask->IsEnabled()) pixels = Common(pixels, mask->Rectangle().PixelArea());
    const Image* shape = mask->IsEnabled() && mask->byShape ? mask->Get<Image>().Get() : nullptr;
    all.push_back({&mask->Rectangle(), shape, above, pixels});
  }
  return all;
}

// With the state of the control that it belongs to.
DrawnGraphic Dress(const Graphic& graphic, int mask, const Shine& shine) {
  constexpr float Locked = 0.45f;   // is left of what stands on a locked control
  constexpr float Waiting = 0.35f;  // and of one that will soon be open, with all that stands on it
  bool isImage = graphic.Type().Is(TypeOf<Image>());
  DrawnGraphic drawn{&graphic, isImage ? static_cast<const Image&>(graphic).GetSprite() : Asset<Sprite>(),
                     graphic.color, mask};
  if (const Control* control = graphic.ShownControl()) {
    // An onColor with alpha 0 leaves the usual color.
    if (graphic.onColor.a > 0 && control->LooksOn()) drawn.color = graphic.onColor;
    if (graphic.IsFace()) {
      auto [color, sprite] = control->FaceLook(drawn.sprite, shine.open);
      drawn.sprite = sprite;
      drawn.color = drawn.color * color;
    } else if (control->LooksLocked(shine.open)) {
      drawn.color.a *= Locked;
    }
    // Asked as if closed, since waiting has left the branch open. In a group of alpha 0.5, an
    // opaque label that only waits ends at 0.35 * 0.5 = 0.175.
    if (shine.waits && control->LooksLocked(false)) drawn.color.a *= Waiting;
  }
  drawn.color.a *= shine.alpha;
  return drawn;
}

// Such an image still cuts as the shape in MasksOf; with its mask disabled it is drawn as usual.
bool IsHiddenShape(const Graphic& graphic) {
  Ref<Mask> mask = graphic.Get<Mask>();
  return mask && mask->IsEnabled() && mask->byShape && !mask->showShape;
}

}  // namespace

const std::vector<DrawnCanvas>& CollectDrawn() {
  static std::vector<DrawnCanvas> drawn;
  drawn.clear();
  for (const DrawingOrder::Sheet* sheet : DrawingOrder::Sheets()) {
    const DrawingOrder::Frame& frame = DrawingOrder::FrameOf(*sheet);
    DrawnCanvas canvas{sheet->canvas, MasksOf(frame.masks), {}};
    std::vector<Shine> shines = ShineOf(frame.groups);
    for (const auto& [graphic, group, mask] : sheet->parts) {
      if (!graphic->IsRunning() || IsHiddenShape(*graphic)) continue;
      Shine shine = group < 0 ? Shine() : shines[static_cast<size_t>(group)];
      DrawnGraphic dressed = Dress(*graphic, mask, shine);
      if (dressed.color.a > 0) canvas.graphics.push_back(dressed);
    }
    // Added even without graphics, so the list matches Sheets() one to one.
    drawn.push_back(std::move(canvas));
  }
  return drawn;
}
