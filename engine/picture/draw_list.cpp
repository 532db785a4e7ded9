/*
 * Gathers what one camera sees and draws it in an order that gives the right picture.
 * DrawList::Collect asks the renderers for their parts and sorts them: solid ones from the front,
 * transparent ones from the back within their rank. DrawSolid and DrawTransparent then hand these
 * to a Brush, which draws meshes at once but holds quads back until the texture changes or Flush
 * is called. The lists and the brush keep bare pointers to view, values, meshes, materials and
 * renderers, so all of these must outlive the drawing. Brush::Begin and Collect come before any
 * drawing.
 */
#include "engine/picture/draw_list.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "engine/picture/ahead.h"
#include "engine/picture/camera.h"
#include "engine/picture/card_pictures.h"
#include "engine/picture/frame_values.h"
#include "engine/picture/picture.h"
#include "engine/picture/shadows.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

// ---- flat things

FlatVertex::FlatVertex(const Vec3& position, const Color& c, Vec2 picture)
    : position(position), picture(picture) {
  // Alpha goes into each channel here, and the 1 in fourth place leaves alpha itself there. Orange
  // (1, 0.5, 0) at alpha 0.5 becomes the bytes 128, 64, 0, 128.
  const float parts[] = {c.r, c.g, c.b, 1}, most = Clamp01(c.a) * 255;
  for (size_t i = 0; i < 4; ++i) color[i] = static_cast<uint8_t>(Clamp01(parts[i]) * most + 0.5f);
}

void Billboard::Turn(const View& view, float half, float degrees, const Vec3& flight) {
  // Only the part of the flight across the view counts. One straight toward the eye leaves nothing
  // to normalize, and the board is turned by its degrees instead.
  Vec3 seen = flight - view.forward * Dot(flight, view.forward);
  if (seen.LengthSquared() > 1e-12f) {
    // With a seen flight of 4 and a half of 1 this is 3 long: the board is 6 high, the flight and
    // a half at either end, and still 2 wide.
    upwards = seen * 0.5f + seen.Normalized() * half;
    across = Cross(seen, view.forward).Normalized() * half;
    return;
  }
  float sine = std::sin(degrees * DegToRad) * half, cosine = std::cos(degrees * DegToRad) * half;
  across = view.right * cosine + view.up * sine;
  upwards = view.up * cosine - view.right * sine;
}

// ---- the brush

// As shaders develop light (frame.glsl).
static Color Developed(const Vec3& light) {
  // Bends bright light down, so that it doesn't reach white too early: 1 comes out as about 0.85.
  // The curve isn't straight, so lights must be added up before they go through it.
  auto part = [](float l) { return std::sqrt(l * (1 + l * 0.12f) / (1 + l * 0.55f)); };
  return {part(light.x), part(light.y), part(light.z), 1};
}

void Brush::Begin(const View& view, const FrameValues& values) {
  current = &view;
  ShaderProgram::isOnFoot = view.camera.shownRadius > 0 || view.camera.clearing > 0;
  toSun = values.toSun;
  // Smoke and spray let light through: their shady side is never dark by day.
  Vec3 sun = values.sunColor * Clamp01(toSun.y * 4 + 0.2f);
  // By the factor above, the sun counts in full once toSun.y reaches 0.2, and no longer at all at
  // -0.05.
  sunlight = values.skyLight + sun;
  shade = (values.skyLight + values.groundLight) * 0.6f + sun * 0.2f;
  sunlit = Developed(sunlight);
  shaded = Developed(shade);
  frame = &values;
}

// It shines farther into smoke than on planks, where it would have to be strong to be seen.
Vec3 Brush::LampsAt(const Vec3& place) const {
  constexpr float nearer = 0.22f;  // of the squared way
  Vec3 light;
  for (int i = 0; i < static_cast<int>(frame->lightCount); ++i) {
    const FrameValues::PointLight& lamp = frame->lights[i];
    // At one range from the lamp 0.78 is left, which gives 0.43 of its colour. It ends at about
    // 2.1 ranges, and the max keeps the cube from going below nought beyond that.
    float strength = std::max(1 - (lamp.position - place).LengthSquared() * lamp.reach * nearer, 0.0f);
    light += lamp.color * (strength * strength * strength * 0.9f);
  }
  return light;
}

static Graphics::State StateOf(const Material& material) {
  Graphics::State state;
  state.twoSided = material.twoSided;
  state.ground = material.ground;
  // Additive wins where a material is both. Only what isn't blended writes depth, or a transparent
  // thing would hide what is drawn behind it later.
  if (material.additive)
    state.blend = Graphics::Blend::Additive;
  else if (material.transparent)
    state.blend = Graphics::Blend::Alpha;
  state.writeDepth = state.blend == Graphics::Blend::None;
  return state;
}

