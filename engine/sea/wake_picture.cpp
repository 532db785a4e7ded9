#include "engine/sea/wake_picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/picture/ahead.h"
#include "engine/picture/gl.h"
#include "engine/picture/material.h"
#include "engine/picture/picture.h"
#include "engine/picture/renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sea/sea_picture.h"
#include "engine/sea/wake.h"
#include "engine/sea/water_edge.h"

namespace {

struct Vertex {
  Vec2 place;
  // From the keel's line: this place, the wave that spreads from the bow, and the side of the hull or of the
  // churned water behind it.
  float across, arm, hull;
  float parted;  // how much is left of that wave
  float foam;    // how much there is
  float lift;    // of the water before the bow; below 0, behind the stern
  float beyond;  // how far ahead of the hull, or astern
  float left;    // of all this
};

// A ribbon on the water from before the bow to the end of the trail: a row of vertices for each place on the
// way.
class Ribbons {
 public:
  // Foam leaves the water bare between the keel's trail and the bow's waves; a glow covers it all.
  enum class Kind { Foam, Glow };
  explicit Ribbons(Kind kind) : kind(kind) {}

  void Add(const Wake& wake, const Sea& sea) {
    const std::vector<Wake::Mark>& trail = wake.Trail();
    if (trail.empty()) return;
    isNew = true;
    left = wake.left;
    float strength = std::min(wake.Speed() / FullSpeed, 1.0f);
    const Vec2 side = trail.back().side;
    // Where she has turned, the bow's waves end: they would bend back like a folded ribbon.
    auto straightness = [](float turn) { return SmoothStep(0.42f, 0.16f, std::fabs(turn)); };
    float straight = straightness(Dot(Behind(trail, wake.length).side, Vec2{-side.y, side.x}));
    AddHull(wake, sea.Origin(), strength, straight);
    float behind = -SternFromTrail(wake);
    for (size_t i = trail.size(); i-- > 0;) {
      const Wake::Mark& mark = trail[i];
      if (i + 1 < trail.size()) {
        Vec2 way = trail[i + 1].place - mark.place;
        behind += way.Length();
        straight = std::min(straight, straightness(Dot(way, side) / std::max(way.Length(), 1e-6f)));
      }
      if (behind <= Shaded) continue;
      float age = static_cast<float>(Time::Game() - mark.time) / Wake::Life, left = std::max(1 - age, 0.0f);
      float arm = ArmAt(wake, wake.length + behind);
      bool isLast = left < Faded;
      if (isLast) left = 0;
      AddTrailRow(mark.place - sea.Origin(), AcrossWay(trail, i), arm, straight, ChurnedAt(wake, behind),
                  left * left * std::min(mark.speed / FullSpeed, 1.0f), behind);
      if (isLast) break;
    }
  }

  // A patch that reaches so far beyond the hull. Its `foam` is the distance from the hull's middle, ahead
  // or astern, less the part where the sides are straight.
  void AddAround(const Wake& wake, const Sea& sea, float reach) {
    if (wake.Trail().empty()) return;
    constexpr int Rows = 20;
    const Wake::Mark& stern = wake.Trail().back();
    Vec2 ahead{-stern.side.y, stern.side.x}, middle = stern.place - sea.Origin() + ahead * (wake.length / 2);
    isNew = true;
    left = wake.left;
    for (int i = 0; i <= Rows; ++i) {
      float along = (1 - 2 * static_cast<float>(i) / Rows) * (wake.length / 2 + reach);
      float beyond = std::max(std::fabs(along) - (wake.length - wake.width) / 2, 0.0f);
      AddRow(middle + ahead * along, stern.side, wake.width / 2 + reach, wake.width / 2, 0, beyond, 0, 0);
    }
  }

  // As around a hull that lies still.
  void Add(const WaterEdge& edge, float foam, float seen) {
    constexpr float hull = WaterEdge::Reach;
    Vec3 middle = edge.Owner().Position();
    auto first = static_cast<uint32_t>(vertices.size());
    for (const WaterEdge::Knot& knot : edge.Around().knots)
      vertices.push_back(
          {Vec2{middle.x, middle.z} + knot.place, hull + knot.away, NoArm, hull, 0, foam, 0, 0, seen});
    for (uint32_t corner : edge.Around().triangles) order.push_back(first + corner);
  }

  void Draw() {
    if (order.empty()) return;
    static auto& card =
        *new VertexArray({{VertexPart::Position, VertexPart::Float, 2, offsetof(Vertex, place)},
                          {VertexPart::Extra0, VertexPart::Float, 4, offsetof(Vertex, across)},
                          {VertexPart::Extra1, VertexPart::Float, 4, offsetof(Vertex, foam)}},
                         sizeof(Vertex));
    card.SetVertices(vertices, VertexArray::Use::Often);
    card.SetIndices(order, VertexArray::Use::Often);
    card.Draw();
    vertices.clear();
    order.clear();
  }

