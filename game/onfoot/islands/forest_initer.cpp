/*
 * Covers the ground around the camera with squares of plants, and a place bears the same ones
 * however often it is drawn. LayOut makes a layer of squares for each growth. On each frame the
 * Gardener spends a share of work on the old square nearest to being seen, taking seedlings from
 * the Soil, which draws them from numbers fixed by unit and seed and holds them against land,
 * paths, kept places and roots. Init fills what is in sight at one stroke; it also reads the kept
 * places and trees, so it must run before anything is planted.
 */
#include "game/onfoot/islands/forest_initer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <map>
#include <optional>

#include "engine/physics/collider.h"
#include "engine/picture/camera.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/onfoot/islands/tiler.h"
#include "game/onfoot/kept_free.h"
#include "game/world/land.h"
#include "game/world/relief.h"

static const ComponentClass<ForestIniter> registered("ForestIniter");

void Thicket::Fields(FieldList& f) {
  f.Content("plants", &Thicket::plants);
  f.Content("look", &Thicket::look).Optional();
  f.Content("seed", &Thicket::seed);
  f.Content("count", &Thicket::count);
  f.Content("size", &Thicket::size);
  f.Content("woods", &Thicket::woods);
  f.Content("height", &Thicket::height);
  f.Content("patches", &Thicket::patches);
  f.Content("room", &Thicket::room);
  f.Content("offPath", &Thicket::offPath);
  f.Content("trunk", &Thicket::trunk);
  f.Content("near", &Thicket::near);
  f.Content("far", &Thicket::far);
  f.Content("side", &Thicket::side);
}

void ForestIniter::Fields(FieldList& f) {
  f.Content("island", &ForestIniter::island);
  f.Content("look", &ForestIniter::look);
  f.Content("growths", &ForestIniter::growths);
}

namespace {

// Before a square comes into sight there is so much way to fill it.
constexpr float Margin = 0.6f;

// Belongs to a place and not to a moment.
class LuckOfPlace {
 public:
  // The casts make negative coordinates wrap round, which is well defined for unsigned numbers.
  // Equal x, z and seed give the same row of numbers, so whoever wants the same result must also
  // draw in the same order.
  LuckOfPlace(int x, int z, int seed)
      : state(static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(z) * 0x85EBCA77u ^
              static_cast<uint32_t>(seed) * 0xC2B2AE3Du) {}
  float operator()(float low, float high) {
    state += 0x6D2B79F5u;
    uint32_t mixed = (state ^ state >> 15) * (state | 1);
    mixed ^= mixed + (mixed ^ mixed >> 7) * (mixed | 61);
    // The upper 24 bits over 2^24 make a fraction that a float holds exactly: from 0 up to just
    // below 1.
    return low + (high - low) * static_cast<float>((mixed ^ mixed >> 14) >> 8) / 16777216;
  }

 private:
  uint32_t state;
};

// From 0 to 1, in patches as wide as a clump of ferns.
float PatchAt(Vec2 place, int seed) {
  constexpr float width = 0.55f, apart = 61.7f;
  // The seed moves the sample, so growths with different seeds have their patches elsewhere: seed
  // 2 looks 123.4 further along both axes.
  float aside = static_cast<float>(seed) * apart;
  return 0.5f + 0.5f * Land::Rolling(place / width + Vec2{aside, aside});
}

// Where something wants to grow, and how.
struct Seedling {
  Vec2 place;
  float kind, size, turn, height, woods;

  // With three forms a kind of 0.5 gives 1.5, so form 1; the minimum keeps a kind of 1 inside the
  // list. Soil and Gardener both come here with the number of plants in the growth, and so agree
  // on which form stands at a place.
  size_t FormOf(size_t count) const {
    return std::min(static_cast<size_t>(kind * static_cast<float>(count)), count - 1);
  }
};

// How far the roots of a tree reach.
float RootsOf(const Mesh& tree) {
  // Takes the farthest corner within 0.02 of the ground whose fourth colour is above 127. The
  // result is for a plant of size 1, and 0 if no corner qualifies.
  constexpr float ground = 0.02f;
  float reach = 0;
  for (const MeshVertex& corner : tree.vertices)
    if (corner.color[3] > 127 && std::fabs(corner.position.y) < ground)
      reach = std::max(reach, std::hypot(corner.position.x, corner.position.z));
  return reach;
}

// A part of a square, as the Tiler draws it.
struct Plot {
  std::vector<uint32_t> triangles;
  Vec3 low, high;

