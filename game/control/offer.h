#pragma once

#include "engine/scene/component.h"

// A panel that appears when a fight is over. On the pad one trigger fires or strikes, and takes the offer:
// presses that were still meant for the fight must not do that, however many follow each other.
class Offer : public Component {
 public:
  bool IsFresh() const;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  double freshUntil = 0;
};
