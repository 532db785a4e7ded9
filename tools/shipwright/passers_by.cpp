// Those who are about in harbours. All on one quay or lane are one mesh, in which each corner knows where its
// owner walks: the material `townsfolk` lets them go to and fro. A man is as high as a door.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

namespace {

// Draws small crowds for quays and lanes, each as one mesh of people and one of their shades. A
// table of Walkers says who stands where and does what; People makes a Person of each, and its
// constructor draws the whole figure at once, from the feet up. Tube and Limb make the shapes and
// send each point through KnotAt, which bends and shades it, and Moved, which scales it and adds
// the owner's way. The constructor sets lift and lean only after the legs, so the order of its
// calls matters.
constexpr float AtDoors = 0.08f, OnQuays = 0.092f;

const Color skins[] = {{0.86f, 0.61f, 0.45f}, {0.55f, 0.35f, 0.24f}, {0.92f, 0.71f, 0.55f}},
            hairs[] = {{0.27f, 0.16f, 0.10f},
                       {0.12f, 0.11f, 0.12f},
                       {0.62f, 0.34f, 0.14f},
                       {0.70f, 0.69f, 0.66f}},
            breeches[] = {{0.55f, 0.45f, 0.33f}, {0.30f, 0.27f, 0.27f}, {0.76f, 0.70f, 0.58f}},
            linen{0.93f, 0.89f, 0.80f}, wicker{0.70f, 0.51f, 0.29f}, sacking{0.80f, 0.70f, 0.50f},
            leather{0.24f, 0.15f, 0.10f}, timber{0.46f, 0.30f, 0.18f}, ink{0.10f, 0.08f, 0.09f},
            scarlet{0.68f, 0.13f, 0.12f}, felt{0.12f, 0.11f, 0.14f}, twine{0.30f, 0.44f, 0.42f};

// How a sea dresses. A hat is so wide at its brim, and so high.
struct Fashion {
  // The tables below fill these by position, so their order counts. Neither list may be empty, as
  // a Person picks from both. No two coats in a list may share the same red, by which a Person
  // tells them apart.
  std::vector<Color> coats, hats;
  float brim = 0.21f, top = 1.05f;
  bool isWarm = false;  // long coats for everybody
};
// Takes brim, top and isWarm from the defaults.
const Fashion western{
    {{0.15f, 0.25f, 0.42f},
     {0.62f, 0.21f, 0.16f},
     {0.36f, 0.43f, 0.22f},
     {0.76f, 0.52f, 0.24f},
     {0.42f, 0.26f, 0.36f},
     {0.22f, 0.43f, 0.46f}},
    {{0.20f, 0.13f, 0.10f}, {0.84f, 0.69f, 0.40f}, {0.16f, 0.18f, 0.26f}, {0.34f, 0.24f, 0.15f}}},
    // Straw hats as wide as their shoulders.
    eastern{{{0.20f, 0.26f, 0.44f},
             {0.70f, 0.27f, 0.22f},
             {0.28f, 0.47f, 0.41f},
             {0.80f, 0.72f, 0.54f},
             {0.36f, 0.34f, 0.36f}},
            {{0.86f, 0.73f, 0.45f}, {0.76f, 0.62f, 0.37f}},
            0.29f,
            1.1f},
    northern{{{0.38f, 0.25f, 0.17f}, {0.26f, 0.34f, 0.44f}, {0.56f, 0.20f, 0.18f}, {0.46f, 0.46f, 0.48f}},
             {{0.85f, 0.84f, 0.82f}, {0.50f, 0.36f, 0.25f}},
             0.15f,
             1.06f,
             true},
    southern{{{0.80f, 0.41f, 0.20f},
              {0.84f, 0.78f, 0.64f},
              {0.20f, 0.48f, 0.52f},
              {0.70f, 0.21f, 0.29f},
              {0.86f, 0.64f, 0.26f}},
             {{0.90f, 0.79f, 0.54f}, {0.34f, 0.22f, 0.16f}},
             0.26f,
             1.03f};

enum class Kind { Man, Woman, Child, Guard };
// What somebody does on his way, or where he stands.
enum class Deed { Walk, Carry, Shoulder, Balance, Talk, Listen, Wave, Sit, Mend, Warm };

// Half of his way lies on either side of his place.
struct Walker {
  // heading is in degrees. With a way of 0.4 he goes 0.2 to either side of x, z; with 0 he stands,
  // and his legs don't swing.
  float x, z, heading, way;
  Kind kind;
  Deed deed = Deed::Walk;
};

// All is measured in shares of his height.
class Person {
 public:
  // Draws nine numbers whatever the kind: luck, size and stout in the order in which the members
  // are declared, then six colours. So another kind or deed for one walker leaves the looks of
  // those after him alone. Luck is drawn once and then decides on clothes, beard and headgear.
  Person(Part& part, Part& shade, Chance& chance, const Walker& walker, const Fashion& fashion, float height)
      : part(part),
        walker(walker),
        fashion(fashion),
        luck(chance(0, 1)),
        size(height * chance(0.9f, 1.06f)),
        stout(chance(0.92f, 1.2f)),
        isWoman(walker.kind == Kind::Woman),
        isGuard(walker.kind == Kind::Guard),
        sits(walker.deed == Deed::Sit || walker.deed == Deed::Mend),
        stride(walker.way > 0 ? 1.0f : 0.0f) {
    auto pick = [&](const auto& colors) {
      // The 0.01 keeps the number below the length: with three colours, 0 to 2.99 is cut down to
      // 0, 1 or 2.
      return colors[static_cast<size_t>(chance(0, static_cast<float>(std::size(colors)) - 0.01f))];
    };
    skin = pick(skins), hair = pick(hairs), coat = pick(fashion.coats), other = pick(fashion.coats),
    hat = pick(fashion.hats), legs = pick(breeches);
    if (walker.kind == Kind::Child) size *= 0.68f, stout = 1;
    // After the picks, so that it overrides them. Guards are alike in height, girth and dress.
    if (isGuard) size = height, stout = 1, coat = scarlet, legs = linen, hat = felt, hair = linen;
    // Or the second colour would not show against the coat. Comes after the guard's dress, so it
    // compares with what is really worn.
    if (other.r == coat.r) other = Darker(legs, 0.8f);

    // Stool and legs are drawn while lift and lean are still 0, so they stay on the ground when
    // the body sinks.
    if (sits) Tube({{0, 0.13f}, {0.1f, 0.15f}, {0.21f, 0.13f}, {0.215f, 0.01f}}, 7, timber);
    if (isWoman) {
      Skirt();
    } else {
      Legs();
    }
    const bool isBent =
        walker.deed == Deed::Shoulder || walker.deed == Deed::Mend || walker.deed == Deed::Warm;
    // The belt at 0.42 comes down to 0.25, just where the seated thighs end.
    lift = sits ? -0.17f : 0;
    // Backwards against the load he carries in front, forwards under a sack, over the net or
    // towards the warmth.
    lean = walker.deed == Deed::Carry ? -0.1f : isBent ? 0.24f : 0.03f;
    if (isWoman) {
      Bodice();
    } else {
      Jacket();
    }
    Head();
    Cover();
    Work();
    ShadeOn(shade);
  }

