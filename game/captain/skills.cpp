/*
 * Keeps the rules by which scrolls buy skill levels, and draws the window where that is done.
 * Levels and scrolls both live in the profile, and skillSelected says which skill the window is
 * about. RefreshSkillWindow redraws everything from these three, so whatever changes the
 * selection, the scrolls, the levels or the language calls it. Learn and ResetSkillsConfirm write
 * the levels first, then the scrolls, then raise the news, refresh the window and fit the ship
 * anew. At sea, opening the window also turns the view to the captain, and OnDisabled gives it
 * back.
 */
#include "game/captain/skills.h"

#include <algorithm>
#include <initializer_list>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/layout.h"
#include "engine/physics/ground.h"
#include "engine/scene/fields.h"
#include "game/captain/skill_text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/outfit/large_sum.h"
#include "game/save/profile_news.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/pirate_on_ship.h"
#include "game/ships/ship.h"
#include "game/ui/help_content.h"
#include "game/ui/hud_panels.h"
#include "game/ui/v_message.h"

static const ComponentClass<Skills> registered("Skills");

namespace {

using Row = ShipParameters;

// The level is a pointer to a member, so one table serves whichever profile is passed in. Where
// numbers is empty, selecting the skill marks no row of the ship.
struct Skill {
  int_z SaveDataSkills::*level;
  std::initializer_list<Row> numbers;  // of the ship, that grow with it
};
// In the order of SkillTypes, pair by pair.
const Skill All[Skills::Count] = {
    {&SaveDataSkills::repairValue, {Row::RepairCase, Row::RepairPars}},
    {&SaveDataSkills::repairLimit, {}},
    {&SaveDataSkills::healChance, {}},
    {&SaveDataSkills::healAuto, {}},
    {&SaveDataSkills::shootDistance, {Row::Distance}},
    {&SaveDataSkills::shootPrecision, {Row::Precision}},
    {&SaveDataSkills::artefactEnergy, {Row::ArtefMagicMax}},
    {&SaveDataSkills::artefactPower, {}},
    {&SaveDataSkills::sailsManeurity, {Row::Maneur}},
    {&SaveDataSkills::sailsSpeed, {Row::Speed}},
    {&SaveDataSkills::abordageDefence, {Row::DefTeam}},
    {&SaveDataSkills::abordageDamage, {Row::AbordDamage}},
};

// Flips the lowest bit: 4 gives 5, and 5 gives 4. It holds only while both skills of a pair stand
// side by side in All, the first of them at an even place.
constexpr int Partner(int skill) { return skill ^ 1; }

SaveDataProfile& Profile() { return ConfigPanel::Profile(); }

// Does not check the range; GetCurrentSkillLevel does so for callers that may hold -1.
int LevelIn(const SaveDataProfile& profile, int skill) { return profile.skills.*All[skill].level; }

// Only scrolls in the Hold count, which is also where ChangeOfScrolls takes them from and puts
// them.
int Scrolls(const SaveDataProfile& profile) {
  return profile.GetTowarCountUNIVERSAL(TowarListLoad::XP_pointTowar->_SysIndex, SaveDataProfile::Hold);
}

GoodsChange ChangeOfScrolls(int by) {
  return {TowarListLoad::XP_pointTowar->_SysIndex, by, SaveDataProfile::Hold};
}

std::optional<SkillText> TextOf(int skill) {
  std::string key = SkillText::KeyOf(skill);
  // A text that cannot be read is logged and comes back as none, so callers have to manage without
  // it.
  std::optional<SkillText> text = SkillText::Read(V_Localization::GetTextLang(key));
  if (!text) Log::OutError("Wrong skill levels: " + key);
  return text;
}

std::string Filled(const char* key, std::string_view value) {
  return FillPlaceholder(V_Localization::GetTextLang(key), 0, value);
}

// What learning it would lock, or why it cannot be learnt.
std::string RemarkOn(int skill) {
  // At level 1 with 45 scrolls the price is 60, so 15 are missing. At the highest level the price
  // no longer means anything, which is why mastery is tested before the shortage.
  int level = Skills::GetCurrentSkillLevel(skill),
      missing = Skills::GetSkillPrice(level) - Scrolls(Profile());
  std::optional<SkillText> partner = TextOf(Partner(skill));
  std::string other = partner ? partner->name : "";
  if (Skills::GetCurrentSkillLevel(Partner(skill)) > 0) return Filled("skill_locked", other);
  if (level >= Skills::Levels) return V_Localization::GetTextLang("skill_mastered");
  if (missing > 0) return Filled("skill_short", ToText(missing));
  // Only the first level locks the partner. From then on the lock already stands, and there is
  // nothing left to warn of.
  return level == 0 ? Filled("skill_locks", other) : "";
}

// The guns learn of their range by their ammunition.
void FitShip() {
  ConfigPanel::CalculateShipParametrs(true, true);
  NewControlling& helm = *NewControlling::singletone;
  // The same ammunition is set again so that the guns take the new range; it has to follow the
  // calculation above.
  helm.SetAmunition(SavesManager::Profile()->selectedAmunition_index, false);
  helm.ShowArtefactPower();
}

// How much land is seen over her left side (1) or her right one (-1).
float LandBeyond(const Object& ship, float side) {
  float land = 0;
  // Twelve points are probed in a fan that widens with the distance.
  for (float away : {2.0f, 4.0f, 8.0f, 14.0f})
    for (float aside : {-0.3f, 0.0f, 0.3f}) {
      Vec3 place = ship.ToWorld(Vec3{side, 0, aside} * away);
      // Ground below zero counts as none, and near land weighs more: a height of 4 adds 2 at a
      // distance of 2, but only 0.5 at 8.
      land += std::max(Ground::HeightAt(place.x, place.z), 0.0f) / away;
    }
  return land;
}

// He stands at the rail that has the open water behind it, and looks inboard.
void StandBeforeTheSea(const Ship& ship) {
  Object& place = *ship.PirateOnShip_->Parent();
  // When both sides are equal, as on the open sea, he stands on the right.
  float side = LandBeyond(ship.Owner(), 1) < LandBeyond(ship.Owner(), -1) ? 1.0f : -1.0f;
  Vec3 spot = place.LocalPosition();
  // The sign is dropped first, so it does not matter at which rail he stood before.
  place.SetLocalPosition({side * std::fabs(spot.x), spot.y, spot.z});
  place.SetLocalRotation(Quat::Yaw(side * 92));
}

// Face to face with the captain on his own deck.
void LookAtCaptain(Ship& ship) {
  ship.SetShipView(Ship::ViewType::CaptainSkills);
  StandBeforeTheSea(ship);
  // The camera is changed before its targets are set, because they are written to whichever camera
  // is current.
  V_camera::ChangeCamera("CameraNPCship");
  const PirateOnShip& captain = *ship.PirateOnShip_->Get<PirateOnShip>();
  V_camera::CurCamera->Pan_As_Align_To_Object = captain.Beholder;
  V_camera::CurCamera->Rot_As_Fallow_object = captain.Beholder->Child("Gaze");
}

}  // namespace

