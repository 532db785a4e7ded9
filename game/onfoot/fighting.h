#pragma once

// The numbers of fights on foot.
namespace Fighting {

// How far a blow with the sword carries a man forward, by the number of its clip.
constexpr float LungeOf(int clip) {
  constexpr float lunges[] = {0, 1.5f, 0.5f, 0.5f, 1.5f, 0.5f, 0,    0,    0.5f, 0,
                              0, 0.8f, 0.5f, 0.5f, 0.5f, 0,    0.5f, 0.5f, 0.5f, 0.5f,
                              0, 0.8f, 0.8f, 0.5f, 0.5f, 0.5f, 0.5f, 0.8f, 0.8f};
  constexpr int known = sizeof lunges / sizeof *lunges;
  return clip >= 0 && clip < known ? lunges[clip] : 0;
}

// What a lunge or a stagger of 1 adds to somebody's speed.
constexpr float SpeedOfPush = 1.0f / 60;

// What a blow takes from another fighter, on a middling difficulty. The player's men have what his outfit
// says.
struct Force {
  float least, most;
  constexpr float Usual() const { return (least + most) / 2; }
};
constexpr Force OfMan{7, 14}, OfUndead{25, 42};

// Whether so much health still fills this part of the ring on the ground, from 1 to 6. Whoever stands has
// one.
constexpr bool FillsPart(int part, float health) {
  return health > (part == 1 ? 0 : static_cast<float>(part) * 23.33f);
}

// A number from 0 to 99 decides.
constexpr bool IsParried(int luck, int blockChance) { return luck > blockChance; }

// What a blow does to somebody with such armour.
constexpr float AfterArmour(float blow, int armour) {
  float left = blow - static_cast<float>(armour);
  return left < 2 ? 2 : left;
}

}  // namespace Fighting
