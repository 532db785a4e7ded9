/*
 * Fetches the vertices of a model's meshes when they are needed and passes them on to the graphics
 * card. NewMesh makes a mesh that has only parts and a box, and keeps a plan of the nodes it is
 * built from. Begin gathers the plans of meshes without vertices into one job, Finish moves the
 * results into those meshes, and Show or Deliver sends them. An empty vertex list means "not read"
 * throughout, so a finished mesh must have at least one vertex. The job works on copies of the
 * file's name and the plans, and touches no mesh.
 */
#include "engine/picture/model_shapes.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/picture/gltf_file.h"

// ---- on any thread

namespace {

// The vertices of one node, as its file has them.
class NodeReader {
 public:
  NodeReader(const GltfFile& file, int node) : file(file), root(file.Root()), node(root["nodes"][node]) {
    // `this->node` is the node's JSON; plain `node` is the number given to the constructor.
    for (const Json& part : root["meshes"][this->node["mesh"].AsInt()]["primitives"].Items()) AddPart(part);
  }

  std::vector<Mat4> ToBones(size_t bones) const {
    std::vector<Mat4> moves(bones);
    const Json& skin = root["skins"][node["skin"].AsInt()];
    // In each matrix m[0] and m[5] stay as they are, while m[1] and m[12], the x of the shift,
    // change sign. More matrices than bones end in an exception from at().
    if (skin.Find("inverseBindMatrices"))
      file.Read(skin["inverseBindMatrices"].AsInt(), 16, [&](size_t i, const double* n, int) {
        // In the mirror, all that mixes x with something else changes its sign.
        for (size_t at = 0; at < 16; ++at)
          moves.at(i).m[at] = static_cast<float>((at < 4) == (at % 4 == 0) ? n[at] : -n[at]);
      });
    // AddGrips brings the list up to the vertices read so far, so a last part without joints
    // leaves it short: 100 grips for 150 vertices, say.
    if (grips.size() != vertices.size()) throw FormatError("not all of a mesh has bones");
    for (const auto& each : grips)
      for (const Mesh::Grip& grip : each)
        if (grip.bone < 0 || grip.bone >= std::ssize(moves))
          throw FormatError("a vertex has an unknown bone");
    return moves;
  }

  std::vector<MeshVertex> vertices;
  std::vector<std::vector<uint32_t>> parts;  // triangles
  std::vector<std::array<Mesh::Grip, 4>> grips;

 private:
  // From glTF's right-handed world to ours.
  static Vec3 Mirrored(const double* n) {
    return {-static_cast<float>(n[0]), static_cast<float>(n[1]), static_cast<float>(n[2])};
  }

  // Adds one primitive behind the vertices of those before it. The positions fix how many vertices
  // it has, and at() throws if another attribute runs past the end of the list. Flattening must
  // come last, as it copies finished vertices, with their colours and grips.
  void AddPart(const Json& part) {
    const Json& places = part["attributes"];
    int positions = places["POSITION"].AsInt();
    const size_t first = vertices.size();
    vertices.resize(first + static_cast<size_t>(file.Count(positions)));
    auto vertex = [&](size_t i) -> MeshVertex& { return vertices.at(first + i); };
    file.Read(positions, 3, [&](size_t i, const double* n, int) { vertex(i).position = Mirrored(n); });
    if (places.Find("NORMAL"))
      file.Read(places["NORMAL"].AsInt(), 3,
                [&](size_t i, const double* n, int) { vertex(i).normal = Mirrored(n); });
    // The file's pictures begin at the top.
    if (places.Find("TEXCOORD_0"))
      file.Read(places["TEXCOORD_0"].AsInt(), 2, [&](size_t i, const double* n, int) {
        vertex(i).picture = {static_cast<float>(n[0]), 1 - static_cast<float>(n[1])};
      });
    if (places.Find("TEXCOORD_1"))
      file.Read(places["TEXCOORD_1"].AsInt(), 2, [&](size_t i, const double* n, int) {
        vertex(i).cloth = {static_cast<float>(n[0]), static_cast<float>(n[1])};
      });
    if (part["targets"].Count() > 0 && part["targets"][0].Find("POSITION"))
      file.Read(part["targets"][0]["POSITION"].AsInt(), 3,
                [&](size_t i, const double* n, int) { vertex(i).morph = Mirrored(n); });
    if (places.Find("JOINTS_0")) AddGrips(first, places);
    AddColors(first, part);
    AddTriangles(first, part);
    if (!places.Find("NORMAL")) FlattenNormals(parts.back());
  }

