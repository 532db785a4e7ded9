#pragma once

#include "engine/scene/component.h"

// The panel that offers to gather the loot. On the pad one trigger fires and gathers: a press that was still
// meant for the guns must not take the offer.
class LootOffer : public Component {
 public:
  static inline Ref<LootOffer> singletone;

  bool IsFresh() const;

  void OnCreated() override { singletone = this; }
  void OnEnabled() override;

 private:
  double madeAt = 0;
};
