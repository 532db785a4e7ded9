/*
 * Keeps the lists, bounds and card copy of a mesh in step, and finds meshes of models by path.
 * Code writes the lists and calls Update, which counts the change; OnCard then sends the lists if
 * that count differs from the one last sent. A mesh with a source leaves both its vertices and its
 * sending to that ModelShapes.
 */
#include "engine/picture/mesh.h"

#include <algorithm>
#include <cstddef>

#include "engine/assets/shelf.h"
#include "engine/picture/model_shapes.h"

// Whole is called before the triangles and grips are copied, because it may fill those of `other`
// too. The source is not copied, and `changes` at 1 against `sent` at 0 makes the first OnCard
// send the copy.
Mesh::Mesh(const Mesh& other)
    : path(other.path),
      vertices(other.Whole().vertices),
      triangles(other.triangles),
      parts(other.parts),
      grips(other.grips),
      toBones(other.toBones),
      box(other.box),
      changes(1) {}

Mesh& Mesh::operator=(const Mesh& other) {
  path = other.path;
  vertices = other.Whole().vertices;
  triangles = other.triangles;
  parts = other.parts;
  grips = other.grips;
  toBones = other.toBones;
  Update();
  return *this;
}

void Mesh::Update() {
  ++changes;
  if (vertices.empty()) {
    box = {};
    return;
  }
  Vec3 low = vertices.front().position, high = low;
  for (const MeshVertex& vertex : vertices) {
    const Vec3& p = vertex.position;
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
  // Centre and half the size: x from -1 to 3 gives 1 and 2.
  box = {(low + high) * 0.5f, (high - low) * 0.5f};
}

const Mesh& Mesh::Whole() const {
  if (source) source->Bring(*this);
  return *this;
}

const VertexArray& Mesh::OnCard() const {
  if (source) {
    source->Show(*this);
  } else if (sent != changes) {
    // From its second sending on, a mesh counts as one that changes.
    Send(sent > 0 ? VertexArray::Use::Often : VertexArray::Use::Once);
    sent = changes;
  }
  return card;
}

void Mesh::LeaveToCard() {
  OnCard();
  // No Update here: the box stays, and `sent` still equals `changes`.
  vertices = {};
  triangles = {};
}

void Mesh::Send(VertexArray::Use use) const {
  if (!card)
    card = VertexArray({{VertexPart::Position, VertexPart::Float, 3, offsetof(MeshVertex, position)},
                        {VertexPart::Normal, VertexPart::Float, 3, offsetof(MeshVertex, normal)},
                        {VertexPart::VertexColor, VertexPart::Byte, 4, offsetof(MeshVertex, color)},
                        {VertexPart::TexturePlace, VertexPart::Float, 2, offsetof(MeshVertex, picture)},
                        {VertexPart::Extra0, VertexPart::Float, 2, offsetof(MeshVertex, cloth)},
                        {VertexPart::Extra1, VertexPart::Float, 3, offsetof(MeshVertex, morph)}},
                       sizeof(MeshVertex));
  card.SetVertices(vertices, use);
  card.SetIndices(triangles, use);
}

const Model::Node* Model::Find(std::string_view name) const {
  auto node = std::find_if(nodes.begin(), nodes.end(), [&](const Node& n) { return n.name == name; });
  return node == nodes.end() ? nullptr : &*node;
}

Mat4 Model::Pose(const Node& node) const {
  Mat4 own = Mat4::Pose(node.position, node.rotation, node.scale);
  // The parent's pose stands on the left, so a point goes through the node's own first.
  return node.parent < 0 ? own : Pose(nodes[static_cast<size_t>(node.parent)]) * own;
}

// ---- meshes of a model

static std::unique_ptr<Mesh> MeshOf(const std::string& path) {
  // A model of the whole path wins. Otherwise "ships/rank1/Sails" asks the model "ships/rank1" for
  // its node "Sails"; a node without a shape gives null, like a missing one.
  if (Asset<Model> model = Assets::Find<Model>(path)) return model->shapes->NewMesh(*model);
  size_t slash = path.rfind('/');
  if (slash == std::string::npos) return nullptr;
  Asset<Model> model = Assets::Find<Model>(path.substr(0, slash));
  const Model::Node* node = model ? model->Find(path.substr(slash + 1)) : nullptr;
  return node && !node->parts.empty() ? model->shapes->NewMesh(*node) : nullptr;
}

template <>
Asset<Mesh> Assets::Find(std::string_view path) {
  static Shelf<Mesh> shelf([](const std::string& path) {
    std::unique_ptr<Mesh> mesh = MeshOf(path);
    if (mesh) mesh->path = path;
    return mesh;
  });
  return shelf.Take(path);
}
