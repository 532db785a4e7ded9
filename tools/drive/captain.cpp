#include "tools/drive/captain.h"

#include <cmath>
#include <optional>
#include <utility>

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "tools/drive/hands.h"
#include "tools/drive/play.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

namespace {

// What scripts can expect of his last turn at the helm.
struct Captain : Component {
  static inline int rounded = 0;
  static inline float seconds = 0;

  static void Fields(FieldList& f) {
    f.Shared("rounded", &rounded);
    f.Shared("seconds", &seconds);
  }
};

const ComponentClass<Captain> registered("Captain");

Vec2 PlaceOf(const Object& object) { return {object.Position().x, object.Position().z}; }

// ---- what he wants

struct Intent {
  Vec2 toward;
  float sails = 1;
};

class Course {
 public:
  Course(List<Vec2> places, Vec2 start) : marks(std::move(places)), middle(start), last(start) {
    for (Vec2 mark : marks) middle += mark;
    middle = middle / static_cast<float>(marks.Count() + 1);
  }

  int Rounded() const { return next; }

  // None when all marks are behind him.
  std::optional<Intent> Follow(Vec2 ship) {
    if (next < marks.Count() && Rounds(last, ship)) ++next;
    last = ship;
    if (next == marks.Count()) return {};
    return Intent{marks[next] + Outward() * Berth};
  }

 private:
  static constexpr float Berth = 1.2f, InReach = 4;

  Vec2 Outward() const {
    Vec2 way = marks[next] - middle;
    return way / way.Length();
  }

  // Over the line that leads from the mark away from the course, and not far from it.
  bool Rounds(Vec2 from, Vec2 to) const {
    Vec2 mark = marks[next], out = Outward(), along{out.y, -out.x};
    float beyond = Dot(to - mark, out);
    return beyond > 0 && beyond < InReach && (Dot(from - mark, along) < 0) != (Dot(to - mark, along) < 0);
  }

  List<Vec2> marks;
  Vec2 middle, last;
  int next = 0;
};

// ---- what he does for it

// One thing at a time, as with a mouse.
class Quartermaster {
 public:
  explicit Quartermaster(Hands& hands) : hands(hands) {}

  void Serve(const Ship& ship, const Intent& intent) { Press(Choose(ship, intent)); }
  void LetGo() { Press({}); }

 private:
  static constexpr float OnCourse = 4;      // degrees
  static constexpr float SecondsAhead = 1;  // the ship goes on turning when the rudder is let go

  std::optional<Command> Choose(const Ship& ship, const Intent& intent) {
    float heading = ship.Ship_RotationCurr360;
    float turning = SignedDegrees(heading - std::exchange(lastHeading, heading)) * Play::FramesPerSecond;
    if (ship.Ship_TargetSpeed != intent.sails)
      return ship.Ship_TargetSpeed < intent.sails ? Command::MoreSail : Command::LessSail;

    Vec2 away = PlaceOf(ship.Owner()) - intent.toward;
    float off = SignedDegrees(std::atan2(away.x, away.y) * RadToDeg - heading) - turning * SecondsAhead;
    if (std::abs(off) < OnCourse) return {};
    return off > 0 ? Command::RudderRight : Command::RudderLeft;
  }

  // Between two presses lies a frame without one.
  void Press(std::optional<Command> wanted) {
    if (isDown && wanted == last && Commands::RuleOf(last).test == CommandRule::Hold) return;
    if (!isDown && !wanted) return;
    if (!isDown) last = *wanted;
    isDown = !isDown;
    hands.Put(last, isDown);
  }

  Hands& hands;
  Command last{};  // that he has pressed
  bool isDown = false;
  float lastHeading = B_Core::MyShip->Ship_RotationCurr360;
};

List<Vec2> NextMarks(Words& words) {
  List<Vec2> marks;
  if (words.AtEnd())
    for (Object& buoy : World::Tagged("Buoy")) marks.push_back(PlaceOf(buoy));
  while (!words.AtEnd()) marks.push_back(PlaceOf(*Find(words.Next("a mark"))));
  if (marks.empty()) throw GameError("there is nothing to round");
  return marks;
}

}  // namespace

void LetCaptainSail(Words& words) {
  std::unique_ptr<Hands> hands = Hands::Called(words.Next("keys, pad or buttons"));
  float most = words.NextNumber("the seconds");
  Course course(NextMarks(words), PlaceOf(B_Core::MyShip->Owner()));
  Quartermaster quartermaster(*hands);

  int frames = 0;
  for (; static_cast<float>(frames) < most * Play::FramesPerSecond; ++frames) {
    const Ship& ship = *B_Core::MyShip;
    std::optional<Intent> intent = course.Follow(PlaceOf(ship.Owner()));
    if (!intent) break;
    quartermaster.Serve(ship, *intent);
    Play::Frames(1);
  }
  quartermaster.LetGo();
  Play::Frames(1);
  Captain::rounded = course.Rounded();
  Captain::seconds = static_cast<float>(frames) / Play::FramesPerSecond;
}
