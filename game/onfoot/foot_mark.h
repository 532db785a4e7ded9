#pragma once

class Object;

// The mark on the ground before something that the captain can use. It is seen while his sword is sheathed
// and nothing else keeps him busy.
namespace FootMark {

// Shows it, as long as that is on offer. Whether he has stepped on it; it is as wide as the usual radius.
bool IsSteppedOn(Object& mark, bool isOffered, float radius = 0.058f);
// Whether he stands there still, or near it.
bool IsNear(const Object& mark);

}  // namespace FootMark
