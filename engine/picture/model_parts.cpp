#include "engine/picture/mesh.h"
#include "engine/picture/mesh_renderer.h"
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
    if (!node.mesh.vertices.empty())
      part->Add<MeshRenderer>()->mesh = Assets::Load<Mesh>(path + "/" + node.name);
    parts.push_back(part);
  }
  return root;
}
