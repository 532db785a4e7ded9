#include "game/onfoot/explore_landing_totems.h"

#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/landing_chests.h"
#include "game/onfoot/totems_mission_additional_data.h"

static const ComponentClass<ExploreLandingTotems, AbstractExploreLogic> registered("ExploreLandingTotems");

namespace {

using enum ExploreLevelName;
constexpr ExploreLevelName Kinds[] = {TheSealOfDeath,   ThePirateCamp,   TheFieryPaths,   TheValleyOfDeath,
                                      SwordsAndPincers, TheForsakenTown, TheBesiegedTown, TheSecretFort};

std::string Number() { return ToText(static_cast<int>(Explore::Level_Type)); }

}  // namespace

void ExploreLandingTotems::Fields(FieldList& f) {
  AbstractExploreLogic::Fields(f);
  f.Shared("Winner", &Winner);
  f.Shared("LandQwestKeys", &LandQwestKeys);
  f.Shared("LandQwestWaves", &LandQwestWaves);
  f.Shared("LandFortHP", &LandFortHP);
}

void ExploreLandingTotems::Furnish(Object& mainland) {
  Winner = false;
  LandQwestKeys = LandQwestWaves = 0;
  LandFortHP = 100;
  Explore::Level_Type = Kinds[Chance::encounters.Range(0, static_cast<int>(std::size(Kinds)))];
  TotemsMissionAdditionalData& land = *mainland.Get<TotemsMissionAdditionalData>();
  int kind = static_cast<int>(Explore::Level_Type);
  land.LevelTYPE[kind]->SetActive(true);
  land.CentralBG[Chance::encounters.Range(0, land.CentralBG.Count())]->SetActive(true);
  land.DrawBridges(kind);
  LandingChests::LayOut(mainland);
}

void ExploreLandingTotems::Populate(Object&) { escaper = World::Find("EscapeLand"); }

bool ExploreLandingTotems::IsDone(bool hasFallen) const { return Winner && !hasFallen; }
std::string ExploreLandingTotems::PageText() const { return "Land_Win_" + Number(); }
std::string ExploreLandingTotems::PageTitle() const { return "Land_Title_" + Number(); }
