// What a ship's marker tells of it.

#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/ships/b_core.h"
#include "game/ships/prize.h"
#include "game/ships/sea_marker.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_rules.h"

namespace {

constexpr Color Rgba(float r, float g, float b, float a) { return {r / 255, g / 255, b / 255, a / 255}; }

constexpr Color Hostile = Rgba(210, 64, 54, 255), Friendly = Rgba(0, 140, 18, 255);
// Of a captain's name.
constexpr Color Stranger = Rgba(255, 140, 120, 255), Friend = Rgba(143, 227, 136, 255);
constexpr Color FriendlySails = Rgba(85, 208, 255, 155), FriendlyCrew = Rgba(13, 88, 176, 144),
                FriendlyHull = Rgba(68, 177, 255, 152);

// Null without a marker; callers that follow it unchecked have made sure of MyMarker first.
SeaMarker* MarkerOf(const ShipState& ship) {
  return ship.MyMarker ? ship.MyMarker->Get<SeaMarker>().Get() : nullptr;
}

// The fill hangs two levels below the slider, so the marker template must keep that order of
// children. It is a reference: assigning to it recolours the bar.
Color& FillOf(const Ref<Slider>& bar) { return bar->Owner().Child(0)->Child(0)->Get<Image>()->color; }

// A tower has nothing but walls: one bar, in the place of all three.
void ShapeForTower(SeaMarker& marker) {
  marker.SailBar->Owner().SetActive(false);
  marker.HullBar->Owner().SetActive(false);
  // The crew bar is the one that stays, and RefreshMarkerBars feeds it with the hull's share.
  Object& bar = marker.CrewBar->Owner();
  bar.SetLocalScale({1.19f, 2.9953f, 1.837f});
  bar.Child(1)->SetActive(false);
  bar.Child(2)->SetActive(false);
}

}  // namespace

// The greatest ships are measured by their hulls, and their masts come on top.
float SeaMarker::HeightOver(const Ship& ship) {
  constexpr float clearance = 0.15f;
  std::optional<Bounds> model = ship.ModelBounds();
  int hull = ship.hullNumber();
  float masts = hull == 11 ? 0.85f : hull == 12 || hull == 13 ? 1.2f : 0;
  // Hull 12 with a model that rises 2 above the ship's position gives 2 + 0.15 + 1.2 = 3.35.
  // Without bounds the model counts as 0.
  return (model ? model->Max().y - ship.Owner().Position().y : 0) + clearance + masts;
}

void Ship::MakeMarker() {
  World::Destroy(MyMarker);
  MyMarker = World::Copy(*B_Core::MySelf->Marker, Owner());
  SeaMarker& marker = *MarkerOf(*this);
  marker.height = SeaMarker::HeightOver(*this);
  // No share is negative, so the next RefreshMarkerBars finds a difference and sets the new
  // marker's bars.
  markerShows.fill(-1);
  SetAllayOrEnemyView();
  if (IsTower) ShapeForTower(marker);
  marker.QuestSign->SetActive(Prize::IsMarked(*this));

  MyMarkerLabel = marker.PlayerName;
  if (IsCaptains() || is_PlayerAI) {
    MyMarkerLabel->SetText(MultiplayerName);
    MyMarkerLabel->Owner().SetActive(true);
  } else {
    V_Localization::ChangeLocaHolder(*marker.Title, ParamsLink->NameLang);
  }
  // Comes after SetAllayOrEnemyView, which would hide the hull bar of a friend again.
  if (SeaMonsters::IsHunted(*this)) EnableShipMarker();
}

void ShipState::SetAllayOrEnemyView() {
  SeaMarker* marker = MarkerOf(*this);
  if (!marker) return;
  marker->Ring->color = IsEnemy() ? Hostile : Friendly;
  marker->AllySign->SetActive(false);
  marker->PlayerName->color = IsEnemy() ? Stranger : Friend;
  // A friend's hull bar is hidden until EnableShipMarker shows it. A tower's is left as
  // ShapeForTower set it.
  if (!IsTower) marker->HullBar->Owner().SetActive(IsEnemy());
  FillOf(marker->HullBar) = IsEnemy() ? Hostile : FriendlyHull;

  // A friend who turns hostile gets back the colours that the template has.
  const SeaMarker& plain = *B_Core::MySelf->Marker->Root().Get<SeaMarker>();
  // They are read from the template because friendly colours or PaleMarkerBars may have
  // overwritten the marker's own.
  FillOf(marker->SailBar) = IsEnemy() ? FillOf(plain.SailBar) : FriendlySails;
  // A hostile tower's only bar stands for its walls, so it gets the red of a hull.
  FillOf(marker->CrewBar) = !IsEnemy() ? FriendlyCrew : IsTower ? Hostile : FillOf(plain.CrewBar);
}

void ShipState::EnableShipMarker() {
  SeaMarker* marker = MarkerOf(*this);
  if (!marker) return;
  marker->Plate->SetActive(true);
  marker->CrewBar->Owner().SetActive(true);
  marker->SailBar->Owner().SetActive(!IsTower);
  marker->HullBar->Owner().SetActive(!IsTower);
}

void Ship::RefreshMarkerBars() {
  using ShipRules::ShownShare;
  // Once he has boarded enough of them, the others bear no sign any more.
  if (MyMarker && InitedFromHere) MarkerOf(*this)->QuestSign->SetActive(Prize::IsMarked(*this));
  Array<float, 3> shares{{ShownShare(parus_HP, Max_HP_parus), ShownShare(team_HP, Max_HP_team),
                          ShownShare(case_HP, Max_HP_case)}};
  // The hull's share moves to the middle place, that of the crew bar: walls of 300 out of 600 give
  // {0, 0.5, 0}.
  if (IsTower) shares = {{0, shares[2], 0}};
  if (shares == markerShows || !MyMarker) return;
  markerShows = shares;
  SeaMarker& marker = *MarkerOf(*this);
  marker.SailBar->SetValueSilently(shares[0]);
  marker.CrewBar->SetValueSilently(shares[1]);
  marker.HullBar->SetValueSilently(shares[2]);
}

void Ship::PaleMarkerBars() {
  SeaMarker* marker = MarkerOf(*this);
  if (!marker) return;
  for (const Ref<Slider>& bar : {marker->SailBar, marker->CrewBar, marker->HullBar}) {
    Color& fill = FillOf(bar);
    // Each call pales further: a red of 0.8 becomes 0.45, then 0.3625, and an alpha of 1 becomes
    // 0.75. SetAllayOrEnemyView sets the full colours again.
    fill = {(fill.r + 1) / 4, (fill.g + 1) / 4, (fill.b + 1) / 4, (fill.a + 2) / 4};
  }
}

// Ask anew after each MakeMarker, which destroys the old marker together with its image.
Ref<Image> Ship::PrecisionImage() const { return MyMarker ? MarkerOf(*this)->Precision : nullptr; }

Ref<Image> Ship::RelationsRenderer() const { return MyMarker ? MarkerOf(*this)->Ring : nullptr; }
