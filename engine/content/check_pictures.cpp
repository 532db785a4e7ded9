/*
 * Loads each .png and .jpg below pictures as a sprite and as a texture whose pixels are read, then
 * the parts named in a sheet of the same path. The first GameError ends that picture and is
 * reported against its file.
 */
#include "engine/assets/picture.h"
#include "engine/assets/pixels.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/content/source.h"

namespace {

void CheckPicture(const std::string& path) {
  Assets::Find<Sprite>(path);
  PixelReader (*Assets::Find<Texture>(path))();
  Asset<Source> sheet = Assets::Find<Source>("pictures/" + path);
  if (!sheet) return;
  // Part "left" of picture "button" is looked up as the sprite "button/left".
  for (pugi::xml_node part : sheet->Root().children("part"))
    Assets::Find<Sprite>(path + "/" + part.attribute("name").value());
}

const ContentCheck pictures([] {
  for (const char* ending : {".png", ".jpg"})
    for (const std::string& path : ContentCheck::Files("pictures", ending)) {
      try {
        CheckPicture(path);
      } catch (const GameError& error) {
        Mistakes::Report("content/pictures/" + path + ending, "", error.what());
      }
    }
});

}  // namespace
