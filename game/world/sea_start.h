#pragma once

#include "engine/scene/component.h"

class Label;

// Until there is a world map, the menu leads to sea at once. This does the least of its work that lets one
// play, and goes when it comes.
class SeaStart : public Component {
 public:
  // Else there are no gifts, no fights and no refits: the sea is left to a test or a bench.
  static inline bool sendsSquadrons = true;

  // One line that says what to do, or what comes next.
  Ref<Object> AdviceBoard, AdviceAtPeace, AdviceInFight;  // and its two places
  Ref<Label> Advice;

  // Men and ammunition, up to what a new captain has. False when nothing was missing.
  static bool Replenish();

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;

 private:
  Routine KeepSeaAlive();
  void ShowAdvice() const;
};
