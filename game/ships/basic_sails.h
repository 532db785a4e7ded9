#pragma once

#include "game/ships/sails_controller.h"

class MeshRenderer;

// All sails of a ship are one mesh, and its material takes them in.
class BasicSails : public SailsController {
 public:
  Ref<MeshRenderer> ParusesModel;

  void SetSails(float value) override;

  static void Fields(FieldList& f);
};
