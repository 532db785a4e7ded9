/*
 * Builds parts from flat polygons and writes them as one binary glTF file. Box, Pole and Loft work
 * out corners and hand them to Face, which finds the normal and the winding; Sheet does this for
 * itself, as its corners also carry places on a texture and in the wind. Model::Write then makes a
 * node of each part, while Binary gathers the raw arrays along with their descriptions. Parts keep
 * the program's own coordinates throughout: x is mirrored in copies made while writing.
 */
#include "tools/shipwright/model.h"

#include <algorithm>
#include <cstring>
#include <fstream>

#include "engine/base/error.h"
#include "engine/data/json.h"

// The five lists grow together, since one index stands for an entry in each of them. Faces share
// no vertices, because each needs its own normal to look flat.
uint32_t Part::Add(const Vec3& position, const Vec3& normal, const Color& color, Vec2 picture, Vec2 sail) {
  positions.push_back(position);
  normals.push_back(normal);
  colors.push_back(color);
  pictures.push_back(picture);
  sails.push_back(sail);
  return static_cast<uint32_t>(positions.size() - 1);
}

// Triangles fan out from the first corner, so the outline should be convex and run around its edge
// in either direction.
void Part::Face(std::span<const Vec3> outline, Vec3 facing, Color color) {
  // Of all corners, so that polygons with corners in line have a normal too.
  Vec3 normal;
  for (size_t i = 1; i + 1 < outline.size(); ++i)
    normal += Cross(outline[i] - outline[0], outline[i + 1] - outline[0]);
  normal = normal.Normalized();
  // An outline without area adds nothing. Thus a Pole that ends in a point, with a radius of 0,
  // gets no lid there.
  if (normal == Vec3{}) return;
  bool turned = Dot(normal, facing) < 0;
  if (turned) normal = -normal;
  uint32_t first = static_cast<uint32_t>(positions.size());
  for (const Vec3& corner : outline) Add(corner, normal, color, {}, {});
  // When the normal was turned, the last two corners of each triangle swap, so that winding and
  // normal agree. With `first` at 8 a square gives 8 9 10 and 8 10 11, or turned 8 10 9 and 8 11
  // 10.
  for (uint32_t i = 1; i + 1 < outline.size(); ++i) {
    indices.push_back(first);
    indices.push_back(first + (turned ? i + 1 : i));
    indices.push_back(first + (turned ? i : i + 1));
  }
}

void Part::Sheet(std::span<const Corner> outline, Color color) {
  Vec3 normal = Cross(outline[1].position - outline[0].position, outline[2].position - outline[0].position)
                    .Normalized();
  // The first three corners may lie in line or coincide, as when a sail's upper edge shrinks to a
  // point; then the last corner helps out. At least three corners are needed.
  if (normal == Vec3{})
    normal = Cross(outline[2].position - outline[0].position, outline.back().position - outline[0].position)
                 .Normalized();
  uint32_t first = static_cast<uint32_t>(positions.size());
  for (const Corner& corner : outline) Add(corner.position, normal, color, corner.picture, corner.sail);
  for (uint32_t i = 1; i + 1 < outline.size(); ++i)
    for (uint32_t corner : {first, first + i, first + i + 1}) indices.push_back(corner);
}

void Part::Box(Vec3 center, Vec3 size, Color color, float yawDegrees) {
  Quat turn = Quat::Yaw(yawDegrees);
  Vec3 half = size * 0.5f;
  auto corner = [&](float x, float y, float z) {
    return center + turn * Vec3{x * half.x, y * half.y, z * half.z};
  };
  for (float side : {-1.0f, 1.0f}) {
    Face({corner(side, -1, -1), corner(side, -1, 1), corner(side, 1, 1), corner(side, 1, -1)},
         turn * Vec3{side, 0, 0}, color);
    Face({corner(-1, side, -1), corner(1, side, -1), corner(1, side, 1), corner(-1, side, 1)}, {0, side, 0},
         color);
    Face({corner(-1, -1, side), corner(1, -1, side), corner(1, 1, side), corner(-1, 1, side)},
         turn * Vec3{0, 0, side}, color);
  }
}

void Part::Pole(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides, Color color) {
  Vec3 along = (to - from).Normalized();
  // Up can't serve as the helper for a pole that is nearly upright: the cross product would shrink
  // towards zero and leave no direction across.
  Vec3 across = Cross(std::fabs(along.y) < 0.9f ? Up : Right, along).Normalized(),
       third = Cross(along, across);
  std::vector<std::vector<Vec3>> rings(2);
  for (int i = 0; i < sides; ++i) {
    // Half a step of turn puts flat sides, not edges, square to the axes: four sides have corners
    // at 45, 135, 225 and 315 degrees. The radius reaches to the corners, so at radius 1 such a
    // pole is about 1.41 thick.
    float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / static_cast<float>(sides);
    Vec3 out = across * std::cos(angle) + third * std::sin(angle);
    rings[0].push_back(from + out * fromRadius);
    rings[1].push_back(to + out * toRadius);
  }
  Loft(rings, color);
}

