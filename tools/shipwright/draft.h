#pragma once

#include <deque>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/math.h"

// A low-poly model while it is being built: named parts with flat faces in plain colours. The alpha of a
// colour says how much of the ship's paint shows there: 1 keeps the colour, 0 takes the paint.

struct Corner {
  Vec3 position;
  Vec2 picture;  // place on a texture
  Vec2 sail;     // for the shader of its material
  Vec3 furl;     // the way to where it lies when the sail is furled
};

inline float Share(int part, int whole) { return static_cast<float>(part) / static_cast<float>(whole); }
inline Color Darker(const Color& color, float by) { return (color * by).WithAlpha(color.a); }
// The same, and whatever paint shows there gets as much darker.
inline Color Dimmed(const Color& color, float by) {
  float alpha = 1 - by * (1 - color.a);
  return alpha > 0 ? (color * (by * color.a / alpha)).WithAlpha(alpha) : color;
}

// What leads back from a pose.
inline Pose Inverse(const Pose& pose) {
  return {pose.rotation.Inverse() * -pose.position, pose.rotation.Inverse()};
}
// As content counts the objects of a row.
inline std::string Numbered(const char* name, int number) { return name + ("_" + std::to_string(number)); }

// Turns around its place in the model, and takes along what follows it. At rest its axes are the model's.
struct Bone {
  std::string name;
  Vec3 place;
  int number = -1, parent = -1;
};

class Part {
 public:
  explicit Part(std::string name = {}, std::string material = {})
      : name(std::move(name)), material(std::move(material)) {}

  std::string name;
  std::string material;
  Pose pose;                 // in the model; an empty part is a point that content links to
  Bone holder;               // moves it along as a whole
  bool isSeenClose = false;  // so whatever is carved of it is rounder, and has fingers
  bool isOneOfMany = false;  // the same in fewer corners, for a throng around the player

  // A flat polygon. It is turned so that it faces the direction.
  void Face(std::span<const Vec3> outline, Vec3 facing, Color color);
  void Face(std::initializer_list<Vec3> outline, Vec3 facing, Color color) {
    Face(std::span(outline.begin(), outline.size()), facing, color);
  }
  // The same, with places on a picture.
  void Face(std::span<const Corner> outline, Vec3 facing, Color color);
  // A smooth surface, seen from both sides. It asks for its corners by two shares, from 0 to 1.
  void Cloth(int columns, int rows, const std::function<Corner(float, float)>& corner, Color color);
  // A smooth tube, whose colours run into each other. It asks for the knots of each ring in the order in
  // which a Limb counts `around`.
  struct Knot {
    Corner corner;
    Color color;
  };
  void Tube(int rings, int sides, const std::function<Knot(int ring, int side)>& knotAt);
  // A smooth surface: three knots for each triangle, clockwise seen from outside.
  void Skin(const std::vector<Knot>& knots, const std::vector<uint32_t>& triangles);
  // Seen from both sides.
  void Sheet(std::span<const Corner> outline, Color color);
  void Box(Vec3 center, Vec3 size, Color color, float yaw = 0);
  // A straight pole with `sides` sides.
  void Pole(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides, Color color);
  // As few triangles as can be seen from all around.
  void Rope(Vec3 from, Vec3 to, float radius, Color color);
  // A ring of outlines, each with as many points as the others: sides between them and lids at both ends.
  void Loft(const std::vector<std::vector<Vec3>>& rings, Color color, bool lids = true);
  // All of another part, put there, so many times as large.
  void Join(const Part& other, const Pose& there = {}, float size = 1);

  // Darkens the corners from which faces so near hide the light. Of a part that bends, only those count that
  // stay together in every pose: the same group, which is asked for by bone. What lies within other things is
  // dark by a share too, and so is a soft line where they meet; but not on what is polished.
  void Shade(float reach, const std::function<int(int bone)>& groupOf, float within = 0);
  // What a ball above it leaves of the light on all that moves with such bones.
  void ShadeUnder(const Vec3& ball, float radius, const std::function<bool(int bone)>& isShaded);
  // Takes out faces that lie within what moves with them, and then corners that nobody misses where a pixel
  // is as large as `unseen`. Before the grain is laid.
  void Pare(float unseen);
  // The grain of one log runs upward through all of it, but for what has been built before a call of `Polish`
  // and after the last one of `Follow`.
  void Polish();
  void Grain();

  // Whatever stands upright in it so far is built of stones so long and high, in courses. Its shader knows
  // them as planks.
  void LayStones(Vec2 stone = {0.085f, 0.04f});
  // All that it has so far shines at night, or moves when the sail is furled.
  void Kindle();
  void Furl(const std::function<Vec3(Vec3)>& wayFrom);
  // All that it has so far goes over to the other side when the ship tacks.
  void GoOver();
  // All that it has so far sinks so deep into its wall for whoever looks along that: many windows in a row
  // would glitter.
  void Sink(float depth);

  // All that has been built since the last of these calls moves with that bone, bends with a chain of them,
  // or is shared by two. In a part that has bones, everything has to follow some.
  struct Hold {
    Bone bone, other;
    float share = 0;  // of the other
  };
  void Follow(const Bone& bone);
  void Follow(const std::vector<Bone>& chain);
  void Follow(const std::function<Hold(Vec3)>& holdAt);

  // Puts what moves with each bone where a pose has it, for good.
  void Stand(const std::function<Pose(int bone)>& poseOf);
  // All that moves with some bones, as a part that bends no more.
  Part Cut(const std::function<bool(int bone)>& isWanted) const;
  void Reshape(const std::function<Vec3(int bone, Vec3 place)>& to);

  bool IsEmpty() const { return positions.empty(); }

 private:
  friend class Draft;
  friend class DraftFile;

  struct Grip {
    int bone, other;
    float share;
  };

  uint32_t Add(const Corner& corner, const Vec3& normal, const Color& color);
  void TakeOutHidden();
  void ForgetLoose();

  std::vector<Vec3> positions, normals, furls;
  std::vector<Color> colors;
  std::vector<Vec2> pictures, sails;
  std::vector<Grip> grips;
  std::vector<uint32_t> indices;
};

class Draft {
 public:
  Part& Add(std::string name, std::string material = "wood") {
    return parts.emplace_back(std::move(name), std::move(material));
  }
  // A named place without a shape.
  void AddPoint(std::string name, Vec3 place, float yaw = 0);
  // One that nothing follows is a place that moves with its parent.
  Bone AddBone(std::string name, Vec3 place, const Bone& parent = {});
  // Numbered from 0, each hanging on the one before it.
  std::vector<Bone> AddChain(const char* name, const std::vector<Vec3>& places, const Bone& parent = {});
  // Little light comes to the ground around all that it has so far, and so nothing stands there like a toy.
  // It is built so many times as large as it is seen.
  void ShadeGround(float size = 1);
  // As glTF 2.0 binary. That format is right-handed: x is mirrored.
  void Write(const std::string& file) const;

 private:
  std::deque<Part> parts;
  std::vector<Bone> bones;
};
