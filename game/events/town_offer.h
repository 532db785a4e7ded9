#pragma once

#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

// What a script has for the captain in this town: a task, or somebody to visit. It is on offer until he takes
// it up, whatever else he does there.
class TownOffer : public Component {
 public:
  // What happens when he does. Nothing is on offer where there is none.
  static inline V_delegate task, visit;

  bool isVisit = false;
  Ref<Object> Caller;  // the button, and what it says

  void TakeUp();
  // Whichever is on offer, the task first.
  static void TakeUpNext();

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  V_delegate& Mine() const { return isVisit ? visit : task; }
};