void Part::Loft(const std::vector<std::vector<Vec3>>& rings, Color color, bool lids) {
  auto middle = [](const std::vector<Vec3>& ring) {
    Vec3 sum;
    for (const Vec3& point : ring) sum += point;
    return sum / static_cast<float>(ring.size());
  };
  for (size_t r = 0; r + 1 < rings.size(); ++r) {
    Vec3 center = (middle(rings[r]) + middle(rings[r + 1])) * 0.5f;
    for (size_t i = 0, count = rings[r].size(); i < count; ++i) {
      size_t j = (i + 1) % count;
      Vec3 outline[] = {rings[r][i], rings[r][j], rings[r + 1][j], rings[r + 1][i]};
      // Outward is from the middle of both rings to the middle of the side. This holds as long as
      // the rings' middle lies inside them, so a deeply hollowed outline could get sides that face
      // inward.
      Face(outline, (outline[0] + outline[1] + outline[2] + outline[3]) * 0.25f - center, color);
    }
  }
  if (!lids) return;
  Vec3 first = middle(rings.front()), last = middle(rings.back());
  Face(rings.front(), first - last, color);
  Face(rings.back(), last - first, color);
}

void Model::AddPoint(std::string name, Vec3 place, float yaw) {
  Part& point = Add(std::move(name));
  point.place = place;
  point.yaw = yaw;
}

int Model::TriangleCount() const {
  int count = 0;
  for (const Part& part : parts) count += part.TriangleCount();
  return count;
}

// ---- glTF

namespace {

// The codes that glTF gives to component types.
constexpr int Float = 5126, Whole = 5125, Byte = 5121;

// The buffer and its description, filled side by side.
struct Binary {
  std::string bytes;
  Json views = Json::NewList(), accessors = Json::NewList();

  // Copies the values as they lie in memory, so T must hold just the components that `type` names,
  // without gaps. Returns the accessor's index, which meshes refer to.
  template <class T>
  int Add(const std::vector<T>& values, const char* type, int component, int target) {
    Json view = Json::NewRecord();
    view.Set("buffer", 0);
    view.Set("byteOffset", static_cast<int>(bytes.size()));
    view.Set("byteLength", static_cast<int>(values.size() * sizeof(T)));
    view.Set("target", target);
    views.Add(view);
    bytes.append(reinterpret_cast<const char*>(values.data()), values.size() * sizeof(T));
    // Rounds up to a multiple of 4, as 13 to 16, so that the next array starts aligned. The view's
    // length was taken before and leaves the filling out.
    bytes.resize((bytes.size() + 3) / 4 * 4);

    Json accessor = Json::NewRecord();
    accessor.Set("bufferView", views.Count() - 1);
    accessor.Set("componentType", component);
    accessor.Set("count", static_cast<int>(values.size()));
    accessor.Set("type", type);
    if (component == Byte) accessor.Set("normalized", true);
    accessors.Add(accessor);
    return accessors.Count() - 1;
  }
};

Json Numbers(const Vec3& v) {
  Json list = Json::NewList();
  for (float number : {v.x, v.y, v.z}) list.Add(static_cast<double>(number));
  return list;
}

Vec3 Mirror(const Vec3& v) { return {-v.x, v.y, v.z}; }

std::vector<Vec3> Mirror(std::vector<Vec3> points) {
  for (Vec3& point : points) point = Mirror(point);
  return points;
}

struct Bytes4 {
  uint8_t r, g, b, a;
};

std::vector<Bytes4> Pack(const std::vector<Color>& colors) {
  std::vector<Bytes4> packed;
  // Clamped first, because casting a float beyond the range of a byte is undefined. 0.5 becomes
  // 128.
  auto byte = [](float part) { return static_cast<uint8_t>(RoundEven(Clamp01(part) * 255)); };
  for (const Color& color : colors)
    packed.push_back({byte(color.r), byte(color.g), byte(color.b), byte(color.a)});
  return packed;
}

void AppendWord(std::string& out, uint32_t word) { out.append(reinterpret_cast<const char*>(&word), 4); }

// The length written counts the filling but not the eight bytes of length and type: 13 characters
// are stored as 16.
void AppendChunk(std::string& out, const char* type, std::string chunk, char filler) {
  while (chunk.size() % 4) chunk += filler;
  AppendWord(out, static_cast<uint32_t>(chunk.size()));
  out.append(type, 4);
  out += chunk;
}

}  // namespace

