/*
 * Models flags and six figureheads out of poles, sheets, balls and rows of rings, and adds them to
 * a Draft as named parts. A figurehead starts with large shapes that rise from the stem and lean
 * ahead, where z grows smaller, and then sets small ones into their surface. Shapes overlap and
 * are not joined, so a body that is moved or thickened can swallow its eyes or its belt. Paired
 * features come from loops in which s is 1 and then -1 and mirrors x. Each figurehead calls
 * AlongBows to carry its colours back along the hull.
 */
#include "tools/shipwright/figures.h"

#include "tools/shipwright/carving.h"

namespace {

const Color gold{1.0f, 0.76f, 0.24f}, paleGold{1.0f, 0.88f, 0.52f}, redGold{0.86f, 0.50f, 0.12f};
const Color felt{0.13f, 0.13f, 0.17f};

}  // namespace

// The origin is the upper corner of the cloth at the staff. The cloth hangs from y = 0 down to
// -0.13, so staffLength has to be more than that: the 0.156 of FlagCloth leaves 0.026 of bare
// staff below it.
static void FlagOnStaff(Draft& model, float staffLength) {
  Part& cloth = model.Add("Cloth", "flag");
  constexpr int columns = 9, rows = 4;
  constexpr float length = 0.195f, height = 0.13f, notch = 0.17f;
  auto corner = [](int column, int row) {
    float up = static_cast<float>(row) / rows;
    // The notch shortens the rows towards the middle. At row 2 of 4, up is 0.5 and the last column
    // ends at 0.83 of the length, 0.162 from the staff, while rows 0 and 4 reach the full 0.195.
    float along = static_cast<float>(column) / columns * (1 - notch * (1 - std::fabs(up * 2 - 1)));
    return Corner{{0, (up - 1) * height, along * length}, {along, up}, {0, -along * 0.035f}};
  };
  // Neighbouring quads ask corner for the same grid points, so the cloth has no gaps. That is why
  // corner must also accept column 9 and row 4, one past the last quad.
  for (int column = 0; column < columns; ++column)
    for (int row = 0; row < rows; ++row) {
      Corner quad[] = {corner(column, row), corner(column, row + 1), corner(column + 1, row + 1),
                       corner(column + 1, row)};
      cloth.Sheet(quad, Color{});
    }
  Part& staff = model.Add("Staff");
  staff.Pole({0, -staffLength, 0}, {0, 0.006f, 0}, 0.0042f, 0.003f, 5, Color{0.45f, 0.29f, 0.16f});
  // The gilt tip starts at 0.003, inside the staff that ends at 0.006, so that no gap shows
  // between them.
  staff.Pole({0, 0.003f, 0}, {0, 0.018f, 0}, 0.007f, 0.001f, 5, gold);
  // The cap in which it stands on a mast.
  for (float low : {-0.004f, 0.012f})
    staff.Pole({0, low - staffLength, 0}, {0, low + 0.006f - staffLength, 0}, 0.0062f, 0.0062f, 8, felt);
}

void FlagCloth(Draft& model) { FlagOnStaff(model, 0.156f); }

void Ensign(Draft& model) { FlagOnStaff(model, 0.39f); }

// Feathers, fins or waves that lie back from a figure to the stem.
static void AlongBows(Part& part, Color color, Color between, float thick) {
  // Three strands on each side. Each starts 7 lower than the one before but ends 17 lower, so they
  // lie close together at the figure and fan out aft: their ends are at heights 15, -2 and -19.
  // The middle one takes the second colour.
  for (float s : {1.0f, -1.0f})
    for (float fan : {0.0f, 1.0f, 2.0f})
      Flesh(part,
            {Milli(s * 8, -8 - fan * 7, -6, thick, thick + 1),
             Milli(s * 15, -1 - fan * 12, 16, thick * 1.1f, 7),
             Milli(s * 15, 8 - fan * 15, 34, thick * 0.7f, 5),
             Milli(s * 9, 15 - fan * 17, 48 - fan * 3, 0.6f, 1)},
            fan == 1 ? between : color, 6);
}

