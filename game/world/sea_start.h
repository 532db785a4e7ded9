#pragma once

#include "engine/scene/component.h"

class Label;

// Until there are a menu and a world map, the game begins at sea. This does the least of their work that lets
// one play, and goes when they come.
class SeaStart : public Component {
 public:
  // Else the game is loaded and waits, as it will behind the menu.
  static inline bool beginsPlay = true;
  // Else there are no gifts, no fort, no fights and no refits: the sea is left to a test or a bench.
  static inline bool sendsSquadrons = true;

  // One line that says what to do, or what comes next.
  Ref<Object> AdviceBoard, AdviceAtPeace, AdviceInFight;  // and its two places
  Ref<Label> Advice;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;

 private:
  Routine BeginPlay();
  Routine KeepSeaAlive();
  void ShowAdvice() const;
};
