#pragma once

// A contest between captains. Whatever happens in it is forgotten at its end: then the game goes on as it was
// saved at the beginning. Only the achievements stay.
namespace Tournament {

// Behind a black screen. Without a saved game there is none, and the captain is told.
void Begin();
void End();
// Without a ship, or with his own again.
void Watch(bool on);

}  // namespace Tournament
