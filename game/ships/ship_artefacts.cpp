// What stands on deck, and what each kind of artefact does at the moment in which it is used.

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "engine/scene/later.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/core/weather.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/artefacts/deck_artefact.h"
#include "game/ships/artefacts/downpour.h"
#include "game/ships/artefacts/fx_tex_trans.h"
#include "game/ships/artefacts/octopus.h"
#include "game/ships/b_core.h"
#include "game/ships/delay_damage_proc.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/room_calls.h"
#include "game/ships/sea_marker.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_search.h"
#include "game/ships/telegraph.h"
#include "game/ships/v_anim_rotation.h"
#include "game/ships/v_light.h"
#include "game/ui/v_notify.h"

namespace {

// The order of hull, sails and crew matters: the braces in CallOctopus and CallKraken and the
// places that unpack Harm() rely on it.
struct Damage {
  int hull, sails, crew;
};

// One use of an artefact.
struct Use {
  Ship& ship;
  const Tovar& goods;
  float power;             // 1 is its ordinary strength
  Ref<Ship> target;        // there, for the kinds that need one
  Ref<DeckArtefact> deck;  // none on a ship without looks

  // Without a model on deck, sound and light come from the ship's own place.
  Vec3 Source() const { return (deck ? deck->Owner() : ship.Owner()).Position(); }
  // Needs a target. RunArtefact turns back before the work of a kind whose Rule names a target
  // that is not there.
  Vec3 Aim() const { return target->Owner().Position(); }
  // The goods' own damage times the power, each part rounded: 15 at a power of 1.2 makes 18.
  Damage Harm() const {
    auto scaled = [this](int damage) { return RoundEven(power * static_cast<float>(damage)); };
    return {scaled(goods._damage_case), scaled(goods._damage_parus), scaled(goods._damage_team)};
  }
};

B_Core& Core() { return *B_Core::MySelf; }

// Empty when the list is too short, the slot holds no model or the model has no DeckArtefact, so
// whoever calls this checks the result.
Ref<DeckArtefact> OnDeck(const Ship& ship, int slot) {
  bool stands = slot < ship.ArtefactGO.Count() && ship.ArtefactGO[slot];
  return stands ? ship.ArtefactGO[slot]->Get<DeckArtefact>() : nullptr;
}

// ---- what helps the ship itself

void Mend(const Use& use) {
  // Only the sound and the glow start here; the time for which it mends is in Artef_Heal, which
  // RunArtefact has wound up before.
  V_Sound_Music::PlayClipAt(Core().Healer, use.ship.Owner().Position(), 0.6f, 4, 15);
  use.ship.MyHealer = FxTexTrans::PutAround(use.ship, *Core().FastRepair_Pref);
}

void Reload(const Use& use) {
  use.ship.MyReload = FxTexTrans::PutAround(use.ship, *Core().FastRELOADER_Pref);
}

void Magnetize(const Use& use) { use.ship.MagnCache = use.deck ? &use.deck->Owner() : nullptr; }

void Whirl(const Use& use) {
  use.ship.PropellerCache = use.deck ? use.deck->Owner().GetBelow<V_AnimRotation>(Among::All) : nullptr;
}

// ---- what strikes at once

void Strike(const Use& use, Damage damage) {
  use.target->DamageShip(damage.hull, damage.sails, damage.crew, ShipDamageType::Plain, true, use.ship.is_Me);
  // Set after the damage, so that this ship is the last to have hit the target when Strike
  // returns.
  use.target->lastHitedBy = use.ship;
}

// Arms that hold the ship already hold on.
void Seize(const Use& use, Damage damage, bool isKraken) {
  float seconds = 4 * use.power;
  // A reference into the target, so that arms made below are found there by the next use, whoever
  // makes it.
  Ref<Octopus>& arms = use.target->OctoOnMe;
  if (arms) {
    // The longer hold wins and nothing adds up: with 5 seconds left, a new 4 changes nothing. Arms
    // that are already there are not enraged by a kraken either, but the damage below is dealt in
    // both cases.
    arms->GoAway = std::max(arms->GoAway, seconds);
  } else {
    arms = World::Copy(*Core().Octopus_, Pose{use.Aim(), {}})->Get<Octopus>();
    arms->AttachTo = use.target->Owner();
    arms->GoAway = seconds;
    if (isKraken) arms->Enrage();
  }
  Core().PutSinkinFast(use.Aim());
  Strike(use, damage);
}

// Power only lengthens the hold, to 6 seconds at 1.5. The damage is fixed here, and that of the
// goods is not used.
void CallOctopus(const Use& use) { Seize(use, {40, 40, 30}, false); }
void CallKraken(const Use& use) { Seize(use, {45, 45, 35}, true); }

void HurlLightning(const Use& use) {
  Core().PutFlash(use.Aim());
  Core().PutEpicWaterSplash(use.Aim(), 1.2f);
  Strike(use, use.Harm());
}

void Sicken(const Use& use) {
  // Adds to what is left. At a power of 1.2 that is 3.6 seconds of poison and 4.2 of blindness,
  // from which FireFreqUpdate takes a tenth at each tick. A ship without the effect for one of
  // them loses that time at her next tick.
  use.target->PoisonTimer += 3 * use.power;
  use.target->BlindTimer += 3.5f * use.power;
}

void BreatheFire(const Use& use) {
  use.ship.FlameCache = use.deck ? &use.deck->Owner() : nullptr;
  // No damage is dealt here: the model and the target are left on the ship for the frames that
  // follow.
  use.ship.FlameThisShip = use.target;
  if (use.deck) use.deck->AimAt(use.Aim());
  Core().PutFlamethrower(use.ship.Owner().Position());
}

// ---- what falls from the sky

Telegraph& MarkZone(const Use& use, const Downpour& fall) {
  Vec3 place = use.Aim();
  // Aims ahead of a moving target: at a speed of 2 and a lead of 1.5 the zone lies 3 farther on. A
  // target without a body is marked where it stands.
  if (use.target->rigidBody) place += use.target->rigidBody->velocity * fall.lead;
  Telegraph& zone = *World::Copy(*Core()._Telegraph, Pose{{place.x, 0, place.z}, {}})->Get<Telegraph>();
  zone.SetParams_Circle(fall.radius);
  zone.StartVisiblity = zone.WithDamage = true;
  auto [hull, sails, crew] = use.Harm();
  zone.DmgCase = hull;
  zone.DmgPars = sails;
  zone.DmgTeam = crew;
  zone.DmgFromMe = use.ship.is_Me;
  zone.DmgStartAfterSec = fall.from;
  zone.DmgEndAfterSec = fall.until;
  zone.DmgFrecSec = fall.every;
  return zone;
}

void CallMeteors(const Use& use) {
  Telegraph& zone = MarkZone(use, Meteors);
  for (float away : {11.0f, 13.0f, 15.0f}) {
    // Each call draws anew, and the braces below fix the order x, y, z of the draws. The first
    // meteor so starts between 10.6 and 11.4 away on each axis, and the next ones farther out on
    // the same slant.
    auto scattered = [away] { return away + Chance::gunnery.Range(-0.4f, 0.4f); };
    World::Copy(*Core().Meteor,
                Pose{zone.Owner().Position() + Vec3{scattered(), scattered(), scattered()}, {}});
  }
}

void CallHail(const Use& use) {
  Telegraph& zone = MarkZone(use, Hail);
  // The ice waits for the zone's callback, which keeps its own copy of the place because it
  // outlives this call.
  zone.DmgStartAditionalFunc = V_delegate(zone, [place = zone.Owner().Position()] {
    World::Copy(*Core().IceRain, Pose{place, Quat::AxisAngle(Right, 90)});
    V_Sound_Music::PlayClipAt(Core().IceRainSound, place, 1, 3, 20);
  });
}

// ---- what is fired or dropped

void SendShot(const Use& use, float seconds, bool explodes) {
  DelayDamageProc& hit = *World::Copy(*Core().DelayAttak)->Get<DelayDamageProc>();
  hit.OwnerShip = use.ship;
  hit.TargetShip = use.target;
  hit.MiddleHit = explodes;
  // The model on deck gets the same seconds below, so that the shot which is seen and the damage
  // keep one time.
  hit.Timer = seconds;
  auto [hull, sails, crew] = use.Harm();
  hit.DAMAGE_case = hull;
  hit.DAMAGE_parus = sails;
  hit.DAMAGE_team = crew;
  if (use.deck) use.deck->FireAt(use.target->Owner(), seconds);
}

void FireMortar(const Use& use) {
  // What decides the hit is drawn from Chance::gunnery, what is only heard or seen from
  // Chance::show. New draws should keep to that.
  SendShot(use, Chance::gunnery.Range(2.1f, 2.2f), true);
  if (use.ship.is_Me) Shaking::ShakeOnce(7);
  Asset<Sound> thud = Core().CustomShooting[Chance::show.Range(0, 4)];
  V_Sound_Music::PlayClipAt(thud, use.Source(), Chance::show.Range(0.55f, 0.95f), 3, 15);
  V_light::PutLight(use.Source(), 0.5f, Chance::show.Range(9.0f, 13.0f), V_light::colorMeteorFire);
  if (use.deck) use.deck->Emit(5);
}

void FireBarrels(const Use& use) {
  constexpr int rattle = 5;
  // Lands almost at once, while the mortar's shot takes over two seconds, and goes without
  // MiddleHit.
  SendShot(use, Chance::gunnery.Range(0.1f, 0.2f), false);
  if (use.ship.is_Me) Shaking::ShakeRegular(8);
  V_Sound_Music::PlayClipAt(Core().CustomShooting[rattle], use.Source(), Chance::show.Range(0.3f, 0.72f), 3,
                            15);
  V_light::PutLight(use.Source(), 0.35f, Chance::show.Range(8.0f, 11.0f), V_light::colorMeteorFire);
  if (use.deck) use.deck->Emit(2, 1);
}

// Over the left side.
void DropMine(const Use& use) {
  // Ship_RotationCurr is in radians, unlike Ship_RotationCurr360. The sine and cosine of one angle
  // make a vector of length 1, so the mine is dropped 0.4 from the model.
  float abeam = use.ship.Ship_RotationCurr - V_math::PI05;
  Core().PutMine(use.Source() - Vec3{V_math::RADsin(abeam), 0, V_math::RADcos(abeam)} * 0.4f, use.ship,
                 use.power);
  V_light::PutLight(use.Source(), 0.3f, Chance::show.Range(4.0f, 5.0f), V_light::colorMinesExplosion);
  if (use.deck) use.deck->Emit(1, 0, 0);
}

// ---- the kinds

// How long one is at work.
enum class Lasts { Briefly, ByPower, AddingUp };

// What one kind needs and does, as data for RunArtefact. Without a `target` it needs nobody,
// without a `timer` it neither lasts nor sparks, and without `work` winding up the timer is all
// that happens.
struct Rule {
  void (*work)(const Use&) = nullptr;
  Ref<Ship> Ship::ArtefactTargets::*target = nullptr;
  float Ship::*timer = nullptr;
  float seconds = 0;
  Lasts lasts = Lasts::ByPower;
};

// A column that a row leaves out keeps its default, so FastReload lasts by its power, and a kind
// that has no row gets no work, target or timer.
Rule RuleOf(ArtefactKind kind) {
  using enum ArtefactKind;
  using enum Lasts;
  // WhyNobody knows the octopus and the kraken by this member. Another kind that used it would get
  // their messages too.
  constexpr auto unheld = &Ship::ArtefactTargets::OctoTrg;
  constexpr auto far = &Ship::ArtefactTargets::MeteorFlashMortarMnogostwTrg;
  constexpr auto near = &Ship::ArtefactTargets::FlameThrowTrg;
  // clang-format off
  switch (kind) {
    // Seconds hold for a power of 1: at 1.2 a shield gets 6, on top of what it has left.
    case Shield:       return {nullptr,       nullptr, &Ship::Artef_Shld,       5,    AddingUp};
    case Repair:       return {Mend,          nullptr, &Ship::Artef_Heal,       2.5f, AddingUp};
    case FastReload:   return {Reload,        nullptr, &Ship::Artef_Reload,     3};
    case Octopus:      return {CallOctopus,   unheld,  &Ship::Artef_Octo,       1,    Briefly};
    case Meteor:       return {CallMeteors,   far,     &Ship::Artef_Meteor,     1,    Briefly};
    case Lightning:    return {HurlLightning, far,     &Ship::Artef_Flash,      1,    Briefly};
    case Speed:        return {nullptr,       nullptr, &Ship::Artef_speedUP,    2.25f};
    case Mortar:       return {FireMortar,    far};
    case MultiBarrel:  return {FireBarrels,   far};
    case Flamethrower: return {BreatheFire,   near,    &Ship::Artef_Flamethrow, 1.5f};
    case Magnet:       return {Magnetize,     nullptr, &Ship::Artef_magnetto,   5};
    case Mine:         return {DropMine};
    case Rotor:        return {Whirl,         nullptr, &Ship::Artef_Rotor,      2.5f};
    case Freeze:       return {CallHail,      far,     &Ship::Artef_Freez,      3.5f};
    case Poison:       return {Sicken,        far,     &Ship::Artef_Poison,     3.5f};
    case Kraken:       return {CallKraken,    unheld,  &Ship::Artef_OctoKraken, 1,    Briefly};
    default:           return {};
  }
  // clang-format on
}

// A timer has to run out for the sparks on deck to end.
constexpr float Instant = 0.01f;

void WindUp(float& timer, const Rule& rule, float power) {
  float seconds = rule.lasts == Lasts::Briefly ? rule.seconds : rule.seconds * power;
  // With 2 seconds left and 6 new ones, a kind that adds up gets 8; for the others the new time
  // replaces the old, even a longer one.
  timer = std::max(rule.lasts == Lasts::AddingUp ? timer + seconds : seconds, Instant);
}

// ---- the player

void Pay(const Tovar& goods, int slot) {
  constexpr int hasteTotem = 5;
  constexpr float shortestWait = 0.5f;
  SaveDataProfile& profile = *SavesManager::Profile();
  profile.currentArtefactPower -= HelmState::EnergyCostAt(slot);
  // The goods and perks count in tenths: 120 and a perk of -20 make 10, or 7.5 with the totem.
  // However much the perks take off, 0.5 remains.
  float wait = static_cast<float>(goods._ArtefCulldown + FittedShip::Artef_perk_Culldown[slot]) * 0.1f;
  if (profile.totemBuffs[hasteTotem] > 0) wait *= 0.75f;
  FittedShip::ArtefactACTIVATION[slot] = std::max(wait, shortestWait);
  // Raised last, so that listeners find both the lower energy and the new wait.
  ShipNews::ArtefactsChanged.Raise();
}

// Where another player has hurled it, it has rained.
bool LacksRain(const Ship& ship, ArtefactKind kind) {
  return kind == ArtefactKind::Lightning && !Weather::RAIN && ship.IsDrivenHere();
}

bool SeesShip(const Ship& ship, bool isFree) {
  return std::ranges::any_of(Ship::ShipsArray, [&](const Ref<Ship>& other) {
    return IsEnemyWithin(ship, other, ShipState::searchRadius(), false, isFree, true);
  });
}

// The arms of an octopus hold neither a tower nor a beast, nor anybody twice.
const char* WhyNobody(const Ship& ship, const Rule& rule, bool isEnemyFar) {
  if (!isEnemyFar) return "notf_notarg";
  const bool isForShips = rule.target == &Ship::ArtefactTargets::OctoTrg;
  // An enemy is there, so for other kinds he is merely too far away. The arms need a ship that is
  // free: if there are ships but none is free, there is no target, and if there are none, the
  // player learns that only ships will do.
  if (!isForShips || SeesShip(ship, true)) return "notf_toofar";
  return SeesShip(ship, false) ? "notf_notarg" : "notf_only_ships";
}

void TellWhyNot(bool lacksRain, const char* whyNobody) {
  auto tell = [](Asset<Sprite> icon, const char* text) {
    V_Notify::AddNotify({.view = icon, .HideTime = 3, .ReplaceSame = true, .text = text, .ColorRed = true});
  };
  if (lacksRain) tell(V_Notify::singletone->No_rain, "notf_rain");
  if (whyNobody) tell(V_Notify::singletone->No_targ, whyNobody);
}

void Relay(const Ship& ship, int slot, float power, const Ship::ArtefactTargets& targets) {
  // Sent in the place of an empty target, so it must differ from the UniqueID of every ship.
  constexpr int nobody = 50777;
  auto id = [](const Ref<Ship>& target) { return target ? target->UniqueID : nobody; };
  RoomCalls::ArtefCaller(ship.UniqueID, slot, power, id(targets.OctoTrg),
                         id(targets.MeteorFlashMortarMnogostwTrg), id(targets.FlameThrowTrg));
}

// ---- on deck

// Several goods may be of one kind: who has chosen one of them keeps it.
const Tovar* GoodsOfKind(int code, const Tovar* chosen) {
  if (code == 0) return nullptr;
  if (chosen && chosen->_UnvrsalSysIndex == code) return chosen;
  return TowarListLoad::singletone->Find(Tovar::SlotType::Artefact, code);
}

Ref<Object> PutOnDeck(const Ship& ship, int slot, int code) {
  const List<Asset<Template>>& models = Core().Pref_Artefacts;
  bool hasPlace = ship.ArtefactPlacingGO && slot < ship.ArtefactPlacingGO->ChildCount();
  // Kinds count from 1 and models from 0: code 3 takes models[2]. Code 0, an empty slot, puts
  // nothing on deck.
  if (!hasPlace || code < 1 || code > models.Count()) return {};
  Pose place{ship.ArtefactPlacingGO->Child(slot)->Position(), ship.Owner().Rotation()};
  Ref<Object> model = World::Copy(*models[code - 1], place, ship.MyVisualTransform);
  model->SetName("Artefact");
  return model;
}

// Over the ship, long enough to be read.
void NameOnMarker(const Ship& ship, const Tovar& artefact) {
  constexpr float seconds = 5;
  if (!ship.MyMarker) return;
  Ref<Label> name = ship.MyMarker->Get<SeaMarker>()->Artefact;
  V_Localization::ChangeLocaHolder(*name, artefact._ID);
  name->Owner().SetActive(true);
  Later::After(seconds, {name, [name] { name->Owner().SetActive(false); }});
}

}  // namespace

