/*
 * Reads the node tree of a glTF file into a Model: names, places, bones, and for each shape its
 * box, materials and runs of triangles. Vertices are not read here; sizes come from the counts and
 * limits in the file's JSON, and the ModelShapes made beside the tree fetches the rest when it is
 * needed. The whole tree is built before the skins, because a bone may be a node that comes later.
 */
#include <array>

#include "engine/assets/shelf.h"
#include "engine/picture/gltf_file.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "engine/picture/model_shapes.h"

namespace {

// All but the vertices.
class ModelReader {
 public:
  explicit ModelReader(const std::string& path) : file(path) {}

  void Read(Model& model) const {
    // A file that names no scene shows its first.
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
    std::array<float, 4> n;
    // Mirroring x turns the place (1, 2, 3) into (-1, 2, 3). A turn keeps its x and w and changes
    // the sign of y and z; a scale stays as it is.
    if (Take(source["translation"], n)) node.position = {-n[0], n[1], n[2]};
    if (Take(source["scale"], n)) node.scale = {n[0], n[1], n[2]};
    if (Take(source["rotation"], n)) node.rotation = {n[0], -n[1], -n[2], n[3]};
    if (source.Find("mesh")) AddMesh(node, root["meshes"][source["mesh"].AsInt()]);
    // This comes last: each call may make the node list grow and move, and then `node` refers to
    // nothing. `place` stays right.
    for (const Json& child : source["children"].Items()) AddNode(model, child.AsInt(), place);
  }

  // False for an empty list, so that the caller keeps its default. A list of three leaves n[3]
  // unset.
  static bool Take(const Json& list, std::array<float, 4>& n) {
    for (int i = 0; i < list.Count() && i < 4; ++i)
      n[static_cast<size_t>(i)] = static_cast<float>(list[i].AsReal());
    return list.Count() > 0;
  }

  static void AddSkin(const Model& model, Model::Node& node, const Json& skin) {
    for (const Json& joint : skin["joints"].Items()) {
      // The file counts joints by its own node numbers, the model by places in its list: if joint
      // 7 was read third, the bone is 2. The order of the joints is kept, since vertices name
      // their bones by it.
      auto bone = std::ranges::find(model.nodes, joint.AsInt(), &Model::Node::numberInFile);
      if (bone == model.nodes.end()) throw FormatError("a skin has a bone that is not in the scene");
      node.bones.push_back(static_cast<int>(bone - model.nodes.begin()));
    }
  }

  void AddMesh(Model::Node& node, const Json& source) const {
    Mesh corners;
    int first = 0;
    for (const Json& part : source["primitives"].Items()) {
      if (part.Find("mode") && part["mode"].AsInt() != 4) throw FormatError("only triangles are drawn");
      int positions = part["attributes"]["POSITION"].AsInt();
      // Only whole triangles count: 100 corners give 99. ModelShapes cuts its lists in the same
      // way, so the runs fit them.
      int count = file.Count(part.Find("indices") ? part["indices"].AsInt() : positions) / 3 * 3;
      node.parts.push_back({MaterialOf(part), first, count});
      first += count;
      // Two opposite corners of each part are enough for the box. After mirroring, the "min" one
      // may have the larger x; Update sorts that out.
      for (const char* end : {"min", "max"}) {
        std::array<float, 4> n;
        if (!Take(root["accessors"][positions][end], n)) throw FormatError("a mesh does not tell its size");
        corners.vertices.push_back({{-n[0], n[1], n[2]}});
      }
    }
    corners.Update();
    node.box = corners.Box();
  }

  // Models from elsewhere call their materials what they like.
  Asset<Material> MaterialOf(const Json& part) const {
    const Json* number = part.Find("material");
    const Json* name = number ? root["materials"][number->AsInt()].Find("name") : nullptr;
    Asset<Material> material = name ? Assets::Find<Material>(name->AsText()) : Asset<Material>();
    return material ? material : Material::Standard();
  }

  GltfFile file;
  // Must stand after `file`, which has to be read before its root can be referred to.
  const Json& root = file.Root();
};

}  // namespace

template <>
Asset<Model> Assets::Find(std::string_view path) {
  static Shelf<Model> shelf([](const std::string& path) -> std::unique_ptr<Model> {
    std::string file = FindFile(path, {"models"}, {".glb", ".gltf"});
    // Null says that there is no such model, and the search for a mesh then tries the path as a
    // node's. A broken file throws instead.
    if (file.empty()) return nullptr;
    try {
      auto model = std::make_unique<Model>();
      model->path = path;
      model->shapes = std::make_shared<ModelShapes>(file);
      ModelReader(file).Read(*model);
      return model;
    } catch (const std::exception& error) {
      // Wrong numbers of a broken file also end in errors of the standard library.
      throw FormatError("the model " + path + " cannot be read: " + error.what());
    }
  });
  return shelf.Take(path);
}
