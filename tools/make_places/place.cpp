/*
 * Turns the lines of one entry into the things of a location file, with a position, a turn and a
 * size for each. Every line goes through Add, which either hides loot or makes a wish. A wish gets
 * its spot from FindSpot or from the line itself, WhyNot has the last word on it, and Put writes
 * it down. What has been put is remembered as circles in taken and as paving in the site, and both
 * limit whatever comes later, so the order of the lines matters. Quays therefore come first, along
 * with the water that their ship needs.
 */
#include "tools/make_places/place.h"

#include <algorithm>

#include "engine/base/text.h"

namespace {

const Land* IsleOf(const Record& head, const std::vector<Land>& lands) {
  const Piece* isle = head.Find("isle");
  if (!isle) return nullptr;
  for (const Land& land : lands)
    if (!land.IsTile() && land.Name() == isle->text) return &land;
  isle->Fail("no island of lands.txt is called " + isle->text);
}

// The default counts only when the setting is missing; one that is there has to be a number.
float NumberOf(const Record& record, std::string_view name, float otherwise) {
  const Piece* value = record.Find(name);
  return value ? *ParseFloat(value->Fraction()) : otherwise;
}

// The same place always comes out the same, and a new line moves none of the others.
unsigned SeedOf(const std::string& name) {
  unsigned seed = 7;
  for (char letter : name) seed = seed * 31 + static_cast<unsigned char>(letter);
  return seed;
}

// Adding 0 turns a negative zero into a plain one: -0.04 rounds to -0, which would otherwise be
// printed with its sign.
std::string Tenths(float number) { return ToText(std::round(number * 10) / 10 + 0.0f); }

Vec2 Turned(Vec2 place, float degrees) {
  Vec3 turned = Quat::Yaw(degrees) * Vec3{place.x, 0, place.y};
  return {turned.x, turned.z};
}

// The upper end is written one higher, so 40-90 becomes ^40^91. A single 5 is first and last piece
// at once and becomes ^5^6.
std::string Range(const Piece& value) {
  List<Piece> ends = value.Split('-');
  int least = *ParseInt(ends[0].Whole()), most = *ParseInt(ends.back().Whole());
  return "^" + ToText(least) + "^" + ToText(most + 1);
}

}  // namespace

// The site is made from head, so head has to stay declared before it in the class.
Place::Place(const List<Piece>& entry, const Things& things, const std::vector<Land>& lands)
    : head(ReadRecord({entry[0]})), things(things), site(IsleOf(head, lands), NumberOf(head, "size", 1)) {
  for (const auto& [name, value] : head.settings)
    if (name.text != "isle" && name.text != "size" && name.text != "like")
      name.Fail("\"" + name.text + "\" is none of: isle size like");
  // The sea shows these again and again.
  if (head.id.text.starts_with("loc_")) {
    file.leastSize = 0.85f;
    file.greatestSize = 1.15f;
    file.turn = 40;
  }
  if (const Piece* isle = head.Find("isle")) {
    float size = NumberOf(head, "size", 1);
    Piece id = *isle;
    id.text = "isle-" + id.text;
    file.things.push_back({.kind = things.Called(id).number, .scale = Vec3{1, 1, 1} * size});
  }
  // A town grows around its quay, and nothing may be in a ship's way.
  List<Record> lines;
  for (int i = 1; i < entry.Count(); ++i) lines.push_back(ReadRecord({entry[i]}));
  // The sort is stable because the order as written still counts: each thing is set around those
  // before it, and "beside" means the one put last.
  std::ranges::stable_partition(lines, [&](const Record& line) { return things.IsQuay(line.id.text); });
  for (const Record& line : lines) Add(line);
}

