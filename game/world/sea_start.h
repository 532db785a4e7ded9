#pragma once

#include "engine/scene/component.h"

class Label;

// Until there are lessons and shipyards, this does the least of their work that lets one play. It goes when
// the last of them has come.
class SeaStart : public Component {
 public:
  // Else there is no advice, no shot for whoever cannot buy any, and scripts send no enemy but to a place
  // where one goes to meet him: the sea is left to a test or a bench.
  static inline bool sendsSquadrons = true;

  // One line that says what to do, or what comes next.
  Ref<Object> AdviceBoard, AdviceAtPeace, AdviceInFight;  // and its two places
  Ref<Label> Advice;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;

 private:
  Routine KeepSeaAlive();
  void ShowAdvice() const;
};
