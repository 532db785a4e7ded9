#pragma once

#include "engine/scene/component.h"

// A grave from which a skeleton rises when the captain comes near. It may go along with him: what he leaves
// behind then awaits him ahead, and mostly with a new one.
class SkelSpouner : public Component {
 public:
  bool LoopPoint = false;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void GoAlong();
  bool MayRise() const;
  void Release();

  float LoopSize = 0;          // so far from the eye it is ahead again
  bool AlreadySpuned = false;  // its skeleton has risen
};