int HelmState::EnergyCostAt(int place) {
  // RunArtefact compares with this cost and Pay subtracts it, so what is checked and what is paid
  // agree.
  const Tovar* artefact = B_Core::MyShip ? B_Core::MyShip->ArtefactTovar[place] : nullptr;
  return artefact ? artefact->_ArtefEnergyCost + FittedShip::Artef_perk_EnCost[place] : 0;
}

void Ship::RunArtefact(int SlotActivation, float power, const ArtefactTargets& targets, bool AnyEnemyFar,
                       bool SendNetwork) {
  int slot = SlotActivation;
  if (slot < 0 || slot >= ArtefactSlots || !ArtefactTovar[slot])
    return Log::OutError("RunArtefact: there is no artefact in slot " + ToText(slot));
  const Tovar& goods = *ArtefactTovar[slot];
  if (is_Me) {
    // Tested before anything happens. A refusal further down costs nothing either, since Pay comes
    // last.
    if (SavesManager::Profile()->currentArtefactPower < HelmState::EnergyCostAt(slot)) return;
    // Replaces what the caller gave: 100 from the goods and 20 from a perk make 120 percent, which
    // is 1.2 in `use`.
    power = static_cast<float>(goods._ArtefMagicPow + FittedShip::Artef_perk_Power[slot]);
  }

  auto kind = static_cast<ArtefactKind>(goods._UnvrsalSysIndex);
  Rule rule = RuleOf(kind);
  Use use{*this, goods, power * 0.01f, rule.target ? targets.*rule.target : nullptr, OnDeck(*this, slot)};
  bool lacksRain = LacksRain(*this, kind);
  bool lacksTarget = rule.target && !use.target;
  if (lacksRain || lacksTarget) {
    if (is_Me) TellWhyNot(lacksRain, lacksTarget ? WhyNobody(*this, rule, AnyEnemyFar) : nullptr);
    // A flame that burns goes on.
    if (rule.timer && kind != ArtefactKind::Flamethrower) this->*rule.timer = Instant;
    return;
  }

  if (rule.timer) {
    SetArtefactPFX_ON(slot);
    WindUp(this->*rule.timer, rule, use.power);
  }
  // By now a kind that needs a target has one, on which Aim and Strike rely.
  if (rule.work) rule.work(use);
  if (use.deck) use.deck->hasWorked = true;
  // The power goes out in percent, as RunArtefact takes it, with the player's perks already in it.
  if (SendNetwork) Relay(*this, slot, power, targets);
  if (is_Me) Pay(goods, slot);
}

