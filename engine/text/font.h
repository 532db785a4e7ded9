#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"

class FontFace;

// A character as a font shows it.
struct FontGlyph {
  const FontFace* face = nullptr;
  uint32_t glyph = 0;
  float advance = 0;  // as a share of the font size
};

// What texts are written in: font files in order, so that a character that one lacks comes from the next.
// content/fonts/title.txt lists those of the font "title", one a line; a number behind a name makes the
// strokes of that file wider (see FontFace).
class Font {
 public:
  Font(std::string path, std::vector<std::unique_ptr<FontFace>> faces);
  ~Font();

  const std::string path;

  // The first face's sign for "unknown" when none has it.
  const FontGlyph& Find(char32_t character) const;

  // All as shares of the font size. Capitals stand in the middle of their line, so that a word stands in the
  // middle of its button whatever the font.
  static constexpr float LineHeight = 1.2f;
  float Ascent() const { return ascent; }  // from the line's top to the letters' feet

 private:
  static constexpr int PageSize = 256;
  using Page = std::array<FontGlyph, PageSize>;

  std::vector<std::unique_ptr<FontFace>> faces;
  float ascent;
  mutable std::array<std::unique_ptr<Page>, 0x110000 / PageSize> pages;  // filled as characters are asked for
};

template <>
Asset<Font> Assets::Find(std::string_view path);
