#pragma once

#include <string_view>

// By the index of its counter in the profile.
enum class Achievement {
  Manuevers,
  Legends,
  Oscars,
  Forts,
  Piastres,
  FractionRating,
  RamKills,
  Boarding,
  PoisonedAspid,
  TeamRecover,
  LeviathanDeaths,
  Multiplayer,
  Tutor,
  Tornados,
  MeetDev,
  DlcLanging,
  DlcChina,
  Doctor,
  CreatureProtector,
  Deceiver,
  Saint,
  Maestro,
  Tricky,
  Wukong,
};

// By these, people who write content know them: `achieve saint` in a script, and the picture achievements/saint.
struct AchievementName {
  std::string_view name;
  Achievement value;
};
inline constexpr AchievementName AchievementNames[] = {
    {"manoeuvres", Achievement::Manuevers},
    {"legends", Achievement::Legends},
    {"oscars", Achievement::Oscars},
    {"forts", Achievement::Forts},
    {"gold", Achievement::Piastres},
    {"regard", Achievement::FractionRating},
    {"rams", Achievement::RamKills},
    {"boarding", Achievement::Boarding},
    {"poison", Achievement::PoisonedAspid},
    {"crew", Achievement::TeamRecover},
    {"leviathans", Achievement::LeviathanDeaths},
    {"multiplayer", Achievement::Multiplayer},
    {"academy", Achievement::Tutor},
    {"waterspouts", Achievement::Tornados},
    {"makers", Achievement::MeetDev},
    {"landings", Achievement::DlcLanging},
    {"far-east", Achievement::DlcChina},
    {"doctor", Achievement::Doctor},
    {"creatures", Achievement::CreatureProtector},
    {"deceiver", Achievement::Deceiver},
    {"saint", Achievement::Saint},
    {"maestro", Achievement::Maestro},
    {"tricky", Achievement::Tricky},
    {"wukong", Achievement::Wukong},
};