// She looks out to the sea, and likes it.
static void MermaidsFace(Part& part) {
  const Color lips{0.80f, 0.30f, 0.16f}, white{0.98f, 0.96f, 0.90f};
  Carve(part,
        {Milli(0, 41, -56, 4, 4), Milli(0, 44.5f, -58, 7, 7.4f), Milli(0, 49, -57.5f, 9.6f, 9.8f),
         Milli(0, 56, -57, 10.6f, 10.6f), Milli(0, 62.5f, -56, 7.6f, 8)},
        paleGold, 10);
  Carve(
      part,
      {Milli(0, 55.5f, -67, 0.9f, 0.9f), Milli(0, 51, -68.6f, 1.7f, 1.6f), Milli(0, 49.8f, -67.6f, 1.2f, 1)},
      gold, 6);
  // The corners of the mouth stand 1 higher than its middle, which makes the smile, and lie
  // further back to follow the round of the face.
  Carve(part,
        {Milli(-3, 47.6f, -65.6f, 0.3f, 0.6f), Milli(0, 46.6f, -67, 0.9f, 0.8f),
         Milli(3, 47.6f, -65.6f, 0.3f, 0.6f)},
        lips, 5);
  for (float s : {1.0f, -1.0f}) {
    Knob(part, Milli(s * 4.4f, 54.6f, -65.8f), Milli(2.4f, 2.3f, 1.6f), white, 8);
    // The pupil sits 1.1 further ahead than the white and a little nearer the nose. At the same
    // depth the larger white would cover it.
    Knob(part, Milli(s * 4.1f, 54.7f, -66.9f), Milli(1.3f, 1.6f, 0.9f), felt, 8);
    Carve(part,
          {Milli(s * 1.6f, 58, -66.8f, 0.5f, 0.6f), Milli(s * 4.6f, 59.2f, -66, 0.7f, 0.7f),
           Milli(s * 7.8f, 57.8f, -63.4f, 0.3f, 0.5f)},
          redGold, 5);
  }
  // A coronet of shells.
  for (int i = -2; i <= 2; ++i) {
    // Angle 0 points straight ahead and the outer shells stand 0.84 radians to either side. The
    // heights from the middle out are 8, 5 and 6. A remainder of -1 counts as true just like 1, so
    // both halves match.
    float angle = static_cast<float>(i) * 0.42f, tall = i == 0 ? 8.0f : i % 2 ? 5.0f : 6.0f;
    Vec3 foot = Milli(std::sin(angle) * 9.4f, 61, -57 - std::cos(angle) * 9.4f);
    part.Pole(foot, foot + Milli(std::sin(angle) * 1.6f, tall, -std::cos(angle) * 1.6f), 0.0026f, 0.0008f, 5,
              gold);
  }
}