void Skills::Fields(FieldList& f) {
  f.Shared("skillSelected", &skillSelected);
  f.Content("Selector", &Skills::Selector);
  f.Content("ButtonsPos", &Skills::ButtonsPos);
  f.Content("Learned", &Skills::Learned);
  f.Content("Pairs", &Skills::Pairs);
  f.Content("Earned", &Skills::Earned);
  f.Content("Details", &Skills::Details);
  f.Content("SkillName", &Skills::SkillName);
  f.Content("Desription", &Skills::Desription);
  f.Content("SkillLevelTexts", &Skills::SkillLevelTexts);
  f.Content("SkillLevelPrices", &Skills::SkillLevelPrices);
  f.Content("SkillLevelImages", &Skills::SkillLevelImages);
  f.Content("LearnBtn", &Skills::LearnBtn);
  f.Content("ResetBtn", &Skills::ResetBtn);
  f.Content("LearnPrice", &Skills::LearnPrice);
  f.Content("ResetCostText", &Skills::ResetCostText);
  f.Content("Remark", &Skills::Remark);
  f.Content("learnt", &Skills::learnt);
  f.Content("next", &Skills::next);
  f.Content("later", &Skills::later);
  f.Content("lacking", &Skills::lacking);
  f.Content("HelpData", &Skills::HelpData);
  f.Operation("SelectSkill", &Skills::SelectSkill);
  f.Operation("AskToLearn", &Skills::AskToLearn);
  f.Operation("ResetAct", &Skills::ResetAct);
}