  void Clear() {
    triangles.clear();
    // Turned inside out, so that the first corner sets both ends. A plot without plants stays like
    // that: Join gives it a centre of 0 and negative extents.
    low = {1e9f, 1e9f, 1e9f};
    high = -low;
  }
  void Reach(const Vec3& place) {
    low = {std::min(low.x, place.x), std::min(low.y, place.y), std::min(low.z, place.z)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y), std::max(high.z, place.z)};
  }
};

}  // namespace

struct ForestIniter::Layer {
  explicit Layer(const Thicket& growth, const Material& common) : growth(growth), look(common) {
    look.Set("_Near", growth.near);
    look.Set("_Far", growth.far);
    float reach = 0;
    // How far the boxes of the plants go sideways from the stem, for the widest of them; below it
    // is scaled to the largest size. A reach of 0.15 with sizes up to 1.2 becomes 0.18 and is
    // still a bush, while 0.18 becomes 0.216 and counts as a tree.
    for (const Asset<Mesh>& plant : growth.plants) {
      const Bounds& box = plants.emplace_back(*plant).Box();
      reach =
          std::max({reach, std::fabs(box.center.x) + box.extents.x, std::fabs(box.center.z) + box.extents.z});
    }
    reach *= growth.size.y;
    look.Set("_Reach", reach);
    constexpr float widestBush = 0.2f;
    if (reach > widestBush) look.shader += "+TREES";
    // Whole hills of them are drawn sooner if none has an edge of leaves.
    constexpr float farOff = 5;
    if (growth.near.x > farOff) look.shader += "+SOLID";
  }

  // Refers into the list of growths, which must not be changed once the layers are laid out.
  const Thicket& growth;
  Material look;
  std::vector<Mesh> plants;  // with their vertices
  List<Ref<Tiler>> squares;
};

// What grows at a place: as much as the land allows, and nothing inside of something else.
class Soil {
 public:
  Soil(const Object& island, const Relief& land) : island(island), land(land) {}

  // Whatever will only be shown when he comes near keeps its room, too.
  void LookAround(const std::string& name) {
    // The stems are remembered results that depend on the other two lists, so they must go
    // whenever those are read anew.
    kept.clear();
    woods.clear();
    stems.clear();
    for (const KeptFree& free : World::All<KeptFree>(Among::All)) {
      Vec3 place = island.ToLocal(free.Owner().Position());
      kept.push_back({{place.x, place.z}, free.radius});
    }
    for (const ForestIniter& jungle : World::All<ForestIniter>(Among::All))
      for (const Thicket& growth : jungle.growths) {
        // Trees of another jungle on the same island count too, so undergrowth keeps clear of
        // them. A growth without a trunk takes no room from others.
        if (jungle.island != name || growth.trunk <= 0) continue;
        Wood& wood = woods.emplace_back(Wood{&growth, {}});
        for (const Asset<Mesh>& tree : growth.plants) wood.roots.push_back(RootsOf(tree->Whole()));
      }
  }

  // Goes to a unit, and says how many places there are.
  int Enter(const Thicket& plants, int x, int z) {
    // Starting the luck afresh for the unit makes its plants independent of the order in which
    // units are entered.
    growth = &plants;
    corner = {static_cast<float>(x), static_cast<float>(z)};
    luck = LuckOfPlace(x, z, plants.seed);
    around.clear();
    // Nobody sees so far off what stands in what.
    constexpr float seen = 4;
    // The unit itself and its eight neighbours, from (-1, -1) at 0 to (1, 1) at 8, as roots reach
    // over the border. For growths that begin farther off the list stays empty, and HasRoom then
    // refuses nothing.
    for (int i = 0; i < 9 && plants.near.x < seen; ++i) {
      const std::vector<Spot>& some = StemsOn(x + i % 3 - 1, z + i / 3 - 1);
      around.insert(around.end(), some.begin(), some.end());
    }
    // The fraction of the count becomes a chance: 2.3 gives three places in about 30% of the units
    // and two in the others. StemsOn must make this same first draw, or its trees would stand
    // elsewhere than those that are planted.
    return Truncate(plants.count + luck(0, 1));
  }
  // Enter must have been called, and its number says how often to ask. An empty answer is a place
  // where nothing grows, not the end.
  std::optional<Seedling> Next() {
    std::optional<Seedling> seedling = Draw(*growth, corner, luck);
    return seedling && HasRoom(seedling->place) ? seedling : std::nullopt;
  }

