#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"

class Label;

// An old sailor's hints, one after the other and letter by letter, for as long as the menu is seen.
class MainMenuMessageMobile : public Component {
 public:
  static constexpr int kHintSize = 30;

  Ref<Label> text;

  static void Fields(FieldList& f);
  void OnEnabled() override;

 private:
  void Shuffle();
  Routine Tell();

  List<int> queue;
};
