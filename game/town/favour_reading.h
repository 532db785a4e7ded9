#pragma once

// Where the settings ask for it, favours are not free. The captain tries them for half an hour; from then on
// he reads a handbill first, once in each stay. While there is none to read, he need not.
namespace FavourReading {

// The captain has come to a harbour.
void BeginStay();
bool IsDue();
// He has asked for one without: his half hour runs.
void Try();
// He has read one.
void Thank();

}  // namespace FavourReading
