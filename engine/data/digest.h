#pragma once

#include <string>
#include <string_view>

// Checksums and texts for bytes.

// In lower-case hexadecimal digits; ToUpper gives the other form.
std::string Sha256(std::string_view bytes);
std::string Md5(std::string_view bytes);

std::string ToBase64(std::string_view bytes);
// A FormatError when the text is nothing of the kind.
std::string FromBase64(std::string_view text);
