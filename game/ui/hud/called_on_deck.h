#pragma once

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

struct Sprite;

// An enemy has closed the screen in which the captain was at work. He is told why, and what he was about to
// press there, with whatever hand, orders nothing at the helm.
class CalledOnDeck : public Component {
 public:
  Asset<Sprite> sign;

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnLate() override;

 private:
  double until = 0;  // in real time
};
