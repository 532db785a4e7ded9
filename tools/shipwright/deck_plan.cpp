#include "tools/shipwright/deck_plan.h"

#include <algorithm>
#include <map>

#include "tools/shipwright/deck_gear.h"

namespace {

// Of a man, to whom everything keeps its distance.
constexpr float Girth = 0.012f;
// Half of what lies between two ships side by side.
constexpr float Fender = 0.025f;
// The first and the last place where one can stand.
constexpr float Bow = 0.09f, Stern = 0.975f;

float Distance(const Vec3& a, const Vec3& b) { return std::hypot(a.x - b.x, a.z - b.z); }

// Where planks and rail bend, and so far before and behind each step.
std::vector<float> Stations(const std::vector<float>& fromSteps) {
  std::vector<float> stations = {0, 0.1f, 0.28f, 0.36f, 0.45f, 0.54f, 0.72f, 0.8f, 0.92f, 1};
  for (float edge : {Hull::ForecastleEnd, Hull::QuarterdeckStart, Hull::PoopStart})
    for (float away : fromSteps)
      stations.insert(stations.end(), {edge - away, edge + Hull::StepLength + away});
  std::ranges::sort(stations);
  return stations;
}

}  // namespace

DeckPlan::DeckPlan(const Hull& hull, const Joinery& joinery, const Rigging& rigging)
    : m(hull.m), hull(hull), joinery(joinery), rigging(rigging) {
  for (const Mast& mast : m.masts)
    posts.push_back({"Mast", hull.OnDeck(mast.place, 0), Rigging::Thickness(mast)});
  for (const Vec3& cask : joinery.Casks()) posts.push_back({"Cask", cask, 0.009f});
  gangway = FindGangway();
}

void DeckPlan::Write(Tag ship) const {
  ship["BoardingSizer"].At(Vec3{m.beam / 2 + Fender, 0, (gangway.x + gangway.y) / 2});
  Planks(ship["Deck"]);
  Outline(ship["boardingCollider"]["PolygonCollider"]);
  Tag visual = ship["Model"]["Visual"];
  Rail(visual["DryDeck"]);
  Solids(visual["CaseDET"]);
  Chests(visual, Men(visual["CrewSpounPoints"]));
}

// Inside of the rail.
float DeckPlan::Half(float z) const {
  float u = U(z);
  return std::min(hull.HalfBreadth(u, hull.Rail(u)), hull.HalfBreadth(u, hull.Deck(u))) - 0.008f;
}

// ---- planks

void DeckPlan::Planks(Tag deck) const {
  std::vector<std::string> planks, stairs;
  for (float u : Stations({0})) planks.push_back(Tag::Text(Vec2{hull.Z(u), hull.Deck(u)}));
  deck.SetList("planks", planks);
  for (const Joinery::Stairs& s : joinery.AllStairs()) {
    // As far as the rail: nobody squeezes past them.
    Vec2 from{s.inner, std::min(s.foot, s.top)}, size{m.beam / 2 - s.inner, std::fabs(s.top - s.foot)};
    stairs.push_back(Tag::Text(from) + " " + Tag::Text(size));
  }
  if (!stairs.empty()) deck.SetList("stairs", stairs);
}

// What keeps the sea out is not seen beyond stem and stern, nor over the edge of a raised deck.
void DeckPlan::Rail(Tag dryDeck) const {
  constexpr float within = 0.03f, room = 0.006f;
  auto raised = [&](float u) { return hull.Rail(u) - hull.Sheer(u); };
  std::vector<Vec3> rail;
  for (float station : Stations({0, room})) {
    float u = std::clamp(station, within, 1 - within);
    float height = hull.Sheer(u) + std::min(raised(u - room), raised(u + room));
    rail.push_back(hull.OnSide(u, height, 1));
  }
  dryDeck.Set("rail", rail);
}

void DeckPlan::Outline(Tag wall) const {
  constexpr int stations = 12;
  std::vector<Vec3> outline;
  for (int i = 0; i <= stations; ++i) {
    float z = hull.Z(Lerp(Bow, Stern, Share(i, stations)));
    if (float half = Half(z); half > 2 * Girth) outline.push_back({-half, 0, z});
  }
  for (size_t i = outline.size(); i-- > 0;) outline.push_back(outline[i] * Vec3{-1, 1, 1});
  wall.Set("points", outline).Set("wallHeight", hull.Deck(1) + 0.1f);
  // From the middle of this deck to that of any other. Its corner is kept at half its place.
  Vec2 corner{0, gangway.x / 2}, size{m.beam / 2 + 2 * Fender + 0.05f, gangway.y - gangway.x};
  wall.Set("boardingArea", Tag::Text(corner) + " " + Tag::Text(size));
}

