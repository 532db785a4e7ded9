// The crew's morale and its bar, what lifts it, and what it adds to their pay.

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/extensions.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/crew_count.h"
#include "game/ships/crew_morale.h"
#include "game/ships/morale_rules.h"
#include "game/ships/ship_state.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"

using namespace MoraleRules;

namespace {

constexpr const char* Violin = "Artefact_violin";
constexpr Color Usual{0.788f, 0.714f, 0.549f, 1}, Dear{1, 0.541f, 0.439f, 1};  // of the pay for a day

// The crew is counted afresh on each call, so the number goes stale once men join or leave;
// DringRum therefore keeps one result for the whole question.
int RumNeeded() { return RumForParty(CrewCount::Recount()); }

int RumAboard() {
  // Only the hold is counted, the same place from which HoldParty takes the bottles.
  return SavesManager::Profile()->GetTowarCountUNIVERSAL(TowarListLoad::Rum->_SysIndex,
                                                         SaveDataProfile::Hold);
}

// Who drinks of it, and is paid.
bool IsOfCrew(const Tovar& goods) {
  // This leans on the order of the enum: both ends count, and so does whatever is declared between
  // them. A new slot type put inside that range would be treated as crew.
  return goods._Type >= Tovar::SlotType::Team_Canon && goods._Type <= Tovar::SlotType::Team_wunded;
}

void TellOfRum(int needed, int aboard) {
  std::string words = FillPlaceholder(V_Localization::GetTextLang("rum_short"), 0, ToText(needed));
  V_Notify::AddNotify({.view = GoodsPictures::GetIconTovar(TowarListLoad::Rum),
                       .HideTime = 4,
                       .ReplaceSame = true,
                       .text = FillPlaceholder(words, 1, ToText(aboard)),
                       .ColorRed = true});
}

// The rum may have gone while the question was open.
void HoldParty(int bottles) {
  const Tovar* rum = TowarListLoad::Rum;
  // Taking the bottles is also the test. If it fails, there is neither toast nor morale nor save,
  // so the party cannot be had for nothing.
  if (!SavesManager::Profile()->DecTowarUNIVERSAL(rum->_SysIndex, bottles, SaveDataProfile::Hold)) return;
  V_Notify::AddNotify(Toast::OfChange(GoodsPictures::GetIconTovar(rum), -bottles));
  // Morale changes before the save, so that the save holds both the spent rum and what it brought.
  CrewMorale::ChangeMorale(50, 45, 40);
  SaveGame();
}

// The shares at the last call of TellOfPay. It starts at the ordinary single share, so a first
// reading of 2 already counts as a rise.
int sharesPaid = 1;
const FreshStart fresh([] { sharesPaid = 1; });

// Else what he owes would seem to jump.
void TellOfPay(int shares) {
  // The exchange stands first so that it runs on every call, even when nothing may be told: a rise
  // during a lesson is noted and not announced afterwards. Going from 1 to 2 passes this test,
  // staying at 2 or falling to 1 does not, and a later climb to 2 passes again.
  if (std::exchange(sharesPaid, shares) >= shares || !V_Core::Main_Gameplay || Whereabouts::InLesson())
    return;
  if (!Introductions::Tell(Topic::Morale)) return;
  V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/coins"),
                       .HideTime = 6,
                       .text = shares == 2 ? "pay_doubles" : "pay_triples",
                       .ColorRed = true});
}

}  // namespace

