#pragma once

// Ship classes name loot, loot names goods, scripts name all of these, and everybody else needs them: the
// order numbers of their readers.
namespace StartOrder {

constexpr int Goods = -300, Loot = -299, ShipClasses = -298, Scripts = -297;

}  // namespace StartOrder
