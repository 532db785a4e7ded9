/*
 * Keeps a square of plants near the eye by moving it in whole loops, and draws those of its plots
 * that matter. CallUpdate moves it and sets `isOld`, and while that is set ListParts lists
 * nothing; whoever fills `plants` and `plots` for the new place has to clear it. DrawTransparent
 * later draws the parts that ListParts has put on the list.
 */
#include "game/onfoot/islands/tiler.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/draw_list.h"
#include "engine/picture/picture.h"
#include "engine/scene/object.h"

static const ComponentClass<Tiler, Renderer> registered("Tiler");

Vec2 Tiler::Place() const {
  Vec3 place = Owner().LocalPosition();
  return {place.x, place.z};
}

bool Tiler::CallUpdate(Vec2 eye) {
  auto wrapped = [&](float at, float middle) {
    // The result lies within LoopSize of the middle. With a LoopSize of 10 and the eye at 0, -12
    // becomes 8 and 35 becomes -5.
    return at - LoopSize2X * std::ceil((at - middle - LoopSize) / LoopSize2X);
  };
  Vec2 former = Place(), place{wrapped(former.x, eye.x), wrapped(former.y, eye.y)};
  // A real move is a whole loop; a smaller difference is mere rounding and must not make the
  // plants old.
  if ((place - former).LengthSquared() < 0.01f) return false;
  Owner().SetLocalPosition({place.x, 0, place.y});
  isOld = true;
  return true;
}

float Tiler::WayTo(Vec2 eye) const {
  Vec2 away = Place() - eye;
  // Zero along an axis on which the eye is within the square. With a side of 4 and the middle 5
  // and 1 away, the way is 3.
  return std::hypot(std::max(std::fabs(away.x) - side / 2, 0.0f),
                    std::max(std::fabs(away.y) - side / 2, 0.0f));
}

Bounds Tiler::WorldBounds() const { return {Owner().Position() + plants.Box().center, plants.Box().extents}; }

void Tiler::ListParts(DrawList& list) const {
  if (isOld || plants.triangles.empty()) return;
  const View& view = list.Looking();
  Vec3 eye = Owner().Parent()->ToLocal(view.eye);
  float half = side / 2 / Across;
  // With a side of 8, `half` is 2 and the two middles lie at -2 and 2.
  auto middleOf = [half](int number) { return half * static_cast<float>(number * 2 + 1 - Across); };
  for (int i = 0; i < Across * Across; ++i) {
    // Parts and plots share one order, row by row with x running first, and `middle` below relies
    // on it.
    const Mesh::Part& part = plants.parts[static_cast<size_t>(i)];
    const Bounds& plot = plots[static_cast<size_t>(i)];
    if (part.count == 0 || !view.Sees({Owner().Position() + plot.center, plot.extents})) continue;
    Vec2 middle = Place() + Vec2{middleOf(i % Across), middleOf(i / Across)};
    float x = std::fabs(middle.x - eye.x), z = std::fabs(middle.y - eye.z);
    // A plot is listed if its nearest corner is closer than `until` and its farthest is beyond
    // `from`, so one that is only partly in range is still drawn.
    if (std::hypot(std::max(x - half, 0.0f), std::max(z - half, 0.0f)) < until &&
        std::hypot(x + half, z + half) > from)
      list.AddMesh(*this, plants, i, *part.material, Owner().WorldMatrix(), Owner().Position() + plot.center);
  }
}

void Tiler::DrawTransparent(Brush& brush, int part) const {
  const Mesh::Part& all = plants.parts[static_cast<size_t>(part)];
  brush.DrawMesh(plants, all, *all.material, Owner().WorldMatrix());
}
