#include <array>
#include <cstdio>
#include <vector>

#include "bench/sea_fight.h"
#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/hits.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/world.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/ships/buoyancy.h"
#include "game/ships/sea_marker.h"
#include "game/ui/in_front.h"
#include "game/ui/kept_clear.h"
#include "tools/drive/equip.h"
#include "tools/drive/words.h"

// What a player sees of his fights: the test captain sails forty of them, in ships of all sizes, and four
// times a second this looks whether his ship and the enemy in view are in the picture, before all panels and
// plaques, and she not behind his own sails. Nothing is drawn for that.
//
//   view                 on each kind of screen, and on a phone with two thumbs on it
//   view thumbs          only that
//   view land            only before harbours, against three at a time
//   view ShipS0 ShipM2   only in these ships

namespace {

constexpr int Fights = 40;
constexpr int FramesBetweenLooks = 15;
constexpr Vec2 Phone{2340, 1080};
constexpr Vec2 Screens[] = {{1280, 720}, Phone, {1024, 768}};
bool hasThumbs = false, isNearLand = false;

// ---- one look

enum Hindrance { Seen, Outside, BehindPanel, BehindOwnShip, Hindrances };

// Whether a stretched sail or the hull lies between two points.
class OwnShip {
 public:
  explicit OwnShip(const Ship& ship) : canvasSet(ship.Ship_CurrentSpeed) {
    for (const Ref<MeshRenderer>& sail : ship.ParusesModel->Owner().GetAllBelow<MeshRenderer>())
      AddTriangles(*sail);
    AddTriangles(*ship.CaseLOD->Get<MeshRenderer>());
  }

  bool Hides(const Vec3& point, const Vec3& eye) const {
    return std::ranges::any_of(triangles,
                               [&](const Triangle& one) { return Crosses(one, eye, point - eye); });
  }

 private:
  using Triangle = std::array<Vec3, 3>;

  // As the sails' shader has it: the alpha of each tells how much of it stands at half sail.
  float Spread(const MeshVertex& vertex) const {
    float atHalf = static_cast<float>(vertex.color[3]) / 255;
    return canvasSet < 0.5f ? atHalf * Clamp01((canvasSet - 0.1f) / 0.37f)
                            : Lerp(atHalf, 1.0f, canvasSet * 2 - 1);
  }

  void AddTriangles(const MeshRenderer& part) {
    if (!part.mesh) return;
    const Mesh& mesh = part.mesh->Whole();
    Mat4 toWorld = part.Owner().WorldMatrix();
    std::vector<Vec3> places;
    for (const MeshVertex& vertex : mesh.vertices)
      places.push_back(toWorld.Point(vertex.position + vertex.morph * (1 - Spread(vertex))));
    for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3)
      triangles.push_back(
          {places[mesh.triangles[i]], places[mesh.triangles[i + 1]], places[mesh.triangles[i + 2]]});
  }

  static bool Crosses(const Triangle& triangle, const Vec3& from, const Vec3& way) {
    Vec3 a = triangle[1] - triangle[0], b = triangle[2] - triangle[0];
    Vec3 across = Cross(way, b), start = from - triangle[0];
    float volume = Dot(a, across);
    if (volume == 0) return false;
    float u = Dot(start, across) / volume;
    Vec3 up = Cross(start, a);
    float v = Dot(way, up) / volume, along = Dot(b, up) / volume;
    return u >= 0 && v >= 0 && u + v <= 1 && along > 0 && along < 1;
  }

  float canvasSet;
  std::vector<Triangle> triangles;
};

// The plaque over a ship lies in the world and faces the eye.
bool IsBehindPlaque(Vec2 pixel, const SeaMarker& marker, const Camera& eye) {
  bool isOpen = marker.Get<Canvas>()->IsEnabled() && marker.Title->Get<CanvasGroup>()->alpha > 0.5f;
  if (!isOpen) return false;
  float depth = eye.WorldToScreen(marker.Owner().Position()).z;
  Vec3 place = marker.Owner().ToLocal(eye.ScreenToWorld({pixel.x, pixel.y, depth}));
  return marker.AreaAt({}).Contains({place.x, place.y});
}

// One rests on the rudder and one on the fire button, and each comes from its corner.
bool IsUnderThumb(Vec2 pixel) {
  constexpr float inches = 6, width = 18 / 25.4f, beside = 0.2f, below = 0.6f;
  if (!hasThumbs) return false;
  float inch = Screen::Size().Length() / inches;
  for (auto [button, hand] : {std::pair("ROT_RIGHT", 0), std::pair("Fire", 1)}) {
    Ref<Object> rest = World::Find(button);
    if (!rest || !UiRect::Of(*rest)) continue;
    float side = hand == 0 ? -beside : beside;
    Vec2 from{static_cast<float>(hand) * Screen::Size().x + side * inch, -below * inch};
    Vec2 way = UiRect::Of(*rest)->PixelArea().Center() - from, to = pixel - from;
    float along = Clamp01((to.x * way.x + to.y * way.y) / (way.x * way.x + way.y * way.y));
    if ((to - way * along).Length() < width / 2 * inch) return true;
  }
  return false;
}

