#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/math.h"

class Material;
struct Texture;
template <class T>
class Asset;

// Small owners of what lies on the graphics card (OpenGL ES 3.0), for whatever draws. They need an open
// context, and work on the main thread only.

namespace Graphics {

// A context without a window, for pictures that go to a file. Does nothing when there is a context already;
// false, and one log line, when this machine cannot draw.
bool OpenHidden();
// Called by the window for the context that it has made.
void Adopt();
bool IsOpen();
// The processor draws, because there is no graphics card.
bool IsSoftware();
// The context is about to go. There is no second one: what was sent to the card has gone with it.
void Close();

enum class Blend { None, Alpha, Additive, Premultiplied };

// How the next triangles meet what is drawn already.
struct State {
  Blend blend = Blend::None;
  bool testDepth = true;
  bool writeDepth = true;
  bool twoSided = false;
  bool ground = false;  // as Material has it
  // What keeps dry only leaves a mark, and water is not seen there.
  bool keepsDry = false, water = false;
  // Of a solid thing, all alike; at 0 it leaves nothing but its depth.
  float opacity = 1;
};
void Set(const State& state);
// A processor colours no pixel before it is told to. From here on its other cores do, while this one goes
// on with the corners of what comes next.
void GetGoing();

}  // namespace Graphics

// A thing on the graphics card by its number, freed with its owner.
template <void (*Free)(uint32_t)>
class CardHandle {
 public:
  CardHandle() = default;
  explicit CardHandle(uint32_t id) : id(id) {}
  CardHandle(CardHandle&& other) noexcept : id(std::exchange(other.id, 0)) {}
  CardHandle& operator=(CardHandle&& other) noexcept {
    std::swap(id, other.id);
    return *this;
  }
  ~CardHandle() {
    if (id && Graphics::IsOpen()) Free(id);
  }
  operator uint32_t() const { return id; }

 private:
  uint32_t id = 0;
};

void FreeTexture(uint32_t id);
void FreeBuffer(uint32_t id);
void FreeVertexArray(uint32_t id);
void FreeRenderBuffer(uint32_t id);
void FreeFrame(uint32_t id);

// What shaders see: a colour; a height, in red; a white that has only an alpha; how far away something is.
enum class PixelFormat { Color, Height, Alpha, Depth };

// A picture on the graphics card, eight bits a channel. A height is a float.
class CardTexture {
 public:
  enum class Edge { Clamp, Repeat };

  CardTexture() = default;
  // The bottom row first. Without pixels it is only made, with room for so many ever smaller versions.
  CardTexture(int width, int height, PixelFormat format, const void* pixels = nullptr,
              Edge edge = Edge::Clamp, bool smooth = true, int levels = 1);

  // The picture of an asset, with smaller versions for the distance; read and sent at the first call. What
  // cannot be read is one log line and a shrill chequered square.
  static const CardTexture& Of(const Asset<Texture>& texture);
  static const CardTexture& White();

  // Level 0 is the whole picture, the next ones its ever smaller versions.
  void Update(int x, int y, int width, int height, const void* pixels, int level = 0);
  // Adds smaller versions for the distance, where it would flicker.
  void CalmDistance();

  // A part, given in pixels, as a share of the whole: half a pixel inside, so that nothing beside it shows.
  Rect ShareOf(const Rect& pixels) const;

  uint32_t Id() const { return id; }
  int Width() const { return width; }
  int Height() const { return height; }

 private:
  CardHandle<FreeTexture> id;
  int width = 0, height = 0;
  PixelFormat format = PixelFormat::Color;
};

// What a program draws: things in plain light, things that may lie in shadows (the file sees `SHADOWED`), the
// same so near that a shadow's edge has to be softened (and `SOFTLY`), or nothing but the distance of things,
// as the sun sees them.
enum class ShaderUse { Plain, Shadowed, SoftlyShadowed, Casting };

// A program of content/shaders/NAME.glsl. The file holds both halves, under `#ifdef VERTEX` and `#else`; what
// is `VARYING` goes from the one to the other. It begins with `#include "frame.glsl"`, which has the values
// that all shaders share and the places of a vertex's parts.
class ShaderProgram {
 public:
  // Compiled at the first call. A fault is one log line with file and line, and a shrill colour in its place.
  // "sky+NIGHT" is the file `sky` with NIGHT defined: a processor pays for every branch, taken or not.
  static const ShaderProgram& Load(std::string_view name, ShaderUse use = ShaderUse::Plain);
  // The camera follows somebody on foot and looks through what would hide him: files that do so see
  // `ON_FOOT`.
  static inline bool isOnFoot = false;

