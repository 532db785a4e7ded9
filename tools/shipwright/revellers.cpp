// Those who work and make merry on a quay. They are as tall as the captain, and measured in thousandths.

#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"

namespace {

const Color skin{0.88f, 0.64f, 0.48f}, linen{0.96f, 0.93f, 0.85f}, navy{0.13f, 0.24f, 0.40f},
    scarlet{0.80f, 0.14f, 0.12f}, gold{0.98f, 0.76f, 0.26f}, leather{0.20f, 0.13f, 0.10f},
    hair{0.26f, 0.13f, 0.08f}, olive{0.34f, 0.42f, 0.20f}, cane{0.86f, 0.68f, 0.36f},
    drill{0.62f, 0.52f, 0.38f};

struct Bit {
  float x, y, z, wide, deep = 0;
};

// Upright ones have their depth along z.
void Flesh(Part& part, const std::vector<Bit>& bits, const Color& color, int sides = 8) {
  Limb limb{.back = Forward};
  for (const Bit& bit : bits)
    limb.ribs.push_back({Vec3{bit.x, bit.y, bit.z} * 0.001f, bit.wide * 0.001f, bit.deep * 0.001f});
  limb.Build(part, static_cast<int>(bits.size() - 1) * 2, sides, color);
}

// Whatever belongs to a head is so much larger than it would be in life, as on all who are about in harbours.
void OnHead(Part& part, float neck, std::vector<Bit> bits, const Color& color, int sides = 8) {
  constexpr float large = 1.22f;
  for (Bit& bit : bits)
    bit = {bit.x * large, neck + (bit.y - neck) * large, bit.z * large, bit.wide * large, bit.deep * large};
  Flesh(part, bits, color, sides);
}

void Head(Part& part, float height, float ahead) {
  Flesh(part, {{0, height - 5, ahead, 1.8f}, {0, height, ahead + 0.4f, 2.1f}}, skin, 6);
  OnHead(part, height,
         {{0, height - 1.5f, ahead + 0.5f, 2},
          {0, height + 2, ahead + 0.5f, 3.8f, 4},
          {0, height + 6, ahead + 0.2f, 3.9f, 4.1f},
          {0, height + 9, ahead, 1.8f, 2}},
         skin);
  OnHead(part, height, {{0, height + 3, ahead + 4.4f, 0.5f}, {0, height + 1.6f, ahead + 5.2f, 0.8f}},
         Darker(skin, 0.94f), 4);
  for (float s : {1.0f, -1.0f})
    OnHead(part, height,
           {{s * 1.6f, height + 3.2f, ahead + 3.9f, 0.6f}, {s * 1.6f, height + 4.9f, ahead + 3.9f, 0.6f}},
           leather, 4);
}

// From the shoulder by the elbow to the hand.
void Arm(Part& part, Bit shoulder, Bit elbow, Bit hand, const Color& sleeve) {
  Flesh(part, {shoulder, elbow, {hand.x, hand.y, hand.z, 1.7f}}, sleeve, 6);
  Flesh(part,
        {{hand.x, hand.y, hand.z, 1.4f},
         {hand.x, hand.y + 0.8f, hand.z + 1.6f, 1.7f},
         {hand.x, hand.y + 1, hand.z + 3, 0.8f}},
        skin, 6);
}

// A man still without arms.
Part& Man(Draft& model, const Color& coat, const Color& cap) {
  Part& body = model.Add("Body");
  Flesh(body,
        {{0, 26, -0.5f, 4.8f, 3.8f},
         {0, 33, 0, 4.8f, 3.7f},
         {0, 41, 0.4f, 6.8f, 4.4f},
         {0, 46, 0, 5.8f, 3.4f},
         {0, 48, 0, 2.4f}},
        coat);
  Flesh(body, {{0, 31, 2.4f, 1.4f, 1.6f}, {0, 39, 3.3f, 2.4f, 1.7f}, {0, 46.5f, 2, 2.4f, 1.6f}}, linen, 6);
  Flesh(body, {{0, 29.5f, -0.3f, 5.2f, 4.2f}, {0, 31.5f, -0.2f, 5.1f, 4.1f}}, cap);
  Head(body, 50, 0);
  OnHead(body, 50, {{0, 53, -2, 4, 3}, {0, 57, -0.8f, 4.5f, 4}, {0, 60.5f, -0.3f, 3, 3}}, hair);
  OnHead(body, 50, {{0, 56, 0.2f, 4.6f, 4.7f}, {0, 59, 0, 4.4f, 4.5f}, {0, 61.5f, -0.4f, 2, 2}}, cap);
  for (int i = 0; i < 2; ++i) {
    Part& leg = model.Add(Numbered("Leg", i));
    leg.pose.position = Vec3{i ? -2.8f : 2.8f, 27, 0} * 0.001f;
    Flesh(leg, {{0, 1, 0, 3.8f}, {0, -9, 0.6f, 3.6f}, {0, -15, 0.5f, 2.7f}}, drill, 6);
    Flesh(leg, {{0, -13, 0.5f, 3.3f}, {0, -16, 0.3f, 2.8f}, {0, -22, 0, 2.4f}, {0, -26, 0, 2.5f}}, leather,
          6);
    Flesh(leg, {{0, -25.3f, -1, 2.3f}, {0, -25.5f, 4, 1.9f}}, leather, 6);
  }
  return body;
}

// Holds out his hands to whoever dances before him, along +z.
void Dancer(Draft& model) {
  Part& body = Man(model, navy, scarlet);
  Arm(body, {6.4f, 44.5f, 0, 2.2f}, {11, 40, 5, 2}, {6, 42, 13, 1.6f}, linen);
  Arm(body, {-6.4f, 44.5f, 0, 2.2f}, {-12, 46, 4, 2}, {-8, 53, 12, 1.6f}, linen);
}

// Carries a crate before him.
void Porter(Draft& model) {
  Part& body = Man(model, olive, leather);
  for (float s : {1.0f, -1.0f})
    Arm(body, {s * 6.4f, 44.5f, 0, 2.2f}, {s * 10.5f, 35, 3, 2}, {s * 8.5f, 35, 10, 1.6f}, linen);
  body.Box(Vec3{0, 38, 13} * 0.001f, Vec3{15, 11, 11} * 0.001f, cane);
  for (float height : {34.5f, 41.5f})
    body.Box(Vec3{0, height, 13} * 0.001f, Vec3{15.8f, 1.6f, 11.8f} * 0.001f, Darker(cane, 0.7f));
}

// A woman still without arms.
Part& Woman(Draft& model, const Color& dress, const Color& hem) {
  Part& body = model.Add("Body");
  Flesh(
      body,
      {{0, 31, 0, 3.6f, 3}, {0, 36, 0.5f, 4.6f, 3.8f}, {0, 41, 0.3f, 5.2f, 3.4f}, {0, 43.5f, 0, 2.6f, 2.2f}},
      linen);
  Flesh(body, {{0, 29.5f, 0, 4, 3.4f}, {0, 35, 0.4f, 4.4f, 3.7f}}, leather);
  Head(body, 46, 0);
  OnHead(body, 46,
         {{0, 43, -4.6f, 1.4f}, {0, 48, -3, 3.8f, 2.8f}, {0, 53, -1, 4.6f, 4.2f}, {0, 56.5f, -0.6f, 3, 3}},
         hair);
  OnHead(body, 46, {{3.6f, 53.5f, 1, 0.8f}, {4.4f, 54, 0.8f, 1.9f}, {5.2f, 54.3f, 0.6f, 0.8f}}, dress, 6);
  // The skirt flares when the woman turns.
  Part& skirt = model.Add("Skirt");
  skirt.pose.position = Up * 0.031f;
  Flesh(skirt, {{0, 0.5f, 0, 3.6f, 3.2f}, {0, -5, 0, 7.4f}, {0, -16, 0, 11.2f}, {0, -25, 0, 13.6f}}, dress,
        12);
  Flesh(skirt, {{0, -24.4f, 0, 13.9f}, {0, -27, 0, 14.4f}}, hem, 12);
  Flesh(skirt, {{0, 0, 1.6f, 2.4f, 2.2f}, {0, -6, 4.4f, 4.4f, 4.2f}, {0, -21, 7, 6.4f, 6.6f}}, linen);
  return body;
}

void Lady(Draft& model) {
  Part& body = Woman(model, scarlet, gold);
  Arm(body, {5.2f, 41, 0, 1.9f}, {11.5f, 43, 4, 1.6f}, {8, 50, 12, 1.3f}, linen);
  Arm(body, {-5.2f, 41, 0, 1.9f}, {-10.5f, 37, 5, 1.6f}, {-6, 39, 13, 1.3f}, linen);
}

// Waves with one arm.
void Greeter(Draft& model) {
  // The material has the colour of her dress.
  Part& body = Woman(model, {navy.r, navy.g, navy.b, 0}, linen);
  Arm(body, {5.2f, 41, 0, 1.9f}, {9.5f, 35, 0, 1.6f}, {5.5f, 31, 4, 1.3f}, linen);
  Part& arm = model.Add("Arm");
  arm.pose.position = Vec3{-5.2f, 41, 0} * 0.001f;
  Arm(arm, {0, 0, 0, 1.9f}, {-6.5f, 5, 0.5f, 1.6f}, {-7.5f, 16, 1, 1.3f}, linen);
}

// Sits 0.034 above the ground, and plays to +z.
void Piper(Draft& model) {
  Part& body = model.Add("Body");
  Flesh(body,
        {{0, 34, -1, 5.2f, 4.2f},
         {0, 41, -0.6f, 5, 4},
         {0, 49, 0, 6.8f, 4.6f},
         {0, 54, 0, 5.6f, 3.4f},
         {0, 56, 0, 2.4f}},
        olive);
  Flesh(body, {{0, 38, -0.8f, 5.5f, 4.5f}, {0, 40, -0.7f, 5.4f, 4.4f}}, leather);
  Head(body, 58, 0.5f);
  OnHead(body, 58, {{0, 60, -2, 3.9f, 3}, {0, 66, -0.5f, 4.4f, 4}}, hair);
  // A hat with a broad brim and a feather.
  OnHead(body, 58, {{0, 64.2f, 0.4f, 8.6f}, {0, 65.4f, 0.3f, 8.2f}}, leather, 10);
  OnHead(body, 58, {{0, 65, 0.3f, 4.7f}, {0, 69.5f, -0.4f, 3.8f}, {0, 71, -0.8f, 1.8f}}, leather);
  OnHead(body, 58,
         {{4.6f, 66, 0, 0.5f}, {6.4f, 71, -2, 0.5f, 1.6f}, {6.2f, 74, -6, 0.4f, 1.4f}, {5, 75, -9, 0.1f}},
         scarlet, 5);
  for (float s : {1.0f, -1.0f}) {
    Flesh(body, {{s * 2.8f, 35, 0, 3.3f}, {s * 4.4f, 35.5f, 12, 2.8f}, {s * 4.6f, 33, 14, 2.5f}}, linen, 6);
    Flesh(body, {{s * 4.6f, 35, 13, 2.6f}, {s * 4.8f, 18, 13.5f, 2.2f}, {s * 5, 2, 13, 2}},
          s > 0 ? linen : scarlet, 6);
    Flesh(body, {{s * 5, 1.8f, 12, 1.9f}, {s * 5.6f, 1.6f, 18, 1.5f}}, leather, 6);
  }
  Arm(body, {6.2f, 52.5f, 0, 2.2f}, {11, 47, 6, 2}, {3.4f, 52, 13, 1.5f}, olive);
  Arm(body, {-6.2f, 52.5f, 0, 2.2f}, {-11, 46, 8, 2}, {-2.6f, 49, 18, 1.5f}, olive);
}

// From the mouth, along -z.
void Flute(Draft& model) {
  Part& part = model.Add("Flute");
  part.Pole(Forward * 0.001f, Forward * -0.021f, 0.0011f, 0.0014f, 6, cane);
  for (float along : {0.003f, 0.0185f})
    part.Pole(Forward * -along, Forward * -(along + 0.0012f), 0.0018f, 0.0018f, 6, gold);
}

const PropList props{{"dancer", Dancer}, {"lady", Lady},     {"piper", Piper},
                     {"flute", Flute},   {"porter", Porter}, {"greeter", Greeter}};

}  // namespace
