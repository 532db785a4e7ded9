#pragma once

#include "game/core/singleton.h"

// The shipyard, with the ship on the water behind it. In the ships' view the captain looks at other ships,
// buys, sells and chooses them (config_customize_ships.cpp); in the view of her looks he paints and adorns
// the one that he sails (config_customize_looks.cpp). What he looks at is seen at once, and gone again if he
// does not take it.
class ConfigCustomizeMobile : public SingletonBehaviour<ConfigCustomizeMobile> {
 public:
  static inline bool isShipsView = false;

  void SetShipsView();
  void SetCustomizeView();

  static void Fields(FieldList& f);
};
