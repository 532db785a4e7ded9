// The captain, and whoever writes him letters. All look along +z and move alike: the legs stand on the
// origin; the coat has its own at the hips, face and lids at the neck. One more person is one more line in
// the table at the end.

#include "tools/shipwright/flesh.h"
#include "tools/shipwright/props.h"

namespace {

const Color gold{1.0f, 0.76f, 0.24f}, linen{0.95f, 0.92f, 0.84f}, leather{0.16f, 0.12f, 0.10f},
    felt{0.13f, 0.13f, 0.17f}, steel{0.62f, 0.66f, 0.70f}, cork{0.82f, 0.62f, 0.38f},
    ember{1.0f, 0.45f, 0.08f}, straw{0.90f, 0.74f, 0.38f}, soot{0.15f, 0.14f, 0.16f};
// Of hair.
const Color brown{0.24f, 0.14f, 0.09f}, black{0.09f, 0.08f, 0.09f}, red{0.62f, 0.25f, 0.08f},
    blond{0.82f, 0.62f, 0.28f}, grey{0.58f, 0.57f, 0.56f}, white{0.90f, 0.89f, 0.86f};
// Of skin.
const Color fair{0.90f, 0.66f, 0.50f}, pale{0.95f, 0.76f, 0.64f}, tanned{0.74f, 0.48f, 0.32f},
    dark{0.44f, 0.27f, 0.18f};
// The factions' coats.
const Color royal{0.13f, 0.28f, 0.58f}, trade{0.18f, 0.42f, 0.20f}, seeker{0.74f, 0.50f, 0.16f},
    border{0.66f, 0.10f, 0.08f}, habit{0.74f, 0.68f, 0.56f}, rescue{0.42f, 0.17f, 0.56f};

struct Person {
  const char* name;
  Color cloth, trim = gold, hair = brown, skin = fair;
  bool isWoman = false;
  float girth = 1;
  bool isRobed = isWoman;  // down to the ground
  // What is put on, one over the other: on the body, and on the head.
  std::vector<void (*)(Part&, const Person&)> worn, head;
};

// ---- bodies

void Legs(Part& part, const Person& p) {
  if (p.isRobed) {
    Flesh(part, {Milli(0, 0, 0, 13, 11), Milli(0, 18, 0, 9.5f, 7.5f), Milli(0, 30, 0, 5.4f, 4.4f)}, p.cloth,
          10);
    return;
  }
  for (float s : {1.0f, -1.0f}) {
    Flesh(part,
          {Milli(s * 4.6f, 13, 0.4f, 2.7f, 2.7f), Milli(s * 3.8f, 21, 0.5f, 3.4f, 3.4f),
           Milli(s * 2.8f, 29, 0, 3.4f, 3.6f)},
          linen);
    Flesh(part,
          {Milli(s * 5.2f, 0, 0, 2.3f, 2.5f), Milli(s * 5, 5, 0, 2.1f, 2.2f),
           Milli(s * 4.7f, 12, 0.2f, 2.9f, 2.9f)},
          leather);
    Flesh(part, {Milli(s * 4.7f, 11.5f, 0.2f, 3.2f, 3.2f), Milli(s * 4.5f, 15.5f, 0.4f, 3.8f, 3.8f)}, brown);
    Flesh(part, {Milli(s * 5.2f, 1.7f, 0, 2.2f, 1.8f), Milli(s * 6.4f, 1.1f, 6, 1.7f, 1.1f)}, leather, 6);
  }
}

// So high, a cut around the body that leaves so much room; lower down the girth counts.
Joint Around(const Person& p, float y, float room = 0) {
  const std::vector<Joint> man{Milli(0, -11, -3, 9.6f, 5), Milli(0, -3, -1.6f, 7.6f, 4.6f),
                               Milli(0, 4, 0, 6, 4.4f),    Milli(0, 13, 0.3f, 7.4f, 5),
                               Milli(0, 18.5f, 0, 8, 4),   Milli(0, 20.6f, 0, 3.4f, 2.8f)};
  const std::vector<Joint> woman{Milli(0, -11, 0, 9, 7),      Milli(0, -3, 0, 6.6f, 5.2f),
                                 Milli(0, 4, 0, 4.7f, 3.8f),  Milli(0, 13, 0.7f, 6, 4.9f),
                                 Milli(0, 18, 0, 6.6f, 3.6f), Milli(0, 20.6f, 0, 2.7f, 2.4f)};
  const std::vector<Joint>& body = p.isWoman ? woman : man;
  size_t i = 1;
  while (i + 1 < body.size() && body[i].place.y < y * 0.001f) ++i;
  const Joint &low = body[i - 1], &high = body[i];
  float share = Clamp01((y * 0.001f - low.place.y) / (high.place.y - low.place.y));
  float girth = Lerp(p.girth, 1.0f, Clamp01((y - 8) / 10));
  Joint cut{Lerp(low.place, high.place, share), Lerp(low.wide, high.wide, share) * girth + room * 0.001f,
            Lerp(low.deep, high.deep, share) * girth + room * 0.001f};
  cut.place.y = y * 0.001f;
  return cut;
}

void Body(Part& part, const Person& p) {
  std::vector<Joint> joints;
  for (float y : {-11.0f, -3.0f, 4.0f, 13.0f, p.isWoman ? 18.0f : 18.5f, 20.6f})
    joints.push_back(Around(p, y));
  Flesh(part, joints, p.cloth);
}

// From the shoulder by the elbow to the hand.
void Arm(Part& part, const Person& p, Vec3 shoulder, Vec3 elbow, Vec3 wrist, Vec3 hand) {
  float thick = p.isWoman ? 0.0019f : 0.0023f;
  Flesh(part, {{shoulder, thick * 1.1f}, {elbow, thick}, {wrist, thick * 0.9f}}, p.cloth, 6);
  Vec3 back = (elbow - wrist).Normalized();
  part.Pole(wrist + back * 0.0018f, wrist - back * 0.0006f, thick * 1.22f, thick * 1.1f, 6, p.trim);
  Ball(part, hand, thick * 0.82f, p.skin);
}

float Shoulder(const Person& p) { return p.isWoman ? 6.0f : 7.4f; }

void FistsOnHips(Part& part, const Person& p) {
  float out = Shoulder(p);
  for (float s : {1.0f, -1.0f})
    Arm(part, p, Milli(s * out, 18.4f, 0), Milli(s * (out + 5.4f), 10.5f, -1.5f),
        Milli(s * (out + 2.2f), 6, 0.8f), Milli(s * (out + 0.6f), 4, 2));
}

void HandsFolded(Part& part, const Person& p) {
  float out = Shoulder(p), front = Around(p, 7).deep * 1000 + 1.8f;
  for (float s : {1.0f, -1.0f})
    Arm(part, p, Milli(s * out, 18.4f, 0), Milli(s * (out + 2.8f), 9, 0), Milli(s * 3.2f, 7, front),
        Milli(s * 1.1f, 7 + s * 0.5f, front + 0.6f));
}

// One hand is raised and holds something, the other one rests on the hip.
const Vec3 Raised = Milli(-9.5f, 14.5f, 7.2f);
void HandRaised(Part& part, const Person& p) {
  float out = Shoulder(p);
  Arm(part, p, Milli(out, 18.4f, 0), Milli(out + 5, 10.5f, -1.5f), Milli(out + 2.2f, 6, 0.8f),
      Milli(out + 0.6f, 4, 2));
  Arm(part, p, Milli(-out, 18.4f, 0), Milli(-out - 3.6f, 9, 0.5f), Milli(-9.8f, 12.6f, 5.8f), Raised);
}

// ---- what is worn

void Belt(Part& part, const Person& p) {
  Flesh(part, {Around(p, 1.6f, 0.5f), Around(p, 4.6f, 0.5f)}, leather);
  part.Box(Milli(0, 3.1f, Around(p, 3.1f).deep * 1000 + 0.3f), Milli(3.2f, 3.4f, 0.8f), gold);
}

// The shirt, between two rows of buttons.
void Shirt(Part& part, const Person&) {
  Flesh(part,
        {Milli(0, 5, 3.6f, 1, 0.9f), Milli(0, 13, 4.2f, 1.9f, 1.1f), Milli(0, 17.5f, 3.6f, 2.4f, 1.6f),
         Milli(0, 21, 1.6f, 2.4f, 1.8f)},
        linen, 6);
}

void Buttons(Part& part, const Person& p) {
  for (float s : {1.0f, -1.0f})
    for (float y : {7.5f, 10.5f, 13.5f})
      Ball(part, Milli(s * (1.6f + y * 0.1f), y, Around(p, y).deep * 930 + 0.2f), 0.0006f, p.trim);
}

void Epaulettes(Part& part, const Person& p) {
  float out = Shoulder(p);
  for (float s : {1.0f, -1.0f})
    Flesh(part, {Milli(s * (out + 0.5f), 18.2f, 0, 3, 2.8f), Milli(s * (out - 0.2f), 20.3f, 0, 2.4f, 2.1f)},
          gold);
}

void Hem(Part& part, const Person& p) {
  Flesh(part, {Around(p, -11.8f, 0.4f), Around(p, -10.4f, 0.4f)}, p.trim);
}

void Sabre(Part& part, const Person&) {
  part.Pole(Milli(-7.2f, 1, 4), Milli(-11, -19, -9), 0.0009f, 0.0006f, 5, leather);
  part.Pole(Milli(-7.2f, 1, 4), Milli(-6.5f, 4.6f, 6.4f), 0.0019f, 0.0006f, 6, gold);
}

// Only the front of it is seen.
void Apron(Part& part, const Person& p) {
  std::vector<Joint> joints;
  for (float y : {-11.0f, -3.0f, 4.0f, 12.0f, 15.5f}) {
    Joint cut = Around(p, y);
    joints.push_back({cut.place + Forward * 0.0012f, cut.wide * (y > 5 ? 0.6f : 0.86f), cut.deep});
  }
  Flesh(part, joints, linen);
  Flesh(part, {Around(p, 3, 0.6f), Around(p, 5, 0.6f)}, Darker(linen, 0.8f));
}

void Shawl(Part& part, const Person& p) {
  Flesh(part, {Around(p, 12, 2.2f), Around(p, 16, 2.6f), Around(p, 18.6f, 1.4f), Around(p, 21, 0.8f)},
        p.trim);
  // The shawl's ends are knotted before the breast.
  for (float s : {1.0f, -1.0f})
    part.Pole(Milli(0, 13.5f, 7), Milli(s * 2.4f, 7, 7), 0.0008f, 0.0017f, 4, Darker(p.trim, 0.85f));
  Ball(part, Milli(0, 13.8f, 7), 0.0014f, Darker(p.trim, 0.85f));
}

void Scarf(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, 18.4f, 0.6f, 4.6f, 4.2f), Milli(0, 20.4f, 0.4f, 5, 4.7f), Milli(0, 22, 0.2f, 4, 3.8f)},
        p.trim);
  Flesh(part,
        {Milli(-3.2f, 7, 6.6f, 1.7f, 0.5f), Milli(-2.6f, 14, 6.2f, 1.6f, 0.6f),
         Milli(-2, 20, 4.4f, 1.4f, 0.8f)},
        Darker(p.trim, 0.88f), 4);
}

