#pragma once

#include <string>
#include <string_view>

// The text of a save file: a line with "BSF" and, where progress is at stake, the digest of the rest; then a
// record as JSON.
namespace SaveTextFormat {

constexpr std::string_view SAVE_ID = "BSF";

enum class Hash { None, Checked };

std::string Wrap(std::string_view body, Hash hash);
// The body. A FormatError when this is no save, or not the one that was written.
std::string_view Unwrap(std::string_view text, Hash hash);

}  // namespace SaveTextFormat