bool IsBehindPanel(Vec2 pixel, const Camera& eye) {
  if (IsUnderThumb(pixel)) return true;
  const Graphic* graphic = Hits::GraphicAt(pixel);
  if (graphic && !Canvas::Of(graphic->Owner())->IsInWorld()) return true;
  Vec2 place = Screen::ToUnits(pixel);
  for (const KeptClear& panel : World::All<KeptClear>())
    if (std::optional<Rect> area = panel.Area(); area && area->Contains(place)) return true;
  for (const SeaMarker& marker : World::All<SeaMarker>())
    if (IsBehindPlaque(pixel, marker, eye)) return true;
  return false;
}

Hindrance HindranceTo(const Vec3& point, const Camera& eye, const OwnShip* before) {
  Vec3 pixel = eye.WorldToScreen(point);
  if (pixel.z < eye.nearPlane || !Rect{{}, Screen::Size()}.Contains({pixel.x, pixel.y})) return Outside;
  if (IsBehindPanel({pixel.x, pixel.y}, eye)) return BehindPanel;
  return before && before->Hides(point, eye.Eye().position) ? BehindOwnShip : Seen;
}

using Points = std::array<int, Hindrances>;

// All over her, from the waterline to the masts.
Points PointsOf(const Ship& ship, const Camera& eye, const OwnShip* before) {
  Points points{};
  float length = ship.Get<Buoyancy>()->size.y;
  for (float along : {-0.4f, 0.0f, 0.4f})
    for (float up : {0.08f, 0.4f, 0.75f})
      ++points[HindranceTo(ship.Owner().ToWorld(Vec3{0, up, along} * length), eye, before)];
  return points;
}

// That of most of her; she is seen when two thirds of her are.
Hindrance HindranceTo(const Points& points) {
  if (points[Seen] >= 6) return Seen;
  return static_cast<Hindrance>(std::max_element(points.begin() + 1, points.end()) - points.begin());
}

// ---- all looks of some fights

struct Tally {
  int looks = 0, good = 0;
  std::array<int, Hindrances> own{}, enemy{};
  // How much of him, and of all enemies near him, is in the picture, and how much of that is covered.
  int ownShown = 0, ownCovered = 0, nearShown = 0, nearCovered = 0;
  int towardEye = 0;  // he sails there, so that left and right change places

  void operator+=(const Tally& other) {
    looks += other.looks;
    good += other.good;
    for (int i = 0; i < Hindrances; ++i) own[i] += other.own[i], enemy[i] += other.enemy[i];
    ownShown += other.ownShown, ownCovered += other.ownCovered;
    nearShown += other.nearShown, nearCovered += other.nearCovered;
    towardEye += other.towardEye;
  }

  void Print(const std::string& what) const {
    auto percent = [this](int count) { return 100.0 * count / std::max(looks, 1); };
    std::printf("  %-24s %6d %6.1f | %6.1f %6.1f | %6.1f %6.1f %6.1f | %6.1f %6.1f | %6.1f\n", what.c_str(),
                looks, percent(good), percent(own[Outside]), percent(own[BehindPanel]),
                percent(enemy[Outside]), percent(enemy[BehindPanel]), percent(enemy[BehindOwnShip]),
                100.0 * ownCovered / std::max(ownShown, 1), 100.0 * nearCovered / std::max(nearShown, 1),
                percent(towardEye));
    std::fflush(stdout);
  }
};

struct Views {
  Tally sea, side;  // through the sea's camera, and through those of the ship

  void operator+=(const Views& other) {
    sea += other.sea;
    side += other.side;
  }
  Tally Both() const {
    Tally both = sea;
    both += side;
    return both;
  }
};

// The one on whom the camera is kept, or the nearest. A beaten one is worth a look for a while. Who holds out
// for long is sunk, or the largest ships would make most of the looks.
class EnemyInView {
 public:
  const Ship* Find() {
    constexpr float longestFight = 45, worthALook = 3;  // seconds
    seconds += FramesBetweenLooks * FrameTime;
    if (last && last->DEFEATED) {
      if (!std::exchange(isBeaten, true)) seconds = 0;
      if (seconds <= worthALook) return last.Get();
    }
    int link = NewControlling::LinkIt;
    Ref<Ship> next = link >= 0 ? NewControlling::singletone->CamShipLink[link] : NewControlling::EnemyInAGR;
    if (next != last) seconds = 0;
    last = next;
    isBeaten = false;
    if (!last || last->DEFEATED) return nullptr;
    if (seconds > longestFight) last->case_HP = 0;
    return last.Get();
  }

 private:
  Ref<Ship> last;
  float seconds = 0;  // that she has been in view, or beaten
  bool isBeaten = false;
};

