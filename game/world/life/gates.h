#pragma once

#include "engine/scene/component.h"

class SoundSource;

// Two wings, its first children, that slide apart once somebody has opened them.
class Gates : public Component {
 public:
  bool Opened = false;
  Ref<SoundSource> OpeningSound;

  // Somebody has opened them in another player's game, which has told all others.
  void Follow();

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void Begin();
  // Dust, or water, runs from both wings while they move.
  void Stir(bool on);

  float OpenProc = 0;  // how far each wing has moved
  bool isToldOf = false;
};
