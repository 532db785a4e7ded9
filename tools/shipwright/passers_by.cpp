// Those who are about in harbours. All on one quay or lane are one mesh, in which each corner knows where its
// owner walks: the material `townsfolk` lets them go to and fro. A man is as high as a door.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

namespace {

constexpr float Height = 0.078f;

const Color skins[] = {{0.88f, 0.64f, 0.48f}, {0.72f, 0.48f, 0.33f}, {0.94f, 0.74f, 0.58f}},
            hairs[] = {{0.27f, 0.16f, 0.10f},
                       {0.12f, 0.11f, 0.12f},
                       {0.70f, 0.42f, 0.16f},
                       {0.70f, 0.69f, 0.66f}},
            white{0.95f, 0.93f, 0.88f}, wicker{0.72f, 0.54f, 0.33f}, leather{0.24f, 0.15f, 0.10f},
            ink{0.10f, 0.08f, 0.09f};

// How a sea dresses. A hat is so wide at its brim, and so high.
struct Fashion {
  std::vector<Color> coats, hats;
  float brim = 0.19f, top = 1.02f;
  bool isWarm = false;  // long coats for everybody
};
const Fashion western{
    {{0.13f, 0.24f, 0.40f},
     {0.66f, 0.20f, 0.14f},
     {0.34f, 0.42f, 0.20f},
     {0.86f, 0.62f, 0.24f},
     {0.93f, 0.90f, 0.82f},
     {0.42f, 0.27f, 0.40f},
     {0.24f, 0.46f, 0.48f}},
    {{0.20f, 0.13f, 0.10f}, {0.86f, 0.70f, 0.38f}, {0.62f, 0.14f, 0.12f}, {0.30f, 0.22f, 0.14f}}},
    // Straw hats as wide as their shoulders.
    eastern{{{0.20f, 0.26f, 0.44f},
             {0.78f, 0.28f, 0.24f},
             {0.30f, 0.50f, 0.44f},
             {0.92f, 0.88f, 0.76f},
             {0.36f, 0.34f, 0.36f}},
            {{0.88f, 0.76f, 0.48f}, {0.80f, 0.66f, 0.40f}},
            0.27f,
            1.08f},
    northern{{{0.36f, 0.24f, 0.17f}, {0.26f, 0.32f, 0.40f}, {0.58f, 0.20f, 0.18f}, {0.46f, 0.46f, 0.48f}},
             {{0.85f, 0.84f, 0.82f}, {0.50f, 0.36f, 0.25f}},
             0.135f,
             1.04f,
             true},
    southern{{{0.90f, 0.44f, 0.20f},
              {0.92f, 0.88f, 0.78f},
              {0.20f, 0.50f, 0.54f},
              {0.78f, 0.20f, 0.30f},
              {0.94f, 0.72f, 0.26f}},
             {{0.92f, 0.82f, 0.58f}, {0.34f, 0.22f, 0.16f}},
             0.25f,
             1.0f};

enum class Kind { Man, Woman, Child, Porter, Guard };

// Half of his way lies on either side of his place.
struct Walker {
  float x, z, heading, way;
  Kind kind;
};

class Person {
 public:
  Person(Part& part, Chance& chance, const Walker& walker, const Fashion& fashion)
      : part(part), walker(walker), luck(chance(0, 1)), size(Height * chance(0.92f, 1.05f)) {
    if (walker.kind == Kind::Child) size *= 0.66f;
    auto pick = [&](const auto& colors) {
      return colors[static_cast<size_t>(chance(0, static_cast<float>(std::size(colors)) - 0.01f))];
    };
    Color skin = pick(skins), coat = pick(fashion.coats), hat = pick(fashion.hats),
          legs = Darker(pick(fashion.coats), 0.55f);
    bool isGuard = walker.kind == Kind::Guard;
    if (isGuard) {
      coat = {0.72f, 0.12f, 0.12f};
      legs = white;
      hat = {0.10f, 0.09f, 0.11f};
      size = Height;
    }
    const bool isWoman = walker.kind == Kind::Woman, carries = walker.kind == Kind::Porter;
    const Color hair = isGuard ? Color{0.92f, 0.91f, 0.88f} : pick(hairs);
    if (isWoman) {
      Tube({{0, 0.2f}, {0.05f, 0.205f}, {0.2f, 0.185f}, {0.34f, 0.145f}, {0.44f, 0.088f}}, 9, coat);
      // An apron, or a shawl.
      if (luck > 0.5f) {
        Tube({{0.06f, 0.12f, 0, 0.09f}, {0.24f, 0.1f, 0, 0.075f}, {0.43f, 0.07f, 0, 0.025f}}, 7, white);
      } else {
        Tube({{0.54f, 0.185f}, {0.63f, 0.17f}, {0.69f, 0.07f}}, 8, pick(fashion.coats));
      }
      coat = Darker(pick(fashion.coats), 0.9f);
      Tube({{0.41f, 0.09f}, {0.5f, 0.102f}, {0.59f, 0.135f, 0, 0.01f}, {0.66f, 0.115f}, {0.7f, 0.045f}}, 8,
           coat);
    } else {
      for (float side : {1.0f, -1.0f}) {
        Tube({{0, 0.06f, side * 0.075f, 0.03f, side},
              {0.05f, 0.065f, side * 0.075f, 0.02f, side},
              {0.16f, 0.052f, side * 0.075f, 0, 0.8f * side},
              {0.17f, 0.066f, side * 0.075f, 0, 0.8f * side}},
             5, leather);
        Tube({{0.15f, 0.05f, side * 0.075f, 0, 0.8f * side}, {0.38f, 0.08f, side * 0.055f}}, 5, legs);
      }
      // A jacket, open over his shirt, and a belt or sash.
      const float hem = isGuard || luck > 0.6f ? 0.22f : 0.33f;
      Tube({{hem, 0.15f + (0.33f - hem) * 0.2f},
            {0.43f, 0.112f},
            {0.57f, 0.15f},
            {0.65f, 0.135f},
            {0.7f, 0.05f}},
           8, coat);
      Tube({{0.46f, 0.03f, 0, 0.07f},
            {0.58f, 0.055f, 0, 0.09f},
            {0.66f, 0.055f, 0, 0.076f},
            {0.7f, 0.03f, 0, 0.04f}},
           6, white);
      Tube({{0.415f, 0.112f}, {0.425f, 0.124f}, {0.455f, 0.124f}, {0.465f, 0.112f}}, 8,
           luck > 0.3f ? leather : Darker(pick(fashion.coats), 0.9f));
    }
    if (fashion.isWarm) Tube({{0.14f, 0.2f}, {0.4f, 0.135f}}, 8, Darker(coat, 0.9f));
    // A quarter of him is head.
    Tube({{0.67f, 0.055f},
          {0.735f, 0.075f, 0, 0.02f},
          {0.78f, 0.112f, 0, 0.01f},
          {0.85f, 0.122f},
          {0.93f, 0.115f}},
         8, skin);
    Tube({{0.74f, 0.07f, 0, -0.05f},
          {0.82f, 0.125f, 0, -0.03f},
          {0.9f, 0.13f, 0, -0.015f},
          {0.98f, 0.07f, 0, -0.01f},
          {0.99f, 0.01f, 0, -0.01f}},
         8, hair);
    const bool isGrown = walker.kind != Kind::Child;
    if (isGrown && !isWoman && !isGuard && luck < 0.45f)
      Tube({{0.69f, 0.03f, 0, 0.07f}, {0.745f, 0.08f, 0, 0.045f}, {0.79f, 0.118f, 0, 0.012f}}, 7, hair);
    for (float side : {1.0f, -1.0f})
      Tube({{0.82f, 0.015f, side * 0.045f, 0.083f}, {0.855f, 0.015f, side * 0.045f, 0.083f}}, 4, ink);
    Tube({{0.785f, 0.024f, 0, 0.094f}, {0.84f, 0.01f, 0, 0.094f}}, 4, Darker(skin, 0.88f));
    Cover(hat, isGuard, isWoman, fashion);
    for (float side : {1.0f, -1.0f}) {
      // Where his hand is, and how far it swings.
      const Ring hand{carries ? 0.5f : 0.38f, 0.05f, side * 0.2f, carries ? 0.17f : 0.03f,
                      carries ? 0 : -0.6f * side};
      Tube({{hand.up, 0.045f, hand.x, hand.ahead, hand.swing},
            {0.5f, 0.052f, side * 0.2f, carries ? 0.02f : -0.02f, hand.swing * 0.4f},
            {0.62f, 0.058f, side * 0.15f},
            {0.675f, 0.03f, side * 0.115f}},
           6, Darker(coat, 0.88f));
      Tube({{hand.up - 0.08f, 0.02f, hand.x, hand.ahead, hand.swing},
            {hand.up - 0.03f, 0.052f, hand.x, hand.ahead, hand.swing},
            {hand.up + 0.01f, 0.03f, hand.x, hand.ahead, hand.swing}},
           5, skin);
    }
    if (carries)
      Tube({{0.42f, 0.17f, 0, 0.26f}, {0.62f, 0.17f, 0, 0.26f}, {0.62f, 0.01f, 0, 0.26f}}, 4, wicker);
  }

