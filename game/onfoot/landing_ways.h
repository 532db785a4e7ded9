#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

// How to walk about a landing: around trunks, walls and houses, and over those bridges that are whole. It
// looks at the land again and again, for bushes are cut down there, and barrels explode.
class LandingWays : public Component {
 public:
  enum class Passage : char { None, Brambles, Free };

  // Where to go first in order to get there: as far as that can be seen from here. Elsewhere than on a
  // landing that is the place itself.
  static Vec3 NextStep(const Vec3& from, const Vec3& to);
  // Whether somebody can stand there, and walk there from the beach.
  static bool HasRoom(const Vec3& place);

  void OnCreated() override { land = this; }
  void OnFrame() override;

 private:
  // Squares of the land, by their number.
  using Square = int;
  // How far each square is from one of them.
  struct Distances {
    Square to;
    std::vector<int> of;
  };

  static inline Ref<LandingWays> land;

  void Survey(int row);
  void SurveyAll();
  Passage At(Square square) const { return passages[static_cast<size_t>(square)]; }
  bool IsReached(Square square);
  Square NearestFree(const Vec3& place);
  bool SeesOver(const Vec3& from, const Vec3& to) const;
  const Distances& DistancesTo(Square square);
  Distances Measure(Square to) const;

  std::vector<Passage> passages;
  std::vector<Distances> known;  // those asked for last come first
  std::vector<int> fromBeach;
  int nextRow = 0;
};
