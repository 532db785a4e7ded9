/*
 * Watches the mark before the cage until the captain steps on it, then frees the captive and walks
 * him off. Take1 tells whether the cage is open, while ProcIt is both clock and switch: above zero
 * the departure runs, and back at zero it is over.
 */
#include "game/onfoot/cage_opening.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/sound/sound.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/foot_mark.h"
#include "game/onfoot/islands/storyteller.h"
#include "game/save/saves_manager.h"
#include "game/ships/v_anim_rotation.h"

static const ComponentClass<CageOpening> registered("CageOpening");

void CageOpening::Fields(FieldList& f) {
  f.Content("OpenArea", &CageOpening::OpenArea);
  f.Content("OpenAnim", &CageOpening::OpenAnim);
  f.Content("HumInCage", &CageOpening::HumInCage);
  f.Content("Thanks", &CageOpening::Thanks);
  f.Content("sound", &CageOpening::sound);
  f.Game("Take1", &CageOpening::Take1);
}

// An empty cage counts as opened, but brings neither thanks nor the callback.
void CageOpening::SetActive(bool active) {
  Take1 = !active;
  OpenArea->SetActive(active);
  HumInCage->Owner().SetActive(active);
}

void CageOpening::OnFrame() {
  if (FootMark::IsSteppedOn(*OpenArea, !Take1)) Open();
  if (ProcIt > 0) LeadAway();
}

// Somebody's people will hear of it.
void CageOpening::Open() {
  constexpr int thanks = 15;
  // 4 stands twice among the eight entries, so it has two chances where the others have one.
  constexpr int peoples[] = {2, 3, 4, 4, 5, 6, 7, 8};
  Take1 = true;
  // More than zero, so that LeadAway starts in this same frame.
  ProcIt = Time::Frame();
  OpenArea->SetActive(false);
  OpenAnim->SetEnabled(true);
  HumInCage->Play("Escape");
  Storyteller::heard = {};  // whoever talks gives way to him
  Thanks->SetActive(true);
  V_Sound_Music::PlayClipAt(sound, Owner().Position(), 1, 0.05f, 0.2f);
  int people = peoples[Chance::loot.Range(0, static_cast<int>(std::size(peoples)))];
  SavesManager::Profile()->fractions.ChangeFrac2Player(people, thanks);
  // Last, so that the callback finds IsOpened true and the thanks given.
  opened();
}

void CageOpening::LeadAway() {
  constexpr float runs = 5, isAway = 30, speed = 0.09f, footing = 0.001f;
  // True only in the frame that crosses the mark, as from 4.99 to 5.01, so he turns and starts to
  // run once.
  bool wasThere = ProcIt < runs;
  ProcIt += Time::Frame();
  if (ProcIt < runs) return;
  Object& captive = HumInCage->Owner();
  if (wasThere) {
    constexpr float pastCaptain = 25;
    captive.SetRotation(captive.Rotation() * Quat::Yaw(pastCaptain));
    HumInCage->Play("Run");
  }
  captive.SetPosition(captive.Position() + captive.ForwardAxis() * (speed * Time::Frame()));
  Explore::SetZcoord(captive, footing, false);
  if (ProcIt < isAway) return;
  captive.SetActive(false);
  ProcIt = 0;
}
