// The giant crab, wading. It looks along +z, and the sea stands about its belly. A young one, with less on
// its back, hunts men on foot.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

using namespace Hide;

// The lower the alpha, the more a colour glows.
const Color slate{0.22f, 0.25f, 0.31f}, rust{0.44f, 0.12f, 0.1f, 0.95f}, orange{0.7f, 0.25f, 0.1f, 0.95f};
const Color cream{0.78f, 0.53f, 0.33f, 0.94f}, chalk{0.88f, 0.85f, 0.76f}, lime{0.72f, 0.69f, 0.6f},
    pitch{0.12f, 0.10f, 0.13f};
const Color moss{0.25f, 0.37f, 0.23f}, coral{0.88f, 0.34f, 0.44f, 0.92f};
// By its alpha glare shines more than glow. It is kept for the eyes, while glow serves the polyps
// and the piece that hangs from the sprit.
const Color glow{0.25f, 0.9f, 0.62f, 0.5f}, glare{0.75f, 1, 0.2f, 0.2f};
const Color timber{0.42f, 0.31f, 0.21f}, oldTimber{0.27f, 0.21f, 0.16f}, rags{0.80f, 0.77f, 0.64f};

constexpr int Legs = 4;  // on each side

// What a crab is made of, while it is built.
struct Beast {
  // Members are initialised in the order they are declared, and shell and body are both made from
  // model, so model must stay first. All geometry ends up in the one shell. Each piece is added
  // and then handed to its bone with Follow before the next piece begins; a piece added too late
  // would go with the wrong bone. Chance is shared too, so an extra draw in one step changes what
  // later steps get.
  Draft& model;
  bool isYoung;
  Part& shell = model.Add("Armour", "beast");
  Bone body = model.AddBone("Trunk", {0, 0.45f, 0});
  Chance chance{14};
};

// Weathered on top, bright on the flanks, pale below.
Color Plating(float, float around) {
  // Around runs from 0 at the top through 0.5 at the underside back to 1 at the top. Folding it
  // gives the same colour left and right: 0.1 and 0.9 both become 0.2, rust, while 0.25 becomes
  // 0.5, orange.
  float down = 1 - std::abs(2 * around - 1);
  return down < 0.3f ? rust : down < 0.7f ? orange : cream;
}

// Smooth, and its colours run into each other. Its picture tells the shader where pits and ridges lie.
void Crust(Part& part, const Limb& limb, int rings, int sides,
           const std::function<Color(float along, float around)>& paint) {
  // Ten units of picture for each unit of length, so pits keep their size on long and short limbs
  // alike.
  const float length = (limb.Middle(1) - limb.Middle(0)).Length() * 10;
  part.Tube(rings + 1, sides, [&](int ring, int side) {
    float along = Share(ring, rings), around = Share(side, sides);
    // Across, the picture is folded at the underside: it is 4 at around 0 and again at 1, so no
    // seam shows where the tube closes.
    Vec2 picture{1 + 6 * std::abs(around - 0.5f), 1 + along * length};
    return Part::Knot{{limb.Surface(along, around), picture}, paint(along, around)};
  });
}

// A plate that bulges out by so much.
void Bulge(Part& part, const Outline& edge, const Vec3& out, const Color& color) {
  // The edge must have exactly four corners, as the knot numbers below count on it. Knot 0 is the
  // peak, 1 to 4 the inner ring, and 5 to 8 the edge.
  Vec3 middle = Lerp(edge[0], edge[2], 0.5f);
  std::vector<Part::Knot> knots{{{middle + out, {2, 2}}, color}};
  // The inner ring lies 0.3 of the way in but already at 0.3 * 2.6 = 0.78 of the full height,
  // which makes a steep side and a nearly flat top. The edge stays on the ground and is darker, so
  // that neighbouring plates stand apart.
  for (float inward : {0.3f, 0.0f})
    for (const Vec3& corner : edge)
      knots.push_back({{Lerp(corner, middle, inward) + out * (inward * 2.6f), {1 + 3 * inward, 1}},
                       inward > 0 ? color : Darker(color, 0.6f)});
  std::vector<uint32_t> order;
  // Tells which way the corners run as seen from outside. The triangles are turned to suit, so a
  // caller may list the corners either way round.
  bool isClockwise = Dot(Cross(edge[1] - edge[0], middle - edge[0]), out) > 0;
  auto add = [&](uint32_t a, uint32_t b, uint32_t c) {
    if (isClockwise)
      order.insert(order.end(), {a, b, c});
    else
      order.insert(order.end(), {a, c, b});
  };
  // Each side gives one triangle up to the peak and two for the slope below it, twelve in all.
  for (uint32_t i = 0; i < 4; ++i) {
    uint32_t inner = 1 + i, next = 1 + (i + 1) % 4;
    add(inner, next, 0);
    add(inner + 4, next + 4, next);
    add(inner + 4, next, inner);
  }
  part.Skin(knots, order);
}

