/*
 * Fills the card for whatever stands between the hairs while the glass is in use. Each frame it
 * looks for a ship first, then for a thing with a NamedByGlass, and failing both it puts the
 * advice in the card's place. A ship gathers revelation, ShipReport says what may be told of her,
 * and the card is redrawn only if that differs from what shown remembers. The two other ways empty
 * shown, so the next ship is drawn afresh.
 */
#include "game/ui/hud/zoom_info.h"

#include <cmath>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/extensions.h"
#include "game/core/v_math.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/ui/v_notify.h"

static const ComponentClass<Zoom_Info> registered("Zoom_Info");

// Whatever floats and is no ship of the sea, such as a fishing boat: the glass tells what it is.
class NamedByGlass : public Component {
 public:
  // A key for V_Localization, not the words themselves.
  std::string text;

  static void Fields(FieldList& f) { f.Content("text", &NamedByGlass::text); }
};
static const ComponentClass<NamedByGlass> registeredNamed("NamedByGlass");

namespace {

// From the middle to a hair, in screen widths.
constexpr float HalfBand = 0.09f;
constexpr float RevelationPerSecond = 3.2f;

// Only the width counts: a thing far above or below the middle passes too. The test of z keeps out
// what lies behind the camera, which could otherwise land in the band.
bool IsBetweenHairs(const Object& thing) {
  const Vec3 seen = V_math::WorldToScreenPos(thing.Position());
  return seen.z > 0 && std::abs(seen.x) < HalfBand;
}

// Takes the first that fits in the order of AllShips, which need not be the nearest.
Ref<ShipState> ShipBetweenHairs() {
  for (const Ref<ShipState>& ship : AllShips())
    if (ship && !ship->is_Me && ship->Owner().IsActive() && IsBetweenHairs(ship->Owner())) return ship;
  return {};
}

// The nearest one: those far off are too small to be told from each other.
Ref<NamedByGlass> NamedBetweenHairs() {
  // Both the farthest reach and the best so far. With things at 12, 14 and 9, all between the
  // hairs, 12 is taken, 14 skipped, and 9 replaces 12. At 16 or more nothing is found.
  float nearest = 16;
  Ref<NamedByGlass> found;
  for (NamedByGlass& thing : World::All<NamedByGlass>()) {
    const float away = (thing.Owner().Position() - Camera::Main()->Owner().Position()).Length();
    if (away >= nearest || !IsBetweenHairs(thing.Owner())) continue;
    nearest = away;
    found = thing;
  }
  return found;
}

void MarkWeakAreas(ShipState& ship) {
  ship.Spoted_weak_areas = true;
  if (ship.MyMarker) ship.MyMarker->Get<SeaMarker>()->WeakSign->SetActive(true);
}

// None for what the glass does not see.
Asset<Sprite> IconOfLoot(int goods) {
  // Asked before the sign is looked at, so the chest gets its picture whatever its number.
  // Anything else from 0 up is a place in Tovars.
  if (goods == Loot::PiastresChest) return V_Notify::singletone->Piastr_Icon;
  if (goods < 0) return {};
  return ConfigPanel::GetIconTovar(&TowarListLoad::singletone->Tovars[goods]);
}

// What a harbour pays for her, if he boards her. Towers and beasts are nobody's to keep.
std::string WorthOf(const ShipState& ship) {
  bool canBeKept = !ship.IsTower && !ship.IsNamed() && ship.MyShootPointCount > 0 && ship.ParamsLink;
  const Tovar* trophy = canBeKept ? Spoils::TrophyOf(*ship.ParamsLink) : nullptr;
  if (!trophy) return "";
  // The line break belongs to the answer, so a ship without a price leaves no blank line.
  return "\n" + NamedValue(V_Localization::GetTextLang("prize_worth"),
                           Int32Extensions::ToStringWithThousands(trophy->_Price_SELL));
}

}  // namespace