void Place::Add(const Record& line) {
  const Piece* model = head.Find("like");
  // The seed comes from the name of the place, or of the one it is like, and the name of the
  // thing. Two places with the same "like" thus draw the same numbers for the same thing.
  chance = Chance(SeedOf((model ? *model : head.id).text + line.id.text));
  if (line.id.text == "chest" || line.id.text == "barrel") return Hide(line);
  // It gets neither a position nor a circle, so it is in the way of nothing.
  if (line.id.text == "colossus") return file.things.push_back({.kind = LocationFile::Colossus});
  Wish wish{line, &things.Called(line.id)};
  // This is the habit from the list of things; a habit named on the line replaces it, and the last
  // one named counts.
  wish.habit = wish.thing->habit;
  int count = 1;
  for (const auto& [name, value] : line.settings) {
    constexpr std::string_view others[] = {"palms", "at", "facing", "class", "beside"};
    if (Things::IsHabit(name.text))
      wish.habit = &Things::HabitCalled(name);
    else if (name.text == "count")
      count = *ParseInt(value.Whole());
    else if (name.text == "size")
      wish.size = *ParseFloat(value.Fraction());
    else if (std::ranges::find(others, name.text) == std::end(others))
      name.Fail("\"" + name.text +
                "\" is none of: count size palms at facing class beside, nor a place to stand");
  }
  // AddOne takes a copy, so when one thing had to shrink, the next starts at the full size again.
  for (; count > 0; --count) AddOne(wish);
  if (const Piece* palms = line.Find("palms")) {
    Piece around = *palms;
    // With palms=3 this reads as the line "palm beside size=0.65 count=3". Since each palm becomes
    // the latest thing in its turn, the next one gathers around it.
    around.text = "palm beside size=0.65 count=" + palms->text;
    Add(ReadRecord({around}));
  }
}

// Where a ship can take it aboard.
void Place::Hide(const Record& line) {
  static const Habit inReach{"in-reach", false, true, 0.5f, 1.8f, 0, 3};
  static const Thing floats{.size = {0.3f, 0.3f}, .habit = &inReach};
  std::string word;
  int odds = 100;
  for (const auto& [name, value] : line.settings) {
    // Each kind of content overwrites the word, so the last one named counts. With goods=Rum/1-4
    // and chance=50 the finished word is byID^Rum^1^5^50.
    if (name.text == "gold") {
      word = "Сундук_Пиастры" + Range(value);
    } else if (name.text == "doubloons") {
      word = "Сундук_Золото" + Range(value);
    } else if (name.text == "goods") {
      List<Piece> parts = value.Parts(2, "shaped like Rum/1-4");
      word = "byID^" + parts[0].text + Range(parts[1]);
    } else if (name.text == "chance") {
      odds = *ParseInt(value.Whole());
    } else {
      name.Fail("\"" + name.text + "\" is none of: gold doubloons goods chance");
    }
  }
  if (word.empty()) line.id.Fail("what is in it? gold=40-90, doubloons=2-5 or goods=Rum/1-4");
  Wish wish{line, &floats, &inReach};
  Spot spot = BestSpot(wish);
  // This does not go through Put, so the loot does not become the latest thing that "beside"
  // refers to.
  taken.push_back({spot.place, 0.2f, "would lie on the " + line.id.text});
  file.things.push_back({.kind = LocationFile::Loot,
                         .position = {spot.place.x, 0, spot.place.y},
                         .word = word + "^" + ToText(odds)});
}

// Without "at" the thing may move and shrink until it fits. With "at" it stands exactly there or
// fails, and the message then carries advice.
void Place::AddOne(Wish wish) {
  const Piece* at = wish.line.Find("at");
  if (!at) {
    Spot spot = BestSpot(wish);
    return Put(wish, spot, NumberOf(wish.line, "facing", spot.seaward));
  }
  List<Piece> numbers = at->Parts(2, "a place such as 1.5/-2: to the right, and ahead");
  Spot spot = site.SpotAt({*ParseFloat(numbers[0].Fraction()), *ParseFloat(numbers[1].Fraction())});
  float yaw = NumberOf(wish.line, "facing", spot.seaward);
  if (std::string fault = WhyNot(wish, spot, yaw); !fault.empty())
    wish.line.id.Fail(head.id.text + ": the " + wish.line.id.text + " " + fault + Advice(wish, spot, yaw));
  Put(wish, spot, yaw);
}

std::string Place::Advice(Wish wish, const Spot& wanted, float yaw) const {
  auto away = [&](const Spot& spot) { return (spot.place - wanted.place).Length(); };
  const Spot* nearest = nullptr;
  // The distance is compared first, so the costlier WhyNot runs only for spots that would be
  // nearer than the best so far.
  for (const Spot& spot : site.Spots())
    if ((!nearest || away(spot) < away(*nearest)) && Likes(wish, spot) &&
        WhyNot(wish, spot, spot.seaward).empty())
      nearest = &spot;
  std::string advice;
  if (nearest) advice = "; there is room at=" + Tenths(nearest->place.x) + "/" + Tenths(nearest->place.y);
  // The wish is a copy and may shrink here. Its limit is half the size it came with, so a size of
  // 1 is tried at 0.9, 0.8 and so on towards 0.5.
  for (float step = 0.1f, least = wish.size / 2; (wish.size -= step) > least;)
    if (WhyNot(wish, wanted, yaw).empty()) return advice + "; here it fits with size=" + Tenths(wish.size);
  return advice;
}

