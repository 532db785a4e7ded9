/*
 * Fills the "named_number" text with the name at place 0, then the value at place 1.
 */
#include "game/loc/named_value.h"

#include "engine/base/text.h"
#include "game/loc/v_localization.h"

std::string NamedValue(std::string_view name, std::string_view value) {
  return FillPlaceholder(FillPlaceholder(V_Localization::GetTextLang("named_number"), 0, name), 1, value);
}
