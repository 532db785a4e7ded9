#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Control;
class Image;
class UiRect;

// The ring around what a lesson wants pressed. It closes in on that from afar, so that nobody misses it, and
// stays with it when it moves.
class HighlightInterface : public Component {
 public:
  Ref<Object> mobileTutorialButtonHighlight;  // the ring itself; a part "secondary" shades all around it
  Ref<Object> new_position;                   // what it lies around; none: it stays where it is
  Ref<Image> Ring;
  Ref<Object> Arrows;
  // How wide it is in the end, in hundreds of units. With 1 it is wide enough for its button.
  float scale_param = 1;

  // Without `active` only the first matters, and the ring keeps its place.
  void Set(bool active, Ref<Object> position = {}, bool need_resize_effect = true, float scale_param = 1,
           bool contrast = false);
  const Ref<Object>& ButtonHighlight() const { return mobileTutorialButtonHighlight; }
  // What is to be pressed; none while the ring is not seen.
  Ref<Control> Wanted() const;

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  void Follow() const;
  bool IsFrame() const;
  const UiRect& Framed() const;
  Vec2 SizeInTheEnd() const;
};
