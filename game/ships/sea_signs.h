#pragma once

class Telegraph;

// Which signs on the water are plain. A fight is read through them, so only those are on which its next
// seconds hang: the circle where something strikes, the enemy's cone that holds the player, and his own zone
// that holds an enemy. His other lane is faint, other zones are not drawn, and the rest waits.
namespace SeaSigns {

bool IsPlain(const Telegraph& zone);
// For whatever is no zone, such as the wind, or the beams over loot. It is plain in peace.
bool AreOthersPlain();

}  // namespace SeaSigns