void Thorn(Part& part, const Vec3& root, const Vec3& way) {
  // It starts a little beneath the root, so no gap shows on a curved surface, and its tip bends
  // upward. Thickness follows length: a way of 0.22 gives a radius of 0.066.
  Horn(part, {root - way * 0.15f, root + way * 0.45f, root + way + Up * (way.Length() * 0.2f)},
       way.Length() * 0.3f, rust, cream);
}

void Barnacle(Part& part, const Vec3& place, const Vec3& out, float size) {
  Vec3 mouth = place + out * size;
  // The cone is sunk as deep as it stands out, so its foot stays covered on uneven ground.
  part.Pole(place - out * size, mouth, size * 1.3f, size * 0.5f, 5, Mottled(lime, place, 0.25f));
  // The dark opening rises 0.003 above the mouth. Level with it, the two surfaces would fight over
  // the same place.
  part.Pole(place, mouth + out * 0.003f, size * 0.36f, size * 0.36f, 3, slate);
}

// ---- the shell

// The shell's edge from the nose round the right side to the tail.
constexpr Vec2 Rim[] = {{0, 0.66f},     {0.26f, 0.70f},  {0.55f, 0.62f},  {0.83f, 0.46f},  {1.04f, 0.20f},
                        {1.04f, -0.1f}, {0.86f, -0.40f}, {0.62f, -0.64f}, {0.32f, -0.76f}, {0, -0.78f}};
// Nose and tail lie on the midline and are counted once, the other eight points twice: 2 * (10 -
// 1) = 18.
constexpr int RimPoints = 2 * (std::size(Rim) - 1);

// On its back: by the number of a point of the rim, and from 0 in the middle to 1 at the edge.
Vec3 OnBack(int point, float out) {
  // The number may run past the end, so callers can ask for point + 1 without care: 18 becomes 0,
  // the nose. It must not be negative. Points beyond 9 reuse the right side with x turned round,
  // so 12 is point 6 mirrored.
  point %= RimPoints;
  Vec2 at = Rim[std::min(point, RimPoints - point)] * out;
  // Height falls with the cube of out, from 0.92 in the middle to 0.52 at the edge, so the back is
  // flat on top and steep at the rim. An out slightly above 1 is allowed and lies a bit lower
  // still.
  return {point > RimPoints / 2 ? -at.x : at.x, 0.52f + 0.4f * (1 - out * out * out), at.y};
}

// Not the true normal, only a direction away from a point 0.2 up inside the body. Sideways
// distance counts for less, so things on the flanks stand more upright.
Vec3 OutOfBack(const Vec3& place) { return Vec3{place.x * 0.6f, place.y - 0.2f, place.z}.Normalized(); }

void Carapace(Part& part) {
  // How far out, how far below the back, and its colour.
  const struct {
    // The rings begin under the middle of the belly, go out around the edge at 1.02 and come back
    // over the top. They stop at 0.02 instead of 0, which keeps the points of a ring apart.
    float out, below;
    Color color;
  } cuts[] = {{0.02f, 0.84f, cream},  {0.45f, 0.8f, cream}, {0.8f, 0.52f, cream}, {0.92f, 0.2f, rust},
              {1.02f, 0.04f, orange}, {1, 0, orange},       {0.88f, 0, orange},   {0.64f, 0, rust},
              {0.36f, 0, moss},       {0.02f, 0, moss}};
  part.Tube(std::size(cuts), RimPoints, [&](int ring, int side) {
    const auto& [out, below, color] = cuts[ring];
    // The sides are counted backwards round the rim. Together with the order of the rings this
    // decides which way the faces look; reversing just one of the two would turn the shell inside
    // out.
    Vec3 place = OnBack(RimPoints - side, out) - Up * below;
    // The offset of 20 keeps the picture's coordinates above zero on the whole shell, whose x goes
    // down to about -1.06.
    return Part::Knot{{place, Vec2{place.x, place.z + place.y} * 9 + Vec2{20, 20}}, Mottled(color, place)};
  });
}