 private:
  // In shares of his height. What swings with a step says how far.
  struct Ring {
    float up, wide, x = 0, ahead = 0, swing = 0;
  };

  // A cap, a hat with a brim, or on some women nothing.
  void Cover(const Color& hat, bool isGuard, bool isWoman, const Fashion& fashion) {
    const float choice = std::fmod(luck * 7, 1.0f);
    if (!isGuard && choice < 0.3f) {
      Tube({{0.88f, 0.128f, 0, -0.012f},
            {0.9f, 0.142f, 0, -0.012f},
            {0.97f, 0.118f, 0, -0.02f},
            {1.02f, 0.02f, 0, -0.03f}},
           8, hat);
    } else if (!isWoman || choice < 0.75f) {
      const float brim = isGuard ? 0.2f : isWoman ? 0.86f * fashion.brim : fashion.brim;
      Tube({{0.9f, brim, 0, -0.01f},
            {0.92f, 0.135f, 0, -0.01f},
            {fashion.top, 0.1f, 0, -0.02f},
            {fashion.top + 0.02f, 0.01f, 0, -0.02f}},
           8, hat);
    }
  }

  void Tube(const std::vector<Ring>& rings, int sides, const Color& color) {
    part.Tube(static_cast<int>(rings.size()), sides, [&](int number, int side) {
      const Ring& ring = rings[static_cast<size_t>(number)];
      float angle = -2 * Pi * Share(side, sides);
      Vec3 own{ring.x + std::sin(angle) * ring.wide, ring.up,
               ring.ahead + std::cos(angle) * ring.wide * 0.8f};
      Corner corner{Vec3{walker.x, 0, walker.z} + own * size,
                    {walker.heading * DegToRad, 0},
                    {ring.swing * size, luck},
                    {walker.x, walker.way, walker.z}};
      return Part::Knot{corner, color};
    });
  }

