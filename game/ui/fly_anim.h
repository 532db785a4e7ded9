#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Image;

// An icon that flies from where it is to another place, and is gone there. It fades on its way, or appears.
class flyAnim : public Component {
 public:
  Vec3 To;  // in the world
  bool InvertAlpha = false;
  Ref<Image> Myself;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  Vec3 From;
  float Proc = 0;  // 1 at its end
};