// Two rows of heavy plates, and thorns on them and all around the edge.
void Armour(Part& part) {
  for (int point = 0; point < RimPoints; ++point) {
    // The outer row spans 0.89 to 0.65 and the inner 0.63 to 0.37, which leaves a narrow groove
    // between them. Each plate lies between a point and the next.
    for (Vec2 row : {Vec2{0.89f, 0.65f}, {0.63f, 0.37f}}) {
      Outline plate{OnBack(point, row.x), OnBack(point + 1, row.x), OnBack(point + 1, row.y),
                    OnBack(point, row.y)};
      Vec3 middle = Lerp(plate[0], plate[2], 0.5f), out = OutOfBack(middle);
      // In the inner row two plates of three are mossy; the outer row is slate throughout.
      Bulge(part, plate, out * 0.07f, Mottled(row.x < 0.7f && point % 3 ? moss : slate, middle, 0.2f));
      // Plate 1 on the right mirrors plate 16 on the left, hence 17 - point and not 18 - point.
      // Both give 1, so thorns stand on the same plates on either side.
      if (row.x > 0.7f && std::min(point, RimPoints - 1 - point) % 2)
        Thorn(part, middle + out * 0.05f, out * 0.22f);
    }
    Vec3 edge = OnBack(point, 0.98f);
    // The cube keeps these short near nose and tail and makes them long at the flanks: 0.12 at x =
    // 0, about 0.37 at the widest point.
    Thorn(part, edge,
          Vec3{edge.x, 0.1f, edge.z}.Normalized() * (0.12f + 0.24f * std::pow(std::abs(edge.x), 3.0f)));
  }
}

// Each stem ends in two shorter ones, so three forks give 1 + 2 + 4 + 8 = 15 poles. A child starts
// at 0.19 * 0.75, about 0.14 of its parent's length, which is the thickness the parent ends with,
// so the joints match.
void Coral(Beast& beast, const Vec3& root, const Vec3& way, int forks) {
  beast.shell.Pole(root, root + way, way.Length() * 0.19f, way.Length() * 0.14f, 4, Mottled(coral, root));
  if (forks == 0) return;
  for (float s : Sides)
    Coral(beast, root + way,
          Quat::FromEuler({beast.chance(-35, 35), beast.chance(0, 90), s * 34}) * way * 0.75f, forks - 1);
}

// What has settled on it in the ages: barnacles, coral, polyps that shine, and weed that hangs from the edge.
void Growth(Beast& beast) {
  // A young crab leaves before anything is drawn, so its later draws differ from those of the old
  // one.
  if (beast.isYoung) return;
  Chance& chance = beast.chance;
  for (int point : {1, 4, 5, 8, 11, 13, 15})
    for (int i = 0; i < 7; ++i) {
      float out = chance(0.7f, 0.97f);
      Vec3 place = Lerp(OnBack(point, out), OnBack(point + 1, out), chance(0, 1));
      Barnacle(beast.shell, place + Up * 0.02f, OutOfBack(place), chance(0.03f, 0.06f));
    }
  for (int point : {3, 7, 12, 16}) Coral(beast, OnBack(point, 0.62f), Up * 0.13f, 3);
  for (int point = 0; point < RimPoints; ++point) {
    Vec3 edge = Lerp(OnBack(point, 0.94f), OnBack(point + 1, 0.94f), 0.5f);
    // Leaves the front bare, where eyes and mouth are. This skips two places on each side of the
    // nose, and the other fourteen get a polyp and a strand of weed.
    if (edge.z > 0.55f) continue;
    beast.shell.Pole(edge, edge + OutOfBack(edge) * 0.04f, 0.028f, 0.012f, 5, glow);
    Vec3 root = Lerp(OnBack(point, 1.01f), OnBack(point + 1, 1.01f), chance(0.2f, 0.8f));
    Horn(beast.shell, {root, root + Vec3{0.02f, -0.14f, 0}, root - Up * chance(0.25f, 0.45f)}, 0.035f, moss,
         Darker(moss, 0.7f));
  }
}