// Bars of cork around the body, held by two belts.
void LifeVest(Part& part, const Person& p) {
  constexpr int bars = 10;
  for (int i = 0; i < bars; ++i) {
    float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / bars;
    auto beside = [&](float y) {
      Joint cut = Around(p, y, 0.8f);
      return cut.place + Vec3{std::sin(angle) * cut.wide, 0, std::cos(angle) * cut.deep};
    };
    part.Pole(beside(6), beside(15.5f), 0.0018f, 0.0018f, 6, i % 2 ? cork : Darker(cork, 0.9f));
  }
  for (float y : {7.4f, 12.6f})
    Flesh(part, {Around(p, y, 2.8f), Around(p, y + 1.2f, 2.8f)}, Darker(p.cloth, 0.7f), 10);
}

void Brooch(Part& part, const Person&) {
  part.Pole(Milli(0, 16, 5.2f), Milli(0, 16, 6.2f), 0.0019f, 0.0016f, 8, gold);
  part.Pole(Milli(0, 15.2f, 6.4f), Milli(0, 18.2f, 6.2f), 0.0011f, 0.0001f, 5, ember);
}

void Chain(Part& part, const Person& p) {
  for (int i = -4; i <= 4; ++i) {
    float x = static_cast<float>(i) * 1.2f, y = 10 + static_cast<float>(i * i) * 0.5f;
    Ball(part, Milli(x, y, Around(p, y).deep * 1000 * (1 - std::fabs(x) * 0.03f) + 0.5f), 0.0008f, gold);
  }
  part.Pole(Milli(0, 8.6f, 5.4f), Milli(0, 8.6f, 6.6f), 0.0018f, 0.0018f, 8, gold);
}

