#pragma once

// All that a lesson can lock, or make easier. Rooms that keep such a switch under a name of their own refer
// to it here. `locks = {}` frees everything at once.
struct Locks {
  // ---- the ship
  bool isDisabledShipRotation = false, isDisabledShipSails = false;
  bool isDisabledPointToSwim = false;  // a tap on the water leads her nowhere
  bool isDisabledShipRam = false;
  bool isLockedMyShipHP = false;  // she is kept afloat

  // ---- her guns, and what else helps in a fight
  bool isDisabledShooting = false, isDisabledAutoShoot = false, isDisabledCannonRotation = false;
  bool isDisabledAmmunitionSwitch = false, isDisabledAdditionalCannons = false;
  bool isDisabledArtefact = false, isDisabledAbordage = false;

  // ---- her enemies
  bool isDisabledEnemyShipSpawning = false;  // nobody comes by himself
  bool isDisabledEnemyFiring = false;
  bool isSearchAreaIncreased = false;  // they see farther
  // These points of theirs do not fall to nothing.
  bool isLockedEnemyShipCaseHP = false, isLockedEnemyShipParusHP = false, isLockedEnemyShipTeamHP = false;

  // ---- on foot
  bool isLockedMyCaptainHP = false;  // he cannot be hurt
  bool isLockExitArea = false;       // nor leave

  // ---- the sea around her
  bool isDisabledWindChanging = false, isDisabledRainAndWind = false, isDisabledTornado = false;
  bool isDisabledOpenWorldResourcesLoading = false;  // no coast and no place comes or goes
  bool isDisabledMapMovement = false;

  // ---- the eye
  bool isDisabledSpyGlass = false, isDisabledZoom = false;
  bool isDisabledFreeCamera = false, isDisableFirstPersonMode = false;

  // ---- windows and hints
  bool isDisabledBackButton = false, isDisabledJournalCall = false;
  bool isDisabledMenuSettings = false;  // no pause menu for who leaves the game for a moment
  bool isDisabledHintHP = false, isDisabledHintMorale = false;

  // ---- what goes on behind all that
  bool isDisabledEvents = false;  // scripts speak to nobody
  bool isDisabledSave = false, isDisabledAnalytics = false;
  bool isLockedIntestitialAdsInTutorial = false, isLockedIntestitialTimerReset = false;
  bool isIgnoreDisableSpeedUpInRoom = false;  // he may hurry though others are there

  bool operator==(const Locks&) const = default;
};

inline Locks locks;
