#pragma once

// The stored hit points of a hull, or of sails, that were left whole or have never sailed: more than any ship
// has.
constexpr int UndamagedHP = 10000;