 private:
  struct Spot {
    Vec2 place;
    float radius;

    // Whatever likes to grow near stays out of its middle.
    bool Reaches(Vec2 other, float room) const {
      // A negative room lets plants come closer than the radius, but not below 0.6 of it: radius 1
      // with room -0.7 gives 0.6 and not 0.3.
      float reach = std::max(radius + room, 0.6f * radius);
      return (place - other).LengthSquared() < reach * reach;
    }
  };
  struct Wood {
    const Thicket* growth;
    std::vector<float> roots;  // of each form
  };

  std::optional<Seedling> Draw(const Thicket& plants, Vec2 unit, LuckOfPlace& chance) const {
    // Six numbers are taken before the first refusal, so a refused place doesn't shift those after
    // it. Hence growths that share a seed share their places even if their other limits differ,
    // and a larger count merely adds places at the end.
    Vec2 place{unit.x + chance(0, 1), unit.y + chance(0, 1)};
    float kind = chance(0, 1), size = chance(plants.size.x, plants.size.y), turn = chance(0, 2 * Pi),
          wish = chance(0, 1);
    float thick = land.WoodsAt(place);
    // With woods from 0 to 0.5, a thickness of 0.25 lets half of the wishes through. At x or below
    // nothing passes, since a wish of 0 is refused as well.
    if (wish >= SmoothStep(plants.woods.x, plants.woods.y, thick)) return {};
    float height = land.HeightAt(place);
    if (height < plants.height.x || height > plants.height.y || IsOnPath(plants, place)) return {};
    if (plants.patches < 1 && PatchAt(place, plants.seed) > plants.patches) return {};
    if (IsRock(place, height)) return {};
    for (const Spot& some : kept)
      if (some.Reaches(place, plants.room)) return {};
    return Seedling{place, kind, size, turn, height, thick};
  }

  // Where it is so steep nothing takes root.
  bool IsRock(Vec2 place, float height) const {
    // Compares the rise along both axes with the distance: 0.04 up on each over 0.05 makes about
    // 0.057, more than the 0.055 allowed, so it is rock.
    constexpr float aside = 0.05f, steepest = 1.1f;
    return Vec2{land.HeightAt(place + Vec2{aside, 0}) - height,
                land.HeightAt(place + Vec2{0, aside}) - height}
               .Length() > steepest * aside;
  }
  bool IsOnPath(const Thicket& plants, Vec2 place) const {
    constexpr float trodden = 0.4f;
    if (land.PathAt(place) > trodden) return true;
    // Besides the place itself, four points at this distance are looked at, and there the faintest
    // trace of a path is enough.
    float off = plants.offPath;
    if (off <= 0) return false;
    return std::ranges::any_of(std::array{Vec2{off, 0}, Vec2{-off, 0}, Vec2{0, off}, Vec2{0, -off}},
                               [&](Vec2 aside) { return land.PathAt(place + aside) > 0; });
  }

  const std::vector<Spot>& StemsOn(int x, int z) {
    // A unit without trees gets its entry too, and so isn't worked out again. References into a
    // map stay valid while others are added.
    auto [found, isNew] = stems.try_emplace({x, z});
    if (!isNew) return found->second;
    for (const auto& [tree, roots] : woods) {
      LuckOfPlace luck(x, z, tree->seed);
      // Trees are taken as Draw gives them, without asking HasRoom, which itself needs this list.
      // So a tree that is crowded out by a thicker one still keeps its own room free.
      for (int left = Truncate(tree->count + luck(0, 1)); left > 0; --left)
        if (auto seedling = Draw(*tree, {static_cast<float>(x), static_cast<float>(z)}, luck))
          found->second.push_back({seedling->place, roots[seedling->FormOf(roots.size())] * seedling->size});
    }
    return found->second;
  }
  // Among the roots of a tree nothing grows but thin grass, and below its crown no lesser tree. All forms of
  // one tree, its shade and its lianas share its place.
  bool HasRoom(Vec2 place) const {
    constexpr float crown = 0.07f;
    // Comparing floats for equality works because the same unit and seed yield the very same bits.
    // A tree gives way to thicker ones alone: one of radius 0.1 falls out within 0.27 of one of
    // radius 0.2, while equals tolerate each other.
    auto own = std::ranges::find(around, place, &Spot::place);
    bool isTree = own != around.end();
    return std::ranges::none_of(around, [&](const Spot& tree) {
      return isTree ? tree.radius > own->radius && tree.Reaches(place, crown)
                    : tree.Reaches(place, growth->room);
    });
  }

