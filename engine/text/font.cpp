/*
 * Reads a text file that lists font files in order of preference, and finds for a character the
 * first face that has it. ReadFont opens one face for each entry; Find fills pages of glyphs as
 * characters are asked for.
 */
#include "engine/text/font.h"

#include "engine/assets/shelf.h"
#include "engine/base/text.h"
#include "engine/text/font_face.h"

// Needs at least one face, which ReadFont makes sure of. Capitals end up in the middle of the
// line: a line of 1.2 and capitals of 0.7 give 0.95, with 0.25 left above and below.
Font::Font(std::string path, std::vector<std::unique_ptr<FontFace>> faces)
    : path(std::move(path)),
      faces(std::move(faces)),
      ascent((LineHeight + this->faces.front()->CapitalHeight()) / 2) {}

Font::~Font() = default;

const FontGlyph& Font::Find(char32_t character) const {
  std::unique_ptr<Page>& page = pages[character / PageSize];
  if (!page) page = std::make_unique<Page>();
  FontGlyph& known = (*page)[character % PageSize];
  if (known.face) return known;

  // Stays when no face has the character, so that the entry counts as known and is not searched
  // for again.
  known.face = faces.front().get();
  for (const auto& face : faces) {
    uint32_t glyph = face->FindGlyph(character);
    if (!glyph) continue;
    known = {face.get(), glyph, 0};
    break;
  }
  known.advance = known.face->Advance(known.glyph);
  return known;
}

namespace {

std::unique_ptr<FontFace> OpenFace(std::string_view line) {
  size_t blank = line.find(' ');
  std::string_view name = line.substr(0, blank);
  std::string file = Assets::FindFile(name, {"fonts"}, {""});
  if (file.empty()) throw FormatError("there is no font file " + std::string(name));
  if (blank == line.npos) return std::make_unique<FontFace>(file);
  // All after the first blank must be a number, so a listed file name cannot contain blanks.
  std::optional<float> fatter = ParseFloat(line.substr(blank));
  if (!fatter) throw FormatError("\"" + std::string(line) + "\" is no name and number");
  return std::make_unique<FontFace>(file, *fatter);
}

std::unique_ptr<Font> ReadFont(const std::string& path) {
  std::string file = Assets::FindFile(path, {"fonts"}, {".txt"});
  if (file.empty()) return nullptr;
  std::vector<std::unique_ptr<FontFace>> faces;
  for (const std::string& line : Split(Assets::ReadFile(file), '\n')) {
    std::string_view entry = Trim(line);
    if (!entry.empty() && entry[0] != '#') faces.push_back(OpenFace(entry));
  }
  if (faces.empty()) throw FormatError(file + " names no font file");
  return std::make_unique<Font>(path, std::move(faces));
}

}  // namespace

template <>
Asset<Font> Assets::Find(std::string_view path) {
  static Shelf<Font> shelf(ReadFont);
  return shelf.Take(path);
}