 private:
  // A cut through him. What swings with a step, or with what he does, says how far.
  struct Ring {
    // Shares of his height: up from the ground, x to the side, ahead to the front. Within Person
    // this hides the Ring function that makes circles of points.
    float up, wide, x = 0, ahead = 0, swing = 0;
  };

  void Legs() {
    for (float side : {1.0f, -1.0f}) {
      // One leg gets the opposite sign of the other, so they swing against each other.
      const float x = side * 0.08f, foot = sits ? 0.3f : 0, swing = side * stride;
      // The swing fades upwards from 1 at the sole to 0 at the hip. Boot and breeches overlap
      // between 0.18 and 0.2 and share the swing 0.7 there, so they don't come apart in a step.
      Tube({{0, 0.07f, x, foot + 0.035f, swing},
            {0.05f, 0.07f, x, foot + 0.025f, swing},
            {0.15f, 0.058f, x, foot, 0.8f * swing},
            {0.2f, 0.078f, x, foot, 0.7f * swing}},
           6, leather);
      // The shank is the boot, 0.3 ahead; this limb goes from its top over the knee back to the
      // hip.
      if (sits)
        Limb({x, 0.16f, 0.29f}, {x, 0.27f, 0.27f}, {x * 0.9f, 0.25f, 0.02f}, 0.062f, 0.085f, legs);
      else
        Tube({{0.18f, 0.06f, x, 0, 0.7f * swing},
              {0.29f, 0.09f, x * 0.95f, 0, 0.3f * swing},
              {0.42f, 0.09f, x * 0.7f}},
             6, legs);
    }
  }

