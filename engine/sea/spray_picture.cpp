/*
 * Draws spray at the bows of ships under way and, in strong wind, on wave crests near the eye. No
 * drop is stored from frame to frame: Add and AddCrests work out from the game's time where each
 * one is now, and Scatter and Show turn it into squares that face the eye. Draw sends all squares
 * at once and empties the lists, so everything must be added before it is called.
 */
#include "engine/sea/spray_picture.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/ahead.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "engine/sea/painting.h"
#include "engine/sea/sea.h"
#include "engine/sea/wake.h"

namespace {

struct Corner {
  Vec3 place;
  Vec2 corner;
};

// Drops are a function of time and their number: nobody has to remember them.
class Drops {
 public:
  void Add(const Wake& wake, const Sea& sea, const View& view) {
    const Object& ship = wake.Owner();
    Vec3 bow = ship.ToWorld({0, 0, wake.length * -0.44f});
    float digs = sea.Height(bow.x, bow.z) - bow.y;
    // Speed counts fully from about 0.45 on. A bow 0.05 under water gives 0.55 + 0.4 = 0.95, while
    // one lifted 0.07 above it gives less than 0, so no spray.
    float power = std::min(wake.Speed() * 2.2f, 1.0f) * Clamp(0.55f + digs * 8, 0, 1.3f);
    if (power < 0.05f) return;
    bow.y = std::max(bow.y, bow.y + digs);
    Vec3 ahead = -ship.ForwardAxis(), side = ship.RightAxis();
    for (int i = 0; i < Count; ++i) {
      // Each drop lives again and again, shifted by its share of a life so that they don't all
      // start together. At time 2.0 drop 0 has 2.5 turns: it is in life 2 at age 0.5, which is 0.4
      // seconds.
      double turns = Time::Game() / Life + static_cast<double>(i) / Count;
      auto number = static_cast<uint32_t>(turns);
      // The seed holds the life and the drop, so the throws stay the same through one life and
      // change with the next. Their order matters too: a throw put in between would alter all that
      // follow.
      Dice dice((number * Count + static_cast<uint32_t>(i)) * 2654435761u);
      dice.Between(0, 1);
      float age = static_cast<float>(turns - number), time = age * Life;
      float left = i % 2 == 0 ? 1.0f : -1.0f, back = dice.Between(0, 0.16f) * wake.length;
      Vec3 start = bow - ahead * back + side * (left * wake.width * (0.10f + 0.9f * back / wake.length));
      // The start moves along with the bow, so this lets drops fall astern of the ship at half her
      // speed.
      Vec3 flies = side * (left * dice.Between(0.10f, 0.35f)) - ahead * (wake.Speed() * 0.5f);
      float rises = dice.Between(0.30f, 0.90f) * power * time - Gravity / 2 * time * time;
      // The root is 0 at both ends of a life and 1 in its middle, so a drop doesn't pop when it
      // jumps back to the bow.
      float size = wake.width * dice.Between(0.012f, 0.055f) * power * std::sqrt(age * (1 - age) * 4);
      Scatter(start + flies * time + Up * rises, size, dice, view);
    }
  }

