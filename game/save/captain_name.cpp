/*
 * Cleans first and cuts afterwards, so dropped signs use up no length.
 */
#include "game/save/captain_name.h"

#include "engine/base/text.h"
#include "relay/talk.h"

std::string CaptainName::Clean(std::string_view name) {
  return std::string(TextPrefix(PlainName(name), Longest));
}