  const Object& island;
  const Relief& land;
  std::vector<Spot> kept;
  std::vector<Wood> woods;
  std::map<std::pair<int, int>, std::vector<Spot>> stems;  // by their unit
  // Of the unit that was entered last:
  const Thicket* growth = nullptr;
  Vec2 corner;
  LuckOfPlace luck{0, 0, 0};
  std::vector<Spot> around;
};

// Writes the plants of one square into the memory that its former ones had. He takes his time: a whole square
// would be felt as a jerk.
class Gardener {
 public:
  Gardener(const Object& island, const Relief& land) : land(land), soil(island, land) {}

  void LookAround(const std::string& island) { soil.LookAround(island); }

  // Work on a former square may be dropped here: that one is still marked old and can be chosen
  // again. Growth and shapes are kept as pointers and must outlive the work.
  void Begin(const Thicket& plants, const std::vector<Mesh>& shapes, Tiler& empty) {
    growth = &plants;
    forms = &shapes;
    square = empty;
    middle = empty.Place();
    empty.plants.vertices.clear();
    empty.plants.triangles.clear();
    for (Plot& plot : plots) plot.Clear();
    units = left = trunks = 0;
  }

  // False when he has finished, or when the square has been moved meanwhile.
  bool IsAtWork() const { return square && square->isOld && square->Place() == middle; }
  // How far his square still is from being seen.
  float Ahead(Vec2 eye) const { return square->WayTo(eye) - square->until; }

  // As much as so many vertices take.
  void GoOn(size_t work) {
    // Refused places cost something too, or a barren square would be searched in one go: 600 buys
    // 50 of them. A plant isn't split, so one of 300 vertices costs 312, and the second such ends
    // the turn at 624.
    constexpr size_t look = 12;  // at a place where something might grow
    const std::vector<MeshVertex>& vertices = square->plants.vertices;
    for (size_t done = 0; done < work; done += look) {
      // Units without places are passed over; when none is left the square is done. What remains
      // of a unit waits in `left` for the next call.
      while (left == 0)
        if (!NextUnit()) return Finish();
      --left;
      size_t before = vertices.size();
      TryPlant();
      done += vertices.size() - before;
    }
  }
  void Finish() {
    // Trunks that the former plants needed and these don't are put to sleep for later use. The
    // children of a square are counted as trunks, so nothing else may be hung below it.
    for (int i = trunks; i < square->Owner().ChildCount(); ++i) square->Owner().Child(i)->SetActive(false);
    // The parts must be joined before the mesh is updated, as the triangles have been gathered by
    // plot until now.
    for (size_t i = 0; i < plots.size(); ++i) Join(i);
    square->plants.Update();
    square->isOld = false;
  }

 private:
  bool NextUnit() {
    int side = Truncate(growth->side);
    if (units == side * side) return false;
    // From the middle to the low corner: side 4 around (10, 6) starts at (8, 4), and the sixth
    // unit, number 5, is (9, 5). Rounding takes away what the float sums have lost.
    Vec2 first = middle - Vec2{growth->side, growth->side} / 2;
    int x = RoundEven(first.x) + units % side, z = RoundEven(first.y) + units / side;
    ++units;
    left = soil.Enter(*growth, x, z);
    return true;
  }

