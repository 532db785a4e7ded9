#include <algorithm>
#include <array>
#include <cstring>
#include <filesystem>

#include "engine/assets/shelf.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"

namespace {

uint32_t WordAt(std::string_view bytes, size_t place) {
  uint32_t word = 0;
  if (place + 4 > bytes.size()) throw FormatError("the file ends too early");
  std::memcpy(&word, &bytes[place], 4);
  return word;
}

// Reads the numbers that glTF keeps in buffers, by way of "accessors".
class Numbers {
 public:
  Numbers(const Json& root, std::vector<std::string> buffers) : root(root), buffers(std::move(buffers)) {}

  int Count(int accessor) const { return root["accessors"][accessor]["count"].AsInt(); }

  // `width` numbers for each element; what the file has less stays as it is.
  template <class Take>
  void Read(int number, int width, Take take) const {
    const Json& accessor = root["accessors"][number];
    const Json& view = root["bufferViews"][accessor["bufferView"].AsInt()];
    const std::string& bytes = buffers.at(static_cast<size_t>(view["buffer"].AsInt()));
    const Kind kind = KindOf(accessor["componentType"].AsInt());
    bool isShare = accessor["normalized"].GetKind() == Json::Kind::Bool && accessor["normalized"].AsBool();
    auto has = static_cast<size_t>(WidthOf(accessor["type"].AsText())),
         count = static_cast<size_t>(Count(number));
    size_t start = Whole(view, "byteOffset") + Whole(accessor, "byteOffset");
    size_t stride = view.Find("byteStride") ? Whole(view, "byteStride") : has * kind.bytes;
    if (count > 0 && (start > bytes.size() || stride > bytes.size() ||
                      (count - 1) > (bytes.size() - start) / std::max<size_t>(stride, 1) ||
                      start + (count - 1) * stride + has * kind.bytes > bytes.size()))
      throw FormatError("an accessor reaches beyond its buffer");
    std::array<double, 16> numbers{};
    for (size_t i = 0; i < count; ++i) {
      const char* element = &bytes[start + i * stride];
      for (size_t part = 0; part < has && part < static_cast<size_t>(width); ++part)
        numbers[part] = kind.read(element + part * kind.bytes) * (isShare ? kind.share : 1);
      take(i, numbers.data(), static_cast<int>(has));
    }
  }

 private:
  struct Kind {
    size_t bytes;
    double share;  // of a normalised number
    double (*read)(const char*);
  };
  template <class T>
  static double ReadAs(const char* bytes) {
    T value;
    std::memcpy(&value, bytes, sizeof value);
    return static_cast<double>(value);
  }
  static Kind KindOf(int type) {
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
  static int WidthOf(const std::string& type) {
    return type == "SCALAR" ? 1 : type == "VEC2" ? 2 : type == "VEC3" ? 3 : type == "VEC4" ? 4 : 16;
  }
  static size_t Whole(const Json& record, const char* name) {
    const Json* value = record.Find(name);
    if (!value) return 0;
    if (value->AsLong() < 0) throw FormatError("a negative offset");
    return static_cast<size_t>(value->AsLong());
  }

  const Json& root;
  std::vector<std::string> buffers;
};

// From glTF's right-handed world to ours.
Vec3 Mirrored(const double* n) {
  return {-static_cast<float>(n[0]), static_cast<float>(n[1]), static_cast<float>(n[2])};
}

class ModelReader {
 public:
  ModelReader(const Json& root, std::vector<std::string> buffers)
      : root(root), numbers(root, std::move(buffers)) {}

  void Read(Model& model) const {
    const Json& scene = root["scenes"][root.Find("scene") ? root["scene"].AsInt() : 0];
    for (const Json& node : scene["nodes"].Items()) AddNode(model, node.AsInt(), -1);
    for (Model::Node& node : model.nodes)
      if (const Json* skin = root["nodes"][node.numberInFile].Find("skin"))
        AddSkin(model, node, root["skins"][skin->AsInt()]);
  }

 private:
  void AddNode(Model& model, int number, int parent) const {
    // A tree visits every node once.
    if (model.nodes.size() >= root["nodes"].Items().size()) throw FormatError("nodes in a circle");
    const Json& source = root["nodes"][number];
    auto place = static_cast<int>(model.nodes.size());
    Model::Node& node = model.nodes.emplace_back();
    node.parent = parent;
    node.numberInFile = number;
    if (source.Find("name")) node.name = source["name"].AsText();
    if (source.Find("matrix"))
      throw FormatError("node " + node.name + " has a matrix; export position, rotation and scale instead");
    std::array<double, 4> n;
    if (Take(source, "translation", n)) node.position = Mirrored(n.data());
    if (Take(source, "scale", n))
      node.scale = {static_cast<float>(n[0]), static_cast<float>(n[1]), static_cast<float>(n[2])};
    if (Take(source, "rotation", n))
      node.rotation = {static_cast<float>(n[0]), -static_cast<float>(n[1]), -static_cast<float>(n[2]),
                       static_cast<float>(n[3])};
    if (source.Find("mesh"))
      for (const Json& part : root["meshes"][source["mesh"].AsInt()]["primitives"].Items())
        AddPart(node.mesh, part);
    for (const Json& child : source["children"].Items()) AddNode(model, child.AsInt(), place);
  }