void Pearls(Part& part, const Person&) {
  for (int i = -3; i <= 3; ++i) {
    float x = static_cast<float>(i) * 0.9f;
    Ball(part, Milli(x, 18.2f + x * x * 0.2f, 4.1f - x * x * 0.16f), 0.0006f, linen);
  }
}

// The bib of the Order, with a bell on it.
void Tabard(Part& part, const Person& p) {
  std::vector<Joint> joints;
  for (float y : {-11.0f, 4.0f, 13.0f, 18.0f}) {
    Joint cut = Around(p, y);
    joints.push_back({cut.place + Forward * 0.0009f, cut.wide * 0.5f, cut.deep});
  }
  Flesh(part, joints, p.trim);
  part.Pole(Milli(0, 10, 6.5f), Milli(0, 13.4f, 6.5f), 0.0018f, 0.0008f, 6, gold);
  Ball(part, Milli(0, 9.8f, 6.6f), 0.0006f, gold);
}

void Stripes(Part& part, const Person& p) {
  for (float y : {6.0f, 9.5f, 13.0f, 16.5f})
    Flesh(part, {Around(p, y, 0.15f), Around(p, y + 1.6f, 0.15f)}, p.trim);
}

void Patches(Part& part, const Person&) {
  const Color patches[] = {royal, gold, border, trade};
  for (int i = 0; i < 4; ++i)
    part.Box(Milli(static_cast<float>(i) * 3.2f - 4.8f, i % 2 ? 16.2f : 14.2f,
                   6.2f - (i == 0 || i == 3 ? 1.1f : 0)),
             Milli(2.4f, 2.2f, 1), patches[i], i < 2 ? 18 : -18);
}

// ---- what is held

void Letter(Part& part, const Person&) {
  part.Box(Raised + Milli(0.4f, 2.4f, 0.8f), Milli(5.4f, 7, 0.3f), linen, 14);
  part.Pole(Raised + Milli(0.4f, 2.2f, 0.9f), Raised + Milli(0.5f, 2.2f, 1.4f), 0.0009f, 0.0009f, 6, border);
}

void Ruler(Part& part, const Person&) {
  part.Box(Raised + Milli(0, 3, 0.6f), Milli(1.8f, 17, 0.5f), straw, 10);
  for (int i = 0; i < 7; ++i)
    part.Box(Raised + Milli(0.5f, static_cast<float>(i) * 2.2f - 3.5f, 0.9f), Milli(0.8f, 0.35f, 0.2f),
             leather, 10);
}

void Ladle(Part& part, const Person&) {
  part.Pole(Raised + Milli(0, -3, 0), Raised + Milli(0, 8, 1), 0.0005f, 0.0005f, 5, steel);
  Ball(part, Raised + Milli(0, 9, 1.2f), 0.002f, steel);
}

void Lantern(Part& part, const Person&) {
  Vec3 top = Raised + Milli(0, -2, 1.4f);
  part.Pole(top - Up * 0.0055f, top, 0.0022f, 0.0026f, 6, ember);
  part.Pole(top, top + Up * 0.002f, 0.003f, 0.0005f, 6, soot);
  part.Pole(top - Up * 0.0065f, top - Up * 0.0055f, 0.0028f, 0.0028f, 6, soot);
}

