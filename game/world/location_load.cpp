#include "game/world/location_load.h"

#include "engine/scene/fields.h"
#include "game/world/new_global_map.h"

static const ComponentClass<Location_Load> registered("Location_Load");

void Location_Load::Fields(FieldList& f) {
  f.Shared("ReconfigCreatures", &ReconfigCreatures);
  f.Content("PlayerSpawn", &Location_Load::PlayerSpawn);
}

// So far an empty place.
Ref<Object> Location_Load::LOAD(const std::string& filename, const Vec3& CoordOnMap, float LocRotation,
                                bool SETPLAYERSPOUN, bool /*INIT_AS_QUEST*/) {
  Ref<Object> root = Object::Create(filename);
  Vec3 place = NewGlobalMap::ToWorld(CoordOnMap);
  root->SetPosition({place.x, -NewGlobalMap::OFFSET.y, place.z});
  root->SetRotation(Quat::Yaw(LocRotation));
  if (SETPLAYERSPOUN) SetPlayerSpawn(filename, *root);
  return root;
}

void Location_Load::SetPlayerSpawn(const std::string& /*filename*/, const Object& locationRoot) {
  PlayerSpawn->SetPosition(locationRoot.Position());
  PlayerSpawn->SetRotation(locationRoot.Rotation());
}
