#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/picture.h"
#include "engine/base/math.h"

// How a surface looks: a shader of content/shaders, and values for it by name. Each is a file of
// content/materials:
//
//   <material shader="sail" twoSided="true" _TintColor="#e8dcc0" _Wind="0.5" _BaseMap="sails/canvas"/>
//
// A value is a colour, a picture's path, or one to four numbers. Names that the shader does not know are kept
// all the same; what is not given is as the shader's own line says: `uniform float _Wind = 1.0;`.
class Material {
 public:
  std::string path;
  std::string shader = "solid";
  bool twoSided = false;
  bool transparent = false;  // drawn after the sea, from back to front
  bool additive = false;     // transparent, and only ever makes brighter
  bool castsShadow = true;
  bool ground = false;  // a solid one is ground; a transparent one is seen there alone
  // Lower ones draw first; 0 stands for 2000, or 3000 when transparent.
  int queue = 0;

  void Set(std::string_view name, const Color& value);
  void Set(std::string_view name, const Vec3& value);
  void Set(std::string_view name, Vec2 value);
  void Set(std::string_view name, float value);
  void Set(std::string_view name, Asset<Texture> texture);
  // Moves a texture, by shares of its size.
  void SetOffset(std::string_view texture, Vec2 offset);

  // Nought, black or none when nobody has set it.
  float GetFloat(std::string_view name) const { return GetColor(name).r; }
  Color GetColor(std::string_view name) const;
  Asset<Texture> GetTexture(std::string_view name) const;
  Vec2 GetOffset(std::string_view texture) const;

  int Order() const { return queue > 0 ? queue : transparent || additive ? 3000 : 2000; }

  bool operator==(const Material&) const = default;

  // Of what has no other one.
  static Asset<Material> Standard();

 private:
  friend class ShaderProgram;

  struct Value {
    std::string name;
    Color numbers{0, 0, 0, 0};
    Asset<Texture> texture;
    bool operator==(const Value&) const = default;
  };

  Value& At(std::string_view name);
  const Value* Find(std::string_view name) const;

  std::vector<Value> values;
};
template <>
Asset<Material> Assets::Find(std::string_view path);

// What a renderer wears: a material that others wear too, until somebody writes to it; from then on a copy of
// its own. Content names it, and may change values of it: "sail" or "sail _Wind=0.5 _TintColor=#ff8800" (more
// numbers than one with commas between them).
class WornMaterial {
 public:
  WornMaterial() = default;
  explicit WornMaterial(Asset<Material> shared) : shared(shared) {}

  explicit operator bool() const { return own || shared; }
  const Material& operator*() const { return own ? *own : shared ? *shared : *Material::Standard(); }
  const Material* operator->() const { return &**this; }
  Material& Own();
  bool operator==(const WornMaterial&) const = default;

 private:
  Asset<Material> shared;
  std::optional<Material> own;
};