  // In a storm the wind tears water off the crests.
  void AddCrests(const Sea& sea, const View& view) {
    constexpr float Gale = 0.45f, Reach = 14;
    // Rises from 0 at a wind of 0.45 to 1 at 0.70.
    float blows = Clamp01((sea.Wind().Length() - Gale) * 4);
    if (blows <= 0) return;
    Vec3 middle = view.eye + view.forward * 6, wind{sea.Wind().x, 0, sea.Wind().y};
    for (int i = 0; i < Crests; ++i) {
      double turns = Time::Game() / CrestLife + static_cast<double>(i) / Crests;
      auto number = static_cast<uint32_t>(turns);
      Dice dice((number * Crests + static_cast<uint32_t>(i)) * 2654435761u);
      dice.Between(0, 1);
      // Gives a place within 7 of `eye` that stays put in the world while the eye moves, and jumps
      // by 14 only when it would fall out of reach. With a throw of 0.5, an eye at 20 and one at
      // 20.5 both give 14; an eye at 22 gives 28.
      auto near = [&](float eye) {
        float off = dice.Between(0, 1) - eye / Reach;
        return eye + (off - std::floor(off) - 0.5f) * Reach;
      };
      Vec3 crest{near(middle.x), 0, near(middle.z)};
      crest.y = sea.Height(crest.x, crest.z);
      // Only water higher than 0.07 sheds drops, and from about 0.21 on it does so fully.
      float power = blows * Clamp01((crest.y - 0.07f) * 7);
      if (power <= 0) continue;
      float age = static_cast<float>(turns - number), time = age * CrestLife;
      for (int drop = 0; drop < DropsOfCrest; ++drop) {
        Vec3 start = crest + Vec3{wind.z, 0, -wind.x} * dice.Between(-0.5f, 0.5f);
        Vec3 flies = wind * dice.Between(0.6f, 2.4f) + Up * dice.Between(0.05f, 0.45f);
        float size = dice.Between(0.004f, 0.017f) * power * std::sqrt(age * (1 - age) * 4);
        Show(start + flies * time - Up * (Gravity / 4 * time * time), size, view);
      }
    }
  }

  // Close by one drop would be a ball: it breaks into as much water of finer ones.
  void Scatter(const Vec3& place, float size, Dice& dice, const View& view) {
    constexpr float finest = 0.0028f, most = 5;  // as it is seen from the eye
    float seen = (place - view.eye).Length() * finest;
    if (size <= seen) return Show(place, size, view);
    // Seen from 2 away the finest drop is 0.0056, so one of 0.014 has 2.5 parts, and the loop
    // makes three. With the eye right at the place `seen` is 0 and the quotient infinite, which
    // `most` cuts to five.
    float parts = std::min(size / seen, most), reach = 2.5f * size;
    for (float part = 0; part < parts; ++part) {
      Vec3 off{dice.Between(-reach, reach), dice.Between(-reach, reach), dice.Between(-reach, reach)};
      Show(place + off, std::min(size, seen) * dice.Between(0.6f, 1), view);
    }
  }

  void Show(const Vec3& place, float size, const View& view) {
    auto first = static_cast<uint32_t>(corners.size());
    for (Vec2 corner : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{1, 1}})
      corners.push_back({place + view.right * (corner.x * size) + view.up * (corner.y * size), corner});
    // Two triangles share the square's second and third corners. The numbers count from `first`,
    // so both lists must grow and be cleared together.
    order.insert(order.end(), {first, first + 1, first + 2, first + 1, first + 3, first + 2});
  }

  void Draw() {
    if (order.empty()) return;
    // The layout follows Corner's fields; a change there needs one here.
    static auto& card =
        *new VertexArray({{VertexPart::Position, VertexPart::Float, 3, offsetof(Corner, place)},
                          {VertexPart::TexturePlace, VertexPart::Float, 2, offsetof(Corner, corner)}},
                         sizeof(Corner));
    card.SetVertices(corners, VertexArray::Use::Often);
    card.SetIndices(order, VertexArray::Use::Often);
    card.Draw();
    corners.clear();
    order.clear();
  }

 private:
  static constexpr int Count = 90, Crests = 260, DropsOfCrest = 20;
  static constexpr float Life = 0.8f, CrestLife = 1.1f, Gravity = 0.9f;

  std::vector<Corner> corners;
  std::vector<uint32_t> order;
};

}  // namespace

void DrawSpray(const View& view, const Sea& sea) {
  constexpr float Farthest = 20;
  static auto& drops = *new Drops;
  for (const Wake& wake : World::All<Wake>())
    if (wake.IsRunning() && (wake.Owner().Position() - view.eye).Length() < Farthest)
      drops.Add(wake, sea, view);
  drops.AddCrests(sea, view);
  // Draw returns early when nothing was added. A drop of size 0 makes it go all the way without
  // showing anything.
  if (Ahead::isDark) drops.Show(view.eye, 0, view);
  ShaderProgram::Load("spray").Use();
  Graphics::Set({.blend = Graphics::Blend::Alpha, .writeDepth = false, .twoSided = true});
  drops.Draw();
}