// Between two fingers.
void Coin(Part& part, const Person&) {
  part.Pole(Raised + Milli(0.2f, 3, 0.4f), Raised + Milli(0.2f, 3, 1), 0.0024f, 0.0024f, 10, gold);
}

void Chart(Part& part, const Person&) {
  part.Pole(Raised + Milli(-3.6f, 5.6f, 0.5f), Raised + Milli(2.4f, -4, 0.5f), 0.0015f, 0.0015f, 8, linen);
  part.Pole(Raised + Milli(-0.1f, 1.5f, 0.5f), Raised + Milli(-0.8f, 2.6f, 0.5f), 0.0017f, 0.0017f, 8,
            border);
}

// ---- heads

void Features(Part& part, const Person& p) {
  float jaw = p.isWoman ? 0.85f : 1;
  Flesh(part,
        {Milli(0, -1.5f, 0, 2 * jaw, 2), Milli(0, 1, 0.5f, 2.8f * jaw, 3.2f),
         Milli(0, 4, 0.5f, 3.9f * jaw, 4), Milli(0, 9, 0.4f, 4, 4.1f), Milli(0, 12, 0, 2.8f, 2.9f)},
        p.skin);
  part.Pole(Milli(0, 6.4f, 4), Milli(0, 4, p.isWoman ? 4.4f : 4.7f), 0.0004f, 0.0009f * jaw, 4,
            Darker(p.skin, 0.92f));
  for (float s : {1.0f, -1.0f}) {
    part.Box(Milli(s * 1.6f, 6, 4.15f), Milli(1.4f, 0.8f, 0.4f), linen, s * 12);
    part.Box(Milli(s * 1.5f, 6, 4.3f), Milli(0.7f, 0.8f, 0.4f), felt);
  }
}

// Closed, and hanging from the origin.
void Lids(Part& part, const Person& p) {
  for (float s : {1.0f, -1.0f})
    part.Box(Milli(s * 1.6f, -0.5f, 4.35f), Milli(1.5f, 1, 0.7f), Darker(p.skin, 0.85f), s * 12);
}

void SternBrows(Part& part, const Person& p) {
  for (float s : {1.0f, -1.0f})
    part.Pole(Milli(s * 0.7f, 6.9f, 4.4f), Milli(s * 2.7f, 7.3f, 3.7f), 0.0004f, 0.0003f, 4, p.hair);
}

void Smile(Part& part, const Person& p) {
  for (float s : {1.0f, -1.0f}) {
    part.Pole(Milli(s * 0.8f, 7.5f, 4.4f), Milli(s * 2.7f, 7.3f, 3.7f), 0.0003f, 0.0002f, 4, p.hair);
    part.Pole(Milli(0, 1.9f, 3.95f), Milli(s * 1.3f, 2.3f, 3.5f), 0.00035f, 0.0002f, 4,
              p.isWoman ? Color{0.70f, 0.22f, 0.20f} : Darker(p.skin, 0.6f));
  }
}

void Moustache(Part& part, const Person& p) {
  for (float s : {1.0f, -1.0f})
    part.Pole(Milli(0, 3.4f, 4.6f), Milli(s * 3, 2.7f, 4.2f), 0.0008f, 0.0003f, 4, p.hair);
}

void Beard(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, -2.2f, 3.9f, 0.6f, 0.5f), Milli(0, 0.4f, 2.5f, 2.8f, 2.1f), Milli(0, 2.3f, 1.4f, 3.9f, 3)},
        p.hair);
  Moustache(part, p);
}

void LongBeard(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, -8, 5.6f, 0.7f, 0.6f), Milli(0, -4, 4.6f, 2.6f, 1.5f), Milli(0, 0.4f, 2.5f, 3.4f, 2.3f),
         Milli(0, 2.6f, 1.4f, 4, 3.1f)},
        p.hair);
  Moustache(part, p);
}

// Under a hat.
void HairBehind(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, -3.5f, -4.6f, 0.7f, 0.7f), Milli(0, 1.5f, -2.6f, 3, 1.8f), Milli(0, 5, -1.3f, 4.4f, 3.4f),
         Milli(0, 9, -0.7f, 4.5f, 3.9f)},
        p.hair);
}

void ShortHair(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, 2.5f, -2, 3.4f, 2.2f), Milli(0, 6, -1.2f, 4.4f, 3.4f), Milli(0, 9.6f, -0.6f, 4.6f, 4)},
        p.hair);
  Flesh(part,
        {Milli(0, 9.2f, 0, 4.7f, 4.8f), Milli(0, 12, -0.1f, 4.2f, 4.3f), Milli(0, 13.8f, -0.6f, 2.2f, 2.2f)},
        p.hair);
}

// Combed over to one side.
void Parting(Part& part, const Person& p) {
  part.Pole(Milli(-3.4f, 11.4f, 3), Milli(2.2f, 9.4f, 4.4f), 0.0009f, 0.0016f, 5, p.hair);
  part.Pole(Milli(2, 9.5f, 4.3f), Milli(4.4f, 7.4f, 2.4f), 0.0016f, 0.0005f, 5, p.hair);
}

