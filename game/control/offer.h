#pragma once

#include "engine/scene/component.h"

// A harbour that has opened by itself is not left by the map's key while he still means to enter it. Ashore
// the pad's trigger strikes, and takes him to his boat: presses that were still meant for the fight must not
// do that, however many follow each other. Whoever only comes back from a window finds it as it was.
class Offer : public Component {
 public:
  float pause = 1.2f;  // in which it is new

  static void Fields(FieldList& f);
  bool IsFresh() const;
  void Renew();
  void OnEnabled() override;
  void OnFrame() override;

 private:
  double freshUntil = 0;  // in real time
  bool endsFight = false;
};