 private:
  static constexpr float FullSpeed = 0.45f;
  static constexpr float Shaded = 0.24f;  // so far around a hull the water is darker
  static constexpr float Faded = 0.2f;    // with this share of its life left, nothing of it is seen
  static constexpr float NoArm = 100;     // nothing is left of a wave that has spread so far

  // The trail begins a little ahead of the hull's end.
  static float SternFromTrail(const Wake& wake) { return wake.length * 0.02f; }

  // The bow's waves part from the hull at the same angle at any speed.
  static float ArmAt(const Wake& wake, float fromBow) { return wake.width * 0.30f + fromBow * 0.20f; }

  // Half its breadth at the water: planks lean in below their widest place, and rise toward the stern.
  static float HullAt(const Wake& wake, float fromBow) {
    static constexpr std::array shares{0.0f,  0.43f, 0.74f, 0.87f, 0.88f, 0.88f,
                                       0.87f, 0.85f, 0.80f, 0.70f, 0.46f};
    float at = Clamp01(fromBow) * (shares.size() - 1);
    size_t before = std::min(static_cast<size_t>(at), shares.size() - 2);
    return wake.width / 2 * Lerp(shares[before], shares[before + 1], at - static_cast<float>(before));
  }

  // What the hull has churned is as wide as its stern at first, and spreads slowly.
  static float ChurnedAt(const Wake& wake, float behind) { return wake.width * 0.36f + behind * 0.035f; }

  // Across the way that the stern went, which is not where she headed: her stern swings out as she turns. The
  // last one lies at the hull.
  static Vec2 AcrossWay(const std::vector<Wake::Mark>& trail, size_t i) {
    if (i == 0 || i + 1 >= trail.size()) return trail[i].side;
    const Vec2 way = trail[i + 1].place - trail[i - 1].place;
    const Vec2 across = Vec2{way.y, -way.x} / std::max(way.Length(), 1e-6f);
    return Dot(across, trail[i].side) > 0 ? across : trail[i].side;
  }

  // Where the stern was when it had this way yet to go. She has churned nothing before her trail begins.
  static Wake::Mark Behind(const std::vector<Wake::Mark>& trail, float way) {
    for (size_t i = trail.size() - 1; i > 0; --i) {
      const Wake::Mark &near = trail[i], &far = trail[i - 1];
      float step = (near.place - far.place).Length();
      if (way <= step) {
        Wake::Mark mark = near;
        mark.place = Lerp(near.place, far.place, way / std::max(step, 1e-6f));
        mark.side = Lerp(AcrossWay(trail, i), AcrossWay(trail, i - 1), way / std::max(step, 1e-6f));
        mark.speed = Lerp(near.speed, far.speed, way / std::max(step, 1e-6f));
        return mark;
      }
      way -= step;
    }
    Wake::Mark last = trail.front();
    last.place -= Vec2{-last.side.y, last.side.x} * way;
    last.speed = 0;
    return last;
  }

  void AddHull(const Wake& wake, Vec2 origin, float strength, float straight) {
    // One row lies at the bow and one at the stern, or the foam would end before them.
    constexpr int Beside = 14, Beyond = 3;
    const Wake::Mark& stern = wake.Trail().back();
    Vec2 ahead{-stern.side.y, stern.side.x};
    float around = Shaded / wake.length;
    for (int i = -Beyond; i <= Beside + Beyond; ++i) {
      int inside = std::clamp(i, 0, Beside);
      // They are closest at the bow, where the water curls.
      float along = static_cast<float>(inside) / Beside;
      float fromBow = along * std::sqrt(along) + around * static_cast<float>(i - inside) / Beyond;
      float behind = std::max(fromBow - 1, 0.0f) * wake.length;
      float hull = Lerp(HullAt(wake, fromBow), ChurnedAt(wake, behind), strength * Clamp01(fromBow * 4 - 3));
      float lift = strength * wake.width * 0.17f * std::exp(-fromBow * fromBow * 10) *
                   SmoothStep(-0.06f, 0.14f, fromBow);
      // What she has parted meets behind her, and climbs up her stern.
      if (i >= Beside) lift = -strength * wake.width * 0.12f * (1 - behind / Shaded);
      float foam = strength * Clamp01(fromBow * 12 + 0.5f);
      Vec2 place = stern.place + ahead * (wake.length * (0.98f - fromBow)), side = stern.side;
      if (behind > 0) {
        Wake::Mark mark = Behind(wake.Trail(), behind + SternFromTrail(wake));
        place = mark.place;
        side = mark.side;
        foam = Lerp(foam, std::min(mark.speed / FullSpeed, 1.0f), Clamp01(behind / Shaded));
      }
      AddRow(place - origin, side, ArmAt(wake, fromBow * wake.length), hull,
             Lerp(1.0f, straight, Clamp01(fromBow)), foam, lift, std::max(behind, -fromBow * wake.length));
    }
  }

