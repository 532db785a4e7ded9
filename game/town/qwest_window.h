#pragma once

#include "engine/scene/component.h"

// The page of the faction that holds a town: what it thinks of the captain, the tasks that it has for him,
// and the favour that it does him. In the academy these are its lessons, and in his own town what his people
// need.
class QWEST_window : public Component {
 public:
  static inline Ref<QWEST_window> singletone;

  // Opens it for the present town, or closes it.
  static void CallWindow();
  // A task, counted from 0: its first page offers it.
  void Run_QWEST(int Number);
  // The favour with this number.
  void CALL_SPEC(int func);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