void Maw(Part& part) {
  // A dark hollow first, then five teeth that hang in front of it. The outer ones reach lower: the
  // tip is at 0.36 in the middle and near 0.31 at the sides.
  Boss(part, {{-0.24f, 0.44f, 0.66f}, {0.24f, 0.44f, 0.66f}, {0.16f, 0.16f, 0.55f}, {-0.16f, 0.16f, 0.55f}},
       {0, -0.02f, 0.05f}, pitch);
  for (float x : {-0.16f, -0.08f, 0.0f, 0.08f, 0.16f})
    Horn(part, {{x, 0.48f, 0.67f}, {x * 0.9f, 0.36f - std::abs(x) * 0.3f, 0.71f}}, 0.04f, chalk, chalk);
}

// ---- the wreck that it carries: the fore half of a ship, its bow along +z

// By the share of the way from the break to the stem, and from the keel to the rail.
Vec3 OnWreck(float side, float along, float up) {
  // The breadth shrinks to nothing at the stem and at the keel, so both sides meet there by
  // themselves. Up must not be negative because of the root, but along may be below 0 and up above
  // 1, which the bare ribs use to stick out of the break.
  float breadth = 0.21f * (1 - along * along * along) * std::sqrt(up);
  // The bow leans forward: at the stem z is 0.36 by the keel and 0.54 by the rail.
  return {side * breadth, up * (0.27f + 0.09f * along * along), -0.5f + along * (0.86f + 0.18f * up)};
}

void Planking(Part& part, Chance& chance, float s) {
  constexpr float strake = 0.2f;
  for (int row = 0; row < 5; ++row) {
    // Higher rows lose more of their rear end. The four boards share what is left, so the last
    // always ends at the stem: broken at 0.2, each takes 0.2 of the way.
    float low = strake * static_cast<float>(row), broken = chance(0, 0.2f) + low * 0.3f,
          step = (1 - broken) / 4;
    Color color = row == 3 ? Color{0.20f, 0.42f, 0.46f} : row % 2 ? oldTimber : timber;
    for (int board = 0; board < 4; ++board) {
      float from = broken + step * static_cast<float>(board);
      // The last corner slips forward by chance, which opens uneven gaps between the boards.
      Outline face{OnWreck(s, from, low), OnWreck(s, from + step, low), OnWreck(s, from + step, low + strake),
                   OnWreck(s, from + chance(0, 0.06f), low + strake)};
      // Drawn from both sides, since one can look into the hull through the break.
      for (float facing : Sides) part.Face(face, Right * facing, Mottled(color, face[0], 0.15f));
    }
  }
  for (float along : {-0.12f, 0.02f, 0.16f, 0.3f})
    Horn(part, {OnWreck(s, along, 0), OnWreck(s, along, 0.35f), OnWreck(s, along, chance(0.9f, 1.3f))},
         0.026f, oldTimber, timber);
  for (float along : {0.4f, 0.55f, 0.7f, 0.85f}) {
    part.Pole(OnWreck(s, along, 1), OnWreck(s, along + 0.15f, 1), 0.014f, 0.014f, 4, rags);
    // Half of the deck, from this side to the midline; the call for the other side adds the rest.
    part.Face({OnWreck(s, along, 0.85f), OnWreck(s, along + 0.15f, 0.85f), OnWreck(0, along + 0.15f, 0.85f),
               OnWreck(0, along, 0.85f)},
              Up, Mottled(Darker(timber, 1.3f), {along, s, 0}));
  }
  // Scaling the side moves a point across the hull: these start inside at 0.7 of the breadth and
  // come out through the planks to 1.45.
  for (float along : {0.46f, 0.64f})
    part.Pole(OnWreck(s * 0.7f, along, 0.7f), OnWreck(s * 1.45f, along, 0.72f), 0.026f, 0.02f, 6, pitch);
}