  void Skirt() {
    // Seated, it falls over her knees.
    const float out = sits ? 0.14f : 0, high = sits ? 0.23f : 0.36f;
    Tube({{0, 0.235f, 0, out}, {0.045f, 0.24f, 0, out}}, 9, Darker(coat, 0.7f));
    Tube({{0.04f, 0.236f, 0, out},
          {high * 0.55f, 0.205f, 0, out},
          {high, 0.155f, 0, out * 0.8f},
          {high + 0.1f, 0.095f}},
         9, coat);
    // Up to 0.4 a woman wears only this linen in front, from there to 0.6 also the cloth round her
    // shoulders from Bodice, and above that only the cloth.
    if (luck < 0.6f)
      Tube({{0.08f, 0.13f, 0, 0.115f + out},
            {high * 0.7f, 0.12f, 0, 0.085f + out},
            {high + 0.09f, 0.07f, 0, 0.04f}},
           7, linen);
  }

  void Bodice() {
    Tube({{0.42f, 0.095f}, {0.5f, 0.105f}, {0.59f, 0.14f, 0, 0.015f}, {0.66f, 0.12f}, {0.7f, 0.045f}}, 8,
         other);
    // Wider than the bodice beneath, 0.175 against at most 0.14, so it lies on top.
    if (luck > 0.4f)
      Tube({{0.53f, 0.175f, 0, -0.01f}, {0.62f, 0.17f, 0, -0.005f}, {0.7f, 0.075f}}, 8,
           luck > 0.7f ? linen : Darker(hat, 0.9f));
  }

  void Jacket() {
    // Some wear a long coat, others a waistcoat over a shirt.
    const bool isLong = !sits && (isGuard || fashion.isWarm || luck > 0.6f);
    // Coat, jacket and belt all take their waist from this, so that they fit each other on stout
    // and lean men.
    const float belly = 0.125f * stout;
    if (isLong)
      Tube({{0.2f, 0.2f, 0, -0.02f}, {0.33f, 0.165f * stout, 0, -0.01f}, {0.44f, belly}}, 8, coat);
    else
      Tube({{0.36f, belly + 0.012f}, {0.42f, belly + 0.008f}, {0.44f, belly}}, 8, Darker(other, 0.8f));
    Tube({{0.42f, belly}, {0.56f, 0.16f}, {0.64f, 0.15f}, {0.7f, 0.05f}}, 8, coat);
    // The shirt front. Under a long coat it begins lower and further ahead, so that it shows down
    // to 0.3.
    Tube({{isLong ? 0.3f : 0.44f, 0.045f, 0, isLong ? 0.105f : 0.085f * stout},
          {0.57f, 0.06f, 0, 0.09f},
          {0.66f, 0.06f, 0, 0.08f},
          {0.71f, 0.03f, 0, 0.04f}},
         6, linen);
    // Up to 0.014 wider than the waist, so the belt lies outside the cloth.
    Tube({{0.42f, belly + 0.002f}, {0.43f, belly + 0.014f}, {0.465f, belly + 0.014f}, {0.475f, belly}}, 8,
         isLong ? leather : other);
  }

