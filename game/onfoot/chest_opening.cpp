#include "game/onfoot/chest_opening.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/sound/sound.h"
#include "game/control/v_camera.h"
#include "game/core/save_game.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_loot.h"
#include "game/onfoot/foot_mark.h"

static const ComponentClass<ChestOpening> registered("ChestOpening");

namespace {

// Seconds left: at the beginning, when the lid begins to rise, at the gold, at what lies below it, and at the
// end. The lid stays open: so he sees from afar where he has been.
constexpr float AtFirst = 7.1f, LidRises = 5.6f, AtGold = 4.3f, AtGoods = 2.7f, AtLast = 0.5f;
constexpr float WideOpen = 65;  // degrees

}  // namespace

void ChestOpening::Fields(FieldList& f) {
  f.Content("Cover", &ChestOpening::Cover);
  f.Content("Gold", &ChestOpening::Gold).Optional();
  f.Content("OpenArea", &ChestOpening::OpenArea);
  f.Content("PersAlign", &ChestOpening::PersAlign);
  f.Content("ChestCam", &ChestOpening::ChestCam);
  f.Content("sound", &ChestOpening::sound);
  f.Game("Take1", &ChestOpening::Take1);
  f.Game("Take2", &ChestOpening::Take2);
}

void ChestOpening::SetActive(bool active) {
  Take1 = Take2 = !active;
  OpenArea->SetActive(active);
  if (Gold) Gold->SetActive(active);
  Opened = active ? 0 : WideOpen;
  ShowLid();
}

void ChestOpening::ShowLid() const { Cover->SetLocalRotation(Quat::AxisAngle(Right, Opened)); }

void ChestOpening::OnFrame() {
  Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone;
  constexpr float fromAnySide = 0.08f;
  if (ProcIt <= 0 && FootMark::IsSteppedOn(*OpenArea, IsFull(), fromAnySide)) Begin(*captain);
  // He kneels down at once, or his hat would hang before the chest's camera.
  if (captain && ProcIt > 0) GoOn(*captain);
}

void ChestOpening::Begin(CaptainOnFoot& captain) {
  ProcIt = AtFirst;
  captain.BendOver(ChestCam);
  OpenArea->SetActive(false);
  V_Sound_Music::PlayClipAt(sound, Owner().Position(), 0.9f, 0.05f, 0.2f);
}

void ChestOpening::GoOn(CaptainOnFoot& captain) {
  if (ProcIt < LidRises) {
    V_math::Fade(Opened, WideOpen, 100, false);
    ShowLid();
  }

  // It counts as empty in the frame in which it pays: no save knows only one of these.
  if (ProcIt < AtGold && !std::exchange(Take1, true)) {
    opened();
    ChestLoot::GiveGold();
  }
  if (ProcIt < AtGoods && !std::exchange(Take2, true)) ChestLoot::GiveGoods();

  captain.Owner().SetPosition(PersAlign->Position());
  captain.Rot = captain.SmoothRot = PersAlign->Euler().y;
  ProcIt -= Time::Frame();
  if (ProcIt <= AtLast) End(captain);
}

void ChestOpening::End(CaptainOnFoot& captain) {
  ProcIt = 0;
  if (Gold) Gold->SetActive(false);
  captain.LockForChest = false;
  V_camera::ChangeCamera(V_camera::CameraOnFoot);
  // On an island it stays empty, so nothing that it held may be lost.
  if (Whereabouts::OnIsland()) SaveGame();
}
