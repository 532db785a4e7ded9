#pragma once

#include "engine/scene/component.h"

class MeshRenderer;

// A ship that only lies in a harbour, with its sails furled. Nobody sails it or shoots at it.
class ShipDecorative : public Component {
 public:
  Ref<MeshRenderer> Parus;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;
};
