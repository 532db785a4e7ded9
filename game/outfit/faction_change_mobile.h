#pragma once

#include "engine/scene/component.h"

// The flags of factions that the captain owns. Under the one that he picks he sails at once.
class FactionChangeMobile : public Component {
 public:
  static void Fields(FieldList& f);
};
