#pragma once

#include "engine/scene/component.h"

// The root of all that is shown over the sea and the map. The rules of which panel is seen when will live
// here.
class NEW_UI_aditional : public Component {
 public:
  static inline Ref<NEW_UI_aditional> singletne;

  Ref<Object> UI_Journal, ui_InfoBar_Mobile;
  // Active exactly while a sea fight is on; only then can a crew be beaten.
  Ref<Object> UI_fight;

  static void Fields(FieldList& f);
  void OnCreated() override { singletne = this; }
};
