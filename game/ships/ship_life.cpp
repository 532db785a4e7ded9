// How a ship begins and ends. Whoever spawns one says who it is between its creation and its first run.

#include "engine/base/text.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/picture/camera.h"
#include "engine/picture/light.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/canon_ball.h"
#include "game/ships/deck_chart.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/forts.h"
#include "game/ships/growth.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_rules.h"
#include "game/ships/telegraph.h"

namespace {

constexpr int NobodysFaction = 500;
// The same number that ShipListFile::Factions gives to the returned.
constexpr int ReturnedFaction = 1;

Ref<Object> FirstChild(Ref<Object> object) {
  return object && object->ChildCount() > 0 ? object->Child(0) : nullptr;
}

// Takes the whole object of a component out of the world, not just the component. An empty
// reference is skipped.
template <class T>
void DestroyObjectOf(const Ref<T>& component) {
  if (component) World::Destroy(Ref<Object>(component->Owner()));
}

void StopEmitting(const Ref<ParticleSystem>& particles) {
  if (particles) particles->emits = false;
}

// ---- creation

void AddBareParts(const Object& object, int levels, List<Ref<MeshRenderer>>& parts) {
  // Goes three levels down when called with 3, and adds the deeper parts before their parents. A
  // renderer without materials counts as bare, that is, as one still to be painted.
  for (const Object* child : object.Children()) {
    if (levels > 1) AddBareParts(*child, levels - 1, parts);
    Ref<MeshRenderer> renderer = child->Get<MeshRenderer>();
    if (renderer && renderer->materials.empty()) parts.push_back(renderer);
  }
}

// What the template has not listed.
void FindParts(Ship& ship) {
  if (ship.CaseIndex <= 0) return;
  // A list that the template has filled is left alone, even if it is incomplete; the search runs
  // for an empty one only.
  if (ship.PaintParts.empty()) {
    for (const Ref<Object>& hull : {ship.CaseLOD, ship.CaseDET})
      if (hull && hull->Get<MeshRenderer>()) ship.PaintParts.push_back(hull->Get<MeshRenderer>());
    if (ship.CaseDET) AddBareParts(*ship.CaseDET, 3, ship.PaintParts);
  }
  // There is one entry per collider, so an object with two colliders is listed twice.
  if (ship.WithCollisionsOrRigid.empty() && ship.CaseDET)
    for (const Ref<Collider>& collider : ship.CaseDET->GetAllBelow<Collider>(Among::All))
      ship.WithCollisionsOrRigid.emplace_back(collider->Owner());
}

// A template may show its places, for whoever builds it.
void HidePlaces(const Ref<Object>& places) {
  if (!places) return;
  // The parent is switched on and just the renderers of its direct children go off, so the places
  // remain usable as points while they can't be seen.
  places->SetActive(true);
  for (const Object* place : places->Children())
    if (Ref<Renderer> renderer = place->Get<Renderer>()) renderer->SetEnabled(false);
}

void TakeTowersClass(Ship& tower) {
  // A blank name, or one that finds no class, falls back to "SYS_fort_tow". If that is missing
  // too, ParamsLink stays null and the later steps have to test for it.
  if (TextLength(tower.Sys_config) > 1) tower.ParamsLink = ShipListLoader::FindLast(tower.Sys_config);
  if (!tower.ParamsLink) tower.ParamsLink = ShipListLoader::FindLast("SYS_fort_tow");
  if (tower.ParamsLink) tower.LootLink = tower.ParamsLink->ShipLoot;
}

// ---- the first run of a tower

void TakeSides(Ship& tower) {
  constexpr int outlaw = 900;  // in a template: the enemy of all
  // Returns early, so the hundred for IsQwest is not added to these towers.
  if (tower.FracIndex >= outlaw) {
    tower.FlagIndex = 0;
    tower.FracIndex = 200;
    return;
  }
  if (tower.InitialFracIndex >= 0) {
    tower.FlagIndex = tower.InitialFracIndex;
    // A tower of faction 5 becomes 205, or stays 5 if it is the player's own and he is not hated.
    // With IsQwest these become 305 and 105, and FlagIndex remains 5 in both cases.
    tower.FracIndex = FactionOfFort(tower.FlagIndex);
  } else if (tower.HasGuns()) {
    tower.FracIndex = tower.FlagIndex;
  } else {
    // The faction is left open here, since SetUpTower gives NobodysFaction to a tower without guns
    // whatever was chosen above.
    tower.FlagIndex = -1;
  }
  if (tower.IsQwest) tower.FracIndex += 100;
}

void Grow(Ship& tower) {
  // Works on a copy, because the class may serve other ships as well. The growth is read from the
  // old class for both numbers, as ParamsLink moves to the copy only at the end: with a growth of
  // 1.25, a hull of 200 becomes 250.
  ShipParams grown = tower.ParamsLink->Copy();
  for (int* number : {&grown.Base_MaxHP_Case, &grown.Base_Shoot_count})
    *number = RoundEven(static_cast<float>(*number) * GrowthOf(*tower.ParamsLink));
  // ParamsLink is a bare pointer, so `ownParams` must hold the copy for as long as the tower uses
  // it.
  tower.ownParams = std::make_shared<const ShipParams>(std::move(grown));
  tower.ParamsLink = tower.ownParams.get();
}

void SetUpTower(Ship& tower) {
  TakeSides(tower);
  if (tower.ParamsLink) Grow(tower);
  // A random start between -2 and 12 seconds keeps neighbouring towers from firing in step.
  for (Broadside* side : {&tower.left, &tower.right})
    side->AUTO_reload = Chance::captains.Range(-2.0f, 12.0f);
  if (!tower.HasGuns()) tower.FracIndex = NobodysFaction;
  // Without guns there is nothing to aim, and without MySelf nobody can make the zone, so
  // Telegraph_ stays empty and its users test for that.
  if (!tower.HasGuns() || !B_Core::MySelf) return;
  tower.left.Telegraph_ = B_Core::MySelf->NewAimZone();
  Vec3 place = tower.Owner().Position();
  tower.left.Telegraph_->Owner().SetPosition({place.x, 0, place.z});
}

// ---- the first run of the player's ship

void LayOutChart(Ship& ship) {
  ship.ShowHide = -0.023f;
  if (!ship.MapFP) return;
  ship.MapFP->SetLocalPosition({-0.0154f, ship.ShowHide, 0.01335f});
  ShowSeaOnDeck(ship);
}

void SetUpForPlayer(Ship& ship) {
  ship.OnLanguageChanged();
  LayOutChart(ship);
  ShipNews::CaptainAboard.Raise(ship);
  ship.HerbIndex = FittedShip::HerbIndex;
  // The first test looks at the ship that MyShip holds at this moment, the second at the hull of
  // the ship being set up.
  if ((B_Core::MyShip && B_Core::MyShip->DEFEATED) || ship.case_HP < 1) B_Core::HEAL_SHIP(false);
}

// ---- the first run of all others

void DropPlayersParts(Ship& ship) {
  // A preview keeps its FirstPersonCampos, but loses the other parts like the rest.
  if (!ship.is_Preview) World::DestroyNow(ship.FirstPersonCampos);
  World::DestroyNow(ship.PirateOnShip_);
  for (const Ref<Camera>& camera : ship.LeftRightDamageCamera) DestroyObjectOf(camera);
  DestroyObjectOf(ship.MyNightLight);
  ship.MyNightLight = nullptr;
}

// Needs a class, which TakeNumbersOfClass has from its caller. A monster is a tower without guns:
// a player's hull index of 3 adds 1 to its hull defence, 8 or more adds 6, and with no player it
// loses 2.
ShipRules::Defences DefencesOf(const Ship& ship) {
  const ShipParams& params = *ship.ParamsLink;
  const Ship* player = B_Core::MyShip.Get();
  if (ship.IsTower) {
    // A monster's hide keeps up with the player's ship.
    int growth = ship.HasGuns() ? 0 : std::min(player ? player->hullIndex() : 0, 8) - 2;
    return {params.Base_DefCase + growth, params.Base_DefParu, params.Base_DefTeam};
  }
  // Ships share out one budget by a random split. `playersLead` compares the player's present hull
  // points with the full points of this class, so it falls below zero when he is weaker or badly
  // hurt.
  int budget =
      ShipRules::DefenceBudget({.difficulty = SavesManager::Instance->Settings().difficulty,
                                .playersArmour = FittedShip::__Def_case + FittedShip::__Def_pars,
                                .playersLead = player ? player->case_HP.Get() - params.Base_MaxHP_Case : 0,
                                .hullIndex = params.hullIndex()});
  return ShipRules::SplitDefences(budget, Chance::encounters.Range(0, ShipRules::DefenceSplits));
}

void TakeNumbersOfClass(Ship& ship) {
  const ShipParams& params = *ship.ParamsLink;
  // For a tower this must come after Grow, or it would start with the hull points of the class
  // before growth.
  ShipRules::Defences defences = DefencesOf(ship);
  ship.DefenceCase = defences.hull;
  ship.DefenceParus = defences.sails;
  ship.DefenceTeam = defences.crew;
  ship.SetFullHP(params.Base_MaxHP_Case, params.Base_MaxHP_Paru, params.Base_MaxHP_Team);
  if (params.Fraction == ReturnedFaction) ship.AI_surrender_value = ship.AI_surrender_value_team = -0.35f;
}

void SetUpAsStranger(Ship& ship) {
  // In town a hostile 105 turns into 5, and EndTruce adds the same hundred again. The test is
  // strict, so 100 itself stays as it is.
  if (!ship.IsTower && Now::Town() && ship.FracIndex > 100) ship.FracIndex -= 100;
  // An ID given by whoever spawned the ship is kept; 0 means that none was given, and one is then
  // made from place and heading.
  if (ship.UniqueID == 0) {
    Vec3 place = ship.Owner().Position() + MapScale::OFFSET;
    ship.UniqueID = ShipRules::IdOfPlace(place.x, place.z, ship.Owner().Euler().y);
  }
  // Goes first, as it replaces ParamsLink by the grown copy that TakeNumbersOfClass reads.
  if (ship.IsTower) SetUpTower(ship);
  DropPlayersParts(ship);
  // Without a class there are no numbers to take, and the ship gets no marker either.
  if (!ship.ParamsLink) return;
  TakeNumbersOfClass(ship);
  if (!ship.is_Preview) ship.MakeMarker();
}

// ---- what it shows, and what it carries

void Dress(Ship& ship) {
  // A preview's view takes its ornaments off.
  auto [nose, bort, aura, water, patch] = std::array{ship.DecoInx_Nose, ship.DecoInx_Bort, ship.DecoInx_Aura,
                                                     ship.DecoInx_Watr, ship.DecoInx_Path};
  ship.PutModelOnItsLayer();
  ship.SetShipView(Ship::ViewType::Default);
  ship.SetAllDecor(nose, bort, aura, water, patch);
  if (!ship.IsTower) ship.SailsRefresh();
  ship.RefreshShipDamageView();
  StopEmitting(ship.MyNightLightsPFX);
  if (ship.is_Me) ship.changeLayer(ship.Owner());
}

void RollTowersArtefact(Ship& tower) {
  tower.ArtefUseCount = 5;
  // The upper bound of Range is exclusive for whole numbers, as AnyPlaceOf relies on. So 0 to 40,
  // 41 rolls in 100, leave the tower without an artefact, and of the 13 kinds the four below and 0
  // do so too. About 36 towers in 100 end up with one.
  if (Chance::encounters.Range(0, 100) <= 40) return;
  int kind = Chance::encounters.Range(0, 13);
  // These are of use only to what can sail.
  if (V_math::In(kind, {3, 7, 10, 12})) kind = 0;
  tower.FitArtefact(0,
                    kind == 0 ? nullptr : TowarListLoad::singletone->Find(Tovar::SlotType::Artefact, kind));
}

// Another player's ship has come with her own.
void TakeArtefactsOfClass(Ship& ship) {
  // Hull number 5 gives 5 + 2 + 2 = 9 uses, and number 1 gives 1 + 0 + 2 = 3, since the half is
  // rounded down. Another player's ship gets this count as well, though her artefacts are left
  // alone.
  ship.ArtefUseCount = ship.hullNumber() + ship.hullNumber() / 2 + 2;
  if (ship.is_PlayerAI) return;
  for (int slot = 0; slot < ship.ArtefactSlotCount(); ++slot)
    ship.FitArtefact(slot, ship.ParamsLink->ArtefactOnBoard[slot]);
}

void ArmComputer(Ship& ship) {
  if (ship.ArtefactsLimit > 0 && ship.ParamsLink)
    ship.IsTower ? RollTowersArtefact(ship) : TakeArtefactsOfClass(ship);
  // Runs even if nothing was fitted above, so each computer's ship passes through it.
  ship.ResetMyArtefacts();
}

void RollLoot(Ship& ship) {
  // One answer per entry of TowarChance, in the same order, so both lists can be read by one
  // index. A chance of 30 with a LootSearching of 10 succeeds on a roll of up to 40.
  ship.LootSolver.clear();
  for (int chance : ship.LootLink->TowarChance)
    ship.LootSolver.push_back(Chance::loot.Range(0.0f, 100.0f) <=
                              static_cast<float>(chance + FittedShip::__LootSearching));
}

}  // namespace