void Skills::OnCreated() {
  SingletonBehaviour::OnCreated();
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged, Hears<&Skills::OnItemsCountChanged>(this));
  V_Localization::LanguageChanged.Add(this, [this] { RefreshSkillWindow(); });
}

void Skills::OnDestroyed() {
  // Has to name the same handler as OnCreated did, or the event would go on calling a window that
  // is gone.
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged,
                                 Hears<&Skills::OnItemsCountChanged>(this));
}

void Skills::OnItemsCountChanged(InGameEventValue goods) {
  // The event carries the index of the goods that changed; other goods do not touch this window.
  if (goods == TowarListLoad::XP_pointTowar->_SysIndex) RefreshSkillWindow();
}

// ---- the rules

int Skills::GetSkillPrice(int currentLevel) {
  constexpr int SkillPriceTable[Levels] = {50, 60, 80, 100};
  // Any level outside the table gets the last price, 100. RemarkOn and ShowSelected rely on this,
  // as they also ask for a skill that is already at its highest level.
  return SkillPriceTable[currentLevel >= 0 && currentLevel < Levels ? currentLevel : Levels - 1];
}

bool Skills::CanUpgrade(const SaveDataProfile& profile, int index) {
  int level = LevelIn(profile, index);
  // The next level needs room above, a partner still at 0 and the full price in the Hold: a skill
  // at level 2 takes 80 scrolls.
  return level < Levels && LevelIn(profile, Partner(index)) == 0 && Scrolls(profile) >= GetSkillPrice(level);
}

bool Skills::CanUpgradeAnySkill(const SaveDataProfile& profile) {
  for (int skill = 0; skill < Count; ++skill)
    if (CanUpgrade(profile, skill)) return true;
  return false;
}

int Skills::GetCurrentSkillLevel(int index) {
  // An index outside the table, such as -1 while nothing is selected, counts as not learnt.
  return index < 0 || index >= Count ? 0 : LevelIn(Profile(), index);
}

int Skills::CalculateResetRefund() {
  int refund = 0;
  // Adds up the price of each level reached: a skill at level 3 gives 50 + 60 + 80 = 190.
  for (int skill = 0; skill < Count; ++skill)
    for (int level = 0; level < GetCurrentSkillLevel(skill); ++level) refund += GetSkillPrice(level);
  return refund;
}

void Skills::SelectSkill(int index) {
  skillSelected = index;
  RefreshSkillWindow();
}

void Skills::AskToLearn() {
  int price = GetSkillPrice(GetCurrentSkillLevel(skillSelected));
  // A price that is no large part of what he has is paid without a question. Either way Learn
  // tests the rules again, since things may have changed while the question stood open.
  if (!IsLargeSum(price, Scrolls(Profile()))) return Learn();
  // The remark may be empty; Trim then takes away the line break before it.
  V_Message::ShowMessage(Trim(Filled("skill_learn_ask", ToText(price)) + "\n" + RemarkOn(skillSelected)),
                         "skill_learn", "cancel", {this, [this] { Learn(); }})
      .Entitle(SkillName->Text());
}

void Skills::Learn() {
  SaveDataProfile& profile = Profile();
  if (skillSelected < 0 || !CanUpgrade(profile, skillSelected)) return;
  int_z& level = profile.skills.*All[skillSelected].level;
  // The level above is a reference into the profile, so the price has to be read before it is
  // raised; afterwards it would be that of the following level.
  int price = GetSkillPrice(level);
  // First: whoever hears of the scrolls may save the game.
  level = level + 1;
  profile.ChangeGoods({ChangeOfScrolls(-price)});
  Analytics::EventScrollSpend("Skills", price);
  ProfileNews::ExperienceChanged.Raise(-price);
  RefreshSkillWindow();
  FitShip();
}

