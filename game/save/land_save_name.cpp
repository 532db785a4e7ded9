// Apart from the rest, for whoever only has to find the file.

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "game/save/land_save_file.h"

std::string LandSaveFile::Name(int MapIndex) {
  if (MapIndex < 0 || MapIndex >= LandCount) ThrowIndexOutOfRange(MapIndex, LandCount);
  return "land" + ToText(MapIndex + 1) + ".save";
}
