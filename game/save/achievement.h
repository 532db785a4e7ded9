#pragma once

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

// What the profile counts behind them, and nobody wins. 28 was the crew's morale in earlier games.
struct FurtherCounters {
  static constexpr int WaterspoutsSeen[] = {24, 25};  // of the two of each sea
  static constexpr int BestInArena[] = {26, 27, 29};  // the captain's best scores, the highest first
};

// In the order of their values. The names by which content knows them: `achieve saint` in a script, and the
// picture achievements/saint.
struct AchievementName {
  const char* name;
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

constexpr const char* NameOf(Achievement achievement) {
  return AchievementNames[static_cast<int>(achievement)].name;
}