Vec2 DeckPlan::FindGangway() const {
  float fore = hull.Z(Hull::ForecastleEnd),
        aft = hull.Z(m.quarterdeck > 0 ? Hull::QuarterdeckStart : Hull::PoopStart);
  std::vector<Vec2> taken;
  for (const Joinery::Stairs& s : joinery.AllStairs())
    taken.push_back({std::min(s.foot, s.top), std::max(s.foot, s.top)});
  for (const Pose& gun : joinery.DeckGuns(1))
    taken.push_back({gun.position.z - 0.014f, gun.position.z + 0.014f});
  for (const Mast& mast : m.masts)
    if (mast.rig != Rig::Junk) taken.push_back(rigging.ShroudsOf(mast));
  taken.push_back({aft, aft});
  std::ranges::sort(taken, {}, &Vec2::x);
  // The longest one, though rather amidships than at the bow, where the sides bend away.
  Vec2 best;
  float most = 0, from = fore;
  for (Vec2 thing : taken) {
    Vec2 free{from + Girth, std::min(thing.x, aft) - Girth};
    float worth = free.y - free.x - 0.2f * std::fabs(free.x + free.y) / 2;
    if (worth > most) {
      most = worth;
      best = free;
    }
    from = std::max(from, thing.y);
  }
  return best;
}

// ---- what stands on them

void DeckPlan::Solids(Tag aboard) const {
  std::map<std::string, int> count;
  for (const Post& post : posts)
    aboard.Add(Numbered(post.name, count[post.name]++), "Ships.parts.post")
        .At(post.foot)
        .Set("radius", post.radius);
  // The edge of a raised deck, and the sides of its stairs.
  int step = 0;
  for (const Joinery::Stairs& s : joinery.AllStairs()) {
    Vec3 line[] = {{s.inner, 0, s.foot}, {s.inner, 0, s.top}, {-s.inner, 0, s.top}, {-s.inner, 0, s.foot}};
    std::vector<Vec3> points;
    for (const Vec3& place : line)
      for (float y : {s.low, s.high + 0.06f}) points.push_back(place + Up * y);
    aboard.Add(Numbered("Step", step++), "Ships.parts.bulkhead").Set("points", points);
  }
}

// ---- men

bool DeckPlan::HasRoom(Vec3 place) const {
  constexpr float elbow = 0.006f;
  if (Half(place.z) - std::fabs(place.x) < Girth + elbow) return false;
  for (const Post& post : posts)
    if (Distance(place, post.foot) < post.radius + Girth + elbow) return false;
  if (Distance(place, joinery.Helm().position) < 0.06f) return false;
  for (const Pose& gun : joinery.DeckGuns(place.x < 0 ? -1 : 1))
    if (Distance(place, gun.position) < 0.03f + Girth) return false;
  for (const Joinery::Stairs& s : joinery.AllStairs())
    if (place.z > std::min(s.foot, s.top) - 2 * Girth && place.z < std::max(s.foot, s.top) + 2 * Girth)
      return false;
  return true;
}

// The free place that is nearest to the wanted one, and not too near to those that are taken.
Vec3 DeckPlan::FindRoom(Vec3 wanted, const std::vector<Vec3>& taken,
                        bool (DeckPlan::*isFree)(Vec3) const) const {
  constexpr float apart = 0.045f, step = 0.01f;
  Vec3 best;
  float nearest = m.length;
  for (float along = hull.Z(Bow); along < hull.Z(Stern); along += step)
    for (float across = -m.beam / 2; across < m.beam / 2; across += step) {
      Vec3 place = On(across, along);
      auto isApart = [&](const Vec3& other) { return Distance(other, place) > apart; };
      if (Distance(place, wanted) >= nearest || !(this->*isFree)(place) ||
          !std::ranges::all_of(taken, isApart))
        continue;
      nearest = Distance(place, wanted);
      best = place;
    }
  return best;
}

// On both sides in turn, from the bow to the stern.
std::vector<Vec3> DeckPlan::Men(Tag places) const {
  std::vector<Vec3> men;
  for (int i = 0; i < m.men; ++i) {
    float z = hull.Z(Lerp(0.24f, 0.9f, Share(i, m.men - 1)));
    men.push_back(FindRoom({BothSides[i % 2] * Half(z) * 0.5f, 0, z}, men, &DeckPlan::HasRoom));
    places.Add(Numbered("Man", i)).At(men.back());
  }
  return men;
}

// ---- chests, which are opened from astern

bool DeckPlan::HasRoomForChest(Vec3 place) const {
  constexpr float before = 0.04f;
  bool isInWay = place.z > gangway.x - 2 * Girth && place.z < gangway.y + 2 * Girth;
  return !isInWay && HasRoom(place) && HasRoom(place + Forward * before);
}

// A small hull has one, the others have two: right and left of whoever steps off the planks.
void DeckPlan::Chests(Tag visual, std::vector<Vec3> taken) const {
  constexpr int menOfSmallHull = 7;
  constexpr float beside = 3 * Girth;
  const float along[] = {gangway.y + beside, gangway.x - beside};
  for (int i = 0; i < (m.men > menOfSmallHull ? 2 : 1); ++i) {
    taken.push_back(FindRoom({0, 0, along[i]}, taken, &DeckPlan::HasRoomForChest));
    visual.Add(Numbered("LootChests", i)).At(taken.back());
  }
}