  void TryPlant() {
    std::optional<Seedling> seedling = soil.Next();
    if (!seedling) return;
    const auto& [place, kind, size, turn, height, woods] = *seedling;
    // Sideways the foot is measured from the middle of the square, but its height is that of the
    // land.
    Vec3 foot{place.x - middle.x, height, place.y - middle.y};
    Add((*forms)[seedling->FormOf(forms->size())], foot, turn, size, woods);
    if (growth->trunk > 0) AddTrunk(foot, growth->trunk * size);
  }

  // The foot alone decides, so a plant lies whole in one plot even if its leaves hang over the
  // next; the plot's box grows with them. Clamping catches a foot on the very rim.
  Plot& PlotAt(const Vec3& foot, float side) {
    auto along = [&](float way) {
      return std::clamp(Truncate((way / side + 0.5f) * Tiler::Across), 0, Tiler::Across - 1);
    };
    return plots[static_cast<size_t>(along(foot.z) * Tiler::Across + along(foot.x))];
  }
  void Join(size_t number) {
    const Plot& plot = plots[number];
    std::vector<uint32_t>& all = square->plants.triangles;
    Mesh::Part& part = square->plants.parts[number];
    // Each plot becomes one unbroken run of triangles, which its part can draw by itself.
    part.first = static_cast<int>(all.size());
    part.count = static_cast<int>(plot.triangles.size());
    all.insert(all.end(), plot.triangles.begin(), plot.triangles.end());
    square->plots[number] = {(plot.low + plot.high) / 2, (plot.high - plot.low) / 2};
  }

  void Add(const Mesh& plant, Vec3 foot, float turn, float size, float woods) {
    Mesh& mesh = square->plants;
    Plot& plot = PlotAt(foot, growth->side);
    float sine = std::sin(turn), cosine = std::cos(turn);
    auto turned = [&](const Vec3& v) {
      return Vec3{v.x * cosine + v.z * sine, v.y, v.z * cosine - v.x * sine};
    };
    const float high = (plant.Box().center.y + plant.Box().extents.y) * size;
    // Measured on the unscaled plant: a corner at height 0 follows the ground fully, at 0.025 by
    // half, and from 0.05 up not at all. If the land under a root is 0.1 higher than at the foot,
    // the root rises by 0.1.
    constexpr float rootsEnd = 0.05f;
    auto first = static_cast<uint32_t>(mesh.vertices.size());
    for (const MeshVertex& from : plant.vertices) {
      MeshVertex& vertex = mesh.vertices.emplace_back(from);
      Vec3 way = turned(from.position) * size;
      // Roots and shade follow the ground; what stands higher goes straight up.
      if (float low = std::min(1 - from.position.y / rootsEnd, 1.0f); low > 0)
        way.y += low * (land.HeightAt(middle + Vec2{foot.x + way.x, foot.z + way.z}) - foot.y);
      vertex.position = foot + way;
      plot.Reach(vertex.position);
      vertex.normal = turned(from.normal);
      // Position plus morph is the foot, so the full morph draws the plant together into that one
      // point.
      vertex.morph = -way;
      vertex.picture = {woods, high};
    }
    // The plant counts its corners from 0, the square from where this plant begins.
    for (uint32_t corner : plant.triangles) plot.triangles.push_back(first + corner);
  }

  void AddTrunk(Vec3 foot, float radius) {
    constexpr float high = 0.3f;
    Object& owner = square->Owner();
    // Takes up the trunks of the former plants in their order before making new ones. They may
    // have been put to sleep, hence the waking below.
    Ref<Object> trunk =
        trunks < owner.ChildCount() ? owner.Child(trunks) : Object::Create("Trunk", Ref<Object>(&owner));
    ++trunks;
    trunk->SetLocalPosition(foot);
    trunk->Ensure<CapsuleCollider>()->SetSize(radius, high);
    trunk->SetActive(true);
  }

  const Relief& land;
  Soil soil;
  const Thicket* growth = nullptr;
  const std::vector<Mesh>* forms = nullptr;
  Ref<Tiler> square;
  Vec2 middle;
  std::array<Plot, Tiler::Across * Tiler::Across> plots;
  int units = 0;  // of the square, in which he has begun
  int left = 0;   // places in the last of them
  int trunks = 0;
};

// Stands here because the header knows Gardener and Layer by name only, and a unique_ptr needs the
// whole type to delete it.
ForestIniter::~ForestIniter() = default;

