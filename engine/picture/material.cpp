/*
 * Keeps a material's shader values as a list of names, and fills materials from the text of
 * content. That text comes by two ways: Assets::Find reads the attributes of a file under
 * "materials/", and WornMaterialType reads a material's name followed by changes to it. Both hand
 * each name and value to Apply, which sets a field of the material or else passes them to
 * SetFromText as a shader value. Changes to a worn material go to a copy from Own, so the shared
 * one stays as it was.
 */
#include "engine/picture/material.h"

#include <algorithm>

#include "engine/assets/shelf.h"
#include "engine/content/mistakes.h"
#include "engine/content/source.h"
#include "engine/picture/material_fields.h"

// Adds the name when it is new. One entry holds numbers and a texture side by side, and setting
// the one leaves the other alone.
Material::Value& Material::At(std::string_view name) {
  for (Value& value : values)
    if (value.name == name) return value;
  return values.emplace_back(Value{.name = std::string(name)});
}

// Unlike At, this adds nothing: asking for an unknown name gives null, and the getters turn that
// into zeros or an empty texture.
const Material::Value* Material::Find(std::string_view name) const {
  for (const Value& value : values)
    if (value.name == name) return &value;
  return nullptr;
}

void Material::Set(std::string_view name, const Color& value) { At(name).numbers = value; }
// Shorter values are filled up with zeros, as all numbers are kept as a Color. A float of 0.5 is
// read back by GetColor as 0.5, 0, 0, 0.
void Material::Set(std::string_view name, const Vec3& value) {
  Set(name, Color{value.x, value.y, value.z, 0});
}
void Material::Set(std::string_view name, Vec2 value) { Set(name, Color{value.x, value.y, 0, 0}); }
void Material::Set(std::string_view name, float value) { Set(name, Color{value, 0, 0, 0}); }
void Material::Set(std::string_view name, Asset<Texture> texture) { At(name).texture = texture; }

// Where a texture stands is a value of its own for the shader, called "_BaseMap_offset".
static std::string OffsetName(std::string_view texture) { return std::string(texture) + "_offset"; }

void Material::SetOffset(std::string_view texture, Vec2 offset) { Set(OffsetName(texture), offset); }

Vec2 Material::GetOffset(std::string_view texture) const {
  Color numbers = GetColor(OffsetName(texture));
  return {numbers.r, numbers.g};
}

Color Material::GetColor(std::string_view name) const {
  const Value* value = Find(name);
  return value ? value->numbers : Color{0, 0, 0, 0};
}

Asset<Texture> Material::GetTexture(std::string_view name) const {
  const Value* value = Find(name);
  return value ? value->texture : Asset<Texture>();
}

// Made at the first call and kept until the program ends, so the pointer in the asset stays good.
Asset<Material> Material::Standard() {
  static const Material standard;
  return Asset<Material>(&standard);
}

// The copy is made once, at the first change; later calls return the same one, with the changes so
// far.
Material& WornMaterial::Own() {
  if (!own) own = **this;
  return *own;
}

// ---- content

static void SetFromText(Material& material, std::string_view name, std::string_view text) {
  // With a comma anywhere, only commas separate: "1, 2, 3" gives three parts, and Trim below takes
  // off the spaces.
  List<std::string> parts = Split(text, text.find(',') == std::string_view::npos ? ' ' : ',');
  float numbers[4] = {};
  int count = 0;
  for (const std::string& part : parts) {
    auto number = ParseFloat(Trim(part));
    // One part that is no number, or a fifth number, means that the text as a whole is something
    // else. Count 0 sends it on to the colours and pictures below; the limit also keeps the
    // writing within `numbers`.
    if (!number || count == 4) {
      count = 0;
      break;
    }
    numbers[count++] = *number;
  }
  // Numbers come first, so a picture whose name is a bare number cannot be reached from here.
  if (count == 1) return material.Set(name, numbers[0]);
  if (count == 2) return material.Set(name, Vec2{numbers[0], numbers[1]});
  if (count == 3) return material.Set(name, Vec3{numbers[0], numbers[1], numbers[2]});
  if (count == 4) return material.Set(name, Color{numbers[0], numbers[1], numbers[2], numbers[3]});
  if (auto color = ParseColor(text)) return material.Set(name, *color);
  Asset<Texture> texture = Assets::Find<Texture>(text);
  if (!texture) Values::Expected("a number, a colour or a picture", text);
  material.Set(name, texture);
}

