#pragma once

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

class Template;
struct Sound;

// It blows up when a shot meets it, and perhaps when another one does so beside it. Its object is called
// "BOC...": by that a shot knows it.
class PowderBarrel : public Component {
 public:
  Asset<Template> ExplosionTemplate;
  Asset<Sound> sound;

  static void Fields(FieldList& f);
  // Something has burst beside it: it may go up, too, but a moment later.
  void Shake();
  // One stands where his sword would meet it, which does nothing.
  static bool IsStruckBy(const Object& captain);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void BlowUp();

  float fuse = 0;  // seconds until it does; 0 while nothing has lit it
};