void Wreck(Beast& beast) {
  // Built upright in a part of its own, with the keel at height 0, so that a single pose can tilt
  // everything together at the end.
  Part wreck;
  for (float s : Sides) Planking(wreck, beast.chance, s);
  Vec3 stem = OnWreck(0, 1, 1), sprit = stem + Vec3{0, 0.1f, 0.28f}, top{0, 0.86f, -0.12f};
  Vec3 arms[] = {{-0.2f, 0.76f, -0.36f}, {0.2f, 0.68f, 0.2f}};
  wreck.Pole(stem - Vec3{0, 0.05f, 0.15f}, sprit, 0.022f, 0.012f, 5, timber);
  wreck.Pole({0, 0, 0}, top, 0.032f, 0.02f, 6, timber);
  wreck.Pole(arms[0], arms[1], 0.014f, 0.014f, 5, oldTimber);
  for (const Vec3& end : {sprit, OnWreck(1, 0.4f, 1), OnWreck(-1, 0.4f, 1)})
    wreck.Rope(top, end, 0.005f, pitch);
  // Six strips share the yard's length edge to edge. Each has its own drop, and five corners make
  // its lower end ragged.
  for (int strip = 0; strip < 6; ++strip) {
    Vec3 from = Lerp(arms[0], arms[1], static_cast<float>(strip) / 6), across = (arms[1] - arms[0]) / 6;
    Vec3 down{0.03f, -beast.chance(0.14f, 0.36f), -0.05f};
    Outline rag{from, from + across, from + across + down * 0.6f, from + across * 0.4f + down,
                from + down * 0.7f};
    for (float facing : Sides) wreck.Face(rag, Right * facing, Mottled(rags, from));
  }
  wreck.Rope(sprit, sprit - Vec3{0, 0.07f, 0.02f}, 0.004f, pitch);
  wreck.Pole(sprit - Vec3{0, 0.07f, 0.02f}, sprit - Vec3{0, 0.14f, 0.04f}, 0.022f, 0.032f, 5, glow);

  // The back is 0.92 high in the middle, so at 0.87 the keel sits a little way into the shell
  // instead of balancing on it.
  const Pose aground{{0, 0.87f, -0.12f}, Quat::FromEuler({-13, -68, 10})};
  beast.shell.Join(wreck, aground);
}

// ---- what moves

void Face(Beast& beast, float s) {
  Vec3 socket{s * 0.2f, 0.5f, 0.62f}, eye{s * 0.29f, 0.84f, 0.8f};
  beast.shell.Pole(socket, eye, 0.065f, 0.045f, 5, orange);
  // Three ribs make the eyeball, widest in the middle. The dark slit after it lies 0.085 ahead, so
  // its radius of about 0.02 just carries it through the ball's surface at 0.095.
  Limb{{{eye - Up * 0.075f, 0.045f}, {eye, 0.095f}, {eye + Up * 0.075f, 0.045f}}, Forward}.Build(beast.shell,
                                                                                                 4, 8, glare);
  beast.shell.Pole(eye + Vec3{0, -0.05f, 0.085f}, eye + Vec3{0, 0.05f, 0.085f}, 0.014f, 0.024f, 4, pitch);
  Horn(beast.shell,
       {eye + Vec3{s * -0.09f, 0.02f, 0.05f}, eye + Vec3{0, 0.09f, 0.03f},
        eye + Vec3{s * 0.2f, 0.21f, -0.05f}},
       0.07f, rust, rust);
  // The bone sits at the foot of the stalk, so stalk, eye and brow swing as one.
  beast.shell.Follow(beast.model.AddBone(OnSide(s, "Eye"), socket, beast.body));

  Vec3 hinge{s * 0.24f, 0.38f, 0.6f};
  for (float down : {0.0f, 0.09f, 0.18f}) {
    Vec3 root = hinge - Vec3{0, down, down * 0.4f};
    Horn(beast.shell, {root, root + Vec3{s * -0.02f, -0.02f, 0.17f}, root + Vec3{s * -0.2f, -0.08f, 0.25f}},
         0.06f, rust, cream);
  }
  // All three hooks of a side share this bone and turn about the topmost root.
  beast.shell.Follow(beast.model.AddBone(OnSide(s, "Mandible"), hinge, beast.body));
}

