#pragma once

class ChartCaptain;

// Brings a new captain to a far sea, with the ship, the gold and the equipment that one has who comes there
// from the sea before: the ship for which he has saved there, and the next better thing of each kind.
void ArriveAt(int sea, ChartCaptain& captain);
// A new captain comes there with nothing but what he has on his first day.
void SailStraightTo(int sea);