  void AddRow(Vec2 middle, Vec2 side, float arm, float hull, float parted, float foam, float lift,
              float beyond) {
    float reach = std::max(arm + 0.12f, hull + Shaded);
    Row row;
    for (size_t i = 0; i < row.size(); ++i) row[i] = (static_cast<float>(i) / Columns * 2 - 1) * reach;
    AddRow(row, middle, side, {{}, 0, arm, hull, parted, foam, lift, beyond, left});
  }

  // Behind the hull only what it has churned and the bow's waves are seen: corners lie along their edges, and
  // what is bare between them is left out.
  void AddTrailRow(Vec2 middle, Vec2 side, float arm, float straight, float hull, float foam, float beyond) {
    if (kind == Kind::Glow) return AddRow(middle, side, arm, hull, straight, foam, 0, beyond);
    // As far as the shader has foam.
    float churned = hull + 0.145f, wave = 0.04f + 0.13f * arm;
    float inner = Lerp(churned, std::max(arm - wave, churned), straight),
          outer = Lerp(churned, std::max(arm + wave, churned), straight);
    AddRow({-outer, -inner, -churned, -churned / 2, 0, churned / 2, churned, inner, outer}, middle, side,
           {{}, 0, arm, hull, straight, foam, 0, beyond, left});
  }

  static constexpr uint32_t Columns = 8;
  using Row = std::array<float, Columns + 1>;

  void AddRow(const Row& row, Vec2 middle, Vec2 side, Vertex vertex) {
    auto first = static_cast<uint32_t>(vertices.size());
    for (float across : row) {
      vertex.place = middle + side * across;
      vertex.across = across;
      vertices.push_back(vertex);
    }
    if (!isNew)
      for (uint32_t i = first; i < first + Columns; ++i) {
        uint32_t before = i - Columns - 1;
        if (kind == Kind::Foam && IsBare(i, i + 1) && IsBare(before, before + 1)) continue;
        order.insert(order.end(), {before, before + 1, i, before + 1, i + 1, i});
      }
    isNew = false;
  }

  // Between the two there is neither foam nor shade.
  bool IsBare(uint32_t left, uint32_t right) const {
    auto isBare = [&](const Vertex& vertex) {
      constexpr float rounding = 0.001f;
      float off = std::fabs(vertex.across) + rounding, shaded = vertex.beyond > Shaded ? 0.145f : Shaded;
      return off > vertex.hull + shaded && off < vertex.arm * 0.87f - 0.04f + 2 * rounding;
    };
    return isBare(vertices[left]) && isBare(vertices[right]);
  }

  Kind kind;
  bool isNew = true;  // a ribbon begins
  float left = 1;
  std::vector<Vertex> vertices;
  std::vector<uint32_t> order;
};

}  // namespace

// One in a picture is looked at for the first time.
static void AddEdges(Ribbons& foam, const View& view, const Sea& sea) {
  constexpr float farthest = 28, calm = 0.75f;
  float breaks = std::min(calm + sea.Wind().Length(), 1.0f);
  bool mayLook = true;
  for (const WaterEdge& edge : World::All<WaterEdge>()) {
    if (!edge.IsRunning() || (edge.Owner().Position() - view.eye).Length() > farthest) continue;
    // Foam around what has faded would lie around nothing.
    Ref<Renderer> shown = edge.Owner().GetBelow<Renderer>();
    float seen = shown ? shown->opacity : 1;
    if (seen <= 0) continue;
    if (edge.IsKnown() || std::exchange(mayLook, false) || Ahead::isWaitedFor) foam.Add(edge, breaks, seen);
  }
}

void DrawWakes(const View& view, const Sea& sea) {
  constexpr float Farthest = 60;
  static auto &foam = *new Ribbons(Ribbons::Kind::Foam), &ribbons = *new Ribbons(Ribbons::Kind::Glow);
  auto isSeen = [&](const Wake& wake) {
    return wake.IsRunning() && wake.left > 0 && (wake.Owner().Position() - view.eye).Length() < Farthest;
  };
  for (const Wake& wake : World::All<Wake>())
    if (isSeen(wake)) foam.Add(wake, sea);
  AddEdges(foam, view, sea);
  const ShaderProgram& shader = ShaderProgram::Load("wake");
  shader.Use();
  SetWater(shader, sea);
  Graphics::Set(
      {.blend = Graphics::Blend::Premultiplied, .writeDepth = false, .twoSided = true, .water = true});
  foam.Draw();

  for (const WakeGlow& glow : World::All<WakeGlow>()) {
    Ref<Wake> wake = glow.Owner().GetAbove<Wake>();
    if (!glow.IsRunning() || !wake || !isSeen(*wake)) continue;
    if (glow.around > 0)
      ribbons.AddAround(*wake, sea, glow.around);
    else
      ribbons.Add(*wake, sea);
    const ShaderProgram& shine = ShaderProgram::Load(glow.material->shader);
    shine.Use();
    shine.Set(*glow.material);
    SetWater(shine, sea);
    ribbons.Draw();
  }
}
