// What makes a landing a town, a burial ground or a battlefield. All looks along +z, and is made for people
// 60 thousandths high.

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/flesh.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"
#include "tools/shipwright/stowage.h"

namespace {

using Stonework::Finish;

// The makers pass these through Darker with factors on either side of 1, so a single wood colour
// gives planks that are paler as well as deeper than the one named here.
const Color timber{0.50f, 0.34f, 0.20f}, darkTimber{0.29f, 0.19f, 0.12f}, greyTimber{0.50f, 0.46f, 0.40f},
    hemp{0.78f, 0.66f, 0.44f}, linen{0.95f, 0.91f, 0.82f};
const Color iron{0.20f, 0.20f, 0.23f}, black{0.12f, 0.11f, 0.13f}, bone{0.93f, 0.89f, 0.78f},
    lamp{1.0f, 0.76f, 0.34f}, dark{0.09f, 0.08f, 0.09f}, stone{0.62f, 0.59f, 0.55f};

// ---- houses

struct Cottage {
  // House, OtherHouse and ForsakenHouse fill these by position, so their order matters. The
  // shutters colour is read only where isForsaken is false, and also paints the door leaf.
  Color walls, tiles, shutters;
  bool isForsaken;

  // In thousandths, as Milli takes them; where a bare float is needed they are multiplied by
  // 0.001. The rise is counted from the top of the wall, so the gable's peak lies at 66 + 66 =
  // 132. The eaves are how far the roof reaches past the front and back walls.
  static constexpr float width = 170, depth = 118, high = 66, rise = 66, eaves = 13;

  // Windows() is walked twice, once for the lit panes and once for the frames, so both sit at the
  // same places. Only the panes go through Kindle: they are gathered in a part of their own,
  // because the call works on the whole part and would otherwise take the walls with it.
  void Build(Draft& model) const {
    Part& part = model.Add("House", "hull");
    Chance chance(isForsaken ? 61u : 60u);
    if (!isForsaken) {
      Part lights;
      for (const Pose& pose : Windows()) AddPane(lights, pose, lamp);
      lights.Kindle();
      part.Join(lights);
    }
    const Color beam = isForsaken ? greyTimber : darkTimber;
    // The footing is centred at -8 and 34 high, so it runs from 25 below the ground to 9 above it,
    // which keeps the house from floating on uneven land. It stands out 6 beyond the walls on each
    // side.
    part.Box(Milli(0, -8, 0), Milli(width + 12, 34, depth + 12), stone);
    part.Box(Milli(0, high / 2, 0), Milli(width, high, depth), walls);
    for (float side : Hide::Sides) {
      for (float end : Hide::Sides)
        part.Box(Milli(side * width / 2, high / 2, end * depth / 2), Milli(9, high, 9), beam);
      part.Box(Milli(0, high - 3, side * depth / 2), Milli(width, 7, 4), beam);
      part.Box(Milli(side * width / 2, high - 3, 0), Milli(4, 7, depth), beam);
      std::vector<Vec3> gable{Milli(side * width / 2, high, -depth / 2),
                              Milli(side * width / 2, high, depth / 2),
                              Milli(side * width / 2, high + rise, 0)};
      part.Face(gable, Right * side, walls);
      part.Pole(Milli(side * (width / 2 + 1), high, 0), Milli(side * (width / 2 + 1), high + rise, 0), 0.004f,
                0.004f, 4, beam);
      AddRoof(part, chance, side);
    }
    // A dark sheet one thousandth above the top of the wall box, so that the two don't share a
    // plane. Through the holes in a forsaken roof one sees this and not the colour of the walls.
    part.Face(Oblong(Milli(0, high + 1, 0), width * 0.001f, depth * 0.001f), Up, dark);
    // The height of 135 is that of the ridge in AddRoof, and the ends at 99 either way are half
    // its span of 198. Change one and the beam no longer closes the gap between the two slopes.
    part.Pole(Milli(-width / 2 - 14, high + rise + 3, 0), Milli(width / 2 + 14, high + rise + 3, 0), 0.0052f,
              0.0052f, 6, beam);
    AddDoor(part);
    for (const Pose& pose : Windows()) AddWindow(part, chance, pose);
    part.Box(Milli(46, high + rise - 4, -22), Milli(23, 58, 23), Darker(stone, 0.9f));
    part.Box(Milli(46, high + rise + 25, -22), Milli(28, 6, 28), stone);
    if (!isForsaken) AddHomeliness(part);
    Finish(part);
  }