void Brush::DrawMesh(const Mesh& mesh, const Mesh::Part& part, const Material& material, const Mat4& pose,
                     ShaderUse use, float opacity) {
  // The quads collected so far were listed earlier and must lie beneath this mesh.
  Flush();
  const ShaderProgram& shader = ShaderProgram::Load(material.shader, use);
  Graphics::State state = StateOf(material);
  state.opacity = opacity;
  Graphics::Set(state);
  shader.Use();
  shader.Set(material);
  shader.Set("world", pose);
  shader.Set("opacity", opacity);
  mesh.OnCard().Draw(part.first, part.count);
}

void Brush::AddQuad(const CardTexture& picture, Blend blend, const FlatVertex (&corners)[4], bool isOnWater) {
  // Flush draws with the texture and water flag that are still set, so it has to come before they
  // change. For the first quad there is nothing collected and it returns at once.
  if (texture != &picture || isWater != isOnWater) Flush();
  texture = &picture;
  isWater = isOnWater;
  auto first = static_cast<uint32_t>(vertices.size());
  for (FlatVertex corner : corners) {
    // What hides nothing of its background only adds to it: so fire and smoke go at one stroke.
    if (blend == Blend::Additive) corner.color[3] = 0;
    vertices.push_back(corner);
  }
  // Two triangles share the diagonal from corner 0 to corner 2. If four vertices are there
  // already, the indices are 4, 5, 6 and 4, 6, 7.
  for (uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) triangles.push_back(first + corner);
}

void Brush::AddBillboard(const Billboard& board) {
  const CardTexture& picture = board.texture ? CardTexture::Of(board.texture) : CardTexture::White();
  Rect area = picture.ShareOf(board.area);
  // A large cloud that ended as suddenly as a small one would seem cut off.
  float thinsWithin = std::max(0.07f, 0.5f * board.upwards.Length());
  // Asked once at the middle, so that a board out of reach of all lamps takes the two colours
  // developed in Begin and spares the sums at each corner.
  bool hasLamps = board.lit && LampsAt(board.center).LengthSquared() > 0;
  auto lightAt = [&](const Vec3& away) {
    // 1 for a corner straight toward the sun, 0.5 beside it, 0 on the far side. The max keeps a
    // corner at the very middle from dividing by nought.
    float bright = Clamp01(0.5f + 0.5f * Dot(away, toSun) / std::max(away.Length(), 1e-6f));
    if (!hasLamps) return Lerp(shaded, sunlit, bright);
    // A fire below reddens smoke only a little, and its underside most. Spray is white in any light.
    constexpr float reddens = 0.5f, round = 1.6f;
    Vec3 lamps = LampsAt(board.center + away * round);
    return Developed(Lerp(shade, sunlight, bright) + Lerp(Vec3{1, 1, 1} * lamps.y, lamps, reddens));
  };
  auto corner = [&](float x, float y) {
    Vec3 away = board.across * x + board.upwards * y;
    Color light;
    if (board.lit) light = lightAt(away);
    // The light's alpha is set to 1, so that the board's own alpha alone says how dense it is.
    FlatVertex made(board.center + away, board.color * light.WithAlpha(1),
                    area.min + area.size * Vec2{x * 0.5f + 0.5f, y * 0.5f + 0.5f});
    // With upwards 0.4 long it thins within 0.2, so a corner 0.1 above the water gets 0.5. Higher
    // corners may exceed 1 and lower ones fall below 0.
    if (board.water) made.clear = (made.position.y - *board.water) / thinsWithin;
    return made;
  };
  Rect seen{{-1, -1}, {2, 2}};
  // In the units of corner, -1 to 1 across the board. Leaving out the empty rim saves colouring
  // pixels that show nothing. CardTexture::Of above has to come first, as SeenOf relies on it.
  if (board.texture) seen = CardPictures::SeenOf(board.texture, board.area);
  if (seen.size.x <= 0) return;
  Vec2 low = seen.min, high = seen.Max();
  AddQuad(picture, board.additive ? Blend::Additive : Blend::Alpha,
          {corner(low.x, low.y), corner(low.x, high.y), corner(high.x, high.y), corner(high.x, low.y)});
}

void Brush::Flush() {
  if (triangles.empty()) return;
  // Made with the first quads, since it needs an open context, which a Brush doesn't need to be
  // created.
  if (!card)
    card = VertexArray({{VertexPart::Position, VertexPart::Float, 3, offsetof(FlatVertex, position)},
                        {VertexPart::VertexColor, VertexPart::Byte, 4, offsetof(FlatVertex, color)},
                        {VertexPart::TexturePlace, VertexPart::Float, 2, offsetof(FlatVertex, picture)},
                        {VertexPart::Extra0, VertexPart::Float, 1, offsetof(FlatVertex, clear)}},
                       sizeof(FlatVertex));
  card.SetVertices(vertices, VertexArray::Use::Often);
  card.SetIndices(triangles, VertexArray::Use::Often);
  const ShaderProgram& shader = ShaderProgram::Load("flat");
  Graphics::Set(
      {.blend = Graphics::Blend::Premultiplied, .writeDepth = false, .twoSided = true, .water = isWater});
  shader.Use();
  shader.Set("picture", *texture);
  card.Draw();
  // clear keeps the memory of both, so the next portion is collected without asking for new.
  vertices.clear();
  triangles.clear();
}

