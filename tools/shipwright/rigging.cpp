#include "tools/shipwright/rigging.h"

#include <algorithm>

namespace {

const Color rope{0.20f, 0.16f, 0.12f}, spar{0.45f, 0.29f, 0.16f};

// Of square yards, from the lowest up: where they hang on a mast with so many, and how long they are.
constexpr float heights[][4] = {{0.62f}, {0.48f, 0.80f}, {0.42f, 0.69f, 0.89f}, {0.38f, 0.62f, 0.79f, 0.92f}};
constexpr float lengths[] = {1, 0.8f, 0.58f, 0.42f};

// Each strip of cloth has its own shade, so that a sail reads as sewn.
Color Cloth(const Color& sail, int strip) {
  float shade = strip % 2 ? 0.955f : 1;
  return {sail.r * shade, sail.g * shade, sail.b * shade, 1};
}

}  // namespace

void Rigging::Rope(Part& part, Vec3 from, Vec3 to, float thickness) const {
  part.Pole(from, to, thickness, thickness, 3, rope);
}

std::vector<Vec3> Rigging::Tips() const {
  std::vector<Vec3> tips;
  if (m.bowsprit > 0) tips.push_back(hull.BowspritTip());
  for (const Mast& mast : m.masts) {
    tips.push_back(At(mast, 1));
    int count = mast.rig == Rig::Square ? std::clamp(mast.sails, 1, 4) : 0;
    for (int i = 0; i < count; i += 2)
      for (float side : {0.5f, -0.5f})
        tips.push_back(At(mast, heights[count - 1][i]) + Vec3{side * mast.yard * lengths[i], 0, -0.03f});
  }
  return tips;
}

void Rigging::Pole(const Mast& mast, Part& masts) const {
  float thick = Thickness(mast);
  masts.Pole(Foot(mast) - Vec3{0, 0.03f, 0}, At(mast, 0.46f), thick, thick * 0.8f, 8, spar);
  masts.Pole(At(mast, 0.40f), At(mast, 0.76f), thick * 0.7f, thick * 0.5f, 6, spar);
  masts.Pole(At(mast, 0.72f), At(mast, 1), thick * 0.45f, thick * 0.2f, 5, spar);
  if (mast.rig == Rig::Junk) return;
  // The top, where the lookout stands, and the cap at the next joint.
  masts.Pole(At(mast, 0.43f), At(mast, 0.445f), thick * 1.8f, thick * 3.2f, 8, m.hull);
  masts.Box(At(mast, 0.74f), {thick * 3, thick * 0.5f, thick * 2}, m.hull);
}

void Rigging::Shrouds(const Mast& mast, Part& masts) const {
  constexpr int count = 4, steps = 9;
  for (float side : {1.0f, -1.0f}) {
    Vec3 feet[count], head = At(mast, 0.43f) + Vec3{side * Thickness(mast) * 2, 0, 0};
    for (int i = 0; i < count; ++i) {
      float u = std::min(mast.place + 0.012f + 0.02f * static_cast<float>(i), 0.99f), rail = hull.Rail(u);
      feet[i] = {side * (hull.HalfBreadth(u, rail) + m.beam * 0.02f), rail - m.freeboard * 0.1f, hull.Z(u)};
      Rope(masts, feet[i], head + Vec3{0, 0, 0.006f * static_cast<float>(i)});
    }
    for (int step = 1; step < steps; ++step) {
      float t = static_cast<float>(step) / steps;
      Rope(masts, Lerp(feet[0], head, t), Lerp(feet[count - 1], head, t), 0.0011f);
    }
    Rope(masts, head, At(mast, 0.75f));
  }
}