// A piece of a leg or an arm, thorny on top, with a knuckle at its start.
void Segment(Part& part, const Vec3& from, const Vec3& to, float radius, float endRadius) {
  // From and to must differ, as the way between them is normalised below.
  Limb limb{{{from, radius * 0.65f},
             {Lerp(from, to, 0.25f), radius * 0.85f, radius * 1.1f},
             {Lerp(from, to, 0.7f), endRadius * 0.9f, endRadius * 1.2f},
             {to, endRadius * 0.7f}}};
  Crust(part, limb, 7, 10, Plating);
  Vec3 way = (to - from).Normalized() * radius;
  // The knuckle reaches a full radius to both sides of the start. The bone that moves the piece
  // lies there too, so the ball covers the joint while it bends.
  Crust(part, {{{from - way, radius * 0.4f}, {from, radius}, {from + way, radius * 0.6f}}}, 5, 8,
        [](float, float) { return slate; });
  for (float along : {0.4f, 0.75f}) {
    Vec3 root = limb.Surface(along, 0);
    Thorn(part, root, (root - limb.Middle(along)).Normalized() * (radius * 1.05f) + way * 0.4f);
  }
}

void Leg(Beast& beast, float s, int number) {
  auto row = static_cast<float>(number);
  // Number 0 is the foremost leg. Further back the hips draw in and the legs turn from 76 degrees
  // off forward to 142, each a twentieth shorter, so they spread like a fan.
  Vec3 hip{s * (0.82f - row * row * 0.035f), 0.34f, 0.12f - row * 0.21f};
  Vec3 out = Quat::Yaw(s * (76 + row * 22)) * Forward * (1 - row * 0.05f);
  Vec3 knee = hip + out * 0.62f + Up * 0.4f, ankle = hip + out * 1.05f - Up * 0.08f;
  // The thigh's bone must exist before the shin's, which hangs from it.
  Bone thigh = beast.model.AddBone(Numbered(OnSide(s, "Leg").c_str(), number), hip, beast.body);
  Segment(beast.shell, hip, knee, 0.11f, 0.1f);
  beast.shell.Follow(thigh);
  Segment(beast.shell, knee, ankle, 0.1f, 0.075f);
  Horn(beast.shell,
       {ankle + Up * 0.04f - out * 0.03f, ankle + out * 0.1f - Up * 0.35f, ankle + out * 0.04f - Up * 0.8f},
       0.08f, slate, pitch);
  Bone shin = beast.model.AddBone(Numbered(OnSide(s, "Shin").c_str(), number), knee, thigh);
  beast.shell.Follow(shin);
  // The foot has a bone but no geometry of its own; the spike above moves with the shin. Feet are
  // numbered through both sides: 0 to 3 where s is positive, 4 to 7 on the other.
  beast.model.AddBone(Numbered("Foot", s > 0 ? number : Legs + number), ankle + out * 0.05f - Up * 0.15f,
                      shin);
}

// Half of a pincer. It bites upward (+1) or downward (-1).
void Finger(Part& part, const Vec3& root, float bites, float size) {
  // Up is measured toward the bite, so one shape serves both halves. It first bows away and then
  // hooks back by 0.11 at the tip.
  auto at = [&](float up, float ahead) { return root + Vec3{0, up * bites, ahead} * size; };
  Limb limb{{{at(0, -0.08f), 0.1f * size, 0.11f * size},
             {at(-0.06f, 0.17f), 0.085f * size, 0.1f * size},
             {at(-0.03f, 0.38f), 0.05f * size, 0.06f * size},
             {at(0.11f, 0.54f), 0.001f}}};
  Crust(part, limb, 9, 9, [](float along, float) {
    return along < 0.35f ? orange : along < 0.65f ? rust : pitch;
  });
  // Teeth grow from the middle line, so their roots are hidden in the finger. They get shorter and
  // thinner toward the tip.
  for (float along : {0.25f, 0.4f, 0.55f, 0.7f})
    Horn(part, {limb.Middle(along), limb.Middle(along) + Up * (bites * size * (0.2f - along * 0.11f))},
         (0.075f - along * 0.06f) * size, chalk, chalk);
}