  void AddSkin(const Model& model, Model::Node& node, const Json& skin) const {
    for (const Json& joint : skin["joints"].Items()) {
      auto bone = std::ranges::find(model.nodes, joint.AsInt(), &Model::Node::numberInFile);
      if (bone == model.nodes.end()) throw FormatError("a skin has a bone that is not in the scene");
      node.bones.push_back(static_cast<int>(bone - model.nodes.begin()));
    }
    Mesh& mesh = node.mesh;
    mesh.toBones.resize(node.bones.size());
    if (skin.Find("inverseBindMatrices"))
      numbers.Read(skin["inverseBindMatrices"].AsInt(), 16, [&](size_t i, const double* n, int) {
        // In the mirror, all that mixes x with something else changes its sign.
        for (size_t at = 0; at < 16; ++at)
          mesh.toBones.at(i).m[at] = static_cast<float>((at < 4) == (at % 4 == 0) ? n[at] : -n[at]);
      });
    if (mesh.grips.size() != mesh.vertices.size()) throw FormatError("not all of " + node.name + " has bones");
    for (const auto& grips : mesh.grips)
      for (const Mesh::Grip& grip : grips)
        if (grip.bone < 0 || grip.bone >= std::ssize(node.bones)) throw FormatError("a vertex has an unknown bone");
  }

  void AddGrips(Mesh& mesh, uint32_t first, const Json& places) const {
    mesh.grips.resize(mesh.vertices.size());
    numbers.Read(places["JOINTS_0"].AsInt(), 4, [&](size_t i, const double* n, int) {
      for (Mesh::Grip& grip : mesh.grips.at(first + i)) grip.bone = Truncate(static_cast<float>(*n++));
    });
    numbers.Read(places["WEIGHTS_0"].AsInt(), 4, [&](size_t i, const double* n, int) {
      for (Mesh::Grip& grip : mesh.grips.at(first + i)) grip.share = static_cast<float>(*n++);
    });
  }

  static bool Take(const Json& source, const char* name, std::array<double, 4>& n) {
    const Json& list = source[name];
    for (int i = 0; i < list.Count() && i < 4; ++i) n[static_cast<size_t>(i)] = list[i].AsReal();
    return list.Count() > 0;
  }

  void AddPart(Mesh& mesh, const Json& part) const {
    const Json& places = part["attributes"];
    int positions = places["POSITION"].AsInt();
    auto first = static_cast<uint32_t>(mesh.vertices.size());
    mesh.vertices.resize(first + static_cast<size_t>(numbers.Count(positions)));
    auto vertex = [&](size_t i) -> MeshVertex& { return mesh.vertices.at(first + i); };
    numbers.Read(positions, 3, [&](size_t i, const double* n, int) { vertex(i).position = Mirrored(n); });
    if (places.Find("NORMAL"))
      numbers.Read(places["NORMAL"].AsInt(), 3,
                   [&](size_t i, const double* n, int) { vertex(i).normal = Mirrored(n); });
    // Their pictures begin at the top.
    if (places.Find("TEXCOORD_0"))
      numbers.Read(places["TEXCOORD_0"].AsInt(), 2, [&](size_t i, const double* n, int) {
        vertex(i).picture = {static_cast<float>(n[0]), 1 - static_cast<float>(n[1])};
      });
    if (places.Find("TEXCOORD_1"))
      numbers.Read(places["TEXCOORD_1"].AsInt(), 2, [&](size_t i, const double* n, int) {
        vertex(i).cloth = {static_cast<float>(n[0]), static_cast<float>(n[1])};
      });
    if (part["targets"].Count() > 0 && part["targets"][0].Find("POSITION"))
      numbers.Read(part["targets"][0]["POSITION"].AsInt(), 3,
                   [&](size_t i, const double* n, int) { vertex(i).morph = Mirrored(n); });
    if (places.Find("JOINTS_0")) AddGrips(mesh, first, places);
    Asset<Material> material = AddColors(mesh, first, part);
    AddTriangles(mesh, first, part, material);
    if (!places.Find("NORMAL")) FlattenNormals(mesh, mesh.parts.back());
  }

