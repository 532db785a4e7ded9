#pragma once

#include "engine/base/list.h"
#include "game/ui/base_window.h"

class PistolSelect;
struct PistolData;

// Asks who fights, when there are two captains aboard, and once with which pistol.
class CaptainChoice : public BaseWindow {
 public:
  static inline Ref<CaptainChoice> singleton;

  Ref<Object> SwitchPers, UI_PistolsPanel;  // the two questions
  List<Ref<PistolSelect>> pistols;

  // What there is no choice of is not asked.
  static void Ask();
  void SelectPistol(const PistolData* choose);
  // Who goes on deck without the captain's word, as when a game is loaded.
  static void Dismiss();

  static void Fields(FieldList& f);
  void OnCreated() override { singleton = this; }
  // Nobody goes on deck without a word: back takes what stands first.
  void Close() override;

 private:
  void SwitchPlayer(bool toWoman);
  void AskForPistol();
  void Take(const PistolData* pistol);
};
