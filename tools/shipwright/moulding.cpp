/*
 * Makes a mesh from a function that tells how far a point is from a skin, negative within. Mould
 * samples it on a grid, sets one knot in each cell that the skin crosses, and joins four knots
 * around each crossed edge. The shape must end more than a step inside the box, or edges at the
 * border are missed or joined to wrong cells.
 */
#include "tools/shipwright/moulding.h"

#include <array>

void Mould(Part& part, const Vec3& low, const Vec3& high, float step,
           const std::function<float(const Vec3&)>& farAt, const std::function<Color(const Vec3&)>& paint) {
  // Points, not cells: a length of 1.1 with a step of 0.25 takes 6, reaching to 1.25.
  auto stepsOf = [&](float length) { return static_cast<size_t>(std::ceil(length / step)) + 1; };
  const Vec3 size = high - low;
  const size_t wide = stepsOf(size.x), tall = stepsOf(size.y), deep = stepsOf(size.z);
  const std::array<size_t, 3> along{1, wide, wide * tall};
  std::vector<float> far;
  for (size_t z = 0; z < deep; ++z)
    for (size_t y = 0; y < tall; ++y)
      for (size_t x = 0; x < wide; ++x)
        far.push_back(
            farAt(low + Vec3{static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)} * step));

  // Each cell through which the skin goes has one corner of it.
  std::vector<Part::Knot> knots;
  std::vector<uint32_t> knotIn(far.size());
  auto onSkin = [&](Vec3 place) {
    const float near = step * 0.1f;
    for (int i = 0; i < 3; ++i) {
      const Vec3 out{farAt(place + Right * near) - farAt(place - Right * near),
                     farAt(place + Up * near) - farAt(place - Up * near),
                     farAt(place + Forward * near) - farAt(place - Forward * near)};
      // Steps back along the slope by the distance itself, so `farAt` should give true distances.
      place -= out.Normalized() * farAt(place);
    }
    return place;
  };
  for (size_t z = 0; z + 1 < deep; ++z)
    for (size_t y = 0; y + 1 < tall; ++y)
      for (size_t x = 0; x + 1 < wide; ++x) {
        const size_t cell = x + y * along[1] + z * along[2];
        int within = 0;
        // The bits of `corner` choose x, y and z: 5 is one further in x and z.
        for (size_t corner = 0; corner < 8; ++corner)
          within += far[cell + (corner & 1) + (corner >> 1 & 1) * along[1] + (corner >> 2) * along[2]] < 0;
        if (within % 8 == 0) continue;
        const Vec3 place = onSkin(low + Vec3{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f,
                                             static_cast<float>(z) + 0.5f} *
                                            step);
        knotIn[cell] = static_cast<uint32_t>(knots.size());
        knots.push_back({{.position = place}, paint(place)});
      }

  // Four cells meet at each edge that it crosses.
  std::vector<uint32_t> triangles;
  for (size_t cell = along[2] + along[1] + 1; cell + along[2] < far.size(); ++cell)
    for (size_t axis = 0; axis < 3; ++axis) {
      const bool isWithin = far[cell] < 0;
      if (isWithin == (far[cell + along[axis]] < 0)) continue;
      size_t one = along[(axis + 1) % 3], other = along[(axis + 2) % 3];
      // Swapping reverses the winding, so that triangles face from within to without.
      if (!isWithin) std::swap(one, other);
      const uint32_t a = knotIn[cell - one - other], b = knotIn[cell - other], c = knotIn[cell],
                     d = knotIn[cell - one];
      triangles.insert(triangles.end(), {a, b, c, a, c, d});
    }
  part.Skin(knots, triangles);
}
