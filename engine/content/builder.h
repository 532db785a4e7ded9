#pragma once

#include <vector>

#include "engine/content/links.h"

class Object;
struct Source;

// Builds the objects that a file tells of, as prototypes. All values are set and all links made; no hook has
// run. What is wrong in the file is reported and left out.
std::vector<Object*> BuildScene(const Source& source, Empties empties = Empties::Ignore);
// There is always an object, if only an empty one.
Object* BuildTemplate(const Source& source, Empties empties = Empties::Ignore);
