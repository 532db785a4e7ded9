#pragma once

#include "engine/scene/component.h"

class Sea;
struct View;

// Keeps the sea out of a hull that is open above, until it comes over the rail. The hull is the HullCollider
// above it.
class DryDeck : public Component {};

void DrawDryDecks(const View& view, const Sea& sea);