// Along +z from the wrist, and turned inward as a whole.
void Claw(Beast& beast, float s, float size, const Vec3& wrist, const Bone& hand) {
  const Pose pose{wrist, Quat::FromEuler({-8, s * -38, 0})};
  Part palm, thumb;
  // The first rib isn't scaled by size. Its 0.1 fits the end of the forearm, 0.14 * 0.7, whichever
  // claw is built.
  Limb limb{{{{0, 0, -0.04f}, 0.1f},
             {Forward * (0.14f * size), 0.16f * size, 0.21f * size},
             {Forward * (0.34f * size), 0.165f * size, 0.25f * size},
             {Forward * (0.5f * size), 0.1f * size, 0.2f * size},
             {Forward * (0.56f * size), 0.001f}}};
  Crust(palm, limb, 10, 14, [](float along, float around) {
    return std::abs(around - 0.5f) > 0.3f ? slate : Plating(along, around);
  });
  for (float along : {0.25f, 0.5f, 0.75f}) {
    Thorn(palm, limb.Surface(along, 0), Vec3{0, 0.16f, 0.03f} * size);
    for (float around : {0.12f + along * 0.15f, 0.9f - along * 0.2f}) {
      Vec3 place = limb.Surface(along, around);
      Barnacle(palm, place, (place - limb.Middle(along)).Normalized(), beast.chance(0.03f, 0.05f) * size);
    }
  }
  Vec3 hinge = Vec3{0, 0.12f, 0.5f} * size;
  // The lower finger is part of the palm and stays still; only the upper one swings on the hinge.
  Finger(palm, Vec3{0, -0.11f, 0.5f} * size, 1, size);
  Finger(thumb, hinge, -1, size);
  // Both pieces take the same pose but follow different bones, so the palm must be given to the
  // hand before the thumb is joined.
  beast.shell.Join(palm, pose);
  beast.shell.Follow(hand);
  beast.shell.Join(thumb, pose);
  // The hinge is known in the claw's own space, while bones are placed in the model's, like the
  // wrist. The pose carries it over.
  beast.shell.Follow(beast.model.AddBone(OnSide(s, "Thumb"), (pose * Pose{hinge, {}}).position, hand));
}

// The right one crushes, and is the greater.
void Arm(Beast& beast, float s) {
  Vec3 shoulder{s * 0.62f, 0.34f, 0.38f}, elbow{s * 1.16f, 0.4f, 0.58f}, wrist{s * 1.1f, 0.42f, 0.92f};
  // The bones form a chain from trunk to arm, forearm, claw and thumb, so a turn at the shoulder
  // takes along all that follows.
  Bone upper = beast.model.AddBone(OnSide(s, "Arm"), shoulder, beast.body);
  Segment(beast.shell, shoulder, elbow, 0.13f, 0.13f);
  beast.shell.Follow(upper);
  Bone lower = beast.model.AddBone(OnSide(s, "Forearm"), elbow, upper);
  Segment(beast.shell, elbow, wrist, 0.15f, 0.14f);
  beast.shell.Follow(lower);
  Claw(beast, s, s > 0 ? 1.18f : 0.85f, wrist, beast.model.AddBone(OnSide(s, "Claw"), wrist, lower));
}

void Crab(Draft& model, bool isYoung) {
  Beast beast{model, isYoung};
  Carapace(beast.shell);
  Armour(beast.shell);
  Growth(beast);
  if (!isYoung) Wreck(beast);
  Maw(beast.shell);
  // Everything that moves with the trunk, wreck included, has to be in the shell by now. After
  // this line each piece goes to a bone of its own.
  beast.shell.Follow(beast.body);
  for (float s : Sides) {
    Face(beast, s);
    Arm(beast, s);
    for (int leg = 0; leg < Legs; ++leg) Leg(beast, s, leg);
  }
}

}  // namespace

// The list takes builders that want only a draft, so small lambdas fill in the age. "shore-crab"
// is the young one, without growth or wreck.
static const PropList props{{"crab", [](Draft& model) { Crab(model, false); }},
                            {"shore-crab", [](Draft& model) { Crab(model, true); }}};
