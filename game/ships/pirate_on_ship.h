#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// The captain, on his deck and ashore. He shifts his weight, looks about, and blinks, now and then.
class PirateOnShip : public Component {
 public:
  Ref<Object> Case, Head;  // the captain's body and his head; the spine of each is its z
  Ref<Object> Lids;        // over his eyes; they close along their y
  Ref<Object> Beholder;    // stands where the player looks at him from, on his deck; has a Gaze

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void ChangeMind();
  void Blink();

  // In degrees: where body and head are turning to, and where they are.
  Vec3 caseRotation, headRotation;
  Vec3 _caseRotation, _headRotation;
  float ChangerBehav = 0;
  float untilBlink = 2.6f;  // seconds; he meets whoever comes with open eyes
};
