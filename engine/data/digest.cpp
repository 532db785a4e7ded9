/*
 * Makes hexadecimal digests of bytes and converts bytes to Base64 and back, with OpenSSL doing the
 * arithmetic. Each function is complete in itself and keeps no state.
 */
#include "engine/data/digest.h"

#include <openssl/evp.h>

#include "engine/base/error.h"
#include "engine/base/text.h"

namespace {

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, kind, nullptr))
    throw GameError("a digest could not be made");
  std::string text;
  for (unsigned i = 0; i < length; ++i)
    for (int half : {digest[i] >> 4, digest[i] & 15}) text += "0123456789abcdef"[half];
  return text;
}

const unsigned char* Data(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

}  // namespace

std::string Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }
std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }

std::string ToBase64(std::string_view bytes) {
  // Each begun group of three bytes takes four signs, and EVP_EncodeBlock adds a zero byte: 5
  // bytes need 8 + 1. The resize drops that zero again.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Data(bytes), bytes.size()));
  return text;
}

std::string FromBase64(std::string_view text) {
  text = Trim(text);
  std::string bytes(text.size() / 4 * 3, '\0');
  int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), Data(text), text.size());
  // Also catches the -1 for signs that are not Base64 and for a length that is no multiple of
  // four.
  if (length != static_cast<int>(bytes.size())) throw FormatError("a text is not Base64");
  // The signs that fill up the last block are decoded as zeros.
  for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1), bytes.pop_back();
  // At most two signs were taken off the end. Any other '=' was decoded as zeros too, so it has to
  // be refused here.
  if (text.find('=') != std::string_view::npos) throw FormatError("a text is not Base64");
  return bytes;
}
