// How a ship shows what it has suffered: wreckage on hull and deck, fewer men, torn sails, smoke.

#include "engine/picture/particles.h"
#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"
#include "game/ships/v_flag.h"

namespace {

// The stage of what is whole; that of what is gone is 0.
constexpr int WholeHull = 6, WholeCrew = 3, WholeSails = 2;

int StageOf(int points, int most, int whole) {
  return RoundEven(V_math::Share(points, most) * static_cast<float>(whole));
}

void ShowHull(Ship& ship) {
  ship.NewTexCase = StageOf(ship.case_HP, ship.Max_HP_case, WholeHull);
  if (ship.NewTexCase == ship.CurTexCase) return;
  ship.CurTexCase = ship.NewTexCase;
  for (int i = 0; i < std::min(ship.Damages.Count(), WholeHull); ++i)
    ship.Damages[i]->SetActive(ship.CurTexCase < WholeHull - i);
}

void ShowDeck(const Ship& ship) {
  static constexpr Array<int, 6> shownBelow{{1, 1, 2, 2, 3, 3}};
  int count = ship.DamagesDeck.Count();
  for (int i = 0; i < (count > shownBelow.Count() ? shownBelow.Count() - 1 : count); ++i)
    ship.DamagesDeck[i]->SetActive(ship.NewTexTeam < shownBelow[i]);
}

// A view that has no place for the figures leaves them for later.
void ShowFigures(Ship& ship) {
  if (!ship.AllowOffixerSprite || !ship.Officers1) return;
  ship.Officers1->Owner().SetActive(ship.Max_HP_team != 0);
  if (ship.Max_HP_team == 0) return;
  ship.Officers1->PercentHP = 0.1f + 0.9f * V_math::Share(ship.team_HP, ship.Max_HP_team);
  ship.CurTexTeam = ship.NewTexTeam;
}

void ShowCrew(Ship& ship) {
  int stage = StageOf(ship.team_HP, ship.Max_HP_team, WholeCrew);
  if (stage == ship.CurTexTeam && stage == ship.NewTexTeam) return;
  ship.NewTexTeam = stage;
  ShowDeck(ship);
  ShowFigures(ship);
}

void ShowSails(Ship& ship) {
  // Whatever sinks a ship leaves little of her canvas.
  ship.NewTexPrs1 = ship.case_HP < 1 ? 0 : StageOf(ship.parus_HP, ship.Max_HP_parus, WholeSails);
  if (ship.NewTexPrs1 == ship.CurTexPrs1 || ship.ParusesDamage.empty()) return;
  ship.CurTexPrs1 = ship.NewTexPrs1;
  ship.SetSailsTextureAndMaterial(ship.GetHerbTexture(), ship.ParusesDamage[WholeSails - ship.CurTexPrs1]);
}

// From pale wisps to a dark pall. Over blue water a grey without blue would be brown.
void ShowSmoke(const Ship& ship) {
  constexpr float smokesBelow = 0.6f;
  constexpr Color wisps{0.82f, 0.89f, 0.98f, 0.9f}, pall{0.32f, 0.34f, 0.37f, 1};
  ParticleSystem& smoke = *ship.MySmokePFX;
  smoke.emits = ShipRules::IsBelow(ship.case_HP, smokesBelow, ship.Max_HP_case);
  float hurt = Clamp01(1.5f * (1 - V_math::Share(ship.case_HP, ship.Max_HP_case) / smokesBelow));
  smoke.color = Lerp(wisps, pall, hurt);
  smoke.rate = Lerp(16.0f, 22.0f, hurt);
}

}  // namespace

void ShipState::RefreshShipDamageView() {
  Ship& ship = Whole();
  if (!IsTower) {
    ShowHull(ship);
    ShowCrew(ship);
    ShowSails(ship);
  }
  if (ship.MySmokePFX) ShowSmoke(ship);
}

void Ship::ShowColours(bool show) const {
  for (const Ref<V_Flag>& flag : FlagsArray)
    if (Ref<Renderer> cloth = flag ? flag->Get<Renderer>() : nullptr) cloth->SetEnabled(show);
}
