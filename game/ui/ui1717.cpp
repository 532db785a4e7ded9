/*
 * Copies templates into the scene by name, and turns time spans and the real clock into texts and
 * a pulse. It keeps nothing between calls.
 */
#include "game/ui/ui1717.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/base/date.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/log.h"
#include "game/loc/v_localization.h"
#include "game/ui/hud_panels.h"

Ref<Object> Ui1717::Spawn(std::string_view templateName, Ref<Object> parent) {
  std::string path = std::string(TemplateRoot).append(templateName);
  Asset<Template> source = Assets::Load<Template>(path);
  if (!source) {
    Log::OutError("[Ui1717] template not found: " + path);
    return {};
  }
  Ref<Object> copy = World::Copy(*source, parent);
  copy->SetName(templateName);
  return copy;
}

Ref<Object> Ui1717::ModalRoot() { return HudPanels::Instance ? &HudPanels::Instance->Owner() : nullptr; }

std::string Ui1717::FormatHms(TimeSpan span) {
  // A countdown that has run out, say at -5 seconds, shows 00:00:00.
  span = std::max(span, TimeSpan());
  char text[32];
  // Days are counted into the hours: 4 days, 4 hours, 5 minutes and 7 seconds give 100:05:07.
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", span.Days() * 24 + span.Hours(), span.Minutes(),
                span.Seconds());
  return text;
}

std::string Ui1717::FormatLeft(TimeSpan span) {
  // The rest is cut off, not rounded: 2 days and 23 hours show as 2.
  if (span.Days() > 0) return ToText(span.Days()) + " " + V_Localization::GetTextLang("d.");
  char text[32];
  bool hasHours = span.Hours() > 0;
  // Both forms look alike: 05:07 is 5 hours and 7 minutes, or 5 minutes and 7 seconds once less
  // than an hour is left.
  std::snprintf(text, sizeof text, "%02d:%02d", hasHours ? span.Hours() : span.Minutes(),
                hasHours ? span.Minutes() : span.Seconds());
  return text;
}

// The sine's -1 to 1 is halved and lifted to 0 to 1. One round takes 2 pi / speed seconds, about
// 3.1 at a speed of 2.
float Ui1717::Pulse(float speed) { return 0.5f + 0.5f * static_cast<float>(std::sin(Time::Real() * speed)); }
