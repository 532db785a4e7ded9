#pragma once

#include "engine/base/math.h"
#include "game/ships/sails_controller.h"

class MeshRenderer;

// All sails of a ship are one mesh, and its material takes them in.
class BasicSails : public SailsController {
 public:
  Ref<MeshRenderer> ParusesModel;
  Ref<Object> Ensign;  // keeps to the corner of the stern to windward, where no sail swings

  void SetSails(float value) override;
  void GoOver() override;

  static void Fields(FieldList& f);
  void OnCreated() override;

 private:
  Vec3 corner;  // with the wind from the left
};
