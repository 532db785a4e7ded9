#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class Totem;
struct Sound;

// Where somebody has to stand to charge a totem, who wakes from it and calls his guards: three times, and
// each time one more of his faces lights up.
class TotemPlace : public Component {
 public:
  static constexpr int Faces = 3;
  static constexpr float Charges[Faces] = {8, 15, 22}, Pace = 1.2f;  // a second
  static constexpr float InSight = 0.3f;                             // the captain is told of it from there

  Ref<Object> Stand;         // he stands there
  Ref<Object> Mark;          // on the ground, for whoever has to come
  List<Ref<Object>> Lights;  // one for each face, and the last for them all
  Asset<Sound> LitSound, BreakSound;
  float guardsAside = 0.1f;  // they come out of the ground there

  float totemFill = 0;
  int lit = 0;  // faces

  bool IsFull() const { return lit == Faces; }
  // Of all his faces, the one that opens its eyes included.
  float Share() const;
  bool IsCharging() const { return isCharging; }
  bool IsNear(float away) const;
  Totem& Figure() const { return *totem; }

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 protected:
  // One more of his faces has lit up.
  virtual void OnFaceLit() = 0;
  // He sleeps on, whoever stands there.
  virtual bool SleepsOn() const { return false; }
  void Shatter(bool wholly);

 private:
  void FallAsleep();
  void CallGuards() const;

  Ref<Totem> totem;
  bool isCharging = false;
};