void Zoom_Info::Fields(FieldList& f) {
  f.Content("Card", &Zoom_Info::Card);
  f.Content("Advice", &Zoom_Info::Advice);
  f.Content("InfoText", &Zoom_Info::InfoText);
  f.Content("InfoText_artef", &Zoom_Info::InfoText_artef);
  f.Content("InfoText_goods", &Zoom_Info::InfoText_goods);
  f.Content("ArtefOutput", &Zoom_Info::ArtefOutput);
  f.Content("GoodsOutput", &Zoom_Info::GoodsOutput);
  f.Content("WeakAreasNote", &Zoom_Info::WeakAreasNote);
}

void Zoom_Info::OnFrame() {
  if (!NewControlling::zoom) return;
  Ref<ShipState> ship = ShipBetweenHairs();
  if (!ship) {
    Ref<NamedByGlass> other = NamedBetweenHairs();
    return other ? ShowName(V_Localization::GetTextLang(other->text)) : ShowNoShip();
  }
  // Counted by time, not by frames: half a second adds 1.6. It is kept on the ship, and nothing
  // here takes it back when she slips out.
  ship->ZoomInfoRevelation += Time::Frame() * RevelationPerSecond;
  Shown now{ship, ShipReport::Of(*ship, ConfigPanel::__ScanPARAMS, ConfigPanel::__ScanSpeed),
            V_Localization::Language()};
  // Stores the new state and compares the old one in a single step. The language is part of it, so
  // changing it rewrites the card though the report is the same.
  if (std::exchange(shown, now) == now) return;
  if (now.report.knowsColours) ship->EnableShipMarker();
  if (now.report.knowsWeakAreas) MarkWeakAreas(*ship);
  Show(*ship, now.report);
}

void Zoom_Info::ShowNoShip() {
  shown = {};
  Card->SetActive(false);
  Advice->SetActive(true);
}

void Zoom_Info::ShowName(const std::string& name) {
  shown = {};
  Card->SetActive(true);
  Advice->SetActive(false);
  InfoText->SetText(name);
  for (const Ref<Object>& more : {WeakAreasNote, InfoText_artef, InfoText_goods}) more->SetActive(false);
}

void Zoom_Info::Show(const ShipState& ship, const ShipReport& report) {
  Card->SetActive(true);
  Advice->SetActive(false);
  InfoText->SetText(report.Text(ship) + (report.points ? WorthOf(ship) : ""));
  WeakAreasNote->SetActive(report.knowsWeakAreas);
  InfoText_artef->SetActive(report.showsArtefacts);
  InfoText_goods->SetActive(report.showsGoods);
  if (report.showsArtefacts) ShowArtefacts(ship);
  if (report.showsGoods) ShowGoods(ship);
}

void Zoom_Info::ShowArtefacts(const ShipState& ship) {
  for (int slot = 0; slot < ArtefOutput.Count(); ++slot) {
    // Goes by the pictures: with five of them and three slots, the last two get null.
    const Tovar* artefact = slot < ship.ArtefactSlotCount() ? ship.ArtefactTovar[slot] : nullptr;
    ConfigPanel::SetIconTovar(artefact, ArtefOutput[slot], false);
  }
}

void Zoom_Info::ShowGoods(const ShipState& ship) {
  int rows = ship.LootLink ? ship.LootLink->TowarIndex.Count() : 0, filled = 0;
  for (int row = 0; row < rows && filled < GoodsOutput.Count(); ++row) {
    if (!ship.IsLootRolled(row)) continue;
    // Only goods with a picture take a place. If rows 0, 2 and 3 were rolled and 2 has none, rows
    // 0 and 3 fill the first two pictures.
    if (Asset<Sprite> icon = IconOfLoot(ship.LootLink->TowarIndex[row]))
      GoodsOutput[filled++]->SetSprite(icon);
  }
  for (int i = 0; i < GoodsOutput.Count(); ++i) GoodsOutput[i]->Owner().SetActive(i < filled);
}
