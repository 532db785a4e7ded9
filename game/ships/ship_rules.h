#pragma once

// What a ship works out for itself, from numbers alone.
namespace ShipRules {

// All players of a room find the same id for what stands at the same place of the sea, so that towers need
// none from the network. The yaw is in degrees, from 0 to 360.
int IdOfPlace(float x, float z, float yaw);

// The armour that an opponent gets to share out. It grows with the player's, so that fights stay fights.
struct Match {
  float difficulty = 1;
  int playersArmour = 0;  // of hull and sails together
  int playersLead = 0;    // in hull points
  int hullIndex = 0;      // of the opponent's class
};
int DefenceBudget(const Match& match);

struct Defences {
  int hull = 0, sails = 0, crew = 0;

  bool operator==(const Defences&) const = default;
};
constexpr int DefenceSplits = 5;
// In one of so many ways. A budget below 0 makes a ship softer than bare wood.
Defences SplitDefences(int budget, int split);

// A share of a pool's maximum, to the nearest point, and whether the pool has fallen under it.
int PartOf(float share, int most);
bool IsBelow(int points, float share, int most);
// The same share of another whole. Of what is not empty at least one is left.
int SameShare(int points, int most, int whole);
// For a pool's bar: as long as there is anything left, it is seen.
float ShownShare(int points, int most);
// The share of a crew that outlives any poison, and any fight of a beginner.
constexpr float LastOfCrew = 0.15f;
// The share of a hull and of a crew that one volley takes at the most: nobody is beaten by the first.
constexpr float MostOfVolley = 0.6f;
// The same of a hull when the volley is made for something else.
constexpr float MostOfLightShot = 0.2f;
// The share of a hull that a lesson leaves, at the least.
constexpr float LeftByLesson = 0.55f;
// A ship with less than this share of her sails lies there to be boarded.
constexpr float InRags = 0.15f;
// The next volley may sink a ship with less than this share of her hull.
constexpr float NearlySunk = 0.15f;
// The share of hull and sails that a wreck is raised with.
constexpr float Raised = 0.2f;
// The player is rescued when this much of his `sinkin` is reached.
constexpr float Rescued = 0.3f;
// Ships of a class with this hull break up in every collision, and their wrecks last long.
constexpr int OddHull = 8;

}  // namespace ShipRules