// Where there is little room it becomes smaller.
Spot Place::BestSpot(Wish& wish) {
  constexpr float least = 0.6f, step = 0.9f;
  // A size of 1 is tried at 1, 0.9, 0.81, 0.729 and 0.656; the next would be 0.59 and below the
  // limit. The wish is a reference, so the caller puts the thing at the size that was found to
  // fit.
  for (float wanted = wish.size; wish.size > wanted * least; wish.size *= step)
    if (std::optional<Spot> found = FindSpot(wish)) return *found;
  wish.line.id.Fail(head.id.text + ": there is no room for the " + wish.line.id.text + " " +
                    std::string(wish.habit->name) + "; the land is too steep there, or too full");
}

bool Place::Likes(const Wish& wish, const Spot& spot) const {
  const Habit& habit = *wish.habit;
  // A habit with both flags means the shoreline itself, where the thing's own extent does not
  // count.
  if (habit.onLand && habit.inWater) return std::fabs(spot.inland) <= 0.12f;
  // Measured from the end of the thing and not from its middle: 1 long and 0.8 from the water, it
  // leaves 0.3. Below 0 it may reach across the shore.
  float toShore = std::fabs(spot.inland) - wish.Reach();
  return (spot.height > 0) == habit.onLand && toShore >= habit.least && toShore <= habit.most;
}

std::optional<Spot> Place::FindSpot(const Wish& wish) {
  const Habit& habit = *wish.habit;
  // With a leastHeight of 0.35 on an island 4 high, spots below 1.4 drop out. Without one the
  // bound is too low to matter.
  float best = -1000, lowest = habit.leastHeight > 0 ? habit.leastHeight * site.Top() : best;
  bool isBeside = wish.line.Find("beside");
  std::optional<Spot> found;
  for (const Spot& spot : site.Spots()) {
    if (!Likes(wish, spot)) continue;
    // Height and shelter count as the habit weighs them, woods always count against a spot, and so
    // does distance from the shore. The chance of up to 1 decides between spots that are nearly
    // alike.
    float liking = spot.height * habit.likesHeight + spot.shelter * habit.likesShelter - spot.woods * 4 -
                   std::fabs(std::fabs(spot.inland) - wish.Reach()) * 0.2f + chance(0, 1);
    if (isBeside) liking -= (spot.place - last).Length() * 6;
    if (isHarbour) liking -= (spot.place - quay).Length();
    // Most is seen of what lies ahead; there one comes ashore, too. A town has its quay in the middle.
    if (habit.onLand && habit.inWater)
      liking += spot.place.y * 0.7f - std::fabs(spot.place.x) * (wish.thing->berth ? 1.5f : 0.4f);
    liking += spot.place.y * 0.3f;
    // This comes after the draw above. Checked earlier, it would change which numbers the later
    // spots draw, and with them the places that are made.
    if (spot.height < lowest) continue;
    // Where it does not fit with its face to the water, it may still do so with its side.
    for (float turn : {0.0f, 90.0f}) {
      if (turn > 0 && wish.thing->LeadsOut()) break;
      // The quarter turn costs 0.9, so at one spot it never beats the straight one, but it may
      // lose to a slightly worse spot where the thing fits straight.
      if (liking - turn * 0.01f <= best || !WhyNot(wish, spot, spot.seaward + turn).empty()) continue;
      best = liking - turn * 0.01f;
      found = spot;
      found->seaward += turn;
    }
  }
  return found;
}

// Lays a row of equal circles along the longer side, each as wide as the shorter one. A thing of
// 1.2 by 0.4 gets three of radius 0.2, at -0.4, 0 and 0.4 from its middle.
List<Place::Round> Place::Covered(const Wish& wish, const Spot& spot, float yaw) const {
  Vec2 size = wish.thing->size * wish.size;
  if (size == Vec2{}) return {};
  float radius = std::min(size.x, size.y) / 2, length = std::max(size.x, size.y);
  int count = std::max(1, RoundEven(length / radius / 2));
  List<Round> rounds;
  for (int i = 0; i < count; ++i) {
    float aside = (static_cast<float>(i) + 0.5f) / static_cast<float>(count) * length - length / 2;
    Vec2 off = size.x > size.y ? Vec2{aside, 0} : Vec2{0, aside};
    rounds.push_back({spot.place + Turned(off, yaw), radius, "would stand in the " + wish.line.id.text});
  }
  return rounds;
}

