#pragma once

struct Tovar;

// What fights use up, and every market sells: plain shot, and medicine for the wounded.
namespace Provisions {

// How many of these goods the ship lacks before her next fight; 0 for all others.
int Lacking(const Tovar& goods);

}  // namespace Provisions