void Skills::ResetAct() {
  // The question has two places: the refund goes into the first here, the cost into the second
  // below.
  std::string question = Filled("skills_forget_ask", ToText(CalculateResetRefund()));
  V_Message& message =
      V_Message::ShowMessage(TextFormatting::FormatGameText(FillPlaceholder(question, 1, ToText(ResetCost))),
                             "skills_forget", "cancel", V_delegate(this, [this] { ResetSkillsConfirm(); }));
  message.Entitle("conf_skill").BeginOnSecond();
}

void Skills::ResetSkillsConfirm() {
  SaveDataProfile& profile = Profile();
  // The cost must be in the Hold beforehand. With 20 scrolls he is turned away, even if the refund
  // would be 190.
  if (Scrolls(profile) < ResetCost) {
    V_Message::ShowMessage("WriteNotEnought", "ok");
    return;
  }
  // Counted from the present levels, so it has to come before they are reset.
  int refund = CalculateResetRefund();
  // Refund and cost are booked as one change: 190 - 30 adds 160.
  GoodsChange change = ChangeOfScrolls(refund - ResetCost);
  // Asked before anything is written, so that a refusal leaves both the levels and the scrolls as
  // they were.
  if (!profile.CanChangeGoods({&change, 1})) return;
  profile.skills.ResetValues();
  profile.ChangeGoods({change});
  ProfileNews::ExperienceChanged.Raise(-ResetCost);
  ProfileNews::ExperienceChanged.Raise(refund);
  RefreshSkillWindow();
  FitShip();
}

// ---- what is seen

// The one that he has read last, unless only another can be learnt.
int Skills::FirstToRead() {
  auto use = [](int skill) {
    // 2 can be learnt now, 1 is only short of scrolls or mastered, 0 is locked by its partner.
    return CanUpgrade(Profile(), skill) ? 2 : GetCurrentSkillLevel(Partner(skill)) == 0 ? 1 : 0;
  };
  // Only a higher rank displaces the selected skill, and among equals the earliest wins. If 4 is
  // merely short of scrolls while 6 and 7 can both be learnt, the result is 6.
  int first = std::max(skillSelected, 0);
  for (int skill = 0; skill < Count; ++skill)
    if (use(skill) > use(first)) first = skill;
  return first;
}

void Skills::OnSkillWindowOpened() {
  HudPanels::Instance->SetTopTitleOnMobile("conf_skill");
  ConfigPanel::CurrentHelpDataMobile = HelpData;
  // Keys and pad frame one at once, and what is framed is read.
  if (!Input::WasLastPointing()) skillSelected = FirstToRead();
  RefreshSkillWindow();
  // The view is turned only away from an island. OnDisabled makes the same test, so it undoes just
  // what was done here.
  if (Whereabouts::OnIsland()) {
    V_input::Show_Cursor();
    Input::SetCursorLock(CursorLock::Free);
  } else {
    LookAtCaptain(*B_Core::MyShip);
  }
}

void Skills::OnDisabled() {
  // Hidden with all around it, the window is still open.
  if (Owner().IsActive() || !B_Core::MyShip || Whereabouts::OnIsland()) return;
  B_Core::MyShip->SetShipView(Auto_camera::FirstPerson ? Ship::ViewType::FirstPerson
                                                       : Ship::ViewType::Default);
}

void Skills::RefreshSkillWindow() {
  ShowPairs();
  // Has to come before Earned is set below, which reads whether ResetBtn is active.
  ShowReset();
  bool isSelected = skillSelected >= 0;
  ShowNames(!isSelected);
  Details->SetActive(isSelected);
  Selector->SetActive(isSelected);
  // One button alone is the place where the cursor begins, even while nothing is selected.
  const int first = isSelected ? skillSelected : FirstToRead();
  for (int skill = 0; skill < Count; ++skill) ButtonsPos[skill]->Get<Button>()->cursorBegins = skill == first;
  LearnBtn->Owner().SetActive(isSelected && CanUpgrade(Profile(), skillSelected));
  Earned->SetActive(isSelected && !CanUpgradeAnySkill(Profile()) && !ResetBtn->Owner().IsActive());
  ConfigPanel::Singleton->Info_ship_mobile->MarkOnly(isSelected ? All[skillSelected].numbers
                                                                : std::initializer_list<Row>());
  if (isSelected) ShowSelected();
}

