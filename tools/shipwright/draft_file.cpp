// A model as glTF 2.0 binary.

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>

#include "engine/base/error.h"
#include "engine/data/json.h"
#include "tools/shipwright/draft.h"

namespace {

// glTF's codes for component types: 32-bit float, then unsigned integers of 32, 16 and 8 bits.
// Store takes the code from its caller and does not compare it with its element type, so the two
// must change together.
constexpr int Float = 5126, Whole = 5125, Short = 5123, Byte = 5121;

// Store picks between these two by the component type alone, so Whole has to stay reserved for
// indices.
constexpr int Vertices = 34962, Triangles = 34963;

Json ListOf(const Json& only) {
  Json list = Json::NewList();
  list.Add(only);
  return list;
}

Json RecordOf(const char* name, const Json& value) {
  Json record = Json::NewRecord();
  record.Set(name, value);
  return record;
}

Json Numbers(std::initializer_list<float> numbers) {
  Json list = Json::NewList();
  for (float number : numbers) list.Add(static_cast<double>(number));
  return list;
}

Json Numbers(const Vec3& v) { return Numbers({v.x, v.y, v.z}); }

// Negating x swaps the handedness of the axes. Positions, normals, furls and bone places all pass
// through here, so that skin and skeleton stay in one space.
Vec3 Mirror(const Vec3& v) { return {-v.x, v.y, v.z}; }

std::vector<Vec3> Mirror(std::vector<Vec3> points) {
  for (Vec3& point : points) point = Mirror(point);
  return points;
}

// Parts are numbered behind the bones.
Json NodeOf(const Bone& bone, const std::vector<Bone>& bones, const std::deque<Part>& parts) {
  Json node = RecordOf("name", bone.name), children = Json::NewList();
  // A bone's place is absolute, while a node's translation is relative to its parent: x 0.5 under
  // a parent at 0.2 is written as -0.3. A root is measured from the origin.
  Vec3 origin = bone.parent < 0 ? Vec3{} : bones[static_cast<size_t>(bone.parent)].place;
  node.Set("translation", Numbers(Mirror(bone.place - origin)));
  for (const Bone& other : bones)
    if (other.parent == bone.number) children.Add(other.number);
  // With three bones, the second part is node 4. This holds only if Add later runs once for each
  // part, in the order of the deque.
  for (size_t i = 0; i < parts.size(); ++i)
    if (parts[i].holder.number == bone.number) children.Add(static_cast<int>(bones.size() + i));
  // glTF allows no empty list of children, so a leaf goes without the field.
  if (children.Count() > 0) node.Set("children", children);
  return node;
}

struct Bytes4 {
  uint8_t r, g, b, a;
};

std::vector<Bytes4> Pack(const std::vector<Color>& colors) {
  std::vector<Bytes4> packed;
  // Clamped first, because a larger number would not fit the byte: 0.2 becomes 51, and 1.3 becomes
  // 255.
  auto byte = [](float part) { return static_cast<uint8_t>(RoundEven(Clamp01(part) * 255)); };
  for (const Color& color : colors)
    packed.push_back({byte(color.r), byte(color.g), byte(color.b), byte(color.a)});
  return packed;
}

// False for an empty list as well as for one of nothing but default values, which lets Shape leave
// out attributes that carry nothing.
template <class T>
bool IsUsed(const std::vector<T>& values) {
  return std::ranges::any_of(values, [](const T& value) { return value != T{}; });
}

void AppendWord(std::string& out, uint32_t word) { out.append(reinterpret_cast<const char*>(&word), 4); }

// The chunk is a copy, so it can be padded here, and its length is written after the padding: 5
// bytes get 3 fillers and a length of 8. The type is appended by count, since one of them ends in
// a zero byte.
void AppendChunk(std::string& out, const char* type, std::string chunk, char filler) {
  while (chunk.size() % 4) chunk += filler;
  AppendWord(out, static_cast<uint32_t>(chunk.size()));
  out.append(type, 4);
  out += chunk;
}

}  // namespace

