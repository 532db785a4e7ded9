#pragma once

// Ship classes name loot, loot names goods, and everybody else needs all three: the order numbers of their
// readers.
namespace StartOrder {

constexpr int Goods = -300, Loot = -299, ShipClasses = -298;

}  // namespace StartOrder