void NewControlling::UpdateMoraleUI() {
  // Read once, so that the bar, its colour and the pay all speak of the same value.
  float morale = CurrentMorale();
  Morale->SetValue(morale);
  // The filling is found by its place, the first child of the slider's first child. Reordering
  // those children would colour the wrong picture or find none.
  Image& filling = *Morale->Owner().Child(0)->Child(0)->Get<Image>();
  filling.color = morale >= High ? MoraleMax : morale >= Middling ? MoraleMid : MoraleMin;
  // Without a ship the title is the usual one.
  bool isUnshakable = MyShip() && MyShip()->maximumMorale;
  V_Localization::ChangeLocaHolder(*moraleTitleMobile, isUnshakable ? "unlimitedMorale" : "crew_morale");
  TeamPaymentDaily->color = PayShares(morale) > 1 ? Dear : Usual;
  TellOfPay(PayShares(morale));
  TeamPaymentDaily->SetText("(+" + ToText(DailyPay(CrewCount::Recount(), morale)) + ")");
  CheckViolinAvailable();
  CheckRumAvailable();
}

void NewControlling::OnRumCountChanged(std::optional<int> Type) {
  if (Type == TowarListLoad::Rum->_SysIndex) CheckRumAvailable();
  if (Type == TowarListLoad::singletone->GetTypeByID(Violin)) CheckViolinAvailable();
  // Type is tested before it serves as an index. A change of crew alters both the daily pay and
  // the rum that a party needs, so everything is refreshed, rum and violin included.
  if (Type && IsOfCrew(TowarListLoad::singletone->Tovars[*Type])) UpdateMoraleUI();
}

// ---- rum

// The rum's button is seen whenever the crew is thirsty, so it has to show that there is not enough.
void NewControlling::CheckRumAvailable() {
  // Morale of exactly High already rules out a party, while a stock of exactly the needed number
  // is enough: with 5 needed, 5 aboard will do and 4 will not.
  AllowDrinkRum = CurrentMorale() < High && RumAboard() >= RumNeeded();
  moraleDrinkMobile->Get<Button>()->interactable = AllowDrinkRum;
}

void NewControlling::DringRum() {
  if (Whereabouts::InLesson()) return;
  int bottles = RumNeeded();
  // The stock is looked at again here, so a call that comes despite a dimmed button ends in a
  // toast with both numbers instead of a question.
  if (int aboard = RumAboard(); aboard < bottles) return TellOfRum(bottles, aboard);
  std::string question = TextFormatting::FormatGameText(V_Localization::GetTextLang("rum_party"));
  // The number is copied into the answer's function, because the local is gone by the time he
  // answers. The party thus costs what the question named, even if the crew has changed since.
  V_Message::ShowMessage(FillPlaceholder(question, 0, ToText(bottles)), "yes", "no",
                         {this, [bottles] { HoldParty(bottles); }});
}

// ---- the violin

void NewControlling::CheckViolinAvailable() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  AllowPlayViolin = CurrentMorale() < High && profile.violinCooldown <= 0 &&
                    profile.GetTowarCountUNIVERSAL(Violin, SaveDataProfile::Hold) > 0;
}

void NewControlling::PlayViolin() {
  // A reference into the profile: what is written to it below is the stored cooldown itself.
  float& hoursLeft = SavesManager::Profile()->violinCooldown;
  if (hoursLeft > 0) return;
  // The hour in which it is played counts as one.
  hoursLeft = std::max(violinCooldownPerUse - 1, 0.0f);
  // The violin is not used up; only the cooldown set above keeps it from being played again at
  // once.
  SetCurrentMorale(AfterViolin(CurrentMorale()));
}

void NewControlling::UpdateViolinUseFiller() {
  float& hoursLeft = SavesManager::Profile()->violinCooldown;
  // Each call takes off one whole hour, whatever time has really passed, so it has to come once an
  // hour. A remainder of 0.4 becomes 0, not -0.6, and the violin is then checked again.
  hoursLeft = std::max(hoursLeft - 1, 0.0f);
  CheckViolinAvailable();
}

// ---- what the bars tell when they are tapped

void NewControlling::HintMorale() {
  if (!isDisabledHintMorale) V_Message::ShowMessage("HintMorale2", "ok").Entitle("crew_morale");
}

void NewControlling::HintHP() {
  if (!isDisabledHintHP) V_Message::ShowMessage("HP_desc", "ok");
}