// The buffer and its description, filled side by side.
class DraftFile {
 public:
  // Bones are the first nodes, so that a bone's number is that of its node.
  DraftFile(const std::vector<Bone>& bones, const std::deque<Part>& parts) {
    Json joints = Json::NewList();
    std::vector<Mat4> toBones;
    for (const Bone& bone : bones) {
      nodes.Add(NodeOf(bone, bones, parts));
      if (bone.parent < 0) roots.Add(bone.number);
      joints.Add(bone.number);
      // A bone at rest neither turns nor scales, so the inverse of its bind pose is a plain shift
      // back to the origin.
      toBones.push_back(Mat4::Pose(-Mirror(bone.place), {}, {1, 1, 1}));
    }
    if (bones.empty()) return;
    // One skin serves all parts. Its joints stand in the order of the bones, so the bone number in
    // a grip is already the joint index.
    Json skin = RecordOf("joints", joints);
    skin.Set("inverseBindMatrices", Store(toBones, "MAT4", Float));
    skins.Add(skin);
  }

  // An empty part still gets its node, because the numbers that NodeOf gave out count it.
  void Add(const Part& part) {
    Json node = RecordOf("name", part.name);
    Pose pose{part.pose.position - part.holder.place, part.pose.rotation};
    if (pose != Pose{}) {
      const Quat& turn = pose.rotation;
      node.Set("translation", Numbers(Mirror(pose.position)));
      // A mirrored x turns yaws and rolls the other way round.
      node.Set("rotation", Numbers({turn.x, -turn.y, -turn.z, turn.w}));
    }
    if (!part.IsEmpty()) {
      Json mesh = RecordOf("name", part.name);
      mesh.Set("primitives", ListOf(Shape(part)));
      // The count before adding is the index that the mesh is about to get. The same goes for
      // nodes.Count() below.
      node.Set("mesh", meshes.Count());
      if (!part.grips.empty()) node.Set("skin", 0);
      meshes.Add(mesh);
    }
    // A held part is reached through the children of its bone, so it is no root of the scene.
    if (part.holder.number < 0) roots.Add(nodes.Count());
    nodes.Add(node);
  }

  std::string Bytes() const {
    Json asset = RecordOf("version", "2.0");
    asset.Set("generator", "Brisvel shipwright");
    Json root = RecordOf("asset", asset);
    root.Set("scene", 0);
    root.Set("scenes", ListOf(RecordOf("nodes", roots)));
    root.Set("nodes", nodes);
    root.Set("meshes", meshes);
    if (skins.Count() > 0) root.Set("skins", skins);
    root.Set("materials", materials);
    root.Set("accessors", accessors);
    root.Set("bufferViews", views);
    // The size without padding; the binary chunk itself may be up to 3 bytes longer.
    root.Set("buffers", ListOf(RecordOf("byteLength", static_cast<int>(buffer.size()))));

    std::string chunks, header = "glTF";
    AppendChunk(chunks, "JSON", root.Print(), ' ');
    AppendChunk(chunks, "BIN\0", buffer, '\0');
    AppendWord(header, 2);
    // The 12 bytes are the header itself: magic, version and this length.
    AppendWord(header, static_cast<uint32_t>(chunks.size() + 12));
    return header + chunks;
  }

 private:
  Json Shape(const Part& part) {
    Json places = RecordOf("POSITION", StorePositions(part.positions));
    places.Set("NORMAL", Store(Mirror(part.normals), "VEC3", Float));
    places.Set("COLOR_0", Store(Pack(part.colors), "VEC4", Byte));
    // The format's pictures begin at the top.
    std::vector<Vec2> pictures = part.pictures;
    for (Vec2& place : pictures) place.y = 1 - place.y;
    // Texture sets are numbered from 0 without a gap, so sails bring the first set along even
    // where it is unused. The test reads the unflipped list, since flipping turns 0 into 1 and an
    // unused list would look used.
    if (IsUsed(part.pictures) || IsUsed(part.sails)) places.Set("TEXCOORD_0", Store(pictures, "VEC2", Float));
    if (IsUsed(part.sails)) places.Set("TEXCOORD_1", Store(part.sails, "VEC2", Float));
    if (!part.grips.empty()) StoreGrips(part, places);
    Json shape = RecordOf("attributes", places);
    shape.Set("indices", Store(part.indices, "SCALAR", Whole));
    shape.Set("material", MaterialCalled(part.material));
    // A morph target holds offsets that are added to the positions, so there must be one furl for
    // each vertex.
    if (IsUsed(part.furls)) shape.Set("targets", ListOf(RecordOf("POSITION", StorePositions(part.furls))));
    return shape;
  }