// ---- the list

void DrawList::Collect(const View& look, const Shadows& shadows) {
  view = &look;
  solids.clear();
  faded.clear();
  transparents.clear();
  areas.clear();
  for (const Renderer& renderer : World::All<Renderer>()) {
    if (!renderer.IsRunning() || renderer.opacity <= 0 || !look.camera.Sees(renderer.Owner().Layer()))
      continue;
    Bounds bounds = renderer.WorldBounds();
    if (!look.camera.HasInView(bounds.center, bounds.extents.Length())) continue;
    // AddMesh reads this member while ListParts runs, so it must be set for each renderer before
    // that call.
    use = shadows.UseFor(bounds, look);
    size_t before = solids.size();
    renderer.ListParts(*this);
    // Only renderers that added to the solids leave an area; transparent and faded parts don't
    // count.
    if (solids.size() > before) areas.push_back(look.AreaOf(bounds));
  }
  // From the front, so that what is hidden need not be coloured.
  std::sort(solids.begin(), solids.end(), [](const Solid& a, const Solid& b) {
    return a.order != b.order ? a.order < b.order : a.distance < b.distance;
  });
  std::sort(transparents.begin(), transparents.end(), [](const Transparent& a, const Transparent& b) {
    // Farther things come first within a rank, so that nearer ones blend over them. The number
    // settles ties, since std::sort doesn't keep equal things in order and they would flicker.
    if (a.rank != b.rank) return a.rank < b.rank;
    return a.distance != b.distance ? a.distance > b.distance : a.number < b.number;
  });
}

void DrawList::AddMesh(const Renderer& from, const Mesh& mesh, int part, const Material& material,
                       const Mat4& pose, const Vec3& middle) {
  if (material.transparent || material.additive) {
    // Mesh, material and pose aren't kept: the renderer is asked again in DrawTransparent and
    // supplies them then.
    AddTransparent(from, part, middle, material.Order());
    return;
  }
  float distance = Dot(middle - view->eye, view->forward);
  (from.opacity < 1 ? faded : solids)
      .push_back({material.Order(), distance, &material, &mesh, part, pose, use, from.opacity});
}

void DrawList::AddTransparent(const Renderer& from, int part, const Vec3& place, int order) {
  // Numbers below nought keep their order when they are moved up.
  constexpr int middle = 1 << 23;
  // Layer, sorting order and queue lie side by side, so one comparison settles all three. A
  // sorting order of -1 becomes 8388607, just before 0 at 8388608. The clamps keep each within its
  // 24 bits, or it would spill into its neighbour.
  uint64_t rank = static_cast<uint64_t>(from.sortingLayer) << 48 |
                  static_cast<uint64_t>(std::clamp(from.sortingOrder + middle, 0, 2 * middle - 1)) << 24 |
                  static_cast<uint64_t>(std::clamp(order, 0, 2 * middle - 1));
  // Along the view, so that neighbours don't change places when the camera turns.
  transparents.push_back({rank, Dot(place - view->eye, view->forward), transparents.size(), &from, part});
}

void DrawList::DrawSolid(Brush& brush) {
  // A processor colours what it has been told of while the rest is still being placed. Each portion takes
  // some megabytes of its own.
  constexpr int portion = 120000;
  int waiting = 0;  // corners
  for (const Solid& solid : solids) {
    const Mesh::Part& part = solid.mesh->parts[static_cast<size_t>(solid.part)];
    // With parts of 50000 corners, 150000 are waiting when the fourth comes, and the card is set
    // going before it.
    if (waiting > portion) {
      Graphics::GetGoing();
      waiting = 0;
    }
    waiting += part.count;
    auto draw = [&](ShaderUse in) { brush.DrawMesh(*solid.mesh, part, *solid.material, solid.pose, in); };
    // Drawing with the other uses as well loads their shaders now, not at the moment one is first
    // needed.
    if (Ahead::isDark)
      for (ShaderUse other : {ShaderUse::Plain, ShaderUse::Shadowed, ShaderUse::SoftlyShadowed}) draw(other);
    draw(solid.use);
  }
}

void DrawList::DrawTransparent(Brush& brush) {
  for (const Transparent& thing : transparents) thing.from->DrawTransparent(brush, thing.part);
  // The last quads are still waiting in the brush, and have to be drawn before the faded things
  // cover them.
  brush.Flush();
  DrawFaded(brush);
}

// What lies behind them is all there. Of themselves only the nearest side is to be seen.
void DrawList::DrawFaded(Brush& brush) const {
  // The first round, at opacity 0, writes depth but no colour. In the second only the nearest
  // surface passes, as equal depth is let through. Both rounds go over all things, so faded ones
  // hide each other too.
  for (bool isDepth : {true, false})
    for (const Solid& thing : faded)
      brush.DrawMesh(*thing.mesh, thing.mesh->parts[static_cast<size_t>(thing.part)], *thing.material,
                     thing.pose, thing.use, isDepth ? 0 : thing.opacity);
}
