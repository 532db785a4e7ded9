#pragma once

class Words;

// Fingers on the screen: one that is led, and another one that taps meanwhile. It takes the time that a finger needs, and refuses what a player could not touch.
// Places are objects, or pixels from the bottom left.

void Tap(Words& place);
// Whatever can be touched, for so many seconds; or until that has ended the game.
void TapAnything(Words& seconds);
// Rests there for so many seconds.
void Hold(Words& placeAndSeconds);
void Drag(Words& places);
// Puts it there, or leads it there from where it is; "up" lifts it.
void Lead(Words& placeOrUp);
// A button, or so far to the right and up; or "at" a place.
void UseMouse(Words& words);
