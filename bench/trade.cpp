#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "bench/first_sight.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/trade/ui_hold.h"
#include "game/ui/hud/new_ui_aditional.h"

// What it costs to open the window of goods with 350 stacks aboard, to change its tab, and to open the
// equipment screen: of the ten frames that follow the longest, against an ordinary one before. Processor time
// of the game's thread.

namespace {

constexpr int Stacks = 350, Tabs = 6;

void FillHold() {
  SaveDataProfile& profile = *SavesManager::Profile();
  List<int> goods;
  for (const Tovar& one : TowarListLoad::singletone->Tovars)
    if (one._Type <= KOR_global::SlotType::Canonballs && one._ID != "Reserve") goods.push_back(one._SysIndex);
  for (int i = 0, stack = 0; i < Stacks; ++stack) {
    if (profile.itemCount[stack] > 0) continue;
    profile.itemProduct[stack] = goods[i % goods.Count()];
    profile.itemCount[stack] = ++i;
    profile.itemWhere[stack] = SaveDataProfile::Hold;
  }
}

// Prints an ordinary frame, the one that opens the window, one for each further tab, and that of the
// equipment.
int Trade() {
  if (!OpenSea()) return 1;
  FillHold();
  for (int i = 0; i < 300; ++i) ShowFrame();
  std::printf("%f\n", LongestAfter([] {}));
  std::printf("%f\n", LongestAfter([] { NEW_UI_aditional::singletne->onHoldPointUP(0); }));
  for (int tab = 2; tab <= Tabs; ++tab)
    std::printf("%f\n", LongestAfter([tab] { UI_Hold::singletne->SelectCategory(tab); }));
  UI_Hold::singletne->CloseHold();
  std::printf("%f\n", LongestAfter([] { ConfigPanel::Singleton->CallEquipment(); }));
  Window::Close();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  if (count > 1) return Trade();
  auto least = LeastOfRuns<2 + Tabs>(arguments[0]);
  double dearestTab = *std::max_element(least.begin() + 2, least.end() - 1);
  std::printf("with %d stacks aboard, beyond an ordinary frame of %.2f ms:\n", Stacks, least[0]);
  std::printf("  %.2f ms to open the window\n  %.2f ms to change its tab\n  %.2f ms to open the equipment\n",
              least[1] - least[0], dearestTab - least[0], least.back() - least[0]);
}
