/*
 * Dresses the quay and aims its camera each time the object is shown, and at the first run puts
 * the object away unless its camera is already the current one.
 */
#include "game/ui/hud/pirate_animation.h"

#include "engine/app/screen.h"
#include "engine/scene/fields.h"
#include "game/control/v_camera.h"
#include "game/events/events.h"
#include "game/save/saves_manager.h"

static const ComponentClass<PirateAnimation> registered("PirateAnimation");

void PirateAnimation::Fields(FieldList& f) {
  f.Content("Camera", &PirateAnimation::Camera);
  f.Content("Festive", &PirateAnimation::Festive);
}

static bool IsHoliday() {
  constexpr int townOfFeasts = 2105;
  // The date comes from the saved profile, not from the device. The day stands before the month,
  // so is(22, 2) means 22 February.
  const SaveDataMap& today = SavesManager::Profile()->map;
  auto is = [&](int day, int month) { return today.day == day && today.month == month; };
  return is(8, 8) || is(22, 2) || is(1, 3) || is(29, 10) || Events::InTown_SAVEINDEX == townOfFeasts;
}

void PirateAnimation::OnEnabled() {
  Festive->SetActive(IsHoliday());
  // Or he would stand beyond the edge of a narrow screen.
  bool isNarrow = Screen::Width() < 1.5f * Screen::Height();
  Vec3 eye = isNarrow ? Vec3{-0.096f, -0.2f, 0.12f} : Vec3{-0.075f, -0.2f, 0.118f};
  // The camera is given a point Zoom ahead of the eye along its view, so a change of angle or Zoom
  // moves this point and not the eye.
  Camera->PanAtOnce(eye + Quat::FromEuler({Camera->Rot_X, Camera->Rot_Z, 0}) * Forward * Camera->Zoom);
}

// The game does not begin with a talk.
void PirateAnimation::OnFirstRun() {
  if (V_camera::CurCamera != Camera) Owner().SetActive(false);
}
