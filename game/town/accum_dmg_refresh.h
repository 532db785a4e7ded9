#pragma once

#include "engine/scene/component.h"

// Stands on the HUD of a fight, and so hears when one begins and ends. Music, saves and the mending of the
// crew go with that.
class AccumDmgRefresh : public Component {
 public:
  // What is heard at sea while nobody fights: a piece, or only the waves.
  static void Play_Discover_Music();

  void OnEnabled() override;
  void OnDisabled() override;
};
