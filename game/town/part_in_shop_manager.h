#pragma once

#include "engine/scene/component.h"

// The buying of shares in the shops of towns, and what they pay, will live here.
class PartInShopManager : public Component {
 public:
  static inline Ref<PartInShopManager> Singleton;

  // A faction that thinks less of the captain pays him less.
  void CheckForPaymentDecrease() {}
  // Counts what the shares bring in an hour.
  void HourPass() {}

  void OnCreated() override { Singleton = this; }
};