  void AddGrips(size_t first, const Json& places) {
    grips.resize(vertices.size());
    file.Read(places["JOINTS_0"].AsInt(), 4, [&](size_t i, const double* n, int) {
      // Four numbers for each vertex, one for each grip. They count within the skin's joints, as
      // Model::Node::bones does.
      for (Mesh::Grip& grip : grips.at(first + i)) grip.bone = Truncate(static_cast<float>(*n++));
    });
    file.Read(places["WEIGHTS_0"].AsInt(), 4, [&](size_t i, const double* n, int) {
      for (Mesh::Grip& grip : grips.at(first + i)) grip.share = static_cast<float>(*n++);
    });
  }

  void AddColors(size_t first, const Json& part) {
    std::array<double, 4> plain{1, 1, 1, 1};
    if (part.Find("material")) {
      const Json& factor =
          root["materials"][part["material"].AsInt()]["pbrMetallicRoughness"]["baseColorFactor"];
      for (int i = 0; i < factor.Count() && i < 4; ++i) plain[static_cast<size_t>(i)] = factor[i].AsReal();
    }
    auto set = [&](size_t i, const double* n, int width) {
      // The material's colour times the vertex's own. What the file does not give counts as 1:
      // with a width of 3 the alpha is the material's alone, and with 0 `n` is not touched and may
      // be null. A value of 0.5 becomes 128.
      for (size_t c = 0; c < 4; ++c) {
        double value = plain[c] * (c < static_cast<size_t>(width) ? n[c] : 1);
        vertices.at(first + i).color[c] =
            static_cast<uint8_t>(Clamp01(static_cast<float>(value)) * 255 + 0.5f);
      }
    };
    const Json& places = part["attributes"];
    if (places.Find("COLOR_0")) return file.Read(places["COLOR_0"].AsInt(), 4, set);
    for (size_t i = 0; i + first < vertices.size(); ++i) set(i, nullptr, 0);
  }

  void AddTriangles(size_t first, const Json& part) {
    std::vector<uint32_t>& triangles = parts.emplace_back();
    const size_t last = vertices.size();
    if (part.Find("indices"))
      file.Read(part["indices"].AsInt(), 1, [&](size_t, const double* n, int) {
        // Written with a "not" so that NaN is refused too. Corners count from the part's first
        // vertex: 2 in a part that begins at 100 becomes 102.
        if (!(*n >= 0 && *n < static_cast<double>(last - first)))
          throw FormatError("a triangle has a corner that is not there");
        triangles.push_back(static_cast<uint32_t>(first) + static_cast<uint32_t>(*n));
      });
    else
      for (size_t i = first; i < last; ++i) triangles.push_back(static_cast<uint32_t>(i));
    // Drops an unfinished triangle at the end, in step with the counts that the model's parts were
    // given.
    triangles.resize(triangles.size() / 3 * 3);
  }

  // Without normals the format wants flat faces: each triangle gets its own corners.
  void FlattenNormals(std::vector<uint32_t>& triangles) {
    // The new corners go to the end of the list, and the triangles are pointed at them. Two
    // triangles that share an edge have 4 corners and get 6 new ones; the old 4 stay without a
    // triangle. Grips grow along, so that there is still one entry for each vertex.
    for (size_t i = 0; i < triangles.size(); i += 3) {
      std::array<MeshVertex, 3> corners;
      for (size_t c = 0; c < 3; ++c) corners[c] = vertices[triangles[i + c]];
      Vec3 normal =
          Cross(corners[1].position - corners[0].position, corners[2].position - corners[0].position)
              .Normalized();
      for (size_t c = 0; c < 3; ++c) {
        corners[c].normal = normal;
        if (!grips.empty()) grips.push_back(grips.at(triangles[i + c]));
        triangles[i + c] = static_cast<uint32_t>(vertices.size());
        vertices.push_back(corners[c]);
      }
    }
  }

  const GltfFile& file;
  const Json &root, &node;
};

}  // namespace

