/*
 * Holds a fixed table with one row for each kind of treasure landing, and hands it out whole
 * through All or one row at a time through Current. The rows are constants that last as long as
 * the program, so callers may keep the references they get.
 */
#include "game/onfoot/landing_kinds.h"

#include <algorithm>
#include <iterator>

#include "game/save/profile_records.h"

namespace {

using enum ExploreLevelName;

constexpr auto Alone = LandingKind::None, Crew = LandingKind::Crew, Village = LandingKind::Village;

// clang-format off
constexpr LandingKind kinds[] = {
    //                                              guards  seconds   knives  barrels saws   bushes
    {TheSealOfDeath,   "TheSealOfDeath",   Alone,   14, 23, 130,     {1, 3,   1, 3,   0.2f,  0.3f}},
    {ThePirateCamp,    "ThePirateCamp",    Crew,    0, 0,   90,      {0, 2,   0, 2,   0,     0.6f}},
    {TheFieryPaths,    "TheFieryPaths",    Alone,   8, 12,  240,     {2, 3,   4, 6,   0.75f, 0.35f}},
    {TheValleyOfDeath, "TheValleyOfDeath", Alone,   3, 5,   90,      {8, 11,  1, 2,   1,     0.7f}},
    {SwordsAndPincers, "SwordsAndPincers", Alone,   6, 13,  120,     {1, 3,   0, 0,   0.1f,  0.7f}},
    {TheForsakenTown,  "TheForsakenTown",  Alone,   14, 19, 100,     {0, 0,   0, 3,   0,     0.6f}},
    {TheBesiegedTown,  "TheBesiegedTown",  Village, 0, 0,   430,     {0, 0,   1, 3,   0,     0}},
    {TheSecretFort,    "TheSecretFort",    Crew,    0, 0,   150,     {0, 2,   1, 3,   0.3f,  0.2f}},
};
// clang-format on

static_assert(std::size(kinds) == SaveDataAchievements::LandingKinds,
              "each kind has a row here, and is counted in SaveDataAchievements::LandingKinds");

}  // namespace

std::span<const LandingKind> LandingKind::All() { return kinds; }

// Searches the rows by name, so their order in the table does not matter here.
// Landings::Level_Type has to name a kind that has a row before this is called, and
// ExploreLevelName::None has none.
const LandingKind& LandingKind::Current() {
  return *std::ranges::find(kinds, Landings::Level_Type, &LandingKind::name);
}
