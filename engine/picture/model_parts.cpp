#include "engine/picture/mesh.h"
#include "engine/picture/skin_renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"

Object* Model::NewPrototype(std::string_view name, Object* parent) const {
  Object* root = Template::NewPrototype(name, parent);
  std::vector<Object*> parts;
  for (const Node& node : nodes) {
    Object* part =
        Template::NewPrototype(node.name, node.parent < 0 ? root : parts[static_cast<size_t>(node.parent)]);
    part->SetLocalPosition(node.position);
    part->SetLocalRotation(node.rotation);
    part->SetLocalScale(node.scale);
    parts.push_back(part);
  }
  for (size_t i = 0; i < nodes.size(); ++i) {
    const Node& node = nodes[i];
    if (node.parts.empty()) continue;
    Asset<Mesh> mesh = Assets::Load<Mesh>(path + "/" + node.name);
    if (node.bones.empty()) {
      parts[i]->Add<MeshRenderer>()->mesh = mesh;
      continue;
    }
    Ref<SkinRenderer> skin = parts[i]->Add<SkinRenderer>();
    skin->mesh = mesh;
    // Bodies that come in throngs have a model beside theirs, in fewer corners. Nobody misses these where a
    // pixel covers so much of the world.
    constexpr float coarse = 0.0004f;
    skin->farMesh = Assets::Find<Mesh>(path + "-far/" + node.name);
    if (skin->farMesh) skin->farGrain = coarse;
    for (int bone : node.bones) skin->bones.emplace_back(parts[static_cast<size_t>(bone)]);
  }
  return root;
}