  void Head() {
    Tube({{0.66f, 0.055f},
          {0.72f, 0.075f, 0, 0.02f},
          {0.76f, 0.115f, 0, 0.012f},
          {0.84f, 0.135f},
          {0.93f, 0.125f}},
         8, skin);
    // Set back so that the face stays free: at 0.81 its front reaches 0.146 * 0.8 - 0.046, about
    // 0.071, while the cheeks come to about 0.1. At 0.935 it reaches about 0.106 and closes over
    // the forehead.
    Tube({{isWoman ? 0.68f : 0.73f, 0.08f, 0, -0.055f},
          {0.81f, 0.146f, 0, -0.046f},
          {0.895f, 0.15f, 0, -0.04f},
          {0.935f, 0.142f, 0, -0.008f},
          {0.985f, 0.085f, 0, -0.01f},
          {1.01f, 0.01f, 0, -0.01f}},
         8, hair);
    // Children are neither women nor guards here and take the men's path elsewhere, so the beard
    // has to leave them out by name.
    const bool isBearded = !isWoman && !isGuard && walker.kind != Kind::Child && luck < 0.5f;
    if (isBearded)
      Tube({{0.67f, 0.035f, 0, 0.08f}, {0.73f, 0.088f, 0, 0.05f}, {0.78f, 0.128f, 0, 0.012f}}, 7, hair);
    for (float side : {1.0f, -1.0f})
      Tube({{0.81f, 0.02f, side * 0.05f, 0.092f}, {0.855f, 0.02f, side * 0.05f, 0.092f}}, 4, ink);
    Tube({{0.765f, 0.03f, 0, 0.108f}, {0.84f, 0.012f, 0, 0.1f}}, 4, Darker(skin, 0.85f));
  }

  // A cap, a hat with a brim, a headscarf, or on some women nothing but a bun.
  void Cover() {
    // Makes a second number of luck without another draw, so that headgear doesn't simply go with
    // beard or coat: luck 0.6 gives 0.2, and 0.7 gives 0.9.
    const float choice = std::fmod(luck * 7, 1.0f);
    // The basket sits on the head from 0.98 on, where a hat would be.
    if (walker.deed == Deed::Balance) return;
    // Women get a bun below 0.35, a scarf from there to 0.6 and a hat above. Men wear a cap below
    // 0.6. Guards fall through to the hat.
    if (isWoman && choice < 0.35f) {
      Tube({{0.94f, 0.05f, 0, -0.07f}, {1, 0.07f, 0, -0.07f}, {1.06f, 0.03f, 0, -0.07f}}, 6, hair);
    } else if (!isGuard && choice < 0.6f) {
      const Color cloth = isWoman ? linen : Darker(other, 1.1f);
      Tube({{isWoman ? 0.72f : 0.86f, 0.11f, 0, isWoman ? -0.06f : -0.03f},
            {0.88f, 0.16f, 0, -0.02f},
            {0.95f, 0.158f, 0, -0.015f},
            {1.01f, 0.105f, 0, -0.02f},
            {1.04f, 0.02f, 0, -0.03f}},
           8, cloth);
    } else {
      const float brim = fashion.brim * (isWoman ? 0.95f : 1);
      // The brim's edge lies below its root at 0.9 for most people and droops; a guard's lies at
      // 0.95 and turns up.
      Tube({{0.9f, 0.13f},
            {isGuard ? 0.95f : 0.885f, brim, 0, -0.01f},
            {isGuard ? 0.97f : 0.91f, brim - 0.01f, 0, -0.01f},
            {0.925f, 0.152f, 0, -0.015f}},
           8, hat);
      Tube({{0.92f, 0.15f, 0, -0.015f}, {0.955f, 0.14f, 0, -0.015f}}, 8, isGuard ? linen : other);
      Tube({{0.95f, 0.138f, 0, -0.015f},
            {fashion.top, 0.1f, 0, -0.02f},
            {fashion.top + 0.02f, 0.01f, 0, -0.02f}},
           8, hat);
    }
  }

