#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/base/math.h"
#include "engine/scene/ref.h"
#include "game/onfoot/islands/path_guide.h"
#include "tools/drive/hands.h"

class Skeleton;

// The test captain on foot, ashore or on a boarded deck. He is a fair player, not a perfect one: he goes
// where the game leads him, fights who comes, rests at the fire, blocks every second blow that he sees
// coming, and wants nothing but what a player can press. He turns the view with the mouse.
class Landsman {
 public:
  enum class Wish {
    Task,   // what has to be done there, and then home
    Home,   // to his boat
    Place,  // to one of an island's, and to all chests there
  };
  Landsman(std::unique_ptr<Hands> hands, Wish wish) : hands(std::move(hands)), wish(wish) {}

  // In the arena he fights on until he has beaten so many.
  int waves = 0;
  // On an island.
  int place = 0;

  // Before each frame. False as soon as he is back at sea, has fallen, or is at his place.
  bool Play();
  void LetGo();

 private:
  bool AnswersWindow();
  std::optional<Vec3> NextPlace();
  std::optional<Vec3> NextOnIsland() const;
  std::optional<Vec3> FromCrowd();
  bool PointsAtTarget();
  void Fight(const Skeleton& foe);
  void GoTo(const Vec3& place);
  void LookTowards(float yaw);
  bool Blocks();
  void Put(Command command, bool down);

  std::unique_ptr<Hands> hands;
  Wish wish;
  std::map<Command, bool> held;
  std::optional<Vec3> refuge;
  PathGuide paths;
  bool isConfirming = false, wasComing = false, willBlock = false, isResting = false;
  int turnsFor = 0;  // frames, to point his guns
};