// "zone+WIDE" is the shader "zone" with WIDE defined.
static void SetShader(Material& material, std::string_view text) {
  // Only the part before the plus has to be a file. Without a plus, find gives npos and substr
  // takes the whole text.
  if (Assets::FindFile(text.substr(0, text.find('+')), {"shaders"}, {".glsl"}).empty())
    Values::Expected("the name of a shader", text);
  material.shader = text;
}

static void Apply(Material& material, std::string_view name, std::string_view text) {
  // The type of the field picks the parser, so one line serves switches and numbers alike.
  auto parse = [&](auto& field) {
    ValueTypeOf<std::remove_reference_t<decltype(field)>>().Parse(&field, text);
  };
  if (name == "shader") return SetShader(material, text);
  if (name == "twoSided") return parse(material.twoSided);
  if (name == "transparent") return parse(material.transparent);
  if (name == "additive") return parse(material.additive);
  if (name == "castsShadow") return parse(material.castsShadow);
  if (name == "ground") return parse(material.ground);
  if (name == "queue") return parse(material.queue);
  // Names are compared letter by letter, so any that differs from those above ends up as a shader
  // value.
  SetFromText(material, name, text);
}

template <>
Asset<Material> Assets::Find(std::string_view path) {
  static Shelf<Material> shelf([](const std::string& path) -> std::unique_ptr<Material> {
    Asset<Source> source = Assets::Find<Source>("materials/" + path);
    if (!source) return nullptr;
    pugi::xml_node element = source->Root();
    auto material = std::make_unique<Material>();
    material->path = path;
    // The try stands inside the loop: an attribute that fails is reported by name, and the others
    // still take effect.
    for (pugi::xml_attribute attribute : element.attributes()) try {
        Apply(*material, attribute.name(), attribute.value());
      } catch (const GameError& error) {
        Mistakes::Report(source->Place(element), "", std::string(attribute.name()) + ": " + error.what());
      }
    return material;
  });
  return shelf.Take(path);
}

namespace {

class WornMaterialType final : public Values::Plain<WornMaterial> {
 public:
  std::string Print(const void* value) const override {
    return (*static_cast<const WornMaterial*>(value))->path;
  }
  void Parse(void* value, std::string_view text) const override {
    // Spaces part the changes from each other, so a value with several numbers needs commas:
    // "stone _BaseMap_offset=0.5,0" is a name and one change.
    List<std::string> words = Split(Trim(text), ' ');
    Asset<Material> shared = Assets::Find<Material>(words[0]);
    if (!shared) Values::Expected("the name of a material", words[0]);
    // Built apart and assigned at the very end, so an exception on the way leaves the former value
    // untouched. Without changes Own is not called, and no copy is made.
    WornMaterial worn(shared);
    for (int i = 1; i < words.Count(); ++i) {
      // The first equals sign divides; further ones belong to the value.
      size_t equals = words[i].find('=');
      if (equals == std::string::npos) Values::Expected("name=value", words[i]);
      Apply(worn.Own(), std::string_view(words[i]).substr(0, equals),
            std::string_view(words[i]).substr(equals + 1));
    }
    *static_cast<WornMaterial*>(value) = worn;
  }
  void Write(std::string& json, const void* value) const override { Json::AppendText(json, Print(value)); }
  void Read(void* value, const Json& json) const override { Parse(value, json.AsText()); }
};

}  // namespace

const ValueType& Values::Custom<WornMaterial>::Get() {
  static const WornMaterialType type;
  return type;
}