// Returns the first fault it meets, worded to follow "the" and the name of the thing in AddOne.
// The limits for slopes grow with the size, so a smaller thing needs flatter ground, but less of
// it.
std::string Place::WhyNot(const Wish& wish, const Spot& spot, float yaw) const {
  float mostFall = 0.25f * wish.size, mostRise = 0.2f * wish.size;
  constexpr float mostAway = 0.4f;  // from the shore
  bool isOnEdge = wish.habit->onLand && wish.habit->inWater;
  // Its foundation reaches down to here; ground dug away below this would leave a gap.
  float lowest = spot.height - wish.thing->deep * wish.size;
  constexpr const char* dug = "would float above what is paved";
  if (isOnEdge && wish.thing->LeadsOut()) {
    Vec2 ahead = Turned({0, wish.thing->size.y * wish.size / 2}, yaw);
    // Half its length ahead must not be land, and half its length behind must not be water.
    if (site.HeightAt(spot.place + ahead) > 0) return "would end on land";
    if (site.HeightAt(spot.place - ahead) < 0) return "would begin in the water";
  }
  // A street ends in a wall.
  for (float side : {-0.5f, 0.0f, 0.5f}) {
    // Looks at both corners and the middle of the front edge of its paving, to see whether an
    // earlier thing has dug the ground away there.
    Vec2 paved = wish.thing->paved,
         edge{wish.thing->around.x + side * paved.x, wish.thing->around.z + paved.y / 2};
    if (!isOnEdge && paved != Vec2{} && site.DugAt(spot.place + Turned(edge * wish.size, yaw)) < lowest)
      return dug;
  }
  for (const Round& round : Covered(wish, spot, yaw)) {
    for (const Round& other : taken)
      if ((other.middle - round.middle).Length() < other.radius + round.radius) return other.fault;
    if (isOnEdge && spot.inland > mostAway) return "would stand on dry land";
    if (isOnEdge && spot.inland < -mostAway) return "would stand in open water";
    if (isOnEdge) continue;
    // The middle and four points on the rim stand for the whole circle. At size 1 on ground 2
    // high, each must lie between 1.75 and 2.2.
    for (Vec2 way : {Vec2{}, Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
      float height = site.HeightAt(round.middle + way * round.radius);
      if (wish.habit->inWater) {
        if (height > 0.02f) return "would lie on land";
        continue;
      }
      if (height < 0) return "would stand in the water";
      if (height < spot.height - mostFall) return "would float above a slope";
      if (site.DugAt(round.middle + way * round.radius) < lowest) return dug;
      if (height > spot.height + mostRise) return "would sink into a slope";
    }
  }
  return {};
}

void Place::Put(const Wish& wish, const Spot& spot, float yaw) {
  // The circles are those of the size that was checked, before chance changes it a little below.
  std::ranges::copy(Covered(wish, spot, yaw), std::back_inserter(taken));
  last = spot.place;
  // A thing with a berth keeps its exact size, as Moor measures the ship's distance from it with
  // the berth as it is listed.
  float size = wish.size * (wish.thing->berth ? 1 : chance(0.94f, 1.06f));
  const Piece* shipClass = wish.line.Find("class");
  // It was built to the height of the water.
  bool isOnEdge = wish.habit->onLand && wish.habit->inWater;
  file.things.push_back({.kind = wish.thing->number,
                         .position = {spot.place.x, isOnEdge ? 0 : std::max(spot.height, 0.0f), spot.place.y},
                         .euler = TurnOf(wish, spot, yaw),
                         .scale = Vec3{1, 1, 1} * size,
                         .word = shipClass ? shipClass->text : "-"});
  // The paving goes to the site at the height of the thing just pushed, so this has to follow the
  // push. From then on DugAt finds the ground there cut down to it.
  if (Vec2 half = wish.thing->paved * (size / 2); half != Vec2{}) {
    Vec3 around = wish.thing->around * size;
    Vec2 middle = spot.place + Turned({around.x, around.z}, yaw);
    site.Pave({{middle.x, file.things.back().position.y + around.y, middle.y},
               Turned({half.x, 0}, yaw),
               Turned({0, half.y}, yaw)});
  }
  // Boats come to a jetty, too.
  if (Vec2 half = wish.thing->size * (size / 2); isOnEdge) {
    constexpr float room = 0.3f;
    // Circles of radius 0.3 go along the front. A jetty 1.8 wide has them from -0.6 to 0.6, one
    // narrower than 0.6 has a single one in the middle.
    for (float aside = std::min(room - half.x, 0.0f); aside <= std::max(half.x - room, 0.0f); aside += room)
      taken.push_back({spot.place + Turned({aside, half.y + room}, yaw), room,
                       "would lie before the " + wish.line.id.text});
  }
  if (!wish.thing->berth) return;

  isHarbour = true;
  quay = spot.place;
  Moor(wish.thing->berth, yaw);
}

// Only what lies on land leans. Each slope is the angle between the heights at two opposite ends,
// one pair along the thing and one across it.
Vec3 Place::TurnOf(const Wish& wish, const Spot& spot, float yaw) const {
  Vec3 turn{0, WrapDegrees(yaw), 0};
  if (!wish.thing->lies || spot.height <= 0) return turn;
  auto slope = [&](Vec2 half) {
    Vec2 way = Turned(half * wish.size, yaw);
    return std::atan2(site.HeightAt(spot.place + way) - site.HeightAt(spot.place - way), 2 * way.Length()) *
           RadToDeg;
  };
  turn.x = WrapDegrees(-slope({0, wish.thing->size.y / 2}));
  turn.z = WrapDegrees(slope({wish.thing->size.x / 2, 0}));
  return turn;
}

// A ship at the quay has only to set sail, and her captain sees the town beside him: so she turns from it
// no further than the land demands.
void Place::Moor(float berth, float yaw) {
  constexpr float leastTurn = 20, step = 10, longestHull = 1.9f;
  // The turn is counted from lying along the quay: with 20 the bow is 70 degrees off the quay's
  // bearing, with 90 it points straight out. At 90 the way is no longer tested, which ends the
  // loop.
  for (float turn = leastTurn;; turn += step)
    for (float side : {90.0f, -90.0f}) {
      // The more she turns, the further her stern reaches back to the quay, so she lies further
      // out: by 0.32 at 20 degrees and by 0.95 at 90.
      float away = berth + std::sin(turn * DegToRad) * longestHull / 2, bow = yaw + side * (1 - turn / 90);
      Vec2 ship = quay + Turned({0, away}, yaw);
      if (turn < 90 && !IsOpen(ship, bow)) continue;
      file.shipPlace = {ship.x, 0, ship.y};
      file.shipYaw = WrapDegrees(bow + 180);
      return KeepClear(ship, bow, yaw);
    }
}

// Tests three lines, through the middle and 0.8 to each side, every 0.4 up to 8 ahead. Beyond the
// edge of the site the height is -1, so that counts as open.
bool Place::IsOpen(Vec2 ship, float bow) const {
  constexpr float wayOut = 8, step = 0.4f, room = 0.8f;
  for (float ahead = 0; ahead < wayOut; ahead += step)
    for (float aside : {-room, 0.0f, room})
      if (site.HeightAt(ship + Turned({aside, ahead}, bow)) > 0) return false;
  return true;
}

// These circles bind only what is put later, which is why the constructor sorts the quays to the
// front.
void Place::KeepClear(Vec2 ship, float bow, float seaward) {
  auto keep = [&](float way, float bearing, float radius, const char* fault) {
    taken.push_back({ship + Turned({0, way}, bearing), radius, fault});
  };
  for (float along : {-0.8f, 0.0f, 0.8f}) keep(along, bow, 0.45f, "would lie where ships appear");
  for (float out = 0.8f; out < 7; out += 0.8f)
    for (float bearing : {bow, seaward}) keep(out, bearing, 0.7f, "would block the quay");
  // The bow mirrored at the quay's bearing: looking to 0 with the bow at 70, this is -70.
  float quarter = 2 * seaward - bow;
  for (float out = 0.8f; out < 4; out += 0.8f) keep(out, quarter, 0.7f, "would hide the open water");
  // The circles grow with the distance, from 0.42 at 1.4 to 1.14 at 3.8, and so form a cone behind
  // the ship.
  for (float astern = 1.4f; astern < 4; astern += 0.6f)
    keep(-astern, bow, astern * 0.3f, "would stand between the captain and his ship");
}
