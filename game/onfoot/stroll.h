#pragma once

#include "engine/scene/component.h"

// Somebody ashore who goes his own way: to a place, where he stays, or is seen no more. Nobody fights him
// meanwhile. It is there only as long as he walks.
class Stroll : public Component {
 public:
  static void Send(Object& person, Object& place, bool isFarewell);

  static void Fields(FieldList&) {}
  void OnFrame() override;

 private:
  void Arrive();

  Ref<Object> goal;
  bool isFarewell = false;
};
