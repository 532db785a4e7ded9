#pragma once

// The screen on which the ship is fitted out will live here.
class UI_Equip {
 public:
  static constexpr bool isNewEquip = true;
};
