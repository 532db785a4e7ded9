#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Image;
class Template;
class UiRect;
struct Sprite;

// An icon that flies from where it is to another place, and is gone there. It fades on its way, or appears.
class flyAnim : public Component {
 public:
  Vec3 To;  // in the world
  bool InvertAlpha = false;
  Ref<Image> Myself;

  // Sends an icon with this picture from the middle of one place to that of another, on top of all `above`.
  static void Launch(const Template& icon, Object& above, Asset<Sprite> picture, const UiRect& from,
                     const UiRect& to, bool appears = false);

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  Vec3 From;
  float Proc = 0;  // 1 at its end
};
