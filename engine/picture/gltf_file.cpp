/*
 * Reads a glTF model in two steps. The constructor parses the tree of records, from a text file or
 * from the first chunk of a ".glb"; ReadBuffers then fetches the bytes that the records point
 * into. After that, Find turns an accessor into a checked stretch of those bytes, which Read in
 * the header walks. ReadBuffers has to run before Read, since Find looks its buffer up with at(),
 * which throws while there are none.
 */
#include "engine/picture/gltf_file.h"

#include <cstdint>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "engine/assets/shelf.h"
#include "engine/base/text.h"

namespace {

// A binary file is a header and two chunks: the records, and its own buffer.
constexpr size_t Header = 12, ChunkHeader = 8;

// Copied rather than cast, because a word may lie at any place, aligned or not. The caller sees to
// it that four bytes follow `place`.
uint32_t WordAt(std::string_view bytes, size_t place) {
  uint32_t word = 0;
  std::memcpy(&word, &bytes[place], 4);
  return word;
}

std::string Take(std::ifstream& stream, size_t bytes) {
  std::string text(bytes, '\0');
  if (!stream.read(text.data(), static_cast<std::streamsize>(bytes)))
    throw FormatError("the file ends too early");
  return text;
}

// A missing offset counts as 0. A negative one has to stop here: as a size_t it would become
// enormous.
size_t Whole(const Json& record, const char* name) {
  const Json* value = record.Find(name);
  if (!value) return 0;
  if (value->AsLong() < 0) throw FormatError("a negative offset");
  return static_cast<size_t>(value->AsLong());
}

size_t WidthOf(const std::string& type) {
  return type == "SCALAR" ? 1 : type == "VEC2" ? 2 : type == "VEC3" ? 3 : type == "VEC4" ? 4 : 16;
}

}  // namespace

GltfFile::GltfFile(std::string file) : path(std::move(file)) {
  if (!path.ends_with(".glb")) {
    root = Json::Parse(Assets::ReadFile(path));
    return;
  }
  const size_t size = std::filesystem::file_size(path);
  std::ifstream stream(path, std::ios::binary);
  std::string start = Take(stream, Header + ChunkHeader);
  size_t records = WordAt(start, Header);
  if (!start.starts_with("glTF")) throw FormatError("this is no glTF file");
  // Both lengths are compared with the real size before Take sets memory aside, so a damaged
  // number cannot ask for gigabytes.
  if (WordAt(start, 8) > size || records > size) throw FormatError("the file ends too early");
  root = Json::Parse(Take(stream, records));
  // With 1000 bytes of records the next chunk starts at 1020 and its contents at 1028. When
  // nothing follows the records, this stays 0.
  if (start.size() + records < size) ownBuffer = start.size() + records + ChunkHeader;
}

// Buffers in files of their own lie beside the model.
void GltfFile::ReadBuffers() {
  for (const Json& buffer : root["buffers"].Items()) {
    // An empty text is still pushed when there is no second chunk, so that places in `buffers`
    // keep matching those in the records.
    if (!buffer.Find("uri")) {
      std::string bytes = Assets::ReadFile(path);
      buffers.push_back(ownBuffer && ownBuffer < bytes.size() ? bytes.substr(ownBuffer) : "");
      continue;
    }
    std::filesystem::path name = buffer["uri"].AsText();
    // A name with a folder in it, such as "../a.bin", differs from its last part and is refused.
    if (name != name.filename()) throw FormatError("a buffer has to lie beside the model: " + name.string());
    buffers.push_back(Assets::ReadFile(std::filesystem::path(path).replace_filename(name)));
  }
}

template <class T>
double GltfFile::ReadAs(const char* bytes) {
  T value;
  std::memcpy(&value, bytes, sizeof value);
  return static_cast<double>(value);
}

GltfFile::Kind GltfFile::KindOf(int type) {
  switch (type) {
    case 5120:
      return {1, 1 / 127.0, ReadAs<int8_t>};
    case 5121:
      return {1, 1 / 255.0, ReadAs<uint8_t>};
    case 5122:
      return {2, 1 / 32767.0, ReadAs<int16_t>};
    case 5123:
      return {2, 1 / 65535.0, ReadAs<uint16_t>};
    case 5125:
      return {4, 1, ReadAs<uint32_t>};
    case 5126:
      return {4, 1, ReadAs<float>};
  }
  throw FormatError("unknown kind of numbers: " + ToText(type));
}

GltfFile::Elements GltfFile::Find(int number) const {
  const Json& accessor = root["accessors"][number];
  const Json& view = root["bufferViews"][accessor["bufferView"].AsInt()];
  const std::string& bytes = buffers.at(static_cast<size_t>(view["buffer"].AsInt()));
  const Kind kind = KindOf(accessor["componentType"].AsInt());
  bool isShare = accessor["normalized"].GetKind() == Json::Kind::Bool && accessor["normalized"].AsBool();
  size_t width = WidthOf(accessor["type"].AsText()), count = static_cast<size_t>(Count(number));
  size_t start = Whole(view, "byteOffset") + Whole(accessor, "byteOffset");
  // Without a stride the elements are packed: a VEC3 of floats takes 3 * 4 = 12 bytes.
  size_t stride = view.Find("byteStride") ? Whole(view, "byteStride") : width * kind.bytes;
  // The order matters: `start` is tested first so that the subtraction cannot wrap, and the
  // division comes before the product so that this cannot overflow. The last element needs only
  // its own bytes: three of 12 with a stride of 16 fit into 2 * 16 + 12 = 44.
  if (count > 0 && (start > bytes.size() || stride > bytes.size() ||
                    (count - 1) > (bytes.size() - start) / std::max<size_t>(stride, 1) ||
                    start + (count - 1) * stride + width * kind.bytes > bytes.size()))
    throw FormatError("an accessor reaches beyond its buffer");
  return {bytes.data() + start, count, stride, width, kind, isShare ? kind.share : 1};
}
