/*
 * Shows what a repair would cost and how far it would bring the ship, and orders it.
 * ProgerssbarChanging redraws the card from the slider and the ship, and notes the damage, gold
 * and missing men that it has shown. OnLate compares these notes with the present state and
 * redraws when one of them differs. While the card is open OnLate also shifts the camera's stage
 * to make room for the bow, and OnDisabled puts it back.
 */
#include "game/town/services_repair.h"

#include <algorithm>

#include "engine/base/culture.h"
#include "engine/base/math.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/control/v_camera.h"
#include "game/core/extensions.h"
#include "game/core/v_math.h"
#include "game/events/nearest_town.h"
#include "game/loc/v_localization.h"
#include "game/outfit/berths.h"
#include "game/save/saves_manager.h"
#include "game/ships/crew_count.h"
#include "game/ships/ship_state.h"
#include "game/town/favour.h"
#include "game/ui/introductions.h"

static const ComponentClass<Services_Repair> registered("Services_Repair");

namespace {

constexpr Color Affordable{1, 0.8156863f, 0.5372549f, 1}, TooDear{1, 0, 0, 1};

void ShowPool(Slider& now, Slider& mended, int points, int most, float percent) {
  now.SetValue(V_math::Share(points, most));
  // Both bars use the same maximum, so the part by which the second one is longer is what the
  // chosen percentage would mend.
  mended.SetValue(V_math::Share(points + ShipRepair::Share(points, most, percent), most));
}

// Some do a part of it for nothing. And no shipwright brings back what missing men would add to her.
std::string WhatElseHelps() {
  auto words = [](const char* key) { return V_Localization::GetTextLang(key); };
  if (Favour::MendsShip()) return FillPlaceholder(words("repair_free"), 0, words("conf_title_10"));
  int missing = CrewCount::FreeBerths(), wounded = CrewCount::Wounded();
  // Until he has been told about the crew, the advice stays empty, which also hides its board.
  if (missing + wounded == 0 || !Introductions::Knows(Topic::Crew)) return "";
  std::string tavern = missing > 0 && !Berths::HasMenAshore() ? NearestTown::With(NearestTown::Tavern) : "";
  // The tavern comes first, since its name takes the second placeholder from the number of
  // wounded. With 4 missing, 2 wounded and no tavern to name, the text is repair_both with 4 and
  // 2; with a tavern it is repair_men_elsewhere with 4 and its name.
  const char* key = !tavern.empty() ? "repair_men_elsewhere"
                    : wounded == 0  ? "repair_men"
                    : missing == 0  ? "repair_wounded"
                                    : "repair_both";
  return FillPlaceholder(FillPlaceholder(words(key), 0, ToText(missing)), 1,
                         tavern.empty() ? ToText(wounded) : tavern);
}

// Where her bow points to the card, she lies above it and farther aside.
Vec2 RoomForBow() {
  constexpr Vec2 most{-0.11f, 0.06f};  // of the picture
  if (!MyShip() || !V_camera::CurCamera) return {};
  const Vec3 bow = MyShip()->Owner().Rotation() * -Forward;
  // A bow that points straight to the right of the picture gives the full shift of -0.11 and 0.06,
  // and one halfway there -0.055 and 0.03. To the left the product is negative and is cut to 0, so
  // she stays in place.
  return most * std::max(Dot(bow, V_camera::CurCamera->Owner().Rotation() * Right), 0.0f);
}

}  // namespace

void Services_Repair::Fields(FieldList& f) {
  f.Content("RepairVal", &Services_Repair::RepairVal);
  f.Content("Pricing_Perc", &Services_Repair::Pricing_Perc);
  f.Content("Pricing_Piastr", &Services_Repair::Pricing_Piastr);
  f.Content("Hull", &Services_Repair::Hull);
  f.Content("Sails", &Services_Repair::Sails);
  f.Content("MendedHull", &Services_Repair::MendedHull);
  f.Content("MendedSails", &Services_Repair::MendedSails);
  f.Content("Advice", &Services_Repair::Advice);
  f.Game("RepairPrice", &Services_Repair::RepairPrice);
  f.Operation("ProgerssbarChanging", &Services_Repair::ProgerssbarChanging);
  f.Operation("Repair_Act_Btn", &Services_Repair::Repair_Act_Btn);
}

void Services_Repair::OnEnabled() {
  ProgerssbarChanging();
  V_Localization::LanguageChanged.Add(this, [this] { ProgerssbarChanging(); });
}

void Services_Repair::OnDisabled() {
  V_Localization::LanguageChanged.Remove(this);
  if (!V_camera::IsShipOnStage()) V_camera::stage = {{0, 0}, {1, 1}};
}

void Services_Repair::ProgerssbarChanging() {
  // Without a ship the card keeps its last values, and the notes for OnLate stay as they were.
  if (!MyShip()) return;
  const ShipState& ship = *MyShip();
  const SaveDataProfile& profile = *SavesManager::Profile();
  float percent = RepairVal->Value();
  shownDamage = DamageOf(ship);
  shownGold = profile.piastresAmount;
  shownMissing = CrewCount::MissingMen();
  RepairPrice = PriceOf(shownDamage, GetDifficulty(), percent);
  Pricing_Perc->SetText(ToText(RoundEven(percent)) + Culture::device.percent);
  Pricing_Piastr->SetText(Int32Extensions::ToStringWithThousands(RepairPrice));
  Pricing_Piastr->color = profile.IsEnoughPiastres(RepairPrice, false) ? Affordable : TooDear;
  ShowPool(*Hull, *MendedHull, ship.case_HP, ship.Max_HP_case, percent);
  ShowPool(*Sails, *MendedSails, ship.parus_HP, ship.Max_HP_parus, percent);
  Advice->SetText(WhatElseHelps());
  Advice->Owner().Parent()->SetActive(!Advice->Text().empty());
}

// The crew mends her too, and gold and men come and go. Of men he hears as soon as it is their turn: who
// comes from a fight or a page is never free when he arrives. Where he is mended for nothing, that stands in
// their place.
void Services_Repair::OnLate() {
  bool isNew = !Introductions::Knows(Topic::Crew) && shownMissing > 0 && !Favour::MendsShip();
  // If Tell returns false the topic isn't marked here, so the next call tries again. The redraw is
  // needed because the advice depends on what he knows, which the comparison below doesn't notice.
  if (isNew && Introductions::Tell(Topic::Crew)) {
    CrewCount::Refresh();
    ProgerssbarChanging();
  }
  // The ship is tested first, because DamageOf needs one.
  bool isOld = MyShip() &&
               (DamageOf(*MyShip()) != shownDamage || SavesManager::Profile()->piastresAmount != shownGold ||
                CrewCount::MissingMen() != shownMissing);
  if (isOld) ProgerssbarChanging();
  if (!V_camera::IsShipOnStage()) V_camera::stage = {RoomForBow(), {1, 1}};
}

void Services_Repair::Repair_Act_Btn() {
  // Only the percentage is handed over, not the RepairPrice on the card, which is just the amount
  // last shown.
  Repair(RepairVal->Value());
  ProgerssbarChanging();
}
