/*
 * Carries the component's life: it binds its fields to names, joins the item events, puts state
 * back to a known start, and then drives each frame. Static state is listed by address and the
 * rest by member pointer, so the static part does not belong to one instance. In a frame orders
 * are taken first and the artefacts' waits shown next; then map and sea part ways, because on the
 * map the frame ends early. The reminder about stereo runs apart from this, from OnStep, and keeps
 * its own clock in timer3D.
 */
#include "game/control/new_controlling.h"

#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/sound/sound.h"
#include "game/control/command_names.h"
#include "game/control/unready_artefact.h"
#include "game/control/v_camera.h"
#include "game/core/in_game_events.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/v_message.h"

static const ComponentClass<NewControlling> registered("NewControlling");

// The quoted names are keys of their own and need not match the path beside them. A static field
// goes in by its address, which needs no instance; what belongs to an instance goes in as a
// pointer to member.
void NewControlling::Fields(FieldList& f) {
  // From here to isIgnoreDisableSpeedUpInRoom the names are references into `locks`, so the
  // address taken is that of the flag in `locks` itself, and there is no second copy to keep in
  // step.
  f.Shared("isDisabledShipRotation", &isDisabledShipRotation);
  f.Shared("isDisabledShipSails", &isDisabledShipSails);
  f.Shared("isDisabledPointToSwim", &isDisabledPointToSwim);
  f.Shared("isDisabledSpyGlass", &isDisabledSpyGlass);
  f.Shared("isDisabledShooting", &isDisabledShooting);
  f.Shared("isDisabledCannonRotation", &isDisabledCannonRotation);
  // Spelt with three m's here and in the class, while the flag that it refers to,
  // locks.isDisabledAmmunitionSwitch, has two.
  f.Shared("isDisabledAmmmunitionSwitch", &isDisabledAmmmunitionSwitch);
  f.Shared("isDisabledArtefact", &isDisabledArtefact);
  f.Shared("isDisabledJournalCall", &isDisabledJournalCall);
  f.Shared("isDisabledEnemyShipSpawning", &isDisabledEnemyShipSpawning);
  f.Shared("isDisabledHintHP", &isDisabledHintHP);
  f.Shared("isDisabledHintMorale", &isDisabledHintMorale);
  f.Shared("isIgnoreDisableSpeedUpInRoom", &isIgnoreDisableSpeedUpInRoom);
  f.Shared("ShootRotationL", &ShootRotationL);
  f.Shared("ShootRotationR", &ShootRotationR);
  f.Shared("PressedINC", &PressedINC);
  f.Shared("PressedDEC", &PressedDEC);
  f.Shared("PressedINC_keyb", &PressedINC_keyb);
  f.Shared("PressedDEC_keyb", &PressedDEC_keyb);
  f.Shared("Pressed_Left", &Pressed_Left);
  f.Shared("Pressed_Right", &Pressed_Right);
  f.Shared("SoundScreamBlock", &SoundScreamBlock);
  f.Shared("Player_Wind_Affect_keeper", &Player_Wind_Affect_keeper);
  f.Shared("PointTarget", &PointTarget);
  f.Shared("Patch", &Patch);
  f.Shared("LockPointSea", &LockPointSea);
  f.Shared("EnemyInAGR", &EnemyInAGR);
  f.Shared("EnemyInVISION", &EnemyInVISION);
  f.Shared("Opponent", &Opponent);
  f.Shared("timer05", &timer05);
  f.Shared("timer01", &timer01);
  f.Shared("cinematic", &cinematic);
  f.Shared("cinematic_culldown", &cinematic_culldown);
  f.Shared("WIDE", &WIDE);
  f.Shared("PrecissionShootTime", &PrecissionShootTime);
  f.Shared("NoShootsYet", &NoShootsYet);
  f.Shared("zoom", &zoom);
  f.Shared("BlockUnzoomOneFrame", &BlockUnzoomOneFrame);
  f.Shared("AllowDrinkRum", &AllowDrinkRum);
  f.Shared("AllowPlayViolin", &AllowPlayViolin);
  f.Shared("AnyLootAround", &AnyLootAround);
  // Static, while the CamShipLink that it indexes belongs to the instance. The two have to be
  // reset together, as HideCamPanel does, or the link would point at an entry without a ship.
  f.Shared("LinkIt", &LinkIt);
  f.Shared("isDisabledAutoFocus", &isDisabledAutoFocus);
  f.Content("Arrow1_area", &NewControlling::Arrow1_area);
  f.Content("Arrow2_area", &NewControlling::Arrow2_area);
  f.Content("shturwal", &NewControlling::shturwal);
  f.Content("shturwal_img", &NewControlling::shturwal_img);
  f.Content("whell_normal", &NewControlling::whell_normal);
  f.Content("whell_blured", &NewControlling::whell_blured);
  f.Content("SpeedToggle_Icon", &NewControlling::SpeedToggle_Icon);
  f.Content("ParusIcon_0", &NewControlling::ParusIcon_0);
  f.Content("ParusIcon_50", &NewControlling::ParusIcon_50);
  f.Content("ParusIcon_100", &NewControlling::ParusIcon_100);
  f.Content("SailsRing", &NewControlling::SailsRing);
  f.Content("Speed_Percent_text", &NewControlling::Speed_Percent_text);
  f.Content("ManeurLeft", &NewControlling::ManeurLeft);
  f.Content("ManeurRight", &NewControlling::ManeurRight);
  f.Content("TrackHlight", &NewControlling::TrackHlight);
  f.Content("TrackRings", &NewControlling::TrackRings);
  f.Content("CANON_SHOOT_BUTTON_ICON", &NewControlling::CANON_SHOOT_BUTTON_ICON);
  f.Content("DefaultCanon", &NewControlling::DefaultCanon);
  f.Content("FireCue", &NewControlling::FireCue);
  f.Content("FireFace", &NewControlling::FireFace);
  // The path has two steps: first the dial within the component, then the sign within the dial.
  // Both dials are of one type, so left and right differ only in the first step.
  f.Content("LoadedL", &NewControlling::leftDial, &ReloadDial::LoadedSign);
  f.Content("LoadedR", &NewControlling::rightDial, &ReloadDial::LoadedSign);
  f.Content("BlindL", &NewControlling::leftDial, &ReloadDial::BlindSign);
  f.Content("BlindR", &NewControlling::rightDial, &ReloadDial::BlindSign);
  f.Content("SelectedAmunIcon", &NewControlling::SelectedAmunIcon);
  f.Content("SelectedAmunText", &NewControlling::SelectedAmunText);
  f.Content("SelectedAmunName", &NewControlling::SelectedAmunName);
  f.Content("AmunList_name", &NewControlling::AmunList_name);
  f.Content("AmunList_group", &NewControlling::AmunList_group);
  f.Content("AmunList", &NewControlling::AmunList);
  f.Content("AmunList_icon", &NewControlling::AmunList_icon);
  f.Content("AmunList_text", &NewControlling::AmunList_text);
  f.Content("ArefactBlock", &NewControlling::ArefactBlock);
  f.Content("Morale", &NewControlling::Morale);
  f.Content("moraleTitleMobile", &NewControlling::moraleTitleMobile);
  f.Content("MoraleMax", &NewControlling::MoraleMax);
  f.Content("MoraleMid", &NewControlling::MoraleMid);
  f.Content("MoraleMin", &NewControlling::MoraleMin);
  f.Content("moraleDrinkMobile", &NewControlling::moraleDrinkMobile);
  f.Content("moraleViolinMobile", &NewControlling::moraleViolinMobile);
  f.Content("violinCooldownPerUse", &NewControlling::violinCooldownPerUse);
  f.Content("TeamPayment", &NewControlling::TeamPayment);
  f.Content("TeamPaymentDaily", &NewControlling::TeamPaymentDaily);
  f.Content("BoardingResult", &NewControlling::BoardingResult);
  f.Content("BRcannotRepair", &NewControlling::BRcannotRepair);
  f.Content("BRcannotDobor", &NewControlling::BRcannotDobor);
  f.Content("BRcannotKeep", &NewControlling::BRcannotKeep);
  f.Content("TrophyShipIcon", &NewControlling::TrophyShipIcon);
  f.Content("WindDirectionTemplate", &NewControlling::WindDirectionTemplate).Optional();
  f.Content("CanonRotation_text", &NewControlling::CanonRotation_text);
  f.Content("BTTN_ZOOM", &NewControlling::BTTN_ZOOM);
  f.Content("ICON_ZOOM", &NewControlling::ICON_ZOOM);
  f.Content("Artefact_ICON", &NewControlling::Artefact_ICON);
  f.Content("Atefact_BG", &NewControlling::Atefact_BG);
  f.Content("Artefact_txt_power", &NewControlling::Artefact_txt_power);
  f.Content("Artefact_txt_energycost", &NewControlling::Artefact_txt_energycost);
  f.Content("Artefact_reload_culldown", &NewControlling::Artefact_reload_culldown);
  f.Content("ArtefactPower", &NewControlling::ArtefactPower);
  f.Content("CamAlign", &NewControlling::CamAlign);
  f.Content("CamAlignHP", &NewControlling::CamAlignHP);
  f.Content("CamAlignEye", &NewControlling::CamAlignEye);
  f.Content("CamAlignIcon", &NewControlling::CamAlignIcon);
  // The first AutoFocusIcons is the member and the second the type. Both can bear one name because
  // C++ passes over data members when it looks up what stands before `::`.
  f.Content("shipIcons", &NewControlling::AutoFocusIcons, &AutoFocusIcons::shipIcons);
  f.Content("monsterIcon", &NewControlling::AutoFocusIcons, &AutoFocusIcons::monsterIcon);
  f.Content("fortIcon", &NewControlling::AutoFocusIcons, &AutoFocusIcons::fortIcon);
  // Unlike the pictures and labels above, these are values of the instance that the code itself
  // changes while it runs, such as enemiesCount with each filling of the panel.
  f.Game("CamShipLink", &NewControlling::CamShipLink);
  f.Game("enemiesCount", &NewControlling::enemiesCount);
  f.Game("Roter", &NewControlling::Roter);
  f.Game("PrevOWcrdX", &NewControlling::PrevOWcrdX);
  f.Game("PrevOWcrdY", &NewControlling::PrevOWcrdY);
  f.Game("timer3D", &NewControlling::timer3D);
  // Only stores the command in `clicked`, which has room for one: a second button in the same
  // frame replaces the first.
  f.Operation("Give", &NewControlling::Give);
  f.Operation("setLeft_touch", &NewControlling::setLeft_touch);
  f.Operation("setRight_touch", &NewControlling::setRight_touch);
  f.Operation("Toggle_Speed", &NewControlling::Toggle_Speed);
  f.Operation("Toggle_Speed_Stop", &NewControlling::Toggle_Speed_Stop);
  f.Operation("DownArtefacet", &NewControlling::DownArtefacet);
  // The one operation here that is not a method of this class: UnreadyArtefact answers it.
  f.Operation("ExplainArtefact", &UnreadyArtefact::Explain);
  f.Operation("UpdateMoraleUI", &NewControlling::UpdateMoraleUI);
  f.Operation("DringRum", &NewControlling::DringRum);
  f.Operation("PlayViolin", &NewControlling::PlayViolin);
  f.Operation("HintMorale", &NewControlling::HintMorale);
  f.Operation("HintHP", &NewControlling::HintHP);
  f.Operation("PickUP", &NewControlling::PickUP);
  f.Operation("Zoom_Btn_Act", &NewControlling::Zoom_Btn_Act);
  f.Operation("SetZoom", &NewControlling::SetZoom);
  f.Operation("LinkToIt", &NewControlling::LinkToIt);
  f.Operation("AfterBoardRepair", &NewControlling::AfterBoardRepair);
  f.Operation("AfterBoardTeam", &NewControlling::AfterBoardTeam);
  f.Operation("AfterBoarTrophyShip", &NewControlling::AfterBoarTrophyShip);
  f.Operation("EndBoardingWithDestroy", &NewControlling::EndBoardingWithDestroy);
  f.Operation("OpenList", &NewControlling::OpenList);
  f.Operation("SelectAmunitionSlot", &NewControlling::SelectAmunitionSlot);
  f.Operation("RotateTelegraph_INCREASE", &NewControlling::RotateTelegraph_INCREASE);
  f.Operation("RotateTelegraph_DECREASE", &NewControlling::RotateTelegraph_DECREASE);
}

