#pragma once

struct Tovar;

// What fights use up, and every market sells: plain shot, medicine for the wounded, and rum for a crew that
// has lost heart.
namespace Provisions {

// How many of these goods the ship lacks before her next fight, besides those in the warehouse here; 0 for
// all others.
int Lacking(const Tovar& goods);

}  // namespace Provisions
