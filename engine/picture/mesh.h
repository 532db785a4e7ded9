#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/picture/gl.h"

class Material;
class ModelShapes;
class Object;

struct MeshVertex {
  Vec3 position, normal;
  uint8_t color[4] = {255, 255, 255, 255};
  Vec2 picture;  // place on a texture, from its bottom left
  Vec2 cloth;    // two more numbers, to which its shader gives a meaning
  Vec3 morph;    // the way to its place in the mesh's second shape: that of a sail is furled
};

// A shape of triangles; clockwise seen from outside. Code can build its own. One of content/models knows its
// parts and its box at once; its vertices are read when it is drawn, or beforehand if somebody asks for them
// (ahead.h). Then they lie on the graphics card alone.
class Mesh {
 public:
  // A run of `triangles` with one material.
  struct Part {
    Asset<Material> material;
    int first = 0, count = 0;
  };

  // A bone's share in a vertex.
  struct Grip {
    int bone = 0;
    float share = 0;
  };

  Mesh() = default;
  // A copy of one of content has all its vertices, and is like one that code has built.
  Mesh(const Mesh& other);
  Mesh& operator=(const Mesh& other);

  std::string path;
  std::vector<MeshVertex> vertices;
  std::vector<uint32_t> triangles;  // three vertices each
  std::vector<Part> parts;
  // Only of one that bends: who holds each vertex, and the way from the mesh's frame into that of each bone.
  std::vector<std::array<Grip, 4>> grips;
  std::vector<Mat4> toBones;

  // After the lists have been written: takes the bounds again, and the next picture shows it.
  void Update();
  const Bounds& Box() const { return box; }
  // With its vertices, whoever has built it.
  const Mesh& Whole() const;
  // Sent to the graphics card when it has changed.
  const VertexArray& OnCard() const;
  // One that code has built and will neither change nor copy any more: it needs no memory of its own.
  void LeaveToCard();
  // Of content: where its vertices come from.
  ModelShapes* Source() const { return source.get(); }

 private:
  friend class ModelShapes;

  void Send(VertexArray::Use use) const;

  std::shared_ptr<ModelShapes> source;
  Bounds box;
  int changes = 0;  // a mesh that keeps changing is sent differently
  mutable int sent = 0;
  mutable VertexArray card;
};

// A glTF 2.0 file of content/models (.glb, or .gltf with its buffers beside it): a tree of named parts. Its
// right-handed world is mirrored into ours, x to -x, so that texts stay readable. Colours of materials go
// into those of the vertices; how a material looks stands in content/materials under its name.
struct Model {
  struct Node {
    std::string name;
    int parent = -1;
    int numberInFile = 0;
    Vec3 position;
    Quat rotation;
    Vec3 scale{1, 1, 1};
    // Of its mesh, in the node's own frame; a mere place has none.
    std::vector<Mesh::Part> parts;
    Bounds box;
    std::vector<int> bones;  // the nodes with which that bends
  };

  std::string path;
  std::vector<Node> nodes;  // parents first
  std::shared_ptr<ModelShapes> shapes;

  const Node* Find(std::string_view name) const;
  // An object with one below it for each node, called like it and with a MeshRenderer where it has a shape.
  // For templates: in content, `<rank9/>` makes one.
  Object* NewPrototype(std::string_view name, Object* parent) const;
  // From the node to the whole model.
  Mat4 Pose(const Node& node) const;
};
template <>
Asset<Model> Assets::Find(std::string_view path);

// "rank1" is all of that model in one mesh, "rank1/Sails" the node of that name.
template <>
Asset<Mesh> Assets::Find(std::string_view path);
