#pragma once

#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

// How to walk about the land: around trunks, walls and houses, and over those bridges that are whole. It
// looks at the land again and again, for bushes are cut down there, and barrels explode. It knows all of a
// landing, and of an island only what lies around the captain: that goes along with him.
class LandingWays : public Component {
 public:
  enum class Passage : char { None, Brambles, Free };

  // Where to go first in order to get there: as far as that can be seen from here. Elsewhere than ashore
  // that is the place itself. Whoever knows the traps goes around those, too.
  static Vec3 NextStep(const Vec3& from, const Vec3& to, bool knowsTraps = false);
  // How far that is on foot. Only for places that stay: each is measured once.
  static float LengthOfWay(const Vec3& from, const Vec3& to);
  // Whether somebody can stand there, and the captain can come there.
  static bool HasRoom(const Vec3& place);
  // A place to which somebody comes who is stopped there and still steers that way, if it is not far on foot.
  // Of places to both sides, those on that one go first: 1 is the right.
  static std::optional<Vec3> Beyond(const Vec3& from, float yaw, float side);

  void OnCreated() override { land = this; }
  void OnFrame() override;

 private:
  // Squares of the land, by their number from the corner of what is known.
  using Square = int;
  // Of that corner, from the middle of the world.
  struct Corner {
    int column = -62, row = 22;

    bool operator==(const Corner&) const = default;
  };
  // How far each square is from one of them, as seen from the corner of that time.
  struct Distances {
    Corner corner;
    Square to = -1;
    int traps = 0;  // around which it leads: none for whoever does not know them
    std::vector<int> of;
  };

  static inline Ref<LandingWays> land;

  static Vec2 MiddleOf(Square square, Corner corner);
  static Square SquareAt(Vec2 place, Corner corner);
  Vec2 MiddleOf(Square square) const { return MiddleOf(square, corner); }
  Square SquareAt(Vec2 place) const { return SquareAt(place, corner); }

  static Corner CornerAround(const Vec3& captain);

  static bool IsSurveyed();
  void Survey(Square square);
  void SurveyRow(int row);
  void SurveyAll();
  void GoAlong();
  void MoveBy(int columns, int rows);
  Passage At(Square square) const { return passages[static_cast<size_t>(square)]; }
  bool IsReached(Vec2 place);
  Square NearestFree(const Vec3& place);
  template <class Stops>
  bool IsFreeOf(Stops stops, const Vec3& from, const Vec3& to) const;
  bool SeesOver(const Vec3& from, const Vec3& to, bool knowsTraps) const;
  bool IsShownOverCorner(int steps, const Vec3& from, const Vec3& to) const;
  const Distances& DistancesTo(Square square, bool knowsTraps = false);
  Distances Measure(Square to, bool knowsTraps = false);
  void ForgetWays();
  void NoteTraps();
  bool IsTrapped(Square square) const { return trapped[static_cast<size_t>(square)]; }

  Corner corner;
  std::vector<Passage> passages;
  std::vector<char> trapped;  // squares on which somebody springs one of these
  int traps = 0;
  std::vector<Distances> known;  // those asked for last come first
  Distances fromCaptain;         // or from the beach, until he has come
  int nextRow = 0;
  bool hasChanged = false;   // since it has last forgotten all ways
  bool hasMeasured = false;  // in this frame
};
