#pragma once

#include "game/tutorial/abstract_quest.h"

// The way to the first lesson, for whoever is new in the academy: to its tasks, and to the first of them.
class TutorialQuest1_rail : public AbstractQuest {
 public:
  void Launch() override;

 private:
  void QuestLogic() override;
  // False when it does already.
  bool PointAt(Button& next);

  Ref<Button> pointedAt;
};
