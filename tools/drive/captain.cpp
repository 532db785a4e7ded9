/*
 * Gives a ship or a man on foot to a test player for a limited time, and records how long he took.
 * LetCaptainSail reads the device and the seconds, then goes by the next word: a Landsman for a
 * place, the shore or home, a Duellist for a fight, or else a Course round marks. At sea the
 * Quartermaster is handed a function that yields the next Intent; on land WalkAshore plays frame
 * by frame. The results go into the static fields of Captain, which scripts can read.
 */
#include "tools/drive/captain.h"

#include <optional>
#include <utility>

#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_message.h"
#include "tools/drive/duellist.h"
#include "tools/drive/landsman.h"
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

class Course {
 public:
  // The middle is the mean of the start and all marks; the outside of a mark is the side turned
  // away from it.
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
    return Intent{HeadingTo(marks[next] + Outward() * Berth)};
  }

 private:
  static constexpr float Berth = 1.2f, InReach = 4;

  Vec2 Outward() const {
    Vec2 way = marks[next] - middle;
    return way / way.Length();
  }

  // Over the line that leads from the mark away from the course, and not far from it.
  bool Rounds(Vec2 from, Vec2 to) const {
    // With the middle at (0, 0) and the mark at (10, 0), out is (1, 0). A step from (11, -1) to
    // (11.5, 1) ends 1.5 beyond the mark and changes sides of the line, so the mark is rounded,
    // whichever way he crosses.
    Vec2 mark = marks[next], out = Outward(), along{out.y, -out.x};
    float beyond = Dot(to - mark, out);
    return beyond > 0 && beyond < InReach && (Dot(from - mark, along) < 0) != (Dot(to - mark, along) < 0);
  }

  List<Vec2> marks;
  Vec2 middle, last;
  int next = 0;
};

// Ahead of him, abeam and astern.
void LayOutBuoys() {
  int number = 0;
  for (Vec3 way : {Vec3{1.5f, 0, 8}, Vec3{9, 0, 6}, Vec3{6, 0, -2}})
    World::Copy(*Assets::Load<Template>("buoy"), Pose{MyShip()->Owner().Position() + way})
        ->SetName("Buoy_" + ToText(number++));
}

List<Vec2> NextMarks(Words& words) {
  List<Vec2> marks;
  if (words.AtEnd()) {
    // Buoys from an earlier call are used again, so no second set is laid.
    if (!World::Find("Buoy_0")) LayOutBuoys();
    for (Object& buoy : World::Tagged("Buoy")) marks.push_back(PlaceOf(buoy));
  }
  while (!words.AtEnd()) marks.push_back(PlaceOf(*Find(words.Next("a mark"))));
  if (marks.empty()) throw GameError("there is nothing to round");
  return marks;
}

void WalkAshore(Landsman landsman, float most, bool answersQuestions = true) {
  int frames = 0;
  for (; static_cast<float>(frames) < most * Play::FramesPerSecond; ++frames) {
    if (!answersQuestions && V_Message::singletone->IsOpened()) break;
    if (!landsman.Play()) break;
    Play::Frames(1);
  }
  // One more frame passes after the release; it is not counted in the seconds.
  landsman.LetGo();
  Play::Frames(1);
  Captain::seconds = static_cast<float>(frames) / Play::FramesPerSecond;
}

}  // namespace

void LetCaptainSail(Words& words) {
  std::unique_ptr<Hands> hands = Hands::Called(words.Next("keys, pad or buttons"));
  float most = words.NextNumber("the seconds");
  if (words.Peek() == "place") {
    words.Next("place");
    Landsman landsman(std::move(hands), Landsman::Wish::Place);
    landsman.place = words.NextInt("the number of a place");
    return WalkAshore(std::move(landsman), most);
  }
  if (words.Peek() == "ashore" || words.Peek() == "home") {
    bool isHomesick = words.Next("ashore or home") == "home";
    Landsman landsman(std::move(hands), isHomesick ? Landsman::Wish::Home : Landsman::Wish::Task);
    bool answersQuestions = words.Peek() != "unasked";
    if (!answersQuestions)
      words.Next("unasked");
    else if (!words.AtEnd())
      landsman.waves = words.NextInt("the waves of the arena");
    return WalkAshore(std::move(landsman), most, answersQuestions);
  }
  Quartermaster quartermaster(std::move(hands));
  if (words.Peek() == "fight") {
    words.Next("fight");
    Duellist duellist;
    Captain::seconds = quartermaster.Follow([&] { return duellist.Fight(); }, most);
    return;
  }
  Course course(NextMarks(words), PlaceOf(MyShip()->Owner()));
  Captain::seconds = quartermaster.Follow([&] { return course.Follow(PlaceOf(MyShip()->Owner())); }, most);
  // Only a course sets this: after a fight or a walk it still tells of the course before.
  Captain::rounded = course.Rounded();
}
