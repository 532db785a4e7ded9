#pragma once

#include <deque>
#include <span>
#include <string>
#include <vector>

#include "engine/base/math.h"

// A low-poly model while it is being built: named parts with flat faces in plain colours. The alpha of a
// colour says how much of the ship's paint shows there: 1 keeps the colour, 0 takes the paint.

struct Corner {
  Vec3 position;
  Vec2 picture;  // place on a texture
  Vec2 sail;     // hanging height below the yard, and how far the wind carries it
};

class Part {
 public:
  Part(std::string name, std::string material) : name(std::move(name)), material(std::move(material)) {}

  std::string name;
  std::string material;
  Vec3 place;  // of an empty part: a point that content links to
  float yaw = 0;

  // A flat polygon. It is turned so that it faces the direction.
  void Face(std::span<const Vec3> outline, Vec3 facing, Color color);
  void Face(std::initializer_list<Vec3> outline, Vec3 facing, Color color) {
    Face(std::span(outline.begin(), outline.size()), facing, color);
  }
  // Seen from both sides.
  void Sheet(std::span<const Corner> outline, Color color);
  void Box(Vec3 center, Vec3 size, Color color, float yaw = 0);
  // A straight pole with `sides` sides.
  void Pole(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides, Color color);
  // A ring of outlines, each with as many points as the others: sides between them and lids at both ends.
  void Loft(const std::vector<std::vector<Vec3>>& rings, Color color, bool lids = true);

  bool IsEmpty() const { return positions.empty(); }
  int TriangleCount() const { return static_cast<int>(indices.size() / 3); }

 private:
  friend class Model;

  uint32_t Add(const Vec3& position, const Vec3& normal, const Color& color, Vec2 picture, Vec2 sail);

  std::vector<Vec3> positions, normals;
  std::vector<Color> colors;
  std::vector<Vec2> pictures, sails;
  std::vector<uint32_t> indices;
};

class Model {
 public:
  Part& Add(std::string name, std::string material = "wood") {
    return parts.emplace_back(std::move(name), std::move(material));
  }
  // A named place without a shape.
  void AddPoint(std::string name, Vec3 place, float yaw = 0);
  int TriangleCount() const;
  // As glTF 2.0 binary. That format is right-handed: x is mirrored.
  void Write(const std::string& file) const;

 private:
  std::deque<Part> parts;
};
