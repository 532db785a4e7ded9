/*
 * Settles who goes on deck and with which pistol, and opens the window only for what is still
 * undecided. Ask applies the captain first, then hands a settled pistol straight to the belt or
 * brings up a question; the one about the captain leads on to the one about the pistol. The answer
 * is kept in the preferences together with the pistol fitted at the time.
 */
#include "game/onfoot/captain_choice.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/data/preferences.h"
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

CaptainsPistol& Belt() { return *CaptainOnFoot::Singletone->Get<CaptainsPistol>(); }

// The fitted one first. Some errands allow none.
std::vector<const PistolData*> Pistols() {
  Ref<AbstractExploreLogic> mission = Explore::Singletone->exploreLogic;
  if (mission && !mission->canUsePistol) return {};
  std::vector<const PistolData*> all = Belt().Choice();
  // Stable, so the others keep their order. SettledPistol and Close rely on the fitted one being
  // first.
  std::ranges::stable_partition(all, [](const PistolData* pistol) { return pistol == Belt().Fitted(); });
  return all;
}

// He is asked once. What he has chosen stays with him until he fits another one.
constexpr const char *Chosen = "pistol", *FittedThen = "pistol-fitted";

void Remember(const PistolData& pistol) {
  Preferences::SetText(Chosen, pistol.id);
  Preferences::SetText(FittedThen, Belt().Fitted()->id);
  Preferences::Save();
}

// Nothing when he has to choose.
std::optional<const PistolData*> SettledPistol() {
  std::vector<const PistolData*> all = Pistols();
  // A null pistol is an answer too: he goes without one. Only an empty optional means that he has
  // to be asked.
  if (all.size() < 2) return all.empty() ? nullptr : all[0];
  if (!Preferences::Has(Chosen)) return {};
  // Another one has been fitted since, and replaces the choice: if he chose A while B was fitted
  // and now C is, C is remembered and taken.
  if (Preferences::GetText(FittedThen) != all[0]->id) Remember(*all[0]);
  for (const PistolData* pistol : all)
    if (pistol->id == Preferences::GetText(Chosen)) return pistol;
  // The chosen one is no longer among them, so he is asked again.
  return {};
}

}  // namespace

void CaptainChoice::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("SwitchPers", &CaptainChoice::SwitchPers);
  f.Content("UI_PistolsPanel", &CaptainChoice::UI_PistolsPanel);
  f.Content("pistols", &CaptainChoice::pistols);
  f.Operation("SwitchPlayer", &CaptainChoice::SwitchPlayer);
}

void CaptainChoice::Ask() {
  bool isAccompanied =
      SavesManager::Profile()->GetTowarCountUNIVERSAL(SecondCaptain, SaveDataProfile::Hold) > 0;
  // Without her aboard, an earlier choice of her must not linger, and it has to go before the
  // appearance is switched.
  if (!isAccompanied) CaptainOnFoot::WOMAN_PERS = false;
  CaptainOnFoot::Singletone->SwitchCaptainAppereance();
  auto pistol = SettledPistol();
  if (!isAccompanied && pistol) return Belt().SelectPistol(*pistol);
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
  if (auto pistol = SettledPistol()) return Take(*pistol);
  std::vector<const PistolData*> choice = Pistols();
  SwitchPers->SetActive(false);
  UI_PistolsPanel->SetActive(true);
  for (int i = 0; i < pistols.Count(); ++i) {
    // Icons without a pistol are hidden, and pistols beyond the last icon are not offered.
    bool isThere = i < static_cast<int>(choice.size());
    pistols[i]->Owner().SetActive(isThere);
    if (isThere) pistols[i]->Init(*choice[static_cast<size_t>(i)]);
  }
}

void CaptainChoice::SelectPistol(const PistolData* choose) {
  if (choose) Remember(*choose);
  Take(choose);
}

void CaptainChoice::Take(const PistolData* pistol) {
  Belt().SelectPistol(pistol);
  // Named with its class, since the override would pick the first pistol instead of closing.
  BaseWindow::Close();
}

void CaptainChoice::Close() {
  // Back at the first question keeps the captain as he or she stands, and goes on to the pistols.
  if (SwitchPers->IsActive()) return AskForPistol();
  pistols[0]->IconOnClick();
}

void CaptainChoice::Dismiss() {
  if (singleton && singleton->IsOpened()) singleton->BaseWindow::Close();
}
