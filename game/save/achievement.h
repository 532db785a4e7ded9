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