  void Use() const;

  // Values of the program in use; names that it does not have are passed over. A list fills an array, or a
  // vector.
  void Set(std::string_view name, std::span<const float> numbers) const;
  void Set(std::string_view name, float value) const { Set(name, std::span(&value, 1)); }
  void Set(std::string_view name, int value) const { Set(name, static_cast<float>(value)); }
  void Set(std::string_view name, Vec2 value) const { Set(name, std::span(&value.x, 2)); }
  void Set(std::string_view name, const Vec3& value) const { Set(name, std::span(&value.x, 3)); }
  void Set(std::string_view name, const Color& value) const { Set(name, std::span(&value.r, 4)); }
  void Set(std::string_view name, const Mat4& value) const { Set(name, std::span(value.m)); }
  void Set(std::string_view name, const CardTexture& texture) const;
  // All that the shader gives a usual value to: as the material says, else the usual one.
  void Set(const Material& material) const;

 private:
  struct Uniform {
    std::string name;
    int location;
    uint32_t type;
    int count;  // of an array
    int unit;   // of a sampler
    std::vector<float> usual;
  };

  const Uniform* Find(std::string_view name) const;
  void Send(const Uniform& uniform, std::span<const float> numbers) const;
  void Send(const Uniform& uniform, const CardTexture& texture) const;
  void ListUniforms(const std::map<std::string, std::vector<float>>& usual);

  uint32_t id = 0;
  std::vector<Uniform> uniforms;
};

// One part of a vertex. The places are those of frame.glsl.
struct VertexPart {
  enum Place { Position, Normal, VertexColor, TexturePlace, Extra0, Extra1, Extra2, Extra3 };
  enum Kind { Float, Byte };  // a byte is seen as 0 to 1

  Place place;
  Kind kind;
  int count;
  size_t offset;
};

// Vertices, and the order in which they make triangles.
class VertexArray {
 public:
  enum class Use { Once, Often };  // how often the vertices change

  VertexArray() = default;
  VertexArray(std::initializer_list<VertexPart> parts, size_t stride);

  explicit operator bool() const { return id; }
  bool IsEmpty() const { return indexCount == 0; }
  // One triangle over all of the picture: positions from -1 to 1, and beyond.
  static const VertexArray& WholePicture();

  template <class Vertex>
  void SetVertices(const std::vector<Vertex>& vertices, Use use = Use::Once) {
    SetVertices(vertices.data(), vertices.size() * sizeof(Vertex), use);
  }
  void SetVertices(const void* data, size_t bytes, Use use);
  void SetIndices(std::span<const uint32_t> indices, Use use = Use::Once);

  // Of the indices, as triangles; all of them without numbers.
  void Draw() const { Draw(0, indexCount); }
  void Draw(int first, int count) const;

 private:
  CardHandle<FreeVertexArray> id;
  CardHandle<FreeBuffer> vertices, indices;
  size_t vertexBytes = 0, indexBytes = 0;
  int indexCount = 0;
};

// Something else than the screen to draw on.
class RenderTarget {
 public:
  RenderTarget() = default;
  // With more than one sample edges are smooth; copied to a target with one, it can be read.
  RenderTarget(int width, int height, PixelFormat format = PixelFormat::Color, int samples = 1);

  explicit operator bool() const { return frame; }
  int Width() const { return width; }
  int Height() const { return height; }
  int Samples() const { return samples; }

  // What is drawn from now on goes here.
  void Use() const;
  static void UseScreen(int width, int height);
  // Copies the colours to another target of the same size, or to the screen when there is none.
  void CopyTo(const RenderTarget* target) const;
  // The same into some of its pixels, stretched or squeezed.
  void CopyTo(const RenderTarget* target, const Rect& pixels) const;
  // What was drawn, with a single sample.
  const CardTexture& Drawn() const { return texture; }
  // Red, green, blue, alpha; the bottom row first. With a single sample.
  std::vector<uint8_t> ReadPixels() const;

 private:
  CardHandle<FreeFrame> frame;
  CardHandle<FreeRenderBuffer> color, depth;
  int width = 0, height = 0, samples = 1;
  CardTexture texture;
};
