#pragma once

#include <vector>

#include "engine/content/links.h"

class Object;
class Source;

// Builds the objects that a file tells of, as prototypes. All values are set and all links made; no hook has
// run. What is wrong in the file is reported and left out. It is not whole when one of its roots is
// missing, or when its file or that of one of its templates is damaged.
std::vector<Object*> BuildScene(const Source& source, Empties empties = Empties::Ignore,
                                bool* isWhole = nullptr);
// There is always an object, if only an empty one.
Object* BuildTemplate(const Source& source, Empties empties = Empties::Ignore);