void Look(const Ship& enemy, Views& views) {
  const Camera& eye = *Camera::Main();
  Tally& tally = Auto_camera::Rakurs ? views.side : views.sea;
  const Ship& mine = *B_Core::MyShip;
  OwnShip before(mine);
  Points all = PointsOf(mine, eye, nullptr);
  Hindrance own = HindranceTo(all), hers = HindranceTo(PointsOf(enemy, eye, &before));
  tally.ownShown += all[Seen] + all[BehindPanel];
  tally.ownCovered += all[BehindPanel];
  constexpr float near = 6;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    bool isNear = ship && !ship->DEFEATED && ship->IsEnemyOf(mine) &&
                  (ship->Owner().Position() - mine.Owner().Position()).Length() < near;
    if (!isNear) continue;
    Points hers = PointsOf(*ship, eye, nullptr);
    tally.nearShown += hers[Seen] + hers[BehindPanel];
    tally.nearCovered += hers[BehindPanel];
  }
  constexpr float clearlyAbaft = 115;
  float offBow = SignedDegrees(V_camera::CurCamera->Rot_Z - mine.Ship_RotationCurr360 - 180);
  tally.towardEye += std::abs(offBow) > clearlyAbaft;
  ++tally.looks;
  ++tally.own[own];
  ++tally.enemy[hers];
  tally.good += own == Seen && hers == Seen;
}

void Await(bool (*hasCome)()) {
  do Frame();
  while (!hasCome());
}

// Before a harbour, where land lies to many sides. They come one after the other.
void MeetThreeNearLand(int seed) {
  constexpr std::array harbours{"t_saltwharf", "t_highkeel", "t_quiet_bay", "t_thimble", "t_vesper"};
  constexpr float wayOut = 9;
  NewGlobalMap& chart = *NewGlobalMap::singletone;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  chart.ShowMap(true, {}, false);
  Await([] { return Now::Map() && Now::Settled() && Now::Clear(); });
  int index = Events::GetEventIndex(harbours[static_cast<size_t>(seed) % harbours.size()]);
  Vec3 harbour = Events::NewEventsList()[index]->SCR[0].visualComponent->Position();
  chart.PutShipAt({harbour.x, harbour.z});
  NewGlobalMap::AnyMapMovement = true;
  chart.ShowMap(false, {}, false);
  Await([] { return !Now::Map() && Now::Clear() && Now::Town(); });

  Object& ship = B_Core::MyShip->Owner();
  Vec3 town = Events::Town_Event->loadedLocation->Position(), way = ship.Position() - town;
  ship.SetPosition(town + Vec3{way.x, 0, way.z}.Normalized() * wayOut + Up * ship.Position().y);
  Await([] { return !Now::Town(); });
  B_Core::MyShip->Ship_TargetSpeed = 1;
  for (int strength : {60, 40, 40})
    EventShipSpawner::SpawnEnemyShip(Squadron::LoneFight({.strength = strength, .faction = Foe % 100}), 0,
                                     false);
}

Views Play(int seed, const std::string& ship, Vec2 screen) {
  Screen::SetSize(static_cast<int>(screen.x), static_cast<int>(screen.y));
  BeginFight(seed, [&] {
    for (std::string order : {"Berth/Hull " + ship, std::string("Artefacts/Artefact_0 Artef_shield"),
                              std::string("Artefacts/Artefact_1 Artef_meteor")}) {
      Words words(order);
      Equip(words);
    }
    Ship::isLockedMyShipHP = true;
    isNearLand ? MeetThreeNearLand(seed) : SendSquadron();
  });
  Views views;
  EnemyInView enemyInView;
  int frames = 0;
  auto watch = [&](float) {
    if (++frames % FramesBetweenLooks != 0 || Now::Boarding() || InFront::Holds(InFront::Orders)) return;
    if (const Ship* enemy = enemyInView.Find()) Look(*enemy, views);
  };
  SailFight({}, false, watch);
  for (int i = 0; i < 4 * 60; ++i) {
    Frame();
    watch(0);
  }
  Engine::Reset();
  return views;
}

void Report(const List<std::string>& ships, Vec2 screen) {
  std::printf(
      "%4.0f x %4.0f%s looks   good |  he is outside, behind panels | she is so, or behind "
      "him | covered of him, of enemies near him | he sails toward the eye\n",
      screen.x, screen.y, hasThumbs ? ", with two thumbs" : "                  ");
  Views all;
  for (int i = 0; i < ships.Count(); ++i) {
    Views views;
    for (int seed = i; seed < Fights; seed += ships.Count()) views += Play(seed + 1, ships[i], screen);
    all += views;
    views.Both().Print(ships[i]);
  }
  all.Both().Print("all");
  all.sea.Print("without side views");
  all.side.Print("side views");
}

}  // namespace

int main(int count, char** arguments) {
  List<std::string> ships(arguments + 1, arguments + count);
  bool isForThumbs = ships.Count() > 0 && ships[0] == "thumbs";
  isNearLand = ships.Count() > 0 && ships[0] == "land";
  if (isForThumbs || isNearLand) ships.RemoveAt(0);
  if (ships.empty())
    ships = {"ShipCutter", "ShipS0", "ShipS1", "ShipS3", "ShipJunk", "ShipCorvette", "ShipM2", "ShipL2"};
  if (!isForThumbs)
    for (Vec2 screen : Screens) Report(ships, screen);
  hasThumbs = true;
  Report(ships, Phone);
}
