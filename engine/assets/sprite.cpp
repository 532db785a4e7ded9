/*
 * Makes sprites from textures and from the optional XML sheets beside them. ReadSprite finds the
 * texture, then Describe lays the sheet's root over the defaults and, for a part, the part's node
 * over that, so a part inherits what it does not say. Finished sprites stay on a shelf, and a part
 * asks that shelf for its variants, which runs ReadSprite again for those not yet there.
 */
#include "engine/assets/picture.h"
#include "engine/assets/shelf.h"
#include "engine/content/source.h"
#include "engine/scene/fields.h"

namespace {

template <class T>
void Read(pugi::xml_node node, const char* name, const ValueType& type, T& value) {
  if (pugi::xml_attribute attribute = node.attribute(name)) type.Parse(&value, attribute.value());
}

// What the node does not say stays.
void Describe(Sprite& sprite, pugi::xml_node node) {
  // The rectangle merely carries four numbers: "1 2 3 4" becomes left 1, bottom 2, right 3, top 4.
  Rect border{{sprite.left, sprite.bottom}, {sprite.right, sprite.top}};
  Read(node, "border", Values::Rectangle(), border);
  sprite.left = border.min.x, sprite.bottom = border.min.y, sprite.right = border.size.x,
  sprite.top = border.size.y;
  Read(node, "pivot", Values::Vector2(), sprite.pivot);
  Read(node, "pixelsPerUnit", ValueTypeOf<float>(), sprite.pixelsPerUnit);

  if (!node.attribute("area")) return;
  float width = static_cast<float>(sprite.texture->width),
        height = static_cast<float>(sprite.texture->height);
  Rect area;
  Read(node, "area", Values::Rectangle(), area);
  if (area.min.x < 0 || area.min.y < 0 || area.Max().x > width || area.Max().y > height)
    throw FormatError("the area is larger than the picture");
  // From the top left origin to the bottom left one: in a picture 128 high, "0 64 64 32" ends 96
  // below the top, so it begins 128 - 96 = 32 above the bottom.
  sprite.area = {{area.min.x, height - area.Max().y}, area.size};
}

// The sprite of a whole texture, or of the part that is called like the path's last word.
std::unique_ptr<Sprite> ReadSprite(const std::string& path) {
  std::string whole = path, part;
  Asset<Texture> texture = Assets::Find<Texture>(path);
  // A picture of the full path goes first. Otherwise "icons/flags/red" is cut at its last slash
  // into "icons/flags" and "red".
  if (size_t slash = path.rfind('/'); !texture && slash != std::string::npos) {
    whole = path.substr(0, slash);
    part = path.substr(slash + 1);
    texture = Assets::Find<Texture>(whole);
  }
  if (!texture) return nullptr;

  Sprite sprite{
      path, texture, {{0, 0}, {static_cast<float>(texture->width), static_cast<float>(texture->height)}}};
  Asset<Source> sheet = Assets::Find<Source>("pictures/" + whole);
  // Without a sheet the whole texture is still a sprite, but it has no parts.
  if (!sheet) return part.empty() ? std::make_unique<Sprite>(sprite) : nullptr;
  pugi::xml_node node = sheet->Root();
  try {
    Describe(sprite, node);
    if (part.empty()) return std::make_unique<Sprite>(sprite);
    // From here on an error is reported at the part's place in the sheet, no longer at the root's.
    node = node.find_child_by_attribute("part", "name", part.c_str());
    if (!node) return nullptr;
    Describe(sprite, node);
    // A variant looks for variants of its own, "red-over" for "red-over-over"; the names grow, so
    // this ends where the sheet has no such part.
    for (auto [state, ending] : {std::pair(&sprite.over, "-over"),
                                 {&sprite.down, "-down"},
                                 {&sprite.off, "-off"},
                                 {&sprite.on, "-on"}})
      if (node.parent().find_child_by_attribute("part", "name", (part + ending).c_str()))
        *state = Assets::Find<Sprite>(path + ending);
  } catch (const FormatError& error) {
    throw FormatError(sheet->Place(node) + ": " + error.what());
  }
  return std::make_unique<Sprite>(sprite);
}

}  // namespace

template <>
Asset<Sprite> Assets::Find(std::string_view path) {
  static Shelf<Sprite> shelf(ReadSprite);
  return shelf.Take(path);
}
