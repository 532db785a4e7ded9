#pragma once

class Words;
struct Tovar;

// By its id in the catalogue.
const Tovar& NextGoods(Words& words);

// Gifts for the player. His ship's numbers follow at once.

// SLOT GOODS: the slot's object, and an id of the catalogue.
void Equip(Words& words);
// GOODS COUNT
void Stow(Words& words);
// The same with ammunition, which is then chosen.
void LoadGuns(Words& words);
