#pragma once

class Words;

// The test captain looks at the sea as a player does, and presses only what a player can press: scripts that
// steer blind would break with each change of balance.
//
//   captain keys 120 Buoy_2 Buoy_0
//
// He rounds these marks on the outside, or three buoys that he finds laid out, and hands the ship back when
// he has done so or when the seconds are over. `Captain.rounded` then tells how many he has rounded,
// `Captain.seconds` how long he had the helm.
//
//   captain buttons 300 fight
//
// He fights until he is beaten, or until all enemies are or have given up.
//
//   captain keys 300 ashore
//
// On foot he does what has to be done there, as a Landsman, until he is back at sea or has fallen. With
// `home` he goes to his boat at once.
void LetCaptainSail(Words& words);
