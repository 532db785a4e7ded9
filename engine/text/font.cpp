#include "engine/text/font.h"

#include "engine/assets/shelf.h"
#include "engine/base/text.h"
#include "engine/text/font_face.h"

Font::Font(std::string path, std::vector<Asset<FontFace>> faces)
    : path(std::move(path)),
      faces(std::move(faces)),
      ascent((LineHeight + this->faces.front()->CapitalHeight()) / 2) {}

const FontGlyph& Font::Find(char32_t character) const {
  std::unique_ptr<Page>& page = pages[character / PageSize];
  if (!page) page = std::make_unique<Page>();
  FontGlyph& known = (*page)[character % PageSize];
  if (known.face) return known;

  known.face = faces.front().Get();
  for (const Asset<FontFace>& face : faces) {
    uint32_t glyph = face->FindGlyph(character);
    if (!glyph) continue;
    known = {face.Get(), glyph, 0};
    break;
  }
  known.advance = known.face->Advance(known.glyph);
  return known;
}

template <>
Asset<Font> Assets::Find(std::string_view path) {
  static Shelf<Font> shelf([](const std::string& path) -> std::unique_ptr<Font> {
    std::string file = FindFile(path, {"fonts"}, {".txt"});
    if (file.empty()) return nullptr;
    std::vector<Asset<FontFace>> faces;
    for (const std::string& line : Split(ReadFile(file), '\n')) {
      std::string_view name = Trim(line);
      if (name.empty() || name[0] == '#') continue;
      Asset<FontFace> face = Load<FontFace>(name);
      if (face) faces.push_back(face);
    }
    if (faces.empty()) throw FormatError(file + " names no font file");
    return std::make_unique<Font>(path, std::move(faces));
  });
  return shelf.Take(path);
}
