// What content, copies and `drive` know of a ship by name.

#include "engine/picture/camera.h"
#include "engine/picture/light.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/core/int_z_field.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/sails_controller.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/ships/v_flag.h"

// C++ wants a specialisation declared before its first use, so this has to stay above the code
// that registers SetShipView.
template <>
struct EnumNames<Ship::ViewType> {
  using enum Ship::ViewType;
  static constexpr std::pair<const char*, Ship::ViewType> values[] = {{"zoom", Zoom},
                                                                      {"default", Default},
                                                                      {"first-person", FirstPerson},
                                                                      {"boarding", Boarding},
                                                                      {"captain-skills", CaptainSkills}};
};

namespace {

// These belong to the class and not to one ship: a switch changed here holds for the whole fleet
// at once.
void SharedFields(FieldList& f) {
  f.Shared("ShipsArray", &Ship::ShipsArray);
  f.Shared("MapShipsArray", &Ship::MapShipsArray);
  f.Shared("positionAround", &Ship::positionAround);
  // Holds hull and sails of the captain's ship at ShipRules::LeftByLesson and keeps PayDamageInMen
  // from being called. His crew is not held by it.
  f.Shared("isLockedMyShipHP", &Ship::isLockedMyShipHP);
  // The three switches for enemies work one by one, on every ship that is not the captain's,
  // friends included. Sails and crew are held at 0.16 of the most: of 100 points about 16 stay,
  // however hard the hit.
  f.Shared("isLockedEnemyShipCaseHP", &Ship::isLockedEnemyShipCaseHP);
  f.Shared("isLockedEnemyShipParusHP", &Ship::isLockedEnemyShipParusHP);
  f.Shared("isLockedEnemyShipTeamHP", &Ship::isLockedEnemyShipTeamHP);
  f.Shared("isDisabledShipRam", &Ship::isDisabledShipRam);
  f.Shared("isDisabledAbordage", &Ship::isDisabledAbordage);
  f.Shared("isDisabledEnemyFiring", &Ship::isDisabledEnemyFiring);
  f.Shared("isDisabledAutoShoot", &Ship::isDisabledAutoShoot);
  f.Shared("isDisabledWindChanging", &Ship::isDisabledWindChanging);
  f.Shared("isSearchAreaIncreased", &Ship::isSearchAreaIncreased);
  f.Shared("isEnableFixedUpdate", &Ship::isEnableFixedUpdate);
}

// A model needs guns and places to be hit, and nothing else.
void RuleFields(FieldList& f) {
  f.Content("CaseIndex", &Ship::CaseIndex);
  f.Content("IsTower", &Ship::IsTower);
  f.Content("is_AI", &Ship::is_AI);
  f.Content("FracIndex", &Ship::FracIndex);
  f.Content("FlagIndex", &Ship::FlagIndex);
  f.Content("ArtefactsLimit", &Ship::ArtefactsLimit);
  f.Content("ArtefactOnBoard", &Ship::ArtefactOnBoard);
  f.Content("isZombieCrew", &Ship::isZombieCrew);
  f.Content("maximumMorale", &Ship::maximumMorale);
  f.Content("LockSetDecor", &Ship::LockSetDecor);
  f.Content("MyShootPoints", &Ship::MyShootPoints);
  f.Content("MyShootTargets", &Ship::MyShootTargets);
  // What is marked Optional may be missing from a model, so code that uses such a part has to test
  // for it first, as ShowRuin does with the walls and the fire.
  f.Content("Sys_config", &Ship::Sys_config).Optional();
  f.Content("CrewSpounPoints", &Ship::CrewSpounPoints).Optional();
  f.Content("ArtefactPlacingGO", &Ship::ArtefactPlacingGO).Optional();
  f.Content("ArtefactGO", &Ship::ArtefactGO).Optional();
  // Two pointers to members make a path: first to the broadside within the ship, then to the field
  // within it. So both sides share one type and still have names of their own.
  f.Content("Telegraph_LEFT", &Ship::left, &Broadside::Telegraph_).Optional();
  f.Content("Telegraph_RIGHT", &Ship::right, &Broadside::Telegraph_).Optional();
  f.Content("AUTO_reload_left", &Ship::left, &Broadside::AUTO_reload);
  f.Content("AUTO_reload_right", &Ship::right, &Broadside::AUTO_reload);
}

void ModelFields(FieldList& f) {
  f.Content("CaseLOD", &Ship::CaseLOD).Optional();
  f.Content("CaseDET", &Ship::CaseDET).Optional();
  f.Content("CaseDET_Macht", &Ship::CaseDET_Macht).Optional();
  f.Content("mainRenderer", &Ship::mainRenderer).Optional();
  f.Content("Deck", &Ship::Deck).Optional();
  f.Content("PaintParts", &Ship::PaintParts).Optional();
  f.Content("WithCollisionsOrRigid", &Ship::WithCollisionsOrRigid).Optional();
  f.Content("sailsController", &Ship::sailsController).Optional();
  f.Content("ParusesModel", &Ship::ParusesModel).Optional();
  f.Content("ParusJunk", &Ship::ParusJunk).Optional();
  f.Content("Canons", &Ship::Canons).Optional();
  f.Content("ShootPoint", &Ship::ShootPoint).Optional();
  // The order counts. ShowHull turns the hull into a stage from 0 to 6 and shows piece i while the
  // stage is below 6 - i. At 100 of 200 points the stage is 3, so pieces 0, 1 and 2 show: the
  // lightest damage comes first. Pieces after the sixth are left as they are.
  f.Content("Damages", &Ship::Damages).Optional();
  // Here the lightest damage comes last. With six pieces, crew stage 2 of 3 shows the fifth and
  // sixth, stage 1 adds the third and fourth, and stage 0 shows them all.
  f.Content("DamagesDeck", &Ship::DamagesDeck).Optional();
  // Either empty, which leaves the sails as they are, or three entries from whole to torn, since
  // ShowSails picks entry 2 - stage. At 40 of 100 points 0.8 rounds to stage 1 and entry 1; a ship
  // without hull points gets entry 2.
  f.Content("ParusesDamage", &Ship::ParusesDamage).Optional();
  f.Content("DestructibleHolder", &Ship::DestructibleHolder).Optional();
  f.Content("Damaged_Tower", &Ship::Damaged_Tower).Optional();
}

void OrnamentFields(FieldList& f) {
  f.Content("FlagsArray", &Ship::FlagsArray).Optional();
  f.Content("Officers1", &Ship::Officers1).Optional();
  f.Content("Decor_NOSE", &Ship::Decor_NOSE).Optional();
  f.Content("Decor_BORT", &Ship::Decor_BORT).Optional();
  f.Content("Decor_AURA", &Ship::Decor_AURA).Optional();
  f.Content("Decor_WATR", &Ship::Decor_WATR).Optional();
  f.Content("Decor_PTCH", &Ship::Decor_PTCH).Optional();
  f.Operation("SetDecor_Nose", &Ship::SetDecor_Nose);
  f.Operation("SetDecor_Bort", &Ship::SetDecor_Bort);
  f.Operation("SetDecor_Aura", &Ship::SetDecor_Aura);
  f.Operation("SetDecor_Water", &Ship::SetDecor_Water);
  f.Operation("SetDecor_Patch", &Ship::SetDecor_Patch);
  f.Content("LootChests", &Ship::LootChests).Optional();
  f.Content("BoardingArea1", &Ship::BoardingArea1).Optional();
  f.Content("BoardingArea2", &Ship::BoardingArea2).Optional();
  f.Content("BoardingSizer", &Ship::BoardingSizer).Optional();
  f.Content("boardingCollider", &Ship::boardingCollider).Optional();
}

void EffectFields(FieldList& f) {
  f.Content("Shoot", &Ship::Shoot).Optional();
  f.Content("Rubble", &Ship::Rubble).Optional();
  f.Content("CanonBall_pref", &Ship::CanonBall_pref).Optional();
  // On a tower the fire needs a parent object, because ShowRuin lowers that parent, and not the
  // fire alone, when there is a Damaged_Tower.
  f.Content("MyFirePFX", &Ship::MyFirePFX).Optional();
  // ShowSmoke sets whether it emits, its colour and its rate at each refresh, so values given to
  // these three in content do not last.
  f.Content("MySmokePFX", &Ship::MySmokePFX).Optional();
  f.Content("MyPoison", &Ship::MyPoison).Optional();
  f.Content("MyBlindness", &Ship::MyBlindness).Optional();
  f.Content("MyNightLight", &Ship::MyNightLight).Optional();
  f.Content("MyNightLightsPFX", &Ship::MyNightLightsPFX).Optional();
  f.Content("DecorativeMagicTowerFX1", &Ship::DecorativeMagicTowerFX1).Optional();
  f.Content("DecorativeMagicTowerFX2", &Ship::DecorativeMagicTowerFX2).Optional();
  f.Content("DecorativeMagicTowerFX3", &Ship::DecorativeMagicTowerFX3).Optional();
}

void CaptainFields(FieldList& f) {
  f.Content("CameraOffsetGO", &Ship::CameraOffsetGO).Optional();
  f.Content("FirstPersonCampos", &Ship::FirstPersonCampos).Optional();
  f.Content("PirateOnShip", &Ship::PirateOnShip_).Optional();
  f.Content("Wheel", &Ship::Wheel).Optional();
  f.Content("MapFP", &Ship::MapFP).Optional();
  f.Content("MapPointFP", &Ship::MapPointFP).Optional();
  f.Content("Compass", &Ship::Compass_).Optional();
  f.Content("LeftRightDamageCamera", &Ship::LeftRightDamageCamera).Optional();
}

void StateFields(FieldList& f) {
  f.Game("is_Me", &Ship::is_Me);
  f.Game("Artef_Shld", &Ship::Artef_Shld);
  f.Game("hasCaptain", &Ship::hasCaptain);
  f.Game("ESC_SURREND", &Ship::ESC_SURREND);
  f.Game("AI_surrender_value", &Ship::AI_surrender_value);
  f.Game("driver", &Ship::driver);
  f.Game("SyncTime", &Ship::SyncTime);
  f.Game("IsQwest", &Ship::IsQwest);
  f.Game("UniqueID", &Ship::UniqueID);
  f.Game("MultiplayerName", &Ship::MultiplayerName);
  f.Game("Ship_TargetSpeed", &Ship::Ship_TargetSpeed);
  f.Game("Ship_CurrentSpeed", &Ship::Ship_CurrentSpeed);
  f.Game("Ship_RotationChange", &Ship::Ship_RotationChange);
  f.Game("Ship_RotationCurr360", &Ship::Ship_RotationCurr360);
  f.Game("Speed", &Ship::Speed);
  f.Game("case_HP", &Ship::case_HP);
  f.Game("parus_HP", &Ship::parus_HP);
  f.Game("team_HP", &Ship::team_HP);
  f.Game("Max_HP_case", &Ship::Max_HP_case);
  f.Game("Max_HP_parus", &Ship::Max_HP_parus);
  // 0 means a ship that has no crew to lose: HasLostCrew is then false even with team_HP at 0, and
  // ShowFigures hides the officers.
  f.Game("Max_HP_team", &Ship::Max_HP_team);
  f.Game("FireOnShip", &Ship::FireOnShip);
  f.Game("lockOnTarget", &Ship::lockOnTarget);
  f.Game("PoisonTimer", &Ship::PoisonTimer);
  f.Game("BlindTimer", &Ship::BlindTimer);
  // Taken off each hit on ships other than the captain's, whose defence comes from FittedShip. A
  // hit of 12 against 5 takes 7, and one of 3 takes nothing.
  f.Game("DefenceCase", &Ship::DefenceCase);
  f.Game("DefenceParus", &Ship::DefenceParus);
  f.Game("DefenceTeam", &Ship::DefenceTeam);
  f.Game("DEFEATED", &Ship::DEFEATED);
  // Goes up while a ship sinks; a fallen tower keeps a small negative value instead.
  f.Game("sinkin", &Ship::sinkin);
}

}  // namespace

void Ship::Fields(FieldList& f) {
  SharedFields(f);
  RuleFields(f);
  ModelFields(f);
  OrnamentFields(f);
  EffectFields(f);
  CaptainFields(f);
  StateFields(f);
  // DamageShip calls this only when asked to by RefreshView, so a caller that passes false has to
  // bring the look up to date later.
  f.Operation("RefreshShipDamageView", &Ship::RefreshShipDamageView);
  f.Operation("SetShipView", &Ship::SetShipView);
  f.Operation("SetCaseColor", &Ship::SetCaseColor);
  f.Operation("SetHerb", &Ship::SetHerb);
  f.Operation("EnableShipMarker", &Ship::EnableShipMarker);
}
