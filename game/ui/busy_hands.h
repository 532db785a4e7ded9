#pragma once

// How the player's hands go, with whatever he plays. Whoever fires, strikes or steers when a page comes goes
// on for a while, and means none of that for the page.
namespace BusyHands {

// Once in each frame.
void Watch();

bool Press();  // something has gone down in this frame
bool Hold();   // or is still held
// While he presses again and again: the next press comes within so many real seconds, or he has stopped.
// Else 0.
double Beat();

}  // namespace BusyHands
