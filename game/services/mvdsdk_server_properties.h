#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "game/core/remote_value.h"

// How the server of our constants is spoken to.
namespace MVDSDK {

// "game_id=brisvel&lang=en", in this order. What is empty is left out.
std::string BuildPostBody(std::initializer_list<std::pair<std::string_view, std::string_view>> parametrs);

// Its answer is a row of records: the length of a text in two bytes, the high one first, and the text, "key:
// value". Where one does not fit any more the answer ends, and those before it count.
RemoteAnswer ReadServerProperties(std::string_view answer);

}  // namespace MVDSDK
