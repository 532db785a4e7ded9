#pragma once

#include "engine/scene/component.h"

// A panel that appears when a fight is over. On the pad one trigger fires or strikes, and takes the offer: a
// press that was still meant for the fight must not do that.
class Offer : public Component {
 public:
  bool IsFresh() const;
  void OnEnabled() override;

 private:
  double madeAt = 0;
};
