#pragma once

#include "tools/shipwright/fighters.h"

// What people wear who don't fight: those who write to the captain, and his officers.
namespace Wardrobe {

// Several that belong together.
Piece Together(std::vector<Piece> pieces);

// ---- on the head
Piece Tonsure(Color hair);
Piece Bun(Color hair);
Piece Fringe(Color hair);
Piece HighHair(Color hair);  // pinned up in an hour
Piece Whiskers(Color hair);
Piece Spectacles(Color rim = gold);
Piece Earrings();
Piece EarTrumpet();
Piece Quill();  // behind the ear, where whoever writes all day can find it
Piece Match();  // it smoulders behind the ear, too
Piece Bandage();
Piece Feathers(Color one, Color other);
Piece Beret(Color cloth);
Piece CooksCap();
Piece Hood(Color cloth);
Piece Veil(Color cloth);

// ---- on the body
Piece Gown(Color cloth, Color hem);
Piece Bodice(Color cloth, Color trim);  // sewn of narrow pieces, and buttoned
Piece GownApron(Color cloth);
Piece Buttons(Color metal,
              float spread = 2.2f);  // beside lapels, so many degrees further with each thousandth
Piece Shawl(Color cloth);
Piece Scarf(Color cloth);
Piece LifeVest(Color belts);
Piece Brooch();
Piece Chain();
Piece Pearls();
Piece Tabard(Color cloth);  // of the Order, with a bell on it
Piece Patches();
Piece Whistle();

// ---- in the left hand
Piece Letter();
Piece Ruler();
Piece Ladle();
Piece Lantern();
Piece Coin();
Piece Chart();

}  // namespace Wardrobe
