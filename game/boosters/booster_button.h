#pragma once

#include "engine/scene/component.h"
#include "game/boosters/boosters.h"

class Image;
class Label;

// One of the boosters in their menu: how many there are, whether it is at work, and whether it can be used
// here and now. A tap uses it, or says why not.
class BoosterButton : public Component {
 public:
  BoosterType type{};
  Ref<Image> icon, activeGlow;
  Ref<Label> plateText, advice;
  Ref<Object> clapper;  // the sign that a handbill brings one

  void Refresh();
  void OnClick();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnFrame() override;

 private:
  float refreshTimer = 0;  // real seconds
};
