/*
 * Gives a badge one of two looks. A plain badge is tinted by SetGreenState or SetRedState, which
 * keep the two flags exclusive, and gets its words from SetText. A marked one gets a sprite of its
 * own and an exclamation mark through Mark, which leaves both flags as they are.
 */
#include "game/ui/alert.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"

static const ComponentClass<Alert> registered("Alert");

void Alert::Fields(FieldList& f) {
  f.Content("alertImage", &Alert::alertImage);
  f.Content("alertText", &Alert::alertText);
  f.Content("greenImageColor", &Alert::greenImageColor);
  f.Content("greenTextColor", &Alert::greenTextColor);
  f.Content("redImageColor", &Alert::redImageColor);
  f.Content("redTextColor", &Alert::redTextColor);
  f.Content("imageInAlert", &Alert::imageInAlert);
  f.Content("green", &Alert::green);
  f.Content("red", &Alert::red);
  f.Content("exclamatory", &Alert::exclamatory);
  f.Operation("GreenMarkerMobile", &Alert::GreenMarkerMobile);
  f.Operation("RedMarkerMobile", &Alert::RedMarkerMobile);
}

void Alert::SetText(std::string_view text) {
  alertText->SetText(text);
  alertText->Owner().SetActive(true);
  imageInAlert->Owner().SetActive(false);
}

void Alert::SetGreenState(bool on) {
  greenState = on;
  // Switching off clears the flag alone: the colours stay until something paints again.
  if (!on) return;
  redState = false;
  // The scale of 1 also takes back the 1.4 that a red state may have left.
  Paint(greenImageColor, greenTextColor, 1);
}

void Alert::SetRedState(bool on) {
  redState = on;
  if (!on) return;
  greenState = false;
  Paint(redImageColor, redTextColor, 1.4f);
}

void Alert::Paint(const Color& image, const Color& text, float textScale) {
  alertImage->color = image;
  alertText->color = text;
  alertText->Owner().SetLocalScale({textScale, textScale, 1});
}

void Alert::Mark(const Asset<Sprite>& sprite) {
  // Drops the tint that Paint may have left, since here the sprite makes the difference.
  alertImage->color = {};
  alertImage->SetSprite(sprite);
  imageInAlert->SetSprite(exclamatory);
  imageInAlert->Owner().SetActive(true);
}