int FactionOfFort(int faction) {
  constexpr int hated = -250;
  bool isPlayers = B_Core::MyShip && B_Core::MyShip->FracIndex == faction;
  // The regard is read only if the fort is of the player's faction. At -250 his own fort still
  // keeps its number, 5 for instance; at -251 it becomes 205, like a fort of any other faction.
  return isPlayers && SavesManager::Fractions().fractionToPlayer[faction] >= hated ? faction : faction + 200;
}

void Ship::OnCreated() {
  rigidBody = Get<Body>();
  if (CaseDET) {
    DetailCaseCoord = CaseDET->LocalPosition();
    DetailCaseRot = CaseDET->LocalRotation();
  }
  // One entry per gun, because RunOutGuns reads both lists by the same index.
  Otbros.assign(Canons.size(), 0);
  FindParts(*this);

  // Random starts spread the ships' timers, so that a fleet spawned at once does not act in the
  // same frame.
  ArtefUseTimer = Chance::captains.Range(5.0f, 22.0f);
  AutoScanTimer = Chance::captains.Range(0.0f, 3.0f);
  RadialTarget = Chance::captains.Range(0.0f, V_math::PI2);

  MyVisualTransform = FirstChild(Owner());
  if (IsTower) {
    TakeTowersClass(*this);
  } else {
    // A ship has two nested models: the outer one goes to MyNewVisualTransform and its first child
    // to MyVisualTransform. If there is no inner one, both name the same object.
    MyNewVisualTransform = MyVisualTransform;
    if (Ref<Object> inner = FirstChild(MyNewVisualTransform)) MyVisualTransform = inner;
  }

  for (const Ref<ParticleSystem>& effect : {MyFirePFX, MySmokePFX, MyPoison, MyBlindness})
    StopEmitting(effect);
  if (MyFirePFX)
    MyFireSound = Get<SoundSource>();
  else
    MySmokePFX = nullptr;

  // The places serve two sides, so 12 of them give 6 per side; an odd one is not counted.
  MyShootPointCount = MyShootPoints ? MyShootPoints->ChildCount() / 2 : 0;
  for (const Ref<Object>& places : {MyShootTargets, MyShootPoints, ArtefactPlacingGO}) HidePlaces(places);
}

