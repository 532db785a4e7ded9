#pragma once

#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Image;
class Label;
struct Sprite;

// A badge on a button. Green: there is something new behind it. Red: something there cannot wait.
class Alert : public Component {
 public:
  Ref<Image> alertImage;
  Ref<Label> alertText;
  Color greenImageColor, greenTextColor, redImageColor, redTextColor;
  Ref<Image> imageInAlert;
  Asset<Sprite> green, red, exclamatory;

  // In place of the exclamation mark.
  void SetText(std::string_view text);
  // A plain badge takes these colours; its red text is larger. At most one of the two holds.
  bool GreenState() const { return greenState; }
  bool RedState() const { return redState; }
  void SetGreenState(bool on);
  void SetRedState(bool on);
  // One with an exclamation mark takes a picture.
  void GreenMarkerMobile() { Mark(green); }
  void RedMarkerMobile() { Mark(red); }

  static void Fields(FieldList& f);

 private:
  void Paint(const Color& image, const Color& text, float textScale);
  void Mark(const Asset<Sprite>& sprite);

  bool greenState = false, redState = false;
};