void Mermaid(Draft& model) {
  Part& part = model.Add("Mermaid", "gilded");
  // Her tail follows the stem down and curls ahead, above the water.
  Carve(part,
        {Milli(0, -2, -18, 15, 14), Milli(0, -16, -2, 19, 19), Milli(0, -36, 14, 16, 16),
         Milli(0, -56, 14, 11, 11), Milli(0, -68, -2, 7, 7), Milli(0, -68, -20, 4, 4)},
        redGold, 10);
  // The body starts at y -8, below the first ring of the tail at -2, so that the two colours
  // overlap at the hips and leave no seam.
  Carve(part,
        {Milli(0, -8, -11, 17, 16), Milli(0, 4, -24, 12, 10), Milli(0, 20, -38, 15, 12),
         Milli(0, 31, -46, 16, 9), Milli(0, 37, -50, 5, 5), Milli(0, 44, -55, 4.6f, 4.6f)},
        gold, 10);
  // Scales around her hips.
  for (int i = -3; i <= 3; ++i) {
    // Seven scales from -1.5 to 1.5 radians, almost a quarter turn to each side, on an ellipse 17
    // wide and 13 deep. Her back gets none, since it is turned to the ship.
    float angle = static_cast<float>(i) * 0.5f;
    Knob(part, Milli(std::sin(angle) * 17, -7, -13 - std::cos(angle) * 13), Milli(4, 5, 3),
         i % 2 ? gold : redGold, 6);
  }
  MermaidsFace(part);
  Carve(part,
        {Milli(0, 65, -60, 6, 4), Milli(0, 62, -51, 12.4f, 10), Milli(0, 48, -42, 13, 7),
         Milli(0, 38, -24, 15, 5), Milli(0, 30, -6, 10, 4), Milli(0, 26, 6, 3, 2)},
        redGold, 10);
  for (float s : {1.0f, -1.0f}) {
    Carve(part,
          {Milli(s * 9.6f, 60, -58, 2, 3), Milli(s * 11.4f, 50, -55, 2.6f, 3.6f),
           Milli(s * 13, 38, -50, 2.6f, 3), Milli(s * 11, 26, -50, 0.5f, 0.6f)},
          redGold, 6);
    // The two flukes share their first ring, which lies within the end of the tail at z -20.
    // Whoever moves the tip of the tail must move them too.
    Carve(part, {Milli(0, -68, -18, 3, 3), Milli(s * 10, -60, -34, 9, 4), Milli(s * 22, -42, -42, 1, 1)},
          gold, 6);
    // From the shoulder out to the elbow at x 21 and in again to the wrist at x 9. The hands below
    // continue to x 5 and nearly meet under the pearl, so arms, hands and pearl have to be moved
    // together.
    Carve(
        part,
        {Milli(s * 14, 31, -45, 5, 5), Milli(s * 21, 22, -66, 3.8f, 3.8f), Milli(s * 9, 29, -88, 2.8f, 2.8f)},
        gold, 8);
    Knob(part, Milli(s * 5, 31, -93), Milli(4.4f, 3, 4), paleGold, 6);
  }
  AlongBows(part, gold, paleGold, 3);
  // She holds out a pearl.
  Ball(model.Add("Pearl", "lantern"), Milli(0, 37, -95), 0.0062f, Color{0.8f, 0.92f, 1});
}

void SeaDragon(Draft& model) {
  const Color scales{0.10f, 0.44f, 0.34f}, fins{0.85f, 0.32f, 0.12f};
  // This reference is used again after the eyes have been added to the model, so it relies on
  // Draft::Add leaving earlier parts where they are.
  Part& part = model.Add("SeaDragon", "gilded");
  Flesh(part,
        {Milli(0, -48, 20, 13, 13), Milli(0, -28, 6, 18, 18), Milli(0, -8, -8, 15, 16),
         Milli(0, 12, -18, 11, 12), Milli(0, 30, -26, 9, 10), Milli(0, 43, -38, 8.5f, 9)},
        scales);
  // The pale belly follows the rings of the body at nearly the same heights, but 14 further ahead
  // at the bottom and 10 at the top, so that it shows only in front.
  Flesh(
      part,
      {Milli(0, -30, -8, 10, 8), Milli(0, -10, -20, 9, 6), Milli(0, 10, -28, 7, 5), Milli(0, 30, -36, 5, 4)},
      paleGold);
  // The head, with its jaws open.
  Flesh(part,
        {Milli(0, 45, -34, 9, 9), Milli(0, 48, -50, 10, 9), Milli(0, 44, -66, 7, 6), Milli(0, 40, -84, 5, 4),
         Milli(0, 39, -90, 3, 2)},
        scales);
  // The lower jaw ends at height 24 and the upper one at 39, which keeps the mouth open. The
  // tongue in the next line rises to 34 at its tip and stays between them.
  Flesh(part, {Milli(0, 38, -44, 7, 5), Milli(0, 29, -62, 5, 3), Milli(0, 24, -80, 2.5f, 1.6f)}, scales, 6);
  Flesh(part, {Milli(0, 37, -52, 4, 2), Milli(0, 32, -70, 3, 1), Milli(0, 34, -86, 0.6f, 0.5f)}, fins, 4);
  for (float s : {1.0f, -1.0f}) {
    Flesh(
        part,
        {Milli(s * 6, 53, -48, 3, 3), Milli(s * 12, 61, -34, 2.4f, 2.4f), Milli(s * 15, 64, -18, 0.6f, 0.6f)},
        gold, 6);
    Flesh(part,
          {Milli(s * 9, 44, -42, 2, 7), Milli(s * 22, 49, -28, 1.4f, 9), Milli(s * 32, 50, -10, 0.5f, 1)},
          fins, 4);
    // The eyes are parts of their own because they take "lantern" where the body takes "gilded".
    // The figure looks along -z, so +x is its left.
    Ball(model.Add(s > 0 ? "LeftEye" : "RightEye", "lantern"), Milli(s * 7.6f, 50, -57), 0.0032f,
         Color{1, 0.75f, 0.2f});
  }
  // The feet of the spines follow the back of the neck by hand and are not derived from its rings.
  // Each spine rises 9 and runs 13 aft, so that it is raked back.
  for (Vec3 spine : {Milli(0, 50, -26), Milli(0, 36, -14), Milli(0, 18, -4), Milli(0, -2, 8)})
    part.Pole(spine, spine + Milli(0, 9, 13), 0.0035f, 0.0004f, 4, fins);
  AlongBows(part, scales, fins, 3);
}