void Ship::OnFirstRun() {
  if (Ref<Buoyancy> buoyancy = Get<Buoyancy>()) buoyancy->correction_enabled = true;
  Ship_RotationCurr360 = Owner().Euler().y;
  // Read before a tower grows, which does no harm, as Grow leaves the precision alone. Without a
  // class 50 is used.
  ShootPrecission_z = ParamsLink ? static_cast<float>(ParamsLink->Base_Precission) : 50;
  // Moves on by 0.4 radians and wraps at a full turn, so 6.1 becomes 6.5 and then about 0.22.
  positionAround += 0.4f;
  if (positionAround > V_math::PI2) positionAround -= V_math::PI2;
  mypositionAround = positionAround;

  is_Me ? SetUpForPlayer(*this) : SetUpAsStranger(*this);
  // Has to follow the set-up, since a tower's zone is only created there.
  for (const Broadside* side : {&left, &right})
    if (side->Telegraph_) side->Telegraph_->SetOwner(this);

  Dress(*this);
  // Comes after SetUpAsStranger, for it draws on the class and on the hull number that belongs to
  // it.
  if (is_AI) ArmComputer(*this);
  if (LootLink) RollLoot(*this);
  RecalcShipList();
}

void Ship::OnEnabled() {
  // The callback holds a bare `this`, so OnDisabled must take it out again, or a change of
  // language would call into a ship that is gone.
  V_Localization::LanguageChanged.Add(this, [this] { OnLanguageChanged(); });
}

