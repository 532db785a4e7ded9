#pragma once

#include "engine/scene/component.h"

class SpriteRenderer;

// A list that takes its leave: it can be read for a moment yet, and fades away. While this is switched off,
// it stays.
class AutoHideQwestList : public Component {
 public:
  Ref<SpriteRenderer> Shadowr;  // what it throws, if anything

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override { Fade(4.5f); }
  void OnDisabled() override { Fade(1); }
  void OnFrame() override;

 private:
  void Fade(float next);

  float AlphaSetter = 0;  // above 1 it is fully seen
  float darkness = 0;     // of the shadow
};
