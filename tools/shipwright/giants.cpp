// Old and large things that lie on shores: a turtle on whose back trees have taken root, and a face of stone.

#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

using namespace Hide;

// ---- the turtle, which looks along +z and lies in the water up to the edge of its shell

const Color horn{0.42f, 0.36f, 0.20f}, darkHorn{0.27f, 0.25f, 0.16f}, moss{0.31f, 0.47f, 0.19f},
    skin{0.44f, 0.50f, 0.33f}, paleSkin{0.70f, 0.66f, 0.45f}, amber{0.95f, 0.66f, 0.16f},
    pitch{0.06f, 0.06f, 0.07f};

constexpr int Sectors = 12;

// By the number of a sector's border, and from 0 on top to 1 at the edge.
Vec3 OnShell(int border, float out) {
  // A border is 30 degrees from the next, and numbers past the last simply go round again: 13 is
  // 1. The height falls from 0.76 on top to 0.06 at the edge, slowly at first and then steeply. An
  // out above 1 goes on below the edge.
  Vec3 way = Quat::Yaw(360 * Share(border, Sectors)) * Forward;
  return {way.x * out, 0.06f + 0.7f * (1 - std::pow(out, 2.3f)), way.z * out * 1.28f};
}

// Over so many sectors.
void Scute(Part& part, int border, int sectors, float inner, float outer, float high, const Color& color) {
  // Out along the inner arc and back along the outer one, which makes a closed outline; two
  // sectors give six corners.
  Outline outline;
  for (int i = 0; i <= sectors; ++i) outline.push_back(OnShell(border + i, inner));
  for (int i = sectors; i >= 0; --i) outline.push_back(OnShell(border + i, outer));
  // This is the sum of both ends, not their mean. It only slants the boss away from the top of the
  // shell and gives Mottled a place to go by, which differs from plate to plate.
  Vec3 middle = OnShell(border, (inner + outer) / 2) + OnShell(border + sectors, (inner + outer) / 2);
  Boss(part, outline, Vec3{middle.x * 0.4f, 1, middle.z * 0.3f}.Normalized() * high,
       Mottled(color, middle, 0.2f));
}

void Shell(Part& part) {
  Outline top, edge, brim, keel;
  for (int border = 0; border < Sectors; ++border) {
    top.push_back(OnShell(border, 0.3f));
    edge.push_back(OnShell(border, 1));
    brim.push_back(OnShell(border, 1.06f) - Up * 0.06f);
    keel.push_back(OnShell(border, 0.7f) - Up * 0.75f);
  }
  // From the top outwards: one plate in the middle, two rows of six, and a rim of twelve, each row
  // beginning at the radius where the one before ends.
  Boss(part, top, Up * 0.09f, moss);
  for (int border = 0; border < Sectors; border += 2) {
    Scute(part, border, 2, 0.3f, 0.64f, 0.1f, border % 4 ? moss : horn);
    // Shifted by one sector, so that its joints meet the middles of the plates above. The last
    // plate ends at border 13, which OnShell takes as 1.
    Scute(part, border + 1, 2, 0.64f, 0.9f, 0.08f, border % 4 ? horn : darkHorn);
  }
  for (int border = 0; border < Sectors; ++border)
    Scute(part, border, 1, 0.9f, 1, 0.05f, border % 2 ? paleSkin : horn);
  part.Loft({edge, brim}, darkHorn, false);
  // At 0.7 the shell is 0.45 high, and 0.75 less puts the keel at about -0.30, well under water.
  part.Loft({brim, keel}, paleSkin);
}

// The pale strip is the middle third around a limb, its underside. Along it each third band is
// darker, which draws the wrinkles across.
Color Wrinkled(float along, float around) {
  bool isBelow = std::abs(around - 0.5f) < 0.17f;
  return Darker(isBelow ? paleSkin : skin, RoundEven(along * 40) % 3 ? 1 : 0.84f);
}

