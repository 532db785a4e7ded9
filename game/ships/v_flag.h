#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/ships/glance.h"

// A flag on a mast, a tower or the map. It shows one tile of the flags' pictures and swings around its staff
// to where the wind blows; the waves in its cloth are the shader's work.
class V_Flag : public Component {
 public:
  bool AutoSet = true;  // the flag begins as that of those who hold the place
  int FlagIndex = 0;    // in content, -1 is the captain's own

  // Which of B_Core's two pictures holds a tile, and by how much that has to be moved to show it.
  struct Tile {
    int atlas;
    Vec2 offset;
  };
  static Tile TileOf(int index);

  void SetFlag(int index);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  Glance glance;
};