void Ship::OnDisabled() { V_Localization::LanguageChanged.Remove(this); }

// Most of these stand outside of its object, at times or always.
void Ship::OnDestroyed() {
  // Cannonballs are destroyed along with the side that fired them, even those still in flight.
  for (const Broadside* side : {&left, &right}) {
    DestroyObjectOf(side->Telegraph_);
    for (const Ref<CanonBall>& ball : side->canonBalls) DestroyObjectOf(ball);
  }
  for (const Ref<Object>& part : {CaseDET, MyMarker, BoardingArea1, BoardingArea2, PirateOnShip_})
    World::Destroy(part);
  for (const List<Ref<Object>>* ornaments : AllDecor())
    for (const Ref<Object>& ornament : *ornaments) World::Destroy(ornament);
  RecalcShipList();
}

// Two places are the least that give one per side. A tower that fails this test is treated as a
// monster: it belongs to nobody and gets no aim zone.
bool ShipState::HasGuns() const { return MyShootPoints && MyShootPoints->ChildCount() >= 2; }

Ref<Object> Ship::AnyPlaceOf(const Ref<Object>& places) const {
  // Falls back to the ship's own object, so callers get a usable place even if the template has
  // none.
  if (!places || places->ChildCount() == 0) return Owner();
  return places->Child(Chance::gunnery.Range(0, places->ChildCount()));
}