  void StoreGrips(const Part& part, Json& places) {
    if (part.grips.size() != part.positions.size())
      throw GameError("some of " + part.name + " follows no bone");
    std::vector<std::array<uint16_t, 4>> joints;
    std::vector<std::array<float, 4>> weights;
    for (const auto& [bone, other, share] : part.grips) {
      // glTF wants joint 0 wherever the weight is 0. A share of 0.25 gives the weights 0.75 and
      // 0.25, and the two slots not named here are filled with zeros, so the sum stays 1.
      joints.push_back({static_cast<uint16_t>(bone), static_cast<uint16_t>(share > 0 ? other : 0)});
      weights.push_back({1 - share, share});
    }
    places.Set("JOINTS_0", Store(joints, "VEC4", Short));
    places.Set("WEIGHTS_0", Store(weights, "VEC4", Float));
  }

  int MaterialCalled(const std::string& name) {
    for (int i = 0; i < materials.Count(); ++i)
      if (materials[i]["name"].AsText() == name) return i;
    materials.Add(RecordOf("name", name));
    return materials.Count() - 1;
  }

  // The format wants their bounds.
  int StorePositions(const std::vector<Vec3>& ours) {
    // The list must not be empty, as front() needs a point. The bounds come from the mirrored
    // points: x from 1 to 3 is written as -3 to -1.
    std::vector<Vec3> points = Mirror(ours);
    Vec3 low = points.front(), high = low;
    for (const Vec3& point : points) {
      low = {std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)};
      high = {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)};
    }
    Json accessor = RecordOf("min", Numbers(low));
    accessor.Set("max", Numbers(high));
    return Store(points, "VEC3", Float, accessor);
  }

  template <class T>
  int Store(const std::vector<T>& values, const char* type, int component,
            Json accessor = Json::NewRecord()) {
    Json view = RecordOf("buffer", 0);
    // Read before the append, so it is the start of this view. Offsets must be aligned to the
    // component, so an element whose size is no multiple of 4 could push later views out of line.
    view.Set("byteOffset", static_cast<int>(buffer.size()));
    view.Set("byteLength", static_cast<int>(values.size() * sizeof(T)));
    // The bind matrices are neither vertices nor indices, so their view names no target.
    if (!std::is_same_v<T, Mat4>) view.Set("target", component == Whole ? Triangles : Vertices);
    buffer.append(reinterpret_cast<const char*>(values.data()), values.size() * sizeof(T));

    accessor.Set("bufferView", views.Count());
    accessor.Set("componentType", component);
    accessor.Set("count", static_cast<int>(values.size()));
    accessor.Set("type", type);
    if (component == Byte) accessor.Set("normalized", true);
    views.Add(view);
    accessors.Add(accessor);
    return accessors.Count() - 1;
  }

  std::string buffer;
  Json roots = Json::NewList(), nodes = Json::NewList(), meshes = Json::NewList(), skins = Json::NewList();
  Json materials = Json::NewList(), views = Json::NewList(), accessors = Json::NewList();
};

// The constructor makes the nodes of the bones, Add those of the parts in deque order, and Bytes
// comes last because it prints what the others gathered.
void Draft::Write(const std::string& file) const {
  DraftFile content(bones, parts);
  for (const Part& part : parts) content.Add(part);
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  std::ofstream out(file, std::ios::binary);
  out << content.Bytes();
  // Flushed before the check, since a write may fail only when the buffered bytes go out. A file
  // that did not open is caught here too.
  if (!out.flush()) throw IoError(file + " could not be written");
}
