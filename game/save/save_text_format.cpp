/*
 * Puts a header line before the body of a save and takes it off again, comparing the SHA-256
 * digest where that is asked for.
 */
#include "game/save/save_text_format.h"

#include "engine/base/error.h"
#include "engine/data/digest.h"

std::string SaveTextFormat::Wrap(std::string_view body, Hash hash) {
  std::string text(SAVE_ID);
  if (hash == Hash::Checked) text += Sha256(body);
  return text.append("\n").append(body);
}

// The result is a view into `text`, which must outlive it. The digest covers the exact bytes after
// the first line feed.
std::string_view SaveTextFormat::Unwrap(std::string_view text, Hash hash) {
  // Editors leave both: a byte-order mark, and a carriage return.
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  size_t end = text.find('\n');
  if (!text.starts_with(SAVE_ID) || end == std::string_view::npos) throw FormatError("it is no saved game");
  std::string_view digest = text.substr(SAVE_ID.size(), end - SAVE_ID.size()), body = text.substr(end + 1);
  if (digest.ends_with('\r')) digest.remove_suffix(1);
  if (hash == Hash::Checked && digest != Sha256(body)) throw FormatError("its hash does not fit its content");
  return body;
}
