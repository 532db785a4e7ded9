#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class SoundSource;

// A carved pole that is older than anybody who remembers its makers. Once somebody has woken it, it hums, and
// a wave runs up through its pieces. They can break off.
class Totem : public Component {
 public:
  // First 20 that hang on it, then the trunk; both from below.
  List<Ref<Object>> Childs;
  static constexpr int Ornaments = 20;
  Ref<Object> Heart;   // glows between them
  Ref<Object> Rubble;  // on which they fall
  Ref<Object> Solid;   // keeps others out of the trunk
  Ref<SoundSource> MyGul;

  bool ProcIT = false;            // it is awake, and stays so
  bool ProcITasMainMenu = false;  // it moves while it sleeps
  bool EnabledByQwest = false;    // it has all that it wants

  void LoseOrnaments();
  void FallApart();

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;
  void OnLate() override;

 private:
  bool HidesCaptain() const;
  bool IsWhole(const Ref<Object>& piece) const;
  void Dance();
  void BreakOff(int first, int last);

  Ref<Object> trunk;           // what holds the pieces
  List<Vec3> LocaPosStart;     // where each belongs, in there
  List<Vec3> LocaPosDistr;     // the way that it moves when the wave lifts it
  float DistortionWave1 = 47;  // where the wave is, counted in pieces
  float Vol = 0;
  bool isSeen = true;
};