  // What his hands do.
  void Work() {
    // Against the leg of the same side, and 0.6 as far. For somebody who stands, stride is 0 and
    // the arm is still.
    auto hang = [&](float side) {
      Arm(side, {0.21f, 0.51f, -0.03f}, {0.215f, 0.4f, 0.04f}, -0.6f * side * stride);
    };
    // The elbow out and the hand back at the hip.
    auto rest = [&](float side) { Arm(side, {0.3f, 0.52f, -0.04f}, {0.16f, 0.44f, 0.06f}); };
    // Has a case for each Deed. What he holds is drawn after lift and lean are set, so it leans
    // and sinks with him.
    switch (walker.deed) {
      case Deed::Carry:
        for (float side : {1.0f, -1.0f}) Arm(side, {0.22f, 0.5f, 0.02f}, {0.17f, 0.46f, 0.2f});
        // Four sides make a box of it. The first and last ring are nearly points and close its
        // ends.
        Tube({{0.4f, 0.01f, 0, 0.27f},
              {0.4f, 0.2f, 0, 0.27f},
              {0.62f, 0.2f, 0, 0.27f},
              {0.62f, 0.01f, 0, 0.27f}},
             4, wicker);
        break;
      case Deed::Shoulder:
        hang(-1);
        Arm(1, {0.27f, 0.62f, 0.12f}, {0.2f, 0.78f, 0.15f});
        // Over the shoulder from front to back, on the side where the raised arm holds it.
        Limb({0.17f, 0.72f, 0.2f}, {0.19f, 0.8f, -0.02f}, {0.17f, 0.74f, -0.26f}, 0.09f, 0.12f, sacking);
        break;
      case Deed::Balance:
        rest(-1);
        Arm(1, {0.29f, 0.76f, 0}, {0.2f, 0.98f, 0.02f});
        Tube({{0.98f, 0.12f}, {1.02f, 0.2f}, {1.1f, 0.23f}, {1.1f, 0.2f}}, 8, wicker);
        Tube({{1.08f, 0.2f}, {1.16f, 0.12f}, {1.18f, 0.01f}}, 7, {0.78f, 0.42f, 0.20f});
        break;
      case Deed::Talk:
        rest(1);
        // This swing doesn't depend on stride, so the hand moves though he stands.
        Arm(-1, {0.25f, 0.52f, 0.08f}, {0.24f, 0.62f, 0.26f}, 0.35f);
        break;
      case Deed::Listen:
        for (float side : {1.0f, -1.0f}) rest(side);
        break;
      case Deed::Wave:
        hang(1);
        Arm(-1, {0.29f, 0.74f, 0.02f}, {0.3f, 1, 0.06f}, 0.5f);
        break;
      case Deed::Mend:
        // The sign lets the hands work against each other.
        for (float side : {1.0f, -1.0f}) Arm(side, {0.24f, 0.5f, 0.08f}, {0.1f, 0.5f, 0.22f}, 0.2f * side);
        // The net over his knees.
        Limb({0, 0.2f, 0.56f}, {0, 0.5f, 0.32f}, {0, 0.46f, 0.12f}, 0.17f, 0.13f, twine);
        break;
      case Deed::Warm:
        for (float side : {1.0f, -1.0f}) Arm(side, {0.21f, 0.52f, 0.08f}, {0.13f, 0.54f, 0.28f});
        break;
      case Deed::Sit:
        for (float side : {1.0f, -1.0f}) Arm(side, {0.24f, 0.52f, 0.02f}, {0.11f, 0.48f, 0.2f});
        break;
      case Deed::Walk:
        for (float side : {1.0f, -1.0f}) hang(side);
        // Guards have no deed of their own, so their pole comes with Walk, even where they stand.
        if (isGuard)
          Limb({-0.2f, 0.36f, 0.1f}, {-0.17f, 0.8f, 0}, {-0.14f, 1.3f, -0.12f}, 0.022f, 0.014f, timber);
    }
  }

  void Arm(float side, Vec3 elbow, Vec3 hand, float swing = 0) {
    // Elbow and hand are given for the side of +x and mirrored for the other.
    elbow.x *= side, hand.x *= side;
    // Such a man has linen sleeves, and his skin begins a fifth of the way down the forearm
    // instead of three quarters.
    const bool isBare = !isWoman && !isGuard && !fashion.isWarm && luck < 0.45f;
    const Vec3 shoulder{side * 0.13f, 0.645f, 0}, wrist = Lerp(elbow, hand, 0.8f);
    // The shoulder stays, and the sleeve swings more the further down it is, up to the full swing
    // at the wrist, so that it meets the hand.
    Limb(shoulder, elbow, wrist, 0.062f, 0.05f, isBare ? linen : Darker(isWoman ? other : coat, 0.88f),
         {0, swing});
    Limb(Lerp(elbow, hand, isBare ? 0.2f : 0.75f), hand, hand + (hand - elbow).Normalized() * 0.05f, 0.045f,
         0.045f, skin, {isBare ? 0.6f * swing : swing, swing});
  }

