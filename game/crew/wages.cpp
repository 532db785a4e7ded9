/*
 * Collects the crew's pay in a harbour. Claim decides between silence, a request to wait and a
 * question, whose answer leads to Pay or Desert; Pay falls back on Desert when the gold is gone by
 * then. The debt is kept in the profile's teamPay and is written through Owe, which also renews
 * the figure on the screen and the warning. The profile's isPayClaimed remembers from one harbour
 * to the next that the crew has already asked.
 */
#include "game/crew/wages.h"

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/component.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/crew/team_managment_new.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"

namespace {

using enum Tovar::SlotType;

constexpr int Hold = SaveDataProfile::Hold, Traders = 4, Ranks = 5;

struct Men {
  Tovar::SlotType kind;
  int rank;
};

// Whoever stands first here goes first.
constexpr Men Disloyal[] = {{Team_Canon, 4},    {Team_Parus, 3},    {Team_Abordage, 2}, {Team_wunded, 4},
                            {Team_Canon, 2},    {Team_Parus, 2},    {Team_wunded, 2},   {Team_Abordage, 1},
                            {Team_Abordage, 3}, {Team_Abordage, 5}, {Team_Parus, 5},    {Team_Canon, 5},
                            {Team_wunded, 3},   {Team_Canon, 1},    {Team_wunded, 5},   {Team_Canon, 3},
                            {Team_Parus, 1},    {Team_Abordage, 4}, {Team_Parus, 4},    {Team_wunded, 1}};

// Men of one rank are told of together, whatever their post, under the picture of a boarder of
// that rank.
void TellOfDeserters(int rank, int count) {
  if (count == 0) return;
  const Tovar* icon = TowarListLoad::TeamRank(Team_Abordage, rank);
  Toast toast = Toast::OfChange(ConfigPanel::GetIconTovar(icon), -count, "");
  toast.HideTime = 3.7f;
  V_Notify::AddNotify(toast);
}

// Lets up to `most` men go and halves the debt, so the rest of the crew is still owed something:
// of 401 gold 200 remain.
void Desert(int most) {
  SaveDataProfile& profile = *SavesManager::Profile();
  profile.isPayClaimed = false;
  NewControlling::singletone->ChangeMorale(-3, -4, -5);
  profile.fractions.ChangeFrac2Player(Traders, -100);
  Wages::Owe(profile.teamPay / 2);

  int gone[Ranks + 1] = {};
  // Goes down the list until the number is used up. With 10 to go, 6 gunners of rank 4 and 3
  // sailors of rank 3 leave first, and 1 more is taken from the next entries. Where the hold
  // refuses to give them up, `most` stays as it was, and later entries make up for it.
  for (auto [kind, rank] : Disloyal) {
    int goods = TowarListLoad::TeamRank(kind, rank)->_SysIndex;
    int count = std::min(profile.GetTowarCountUNIVERSAL(goods, Hold), most);
    if (count == 0 || !profile.DecTowarUNIVERSAL(goods, count, Hold)) continue;
    most -= count;
    gone[rank] += count;
  }
  for (int rank = 1; rank <= Ranks; ++rank) TellOfDeserters(rank, gone[rank]);
  ConfigPanel::CalculateShipParametrs(true, true);
}

// Some of it may have been spent while the question was open.
void Pay(int wages, int deserters) {
  SaveDataProfile& profile = *SavesManager::Profile();
  if (!profile.IsEnoughPiastres(wages, false)) {
    V_Message::ShowMessageWithOkButton("Morale_nomoney", "ok").Entitle(Events::Town_Event->NAME);
    return Desert(deserters);
  }
  profile.isPayClaimed = false;
  profile.ChangePiastres(-wages, true, false);
  Analytics::EventPiastrOut("TeamPay", wages);
  // The debt may have changed while the question was open. If he pays 300 and owes 320 by now, 20
  // remain; it does not fall below 0.
  Wages::Owe(std::max(profile.teamPay - wages, 0));
  NewControlling::singletone->ChangeMorale(14, 11, 8);
}

void AskToWait(int wages) {
  std::string words = TextFormatting::FormatGameText(V_Localization::GetTextLang("Morale_wait"));
  words = FillPlaceholder(words, 0, Int32Extensions::ToStringWithThousands(wages));
  std::string gold = Int32Extensions::ToStringWithThousands(SavesManager::Profile()->piastresAmount);
  V_Message::ShowMessageWithOkButton(FillPlaceholder(words, 1, gold), "ok").Entitle(Events::Town_Event->NAME);
}

// Set once the captain has been told of this debt, so that further calls of Owe stay quiet. It is
// cleared when the debt is back within the crew's patience, and in a fresh start.
bool isPayDue = false;
const FreshStart fresh([] { isPayDue = false; });

// The sum turns red, and nothing on the screen would tell where to pay it.
void TellOfPayDue(bool isDue) {
  if (!isDue) isPayDue = false;
  if (!isDue || isPayDue || !V_Core::Main_Gameplay || Whereabouts::InLesson()) return;
  // The flag is set after this check, so a notice that could not be given now is tried again at
  // the next Owe.
  if (!Introductions::Tell(Topic::Morale)) return;
  isPayDue = true;
  V_Notify::AddNotify(
      {.view = Assets::Load<Sprite>("icons/coins"), .HideTime = 6, .text = "pay_due", .ColorRed = true});
}

}  // namespace

// Replaces the debt and does not add to it. Exactly 150 is still within their patience; from 151
// on the sum is red.
void Wages::Owe(int gold) {
  SavesManager::Profile()->teamPay = gold;
  std::string sum = Int32Extensions::ToStringWithThousands(gold);
  if (gold > Patience) sum = "<color=#FF7A5C>" + sum + "</color>";
  NewControlling::singletone->TeamPayment->SetText(sum);
  TellOfPayDue(gold > Patience);
}

void Wages::Claim(Component& harbour, bool isNewHarbour) {
  constexpr int fewMen = 3;
  SaveDataProfile& profile = *SavesManager::Profile();
  int wages = profile.teamPay, crew = Team_managment_new::Recount(), deserters = crew / 4;
  // With more than 3 men, a quarter of the crew is at least 1, so a refusal costs him somebody.
  bool isClaimed = wages > Patience && crew > fewMen;
  // The new state is stored before any return below. A harbour where nothing is claimed thereby
  // forgets an earlier request, and the next claim may begin with patience again.
  bool isAskedAgain = std::exchange(profile.isPayClaimed, isClaimed),
       lacksGold = !profile.IsEnoughPiastres(wages, false);
  // Where they have asked him to wait they say no more, until he can pay.
  if (!isClaimed || (lacksGold && isAskedAgain && !isNewHarbour)) return;
  // He may have a hold full of goods that he could only sell here.
  if (lacksGold && !isAskedAgain) return AskToWait(wages);
  std::string question = TextFormatting::FormatGameText(V_Localization::GetTextLang("Morale_esc"));
  question = FillPlaceholder(FillPlaceholder(question, 0, ToText(wages)), 1, ToText(deserters));
  // The answer comes after this method has returned, so both numbers are captured by value: he
  // pays, or loses, what the question named.
  V_Message::ShowMessage(question, "pay", "ignore", {harbour, [=] { Pay(wages, deserters); }},
                         {harbour, [=] { Desert(deserters); }})
      .Entitle(Events::Town_Event->NAME)
      .DisableBackButtonOnce();
}