void Rigging::SquareSails(const Mast& mast, Part& masts, Part& sails) const {
  constexpr int columns = 6, rows = 5;
  int count = std::clamp(mast.sails, 1, 4);
  float thick = Thickness(mast);
  for (int i = 0; i < count; ++i) {
    float ahead = thick * 1.6f, length = mast.yard * lengths[i];
    Vec3 yard = At(mast, heights[count - 1][i]) - Vec3{0, 0, ahead};
    for (float side : {1.0f, -1.0f})
      masts.Pole(yard, yard + Vec3{side * length / 2, 0, 0}, thick * 0.42f, thick * 0.16f, 5, spar);
    Vec3 foot = i == 0 ? At(mast, 0.15f) - Vec3{0, 0, ahead}
                       : At(mast, heights[count - 1][i - 1]) + Vec3{0, thick * 0.8f, -ahead};
    float drop = yard.y - foot.y, belly = drop * 0.30f;
    float topWidth = length * 0.94f, footWidth = (i == 0 ? length : mast.yard * lengths[i - 1]) * 0.92f;

    auto corner = [&](int column, int row) {
      float across = static_cast<float>(column) / columns, down = static_cast<float>(row) / rows;
      // The foot is cut in an arch that clears the stays.
      float arch = std::sin(across * Pi) * drop * 0.11f * down * down;
      float carried =
          belly * std::sin(across * Pi) * std::sin(Pi * (0.06f + 0.80f * down)) + belly * 0.35f * down;
      float hang = drop * down - arch;
      Vec3 place{(0.5f - across) * Lerp(topWidth, footWidth, down), yard.y - hang,
                 Lerp(yard.z, foot.z, down) - carried};
      // Undistorted, in the middle of the sail.
      float wide = (across - 0.5f) * length / drop + 0.5f;
      Vec2 picture = i == std::min(1, count - 1) ? Vec2{wide, 1 - down} : Vec2{};
      return Corner{place, picture, {hang, carried}};
    };
    for (int column = 0; column < columns; ++column)
      for (int row = 0; row < rows; ++row) {
        Corner quad[] = {corner(column, row), corner(column + 1, row), corner(column + 1, row + 1),
                         corner(column, row + 1)};
        sails.Sheet(quad, Cloth(m.sail, column));
      }
    Vec3 clew = corner(0, rows).position;
    for (float side : {1.0f, -1.0f})
      Rope(masts, {side * length / 2, yard.y, yard.z}, At(mast, std::min(heights[count - 1][i] + 0.1f, 1.0f)),
           0.001f);
    if (i == 0)
      for (float side : {1.0f, -1.0f}) {
        float u = std::min(mast.place + 0.1f, 0.95f), rail = hull.Rail(u);
        Rope(masts, {side * std::fabs(clew.x), clew.y, clew.z},
             {side * hull.HalfBreadth(u, rail), rail, hull.Z(u)}, 0.001f);
      }
  }
}

void Rigging::SideSail(Part& sails, Vec3 throat, Vec3 peak, Vec3 clew, Vec3 tack, int columns,
                       int rows) const {
  float belly = (clew - tack).Length() * 0.11f;
  auto corner = [&](int column, int row) {
    float aft = static_cast<float>(column) / static_cast<float>(columns),
          down = static_cast<float>(row) / static_cast<float>(rows);
    Vec3 top = Lerp(throat, peak, aft), place = Lerp(top, Lerp(tack, clew, aft), down);
    float carried = belly * std::sin(aft * Pi) * std::sin(down * Pi * 0.9f + 0.15f);
    // Sails along the ship are carried to the side: the minus tells them from square ones.
    return Corner{place + Vec3{carried, 0, 0}, {}, {top.y - place.y, -carried}};
  };
  for (int column = 0; column < columns; ++column)
    for (int row = 0; row < rows; ++row) {
      Corner quad[] = {corner(column, row), corner(column + 1, row), corner(column + 1, row + 1),
                       corner(column, row + 1)};
      sails.Sheet(quad, Cloth(m.sail, column));
    }
}

void Rigging::GaffSail(const Mast& mast, float top, Part& masts, Part& sails) const {
  float thick = Thickness(mast), reach = mast.yard;
  Vec3 tack = At(mast, 0.14f) + Vec3{0, 0, thick}, throat = At(mast, top) + Vec3{0, 0, thick};
  Vec3 clew = tack + Vec3{0, reach * 0.06f, reach}, peak = throat + Vec3{0, reach * 0.42f, reach * 0.72f};
  masts.Pole(tack, clew + Vec3{0, 0, reach * 0.05f}, thick * 0.4f, thick * 0.25f, 5, spar);
  masts.Pole(throat, peak + Vec3{0, reach * 0.03f, reach * 0.05f}, thick * 0.35f, thick * 0.2f, 5, spar);
  SideSail(sails, throat - Vec3{0, 0.01f, 0}, peak - Vec3{0, 0.01f, 0}, clew + Vec3{0, 0.012f, 0},
           tack + Vec3{0, 0.012f, 0}, 5, 4);
  Rope(masts, peak, At(mast, 0.95f), 0.001f);
}