void Swan(Draft& model) {
  const Color down{0.96f, 0.95f, 0.92f}, quill{0.86f, 0.86f, 0.88f}, beak{0.95f, 0.45f, 0.10f};
  Part& part = model.Add("Swan", "gilded");
  Flesh(part,
        {Milli(0, -50, 22, 11, 11), Milli(0, -30, 6, 20, 20), Milli(0, -12, -10, 20, 20),
         Milli(0, 3, -22, 13, 13), Milli(0, 16, -32, 8, 8), Milli(0, 30, -34, 6.5f, 6.5f),
         Milli(0, 43, -33, 6, 6), Milli(0, 54, -40, 6, 6)},
        down);
  // The head begins around the last ring of the neck, at nearly the same place and size, so that
  // the bend between them stays closed.
  Flesh(part, {Milli(0, 55, -38, 6, 6), Milli(0, 56, -50, 7.5f, 7), Milli(0, 52, -60, 4.5f, 4)}, down);
  Flesh(part, {Milli(0, 53, -58, 4, 3), Milli(0, 50, -66, 3.2f, 2), Milli(0, 45, -78, 2, 1)}, beak, 6);
  Flesh(part, {Milli(0, 57, -57, 2.2f, 2.2f), Milli(0, 55, -63, 1.5f, 1.5f)}, felt, 6);
  for (float s : {1.0f, -1.0f}) Ball(part, Milli(s * 5.6f, 56.5f, -54), 0.0014f, felt);
  // A golden collar.
  Flesh(part, {Milli(0, 14, -30, 10, 10), Milli(0, 18, -33, 9.4f, 9.4f)}, gold);
  // The plumes are thicker than the 3 that the dragon and the unicorn use: 5 at the breast, 5.5
  // further on, then 3.5, down to the same thin tip of 0.6.
  AlongBows(part, down, quill, 5);
}

