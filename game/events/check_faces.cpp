#include "engine/assets/picture.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"

// Whoever tells a story shows his face on its letter, too.
static const ContentCheck faces([] {
  for (const std::string& name : ContentCheck::Files("models/people", ".glb")) {
    bool isInFolder = name.find('/') != std::string::npos;
    if (isInFolder || Assets::Find<Texture>("people/" + name)) continue;
    Mistakes::Report("pictures/people/" + name, "",
                     "this portrait is missing: write it into pictures/goods.txt");
  }
});
