#pragma once

#include "engine/base/text.h"
#include "engine/data/files.h"
#include "tests/control/helm_test.h"
#include "tools/make_scripts/scripts.h"

// A captain at sea, for whom a test writes scripts of its own.
class ScriptsTest : public HelmTest {
 protected:
  // These take the place of the game's own, in the words of their source. PAGE stands for any text.
  void Read(const std::string& text) {
    std::string file = data.Path() + "scripts";
    Files::Replace(file, ReplaceAll(text, "PAGE", "Legend_tomorrow_lamp"));
    List<NewEvent> read;
    for (const SourceScript& script : ReadScripts(file)) read.push_back(script.event.Copy());
    Events::SetAsset(std::move(read));
  }
  static void OpenChart() {
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    while (!Now::Map()) Frames(1);
    Frames(2);
  }
};
