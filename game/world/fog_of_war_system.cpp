/*
 * Keeps the fog twice: mask is the true state, which is saved and measured, and shown is a tidied
 * copy, which is painted and answers what is visible. Each frame opens both around the active
 * influences, tidies the copy when its pause is over, and repaints if something changed. The flags
 * isTidy and isPainted carry that news between the steps, so whatever changes mask must clear
 * them.
 */
#include "game/world/fog_of_war_system.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/log.h"
#include "game/world/fog_of_war_influence.h"
#include "game/world/sea_grid.h"

static const ComponentClass<FogOfWarSystem> registered("FogOfWarSystem");

void FogOfWarSystem::Fields(FieldList& f) { f.Shared("initialized", &initialized); }

void FogOfWarSystem::OnCreated() {
  SingletonBehaviour::OnCreated();
  Paint();
  // The material gets the address of the member picture, so later paints refill the same texture
  // and need not set it again.
  if (Ref<MeshRenderer> renderer = Get<MeshRenderer>())
    renderer->OwnLook().Set("_Mask", Asset<Texture>(&picture));
}

// ---- what a save keeps

void FogOfWarSystem::Show(FogMask next) {
  // With the pause reset, the next call of Shown tidies at once. Otherwise it would return the
  // former mask, whose size may differ from the one that Paint takes from mask.
  mask = std::move(next);
  isTidy = isPainted = false;
  nextTidying = 0;
}

void FogOfWarSystem::SetResolution(int resolution) {
  if (resolution != Resolution()) Show(FogMask::Closed(resolution));
}

void FogOfWarSystem::LoadPersistentData(std::string data) {
  // The data is measured against the present resolution, so a save's resolution must be set before
  // its pixels are loaded.
  FogMask loaded{.width = Resolution(), .pixels = std::move(data)};
  if (loaded.IsWhole()) return Show(std::move(loaded));
  Log::OutDebug("The saved fog has another size, and begins anew");
  ClearPersistenFog();
}

// ---- places

Vec2 FogOfWarSystem::PixelOf(const Vec3& position, const FogMask& of) const {
  // The object spans -0.5 to 0.5 in its own space, so a local x of 0 at width 256 is pixel 128.
  Vec3 local = Owner().ToLocal(position);
  return {(local.x + 0.5f) * static_cast<float>(of.width),
          (local.y + 0.5f) * static_cast<float>(of.Height())};
}

// Scraps that her way leaves may stay for a moment.
const FogMask& FogOfWarSystem::Shown() {
  constexpr double pause = 0.5;
  // Tidying walks the whole mask, so it runs at most twice a second. Until then the copy is
  // returned as it is.
  if (isTidy || Time::Real() < nextTidying) return shown;
  isTidy = true;
  isPainted = false;
  nextTidying = Time::Real() + pause;
  const float width = static_cast<float>(mask.width), height = static_cast<float>(mask.Height());
  shown = mask.WithoutScraps([&](Vec2 pixel) {
    // The way back from a pixel to the world, the reverse of PixelOf.
    const Vec3 local{pixel.x / width - 0.5f, pixel.y / height - 0.5f, 0};
    return SeaGrid::IsWater(SeaGrid::Of(Owner().ToWorld(local)));
  });
  return shown;
}

FogVisibility FogOfWarSystem::GetVisibility(const Vec3& position) {
  Vec2 pixel = PixelOf(position, mask);
  // Has must come before LevelAt, which does not check its bounds.
  if (!mask.Has(pixel)) return FogVisibility::Undetermined;
  return Shown().LevelAt(pixel) < 0.5f ? FogVisibility::Invisible : FogVisibility::Visible;
}

// ---- how it lifts

void FogOfWarSystem::ExternalUpdate(const Vec3& position) {
  if (Ref<FogOfWarInfluence> ship = World::First<FogOfWarInfluence>(Among::All))
    ExternalUpdateViewDistance(position, ship->ViewDistance);
}

void FogOfWarSystem::ExternalUpdateViewDistance(const Vec3& position, float viewDistance) {
  const Vec2 pixel = PixelOf(position, mask);
  // When nothing was lifted, both flags stay, and a resting ship costs neither tidying nor
  // painting.
  if (!mask.Open(pixel, viewDistance)) return;
  // Opened here as well, so that the new circle is seen at once and not only after the pause.
  shown.Open(pixel, viewDistance);
  isTidy = isPainted = false;
}

void FogOfWarSystem::OnFrame() {
  for (const FogOfWarInfluence& one : World::All<FogOfWarInfluence>())
    if (!one.Suspended) ExternalUpdateViewDistance(one.Owner().Position(), one.ViewDistance);
  // Called for its effect: it may replace the copy and clear isPainted, so it must precede the
  // test.
  Shown();
  if (!isPainted) Paint();
}

void FogOfWarSystem::Paint() {
  picture.width = mask.width;
  picture.height = mask.Height();
  const std::string& pixels = Shown().pixels;
  // The mask has alpha first, the picture last. Filling with 255 makes the picture opaque, and the
  // loop copies the three colours one byte forward.
  picture.painted.assign(pixels.size(), 255);
  for (size_t pixel = 0; pixel < pixels.size(); pixel += 4)
    std::copy_n(&pixels[pixel + 1], 3, &picture.painted[pixel]);
  picture.Changed();
  // Set last, because Shown, called above, may clear it.
  isPainted = true;
}
