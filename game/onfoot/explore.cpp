/*
 * Holds the state that everything on foot shares, and clears it away again. OnLate drives it in
 * each frame: with a mission it watches the landing, otherwise it tallies a boarding and looks for
 * its end. Most of that state is static and outlives the component, so ForgetFight resets it on
 * creation, before a boarding and after it. Muster gathers the fighters into the list that the
 * tally and the clearing of the deck go through.
 */
#include "game/onfoot/explore.h"

#include "engine/app/fresh_start.h"
#include "engine/assets/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/onfoot/bone_fly.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/land_shoot.h"
#include "game/onfoot/side_by_side.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

static const ComponentClass<Explore> registered("Explore");
static const FreshStart fresh(&Landings::Forget);

void Explore::Fields(FieldList& f) {
  f.Shared("ExploreMode", &ExploreMode);
  f.Shared("AbordageMode", &AbordageMode);
  f.Shared("SpounFX", &SpounFX);
  f.Shared("SpounSFX", &SpounSFX);
  f.Shared("Level_Type", &Level_Type);
  f.Shared("CameraSetTimer", &CameraSetTimer);
  f.Content("TotPowIcons", &Explore::TotPowIcons);
  f.Content("CrewTemplate", &Explore::CrewTemplate);
  f.Content("ZombieCrewTemplateList", &Explore::ZombieCrewTemplateList);
  f.Content("CrewTemplateSkel", &Explore::CrewTemplateSkel).Optional();
  f.Content("DeckChest", &Explore::DeckChest);
  f.Content("ExitAreaPref", &Explore::ExitAreaPref);
  f.Content("HitFromShipTelegraph", &Explore::HitFromShipTelegraph);
  f.Content("BoardingSound", &Explore::BoardingSound);
  f.Content("VictoryCrowd", &Explore::VictoryCrowd);
  f.Content("Oars", &Explore::Oars);
  f.Game("FREE_EXPLORE", &Explore::FREE_EXPLORE);
  f.Shared("AwaitTotEnergy", &AwaitTotEnergy);
  f.Operation("GoAshore", &Explore::GoAshore);
  f.Operation("EnaTotPow", &Explore::EnaTotPow);
}

void Explore::OnCreated() {
  Singletone = this;
  ForgetFight();
}

// After all fighters have had their frame: the last blow of a fight must not take the ground from below its
// own feet.
void Explore::OnLate() {
  // A mission has the frame to itself: none of the boarding checks below may run ashore.
  if (exploreLogic) return WatchLanding();
  AnswerCall();
  if (AllEnemOrAllay.empty()) return;
  // Without the other ship there is nothing to fight for.
  if (AbordageMode && !Now::Boarding()) return ExitBoarding(true, true);
  if (!AbordageMode) return;
  // The tally comes first, for WatchFallenCaptain compares the health of both sides from it. It
  // may settle the fight itself, and BoardingFinished then keeps the next call from settling it
  // again.
  RefreshForcesBar();
  WatchFallenCaptain();
  WatchWayBack();
}

// Whoever starts a fight sets his own flags and sight after this call, as InitBoarding does, or
// they would be wiped.
void Explore::ForgetFight() {
  ExploreMode = AbordageMode = BoardingFinished = SpounFX = SpounSFX = false;
  CameraSetTimer = 0;
  keepsPosts = true;
  AgrRadius = UsualSight;
  strikersAtOnce = Everybody;
  AllEnemOrAllay.clear();
  ours = theirs = {};
  AwaitTotEnergy = -1;
}

// Of fighters, of hats and bones that lie there, and of all that is on deck only for them.
void Explore::ClearDeck() {
  CaptainChoice::Dismiss();
  CaptainOnFoot::Leave();
  // This needs the list still filled, so ClearDeck has to run before ForgetFight. Some references
  // may be empty by now.
  for (const Ref<Skeleton>& fighter : AllEnemOrAllay)
    if (fighter) World::DestroyNow(Ref<Object>(fighter->Owner()));
  for (BoneFly& piece : World::All<BoneFly>()) World::DestroyNow(Ref<Object>(piece.Owner()));
  for (ChestOpening& chest : World::All<ChestOpening>()) World::DestroyNow(Ref<Object>(chest.Owner()));
  World::DestroyNow(Singletone->ExitAreaInited);
}

void Explore::ExitBoarding(bool changeCamera, bool /*victory*/) {
  NewControlling::singletone->BoardingResult->SetActive(false);
  // Read before ForgetFight clears it. It can be false when InitBoarding gives up before the
  // fight: then the ships are still released, but camera, time, din and music stay as they are.
  bool wasOnFoot = ExploreMode;
  ClearDeck();
  CloseLand();
  ForgetFight();
  if (changeCamera && wasOnFoot) V_camera::ChangeCamera(V_camera::SeaCamera);
  if (Ref<Ship> mine = B_Core::MyShip) SideBySide::Release(*mine);
  if (!wasOnFoot) return;
  V_Core::SetSlowMo(1);
  BoardingSound->Stop();
  V_Sound_Music::playTrack(V_Sound_Music::Silence);
}

void Explore::Muster() {
  // Fighters who are gone leave empty references behind, and these are dropped first. Those
  // already listed are not added twice, so this may be called again whenever somebody arrives.
  std::erase_if(AllEnemOrAllay, [](const Ref<Skeleton>& unit) { return !unit; });
  for (Skeleton& unit : World::All<Skeleton>())
    if (!AllEnemOrAllay.Contains(unit)) AllEnemOrAllay.push_back(unit);
}

void Explore::WarnFighters(Vec3 spot) {
  LandShoot& strike = LandShoot::Mark(spot + Up * 0.005f);
  strike.shoot = true;
  strike.timer = 1.2f;
}
