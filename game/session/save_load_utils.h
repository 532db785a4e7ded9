#pragma once

#include <string>

#include "engine/base/math.h"
#include "game/core/locks.h"

struct IncomingGame;
struct SaveDataEvents;
struct SaveDataProfile;

// What a save or a load is about.
struct SaveParts {
  bool settings = false;
  bool base = false;    // the profile
  bool map = false;     // the ship's place and the fog of the present sea
  bool quests = false;  // the progress of the events

  bool Any() const { return settings || base || map || quests; }
  void Add(SaveParts more);
  // "True,False,True,True", for the log.
  std::string Print(const char* separator) const;
};

// Decides when the game is saved, and brings a loaded game into the running scene. Everybody else asks
// V_Core.
class SaveLoadUtils {
 public:
  // While a load, a lesson or a preview has a game in the scene that is not the player's, only settings are
  // saved.
  static inline bool& isDisabledSave = locks.isDisabledSave;
  // A quest is being previewed: leaving the game saves nothing.
  static inline bool isDisabledSavePreviewQuest = false;

  // With a "/" at its end.
  static const std::string& SaveDirectory();
  // Makes the folder, if one is named.
  static std::string GetPersistentFilePath(const std::string& fileName, const std::string& folder = "");

  // ---- saving (save_load_utils.cpp)

  // Only marks them: the frame may be in the midst of a deal. The disk gets them at most once a second.
  static void Save(SaveParts parts);
  // With all that is marked, as it is now.
  static void SaveAtOnce(SaveParts parts);
  static void NoteSea();
  // For the core, at the end of each frame: takes what is marked, as it is now.
  static void NoteWhatIsDue();
  // For the core, when the second is over.
  static void WriteWhatWaits();
  // Whether a new game could take the place of the saved one now.
  static bool CanSaveProgress();
  // All parts. True when the disk holds the running game.
  static bool SaveAndWait();
  // Puts the installed game in the place of the saved one, with no sea explored, and waits for the disk.
  // False when the saved game is still the old one.
  static bool SaveAsNewGame();
  static void DeleteMapFiles();

  // ---- loading (load.cpp)

  static void Load(SaveParts parts);
  // The fog of the present sea. Gives the ship's place on it: x and z.
  static Vec2 LoadMap();
  static void AfterLoadSetup(SaveParts loaded, Vec2 shipPlace);
  // Puts it in the place of the running game and of the saved one, which becomes a backup. When it is no game
  // that can be played, that is an error, and both are as they were.
  static void Install(IncomingGame game);
  // As he was before a lesson. Nothing is read.
  static void PutBack(const SaveDataProfile& captain);

  // ---- the events (event_progress.cpp)

  static SaveDataEvents GetEventsSaveData();
  static void RecountAllCompletedLegends();

 private:
  static SaveParts WhatMayBeSaved(SaveParts parts);
  static bool IsGameSound();
  static void OnAfterLoad(SaveParts loaded);
  static void TryOut(const IncomingGame& game);

  static inline bool isTryingOut = false;  // the game in the scene may yet prove broken
};
