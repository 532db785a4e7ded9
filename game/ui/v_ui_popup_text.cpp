/*
 * Moves a label upwards and fades it frame by frame, then destroys its object. Show has to come
 * first, for it sets the x, the alpha and the clock from which each frame works out place and
 * transparency.
 */
#include "game/ui/v_ui_popup_text.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"

static const ComponentClass<V_UI_popup_text> registered("V_UI_popup_text");

void V_UI_popup_text::OnCreated() { textControl = Get<Label>(); }

void V_UI_popup_text::Show(std::string_view text, Color textColor, Ref<Object> parent, Vec3 localPosition) {
  Owner().SetParent(parent, Keep::Local);
  Owner().SetLocalPosition(localPosition);
  // Read after the parent and the position are set, since these decide where the label stands.
  usualX = textControl->Rectangle().AnchoredPosition().x;
  textControl->SetText(text);
  textControl->color = textColor;
  startAlpha = textColor.a;
  elapsed = 0;
}

// Before the compass would cover it.
static float SeenBelowCompass(const UiRect& place) {
  constexpr float compass = 60, fading = 50;
  const Rect area = place.PixelArea();
  const float top = Screen::ToUnits(area.Max()).y;
  // On an interface 720 high, a top at 635 gives (720 - 60 - 635) / 50 = 0.5, and from 660 on
  // nothing is left.
  return Clamp01((Screen::InterfaceSize().y - compass - top) / fading);
}

// What it is about may stand at the very side of the screen, or beyond.
static float MissingFromSight(const Label& label) {
  constexpr float gap = 6;
  const float half = label.PreferredWidth() / 2 + gap;
  const float middle = Screen::ToUnits(label.Rectangle().PixelArea().Center()).x;
  // A middle at 20 with a half of 56 gives 36, to the right.
  return Clamp(middle, half, Screen::InterfaceSize().x - half) - middle;
}

void V_UI_popup_text::OnFrame() {
  if (elapsed >= DefaultDuration) return World::Destroy(Ref<Object>(Owner()));
  UiRect& place = textControl->Rectangle();
  const float risen = place.AnchoredPosition().y + DefaultSpeed * Time::Frame();
  place.SetAnchoredPosition({usualX, risen});
  // Measured from the usual x, restored just before: otherwise the last frame's shift would count
  // as the label's own place.
  place.SetAnchoredPosition({usualX + MissingFromSight(*textControl), risen});
  textControl->color.a = startAlpha * std::min(1 - elapsed / DefaultDuration, SeenBelowCompass(place));
  elapsed += Time::Frame();
}
