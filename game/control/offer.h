#pragma once

#include "engine/scene/component.h"

// A panel that appears when a fight is over. On the pad one trigger fires or strikes, and takes the offer:
// presses that were still meant for the fight must not do that, however many follow each other. Nor does the
// map's key leave a harbour that has opened by itself, while he still means to enter it. Whoever only comes
// back from a window finds it as it was.
class Offer : public Component {
 public:
  float pause = 1.2f;  // in which it is new

  static void Fields(FieldList& f);
  bool IsFresh() const;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  double freshUntil = 0;  // in real time
  bool endsFight = false;
};
