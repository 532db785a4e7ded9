#include <pugixml.hpp>

#include "engine/assets/picture.h"
#include "engine/assets/shelf.h"
#include "engine/scene/fields.h"

namespace {

void ReadNumbers(pugi::xml_node node, const char* name, const ValueType& type, void* value) {
  pugi::xml_attribute attribute = node.attribute(name);
  if (attribute) type.Parse(value, attribute.value());
}

void Describe(Sprite& sprite, pugi::xml_node node) {
  Rect border{{sprite.left, sprite.bottom}, {sprite.right, sprite.top}};
  ReadNumbers(node, "border", Values::Rectangle(), &border);
  sprite.left = border.min.x, sprite.bottom = border.min.y, sprite.right = border.size.x,
  sprite.top = border.size.y;
  ReadNumbers(node, "pivot", Values::Vector2(), &sprite.pivot);
  ReadNumbers(node, "pixelsPerUnit", ValueTypeOf<float>(), &sprite.pixelsPerUnit);

  Rect area = sprite.area;
  ReadNumbers(node, "area", Values::Rectangle(), &area);
  if (!node.attribute("area")) return;
  area.min.y = static_cast<float>(sprite.texture->height) - area.min.y - area.size.y;
  sprite.area = area;
}

pugi::xml_document ReadSheet(std::string_view texture) {
  pugi::xml_document sheet;
  std::string file = Assets::FindFile(texture, {"pictures"}, {".xml"});
  if (file.empty()) return sheet;
  pugi::xml_parse_result result = sheet.load_file(file.c_str());
  if (!result) throw FormatError(file + ": " + result.description());
  return sheet;
}

// The sprite of a whole texture, or of the part that is called like the path's last word.
std::unique_ptr<Sprite> ReadSprite(const std::string& path) {
  Asset<Texture> texture = Assets::Find<Texture>(path);
  std::string part;
  if (!texture) {
    size_t slash = path.rfind('/');
    if (slash == std::string::npos) return nullptr;
    texture = Assets::Find<Texture>(path.substr(0, slash));
    part = path.substr(slash + 1);
    if (!texture) return nullptr;
  }
  Sprite sprite{
      path, texture, {{0, 0}, {static_cast<float>(texture->width), static_cast<float>(texture->height)}}};
  pugi::xml_document sheet = ReadSheet(texture->path);
  Describe(sprite, sheet.document_element());
  if (!part.empty()) {
    pugi::xml_node node = sheet.document_element().find_child_by_attribute("part", "name", part.c_str());
    if (!node) return nullptr;
    Describe(sprite, node);
  }
  return std::make_unique<Sprite>(sprite);
}

}  // namespace

template <>
Asset<Sprite> Assets::Find(std::string_view path) {
  static Shelf<Sprite> shelf(ReadSprite);
  return shelf.Take(path);
}