void Model::Write(const std::string& file) const {
  Binary binary;
  Json nodes = Json::NewList(), meshes = Json::NewList(), materials = Json::NewList(),
       roots = Json::NewList();
  std::vector<std::string> known;
  for (const Part& part : parts) {
    Json node = Json::NewRecord();
    node.Set("name", part.name);
    if (part.IsEmpty()) {
      node.Set("translation", Numbers(Mirror(part.place)));
      Json turn = Json::NewList();
      // A mirrored x turns yaws the other way round.
      Quat yaw = Quat::Yaw(-part.yaw);
      for (float number : {yaw.x, yaw.y, yaw.z, yaw.w}) turn.Add(static_cast<double>(number));
      node.Set("rotation", turn);
    } else {
      auto material = std::find(known.begin(), known.end(), part.material);
      if (material == known.end()) {
        known.push_back(part.material);
        // push_back may have moved the list, which would leave the iterator from find dangling.
        material = known.end() - 1;
        Json entry = Json::NewRecord();
        entry.Set("name", part.material);
        materials.Add(entry);
      }
      constexpr int vertices = 34962, triangles = 34963;
      Json places = Json::NewRecord();
      std::vector<Vec3> positions = Mirror(part.positions);
      places.Set("POSITION", binary.Add(positions, "VEC3", Float, vertices));
      places.Set("NORMAL", binary.Add(Mirror(part.normals), "VEC3", Float, vertices));
      places.Set("COLOR_0", binary.Add(Pack(part.colors), "VEC4", Byte, vertices));
      auto isUsed = [](const std::vector<Vec2>& values) {
        return std::any_of(values.begin(), values.end(), [](Vec2 v) { return v != Vec2{}; });
      };
      // The format's pictures begin at the top.
      std::vector<Vec2> pictures = part.pictures;
      for (Vec2& place : pictures) place.y = 1 - place.y;
      // Tests the places before they were flipped, as flipping turns an unused 0 into 1. Sails
      // alone also bring in the first set, because glTF numbers texture coordinates from 0 without
      // gaps.
      if (isUsed(part.pictures) || isUsed(part.sails))
        places.Set("TEXCOORD_0", binary.Add(pictures, "VEC2", Float, vertices));
      if (isUsed(part.sails)) places.Set("TEXCOORD_1", binary.Add(part.sails, "VEC2", Float, vertices));
      Json primitive = Json::NewRecord();
      primitive.Set("attributes", places);
      primitive.Set("indices", binary.Add(part.indices, "SCALAR", Whole, triangles));
      primitive.Set("material", static_cast<int>(material - known.begin()));
      Json primitives = Json::NewList();
      primitives.Add(primitive);
      Json mesh = Json::NewRecord();
      mesh.Set("name", part.name);
      mesh.Set("primitives", primitives);
      meshes.Add(mesh);
      node.Set("mesh", meshes.Count() - 1);
    }
    // Taken before the node is added, so the count is the index it will get.
    roots.Add(nodes.Count());
    nodes.Add(node);
  }

  // The format wants the bounds of positions.
  Json accessors = Json::NewList();
  size_t mesh = 0;
  std::vector<const Part*> shaped;
  for (const Part& part : parts)
    if (!part.IsEmpty()) shaped.push_back(&part);
  for (int i = 0; i < binary.accessors.Count(); ++i) {
    Json accessor = binary.accessors[i];
    // Meshes and `shaped` both follow the order of the parts without the empty ones, so one
    // counter serves both. With neither pictures nor sails, the first mesh has accessors 0 to 3
    // and the second its positions at 4.
    if (mesh < shaped.size() &&
        meshes[static_cast<int>(mesh)]["primitives"][0]["attributes"]["POSITION"].AsInt() == i) {
      Vec3 low{1e9f, 1e9f, 1e9f}, high = -low;
      // Mirrored again, since the bounds must fit the numbers in the buffer: an x of 2 was written
      // as -2.
      for (const Vec3& point : Mirror(shaped[mesh]->positions)) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)};
      }
      accessor.Set("min", Numbers(low));
      accessor.Set("max", Numbers(high));
      ++mesh;
    }
    accessors.Add(accessor);
  }

  Json asset = Json::NewRecord();
  asset.Set("version", "2.0");
  asset.Set("generator", "Brisvel shipwright");
  Json scene = Json::NewRecord();
  scene.Set("nodes", roots);
  Json scenes = Json::NewList();
  scenes.Add(scene);
  // A buffer without a uri means the binary chunk that follows the JSON.
  Json buffer = Json::NewRecord();
  buffer.Set("byteLength", static_cast<int>(binary.bytes.size()));
  Json buffers = Json::NewList();
  buffers.Add(buffer);
  Json root = Json::NewRecord();
  root.Set("asset", asset);
  root.Set("scene", 0);
  root.Set("scenes", scenes);
  root.Set("nodes", nodes);
  root.Set("meshes", meshes);
  root.Set("materials", materials);
  root.Set("accessors", accessors);
  root.Set("bufferViews", binary.views);
  root.Set("buffers", buffers);

  std::string chunks;
  AppendChunk(chunks, "JSON", root.Print(), ' ');
  AppendChunk(chunks, "BIN\0", binary.bytes, '\0');
  std::string header = "glTF";
  AppendWord(header, 2);
  // The whole file's length: 12 bytes are the mark, the version and this word itself.
  AppendWord(header, static_cast<uint32_t>(chunks.size() + 12));
  std::ofstream out(file, std::ios::binary);
  out << header << chunks;
  // Flushing brings out errors of buffered writes, and a file that could not be opened fails here
  // too.
  if (!out.flush()) throw IoError(file + " could not be written");
}