void LongHair(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, -7, -3, 4, 1.8f), Milli(0, 0, -2.2f, 5.4f, 2.9f), Milli(0, 5, -1.2f, 5, 3.5f),
         Milli(0, 9.6f, -0.6f, 4.8f, 4)},
        p.hair);
  Flesh(part,
        {Milli(0, 9.2f, 0, 4.8f, 4.8f), Milli(0, 12, -0.1f, 4.3f, 4.3f), Milli(0, 13.8f, -0.6f, 2.2f, 2.2f)},
        p.hair);
}

void Bun(Part& part, const Person& p) {
  ShortHair(part, p);
  Ball(part, Milli(0, 14.6f, -2), 0.0028f, Darker(p.hair, 0.9f));
}

// What has been pinned up in an hour.
void HighHair(Part& part, const Person& p) {
  ShortHair(part, p);
  Flesh(part,
        {Milli(0, 9.6f, -0.4f, 5, 4.9f), Milli(0, 13, -0.8f, 5.4f, 5), Milli(0, 17.5f, -1.4f, 4.6f, 4.2f),
         Milli(0, 19.6f, -1.8f, 2.2f, 2.2f)},
        p.hair);
  for (float s : {1.0f, -1.0f})
    for (float y : {1.5f, 4.5f, 7.5f}) Ball(part, Milli(s * 4.7f, y, -0.8f), 0.0016f, p.hair);
  Ball(part, Milli(-2.4f, 14.5f, 3.4f), 0.0011f, gold);
}

void Tonsure(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, 3, -1.8f, 3.7f, 2.6f), Milli(0, 6.5f, -1, 4.7f, 3.7f), Milli(0, 9.6f, -0.2f, 4.7f, 4.5f),
         Milli(0, 10.8f, -0.2f, 3.9f, 3.9f)},
        p.hair);
}

// ---- on the head

void Tricorne(Part& part, const Person& p) {
  Flesh(part, {Milli(0, 8.6f, 0, 4.7f, 4.9f), Milli(0, 11.6f, 0, 4.4f, 4.5f), Milli(0, 13.2f, 0, 2.6f, 2.8f)},
        felt);
  // The brim is turned up between three corners.
  constexpr int steps = 12;
  auto brim = [](int step, float out) {
    float angle = 2 * Pi * static_cast<float>(step) / steps, corner = 0.5f + 0.5f * std::cos(angle * 3);
    float reach = Lerp(4.3f, 5.7f + 3.6f * corner * corner, out), y = Lerp(8.4f, 13 - 3.4f * corner, out);
    return Milli(std::sin(angle) * reach, y, std::cos(angle) * reach);
  };
  for (int i = 0; i < steps; ++i) {
    for (float facing : {1.0f, -1.0f}) {
      Vec3 out = (brim(i, 0) - Milli(0, 12, 0)) * facing;
      part.Face({brim(i, 0), brim(i + 1, 0), brim(i, 1)}, out, felt);
      part.Face({brim(i + 1, 0), brim(i + 1, 1), brim(i, 1)}, out, felt);
    }
    part.Pole(brim(i, 1), brim(i + 1, 1), 0.00045f, 0.00045f, 4, p.trim);
  }
}

void Feather(Part& part, const Person&) {
  Flesh(part,
        {Milli(3.8f, 11.5f, 2, 0.3f, 0.3f), Milli(5, 15, -1.5f, 0.7f, 1.7f),
         Milli(5.4f, 15.6f, -6, 0.7f, 1.6f), Milli(5.6f, 13, -10, 0.2f, 0.2f)},
        linen, 6);
}

void Kerchief(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, 8.2f, 0, 4.8f, 4.9f), Milli(0, 11.8f, -0.2f, 4.5f, 4.6f), Milli(0, 13.9f, -0.6f, 2, 2.1f)},
        p.trim);
  Ball(part, Milli(-4.6f, 8.8f, -1.6f), 0.0013f, Darker(p.trim, 0.85f));
  for (float y : {2.5f, 4.5f})
    part.Pole(Milli(-4.6f, 8.6f, -1.8f), Milli(-6.6f, y, -3), 0.0006f, 0.0013f, 4, Darker(p.trim, 0.85f));
}

void Beret(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, 8.8f, 0, 4.8f, 4.9f), Milli(0, 10.4f, 0, 5, 5), Milli(-0.6f, 12, 0, 7.4f, 6.6f),
         Milli(-1, 14, -0.6f, 5.8f, 5.4f), Milli(-1, 14.8f, -1, 2, 2)},
        Darker(p.cloth, 0.7f));
}

void KnittedCap(Part& part, const Person& p) {
  Flesh(part, {Milli(0, 8.2f, 0, 5.3f, 5.4f), Milli(0, 10.6f, 0, 5.3f, 5.4f)}, Darker(p.trim, 0.85f), 10);
  Flesh(part,
        {Milli(0, 10.5f, 0, 5, 5.1f), Milli(0, 13.4f, -0.3f, 4.2f, 4.3f), Milli(0, 15.2f, -0.6f, 1.4f, 1.4f)},
        p.trim);
  Ball(part, Milli(0, 15.8f, -0.6f), 0.0015f, linen);
}

void CooksCap(Part& part, const Person&) {
  Flesh(part, {Milli(0, 8.8f, 0, 4.8f, 4.9f), Milli(0, 12, 0, 4.8f, 4.9f)}, Darker(linen, 0.92f), 10);
  Flesh(part,
        {Milli(0, 12, 0, 5, 5), Milli(0, 14, -0.2f, 6.4f, 6.2f), Milli(0, 17, -0.4f, 5.8f, 5.6f),
         Milli(0, 18.4f, -0.4f, 3, 3)},
        linen, 10);
}

