#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class FxTexTrans;
class Template;
struct Sound;

// An artefact as it stands on deck. Its +z is the way in which it fires, and the particle systems of its
// children are its sparks. It is enabled only while it is at work.
class DeckArtefact : public Component {
 public:
  static constexpr int All = 1000;

  Asset<Sound> sound;    // when it wakes
  Asset<Template> aura;  // around the whole ship, for as long as it works
  Asset<Template> shot;  // a Lob
  bool hasWorked = false;

  void Wake();
  // Sparks that are out live on.
  void Rest();
  // So many sparks at once from its children, from the `first` to the `last`.
  void Emit(int count, int first = 0, int last = All);
  // The artefact swivels, and stays upright on the planks.
  void AimAt(const Vec3& target);
  // Only the look of it: its shot is there after so many seconds.
  void FireAt(Object& target, float seconds);

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  Ref<FxTexTrans> shown;
};
