#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"

// Reads the game's tables, those of content/texts and content/tables.
namespace V_LoadText {

// Every line, the empty ones too; none, and an error in the log, when there is no such file. With
// `replaceNewLines`, each "#" becomes a line break within its line.
List<std::string> LoadTextToArray(std::string_view Filename, bool replaceNewLines);

}  // namespace V_LoadText
