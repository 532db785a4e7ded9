#pragma once

#include "engine/scene/component.h"
#include "game/core/in_game_events.h"

// Shows what follows from the captain's goods: looks once when it appears, and again whenever some have come
// or gone.
class GoodsWatch : public Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnEnabled() override { isOutdated = true; }
  void OnLate() override;

 protected:
  virtual void Look() = 0;

 private:
  void OnItems(InGameEventValue) { isOutdated = true; }

  bool isOutdated = false;
};