void Skills::ShowPairs() const {
  for (int skill = 0; skill < Count; ++skill)
    ButtonsPos[skill]->Child("Lock")->SetActive(GetCurrentSkillLevel(Partner(skill)) > 0);
  for (int pair = 0; pair < Learned.Count(); ++pair) {
    // One of the two is 0, since a learnt skill locks its partner, so the sum is the level of the
    // other. The marks are filled from the last child backwards: at level 2 these are children 3
    // and 2.
    int levels = GetCurrentSkillLevel(2 * pair) + GetCurrentSkillLevel(2 * pair + 1);
    Learned[pair]->SetActive(levels > 0);
    // From the lowest upwards.
    for (int mark = 0; mark < Levels; ++mark)
      Learned[pair]->Child(mark)->Child(0)->SetActive(Levels - 1 - mark < levels);
  }
}

void Skills::ShowNames(bool on) const {
  constexpr float withName = 192, withoutName = 62;
  for (int skill = 0; skill < Count; ++skill) {
    Ref<Label> name = ButtonsPos[skill]->Child("Plate")->Child("Name")->Get<Label>();
    name->Owner().SetActive(on);
    // A hidden name is written too, so it is right when shown again. Without a readable text the
    // old one stays.
    if (std::optional<SkillText> text = TextOf(skill)) name->SetText(text->name);
  }
  GridOptions options = Pairs->Options();
  options.cell.x = on ? withName : withoutName;
  Pairs->SetOptions(options);
  // Laid out at once, because ShowSelected then places the Selector by the position of a button.
  UiRect::Of(Pairs->Owner())->RebuildNow();
}

void Skills::ShowSelected() const {
  Selector->SetPosition(ButtonsPos[skillSelected]->Position());
  std::optional<SkillText> text = TextOf(skillSelected);
  if (!text) return;
  int current = GetCurrentSkillLevel(skillSelected);
  bool isLocked = GetCurrentSkillLevel(Partner(skillSelected)) > 0;
  SkillName->SetText(text->name);
  Desription->SetText(text->description);
  // SkillText::Read gives a text only with exactly this many levels, so each index here exists.
  for (int level = 0; level < Levels; ++level) ShowLevel(level, text->levels[level], current, isLocked);

  LearnPrice->SetText("-" + ToText(GetSkillPrice(current)));
  Remark->SetText(RemarkOn(skillSelected));
}

void Skills::ShowLevel(int level, const std::string& text, int current, bool isLocked) const {
  // With two levels learnt and no lock, rows 0 and 1 are learnt, row 2 is next and row 3 is later.
  // Under a lock no row is next.
  bool isLearnt = level < current, isNext = level == current && !isLocked;
  bool isAffordable = Scrolls(Profile()) >= GetSkillPrice(level);
  SkillLevelTexts[level]->SetText(text);
  SkillLevelTexts[level]->color = isLearnt ? learnt : isNext ? next : later;
  SkillLevelPrices[level]->SetText("-" + ToText(GetSkillPrice(level)));
  // Only the next level shows whether the scrolls suffice; dearer ones further on stay in the
  // plain colour of later.
  SkillLevelPrices[level]->color = !isNext ? later : isAffordable ? next : lacking;
  // A learnt level shows its image in place of the price.
  SkillLevelPrices[level]->Owner().Parent()->SetActive(!isLearnt);
  SkillLevelImages[level]->Owner().SetActive(isLearnt);
}

void Skills::ShowReset() const {
  constexpr int levelsWorthIt = 3;
  bool isAffordable = Scrolls(Profile()) >= ResetCost;
  // Without one chosen, their names need all the room.
  ResetBtn->Owner().SetActive(skillSelected >= 0 && Profile().skills.Summ() >= levelsWorthIt);
  // With too few scrolls the button stays in sight but cannot be pressed, and its cost takes the
  // colour of what is lacking.
  ResetBtn->interactable = isAffordable;
  ResetCostText->SetText("-" + ToText(ResetCost));
  ResetCostText->color = isAffordable ? next : lacking;
}