void StrawHat(Part& part, const Person& p) {
  Flesh(part, {Milli(0, 9, 0, 9.6f, 9.2f), Milli(0, 9.7f, 0, 9, 8.6f)}, straw, 12);
  Flesh(part, {Milli(0, 9.7f, 0, 5, 5), Milli(0, 11.2f, 0, 4.9f, 4.9f)}, p.trim, 10);
  Flesh(part, {Milli(0, 11.2f, 0, 4.8f, 4.8f), Milli(0, 14, 0, 4, 4), Milli(0, 14.8f, 0, 2, 2)}, straw, 10);
}

// It frames the face, and falls on the shoulders.
void Hood(Part& part, const Person& p) {
  Flesh(part,
        {Milli(0, -5, -2, 7, 3.6f), Milli(0, 2, -1.6f, 5.4f, 3.8f), Milli(0, 8, -0.9f, 5.3f, 4.4f),
         Milli(0, 12, -0.4f, 4.8f, 4.8f), Milli(0, 14.6f, -1, 2.4f, 2.4f)},
        Darker(p.cloth, 0.8f));
}

// White linen below the veil.
void Veil(Part& part, const Person& p) {
  Flesh(part, {Milli(0, 8.6f, 0.1f, 4.6f, 4.7f), Milli(0, 11.4f, 0, 4.2f, 4.5f)}, linen);
  Flesh(part, {Milli(0, -4, 0.6f, 5, 3.6f), Milli(0, -1, 0, 3.6f, 3.2f), Milli(0, 2, -0.6f, 4.5f, 3.4f)},
        linen);
  Hood(part, p);
}

void Spectacles(Part& part, const Person&) {
  constexpr int sides = 8;
  auto rim = [](float s, int i) {
    float angle = 2 * Pi * static_cast<float>(i) / sides;
    return Milli(s * 1.65f + std::sin(angle) * 1.35f, 5.9f + std::cos(angle) * 1.25f, 5);
  };
  for (float s : {1.0f, -1.0f}) {
    for (int i = 0; i < sides; ++i) part.Pole(rim(s, i), rim(s, i + 1), 0.00022f, 0.00022f, 4, gold);
    part.Pole(Milli(s * 3, 6.2f, 5), Milli(s * 4.2f, 6.4f, 0.5f), 0.0002f, 0.0002f, 4, gold);
  }
  part.Pole(Milli(0.4f, 6.2f, 5), Milli(-0.4f, 6.2f, 5), 0.0002f, 0.0002f, 4, gold);
}

// Behind the ear, where whoever writes all day can find it.
void Quill(Part& part, const Person&) {
  Flesh(
      part,
      {Milli(-4.4f, 5, 3, 0.2f, 0.2f), Milli(-5.2f, 9, -0.5f, 0.4f, 1.2f), Milli(-6.2f, 14, -4, 0.2f, 0.4f)},
      linen, 4);
}

void Earrings(Part& part, const Person&) {
  for (float s : {1.0f, -1.0f}) Ball(part, Milli(s * 4.4f, 3, 1.4f), 0.0008f, gold);
}

// Whoever has stood beside guns for forty years hears no more without it.
void EarTrumpet(Part& part, const Person&) {
  Flesh(part,
        {Milli(-4, 4.6f, 0.6f, 0.6f, 0.6f), Milli(-7, 6.6f, 2, 0.9f, 0.9f),
         Milli(-10, 9.6f, 3.6f, 1.8f, 1.8f), Milli(-11.6f, 11.6f, 4.4f, 3.4f, 3.4f)},
        gold, 10);
}

void Eyepatch(Part& part, const Person&) {
  part.Box(Milli(1.6f, 5.9f, 4.6f), Milli(2.3f, 2, 0.5f), felt, 12);
  part.Pole(Milli(2.6f, 6.8f, 4.3f), Milli(4.4f, 8, 1), 0.0002f, 0.0002f, 4, felt);
  part.Pole(Milli(0.6f, 6.8f, 4.7f), Milli(-3.6f, 8.4f, 3), 0.0002f, 0.0002f, 4, felt);
}

// ---- who they are