void Turtle(Draft& model) {
  Shell(model.Add("Shell", "shell"));
  Part& flippers = model.Add("Legs", "shell");
  for (float s : Sides) {
    Limb{{{{s * 0.7f, 0.02f, 0.75f}, 0.2f, 0.12f},
          {{s * 1.15f, 0.05f, 0.95f}, 0.24f, 0.08f},
          {{s * 1.5f, -0.02f, 0.75f}, 0.18f, 0.05f},
          {{s * 1.78f, -0.14f, 0.4f}, 0.05f, 0.02f}}}
        .Build(flippers, 7, 8, Wrinkled);
    Limb{{{{s * 0.55f, 0, -0.95f}, 0.16f, 0.1f},
          {{s * 0.85f, 0.01f, -1.3f}, 0.17f, 0.06f},
          {{s * 0.98f, -0.08f, -1.62f}, 0.05f, 0.02f}}}
        .Build(flippers, 5, 8, Wrinkled);
  }

  // From where it comes out of the shell.
  Part& head = model.Add("Head", "shell");
  // The head is a part with its own origin, so it can turn there. That point is below the shell,
  // whose edge ahead is at 1.28, and the neck begins another 0.1 behind it: its open end stays
  // hidden. All places on the head count from here.
  head.pose.position = {0, 0.08f, 1.08f};
  Limb neck{{{{0, 0, -0.1f}, 0.24f},
             {{0, 0.16f, 0.26f}, 0.19f},
             {{0, 0.36f, 0.5f}, 0.18f},
             {{0, 0.47f, 0.72f}, 0.25f, 0.21f},
             {{0, 0.44f, 0.96f}, 0.21f, 0.17f},
             {{0, 0.38f, 1.14f}, 0.09f, 0.08f}}};
  neck.Build(head, 15, 10, Wrinkled);
  for (float s : Sides) {
    Vec3 eye{s * 0.185f, 0.535f, 0.84f};
    Limb{{{eye - Right * (s * 0.05f), 0.055f}, {eye, 0.06f}, {eye + Right * (s * 0.04f), 0.03f}}, Up}.Build(
        head, 4, 8, amber);
    // Lies around the end of the amber ball, which reaches 0.04 out, and stands 0.01 beyond it.
    head.Pole(eye + Right * (s * 0.035f), eye + Right * (s * 0.05f), 0.026f, 0.022f, 6, pitch);
    // A heavy lid, and the corner of its mouth.
    Limb{{{eye + Vec3{0, 0.035f, -0.085f}, 0.03f},
          {eye + Vec3{s * 0.02f, 0.065f, 0}, 0.038f},
          {eye + Vec3{-s * 0.01f, 0.03f, 0.085f}, 0.026f}}}
        .Build(head, 5, 5, Darker(skin, 0.8f));
    head.Rope({s * 0.2f, 0.39f, 0.86f}, {s * 0.07f, 0.35f, 1.15f}, 0.011f, pitch);
  }
  // Points count from the model's origin, not the head's. The snout ends at 1.08 + 1.14 = 2.22, so
  // this one is just ahead of it.
  model.AddPoint("Breath", {0, 0.5f, 2.24f});
  // Borders 1, 6 and 11, at 30, 180 and 330 degrees, on the plates next to the top one and about
  // 0.70 high.
  for (int palm = 0; palm < 3; ++palm)
    model.AddPoint(Numbered("Root", palm), OnShell(palm * 5 + 1, 0.34f), static_cast<float>(palm) * 100);
}

// ---- the face, which looks along +z and is sunk into the ground up to its chin

const Color stone{0.55f, 0.53f, 0.48f}, paleStone{0.66f, 0.63f, 0.56f}, darkStone{0.36f, 0.35f, 0.33f},
    lichen{0.47f, 0.52f, 0.30f};

// A level cut through the head. The width is to each side of the axis, and front and back are
// measured from it as well, so the face can be flatter than the back of the head.
struct Cut {
  float height, width, front, back;
};

Outline Around(const Cut& cut) {
  constexpr int sides = 14;
  Outline ring;
  for (int i = 0; i < sides; ++i) {
    float angle = 2 * Pi * Share(2 * i + 1, 2 * sides), aside = std::sin(angle), ahead = std::cos(angle);
    // A power below 1 pushes the ring out towards a rectangle: 0.71, at 45 degrees, becomes 0.78.
    // It is taken of the absolute value and the sign put back, since a broken power of a negative
    // number is not a number.
    auto squarely = [](float share) { return std::copysign(std::pow(std::abs(share), 0.72f), share); };
    ring.push_back(
        {cut.width * squarely(aside), cut.height, (ahead > 0 ? cut.front : cut.back) * squarely(ahead)});
  }
  return ring;
}

// Lays a rounded bar on the face, with two rings for each rib. The ends of most are thinner or lie
// further back, so they run out into the stone.
void Ridge(Part& part, const std::vector<Limb::Rib>& ribs, const Color& color) {
  Limb{ribs, Forward}.Build(part, static_cast<int>(ribs.size()) * 2, 6, [&](float along, float around) {
    return Mottled(color, {along, around, 0}, 0.12f);
  });
}