  Asset<Material> AddColors(Mesh& mesh, uint32_t first, const Json& part) const {
    std::array<double, 4> plain{1, 1, 1, 1};
    std::string name;
    if (part.Find("material")) {
      const Json& material = root["materials"][part["material"].AsInt()];
      if (material.Find("name")) name = material["name"].AsText();
      Take(material["pbrMetallicRoughness"], "baseColorFactor", plain);
    }
    auto set = [&](size_t i, const double* n, int width) {
      for (size_t c = 0; c < 4; ++c) {
        double value = plain[c] * (c < static_cast<size_t>(width) ? n[c] : 1);
        mesh.vertices.at(first + i).color[c] =
            static_cast<uint8_t>(Clamp01(static_cast<float>(value)) * 255 + 0.5f);
      }
    };
    const Json& places = part["attributes"];
    if (places.Find("COLOR_0"))
      numbers.Read(places["COLOR_0"].AsInt(), 4, set);
    else
      for (size_t i = 0; i + first < mesh.vertices.size(); ++i) set(i, nullptr, 0);
    // Models from elsewhere call their materials what they like.
    Asset<Material> material = name.empty() ? Asset<Material>() : Assets::Find<Material>(name);
    return material ? material : Material::Standard();
  }

  void AddTriangles(Mesh& mesh, uint32_t first, const Json& part, Asset<Material> material) const {
    if (part.Find("mode") && part["mode"].AsInt() != 4) throw FormatError("only triangles are drawn");
    auto start = static_cast<int>(mesh.triangles.size());
    auto last = static_cast<uint32_t>(mesh.vertices.size());
    if (part.Find("indices"))
      numbers.Read(part["indices"].AsInt(), 1, [&](size_t, const double* n, int) {
        if (!(*n >= 0 && *n < last - first)) throw FormatError("a triangle has a corner that is not there");
        mesh.triangles.push_back(first + static_cast<uint32_t>(*n));
      });
    else
      for (uint32_t i = first; i < last; ++i) mesh.triangles.push_back(i);
    int count = (static_cast<int>(mesh.triangles.size()) - start) / 3 * 3;
    mesh.triangles.resize(static_cast<size_t>(start + count));
    mesh.parts.push_back({material, start, count});
  }

  // Without normals the format wants flat faces: each triangle gets its own corners.
  static void FlattenNormals(Mesh& mesh, const Mesh::Part& part) {
    for (int i = part.first; i < part.first + part.count; i += 3) {
      std::array<MeshVertex, 3> corners;
      for (size_t c = 0; c < 3; ++c) corners[c] = mesh.vertices[mesh.triangles[static_cast<size_t>(i) + c]];
      Vec3 normal =
          Cross(corners[1].position - corners[0].position, corners[2].position - corners[0].position)
              .Normalized();
      for (size_t c = 0; c < 3; ++c) {
        corners[c].normal = normal;
        if (!mesh.grips.empty()) mesh.grips.push_back(mesh.grips.at(mesh.triangles[static_cast<size_t>(i) + c]));
        mesh.triangles[static_cast<size_t>(i) + c] = static_cast<uint32_t>(mesh.vertices.size());
        mesh.vertices.push_back(corners[c]);
      }
    }
  }

  const Json& root;
  Numbers numbers;
};

// Buffers in files of their own lie beside the model.
std::vector<std::string> ReadBuffers(const Json& root, const std::string& file, std::string own) {
  std::vector<std::string> buffers;
  for (const Json& buffer : root["buffers"].Items()) {
    if (!buffer.Find("uri")) {
      buffers.push_back(std::move(own));
      continue;
    }
    std::filesystem::path name = buffer["uri"].AsText();
    if (name != name.filename()) throw FormatError("a buffer has to lie beside the model: " + name.string());
    buffers.push_back(Assets::ReadFile(std::filesystem::path(file).replace_filename(name)));
  }
  return buffers;
}

std::unique_ptr<Model> ReadModel(const std::string& path, const std::string& file) {
  std::string bytes = Assets::ReadFile(file), text = bytes, own;
  if (bytes.starts_with("glTF")) {
    constexpr size_t header = 12, chunkHeader = 8;
    size_t length = WordAt(bytes, header);
    text = bytes.substr(header + chunkHeader, length);
    size_t second = header + chunkHeader + length;
    if (second < bytes.size()) own = bytes.substr(second + chunkHeader, WordAt(bytes, second));
  }
  Json root = Json::Parse(text);
  auto model = std::make_unique<Model>();
  model->path = path;
  ModelReader(root, ReadBuffers(root, file, std::move(own))).Read(*model);
  for (Model::Node& node : model->nodes) node.mesh.Update();
  return model;
}

}  // namespace

template <>
Asset<Model> Assets::Find(std::string_view path) {
  static Shelf<Model> shelf([](const std::string& path) -> std::unique_ptr<Model> {
    std::string file = FindFile(path, {"models"}, {".glb", ".gltf"});
    if (file.empty()) return nullptr;
    try {
      return ReadModel(path, file);
    } catch (const std::exception& error) {
      // Wrong numbers of a broken file also end in errors of the standard library.
      throw FormatError("the model " + path + " cannot be read: " + error.what());
    }
  });
  return shelf.Take(path);
}