void NewControlling::OnCreated() {
  singletone = this;
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged,
                               Hears<&NewControlling::OnRumCountChanged>(this));
}

// Has to name the same event and the same handler as OnCreated did. A subscription left behind
// would still hold `this` after the component is gone.
void NewControlling::OnDestroyed() {
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged,
                                 Hears<&NewControlling::OnRumCountChanged>(this));
}

// zoom, LinkIt and PointTarget are static and outlive a component, so a new one would otherwise
// begin with the spyglass, link and tapped course of the last.
void NewControlling::OnFirstRun() {
  SetZoom(false);
  // Besides hiding the entries this sets LinkIt to -1 and empties CamShipLink, so the first
  // SetCamAligns finds no entry shown and ranks the enemies afresh.
  HideCamPanel();
  TrackHlight->emits = true;
  EndPointToSwim();
}

void NewControlling::OnFrame() {
  // Comes first, so that the rest of the frame already works with the orders given in it.
  ProcessControlls();
  // Stands before the branch for the map, so the waits are kept up to date there too.
  ShowArtefactWaits();
  // `&=` can only clear the flag. If it is set when the map opens, it becomes false in that frame
  // and stays so back at sea, until something sets it again. Below the return for the map this
  // would miss that case.
  sailsOn &= !Now::Map() && !Whereabouts::OnFoot();
  if (Now::Map()) {
    // Of the work on loot, only the gathering of everything at a loss goes on over the map.
    // Without that flag nothing more happens in this frame.
    if (PickUpAllWithPercent) ProcessPickup();
    return;
  }
  // The two calls hang on different conditions: the ship's update needs IsAtSea, the sea movement
  // only Main_Gameplay, so either can run without the other.
  if (IsAtSea()) UpdateMyShip();
  if (V_Core::Main_Gameplay) ProcessSeaMovement();
}

// After an hour the eyes should rest. That is said on the map, where it breaks into no fight.
void NewControlling::RemindOfStereo() {
  // Adds up unbroken time in stereo: a single step without it brings the count back to 0.
  timer3D = V_camera::Stereo3D ? timer3D + Time::Step : 0;
  // The count goes on away from the map. Whoever reaches 3700 seconds at sea is told in the first
  // step on the map, not an hour later.
  if (timer3D <= 3600 || !Now::Map()) return;
  // Without this the message would come again in the next step. Whoever closes it and stays in
  // stereo is asked again after another 3600 seconds at the earliest.
  timer3D = 0;
  // The plus turns the lambda, which captures nothing, into a plain function pointer.
  auto switchOff = +[] { V_Settings::SetTV3D_render(false); };
  // The first answer has an empty delegate and so changes nothing; only the second switches stereo
  // off.
  V_Message::ShowMessage("TooLong3D", "close", "off", V_delegate(), switchOff);
}
