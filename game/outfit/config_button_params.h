#pragma once

#include "engine/scene/component.h"

// On a tab of the outfitting screens, which grows when it is chosen.
class ConfigButtonParams : public Component {
 public:
  Ref<Object> ButtonBorder;  // grows by another measure

  static void Fields(FieldList& f);
};
