#pragma once

struct ShipParams;

// Towers and beasts have numbers that suit a newcomer. Whoever commands a greater ship meets them so many
// times as strong: like an enemy that would be sent out against her. At least 1.
float GrowthOf(const ShipParams& towerOrBeast);