bool Ship::IsOfUse(int slot, const ArtefactTargets& targets) const {
  // Asks for the same rain and target as RunArtefact, but looks at no energy and tells the player
  // nothing. The slot must be below ArtefactSlots.
  if (!ArtefactTovar[slot]) return false;
  auto kind = static_cast<ArtefactKind>(ArtefactTovar[slot]->_UnvrsalSysIndex);
  Rule rule = RuleOf(kind);
  return !LacksRain(*this, kind) && (!rule.target || targets.*rule.target);
}

void ShipState::FitArtefact(int slot, const Tovar* goods) {
  // Changes only what is fitted; the model on deck follows in ResetMyArtefacts.
  ArtefactTovar[slot] = goods;
  ArtefactOnBoard[slot] = goods ? goods->_UnvrsalSysIndex : 0;
}

void ShipState::ResetMyArtefacts() {
  Ship& ship = Whole();
  // The loop reads and fills ArtefactGO by slot, so the places have to exist first.
  ship.ArtefactGO.resize(ArtefactSlots);
  for (int slot = 0; slot < ArtefactSlotCount(); ++slot) {
    int code = ArtefactOnBoard[slot];
    // Stores the new kind and compares it with the old one in a single step. An unchanged slot
    // keeps its model and its glow.
    if (std::exchange(ship.WasArtefactOnBoard[slot], code) == code) continue;
    // Where FitArtefact has set the goods they stay; where only the kind has changed they are
    // looked up.
    ArtefactTovar[slot] = GoodsOfKind(code, ArtefactTovar[slot]);
    World::DestroyNow(ship.ArtefactGO[slot]);
    // The new model has not been woken, so a glow left from the old one must not count for it.
    ship.Artefact_ON_pfx[slot] = false;
    ship.ArtefactGO[slot] = PutOnDeck(ship, slot, code);
  }
  if (is_Me) ShipNews::ArtefactsChanged.Raise();
}

void Ship::SetArtefactPFX_ON(int slot) {
  Ref<DeckArtefact> deck = OnDeck(*this, slot);
  // Without a model there is no glow, and no name over the ship.
  if (!deck) return;
  Artefact_ON_pfx[slot] = true;
  deck->Wake();
  // The slot must hold goods, which RunArtefact has checked before it calls this.
  NameOnMarker(*this, *ArtefactTovar[slot]);
}

// Goes by kind because the timers do: two shields share Artef_Shld, so both come to rest together.
void Ship::SetArtefactPFX_OFF(int code) {
  for (int slot = 0; slot < ArtefactSlotCount(); ++slot) {
    if (!Artefact_ON_pfx[slot] || WasArtefactOnBoard[slot] != code) continue;
    Artefact_ON_pfx[slot] = false;
    if (Ref<DeckArtefact> deck = OnDeck(*this, slot)) deck->Rest();
  }
}