void StoneFace(Draft& model) {
  Part& part = model.Add("Face", "masonry");
  std::vector<Outline> rings;
  // From below the ground to the crown. All cuts have equally many corners, which lets the facets
  // join them ring by ring.
  for (const Cut& cut : {Cut{-0.5f, 0.66f, 0.5f, 0.56f},
                         {0, 0.6f, 0.45f, 0.52f},
                         {0.3f, 0.56f, 0.44f, 0.5f},
                         {0.62f, 0.59f, 0.4f, 0.5f},
                         {0.92f, 0.57f, 0.34f, 0.5f},
                         {1.12f, 0.58f, 0.36f, 0.49f},
                         {1.24f, 0.6f, 0.44f, 0.48f},
                         {1.46f, 0.54f, 0.37f, 0.42f},
                         {1.62f, 0.4f, 0.24f, 0.3f},
                         {1.7f, 0.2f, 0.1f, 0.14f}})
    rings.push_back(Around(cut));
  constexpr int brow = 6;
  // Lichen grows on the rings after the cut at 1.24, the one that juts out as the brow.
  Facets(part, rings, [](int ring, int) { return ring > brow ? lichen : stone; });

  Ridge(part,
        {{{-0.56f, 1.14f, 0.2f}, 0.07f},
         {{-0.3f, 1.13f, 0.44f}, 0.11f},
         {{0, 1.05f, 0.48f}, 0.1f},
         {{0.3f, 1.13f, 0.44f}, 0.11f},
         {{0.56f, 1.14f, 0.2f}, 0.07f}},
        stone);
  // The bridge begins at 1.16, above the dip in the middle of the brow at 1.05, so the two grow
  // into each other. The last rib draws back under the tip.
  Ridge(part,
        {{{0, 1.16f, 0.43f}, 0.06f, 0.07f},
         {{0, 0.95f, 0.48f}, 0.07f, 0.09f},
         {{0, 0.78f, 0.53f}, 0.1f, 0.12f},
         {{0, 0.68f, 0.54f}, 0.125f, 0.13f},
         {{0, 0.6f, 0.48f}, 0.09f, 0.07f}},
        paleStone);
  // Lower in the middle than beside it, 0.44 against 0.46, which gives the upper lip its bow.
  Ridge(part,
        {{{-0.27f, 0.4f, 0.36f}, 0.02f},
         {{-0.1f, 0.46f, 0.47f}, 0.055f},
         {{0, 0.44f, 0.49f}, 0.05f},
         {{0.1f, 0.46f, 0.47f}, 0.055f},
         {{0.27f, 0.4f, 0.36f}, 0.02f}},
        stone);
  Ridge(part, {{{-0.25f, 0.38f, 0.36f}, 0.02f}, {{0, 0.32f, 0.48f}, 0.065f}, {{0.25f, 0.38f, 0.36f}, 0.02f}},
        paleStone);
  Ridge(part, {{{-0.2f, 0.1f, 0.36f}, 0.1f}, {{0, 0.1f, 0.43f}, 0.14f}, {{0.2f, 0.1f, 0.36f}, 0.1f}}, stone);
  for (float s : Sides) {
    // The wing of the nose, and the line between the lips.
    Ridge(part,
          {{{s * 0.08f, 0.75f, 0.44f}, 0.04f},
           {{s * 0.135f, 0.67f, 0.46f}, 0.075f},
           {{s * 0.1f, 0.59f, 0.43f}, 0.045f}},
          paleStone);
    part.Rope({s * 0.28f, 0.41f, 0.39f}, {s * 0.12f, 0.385f, 0.5f}, 0.01f, darkStone);
    // Starts where the piece before ends and stops at x = 0, where it meets its twin from the
    // other side.
    part.Rope({s * 0.12f, 0.385f, 0.5f}, {0, 0.395f, 0.535f}, 0.01f, darkStone);
    // The socket, the lower lid, and a long ear with its ring, which grows out of the head.
    part.Pole({s * 0.26f, 0.98f, 0.2f}, {s * 0.27f, 0.98f, 0.395f}, 0.16f, 0.165f, 10, darkStone);
    Ridge(part,
          {{{s * 0.1f, 0.9f, 0.41f}, 0.02f},
           {{s * 0.27f, 0.85f, 0.44f}, 0.045f},
           {{s * 0.45f, 0.9f, 0.36f}, 0.02f}},
          paleStone);
    Ridge(part,
          {{{s * 0.57f, 1.22f, -0.02f}, 0.05f, 0.08f},
           {{s * 0.6f, 1.05f, -0.02f}, 0.1f, 0.13f},
           {{s * 0.58f, 0.62f, 0}, 0.09f, 0.09f},
           {{s * 0.57f, 0.46f, 0}, 0.06f, 0.08f}},
          stone);
    part.Pole({s * 0.62f, 0.58f, 0}, {s * 0.69f, 0.58f, 0}, 0.05f, 0.045f, 8, amber);
    // An eye of radius 0.115 with its middle here reaches 0.455 ahead, 0.06 out of the socket,
    // which ends at 0.395.
    model.AddPoint(s > 0 ? "RightEye" : "LeftEye", {s * 0.26f, 0.955f, 0.34f});
  }
}

void StoneEye(Draft& model) {
  constexpr float radius = 0.115f;
  Limb ball{.back = Up};
  // With 1.02 instead of 1 the root stays above zero at both ends: the last ribs are still 0.14 of
  // the radius wide.
  for (float along : {-1.0f, -0.8f, -0.4f, 0.0f, 0.4f, 0.8f, 1.0f})
    ball.ribs.push_back({Forward * (radius * along), radius * std::sqrt(1.02f - along * along)});
  // The ribs run from back to front, so the pupil and the amber ring around it are at the end that
  // looks along +z.
  ball.Build(model.Add("Eye", "loot"), 12, 12, [](float along, float) {
    return along > 0.93f ? pitch : along > 0.78f ? amber : Color{0.90f, 0.88f, 0.80f};
  });
}

const PropList props{{"turtle", Turtle}, {"stone-face", StoneFace}, {"stone-eye", StoneEye}};

}  // namespace