const Person people[] = {{.name = "captain",
                          .cloth = {0.62f, 0.12f, 0.12f},
                          .worn = {FistsOnHips, Hem, Belt, Shirt, Buttons, Epaulettes, Sabre},
                          .head = {SternBrows, HairBehind, Beard, Tricorne, Feather}},
                         // The Kingdom.
                         {.name = "people/clerk",
                          .cloth = royal,
                          .trim = linen,
                          .hair = red,
                          .skin = pale,
                          .worn = {HandRaised, Shirt, Buttons, Letter},
                          .head = {Smile, ShortHair, Parting, Spectacles, Quill}},
                         {.name = "people/lieutenant",
                          .cloth = royal,
                          .hair = blond,
                          .worn = {HandsFolded, Hem, Belt, Shirt, Buttons, Epaulettes},
                          .head = {Smile, HairBehind, Tricorne}},
                         {.name = "people/lady",
                          .cloth = royal,
                          .hair = white,
                          .skin = pale,
                          .isWoman = true,
                          .worn = {HandRaised, Pearls, Buttons, Letter},
                          .head = {SternBrows, Smile, HighHair, Earrings}},
                         {.name = "people/architect",
                          .cloth = Darker(royal, 0.7f),
                          .trim = straw,
                          .hair = grey,
                          .isWoman = true,
                          .worn = {HandRaised, Shirt, Belt, Chart},
                          .head = {Smile, Bun, Spectacles, Quill}},
                         // The Traders.
                         {.name = "people/widow",
                          .cloth = soot,
                          .trim = {0.30f, 0.29f, 0.33f},
                          .hair = grey,
                          .skin = pale,
                          .isWoman = true,
                          .worn = {HandsFolded, Shawl},
                          .head = {Smile, ShortHair, Hood}},
                         {.name = "people/merchant",
                          .cloth = trade,
                          .hair = black,
                          .skin = tanned,
                          .girth = 1.35f,
                          .worn = {FistsOnHips, Belt, Shirt, Chain},
                          .head = {Smile, ShortHair, Moustache, Beret}},
                         {.name = "people/rich-man",
                          .cloth = Darker(trade, 0.75f),
                          .trim = {0.44f, 0.30f, 0.18f},
                          .hair = white,
                          .girth = 1.2f,
                          .worn = {HandsFolded, Shirt, Buttons, Shawl},
                          .head = {SternBrows, Tonsure, Beard, Spectacles}},
                         {.name = "people/weigher",
                          .cloth = trade,
                          .trim = linen,
                          .hair = red,
                          .isWoman = true,
                          .worn = {FistsOnHips, Apron},
                          .head = {Smile, Bun, Parting}},
                         // The pirates.
                         {.name = "people/pirate-queen",
                          .cloth = soot,
                          .trim = border,
                          .hair = black,
                          .skin = tanned,
                          .isWoman = true,
                          .worn = {FistsOnHips, Belt, Shirt, Buttons, Epaulettes, Sabre},
                          .head = {SternBrows, Smile, LongHair, Kerchief, Earrings}},
                         {.name = "people/pirate",
                          .cloth = linen,
                          .trim = {0.24f, 0.26f, 0.34f},
                          .hair = black,
                          .skin = dark,
                          .girth = 1.15f,
                          .worn = {FistsOnHips, Stripes, Belt, Sabre},
                          .head = {SternBrows, HairBehind, Beard, Kerchief, Eyepatch}},
                         {.name = "people/grandmother",
                          .cloth = {0.36f, 0.24f, 0.32f},
                          .trim = {0.62f, 0.52f, 0.44f},
                          .hair = white,
                          .isWoman = true,
                          .girth = 1.15f,
                          .worn = {HandsFolded, Shawl, Patches},
                          .head = {Smile, Bun, Spectacles}},
                         // Pirates who have retired, and teach.
                         {.name = "people/boatswain",
                          .cloth = linen,
                          .trim = {0.20f, 0.32f, 0.50f},
                          .hair = white,
                          .skin = tanned,
                          .girth = 1.2f,
                          .worn = {HandsFolded, Stripes, Belt},
                          .head = {SternBrows, Smile, Tonsure, LongBeard, Earrings}},
                         {.name = "people/gunner",
                          .cloth = {0.42f, 0.16f, 0.12f},
                          .trim = soot,
                          .hair = white,
                          .skin = tanned,
                          .isWoman = true,
                          .girth = 1.2f,
                          .worn = {FistsOnHips, Apron, Belt},
                          .head = {SternBrows, Smile, HairBehind, Kerchief, EarTrumpet}},
                         {.name = "people/smuggler",
                          .cloth = {0.20f, 0.26f, 0.24f},
                          .trim = {0.52f, 0.40f, 0.62f},
                          .hair = grey,
                          .skin = dark,
                          .worn = {HandRaised, Hem, Buttons, Scarf, Coin},
                          .head = {Smile, ShortHair, Moustache, Beret, Earrings}},
                         // The Seekers.
                         {.name = "people/mapmaker",
                          .cloth = seeker,
                          .trim = leather,
                          .hair = black,
                          .skin = dark,
                          .isWoman = true,
                          .worn = {HandRaised, Shirt, Belt, Chart},
                          .head = {Smile, LongHair, Spectacles}},
                         {.name = "people/insurer",
                          .cloth = Darker(seeker, 0.75f),
                          .trim = leather,
                          .hair = black,
                          .skin = pale,
                          .worn = {HandRaised, Shirt, Buttons, Letter},
                          .head = {Smile, ShortHair, Parting, Moustache}},
                         {.name = "people/cook",
                          .cloth = seeker,
                          .trim = linen,
                          .isWoman = true,
                          .girth = 1.4f,
                          .worn = {HandRaised, Apron, Ladle},
                          .head = {SternBrows, Smile, ShortHair, CooksCap}},
                         {.name = "people/teacher",
                          .cloth = {0.34f, 0.40f, 0.34f},
                          .trim = seeker,
                          .hair = brown,
                          .isWoman = true,
                          .worn = {HandsFolded, Buttons, Scarf},
                          .head = {Smile, Bun, Parting, Earrings}},
                         // Black Flame.
                         {.name = "people/keeper",
                          .cloth = soot,
                          .trim = ember,
                          .hair = red,
                          .skin = pale,
                          .isWoman = true,
                          .worn = {HandRaised, Belt, Brooch, Lantern},
                          .head = {Smile, LongHair, Hood}},
                         {.name = "people/ember-seller",
                          .cloth = soot,
                          .trim = ember,
                          .hair = brown,
                          .girth = 1.15f,
                          .worn = {HandRaised, Belt, Brooch, Lantern},
                          .head = {Smile, ShortHair, Parting, Beard}},
                         {.name = "people/old-keeper",
                          .cloth = soot,
                          .trim = {0.66f, 0.28f, 0.10f},
                          .hair = white,
                          .isWoman = true,
                          .girth = 1.2f,
                          .worn = {HandsFolded, Shawl},
                          .head = {Smile, Bun, Earrings}},
                         {.name = "people/northern-keeper",
                          .cloth = soot,
                          .trim = {0.56f, 0.36f, 0.24f},
                          .hair = blond,
                          .skin = pale,
                          .worn = {HandsFolded, Belt, Shawl},
                          .head = {SternBrows, HairBehind, LongBeard, KnittedCap}},
                         // The Dominion.
                         {.name = "people/surveyor",
                          .cloth = border,
                          .trim = linen,
                          .hair = grey,
                          .skin = pale,
                          .worn = {HandRaised, Shirt, Buttons, Ruler},
                          .head = {SternBrows, Smile, Tonsure, Spectacles}},
                         {.name = "people/commander",
                          .cloth = border,
                          .hair = blond,
                          .isWoman = true,
                          .worn = {FistsOnHips, Belt, Buttons, Epaulettes},
                          .head = {SternBrows, Smile, HairBehind, Tricorne}},
                         {.name = "people/major",
                          .cloth = Darker(border, 0.8f),
                          .trim = linen,
                          .hair = grey,
                          .skin = tanned,
                          .isWoman = true,
                          .girth = 1.2f,
                          .worn = {HandRaised, Belt, Buttons, Epaulettes, Ruler},
                          .head = {SternBrows, Smile, Bun}},
                         {.name = "people/colonel",
                          .cloth = border,
                          .hair = white,
                          .worn = {HandsFolded, Hem, Belt, Buttons, Epaulettes},
                          .head = {Smile, HairBehind, Moustache, Tricorne}},
                         // The Order.
                         {.name = "people/monk",
                          .cloth = habit,
                          .trim = linen,
                          .hair = brown,
                          .girth = 1.25f,
                          .isRobed = true,
                          .worn = {HandsFolded, Tabard},
                          .head = {Smile, Tonsure}},
                         {.name = "people/nun",
                          .cloth = habit,
                          .trim = linen,
                          .skin = tanned,
                          .isWoman = true,
                          .worn = {HandsFolded, Tabard},
                          .head = {Smile, Veil}},
                         {.name = "people/old-brother",
                          .cloth = Darker(habit, 0.85f),
                          .trim = linen,
                          .hair = white,
                          .isRobed = true,
                          .worn = {HandsFolded, Tabard},
                          .head = {Smile, Tonsure, LongBeard}},
                         // The Protectorate.
                         {.name = "people/rescuer",
                          .cloth = rescue,
                          .trim = linen,
                          .hair = blond,
                          .isWoman = true,
                          .worn = {FistsOnHips, LifeVest},
                          .head = {Smile, LongHair, KnittedCap}},
                         {.name = "people/aunt",
                          .cloth = rescue,
                          .trim = {0.86f, 0.46f, 0.30f},
                          .hair = grey,
                          .skin = pale,
                          .isWoman = true,
                          .girth = 1.25f,
                          .worn = {HandsFolded, Buttons, Scarf},
                          .head = {SternBrows, Smile, Bun, Spectacles}},
                         {.name = "people/lookout",
                          .cloth = rescue,
                          .trim = {0.30f, 0.52f, 0.56f},
                          .hair = black,
                          .skin = dark,
                          .isWoman = true,
                          .worn = {HandRaised, Belt, Scarf, Lantern},
                          .head = {Smile, LongHair, KnittedCap}},
                         // Whoever belongs to nobody.
                         {.name = "people/fisherman",
                          .cloth = {0.24f, 0.36f, 0.42f},
                          .trim = {0.80f, 0.66f, 0.40f},
                          .hair = grey,
                          .skin = tanned,
                          .worn = {FistsOnHips, Scarf, Belt},
                          .head = {Smile, HairBehind, Beard, KnittedCap}},
                         {.name = "people/fisherwoman",
                          .cloth = {0.26f, 0.42f, 0.46f},
                          .trim = {0.86f, 0.42f, 0.28f},
                          .skin = tanned,
                          .isWoman = true,
                          .worn = {HandsFolded, Apron},
                          .head = {Smile, LongHair, StrawHat}}};

void Build(Draft& model, const Person& p) {
  Legs(model.Add("Legs"), p);
  Part &coat = model.Add("Coat"), &face = model.Add("Face"), &lids = model.Add("Lids");
  coat.pose.position = Milli(0, 28, 0);
  face.pose.position = Milli(0, 49.5f, 0);
  lids.pose.position = Milli(0, 56, -1);  // open
  Body(coat, p);
  for (auto putOn : p.worn) putOn(coat, p);
  Features(face, p);
  for (auto putOn : p.head) putOn(face, p);
  Lids(lids, p);
}

std::vector<Prop> All() {
  std::vector<Prop> all;
  for (const Person& person : people)
    all.push_back({person.name, [&person](Draft& model) { Build(model, person); }});
  return all;
}

const PropList props(All());

}  // namespace