  // Bent in the middle.
  void Limb(Vec3 from, Vec3 middle, Vec3 to, float wide, float thin, const Color& color, Vec2 swing = {}) {
    // Two directions square to the way and to each other. Right would be nearly parallel to a limb
    // that leads sideways and give no usable cross product, so Up takes its place there. from and
    // to must differ.
    const Vec3 way = (to - from).Normalized(),
               aside = Cross(std::fabs(way.x) > 0.8f ? Up : Right, way).Normalized(),
               third = Cross(way, aside);
    // Thin at both ends, which rounds them off, and full in between. The five cuts are parallel;
    // only their middles follow the bend.
    const std::pair<Vec3, float> cuts[] = {{from, wide * 0.5f},
                                           {Lerp(from, middle, 0.25f), wide},
                                           {middle, (wide + thin) / 2},
                                           {Lerp(middle, to, 0.8f), thin},
                                           {to, thin * 0.4f}};
    constexpr int sides = 5;
    part.Tube(std::size(cuts), sides, [&](int number, int side) {
      const auto& [place, radius] = cuts[number];
      const float angle = -2 * Pi * Share(side, sides);
      // Share(number, 4) goes with the five cuts: the swing leads from swing.x at the first to
      // swing.y at the last.
      return KnotAt(place + aside * (std::cos(angle) * radius) + third * (std::sin(angle) * radius), color,
                    Lerp(swing.x, swing.y, Share(number, 4)));
    });
  }

  void Tube(const std::vector<Ring>& rings, int sides, const Color& color) {
    part.Tube(static_cast<int>(rings.size()), sides, [&](int number, int side) {
      const Ring& ring = rings[static_cast<size_t>(number)];
      // An eighth of a turn more for four sides, so that a box has a flat side in front and not an
      // edge.
      const float angle = -2 * Pi * (Share(side, sides) + (sides == 4 ? 0.125f : 0));
      // Bodies are less deep than wide: a ring 0.15 wide reaches only 0.12 to the front.
      return KnotAt(
          {ring.x + std::sin(angle) * ring.wide, ring.up, ring.ahead + std::cos(angle) * ring.wide * 0.8f},
          color, ring.swing);
    });
  }

  // Above his belt he leans. Less light comes to his feet.
  Part::Knot KnotAt(Vec3 own, const Color& color, float swing) const {
    // Works on the height before he sinks, so the belt is at 0.42 for seated people as well. With
    // a lean of 0.24 a point at 0.84 comes forward by about 0.1.
    own.z += std::max(own.y - 0.42f, 0.0f) * lean;
    own.y += lift;
    // From 0.68 of the colour at the ground over 0.87 at 0.4 to 1.06 from 0.8 upwards.
    return {Moved(own, swing), Darker(color, Lerp(0.68f, 1.06f, Clamp01(own.y * 1.25f)))};
  }

  Corner Moved(const Vec3& own, float swing) const {
    // The heading isn't applied to the place here but handed on beside it. Luck and way are the
    // same in each corner of one person, so that he can move as one piece. Swing is a length and
    // scales with size, as his measures do.
    return {Vec3{walker.x, 0, walker.z} + own * size,
            {walker.heading * DegToRad, 0},
            {swing * size, luck},
            {walker.x, walker.way, walker.z}};
  }

  void ShadeOn(Part& shade) const {
    shade.Tube(2, 8, [&](int ring, int side) {
      // Ring 0 is the outer edge with no red, and ring 1 the middle with 0.75, so the shade fades
      // outwards. It goes through Moved and not through KnotAt: it has to follow its owner, but
      // neither sink with him below the ground nor be darkened.
      const float angle = -2 * Pi * Share(side, 8), wide = ring ? 0 : sits ? 0.46f : 0.38f;
      return Part::Knot{Moved({std::sin(angle) * wide, 0.01f, std::cos(angle) * wide}, 0),
                        Color{ring ? 0.75f : 0.0f, 0, 0}};
    });
  }

