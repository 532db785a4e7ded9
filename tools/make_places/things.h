#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "tools/make_tables/source_file.h"

class Land;

// Where a thing likes to stand.
struct Habit {
  std::string_view name;
  bool onLand, inWater;
  float least, most;  // how far it then is from its edge to the shore
  float likesHeight = 0, likesShelter = 0;
  float leastHeight = 0;  // as a share of the highest hill
};

// What can stand at a place: a line of content/source/things.txt.
struct Thing {
  Piece id;
  int number = 0;         // by which the texts of places know it
  Vec2 size{0.4f, 0.4f};  // across and along its front
  const Habit* habit = nullptr;
  float berth = 0;     // so far before its middle lies the ship that comes here
  float deep = 0.25f;  // its walls and posts end so far below it
  bool lies = false;   // it leans as the ground does
  // Ground that its template has levelled: so wide and deep around this place, up to that height.
  Vec2 paved;
  Vec3 around;

  // It begins on land, and ends in the water ahead.
  bool LeadsOut() const { return habit->onLand && habit->inWater; }
};

class Things {
 public:
  // All of content/source/things.txt, and an island for each piece of land that is one.
  explicit Things(const std::vector<Land>& lands);

  const Thing& Called(const Piece& id) const;
  bool IsQuay(std::string_view id) const;
  // The templates by their numbers, as content has a list of texts.
  std::string Names() const;

  static const Habit& HabitCalled(const Piece& name);
  static bool IsHabit(std::string_view name);

 private:
  void Add(Thing thing, std::string_view role);

  List<Thing> things;
};
