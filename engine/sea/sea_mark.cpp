/*
 * Draws a sprite as a net of quads whose knots take their height from the sea, so that the picture
 * bends with the waves. The age on the game clock becomes a share of the life, and that share
 * picks size and color. DrawTransparent passes the object's own place and age to DrawAt, which
 * works from the moment it is given and does the drawing. Nothing is drawn without a sea or a
 * sprite, or outside the life.
 */
#include "engine/sea/sea_mark.h"

#include <algorithm>

#include "engine/base/curve.h"
#include "engine/base/time.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"

static const ComponentClass<SeaMark, Renderer> registered("SeaMark");

namespace {

// The mark is a net of cells, fine enough to follow the shortest waves.
constexpr float CellSize = 0.12f;
constexpr int MostCells = 12;
constexpr float HighestWave = 1;

// The water has other triangles, and larger ones far away. So that none cuts it, the mark floats a little,
// and is still seen where it lies.
Vec3 Afloat(Vec3 place, Vec3 eye) {
  constexpr float lift = 0.012f, more = 0.003f, most = 0.1f, lowest = 0.01f;
  float high = lift + more * (eye - place).Length();
  // Going toward the eye by high / (height of the eye above the place) raises the knot by high and
  // keeps it on the same line of sight. For an eye 4 above and 5 away, that is 0.027 / 4 of the
  // way. The two limits cover an eye level with the water or below it, where the division would
  // fail or turn the knot away.
  return Lerp(place, eye, std::min(high / std::max(eye.y - place.y, lowest), most));
}

}  // namespace

void SeaMark::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("sprite", &SeaMark::sprite);
  f.Content("delay", &SeaMark::delay);
  // ShareAt divides by life, so it must not be 0.
  f.Content("life", &SeaMark::life).AtLeast(0.001f);
  f.Content("loops", &SeaMark::loops);
  f.Content("sizes", &SeaMark::sizes).Optional();
  f.Content("colors", &SeaMark::colors).Optional();
  f.Content("spin", &SeaMark::spin);
  f.Content("additive", &SeaMark::additive);
  f.Content("lit", &SeaMark::lit);
}

void SeaMark::OnEnabled() { born = Time::Game(); }

float SeaMark::Age() const { return static_cast<float>(Time::Game() - born); }

float SeaMark::ShareAt(float age) const {
  float share = (age - delay) / life;
  // With a delay of 1 and a life of 2, age 6 gives 2.5: over for a single run, 0.5 in a loop. fmod
  // keeps the sign, so a loop too stays unseen until its delay has passed.
  return loops ? std::fmod(share, 1.0f) : share;
}

// Before all else that one can see through: smoke and spray stand over the water.
int SeaMark::DrawQueue() const { return 2900; }

Bounds SeaMark::WorldBounds() const {
  Vec3 place = Owner().Position();
  // 0.71 is about half the diagonal of a unit square, so the bounds hold at any turn.
  float reach = Along(sizes, ShareAt(Age()), 1.0f) * Owner().Scale().x * 0.71f;
  return {{place.x, 0, place.z}, {reach, HighestWave, reach}};
}

void SeaMark::ListParts(DrawList& list) const {
  list.AddTransparent(*this, 0, Owner().Position(), DrawQueue());
}

void SeaMark::DrawTransparent(Brush& brush, int) const {
  // Those that begin at different moments are turned differently.
  DrawAt(brush, {.pose = {Owner().Position(), {}},
                 .age = Age(),
                 .luck = static_cast<uint32_t>(std::fmod(born * 7919, 360.0)) + 1});
}

void SeaMark::DrawAt(Brush& brush, const Moment& moment) const {
  Ref<Sea> sea = World::First<Sea>();
  float share = ShareAt(moment.age);
  if (!sea || !sprite || share < 0 || share >= 1) return;
  Vec3 middle = moment.pose.position;
  float size = Along(sizes, share, 1.0f) * Owner().Scale().x;
  Quat turned = Quat::Yaw(spin * moment.age + static_cast<float>(moment.luck % 360));
  // A size of 1 gives 8 + 1 = 9 cells. From about 1.44 on the count stays at 12 and the cells grow
  // instead.
  int cells = std::clamp(Truncate(size / CellSize) + 1, 2, MostCells);
  auto shareAt = [&](int x, int z) {
    return Vec2{static_cast<float>(x), static_cast<float>(z)} / static_cast<float>(cells);
  };

  Vec3 net[MostCells + 1][MostCells + 1];
  for (int x = 0; x <= cells; ++x)
    for (int z = 0; z <= cells; ++z) {
      Vec2 away = (shareAt(x, z) - Vec2{0.5f, 0.5f}) * size;
      Vec3& knot = net[x][z] = middle + turned * Vec3{away.x, 0, away.y};
      // The object's own height is dropped here. Afloat has to come after, for it starts from the
      // height of the water.
      knot.y = sea->Height(knot.x, knot.z);
      knot = Afloat(knot, brush.Looking().eye);
    }

  const CardTexture& picture = CardTexture::Of(sprite->texture);
  Rect area = picture.ShareOf(sprite->area);
  // Daylight enters with an alpha of 1, so it tints the mark without changing how far it has
  // faded.
  Color color = Along(colors, share, Color{}) * (lit ? brush.Daylight().WithAlpha(1) : Color{});
  auto corner = [&](int x, int z) {
    return FlatVertex(net[x][z], color, area.min + area.size * shareAt(x, z));
  };
  for (int x = 0; x < cells; ++x)
    for (int z = 0; z < cells; ++z)
      brush.AddQuad(picture, additive ? Brush::Blend::Additive : Brush::Blend::Alpha,
                    {corner(x, z), corner(x, z + 1), corner(x + 1, z + 1), corner(x + 1, z)}, true);
}
