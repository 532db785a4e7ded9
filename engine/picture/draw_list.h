#pragma once

#include <cstdint>
#include <vector>

#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "engine/picture/renderer.h"

struct View;

// A corner of something flat, coloured as the eye sees it.
struct FlatVertex {
  Vec3 position;
  uint8_t color[4];
  Vec2 picture;
};

// Draws for one camera. Flat things are collected as long as they look the same way, and drawn at one stroke.
class Brush {
 public:
  enum class Blend { Alpha, Additive };

  void Begin(const View& view) { current = &view; }
  const View& Looking() const { return *current; }

  void DrawMesh(const Mesh& mesh, const Mesh::Part& part, const Material& material, const Mat4& pose);
  // Four corners around; seen from both sides.
  void AddQuad(const CardTexture& texture, Blend blend, const FlatVertex (&corners)[4]);
  // What has been collected.
  void Flush();

 private:
  const View* current = nullptr;
  const CardTexture* texture = nullptr;
  Blend blend = Blend::Alpha;
  std::vector<FlatVertex> vertices;
  std::vector<uint32_t> triangles;
  VertexArray card;
};

// What one camera is about to draw. It keeps its memory from frame to frame.
class DrawList {
 public:
  // Everything that the camera draws and has in view.
  void Collect(const View& view);
  void AddMesh(const Renderer& from, const Mesh& mesh, int part, const Material& material, const Mat4& pose);
  // The renderer will be asked to draw it when its turn comes.
  void AddTransparent(const Renderer& from, int part, const Vec3& place, int order = 3000);

  void DrawSolid(Brush& brush);
  void DrawTransparent(Brush& brush);

 private:
  struct Solid {
    int order;
    const Material* material;
    const Mesh* mesh;
    int part;
    Mat4 pose;
  };
  struct Transparent {
    uint64_t rank;  // layer, order, queue
    float distance;
    const Renderer* from;
    int part;
  };

  const View* view = nullptr;
  std::vector<Solid> solids;
  std::vector<Transparent> transparents;
};
