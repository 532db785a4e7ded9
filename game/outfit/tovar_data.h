#pragma once

struct Tovar;

// Goods in a list to choose from.
struct TovarData {
  const Tovar* Tovar_ = nullptr;
  int TovarIndex = -1;  // the goods' stack in the profile; none when the player has none of them
};
