#pragma once

#include "engine/assets/asset.h"
#include "engine/scene/component.h"
#include "engine/scene/signal.h"

class Figure;
class V_AnimRotation;
struct Sound;

// A cage with a captive, whom the captain sets free by walking up to it with his sword sheathed. The captive
// thanks him, and then runs away.
class CageOpening : public Component {
 public:
  Ref<Object> OpenArea;          // the mark before it
  Ref<V_AnimRotation> OpenAnim;  // swings its door open
  Ref<Figure> HumInCage;
  Ref<Object> Thanks;  // what he says then
  Asset<Sound> sound;

  bool IsOpened() const { return Take1; }
  // Closed, with the captive in it, or empty already.
  void SetActive(bool active);
  void SetOnCageOpen(const Action& callback) { opened = callback; }

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void Open();
  void LeadAway();

  bool Take1 = false;  // he is free
  float ProcIt = 0;    // seconds since then
  Action opened;
};
