#pragma once

#include <initializer_list>

#include "engine/picture/mesh.h"

// Plants for whoever is near, as content/shaders/woods.glsl draws them out. Each of them comes as a corner
// that knows its foot, its nature, its size and how it is turned.
class Nursery {
 public:
  explicit Nursery(Mesh& mesh) : mesh(mesh) {}

  void AddTube(const MeshVertex& plant, std::initializer_list<float> rings, int sides, bool hasHollows);
  // Leaves, round and light on top. All of its crown reaches from -1 to 1.
  void AddClump(const MeshVertex& plant, Vec3 middle, float size, float turn, bool isOnGround = false);
  void AddTree(const MeshVertex& plant);
  void AddFir(const MeshVertex& plant);
  void AddPalm(const MeshVertex& plant, int leaves, int fingers);  // so many on each side of a leaf

 private:
  void Add(uint32_t a, uint32_t b, uint32_t c);
  void AddBothSides(uint32_t a, uint32_t b, uint32_t c);
  uint32_t AddRing(const MeshVertex& plant, float ring, int sides, float turn, bool hasHollows);
  uint32_t AddCorner(const MeshVertex& plant, float ring, Vec2 bearing, bool isHollow = false);
  uint32_t AddToCrown(const MeshVertex& plant, Vec3 at, Vec3 facing, float light, float bottom);
  void AddLeaf(const MeshVertex& plant, float angle, int fingers);

  Mesh& mesh;
};
