#include "game/onfoot/captain_choice.h"

#include <algorithm>
#include <string>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/captains_pistol.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/pistol_select.h"
#include "game/save/saves_manager.h"

static const ComponentClass<CaptainChoice, BaseWindow> registered("CaptainChoice");

namespace {

constexpr int SecondCaptain = 356;  // her place in the catalogue

std::string lastPistol;

CaptainsPistol& Belt() { return *CaptainOnFoot::Singletone->Get<CaptainsPistol>(); }

// The last one first. Some errands allow none.
std::vector<const PistolData*> Pistols() {
  Ref<AbstractExploreLogic> mission = Explore::Singletone->exploreLogic;
  if (mission && !mission->canUsePistol) return {};
  std::vector<const PistolData*> all = Belt().Choice();
  std::ranges::stable_partition(all, [](const PistolData* pistol) { return pistol->id == lastPistol; });
  return all;
}

// Who has one or none is not asked.
const PistolData* OnlyPistol() {
  std::vector<const PistolData*> all = Pistols();
  return all.empty() ? nullptr : all[0];
}

}  // namespace

void CaptainChoice::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Shared("lastPistol", &lastPistol);
  f.Content("SwitchPers", &CaptainChoice::SwitchPers);
  f.Content("UI_PistolsPanel", &CaptainChoice::UI_PistolsPanel);
  f.Content("pistols", &CaptainChoice::pistols);
  f.Operation("SwitchPlayer", &CaptainChoice::SwitchPlayer);
}

void CaptainChoice::Ask() {
  bool isAccompanied =
      SavesManager::Profile()->GetTowarCountUNIVERSAL(SecondCaptain, SaveDataProfile::Hold) > 0;
  if (!isAccompanied) CaptainOnFoot::WOMAN_PERS = false;
  CaptainOnFoot::Singletone->SwitchCaptainAppereance();
  if (!isAccompanied && Pistols().size() < 2) return Belt().SelectPistol(OnlyPistol());
  singleton->SwitchPers->SetActive(isAccompanied);
  singleton->UI_PistolsPanel->SetActive(false);
  singleton->ComeUp();
  if (!isAccompanied) singleton->AskForPistol();
}

void CaptainChoice::SwitchPlayer(bool toWoman) {
  CaptainOnFoot::WOMAN_PERS = toWoman;
  CaptainOnFoot::Singletone->SwitchCaptainAppereance();
  AskForPistol();
}

void CaptainChoice::AskForPistol() {
  std::vector<const PistolData*> choice = Pistols();
  if (choice.size() < 2) return SelectPistol(OnlyPistol());
  SwitchPers->SetActive(false);
  UI_PistolsPanel->SetActive(true);
  for (int i = 0; i < pistols.Count(); ++i) {
    bool isThere = i < static_cast<int>(choice.size());
    pistols[i]->Owner().SetActive(isThere);
    if (isThere) pistols[i]->Init(*choice[static_cast<size_t>(i)]);
  }
}

void CaptainChoice::SelectPistol(const PistolData* choose) {
  if (choose) lastPistol = choose->id;
  Belt().SelectPistol(choose);
  BaseWindow::Close();
}

void CaptainChoice::Close() {
  if (SwitchPers->IsActive()) return AskForPistol();
  pistols[0]->IconOnClick();
}

void CaptainChoice::Dismiss() {
  if (singleton && singleton->IsOpened()) singleton->BaseWindow::Close();
}