  Part& part;
  const Walker& walker;
  float luck, size;
};

void People(Draft& model, unsigned seed, const std::vector<Walker>& walkers,
            const Fashion& fashion = western) {
  Part& part = model.Add("People", "townsfolk");
  Chance chance(seed);
  for (const Walker& walker : walkers) Person(part, chance, walker, fashion);
}

void OnQuay(Draft& model) {
  People(model, 3,
         {{-0.5f, -0.34f, 90, 0.75f, Kind::Man},
          {0.6f, -0.26f, 90, 0.7f, Kind::Woman},
          {0.1f, -0.3f, 90, 1.1f, Kind::Porter},
          {-0.9f, -0.16f, 90, 0.4f, Kind::Man},
          {0.7f, 0.3f, 90, 0.6f, Kind::Man},
          {-0.62f, 0.31f, 90, 0.45f, Kind::Child},
          // They talk.
          {-0.58f, -0.12f, 70, 0, Kind::Man},
          {-0.5f, -0.1f, -80, 0, Kind::Woman},
          // He looks out for somebody.
          {1.12f, 0.33f, 10, 0, Kind::Woman}});
}

void OnEasternQuay(Draft& model) {
  People(model, 15,
         {{0.5f, -0.34f, 90, 0.8f, Kind::Porter},
          {-0.7f, -0.28f, 90, 0.7f, Kind::Porter},
          {-0.2f, -0.3f, 90, 0.9f, Kind::Woman},
          {0.9f, 0.28f, 90, 0.4f, Kind::Man},
          {-0.9f, 0.3f, 90, 0.4f, Kind::Woman},
          // Two haggle, and one listens.
          {0.5f, 0.06f, 80, 0, Kind::Man},
          {0.58f, 0.08f, -90, 0, Kind::Man},
          {0.54f, 0.14f, 180, 0, Kind::Child},
          {-0.46f, 0.02f, 20, 0, Kind::Woman}},
         eastern);
}

void OnNorthernQuay(Draft& model) {
  People(model, 27,
         {{-0.3f, -0.3f, 90, 0.9f, Kind::Man},
          {0.8f, -0.26f, 90, 0.5f, Kind::Porter},
          {0.5f, 0.31f, 90, 0.5f, Kind::Man},
          // They warm their hands.
          {-0.45f, 0.2f, 50, 0, Kind::Man},
          {-0.33f, 0.22f, -60, 0, Kind::Woman},
          {-0.41f, 0.35f, 180, 0, Kind::Child},
          {1.22f, 0.24f, 40, 0, Kind::Man}},
         northern);
}

void OnSouthernQuay(Draft& model) {
  People(model, 36,
         {{0.2f, -0.36f, 90, 1, Kind::Woman},
          {-0.8f, -0.3f, 90, 0.5f, Kind::Porter},
          {0.9f, -0.22f, 90, 0.4f, Kind::Man},
          {-0.3f, 0.31f, 90, 0.8f, Kind::Child},
          {-0.24f, 0.29f, 90, 0.8f, Kind::Child},
          {0.48f, -0.08f, 0, 0, Kind::Woman},
          {0.52f, 0.04f, 190, 0, Kind::Man},
          // He sleeps on his feet.
          {-0.5f, 0, 100, 0, Kind::Man},
          {1.15f, 0.3f, -30, 0, Kind::Man}},
         southern);
}

void OnLane(Draft& model) {
  People(model, 8,
         {{-0.2f, 0.02f, 90, 0.45f, Kind::Woman},
          {0.25f, -0.03f, 90, 0.35f, Kind::Man},
          {0.42f, 0.05f, 30, 0, Kind::Child}});
}

// Masons, and those who tell them how it is done.
void OnHalfQuay(Draft& model) {
  People(model, 12,
         {{-0.7f, -0.1f, 90, 0.6f, Kind::Porter},
          {0.6f, 0.02f, 90, 0.75f, Kind::Porter},
          {-0.3f, 0.26f, 90, 0.7f, Kind::Man},
          {-0.4f, -0.45f, 90, 0.4f, Kind::Woman},
          {0.3f, -0.12f, 150, 0, Kind::Man},
          {0.36f, -0.17f, -60, 0, Kind::Man},
          {0.9f, -0.2f, 180, 0, Kind::Man},
          {-1.25f, 0.1f, 60, 0, Kind::Man},
          {-0.92f, -0.1f, 180, 0, Kind::Child}});
}

void OnRoyalQuay(Draft& model) {
  std::vector<Walker> walkers{{-0.8f, -0.2f, 90, 0.5f, Kind::Woman},
                              {0.85f, 0.08f, 90, 0.5f, Kind::Man},
                              {-0.9f, 0.22f, 90, 0.45f, Kind::Man},
                              {1.1f, -0.3f, -70, 0, Kind::Woman}};
  for (float side : {1.0f, -1.0f})
    for (float z : {-0.45f, -0.25f, -0.05f, 0.15f})
      walkers.push_back({side * 0.16f, z, -side * 90, 0, Kind::Guard});
  People(model, 5, walkers);
}

const PropList props{{"quay-folk", OnQuay},
                     {"quay-folk-east", OnEasternQuay},
                     {"quay-folk-north", OnNorthernQuay},
                     {"quay-folk-south", OnSouthernQuay},
                     {"half-folk", OnHalfQuay},
                     {"royal-folk", OnRoyalQuay},
                     {"lane-folk", OnLane}};

}  // namespace
