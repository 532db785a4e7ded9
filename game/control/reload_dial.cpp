#include "game/control/reload_dial.h"

#include <cmath>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/object.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"

namespace {

using enum ReloadDial::State;

// Gold like the lanes on the water, and only while a press would fire, or has been heard.
Color ColorOf(const ReloadDial::Reading& reading) {
  constexpr Color ember{0.93f, 0.42f, 0.24f}, parchment{0.79f, 0.71f, 0.55f}, gold{1, 0.84f, 0.42f};
  if (reading.state == Loaded) return parchment;
  return reading.isOrdered || (reading.state == Aiming && !reading.isBlind) ? gold : ember;
}

// The last second is counted in tenths, and these are told from whole seconds by their sign.
int Rounded(const ReloadDial::Reading& reading) {
  if (reading.state != Loading) return RoundEven(reading.number);
  return static_cast<int>(reading.number > 1 ? std::lround(reading.number)
                                             : -std::lround(reading.number * 10));
}

std::string TextOf(ReloadDial::State state, int number) {
  if (state == Empty) return "!";
  if (state == Loaded) return {};
  if (state == Aiming) return ToText(number) + Culture::device.percent;
  std::string seconds =
      number > 0 ? ToText(number) : TextFormatting::Tenths(static_cast<float>(-number) / 10, true);
  return seconds + " " + V_Localization::GetTextLang("sec");
}

}  // namespace

void ReloadDial::Show(const Reading& reading, Label& text, Image& halfRing) {
  halfRing.fill = reading.state == Empty ? 0 : Clamp01(reading.loaded) / 2;
  std::tuple wanted{reading.state, Rounded(reading), reading.isBlind, reading.isOrdered,
                    V_Localization::Language()};
  if (written == wanted) return;
  written = wanted;
  text.SetText(TextOf(reading.state, Rounded(reading)));
  text.color = halfRing.color = ColorOf(reading);
  LoadedSign->SetActive(reading.state == Loaded);
  BlindSign->SetActive(reading.state == Aiming && reading.isBlind);
}
