#include "engine/picture/mesh.h"

#include <algorithm>
#include <cstddef>

#include "engine/assets/shelf.h"

Mesh::Mesh(const Mesh& other)
    : path(other.path),
      vertices(other.vertices),
      triangles(other.triangles),
      parts(other.parts),
      grips(other.grips),
      toBones(other.toBones),
      box(other.box),
      changes(1) {}

Mesh& Mesh::operator=(const Mesh& other) {
  path = other.path;
  vertices = other.vertices;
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
  box = {(low + high) * 0.5f, (high - low) * 0.5f};
}

const VertexArray& Mesh::OnCard() const {
  if (!card)
    card = VertexArray({{VertexPart::Position, VertexPart::Float, 3, offsetof(MeshVertex, position)},
                        {VertexPart::Normal, VertexPart::Float, 3, offsetof(MeshVertex, normal)},
                        {VertexPart::VertexColor, VertexPart::Byte, 4, offsetof(MeshVertex, color)},
                        {VertexPart::TexturePlace, VertexPart::Float, 2, offsetof(MeshVertex, picture)},
                        {VertexPart::Extra0, VertexPart::Float, 2, offsetof(MeshVertex, cloth)},
                        {VertexPart::Extra1, VertexPart::Float, 3, offsetof(MeshVertex, morph)}},
                       sizeof(MeshVertex));
  if (sent == changes) return card;
  VertexArray::Use use = sent > 0 ? VertexArray::Use::Often : VertexArray::Use::Once;
  card.SetVertices(vertices, use);
  card.SetIndices(triangles, use);
  sent = changes;
  return card;
}

const Model::Node* Model::Find(std::string_view name) const {
  auto node = std::find_if(nodes.begin(), nodes.end(), [&](const Node& n) { return n.name == name; });
  return node == nodes.end() ? nullptr : &*node;
}

Mat4 Model::Pose(const Node& node) const {
  Mat4 own = Mat4::Pose(node.position, node.rotation, node.scale);
  return node.parent < 0 ? own : Pose(nodes[static_cast<size_t>(node.parent)]) * own;
}

// ---- meshes of a model

static void Append(Mesh& whole, const Mesh& mesh, const Mat4& pose) {
  auto first = static_cast<uint32_t>(whole.vertices.size());
  for (MeshVertex vertex : mesh.vertices) {
    vertex.position = pose.Point(vertex.position);
    vertex.normal = pose.Direction(vertex.normal).Normalized();
    vertex.morph = pose.Direction(vertex.morph);
    whole.vertices.push_back(vertex);
  }
  for (const Mesh::Part& part : mesh.parts) {
    auto start = mesh.triangles.begin() + part.first;
    auto same = std::find_if(whole.parts.begin(), whole.parts.end(),
                             [&](const Mesh::Part& p) { return p.material == part.material; });
    if (same == whole.parts.end()) {
      whole.parts.push_back({part.material, static_cast<int>(whole.triangles.size()), 0});
      same = whole.parts.end() - 1;
    }
    size_t end = static_cast<size_t>(same->first + same->count);
    whole.triangles.insert(whole.triangles.begin() + static_cast<long>(end), start, start + part.count);
    for (size_t i = end; i < end + static_cast<size_t>(part.count); ++i) whole.triangles[i] += first;
    same->count += part.count;
    for (auto later = same + 1; later != whole.parts.end(); ++later) later->first += part.count;
  }
}

static std::unique_ptr<Mesh> MeshOf(const std::string& path) {
  if (Asset<Model> model = Assets::Find<Model>(path)) {
    auto whole = std::make_unique<Mesh>();
    for (const Model::Node& node : model->nodes) Append(*whole, node.mesh, model->Pose(node));
    return whole;
  }
  size_t slash = path.rfind('/');
  if (slash == std::string::npos) return nullptr;
  Asset<Model> model = Assets::Find<Model>(path.substr(0, slash));
  const Model::Node* node = model ? model->Find(path.substr(slash + 1)) : nullptr;
  return node && !node->mesh.vertices.empty() ? std::make_unique<Mesh>(node->mesh) : nullptr;
}

template <>
Asset<Mesh> Assets::Find(std::string_view path) {
  static Shelf<Mesh> shelf([](const std::string& path) {
    std::unique_ptr<Mesh> mesh = MeshOf(path);
    if (mesh) {
      mesh->path = path;
      mesh->Update();
    }
    return mesh;
  });
  return shelf.Take(path);
}
