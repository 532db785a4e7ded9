#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "engine/picture/renderer.h"

struct FrameValues;
struct View;
class Shadows;

// A corner of something flat, coloured as the eye sees it.
struct FlatVertex {
  Vec3 position;
  uint8_t color[4];  // multiplied by its alpha
  Vec2 picture;
  float clear = 1;  // of the water: it thins out from 1 down to 0

  FlatVertex(const Vec3& position, const Color& color, Vec2 picture);
};

// A small picture that turns to the camera.
struct Billboard {
  Asset<Texture> texture;
  Rect area;                     // of the texture, in pixels
  Vec3 center, across, upwards;  // half its width and height
  Color color;
  bool additive = false;
  bool lit = false;                 // the upper side takes the sun, the lower side the shade
  std::optional<float> water = {};  // the height toward which it thins out

  // A square; with a flight it lies along it and is longer by it.
  void Turn(const View& view, float half, float degrees, const Vec3& flight);
};

// Draws for one camera. Flat things are collected as long as they have one texture, and drawn at one stroke.
class Brush {
 public:
  enum class Blend { Alpha, Additive };

  void Begin(const View& view, const FrameValues& values);
  const View& Looking() const { return *current; }
  // How white looks in the open.
  Color Daylight() const { return (sunlit + shaded) * 0.5f; }

  void DrawMesh(const Mesh& mesh, const Mesh::Part& part, const Material& material, const Mat4& pose,
                ShaderUse use = ShaderUse::Plain, float opacity = 1);
  // Four corners around; seen from both sides.
  void AddQuad(const CardTexture& texture, Blend blend, const FlatVertex (&corners)[4],
               bool isOnWater = false);
  void AddBillboard(const Billboard& board);
  // What has been collected.
  void Flush();

 private:
  // Of the lamps around, as light.glsl has it for what has no side.
  Vec3 LampsAt(const Vec3& place) const;

  const View* current = nullptr;
  const FrameValues* frame = nullptr;
  Vec3 sunlight, shade;  // in the open, toward the sun and away from it
  Color sunlit, shaded;  // how white looks there
  Vec3 toSun;
  const CardTexture* texture = nullptr;
  bool isWater = false;  // what has been collected lies on it
  std::vector<FlatVertex> vertices;
  std::vector<uint32_t> triangles;
  VertexArray card;
};

// What one camera is about to draw. It keeps its memory from frame to frame.
class DrawList {
 public:
  // Everything that the camera draws and has in view.
  void Collect(const View& view, const Shadows& shadows);
  const View& Looking() const { return *view; }
  void AddMesh(const Renderer& from, const Mesh& mesh, int part, const Material& material, const Mat4& pose) {
    AddMesh(from, mesh, part, material, pose, pose.Point(mesh.Box().center));
  }
  // A part that has a middle of its own is drawn in its turn.
  void AddMesh(const Renderer& from, const Mesh& mesh, int part, const Material& material, const Mat4& pose,
               const Vec3& middle);
  // The renderer will be asked to draw it when its turn comes.
  void AddTransparent(const Renderer& from, int part, const Vec3& place, int order = 3000);

  // Of the camera's picture, in pixels: where solid things may be.
  const std::vector<Rect>& SolidAreas() const { return areas; }
  void DrawSolid(Brush& brush);
  void DrawTransparent(Brush& brush);

 private:
  void DrawFaded(Brush& brush) const;

  struct Solid {
    int order;
    float distance;
    const Material* material;
    const Mesh* mesh;
    int part;
    Mat4 pose;
    ShaderUse use;
    float opacity;
  };
  struct Transparent {
    uint64_t rank;  // layer, order, queue
    float distance;
    size_t number;  // in the order of listing
    const Renderer* from;
    int part;
  };

  const View* view = nullptr;
  ShaderUse use = ShaderUse::Plain;  // of what is being listed
  std::vector<Rect> areas;
  std::vector<Solid> solids, faded;
  std::vector<Transparent> transparents;
};