  Part& part;
  // Only borrowed. A Person lives no longer than its own statement in People, and the walkers
  // outlast that.
  const Walker& walker;
  const Fashion& fashion;
  // Declared in the order in which the constructor draws luck, size and stout; another order here
  // would change who looks how.
  float luck, size, stout, lift = 0, lean = 0;
  bool isWoman, isGuard, sits;
  float stride;
  Color skin, hair, coat, other, hat, legs;
};

void People(Draft& model, unsigned seed, const std::vector<Walker>& walkers, const Fashion& fashion = western,
            float height = OnQuays) {
  // Both parts are filled side by side, so the second Add must leave the first reference valid.
  Part &part = model.Add("People", "townsfolk"), &shade = model.Add("Shade", "townsfolk-shade");
  // One Chance serves the whole crowd in turn. Somebody added at the end leaves the others as they
  // are, and somebody put in between changes those after him.
  Chance chance(seed);
  for (const Walker& walker : walkers) Person(part, shade, chance, walker, fashion, height);
}

void OnQuay(Draft& model) {
  // Those with a way have the heading 90 and go along x, in lanes of different z. The pair that
  // talks has the headings 80 and -100, exactly opposite.
  People(model, 3,
         {{-0.5f, -0.47f, 90, 0.75f, Kind::Man, Deed::Shoulder},
          {0.1f, -0.39f, 90, 1.1f, Kind::Man, Deed::Carry},
          {-0.9f, -0.31f, 90, 0.4f, Kind::Man},
          {0.6f, -0.24f, 90, 0.7f, Kind::Woman},
          {0.7f, 0.3f, 90, 0.5f, Kind::Woman, Deed::Balance},
          {-0.62f, 0.31f, 90, 0.4f, Kind::Child},
          {-0.56f, -0.13f, 80, 0, Kind::Man, Deed::Talk},
          {-0.45f, -0.11f, -100, 0, Kind::Woman, Deed::Listen},
          {-0.49f, 0.07f, 10, 0, Kind::Man, Deed::Mend},
          {-1.32f, -0.2f, 40, 0, Kind::Man, Deed::Sit},
          // She looks out for somebody.
          {1.12f, 0.33f, 10, 0, Kind::Woman, Deed::Wave}});
}

void OnEasternQuay(Draft& model) {
  People(model, 15,
         {{0.5f, -0.38f, 90, 0.8f, Kind::Man, Deed::Carry},
          {-0.7f, -0.3f, 90, 0.7f, Kind::Man, Deed::Shoulder},
          {-0.2f, -0.46f, 90, 0.9f, Kind::Woman, Deed::Balance},
          {0.9f, 0.28f, 90, 0.4f, Kind::Man},
          {-0.9f, 0.3f, 90, 0.4f, Kind::Woman, Deed::Balance},
          // Two haggle, and one listens.
          {0.46f, -0.2f, 80, 0, Kind::Man, Deed::Talk},
          {0.57f, -0.18f, -90, 0, Kind::Man, Deed::Talk},
          {0.51f, -0.1f, 180, 0, Kind::Child, Deed::Listen},
          {-0.46f, 0.02f, 20, 0, Kind::Woman, Deed::Mend},
          {1.3f, -0.22f, -30, 0, Kind::Man, Deed::Sit}},
         eastern);
}

void OnNorthernQuay(Draft& model) {
  // The three who warm themselves are turned to one spot between them, near -0.4, 0.24. Moving one
  // means turning him as well.
  People(model, 27,
         {{-0.3f, -0.38f, 90, 0.9f, Kind::Man, Deed::Shoulder},
          {0.8f, -0.28f, 90, 0.5f, Kind::Man, Deed::Carry},
          {0.5f, 0.31f, 90, 0.5f, Kind::Man},
          {-0.46f, 0.2f, 60, 0, Kind::Man, Deed::Warm},
          {-0.32f, 0.22f, -70, 0, Kind::Woman, Deed::Warm},
          {-0.41f, 0.35f, 180, 0, Kind::Child, Deed::Warm},
          {0.5f, 0.02f, 30, 0, Kind::Man, Deed::Mend},
          {1.22f, 0.24f, 40, 0, Kind::Man, Deed::Wave}},
         northern);
}

void OnSouthernQuay(Draft& model) {
  // The two children have the same way and heading and start close together, so they run as a
  // pair.
  People(model, 36,
         {{0.2f, -0.44f, 90, 1, Kind::Woman, Deed::Balance},
          {-0.8f, -0.34f, 90, 0.5f, Kind::Man, Deed::Shoulder},
          {0.9f, -0.25f, 90, 0.4f, Kind::Man, Deed::Carry},
          {-0.3f, 0.34f, 90, 0.8f, Kind::Child},
          {-0.22f, 0.28f, 90, 0.8f, Kind::Child},
          {0.48f, -0.08f, 0, 0, Kind::Woman, Deed::Talk},
          {0.5f, 0.04f, 190, 0, Kind::Man, Deed::Listen},
          {-0.5f, 0, 40, 0, Kind::Man, Deed::Mend},
          {-1.3f, -0.2f, 60, 0, Kind::Woman, Deed::Sit},
          {1.15f, 0.3f, -30, 0, Kind::Man, Deed::Wave}},
         southern);
}

void OnLane(Draft& model) {
  // Western is named only because the height comes after it. Here people are measured by doors,
  // 0.08 instead of 0.092.
  People(model, 8,
         {{-0.2f, 0.02f, 90, 0.45f, Kind::Woman, Deed::Balance},
          {0.25f, -0.05f, 90, 0.35f, Kind::Man},
          {0.46f, 0.05f, 30, 0, Kind::Child, Deed::Wave}},
         western, AtDoors);
}

// Masons, and those who tell them how it is done.
void OnHalfQuay(Draft& model) {
  // The two who talk look opposite ways, 110 and -70, towards each other.
  People(model, 12,
         {{-0.7f, -0.1f, 90, 0.6f, Kind::Man, Deed::Carry},
          {0.6f, 0.02f, 90, 0.75f, Kind::Man, Deed::Shoulder},
          {-0.3f, 0.26f, 90, 0.7f, Kind::Man},
          {-0.4f, -0.45f, 90, 0.4f, Kind::Woman, Deed::Balance},
          {0.26f, -0.12f, 110, 0, Kind::Man, Deed::Talk},
          {0.37f, -0.17f, -70, 0, Kind::Man, Deed::Talk},
          {0.9f, -0.2f, 180, 0, Kind::Man, Deed::Listen},
          {-1.25f, 0.1f, 60, 0, Kind::Man, Deed::Sit},
          {-0.92f, -0.2f, 180, 0, Kind::Child, Deed::Listen}});
}

void OnRoyalQuay(Draft& model) {
  std::vector<Walker> walkers{{-0.8f, -0.2f, 90, 0.5f, Kind::Woman},
                              {0.85f, 0.08f, 90, 0.5f, Kind::Man},
                              {-0.9f, 0.22f, 90, 0.45f, Kind::Man, Deed::Carry},
                              {1.1f, -0.3f, -70, 0, Kind::Woman, Deed::Wave}};
  // Two rows of four, 0.32 apart, each turned inwards to the other. They come after the four
  // townsfolk, so a change to the rows doesn't alter how those look.
  for (float side : {1.0f, -1.0f})
    for (float z : {-0.45f, -0.25f, -0.05f, 0.15f})
      walkers.push_back({side * 0.16f, z, -side * 90, 0, Kind::Guard});
  People(model, 5, walkers);
}

// Each crowd is found by its name alone, as the functions are hidden in this namespace. A new one
// needs its line here.
const PropList props{{"quay-folk", OnQuay},
                     {"quay-folk-east", OnEasternQuay},
                     {"quay-folk-north", OnNorthernQuay},
                     {"quay-folk-south", OnSouthernQuay},
                     {"half-folk", OnHalfQuay},
                     {"royal-folk", OnRoyalQuay},
                     {"lane-folk", OnLane}};

}  // namespace
