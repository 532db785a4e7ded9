#include "game/onfoot/landing_kinds.h"

#include <algorithm>

namespace {

using enum ExploreLevelName;

constexpr auto Alone = LandingKind::None, Crew = LandingKind::Crew, Village = LandingKind::Village;

// clang-format off
constexpr LandingKind kinds[] = {
    //                         guards   knives  barrels  saws   bushes
    {TheSealOfDeath,   Alone,   14, 23, {1, 3,   1, 3,   0.2f,  0.3f}},
    {ThePirateCamp,    Crew,    0, 0,   {0, 2,   0, 2,   0,     0.6f}},
    {TheFieryPaths,    Alone,   8, 12,  {2, 3,   4, 6,   0.75f, 0.35f}},
    {TheValleyOfDeath, Alone,   3, 5,   {8, 11,  1, 2,   1,     0.7f}},
    {SwordsAndPincers, Alone,   6, 13,  {1, 3,   0, 0,   0.1f,  0.7f}},
    {TheForsakenTown,  Alone,   14, 19, {0, 0,   0, 3,   0,     0.6f}},
    {TheBesiegedTown,  Village, 0, 0,   {0, 0,   1, 3,   0,     0}},
    {TheSecretFort,    Crew,    0, 0,   {0, 2,   1, 3,   0.3f,  0.2f}},
};
// clang-format on

}  // namespace

std::span<const LandingKind> LandingKind::All() { return kinds; }

const LandingKind& LandingKind::Current() {
  return *std::ranges::find(kinds, Landings::Level_Type, &LandingKind::name);
}