static ModelShapes::Body Assemble(const GltfFile& file, const ModelShapes::Plan& plan) {
  ModelShapes::Body body;
  std::vector<std::vector<uint32_t>> parts(plan.parts);
  for (const ModelShapes::Piece& piece : plan.pieces) {
    NodeReader node(file, piece.node);
    // Only the mesh of a single node is planned with bones, so there is one piece, and its lists
    // can be taken whole.
    if (plan.bones > 0) {
      body.toBones = node.ToBones(plan.bones);
      body.grips = std::move(node.grips);
    }
    auto first = static_cast<uint32_t>(body.vertices.size());
    for (MeshVertex& vertex : node.vertices) {
      // A mesh of the whole model has its nodes moved into the model's frame; that of one node
      // stays in its own. The morph is a way and not a place, so it is turned without being
      // shifted, and keeps its length.
      if (piece.pose) {
        vertex.position = piece.pose->Point(vertex.position);
        vertex.normal = piece.pose->Direction(vertex.normal).Normalized();
        vertex.morph = piece.pose->Direction(vertex.morph);
      }
      body.vertices.push_back(vertex);
    }
    // piece.parts tells for each part of the node into which part of the mesh it goes. `first`
    // shifts the corners: 5 in a node whose vertices begin at 200 becomes 205.
    for (size_t i = 0; i < node.parts.size(); ++i)
      for (uint32_t corner : node.parts[i]) parts.at(piece.parts.at(i)).push_back(first + corner);
  }
  // In the order of the parts, as `first` and `count` of each Mesh::Part expect.
  for (const std::vector<uint32_t>& part : parts)
    body.triangles.insert(body.triangles.end(), part.begin(), part.end());
  return body;
}

// Reads the file once for all plans; the bodies come in the order of the plans, by which Finish
// matches them to meshes.
std::vector<ModelShapes::Body> ModelShapes::Read(const std::string& path, const std::vector<Plan>& plans) {
  GltfFile file(path);
  file.ReadBuffers();
  std::vector<Body> bodies;
  for (const Plan& plan : plans) bodies.push_back(Assemble(file, plan));
  return bodies;
}

// ---- on the main thread

// To assign `{}` empties a list, and keeps its memory.
template <class T>
static void Free(std::vector<T>& list) {
  list = std::vector<T>();
}

static std::vector<ModelShapes*>& Known() {
  // Never destroyed, so that a ModelShapes that dies at the program's end still finds the list.
  static auto& known = *new std::vector<ModelShapes*>;
  return known;
}

const std::vector<ModelShapes*>& ModelShapes::All() { return Known(); }

ModelShapes::ModelShapes(std::string file) : file(std::move(file)) { Known().push_back(this); }
ModelShapes::~ModelShapes() { std::erase(Known(), this); }

std::unique_ptr<Mesh> ModelShapes::NewMesh(const Model::Node& node) {
  auto mesh = std::make_unique<Mesh>();
  mesh->parts = node.parts;
  mesh->box = node.box;
  // The matrices come with the vertices, but their number must be right from the start: Finish
  // goes by it.
  mesh->toBones.resize(node.bones.size());
  Piece piece{node.numberInFile, {}, {}};
  for (size_t i = 0; i < node.parts.size(); ++i) piece.parts.push_back(i);
  return Enlist(std::move(mesh), {{std::move(piece)}, node.parts.size(), node.bones.size()});
}

std::unique_ptr<Mesh> ModelShapes::NewMesh(const Model& whole) {
  auto mesh = std::make_unique<Mesh>();
  Plan plan;
  for (const Model::Node& node : whole.nodes) {
    if (node.parts.empty()) continue;
    Piece piece{node.numberInFile, whole.Pose(node), {}};
    for (const Mesh::Part& part : node.parts) {
      auto same = std::ranges::find(mesh->parts, part.material, &Mesh::Part::material);
      // For a new material this is the place behind the last part, where the next line puts it.
      piece.parts.push_back(static_cast<size_t>(same - mesh->parts.begin()));
      if (same == mesh->parts.end()) same = mesh->parts.insert(same, {part.material, 0, 0});
      same->count += part.count;
    }
    for (int corner = 0; corner < 8; ++corner) {
      // The bits of `corner` choose the sides: 5 is +x, -y, +z. All eight are needed, since a
      // turned box may reach farthest with any of them.
      Vec3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
      mesh->vertices.push_back({piece.pose->Point(node.box.center + node.box.extents * side)});
    }
    plan.pieces.push_back(std::move(piece));
  }
  // Counts are complete only now. Sails of 30, wood of 60 and more sails of 12 make two parts: 42
  // from 0, and 60 from 42.
  for (size_t i = 1; i < mesh->parts.size(); ++i)
    mesh->parts[i].first = mesh->parts[i - 1].first + mesh->parts[i - 1].count;
  mesh->Update();
  // The corners served only to measure the box. Left here, they would pass for vertices that have
  // been read.
  mesh->vertices.clear();
  plan.parts = mesh->parts.size();
  return Enlist(std::move(mesh), std::move(plan));
}

