/*
 * Adds a check that loads fonts, materials and sounds one by one. A table pairs a folder and an
 * ending with a function that reads one such file, and a GameError thrown while reading becomes a
 * mistake of that file.
 */
#include "engine/assets/shelf.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/picture/material.h"
#include "engine/sound/sound.h"
#include "engine/text/font.h"
#include "engine/text/font_face.h"

namespace {

void CheckFont(const std::string& path) {
  if (!FontFace(Assets::FindFile(path, {"fonts"}, {".ttf"})).IsWhole())
    throw FormatError("a part of the font is missing");
}

// Files that are read by their own name, whoever uses them.
struct Kind {
  const char *folder, *ending;
  void (*read)(const std::string& path);
};
constexpr Kind kinds[] = {
    {"fonts", ".ttf", CheckFont},
    {"fonts", ".txt", [](const std::string& path) { Assets::Find<Font>(path); }},
    {"materials", ".xml", [](const std::string& path) { Assets::Find<Material>(path); }},
    {"sounds", ".ogg", [](const std::string& path) { Assets::Find<Sound>(path); }},
};

const ContentCheck files([] {
  for (const Kind& kind : kinds)
    for (const std::string& path : ContentCheck::Files(kind.folder, kind.ending)) {
      // The try stands inside both loops, so one broken file does not keep the next from being
      // read.
      try {
        kind.read(path);
      } catch (const GameError& error) {
        Mistakes::Report("content/" + std::string(kind.folder) + "/" + path + kind.ending, "", error.what());
      }
    }
});

}  // namespace
