#pragma once

#include "engine/scene/component.h"

class SpriteRenderer;

// Lets a highlight on the map fade in when it is switched on, and out again by itself.
class Map_HL_autohide : public Component {
 public:
  Ref<SpriteRenderer> my;
  bool toEnable = true;  // the highlight is on its way in
  bool autohide = true;  // else it stays until somebody switches it off

  void SetEnable(bool hidesByItself);

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnDisabled() override { autohide = true; }
  void OnFrame() override;
};