void Unicorn(Draft& model) {
  const Color silver{0.80f, 0.84f, 0.92f};
  Part& part = model.Add("Unicorn", "gilded");
  Flesh(part,
        {Milli(0, -48, 20, 12, 13), Milli(0, -28, 6, 18, 20), Milli(0, -6, -8, 15, 19),
         Milli(0, 14, -20, 11, 15), Milli(0, 32, -30, 9, 12), Milli(0, 45, -40, 8, 9)},
        silver);
  // The muzzle falls from height 48 to 20 while it runs 48 ahead, so the head is bowed and the
  // horn points forward, not up.
  Flesh(part,
        {Milli(0, 48, -38, 7, 8), Milli(0, 43, -54, 8.5f, 9.5f), Milli(0, 32, -68, 6.5f, 7),
         Milli(0, 23, -80, 6, 6), Milli(0, 20, -86, 3.5f, 3)},
        silver);
  Flesh(part,
        {Milli(0, 57, -36, 2, 4), Milli(0, 48, -20, 3.4f, 10), Milli(0, 26, -4, 4, 12),
         Milli(0, 2, 10, 3.4f, 10), Milli(0, -14, 22, 1, 3)},
        gold, 6);
  // The horn rises 15 over a run of 54, about 16 degrees. It starts inside the brow and reaches
  // further ahead than the rest of the figure.
  part.Pole(Milli(0, 49, -50), Milli(0, 64, -104), 0.0034f, 0.0004f, 6, paleGold);
  for (float s : {1.0f, -1.0f}) {
    Flesh(part, {Milli(s * 4, 51, -38, 2.2f, 2), Milli(s * 6.5f, 62, -36, 0.6f, 0.6f)}, silver, 5);
    Ball(part, Milli(s * 7.6f, 44, -57), 0.0018f, felt);
    // The unicorn strikes the waves with its hooves.
    Flesh(
        part,
        {Milli(s * 11, -8, -18, 6, 7), Milli(s * 12, -1, -44, 4.6f, 5), Milli(s * 12, -18, -56, 3.2f, 3.4f)},
        silver, 6);
    // The hoof starts 1 above the end of the leg and is wider than it, 3.8 against 3.2, so that it
    // closes around the leg.
    Flesh(part, {Milli(s * 12, -17, -56, 3.8f, 4), Milli(s * 12, -24, -60, 4.4f, 4.6f)}, gold, 6);
  }
  AlongBows(part, gold, silver, 3);
}

// She was elected by eight votes.
void WhiteBear(Draft& model) {
  const Color fur{0.95f, 0.95f, 0.93f}, shade{0.80f, 0.85f, 0.90f}, coat{0.14f, 0.24f, 0.46f};
  Part& part = model.Add("WhiteBear", "gilded");
  Flesh(part,
        {Milli(0, -52, 22, 15, 15), Milli(0, -32, 6, 26, 24), Milli(0, -8, -8, 25, 24),
         Milli(0, 14, -20, 17, 17), Milli(0, 26, -30, 13, 13)},
        fur);
  // The head, and a muzzle that has smelt sugar.
  Flesh(part, {Milli(0, 32, -22, 11, 11), Milli(0, 37, -38, 17, 15), Milli(0, 34, -54, 12, 10)}, fur);
  Flesh(part, {Milli(0, 32, -50, 9, 8), Milli(0, 29, -68, 6.5f, 5.5f), Milli(0, 29, -74, 4, 3)}, shade, 6);
  // The nose lies 2 ahead of the last ring of the muzzle, so that it covers the blunt end.
  Ball(part, Milli(0, 31, -76), 0.0042f, felt);
  for (float s : {1.0f, -1.0f}) {
    Ball(part, Milli(s * 13, 50, -32), 0.0058f, shade);
    Ball(part, Milli(s * 8, 40, -55), 0.0026f, felt);
    // Her paws lie on the rail of an invisible bridge.
    Flesh(part,
          {Milli(s * 22, 4, -14, 9, 9), Milli(s * 27, -6, -38, 8, 8), Milli(s * 20, -8, -62, 8, 7),
           Milli(s * 18, -10, -72, 5, 4)},
          fur, 6);
  }
  // A captain's hat, and what is left of his coat.
  Flesh(part,
        {Milli(-25, 53, -38, 1.5f, 8), Milli(-12, 52, -42, 3, 15), Milli(12, 52, -42, 3, 15),
         Milli(25, 53, -38, 1.5f, 8)},
        felt, 6);
  Flesh(part, {Milli(0, 50, -40, 13, 13), Milli(0, 60, -40, 12, 12), Milli(0, 65, -39, 6, 6)}, felt);
  // The hat band is 14 wide where the crown is 13, so it stands out all round. Made as narrow as
  // the crown, it would vanish inside it.
  Flesh(part, {Milli(0, 52.5f, -41, 14, 14), Milli(0, 55.5f, -41, 13.6f, 13.6f)}, gold);
  // The collar is 20 wide at height 12, where the fur beneath measures about 18, and so lies
  // outside it.
  Flesh(part, {Milli(0, 12, -18, 20, 20), Milli(0, 19, -25, 17, 17)}, coat);
  AlongBows(part, coat, gold, 4);
}