 private:
  // Each pose has its origin on the wall's face, 40 up, and turns local +z outwards: Yaw(90) for
  // the wall at +x, Yaw(180) for the back. Panes and frames can then be built once, as if for the
  // front. AddHomeliness repeats the x of the two front windows, -50 and 52, and has to follow
  // them.
  static std::vector<Pose> Windows() {
    return {{Milli(-50, 40, depth / 2), {}},
            {Milli(52, 40, depth / 2), {}},
            {Milli(width / 2, 40, 0), Quat::Yaw(90)},
            {Milli(-width / 2, 40, 0), Quat::Yaw(-90)},
            {Milli(-30, 40, -depth / 2), Quat::Yaw(180)}};
  }
  static void AddPane(Part& part, const Pose& pose, Color color) {
    Part pane;
    pane.Box(Milli(0, 0, 1.6f), Milli(19, 21, 2), color);
    part.Join(pane, pose);
  }
  // A lived-in house has had its bright panes from Build already, so only the forsaken one gets
  // its dark pane here. Chance is drawn for the planks alone.
  void AddWindow(Part& part, Chance& chance, const Pose& pose) const {
    if (isForsaken) AddPane(part, pose, dark);
    Part frame;
    const Color wood = isForsaken ? greyTimber : timber;
    frame.Box(Milli(0, -12, 3), Milli(27, 3.4f, 7), wood);
    frame.Box(Milli(0, 12, 2), Milli(25, 3, 5), wood);
    if (isForsaken) {
      for (float up : {-5.0f, 5.0f}) {
        Part plank;
        plank.Box({}, Milli(31, 5, 2), Darker(greyTimber, chance(0.8f, 1.1f)));
        // The plank is built around its own middle and joined with a turn about Forward, so it
        // tilts by up to 24 degrees either way while staying flat against the window.
        frame.Join(plank, {Milli(0, up, 4), Quat::AxisAngle(Forward, chance(-24, 24))});
      }
    } else {
      frame.Box(Milli(0, 0, 2.4f), Milli(1.8f, 22, 2.6f), timber);
      frame.Box(Milli(0, 1, 2.4f), Milli(20, 1.8f, 2.6f), timber);
      // The pane is 19 wide and ends at 9.5. A shutter of 10 around 16 covers 11 to 21, so it
      // stands open beside the glass.
      for (float side : Hide::Sides) frame.Box(Milli(side * 16, 0, 3), Milli(10, 25, 3), shutters);
    }
    part.Join(frame, pose);
  }
  // The layers step outwards from the wall: the frame ends 3 before it and the leaf 4.4, so the
  // leaf isn't lost inside the frame. The frame shows 3.5 on either side and 5 above.
  void AddDoor(Part& part) const {
    float front = depth / 2;
    part.Box(Milli(0, 32, front + 1), Milli(36, 60, 4), isForsaken ? greyTimber : darkTimber);
    part.Box(Milli(0, 30, front + 2.4f), Milli(29, 54, 4), isForsaken ? dark : shutters);
    part.Box(Milli(0, 1, front + 12), Milli(42, 10, 18), stone);
    if (isForsaken) {
      // It hangs on one hinge.
      Part leaf;
      // The box is shifted so that its upper corner lies at the origin. The pose then turns the
      // leaf about that corner, where the hinge is, and not about its middle.
      leaf.Box(Milli(13, -26, 0), Milli(26, 52, 3), greyTimber);
      part.Join(leaf, {Milli(-14, 58, front + 5), Quat::FromEuler({0, -52, -7})});
    } else {
      part.Box(Milli(9, 30, front + 5.4f), Milli(3, 3, 3), {0.95f, 0.72f, 0.26f});
    }
  }
  // In rows of shingles. Where some are missing one sees the rafters.
  void AddRoof(Part& part, Chance& chance, float side) const {
    // Makes one slope; Build calls it for either side. The line from ridge to edge passes the
    // wall's face at a height of about 71, which is 5 above the wall's top, so the tiles clear the
    // beams and gables beneath.
    constexpr int rows = 5, columns = 8;
    Vec3 ridge = Milli(0, high + rise + 3, 0), edge = Milli(0, high - 9, side * (depth / 2 + eaves)),
         down = edge - ridge;
    // This is square to the gable's slope, not quite to the line of the tiles, which falls a
    // little more steeply. It serves both as the normal and as the direction in which things are
    // lifted off the roof.
    Vec3 out = Vec3{0, depth / 2, side * rise}.Normalized();
    constexpr float span = (width + 28) * 0.001f;
    if (isForsaken) {
      // It is dark below them.
      Vec3 left = Right * (-width * 0.0005f), right = left * -1, in = out * -0.007f;
      // The sheet lies 7 below the tiles and the rafters 3, with a radius of about 3. The rafters
      // therefore stay in front of the dark, and both stay under the shingles.
      part.Face({ridge + in + left, ridge + in + right, edge + in + right, edge + in + left}, out, dark);
      for (int i = 0; i < 7; ++i) {
        Vec3 along = Right * (span * (Share(i, 6) - 0.5f) * 0.95f);
        part.Pole(ridge + along - out * 0.003f, edge + along - out * 0.003f, 0.0032f, 0.003f, 4, greyTimber);
      }
    }
    for (int row = 0; row < rows; ++row)
      for (int column = 0; column < columns; ++column) {
        // The distance is measured in shingles from row 2 and from column 2 or 5, so the holes of
        // the two slopes don't face each other. Rows count 1.4 times. Below 1.7 this takes three
        // shingles in row 2 and one each above and below: the next one diagonally is at 1.72 and
        // stays. Of the others, about one in ten is missing too.
        float hole = std::hypot(static_cast<float>(column) - (side > 0 ? 2.0f : 5.0f),
                                1.4f * (static_cast<float>(row) - 2));
        if (isForsaken && (hole < 1.7f || chance(0, 1) < 0.1f)) continue;
        float left = span * (Share(column, columns) - 0.5f),
              right = span * (Share(column + 1, columns) - 0.5f);
        // Each shingle runs 0.05 of the slope past the start of the next row, and its foot is
        // lifted by 4.5 to 5.9. The next row has risen by only a fifth of its own lift at that
        // point, so the upper one lies on top without cutting into it.
        float from = Share(row, rows), to = Share(row + 1, rows) + 0.05f, lift = 0.0045f + chance(0, 0.0014f);
        Vec3 top = ridge + down * from, foot = ridge + down * to + out * lift;
        Color color = Darker(tiles, chance(0.8f, 1.08f));
        part.Face({top + Right * left, top + Right * right, foot + Right * right, foot + Right * left}, out,
                  color);
        // The lifted foot would look like paper from the front, so a strip closes it, darker than
        // the shingle.
        Vec3 under = foot - out * 0.0045f;
        part.Face({foot + Right * left, foot + Right * right, under + Right * right, under + Right * left},
                  down, Darker(color, 0.62f));
        // Only the lowest row gets an underside, since it hangs out past the wall, where people
        // standing below look up at it.
        if (row == rows - 1)
          part.Face({top + Right * left, top + Right * right, under + Right * right, under + Right * left},
                    -out, Darker(tiles, 0.5f));
      }
  }
  // A bench, a barrel, flowers at the windows.
  void AddHomeliness(Part& part) const {
    float front = depth / 2;
    for (float x : {-50.0f, 52.0f}) {
      // The flower box reaches up to 29.5, which is just where the pane begins: 40 less half of
      // 21. Five blocks stand in it, green at the even places and red at the odd ones, the red set
      // 2 further forward.
      part.Box(Milli(x, 26, front + 7), Milli(28, 7, 9), timber);
      for (int i = 0; i < 5; ++i)
        part.Box(Milli(x - 11 + 5.5f * static_cast<float>(i), 32, front + 7 + static_cast<float>(i % 2) * 2),
                 Milli(5, 6, 5), i % 2 ? Color{0.90f, 0.26f, 0.24f} : Color{0.30f, 0.52f, 0.22f}, 30);
    }
    part.Box(Milli(-52, 14, front + 17), Milli(42, 3, 13), timber);
    for (float x : {-68.0f, -36.0f}) part.Box(Milli(x, 6, front + 17), Milli(4, 14, 11), timber);
  }
};

const Color plaster{0.94f, 0.87f, 0.72f}, ochre{0.90f, 0.66f, 0.38f}, grey{0.70f, 0.68f, 0.62f};

// ---- what stands between them

void Palisade(Draft& model) {
  Part& part = model.Add("Palisade", "hull");
  Chance chance(70);
  constexpr int stakes = 17;
  // Share runs from 0 to 1 over the stakes because it divides by one less than their number, so
  // the outer two stand at -150 and 150. The pitch is 18.75, while a stake is still 22.8 across at
  // its top, so neighbours run into each other.
  for (int i = 0; i < stakes; ++i) {
    float x = 300 * (Share(i, stakes - 1) - 0.5f), high = chance(76, 92), lean = chance(-1, 1);
    Vec3 foot = Milli(x, -20, chance(-2, 2)), top = Milli(x + lean, high, 0);
    Color color = Darker(timber, chance(0.78f, 1.08f));
    // Nobody looks through between them.
    part.Pole(foot, top, 0.0124f, 0.0114f, 6, color);
    // The point starts with the radius and the six sides of the stake's top, so no step shows
    // between them. Its paler colour is that of freshly cut wood.
    part.Loft({Ring(top, 0.0114f, 6), Ring(top + Up * 0.018f, 0.0006f, 6)},
              Darker({0.80f, 0.62f, 0.40f}, chance(0.9f, 1.05f)), false);
  }
  for (float up : {24.0f, 60.0f})
    part.Pole(Milli(-154, up, -10), Milli(154, up, -10), 0.0042f, 0.0042f, 5, darkTimber);
  Finish(part);
  model.ShadeGround();
}

// Stakes that point at whoever comes.
void Barricade(Draft& model) {
  Part& part = model.Add("Barricade", "hull");
  Chance chance(71);
  part.Pole(Milli(-78, 26, 0), Milli(78, 28, 0), 0.0072f, 0.0066f, 6, darkTimber);
  for (int i = 0; i < 8; ++i)
    for (float side : Hide::Sides) {
      // The two stakes of a pair lean opposite ways and stand 8 apart along the log, so they pass
      // each other. They cross at a height of about 24, where the log runs, and seem to rest on
      // it.
      float x = -68 + 19.5f * static_cast<float>(i) + side * 4;
      Vec3 foot = Milli(x, -4, -side * 29), top = Milli(x + chance(-3, 3), 52, side * 28);
      // The last 18 in a hundred of the length is a pole of its own that narrows almost to
      // nothing, for the sharpened end. Both pieces meet at the same Lerp point and must keep the
      // same share.
      part.Pole(foot, Lerp(foot, top, 0.82f), 0.0038f, 0.0036f, 5, Darker(timber, chance(0.85f, 1.1f)));
      part.Pole(Lerp(foot, top, 0.82f), top, 0.0036f, 0.0004f, 5, {0.82f, 0.64f, 0.42f});
    }
  Finish(part);
  model.ShadeGround();
}

// Everything is gathered in a part of its own first, so that the broken cart can be tipped over as
// a whole at the end. It lacks the wheel at +x and tips to that side.
void Cart(Draft& model, bool isBroken) {
  Part& part = model.Add("Cart", "hull");
  Part cart;
  const Color wood = isBroken ? greyTimber : timber;
  cart.Box(Milli(0, 30, 0), Milli(46, 4, 84), wood);
  for (float side : Hide::Sides) {
    cart.Box(Milli(side * 23, 40, 0), Milli(3, 16, 84), Darker(wood, 0.9f));
    cart.Pole(Milli(side * 18, 29, 40), Milli(side * 14, 30, 96), 0.0028f, 0.0024f, 5, darkTimber);
    if (isBroken && side > 0) continue;
    Part wheel;
    constexpr int felloes = 16;
    // The wheel is made lying flat, around Up, and is stood upright when it is joined. The turn of
    // -side * 90 sends Up outwards on either side, so the longer end of the hub always shows.
    const std::vector<Vec3> rim = Ring(Up * 0.003f, 0.0235f, felloes);
    for (int i = 0; i < felloes; ++i) {
      const Vec3 from = rim[static_cast<size_t>(i)], to = rim[static_cast<size_t>(i + 1) % felloes];
      // Each piece goes on for 12 in a hundred past its end, which fills the wedge that straight
      // poles leave open at a corner. The remainder leads the last piece back to the first. Every
      // second corner gets a spoke, which makes eight.
      wheel.Pole(from, to + (to - from) * 0.12f, 0.0032f, 0.0032f, 6, darkTimber);
      if (i % 2 == 0) wheel.Pole(Up * 0.003f, from, 0.0022f, 0.0017f, 5, wood);
    }
    wheel.Loft({Ring(Up * -0.002f, 0.006f, 8), Ring(Up * 0.01f, 0.005f, 8)}, iron);
    // The rim reaches 23.5 + 3.2 = 26.7 from an axle 26 high, so the wheel presses very slightly
    // into the ground.
    cart.Join(wheel, {Milli(side * 26, 26, -6), Quat::AxisAngle(Forward, -side * 90)});
  }
  cart.Box(Milli(0, 40, -41), Milli(46, 16, 3), Darker(wood, 0.9f));
  // These are plain thousandths, scaled by hand below. Taking off 2 sets the sacks at 32, the top
  // of the cart's floor. The last argument comes from x and gives -81, 90, -36 and 99, so they
  // don't all lie alike without any need of chance.
  if (!isBroken)
    for (Vec3 sack : {Vec3{-9, 34, -22}, Vec3{10, 34, -16}, Vec3{-4, 34, 8}, Vec3{11, 34, 20}})
      AddSack(cart, (sack - Up * 2) * 0.001f, 0.0125f, 0.033f, hemp, 9 * sack.x);
  // The drop of 9 goes with the tilt of 24 degrees: the tilt raises the axle of the remaining
  // wheel to about 34, and the drop brings it back to about 25, so the wheel still stands on the
  // ground.
  part.Join(cart, isBroken ? Pose{Milli(0, -9, 0), Quat::AxisAngle(Forward, -24)} : Pose{});
  Finish(part);
  model.ShadeGround();
}

// Shirts that somebody will miss, or has long forgotten.
void WashingLine(Draft& model) {
  Part& part = model.Add("Line", "hull");
  for (float side : Hide::Sides) {
    part.Pole(Milli(side * 90, -60, 0), Milli(side * 94, 84, 0), 0.0034f, 0.0026f, 5, timber);
    // Stones are wedged around its foot.
    for (int i = 0; i < 5; ++i) {
      // The post leans outwards from 90 to 94 and passes the ground close to 92, which is why the
      // stones are centred there and not on either end.
      Vec3 stone = Milli(side * 92, 0, 0) + Quat::Yaw(360 * Share(i, 5)) * Forward * 0.0058f;
      part.Loft({Ring(stone - Up * 0.006f, 0.0042f, 6), Ring(stone + Up * 0.0012f, 0.004f, 6),
                 Ring(stone + Up * (i % 2 ? 0.0036f : 0.0048f), 0.0018f, 6)},
                Darker({0.56f, 0.53f, 0.48f}, i % 2 ? 0.8f : 0.96f));
    }
    part.Pole(Milli(side * 94, 78, -12), Milli(side * 94, 78, 12), 0.002f, 0.002f, 4, timber);
  }
  // A parabola that gives 78 at the crossbars and 69 in the middle. The rope and the clothes both
  // ask it for their height, so the clothes stay on the line when the sag is changed.
  auto sag = [](float x) { return 78 - 9 * (1 - (x / 94) * (x / 94)); };
  for (float x = -94; x < 90; x += 47)
    part.Rope(Milli(x, sag(x), 0), Milli(x + 47, sag(x + 47), 0), 0.0008f, hemp);
  const Color colors[] = {linen, {0.74f, 0.22f, 0.18f}, {0.30f, 0.48f, 0.62f}, linen, {0.92f, 0.72f, 0.32f}};
  for (int i = 0; i < 5; ++i) {
    // The even ones are shirts, 34 long, and get sleeves below; the odd ones are wider and shorter
    // cloths without. The width is half of the whole, counted from the middle.
    float x = -68 + 34 * static_cast<float>(i), top = sag(x), wide = i % 2 ? 11 : 9,
          low = top - (i % 2 ? 27.0f : 34.0f);
    // It hangs in soft folds, and the wind lifts its foot a little.
    constexpr int columns = 12, rows = 5;
    std::vector<Part::Knot> knots;
    std::vector<uint32_t> front, back;
    for (int row = 0; row <= rows; ++row)
      for (int column = 0; column <= columns; ++column) {
        // The sideways wave is weakest at the line and grows towards the foot, and the height at
        // the line is exact, so the cloth doesn't come off its rope. Adding 2 * i shifts the
        // folds, so that no two pieces hang alike. The same fold also sets the shade.
        float across = 2 * Share(column, columns) - 1, down = Share(row, rows),
              fold = std::sin(6.5f * across + 2 * static_cast<float>(i));
        knots.push_back({{Milli(x + across * (wide - 1.2f * down), Lerp(top, low, down) + 0.8f * down * fold,
                                2.5f * down * down + 1.7f * fold * (0.2f + 0.8f * down))},
                         Darker(colors[i], 0.9f + 0.1f * fold)});
        if (row == rows || column == columns) continue;
        // A row holds columns + 1 knots, so the one below a is a + 13, written here as b + 12.
        // These indices may point at knots that are not made yet; the last row and column start no
        // square, so none points past the end.
        auto a = static_cast<uint32_t>(knots.size()) - 1, b = a + 1, c = b + columns, d = c + 1;
        front.insert(front.end(), {a, c, b, b, c, d});
        // The same triangles wound the other way round, so that the cloth can be seen from behind
        // as well.
        back.insert(back.end(), {a, b, c, b, d, c});
      }
    part.Skin(knots, front);
    part.Skin(knots, back);
    if (i % 2 == 0)
      for (float side : Hide::Sides)
        part.Face({Milli(x + side * wide, top, 0), Milli(x + side * (wide + 9), top - 15, 3),
                   Milli(x + side * (wide + 4), top - 19, 4), Milli(x + side * wide, top - 9, 2)},
                  Forward, colors[i]);
  }
  Finish(part);
  model.ShadeGround();
}

void Fence(Draft& model) {
  Part& part = model.Add("Fence", "hull");
  Chance chance(72);
  for (int i = 0; i < 9; ++i) {
    float x = -96 + 24 * static_cast<float>(i);
    // The missing picket would stand at 24. The rails below leave the same place open, from 16 to
    // 40, and sag towards it, so gap and rails belong together.
    if (i == 5) continue;
    Part picket;
    picket.Box(Milli(0, 16, 0), Milli(9, 44, 3), Darker(greyTimber, chance(0.85f, 1.15f)));
    part.Join(picket, {Milli(x, 0, 0), Quat::FromEuler({chance(-5, 5), 0, chance(-9, 9)})});
  }
  for (float up : {14.0f, 29.0f}) {
    part.Pole(Milli(-104, up, -3), Milli(16, up - 2, -3), 0.0022f, 0.0022f, 4, greyTimber);
    part.Pole(Milli(40, up - 4, -3), Milli(104, up, -3), 0.0022f, 0.0022f, 4, greyTimber);
  }
  Finish(part);
  model.ShadeGround();
}

// ---- for the dead, and against the living

void Grave(Draft& model) {
  Part& part = Stonework::Add(model);
  Chance chance(73);
  using namespace Stonework;
  Block(part, chance, {0, -6, 22}, {34, 10, 62}, rough);
  // The headstone is two blocks, and both need the same tilt or the upper one slides off the lower
  // to the eye. The cross is made of boxes that stand out a little and are only coloured as if
  // hollow; they are not tilted along.
  Block(part, chance, {0, -8, -14}, {36, 46, 11}, worn, Quat::FromEuler({-6, 0, 3}));
  Block(part, chance, {1, 36, -18}, {26, 13, 11}, worn, Quat::FromEuler({-6, 0, 3}));
  part.Box(Milli(0, 24, -9), Milli(4, 22, 3), hollow);
  part.Box(Milli(0, 28, -9), Milli(15, 4, 3), hollow);
  Finish(part);
  model.ShadeGround();
}

// A round slab over what must not come out, with a ring of signs that glow.
void Seal(Draft& model) {
  Part& part = Stonework::Add(model);
  Part& signs = model.Add("Signs", "lantern");
  using namespace Stonework;
  part.Loft({Ring(Milli(0, -20, 0), 0.129f, 20), Ring(Milli(0, 3.5f, 0), 0.127f, 20)}, worn);
  part.Loft({Ring(Milli(0, 3, 0), 0.078f, 16), Ring(Milli(0, 6, 0), 0.076f, 16)}, hewn);
  const Color glow{0.20f, 0.62f, 0.44f};
  for (int i = 0; i < 12; ++i) {
    float yaw = 30 * static_cast<float>(i);
    Vec3 out = Quat::Yaw(yaw) * Forward;
    // The signs lie on the ring left free between the raised disc, which ends at 78, and the
    // slab's edge at 127. They reach up to 3.9, just above the slab's 3.5. The yaw turns each box
    // so that its length along z points away from the middle.
    signs.Box(out * 0.113f + Up * 0.0032f, i % 2 ? Milli(5, 1.4f, 13) : Milli(13, 1.4f, 4), glow, yaw);
    if (i % 2 == 0) signs.Box(out * 0.107f + Up * 0.0032f, Milli(4, 1.4f, 8), glow, yaw + 45);
  }
  // A skull in the middle.
  signs.Face(Ring(Milli(0, 6.6f, 8), 0.03f, 10), Up, glow);
  signs.Box(Milli(0, 6.2f, -22), Milli(30, 0.9f, 16), glow);
  // Eyes and the gaps between the teeth go into the stone part, so they stay dark among the
  // glowing signs. They end above the face at 6.6, or it would cover them.
  for (float side : Hide::Sides) part.Face(Ring(Milli(side * 12, 7.2f, 6), 0.0085f, 7), Up, hollow);
  for (float x : {-7.5f, 0.0f, 7.5f}) part.Box(Milli(x, 6.6f, -25), Milli(1.8f, 1.4f, 11), hollow);
}

// An arm with a cage, and what is left in it.
void Cage(Draft& model) {
  Part& part = model.Add("Cage", "hull");
  part.Pole(Milli(0, -20, 0), Milli(3, 168, 0), 0.0066f, 0.005f, 6, darkTimber);
  part.Pole(Milli(-12, 160, 0), Milli(62, 163, 0), 0.0046f, 0.004f, 5, darkTimber);
  part.Pole(Milli(3, 122, 0), Milli(38, 161, 0), 0.0032f, 0.0032f, 5, darkTimber);
  part.Rope(Milli(52, 162, 0), Milli(52, 146, 0), 0.0012f, iron);
  // It stands on the ground below the rope's end, and everything in the cage is given as a height
  // above it. To move the cage sideways, this and the rope have to move together.
  Vec3 middle = Milli(52, 0, 0);
  for (Vec3 out : Ring({}, 0.0165f, 7)) {
    // Seven bars spread from the rope's end at 146 to a radius of 16.5 and then drop straight. The
    // hoops are one wider, so they lie around the bars.
    part.Pole(middle + Up * 0.146f, middle + out + Up * 0.132f, 0.0011f, 0.0011f, 3, iron);
    part.Pole(middle + out + Up * 0.132f, middle + out + Up * 0.076f, 0.0011f, 0.0011f, 3, iron);
  }
  for (float up : {0.075f, 0.104f, 0.131f})
    part.Loft({Ring(middle + Up * up, 0.0175f, 7), Ring(middle + Up * (up + 0.0024f), 0.0175f, 7)}, iron,
              up < 0.08f);
  Ball(part, middle + Up * 0.12f, 0.0075f, bone);
  part.Box(middle + Milli(0, 113, 2), Milli(8, 5, 8), bone);
  for (float side : Hide::Sides) {
    part.Box(middle + Milli(side * 3, 120, 7), Milli(3, 3.4f, 2), dark);
    part.Pole(middle + Milli(side * 5, 78, 7), middle + Milli(side * 3, 92, 0), 0.002f, 0.002f, 4, bone);
  }
  for (float up : {94.0f, 99.0f, 104.0f})
    part.Loft({Ring(middle + Up * (up * 0.001f), 0.0085f, 6),
               Ring(middle + Up * (up * 0.001f + 0.002f), 0.0085f, 6)},
              bone);
  part.Pole(middle + Up * 0.09f, middle + Up * 0.113f, 0.0022f, 0.0022f, 4, bone);
  Finish(part);
  model.ShadeGround();
}

// A basket of embers on a pole: the flames are content's.
void Torch(Draft& model) {
  Part& part = model.Add("Torch", "hull");
  Part pole;
  // The flag belongs to a whole part, so the pole is built apart from the ironwork and joined
  // afterwards.
  pole.isSeenClose = true;
  Comb(pole, {{Milli(0, -15, 0), 0.0036f}, {Milli(0, 34, 0), 0.0032f}, {Milli(1, 76, 0), 0.0029f}},
       darkTimber, 7, 0.2f);
  part.Join(pole);
  Vec3 foot = Milli(1, 74, 0), rim = Milli(1, 87, 0);
  part.Loft({Ring(foot, 0.0042f, 8), Ring(foot + Up * 0.004f, 0.0058f, 8)}, iron);
  // With a radius of 1 the ring gives bare directions, which are scaled by 5.4 at the foot and 8.2
  // at the rim, so the basket opens upwards. The embers keep inside it, with 4.6 and 6.8, and rise
  // 1 above the rim.
  for (Vec3 out : Ring({}, 1, 8))
    part.Pole(foot + Up * 0.003f + out * 0.0054f, rim + out * 0.0082f, 0.0008f, 0.0008f, 4, iron);
  part.Loft({Ring(rim - Up * 0.002f, 0.0084f, 8), Ring(rim, 0.0088f, 8)}, iron, false);
  Finish(part);
  Part embers;
  embers.Loft({Ring(foot + Up * 0.003f, 0.0046f, 7), Ring(rim - Up * 0.003f, 0.0068f, 7),
               Ring(rim + Up * 0.001f, 0.003f, 7)},
              Color{0.95f, 0.36f, 0.10f});
  embers.Kindle();
  // They join only after Finish, so that it works on the pole and the iron alone.
  part.Join(embers);
  model.ShadeGround();
}

// A long cloth on a pole, with the sign of whoever holds this island.
void Banner(Draft& model) {
  Part& part = model.Add("Banner", "hull");
  const Color purple{0.30f, 0.12f, 0.34f};
  part.Pole(Milli(0, -20, 0), Milli(0, 176, 0), 0.0036f, 0.0028f, 6, darkTimber);
  part.Pole(Milli(-24, 168, 3), Milli(24, 168, 3), 0.0022f, 0.0022f, 5, darkTimber);
  Ball(part, Milli(0, 180, 0), 0.006f, bone);
  constexpr int rows = 6;
  // How far forward the cloth hangs, between 0 and 10, for a share of its length. Neighbouring
  // strips ask for the same share where they meet, so no gap opens between them.
  auto wave = [](float down) { return 5 + 5 * std::sin(down * 5); };
  for (int row = 0; row < rows; ++row) {
    // Each strip has an extra point in the middle of its lower edge. It lies on the straight edge
    // except in the last strip, where it drops by 11 and gives the banner its point at 64.
    float from = Share(row, rows), to = Share(row + 1, rows), tip = row == rows - 1 ? 11 : 0;
    std::vector<Vec3> face{Milli(-21, 167 - 92 * from, wave(from)), Milli(21, 167 - 92 * from, wave(from)),
                           Milli(21, 167 - 92 * to, wave(to)), Milli(0, 167 - 92 * to - tip, wave(to)),
                           Milli(-21, 167 - 92 * to, wave(to))};
    for (float side : Hide::Sides)
      part.Face(face, Forward * side, Darker(row % 2 ? purple : Darker(purple, 1.2f), side > 0 ? 1 : 0.8f));
  }
  for (float side : Hide::Sides) {
    float out = side * 1.6f;
    // The share given to wave has to fit the height: (167 - 128) / 92 is about 0.42, and 117 gives
    // 0.54. Move a piece up or down without it and the piece sinks into the cloth or floats before
    // it. The eyes are pushed out 1.8 times as far, to lie on the skull.
    part.Box(Milli(0, 128, wave(0.42f) + out), Milli(19, 16, 1.4f), bone);
    part.Box(Milli(0, 117, wave(0.54f) + out), Milli(11, 8, 1.4f), bone);
    for (float x : {-4.6f, 4.6f})
      part.Box(Milli(x, 127, wave(0.43f) + out * 1.8f), Milli(5, 5.4f, 1.4f), black);
  }
  Finish(part);
  model.ShadeGround();
}

void House(Draft& model) {
  Cottage{plaster, {0.76f, 0.34f, 0.22f}, {0.22f, 0.46f, 0.50f}, false}.Build(model);
}
void OtherHouse(Draft& model) {
  Cottage{ochre, {0.56f, 0.40f, 0.26f}, {0.62f, 0.20f, 0.16f}, false}.Build(model);
}
// Shutters may stay empty here, since a forsaken house never reads them.
void ForsakenHouse(Draft& model) { Cottage{grey, {0.44f, 0.42f, 0.40f}, {}, true}.Build(model); }

// Each name goes with a function that takes only a Draft, so the two carts are wrapped to settle
// their second argument.
const PropList props{{"ashore/house", House},
                     {"ashore/other-house", OtherHouse},
                     {"ashore/forsaken-house", ForsakenHouse},
                     {"ashore/palisade", Palisade},
                     {"ashore/barricade", Barricade},
                     {"ashore/cart", [](Draft& model) { Cart(model, false); }},
                     {"ashore/broken-cart", [](Draft& model) { Cart(model, true); }},
                     {"ashore/washing-line", WashingLine},
                     {"ashore/fence", Fence},
                     {"ashore/grave", Grave},
                     {"ashore/seal", Seal},
                     {"ashore/cage", Cage},
                     {"ashore/torch", Torch},
                     {"ashore/banner", Banner}};

}  // namespace