std::unique_ptr<Mesh> ModelShapes::Enlist(std::unique_ptr<Mesh> mesh, Plan plan) {
  // Needs a ModelShapes held by a shared_ptr. The mesh keeps it alive from here on, while
  // `members` only points back at the mesh.
  mesh->source = shared_from_this();
  members.push_back({mesh.get(), std::move(plan)});
  return mesh;
}

void ModelShapes::Begin(const Mesh* wanted) {
  std::vector<Plan> plans;
  for (const auto& [mesh, plan] : members) {
    // A mesh on the card needs no vertices here, unless it is the wanted one, whose vertices
    // somebody asks for. `awaited` and `plans` grow together, so that both have the same order.
    if (!mesh->vertices.empty() || (mesh->card && mesh != wanted)) continue;
    awaited.push_back(mesh);
    plans.push_back(plan);
  }
  if (plans.empty()) return;
  reading.emplace([file = file, plans = std::move(plans)] { return Read(file, plans); });
}

void ModelShapes::Finish() {
  std::vector<Body> bodies;
  try {
    bodies = reading->Take();
  } catch (const std::exception& error) {
    EngineLog::Error("the model " + file + " cannot be read: " + error.what());
  }
  // After a failed read there are no bodies; empty ones take their place, so that every awaited
  // mesh is still filled.
  bodies.resize(awaited.size());
  for (size_t i = 0; i < awaited.size(); ++i) {
    Mesh& mesh = *awaited[i];
    Body& body = bodies[i];
    size_t corners = 0;
    for (const Mesh::Part& part : mesh.parts) corners += static_cast<size_t>(part.count);
    // All triangles of a broken one have no area.
    if (body.vertices.empty()) body.vertices.resize(1), body.grips.resize(1);
    // Exactly as many as the parts promise, so that drawing a part never runs past the list.
    // Corners added here are 0, a vertex that is there even in a broken mesh.
    body.triangles.resize(corners);
    body.toBones.resize(mesh.toBones.size());
    mesh.vertices = std::move(body.vertices);
    mesh.triangles = std::move(body.triangles);
    mesh.grips = std::move(body.grips);
    mesh.toBones = std::move(body.toBones);
  }
  awaited.clear();
  reading.reset();
}

// Reads everything at once and throws the result away. Errors reach the caller, while Finish only
// logs them.
void ModelShapes::Check() const {
  std::vector<Plan> plans;
  for (const Member& member : members) plans.push_back(member.plan);
  Read(file, plans);
}

void ModelShapes::Ask() {
  Keep();
  if (reading || !Graphics::IsOpen()) return;
  Begin();
  // Begin starts nothing when no mesh lacks its vertices.
  if (reading) Dispatch();
}

void ModelShapes::Bring(const Mesh& mesh) {
  // One that is new is not among those on their way.
  while (mesh.vertices.empty()) {
    // Two rounds at most. The first may finish a job that was begun before this mesh was enlisted;
    // the next job has it as the wanted one, and Finish leaves no awaited mesh empty.
    if (!reading) Begin(&mesh);
    Finish();
  }
}

void ModelShapes::Show(const Mesh& mesh) {
  Keep();
  if (mesh.card) return;
  Bring(mesh);
  DeliverNow();
  // Deliver passes over meshes with bones, so these are sent here. Their lists stay.
  if (!mesh.card) mesh.Send(VertexArray::Use::Once);
}

// Sends what has been read until `room`, in bytes, is used up; false means that some mesh still
// waits.
bool ModelShapes::Deliver(size_t& room) {
  if (reading) Finish();
  for (const auto& [mesh, plan] : members) {
    // What bends stays here, for whoever bends it.
    if (mesh->card || plan.bones > 0 || mesh->vertices.empty()) continue;
    if (room == 0) return false;
    // A mesh larger than the room left is sent all the same, and the room ends at 0: 5000 bytes
    // with 1000 left go out, and the next mesh waits.
    room -= std::min(room, mesh->vertices.size() * sizeof(MeshVertex));
    mesh->Send(VertexArray::Use::Once);
    Free(mesh->vertices);
    Free(mesh->triangles);
  }
  return true;
}

void ModelShapes::LetGo() {
  Recall();
  // The job and its list of awaited meshes go together, or a later Finish would match bodies to
  // the wrong meshes.
  reading.reset();
  awaited.clear();
  for (const auto& [mesh, plan] : members) {
    // Back to the state after NewMesh: parts, box and the number of bones stay, and the next Show
    // reads the file again.
    mesh->card = {};
    Free(mesh->vertices);
    Free(mesh->triangles);
    Free(mesh->grips);
  }
}