// Init may have come first and laid everything out.
void ForestIniter::OnFirstRun() {
  if (layers.empty()) LayOut();
}

void ForestIniter::LayOut() {
  gardener = std::make_unique<Gardener>(Owner(), Relief::Of(island));
  for (const Thicket& growth : growths) {
    Layer& layer = *layers.emplace_back(std::make_unique<Layer>(growth, growth.look ? *growth.look : *look));
    // Enough squares for the whole width of sight and one more, as the eye is seldom at a border:
    // far.y 1.3 and side 1 give 3.8, so 4 and 1, which is 25 squares.
    int across = Truncate(std::ceil((growth.far.y + Margin) * 2 / growth.side)) + 1;
    for (int i = 0; i < across * across; ++i) {
      Ref<Tiler> tiler = Object::Create("Plants", Ref<Object>(&Owner()))->Add<Tiler>();
      tiler->side = growth.side;
      tiler->LoopSize2X = growth.side * static_cast<float>(across);
      tiler->LoopSize = tiler->LoopSize2X / 2;
      tiler->from = growth.near.x;
      tiler->until = growth.far.y;
      // Half a side is added so that the corners fall on whole units, on which NextUnit relies.
      tiler->Owner().SetLocalPosition({growth.side * (static_cast<float>(i % across) + 0.5f), 0,
                                       growth.side * (static_cast<float>(i / across) + 0.5f)});
      // The parts point to the layer's own material. The layers are held by pointer, so its
      // address stays when the list grows.
      tiler->plants.parts.assign(tiler->plots.size(), {Asset<Material>(&layer.look), 0, 0});
      layer.squares.push_back(tiler);
    }
  }
}

void ForestIniter::Init(Vec3 start) {
  constexpr size_t all = std::numeric_limits<size_t>::max();
  if (layers.empty()) LayOut();
  gardener->LookAround(island);
  Vec3 local = Owner().ToLocal(start);
  formerEye = {local.x, local.z};
  for (const std::unique_ptr<Layer>& layer : layers)
    for (const Ref<Tiler>& square : layer->squares) {
      // Must come before isOld and the distance are read, so that both hold for this eye.
      square->CallUpdate(formerEye);
      if (!square->isOld || square->WayTo(formerEye) >= square->until + Margin) continue;
      gardener->Begin(layer->growth, layer->plants, *square);
      // Without a limit the square is finished in this one call, and the gardener is free for the
      // next.
      gardener->GoOn(all);
    }
}

void ForestIniter::OnFrame() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  Vec3 place = camera->Owner().Position(), local = Owner().ToLocal(place);
  Vec2 eye{local.x, local.z};
  // Nobody runs so far in a frame: he has been carried there.
  if ((eye - formerEye).Length() > Margin / 2) {
    // The first frame comes here too unless Init has run, since formerEye starts out at 1e9.
    Init(place);
    return;
  }
  formerEye = eye;
  for (const std::unique_ptr<Layer>& layer : layers)
    for (const Ref<Tiler>& square : layer->squares) square->CallUpdate(eye);
  // Asked twice: a square once begun is finished before another is chosen, and there may be none
  // to choose.
  if (!gardener->IsAtWork()) ChooseSquare(eye);
  if (!gardener->IsAtWork()) return;
  // The larger share is for a square less than 0.2 from being seen, or in sight already: there a
  // jerk is better than a gap.
  constexpr size_t inFrame = 600, late = 6000;
  gardener->GoOn(gardener->Ahead(eye) > Margin / 3 ? inFrame : late);
}

void ForestIniter::ChooseSquare(Vec2 eye) {
  const Layer* next = nullptr;
  Ref<Tiler> square;
  // Squares farther than this from being seen are left for later. The distance is taken from each
  // layer's own limit, so growths of different range compare fairly; a square in sight is negative
  // and goes first.
  float least = Margin;
  for (const std::unique_ptr<Layer>& layer : layers)
    for (const Ref<Tiler>& tiler : layer->squares) {
      if (!tiler->isOld) continue;
      if (float beyond = tiler->WayTo(eye) - tiler->until; beyond < least) {
        least = beyond;
        next = layer.get();
        square = tiler;
      }
    }
  if (next) gardener->Begin(next->growth, next->plants, *square);
}
