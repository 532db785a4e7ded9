/*
 * Charges a totem while the captain stands in its ring. OnFrame raises totemFill towards the next
 * of the Charges; reaching it lights a face, calls three guards and then tells the derived class
 * through OnFaceLit. When he steps out, the charge sinks again, but not below the last face that
 * was lit. With all faces lit nothing is charged any more.
 */
#include "game/onfoot/totem_place.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/v_sound_music.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/totem.h"
#include "game/ships/shaking.h"
#include "game/world/land_look.h"

void TotemPlace::Fields(FieldList& f) {
  f.Content("Stand", &TotemPlace::Stand);
  f.Content("Mark", &TotemPlace::Mark);
  f.Content("Lights", &TotemPlace::Lights);
  f.Content("LitSound", &TotemPlace::LitSound);
  f.Content("BreakSound", &TotemPlace::BreakSound);
  f.Content("guardsAside", &TotemPlace::guardsAside);
  f.Game("totemFill", &TotemPlace::totemFill);
  f.Game("lit", &TotemPlace::lit);
}

void TotemPlace::OnFirstRun() {
  // The number of the sea chooses the template: sea 2 gives "Ashore/totem-2", while sea 0 or no
  // LandLook above gives "Ashore/totem".
  Ref<LandLook> land = Owner().GetAbove<LandLook>();
  std::string people = land && land->sea > 0 ? "-" + ToText(land->sea) : "";
  totem = World::Copy(*Assets::Load<Template>("Ashore/totem" + people), Stand)->Get<Totem>();
}

// On a slope, too, whoever stands in the ring is there.
bool TotemPlace::IsNear(float away) const {
  if (!Hero::IsFighting()) return false;
  Vec3 way = Hero::figure->Position() - Owner().Position();
  return Vec2{way.x, way.z}.Length() < away;
}

float TotemPlace::Share() const {
  if (IsFull()) return 1;
  float from = lit > 0 ? Charges[lit - 1] : 0, way = Charges[lit] - from;
  // With one face lit and totemFill at 11.5, half of the way from 8 to 15 is done: (1 + 0.5) / 3
  // is 0.5. IsFull has to be asked first, as Charges has no entry for a fourth face.
  return (static_cast<float>(lit) + (totemFill - from) / way) / Faces;
}

void TotemPlace::OnFrame() {
  constexpr float reach = 0.0566f;
  isCharging = !IsFull() && IsNear(reach) && !SleepsOn();
  if (!isCharging) return FallAsleep();
  // While time stands still he still counts as charging, but the totem is neither woken nor
  // shaken.
  if (Time::Frame() == 0) return;
  totem->ProcIT = true;
  Shaking::ShakeRegular(3);
  totemFill += Time::Frame() * Pace;
  // The last bit comes by itself, and the guards with it.
  if (totemFill <= Charges[lit] - 1) return;
  // The first face lights as soon as totemFill is above 7, after some 5.8 seconds, and the charge
  // jumps to 8. So the next face starts from a full step.
  totemFill = Charges[lit];
  Lights[lit++]->SetActive(true);
  if (IsFull()) Lights[Faces]->SetActive(true);
  V_Sound_Music::PlayClipAt(LitSound, Owner().Position(), 0.9f, 0.4f, 2.5f);
  CallGuards();
  OnFaceLit();
}

// Whoever only walks by wakes nobody.
void TotemPlace::FallAsleep() {
  float last = lit > 0 ? Charges[lit - 1] : 0;
  totemFill = std::max(totemFill - Time::Frame() * Pace, last);
}

void TotemPlace::CallGuards() const {
  Explore::SpounFX = Explore::SpounSFX = true;
  for (float along : {0.1f, 0.0f, -0.1f})
    World::Copy(*Explore::Singletone->CrewTemplateSkel,
                Pose{Owner().Position() + Vec3{guardsAside, 0, along}, {}}, Owner().Parent());
  Explore::SpounFX = false;
  Explore::Muster();
}

void TotemPlace::Shatter(bool wholly) {
  Shaking::ShakeOnce(40);
  V_Sound_Music::PlayClipAt(BreakSound, Owner().Position(), 1, 0.5f, 2);
  if (!wholly) return totem->LoseOrnaments();
  totem->FallApart();
  for (const Ref<Object>& light : Lights) light->SetActive(false);
}
