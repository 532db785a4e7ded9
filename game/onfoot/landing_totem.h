#pragma once

#include "game/onfoot/totem_place.h"

// One of the two totems of a treasure landing. They want to be charged in turn: whichever is far ahead of the
// other one loses pieces, and breaks the second time. Once both are charged, and neither is broken, the
// captain has the power that they promise.
class LandingTotem : public TotemPlace {
 public:
  Ref<LandingTotem> other;
  Ref<Object> Warning;     // in the place of the mark, while it is the other one's turn or that one is broken
  int tot_destr_step = 0;  // it has lost pieces, and then it is broken

  bool IsBroken() const { return tot_destr_step == 2; }
  // It is the other one's turn: one more face, and this one breaks.
  bool IsAhead() const { return lit > other->lit; }
  // Both are charged.
  bool IsSettled() const { return IsFull() && other->IsFull(); }

  // Whose turn it is, once the other one is ahead of it; before that the one beside him.
  static Ref<LandingTotem> Waiting();

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void OnFaceLit() override;
  // While it is the other one's turn, whoever only fights its guards there does not break it.
  bool SleepsOn() const override { return IsAhead() && HasGuardNear(); }
  bool HasGuardNear() const;
  void Answer() const;
};
