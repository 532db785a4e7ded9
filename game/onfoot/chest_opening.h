#pragma once

#include "engine/assets/asset.h"
#include "engine/scene/component.h"
#include "engine/scene/signal.h"

class Camera;
class CaptainOnFoot;
struct Sound;

// A chest that the captain opens by walking up to it with his sword sheathed. Meanwhile he bends over it, and
// nobody hurts him.
class ChestOpening : public Component {
 public:
  Ref<Object> Cover;      // the lid
  Ref<Object> Gold;       // seen until he has taken it
  Ref<Object> OpenArea;   // the mark before it, on which he has to step
  Ref<Object> PersAlign;  // where he stands then
  Ref<Camera> ChestCam;   // and who looks on
  Asset<Sound> sound;

  bool IsFull() const { return !Take1; }
  // Full again, or emptied already.
  void SetActive(bool active);
  void SetOnChestOpen(const Action& callback) { opened = callback; }

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void Begin(CaptainOnFoot& captain);
  void GoOn(CaptainOnFoot& captain);
  void End(CaptainOnFoot& captain);
  void ShowLid() const;

  float ProcIt = 0;    // seconds until it has been emptied
  float Opened = 0;    // degrees
  bool Take1 = false;  // its gold is taken,
  bool Take2 = false;  // and what lies below it
  Action opened;
};
