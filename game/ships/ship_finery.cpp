// What a ship shows off with: its flags, and its five kinds of ornaments.

#include "engine/picture/particles.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/v_flag.h"

// ---- flags

// A faction's hostile kinds fly its own flag.
static int TileOfFlag(int index) { return index < 300 ? index % 100 : index - 300; }

// One routine serves both flags: `flown` refers to either FracIndex or FlagIndex, so the test for
// "no change" and the store act on the same field. A ship without guns, a negative number or a
// repeated number changes nothing. For 205 the field keeps 205, while the flag shows tile 5.
void ShipState::SetFlag(int index, bool frac) {
  constexpr int factionFlag = 1;
  int& flown = frac ? FracIndex : FlagIndex;
  if (!HasGuns() || index < 0 || index == flown) return;
  flown = index;
  int tile = TileOfFlag(index);
  if (frac && is_Me) ShipNews::ColoursChanged.Raise(tile);
  // Element 1 takes the faction's flag and the other elements follow FlagIndex, because the
  // comparison with `frac` lets through just one of these two groups per call.
  for (int i = 0; i < FlagsArray.Count(); ++i)
    if (FlagsArray[i] && (i == factionFlag) == frac) FlagsArray[i]->SetFlag(tile);
}

// ---- ornaments

static bool Has(const List<Ref<Object>>& ornaments, int index) {
  return index >= 0 && index < ornaments.Count() && ornaments[index];
}

// Shows the ornament at `index` and hides the rest; -1 or a number past the end hides them all. On
// a computer's ship the first choice is final, since the ornaments not picked are destroyed.
void Ship::SetDecor(const List<Ref<Object>>& ornaments, int& worn, int index) {
  if (index == worn) return;
  worn = index;
  for (int i = 0; i < ornaments.Count(); ++i) {
    if (!ornaments[i]) continue;
    ornaments[i]->SetActive(i == index);
    // The computer's captains never change their minds.
    if (i != index && is_AI && !is_Me) World::Destroy(ornaments[i]);
  }
}

void Ship::SetAllDecor(int nose, int bort, int aura, int water, int patch) {
  SetDecor_Nose(nose);
  SetDecor_Bort(bort);
  SetDecor_Aura(aura);
  SetDecor_Water(water);
  SetDecor_Patch(patch);
}

// Slots of other kinds have no list of ornaments here, so they accept an index from 0 up.
bool Ship::IsDecorAvailableForShip(KOR_global::SlotType type, int index) const {
  using enum KOR_global::SlotType;
  switch (type) {
    case decor_aura:
      return Has(Decor_AURA, index);
    case decor_water:
      return Has(Decor_WATR, index);
    case decor_patch:
      return Has(Decor_PTCH, index);
    case decor_nose:
      return Has(Decor_NOSE, index);
    case decor_bort:
      return Has(Decor_BORT, index);
    default:
      return index >= 0;
  }
}

void Ship::ClearPFX_caller() {
  if (!Now::Spectator()) Later::After(0.1f, {this, [this] { ClearPatchPFX(); }});
}

void Ship::ClearPatchPFX() {
  Ref<Ship> mine = B_Core::MyShip;
  if (!mine || mine->LockSetDecor || !Has(Decor_PTCH, mine->DecoInx_Path)) return;
  for (const Ref<ParticleSystem>& trail : Decor_PTCH[mine->DecoInx_Path]->GetAllBelow<ParticleSystem>())
    trail->Clear();
}
