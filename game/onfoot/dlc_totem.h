#pragma once

#include "game/onfoot/totem_place.h"

// The totem of an island on which the captain walks as he likes. It wants nobody beside it: it loses its
// ornaments while it wakes, and always gives the same power.
class DLC_totem : public TotemPlace {
 public:
  static constexpr int Power = 8;

 private:
  void OnFaceLit() override;
};