void Rigging::LateenSail(const Mast& mast, Part& masts, Part& sails) const {
  float thick = Thickness(mast), reach = mast.yard;
  Vec3 low = At(mast, 0.28f) + Vec3{thick * 1.5f, 0, -reach * 0.55f},
       high = At(mast, 0.97f) + Vec3{thick * 1.5f, 0, reach * 0.42f};
  masts.Pole(low, high, thick * 0.5f, thick * 0.2f, 5, spar);
  Vec3 clew = At(mast, 0.15f) + Vec3{thick * 1.5f, 0, reach * 0.62f};
  SideSail(sails, low, high, clew, Lerp(low, clew, 0.04f), 6, 4);
  Rope(masts, high, At(mast, 1), 0.001f);
}

void Rigging::JunkSail(const Mast& mast, Part& masts, Part& sails) const {
  constexpr int panels = 6;
  float thick = Thickness(mast), reach = mast.yard;
  auto edge = [&](int i, float along) {
    float up = static_cast<float>(i) / panels;
    // Battens rise aft and shorten to the top.
    float length = reach * (1 - 0.42f * up * up);
    return At(mast, 0.15f + 0.78f * up) +
           Vec3{thick * 1.4f, along * length * (0.08f + 0.3f * up), (along - 0.28f) * length};
  };
  for (int i = 0; i <= panels; ++i) masts.Pole(edge(i, 0), edge(i, 1), thick * 0.22f, thick * 0.16f, 4, spar);
  for (int i = 0; i < panels; ++i)
    SideSail(sails, edge(i + 1, 0), edge(i + 1, 1), edge(i, 1), edge(i, 0), 4, 2);
}

void Rigging::Jibs(Part& masts, Part& sails) const {
  if (m.bowsprit <= 0 || m.masts.empty()) return;
  const Mast& fore = m.masts.front();
  Vec3 foot = hull.BowspritFoot(), tip = hull.BowspritTip();
  masts.Pole(foot, tip, 0.014f, 0.006f, 6, spar);
  for (int i = 0; i < m.jibs; ++i) {
    float out = 1 - 0.34f * static_cast<float>(i), up = 0.86f - 0.2f * static_cast<float>(i);
    Vec3 tack = Lerp(foot, tip, out), head = At(fore, up) - Vec3{0, 0, Thickness(fore)};
    Rope(masts, tack, head);
    Vec3 clew =
        Lerp(tack, Foot(fore) + Vec3{0, fore.height * 0.2f, 0}, 0.58f) + Vec3{0, fore.height * 0.04f, 0};
    Vec3 low = Lerp(tack, head, 0.06f), high = Lerp(tack, head, 0.74f);
    SideSail(sails, low, high, clew, Lerp(low, clew, 0.05f), 4, 3);
  }
}

void Rigging::Build(Model& model, Part& masts, Part& sails) const {
  for (size_t i = 0; i < m.masts.size(); ++i) {
    const Mast& mast = m.masts[i];
    Pole(mast, masts);
    if (mast.rig != Rig::Junk) Shrouds(mast, masts);
    switch (mast.rig) {
      case Rig::Square:
        SquareSails(mast, masts, sails);
        break;
      case Rig::Gaff:
        GaffSail(mast, 0.62f, masts, sails);
        break;
      case Rig::Lateen:
        LateenSail(mast, masts, sails);
        break;
      case Rig::Junk:
        JunkSail(mast, masts, sails);
        break;
    }
    if (i > 0) Rope(masts, At(mast, 0.74f), At(m.masts[i - 1], 0.42f));
    model.AddPoint("MastTop_" + std::to_string(i), At(mast, 1));
  }
  if (m.spanker && !m.masts.empty()) {
    Mast spanker = m.masts.back();
    spanker.yard *= 0.62f;
    GaffSail(spanker, 0.36f, masts, sails);
  }
  Jibs(masts, sails);
}