// Half of it is a bird, and it has never said which half.
void FeatheredSerpent(Draft& model) {
  const Color jade{0.08f, 0.56f, 0.42f}, turquoise{0.10f, 0.66f, 0.74f}, scarlet{0.86f, 0.18f, 0.14f};
  Part& part = model.Add("FeatheredSerpent", "gilded");
  Flesh(part,
        {Milli(0, -52, 22, 12, 12), Milli(0, -36, 2, 17, 16), Milli(0, -16, -16, 15, 15),
         Milli(0, 6, -18, 12, 12), Milli(0, 26, -18, 10, 11), Milli(0, 42, -28, 10, 10)},
        jade);
  Flesh(part,
        {Milli(0, -36, -13, 9, 7), Milli(0, -16, -29, 8, 5), Milli(0, 6, -29, 7, 4), Milli(0, 28, -29, 5, 4)},
        gold);
  Flesh(part,
        {Milli(0, 44, -22, 11, 11), Milli(0, 47, -40, 13, 11), Milli(0, 43, -60, 9, 7),
         Milli(0, 40, -78, 6, 5), Milli(0, 38, -84, 3, 3)},
        jade);
  Flesh(part, {Milli(0, 36, -40, 8, 5), Milli(0, 28, -58, 6, 3), Milli(0, 24, -76, 3, 2)}, gold, 6);
  // The tongue ends at z -96, beyond the upper jaw at -84 and the lower one at -76.
  Flesh(part, {Milli(0, 36, -54, 3, 1.4f), Milli(0, 31, -76, 2, 1), Milli(0, 34, -96, 0.6f, 0.5f)}, scarlet,
        4);
  // A crown of feathers, which spreads as the ship makes way.
  for (int i = -4; i <= 4; ++i) {
    // Nine feathers, turned from straight up by as much as 1.44 radians to each side. The middle
    // one is 50 long and the outermost are 34.
    float turn = static_cast<float>(i) * 0.36f, length = 50 - 4 * std::fabs(static_cast<float>(i));
    float x = std::sin(turn), y = std::cos(turn);
    // Each feather leans back from z -24 to 2. From the middle outwards the colours run scarlet,
    // turquoise, gold, scarlet, gold, because the test for thirds comes before the one for odd
    // numbers.
    Flesh(part,
          {Milli(x * 10, 46 + y * 8, -24, 3, 2), Milli(x * length * 0.6f, 46 + y * length * 0.6f, -14, 6, 2),
           Milli(x * length, 46 + y * length, 2, 1, 0.6f)},
          i % 3 == 0 ? scarlet
          : i % 2    ? turquoise
                     : gold,
          4);
  }
  for (float s : {1.0f, -1.0f}) {
    // The gold ball is the socket. The glowing eye is smaller but sits 1.5 further out, so that it
    // shows through.
    Ball(part, Milli(s * 9.5f, 50, -50), 0.0036f, gold);
    Ball(model.Add(s > 0 ? "LeftEye" : "RightEye", "lantern"), Milli(s * 11, 51, -52), 0.0028f,
         Color{1, 0.6f, 0.2f});
  }
  AlongBows(part, turquoise, scarlet, 4);
}
